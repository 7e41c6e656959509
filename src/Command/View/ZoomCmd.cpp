/*
 * Zooms by dragging, as a command that ID_ZOOM toggles. When its target is activated, it starts a
 * new QVxViewZoomer and leaves the mouse to QVxDragCmdTarget.
 */
#include "Command/View/ZoomCmd.h"

#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "Command/View/ViewZoomer.h"
#include "Command/View/ZoomListener.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

BEGIN_MESSAGE_MAP(QVxZoomCmd, ZOxDocCmd)
ON_COMMAND(ID_ZOOM, OnZoom)
ON_UPDATE_COMMAND_UI(ID_ZOOM, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxZoomCmdTarget::QVxZoomCmdTarget() : QVxDragCmdTarget(IDM_ZOOMING, IDM_ZOOMING_FLAT) {}

YUxTargetStatus QVxZoomCmdTarget::OnActivate()
{
    SetCursorShape(GetZoomCursor());
    SetStatusText(MSG_ZOOM);
    Start(std::make_unique<QVxViewZoomer>());
    return {};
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
    // Only views that aren't 3D get the entry, and not while this command is the active one.
    // Without an active view the menu stays as it is.
    if (view && !view->Is3dView() && GetDocUI()->GetActiveCommand() != this)
        extender->GetMenuContext()->AppendMenuResource(IDM_ZOOM);
    return 0;
}
