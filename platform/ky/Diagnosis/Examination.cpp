/*
 * Decides which nodes of a component are sick, and which others suffer from them. Examine looks at
 * one node; an interface can get two diagnoses, any other node just the first that applies.
 * FindRelatedTo starts from the sick nodes and walks along the dependents, step by step, to those
 * that are lost without them. Both treat the steps inside a placed template as that template.
 * Kinds of nodes that HasLostGeometry doesn't know itself are left to the tests that
 * KYxGeometryLoss objects register.
 */
#include "ky/Diagnosis/Examination.h"

#include "JAxShared/Util.h"
#include "ky/Analysis/AnalysisSetup.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Assembly/Lightweight.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Diagnosis/Resources.h"
#include "ky/Part/Extrusion.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Template/TemplateFeature.h"
#include "ky/WorkFeature/UCS.h"

#include <algorithm>

namespace {
std::vector<const KYxGeometryLoss*>& GeometryLosses()
{
    // Made on first use, so that a static KYxGeometryLoss in another file can register however
    // early it is constructed. The list is then also complete before that object is, and so
    // outlives it for the destructor.
    static std::vector<const KYxGeometryLoss*> losses;
    return losses;
}
} // namespace

KYxGeometryLoss::KYxGeometryLoss(Test test) : m_test(test)
{
    GeometryLosses().push_back(this);
}

KYxGeometryLoss::~KYxGeometryLoss()
{
    std::erase(GeometryLosses(), this);
}

KYxGeometryLoss::Fault KYxGeometryLoss::Find(const TQuRef<KYxNode>& node)
{
    // Asked in the order of registration, and the first fault ends the search.
    for (const KYxGeometryLoss* each : GeometryLosses())
        if (Fault fault = each->m_test(node))
            return fault;
    return {};
}

namespace {
// To the user, the steps of a placed template are one. That is the patient.
TQuRef<KYxFeature> GetShownStep(const TQuRef<KYxFeature>& step)
{
    const auto placed = TQuRefCast<KYxTemplateFeature>(KYxClientFeature::GetOwner(*step));
    return placed ? TQuRef<KYxFeature>(placed) : step;
}

// The first kind that fits gives the final answer. A registered test therefore has no say about a
// kind that is listed here, even when that one finds nothing wrong.
bool HasLostGeometry(const TQuRef<KYxNode>& node)
{
    if (const auto feature = TQuRefCast<KYxGeometry3>(node))
        return !feature->IsHealthy();
    if (const auto system = TQuRefCast<KYxUCS>(node))
        return !system->IsHealthy();
    if (const auto placed = TQuRefCast<KYxTemplateFeature>(node))
        return !placed->IsHealthy() || placed->HasCutNothing();
    if (const auto analysis = TQuRefCast<VOxAnalysisSetup>(node))
        return !analysis->HasGeometry();
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(node))
        return !sketch->IsHealthy();
    if (const auto feature = TQuRefCast<KYxBodyFeature>(node))
        return feature->HasLostSource();
    if (const auto cut = TQuRefCast<KYxAssemblyFeatureExtrusion>(node))
        return cut->HasLostSource();
    if (const auto constraint = TQuRefCast<KYxAssyConstraint>(node))
        return constraint->HasLostGeometry();
    return bool(KYxGeometryLoss::Find(node));
}

bool HasGivenUp(const TQuRef<KYxAssyConstraint>& constraint)
{
    const auto assembly = constraint ? TQuRefCast<KYxAssembly>(KYxComponent::Of(*constraint)) : nullptr;
    return assembly && assembly->HasGivenUp(*constraint);
}

kyx::Diagnoses ExamineInterface(const TQuRef<KYxCompInterfaceConstraint>& interface)
{
    kyx::Diagnoses found;
    // A composite interface gets no diagnosis of its own, not even for its limits.
    if (interface->IsComposite())
        return found;
    const std::unique_ptr<PkGeEntity3d> geometry =
        interface->GetGeometry() ? interface->GetGeometry()->GetGeometry() : nullptr;
    // Geometry can be absent only because it isn't loaded yet. That is no loss, so nothing is
    // reported for it.
    const bool isWaiting = !geometry && (interface->IsWaiting() || kyx::IsLightweight(*KYxComponent::Of(*interface)));
    // The kinds are bits: geometry of kind 2 fits where 6 is allowed (2 & 6 is 2), but not where 5
    // is (2 & 5 is 0).
    if (!geometry && !isWaiting)
        found.push_back(MakeCounted<KYxAtomicDefMissingGeomDiagnosis>(interface));
    else if (geometry && !(KYxInterfaceUtil::GetGeometryKind(*geometry) &
                           KYxInterfaceUtil::GetGeometryKinds(interface->GetConType())))
        found.push_back(MakeCounted<KYxAtomicDefComputeErrorDiagnosis>(interface));
    // Apart from the geometry, so that an interface can have both faults at once.
    if (interface->CheckLimits().IsError())
        found.push_back(MakeCounted<KYxAtomicDefInvalidLimitsDiagnosis>(interface));
    return found;
}
} // namespace

bool kyx::HasLostFile(const TQuRef<KYxNode>& node)
{
    if (const auto derived = TQuRefCast<KYxDerivedOccDataCollector>(node))
        return !derived->GetLostFile().empty();
    const auto instance = TQuRefCast<KYxComponentInstance>(node);
    // An instance that still has a mesh to display doesn't count as lost, nor does a suppressed
    // one.
    return instance && instance->IsUnresolved() && !instance->GetDisplayMesh() && !instance->IsSuppressed();
}

// A file that is there may lack the model state, or show the assembly itself.
uint32_t kyx::GetFileFault(const TQuRef<KYxNode>& node)
{
    const auto instance = TQuRefCast<KYxComponentInstance>(node);
    // 0 means that no file is lost; callers use it as the test.
    if (!HasLostFile(node))
        return 0;
    return instance && JAxSharedUtil::VerifyFileExists(instance->GetFile()) ? MSG_KY_SICK_COMPONENT : MSG_KY_SICK_FILE;
}

bool kyx::IsWaiting(const TQuRef<KYxNode>& node)
{
    if (const auto follower = TQuRefCast<KYxFollower>(node))
        return follower->IsWaiting();
    bool isWaiting = false;
    // Here the references are only read. A single waiting one makes the whole step wait.
    if (const auto step = TQuRefCast<KYxFeature>(node)) // of an assembly
        step->ChangeReferences([&](const KYxWorkReference& each) { isWaiting |= each.IsWaiting(); });
    return isWaiting;
}

kyx::Diagnoses kyx::Examine(const TQuRef<KYxNode>& node)
{
    if (const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(node))
        return ExamineInterface(interface);
    const auto step = TQuRefCast<KYxFeature>(node);
    // Three things hold this back: a node that is waiting may still get its geometry, and a step
    // inside a placed template is not the patient, since GetShownStep gives the template instead.
    // Nodes that are no steps need only the first two tests.
    if (HasLostGeometry(node) && !IsWaiting(node) && (!step || GetShownStep(step) == step))
        return {MakeCounted<KYxLostGeometryDiagnosis>(node)};
    // Comes after the lost geometry, so a constraint that lacks its geometry is reported for that
    // and not as unkept.
    if (HasGivenUp(TQuRefCast<KYxAssyConstraint>(node)))
        return {MakeCounted<KYxUnkeptConstraintDiagnosis>(node)};
    if (HasLostFile(node))
        return {MakeCounted<KYxLostFileDiagnosis>(node)};
    return {};
}

std::vector<TQuRef<KYxNode>> kyx::GetExaminable(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> nodes;
    std::ranges::copy(component.GetAllFeatures(), std::back_inserter(nodes));
    std::ranges::copy(component.GetFollowers(), std::back_inserter(nodes));
    // Instances and constraints exist in assemblies alone.
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component)) {
        std::ranges::copy(assembly->GetInstances(), std::back_inserter(nodes));
        std::ranges::copy(assembly->GetConstraints(), std::back_inserter(nodes));
    }
    return nodes;
}

std::vector<TQuRef<KYxNode>> kyx::GetSilentFollowers(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> nodes;
    std::ranges::copy(component.GetFollowers<KYxCompInterfaceConstraint>(), std::back_inserter(nodes));
    // Of the features only these four kinds; GetExaminable takes all of them, and the instances
    // too.
    std::ranges::copy_if(component.GetAllFeatures(), std::back_inserter(nodes), [](const auto& each) {
        return TQuRefCast<KYxTemplateFeature>(each) || TQuRefCast<KYxDerivedOccDataCollector>(each) ||
               TQuRefCast<KYxExtrusion>(each) || TQuRefCast<KYxAssemblyFeatureExtrusion>(each);
    });
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component))
        std::ranges::copy(assembly->GetConstraints(), std::back_inserter(nodes));
    return nodes;
}

namespace {
// The step, and those that are one with it for the user.
std::set<TQuRef<KYxFeature>> GetWholeStep(const TQuRef<KYxFeature>& step)
{
    std::set<TQuRef<KYxFeature>> whole{step};
    if (const auto placed = TQuRefCast<KYxTemplateFeature>(step))
        for (const TQuRef<KYxFeature>& each : placed->GetFeatures())
            whole.insert(each);
    return whole;
}

// What depends on the steps, or on something that belongs to them.
std::vector<TQuRef<KYxFeature>> GetStepsAfter(const std::set<TQuRef<KYxFeature>>& steps)
{
    std::vector<TQuRef<KYxFeature>> after;
    std::vector<TQuRef<KYxNode>> waiting;
    for (const TQuRef<KYxFeature>& step : steps) {
        std::ranges::copy(step->GetContents(), std::back_inserter(waiting));
        waiting.push_back(step);
    }
    // Holds whatever has been queued or looked at, so that a node reached by two ways is handled
    // once and a circle of dependents comes to an end.
    std::set<TQuRef<KYxNode>> known(waiting.begin(), waiting.end());
    while (!waiting.empty()) {
        const TQuRef<KYxNode> node = waiting.back();
        waiting.pop_back();
        for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(*node)) {
            if (!dependent || !known.insert(dependent).second)
                continue;
            // A dependent inside the given steps is followed further. One in another step ends the
            // way there: that step is noted, but what comes after it is not. With an extrusion of
            // a sketch and a fillet made only from the extrusion, the sketch yields just the
            // extrusion. Dependents that belong to no step are dropped.
            const TQuRef<KYxFeature> other = KYxFeature::GetStepOf(dependent);
            if (steps.contains(other))
                waiting.push_back(dependent);
            else if (other && !std::ranges::count(after, other))
                after.push_back(other);
        }
    }
    return after;
}
} // namespace

kyx::RelatedPatients kyx::FindRelatedTo(const std::vector<TQuRef<KYxNode>>& patients, const KYxComponent& component)
{
    RelatedPatients related;
    if (patients.empty())
        return related;
    const std::set<TQuRef<KYxNode>> sick(patients.begin(), patients.end());
    std::vector<TQuRef<KYxNode>> waiting = patients;
    // The list grows within the loop, hence the index: an iterator would become invalid when
    // push_back reallocates.
    for (size_t i = 0; i < waiting.size(); ++i) {
        const auto step = TQuRefCast<KYxFeature>(waiting[i]);
        if (!step || HasLostFile(step)) // what was derived is still there
            continue;
        // The steps of a template are taken together, so that its inner dependencies don't show up
        // as steps after it.
        const std::set<TQuRef<KYxFeature>> whole = GetWholeStep(step);
        for (const TQuRef<KYxFeature>& each : GetStepsAfter(whole)) {
            const TQuRef<KYxFeature> shown = GetShownStep(each);
            // A sick step has its own diagnosis already. Others count only if they can't do
            // without the whole, not merely because they depend on it.
            if (sick.contains(shown) || !each->IsLostWithout(whole))
                continue;
            // The entry is made here if there is none. Empty sources thus mean that the step is
            // new, and it is queued just once. Each names its nearest cause: with A sick, B made
            // from A and C from B, B gets A and C gets B.
            std::vector<TQuRef<KYxNode>>& sources = related[shown];
            if (sources.empty())
                waiting.push_back(shown);
            if (!std::ranges::count(sources, step))
                sources.push_back(step);
        }
    }
    // Interfaces are no steps, so the walk above doesn't note them. They come last because they
    // need the finished list: one is related when the step that its geometry belongs to is sick or
    // related itself.
    for (const auto& interface : component.GetFollowers<KYxCompInterfaceConstraint>()) {
        const TQuRef<KYxInterfaceGeometry>& geometry = interface->GetGeometry();
        TQuRef<KYxFeature> step = geometry ? KYxFeature::GetStepOf(geometry->GetReference().node) : nullptr;
        step = step ? GetShownStep(step) : step;
        if (step && !sick.contains(interface) && (sick.contains(step) || related.contains(step)))
            related[interface] = {step};
    }
    return related;
}
