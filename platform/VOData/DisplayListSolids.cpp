/*
 * Builds round solids as meshes by turning an outline about an axis. The Make functions describe
 * the outline as pairs of places, and Turn makes a band of triangles out of each pair. The
 * constructors hand the result to VOxDisplayListMesh, which does the drawing and picking. The
 * measures themselves aren't kept, so a different size takes a new item.
 */
#include "VOData/DisplayListSolids.h"

#include "pkge232/Geometry2d.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListSphere, VOxDisplayListMesh)
TQU_TRANSIENT_META_IMPL(VOxDisplayListCone, VOxDisplayListMesh)
TQU_TRANSIENT_META_IMPL(VOxDisplayListRefinedCone, VOxDisplayListCone)
TQU_TRANSIENT_META_IMPL(VOxDisplayListCylinder, VOxDisplayListMesh)

namespace {

// A place of an outline that turns about the axis.
struct Place
{
    double along, radius;
    PkGeVector2d normal; // along the axis and away from it
};

// Each pair of places leaves a surface. It is seen from the side where the second place lies to the left of the first,
// looking against the normal.
VOxDisplayListMesh::Geometry Turn(const PkGePoint3d& origin, const PkGeVector3d& axis, std::span<const Place> outline,
                                  int segments)
{
    VOxDisplayListMesh::Geometry geometry;
    const PkGeVector3d along = axis.normal(), right = along.perpVector(), up = along.crossProduct(right);
    for (size_t pair = 0; pair + 1 < outline.size(); pair += 2) {
        const auto first = static_cast<uint32_t>(geometry.points.size());
        // Runs to segments inclusive: the last two points repeat the first two, so the loop below
        // closes the band without wrapping its numbers. With 24 segments a pair gives 50 points
        // and 48 triangles.
        for (int i = 0; i <= segments; ++i) {
            const double angle = 2 * M_PI * i / segments;
            const PkGeVector3d outwards = right * std::cos(angle) + up * std::sin(angle);
            for (const Place& place : outline.subspan(pair, 2)) {
                geometry.points.push_back(origin + along * place.along + outwards * place.radius);
                geometry.normals.push_back(along * place.normal.x + outwards * place.normal.y);
            }
        }
        // Points come in twos: i and i + 1 lie on the two places of the pair, i + 2 and i + 3 on
        // the same places one step further round.
        for (uint32_t i = first; i < first + 2 * segments; i += 2)
            geometry.corners.insert(geometry.corners.end(), {i, i + 2, i + 1, i + 1, i + 2, i + 3});
    }
    return geometry;
}

VOxDisplayListMesh::Geometry MakeSphere(const PkGePoint3d& center, double radius, int level)
{
    const int rings = 4 * level;
    std::vector<Place> outline;
    for (int i = 0; i < 2 * rings; ++i) {
        // The whole-number division gives 0, 1, 1, 2, 2 and so on up to rings, so each pair begins
        // where the one before ended. Level 4 has 16 rings in steps of 11.25 degrees from pole to
        // pole.
        const double angle = M_PI * ((i + 1) / 2) / rings;
        const PkGeVector2d normal{-std::cos(angle), std::sin(angle)};
        outline.push_back({radius * normal.x, radius * normal.y, normal});
    }
    return Turn(center, PkGeVector3d::kZAxis, outline, 2 * rings);
}

VOxDisplayListMesh::Geometry MakeCone(const PkGePoint3d& origin, const PkGeVector3d& axis, double tip, double base,
                                      double radius, int segments)
{
    // With the tip before the base, the axis and the distances both change sign. The places stay
    // where they were, but the outline still runs forwards from base to tip, as its normals need.
    const double side = tip > base ? 1 : -1, length = std::abs(tip - base), slant = std::hypot(radius, length);
    // For radius 3 and length 4 this is {0.6, 0.8}, at right angles to the side, which runs by {4,
    // -3}.
    const PkGeVector2d slope{radius / slant, length / slant};
    const Place outline[] = {{base * side, 0, {-1, 0}},
                             {base * side, radius, {-1, 0}},
                             {base * side, radius, slope},
                             {tip * side, 0, slope}};
    return Turn(origin, axis * side, outline, segments);
}

VOxDisplayListMesh::Geometry MakeCylinder(const PkGePoint3d& origin, const PkGeVector3d& axis, double start, double end,
                                          double radius, int segments)
{
    // Start must lie before end, since the normals of the caps are fixed and the axis isn't turned
    // as in MakeCone. The rims come twice, with a normal for the cap and one for the side, which
    // keeps the edges sharp.
    const Place outline[] = {{start, 0, {-1, 0}},   {start, radius, {-1, 0}}, {start, radius, {0, 1}},
                             {end, radius, {0, 1}}, {end, radius, {1, 0}},    {end, 0, {1, 0}}};
    return Turn(origin, axis, outline, segments);
}

} // namespace

VOxDisplayListSphere::VOxDisplayListSphere(const PkGePoint3d& center, double radius, int level)
    : VOxDisplayListMesh(MakeSphere(center, radius, level))
{
}

VOxDisplayListCone::VOxDisplayListCone(const PkGePoint3d& origin, const PkGeVector3d& axis, double tip, double base,
                                       double radius, int segments)
    : VOxDisplayListMesh(MakeCone(origin, axis, tip, base, radius, segments))
{
}

VOxDisplayListCylinder::VOxDisplayListCylinder(const PkGePoint3d& origin, const PkGeVector3d& axis, double start,
                                               double end, double radius, int segments)
    : VOxDisplayListMesh(MakeCylinder(origin, axis, start, end, radius, segments))
{
}
