#include "Jo/Outline.h"

#include <algorithm>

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

    // Sides are known by where they are seen, since a surface that closes on itself has the points of its seam twice.
    struct Side
    {
        std::array<int, 4> place;
        bool isFront;
        uint32_t start, end;
    };
    std::vector<Side> sides;
    for (size_t i = 0; i + 2 < triangles.corners.size(); i += 3) {
        const uint32_t* corner = &triangles.corners[i];
        const auto [low, high] = std::minmax({facing[corner[0]], facing[corner[1]], facing[corner[2]]});
        if (2 * low > high || 2 * high < low)
            continue; // its neighbours face the same way
        const auto &a = places[corner[0]], &b = places[corner[1]], &c = places[corner[2]];
        const bool isFront = (b[0] - a[0]) * (c[1] - a[1]) > (c[0] - a[0]) * (b[1] - a[1]);
        for (int side = 0; side < 3; ++side) {
            uint32_t start = corner[side], end = corner[(side + 1) % 3];
            const auto placeOf = [&](uint32_t number) {
                const auto round = [](float value) { return int(std::clamp(value, -1e6f, 1e6f) * 8); };
                return std::pair(round(places[number][0]), round(places[number][1]));
            };
            if (placeOf(end) < placeOf(start))
                std::swap(start, end);
            const auto from = placeOf(start), to = placeOf(end);
            sides.push_back({{from.first, from.second, to.first, to.second}, isFront, start, end});
        }
    }
    std::sort(sides.begin(), sides.end(), [](const Side& a, const Side& b) { return a.place < b.place; });

    std::vector<std::array<uint32_t, 2>> outline;
    for (size_t i = 1; i < sides.size(); ++i)
        if (sides[i].place == sides[i - 1].place && sides[i].isFront != sides[i - 1].isFront)
            outline.push_back({sides[i].start, sides[i].end});
    return outline;
}
