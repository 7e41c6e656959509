#include "Vy-Qoj/MeshMass.h"

#include "Vy-Qoj/Groups.h"
#include "Vy-Qoj/UserInterrupter.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <ranges>
#include <span>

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

struct Side // of a facet
{
    std::array<uint32_t, 2> ends; // the smaller number first
    uint32_t facet;               // turned over when it goes the other way

    auto operator<=>(const Side&) const = default;
};

uint32_t TurnOver(uint32_t facet)
{
    return facet ^ 1;
}

// The facets that look to the same side of a shell. Their numbers are doubled: odd ones stand for facets turned over.
// None when a side is open.
std::optional<VYxGroups> JoinFacets(const std::vector<uint32_t>& corners, VYxGroups& points, size_t pointCount)
{
    std::vector<Side> sides;
    std::vector<uint32_t> facetAt(pointCount), thin;
    for (uint32_t i = 0; i < corners.size(); i += 3) {
        const std::array at{points.Find(corners[i]), points.Find(corners[i + 1]), points.Find(corners[i + 2])};
        if (at[0] == at[1] || at[1] == at[2] || at[2] == at[0]) {
            thin.push_back(i);
            continue; // those beside it meet
        }
        for (int corner = 0; corner < 3; ++corner) {
            const auto [start, end] = std::pair(at[corner], at[(corner + 1) % 3]);
            sides.push_back({{std::min(start, end), std::max(start, end)}, i / 3 * 2 + (start > end)});
            facetAt[start] = i / 3 * 2;
        }
    }
    std::ranges::sort(sides);

    VYxGroups facets(corners.size() / 3 * 2);
    const auto join = [&](uint32_t one, uint32_t other) {
        facets.Join(one, other);
        facets.Join(TurnOver(one), TurnOver(other));
    };
    std::vector<std::span<const Side>> crowded; // where shells touch
    for (auto first = sides.begin(), last = first; first != sides.end(); first = last) {
        last = std::find_if(first, sides.end(), [&](const Side& each) { return each.ends != first->ends; });
        if ((last - first) % 2 == 1)
            return {};
        if (last - first == 2)
            join(first[0].facet, TurnOver(first[1].facet));
        else
            crowded.emplace_back(first, last);
    }
    for (const std::span<const Side>& around : crowded) {
        const auto key = [&](uint32_t facet) { return std::pair(facets.Find(facet) % 2, facets.Find(facet)); };
        std::multimap<std::pair<uint32_t, uint32_t>, uint32_t> alone; // in its shell
        for (const Side& side : around)
            if (const auto other = alone.find(key(TurnOver(side.facet))); other != alone.end())
                alone.erase(other);
            else
                alone.emplace(key(side.facet), side.facet);
        for (; !alone.empty(); alone.erase(alone.begin()), alone.erase(std::prev(alone.end())))
            join(alone.begin()->second, TurnOver(alone.rbegin()->second));
    }
    for (const uint32_t i : thin) // their corners don't tell how they look: as one beside them
        join(i / 3 * 2, facetAt[points.Find(corners[i])]);
    for (uint32_t facet = 0; facet < corners.size() / 3 * 2; facet += 2)
        if (facets.Find(facet) == facets.Find(TurnOver(facet)))
            return {}; // inside and outside are the same
    return facets;
}

constexpr double kRounded = 1e-14; // what a flat sheet with two sides seems to enclose
constexpr double kClearly = 0.8;   // more facets than others, as a share of all

// Of the pyramid between the facet and the point: less than zero when that lies before it.
double GetVolume(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& top)
{
    return (facet[0] - top).dotProduct((facet[1] - top).crossProduct(facet[2] - top)) / 6;
}

struct Crossing // of an upright line and a facet
{
    double height;
    int side; // 1 where the line comes in from below, -1 where it goes out
};

std::optional<Crossing> FindCrossing(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& place)
{
    double area = 0, height = 0;
    for (int i = 0; i < 3; ++i) {
        const PkGeVector3d one = facet[(i + 1) % 3] - place, other = facet[(i + 2) % 3] - place;
        const double part = one.x * other.y - one.y * other.x;
        if (part * area < 0)
            return {};
        area += part;
        height += part * facet[i].z;
    }
    return area == 0 ? std::nullopt : std::optional(Crossing{height / area, area < 0 ? 1 : -1});
}

struct Shell
{
    double volume = 0; // less than zero when it looks inwards
    BBox box{};
    int facets = 0, balance = 0; // of those that look to its one side and to the other
    int side = 0;                // to which all have to be turned
    // Of the line through its most level facet, with itself and with those around it.
    PkGePoint3d place;
    double levelArea = 0;
    std::vector<Crossing> crossings, outerCrossings;

    void Add(const std::array<PkGePoint3d, 3>& facet, int facetSide, const PkGePoint3d& middle)
    {
        ++facets;
        balance += facetSide;
        volume += facetSide * GetVolume(facet, middle);
        for (const PkGePoint3d& corner : facet)
            box.Extend(corner);
        const PkGeVector3d one = facet[1] - facet[0], other = facet[2] - facet[0];
        if (const double area = std::abs(one.crossProduct(other).z); area > levelArea) {
            place = facet[0] + one * 0.271 + other * 0.267; // hardly above a side of another one
            levelArea = area;
        }
    }

    bool IsAround(const Shell& other) const
    {
        const PkGeVector3d margin = (other.box.Max() - other.box.Min()) * 1e-3; // where they touch, numbers are rounded
        return box.Contains(other.box.Min() + margin) && box.Contains(other.box.Max() - margin);
    }

    int GetDepth() const // in how many others it lies
    {
        int depth = 0;
        if (crossings.size() > 1)
            for (const Crossing& each : outerCrossings)
                if (each.height < (crossings[0].height + crossings[1].height) / 2)
                    depth += each.side;
        return depth;
    }
};

void FindCrossings(const std::vector<Shell*>& shells, const std::vector<Shell*>& shellOf, const std::vector<int>& sides,
                   const VYxMeshBody& body)
{
    std::multimap<double, Shell*> lines;
    for (Shell* shell : shells)
        lines.emplace(shell->place.x, shell);
    for (uint32_t facet = 0; facet < body.CountFacets() && !lines.empty(); ++facet) {
        const std::array<PkGePoint3d, 3> corners = body.GetFacet(facet);
        const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
        for (auto line = lines.lower_bound(left); line != lines.end() && line->first <= right; ++line)
            if (Shell& shell = *line->second; shellOf[facet]->IsAround(shell))
                if (const std::optional<Crossing> crossing = FindCrossing(corners, shell.place))
                    (shellOf[facet] == &shell ? shell.crossings : shell.outerCrossings)
                        .push_back({crossing->height, crossing->side * sides[facet]});
    }
    for (Shell* shell : shells)
        std::ranges::sort(shell->crossings, {}, &Crossing::height);
}
} // namespace

vyx::MeshSides vyx::FindSides(const VYxMeshBody& body)
{
    VYxGroups points = JoinNearPoints(body);
    std::optional<VYxGroups> facets = JoinFacets(body.GetCorners(), points, body.GetPoints().size());
    if (!facets)
        facets = JoinFacets(body.GetAllCorners(), points, body.GetPoints().size());
    if (!facets)
        return {};
    std::map<uint32_t, Shell> shells;
    std::vector<Shell*> shellOf;
    std::vector<int> sides;
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet) {
        const uint32_t group = facets->Find(2 * facet);
        shellOf.push_back(&shells[group / 2]);
        sides.push_back(group % 2 ? -1 : 1);
        shellOf.back()->Add(body.GetFacet(facet), sides.back(), body.GetBox().Center());
    }

    // As most facets of a shell look, unless these are hardly more than the others.
    const auto all = shells | std::views::values;
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet)
        sides[facet] *= shellOf[facet]->balance < 0 ? -1 : 1;
    for (Shell& shell : all)
        shell.volume *= shell.balance < 0 ? -1 : 1;
    const bool isClear =
        std::ranges::all_of(all, [](const Shell& shell) { return std::abs(shell.balance) > kClearly * shell.facets; });

    // What lies in something else is its hollow when it looks the other way, or when the file doesn't tell.
    const double largest = std::ranges::max(all | std::views::transform(&Shell::volume), {},
                                            [](double volume) { return std::abs(volume); });
    const bool areMixed = std::ranges::count(sides, -1) > 0;
    std::vector<Shell*> doubtful;
    for (Shell& shell : all)
        if (!isClear || (shell.volume < 0) != (largest < 0))
            doubtful.push_back(&shell);
    FindCrossings(doubtful, shellOf, sides, body);
    for (Shell& shell : all) {
        const bool isHollow = isClear ? shell.GetDepth() * largest > 0 : shell.GetDepth() % 2 != 0;
        const bool isSheet = std::abs(shell.volume) <= kRounded * std::pow(body.GetBox().Diagonal(), 3);
        shell.side = isSheet || (shell.volume < 0) == isHollow ? 1 : -1;
    }
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet)
        sides[facet] *= shellOf[facet]->side;
    return {std::move(sides), areMixed};
}

std::optional<vyx::MassProperties> vyx::Measure(const VYxMeshBody& body)
{
    const std::vector<int>& sides = body.GetSides();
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

std::optional<PkGePoint3d> vyx::FindEnclosed(const VYxMeshBody& body, const PkGeMatrix3d& place,
                                             const std::vector<PkGePoint3d>& points)
{
    const std::vector<int>& sides = body.GetSides();
    const PkGeMatrix3d back = place.inverse();
    for (const PkGePoint3d& point : points) {
        if (InterruptibleOperation::AskUser())
            break;
        const PkGePoint3d eye = back * point;
        double seen = 0; // of all around the eye, by facets that look away from it
        for (uint32_t facet = 0; facet < sides.size(); ++facet) {
            const std::array<PkGePoint3d, 3> corners = body.GetFacet(facet);
            const PkGeVector3d a = corners[0] - eye, b = corners[1] - eye, c = corners[2] - eye;
            const double x = a.length(), y = b.length(), z = c.length();
            seen += 2 * sides[facet] *
                    std::atan2(6 * GetVolume(corners, eye),
                               x * y * z + a.dotProduct(b) * z + b.dotProduct(c) * x + c.dotProduct(a) * y);
        }
        if (seen > 2 * std::numbers::pi)
            return point;
    }
    return {};
}
