// The browser entry of a design view.
#pragma once

#include "QE/Entry.h"
#include "ZOSrv/Representation.h"

class QIxViewRepEntry : public QExEntry
{
    TQU_META(QIxViewRepEntry)

public:
    explicit QIxViewRepEntry(const TQuRef<ZOxDesignView>& view) : QExEntry(view->GetName(), view) {}

    bool IsActive() const override;                 // the document is seen this way
    bool Activate(const QExAbsPath& path) override; // shows it so
    bool CanRename() const override;
    void Rename(const std::wstring& name) override;

private:
    // One below a component belongs to another document than the user works in.
    ZOxSceneDoc* GetEditedDocument() const;
};
