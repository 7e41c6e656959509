/*
 * Repeats the tools of solid features along a direction and applies the copies to the body that
 * those features work on. Create checks the features, makes the two parameters, and ties the
 * pattern to what it reads through its dependencies. Compute then sorts the copies into cuts and
 * unions and hands them to Change. A feature that is deleted later leaves an empty entry in
 * m_features, which counts as gone; the pattern is lost when no feature remains.
 * IsFeatureValidForPattern decides beforehand what can be repeated.
 */
#include "ky/Part/Pattern.h"

#include "Vy-Qoj/Geometry.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Description.h"
#include "ky/Part/FeatureDimInfo.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxPattern, KYxBodyFeature)

KYxPattern::KYxPattern() = default;

JAxResult KYxPattern::Create(const TQuRef<KYxPart>& part, const Definition& definition, TQuRef<KYxPattern>* created)
{
    TQuRef<KYxBody> body;
    for (const TQuRef<KYxFeature>& feature : definition.features) {
        if (!feature || feature->GetPart() != part || !kyx::IsComputed(*feature))
            return JAxResult(MSG_KY_PATTERN_OF_NOTHING);
        if (PatternUtil::IsFeatureValidForPattern(*feature, true) != PatternUtil::Valid)
            return JAxResult(MSG_KY_NO_PATTERN, {feature->GetName()});
        // The first feature sets the body, and later ones must agree with it. Without features
        // there is no body, which the check after the loop turns down.
        if (body && feature->GetOutputBody() != body)
            return JAxResult(MSG_KY_PATTERN_OF_BODIES, {feature->GetName()});
        body = feature->GetOutputBody();
    }
    if (!body || definition.direction.isZeroLength())
        return JAxResult(MSG_KY_PATTERN_OF_NOTHING);

    const KYxUnitSystem& units = part->GetUnitManager()->System();
    TQuRef<KYxReal> count, distance;
    // Both parameters are made before the pattern, so a bad expression ends here with no pattern
    // in the part.
    if (const JAxResult error = part->GetFragment()->NewDimension(definition.count, units.UnitOf({}), count);
        error.IsError())
        return error;
    if (const JAxResult error = part->GetFragment()->NewDimension(definition.distance, units.Length(), distance);
        error.IsError())
        return error;

    const auto pattern = part->NewFeature<KYxPattern>(L"Pattern");
    pattern->m_features = definition.features;
    pattern->m_direction = definition.direction.normal();
    pattern->m_count = count;
    pattern->m_distance = distance;
    // The pattern has to exist by now, because the last modifier is looked up as of its place in
    // the history. That modifier stands at index 2, and the loop passes it over so that it is not
    // listed twice when it is itself repeated.
    std::vector<TQuRef<KYxNode>> dependencies{count, distance, body->GetLastModifierBefore(*pattern)};
    for (const TQuRef<KYxFeature>& feature : definition.features)
        if (feature != dependencies[2])
            dependencies.push_back(feature);
    pattern->SetDependencies(dependencies);
    pattern->WorkOn(body);
    if (std::ranges::all_of(definition.features, [](const TQuRef<KYxFeature>& each) {
            return TQuRefCast<KYxSolidFeature>(each) && TQuRefCast<KYxSolidFeature>(each)->WorksOnAll();
        }))
        pattern->WorkOnAll();
    // Set before Update, so the caller has the pattern even when computing it fails.
    if (created)
        *created = pattern;
    return part->Update();
}

bool KYxPattern::Repeats(const KYxFeature& feature) const
{
    return std::ranges::any_of(m_features, [&](const TQuRef<KYxFeature>& each) { return each.get() == &feature; });
}

bool KYxPattern::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return KYxBodyFeature::IsLostWithout(gone) ||
           std::ranges::all_of(m_features, [&](const auto& each) { return !each || gone.contains(each); });
}

uint32_t KYxPattern::GetCount() const
{
    constexpr double kMost = 10000;
    // Rounded first: 2.6 counts as 3, while 0.4 becomes 0 and is refused, as 10001 is.
    const double count = m_count ? std::round(m_count->GetValue()) : 0;
    return count >= 1 && count <= kMost ? static_cast<uint32_t>(count) : 0;
}

JAxResult KYxPattern::Compute()
{
    const uint32_t count = GetCount();
    if (!count || !m_distance)
        return JAxResult(MSG_KY_PATTERN_COUNT, {GetName()});
    const PkGeVector3d step = m_direction.Get() * m_distance.Get()->GetValue();
    GetTarget(); // copies of holes begin where that ends
    // Copies that follow one another and do the same are made in one go.
    using Copy = std::pair<TQuRef<KYxSolidFeature>, uint32_t>;
    std::vector<std::vector<Copy>> runs;
    const auto isCut = [](const Copy& copy) { return copy.first->GetOperation() == KYxSolidFeature::EOperation::Cut; };
    // Starts at 1, as occurrence 0 is the original. With a count of 4 and a distance of 10 the
    // copies lie at 10, 20 and 30; a count of 1 gives no copies at all.
    for (uint32_t number = 1; number < count; ++number)
        for (const TQuRef<KYxFeature>& each : m_features) {
            const Copy copy{TQuRefCast<KYxSolidFeature>(each), number};
            if (!copy.first)
                continue; // what was deleted since is no longer repeated
            // The order is kept where cuts and unions alternate: a cut A and a union B with a
            // count of 3 give four runs, A1, B1, A2 and B2, while two cuts give a single run.
            if (runs.empty() || isCut(runs.back().front()) != isCut(copy))
                runs.emplace_back();
            runs.back().push_back(copy);
        }
    std::vector<Work> works;
    // The work refers to its run and does not copy it, so runs must not change from here on, and
    // the work must not be called after this method has returned.
    for (const std::vector<Copy>& run : runs)
        works.push_back({isCut(run.front()) ? vyx::BooleanOp::Subtract : vyx::BooleanOp::Unite,
                         [this, &run, step](const VYxBODY& body) {
                             std::vector<VYxBODY> tools;
                             for (const auto& [feature, number] : run) {
                                 const PkGeVector3d away = step * number;
                                 // Its own body, also when the copies have only cut another one.
                                 const TQuRef<KYxBody> own = feature->GetOutputBody();
                                 // Empty when the feature has no body or the same one as the
                                 // pattern; its tool is then fitted to the body that is handed in.
                                 const KYxBodyResult::Ptr before =
                                     own && own != GetOutputBody() ? own->GetResultBefore(*this) : nullptr;
                                 const VYxBODY ground = before ? before->GetFor(vyx::BooleanOp::Subtract) : body;
                                 tools.push_back(vyx::copy_body(feature->GetToolFor(ground, away, this),
                                                                PkGeMatrix3d().setToTranslation(away), GetMaker(),
                                                                number));
                             }
                             return tools;
                         }});
    return Change(works);
}

std::vector<KYxFeatureDimInfo> KYxPattern::GetDimensions() const
{
    const TQuRef<KYxFeature> first = m_features.empty() ? nullptr : m_features.Get().front();
    const VYxBODY tool =
        first && TQuRefCast<KYxSolidFeature>(first) ? TQuRefCast<KYxSolidFeature>(first)->GetTool() : VYxBODY();
    if (!tool || !m_distance)
        return {};
    const BBox box = vyx::get_entity_box(tool);
    // A box from 0 to 4 and a step of 10 along the same axis put the dimension between 2 and 12.
    const PkGePoint3d from = box.Min() + (box.Max() - box.Min()) / 2;
    const PkGeVector3d way = m_direction.Get() * m_distance.Get()->GetValue();
    if (way.isZeroLength())
        return {};
    const PkGeVector3d aside = way.perpVector();
    std::vector<KYxFeatureDimInfo> dimensions;
    dimensions.emplace_back(KYxFeatureDimInfo::Aligned, m_distance.Get())
        .PlaceIn(PkGePlane(from, aside, way.normal()), {from, from + way}, from + way / 2 + aside * box.Diagonal());
    return dimensions;
}

std::wstring KYxPattern::Describe() const
{
    KYxDescription description(L"pattern", GetName());
    for (const TQuRef<KYxFeature>& feature : m_features)
        if (feature)
            description.AddText(L"of", feature->GetName());
    description.Add(L"along", m_direction.Get());
    for (const TQuRef<KYxReal>& parameter : {m_count.Get(), m_distance.Get()})
        if (parameter)
            description.Add(parameter->GetName(), parameter->GetNominalValue());
    return description;
}

PatternUtil::EFault PatternUtil::IsFeatureValidForPattern(const KYxNode& node, bool isAskedForItself)
{
    if (const auto* folder = dynamic_cast<const KYxBrowserCollector*>(&node)) {
        const std::vector<TQuRef<KYxNode>> children = folder->GetChildren();
        // Children are asked for themselves, so belonging to this folder is no fault in them. The
        // first fault ends the search, and a folder with nothing in it has no solid.
        for (const TQuRef<KYxNode>& child : children)
            if (const EFault fault = IsFeatureValidForPattern(*child, true); fault != Valid)
                return fault;
        return children.empty() ? NoSolid : Valid;
    }
    const auto* solid = dynamic_cast<const KYxSolidFeature*>(&node);
    if (!solid || solid->GetShape() == KYxSolidFeature::EShape::Sheet ||
        solid->GetOperation() == KYxSolidFeature::EOperation::Intersect)
        return NoSolid;
    return isAskedForItself || !KYxBrowserUtil::GetBrowserCollectorParent(*solid) ? Valid : NeedsOriginal;
}
