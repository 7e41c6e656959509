/*
 * Steps through the cameras that a scene view remembers. The commands and the key listener all end
 * in Step, while HasOtherCamera decides whether the commands are enabled and their menu entries
 * appear. The listener handles F5 by its state: while not active it only claims the key, and when
 * active it makes the step and is done.
 */
#include "Command/View/ViewHistoryCommands.h"

#include "Command/View/Resources.h"
#include "Command/View/StandardViewCommands.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxPreviousViewCmd, ZOxViewCmd)
ON_COMMAND(ID_VIEW_PREVIOUS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_PREVIOUS, OnUpdatePreviousView)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxNextViewCmd, ZOxViewCmd)
ON_COMMAND(ID_VIEW_NEXT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_VIEW_NEXT, OnUpdateNextView)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnExtendContextMenu)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxPreviousViewListener, QVxViewTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

namespace {
bool HasOtherCamera(const ZOxView* view, bool previous)
{
    // The cast gives null for a missing view as well as for one that shows no scene; neither has
    // another camera.
    const auto* scene = dynamic_cast<const VOxSceneView*>(view);
    return scene && (previous ? scene->IsPreviousView() : scene->IsNextView());
}

int Step(ZOxView* view, bool previous)
{
    if (auto* scene = dynamic_cast<VOxSceneView*>(view))
        scene->ReturnToLastCamera(previous);
    return 1;
}
} // namespace

int QVxPreviousViewCmd::OnExecute()
{
    return Step(GetView(), true);
}

void QVxPreviousViewCmd::OnUpdatePreviousView(CCmdUI* ui)
{
    ui->Enable(HasOtherCamera(GetView(), true));
}

int QVxPreviousViewCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    // Without a camera to go back to, the entry is left out of the menu, not just disabled.
    if (HasOtherCamera(GetView(), true) && !AreComponents(extender->GetSelectionSet()))
        extender->GetMenuContext()->AppendMenuResource(IDM_VIEW_PREVIOUS);
    return 0;
}

int QVxNextViewCmd::OnExecute()
{
    return Step(GetView(), false);
}

void QVxNextViewCmd::OnUpdateNextView(CCmdUI* ui)
{
    ui->Enable(HasOtherCamera(GetView(), false));
}

int QVxNextViewCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    if (HasOtherCamera(GetView(), false) && !AreComponents(extender->GetSelectionSet()))
        extender->GetMenuContext()->AppendMenuResource(IDM_VIEW_NEXT);
    return 0;
}

YUxTargetStatus QVxPreviousViewListener::OnKeyDown(YUxEvent* event)
{
    // Another key ends the listener if it is active; otherwise the key passes by.
    if (event->wParam != VK_F5)
        return GetState() == Active ? yux::kDone : yux::kContinue;
    // A negative state means that the key is down. GetKeyState tells it as of this message, even
    // if Shift has been released since.
    const bool isForward = GetKeyState(VK_SHIFT) < 0;
    // F5 is claimed only if the matching command is enabled, so it stays free for others when
    // there is nowhere to step.
    if (GetState() != Active)
        return ZOxUIUtil::IsCommandEnabled(isForward ? ID_VIEW_NEXT : ID_VIEW_PREVIOUS) ? yux::kTake : yux::kContinue;
    Step(VOxSceneUtil::GetView(event), !isForward);
    return yux::kDone;
}
