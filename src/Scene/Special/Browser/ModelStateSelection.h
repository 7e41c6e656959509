// Selections of model states, of their folder and of the folder of other representations, in the model browser.
#pragma once

#include "KU/PathedObject.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "Scene/Special/Browser/BrowserSelection.h"

class QVxModelStateSelection : public QVxBrowserSelection
{
public:
    QVxModelStateSelection(const QExAbsPath& path, const TQuRef<QVxModelStateEntry>& entry);

    static int32_t SelectionTypeID() { return 611; }
    static JAxSelection* GenerateFromTarget(KUxPathedObject object);

    const TQuRef<QVxModelStateEntry>& GetEntry() const { return m_entry; } // may be empty

    bool CanDelete() const override;
    bool CanRename() const override; // the primary one only if the user has allowed that for the whole run
    JAxResult Delete(SmartPtr<ZOxChangeRequest>& request) override;
    JAxResult Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request) override;

protected:
    KUxPathedObject OnTarget() const override;

private:
    bool BelongsToEditedDocument() const; // whose model states can be changed

    TQuRef<QVxModelStateEntry> m_entry;
};

class QVxModelStatesFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxModelStatesFolderSelection(const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 610; }
};

class QVxRepresentationFolderSelection : public QVxBrowserSelection
{
public:
    explicit QVxRepresentationFolderSelection(const QExAbsPath& path);
    static int32_t SelectionTypeID() { return 628; }
};
