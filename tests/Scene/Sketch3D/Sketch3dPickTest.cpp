// What picks take of space sketches, and what their filters admit.
#include "PartScene.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"

namespace {
class Sketch3dPickTest : public PartScene
{
protected:
    using Type = KYxConstraint3;

    Sketch3dPickTest()
    {
        const auto corner = sketch->NewPoint({4, 0, 0});
        line = sketch->NewLine(sketch->NewPoint({0, 0, 0}), corner);
        upright = sketch->NewLine(corner, sketch->NewPoint({4, 0, 4}));
        circle = sketch->NewCircle(sketch->NewPoint({0, 0, 4}), {0, 1, 0}, 1);
        spline = sketch->NewSpline({sketch->NewPoint({0, 0, 6}), sketch->NewPoint({2, 0, 7}), corner});
        helix = sketch->NewRefSpline({{6, 0, 0}, {7, 1, 1}, {6, 0, 2}});
        course = sketch->NewRefSpline({{6, 0, 4}, {7, 1, 5}, {6, 0, 6}});
        EXPECT_TRUE(sketch->NewConstraint(Type::Fixed, {line, upright}).IsOk());
        EXPECT_TRUE(sketch->NewConstraint(Type::Helix, {helix}).IsOk());
        EXPECT_TRUE(sketch->NewDimension(Type::Radius, {circle}, {.textPoint = {-2, 0, 5}}, &radius).IsOk());
        EXPECT_TRUE(sketch->NewBend(line, upright, {L"1 cm", {2, 0, 2}}, &bend).IsOk());
        node->Update();
        LookAlong({0, 1, 0});
    }

    std::string PickOne(const PkGePoint3d& place)
    {
        const std::vector<std::string> picked = Describe(PickAt(place));
        return picked.empty() ? "" : picked.front();
    }

    TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
    TQuRef<KYxLine3> line, upright;
    TQuRef<KYxCircle3> circle;
    TQuRef<KYxSpline3> spline;
    TQuRef<KYxRefSpline3> helix, course;
    TQuRef<KYxDimensionConstraint3> radius;
    TQuRef<KYxBendConstraint> bend;
};
} // namespace

TEST_F(Sketch3dPickTest, TakesWhatTheFilterAsksFor)
{
    Accept<J4xCurveFilter>();
    EXPECT_EQ(PickOne({2, 0, 0}), "3D sketch curve \"Line3\"");
    EXPECT_EQ(PickOne({0, 0, 0}), "3D sketch curve \"Line3\"");
    EXPECT_EQ(PickOne({3.9, 0, 0}), "") << "the bend leaves the line before its corner";
    Accept<J4xPointFilter>();
    EXPECT_EQ(PickOne({0, 0, 0}), "3D sketch point \"Point2\"");
    Accept<J4xCurvePointFilter>();
    EXPECT_EQ(PickOne({1, 0, 0}), "3D sketch curve point \"Line3\"");
    Accept<J4xMidPointFilter>();
    EXPECT_EQ(PickOne({1.5, 0, 0}), "3D sketch midpoint \"Line3\"") << "of what the bend leaves of it";
    EXPECT_EQ(PickOne({1, 0, 0}), "3D sketch curve point \"Line3\"");
    ASSERT_TRUE(sketch->NewConstraint(Type::MidPoint, {sketch->NewPoint({2, 0, 0}), line}).IsOk());
    node->Update();
    filter.Clear();
    Accept<J4xMidPointFilter>();
    Accept<J4xCurveFilter>();
    EXPECT_EQ(PickOne({1.5, 0, 0}), "3D sketch curve \"Line3\"") << "the point on it can be picked instead";
}

TEST_F(Sketch3dPickTest, DimensionsAreDeletedWhileTheirSketchIsEdited)
{
    Accept<J4xConstraintFilter>();
    const struct
    {
        PkGePoint3d text;
        const TQuRef<KYxDimensionConstraint3> dimension;
        int32_t type;
    } cases[] = {{radius->GetTextPoint(), radius, 409}, {bend->GetTextPoint(), bend, 407}};
    for (const auto& each : cases) {
        const auto picked = DynamicCast<J4xConstraintSelection>(PickAt(each.text)->GetFirst());
        ASSERT_TRUE(picked) << each.type;
        EXPECT_EQ(picked->GetConstraint(), each.dimension);
        EXPECT_EQ(picked->GetSelectionType(), each.type);
        EXPECT_TRUE(picked->IsKindOf(409) && picked->IsKindOf(574));
        const SmartPtr<JAxSelection> again(J4xConstraintSelection::GenerateFromTarget(picked->Target()));
        EXPECT_TRUE(picked->IsEqual(DynamicCast<VOxSelection>(again)));

        EXPECT_FALSE(picked->CanDelete());
        sketch->SetFlag(KYxSketch3d::Edited);
        EXPECT_TRUE(picked->CanDelete());
        sketch->SetFlag(KYxSketch3d::Edited, false);
    }
    radius->SetVisible(false);
    EXPECT_EQ(PickAt(radius->GetTextPoint())->GetCount(), 0u);
}

TEST_F(Sketch3dPickTest, FiltersTellCurvesApart)
{
    const auto admits = [&](auto&& item, const auto& selection) {
        return item.Qualify(SmartPtr<VOxSelection>(selection));
    };
    const auto curveSelection = [&](const TQuRef<KYxCurve3>& curve) {
        return MakeCounted<J4xCurveSelection>(sketch, curve, VOxScenePath(), PkGePoint3d());
    };
    const auto midpointSelection = [&](const TQuRef<KYxCurve3>& curve) {
        return MakeCounted<J4xMidPointSelection>(sketch, curve, VOxScenePath(), PkGePoint3d());
    };
    const struct
    {
        TQuRef<KYxCurve3> curve;
        uint32_t kind, midpointKind;
    } kinds[] = {
        {line, 0x1, 0x1}, {circle, 0x2, 0x2}, {spline, 0x8, 0x8}, {course, 0x200, 0x200}, {helix, 0x1000, 0x200}};
    for (const auto& each : kinds)
        for (const uint32_t bit : {0x1, 0x2, 0x4, 0x8, 0x200, 0x1000}) {
            EXPECT_EQ(admits(J4xCurveFilter(bit), curveSelection(each.curve)), bit == each.kind) << bit;
            EXPECT_EQ(admits(J4xMidPointFilter(bit), midpointSelection(each.curve)), bit == each.midpointKind) << bit;
        }

    const auto projected = sketch->NewLine(sketch->NewPoint({0, 0, 9}), sketch->NewPoint({1, 0, 9}));
    projected->SetGeomFlag(KYxGeometry3::Projected, true);
    const auto construction = sketch->NewLine(sketch->NewPoint({0, 0, 8}), sketch->NewPoint({1, 0, 8}));
    construction->SetGeomFlag(KYxGeometry3::Construction, true);
    const auto handle = sketch->NewHandle(spline, spline->GetPoints()[1], {1, 0, 7});
    const struct
    {
        uint32_t test;
        TQuRef<KYxCurve3> refused;
    } tests[] = {{0x40, projected}, {0x20, line}, {0x100, circle}, {0x400, construction}, {0x800, handle}};
    for (const auto& each : tests) {
        EXPECT_TRUE(admits(J4xCurveFilter(0x10), curveSelection(each.refused)));
        EXPECT_FALSE(admits(J4xCurveFilter(0x10 | each.test), curveSelection(each.refused))) << each.test;
    }
    sketch->SetFlag(KYxSketch3d::Edited);
    EXPECT_TRUE(admits(J4xCurveFilter(0x30), curveSelection(line)));

    const auto stored =
        MakeCounted<J4xCacheCurveSelection>(sketch, J4xCacheCurveSelection::Line, VOxScenePath(), PkGePoint3d());
    for (const auto& [bits, isAdmitted] :
         std::map<uint32_t, bool>{{0x10, true}, {0x1, false}, {0x41, true}, {0x42, false}, {0x61, false}, {0x30, true}})
        EXPECT_EQ(admits(J4xCurveFilter(bits), stored), isAdmitted) << bits;
}

TEST_F(Sketch3dPickTest, FiltersTellPointsApart)
{
    const auto admits = [&](uint32_t bits, const TQuRef<KYxPoint3>& point) {
        J4xPointFilter item(bits);
        return item.Qualify(
            SmartPtr<VOxSelection>(MakeCounted<J4xPointSelection>(sketch, point, VOxScenePath(), PkGePoint3d())));
    };
    const TQuRef<KYxPoint3> end = line->GetStartPoint();
    EXPECT_TRUE(admits(8, end));
    EXPECT_FALSE(admits(8, bend->GetArc()->GetStartPoint())) << "where a bend leaves its line";
    EXPECT_FALSE(admits(1, end));
    sketch->SetFlag(KYxSketch3d::Edited);
    EXPECT_TRUE(admits(1, end));
    end->SetGeomFlag(KYxGeometry3::Projected, true);
    EXPECT_FALSE(admits(2, end));
}
