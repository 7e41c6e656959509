/*
 * Shows, hides and switches the steering wheel, either in one view or in all of them, as the
 * preference says. The choice of a kind first changes the kind on the active view's tool and then,
 * if the wheel must also appear or vanish, goes through the plain wheel command, so the preference
 * is respected there too. Showing the wheel in all views ends a running pan, rotate, zoom or pivot
 * command in their documents.
 */
#include "Command/Navigation/SteeringWheelCmd.h"

#include "Command/Navigation/Resources.h"
#include "Command/View/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/NavigationDialogs.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxSteeringWheelCmd, ZOxViewCmd)
ON_COMMAND(ID_WHEEL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_WHEEL, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_IN_VIEW, OnCommandView)
ON_COMMAND(ID_WHEEL_MINI_OBJECT, OnMiniObjectCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_MINI_OBJECT, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_MINI_BUILDING, OnMiniBuildingCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_MINI_BUILDING, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_MINI_FULL, OnMiniFullNavCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_MINI_FULL, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_FULL, OnFullNavCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_FULL, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_BASIC_OBJECT, OnBasicObjectCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_BASIC_OBJECT, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_BASIC_BUILDING, OnBasicBuildingCmd)
ON_UPDATE_COMMAND_UI(ID_WHEEL_BASIC_BUILDING, OnUpdateCommand)
ON_COMMAND(ID_WHEEL_HOME, OnHomeCmd)
ON_COMMAND(ID_WHEEL_FIT, OnFitWindowCmd)
ON_COMMAND(ID_WHEEL_RESTORE_CENTER, OnOrgCenterCmd)
ON_COMMAND(ID_WHEEL_OPTIONS, OnOptionsCmd)
ON_COMMAND(ID_WHEEL_CLOSE, OnCloseCmd)
END_MESSAGE_MAP()

namespace {
using Tool = VOxZorloNavTool;

// Pairs each menu entry with the kind it checks. OnUpdateCommand relies on finding its entry here,
// so a command mapped to it needs a row.
constexpr struct
{
    UINT command;
    int kind;
} kKinds[] = {{ID_WHEEL, 7}, // a kind of its own: the entry stands for none of the others
              {ID_WHEEL_MINI_OBJECT, Tool::MiniObjectWheel},
              {ID_WHEEL_MINI_BUILDING, Tool::MiniBuildingWheel},
              {ID_WHEEL_MINI_FULL, Tool::MiniFullNavigationWheel},
              {ID_WHEEL_FULL, Tool::FullNavigationWheel},
              {ID_WHEEL_BASIC_OBJECT, Tool::BasicObjectWheel},
              {ID_WHEEL_BASIC_BUILDING, Tool::BasicBuildingWheel}};

// Asks the active view, which needn't be the view this command belongs to. Null when no view is
// active or it has no tool.
Tool* GetWheelTool()
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view ? view->GetZorloNavTool() : nullptr;
}

bool IsForAllViews()
{
    return VOxZorloPreferences::GetZorloPreferences()->GetSteeringWheelPreferences().isShownInAllViews;
}

// The wheel does the work of the commands that move the camera.
void EndViewCommand(ZOxSceneDoc& document)
{
    ZOxSceneDocUI* ui = document.UI();
    ZOxCommand* active = ui ? ui->GetActiveCommand() : nullptr;
    // The static command is what runs when no other does, so there is nothing to end.
    if (!active || active == ui->GetStaticCommand())
        return;
    // Only these four are ended; any other active command goes on.
    for (const UINT id : {UINT(ID_PAN), UINT(ID_ROTATE), UINT(ID_ZOOM), UINT(ID_PIVOT_POINT)})
        if (ui->FindCommand(id) == active) {
            ui->Terminate(active->GetEventContext());
            return;
        }
}
} // namespace

// --- On and off ------------------------------------------------------------------------------------------------------

QVxSteeringWheelCmd::QVxSteeringWheelCmd(ZOxView* view) : QVxZorloNavViewCmd(view, false)
{
    // A view opened while the wheel is on everywhere has to join in, since ShowInAllViews reached
    // only the views of its time.
    if (IsForAllViews() && Tool::SteeringWheelShownAllViews())
        ToggleSteeringWheel();
}

void QVxSteeringWheelCmd::OnCommand()
{
    // In the shared case the common flag is flipped, whatever the single view shows.
    if (IsForAllViews())
        ShowInAllViews(!Tool::SteeringWheelShownAllViews());
    else
        OnCommandView();
}

void QVxSteeringWheelCmd::ShowInAllViews(bool isShown)
{
    Tool::SetSteeringWheelShownAllViews(isShown);
    // Hiding is done by the flag alone; the targets and running commands matter only when the
    // wheel appears.
    if (!isShown)
        return;
    for (Tool* tool : Tool::GetAllNavToolsForDoc()) {
        m_target.OnActivate(&tool->GetView());
        if (ZOxSceneDoc* document = tool->GetView().GetDocument())
            EndViewCommand(*document);
    }
}

void QVxSteeringWheelCmd::ToggleSteeringWheel()
{
    Tool* tool = GetTool();
    if (!tool)
        return;
    tool->SetSteeringWheelShown(!tool->SteeringWheelShown());
    // Asks the tool again after the change, so Attach gets the state the wheel really has.
    Attach(tool->SteeringWheelShown());
}

void QVxSteeringWheelCmd::OnCloseCmd()
{
    const Tool* tool = GetWheelTool();
    if (IsForAllViews())
        Tool::SetSteeringWheelShownAllViews(false);
    else if (tool && tool->SteeringWheelShown())
        OnCommand();
}

// --- Kinds -----------------------------------------------------------------------------------------------------------

// The shown wheel changes its kind; choosing the kind that it has hides it.
void QVxSteeringWheelCmd::OnSteerWheelCommand(int kind)
{
    Tool* tool = GetWheelTool();
    if (!tool)
        return;
    // Read before the choice is made, because afterwards the tool has the new kind and the
    // comparison below would tell nothing.
    const int before = tool->GetActiveWheelType();
    tool->OnChooseWheelCmd(Tool::EWheelType(kind));
    // Toggles the wheel in two cases. Shown with the same kind, it is hidden; hidden, it is shown,
    // whichever kind was chosen. Shown with another kind, it just changes and stays.
    if (before == kind || !tool->SteeringWheelShown())
        ZOxUtil::InvokeCommand(ID_WHEEL, nullptr, false);
}

void QVxSteeringWheelCmd::OnMiniObjectCmd()
{
    OnSteerWheelCommand(Tool::MiniObjectWheel);
}

void QVxSteeringWheelCmd::OnMiniBuildingCmd()
{
    OnSteerWheelCommand(Tool::MiniBuildingWheel);
}

void QVxSteeringWheelCmd::OnMiniFullNavCmd()
{
    OnSteerWheelCommand(Tool::MiniFullNavigationWheel);
}

void QVxSteeringWheelCmd::OnFullNavCmd()
{
    OnSteerWheelCommand(Tool::FullNavigationWheel);
}

void QVxSteeringWheelCmd::OnBasicObjectCmd()
{
    OnSteerWheelCommand(Tool::BasicObjectWheel);
}

void QVxSteeringWheelCmd::OnBasicBuildingCmd()
{
    OnSteerWheelCommand(Tool::BasicBuildingWheel);
}

void QVxSteeringWheelCmd::OnUpdateCommand(CCmdUI* ui)
{
    const Tool* tool = GetWheelTool();
    const bool isForAll = IsForAllViews();
    // The common flag counts when the wheel is for all views, otherwise the state of the active
    // view's own wheel.
    const bool isShown = isForAll ? Tool::SteeringWheelShownAllViews() : tool && tool->SteeringWheelShown();
    const auto kind = std::ranges::find(kKinds, ui->m_nID, [](const auto& entry) { return entry.command; });
    // For all views the command works without a tool in the active view, but the check mark needs
    // one, since the kind is read from it.
    ui->Enable(isForAll || tool);
    ui->SetCheck(isShown && tool && kind->kind == tool->GetActiveWheelType());
}

// --- The menu of the wheel -------------------------------------------------------------------------------------------

void QVxSteeringWheelCmd::OnHomeCmd()
{
    if (Tool* tool = GetWheelTool())
        tool->OnHomeCmd();
}

void QVxSteeringWheelCmd::OnFitWindowCmd()
{
    // Posted, not sent: the zoom runs from the message queue after this handler has returned.
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, ID_ZOOM_ALL);
}

void QVxSteeringWheelCmd::OnOrgCenterCmd()
{
    if (Tool* tool = GetWheelTool())
        tool->OnRestoreSceneCenter();
}

void QVxSteeringWheelCmd::OnOptionsCmd()
{
    VOxZorloPreferences& stored = *VOxZorloPreferences::GetZorloPreferences();
    // The dialog gets a copy, so cancelling it leaves the stored preferences alone, and a
    // confirmed copy can be compared with them to skip the update when nothing changed.
    VOxZorloSteeringWheelPreferences preferences = stored.GetSteeringWheelPreferences();
    if (SteeringWheelPrefDlg(preferences).DoModal() != IDOK || preferences == stored.GetSteeringWheelPreferences())
        return;
    stored.SetSteeringWheelPreferences(preferences);
    if (preferences.isShownInAllViews) {
        const Tool* tool = GetWheelTool();
        // The active view decides for all: if its wheel is shown, the others get it too; if it is
        // hidden or there is no tool, the wheel is turned off everywhere.
        ShowInAllViews(tool && tool->SteeringWheelShown()); // until now each view was on its own
    }
    // Comes after the new preferences are stored and is called for any change, not only that of
    // the views.
    Tool::ApplicationOptionsChanged();
}
