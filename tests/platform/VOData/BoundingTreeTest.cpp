/*
 * Checks the geometry behind picking: a tree of boxes, a line with a tolerance, and a frustum
 * bounded by planes. The tree's query takes an object whose Test sorts a box into none, partial or
 * whole. Slab is such an object, and the pick line and the frustum offer the same kind of Test.
 * The tree is compared with a plain map after random changes, while line and frustum are checked
 * with numbers that can be followed by hand.
 */
#include "VOData/PickVolume.h"

#include <random>

namespace {
// Boxes with x between two numbers.
struct Slab
{
    // Touching counts as overlap. For a slab from 10 to 30, a box from 12 to 14 is whole, one from
    // 30 to 32 is partial and one from 31 to 33 is none.
    VOxOverlap Test(const VOxSearchBox& box) const
    {
        if (box.IsEmpty() || box.max[0] < from || box.min[0] > to)
            return VOxOverlap::None;
        return box.min[0] >= from && box.max[0] <= to ? VOxOverlap::Whole : VOxOverlap::Partial;
    }

    double from, to;
};
} // namespace

TEST(BoundingTree, FindsTheSameBoxesAsALookAtEach)
{
    VOxBoundingTree tree;
    std::map<int, BBox> boxes;
    // The fixed seed repeats the same steps in each run, so a failure at step i can be reproduced.
    std::minstd_rand random(1);
    const auto coordinate = [&] { return random() % 1000 / 10.0; };
    const auto makeBox = [&] {
        const PkGePoint3d low{coordinate(), coordinate(), coordinate()};
        // About one box in ten is empty. Such a box has a number in the tree like the others but
        // must never be found. The rest are less than 5 wide in x.
        return random() % 10 ? BBox(low, low + PkGeVector3d{coordinate() / 20, 1, 2}) : BBox();
    };
    for (int i = 0; i < 4000; ++i) {
        // Phases of 500 steps take turns: first three of four steps insert, then one of four. The
        // remaining steps are split between updates and removals, so the tree is tried while it
        // grows and while it shrinks.
        const bool grows = i / 500 % 2 == 0;
        if (boxes.empty() || random() % 4 < (grows ? 3 : 1)) {
            const BBox box = makeBox();
            // Fails if the tree gives out a number that a living box still has.
            ASSERT_TRUE(boxes.emplace(tree.Insert(box), box).second);
        } else {
            auto entry = std::next(boxes.begin(), random() % boxes.size());
            if (random() % 2) {
                entry->second = makeBox();
                // An updated box keeps its number, also when it becomes empty or stops being so.
                tree.Update(entry->first, entry->second);
            } else {
                tree.Remove(entry->first);
                boxes.erase(entry);
            }
        }
        if (i % 7)
            continue;

        // The first number may exceed the second, as with 90 and 25. That does no harm, because
        // the tree and the plain loop ask the same Test.
        const Slab slab{coordinate(), coordinate() + 20};
        std::map<int, bool> found, expected;
        // The emplace fails if a box is reported twice.
        tree.Query(slab, [&](int number, bool isWhole) { EXPECT_TRUE(found.emplace(number, isWhole).second); });
        // Gathered afresh from the living boxes, so the tree's bounds also have to shrink when an
        // outer box leaves.
        BBox bounds;
        for (const auto& [number, box] : boxes) {
            bounds.Extend(box);
            if (const VOxOverlap overlap = slab.Test(VOxSearchBox(box)); overlap != VOxOverlap::None)
                expected.emplace(number, overlap == VOxOverlap::Whole);
        }
        ASSERT_EQ(found, expected) << i;
        ASSERT_EQ(tree.GetBounds(), bounds) << i;
    }
}

TEST(PickLine, MeetsWhatLiesWithinItsTolerance)
{
    // Along the z axis, with half a unit for each of 2 pixels of tolerance.
    const VOxPickLine line({0, 0, 100}, {0, 0, -100}, VOxPixelLength(0.5), 2);
    PkGePoint3d point;
    EXPECT_TRUE(line.FindNear({0.9, -5, 3}, {0.9, 5, 3}, point));
    // The point lies on the segment that was met, not on the pick line.
    EXPECT_EQ(point, (PkGePoint3d{0.9, 0, 3}));
    EXPECT_FALSE(line.FindNear({1.1, -5, 3}, {1.1, 5, 3}, point));
    EXPECT_TRUE(line.FindNear({0.5, 0, 3}, {0.5, 0, 9}, point)); // parallel to it
    EXPECT_FALSE(line.FindNear({0, 2, 3}, {0, 5, 3}, point));    // ends before the line
    // The line begins at z = 100, and 3 units behind its start is more than the tolerance of 1.
    EXPECT_FALSE(line.FindNear({-1, 0, 103}, {1, 0, 103}, point));

    // The result is the distance from the line's start, 100 - 4 = 96, and -1 stands for a miss.
    EXPECT_EQ(line.Intersect({-1, -1, 4}, {2, -1, 4}, {-1, 2, 4}), 96);
    EXPECT_EQ(line.Intersect({0.1, -1, 4}, {2, -1, 4}, {0.1, 2, 4}), -1); // near isn't enough for a surface
    EXPECT_EQ(line.Intersect({0, -1, 4}, {0, 1, 4}, {0, 0, 6}), -1);      // seen edge-on

    EXPECT_EQ(line.Test(VOxSearchBox({{0.9, 0, 0}, {2, 1, 1}})), VOxOverlap::Partial);
    EXPECT_EQ(line.Test(VOxSearchBox({{1.1, 0, 0}, {2, 1, 1}})), VOxOverlap::None);
}

TEST(PickLine, ToleranceGrowsWithTheDistanceFromTheEye)
{
    const PkGePoint3d eye{0, 0, 10};
    const VOxPickLine line(eye, {0, 0, -100}, VOxPixelLength(eye, -PkGeVector3d::kZAxis, 0.01), 3);
    // Three pixels of 0.01 per unit of depth make 0.3 at a depth of 10. Depth counts along the
    // view direction: the straight distance to this point is about 12.2 and would give 0.37.
    EXPECT_NEAR(line.GetTolerance({5, 5, 0}), 0.3, 1e-12);
    EXPECT_EQ(line.Test(VOxSearchBox({{0.5, 0, 0}, {1, 1, 1}})), VOxOverlap::None);
    // This box reaches down to a depth of 30, where the tolerance is 0.9 and bridges the gap of
    // 0.5. The box before it ends at a depth of 10, where 0.3 is too little.
    EXPECT_EQ(line.Test(VOxSearchBox({{0.5, 0, -20}, {1, 1, 1}})), VOxOverlap::Partial);

    // Inside something that is placed and enlarged, everything looks the same.
    const PkGeMatrix3d matrix = PkGeMatrix3d().setToTranslation({1, 2, 3}) *
                                PkGeMatrix3d().setToRotation(1, {1, 1, 0}) * PkGeMatrix3d().setToScaling(4);
    const VOxPickLine inside = line.Inside(matrix);
    const PkGePoint3d point{0.5, -1, 2};
    // The matrix enlarges by 4, so lengths inside are a quarter of those outside. Moving and
    // turning don't change them.
    EXPECT_NEAR(inside.GetTolerance(point) * 4, line.GetTolerance(matrix * point), 1e-12);
    EXPECT_NEAR(inside.DistanceTo(point) * 4, line.DistanceTo(matrix * point), 1e-12);
}

TEST(Frustum, TouchesWhatReachesIntoIt)
{
    // The column above the square from 0 to 1.
    const VOxFrustumContext column({{{1, 0, 0}, 0}, {{-1, 0, 0}, -1}, {{0, 1, 0}, 0}, {{0, -1, 0}, -1}});
    PkGePoint3d point;
    const auto touches = [&](const PkGePoint3d& a, const PkGePoint3d& b, const PkGePoint3d& c) {
        const bool result = column.Touches(a, b, c, point);
        // Besides the answer, the reported point has to lie in the column.
        return result && column.Contains(point);
    };
    EXPECT_TRUE(touches({0.5, 0.5, 0}, {5, 5, 0}, {5, 6, 0}));  // a corner inside
    EXPECT_TRUE(touches({-9, -9, 0}, {9, -9, 0}, {0, 20, 0}));  // all around it
    EXPECT_TRUE(touches({-1, 0.5, 0}, {2, 0.5, 0}, {2, 9, 0})); // only a side crosses it
    // This triangle lies wholly above y = 1 and the next one wholly beyond x = 1, so a single
    // plane rules out each of them.
    EXPECT_FALSE(touches({-1, 1.5, 0}, {1.5, 3, 0}, {1.5, 4, 0}));
    EXPECT_FALSE(touches({1.5, -1, 0}, {3, 1.5, 0}, {3, 3, 0}));

    EXPECT_TRUE(column.Touches({-1, 0.5, 7}, {2, 0.5, 7}, point));
    // The point is where the segment enters, at x = 0.
    EXPECT_EQ(point, (PkGePoint3d{0, 0.5, 7}));
    // No single plane rules this one out: one end fails x >= 0, the other y <= 1. Where the
    // segment reaches x = 0, y is already 1.5.
    EXPECT_FALSE(column.Touches({-0.5, 1, 0}, {0.5, 2, 0}, point));

    EXPECT_EQ(column.Test(VOxSearchBox({{0.1, 0.1, 0}, {0.9, 0.9, 9}})), VOxOverlap::Whole);
    EXPECT_EQ(column.Test(VOxSearchBox({{0.1, 0.1, 0}, {1.9, 0.9, 9}})), VOxOverlap::Partial);
    EXPECT_EQ(column.Test(VOxSearchBox({{1.1, 0.1, 0}, {1.9, 0.9, 9}})), VOxOverlap::None);
    EXPECT_EQ(column.Test(VOxSearchBox(BBox())), VOxOverlap::None);
}
