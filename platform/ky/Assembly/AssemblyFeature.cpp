#include "ky/Assembly/AssemblyFeature.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Description.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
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
    GetAssembly()->MarkChanged(*this);
}

const std::vector<VYxBODY>& KYxAssemblyFeature::GetAddedBodies() const
{
    static const std::vector<VYxBODY> kNone;
    return kNone;
}

std::wstring KYxAssemblyFeature::Describe() const
{
    static constexpr const wchar_t* kNames[] = {L"hole",        L"extrusion",   L"chamfer", L"weld bead", L"weld",
                                                L"revolution",  L"fillet",      L"sweep",   L"push face", L"pattern",
                                                L"mid-surface", L"face offset", L"thread"};
    const size_t kind = static_cast<size_t>(GetKind());
    return KYxDescription(std::wstring(L"assembly ") + (kind < KindCount ? kNames[kind] : L"feature"), GetName());
}

// --- Extruded cuts ---------------------------------------------------------------------------------------------------

KYxAssemblyFeatureExtrusion::KYxAssemblyFeatureExtrusion() : KYxAssemblyFeature(Extrusion) {}

namespace {
// The corners of the first closed chain of lines; none without one.
std::vector<PkGePoint3d> FindOutline(const KYxPlanarSketch& sketch)
{
    std::vector<TQuRef<KYxLine2>> lines;
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto line = TQuRefCast<KYxLine2>(geometry); line && !line->IsGeomFlagOn(KYxGeometry2::Construction))
            lines.push_back(line);
    const auto isEnd = [](const TQuRef<KYxPoint2>& point) {
        return [point](const TQuRef<KYxLine2>& line) {
            return line->GetStartPoint() == point || line->GetEndPoint() == point;
        };
    };
    const auto leadsNowhere = [&](const TQuRef<KYxLine2>& line) {
        return std::ranges::count_if(lines, isEnd(line->GetStartPoint())) < 2 ||
               std::ranges::count_if(lines, isEnd(line->GetEndPoint())) < 2;
    };
    for (auto loose = std::ranges::find_if(lines, leadsNowhere); loose != lines.end();
         loose = std::ranges::find_if(lines, leadsNowhere))
        lines.erase(loose);

    // Now every way comes back to a point where it was before. What led there isn't part of the outline.
    std::vector<TQuRef<KYxPoint2>> way;
    for (auto next = lines.begin(); next != lines.end(); next = std::ranges::find_if(lines, isEnd(way.back()))) {
        if (way.empty())
            way.push_back((*next)->GetStartPoint());
        const TQuRef<KYxPoint2> end =
            (*next)->GetStartPoint() == way.back() ? (*next)->GetEndPoint() : (*next)->GetStartPoint();
        lines.erase(next);
        if (const auto before = std::ranges::find(way, end); before != way.end()) {
            std::vector<PkGePoint3d> corners;
            for (auto corner = before; corner != way.end(); ++corner)
                corners.push_back((*corner)->GetPosition3d());
            return corners;
        }
        way.push_back(end);
    }
    return {};
}
} // namespace

JAxResult KYxAssemblyFeatureExtrusion::Create(const TQuRef<KYxAssembly>& assembly, const Definition& definition,
                                              TQuRef<KYxAssemblyFeatureExtrusion>* created)
{
    if (definition.direction.isZeroLength() || (definition.sketch && KYxComponent::Of(*definition.sketch) != assembly))
        return JAxResult(MSG_KY_NOTHING_TO_CUT);
    if (definition.sketch && FindOutline(*definition.sketch).empty())
        return JAxResult(MSG_KY_NO_OUTLINE, {definition.sketch->GetName()});
    TQuRef<KYxReal> length;
    if (const JAxResult error = assembly->GetFragment()->NewDimension(
            definition.length, assembly->GetUnitManager()->System().Length(), length);
        error.IsError())
        return error;
    const auto feature = assembly->NewFeature<KYxAssemblyFeatureExtrusion>(L"Cut");
    feature->m_profile = definition.profile;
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
    if (created)
        *created = feature;
    if (const JAxResult error = assembly->Update(); error.IsError())
        return error;
    return feature->GetCuts().empty() ? JAxResult(MSG_KY_NOTHING_TO_CUT) : JAxResult();
}

const std::vector<KYxAssemblyFeatureExtrusion::Cut>& KYxAssemblyFeatureExtrusion::GetCuts() const
{
    static const std::vector<Cut> kNone;
    return m_cuts.Get() && kyx::IsComputed(*this) ? *m_cuts.Get() : kNone;
}

VYxBODY KYxAssemblyFeatureExtrusion::GetCutBody(const KYxOccurrencePath& path, const KYxBody& body) const
{
    for (const Cut& cut : GetCuts())
        if (cut.body.get() == &body && cut.path == path)
            return cut.result;
    return {};
}

std::vector<KYxFeatureDimInfo> KYxAssemblyFeatureExtrusion::GetDimensions() const
{
    const std::vector<PkGePoint3d>& profile = m_profile;
    if (!m_length || profile.size() < 3)
        return {};
    const PkGePoint3d from = profile[0];
    const PkGeVector3d way = m_direction.Get() * m_length.Get()->GetValue();
    const PkGeVector3d aside = from - profile[2]; // away from the cut
    KYxFeatureDimInfo length{.parameter = m_length};
    length.PlaceIn(PkGePlane(from, aside.normal(), m_direction), {from, from + way}, from + way / 2 + aside * 0.2);
    return {length};
}

JAxResult KYxAssemblyFeatureExtrusion::Compute()
{
    const TQuRef<KYxPlanarSketch> sketch = m_sketch;
    if (const auto outline = sketch ? FindOutline(*sketch) : std::vector<PkGePoint3d>(); !outline.empty()) {
        m_profile = outline; // which stays while the user is drawing another one
        m_direction = sketch->GetDirection();
    }
    auto cuts = std::make_shared<std::vector<Cut>>();
    for (const TQuRef<KYxNode>& participant : m_participants)
        if (const auto instance = TQuRefCast<KYxComponentInstance>(participant);
            instance && instance->GetComponent() && !instance->IsSuppressed())
            if (const JAxResult error = CutAll(KYxOccurrencePath({instance}), *instance->GetComponent(), *cuts);
                error.IsError())
                return error;
    m_cuts = std::shared_ptr<const std::vector<Cut>>(std::move(cuts));
    TellDependents();
    return {};
}

namespace {
bool Meet(const BBox& one, const BBox& other)
{
    for (int axis = 0; axis < 3; ++axis)
        if (one.Min()[axis] >= other.Max()[axis] || other.Min()[axis] >= one.Max()[axis])
            return false;
    return true;
}
} // namespace

JAxResult KYxAssemblyFeatureExtrusion::CutAll(const KYxOccurrencePath& path, const KYxComponent& component,
                                              std::vector<Cut>& cuts) const
{
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component)) {
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
            KYxOccurrencePath below = path;
            below.Push(instance);
            if (instance->GetComponent() && !instance->IsSuppressed())
                if (const JAxResult error = CutAll(below, *instance->GetComponent(), cuts); error.IsError())
                    return error;
        }
        return {};
    }

    const auto* part = dynamic_cast<const KYxPart*>(&component);
    if (!part || !m_length)
        return {};
    const PkGeMatrix3d toPart = path.EffectiveTransform().inverse();
    std::vector<PkGePoint3d> profile;
    for (const PkGePoint3d& corner : m_profile.Get())
        profile.push_back(toPart * corner);
    const PkGeVector3d way = toPart * (m_direction.Get() * m_length.Get()->GetValue());
    const VYxBODY tool = vyx::create_prism(profile, way, {GetNodeId() | kMark, 0});
    if (!tool)
        return JAxResult(MSG_KY_NO_SUCH_SHAPE, {GetName()});
    for (const TQuRef<KYxBody>& body : part->GetBodies()) {
        VYxBODY before = body->GetGeometry();
        for (const TQuRef<KYxFeature>& each : GetAssembly()->GetAllFeatures()) {
            if (each->GetChronoId() >= GetChronoId())
                break;
            const auto cut = TQuRefCast<KYxAssemblyFeature>(each);
            if (const VYxBODY changed = cut ? cut->GetCutBody(path, *body) : VYxBODY())
                before = changed;
        }
        if (!before || !vyx::is_SolidBody(before) || !Meet(vyx::get_entity_box(before), vyx::get_entity_box(tool)))
            continue;
        vyx::BooleanFault fault;
        const VYxBODY result = vyx::combine(before, tool, vyx::BooleanOp::Subtract, &fault);
        if (!result)
            return JAxResult(fault == vyx::BooleanFault::Interrupted ? MSG_KY_INTERRUPTED : MSG_KY_NOTHING_LEFT,
                             {GetName()});
        const auto isOfTool = [&](const VYxFACE& face) { return vyx::get_feature(face) == (GetNodeId() | kMark); };
        if (std::ranges::any_of(vyx::get_all_faces(result), isOfTool)) // boxes can meet where the solids don't
            cuts.push_back({path, body, result});
    }
    return {};
}
