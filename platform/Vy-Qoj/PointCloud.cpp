/*
 * Keeps measured points in a tree of boxes, so that a search skips whole groups that are too far
 * away. The constructor drops points without finite coordinates, then sorts the rest in place
 * while it builds the tree; after that the data is constant and copies of the handle share it.
 * FindNearest walks the tree with a limit that shrinks as it finds points, and FitPlane lays a
 * plane through what it returns.
 */
#include "Vy-Qoj/PointCloud.h"

#include <algorithm>
#include <cmath>

namespace {
// Clamping gives the nearest point of the box, so the result is 0 for a place inside.
double DistanceTo(const BBox& box, const PkGePoint3d& place)
{
    PkGePoint3d nearest;
    for (int axis = 0; axis < 3; ++axis)
        nearest[axis] = std::clamp(place[axis], box.Min()[axis], box.Max()[axis]);
    return nearest.distanceTo(place);
}
} // namespace

VYxPointCloud::VYxPointCloud(std::vector<PkGePoint3d> points)
{
    std::erase_if(points, [](const PkGePoint3d& point) {
        return !std::isfinite(point.x) || !std::isfinite(point.y) || !std::isfinite(point.z);
    });
    if (points.empty())
        return;
    const auto data = std::make_shared<Data>(Data{std::move(points), {}});
    data->Build(0, static_cast<uint32_t>(data->points.size()));
    m_data = data;
}

void VYxPointCloud::Data::Build(uint32_t first, uint32_t end)
{
    constexpr uint32_t kLeaf = 16;
    const size_t index = nodes.size();
    // This reference holds only until the first call of Build below, as the vector may move its
    // nodes then; hence nodes[index] later.
    Node& node = nodes.emplace_back(Node{{}, first, end});
    for (uint32_t point = first; point < end; ++point)
        node.box.Extend(points[point]);
    if (end - first <= kLeaf)
        return;

    const PkGeVector3d size = node.box.Max() - node.box.Min();
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    const uint32_t middle = first + (end - first) / 2;
    // Puts the lower half along the longest axis before the middle, without sorting either half.
    // With 40 points the root splits at 20 and each half at 10; the nodes lie as root, first half,
    // its two leaves, second half, so the root's far is 4.
    std::nth_element(points.begin() + first, points.begin() + middle, points.begin() + end,
                     [axis](const PkGePoint3d& a, const PkGePoint3d& b) { return a[axis] < b[axis]; });
    Build(first, middle);
    nodes[index].far = static_cast<uint32_t>(nodes.size());
    Build(middle, end);
}

std::span<const PkGePoint3d> VYxPointCloud::GetPoints() const
{
    return m_data ? std::span(m_data->points) : std::span<const PkGePoint3d>();
}

BBox VYxPointCloud::GetBox() const
{
    return m_data ? m_data->nodes.front().box : BBox();
}

std::vector<PkGePoint3d> VYxPointCloud::FindNearest(const PkGePoint3d& place, size_t count) const
{
    using Found = std::pair<double, PkGePoint3d>;
    const auto isNearer = [](const Found& a, const Found& b) { return a.first < b.first; };
    std::vector<Found> nearest; // a heap with the farthest on top
    // Until enough points are found each one is welcome, then only those nearer than the farthest
    // kept. The walk asks for the second half of a node after visiting the first, so it profits
    // from what was found there.
    const auto isWanted = [&](double distance) { return nearest.size() < count || distance < nearest.front().first; };
    ForEachIn([&](const BBox& box) { return isWanted(DistanceTo(box, place)); },
              [&](const PkGePoint3d& point) {
                  const double distance = point.distanceTo(place);
                  if (!isWanted(distance))
                      return;
                  if (nearest.size() == count) {
                      std::pop_heap(nearest.begin(), nearest.end(), isNearer);
                      nearest.pop_back();
                  }
                  nearest.emplace_back(distance, point);
                  std::push_heap(nearest.begin(), nearest.end(), isNearer);
              });
    std::sort_heap(nearest.begin(), nearest.end(), isNearer);
    std::vector<PkGePoint3d> points;
    for (const Found& found : nearest)
        points.push_back(found.second);
    return points;
}

std::optional<PkGePlane> VYxPointCloud::FitPlane(const PkGePoint3d& place, BBox* box) const
{
    constexpr size_t kNeighbours = 25;
    constexpr double kLine = 1e-9; // of the spread of the points: they are on one line then
    const std::vector<PkGePoint3d> points = FindNearest(place, kNeighbours);
    if (points.size() < 3)
        return {};
    PkGeVector3d sum;
    BBox around;
    for (const PkGePoint3d& point : points) {
        sum = sum + point.asVector();
        around.Extend(point);
    }
    const PkGePoint3d center = PkGePoint3d::kOrigin + sum * (1. / double(points.size()));

    double xx = 0, xy = 0, xz = 0, yy = 0, yz = 0, zz = 0;
    for (const PkGePoint3d& point : points) {
        const PkGeVector3d way = point - center;
        xx += way.x * way.x;
        xy += way.x * way.y;
        xz += way.x * way.z;
        yy += way.y * way.y;
        yz += way.y * way.z;
        zz += way.z * way.z;
    }
    // Squares of distances along an axis are smallest; the axis along which the others spread least is the best one.
    const double alongX = yy * zz - yz * yz, alongY = xx * zz - xz * xz, alongZ = xx * yy - xy * xy;
    const double best = std::max({alongX, alongY, alongZ}), spread = xx + yy + zz;
    // The three values are products of two sums of squares, so they compare with the square of the
    // spread. For points on one line, or all in one place, they vanish.
    if (best <= kLine * spread * spread)
        return {};
    // Four points at (±1, ±1, 0) give xx = yy = 4 and zeros otherwise: alongZ is 16, the others 0,
    // and the normal becomes the z axis.
    const PkGeVector3d normal = best == alongZ   ? PkGeVector3d{xy * yz - xz * yy, xy * xz - yz * xx, alongZ}
                                : best == alongY ? PkGeVector3d{xz * yz - xy * zz, alongY, xy * xz - yz * xx}
                                                 : PkGeVector3d{alongX, xz * yz - xy * zz, xy * yz - xz * yy};
    if (box)
        *box = around;
    const PkGePlane plane(center, normal.normal());
    // The same plane, but with its origin at the foot of the place instead of the centre of the
    // points.
    return PkGePlane(plane.closestPointTo(place), normal.normal());
}
