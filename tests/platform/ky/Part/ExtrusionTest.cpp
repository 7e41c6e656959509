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
// One shape in two forms: drawn in the sketch, and as a test of single points that doesn't ask the
// modeller. Shapes with corners leave radius null.
struct DrawnShape
{
    std::string name;
    std::function<bool(double x, double y)> holds;
    TQuRef<KYxReal> radius{}; // of a circle
};

// Shapes in places that nobody chose. Those with corners may have lines that lead through them.
class Drawer
{
public:
    // The pen is kept by reference and must outlive the drawer. One generator serves all draws, so
    // an added call of Between changes what a seed draws after it.
    Drawer(const SketchPen& pen, uint32_t seed) : m_pen(pen), m_random(seed) {}

    double Between(double from, double to) { return std::uniform_real_distribution(from, to)(m_random); }

    DrawnShape Draw()
    {
        const double x = Between(0, 10), y = Between(0, 10), size = Between(0.5, 5);
        std::ostringstream name;
        name << " at " << x << " " << y << " size " << size;
        if (Between(0, 1) < 0.4) {
            const TQuRef<KYxPoint2> center = m_pen.At(x, y);
            const TQuRef<KYxArc2> circle = m_pen.sketch->NewCircle(center, size);
            // The predicate below keeps x and y as they are now, so the centre must not move when
            // the radius changes.
            EXPECT_TRUE(m_pen.sketch->NewConstraint(KYxConstraint2::Fixed, {center}).IsOk());
            TQuRef<KYxDimensionConstraint2> dimension;
            EXPECT_TRUE(m_pen.sketch->NewDimension(KYxConstraint2::Radius, {circle}, {}, &dimension).IsOk());
            // Captured as a handle, not as a number: after SetValue the same predicate answers for
            // the new radius.
            const TQuRef<KYxReal> radius = dimension->GetParameter();
            return {"circle" + name.str(),
                    [=](double px, double py) { return std::hypot(px - x, py - y) < radius->GetValue(); }, radius};
        }
        const int count = int(Between(3, 7));
        std::vector<PkGePoint2d> corners;
        for (int i = 0; i < count; ++i) {
            // A corner keeps to the middle eight tenths of its own sector, so the corners go round
            // in order and the outline doesn't cross itself. With four, neighbours are at most 1.8
            // * 90 = 162 degrees apart; with three it may be 216, but a triangle can't cross
            // itself.
            const double angle = 2 * std::numbers::pi * (i + Between(0.1, 0.9)) / count,
                         radius = size * Between(0.5, 1.4);
            corners.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
        }
        for (int i = 0; i < count; ++i) {
            const PkGePoint2d &from = corners[i], &to = corners[(i + 1) % count];
            m_pen.Line(from.x, from.y, to.x, to.y);
        }
        // Counts the edges that a ray towards larger x meets; an odd number means inside. Edges
        // with both ends on one side of py are skipped, which also rules out a division by zero at
        // level ones. The corners are copied because the predicate outlives this call.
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
        // Samples the way from corner 0 to corner 2. Near an inward corner it can leave the shape,
        // and a line there could enclose area that holds doesn't know of, so four places have to
        // be inside before one is drawn.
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
        // The dividing line isn't passed on to holds, as it must not change what is filled.
        return {std::to_string(count) + " corners" + name.str(), holds};
    }

private:
    const SketchPen& m_pen;
    std::mt19937 m_random;
};

// By shape, the points that lie in it.
constexpr int kPoints = 300;
// The grid runs from -8 to 18. Corners lie at most 1.4 * 5 = 7 from a centre between 0 and 10, and
// a circle that grows by half reaches 7.5, so even -7.5 to 17.5 fits. Larger shapes need a larger
// grid, or the area outside it goes uncounted.
constexpr double kLow = -8, kStep = 26.0 / kPoints;
std::vector<std::set<int>> FindPoints(const std::vector<DrawnShape>& shapes)
{
    std::vector<std::set<int>> held(shapes.size());
    for (int i = 0; i < kPoints * kPoints; ++i)
        for (size_t shape = 0; shape < shapes.size(); ++shape)
            if (shapes[shape].holds(kLow + (i / kPoints + 0.5) * kStep, kLow + (i % kPoints + 0.5) * kStep))
                held[shape].insert(i);
    return held;
}

// What lies in all that larger shapes hold is a hole there, and so on inwards.
std::vector<size_t> FindDepths(const std::vector<DrawnShape>& shapes)
{
    const std::vector<std::set<int>> held = FindPoints(shapes);
    std::vector<size_t> left(shapes.size()), depths(shapes.size());
    std::iota(left.begin(), left.end(), 0);
    // Largest first, so that whatever could surround a shape is in the union before it. Equal
    // counts keep the order of drawing, which makes the earlier of two equal shapes the outer one.
    std::ranges::stable_sort(left, std::greater(), [&](size_t shape) { return held[shape].size(); });
    // One round for each depth: a shape whose points are all in the union of this round's larger
    // ones waits for the next round, the others get this depth. Circles of radius 3, 2 and 1 round
    // one centre get 0, 1 and 2. Each shape needs at least one point, since an empty set is
    // included in any union and would wait forever.
    for (size_t depth = 0; !left.empty(); ++depth) {
        // std::exchange hands the old list to the loop and empties left, so the loop can refill it
        // without touching what it runs over.
        std::set<int> larger;
        for (const size_t shape : std::exchange(left, {}))
            if (std::ranges::includes(larger, held[shape])) {
                left.push_back(shape);
            } else {
                depths[shape] = depth;
                larger.insert(held[shape].begin(), held[shape].end());
            }
    }
    return depths;
}

// Fills the even depths and clears the odd ones, going inwards, so a boss in a hole is filled
// again after the hole was cleared. The depths are passed in rather than found here, so that
// shapes measured after a change of radius keep the role they were drawn in, even a hole that
// outgrew its surroundings.
double MeasureByPoints(const std::vector<DrawnShape>& shapes, const std::vector<size_t>& depths)
{
    const std::vector<std::set<int>> held = FindPoints(shapes);
    std::set<int> filled;
    for (size_t depth = 0; depth <= std::ranges::max(depths); ++depth)
        for (size_t shape = 0; shape < shapes.size(); ++shape)
            for (const int point : depths[shape] == depth ? held[shape] : std::set<int>())
                depth % 2 ? void(filled.erase(point)) : void(filled.insert(point));
    return double(filled.size()) * kStep * kStep;
}

// Faults in the body are failures of their own, so a broken solid is noticed even if its volume
// fits. Needs a part with at least one body.
double Measure(const TQuRef<KYxPart>& part)
{
    const VYxBODY body = part->GetBodies().back()->GetGeometry();
    for (const std::wstring& fault : vyx::find_faults(body))
        ADD_FAILURE() << std::string(fault.begin(), fault.end());
    return vyx::get_mass_properties(body).volume;
}

// The length of 1 cm makes the volume equal to the area of the outlines. After an error it returns
// 0 without looking for a body, as the part may have none.
double MeasureExtrusion(const TQuRef<KYxPart>& part, const TQuRef<KYxPlanarSketch>& sketch)
{
    const JAxResult error = KYxExtrusion::Create(part, {.sketch = sketch, .length = L"1 cm"});
    EXPECT_TRUE(error.IsOk());
    if (error.IsError())
        return 0;
    return Measure(part);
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
        const std::vector<size_t> depths = FindDepths(shapes);
        const double expected = MeasureByPoints(shapes, depths);
        EXPECT_NEAR(MeasureExtrusion(part, pen.sketch), expected, 0.02 * expected + 0.05);

        // Wherever they grow, they stay what they were.
        for (const DrawnShape& shape : shapes)
            if (shape.radius) {
                EXPECT_TRUE(shape.radius->SetValue(shape.radius->GetValue() * drawer.Between(0.5, 1.5)).IsOk());
            }
        const double changed = MeasureByPoints(shapes, depths);
        if (changed < 0.1)
            continue; // nothing is left
        EXPECT_TRUE(part->Update().IsOk());
        EXPECT_NEAR(Measure(part), changed, 0.02 * changed + 0.05);
    }
}

TEST(ExtrusionTest, OutlinesAreWhatTheyWereDrawnAsWhateverTheyTouch)
{
    struct Case
    {
        const char* what;
        std::vector<std::vector<PkGePoint2d>> outlines; // one point and a radius are a circle
        double area;
        double radius = 0, areaWithThat = 0; // of the last circle, later
    };
    const double disc = std::numbers::pi;
    const auto box = [](double x, double y, double toX, double toY) {
        return std::vector<PkGePoint2d>{{x, y}, {toX, y}, {toX, toY}, {x, toY}};
    };
    // The radius is stored as x of a second point. Two points can't enclose an area, so the loop
    // below tells circles by their number of points.
    const auto circle = [](double x, double y, double radius) { return std::vector<PkGePoint2d>{{x, y}, {radius, 0}}; };
    // In the boss case the ring between 0.5 and 1.8 is missing: 32 - (3.24 - 0.25) * pi. When the
    // hole shrinks to 0.4, it is still cut before the boss is added, and the plate is full again.
    // In the window case the bars have 6 + 9 with 1 in common, less a window of 1: 13.
    const Case cases[] = {
        {"a link whose bores are as wide as its bar",
         {circle(0, 0, 1), circle(6, 0, 1), box(0, -0.5, 6, 0.5), circle(0, 0, 0.5), circle(6, 0, 0.5)},
         8.79917,
         0.4,
         8.79917 + disc * 0.09},
        {"a hole grows over the edge", {box(0, 0, 6, 4), circle(1, 2, 0.8)}, 24 - disc * 0.64, 1.1, 20.2604},
        {"a hole becomes smaller than the boss in it",
         {box(0, 0, 8, 4), circle(2, 2, 0.5), circle(2, 2, 1.8)},
         32 - disc * 2.99,
         0.4,
         32},
        {"a disc beside the plate grows into it",
         {box(0, 0, 4, 4), circle(6, 2, 1)},
         16 + disc,
         2.5,
         16 + disc * 6.25 - 2.5 * 2.5 * std::acos(0.8) + 2 * 1.5},
        {"the side of a window lies on a hidden line", {box(0, 0, 6, 1), box(2, 0.5, 4, 5), box(2.5, 1, 3.5, 2)}, 13},
        {"its corner lies there", {box(0, 0, 6, 1), box(2, 0.5, 4, 5), {{3, 1}, {3.5, 1.5}, {3, 2}, {2.5, 1.5}}}, 13.5},
        {"a frame whose corners coincide", {box(0, 0, 6, 1), box(0, 3, 6, 4), box(0, 0, 1, 4), box(5, 0, 6, 4)}, 16},
        {"a notch touches the edge from inside", {box(0, 0, 4, 3), box(1, 0, 2, 1)}, 11},
        {"a hole touches the edge", {box(0, 0, 4, 3), circle(1, 1.5, 1)}, 12 - disc, 0.9, 12 - disc * 0.81},
        {"holes touch each other and cut the plate in two",
         {box(0, 0, 4, 2), circle(1, 1, 1), {{2, 1}, {3, 0}, {4, 1}, {3, 2}}},
         6 - disc},
    };
    for (const auto& [what, outlines, area, radius, areaWithThat] : cases) {
        SCOPED_TRACE(what);
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        const SketchPen pen(part);
        TQuRef<KYxReal> last;
        for (const std::vector<PkGePoint2d>& outline : outlines) {
            if (outline.size() > 2) {
                for (size_t i = 0; i < outline.size(); ++i) {
                    const PkGePoint2d &from = outline[i], &to = outline[(i + 1) % outline.size()];
                    pen.Line(from.x, from.y, to.x, to.y);
                }
                continue;
            }
            const TQuRef<KYxPoint2> center = pen.At(outline[0].x, outline[0].y);
            const TQuRef<KYxArc2> round = pen.sketch->NewCircle(center, outline[1].x);
            TQuRef<KYxDimensionConstraint2> dimension;
            EXPECT_TRUE(pen.sketch->NewConstraint(KYxConstraint2::Fixed, {center}).IsOk());
            EXPECT_TRUE(pen.sketch->NewDimension(KYxConstraint2::Radius, {round}, {}, &dimension).IsOk());
            last = dimension->GetParameter();
        }
        EXPECT_NEAR(MeasureExtrusion(part, pen.sketch), area, 1e-4);
        if (radius == 0)
            continue;
        const double before = last->GetValue();
        // The way back is tried as well: after the first value the old radius must give the first
        // area again.
        for (const auto& [value, wanted] : {std::pair(radius, areaWithThat), std::pair(before, area)}) {
            EXPECT_TRUE(last->SetValue(value).IsOk() && part->Update().IsOk());
            EXPECT_NEAR(Measure(part), wanted, 1e-4);
        }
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
        // Counts the two ends and the sides: a plate with a hole has 2 + 4 + 1 = 7. A line that
        // left a seam or split the solid would raise the number while the volume stayed the same.
        size_t faces;
    };
    const double disc = std::numbers::pi;
    // The lines of the loose plate run 1 beyond its corners, so they cross there instead of
    // meeting at their ends.
    const std::vector<std::array<double, 4>> plate{{0, 0, 8, 0}, {8, 0, 8, 4}, {8, 4, 0, 4}, {0, 4, 0, 0}},
        loosePlate{{-1, 0, 9, 0}, {8, -1, 8, 5}, {9, 4, -1, 4}, {0, 5, 0, -1}};
    const auto with = [](std::vector<std::array<double, 4>> lines, const std::vector<std::array<double, 4>>& more) {
        lines.insert(lines.end(), more.begin(), more.end());
        return lines;
    };
    // A circle over the edge adds its outer half, 32 + pi / 2, and splits the right side: 2 + 3 +
    // 2 + 1 = 8 faces. The hubs' centres span a triangle of 6 * 4 / 2 = 12; its angles add up to
    // half a turn, so half a disc lies within it and 2.5 discs are added.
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
        {"a slot between two holes", with(plate, {{2, 1, 6, 1}, {2, 3, 6, 3}}), {{2, 2, 1}, {6, 2, 1}}, 24 - disc, 10},
        {"three hubs with a line between each two",
         {{1, 0, 5, 0}, {0.6, 0.8, 2.4, 3.2}, {5.4, 0.8, 3.6, 3.2}},
         {{0, 0, 1}, {6, 0, 1}, {3, 4, 1}},
         12 + 2.5 * disc,
         8},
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
    // The disc touches the plate at the single point (3, 2). A square of 1 covers the disc wholly:
    // 12 + 1 = 13, or 12 + 2 = 14 at double length. The square of 0.5 covers a quarter of the disc
    // and takes that away.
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
        // Held from before the operation, so the last check shows that the target itself has the
        // new geometry.
        const TQuRef<KYxBody> body = part->GetBodies().front();
        EXPECT_TRUE(KYxExtrusion::Create(
                        part, {.sketch = tool.sketch, .length = length, .operation = operation, .target = body})
                        .IsOk());
        EXPECT_NEAR(vyx::get_mass_properties(body->GetGeometry()).volume, volume, 1e-6);
    }
}
} // namespace
