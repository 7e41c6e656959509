/*
 * Greys out the catalog command while no catalog root is set, and on activation does its whole
 * work in one state that checks the folder, starts the viewer named in the preferences and names
 * no state to follow.
 */
#include "Command/Placement/CatalogViewCmd.h"

#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/CatalogPreferences.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxCatalogViewCmd, ZOxDocStateCmd)
ON_COMMAND(ID_CATALOG_VIEW, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CATALOG_VIEW, OnUpdateCatalogView)
END_MESSAGE_MAP()

void QVxCatalogViewCmd::OnUpdateCatalogView(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    if (ZOxCatalogPreferences().GetCatalogRoot().empty()) // nobody has set up a catalog
        ui->Enable(false);
}

YUxEventTarget* QVxCatalogViewComplexState::OnActivate()
{
    const ZOxCatalogPreferences catalog;
    const std::wstring folder = catalog.GetCatalogRoot(), viewer = catalog.GetCatalogViewer();
    const std::wstring arguments = JAxPath::ResolvePathAbstractionInString(catalog.GetCatalogViewerArgString());
    std::error_code error;
    // The iterator is made just to try the folder: the overload with an error code reports a
    // missing or unreadable one without throwing, and then the viewer is not started.
    if (std::filesystem::directory_iterator(ToPath(folder), error); error)
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(MSG_CATALOG_NO_FOLDER, folder), MB_OK, ID_CATALOG_VIEW);
    else if (!ShellStart(ToPath(viewer), arguments, ToPath(folder)))
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(MSG_CATALOG_NO_VIEWER, viewer, arguments), MB_OK,
                                   ID_CATALOG_VIEW);
    return nullptr;
}
