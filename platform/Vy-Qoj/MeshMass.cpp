#include "Vy-Qoj/MeshMass.h"

#include "Vy-Qoj/Groups.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>

namespace {
// Points that are the same but for the last digits: some files give each facet corners of its own.
VYxGroups JoinNearPoints(const VYxMeshBody& body)
{
    constexpr int kGrids = 4; // no point is near to a side of its cell in all of them
    const double cell = 2 * kGrids * body.GetFlatness();
    const std::vector<PkGePoint3d>& points = body.GetPoints();
    VYxGroups groups(points.size());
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
                groups.Join(cells[i].second, cells[i - 1].second);
    }
    return groups;
}

// Each side of a facet is one of another facet, too, which looks to the same side.
bool IsMeshClosed(const VYxMeshBody& body, VYxGroups& points)
{
    const std::vector<uint32_t>& corners = body.GetCorners();
    std::vector<std::pair<uint32_t, uint32_t>> there, back;
    for (size_t i = 0; i < corners.size(); ++i) {
        const uint32_t start = points.Find(corners[i]), end = points.Find(corners[i % 3 == 2 ? i - 2 : i + 1]);
        there.emplace_back(start, end);
        back.emplace_back(end, start);
    }
    std::ranges::sort(there);
    std::ranges::sort(back);
    return there == back;
}

constexpr double kRounded = 1e-14; // what a flat sheet with two sides seems to enclose

// Of the pyramid between the facet and the point: less than zero when that lies before it.
double GetVolume(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& top)
{
    return (facet[0] - top).dotProduct((facet[1] - top).crossProduct(facet[2] - top)) / 6;
}
} // namespace

// What looks inwards is right when it is a hollow in something else.
std::vector<int> vyx::FindSides(const VYxMeshBody& body)
{
    VYxGroups points = JoinNearPoints(body);
    if (!IsMeshClosed(body, points))
        return {};
    struct Shell
    {
        double volume = 0; // less than zero when it looks inwards
        BBox box{};
        int side = 0;
    };
    const std::vector<uint32_t>& corners = body.GetCorners();
    for (size_t i = 0; i < corners.size(); ++i)
        points.Join(corners[i], corners[i - i % 3]);
    std::map<uint32_t, Shell> shells;
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet) {
        Shell& shell = shells[points.Find(corners[3 * facet])];
        shell.volume += GetVolume(body.GetFacet(facet), body.GetBox().Center());
        for (const PkGePoint3d& corner : body.GetFacet(facet))
            shell.box.Extend(corner);
    }
    const auto all = shells | std::views::values;
    const double largest = std::ranges::max(all | std::views::transform(&Shell::volume), {},
                                            [](double volume) { return std::abs(volume); });
    const auto looksLikeLargest = [&](const Shell& shell) { return (shell.volume < 0) == (largest < 0); };
    for (Shell& shell : all) {
        const bool isHollow = !looksLikeLargest(shell) && std::ranges::any_of(all, [&](const Shell& outer) {
            return looksLikeLargest(outer) && outer.box.Contains(shell.box.Min()) &&
                   outer.box.Contains(shell.box.Max());
        });
        const bool isSheet = std::abs(shell.volume) <= kRounded * std::pow(body.GetBox().Diagonal(), 3);
        shell.side = isSheet || (shell.volume < 0) == isHollow ? 1 : -1;
    }
    std::vector<int> sides;
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet)
        sides.push_back(shells[points.Find(corners[3 * facet])].side);
    return sides;
}

std::optional<vyx::MassProperties> vyx::Measure(const VYxMeshBody& body)
{
    const std::vector<int> sides = FindSides(body);
    if (sides.empty())
        return {};
    // The sum of the pyramids between the facets and the middle of the mesh.
    const PkGePoint3d middle = body.GetBox().Center();
    MassProperties sum{};
    PkGeVector3d moment;
    std::array<std::array<double, 3>, 3> products{};
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet) {
        const std::array<PkGePoint3d, 3> corners = body.GetFacet(facet);
        const PkGeVector3d a = corners[0] - middle, b = corners[1] - middle, c = corners[2] - middle, all = a + b + c;
        const double volume = sides[facet] * GetVolume(corners, middle);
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
    if (!(sum.volume > kRounded * sum.area * body.GetBox().Diagonal()))
        return {};
    const PkGeVector3d aside = moment / sum.volume;
    const std::array place{aside.x, aside.y, aside.z};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            products[row][column] -= sum.volume * place[row] * place[column];
    const double trace = products[0][0] + products[1][1] + products[2][2];
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            sum.inertia[row][column] = (row == column ? trace : 0) - products[row][column];
    sum.center = middle + aside;
    return sum;
}
