/*
 * Keeps track of what is wrong in the model of a document, and works only when asked. Events
 * merely collect changed nodes; Update examines them before patients, a diagnosis or components
 * are handed out. Examine maintains the nodes that are sick by themselves, and FindRelated then
 * derives the related ones and the sorted list of patients, so it has to run last. The
 * administrator goes from the components of one hospital to those of other documents, to answer
 * for everything a document shows.
 */
#include "ZOSrv/Hospital.h"

#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Diagnosis/Examination.h"

#include <algorithm>

const std::vector<JAxPatient>& ZOxHospital::GetPatients()
{
    Update(false);
    return m_patients;
}

SmartPtr<JAxDiagnosis> ZOxHospital::GetDiagnosis(const TQuRef<TQuIDed>& object)
{
    Update(false);
    const auto found = std::ranges::find(m_patients, object, &JAxPatient::object);
    return found == m_patients.end() ? nullptr : found->diagnosis;
}

bool ZOxHospital::IsOutdated() const
{
    // Names the same causes for which Update(false) gets to work, but examines nothing. The
    // component is compared because opening a file replaces it.
    return !m_changed.empty() || m_isAnyTakenBack || KYxComponent::Of(m_database) != m_component;
}

bool ZOxHospital::OnEvent(TQuEvent& event)
{
    const auto* change = dynamic_cast<const KYxNodeEvent*>(&event);
    if (!change)
        return false;
    // A set, so a node that changes many times before the next update is examined once.
    m_changed.insert(TQuRef<KYxNode>(&change->GetNode()));
    // Stays set until GetComponents has rebuilt its list, even if updates come in between.
    m_haveComponentsChanged =
        m_haveComponentsChanged || dynamic_cast<const KYxComponentInstance*>(&change->GetNode()) != nullptr;
    return false;
}

void ZOxHospital::Update(bool everything)
{
    // With another component the old findings are worthless, so everything is examined, and its
    // events are asked for from now on.
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(m_database); component != m_component) {
        constexpr uint64_t kEvents = TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) |
                                     TQuEventMask(KYxNodeEvent::Changed);
        m_component = component; // a file was opened
        m_sick.clear();
        m_haveComponentsChanged = everything = true;
        if (component)
            TQuNotifier::NotifyOnEventTo(component, *this, kEvents & kAfterChange);
    }
    // The flag is cleared here even if everything is examined anyway. If a transaction was taken
    // back, the update goes on although no changed node is known.
    if (const bool isAnyTakenBack = std::exchange(m_isAnyTakenBack, false);
        !everything && !isAnyTakenBack && m_changed.empty())
        return;
    // Taken out of the member first, so that events that arrive during the examination are kept
    // for the next update.
    const std::set<TQuRef<KYxNode>> changed = std::exchange(m_changed, {});
    for (const TQuRef<KYxNode>& each : changed)
        Examine(each);
    // A partial update also examines the silent followers, even if no event has named them.
    if (everything && m_component)
        for (const TQuRef<KYxNode>& each : kyx::GetExaminable(*m_component))
            Examine(each);
    else if (m_component)
        for (const TQuRef<KYxNode>& each : kyx::GetSilentFollowers(*m_component))
            Examine(each);
    FindRelated();
}

// A diagnosis that is still right stays: somebody may be reading it.
void ZOxHospital::Examine(const TQuRef<KYxNode>& node)
{
    std::vector<SmartPtr<JAxDiagnosis>> found = node ? kyx::Examine(node) : std::vector<SmartPtr<JAxDiagnosis>>();
    // An entry is removed rather than left empty. FindRelated relies on this when it takes the
    // first diagnosis of each.
    if (found.empty()) {
        m_sick.erase(node);
        return;
    }
    std::vector<SmartPtr<JAxDiagnosis>>& known = m_sick[node];
    // A new finding with the same meta as a known one is replaced by the known object, so pointers
    // that were handed out stay current.
    for (SmartPtr<JAxDiagnosis>& each : found)
        if (const auto same = std::ranges::find(known, each->GetMeta(), [](const auto& old) { return old->GetMeta(); });
            same != known.end())
            each = *same;
    known = found;
    // All are cleared before the first one gets the others. If A led B before and B now leads A, A
    // would otherwise still hold B, and the two counted objects would keep each other alive.
    for (const SmartPtr<JAxDiagnosis>& each : known)
        each->SetOtherDiagnoses({});
    known.front()->SetOtherDiagnoses({known.begin() + 1, known.end()});
}

void ZOxHospital::FindRelated()
{
    std::vector<TQuRef<KYxNode>> sick;
    for (const auto& [node, diagnoses] : m_sick)
        sick.push_back(node);
    const auto before = std::exchange(m_related, {});
    // A related diagnosis is reused only if its sources are the same, otherwise a new one is made.
    // Without a component there are none.
    for (auto& [node, sources] : m_component ? kyx::FindRelatedTo(sick, *m_component) : kyx::RelatedPatients()) {
        const auto old = before.find(node);
        const auto known = old == before.end() ? nullptr : DynamicCast<KYxRelatedPatientsDiagnosis>(old->second);
        m_related[node] =
            known && known->GetRelated() == sources ? known : MakeCounted<KYxRelatedPatientsDiagnosis>(node, sources);
    }
    m_patients.clear();
    for (const auto& [node, diagnoses] : m_sick)
        m_patients.push_back({node, diagnoses.front()});
    for (const auto& [node, diagnosis] : m_related)
        m_patients.push_back({node, diagnosis});
    std::ranges::sort(m_patients, {}, &JAxPatient::object);
}

const std::vector<TQuRef<KYxComponent>>& ZOxHospital::GetComponents()
{
    Update(false);
    // Update has to come before this, as it sets the flag when a file was opened.
    if (!std::exchange(m_haveComponentsChanged, false))
        return m_components;
    m_components.clear();
    const auto assembly = TQuRefCast<KYxAssembly>(m_component);
    for (const auto& instance : assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>()) {
        TQuRef<KYxComponent> shown = instance->GetComponent();
        // A document in a model state is replaced by its original, and left out if it has none.
        // Two states of one document thus end up as one entry.
        if (const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(shown); document && document->GetShownState()) {
            const ZOxSceneDoc* original = document->GetOriginal(); // where something can be done about it
            shown = original ? KYxComponent::Of(original->GetTQuDb()) : nullptr;
        }
        if (shown && !instance->IsSuppressed() && !std::ranges::count(m_components, shown))
            m_components.push_back(shown);
    }
    return m_components;
}

// --- Over several documents ------------------------------------------------------------------------------------------

ZOxHospitalAdministrator::ZOxHospitalAdministrator(ZOxSceneDoc* document)
    : m_document(document), m_hospital(document->GetTQuDb())
{
}

// Registers itself at the database under this identifier, by which GetChildren finds it from a
// component.
ZOxDocumentHospital::ZOxDocumentHospital(ZOxSceneDoc* document)
    : TQuInterface(document->GetTQuDb(), JAxGuidForQOxHospital), m_administrator(document)
{
}

std::vector<ZOxHospitalAdministrator*> ZOxHospitalAdministrator::GetChildren()
{
    std::vector<ZOxHospitalAdministrator*> children;
    for (const TQuRef<KYxComponent>& component : m_hospital.GetComponents())
        if (auto* hospital = TQu::InterfaceSet(component).Find<QOxHospital>(JAxGuidForQOxHospital))
            children.push_back(hospital->GetHospitalAdministrator());
    return children;
}

std::vector<ZOxHospitalAdministrator*> ZOxHospitalAdministrator::GetAll()
{
    std::vector<ZOxHospitalAdministrator*> all{this};
    // Goes by index because the list grows during the loop. If A shows B and C, and both show D,
    // the result is A, B, C, D; the check for known ones also ends circles.
    for (size_t i = 0; i < all.size(); ++i)
        for (ZOxHospitalAdministrator* child : all[i]->GetChildren())
            if (!std::ranges::count(all, child))
                all.push_back(child);
    return all;
}

bool ZOxHospitalAdministrator::NeedsPatientStatusUpdate()
{
    return std::ranges::any_of(GetAll(), [](auto* each) { return each->m_hospital.IsOutdated(); });
}

void ZOxHospitalAdministrator::UpdatePatientStatus(bool everything)
{
    for (ZOxHospitalAdministrator* each : GetAll())
        each->m_hospital.Update(everything);
}

bool ZOxHospitalAdministrator::HasPatients()
{
    // Asking for patients brings each hospital up to date first, and the search ends at the first
    // that has some.
    return std::ranges::any_of(GetAll(), [](auto* each) { return !each->m_hospital.GetPatients().empty(); });
}
