// What the curves of sketches form: regions, chains and paths.
#include "ky/Sketch/ProfileUtil.h"
#include "SketchPen.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/RigidSetInstance2.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <gtest/gtest.h>

#include <numbers>
#include <sstream>

namespace {
constexpr double kPi = std::numbers::pi;

class ProfileTest : public testing::Test
{
protected:
    // The number of curves, the length and the area of each loop, in the order of their lengths.
    std::string Describe(bool closed = true)
    {
        std::vector<KYxLoopPtr> loops;
        EXPECT_TRUE((closed ? KYxProfileUtil::GetLoopsInSketch(sketch, loops)
                            : KYxProfileUtil::GetOpenLoopsInSketch(sketch, loops))
                        .IsOk());
        std::vector<std::tuple<double, size_t, double>> found;
        for (const KYxLoopPtr& loop : loops) {
            double area = 0;
            for (const KYxCurve2Traversal& traversal : loop->GetTraversals())
                traversal.Walk([&](const PkGePoint3d& place, const PkGeVector3d& step) {
                    area += (place.x * step.y - place.y * step.x) / 2;
                });
            found.emplace_back(loop->GetLength(), loop->GetTraversals().size(), loop->IsClosed() ? area : 0);
        }
        std::ranges::sort(found);
        std::ostringstream text;
        for (const auto& [length, count, area] : found)
            text << count << ":" << length << "/" << area << " ";
        return text.str();
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    const SketchPen pen{part};
    const TQuRef<KYxPlanarSketch>& sketch = pen.sketch;
};

TEST_F(ProfileTest, FindsTheRegionsBetweenCurves)
{
    pen.Rectangle(0, 0, 6, 4);
    EXPECT_EQ(Describe(), "4:20/24 ");
    pen.Line(2, 0, 2, 4); // its ends only lie on the sides
    EXPECT_EQ(Describe(), "4:12/8 4:16/16 ");
    pen.Line(2, 2, 1, 2); // leads nowhere
    EXPECT_EQ(Describe(), "5:12/8 5:16/16 ");
    sketch->NewCircle(pen.At(4, 2), 1); // stands apart
    EXPECT_EQ(Describe(), "1:6.28319/3.14159 5:12/8 5:16/16 ");
    pen.Line(5, 2, 6, 2); // a bridge to the side
    EXPECT_EQ(Describe(), "1:6.28319/3.14159 5:12/8 6:16/16 ");
    pen.Line(6, 0, 6, 4); // a side that was drawn twice bounds nothing more
    EXPECT_EQ(Describe(), "1:6.28319/3.14159 5:12/8 6:16/16 ");
}

TEST_F(ProfileTest, CutsRoundCurvesWhereOthersEnd)
{
    const TQuRef<KYxArc2> circle = sketch->NewCircle(pen.At(0, 0), 1);
    pen.Line(1, 0, -1, 0);
    EXPECT_EQ(Describe(), "2:5.14159/1.5708 2:5.14159/1.5708 ");
    std::vector<KYxLoopPtr> loops;
    ASSERT_TRUE(KYxProfileUtil::GetLoopsInSketch(sketch, loops).IsOk());
    for (const double y : {-1.0, 1.0}) {
        const auto passes = [&](const KYxLoopPtr& loop) { return loop->Passes(KYxSketchOccGeom(circle), {0, y, 0}); };
        EXPECT_EQ(std::ranges::count_if(loops, passes), 1) << "each half belongs to one region";
    }
    // An arc that begins in the direction of the line on which it stands.
    pen.Rectangle(2, 0, 6, 4);
    sketch->NewArc(pen.At(4, 1), pen.At(4, 0), pen.At(5, 1));
    pen.Line(5, 1, 6, 4);
    EXPECT_EQ(Describe(), "2:5.14159/1.5708 2:5.14159/1.5708 4:10.7331/2.7146 5:14.7331/13.2854 ");
}

TEST_F(ProfileTest, ConstructionBoundsNothingAndBlocksDo)
{
    pen.Rectangle(0, 0, 2, 2);
    const TQuRef<KYxLine2> diagonal = pen.Line(0, 0, 2, 2);
    EXPECT_EQ(Describe(), "3:6.82843/2 3:6.82843/2 ");
    diagonal->SetGeomFlag(KYxGeometry2::Construction, true);
    EXPECT_EQ(Describe(), "4:8/4 ");
}

TEST_F(ProfileTest, ChainsAreOpenBetweenEndsAndBranches)
{
    pen.Line(0, 0, 1, 0);
    pen.Line(1, 0, 1, 1);
    sketch->NewArc(pen.At(2, 1), pen.At(3, 1), pen.At(1, 1)); // the upper half
    pen.Line(5, 5, 6, 5);
    pen.Rectangle(10, 0, 11, 1);
    EXPECT_EQ(Describe(false), "1:1/0 3:5.14159/0 ");
    pen.Line(1, 1, 1, 3);
    EXPECT_EQ(Describe(false), "1:1/0 1:2/0 2:2/0 1:3.14159/0 ");
    EXPECT_EQ(Describe(true), "4:4/1 ");
}

TEST_F(ProfileTest, PathsGoThroughSpaceAsFarAsOneCurveGoesOn)
{
    const TQuRef<KYxSketch3d> space = KYxSketch3d::Create(part);
    const auto a = space->NewPoint({0, 0, 0}), b = space->NewPoint({4, 0, 0}), c = space->NewPoint({4, 3, 0}),
               d = space->NewPoint({4, 3, 2});
    const auto ab = space->NewLine(a, b), bc = space->NewLine(b, c), cd = space->NewLine(c, d);
    const auto describe = [](const TQuRef<KYxCurve3>& curve) {
        const std::vector<KYxCurve3Traversal> path = KYxGeomUtil::Get3dPathFromCurve(curve);
        double length = 0;
        for (size_t i = 0; i < path.size(); ++i) {
            length += path[i].GetLength();
            EXPECT_TRUE(i == 0 || path[i - 1].end == path[i].start);
        }
        return std::pair(path.size(), std::round(length * 1e5) / 1e5);
    };
    for (const auto& line : {ab, bc, cd})
        EXPECT_EQ(describe(line), std::pair(size_t(3), 9.0));
    ASSERT_TRUE(space->NewBend(ab, bc, {.text = L"1 cm"}).IsOk());
    EXPECT_EQ(describe(cd), std::pair(size_t(4), std::round((7 + kPi / 2) * 1e5) / 1e5));
    space->NewLine(c, a);
    EXPECT_EQ(describe(cd), std::pair(size_t(1), 2.0)) << "at c the way is no longer clear";
    const auto circle = space->NewCircle(space->NewPoint({9, 9, 9}), {0, 0, 1}, 1);
    EXPECT_EQ(describe(circle), std::pair(size_t(1), std::round(2 * kPi * 1e5) / 1e5));
}
} // namespace
