// Imports a file of another program into the document. While something is edited that takes in drawings, a module
// beside this library does that instead.
#pragma once

#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetResolver.h"

// Knows when that is so. The one that was made last counts.
class QVxEditedSketchTypeWrapper
{
public:
    QVxEditedSketchTypeWrapper(const QVxEditedSketchTypeWrapper&) = delete;
    QVxEditedSketchTypeWrapper& operator=(const QVxEditedSketchTypeWrapper&) = delete;
    virtual ~QVxEditedSketchTypeWrapper();

    virtual bool IsEdited(ZOxSceneDoc* document) = 0;

    static bool IsAnyEdited(ZOxSceneDoc* document); // false without a wrapper

protected:
    QVxEditedSketchTypeWrapper();
};

class QVxImportTranslatorCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(QVxImportTranslatorCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxImportTranslatorCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    void OnUpdateUI(CCmdUI* ui);
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    ZOxTargetResolver m_resolver;
};
