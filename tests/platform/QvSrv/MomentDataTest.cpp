// The properties of sections that loops of a sketch bound.
#include "QvSrv/Moments/MomentData.h"
#include "SketchPen.h"
#include "ky/Part/Part.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/ProfileUtil.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {
constexpr double kPi = std::numbers::pi;

class SectionTest : public testing::Test
{
protected:
    SectionTest() { data.SetUnitManager(part->GetUnitManager()); }

    // Collects the loops afresh on each call, so a test can draw more and compute again. The
    // inverse transform takes them from the plane in space back to sketch coordinates, in which
    // the centroids are expected. False means that either the loops or the section failed.
    bool Compute()
    {
        std::vector<KYxLoopPtr> loops;
        return KYxProfileUtil::GetLoopsInSketch(sketch, loops).IsOk() &&
               data.Compute(loops, sketch->GetTransform().inverse());
    }

    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    const SketchPen pen{part, 0}; // not on the XY plane
    // Refers to a member of pen, so pen has to be declared before it.
    const TQuRef<KYxPlanarSketch>& sketch = pen.sketch;
    QVxMomentData data;
};

TEST_F(SectionTest, ALoopInsideAnotherIsAHole)
{
    pen.Rectangle(0, 0, 6, 4);
    pen.Rectangle(1, 1, 3, 3);
    // Drawn in centimetres, reported in millimetres: the area is 6 * 4 - 2 * 2 = 20 cm^2, the
    // perimeter counts both loops, 20 + 8 = 28 cm, and the centroid lies at x = (24 * 3 - 4 * 2) /
    // 20 = 3.2 cm.
    ASSERT_TRUE(Compute());
    EXPECT_EQ(data.GetAreaStr(), L"2000 mm^2");
    EXPECT_EQ(data.GetPerimeterStr(), L"280 mm");
    EXPECT_EQ(data.GetProjCentroidStr(), (std::array<std::wstring, 2>{L"32 mm", L"20 mm"}));
    EXPECT_EQ(data.GetXMomentValueStr(), L"306666.667 mm^4");
    EXPECT_EQ(data.GetYMomentValueStr(), L"658666.667 mm^4");
    EXPECT_EQ(data.GetAngleStr(), L"0 deg");
    data.displayUnit = QVxMomentData::Centimetre;
    EXPECT_EQ(data.GetDUAreaStr(), L"20 cm^2");
    EXPECT_EQ(data.GetAreaStr(), L"2000 mm^2");

    pen.Rectangle(1.5, 1.5, 2.5, 2.5); // an island in the hole
    ASSERT_TRUE(Compute());
    EXPECT_EQ(data.GetAreaStr(), L"2100 mm^2");
    pen.Rectangle(10, 0, 11, 1); // beside it
    ASSERT_TRUE(Compute());
    EXPECT_EQ(data.GetAreaStr(), L"2200 mm^2");
}

TEST_F(SectionTest, RegionsThatTouchAreOne)
{
    pen.Rectangle(0, 0, 6, 4);
    // Splits the rectangle into regions of 8 and 16 cm^2. The shared edge must not count, so the
    // perimeter stays 20 cm.
    pen.Line(2, 0, 2, 4);
    ASSERT_TRUE(Compute());
    EXPECT_EQ(data.GetAreaStr(), L"2400 mm^2");
    EXPECT_EQ(data.GetPerimeterStr(), L"200 mm");
}

TEST_F(SectionTest, LoopsMayTouchButNotCross)
{
    const struct
    {
        double x, y, radius;
        const wchar_t* area; // none: there is no section
    } circles[] = {
        {3, 2, 2, L"1143.363 mm^2"}, {3, 5, 1, L"2714.159 mm^2"}, {3, 4, 1, nullptr},
        {3, 2, 2.2, nullptr},        {3, 2, 9, L"23046.9 mm^2"},
    };
    // In turn the circle touches two sides from within (24 - 4 pi), touches the top from outside
    // (24 + pi), is centred on the top edge, pokes out above and below, and encloses the
    // rectangle, which then becomes the hole (81 pi - 24).
    pen.Rectangle(0, 0, 6, 4);
    for (const auto& [x, y, radius, area] : circles) {
        const auto circle = sketch->NewCircle(sketch->NewPoint({x, y}), radius);
        ASSERT_EQ(Compute(), area != nullptr) << radius;
        EXPECT_TRUE(!area || data.GetAreaStr() == area) << radius;
        // The next circle must meet the rectangle alone.
        ASSERT_TRUE(sketch->Delete(circle).IsOk());
    }
}

TEST_F(SectionTest, PrincipalAxesFollowTheShape)
{
    // 6 by 2, turned by 30 degrees about a corner.
    const double c = std::cos(kPi / 6), s = std::sin(kPi / 6);
    const PkGePoint2d corners[] = {{0, 0}, {6 * c, 6 * s}, {6 * c - 2 * s, 6 * s + 2 * c}, {-2 * s, 2 * c}};
    for (int i = 0; i < 4; ++i)
        pen.Line(corners[i].x, corners[i].y, corners[(i + 1) % 4].x, corners[(i + 1) % 4].y);
    ASSERT_TRUE(Compute());
    EXPECT_EQ(data.GetAngleStr(), L"30 deg");
    // Taken about the turned axes, so the angle drops out: 6 * 2^3 / 12 = 4 cm^4 here and 2 * 6^3
    // / 12 = 36 cm^4 below.
    EXPECT_EQ(data.GetXMomentValueStr(), L"40000 mm^4");
    EXPECT_EQ(data.GetYMomentValueStr(), L"360000 mm^4");
    EXPECT_EQ(data.GetXRadOfGyraValueStr(), L"5.774 mm");
    EXPECT_TRUE(data.GetPrincipalAxis(0).isEqualTo({c, s, 0}));
    EXPECT_TRUE(data.GetCentroid().isEqualTo({3 * c - s, 3 * s + c, 0}));
}

TEST_F(SectionTest, RoundSectionsAreExact)
{
    sketch->NewCircle(sketch->NewPoint({5, 0}), 2);
    ASSERT_TRUE(Compute());
    EXPECT_NEAR(data.GetArea(), 4 * kPi, 1e-12);
    EXPECT_NEAR(data.GetCentroid().x, 5, 1e-12);
    EXPECT_EQ(data.GetMomentStr()[0], L"125663.706 mm^4");
    // About the sketch's origin, 5 cm away: 4 pi + 4 pi * 5^2 = 104 pi cm^4.
    EXPECT_EQ(data.GetMomentStr()[3], L"3267256.36 mm^4");
    EXPECT_EQ(data.GetCentroidPolarMomentStr(), L"251327.412 mm^4");
    EXPECT_EQ(data.GetAngleStr(), L"0 deg") << "every axis is as good";
}

TEST_F(SectionTest, NothingIsKnownWithoutAnArea)
{
    pen.Rectangle(0, 0, 1, 1);
    ASSERT_TRUE(Compute());
    // A failed computation must also drop the results of the good one before it.
    EXPECT_FALSE(data.Compute({}, {}));
    EXPECT_FALSE(data.IsKnown());
}

TEST(MomentLoopSets, TheCurrentOneStaysTheSame)
{
    QVxMomentData data;
    for (const wchar_t* name : {L"A", L"B", L"C"})
        data.AddLoopSet()->SetName(name);
    data.SetCurrentIndex(2);
    // C moves from index 2 to 1 and stays current. Removing index 1 then takes C itself, which
    // leaves B and no current set.
    data.RemoveLoopSet(0);
    EXPECT_EQ(data.GetCurrentLoopSet()->GetName(), L"C");
    data.RemoveLoopSet(1);
    EXPECT_EQ(data.GetCurrentLoopSet(), nullptr);
    EXPECT_EQ(data.GetLoopSetCount(), 1);
}
} // namespace
