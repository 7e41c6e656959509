/*
 * Turns a cross-section analysis into cutting planes and keeps a record of results for each plane.
 * KYxSectionSeries reads the setup's values and derives the planes, and GetSectionAnalysisVec
 * matches the records to them by place, computing one again only when its plane, limits or bodies
 * have changed. Hidden sections aren't computed until they are shown. After changing isShown on a
 * record, call NotifyStateChanged, which stores the hidden places in the setup and tells
 * listeners.
 */
#include "ky/Analysis/SectionAnalysis.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "WyKernel/ObjectEvent.h"
#include "ky/Part/Part.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/Unrecorded.h"

#include <algorithm>
#include <cmath>

TQU_TRANSIENT_META_IMPL(KYxATCSSectionAnalysisInfo, TQuIDed)
TQU_TRANSIENT_META_IMPL(KYxATCSConstraint, TQuIDed)

// --- Planes ----------------------------------------------------------------------------------------------------------

KYxSectionSeries KYxSectionSeries::Of(const VOxAnalysisSetup& setup)
{
    // The count is rounded and held between 1 and 100 before the cast, so a negative value can't
    // wrap round to a huge one: 2.6 gives 3, 0 gives 1 and 250 gives 100.
    return {.style = setup.GetStyle().section,
            .offset = setup.GetValue(VOxAnalysisSetup::kOffset),
            .distance = setup.GetValue(VOxAnalysisSetup::kDistance),
            .count =
                static_cast<uint32_t>(std::clamp(std::round(setup.GetValue(VOxAnalysisSetup::kCount)), 1.0, 100.0))};
}

std::optional<PkGePlane> KYxSectionSeries::GetPlane(const KYxWorkReference& picked)
{
    // A curved face ends the search with no plane.
    if (const VYxFACE face(VOxAnalysisSetup::FindOnBody(picked)); face)
        return vyx::is_PlanarFace(face) ? std::optional(PkGePlane(vyx::plane_point(face), vyx::plane_normal(face)))
                                        : std::nullopt;
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (!kyx::GetPresentGeometry(picked, geometry) || geometry.empty())
        return {};
    const auto* plane = dynamic_cast<const PkGePlane*>(geometry.front().get());
    return plane ? std::optional(*plane) : std::nullopt;
}

std::vector<double> KYxSectionSeries::GetOffsets() const
{
    if (style.isSimple)
        return {offset};
    // For a span, distance is the whole way from the first plane to the last: 10 with 3 planes
    // gives a spacing of 5. A single plane is left out of this, as it would divide by zero.
    const double spacing = style.spacing == VOxSectionStyle::Span && count > 1 ? distance / (count - 1) : distance;
    const double way = style.isAlongNormal ? 1 : -1;
    std::vector<double> offsets;
    // The halving is in whole numbers, so planes going both ways alternate about the first. With a
    // spacing of 5 along the normal they lie at 0, 5, -5, 10 and -10; going one way they lie at 0,
    // 5, 10, 15 and 20.
    for (uint32_t i = 0; i < count; ++i)
        offsets.push_back(style.isBothWays ? way * (i % 2 ? 1 : -1) * spacing * ((i + 1) / 2) : way * spacing * i);
    return offsets;
}

std::vector<std::optional<PkGePlane>> KYxSectionSeries::GetPlanes(std::span<const KYxWorkReference> picked) const
{
    std::vector<std::optional<PkGePlane>> planes;
    // In select mode each pick is a plane of its own, and a lost one leaves an empty entry so that
    // the others keep their places. Otherwise only the first pick counts, and if it is lost all
    // entries are empty.
    if (style.isSelectMode && !style.isSimple)
        for (const KYxWorkReference& each : picked)
            planes.push_back(GetPlane(each));
    else if (!picked.empty()) {
        const std::optional<PkGePlane> first = GetPlane(picked.front());
        for (const double each : GetOffsets())
            planes.push_back(
                first ? std::optional(PkGePlane(first->pointOnPlane() + first->normal() * each, first->normal()))
                      : std::nullopt);
    }
    return planes;
}

// --- Records ---------------------------------------------------------------------------------------------------------

bool KYxATCSSectionAnalysisInfo::Source::IsSame(const Source& other) const
{
    // Two planes are the same when their normals agree and one goes through a point of the other,
    // wherever their own points lie. A flipped normal makes a different plane.
    const bool isSamePlane = plane && other.plane
                                 ? plane->normal() == other.plane->normal() && plane->isOn(other.plane->pointOnPlane())
                                 : !plane && !other.plane;
    // Bodies are compared by their shared data, not by shape. The record holds on to that data, so
    // a new body can't turn up at the address of an old one and pass for it.
    return isSamePlane && minimum == other.minimum && maximum == other.maximum && bodies == other.bodies;
}

void KYxATCSSectionAnalysisInfo::Clear()
{
    // Without a source the next comparison can't succeed, which is what gets a cleared record
    // computed later. isShown isn't touched, as it is the user's choice and no result.
    m_source.reset();
    m_section = {};
    isInvalid = isWithoutResults = isAboveMaximum = isBelowMinimum = false;
    area = perimeter = firstPrincipalMoment = secondPrincipalMoment = polarMoment = 0;
    centroid = {};
}

void KYxATCSSectionAnalysisInfo::Compute(const Source& source)
{
    // This empties m_source, so the argument must never be the record's own.
    Clear();
    m_source = source;
    if (source.plane) {
        std::vector<VYxBODY> bodies;
        for (const std::shared_ptr<const VYxBodyData>& each : source.bodies)
            bodies.emplace_back(each);
        m_section = vyx::cut_section(bodies, *source.plane);
    }
    // Covers a missing plane as well as one that cuts nothing. All figures then stay at zero.
    isInvalid = m_section.IsEmpty();
    if (isInvalid)
        return;
    isAboveMaximum = source.maximum > 0 && m_section.HasWallsAbove(source.maximum);
    isBelowMinimum = source.minimum > 0 && m_section.HasWallsBelow(source.minimum);
    area = m_section.area;
    perimeter = m_section.perimeter;
    firstPrincipalMoment = m_section.firstMoment;
    secondPrincipalMoment = m_section.secondMoment;
    // The polar moment is the sum of the two moments about perpendicular axes in the plane: 3 and
    // 5 give 8.
    polarMoment = m_section.firstMoment + m_section.secondMoment;
    centroid = m_section.centroid;
}

// --- All of an analysis ----------------------------------------------------------------------------------------------

KYxATCSConstraint::~KYxATCSConstraint()
{
    // The records belong to this object alone and go with it.
    for (const Info& each : m_infos)
        TQuRefDeleteTarget(each);
}

TQuRef<KYxATCSConstraint> KYxATCSConstraint::Of(const TQuRef<VOxAnalysisSetup>& setup)
{
    if (!setup || setup->GetStyle().kind != VOxAnalysisStyle::CrossSection)
        return {};
    // Made when first asked for and then kept in the setup, so later calls get the same object
    // with its results.
    if (!setup->m_sections) {
        const TQuUnrecorded unrecorded;
        setup->m_sections = TQuOwned(new KYxATCSConstraint(setup));
    }
    return setup->m_sections;
}

TQuRef<KYxATCSConstraint> KYxATCSConstraint::GetATCSConstraint(const TQuRef<KYxFragment>& fragment,
                                                               const std::wstring& name)
{
    const auto component = fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
    return component ? Of(VOxAnalysisSetup::Find(*component, name)) : nullptr;
}

bool KYxATCSConstraint::IsValidComponent(const TQuRef<KYxComponent>& component)
{
    const auto part = TQuRefCast<KYxPart>(component);
    return part && std::ranges::any_of(part->GetSolidModelerBodies(), &vyx::is_SolidBody);
}

bool KYxATCSConstraint::HasLostGeometry() const
{
    // One plane that can still be found is enough. A setup without picks counts as lost too.
    return !m_setup || std::ranges::none_of(m_setup->GetGeometry(), [](const KYxWorkReference& each) {
        return KYxSectionSeries::GetPlane(each).has_value();
    });
}

const std::vector<KYxATCSConstraint::Info>& KYxATCSConstraint::GetSectionAnalysisVec()
{
    const auto part = m_setup ? TQuRefCast<KYxPart>(KYxComponent::Of(*m_setup)) : nullptr;
    if (!part)
        return m_infos;
    const TQuUnrecorded unrecorded; // a question changes nothing
    const KYxSectionSeries series = KYxSectionSeries::Of(*m_setup);
    const std::vector<std::optional<PkGePlane>> planes = series.GetPlanes(m_setup->GetGeometry());
    // Records are dropped and added at the end only, so those before keep their object and their
    // shown state.
    for (; m_infos.size() > planes.size(); m_infos.pop_back())
        TQuRefDeleteTarget(m_infos.back());
    while (m_infos.size() < planes.size()) {
        m_infos.emplace_back(new KYxATCSSectionAnalysisInfo);
        // The new record is already in the list, so its place is the size less one. A place stored
        // as hidden starts hidden.
        m_infos.back()->isShown = !std::ranges::count(m_setup->m_hiddenSections.Get(), uint32_t(m_infos.size() - 1));
    }
    KYxATCSSectionAnalysisInfo::Source source;
    if (!series.style.isSimple) {
        source.minimum = m_setup->GetValue(VOxAnalysisSetup::kMinimum);
        source.maximum = m_setup->GetValue(VOxAnalysisSetup::kMaximum);
    }
    for (const VYxBODY& body : part->GetSolidModelerBodies())
        if (vyx::is_SolidBody(body))
            source.bodies.push_back(body.GetData());
    for (size_t i = 0; i < planes.size(); ++i) {
        KYxATCSSectionAnalysisInfo& info = *m_infos[i];
        source.plane = planes[i];
        if (series.style.isSimple)
            info.isShown = true; // nothing lists it, so nothing could show it again
        // Tested before isShown, so a section that is hidden while its results still hold keeps
        // them, and showing it again costs nothing.
        if (info.m_source && info.m_source->IsSame(source))
            continue;
        if (info.isShown)
            info.Compute(source);
        else {
            // Old results would be wrong for the new source, so they go. With no source left, the
            // record is computed in the first call after it is shown.
            info.Clear();
            info.isWithoutResults = true;
        }
    }
    return m_infos;
}

void KYxATCSConstraint::NotifyStateChanged()
{
    if (m_setup) {
        // The whole list is built anew from the records: if only the second of three is hidden, it
        // holds 1.
        std::vector<uint32_t> hidden;
        for (size_t i = 0; i < m_infos.size(); ++i)
            if (!m_infos[i]->isShown)
                hidden.push_back(uint32_t(i));
        const TQuUnrecorded unrecorded;
        m_setup->m_hiddenSections = hidden;
    }
    TQuEvent event(this, KYX_OBJECT_CHANGED);
    TQuNotifier::NotifyOf(event, kAfterChange);
}

void KYxATCSConstraint::ComputeMissing()
{
    // This only marks the records as shown. Those without results are computed by the next call of
    // GetSectionAnalysisVec.
    for (const Info& info : GetSectionAnalysisVec())
        info->isShown = true;
    NotifyStateChanged();
}
