#include "ky/Diagnosis/Examination.h"

#include "ky/Assembly.h"
#include "ky/CompInterface.h"
#include "ky/PlanarSketch.h"
#include "ky/UCS.h"

#include <algorithm>

namespace {
bool HasLostGeometry(const TQuRef<KYxNode>& node)
{
    if (const auto feature = TQuRefCast<KYxGeometry3>(node))
        return !feature->IsHealthy();
    if (const auto system = TQuRefCast<KYxUCS>(node))
        return !system->IsHealthy();
    const auto sketch = TQuRefCast<KYxPlanarSketch>(node);
    return sketch && !sketch->IsHealthy();
}

bool HasLostFile(const TQuRef<KYxNode>& node)
{
    const auto instance = TQuRefCast<KYxComponentInstance>(node);
    return instance && instance->IsUnresolved() && !instance->GetDisplayMesh() && !instance->IsSuppressed();
}

kyx::Diagnoses ExamineInterface(const TQuRef<KYxCompInterfaceConstraint>& interface)
{
    kyx::Diagnoses found;
    if (interface->IsComposite())
        return found;
    const std::unique_ptr<PkGeEntity3d> geometry =
        interface->GetGeometry() ? interface->GetGeometry()->GetGeometry() : nullptr;
    if (!geometry)
        found.push_back(MakeCounted<KYxAtomicDefMissingGeomDiagnosis>(interface));
    else if (!(KYxInterfaceUtil::GetGeometryKind(*geometry) &
               KYxInterfaceUtil::GetGeometryKinds(interface->GetConType())))
        found.push_back(MakeCounted<KYxAtomicDefComputeErrorDiagnosis>(interface));
    if (interface->CheckLimits().IsError())
        found.push_back(MakeCounted<KYxAtomicDefInvalidLimitsDiagnosis>(interface));
    return found;
}
} // namespace

kyx::Diagnoses kyx::Examine(const TQuRef<KYxNode>& node)
{
    if (const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(node))
        return ExamineInterface(interface);
    if (HasLostGeometry(node))
        return {MakeCounted<KYxLostGeometryDiagnosis>(node)};
    if (HasLostFile(node))
        return {MakeCounted<KYxLostFileDiagnosis>(node)};
    return {};
}

std::vector<TQuRef<KYxNode>> kyx::GetExaminable(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> nodes;
    std::ranges::copy(component.GetAllFeatures(), std::back_inserter(nodes));
    std::ranges::copy(component.GetFollowers(), std::back_inserter(nodes));
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component))
        std::ranges::copy(assembly->GetInstances(), std::back_inserter(nodes));
    return nodes;
}

namespace {
// What depends on the step, or on something that belongs to it.
std::vector<TQuRef<KYxFeature>> GetStepsAfter(const TQuRef<KYxFeature>& step)
{
    std::vector<TQuRef<KYxFeature>> after;
    std::vector<TQuRef<KYxNode>> waiting = step->GetContents();
    waiting.push_back(step);
    std::set<TQuRef<KYxNode>> known(waiting.begin(), waiting.end());
    while (!waiting.empty()) {
        const TQuRef<KYxNode> node = waiting.back();
        waiting.pop_back();
        for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(*node)) {
            if (!dependent || !known.insert(dependent).second)
                continue;
            const TQuRef<KYxFeature> other = KYxFeature::GetStepOf(dependent);
            if (other == step)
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
    for (size_t i = 0; i < waiting.size(); ++i) {
        const auto step = TQuRefCast<KYxFeature>(waiting[i]);
        for (const TQuRef<KYxFeature>& each : step ? GetStepsAfter(step) : std::vector<TQuRef<KYxFeature>>()) {
            if (sick.contains(each) || !each->IsLostWithout({step}))
                continue;
            std::vector<TQuRef<KYxNode>>& sources = related[each];
            if (sources.empty())
                waiting.push_back(each);
            sources.push_back(step);
        }
    }
    for (const auto& interface : component.GetFollowers<KYxCompInterfaceConstraint>()) {
        const TQuRef<KYxInterfaceGeometry>& geometry = interface->GetGeometry();
        const TQuRef<KYxFeature> step = geometry ? KYxFeature::GetStepOf(geometry->GetReference().node) : nullptr;
        if (step && !sick.contains(interface) && (sick.contains(step) || related.contains(step)))
            related[interface] = {step};
    }
    return related;
}
