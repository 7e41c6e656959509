// What dimensions do to the shape of a sketch: geometry stays on its side, and outlines aren't turned over.
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Geometry3.h"
#include "tqu/TxnMgr.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

namespace {

using Type = KYxConstraint2Type;
using Geometries = std::vector<TQuRef<KYxGeometry2>>;

// The tests share one sketch and one list of points. They draw, bind and measure geometry, then
// set values and compare `points` with places noted earlier or worked out by hand. Whatever is to
// be compared must therefore be in `points`, in the same order as the expected places.
class Sides : public testing::Test
{
protected:
    // lines[i] runs from corner i to the next, and the last line leads back to corner 0: of four
    // corners, lines[3] joins points[3] and points[0]. The corners are appended to `points`, but
    // the lines count from its beginning, so a second outline needs points.clear() first.
    std::vector<TQuRef<KYxLine2>> Draw(const std::vector<PkGePoint2d>& corners)
    {
        for (const PkGePoint2d& corner : corners)
            points.push_back(sketch->NewPoint(corner));
        std::vector<TQuRef<KYxLine2>> lines;
        for (size_t i = 0; i < corners.size(); ++i)
            lines.push_back(sketch->NewLine(points[i], points[(i + 1) % corners.size()]));
        return lines;
    }
    // ASSERT_TRUE leaves just this helper: after a refused constraint the test is marked as failed
    // but goes on.
    void Constrain(Type::Constraint2Type type, const Geometries& geometries)
    {
        ASSERT_TRUE(sketch->NewConstraint(type, geometries).IsOk()) << type;
    }
    // No value is passed, so the dimension starts with the size as drawn, and tests read its
    // equation to return to that size later. A dimension that others already settle would become a
    // reference and fail here.
    TQuRef<KYxReal> Measure(Type::Constraint2Type type, const Geometries& geometries)
    {
        TQuRef<KYxDimensionConstraint2> dimension;
        EXPECT_TRUE(sketch->NewDimension(type, geometries, {}, &dimension).IsOk()) << type;
        EXPECT_FALSE(dimension->IsReference()) << type;
        return dimension->GetParameter();
    }
    // As a change request does it: what is refused changes nothing.
    bool Set(const TQuRef<KYxReal>& parameter, const std::wstring& text)
    {
        uint32_t id = 0;
        EXPECT_TRUE(TQuTxnMgr::StartTxn(&database, L"edit", id).IsOk());
        // The update runs once the equation is accepted, and both must succeed for a commit.
        // Otherwise the abort takes back the equation too, so the next Set starts from the last
        // accepted state.
        const bool isDone = parameter->SetEquation(text).IsOk() && part->Update().IsOk();
        EXPECT_TRUE((isDone ? TQuTxnMgr::CommitTxn(id) : TQuTxnMgr::AbortTxns(id)).IsOk());
        return isDone;
    }
    std::vector<PkGePoint2d> GetPlaces() const
    {
        std::vector<PkGePoint2d> places;
        for (const auto& point : points)
            places.push_back(point->GetPosition());
        return places;
    }
    // Compares by index as many points as `before` has, so it may hold fewer places than `points`
    // but not more. Tests also pass wanted places instead of earlier ones; the result is then the
    // largest error.
    double GetLargestMove(const std::vector<PkGePoint2d>& before) const
    {
        double largest = 0;
        for (size_t i = 0; i < before.size(); ++i)
            largest = std::max(largest, before[i].distanceTo(points[i]->GetPosition()));
        return largest;
    }

    // Members are initialised in this order: the part needs the database, and the sketch needs the
    // part.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxPlanarSketch> sketch = [this] {
        TQuRef<KYxPlanarSketch> created;
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &created).IsOk());
        return created;
    }();
    std::vector<TQuRef<KYxPoint2>> points;
};

// A triangle below a level line, whose lowest corner is measured in all ways. Where it comes to lie on the line nothing
// but the dimension knows where it was.
TEST_F(Sides, WhatCameToNothingReturnsToItsSide)
{
    const auto lines = Draw({{0, 0}, {4, 0}, {3, -2}});
    const auto free = sketch->NewPoint({1, -3});
    // In the list, the free point is watched by GetPlaces and GetLargestMove along with the three
    // corners.
    points.push_back(free);
    Constrain(Type::Fixed, {lines[0]});
    // lines[0] runs to the right and lines[2] back to the left, so for the angle between these two
    // lines flat means 180 deg, not 0.
    const struct
    {
        Type::Constraint2Type type;
        Geometries geometries;
        const wchar_t* flat;
    } cases[] = {
        {Type::Angle, {lines[0], lines[2]}, L"180 deg"},
        {Type::AngleOfPoints, {points[1], points[0], points[2]}, L"0 deg"},
        {Type::AngleOfPoints, {points[0], points[2], points[1]}, L"180 deg"},
        {Type::VerticalDistance, {points[0], points[2]}, L"0 cm"},
        {Type::HorizontalDistance, {points[1], free}, L"0 cm"},
        {Type::Distance, {free, lines[0]}, L"0 cm"},
        {Type::Distance, {free, points[0]}, L"0 cm"},
    };
    for (const auto& [type, geometries, flat] : cases) {
        const std::vector<PkGePoint2d> before = GetPlaces();
        const TQuRef<KYxReal> parameter = Measure(type, geometries);
        const std::wstring text = parameter->GetEquation();
        EXPECT_TRUE(Set(parameter, flat)) << type;
        EXPECT_TRUE(Set(parameter, text)) << type;
        // Corner 2 starts 2 below the line and the free point 3 below it, so mirrored at the line
        // they would have moved by 4 and 6.
        EXPECT_LT(GetLargestMove(before), 2) << type; // the other side is farther
        // Two steps, because each Set commits a transaction of its own. Undoing has to bring back
        // the very same places, hence the comparison with 0 instead of a tolerance.
        ASSERT_TRUE(TQuTxnMgr::UndoTxn(kLastDoneTxn, &database).IsOk());
        ASSERT_TRUE(TQuTxnMgr::UndoTxn(kLastDoneTxn, &database).IsOk());
        EXPECT_EQ(GetLargestMove(before), 0) << type;
        // The dimension just made is the newest constraint and so the last in the list. It has to
        // go before the next case measures the same geometry in another way.
        ASSERT_TRUE(sketch->Delete(sketch->GetConstraints().back()).IsOk());
    }
}

// A plate with a notch between two walls.
TEST_F(Sides, AWallMayBecomeAStepButNoOutlineLiesOverItself)
{
    const auto lines = Draw({{0, 0}, {6, 0}, {6, 3}, {4, 3}, {4, 1}, {2, 1}, {2, 3}, {0, 3}});
    Constrain(Type::Fixed, {points[0]});
    for (const int level : {0, 2, 4, 6})
        Constrain(Type::Horizontal, {lines[level]});
    for (const int upright : {1, 5, 7})
        Constrain(Type::Vertical, {lines[upright]});
    // The right wall of the notch has no Vertical of its own; it stays upright through the outer
    // side lines[1].
    Constrain(Type::Parallel, {lines[3], lines[1]});
    for (const int i : {0, 2, 7})
        Measure(Type::Distance, {lines[i]});
    Measure(Type::Distance, {lines[0], lines[4]});
    const auto height = Measure(Type::Distance, {lines[1]}), thickness = Measure(Type::Distance, {lines[6]});
    const std::vector<PkGePoint2d> before = GetPlaces();
    // The right wall now ends at 0.5 while the floor of the notch stays at 1, so lines[3], which
    // ran down from 3 to 1, runs up from 0.5 to 1. That reversal is allowed, as the outline still
    // doesn't cross itself.
    EXPECT_TRUE(Set(height, L"0.5 cm")) << "lower than the bottom of the notch";
    EXPECT_NEAR(points[3]->GetPosition().y, 0.5, 1e-9);
    EXPECT_NEAR(points[4]->GetPosition().y, 1, 1e-9);
    EXPECT_TRUE(Set(height, L"3 cm"));
    EXPECT_LT(GetLargestMove(before), 1e-9);
    EXPECT_TRUE(Set(thickness, L"3 cm"));
    // The plate is 6 wide and its right wall 2, so that wall begins at 4. A thickness of 3 leaves
    // a notch 1 wide, but 5 would put the inner side of the left wall beyond 4. Set rolls the
    // refused value back, so the next change starts from 3 cm.
    EXPECT_FALSE(Set(thickness, L"5 cm")) << "the walls would lie over each other";
    EXPECT_TRUE(Set(thickness, L"2 cm"));
    EXPECT_LT(GetLargestMove(before), 1e-9);
}

// Nothing but these values binds them. What is straight, level or square stays so, walls keep their thickness, and old
// values bring the old shape back.
TEST_F(Sides, SectionsStayStraightWithAnyValues)
{
    using Lines = std::vector<size_t>;
    // Where the upper left corner of the last section ends up, 4 high on a side that rises at 75
    // degrees: about 1.07. Its case says 105 deg because lines[3] runs down to the left, so its
    // direction makes 180 - 75 with that of lines[0].
    const double slope = 4 / std::tan(75 * std::numbers::pi / 180);
    const struct
    {
        const char* section;
        std::vector<PkGePoint2d> drawn;
        // Indexes of the measured lines, with the value to set: one line stands for its length,
        // two for the angle between them.
        std::vector<std::pair<Lines, const wchar_t*>> values;
        // The corners once the last value is set. In the tilted plate the first side grows from 5
        // to 10 along (0.8, 0.6) and ends at (8, 6); the second grows from 2.5 to 2.6 along (-0.6,
        // 0.8), which adds (-1.56, 2.08).
        std::vector<PkGePoint2d> wanted;
    } cases[] = {
        {"plate",
         {{0, 0}, {6, 0}, {6, 4}, {0, 4}},
         {{{0}, L"20 cm"}, {{1}, L"4.6 cm"}},
         {{0, 0}, {20, 0}, {20, 4.6}, {0, 4.6}}},
        {"tilted plate",
         {{0, 0}, {4, 3}, {2.5, 5}, {-1.5, 2}},
         {{{0}, L"10 cm"}, {{1}, L"2.6 cm"}},
         {{0, 0}, {8, 6}, {6.44, 8.08}, {-1.56, 2.08}}},
        {"angle",
         {{0, 0}, {12, 0}, {12, 1}, {1, 1}, {1, 7}, {0, 7}},
         {{{0}, L"15 cm"}, {{5}, L"7.1 cm"}},
         {{0, 0}, {15, 0}, {15, 1}, {1, 1}, {1, 7.1}, {0, 7.1}}},
        {"channel",
         {{0, 0}, {6, 0}, {6, 8}, {5, 8}, {5, 1}, {1, 1}, {1, 8}, {0, 8}},
         {{{1}, L"6 cm"}, {{7}, L"3 cm"}, {{0}, L"4 cm"}},
         {{0, 0}, {4, 0}, {4, 6}, {3, 6}, {3, 1}, {1, 1}, {1, 3}, {0, 3}}},
        {"flange on a web",
         {{3.5, 0}, {4.5, 0}, {4.5, 5}, {8, 5}, {8, 5.5}, {0, 5.5}, {0, 5}, {3.5, 5}},
         {{{3}, L"0.8 cm"}},
         {{3.5, 0}, {4.5, 0}, {4.5, 5}, {8, 5}, {8, 5.8}, {0, 5.8}, {0, 5}, {3.5, 5}}},
        {"slanted web by eye",
         {{0, 0}, {6, 0}, {8.8, 8}, {14, 8}, {14, 8.6}, {8.3, 8.6}, {5.6, 0.6}, {0, 0.6}},
         {{{0}, L"4.5 cm"}},
         {{0, 0}, {4.5, 0}, {7.3, 8}, {12.5, 8}, {12.5, 8.6}, {6.8, 8.6}, {4.1, 0.6}, {0, 0.6}}},
        {"cross",
         {{3, 0}, {4, 0}, {4, 3}, {7, 3}, {7, 4}, {4, 4}, {4, 7}, {3, 7}, {3, 4}, {0, 4}, {0, 3}, {3, 3}},
         {{{0}, L"2 cm"}, {{8}, L"1 cm"}},
         {{1, 0}, {3, 0}, {3, 3}, {6, 3}, {6, 4}, {3, 4}, {3, 7}, {1, 7}, {1, 4}, {0, 4}, {0, 3}, {1, 3}}},
        {"half a flange nearly as long as all of it",
         {{0, 0}, {8, 0}, {8, 1}, {4.5, 1}, {4.5, 5}, {8, 5}, {8, 6}, {0, 6}, {0, 5}, {3.5, 5}, {3.5, 1}, {0, 1}},
         {{{10}, L"3.5 cm"}, {{0}, L"3.6 cm"}},
         {{0, 0},
          {3.6, 0},
          {3.6, 1},
          {3.565, 1},
          {3.565, 5},
          {3.6, 5},
          {3.6, 6},
          {0, 6},
          {0, 5},
          {3.5, 5},
          {3.5, 1},
          {0, 1}}},
        {"wider above",
         {{0, 0}, {8, 0}, {7, 4}, {1, 4}},
         {{{0}, L"8 cm"}, {{2}, L"9 cm"}},
         {{0, 0}, {8, 0}, {8.5, 4}, {-0.5, 4}}},
        {"steep",
         {{0, 0}, {10, 0}, {9, 6}, {1, 6}},
         {{{0}, L"10 cm"}, {{2}, L"9 cm"}},
         {{0, 0}, {10, 0}, {9.5, 6}, {0.5, 6}}},
        {"chamfer",
         {{0, 0}, {8, 0}, {8, 3}, {7, 4}, {0, 4}},
         {{{0}, L"10 cm"}, {{4}, L"3 cm"}},
         {{0, 0}, {10, 0}, {10, 2}, {9, 3}, {0, 3}}},
        {"slanted end",
         {{0, 0}, {10, 0}, {10, 4}, {2, 4}},
         {{{0}, L"10 cm"}, {{1}, L"4 cm"}, {{0, 3}, L"105 deg"}},
         {{0, 0}, {10, 0}, {10, 4}, {slope, 4}}},
    };
    for (const auto& [section, drawn, values, wanted] : cases) {
        points.clear();
        const std::vector<TQuRef<KYxLine2>> lines = Draw(drawn);
        std::vector<TQuRef<KYxReal>> parameters;
        std::vector<std::wstring> before;
        // The dimensions are made before the first value changes, so `before` holds sizes as drawn
        // and not those of a half-changed section.
        for (const auto& [measured, value] : values) {
            Geometries geometries;
            for (const size_t i : measured)
                geometries.push_back(lines[i]);
            parameters.push_back(Measure(measured.size() > 1 ? Type::Angle : Type::Distance, geometries));
            before.push_back(parameters.back()->GetEquation());
        }
        // Values are set one at a time, so the shapes in between must be possible too.
        for (size_t i = 0; i < values.size(); ++i)
            EXPECT_TRUE(Set(parameters[i], values[i].second)) << section;
        EXPECT_LT(GetLargestMove(wanted), 1e-6) << section;
        // The old values return in the same order, not in reverse, so the way back leads through
        // other shapes: the plate goes from 20 x 4.6 over 6 x 4.6 to 6 x 4.
        for (size_t i = 0; i < values.size(); ++i)
            EXPECT_TRUE(Set(parameters[i], before[i])) << section;
        EXPECT_LT(GetLargestMove(drawn), 1e-6) << section;
        ASSERT_TRUE(sketch->Delete(std::vector<TQuRef<KYxNode>>(lines.begin(), lines.end())).IsOk());
    }
}

// A plate that was drawn a little askew is as large as before when its sides are level, each by another constraint.
TEST_F(Sides, WhatIsLevelledTurnsAndKeepsItsSize)
{
    const auto lines = Draw({{0, 0}, {5, 0.02}, {5.3, 4}, {0, 4.1}});
    Constrain(Type::Fixed, {points[0]});
    Constrain(Type::Horizontal, {lines[0]});
    Constrain(Type::Vertical, {lines[1]});
    Constrain(Type::Horizontal, {points[2], points[3]});
    Constrain(Type::Vertical, {points[3], points[0]});
    // Corner 2 was drawn 0.3 to the right of its place here, and no dimension holds the sizes, so
    // the bound is loose and just rules out a larger change.
    EXPECT_LT(GetLargestMove({{0, 0}, {5, 0}, {5, 4}, {0, 4}}), 0.35);

    // The second plate has to start at index 0 for Draw and GetLargestMove. The first one stays in
    // the sketch, and `lines` still refers to it.
    points.clear();
    const auto others = Draw({{0, 0}, {14, 0}, {14.4, 8.5}, {0, 8.5}});
    for (const int i : {0, 3})
        Measure(Type::Distance, {others[i]});
    Constrain(Type::Vertical, {others[1]});
    // Corner 2 alone has to move, from 14.4 to 14. Nothing in this plate is fixed, so the tight
    // bound also shows that it doesn't drift as a whole.
    EXPECT_LT(GetLargestMove({{0, 0}, {14, 0}, {14, 8.5}, {0, 8.5}}), 1e-8) << "the others stay as they are";

    // lines[2] is the upper side of the first plate, whose end points are already bound to be
    // level.
    EXPECT_TRUE(sketch->NewConstraint(Type::Vertical, {lines[2]}).IsError()) << "it runs straight across";
}

// A line is still tangent when it has vanished and comes out reversed, back along the arc.
TEST_F(Sides, ACornerIsRoundedNoFurtherThanItsSides)
{
    // The last place is the centre of the arc, which runs from (4, 2) to (3, 3) around (3, 2) with
    // a radius of 1.
    for (const PkGePoint2d& place : std::vector<PkGePoint2d>{{0, 0}, {4, 0}, {4, 2}, {3, 3}, {0, 3}, {3, 2}})
        points.push_back(sketch->NewPoint(place));
    const auto lower = sketch->NewLine(points[0], points[1]), right = sketch->NewLine(points[1], points[2]);
    const auto arc = sketch->NewArc(points[5], points[2], points[3]);
    const auto upper = sketch->NewLine(points[3], points[4]), left = sketch->NewLine(points[4], points[0]);
    Constrain(Type::Fixed, {lower});
    Constrain(Type::Vertical, {right});
    Constrain(Type::Horizontal, {upper});
    Constrain(Type::Vertical, {left});
    for (const auto& line : {right, upper})
        Constrain(Type::Tangent, {line, arc});
    Measure(Type::Distance, {left});
    const TQuRef<KYxReal> radius = Measure(Type::Radius, {arc});
    const std::vector<PkGePoint2d> before = GetPlaces();
    // The plate is 3 high, so a radius of 2.9 leaves 0.1 of the right side. With 3.5 that side
    // would have to run 0.5 down past its fixed lower end; tangency alone would permit this, so
    // the refusal has to come from its direction.
    EXPECT_TRUE(Set(radius, L"2.9 cm"));
    EXPECT_FALSE(Set(radius, L"3.5 cm"));
    EXPECT_TRUE(Set(radius, L"1 cm"));
    EXPECT_LT(GetLargestMove(before), 1e-9);
}

// Its lengths would also fit on the other side, and so would every way there that leaps.
TEST_F(Sides, ALinkageStaysInItsPlaceOverAllValues)
{
    const auto lines = Draw({{0, 0}, {5, 0}, {4, 3}, {1, 2}});
    Constrain(Type::Fixed, {points[0]});
    Constrain(Type::Horizontal, {lines[0]});
    for (const auto& line : lines)
        Measure(Type::Distance, {line});
    // lines[3] runs from corner 3 back to the origin, so its angle to the base is 180 deg less the
    // slope of that side: 150 deg lays it 30 deg above the base, 75 deg leans it back to 105.
    const TQuRef<KYxReal> angle = Measure(Type::Angle, {lines[0], lines[3]});
    const std::wstring text = angle->GetEquation();
    const std::vector<PkGePoint2d> before = GetPlaces();
    // The values jump to and fro without a return to the drawn angle. At 75 deg corner 3 is about
    // 5.98 from corner 1, close to the 6.32 that the two sides between them can span, where the
    // linkage could easily fold over.
    for (const int degrees : {150, 80, 125, 170, 75}) {
        EXPECT_TRUE(Set(angle, std::to_wstring(degrees) + L" deg")) << degrees;
        EXPECT_GT(points[3]->GetPosition().y, 0) << degrees;
        const PkGeVector2d a = points[2]->GetPosition() - points[1]->GetPosition(),
                           b = points[3]->GetPosition() - points[2]->GetPosition();
        // The cross product of the two sides that meet at corner 2 is positive while the outline
        // turns left there. As drawn it is (-1) * (-1) - 3 * (-3) = 10; a change of sign would
        // mean that the corner has folded through.
        EXPECT_GT(a.x * b.y - a.y * b.x, 0) << degrees;
    }
    EXPECT_TRUE(Set(angle, text));
    EXPECT_LT(GetLargestMove(before), 1e-9);
}

// The opposite side of a rectangle has its length too.
TEST_F(Sides, WhatRepeatsOtherDimensionsFollowsThem)
{
    const auto lines = Draw({{0, 0}, {4, 0}, {4, 3}, {0, 3}});
    for (const int i : {0, 2})
        Constrain(Type::Horizontal, {lines[i]});
    for (const int i : {1, 3})
        Constrain(Type::Vertical, {lines[i]});
    const TQuRef<KYxReal> length = Measure(Type::Distance, {lines[0]});
    TQuRef<KYxDimensionConstraint2> repeated;
    // Measure won't do here, since it expects a driving dimension. No reference is asked for: the
    // sketch makes it one because the level and upright sides already give lines[2] the length of
    // lines[0].
    ASSERT_TRUE(sketch->NewDimension(Type::Distance, {lines[2]}, {}, &repeated).IsOk());
    EXPECT_TRUE(repeated->IsReference());
    EXPECT_TRUE(Set(length, L"5 cm"));
    EXPECT_NEAR(repeated->GetParameter()->GetValue(), 5, 1e-9);
}

// A plate with a chamfer that no value holds. Where a hand tries a point that can't move, the shape as drawn is still
// known.
TEST_F(Sides, ATriedPointLeavesTheShapeAsDrawn)
{
    const auto lines = Draw({{0, 0}, {5, 0}, {5, 2}, {7.5, 2}, {7.5, 5}, {2.5, 5}, {2.5, 3}, {0.25, 3}, {0, 2.75}});
    Constrain(Type::Fixed, {points[0]});
    for (const size_t i : {0, 2, 4, 6})
        Constrain(Type::Horizontal, {lines[i]});
    for (const size_t i : {1, 3, 5, 8})
        Constrain(Type::Vertical, {lines[i]});
    std::vector<TQuRef<KYxReal>> lengths;
    // lengths[6] is the left side, lines[8], and not lines[6]. The edge beside the chamfer and the
    // chamfer itself, lines[6] and lines[7], get no value.
    for (const size_t i : {0, 1, 2, 3, 4, 5, 8})
        lengths.push_back(Measure(Type::Distance, {lines[i]}));
    const std::vector<PkGePoint2d> drawn = GetPlaces();
    ASSERT_TRUE(Set(lengths[6], L"4.4 cm"));
    ASSERT_TRUE(Set(lengths[2], L"4 cm"));
    // The edge beside the chamfer now lies at 2 + 3 - 2.4 = 2.6 while the left side reaches up to
    // 4.4. Seen from the left side, the chamfer rose by 0.25 as drawn and now falls by 1.8.
    ASSERT_TRUE(Set(lengths[5], L"2.4 cm"));
    const std::vector<PkGePoint2d> changed = GetPlaces();
    // The fixed corner and the lengths settle this point at (9, 2). The drag still reports
    // success, but nothing may move.
    ASSERT_TRUE(sketch->Drag(points[3], {9.3, 1.4}).IsOk());
    EXPECT_LT(GetLargestMove(changed), 1e-6);
    // The values return in another order than they were changed in. None of them holds the width
    // of the chamfer, so its 0.25 comes back only if the drawn shape is still known after the
    // drag.
    ASSERT_TRUE(Set(lengths[5], L"2 cm"));
    ASSERT_TRUE(Set(lengths[6], L"2.75 cm"));
    ASSERT_TRUE(Set(lengths[2], L"2.5 cm"));
    EXPECT_LT(GetLargestMove(drawn), 1e-6);
}

// The side plate of a chain: around each hole an arc, with a hollow one between them on either side.
TEST_F(Sides, ArcsThatGoOnInEachOtherTakeAllRadii)
{
    // Circles that touch from outside have their centres as far apart as the sum of their radii,
    // here 1.2 + 2 = 3.2. Pythagoras then gives the height of the hollow arcs' centres, and the
    // arcs meet at 1.2 / 3.2 = 0.375 of the way from a hole to such a centre.
    const double between = 2.54, high = std::sqrt(3.2 * 3.2 - between * between / 4), part = 1.2 / 3.2;
    const double x = between / 2 * part, y = high * part;
    for (const PkGePoint2d& place : std::vector<PkGePoint2d>{{0, 0},
                                                             {between, 0},
                                                             {between / 2, high},
                                                             {between / 2, -high},
                                                             {x, y},
                                                             {x, -y},
                                                             {between - x, -y},
                                                             {between - x, y}})
        points.push_back(sketch->NewPoint(place));
    // Listed in their order around the plate, so that neighbours share an end and the loop below
    // can make each arc tangent to the next, the last to the first.
    const std::vector<TQuRef<KYxArc2>> arcs = {
        sketch->NewArc(points[0], points[4], points[5]), sketch->NewArc(points[3], points[6], points[5]),
        sketch->NewArc(points[1], points[6], points[7]), sketch->NewArc(points[2], points[4], points[7])};
    for (size_t i = 0; i < arcs.size(); ++i)
        Constrain(Type::Tangent, {arcs[i], arcs[(i + 1) % arcs.size()]});
    Constrain(Type::Fixed, {points[0]});
    Constrain(Type::Horizontal, {points[0], points[1]});
    Constrain(Type::Equal, {arcs[0], arcs[2]});
    Constrain(Type::Equal, {arcs[1], arcs[3]});
    Measure(Type::Distance, {points[0], points[1]});
    Measure(Type::Radius, {arcs[1]});
    const TQuRef<KYxReal> radius = Measure(Type::Radius, {arcs[0]});
    const std::vector<PkGePoint2d> before = GetPlaces();
    for (const double value : {1.25, 1.28, 2.0, 0.4}) {
        EXPECT_TRUE(Set(radius, std::to_wstring(value) + L" cm")) << value;
        // The construction from above with the hollow radius kept at 2: a value of 2 gives a
        // length of 4 and a joint halfway, at about (0.635, 1.897).
        const double length = value + 2, joint = value / length;
        const PkGePoint2d place{between / 2 * joint, std::sqrt(length * length - between * between / 4) * joint};
        EXPECT_LT(points[4]->GetPosition().distanceTo(place), 1e-6) << value;
    }
    EXPECT_TRUE(Set(radius, L"1.2 cm"));
    EXPECT_LT(GetLargestMove(before), 1e-6);
}

// A belt around two wheels: its lower line ends on the circles, and the ends of the upper one coincide with points
// there.
TEST_F(Sides, LinesStayTangentWhereTheyEndOnCircles)
{
    // An outer tangent touches both circles in the same direction from their centres. The cosine
    // of that direction is the difference of the radii over the distance, as drawn 0.9 / 7, about
    // 0.129. `side` is -1 below and 1 above; a distance under 0.9 would make the root invalid.
    const auto placeOn = [](double x, double radius, double distance, double side) {
        const double cosine = (1.8 - 0.9) / distance;
        return PkGePoint2d{x + radius * cosine, side * radius * std::sqrt(1 - cosine * cosine)};
    };
    const TQuRef<KYxPoint2> center = sketch->NewPoint({0, 0}), other = sketch->NewPoint({7, 0});
    const std::vector<TQuRef<KYxArc2>> wheels = {sketch->NewCircle(center, 1.8), sketch->NewCircle(other, 0.9)};
    Constrain(Type::Fixed, {center});
    Constrain(Type::Horizontal, {center, other});
    for (const double side : {-1, 1}) {
        const TQuRef<KYxPoint2> start = sketch->NewPoint(placeOn(0, 1.8, 7, side)),
                                end = sketch->NewPoint(placeOn(7, 0.9, 7, side));
        const TQuRef<KYxLine2> line = sketch->NewLine(start, end);
        for (const auto& [point, wheel] : {std::pair(start, wheels[0]), std::pair(end, wheels[1])}) {
            TQuRef<KYxPoint2> bound = point;
            // The upper line meets the wheel indirectly: another point is put on the circle and
            // tied to the end of the line.
            if (side > 0) {
                bound = sketch->NewPoint(point->GetPosition());
                Constrain(Type::PointOnPoint, {bound, point});
            }
            Constrain(Type::PointOnCurve, {bound, wheel});
            Constrain(Type::Tangent, {line, wheel});
            // The order is start and end of the lower line, then of the upper one. The check below
            // relies on it: an even index means the first wheel, and an index under 2 the lower
            // side.
            points.push_back(point);
        }
    }
    const TQuRef<KYxReal> distance = Measure(Type::Distance, {center, other});
    for (const auto& wheel : wheels)
        Measure(Type::Radius, {wheel});
    for (const double value : {8.5, 30.0, 3.0, 7.0}) {
        EXPECT_TRUE(Set(distance, std::to_wstring(value) + L" cm")) << value;
        for (size_t i = 0; i < points.size(); ++i) {
            const bool isFirst = i % 2 == 0;
            const PkGePoint2d place = placeOn(isFirst ? 0 : value, isFirst ? 1.8 : 0.9, value, i < 2 ? -1 : 1);
            EXPECT_LT(points[i]->GetPosition().distanceTo(place), 1e-6) << value << ' ' << i;
        }
    }
}

// For whoever asks why a line has moved.
TEST_F(Sides, TellWhichRulesGaveWay)
{
    const auto lines = Draw({{0, 0}, {4, 0}, {4, 3}, {0, 3}});
    const TQuRef<KYxReal> width = Measure(Type::Distance, {lines[0]});
    // Switched on around this one change and off again, so that the changes of other tests don't
    // write to stderr.
    setenv("SketchTellsWhy", "1", true);
    testing::internal::CaptureStderr();
    EXPECT_TRUE(Set(width, L"6 cm"));
    unsetenv("SketchTellsWhy");
    // The width goes from 4 to 6, hence the 2. The pattern leaves open the line in the source and
    // the order in which the points are named.
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::ContainsRegex("SketchWishes.cpp:[0-9]+ is off by 2 at Point[34] Point[34]\n"));
}

// Two slots, the second of which is held by its distance and little else.
TEST_F(Sides, WhatIsMovedFarKeepsItsShape)
{
    std::vector<TQuRef<KYxLine2>> lines;
    std::vector<TQuRef<KYxArc2>> arcs;
    for (const double x : {1.5, 4.3}) {
        const size_t first = points.size();
        for (const PkGePoint2d& place : std::vector<PkGePoint2d>{
                 {x, 1.5}, {x, 3.5}, {x + 0.4, 1.5}, {x + 0.4, 3.5}, {x - 0.4, 3.5}, {x - 0.4, 1.5}})
            points.push_back(sketch->NewPoint(place));
        // Within a slot, 0 and 1 are the lower and upper centre, 2 and 3 the right side going up,
        // 4 and 5 the left side going down. `first` is 0 for one slot and 6 for the other.
        const auto point = [&](size_t i) { return points[first + i]; };
        lines.push_back(sketch->NewLine(point(2), point(3)));
        arcs.push_back(sketch->NewArc(point(1), point(3), point(4)));
        lines.push_back(sketch->NewLine(point(4), point(5)));
        arcs.push_back(sketch->NewArc(point(0), point(5), point(2)));
    }
    Constrain(Type::Fixed, {points[0]});
    Constrain(Type::Vertical, {lines[2]});
    // lines[2], lines[3] and arcs[3] are the right side, the left side and the lower arc of the
    // second slot. Its upper arc, arcs[2], gets no tangency and has to keep its shape without one.
    Constrain(Type::Tangent, {lines[2], arcs[3]});
    Constrain(Type::Tangent, {lines[3], arcs[3]});
    const TQuRef<KYxReal> distance = Measure(Type::Distance, {points[0], points[6]});
    const std::vector<PkGePoint2d> before = GetPlaces();
    for (const int value : {4, 30, 1}) {
        EXPECT_TRUE(Set(distance, std::to_wstring(value) + L" cm")) << value;
        for (size_t i = 0; i < points.size(); ++i) {
            const size_t center = i < 6 ? 0 : 6;
            // Expected is the slot's own lower centre plus the offset as drawn. Where the slot
            // goes as a whole stays open, since a distance between two points gives no direction.
            const PkGePoint2d place = points[center]->GetPosition() + (before[i] - before[center]);
            EXPECT_LT(points[i]->GetPosition().distanceTo(place), 1e-6) << value << ' ' << i;
        }
    }
}

} // namespace
