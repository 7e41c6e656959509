#include "Command/DocSettings/StyleLibraryCommands.h"

#include "Command/DocSettings/Resources.h"
#include "Control/Styles/PurgeStylesDialog.h"
#include "Control/Styles/SaveStylesDialog.h"
#include "Control/Styles/UpdateStylesDialog.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/StyleLibraryCommandSupport.h"

IMPLEMENT_DYNAMIC(QVxSaveStylesCmd, ZOxDocCmd)
IMPLEMENT_DYNAMIC(QVxUpdateStylesCmd, ZOxDocCmd)
IMPLEMENT_DYNAMIC(QVxPurgeStylesCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxSaveStylesCmd, ZOxDocCmd)
ON_COMMAND(ID_SAVE_STYLES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SAVE_STYLES, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxUpdateStylesCmd, ZOxDocCmd)
ON_COMMAND(ID_UPDATE_STYLES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_UPDATE_STYLES, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxPurgeStylesCmd, ZOxDocCmd)
ON_COMMAND(ID_PURGE_STYLES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PURGE_STYLES, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
bool ChangesDocuments()
{
    return !ZOxQualifierIsZedadaroRO::Instance().IsTrue();
}
} // namespace

void QVxSaveStylesCmd::OnActivate()
{
    QVxSaveStylesDialog(KAxDocUtil::GetServerDocument(GetDocument()), this).DoModal();
}

void QVxSaveStylesCmd::OnUpdateCommand(CCmdUI* ui)
{
    static const ZOxStyleLibraryCommandSupport support(ID_SAVE_STYLES, true);
    ui->Enable(ChangesDocuments() && support.CommandEnabled());
}

void QVxUpdateStylesCmd::OnActivate()
{
    QVxUpdateStylesDialog(KAxDocUtil::GetServerDocument(GetDocument()), this).DoModal();
}

void QVxUpdateStylesCmd::OnUpdateCommand(CCmdUI* ui)
{
    static const ZOxStyleLibraryCommandSupport support(ID_UPDATE_STYLES, false);
    ui->Enable(ChangesDocuments() && support.CommandEnabled());
}

void QVxPurgeStylesCmd::OnActivate()
{
    QVxPurgeStylesDialog(KAxDocUtil::GetServerDocument(GetDocument()), this).DoModal();
}

void QVxPurgeStylesCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable(ChangesDocuments());
}
