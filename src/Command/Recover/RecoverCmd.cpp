/*
 * Decides when the recover command is available and what it does when it starts. The update
 * handler sets the state of the command, and the context menu handler offers it for a sick
 * selection. On activation the command state either posts two sketch commands and ends, or goes on
 * to the dialog state, which opens the dialog with the data of the execution context.
 */
#include "Command/Recover/RecoverCmd.h"

#include "Command/Recover/Patients.h"
#include "Command/Recover/RecoverDlg.h"
#include "Command/Recover/Resources.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/DrawingInterfaces.h"
#include "Scene/Special/Browser/AnalysisSelection.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/Selection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Hospital.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"
#include "ky/Sketch/PlanarSketch.h"

#include <algorithm>

// --- The dialog ------------------------------------------------------------------------------------------------------

bool RecoverDlgState::OnOpen()
{
    auto* context = dynamic_cast<RecoverExeCtx*>(GetExecutionContext());
    // Another kind of context has no RecoverData to give to the dialog, so the state doesn't open.
    if (!context)
        return false;
    SetDialog(std::make_unique<QVxRecoverDlg>(context->GetData(), GetActiveDocument(), this, nullptr));
    return true;
}

void RecoverDlgState::OnModelChanged()
{
    if (auto* dialog = dynamic_cast<QVxRecoverDlg*>(GetDialog()))
        dialog->OnModelChanged();
}

void RecoverDlgState::OnExtendContextMenu(ZOxMenuContext* menu)
{
    if (!menu)
        return;
    ZOxContextualCommands::Get().InsertContextualCommand(0, menu, ZOX_CONTEXTUAL_CANCEL);
    ZOxContextualCommands::Get().InsertContextualCommand(0, menu, ZOX_CONTEXTUAL_BACK);
}

// --- The command -----------------------------------------------------------------------------------------------------

YUxEventTarget* RecoverCmdState::OnActivate()
{
    std::vector<TQuRef<TQuIDed>> patients;
    // Healthy selections are passed over, so one sick sketch among healthy objects still counts as
    // selected alone.
    for (const SmartPtr<ZOxSelection>& each : GetActiveDocument()->GetPreSelectionSet()->GetSelections())
        if (!each->IsHealthy())
            patients.push_back(each->GetPatient());
    constexpr UINT kSketchDoctor[]{ID_SKETCH_DOCTOR_SELECT, ID_SKETCH_DOCTOR_EXAMINE}; // another module brings it
    const bool hasSketchDoctor = std::ranges::all_of(kSketchDoctor, [&](UINT command) {
        return ZOxCommandSupport::Find(command) || GetActiveDocument()->UI()->ContainsCommand(command);
    });
    // The size is compared before front() is called, which an empty list doesn't allow. One sick
    // sketch gives false and no dialog; two sketches, or one other object, give true.
    m_asks = !hasSketchDoctor || patients.size() != 1 || !TQuRefCast<KYxPlanarSketch>(patients.front());
    if (ZOxMainFrame* frame = m_asks ? nullptr : ZOxUtil::GetMainFrameWindow())
        for (const UINT command : kSketchDoctor)
            frame->PostMessage(WM_COMMAND, command);
    return nullptr;
}

BEGIN_MESSAGE_MAP(QVxRecoverCmd, ZOxDocStateCmd)
ON_COMMAND(ID_RECOVER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_RECOVER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

YUxExecutionContext* QVxRecoverCmd::GetExecutionContext()
{
    // Made at the first request and kept, so later requests get the same context and its data.
    if (!m_executionContext)
        m_executionContext = std::make_unique<RecoverExeCtx>(this, GetDocument());
    return m_executionContext.get();
}

void QVxRecoverCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    const ZOxSceneDoc* document = GetActiveDocument();
    const auto* drawings = TQu::StaticInterfaceSet().Find<QOxDrawingUIUtil>(JAxGuidForQOxDrawingUIUtil);
    auto* hospital = document->GetTQuDb().Interfaces().Find<QOxHospital>(JAxGuidForQOxHospital);
    if (!ZOxDocUtil::IsCommandEnabledInLWMode(document) || (drawings && drawings->IsDrawing(*document)) || !hospital) {
        ui->Enable(false);
        return;
    }
    ZOxHospitalAdministrator& administrator = *hospital->GetHospitalAdministrator();
    // A status that is out of date is renewed before the questions below are asked of it.
    if (administrator.NeedsPatientStatusUpdate())
        administrator.UpdatePatientStatus(false);
    // HasPatients has to be asked too, because QVxHasVisiblePatient is true for a drawing whatever
    // it contains. Nothing here enables the command, so a refusal by the base class stands.
    if (!administrator.HasPatients() || !QVxHasVisiblePatient(administrator))
        ui->Enable(false);
}

int QVxRecoverCmd::OnExtendContextMenu(void* extender)
{
    const auto& context = *static_cast<ZOxCtxMenuExtender*>(extender);
    const auto* drawings = TQu::StaticInterfaceSet().Find<QOxDrawingUIUtil>(JAxGuidForQOxDrawingUIUtil);
    const auto canRecover = [&](const SmartPtr<ZOxSelection>& selection) {
        const TQuRef<TQuIDed> patient = selection->IsHealthy() ? nullptr : selection->GetPatient();
        const ZOxSceneDoc* document = patient ? KAxDocUtil::DocumentOf(patient) : nullptr;
        const auto inScene = DynamicCast<VOxSelection>(selection);
        const bool isAnalysis = selection->IsA<QVxATSelection>();
        // A selection from the analysis needs no place in the scene. Others must be scene
        // selections and, while something is edited in place, lie within its scope.
        if (!document ||
            (!isAnalysis && (!inScene || (GetEditContext() && !GetEditContext()->IsInScope(inScene->GetPath())))))
            return false;
        // This is false without the drawing interface, so the next line uses the pointer only when
        // there is one.
        const bool isInDrawing = drawings && document->GetDocumentType() == QOxDocument::DrawingDocument;
        return !(isInDrawing && (drawings->IsDrawing(*document) || !drawings->IsPatient(patient))) &&
               document->GetHospital(patient)->GetDiagnosis(patient);
    };
    if (context.GetSelectionSet() && std::ranges::any_of(context.GetSelectionSet()->GetSelections(), canRecover))
        context.GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_RECOVER, JAxResult::GetStringFromId(MSG_RECOVER));
    return 0;
}
