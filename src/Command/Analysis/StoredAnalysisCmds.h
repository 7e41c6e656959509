// What can be done with an analysis that the model browser has, and with the folder of all of them.
#pragma once

#include "Command/Analysis/AnalysisCmd.h"
#include "Scene/Special/Browser/AnalysisSelection.h"

class ZOxCtxMenuExtender;

class QVxATActivateCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxATActivateCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}
    void OnActivate() override;

private:
    void OnUpdateActivate(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

class QVxATCopyCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxATCopyCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}
    void OnActivate() override;

private:
    void OnUpdateCopy(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

// Opens the dialog of the analysis again.
class QVxATEditCmd : public QVxATBaseCmd
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxATBaseCmd::QVxATBaseCmd;
    void OnActivate() override;

private:
    void OnUpdateEdit(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};

// Hides the analyses or shows them again. Where there are none, it makes one of the whole part.
class QVxATVisibilityCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxATVisibilityCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}
    void OnActivate() override;

private:
    void OnUpdateVisibility(CCmdUI* ui);
    int OnExtendContextMenu(ZOxCtxMenuExtender* extender);
};
