/*
 * Decides what a pick reaches, either by a line with a tolerance in pixels or by the planes
 * through the sides of a screen rectangle. Both answer for boxes first and then for segments and
 * triangles. Geometry stays in its own coordinates: Enter carries the pick into them, so the line
 * or the planes have to change together with the pixel length. Pixel lengths and planes are linear
 * functions of a point, which is why one helper converts both.
 */
#include "VOData/PickVolume.h"

#include "Jo/DrawTarget.h"

namespace {
// Neighbouring triangles share their borders, so that no line slips through between them.
constexpr double kBorder = 1e-9;

// The same vector product in other coordinates: n * (M p) = (M' n) * p + n * translation.
PkGeVector3d Transposed(const PkGeMatrix3d& matrix, const PkGeVector3d& v)
{
    // The sums run down the columns, so this is the transposed matrix without its translation,
    // which callers work into their constant. The result isn't of unit length: scaling x by 2
    // turns (1, 0, 0) into (2, 0, 0).
    const auto& e = matrix.entry;
    return {e[0][0] * v.x + e[1][0] * v.y + e[2][0] * v.z, e[0][1] * v.x + e[1][1] * v.y + e[2][1] * v.z,
            e[0][2] * v.x + e[1][2] * v.y + e[2][2] * v.z};
}
} // namespace

VOxPixelLength::VOxPixelLength(const PkGePoint3d& eye, const PkGeVector3d& viewDirection, double perLength)
    : m_slope(viewDirection * perLength), m_constant(-m_slope.dotProduct(eye.asVector()))
{
}

VOxPixelLength::VOxPixelLength(const JOxViewTransform& view) : VOxPixelLength(1 / view.scale)
{
    // The scale holds at the target distance, so the growth for each unit is chosen to give 1 /
    // scale just there.
    if (view.IsPerspective())
        *this = VOxPixelLength(view.eye, view.direction, 1 / (view.scale * view.targetDistance));
}

double VOxPixelLength::Largest(const VOxSearchBox& box) const
{
    if (IsConstant())
        return m_constant;
    // A linear function is largest at a corner of the box, and the sign of the slope picks the
    // side for each axis.
    const double largest = m_constant + m_slope.x * (m_slope.x > 0 ? box.max[0] : box.min[0]) +
                           m_slope.y * (m_slope.y > 0 ? box.max[1] : box.min[1]) +
                           m_slope.z * (m_slope.z > 0 ? box.max[2] : box.min[2]);
    // Behind the eye the length would be negative, which can't serve as a margin.
    return std::max(largest, 0.0);
}

VOxPixelLength VOxPixelLength::Inside(const PkGeMatrix3d& matrix) const
{
    // The cube root of the determinant is the mean scale, without its sign for mirroring matrices.
    // At a scale of 2 the determinant is 8, and a pixel 0.1 long in the scene is 0.05 long inside.
    // The matrix has to be invertible.
    const double scale = std::cbrt(std::abs(matrix.det()));
    VOxPixelLength result;
    result.m_slope = Transposed(matrix, m_slope) / scale;
    result.m_constant = (m_constant + m_slope.dotProduct(matrix.translation())) / scale;
    return result;
}

VOxPickLine::VOxPickLine(const PkGePoint3d& start, const PkGePoint3d& end, const VOxPixelLength& pixel,
                         double tolerance)
    : m_start(start), m_end(end), m_length((end - start).length()), m_pixel(pixel), m_tolerance(tolerance)
{
    // A line without length is a single point; any unit vector will do, and the division by zero
    // is avoided.
    m_direction = m_length ? (end - start) / m_length : PkGeVector3d::kZAxis;
    if (m_pixel.IsConstant())
        m_margin = float(m_tolerance * m_pixel.At(m_start));
    else
        m_margin = -1;
    // It also fits into a float and leaves room for the product with a coordinate.
    constexpr double kMost = 1e25;     // of an inverse; large instead of infinite: times zero it is zero
    constexpr double kRounding = 5e-7; // of coordinates and distances
    const double direction[] = {m_direction.x, m_direction.y, m_direction.z};
    for (int axis = 0; axis < 3; ++axis) {
        const double inverse = std::clamp(1 / direction[axis], -kMost, kMost);
        m_quick.start[axis] = float(m_start[axis]);
        m_quick.inverse[axis] = float(inverse);
        // Box tests compare distances along the line, so the error of a coordinate is multiplied
        // by the inverse as well. Without this slack a box that is just touched could be missed.
        m_quick.slack[axis] = float(kRounding * (std::abs(m_start[axis] * inverse) + m_length));
    }
    // In the fourth place start, inverse and slack stay zero, so the box test finds an entry at 0
    // and an exit at this length. That limits the line to its two ends.
    m_quick.length[3] = float(m_length * (1 + kRounding));
}

VOxPickLine VOxPickLine::Inside(const PkGeMatrix3d& matrix) const
{
    // The constructor works out direction, length and margin anew. Distances from the new line are
    // therefore measured in the inner coordinates, while the tolerance remains in pixels.
    const PkGeMatrix3d inverse = matrix.inverse();
    return VOxPickLine(inverse * m_start, inverse * m_end, m_pixel.Inside(matrix), m_tolerance);
}

double VOxPickLine::Intersect(const PkGePoint3d& a, const PkGePoint3d& b, const PkGePoint3d& c) const
{
    // Solves for the distance and for the shares u of ab and v of ac with triple products.
    // Dividing by the signed volume lets triangles count from both sides.
    const PkGeVector3d ab = b - a, ac = c - a;
    const PkGeVector3d across = m_direction.crossProduct(ac);
    const double volume = ab.dotProduct(across);
    if (volume == 0)
        return -1; // seen edge-on
    const PkGeVector3d toStart = m_start - a;
    const double u = toStart.dotProduct(across) / volume;
    if (u < -kBorder || u > 1 + kBorder)
        return -1;
    const PkGeVector3d up = toStart.crossProduct(ab);
    const double v = m_direction.dotProduct(up) / volume;
    if (v < -kBorder || u + v > 1 + kBorder)
        return -1;
    // A triangle behind the start gives a negative distance by itself, which already means a miss.
    const double distance = ac.dotProduct(up) / volume;
    return distance <= m_length ? distance : -1;
}

bool VOxPickLine::FindNear(const PkGePoint3d& a, const PkGePoint3d& b, PkGePoint3d& point) const
{
    const PkGeVector3d segment = b - a, toStart = a - m_start;
    const double length = segment.lengthSqrd(), along = segment.dotProduct(m_direction);
    // This is the squared length of the segment's part across the line. For a line along x from
    // the origin and a segment from (3, 1, 0) to (3, -1, 0) it is 4, and the position becomes 2 /
    // 4 = 0.5, at (3, 0, 0).
    const double denominator = length - along * along;
    // Parallel to the line every point is as near as the others.
    double position = 0;
    // Relative to the length, this compares the squared sine of the angle, so about 1e-6 radians
    // count as parallel. A segment without length fails the test too, and its point a is used.
    if (denominator > 1e-12 * length)
        position = (along * toStart.dotProduct(m_direction) - segment.dotProduct(toStart)) / denominator;
    point = a + segment * std::clamp(position, 0.0, 1.0);
    return IsNear(point);
}

double VOxPickLine::DistanceTo(const PkGePoint3d& point) const
{
    const double along = std::clamp((point - m_start).dotProduct(m_direction), 0.0, m_length);
    return point.distanceTo(m_start + m_direction * along);
}

VOxFrustumContext::VOxFrustumContext(const RECT& pixels, const JOxDrawTarget& target)
{
    const JOxViewTransform& view = target.GetViewTransform();
    const auto toScene = [&](int x, int y) { return view.ToWorld({double(x), double(y), view.targetDistance}); };
    // The corners go round in an order that turns the normals inwards, so left must be less than
    // right and top less than bottom. Looking along -z with x to the right, the top edge gives (0,
    // 0, -1) x (1, 0, 0) = (0, -1, 0), downwards.
    const PkGePoint3d corners[] = {toScene(pixels.left, pixels.top), toScene(pixels.right, pixels.top),
                                   toScene(pixels.right, pixels.bottom), toScene(pixels.left, pixels.bottom)};
    for (int i = 0; i < 4; ++i) {
        const PkGePoint3d &corner = corners[i], &next = corners[(i + 1) % 4];
        const PkGeVector3d sight = view.IsPerspective() ? corner - view.eye : view.direction;
        const PkGeVector3d normal = sight.crossProduct(next - corner).normal();
        m_planes.push_back({normal, normal.dotProduct(corner.asVector())});
    }
}

VOxFrustumContext VOxFrustumContext::Inside(const PkGeMatrix3d& matrix) const
{
    std::vector<Plane> planes;
    planes.reserve(m_planes.size());
    // The normals may lose their unit length here. That does no harm, as the tests use only signs
    // and ratios of the distances.
    for (const Plane& plane : m_planes)
        planes.push_back(
            {Transposed(matrix, plane.normal), plane.offset - plane.normal.dotProduct(matrix.translation())});
    return VOxFrustumContext(std::move(planes));
}

VOxOverlap VOxFrustumContext::Test(const VOxSearchBox& box) const
{
    if (box.IsEmpty())
        return VOxOverlap::None;
    VOxOverlap overlap = VOxOverlap::Whole;
    for (const Plane& plane : m_planes) {
        // The corners that lie furthest inside and furthest outside.
        const PkGeVector3d& n = plane.normal;
        const float *x = n.x > 0 ? box.max : box.min, *y = n.y > 0 ? box.max : box.min,
                    *z = n.z > 0 ? box.max : box.min;
        // If even the best corner is outside one plane, the whole box is. A box beyond an edge
        // where two planes meet may pass this and count as Partial, so Partial doesn't prove a
        // hit.
        if (n.x * x[0] + n.y * y[1] + n.z * z[2] < plane.offset)
            return VOxOverlap::None;
        x = n.x > 0 ? box.min : box.max, y = n.y > 0 ? box.min : box.max, z = n.z > 0 ? box.min : box.max;
        // No early return here, because a later plane may still exclude the box.
        if (n.x * x[0] + n.y * y[1] + n.z * z[2] < plane.offset)
            overlap = VOxOverlap::Partial;
    }
    return overlap;
}

bool VOxFrustumContext::Contains(const PkGePoint3d& point) const
{
    return std::all_of(m_planes.begin(), m_planes.end(),
                       [&](const Plane& plane) { return plane.normal.dotProduct(point.asVector()) >= plane.offset; });
}

bool VOxFrustumContext::Clip(PkGePoint3d& start, PkGePoint3d& end) const
{
    // The part of the segment that is still inside, as shares of its length. With distances of -1
    // at the start and 3 at the end, it begins at -1 / -4 = 0.25.
    double from = 0, to = 1;
    for (const Plane& plane : m_planes) {
        const double atStart = plane.normal.dotProduct(start.asVector()) - plane.offset;
        const double atEnd = plane.normal.dotProduct(end.asVector()) - plane.offset;
        if (atStart < 0 && atEnd < 0)
            return false;
        if (atStart < 0)
            from = std::max(from, atStart / (atStart - atEnd));
        else if (atEnd < 0)
            to = std::min(to, atStart / (atStart - atEnd));
    }
    // Kept because start may be overwritten before end is worked out from it.
    const PkGePoint3d origin = start;
    const PkGeVector3d way = end - start;
    if (from > 0)
        start = origin + way * from;
    if (to < 1)
        end = origin + way * to;
    // Crossed limits mean that the segment passes outside a corner of the volume. Both points may
    // have been changed even then.
    return from <= to;
}

bool VOxFrustumContext::Touches(const PkGePoint3d& a, const PkGePoint3d& b, PkGePoint3d& point) const
{
    PkGePoint3d end = b;
    point = a;
    return Clip(point, end);
}

bool VOxFrustumContext::Touches(const PkGePoint3d& a, const PkGePoint3d& b, const PkGePoint3d& c,
                                PkGePoint3d& point) const
{
    for (const PkGePoint3d& corner : {a, b, c})
        if (Contains(corner)) {
            point = corner;
            return true;
        }
    // What is left of the triangle when each plane has cut off its outer side.
    std::vector<PkGePoint3d> polygon{a, b, c}, rest;
    // The polygon stays convex and in order, as each start goes in before the crossing that
    // follows it. Triangles that surround the volume without a corner inside are found this way.
    for (const Plane& plane : m_planes) {
        rest.clear();
        for (size_t i = 0; i < polygon.size(); ++i) {
            const PkGePoint3d &start = polygon[i], &end = polygon[(i + 1) % polygon.size()];
            const double from = plane.normal.dotProduct(start.asVector()) - plane.offset;
            const double to = plane.normal.dotProduct(end.asVector()) - plane.offset;
            if (from >= 0)
                rest.push_back(start);
            // Differing signs also keep the divisor from being zero. Points on the plane count as
            // inside.
            if ((from < 0) != (to < 0))
                rest.push_back(start + (end - start) * (from / (from - to)));
        }
        if (rest.empty())
            return false;
        polygon.swap(rest);
    }
    point = polygon.front();
    return true;
}

void VOxPickVolume::Enter(const PkGeMatrix3d& matrix)
{
    // Comparing addresses first saves comparing the entries for the shared identity.
    if (&matrix == &PkGeMatrix3d::kIdentity || matrix == PkGeMatrix3d::kIdentity)
        return;
    // Calls add up: each matrix must place its content in the coordinates reached so far. Nothing
    // leads back out, so keep a copy if the outer volume is needed again.
    if (IsWindow())
        frustum = frustum.Inside(matrix);
    else
        line = line.Inside(matrix);
    pixel = pixel.Inside(matrix);
}
