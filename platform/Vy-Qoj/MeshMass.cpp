#include "Vy-Qoj/MeshMass.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {
// For each point the first one that is the same but for the last digits: some files give each facet corners of its own.
std::vector<uint32_t> JoinNearPoints(const VYxMeshBody& body)
{
    constexpr int kGrids = 4; // no point is near to a side of its cell in all of them
    const double cell = 2 * kGrids * body.GetFlatness();
    const std::vector<PkGePoint3d>& points = body.GetPoints();
    std::vector<uint32_t> first(points.size());
    std::iota(first.begin(), first.end(), 0);
    const auto find = [&](uint32_t point) {
        while (first[point] != point)
            point = first[point] = first[first[point]];
        return point;
    };
    std::vector<std::pair<std::array<double, 3>, uint32_t>> cells(points.size());
    for (int grid = 0; grid < kGrids; ++grid) {
        const auto number = [&](double place) {
            return std::isfinite(place) ? std::floor(place / cell + double(grid) / kGrids)
                                        : 0; // no facet has such ones
        };
        for (uint32_t i = 0; i < points.size(); ++i)
            cells[i] = {{number(points[i].x), number(points[i].y), number(points[i].z)}, i};
        std::ranges::sort(cells);
        for (size_t i = 1; i < cells.size(); ++i)
            if (cells[i].first == cells[i - 1].first)
                first[find(cells[i].second)] = find(cells[i - 1].second);
    }
    for (uint32_t i = 0; i < first.size(); ++i)
        first[i] = find(i);
    return first;
}

// Each side of a facet is one of another facet, too, which looks to the same side.
bool IsMeshClosed(const VYxMeshBody& body)
{
    const std::vector<uint32_t> points = JoinNearPoints(body), &corners = body.GetCorners();
    std::vector<std::pair<uint32_t, uint32_t>> there, back;
    for (size_t i = 0; i < corners.size(); ++i) {
        const uint32_t start = points[corners[i]], end = points[corners[i % 3 == 2 ? i - 2 : i + 1]];
        there.emplace_back(start, end);
        back.emplace_back(end, start);
    }
    std::ranges::sort(there);
    std::ranges::sort(back);
    return there == back;
}
} // namespace

std::optional<vyx::MassProperties> vyx::Measure(const VYxMeshBody& body)
{
    if (!IsMeshClosed(body))
        return {};
    // The sum of the pyramids between the facets and the middle of the mesh.
    const PkGePoint3d middle = body.GetBox().Center();
    MassProperties sum{};
    PkGeVector3d moment;
    std::array<std::array<double, 3>, 3> products{};
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet) {
        const std::array<PkGePoint3d, 3> corners = body.GetFacet(facet);
        const PkGeVector3d a = corners[0] - middle, b = corners[1] - middle, c = corners[2] - middle, all = a + b + c;
        const double volume = a.dotProduct(b.crossProduct(c)) / 6;
        sum.volume += volume;
        sum.area += (b - a).crossProduct(c - a).length() / 2;
        moment = moment + all * (volume / 4);
        for (const PkGeVector3d& each : {a, b, c, all}) {
            const std::array place{each.x, each.y, each.z};
            for (int row = 0; row < 3; ++row)
                for (int column = 0; column < 3; ++column)
                    products[row][column] += volume / 20 * place[row] * place[column];
        }
    }
    if (sum.volume == 0)
        return {};
    const PkGeVector3d aside = moment / sum.volume;
    const std::array place{aside.x, aside.y, aside.z};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            products[row][column] -= sum.volume * place[row] * place[column];
    const double trace = products[0][0] + products[1][1] + products[2][2];
    const double side = sum.volume < 0 ? -1 : 1; // the facets of some files look inwards
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            sum.inertia[row][column] = side * ((row == column ? trace : 0) - products[row][column]);
    sum.volume *= side;
    sum.center = middle + aside;
    return sum;
}
