// What is extruded from outlines, as points tell that lie in them.
#include "ky/Part/Extrusion.h"
#include "SketchPen.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Body.h"

#include <gtest/gtest.h>

#include <functional>
#include <numbers>
#include <numeric>
#include <random>

namespace {
struct DrawnShape
{
    std::string name;
    std::function<bool(double x, double y)> holds;
    std::function<PkGePoint2d(double part)> border; // from 0 to 1
};

// Shapes in places that nobody chose. Those with corners may have lines that lead through them.
class Drawer
{
public:
    Drawer(const SketchPen& pen, uint32_t seed) : m_pen(pen), m_random(seed) {}

    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(m_random); }

    DrawnShape Draw()
    {
        const double x = Between(0, 10), y = Between(0, 10), size = Between(0.5, 5);
        std::ostringstream name;
        name << " at " << x << " " << y << " size " << size;
        if (Between(0, 1) < 0.4) {
            m_pen.sketch->NewCircle(m_pen.At(x, y), size);
            return {"circle" + name.str(), [=](double px, double py) { return std::hypot(px - x, py - y) < size; },
                    [=](double part) {
                        const double angle = 2 * std::numbers::pi * part;
                        return PkGePoint2d{x + size * std::cos(angle), y + size * std::sin(angle)};
                    }};
        }
        const int count = int(Between(3, 7));
        std::vector<PkGePoint2d> corners;
        for (int i = 0; i < count; ++i) {
            const double angle = 2 * std::numbers::pi * (i + Between(0.1, 0.9)) / count,
                         radius = size * Between(0.5, 1.4);
            corners.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
        for (int i = 0; i < count; ++i) {
            const PkGePoint2d &from = corners[i], &to = corners[(i + 1) % count];
            m_pen.Line(from.x, from.y, to.x, to.y);
        }
        const auto holds = [corners](double px, double py) {
            bool isInside = false;
            for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++)
                if ((corners[i].y > py) != (corners[j].y > py) && px < corners[i].x + (corners[j].x - corners[i].x) *
                                                                                          (py - corners[i].y) /
                                                                                          (corners[j].y - corners[i].y))
                    isInside = !isInside;
            return isInside;
        };
        const PkGeVector2d way = corners[2] - corners[0];
        const auto isInside = [&](double part) {
            const PkGePoint2d place = corners[0] + way * part;
            return holds(place.x, place.y);
        };
        if (Between(0, 1) < 0.4 && isInside(0.02) && isInside(0.3) && isInside(0.7) && isInside(0.98)) {
            // A line leads from corner to corner, and goes on a little.
            const PkGePoint2d from = corners[0] + way * -Between(0, 0.1), to = corners[2] + way * Between(0, 0.1);
            m_pen.Line(from.x, from.y, to.x, to.y);
            name << " divided";
        }
        return {std::to_string(count) + " corners" + name.str(), holds, [corners](double part) {
                    const double place = part * double(corners.size());
                    const size_t corner = std::min(size_t(place), corners.size() - 1);
                    return corners[corner] +
                           (corners[(corner + 1) % corners.size()] - corners[corner]) * (place - double(corner));
                }};
    }

private:
    const SketchPen& m_pen;
    std::mt19937 m_random;
};

bool Cross(const DrawnShape& shape, const DrawnShape& other)
{
    constexpr int kPoints = 5000;
    int inside = 0;
    for (int i = 0; i < kPoints; ++i) {
        const PkGePoint2d place = shape.border(double(i) / kPoints);
        inside += other.holds(place.x, place.y);
    }
    return inside > 0 && inside < kPoints;
}

// Shapes that overlap are one; what lies in all that larger ones hold is a hole there, and so on inwards.
double MeasureByPoints(const std::vector<DrawnShape>& shapes)
{
    constexpr int kPoints = 300;
    constexpr double kLow = -8, kHigh = 18, kStep = (kHigh - kLow) / kPoints;
    std::vector<std::set<int>> held(shapes.size());
    for (int i = 0; i < kPoints * kPoints; ++i)
        for (size_t shape = 0; shape < shapes.size(); ++shape)
            if (shapes[shape].holds(kLow + (i / kPoints + 0.5) * kStep, kLow + (i % kPoints + 0.5) * kStep))
                held[shape].insert(i);

    std::vector<size_t> left(shapes.size()), depth(shapes.size()), group(shapes.size());
    std::iota(left.begin(), left.end(), 0);
    std::iota(group.begin(), group.end(), 0);
    std::ranges::stable_sort(left, std::greater(), [&](size_t shape) { return held[shape].size(); });
    for (size_t level = 0; !left.empty(); ++level) {
        std::set<int> larger;
        for (const size_t shape : std::exchange(left, {}))
            if (std::ranges::includes(larger, held[shape])) {
                left.push_back(shape);
            } else {
                depth[shape] = level;
                larger.insert(held[shape].begin(), held[shape].end());
            }
    }
    for (size_t a = 0; a < shapes.size(); ++a)
        for (size_t b = 0; b < a; ++b)
            if (depth[a] == depth[b] && (Cross(shapes[a], shapes[b]) || Cross(shapes[b], shapes[a])))
                std::ranges::replace(group, size_t(group[a]), size_t(group[b]));
    std::map<int, std::set<size_t>> around; // groups, by point
    for (size_t shape = 0; shape < shapes.size(); ++shape)
        for (const int point : held[shape])
            around[point].insert(group[shape]);
    const auto isFilled = [](const auto& point) { return point.second.size() % 2 == 1; };
    return double(std::ranges::count_if(around, isFilled)) * kStep * kStep;
}

double MeasureExtrusion(const TQuRef<KYxPart>& part, const TQuRef<KYxPlanarSketch>& sketch)
{
    const JAxResult error = KYxExtrusion::Create(part, {.sketch = sketch, .length = L"1 cm"});
    EXPECT_TRUE(error.IsOk());
    if (error.IsError())
        return 0;
    const VYxBODY body = part->GetBodies().back()->GetGeometry();
    for (const std::wstring& fault : vyx::find_faults(body))
        ADD_FAILURE() << std::string(fault.begin(), fault.end());
    return vyx::get_mass_properties(body).volume;
}

TEST(ExtrusionTest, FillsWhatPointsInTheOutlinesTell)
{
    for (uint32_t seed = 1; seed <= 60; ++seed) {
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        const SketchPen pen(part, seed % 3);
        Drawer drawer(pen, seed);
        std::vector<DrawnShape> shapes;
        std::string names;
        for (int count = int(drawer.Between(2, 7)); count > 0; --count) {
            shapes.push_back(drawer.Draw());
            names += shapes.back().name + "\n";
        }
        SCOPED_TRACE("seed " + std::to_string(seed) + "\n" + names);
        const double expected = MeasureByPoints(shapes);
        EXPECT_NEAR(MeasureExtrusion(part, pen.sketch), expected, 0.02 * expected + 0.05);
    }
}

TEST(ExtrusionTest, LinesThatLeadThroughShapesOnlyDivideThem)
{
    struct Case
    {
        const char* what;
        std::vector<std::array<double, 4>> lines;
        std::vector<std::array<double, 3>> circles;
        double area;
        size_t faces;
    };
    const double disc = std::numbers::pi;
    const std::vector<std::array<double, 4>> plate{{0, 0, 8, 0}, {8, 0, 8, 4}, {8, 4, 0, 4}, {0, 4, 0, 0}},
        loosePlate{{-1, 0, 9, 0}, {8, -1, 8, 5}, {9, 4, -1, 4}, {0, 5, 0, -1}};
    const auto with = [](std::vector<std::array<double, 4>> lines, const std::vector<std::array<double, 4>>& more) {
        lines.insert(lines.end(), more.begin(), more.end());
        return lines;
    };
    const Case cases[] = {
        {"a hole on a centre line", with(plate, {{0, 2, 8, 2}}), {{3, 2, 1}}, 32 - disc, 7},
        {"the line is longer than the plate", with(plate, {{-1, 2, 9, 2}}), {{3, 2, 1}}, 32 - disc, 7},
        {"two lines", with(plate, {{0, 2, 8, 2}, {3, -1, 3, 5}}), {{3, 2, 1}}, 32 - disc, 7},
        {"a line ends in the hole", with(plate, {{-1, 2, 3, 2}}), {{3, 2, 1}}, 32 - disc, 7},
        {"the hole reaches over the edge", plate, {{8, 2, 1}}, 32 + disc / 2, 8},
        {"two holes that overlap",
         plate,
         {{3, 2, 1}, {3.5, 2, 1}},
         32 - 2 * disc + 2 * std::acos(0.25) - 0.25 * std::sqrt(3.75),
         8},
        {"a hole that was drawn twice", plate, {{3, 2, 1}, {3, 2, 1}}, 32 - disc, 7},
        {"a bar that touches its round end from inside",
         {{0, 0, 2, 0}, {2, 4, 0, 4}, {0, 4, 0, 0}},
         {{2, 2, 2}},
         8 + 2 * disc,
         6},
        {"a plate whose corner touches a circle", plate, {{9, 4, 1}}, 32 + disc, 9},
        {"a bar that stands in a wedge",
         {{2, 0.16, 2.5, -1.84},
          {2.5, -1.84, 5, -2.34},
          {5, -2.34, 2, 0.16},
          {2.55, -1.4, 3.16, -1.4},
          {3.16, -1.4, 3.16, 2.6},
          {3.16, 2.6, 2.55, 2.6},
          {2.55, 2.6, 2.55, -1.4}},
         {},
         4.29803,
         9},
        {"the corners aren't cut", loosePlate, {{3, 2, 1}}, 32 - disc, 7},
        {"a handle that begins within the plate",
         with(plate, {{2, 3, 2, 6}, {2, 6, 6, 6}, {6, 6, 6, 3}}),
         {{4, 5, 0.5}},
         40 - disc / 4,
         11},
        {"a hole in two halves",
         with(plate, {{1, 1, 3, 1}, {3, 1, 3, 3}, {3, 3, 1, 3}, {1, 3, 1, 1}, {1, 2, 3, 2}}),
         {},
         28,
         10},
        {"a frame of bars, with a line across",
         {{0, 0, 8, 0},
          {8, 0, 8, 1},
          {8, 1, 0, 1},
          {0, 1, 0, 0},
          {0, 5, 8, 5},
          {8, 5, 8, 6},
          {8, 6, 0, 6},
          {0, 6, 0, 5},
          {1, -1, 2, -1},
          {2, -1, 2, 7},
          {2, 7, 1, 7},
          {1, 7, 1, -1},
          {6, -1, 7, -1},
          {7, -1, 7, 7},
          {7, 7, 6, 7},
          {6, 7, 6, -1},
          {0.5, 3, 7.5, 3}},
         {},
         28,
         34},
    };
    for (const auto& [what, lines, circles, area, faces] : cases) {
        SCOPED_TRACE(what);
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        const SketchPen pen(part);
        for (const auto& [x, y, toX, toY] : lines)
            pen.Line(x, y, toX, toY);
        for (const auto& [x, y, radius] : circles)
            pen.sketch->NewCircle(pen.sketch->NewPoint({x, y}), radius);
        EXPECT_NEAR(MeasureExtrusion(part, pen.sketch), area, 1e-3);
        EXPECT_EQ(vyx::get_all_faces(part->GetBodies().back()->GetGeometry()).size(), faces);
    }
}

TEST(ExtrusionTest, SolidsThatTouchGoOnBeingCombined)
{
    struct Case
    {
        double corner, size;
        const wchar_t* length;
        KYxExtrusion::EOperation operation;
        double volume;
    };
    using enum KYxExtrusion::EOperation;
    const double disc = std::numbers::pi / 4, both = 12 + disc;
    const Case cases[] = {
        {3, 1, L"1 cm", Join, 13}, {3, 1, L"2 cm", Join, 14}, {3, 0.5, L"-1 cm", Cut, both - disc / 4}};
    for (const auto& [corner, size, length, operation, volume] : cases) {
        SCOPED_TRACE(volume);
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        const auto drawSquare = [](const SketchPen& pen, double x, double y, double toX, double toY) {
            pen.Line(x, y, toX, y);
            pen.Line(toX, y, toX, toY);
            pen.Line(toX, toY, x, toY);
            pen.Line(x, toY, x, y);
        };
        const SketchPen plate(part);
        drawSquare(plate, 0, 0, 3, 4);
        plate.sketch->NewCircle(plate.sketch->NewPoint({3.5, 2}), 0.5); // beside it
        EXPECT_NEAR(MeasureExtrusion(part, plate.sketch), both, 1e-6);

        const SketchPen tool(part);
        drawSquare(tool, corner, 1.5, corner + size, 1.5 + size);
        const TQuRef<KYxBody> body = part->GetBodies().front();
        EXPECT_TRUE(KYxExtrusion::Create(
                        part, {.sketch = tool.sketch, .length = length, .operation = operation, .target = body})
                        .IsOk());
        EXPECT_NEAR(vyx::get_mass_properties(body->GetGeometry()).volume, volume, 1e-6);
    }
}
} // namespace
