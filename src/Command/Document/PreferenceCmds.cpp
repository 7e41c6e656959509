/*
 * Switches settings that belong to the whole application, not to the document a command was made
 * for. The two toggles keep no state: OnActivate writes the opposite of the stored preference, and
 * OnUpdateCommand reads it again for the tick. The shadow command only decides whether it is
 * enabled.
 */
#include "Command/Document/PreferenceCmds.h"

#include "Command/Document/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/SceneView.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

namespace {
// Both pointers are followed without a test, so the preferences must exist before a command is
// used or updated.
ZOxWindowPreferences& GetWindowPreferences()
{
    return *KAxUtil::GetPreferences()->GetWindowPreferences();
}
} // namespace

IMPLEMENT_DYNAMIC(QVxBrowserAutoExpandRepresentationsCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxBrowserAutoExpandRepresentationsCmd, ZOxDocCmd)
ON_COMMAND(ID_AUTO_EXPAND_REPRESENTATIONS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_AUTO_EXPAND_REPRESENTATIONS, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxBrowserAutoExpandRepresentationsCmd::OnActivate()
{
    GetWindowPreferences().SetAutoExpandRepresentations(!GetWindowPreferences().GetAutoExpandRepresentations());
}

void QVxBrowserAutoExpandRepresentationsCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->SetCheck(GetWindowPreferences().GetAutoExpandRepresentations());
}

IMPLEMENT_DYNAMIC(QVxHideBlueDotsCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxHideBlueDotsCmd, ZOxDocCmd)
ON_COMMAND(ID_HIDE_BLUE_DOTS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_HIDE_BLUE_DOTS, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxHideBlueDotsCmd::OnActivate()
{
    GetWindowPreferences().SetHideBlueDots(!GetWindowPreferences().GetHideBlueDots());
    // The preference concerns views of other documents too, so these are redrawn as well. A
    // document without UI has none to update.
    for (const auto& document : ZOxUtil::GetApp()->GetDocuments())
        if (document->UI())
            document->UI()->UpdateViews(ZOX_UPDATE_DISPLAY);
}

void QVxHideBlueDotsCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->SetCheck(GetWindowPreferences().GetHideBlueDots());
}

IMPLEMENT_DYNAMIC(ShadowSettingCmd, ZOxDocCmd)

void ShadowSettingCmd::OnUpdateCommand(CCmdUI* ui)
{
    constexpr int kCastByModel =
        VOxSceneView::GroundShadow | VOxSceneView::ObjectShadows | VOxSceneView::AmbientShadows;
    // The cast gives null when no view is active or it is of another kind, and the command is then
    // disabled. Otherwise one of the three shadow bits is enough.
    const auto* view = dynamic_cast<const VOxSceneView*>(ZOxUtil::GetActiveView());
    ui->Enable(view && view->GetShadowType() & kCastByModel);
}
