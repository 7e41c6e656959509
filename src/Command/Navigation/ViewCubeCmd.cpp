/*
 * Turns the entries of the view cube's menu into calls on the view's navigation tool or into
 * change requests for the document. Display matters such as home, projection and the selection
 * lock go to the tool from GetTool, while setting the home, front or top view goes through
 * Process, so that the document carries it out. The update handlers grey the entries by matching
 * conditions: a tool for the projections, a document without a command context for the requests.
 * Without a tool, view or document the command handlers do nothing.
 */
#include "Command/Navigation/ViewCubeCmd.h"

#include "Command/Navigation/Resources.h"
#include "Command/View/Display/Resources.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "MFC/Menu.h"
#include "Request/NamedViewRequests.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"

// ID_CUBE_HOME has a handler but no update entry, and MFC enables such an item by itself. The
// entries that send a request to the document share OnUpdateRequestingCmd, and so does the
// properties entry.
BEGIN_MESSAGE_MAP(QVxViewCubeCmd, ZOxViewCmd)
ON_COMMAND(ID_VIEW_CUBE, ToggleViewCube)
ON_UPDATE_COMMAND_UI(ID_VIEW_CUBE, OnUpdateCommand)
ON_COMMAND(ID_CUBE_HOME, OnHomeCmd)
ON_COMMAND(ID_CUBE_ORTHOGRAPHIC, OnOrthographicCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_ORTHOGRAPHIC, OnUpdateOrtho)
ON_COMMAND(ID_CUBE_PERSPECTIVE, OnPerspectiveCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_PERSPECTIVE, OnUpdatePerspective)
ON_COMMAND(ID_CUBE_PERSPECTIVE_ORTHO, OnPerspectiveOrthoCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_PERSPECTIVE_ORTHO, OnUpdatePerspectiveOrtho)
ON_COMMAND(ID_CUBE_SET_HOME_FIXED, OnViewHomeFixedCameraCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_SET_HOME_FIXED, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_SET_HOME_FLOATING, OnViewHomeFloatingCameraCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_SET_HOME_FLOATING, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_SET_FRONT, OnViewFrontCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_SET_FRONT, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_SET_TOP, OnViewTopCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_SET_TOP, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_RESET_FRONT, OnResetFrontCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_RESET_FRONT, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_PROPERTIES, OnPropertiesCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_PROPERTIES, OnUpdateRequestingCmd)
ON_COMMAND(ID_CUBE_LOCK_TO_SELECTION, OnLockToCurrentSelectionCmd)
ON_UPDATE_COMMAND_UI(ID_CUBE_LOCK_TO_SELECTION, OnUpdateLockToSelection)
END_MESSAGE_MAP()

void QVxViewCubeCmd::ToggleViewCube()
{
    VOxZorloNavTool* tool = GetTool();
    if (!tool)
        return;
    tool->SetViewCubeShown(!tool->ViewCubeShown());
    // Attach gets the state just set, read back from the tool, so the call must follow
    // SetViewCubeShown.
    Attach(tool->ViewCubeShown());
    tool->Refresh();
}

void QVxViewCubeCmd::OnUpdateCommand(CCmdUI* ui)
{
    const VOxSceneView* view = GetSceneView();
    const bool is3d = view && view->Is3dView();
    ui->Enable(is3d);
    // The tool is asked for the check mark after the 3D test: in a flat view, or with no view, the
    // entry is disabled and unchecked whatever the tool says.
    ui->SetCheck(is3d && GetTool() && GetTool()->ViewCubeShown());
}

void QVxViewCubeCmd::OnHomeCmd()
{
    if (VOxZorloNavTool* tool = GetTool())
        tool->OnHomeCmd();
}

// --- Projection ------------------------------------------------------------------------------------------------------

void QVxViewCubeCmd::SetProjection(UINT command)
{
    VOxZorloNavTool* tool = GetTool();
    if (!tool)
        return;
    // The projection command is posted, so it waits in the message queue, while the call below
    // runs at once. The tool's mode with orthographic faces is therefore off before the posted
    // command is handled.
    GetView()->PostMessage(WM_COMMAND, command);
    tool->OnPerspectiveOrthoCmd(false);
}

void QVxViewCubeCmd::OnOrthographicCmd()
{
    SetProjection(ID_ORTHOGRAPHIC);
}

void QVxViewCubeCmd::OnPerspectiveCmd()
{
    SetProjection(ID_PERSPECTIVE);
}

void QVxViewCubeCmd::OnPerspectiveOrthoCmd()
{
    // Unlike the other two projections, this one posts no command: the tool switches the mode
    // itself.
    if (VOxZorloNavTool* tool = GetTool())
        tool->OnPerspectiveOrthoCmd(true);
}

void QVxViewCubeCmd::UpdateProjection(CCmdUI* ui, UINT command)
{
    // The cube's entry borrows the enabled state of the general command, so both are available at
    // the same times.
    ui->Enable(GetTool() && ZOxUIUtil::IsCommandEnabled(command));
}

void QVxViewCubeCmd::OnUpdateOrtho(CCmdUI* ui)
{
    UpdateProjection(ui, ID_ORTHOGRAPHIC);
}

void QVxViewCubeCmd::OnUpdatePerspective(CCmdUI* ui)
{
    UpdateProjection(ui, ID_PERSPECTIVE);
}

void QVxViewCubeCmd::OnUpdatePerspectiveOrtho(CCmdUI* ui)
{
    UpdateProjection(ui, ID_PERSPECTIVE_WITH_ORTHO_FACES);
}

// --- Views of the document -------------------------------------------------------------------------------------------

void QVxViewCubeCmd::Process(ZOxChangeRequest& request)
{
    // Without a document the request is dropped silently.
    if (ZOxSceneDoc* document = GetView()->GetDocument())
        document->ProcessChangeRequest(request);
}

void QVxViewCubeCmd::SetHomeView(bool isFloating)
{
    // The home view is taken from the camera as it stands at this moment. The counted request is a
    // temporary that lives to the end of this statement, thus through the whole of Process.
    if (VOxSceneView* view = GetSceneView())
        Process(*MakeCounted<QVxSetViewHomeReq>(view->GetGraphicsContext()->GetCamera(), isFloating));
}

void QVxViewCubeCmd::OnViewHomeFixedCameraCmd()
{
    SetHomeView(false);
}

void QVxViewCubeCmd::OnViewHomeFloatingCameraCmd()
{
    SetHomeView(true);
}

void QVxViewCubeCmd::OnViewFrontCmd()
{
    // The tool itself isn't used here; its presence is the condition for sending the request,
    // which gets the scene view.
    if (GetTool())
        Process(*MakeCounted<QVxSetViewFrontReq>(GetSceneView()));
}

void QVxViewCubeCmd::OnViewTopCmd()
{
    if (GetTool())
        Process(*MakeCounted<QVxSetViewTopReq>(GetSceneView()));
}

void QVxViewCubeCmd::OnResetFrontCmd()
{
    if (GetTool())
        Process(*MakeCounted<QVxResetViewFrontReq>(GetSceneView()));
}

void QVxViewCubeCmd::OnUpdateRequestingCmd(CCmdUI* ui)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const ZOxSceneDocUI* documentUI = document ? document->UI() : nullptr;
    // A command context in the active document blocks these entries, as does having no active
    // document.
    const bool isFree = documentUI && !documentUI->IsCommandContext();
    ui->Enable(isFree);
    // MFC's Enable leaves an item alone when it opens a submenu, so such an item is greyed here
    // directly, by its position in the parent menu.
    if (ui->m_pSubMenu && ui->m_pMenu)
        ui->m_pMenu->EnableMenuItem(ui->m_nIndex, MF_BYPOSITION | (isFree ? MF_ENABLED : MF_GRAYED | MF_DISABLED));
}

// --- The rest --------------------------------------------------------------------------------------------------------

void QVxViewCubeCmd::OnPropertiesCmd()
{
    if (VOxZorloNavTool* tool = GetTool())
        tool->OnVCProperties();
}

void QVxViewCubeCmd::OnLockToCurrentSelectionCmd()
{
    if (VOxZorloNavTool* tool = GetTool())
        tool->OnLockToCurrentSelectionCmd();
}

void QVxViewCubeCmd::OnUpdateLockToSelection(CCmdUI* ui)
{
    const VOxZorloNavTool* tool = GetTool();
    const ZOxSceneDoc* document = GetView()->GetDocument();
    // Either set is enough: what is selected or what is merely preselected.
    const bool hasSelection =
        document && (!document->GetDrawSelectionSet()->IsEmpty() || !document->GetPreSelectionSet()->IsEmpty());
    // While the lock is on, the entry stays enabled even with nothing selected, so the user can
    // still reach it.
    ui->Enable(tool && (tool->GetLockToCurrentSelection() || hasSelection));
}
