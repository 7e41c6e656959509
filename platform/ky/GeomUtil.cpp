/*
 * Computes polygons, segments and splines for display. Trim and Projection clip a plane or a line
 * against a box and treat an empty box as missed. GenerateCurve turns handles into tangents,
 * scaled by GetHandleLength, so that a handle of just that length gives a tangent of length 1.
 */
#include "ky/GeomUtil.h"

std::vector<PkGePoint3d> KYxGeomUtil::Trim(const PkGePlanarEnt& plane, const BBox& box)
{
    std::vector<PkGePoint3d> corners;
    if (box.IsEmpty())
        return corners;
    // Each bit of the index picks the upper side on one axis: 5, binary 101, is the corner with
    // the largest x and z and the smallest y.
    const auto cornerOf = [&](int index) {
        PkGePoint3d corner = box.Min();
        for (int axis = 0; axis < 3; ++axis)
            if (index & 1 << axis)
                corner[axis] = box.Max()[axis];
        return corner;
    };
    // Where the twelve edges of the box meet the plane.
    for (int from = 0; from < 8; ++from)
        for (int axis = 0; axis < 3; ++axis) {
            // An edge is taken only from its lower end, so that each of the twelve comes up once.
            if (from & 1 << axis)
                continue;
            const PkGePoint3d start = cornerOf(from), end = cornerOf(from | 1 << axis);
            const double before = plane.signedDistanceTo(start), behind = plane.signedDistanceTo(end);
            // Both ends on one side, or an edge within the plane, where the division below would
            // be by 0. The ends of such an edge are found by other edges.
            if (before * behind > 0 || before == behind)
                continue;
            // With distances of 1 and -3 the point is a quarter of the way along.
            const PkGePoint3d point = start + (end - start) * (before / (before - behind));
            // A plane through a corner of the box meets several edges there.
            if (std::ranges::none_of(corners, [&](const PkGePoint3d& other) { return other.isEqualTo(point); }))
                corners.push_back(point);
        }
    if (corners.size() < 3)
        return {};

    PkGeVector3d sum;
    for (const PkGePoint3d& corner : corners)
        sum = sum + corner.asVector();
    const PkGePoint3d center = PkGePoint3d::kOrigin + sum / double(corners.size());
    const PkGeVector3d first = corners.front() - center;
    // Sorts by the angle about the centre, seen along the normal. The first corner is set to 0, as
    // rounding could turn it by almost a full circle.
    std::ranges::sort(corners, {}, [&](const PkGePoint3d& corner) {
        return first.isCodirectionalTo(corner - center) ? 0 : first.angleTo(corner - center, plane.normal());
    });
    return corners;
}

bool KYxGeomUtil::Projection(const PkGeLinearEnt3d& line, const BBox& box, PkGePoint3d& start, PkGePoint3d& end)
{
    if (box.IsEmpty())
        return false;
    const PkGePoint3d origin = line.pointOnLine();
    const PkGeVector3d direction = line.direction();
    double from = -std::numeric_limits<double>::max(), to = -from;
    const double along[] = {direction.x, direction.y, direction.z};
    for (int axis = 0; axis < 3; ++axis) {
        const double low = box.Min()[axis] - origin[axis], high = box.Max()[axis] - origin[axis];
        // Parallel to these two sides, the line is either between them all along or never;
        // dividing would give no usable bounds.
        if (std::abs(along[axis]) < PkGeContext::gTol.equalVector()) {
            if (low > 0 || high < 0)
                return false;
            continue;
        }
        // A negative direction swaps the two sides, hence the min and max. For x from 0 to 10, an
        // origin at 4 and a direction of -1, the range is -6 to 4.
        from = std::max(from, std::min(low / along[axis], high / along[axis]));
        to = std::min(to, std::max(low / along[axis], high / along[axis]));
    }
    if (from > to)
        return false;
    start = origin + direction * from;
    end = origin + direction * to;
    return true;
}

double KYxGeomUtil::GetHandleLength(const std::vector<PkGePoint3d>& fitPoints, ptrdiff_t fitPoint)
{
    double length = 0;
    const auto consider = [&](ptrdiff_t neighbour) {
        if (neighbour >= 0 && neighbour < std::ssize(fitPoints))
            length = std::max(length, fitPoints[fitPoint].distanceTo(fitPoints[neighbour]));
    };
    consider(fitPoint - 1);
    consider(fitPoint + 1);
    // A closed spline repeats its first point at the end, so the neighbour before it is the last
    // but one.
    if (fitPoint == 0 && fitPoints.front() == fitPoints.back())
        consider(std::ssize(fitPoints) - 2);
    return length;
}

PkGeSpline3d KYxGeomUtil::GenerateCurve(const std::vector<PkGePoint3d>& fitPoints,
                                        const std::vector<SplineHandle>& handles)
{
    std::vector<PkGeSpline3d::FitPoint> points;
    for (const PkGePoint3d& point : fitPoints)
        points.push_back({point});
    for (const SplineHandle& handle : handles) {
        if (handle.fitPoint >= std::ssize(points))
            continue;
        const double length = GetHandleLength(fitPoints, handle.fitPoint);
        points[handle.fitPoint].tangent = length > 0 ? handle.span / length : handle.span;
        if (handle.fitPoint == 0 && fitPoints.front() == fitPoints.back()) // a closed spline is smooth there too
            points.back().tangent = points.front().tangent;
    }
    return PkGeSpline3d(points);
}
