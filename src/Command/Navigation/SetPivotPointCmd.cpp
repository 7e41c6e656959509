/*
 * Runs the navigation tool's own pivot point mode as a command. Activation binds the event target
 * to the tool's view and switches the mode on; termination switches it off. The tool is that of
 * the active view, and without one the command is disabled.
 */
#include "Command/Navigation/SetPivotPointCmd.h"

#include "Command/Navigation/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxSetPivotPointCmdTarget, QVxZorloNavCmdTarget)
ON_EVENT(YUX_EXTEND_CONTEXT_MENU, OnExtendContextMenu)
ON_EVENT(YUX_GET_STATUS_TEXT, OnGetStatusText)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxSetPivotPointCmd, ZOxDocCmd)
ON_COMMAND(ID_PIVOT_POINT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PIVOT_POINT, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
VOxZorloNavTool* GetActiveTool()
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view ? view->GetZorloNavTool() : nullptr;
}
} // namespace

YUxTargetStatus QVxSetPivotPointCmdTarget::OnExtendContextMenu(YUxEvent* event)
{
    auto* menuContext = reinterpret_cast<ZOxMenuContext*>(event->lParam);
    // Other states add nothing, and neither does an event without a menu.
    if (GetState() == Active && menuContext) {
        menuContext->AppendMenuResource(IDM_VIEW_SECTION);
        menuContext->AppendMenuResource(IDM_PIVOT_POINT);
    }
    return {};
}

YUxTargetStatus QVxSetPivotPointCmdTarget::OnGetStatusText(YUxEvent*)
{
    if (ZOxMainFrame* frame = GetState() == Active ? ZOxUtil::GetMainFrameWindow() : nullptr)
        frame->SetMessageText(JAx::LoadJAxMessage(MSG_PIVOT_POINT));
    return {};
}

void QVxSetPivotPointCmdTarget::OnDone()
{
    // Ends the command as if cancelled. OnTerminate ignores the reason, so the tool is switched
    // off the same way in each case.
    GetCommand()->GetDocUI()->TerminateActiveContext(yux::kCancel);
}

void QVxSetPivotPointCmd::OnActivate()
{
    VOxZorloNavTool* tool = GetActiveTool();
    // Nothing has been changed yet, so the target stays unbound.
    if (!tool)
        return;
    m_target.OnActivate(&tool->GetView());
    // The wheel is closed before the pivot tool is chosen.
    if (tool->SteeringWheelShown())
        ZOxUtil::InvokeCommand(ID_WHEEL_CLOSE, nullptr, true);
    tool->SetActiveTool(VOxZorloNavTool::kPivotPointTool);
}

// Another view may be in front by now.
void QVxSetPivotPointCmd::OnTerminate(int64_t)
{
    // The loop covers the tools of the whole document, so the one from OnActivate needn't be
    // remembered.
    for (VOxZorloNavTool* tool : VOxZorloNavTool::GetAllNavToolsForDoc(GetDocument()))
        tool->SetActiveTool(0);
}

void QVxSetPivotPointCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable(GetActiveTool() != nullptr);
}
