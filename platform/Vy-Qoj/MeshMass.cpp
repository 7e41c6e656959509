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
std::optional<VYxGroups> JoinFacets(const std::vector<uint32_t>& corners, VYxGroups& points)
{
    std::vector<Side> sides;
    for (uint32_t i = 0; i < corners.size(); ++i) {
        const uint32_t start = points.Find(corners[i]), end = points.Find(corners[i % 3 == 2 ? i - 2 : i + 1]);
        if (start != end)
            sides.push_back({{std::min(start, end), std::max(start, end)}, i / 3 * 2 + (start > end)});
    }
    std::ranges::sort(sides);

    VYxGroups facets(corners.size() / 3 * 2);
    const auto join = [&](uint32_t one, uint32_t other) {
        facets.Join(one, TurnOver(other));
        facets.Join(TurnOver(one), other);
    };
    std::vector<std::span<const Side>> crowded; // where shells touch
    for (auto first = sides.begin(), last = first; first != sides.end(); first = last) {
        last = std::find_if(first, sides.end(), [&](const Side& each) { return each.ends != first->ends; });
        if ((last - first) % 2 == 1)
            return {};
        if (last - first == 2)
            join(first[0].facet, first[1].facet);
        else
            crowded.emplace_back(first, last);
    }
    for (const std::span<const Side>& around : crowded) {
        std::vector<uint32_t> alone; // in their shells
        for (const Side& side : around) {
            const uint32_t wanted = facets.Find(TurnOver(side.facet));
            if (std::erase_if(alone, [&](uint32_t each) { return facets.Find(each) == wanted; }) == 0)
                alone.push_back(side.facet);
        }
        // What agrees in the file goes on agreeing.
        std::ranges::sort(alone, {}, [](uint32_t facet) { return facet % 2; });
        for (size_t i = 0; i < alone.size() / 2; ++i)
            join(alone[i], alone[alone.size() - 1 - i]);
    }
    for (uint32_t facet = 0; facet < corners.size() / 3 * 2; facet += 2)
        if (facets.Find(facet) == facets.Find(TurnOver(facet)))
            return {}; // inside and outside are the same
    return facets;
}

constexpr double kRounded = 1e-14; // what a flat sheet with two sides seems to enclose

// Of the pyramid between the facet and the point: less than zero when that lies before it.
double GetVolume(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& top)
{
    return (facet[0] - top).dotProduct((facet[1] - top).crossProduct(facet[2] - top)) / 6;
}

// Where the upright line that ends in the point crosses the facet: 1 when it comes in there, -1 when it goes out.
int FindCrossing(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& point)
{
    double area = 0, height = 0;
    for (int i = 0; i < 3; ++i) {
        const PkGeVector3d one = facet[(i + 1) % 3] - point, other = facet[(i + 2) % 3] - point;
        const double part = one.x * other.y - one.y * other.x;
        if (part * area < 0)
            return 0;
        area += part;
        height += part * (facet[i].z - point.z);
    }
    return height * area < 0 ? (area < 0 ? 1 : -1) : 0;
}

struct Shell
{
    double volume = 0; // less than zero when it looks inwards
    BBox box{};
    uint32_t facet = 0; // its largest one
    double area = 0;    // twice that of the facet
    PkGePoint3d place;  // just inside that facet, on which another shell may lie
    int balance = 0;    // of facets that look to its one side and to the other
    int depth = 0;      // in how many others it lies
    int side = 1;       // −1 when its facets have to be turned

    void Add(uint32_t number, const std::array<PkGePoint3d, 3>& corners, int side, const PkGePoint3d& middle)
    {
        volume += side * GetVolume(corners, middle);
        for (const PkGePoint3d& corner : corners)
            box.Extend(corner);
        balance += side;
        const double own = (corners[1] - corners[0]).crossProduct(corners[2] - corners[0]).length();
        if (own > area) {
            area = own;
            facet = number;
        }
    }
    bool IsAround(const Shell& other) const
    {
        const PkGeVector3d margin = (other.box.Max() - other.box.Min()) * 1e-3; // where they touch, numbers are rounded
        return box.Contains(other.box.Min() + margin) && box.Contains(other.box.Max() - margin);
    }
};
} // namespace

vyx::MeshSides vyx::FindSides(const VYxMeshBody& body)
{
    VYxGroups points(body.GetPoints().size());
    std::optional<VYxGroups> facets = JoinFacets(body.GetCorners(), points);
    if (!facets) {
        points = JoinNearPoints(body);
        facets = JoinFacets(body.GetCorners(), points);
    }
    if (!facets)
        facets = JoinFacets(body.GetAllCorners(), points);
    if (!facets)
        return {};
    std::map<uint32_t, Shell> shells;
    std::vector<Shell*> shellOf;
    std::vector<int> sides;
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet) {
        const uint32_t group = facets->Find(2 * facet);
        shellOf.push_back(&shells[group / 2]);
        sides.push_back(group % 2 ? -1 : 1);
        const auto at = [&](int i) { return body.GetPoints()[points.Find(body.GetCorners()[3 * facet + i])]; };
        shellOf.back()->Add(facet, {at(0), at(1), at(2)}, sides.back(), body.GetBox().Center());
    }

    // As most facets of a shell look. Where many don't, the file doesn't tell.
    constexpr double kMost = 0.8; // more than others, as a share of all
    const auto all = shells | std::views::values;
    const double rounded = kRounded * std::pow(body.GetBox().Diagonal(), 3);
    double largest = 0;
    int balance = 0;
    for (Shell& shell : all) {
        shell.side = shell.balance < 0 ? -1 : 1;
        shell.volume *= shell.side;
        balance += std::abs(shell.balance);
        if (std::abs(shell.volume) > std::max(rounded, std::abs(largest)))
            largest = shell.volume;
    }
    const bool isTold = balance > kMost * body.CountFacets();

    // What lies in something else is its hollow when it looks the other way, or when the file doesn't tell.
    std::vector<const Shell*> turned; // against the largest one: only they, and what lies in them, may be hollows
    for (Shell& shell : all) {
        if (std::abs(shell.volume) <= rounded)
            shell.volume = largest;
        if ((shell.volume < 0) != (largest < 0))
            turned.push_back(&shell);
    }
    std::multimap<double, Shell*> doubtful;
    for (Shell& shell : all) {
        if (isTold && std::ranges::none_of(turned, [&](const Shell* each) { return each->IsAround(shell); }))
            continue;
        const std::array<PkGePoint3d, 3> corners = body.GetFacet(shell.facet);
        const PkGeVector3d one = corners[1] - corners[0], other = corners[2] - corners[0],
                           normal = one.crossProduct(other);
        const double aside =
            std::copysign(1e-3 * shell.box.Diagonal(), -shell.volume * shell.side * sides[shell.facet]);
        shell.place = corners[0] + one * 0.271 + other * 0.267 + normal * (aside / normal.length());
        doubtful.emplace(shell.place.x, &shell);
    }
    for (uint32_t facet = 0; facet < body.CountFacets() && !doubtful.empty(); ++facet) {
        const std::array<PkGePoint3d, 3> corners = body.GetFacet(facet);
        const Shell& outer = *shellOf[facet];
        const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x});
        for (auto each = doubtful.lower_bound(left); each != doubtful.end() && each->first <= right; ++each)
            if (Shell& shell = *each->second; &outer != &shell && outer.IsAround(shell))
                shell.depth += sides[facet] * outer.side * FindCrossing(corners, shell.place);
    }
    for (Shell& shell : all) {
        const bool isHollow = isTold ? shell.depth * shell.volume < 0 : shell.depth % 2 != 0;
        shell.side *= (shell.volume < 0) == isHollow ? 1 : -1;
    }
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet)
        sides[facet] *= shellOf[facet]->side;
    return {std::move(sides), std::cmp_less(balance, body.CountFacets())};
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
