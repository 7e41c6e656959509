/*
 * Runs panning as a command of its own: the target starts a fresh QVxViewPanner at each
 * activation, and the dragging itself is left to its base class.
 */
#include "Command/Navigation/PanCmd.h"

#include "Command/Navigation/PanListener.h"
#include "Command/Navigation/ViewPanner.h"
#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"

BEGIN_MESSAGE_MAP(QVxPanCmd, ZOxDocCmd)
ON_COMMAND(ID_PAN, OnPan)
ON_UPDATE_COMMAND_UI(ID_PAN, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxPanCmdTarget::QVxPanCmdTarget() : QVxDragCmdTarget(IDM_PANNING, IDM_PANNING_FLAT) {}

YUxTargetStatus QVxPanCmdTarget::OnActivate()
{
    SetCursorShape(IDC_PAN);
    SetStatusText(MSG_PAN);
    Start(std::make_unique<QVxViewPanner>());
    return {};
}

// Skips the listener for F2 and the middle button but keeps the one for the arrow keys, which is a
// class of its own.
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
    // Offered in flat views alone, and not while this command is the active one.
    if (view && !view->Is3dView() && GetDocUI()->GetActiveCommand() != this)
        extender->GetMenuContext()->AppendMenuResource(IDM_PAN);
    return 0;
}
