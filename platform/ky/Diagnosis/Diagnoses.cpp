/*
 * Finds the words for what is wrong with a patient. GetMessage names the fault, and GetDescription
 * explains it with the names of the objects concerned. Little is stored beyond the patient: the
 * reasons are looked up at each call, through KYxGeometryLoss, GetFileFault or the patient itself.
 * So the words follow the present state of the model, and each lookup has to cope with a fault
 * that has gone since the diagnosis was made.
 */
#include "ky/Diagnosis/Diagnoses.h"

#include "ky/Assembly/CompInterface.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Diagnosis/Examination.h"
#include "ky/Diagnosis/Resources.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Template/TemplateFeature.h"
#include "tqu/Hospital.h"

TQU_TRANSIENT_META_IMPL(KYxDiagnosis, JAxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxLostGeometryDiagnosis, KYxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxUnkeptConstraintDiagnosis, KYxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxLostFileDiagnosis, KYxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxRelatedPatientsDiagnosis, KYxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxAtomicDefDiagnosis, KYxDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxAtomicDefComputeErrorDiagnosis, KYxAtomicDefDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxAtomicDefMissingGeomDiagnosis, KYxAtomicDefDiagnosis)
TQU_TRANSIENT_META_IMPL(KYxAtomicDefInvalidLimitsDiagnosis, KYxAtomicDefDiagnosis)

std::wstring KYxDiagnosis::Describe(uint32_t message) const
{
    // Without a patient the message is still loaded, with an empty name.
    return JAx::LoadJAxMessage(message, m_patient ? m_patient->GetName() : std::wstring());
}

void KYxLostGeometryDiagnosis::GetMessage(JAxStringResource& message) const
{
    // A registered test that knows the fault has the more exact message; the general one is for
    // all others.
    const KYxGeometryLoss::Fault fault = KYxGeometryLoss::Find(GetPatient());
    message = fault ? fault.message : MSG_KY_SICK_GEOMETRY;
}

std::wstring KYxLostGeometryDiagnosis::GetDescription() const
{
    // Asked from the particular to the general. A body feature without a result is explained
    // first, then one that cut nothing; other body features go on to the registered tests below.
    if (const auto feature = TQuRefCast<KYxBodyFeature>(GetPatient()); feature && !feature->GetResult())
        return Describe(MSG_KY_ABOUT_BODY);
    else if (feature && feature->HasCutNothing())
        return Describe(MSG_KY_ABOUT_CUT);
    // A fault may come with a message but no explanation; then the search for one goes on.
    if (const KYxGeometryLoss::Fault fault = KYxGeometryLoss::Find(GetPatient()); !fault.about.empty())
        return fault.about;
    const auto placed = TQuRefCast<KYxTemplateFeature>(GetPatient());
    if (!placed)
        return Describe(MSG_KY_ABOUT_GEOMETRY);
    // HasLostGeometry also reports a healthy placed template when it has cut nothing, so being
    // healthy here leaves the cut as the reason.
    if (placed->IsHealthy())
        return Describe(MSG_KY_ABOUT_CUT);
    // Each prompt brings its own line break in front, so two lost arguments make two lines below
    // the message, and none leaves nothing behind it.
    std::wstring lost;
    for (const TQuRef<KYxTemplateArg>& each : placed->GetLostArgs())
        lost += L"\r\n- " + each->GetPrompt();
    return JAx::LoadJAxMessage(MSG_KY_ABOUT_PLACED, placed->GetName(), lost);
}

void KYxUnkeptConstraintDiagnosis::GetMessage(JAxStringResource& message) const
{
    message = MSG_KY_SICK_CONSTRAINT;
}

std::wstring KYxUnkeptConstraintDiagnosis::GetDescription() const
{
    return Describe(MSG_KY_ABOUT_CONSTRAINT);
}

void KYxLostFileDiagnosis::GetMessage(JAxStringResource& message) const
{
    // 0 when the file is no longer lost by now; the general message stands in.
    const uint32_t fault = kyx::GetFileFault(GetPatient());
    message = fault ? fault : MSG_KY_SICK_FILE;
}

std::wstring KYxLostFileDiagnosis::GetDescription() const
{
    if (const auto derived = TQuRefCast<KYxDerivedOccDataCollector>(GetPatient()))
        return JAx::LoadJAxMessage(MSG_KY_ABOUT_DERIVED, derived->GetName(), derived->GetLostFile());
    const auto instance = TQuRefCast<KYxComponentInstance>(GetPatient());
    // With a model state, the state may be what is lacking although the file is there, so the text
    // names both.
    if (instance && !instance->GetModelState().empty())
        return JAx::LoadJAxMessage(MSG_KY_ABOUT_STATE, instance->GetName(), instance->GetModelState(),
                                   instance->GetFile());
    // A patient that is neither derived nor an instance gets no description.
    return instance ? JAx::LoadJAxMessage(MSG_KY_ABOUT_FILE, instance->GetName(), instance->GetFile()) : std::wstring();
}

void KYxRelatedPatientsDiagnosis::GetMessage(JAxStringResource& message) const
{
    message = MSG_KY_SICK_RELATED;
}

std::wstring KYxRelatedPatientsDiagnosis::GetDescription() const
{
    std::wstring names;
    // The comma depends on the names so far, not on the position: with an empty first entry, the
    // others still read "A, B".
    for (const TQuRef<KYxNode>& each : m_related)
        if (each)
            names += (names.empty() ? L"" : L", ") + each->GetName();
    return JAx::LoadJAxMessage(MSG_KY_ABOUT_RELATED, GetPatient() ? GetPatient()->GetName() : std::wstring(), names);
}

bool KYxRelatedPatientsDiagnosis::GetRelatedPatients(JAxHospital& hospital, std::vector<JAxPatient>& patients) const
{
    // The list may already hold patients of the caller, so only its growth tells whether this call
    // has found some.
    const size_t before = patients.size();
    for (const TQuRef<KYxNode>& each : m_related)
        if (const SmartPtr<JAxDiagnosis> diagnosis = hospital.GetDiagnosis(each))
            patients.push_back({each, diagnosis});
    return patients.size() > before;
}

// --- Interfaces of components ----------------------------------------------------------------------------------------

KYxAtomicDefDiagnosis::KYxAtomicDefDiagnosis(const TQuRef<KYxCompInterfaceConstraint>& interface)
    : KYxDiagnosis(interface)
{
}

TQuRef<KYxCompInterfaceConstraint> KYxAtomicDefDiagnosis::GetInterfaceConstraint() const
{
    return TQuRefCast<KYxCompInterfaceConstraint>(GetPatient());
}

void KYxAtomicDefComputeErrorDiagnosis::GetMessage(JAxStringResource& message) const
{
    message = MSG_KY_SICK_FIT;
}

std::wstring KYxAtomicDefComputeErrorDiagnosis::GetDescription() const
{
    return Describe(MSG_KY_ABOUT_INTERFACE);
}

void KYxAtomicDefMissingGeomDiagnosis::GetMessage(JAxStringResource& message) const
{
    message = MSG_KY_SICK_INTERFACE_GEOMETRY;
}

std::wstring KYxAtomicDefMissingGeomDiagnosis::GetDescription() const
{
    return Describe(MSG_KY_ABOUT_INTERFACE_GEOMETRY);
}

void KYxAtomicDefInvalidLimitsDiagnosis::GetMessage(JAxStringResource& message) const
{
    message = MSG_KY_SICK_INTERFACE_LIMITS;
}

std::wstring KYxAtomicDefInvalidLimitsDiagnosis::GetDescription() const
{
    const TQuRef<KYxCompInterfaceConstraint> interface = GetInterfaceConstraint();
    // Checked anew: when the limits hold again, or the patient is gone, the description is empty.
    const JAxResult error = interface ? interface->CheckLimits() : JAxResult();
    return error.IsError() ? error.GetString() : std::wstring();
}
