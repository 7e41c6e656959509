/*
 * Runs the body check on the model of the document and shows the report in a window. The command
 * is disabled while the document has no model.
 */
#include "DebugCommands/Model/BodySanityCheckCmd.h"

#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Resources.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxBodySanityCheckCmd, ZOxDocCmd)
ON_COMMAND(ID_BODY_SANITY_CHECK, OnCommand)
ON_UPDATE_COMMAND_UI(ID_BODY_SANITY_CHECK, OnUpdate)
END_MESSAGE_MAP()

void QVxBodySanityCheckCmd::OnUpdate(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    if (!KYxComponent::Of(GetDocument()->GetTQuDb()))
        ui->Enable(FALSE);
}

void QVxBodySanityCheckCmd::OnActivate()
{
    const TQuRef<KYxComponent> model = KYxComponent::Of(GetDocument()->GetTQuDb());
    const auto part = TQuRefCast<KYxPart>(model);
    // A null model fails both casts, so it ends here too.
    if (!part && !TQuRefCast<KYxAssembly>(model))
        return;
    // The list stays empty for an assembly, whose bodies CheckBodies collects itself.
    const std::wstring report =
        CheckBodies(model, part ? part->GetSolidModelerBodies() : std::vector<VYxBODY>(), KYxUtil::GetDebugFile());
    if (!report.empty())
        m_report.Show(ReadReportFile(report));
}
