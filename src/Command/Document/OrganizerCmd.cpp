#include "Command/Document/OrganizerCmd.h"

#include "Command/Document/Organizer/Resources.h"
#include "Command/Document/OrganizerDlg.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Command/SceneDocUI.h"

BEGIN_MESSAGE_MAP(QVxOrganizerCmd, ZOxDocCmd)
ON_COMMAND(ID_ORGANIZE_STYLES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ORGANIZE_STYLES, OnUpdateCommand)
END_MESSAGE_MAP()

// There is nothing to pick: the command is done at once, and the dialog follows.
void QVxOrganizerCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    GetDocUI()->TerminateActiveContext(yux::kDone);
}

void QVxOrganizerCmd::OnTerminate(int64_t reason)
{
    ZOxDocCmd::OnTerminate(reason);
    if (reason == 0)
        COrganizerDlg(KAxDocUtil::GetServerDocument(GetDocument())).DoModal();
}
