/*
 * Opens a modal dialog on the links of the server document, and enables the command while that
 * document has a linked file. Both steps start from the server document of the active one, so the
 * button and the dialog speak of the same document.
 */
#include "Command/Document/Linked/OleEditLinksCmd.h"

#include "Command/Document/Linked/ResolveOleLinksDlg.h"
#include "Command/Document/Linked/Resources.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxOleEditLinksCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxOleEditLinksCmd, ZOxDocCmd)
ON_COMMAND(ID_OLE_EDIT_LINKS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OLE_EDIT_LINKS, OnUpdateEditLinks)
END_MESSAGE_MAP()

void QVxOleEditLinksCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    QVxResolveOleLinksDlg(KAxDocUtil::GetServerDocument(GetActiveDocument()), ZOxUtil::GetActiveMainFrameWindow())
        .DoModal();
}

void QVxOleEditLinksCmd::OnUpdateEditLinks(CCmdUI* ui)
{
    const ZOxSceneDoc& document = *KAxDocUtil::GetServerDocument(GetActiveDocument());
    // The items are walked only if no referenced file was found, and the walk stops at the first
    // that comes from a file.
    bool hasLinks = !ZOxRefdFile::GetAll(document.GetTQuDb()).empty();
    for (POSITION position = document.GetStartPosition(); position && !hasLinks;)
        hasLinks = document.GetNextClientItem(position)->IsFromFile();
    ui->Enable(hasLinks);
}
