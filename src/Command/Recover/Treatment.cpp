#include "Command/Recover/Treatment.h"

#include "Browser/Resources.h"
#include "Command/Document/Resources.h"
#include "Command/Recover/Resources.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/PatientUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/CompInterfaceQuery.h"
#include "ky/Diagnosis/Diagnoses.h"

#include <algorithm>

void QVxTreatment::Apply(const TQuRef<KYxObject>&, ZOxSceneDoc*, JAxDiagnosis*) const
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, m_command);
}

bool QVxTreatment_List::CanApply(const TQuRef<KYxObject>&, const JAxDiagnosis* diagnosis) const
{
    return diagnosis && std::ranges::count(m_diagnoses, diagnosis->GetMeta()) > 0;
}

void QVxTreatmentHandbook::GetTreatments(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis,
                                         Treatments& treatments) const
{
    for (const auto& handbook : m_handbooks)
        handbook->GetTreatments(patient, diagnosis, treatments);
    std::ranges::copy_if(m_treatments, std::back_inserter(treatments),
                         [&](const auto& each) { return each->CanApply(patient, diagnosis); });
}

// --- For patients that the command finds selected --------------------------------------------------------------------

SmartPtr<ZOxSelection> QVxSelectedPatientTreatment::Select(const TQuRef<KYxObject>& patient) const
{
    return QVxPatientUtil::MakeSelection(patient);
}

void QVxSelectedPatientTreatment::Apply(const TQuRef<KYxObject>& patient, ZOxSceneDoc*, JAxDiagnosis* diagnosis) const
{
    ZOxSceneDoc* front = KAxDocUtil::GetActiveDocument();
    if (!front)
        return;
    front->GetPreSelectionSet()->RemoveAll();
    if (const SmartPtr<ZOxSelection> selection = Select(patient))
        front->GetPreSelectionSet()->Add(selection);
    QVxTreatment::Apply(patient, front, diagnosis);
}

namespace {
void AddInterfaceDiagnoses(QVxTreatment_List& treatment)
{
    treatment.Add(KYxAtomicDefComputeErrorDiagnosis::_GetMeta());
    treatment.Add(KYxAtomicDefMissingGeomDiagnosis::_GetMeta());
    treatment.Add(KYxAtomicDefInvalidLimitsDiagnosis::_GetMeta());
}

bool IsReadOnlyInterface(const TQuRef<KYxObject>& patient)
{
    KYxInterfaceId id;
    const auto* query = TQu::InterfaceSet(patient).Find<QOxQueryCompInterface>(JAxGuidForQOxQueryCompInterface);
    return query && query->FindInterfaceId(patient, id) && query->IsReadOnly(id);
}
} // namespace

QVxDeleteAtomicInterfaceDefTreatment::QVxDeleteAtomicInterfaceDefTreatment()
    : QVxSelectedPatientTreatment(ID_DELETE, MSG_TREAT_DELETE_INTERFACE)
{
    AddInterfaceDiagnoses(*this);
}

bool QVxDeleteAtomicInterfaceDefTreatment::CanApply(const TQuRef<KYxObject>& patient,
                                                    const JAxDiagnosis* diagnosis) const
{
    return !IsReadOnlyInterface(patient) && QVxSelectedPatientTreatment::CanApply(patient, diagnosis);
}

QVxEditAtomicInterfaceDefTreatment::QVxEditAtomicInterfaceDefTreatment()
    : QVxSelectedPatientTreatment(ID_EDIT_COMPONENT_INTERFACE, MSG_TREAT_EDIT_INTERFACE)
{
    AddInterfaceDiagnoses(*this);
}

bool QVxEditAtomicInterfaceDefTreatment::CanApply(const TQuRef<KYxObject>& patient, const JAxDiagnosis* diagnosis) const
{
    const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(patient);
    return !(interface && interface->GetConType() == KYxInterfaceUtil::Composite) && !IsReadOnlyInterface(patient) &&
           QVxSelectedPatientTreatment::CanApply(patient, diagnosis);
}
