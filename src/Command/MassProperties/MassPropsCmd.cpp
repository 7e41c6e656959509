/*
 * Runs an update of the mass properties as a command that ends its own context within its
 * activation, and offers it only while the component reports a result that is stale or not
 * available.
 */
#include "Command/MassProperties/MassPropsCmd.h"

#include "Command/MassProperties/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Constraint/Util.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/MassProperties.h"

BEGIN_MESSAGE_MAP(QVxMassPropsCmd, ZOxDocCmd)
ON_COMMAND(ID_UPDATE_MASS_PROPERTIES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_UPDATE_MASS_PROPERTIES, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxMassPropsCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    qvsrv::QVxUtil::UpdateMassProps(GetDocument(), GetActiveDocument(), true);
    GetDocUI()->TerminateActiveContext(yux::kDone);
}

// The marker of the centre of gravity follows the model by itself, and needs no update.
void QVxMassPropsCmd::OnUpdateCommand(CCmdUI* ui)
{
    const auto* massProp = TQu::InterfaceSet(GetDocument()->GetTQuDb()).Find<QOxMassProp>(JAxGuidForQOxMassProp);
    // Without the component the entry stays disabled; a result that is up to date but not
    // available still enables it.
    ui->Enable(massProp && !(massProp->IsUpToDate() && massProp->IsAvailable({})));
}
