/*
 * Connects diagnosis classes with the functions that modules offer for them. A JAxDiagnosisSupport
 * enters itself in one list for the process when it is made and leaves it when it is destroyed.
 * JAxDiagnosis searches that list by metatype at each call, so it keeps no pointer to a support
 * that may go.
 */
#include "tqu/Diagnosis.h"

#include "tqu/Hospital.h"

#include <algorithm>

SmartPtr<JAxDiagnosis> JAxHospital::s_pDiagnosisToRecover;
const TQuIDed* JAxHospitalSuppressMessagesForChronicPatients::s_pPatientBeingTreatedByDesignDoctor = nullptr;

const TQuMetaType* JAxDiagnosis::_GetMeta()
{
    static const TQuMeta<JAxDiagnosis> meta("JAxDiagnosis", nullptr);
    return &meta;
}

bool JAxDiagnosis::CanShow() const
{
    const JAxDiagnosisSupport* support = JAxDiagnosisSupport::Find(GetMeta());
    return support && support->GetShow();
}

JAxDiagnosis::ProbeFn JAxDiagnosis::GetProbe() const
{
    const JAxDiagnosisSupport* support = JAxDiagnosisSupport::Find(GetMeta());
    return support ? support->GetProbe() : nullptr;
}

void JAxDiagnosis::ShowObjects(bool show)
{
    // False also when the nearest support has a null show function, even if a base class has a
    // support that could show.
    if (CanShow())
        JAxDiagnosisSupport::Find(GetMeta())->GetShow()(this, show);
}

// --- What modules do for them ----------------------------------------------------------------------------------------

namespace {
std::vector<const JAxDiagnosisSupport*>& Supports()
{
    // Made on first use, so a support that is a static object elsewhere can register before this
    // file's own statics are set up.
    static std::vector<const JAxDiagnosisSupport*> supports;
    return supports;
}
} // namespace

JAxDiagnosisSupport::JAxDiagnosisSupport(const TQuMetaType* type, ShowFn show, JAxDiagnosis::ProbeFn probe)
    : m_type(type), m_show(show), m_probe(probe)
{
    Supports().push_back(this);
}

JAxDiagnosisSupport::~JAxDiagnosisSupport()
{
    std::erase(Supports(), this);
}

const JAxDiagnosisSupport* JAxDiagnosisSupport::Find(const TQuMetaType* type)
{
    // Goes from the class towards its bases, so the most derived support wins; among several for
    // one class, the first registered does.
    for (; type; type = type->GetBase())
        if (const auto found = std::ranges::find(Supports(), type, [](const auto* each) { return each->m_type; });
            found != Supports().end())
            return *found;
    return nullptr;
}
