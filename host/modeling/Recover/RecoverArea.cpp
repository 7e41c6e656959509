// What can be done about objects with which something is wrong, and how the user is shown them.
#include "Areas.h"
#include "Command/Analysis/Resources.h"
#include "Command/CompInterface/InterfaceProbe.h"
#include "Command/Document/Files/Resources.h"
#include "Command/Document/Resources.h"
#include "Command/Recover/RecoverCmd.h"
#include "Command/Recover/RecoverExamineDlg.h"
#include "Command/WorkFeature/Resources.h"
#include "Fusari/WeldFeature.h"
#include "KU/SelectionSet.h"
#include "Placement/Feature/Resources.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "Recover/Resources.h"
#include "Weld/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Analysis/AnalysisSetup.h"
#include "ky/Diagnosis/Diagnoses.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/Template/TemplateFeature.h"
#include "ky/WorkFeature/Plane.h"

namespace {

// --- How they are shown

void SelectPatient(JAxDiagnosis* diagnosis, bool show)
{
    const ZOxSceneDoc* front = KAxDocUtil::GetActiveDocument();
    if (!front)
        return;
    // Cleared whether showing or hiding, so the patient of the previous diagnosis never stays
    // marked beside the new one. With show false this is all that happens.
    front->GetPreSelectionSet()->RemoveAll();
    // MakeSelection may yield no selection for an object; then nothing is marked.
    if (const SmartPtr<ZOxSelection> patient =
            show ? QVxPatientUtil::MakeSelection(diagnosis->GetBrowserObject()) : nullptr)
        front->GetPreSelectionSet()->Add(patient);
}

void ShowLostFile(JAxDiagnosis* diagnosis, CWnd* parent)
{
    QVxRecoverExamineDlg(diagnosis->GetDescription(), parent).DoModal();
}

// Ties functions to a class of diagnosis: the first marks the patient, the second, where given,
// shows more about the diagnosis.
const JAxDiagnosisSupport anyDiagnosis(KYxDiagnosis::_GetMeta(), &SelectPatient);
const JAxDiagnosisSupport lostFiles(KYxLostFileDiagnosis::_GetMeta(), &SelectPatient, &ShowLostFile);
// Uses the probe of the interface command in the place where the other two have SelectPatient.
const JAxDiagnosisSupport interfaces(KYxAtomicDefDiagnosis::_GetMeta(),
                                     &QVxComponentInterfaceProbe::AtomicInterfaceDefProbeFn);

// --- What can be done

class DeletePatient : public QVxSelectedPatientTreatment
{
public:
    DeletePatient() : QVxSelectedPatientTreatment(ID_DELETE, MSG_DELETE_PATIENT)
    {
        // The kinds of diagnosis this treatment is meant for. CanApply then decides for the single
        // patient.
        Add(KYxLostGeometryDiagnosis::_GetMeta());
        Add(KYxUnkeptConstraintDiagnosis::_GetMeta());
        Add(KYxRelatedPatientsDiagnosis::_GetMeta());
        Add(KYxLostFileDiagnosis::_GetMeta());
    }

protected:
    bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const override
    {
        // The selection below is made only for patients the base class has accepted.
        if (!QVxSelectedPatientTreatment::CanApply(patient, diagnosis))
            return false;
        const SmartPtr<ZOxSelection> selection = Select(patient);
        // Deleting is offered only if a selection could be made and it agrees to be deleted, so a
        // patient that cannot be selected is refused.
        return selection && selection->CanDelete();
    }
};

// Offers the edit command of one feature class. The template argument says which patients qualify
// and the constructor argument which command is run, so the two must be chosen to match.
template <class Feature> class RedefineFeature : public QVxSelectedPatientTreatment
{
public:
    explicit RedefineFeature(UINT command) : QVxSelectedPatientTreatment(command, MSG_REDEFINE_PATIENT)
    {
        // Shorter than the list in DeletePatient: lost files and unkept constraints are not
        // treated by redefining the feature.
        Add(KYxLostGeometryDiagnosis::_GetMeta());
        Add(KYxRelatedPatientsDiagnosis::_GetMeta());
    }

protected:
    bool CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const override
    {
        // The cast yields null for a patient of another class. A KYxPoint3, for example, passes in
        // RedefineFeature<KYxPoint3> and not in RedefineFeature<KYxWeldFeature>, so the edit
        // commands do not compete for it.
        return TQuRefCast<Feature>(patient) && QVxSelectedPatientTreatment::CanApply(patient, diagnosis);
    }
};

// Offers the command that resolves a file. It overrides Select because the selection has to be the
// document at the patient's component path, not the patient itself.
class FindLostFile : public QVxSelectedPatientTreatment
{
public:
    FindLostFile() : QVxSelectedPatientTreatment(ID_RESOLVE_FILE, MSG_FIND_LOST_FILE)
    {
        Add(KYxLostFileDiagnosis::_GetMeta());
    }

protected:
    SmartPtr<ZOxSelection> Select(const TQuRef<KYxObject>& patient) const override // the document that needs it
    {
        return MakeCounted<QVxDocSelection>(QVxPatientUtil::GetComponentPath(patient));
    }
};

// Bundles the treatments for atomic interface definitions in a handbook of their own, which is
// then nested in the document's handbook.
std::shared_ptr<const QVxTreatmentHandbook> MakeInterfaceHandbook()
{
    const auto handbook = std::make_shared<QVxTreatmentHandbook>();
    handbook->AddTreatment(std::make_shared<QVxEditAtomicInterfaceDefTreatment>());
    handbook->AddTreatment(std::make_shared<QVxDeleteAtomicInterfaceDefTreatment>());
    return handbook;
}

// Runs for one document at a time and builds a new handbook with new treatments, so documents
// share none of them. The handbook is set before the recover command is added.
const CommandArea s_recoverCommands([](ZOxSceneDoc* document) {
    const auto handbook = std::make_shared<QVxTreatmentHandbook>();
    handbook->AddTreatmentHandbook(MakeInterfaceHandbook());
    // Supporting another kind of feature takes one more line like these, with its class and its
    // edit command.
    handbook->AddTreatment(std::make_shared<RedefineFeature<KYxPlane>>(ID_CG_EDIT_PLANE));
    handbook->AddTreatment(std::make_shared<RedefineFeature<KYxLine3>>(ID_CG_EDIT_AXIS));
    handbook->AddTreatment(std::make_shared<RedefineFeature<KYxPoint3>>(ID_CG_EDIT_POINT));
    handbook->AddTreatment(std::make_shared<RedefineFeature<KYxTemplateFeature>>(ID_EDIT_TEMPLATE));
    handbook->AddTreatment(std::make_shared<RedefineFeature<VOxAnalysisSetup>>(ID_EDIT_ANALYSIS));
    handbook->AddTreatment(std::make_shared<RedefineFeature<KYxWeldFeature>>(ID_EDIT_WELD));
    // Besides DeletePatient, this is the treatment here that takes lost files, so both can be
    // offered for the same diagnosis.
    handbook->AddTreatment(std::make_shared<FindLostFile>());
    handbook->AddTreatment(std::make_shared<DeletePatient>());
    document->UI()->SetTreatmentHandbook(handbook);
    document->UI()->AddCommand(std::make_unique<QVxRecoverCmd>(document));
});
} // namespace
