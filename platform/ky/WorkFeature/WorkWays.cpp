/*
 * Keeps a work feature on its side when an input comes the other way round without having moved.
 * Keep compares each input's direction and reversed flag with those stored in an attribute on its
 * last run, and replaces the input by a turned copy where the feature takes it the other way.
 * Forget empties that memory, and Copy passes the turns on to a feature whose own Keep has filled
 * its memory.
 */
#include "ky/WorkFeature/WorkWays.h"

#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "ky/Template/TemplateArg.h"
#include "ky/WorkFeature/PickTime.h"
#include "ky/WorkFeature/Plane.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <numbers>

TQU_HELPER_META_IMPL(KYxWorkWays, KYxAttribute)

namespace {

PkGeVector3d GetDirection(const PkGeEntity3d& geometry) // null: it has none
{
    if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(&geometry))
        return line->direction();
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&geometry))
        return arc->normal();
    const auto* plane = dynamic_cast<const PkGePlane*>(&geometry);
    return plane ? plane->normal() : PkGeVector3d();
}

std::unique_ptr<PkGeEntity3d> Turn(const PkGeEntity3d& geometry)
{
    if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(&geometry))
        return std::make_unique<PkGeLineSeg3d>(line->endPoint(), line->startPoint());
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&geometry)) {
        // With the second axis negated, the angle -t gives the point that t gave before, so an arc
        // from 0 to 90 degrees becomes one from -90 to 0: the same curve from its old end to its
        // old start, with the normal flipped too.
        const PkGeVector3d first = arc->evalPoint(0) - arc->center(),
                           second = arc->evalPoint(std::numbers::pi / 2) - arc->center();
        return std::make_unique<PkGeEllipArc3d>(arc->center(), first, -second, -arc->endAng(), -arc->startAng());
    }
    if (const auto* plane = dynamic_cast<const PkGePlane*>(&geometry))
        return std::make_unique<PkGePlane>(plane->pointOnPlane(), -plane->normal());
    return geometry.copy();
}

// Whether the edge runs against the face that its name tells first, also when that has become a part of another.
bool RunsAgainstFace(const VYxEDGE& edge, const _GeomId& name)
{
    const auto getFirst = [](const _GeomId& id) { return id.text.substr(1, id.text.find_first_of("|/~") - 1); };
    const std::vector<VYxFACE> faces = vyx::get_all_faces(edge);
    const auto isNamed = [&](const VYxFACE& face) {
        return std::ranges::count(YIxNameUtil::GetIds(face), getFirst(name), getFirst) > 0;
    };
    // If both faces bear the name, or neither does, the first one counts. Taking the second swaps
    // left and right, so the comparison below inverts the answer.
    const bool isSecond = faces.size() == 2 && !isNamed(faces[0]) && isNamed(faces[1]);
    return vyx::runs_against_face(edge) != isSecond; // one face lies to its left, the other to its right
}

bool IsReversed(const KYxWorkReference& input, const KYxPickTime& time, const KYxFeature* before)
{
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(input.node))
        return IsReversed({.node = elsewhere->GetNode(), .entity = input.entity}, time, nullptr);
    if (const auto argument = TQuRefCast<KYxTemplateArg>(input.node))
        return !argument->GetPicks().empty() && IsReversed(argument->GetPicks().front(), {}, before);
    if (const auto plane = TQuRefCast<KYxPlane>(input.node))
        return plane->IsReversed();
    const std::vector<VYxENTITY> found = kyx::FindPickedOnBody(input, time, before);
    return !found.empty() && vyx::is_EDGE(found.front()) && RunsAgainstFace(VYxEDGE(found.front()), input.entity);
}

} // namespace

KYxWorkWays::KYxWorkWays() = default;

void KYxWorkWays::Keep(KYxGeometry3& feature, Geometry& inputs)
{
    const std::vector<KYxWorkReference>& references = feature.GetReferences();
    if (inputs.size() != references.size()) // a loop has no direction
        return;
    TQuRef<KYxWorkWays> memory = TQu::FindAttribute<KYxWorkWays>(feature);
    // Without memory the ways get a zero direction, whose dot product is never below zero, so a
    // first run turns nothing and just records.
    std::vector<Way> ways = memory ? memory->m_ways : std::vector<Way>();
    ways.resize(inputs.size());
    const std::vector<Way> before = ways;
    for (size_t i = 0; i < inputs.size(); ++i) {
        // An edge stored as (1, 0, 0) that now comes reversed as (-1, 0, 0) gives -1 with a
        // changed flag, so its turn is toggled. Had the flag stayed the same, the edge itself
        // would have moved.
        const PkGeVector3d direction = GetDirection(*inputs[i]);
        const bool isReversed = IsReversed(references[i], KYxPickTimes::Get(feature, i), &feature);
        // What only looks the other way has turned in space, and the feature goes with it.
        if (isReversed != ways[i].isReversed && direction.dotProduct(ways[i].direction) < 0)
            ways[i].isTurned = !ways[i].isTurned;
        // The direction is stored before the input is turned, since the next run compares it with
        // an unturned one again.
        ways[i].direction = direction;
        ways[i].isReversed = isReversed;
        if (ways[i].isTurned)
            inputs[i] = Turn(*inputs[i]);
    }
    if (ways == before)
        return;
    if (!memory)
        memory = KYxNewAttribute<KYxWorkWays>(feature, *feature.GetSegment());
    memory->m_ways = ways;
}

void KYxWorkWays::Forget(const KYxGeometry3& feature)
{
    if (const auto memory = TQu::FindAttribute<KYxWorkWays>(feature))
        memory->m_ways = std::vector<Way>();
}

void KYxWorkWays::Copy(const KYxGeometry3& from, const KYxGeometry3& to)
{
    const auto known = TQu::FindAttribute<KYxWorkWays>(from), memory = TQu::FindAttribute<KYxWorkWays>(to);
    if (!known || !memory)
        return;
    // Directions and reversed flags stay those of the target. Without an earlier Keep there its
    // list is missing or empty, and nothing is copied.
    std::vector<Way> ways = memory->m_ways;
    for (size_t i = 0; i < std::min(ways.size(), known->m_ways->size()); ++i)
        ways[i].isTurned = known->m_ways.Get()[i].isTurned;
    memory->m_ways = ways;
}
