/*
 * Finds where a mesh turns away from the viewer. Normals are first compared with the line of
 * sight, and triangles where that changes little are dropped. The sides of the rest are sorted by
 * place, so that triangles sharing one become neighbours in the list, and a side counts where the
 * two wind differently on the picture.
 */
#include "Jo/Outline.h"

#include <algorithm>
#include <cmath>

std::vector<std::array<uint32_t, 2>> JOxFindOutline(const JOxTriangles& triangles,
                                                    std::span<const std::array<float, 2>> places,
                                                    const PkGeMatrix3d& toWorld, const JOxViewTransform& view)
{
    std::vector<float> facing(triangles.points.size());
    for (size_t i = 0; i < facing.size(); ++i) {
        const PkGeVector3d normal = (toWorld * triangles.normals[i]).normal();
        const PkGeVector3d way =
            view.IsPerspective() ? (toWorld * triangles.points[i] - view.eye).normal() : view.direction;
        facing[i] = float(normal.dotProduct(way));
    }

    // Sides are known by their place, since a surface that closes on itself has the points of its seam twice. Where
    // they are seen wouldn't do: straight from the side, what lies in front covers what lies behind.
    using Place = std::array<int64_t, 3>;
    double reach = 0;
    for (const PkGePoint3d& point : triangles.points)
        reach = std::max({reach, std::abs(point.x), std::abs(point.y), std::abs(point.z)});
    // One step is a millionth of the greatest coordinate: with a reach of 2000, places are rounded
    // to 0.002, so tiny differences between the copies of a seam point rarely matter.
    const double steps = reach > 0 ? 1e6 / reach : 1;
    const auto placeOf = [&](uint32_t number) {
        const PkGePoint3d& point = triangles.points[number];
        return Place{std::llround(point.x * steps), std::llround(point.y * steps), std::llround(point.z * steps)};
    };
    struct Side
    {
        std::array<Place, 2> place;
        bool isFront;
        uint32_t start, end;
    };
    std::vector<Side> sides;
    for (size_t i = 0; i + 2 < triangles.corners.size(); i += 3) {
        const uint32_t* corner = &triangles.corners[i];
        const auto [low, high] = std::minmax({facing[corner[0]], facing[corner[1]], facing[corner[2]]});
        // Passes over 0.5 to 0.8, since 1.0 > 0.8, but keeps 0.3 to 0.8. Values of unlike sign are
        // kept too, as neither test holds.
        if (2 * low > high || 2 * high < low)
            continue; // its neighbours face the same way
        const auto &a = places[corner[0]], &b = places[corner[1]], &c = places[corner[2]];
        const bool isFront = (b[0] - a[0]) * (c[1] - a[1]) > (c[0] - a[0]) * (b[1] - a[1]);
        for (int side = 0; side < 3; ++side) {
            uint32_t start = corner[side], end = corner[(side + 1) % 3];
            // Neighbours may run through a side in opposite directions; ordering its ends gives
            // both the same key.
            if (placeOf(end) < placeOf(start))
                std::swap(start, end);
            sides.push_back({{placeOf(start), placeOf(end)}, isFront, start, end});
        }
    }
    std::sort(sides.begin(), sides.end(), [](const Side& a, const Side& b) { return a.place < b.place; });

    std::vector<std::array<uint32_t, 2>> outline;
    // A side with a single triangle finds no partner, so an open rim isn't reported.
    for (size_t i = 1; i < sides.size(); ++i)
        if (sides[i].place == sides[i - 1].place && sides[i].isFront != sides[i - 1].isFront)
            outline.push_back({sides[i].start, sides[i].end});
    return outline;
}
