/*
 * Works out the points of a box's wire frame and the triangles of an icosahedron, each from a
 * small constant table of corners.
 */
#include "VOData/StandIn.h"

#include "Jo/DrawTarget.h"

#include <cmath>
#include <numbers>

std::vector<PkGePoint3d> VOxOutlineOf(const BBox& box)
{
    std::vector<PkGePoint3d> points;
    // Bit 0 of a corner picks the greater x, bit 1 the greater y and bit 2 the greater z, so 5 is
    // max x, min y, max z. Neighbours in the list differ in one bit, so each step follows an edge.
    // Three edges are walked twice, as one stroke can't cover all twelve otherwise.
    for (const int corner : {0, 1, 3, 2, 0, 4, 5, 1, 5, 7, 3, 7, 6, 2, 6, 4})
        points.push_back({(corner & 1 ? box.Max() : box.Min()).x, (corner & 2 ? box.Max() : box.Min()).y,
                          (corner & 4 ? box.Max() : box.Min()).z});
    return points;
}

void VOxDrawIcosahedron(JOxDrawTarget& target, const PkGePoint3d& center, double radius)
{
    // The corners of three rectangles that stand across each other.
    constexpr double kLong = std::numbers::phi;
    constexpr double kPlaces[][3] = {{-1, kLong, 0}, {1, kLong, 0}, {-1, -kLong, 0}, {1, -kLong, 0},
                                     {0, -1, kLong}, {0, 1, kLong}, {0, -1, -kLong}, {0, 1, -kLong},
                                     {kLong, 0, -1}, {kLong, 0, 1}, {-kLong, 0, -1}, {-kLong, 0, 1}};
    constexpr uint32_t kCorners[] = {0, 11, 5,  0, 5,  1, 0, 1, 7, 0, 7,  10, 0, 10, 11, 1, 5, 9, 5, 11,
                                     4, 11, 10, 2, 10, 7, 6, 7, 1, 8, 3,  9,  4, 3,  4,  2, 3, 2, 6, 3,
                                     6, 8,  3,  8, 9,  4, 9, 5, 2, 4, 11, 6,  2, 10, 8,  6, 7, 9, 8, 1};
    // A corner such as (1, phi, 0) lies about 1.902 from the middle; dividing by that puts all
    // twelve on the sphere of the radius.
    const double scale = radius / std::hypot(1, kLong);
    std::vector<PkGePoint3d> points;
    for (const auto& place : kPlaces)
        points.push_back(center + PkGeVector3d(place[0], place[1], place[2]) * scale);
    target.DrawTriangles({points, {}, kCorners});
}
