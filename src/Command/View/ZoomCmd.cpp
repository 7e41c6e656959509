#include "Command/View/ZoomCmd.h"

#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "Command/View/ZoomListener.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxZoomCmdTarget, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxZoomCmd, ZOxDocCmd)
ON_COMMAND(ID_ZOOM, OnZoom)
ON_UPDATE_COMMAND_UI(ID_ZOOM, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

YUxTargetStatus QVxZoomCmdTarget::OnActivate()
{
    const bool isReversed = VOxDisplayPreferences::GetDisplayPreferences()->GetReverseZoomDirection() > 0;
    SetCursorShape(isReversed ? IDC_ZOOM_REVERSED : IDC_ZOOM);
    SetStatusText(MSG_ZOOM);
    m_zoomer = std::make_unique<QVxViewZoomer>();
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    return {};
}

void QVxZoomCmdTarget::OnTerminate(int64_t reason)
{
    QVxViewTarget::OnTerminate(reason);
    m_zoomer.reset();
}

int QVxZoomCmdTarget::GetContextMenuId()
{
    if (m_zoomer && m_zoomer->GetView())
        return -1;
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view && view->Is3dView() ? IDM_ZOOMING : IDM_ZOOMING_FLAT;
}

YUxTargetStatus QVxZoomCmdTarget::OnMouseLButtonDown(YUxEvent* event)
{
    if (VOxSceneView* view = VOxSceneUtil::GetView(event))
        m_zoomer->BeginChange(event->Position(), view);
    return {};
}

YUxTargetStatus QVxZoomCmdTarget::OnMouseMove(YUxEvent* event)
{
    m_zoomer->Drag(event->Position());
    return {};
}

YUxTargetStatus QVxZoomCmdTarget::OnMouseLButtonUp(YUxEvent* event)
{
    if (!m_zoomer->GetView())
        return {};
    if (m_zoomer->WasClick(*event))
        return yux::kCancel;
    m_zoomer->End();
    return {};
}

void QVxZoomCmdTarget::OnDone()
{
    GetContext()->Finish(yux::kDone);
}

void QVxZoomCmd::OnAddCommonListeners()
{
    // F3 has nothing to add to this command.
    for (YUxEventTarget* listener : GetDocUI()->GetCommonListeners())
        if (!dynamic_cast<QVxZoomListener*>(listener))
            AddListener(listener);
}

void QVxZoomCmd::OnZoom()
{
    ToggleCommand(*this);
}

int QVxZoomCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (view && !view->Is3dView() && GetDocUI()->GetActiveCommand() != this)
        extender->GetMenuContext()->AppendMenuResource(IDM_ZOOM);
    return 0;
}
