#include "Command/Navigation/PanCmd.h"

#include "Command/Navigation/PanListener.h"
#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxPanCmdTarget, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxPanCmd, ZOxDocCmd)
ON_COMMAND(ID_PAN, OnPan)
ON_UPDATE_COMMAND_UI(ID_PAN, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

YUxTargetStatus QVxPanCmdTarget::OnActivate()
{
    m_panner = std::make_unique<QVxViewPanner>();
    SetCursorShape(IDC_PAN);
    SetStatusText(MSG_PAN);
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    return {};
}

void QVxPanCmdTarget::OnTerminate(int64_t reason)
{
    QVxViewTarget::OnTerminate(reason);
    m_panner.reset();
}

int QVxPanCmdTarget::GetContextMenuId()
{
    if (m_panner && m_panner->GetView())
        return -1;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view && view->Is3dView() ? IDM_PANNING : IDM_PANNING_FLAT;
}

YUxTargetStatus QVxPanCmdTarget::OnMouseLButtonDown(YUxEvent* event)
{
    if (VOxSceneView* view = VOxSceneUtil::GetView(event))
        m_panner->BeginChange(event->Position(), view);
    return {};
}

YUxTargetStatus QVxPanCmdTarget::OnMouseMove(YUxEvent* event)
{
    m_panner->Drag(event->Position());
    return {};
}

YUxTargetStatus QVxPanCmdTarget::OnMouseLButtonUp(YUxEvent* event)
{
    if (!m_panner->GetView())
        return {};
    if (m_panner->WasClick(*event))
        return yux::kCancel;
    m_panner->End();
    return {};
}

void QVxPanCmdTarget::OnDone()
{
    GetContext()->Finish(yux::kDone);
}

void QVxPanCmd::OnAddCommonListeners()
{
    // F2 has nothing to add to this command.
    for (YUxEventTarget* listener : GetDocUI()->GetCommonListeners())
        if (!dynamic_cast<QVxPanListener*>(listener))
            AddListener(listener);
}

void QVxPanCmd::OnPan()
{
    ToggleCommand(*this);
}

int QVxPanCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (view && !view->Is3dView() && GetDocUI()->GetActiveCommand() != this)
        extender->GetMenuContext()->AppendMenuResource(IDM_PAN);
    return 0;
}
