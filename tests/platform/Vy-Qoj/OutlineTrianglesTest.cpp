// Parts of a plane are covered by triangles, each place once, whatever their outlines look like.
#include "Vy-Qoj/OutlineTriangles.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {
using Outline = std::vector<PkGePoint2d>;

// The corners lie on the circle, so the area is a little less than the circle's: 3.121 for radius
// 1 and 32 sides.
Outline Round(const PkGePoint2d& middle, double radius, int sides = 32, double start = 0)
{
    Outline outline;
    for (int i = 0; i < sides; ++i) {
        const double angle = start + 2 * std::numbers::pi * i / sides;
        outline.push_back({middle.x + radius * std::cos(angle), middle.y + radius * std::sin(angle)});
    }
    return outline;
}

// The border comes first, then a hole in the middle of each 2 by 2 cell, 0.25 away from the cell's
// sides.
std::vector<Outline> Plate(int columns, int rows)
{
    std::vector<Outline> outlines{{{0, 0}, {2.0 * columns, 0}, {2.0 * columns, 2.0 * rows}, {0, 2.0 * rows}}};
    for (int i = 0; i < columns * rows; ++i)
        outlines.push_back(Round({1.0 + 2 * (i % columns), 1.0 + 2 * (i / columns)}, 0.75));
    return outlines;
}

// Positive if a, b and c run counterclockwise, so a triangle that is turned over shows by its
// sign.
double Area(const PkGePoint2d& a, const PkGePoint2d& b, const PkGePoint2d& c)
{
    return ((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) / 2;
}

// Adds a fan of signed triangles from the first corner, where the negative ones take off what lies
// outside a notch. The direction of the outline is dropped at the end.
double Area(const Outline& outline)
{
    double area = 0;
    for (size_t i = 1; i + 1 < outline.size(); ++i)
        area += Area(outline[0], outline[i], outline[i + 1]);
    return std::abs(area);
}
} // namespace

TEST(OutlineTriangles, CoverEachPlaceOnce)
{
    const std::pair<const char*, std::vector<Outline>> cases[] = {
        {"a triangle, clockwise", {{{0, 0}, {0, 1}, {1, 0}}}},
        {"a point on a straight side", {{{0, 0}, {2, 0}, {4, 0}, {4, 1}, {0, 1}, {0, 0.5}}}},
        {"a comb", {{{0, 0}, {7, 0}, {7, 3}, {6, 3}, {6, 1}, {5, 1}, {5, 3}, {4, 3}, {4, 1}, {3, 1}, {3, 3}, {0, 3}}}},
        {"a hole first", {Round({2, 2}, 1), {{0, 0}, {0, 4}, {4, 4}, {4, 0}}}},
        {"holes level with corners",
         {{{0, 0}, {9, 0}, {9, 4}, {5, 4}, {5, 2}, {4, 2}, {4, 4}, {0, 4}},
          {{1, 2}, {2, 2}, {2, 3}, {1, 3}},
          {{6, 2}, {7, 2}, {7, 3}, {6, 3}},
          {{4, 0.5}, {5, 0.5}, {5, 1}, {4, 1}}}},
        {"a cut round corner", {{{1, 0}, {4, 0}, {4, 3}, {0, 3}, {0, 1}, {0.6, 0.8}, {0.8, 0.6}}}},
        {"a ring", {Round({0, 0}, 2), Round({0, 0}, 1.9)}},
        {"many holes", Plate(20, 20)},
    };
    for (const auto& [name, outlines] : cases) {
        SCOPED_TRACE(name);
        std::vector<PkGePoint2d> points;
        std::vector<std::vector<uint32_t>> numbers;
        double area = 0, largest = 0;
        for (const Outline& outline : outlines) {
            numbers.emplace_back();
            for (const PkGePoint2d& point : outline) {
                numbers.back().push_back(uint32_t(points.size()));
                points.push_back(point);
            }
            // The largest outline is the border, wherever it stands in the list. It is subtracted
            // with the rest and so added twice below: for the hole given first, -19.12 + 2 * 16 =
            // 12.88.
            largest = std::max(largest, Area(outline));
            area -= Area(outline);
        }
        const std::vector<vyx::OutlineTriangle> triangles = vyx::TriangulateOutlines(points, numbers);
        // With n points and h holes there are n + 2h - 2 triangles, and h is one less than the
        // outlines. The square with a round hole takes 36 + 4 - 4 = 36.
        EXPECT_EQ(triangles.size(), points.size() + 2 * outlines.size() - 4) << "so each point is a corner";
        double sum = 0;
        for (const auto& [a, b, c] : triangles) {
            // Without this, a triangle turned over could cancel an overlap in the sum.
            ASSERT_GT(Area(points[a], points[b], points[c]), 0);
            sum += Area(points[a], points[b], points[c]);
        }
        EXPECT_NEAR(sum, area + 2 * largest, 1e-9);
    }
}

TEST(OutlineTriangles, DontPretendWhereOutlinesCross)
{
    const std::vector<PkGePoint2d> points{{0, 0}, {2, 2}, {2, 0}, {0, 2.5}};
    // The sides 0-1 and 2-3 cross near (1.11, 1.11), and the answer is empty rather than partly
    // right.
    EXPECT_TRUE(vyx::TriangulateOutlines(points, std::vector<std::vector<uint32_t>>{{0, 1, 2, 3}}).empty());
    EXPECT_TRUE(vyx::TriangulateOutlines(points, std::vector<std::vector<uint32_t>>{{0, 1}}).empty());
    EXPECT_TRUE(vyx::TriangulateOutlines(points, {}).empty());
}

// Where a hole touches the edge, its chords cross those of the edge.
TEST(OutlineTriangles, LeaveAHoleOpenThatCrossesTheEdgeALittle)
{
    // The hole's corners are 0.196 apart in angle, so these starts shift them by up to three
    // quarters of a step against the edge.
    for (const double start : {0.0, 0.05, 0.1, 0.15}) {
        const Outline edge = Round({0, 0}, 2, 48), hole = Round({-1, 0}, 1, 32, start);
        std::vector<PkGePoint2d> points = edge;
        points.insert(points.end(), hole.begin(), hole.end());
        std::vector<std::vector<uint32_t>> outlines(2);
        for (uint32_t i = 0; i < points.size(); ++i)
            outlines[i >= edge.size()].push_back(i);
        double covered = 0;
        for (const auto& [a, b, c] : vyx::TriangulateCrossedOutlines(points, outlines))
            covered += std::abs(Area(points[a], points[b], points[c]));
        // Areas count without their sign here, so a place covered twice would show. About 9.41 is
        // wanted.
        EXPECT_NEAR(covered, Area(edge) - Area(hole), 0.05) << start;
    }
}
