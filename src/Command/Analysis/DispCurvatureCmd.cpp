/*
 * Shows or hides the curvature combs of preselected sketch curves. GetGeometryList reduces the
 * selection to curves that can have a comb, and the context menu, the state of the command and the
 * command itself all rely on it, so they agree on when there is something to do. Activation sends
 * those curves in one change request and then empties the selection.
 */
#include "Command/Analysis/DispCurvatureCmd.h"

#include "Command/Analysis/Curvature/Resources.h"
#include "Command/Analysis/DisplayCurvature.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Analysis/CombRequests.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "tqu/Database.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxDispCurvatureCmd, ZOxDocStateCmd)
ON_COMMAND(ID_DISPLAY_CURVATURE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DISPLAY_CURVATURE, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

size_t QVxDispCurvatureCmd::GetGeometryList(KYxGeometries& curves) const
{
    curves.clear();
    const TQuDatabase* database = &GetDocument()->GetTQuDb(); // another one has what is edited in its place
    // A curve that was selected twice is taken once, and the order of selection is kept.
    for (const SmartPtr<ZOxSelection>& each : GetPreSelectionSet()->GetSelections())
        if (const TQuRef<KYxNode> curve = DisplayCurvature::GetSelectedCurve(each);
            curve && TQu::DatabaseOf(curve) == database && KYxCurvatureComb::CanHave(*curve) &&
            std::ranges::find(curves, curve) == curves.end())
            curves.push_back(curve);
    return curves.size();
}

void QVxDispCurvatureCmd::OnActivate()
{
    KYxGeometries curves;
    if (GetGeometryList(curves) == 0)
        return;
    // When the scene has no comb yet, both members stay as they are, at first 10 and 0.5.
    DisplayCurvature::GetDensityAndScale(GetDocument(), m_density, m_scale);
    GetDocument()->ProcessChangeRequest(*MakeCounted<QVxDispCurvatureRequest>(curves, m_density, m_scale));
    GetPreSelectionSet()->RemoveAll();
}

int QVxDispCurvatureCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const ZOxSceneDocUI* views = GetActiveDocument()->UI();
    // The entry is offered only while no other command runs, that is, while the active command is
    // the static one.
    if (KYxGeometries curves; views->GetActiveCommand() == views->GetStaticCommand() && GetGeometryList(curves) > 0)
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_DISPLAY_CURVATURE,
                                                JAxUtil::LoadJAxMessage(MSG_DISPLAY_CURVATURE));
    return 0;
}

void QVxDispCurvatureCmd::OnUpdateCommand(CCmdUI* ui)
{
    KYxGeometries curves;
    ui->Enable(GetGeometryList(curves) > 0);
    // In a mixed selection one curve without its comb is enough to leave the command unchecked.
    ui->SetCheck(
        std::ranges::all_of(curves, [](const TQuRef<KYxNode>& each) { return KYxCurvatureComb::IsShown(*each); }));
}
