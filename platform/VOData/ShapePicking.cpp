/*
 * Tests triangles and polylines against a pick line or the frustum of a window. Line queries on
 * triangles go through ForEachNear, which offers candidates and leaves the exact test to the
 * visitor; window tests walk the triangles in order and need no tree. Qualify builds on FindHits,
 * which wants the line to meet a triangle, while FindNear measures against the triangles' sides.
 * Points and corners are borrowed, so their owner must keep them for as long as they are queried.
 */
#include "VOData/ShapePicking.h"

#include "VOData/DLSelectionContext.h"

namespace {
constexpr size_t kManyTriangles = 64; // from here on a tree finds those near the line
}

BBox VOxBoxOf(std::span<const PkGePoint3d> points)
{
    BBox box;
    for (const PkGePoint3d& point : points)
        box.Extend(point);
    return box;
}

std::array<PkGePoint3d, 3> VOxPickableTriangles::GetTriangle(size_t index) const
{
    const uint32_t* corners = &m_corners[3 * index];
    return {m_points[corners[0]], m_points[corners[1]], m_points[corners[2]]};
}

template <class Visit> void VOxPickableTriangles::ForEachNear(const VOxPickLine& line, const Visit& visit)
{
    if (GetCount() < kManyTriangles) {
        for (size_t i = 0; i < GetCount(); ++i)
            visit(i);
        return;
    }
    // The tree is built at the first query and then kept, so the points mustn't move afterwards.
    // Triangles go in by rising index, and the number that Query hands back is used as that index.
    if (!m_tree) {
        m_tree = std::make_unique<VOxBoundingTree>();
        for (size_t i = 0; i < GetCount(); ++i)
            m_tree->Insert(VOxBoxOf(GetTriangle(i)));
    }
    m_tree->Query(line, [&](int triangle, bool) { visit(triangle); });
}

std::vector<VOxPickableTriangles::Hit> VOxPickableTriangles::FindHits(const VOxPickLine& line)
{
    std::vector<Hit> hits;
    ForEachNear(line, [&](size_t triangle) {
        const auto [a, b, c] = GetTriangle(triangle);
        if (const double distance = line.Intersect(a, b, c); distance >= 0)
            hits.push_back({distance, static_cast<uint32_t>(triangle)});
    });
    // Equal distances fall back to the triangle's number, so the result doesn't depend on the
    // order in which the tree visits.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) {
        return std::tie(a.distance, a.triangle) < std::tie(b.distance, b.triangle);
    });
    return hits;
}

std::optional<VOxPickableTriangles::Near> VOxPickableTriangles::FindNear(const VOxPickLine& line, double reach)
{
    std::optional<Near> nearest;
    // The two rims of a hole that is seen straight on lie behind each other.
    const auto isBetter = [&](const PkGePoint3d& point) {
        const double gain = line.DistanceTo(nearest->point) - line.DistanceTo(point);
        // With a tolerance of 5, distances to the line that differ by less than 0.005 count as the
        // same, and the point that comes first along the line wins; otherwise the smaller distance
        // does.
        const bool isSame = std::abs(gain) < 1e-3 * line.GetTolerance(point);
        return isSame ? (point - nearest->point).dotProduct(line.GetDirection()) < 0 : gain > 0;
    };
    ForEachNear(line, [&](size_t triangle) {
        const std::array<PkGePoint3d, 3> corners = GetTriangle(triangle);
        for (size_t i = 0; i < corners.size(); ++i)
            if (PkGePoint3d point; line.FindNear(corners[i], corners[(i + 1) % corners.size()], point) &&
                                   (point - line.GetStart()).dotProduct(line.GetDirection()) <= reach &&
                                   (!nearest || isBetter(point)))
                nearest = {point, static_cast<uint32_t>(triangle)};
    });
    return nearest;
}

bool VOxPickableTriangles::Qualify(VOxDLSelectionContext& context, PkGePoint3d& hit)
{
    const VOxPickLine& line = context.GetPickLine();
    std::vector<PkGePoint3d>& hits = context.StartHitPoints();
    // The hits arrive sorted, so equal points stand next to each other for unique, and the front
    // one is the nearest.
    for (const Hit& each : FindHits(line))
        hits.push_back(line.GetStart() + line.GetDirection() * each.distance);
    if (hits.empty())
        return false;
    // On a common border two triangles are met at once.
    hits.erase(std::unique(hits.begin(), hits.end(),
                           [](const PkGePoint3d& a, const PkGePoint3d& b) { return a.isEqualTo(b); }),
               hits.end());
    hit = hits.front();
    return true;
}

bool VOxPickableTriangles::QualifyWindow(const VOxFrustumContext& frustum, PkGePoint3d& hit) const
{
    // Stops at the first triangle touched in index order, which needn't be the nearest.
    for (size_t i = 0; i < GetCount(); ++i) {
        const auto [a, b, c] = GetTriangle(i);
        if (frustum.Touches(a, b, c, hit))
            return true;
    }
    return false;
}

bool VOxPickablePolyline::Qualify(std::span<const PkGePoint3d> points, const VOxPickLine& line, PkGePoint3d& hit)
{
    double nearest = std::numeric_limits<double>::max();
    // A scratch point, so that a match farther off doesn't overwrite hit. When nothing is near,
    // hit stays as the caller left it.
    PkGePoint3d point;
    for (size_t i = 1; i < points.size(); ++i)
        if (line.FindNear(points[i - 1], points[i], point) && line.DistanceTo(point) < nearest) {
            nearest = line.DistanceTo(point);
            hit = point;
        }
    return nearest != std::numeric_limits<double>::max();
}

bool VOxPickablePolyline::QualifyWindow(std::span<const PkGePoint3d> points, const VOxFrustumContext& frustum,
                                        PkGePoint3d& hit)
{
    for (size_t i = 1; i < points.size(); ++i)
        if (frustum.Touches(points[i - 1], points[i], hit))
            return true;
    return false;
}
