/*
 * Runs the command that turns the view and chooses which of its two states is at work.
 * QVxRotateState keeps that choice in one flag, and OnToggleMode flips it and reactivates the
 * state. The space bar gets there by way of a posted command message. The constrained and free
 * commands first bring the orbit preference into line and then start or end the command.
 */
#include "Command/Navigation/Rotate/RotateCmd.h"

#include "Command/Navigation/Rotate/Resources.h"
#include "Command/Navigation/Rotate/RotateListener.h"
#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOUI/Command/SceneDocUI.h"

// --- Its states ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRotateState, ZOxComplexState)
ON_COMMAND(ID_ROTATE_TOGGLE, OnToggleMode)
ON_COMMAND(ID_ROTATE_COMMON_VIEW, OnToggleMode)
ON_COMMAND(ID_ROTATE_FREELY, OnToggleMode)
END_MESSAGE_MAP()

ZOxState* QVxRotateState::OnNextState(ZOxState*)
{
    // The finished state plays no part, and the result is never null, so the states do not run out
    // by themselves.
    if (m_isFree)
        return &m_freeRotate;
    return &m_commonView;
}

void QVxRotateState::OnToggleMode()
{
    // From the cube the result is always the free mode. From the free mode it is the cube only if
    // the preferences enable it; otherwise the flag stays true.
    m_isFree = !m_isFree || !VOxDisplayPreferences::GetDisplayPreferences()->GetEnableGlassCube();
    GetResolver()->ReActivate(this, yux::kCancel);
}

BEGIN_MESSAGE_MAP(QVxSpaceListener, ZOxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

YUxTargetStatus QVxSpaceListener::OnKeyDown(YUxEvent* event)
{
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    // The message map of QVxRotateState picks this command up and calls OnToggleMode.
    if (event->wParam == VK_SPACE && view) // later, when the key has been dealt with
        PostMessage(view->GetSafeHwnd(), WM_COMMAND, ID_ROTATE_TOGGLE, 0);
    return yux::kLetGo;
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRotateCmd, ZOxDocStateCmd)
ON_COMMAND(ID_ROTATE, OnRotateCommand)
ON_UPDATE_COMMAND_UI(ID_ROTATE, OnUpdateCommand)
ON_COMMAND(ID_ROTATE_CONSTRAINED, OnConstrainedCommand)
ON_UPDATE_COMMAND_UI(ID_ROTATE_CONSTRAINED, OnUpdateConstrainedCommand)
ON_COMMAND(ID_ROTATE_FREE, OnFreeCommand)
ON_UPDATE_COMMAND_UI(ID_ROTATE_FREE, OnUpdateFreeCommand)
END_MESSAGE_MAP()

QVxRotateCmd::QVxRotateCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, false) {}

void QVxRotateCmd::OnActivate()
{
    AddListener(&m_spaceListener);
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    ZOxDocStateCmd::OnActivate();
}

void QVxRotateCmd::OnAddCommonListeners()
{
    // The base class goes first, so that the listeners to be taken out are there.
    ZOxDocStateCmd::OnAddCommonListeners();
    for (YUxEventTarget* listener : GetDocUI()->GetCommonListeners())
        if (dynamic_cast<QVxRotateListener*>(listener))
            RemoveListener(listener); // F4 has nothing to add
}

void QVxRotateCmd::OnRotateCommand()
{
    ToggleCommand(*this);
}

void QVxRotateCmd::Rotate(bool isConstrained)
{
    VOxDisplayPreferences& preferences = *VOxDisplayPreferences::GetDisplayPreferences();
    if (preferences.GetConstrainedOrbit() != isConstrained) {
        // Once ended here, the command is started by ToggleCommand below. With the constrained
        // orbit running, choosing the free one restarts the command; choosing the free one again
        // finds the preference unchanged, and ToggleCommand ends it.
        if (GetDocUI()->GetActiveCommand() == this)
            GetDocUI()->TerminateActiveContext(yux::kCancel); // to start again in the other way
        preferences.SetConstrainedOrbit(isConstrained);
        VOxZorloNavTool::ApplicationOptionsChanged();
    }
    ToggleCommand(*this);
}

void QVxRotateCmd::OnUpdateCommand(CCmdUI* ui)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // Turning needs a 3D view, so in others the command is greyed out.
    if (view && view->Is3dView())
        ZOxDocStateCmd::OnUpdateCommand(ui);
    else
        ui->Enable(false);
}

void QVxRotateCmd::OnUpdateConstrainedCommand(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    // Set after OnUpdateCommand, so the check mark tells the preference and not whether the
    // command runs. OnUpdateFreeCommand shows the opposite, which leaves one of the two checked.
    ui->SetCheck(VOxDisplayPreferences::GetDisplayPreferences()->GetConstrainedOrbit());
}

void QVxRotateCmd::OnUpdateFreeCommand(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    ui->SetCheck(!VOxDisplayPreferences::GetDisplayPreferences()->GetConstrainedOrbit());
}
