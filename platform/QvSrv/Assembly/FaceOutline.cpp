/*
 * Samples points along the edges of a face and compares two such sets by their extents along a
 * direction. Find collects the points, TransformedBy brings them into other coordinates, and both
 * comparisons project them through Measure. Two outlines have to be in the same coordinates before
 * they are compared.
 */
#include "QvSrv/Assembly/FaceOutline.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/AssyGeometry.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/WorkReference.h"

#include <algorithm>
#include <ranges>

QVxFaceOutline QVxFaceOutline::Find(const KYxWorkReference& reference)
{
    // Each call peels off one occurrence, and its transform is applied on the way back.
    if (const auto seen = TQuRefCast<KYxOccurrenceNode>(reference.node))
        return Find({seen->GetNode(), reference.entity}).TransformedBy(seen->GetPath().EffectiveTransform());
    QVxFaceOutline outline;
    if (const auto body = TQuRefCast<KYxBody>(reference.node))
        for (const VYxEDGE& edge : vyx::get_all_edges(body->FindEntity(reference.entity)))
            for (const double part : {0.0, 0.25, 0.5, 0.75, 1.0}) // a circle is one edge
                outline.points.push_back(vyx::edge_rel_param_position(edge, part));
    return outline;
}

QVxFaceOutline QVxFaceOutline::TransformedBy(const PkGeMatrix3d& matrix) const
{
    QVxFaceOutline moved;
    for (const PkGePoint3d& each : points)
        moved.points.push_back(matrix * each);
    return moved;
}

// Needs at least one point, since the minmax of an empty range is undefined: both callers return
// before that.
static std::pair<double, double> Measure(const std::vector<PkGePoint3d>& points, const PkGeVector3d& way)
{
    const auto measure = [&](const PkGePoint3d& point) { return (point - PkGePoint3d()).dotProduct(way); };
    const auto [from, to] = std::ranges::minmax(points | std::views::transform(measure));
    return {from, to};
}

bool QVxFaceOutline::IsApartFrom(const QVxFaceOutline& other, const PkGeVector3d& way) const
{
    if (points.empty() || other.points.empty())
        return false;
    const auto [from, to] = Measure(points, way);
    const auto [otherFrom, otherTo] = Measure(other.points, way);
    // The common length: 0 to 6 and 4 to 9 share 2, while faces that merely touch share 0 and
    // count as apart.
    return std::min(to, otherTo) - std::max(from, otherFrom) < KYxAssyGeometry::kFit;
}

double QVxFaceOutline::GetWayOnto(const QVxFaceOutline& other, const PkGeVector3d& way) const
{
    if (points.empty() || other.points.empty())
        return 0;
    const auto [from, to] = Measure(points, way);
    const auto [otherFrom, otherTo] = Measure(other.points, way);
    // From 0 to 2 onto 5 to 10 the ends differ by 5 and 8, so it goes 5. From 6 to 8 they differ
    // by -1 and 2, and it stays.
    const auto [least, most] = std::minmax({otherFrom - from, otherTo - to});
    return std::clamp(0.0, least, most);
}
