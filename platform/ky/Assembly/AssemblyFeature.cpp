/*
 * Cuts a prism, or a tool made from sketch outlines, out of the parts of an assembly without
 * changing the parts themselves. Creating the feature stores its inputs as values and dependencies
 * and then updates the assembly, which leads to the computing step. That step builds the tool once
 * in the assembly's coordinates, goes down through the components, and subtracts it from a body as
 * earlier features have left it. The results are kept by occurrence path and body, and queries
 * answer from them only while the feature counts as computed.
 */
#include "ky/Assembly/AssemblyFeature.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Description.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "ky/Sketch/SketchOutlines.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxAssemblyFeature, KYxFeature)
TQU_META_IMPL(KYxAssemblyFeatureExtrusion, KYxAssemblyFeature)

KYxAssemblyFeature::KYxAssemblyFeature(EKind kind)
{
    m_kind = kind;
}

TQuRef<KYxAssembly> KYxAssemblyFeature::GetAssembly() const
{
    return TQuRefCast<KYxAssembly>(KYxComponent::Of(*this));
}

void KYxAssemblyFeature::FollowHistory()
{
    // The cut starts from what earlier features have left, so a change among those makes the
    // stored results stale even when no dependency of this feature has changed.
    GetAssembly()->MarkChanged(*this);
}

const std::vector<VYxBODY>& KYxAssemblyFeature::GetAddedBodies() const
{
    static const std::vector<VYxBODY> kNone;
    return kNone;
}

// Finds the feature through the sketch's dependents, so it relies on the sketch having been
// entered among the feature's dependencies. With several such features the first one is returned.
TQuRef<KYxAssemblyFeature> AssemblyFeatureUtils::GetOwningAssemblyFeature(const KYxNode& sketch)
{
    for (const TQuRef<KYxNode>& dependent : sketch.GetDependents())
        if (const auto feature = TQuRefCast<KYxAssemblyFeature>(dependent))
            return feature;
    return {};
}

std::wstring KYxAssemblyFeature::Describe() const
{
    // The names stand in the order of EKind, one for each value before KindCount. A new kind needs
    // its name at the same place, or the lookup gives a wrong one or reads past the end.
    static constexpr const wchar_t* kNames[] = {L"hole",        L"extrusion",   L"chamfer", L"weld bead", L"weld",
                                                L"revolution",  L"fillet",      L"sweep",   L"push face", L"pattern",
                                                L"mid-surface", L"face offset", L"thread"};
    const size_t kind = static_cast<size_t>(GetKind());
    return KYxDescription(std::wstring(L"assembly ") + (kind < KindCount ? kNames[kind] : L"feature"), GetName());
}

// --- Extruded cuts ---------------------------------------------------------------------------------------------------

KYxAssemblyFeatureExtrusion::KYxAssemblyFeatureExtrusion() : KYxAssemblyFeature(Extrusion) {}

JAxResult KYxAssemblyFeatureExtrusion::Create(const TQuRef<KYxAssembly>& assembly, const Definition& definition,
                                              TQuRef<KYxAssemblyFeatureExtrusion>* created)
{
    // The direction is checked even when a sketch is given; its default of (0, 0, 1) passes.
    if (definition.direction.isZeroLength() || (definition.sketch && KYxComponent::Of(*definition.sketch) != assembly))
        return JAxResult(MSG_KY_NOTHING_TO_CUT);
    if (definition.sketch)
        kyx::BeginOutlines(*definition.sketch);
    if (definition.sketch && !KYxOutlineTool::HasOutline(definition.sketch))
        return JAxResult(MSG_KY_NO_OUTLINE, {definition.sketch->GetName()});
    TQuRef<KYxReal> length;
    if (const JAxResult error = assembly->GetFragment()->NewDimension(
            definition.length, assembly->GetUnitManager()->System().Length(), length);
        error.IsError())
        return error;
    const auto feature = assembly->NewFeature<KYxAssemblyFeatureExtrusion>(L"Cut");
    feature->m_profile = definition.profile;
    // Kept at length 1 because it is later multiplied by the length: a direction of (0, 0, 5) with
    // a length of 2 gives a prism 2 high, not 10.
    feature->m_direction = definition.direction.normal();
    feature->m_length = length;
    feature->m_sketch = definition.sketch;
    const std::vector<TQuRef<KYxComponentInstance>> instances = assembly->GetInstances();
    feature->m_participants = std::vector<TQuRef<KYxNode>>(instances.begin(), instances.end());
    std::vector<TQuRef<KYxNode>> dependencies(instances.begin(), instances.end());
    dependencies.push_back(length);
    if (definition.sketch)
        dependencies.push_back(definition.sketch);
    feature->SetDependencies(dependencies);
    // Set before the update, so the caller also has the feature when an error comes back from
    // there or nothing was cut.
    if (created)
        *created = feature;
    if (const JAxResult error = assembly->Update(); error.IsError())
        return error;
    return feature->GetCuts().empty() ? JAxResult(MSG_KY_NOTHING_TO_CUT) : JAxResult();
}

const std::vector<KYxAssemblyFeatureExtrusion::Cut>& KYxAssemblyFeatureExtrusion::GetCuts() const
{
    static const std::vector<Cut> kNone;
    // Results of an earlier run stay stored but are hidden while the feature isn't computed. The
    // reference points into the stored vector, so don't keep it across a new computation.
    return m_cuts.Get() && kyx::IsComputed(*this) ? *m_cuts.Get() : kNone;
}

VYxBODY KYxAssemblyFeatureExtrusion::GetCutBody(const KYxOccurrencePath& path, const KYxBody& body) const
{
    // Path and body must both match: a part that is placed twice has the same body under two
    // paths, and each place can be cut differently.
    for (const Cut& cut : GetCuts())
        if (cut.body.get() == &body && cut.path == path)
            return cut.result;
    return {};
}

bool KYxAssemblyFeatureExtrusion::HasLostSource() const
{
    if (m_sketch ? m_tool.HasLostOutline(m_sketch) : m_profile->empty())
        return true;
    // An empty result counts as a loss only if no participant can explain it. One that is
    // suppressed or has no component may be in the way again later, so it makes this false; one
    // that no longer exists doesn't.
    return kyx::IsComputed(*this) && GetCuts().empty() &&
           std::ranges::all_of(m_participants, [](const auto& participant) {
               const auto instance = TQuRefCast<KYxComponentInstance>(participant);
               return !instance || (instance->GetComponent() && !instance->IsSuppressed());
           });
}

void KYxAssemblyFeatureExtrusion::OnDependencyChanged()
{
    if (m_sketch && m_length)
        m_tool.Remember(m_sketch, m_length.Get()->GetValue(), GetMaker());
    KYxAssemblyFeature::OnDependencyChanged();
}

std::vector<KYxFeatureDimInfo> KYxAssemblyFeatureExtrusion::GetDimensions() const
{
    if (m_sketch && m_length)
        return KYxOutlineTool::GetDimensions(m_sketch, m_length, m_length.Get()->GetValue());
    const std::vector<PkGePoint3d>& profile = m_profile;
    if (!m_length || profile.size() < 3)
        return {};
    const PkGePoint3d from = profile[0];
    const PkGeVector3d way = m_direction.Get() * m_length.Get()->GetValue();
    // Runs from the third corner to the first. With corners (0, 0, 0), (4, 0, 0), (4, 3, 0) it is
    // (-4, -3, 0), and a fifth of it puts the text 1 outside the first corner.
    const PkGeVector3d aside = from - profile[2]; // away from the cut
    KYxFeatureDimInfo length{.parameter = m_length};
    length.PlaceIn(PkGePlane(from, aside.normal(), m_direction), {from, from + way}, from + way / 2 + aside * 0.2);
    return {length};
}

JAxResult KYxAssemblyFeatureExtrusion::Compute()
{
    const double length = m_length ? m_length.Get()->GetValue() : 0;
    VYxBODY tool = m_tool.Update(m_sketch, length, GetMaker());
    // The profile steps in only where the sketch has no outline. If an outline is there but gives
    // no tool, that is an error, and no other shape is cut in its place.
    if (!tool && !KYxOutlineTool::HasOutline(m_sketch)) // the profile
        tool = vyx::create_prism(m_profile.Get(), m_direction.Get() * length, GetMaker());
    if (!tool)
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    // Gathered apart and stored only once all participants are through, so an error halfway never
    // leaves a partial list in m_cuts.
    auto cuts = std::make_shared<std::vector<Cut>>();
    for (const TQuRef<KYxNode>& participant : m_participants)
        if (const auto instance = TQuRefCast<KYxComponentInstance>(participant);
            instance && instance->GetComponent() && !instance->IsSuppressed())
            if (const JAxResult error = CutAll(KYxOccurrencePath({instance}), *instance->GetComponent(), tool, *cuts);
                error.IsError())
                return error;
    m_cuts = std::shared_ptr<const std::vector<Cut>>(std::move(cuts));
    TellDependents();
    return {};
}

namespace {
bool Meet(const BBox& one, const BBox& other)
{
    // Boxes that only touch don't meet: one that ends at 5 and one that begins at 5 are apart.
    for (int axis = 0; axis < 3; ++axis)
        if (one.Min()[axis] >= other.Max()[axis] || other.Min()[axis] >= one.Max()[axis])
            return false;
    return true;
}

bool IsCutBy(uint32_t maker, const VYxBODY& before, const VYxBODY& result)
{
    const auto hasFaceOfTool = [&](const VYxBODY& body) {
        return std::ranges::any_of(vyx::get_all_faces(body),
                                   [&](const VYxFACE& face) { return vyx::get_feature(face) == maker; });
    };
    const auto volume = [](const VYxBODY& body) { return vyx::get_mass_properties(body).volume; };
    // What is left of the tool may be level with another face and a part of that, and an assembly below may have cut
    // the body with a feature of the same number.
    constexpr double kSlack = 1e-9;
    // The slack is relative, to pass over rounding: a volume of 1000 has to shrink by more than
    // 0.000001. The volumes are measured only when the faces haven't decided it.
    return (hasFaceOfTool(result) && !hasFaceOfTool(before)) || volume(result) < volume(before) * (1 - kSlack);
}
} // namespace

JAxResult KYxAssemblyFeatureExtrusion::CutAll(const KYxOccurrencePath& path, const KYxComponent& component,
                                              const VYxBODY& tool, std::vector<Cut>& cuts) const
{
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component)) {
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            // A copy for each instance, so that siblings don't end up in each other's paths. The
            // tool stays in the coordinates of the top assembly until a part is reached.
            KYxOccurrencePath below = path;
            below.Push(instance);
            if (instance->GetComponent() && !instance->IsSuppressed())
                if (const JAxResult error = CutAll(below, *instance->GetComponent(), tool, cuts); error.IsError())
                    return error;
        }
        return {};
    }

    const auto* part = dynamic_cast<const KYxPart*>(&component);
    if (!part)
        return {};
    // Bodies are in the part's own coordinates, so the tool goes there instead: for a part shifted
    // by 100 along x, a tool at 120 comes to 20. The result is then in the component's
    // coordinates, as GetCutBody promises.
    const VYxBODY toolOfPart = vyx::move_body(tool, path.EffectiveTransform().inverse());
    for (const TQuRef<KYxBody>& body : part->GetBodies()) {
        // Passing this feature as the limit makes cuts build on earlier ones and keeps its own
        // former result out; otherwise it would cut what it has already cut.
        const VYxBODY cutBefore = GetAssembly()->GetCutBody(path, *body, this);
        const VYxBODY before = cutBefore ? cutBefore : body->GetGeometry();
        if (!before || !vyx::is_SolidBody(before) ||
            !Meet(vyx::get_entity_box(before), vyx::get_entity_box(toolOfPart)))
            continue;
        vyx::BooleanFault fault;
        const VYxBODY result = vyx::combine(before, toolOfPart, vyx::BooleanOp::Subtract, &fault);
        // One body that can't be cut fails the whole feature, and the message tells an
        // interruption from a body of which nothing remains.
        if (!result)
            return JAxResult(fault == vyx::BooleanFault::Interrupted ? MSG_KY_INTERRUPTED : MSG_KY_NOTHING_LEFT,
                             {GetName()});
        // Unchanged bodies are left out, so an empty list means that nothing was cut; Create and
        // HasLostSource rely on that.
        if (IsCutBy(GetNodeId() | kMark, before, result)) // boxes can meet where the solids don't
            cuts.push_back({path, body, result});
    }
    return {};
}
