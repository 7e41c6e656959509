/*
 * Passes the general search command on to the one for parts or for assemblies, depending on the
 * type of the active document; other types do nothing.
 */
#include "Command/Document/FindCmd.h"

#include "Command/Document/Resources.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxFindCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxFindCmd, ZOxDocCmd)
ON_COMMAND(ID_FIND, OnCommand)
ON_UPDATE_COMMAND_UI(ID_FIND, OnUpdateFind)
END_MESSAGE_MAP()

void QVxFindCmd::OnUpdateFind(CCmdUI* ui)
{
    ui->Enable(ZOxDocUtil::IsCommandEnabledInLWMode(GetDocument()));
}

void QVxFindCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxView* const view = ZOxUtil::GetActiveView();
    if (!view)
        return;
    // Posted and not sent, so the search starts from the message loop after this method has
    // returned.
    if (GetDocument()->GetDocumentType() == QOxDocument::PartDocument)
        view->PostMessage(WM_COMMAND, ID_FIND_IN_PART);
    else if (GetDocument()->GetDocumentType() == QOxDocument::AssemblyDocument)
        view->PostMessage(WM_COMMAND, ID_FIND_IN_ASSEMBLY);
}
