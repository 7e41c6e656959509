// The commands that print a part or an assembly in 3D: the way to the preview, the preview itself, and the dialog for
// the print service.
#pragma once

#include "Command/Document/Print/3DPreviewBar.h"
#include "ZOUI/Command/CommandGroup.h"
#include "ZOUI/Command/DocCmd.h"

class QVx3DPrintCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVx3DPrintCmdGroup(ZOxSceneDoc* document);
};

// What is printed are bodies, which a lightweight assembly hasn't loaded.
class QVx3DPrintCmdBase : public ZOxDocCmd
{
public:
    using ZOxDocCmd::ZOxDocCmd;

    void OnUpdateCommand(CCmdUI* ui);
};

class QVx3DPrintCmd : public QVx3DPrintCmdBase
{
    DECLARE_DYNAMIC(QVx3DPrintCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVx3DPrintCmd(ZOxSceneDoc* document) : QVx3DPrintCmdBase(document, true) {}

    void OnActivate() override;
};

class QVxSendTo3DPrintServiceCmd : public QVx3DPrintCmdBase
{
    DECLARE_DYNAMIC(QVxSendTo3DPrintServiceCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxSendTo3DPrintServiceCmd(ZOxSceneDoc* document) : QVx3DPrintCmdBase(document, true) {}

    void OnActivate() override;
};

class QVx3DPrintPreviewCmd : public QVx3DPrintCmdBase
{
    DECLARE_DYNAMIC(QVx3DPrintPreviewCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVx3DPrintPreviewCmd(ZOxSceneDoc* document) : QVx3DPrintCmdBase(document, true) {}

    void OnActivate() override;

    void ShowBar(CFrameWnd* frame); // one that is there already goes instead
    void UpdateBar();

private:
    QVx3DPreviewBar m_bar;
};
