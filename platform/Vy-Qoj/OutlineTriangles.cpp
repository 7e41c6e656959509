#include "Vy-Qoj/OutlineTriangles.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
using vyx::OutlineTriangle;

// Twice the area of the triangle: positive when it runs anticlockwise.
double Turn(const PkGePoint2d& a, const PkGePoint2d& b, const PkGePoint2d& c)
{
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

bool IsIn(const PkGePoint2d& point, const PkGePoint2d& a, const PkGePoint2d& b, const PkGePoint2d& c) // or on a side
{
    return Turn(a, b, point) >= 0 && Turn(b, c, point) >= 0 && Turn(c, a, point) >= 0;
}

// Finds the corners near a triangle.
class CornerGrid
{
public:
    CornerGrid(std::span<const PkGePoint2d> points, size_t corners)
        : m_columns(std::max(1, int(std::sqrt(double(corners))))), m_cells(size_t(m_columns) * m_columns)
    {
        const auto [left, right] = std::ranges::minmax(points, {}, &PkGePoint2d::x);
        const auto [low, high] = std::ranges::minmax(points, {}, &PkGePoint2d::y);
        m_origin = {left.x, low.y};
        m_width = (right.x - left.x) / m_columns;
        m_height = (high.y - low.y) / m_columns;
    }

    void Add(const PkGePoint2d& point, uint32_t corner)
    {
        m_cells[size_t(RowOf(point.y)) * m_columns + ColumnOf(point.x)].push_back(corner);
    }

    template <class Test> bool HasAny(const PkGePoint2d& a, const PkGePoint2d& b, const PkGePoint2d& c, Test test) const
    {
        const auto [left, right] = std::minmax({a.x, b.x, c.x});
        const auto [low, high] = std::minmax({a.y, b.y, c.y});
        for (int row = RowOf(low); row <= RowOf(high); ++row)
            for (int column = ColumnOf(left); column <= ColumnOf(right); ++column)
                if (std::ranges::any_of(m_cells[size_t(row) * m_columns + column], test))
                    return true;
        return false;
    }

private:
    int ColumnOf(double x) const { return std::clamp(int((x - m_origin.x) / m_width), 0, m_columns - 1); }
    int RowOf(double y) const { return std::clamp(int((y - m_origin.y) / m_height), 0, m_columns - 1); }

    int m_columns; // and as many rows
    std::vector<std::vector<uint32_t>> m_cells;
    PkGePoint2d m_origin;
    double m_width, m_height;
};

// Makes one ring of all outlines, by a bridge to each hole that is walked there and back, and cuts off one triangle
// after the other. As none of them is turned over, they cover the part, and nothing twice.
class EarCutter
{
public:
    // Where outlines cross there may be no triangle that could be cut off rightly; then it is the one that covers
    // least.
    EarCutter(std::span<const PkGePoint2d> points, std::span<const std::vector<uint32_t>> outlines, bool mayCross)
        : m_points(points), m_mayCross(mayCross)
    {
        std::vector<double> areas;
        for (const std::vector<uint32_t>& outline : outlines)
            areas.push_back(AreaOf(outline));
        const size_t outer =
            std::ranges::max_element(areas, {}, [](double area) { return std::abs(area); }) - areas.begin();
        m_any = AddRing(outlines[outer], areas[outer] < 0);
        std::vector<uint32_t> holes; // the leftmost corner of each
        for (size_t i = 0; i < outlines.size(); ++i)
            if (i != outer)
                holes.push_back(LeftmostOf(AddRing(outlines[i], areas[i] > 0)));
        std::ranges::sort(holes, {}, [this](uint32_t hole) { return std::pair(At(hole).x, At(hole).y); });
        for (const uint32_t hole : holes)
            m_isWhole = m_isWhole && Bridge(hole);
    }

    std::vector<OutlineTriangle> Cut()
    {
        if (!m_isWhole)
            return {};
        CornerGrid hollows(m_points, m_corners.size());
        for (uint32_t corner = 0; corner < m_corners.size(); ++corner)
            if (TurnAt(corner) <= 0)
                hollows.Add(At(corner), corner);

        std::vector<OutlineTriangle> triangles;
        size_t left = m_corners.size(), looked = 0;
        for (uint32_t corner = m_any; left > 2; ++looked) {
            const bool isStuck = looked > left;
            if (isStuck && !m_mayCross)
                return {};
            if (isStuck)
                corner = FindThinnest(corner);
            const auto [point, previous, next] = m_corners[corner];
            if (!isStuck && !IsEar(corner, hollows)) {
                corner = next;
                continue;
            }
            triangles.push_back({m_corners[previous].point, point, m_corners[next].point});
            m_corners[previous].next = next;
            m_corners[next].previous = previous;
            m_corners[corner].next = kGone;
            --left;
            looked = 0;
            corner = m_corners[next].next; // not the neighbour, which would make a fan of thin ones
        }
        return triangles;
    }

private:
    struct Corner
    {
        uint32_t point, previous, next;
    };
    static constexpr uint32_t kGone = UINT32_MAX;

    const PkGePoint2d& At(uint32_t corner) const { return m_points[m_corners[corner].point]; }
    const PkGePoint2d& Before(uint32_t corner) const { return At(m_corners[corner].previous); }
    const PkGePoint2d& After(uint32_t corner) const { return At(m_corners[corner].next); }
    double TurnAt(uint32_t corner) const { return Turn(Before(corner), At(corner), After(corner)); }

    double AreaOf(const std::vector<uint32_t>& outline) const
    {
        double area = 0;
        for (size_t i = 1; i + 1 < outline.size(); ++i)
            area += Turn(m_points[outline[0]], m_points[outline[i]], m_points[outline[i + 1]]);
        return area;
    }

    // The part is at the left of a ring.
    uint32_t AddRing(const std::vector<uint32_t>& outline, bool isReversed)
    {
        const auto first = uint32_t(m_corners.size()), count = uint32_t(outline.size());
        for (uint32_t i = 0; i < count; ++i)
            m_corners.push_back(
                {outline[isReversed ? count - 1 - i : i], first + (i + count - 1) % count, first + (i + 1) % count});
        return first;
    }

    uint32_t LeftmostOf(uint32_t ring) const
    {
        uint32_t leftmost = ring;
        for (uint32_t corner = m_corners[ring].next; corner != ring; corner = m_corners[corner].next)
            if (std::pair(At(corner).x, At(corner).y) < std::pair(At(leftmost).x, At(leftmost).y))
                leftmost = corner;
        return leftmost;
    }

    bool Bridge(uint32_t hole)
    {
        uint32_t corner = FindVisibleFrom(hole);
        if (corner == kGone && !m_mayCross)
            return false;
        if (corner == kGone)
            corner = FindNearest(hole);
        const auto cornerAgain = uint32_t(m_corners.size()), holeAgain = cornerAgain + 1;
        const uint32_t afterCorner = m_corners[corner].next, beforeHole = m_corners[hole].previous;
        m_corners.push_back({m_corners[corner].point, holeAgain, afterCorner});
        m_corners.push_back({m_corners[hole].point, beforeHole, cornerAgain});
        m_corners[corner].next = hole;
        m_corners[hole].previous = corner;
        m_corners[afterCorner].previous = cornerAgain;
        m_corners[beforeHole].next = holeAgain;
        return true;
    }

    uint32_t FindNearest(uint32_t hole) const
    {
        uint32_t nearest = m_any;
        for (uint32_t corner = m_corners[m_any].next; corner != m_any; corner = m_corners[corner].next)
            if (At(corner).distanceTo(At(hole)) < At(nearest).distanceTo(At(hole)))
                nearest = corner;
        return nearest;
    }

    // The side straight to the left of the hole has an end that is seen from there, unless other corners stand between:
    // then that of them which is lowest over the way to the left.
    uint32_t FindVisibleFrom(uint32_t hole) const
    {
        const PkGePoint2d& from = At(hole);
        uint32_t found = kGone;
        PkGePoint2d meeting{-std::numeric_limits<double>::infinity(), from.y};
        uint32_t corner = m_any;
        do {
            const PkGePoint2d &start = At(corner), &end = After(corner);
            if (start.y >= from.y && end.y <= from.y && start.y != end.y) {
                const double x = start.x + (from.y - start.y) * (end.x - start.x) / (end.y - start.y);
                if (x <= from.x && x > meeting.x) {
                    meeting.x = x;
                    found = start.x < end.x ? corner : m_corners[corner].next;
                }
            }
            corner = m_corners[corner].next;
        } while (corner != m_any);
        if (found == kGone)
            return kGone;

        const PkGePoint2d end = At(found);
        const bool isAbove = end.y > from.y;
        double lowest = std::numeric_limits<double>::infinity();
        corner = m_any;
        do {
            const PkGePoint2d& at = At(corner);
            if (at.x < from.x && at.x >= end.x &&
                (isAbove ? IsIn(at, meeting, from, end) : IsIn(at, from, meeting, end))) {
                const double slope = std::abs(at.y - from.y) / (from.x - at.x);
                if (slope <= lowest && Opens(corner, from) && (slope < lowest || at.x > At(found).x)) {
                    lowest = slope;
                    found = corner;
                }
            }
            corner = m_corners[corner].next;
        } while (corner != m_any);
        return found;
    }

    // Whether the way from the corner to the point begins within the part.
    bool Opens(uint32_t corner, const PkGePoint2d& point) const
    {
        const bool isLeftOfNext = Turn(At(corner), After(corner), point) >= 0,
                   isLeftOfLast = Turn(Before(corner), At(corner), point) >= 0;
        return TurnAt(corner) > 0 ? isLeftOfNext && isLeftOfLast : isLeftOfNext || isLeftOfLast;
    }

    uint32_t FindThinnest(uint32_t ring) const
    {
        uint32_t thinnest = ring;
        for (uint32_t corner = m_corners[ring].next; corner != ring; corner = m_corners[corner].next)
            if (std::abs(TurnAt(corner)) < std::abs(TurnAt(thinnest)))
                thinnest = corner;
        return thinnest;
    }

    // Nothing else of the ring may reach into the triangle. If anything does, a hollow corner does.
    bool IsEar(uint32_t corner, const CornerGrid& hollows) const
    {
        const PkGePoint2d &before = Before(corner), &at = At(corner), &after = After(corner);
        return Turn(before, at, after) > 0 && !hollows.HasAny(before, at, after, [&](uint32_t other) {
            if (m_corners[other].next == kGone)
                return false;
            const PkGePoint2d& point = At(other);
            return point != before && point != at && point != after && IsIn(point, before, at, after) &&
                   TurnAt(other) <= 0;
        });
    }

    std::span<const PkGePoint2d> m_points;
    const bool m_mayCross;
    std::vector<Corner> m_corners;
    uint32_t m_any = 0; // of the ring
    bool m_isWhole = true;
};

// Two triangles that share a side are divided the other way where that makes their angles larger.
class SideFlipper
{
public:
    SideFlipper(std::span<const PkGePoint2d> points, std::vector<OutlineTriangle>& triangles)
        : m_points(points), m_triangles(triangles), m_beside(3 * triangles.size(), kNone)
    {
        std::vector<std::pair<uint64_t, uint32_t>> sides; // by their ends; each comes once from either triangle
        for (uint32_t side = 0; side < m_beside.size(); ++side) {
            const auto [low, high] = std::minmax(StartOf(side), StartOf(NextOf(side)));
            sides.emplace_back(uint64_t(low) << 32 | high, side);
        }
        std::ranges::sort(sides);
        for (size_t i = 1; i < sides.size(); ++i)
            if (sides[i].first == sides[i - 1].first)
                Connect(sides[i].second, sides[i - 1].second);
    }

    void Run()
    {
        std::vector<uint32_t> waiting;
        for (uint32_t side = 0; side < m_beside.size(); ++side)
            waiting.push_back(side);
        size_t most = 100 * m_beside.size(); // it ends much earlier; rounding can't make it run for good
        for (; !waiting.empty() && most > 0; --most) {
            const uint32_t side = waiting.back(), other = m_beside[side];
            waiting.pop_back();
            if (other == kNone)
                continue;
            const uint32_t afterSide = NextOf(side), beforeSide = NextOf(afterSide);
            const uint32_t afterOther = NextOf(other), beforeOther = NextOf(afterOther);
            const uint32_t a = StartOf(side), b = StartOf(afterSide), c = StartOf(beforeSide), d = StartOf(beforeOther);
            if (!IsBetterAcross(m_points[a], m_points[b], m_points[c], m_points[d]))
                continue;
            // From a, b, c and b, a, d to d, b, c and c, a, d.
            StartOf(side) = d;
            StartOf(other) = c;
            const uint32_t besideSide = m_beside[beforeOther], besideOther = m_beside[beforeSide];
            Connect(beforeSide, beforeOther);
            Connect(side, besideSide);
            Connect(other, besideOther);
            waiting.insert(waiting.end(), {side, afterSide, other, afterOther});
        }
    }

private:
    static constexpr uint32_t kNone = UINT32_MAX;

    // The sides of a triangle follow one another, each from one of its corners.
    uint32_t& StartOf(uint32_t side) { return m_triangles[side / 3][side % 3]; }
    static uint32_t NextOf(uint32_t side) { return side % 3 == 2 ? side - 2 : side + 1; }

    void Connect(uint32_t side, uint32_t other)
    {
        m_beside[side] = other;
        if (other != kNone)
            m_beside[other] = side;
    }

    // The triangles are a, b, c and b, a, d: whether their angles at c and d are more than a half turn together.
    static bool IsBetterAcross(const PkGePoint2d& a, const PkGePoint2d& b, const PkGePoint2d& c, const PkGePoint2d& d)
    {
        constexpr double kClearly = 1e-9; // on a circle either way is as good
        const PkGeVector2d ca = a - c, cb = b - c, da = a - d, db = b - d;
        const double sine = Turn(c, a, b) * da.dotProduct(db) + Turn(d, b, a) * ca.dotProduct(cb);
        const double size = std::sqrt(ca.dotProduct(ca) * cb.dotProduct(cb) * da.dotProduct(da) * db.dotProduct(db));
        return sine < -kClearly * size && Turn(a, d, c) > 0 && Turn(d, b, c) > 0;
    }

    std::span<const PkGePoint2d> m_points;
    std::vector<OutlineTriangle>& m_triangles;
    std::vector<uint32_t> m_beside; // the same side of the other triangle
};

} // namespace

static std::vector<OutlineTriangle> Triangulate(std::span<const PkGePoint2d> points,
                                                std::span<const std::vector<uint32_t>> outlines, bool mayCross)
{
    if (outlines.empty() || std::ranges::any_of(outlines, [](const auto& outline) { return outline.size() < 3; }))
        return {};
    std::vector<OutlineTriangle> triangles = EarCutter(points, outlines, mayCross).Cut();
    vyx::EvenTriangles(points, triangles);
    return triangles;
}

std::vector<OutlineTriangle> vyx::TriangulateOutlines(std::span<const PkGePoint2d> points,
                                                      std::span<const std::vector<uint32_t>> outlines)
{
    return Triangulate(points, outlines, false);
}

std::vector<OutlineTriangle> vyx::TriangulateCrossedOutlines(std::span<const PkGePoint2d> points,
                                                             std::span<const std::vector<uint32_t>> outlines)
{
    return Triangulate(points, outlines, true);
}

void vyx::EvenTriangles(std::span<const PkGePoint2d> points, std::vector<OutlineTriangle>& triangles)
{
    SideFlipper(points, triangles).Run();
}
