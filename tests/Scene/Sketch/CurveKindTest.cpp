// Kinds of sketch curves that only this file knows: waves, in the plane and in space. They are picked, copied,
// filtered, scaled and combed like those of the model itself.
#include "Bench.h"
#include "QvSrv/Analysis/CombRequests.h"
#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"
#include "QvSrv/Sketch/CloneRequests.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "pkge232/Spline3d.h"
#include "tqu/ValueImpl.h"

using testing::HasSubstr;
using testing::Not;

namespace {
constexpr uint32_t kWaveBit = 0x10000000; // that no other kind has

std::unique_ptr<PkGeEntity3d> MakeWave(const PkGePoint3d& start, const PkGePoint3d& end, const PkGeVector3d& up)
{
    const PkGeVector3d way = end - start;
    return std::make_unique<PkGeSpline3d>(
        std::vector<PkGeSpline3d::FitPoint>{{start}, {start + way / 4 + up}, {end - way / 4 - up}, {end}});
}

class Wave : public KYxCurve2
{
    TQU_META(Wave)

public:
    void Define(const TQuRef<KYxPoint2>& start, const TQuRef<KYxPoint2>& end, double height)
    {
        SetPoints({start, end});
        m_height = height;
    }

    TQuRef<KYxPoint2> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint2> GetEndPoint() const override { return GetPoints()[1]; }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override
    {
        return MakeWave(GetStartPoint()->GetPosition3d(), GetEndPoint()->GetPosition3d(),
                        PkGeVector3d::kYAxis * m_height.Get());
    }
    std::wstring Describe() const override
    {
        return KYxDescription(L"wave", GetName()).Add(L"from", GetStartPoint()->GetPosition()).Add(L"height", m_height);
    }
    TQuRef<KYxGeometry2> DrawCopy(const Copies& copies) const override
    {
        const auto copy = copies.target->NewGeometry<Wave>(L"Wave");
        copy->Define(copies.Of(GetStartPoint()), copies.Of(GetEndPoint()), m_height);
        return copy;
    }
    uint32_t GetFilterBit() const override { return kWaveBit; }
    void Scale(double factor, const PkGePoint2d&) override { m_height = m_height * factor; }

private:
    TQuValue<double> m_height{this, 1, "height"};
};
TQU_META_IMPL(Wave, KYxCurve2)

class SpaceWave : public KYxCurve3
{
    TQU_META(SpaceWave)

public:
    void Define(const TQuRef<KYxPoint3>& start, const TQuRef<KYxPoint3>& end) { SetPoints({start, end}); }

    TQuRef<KYxPoint3> GetStartPoint() const override { return GetPoints()[0]; }
    TQuRef<KYxPoint3> GetEndPoint() const override { return GetPoints()[1]; }
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override
    {
        return MakeWave(GetStartPoint()->GetPoint(), GetEndPoint()->GetPoint(), PkGeVector3d::kYAxis);
    }
    std::wstring Describe() const override
    {
        return KYxDescription(L"wave", GetName()).Add(L"from", GetStartPoint()->GetPoint());
    }
    TQuRef<KYxGeometry3> DrawCopy(const Copies& copies) const override
    {
        const auto copy = copies.target->NewGeometry<SpaceWave>(L"Wave");
        copy->Define(copies.Of(GetStartPoint()), copies.Of(GetEndPoint()));
        return copy;
    }
    uint32_t GetFilterBit() const override { return kWaveBit; }
};
TQU_META_IMPL(SpaceWave, KYxCurve3)

// From the origin to (4, 0), in the sketch that was made last.
class AddWaveRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(AddWaveRequest)

public:
    AddWaveRequest() : ZOxChangeRequest(0, TQU_CHANGES_MODEL) {}

    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(part->GetAllFeatures().back())) {
            const TQuRef<KYxPoint2> start = sketch->NewPoint({0, 0}), end = sketch->NewPoint({4, 0});
            sketch->NewGeometry<Wave>(L"Wave")->Define(start, end, 1);
        } else if (const auto space = TQuRefCast<KYxSketch3d>(part->GetAllFeatures().back())) {
            const TQuRef<KYxPoint3> start = space->NewPoint({0, 0, 0}), end = space->NewPoint({4, 0, 0});
            space->NewGeometry<SpaceWave>(L"Wave")->Define(start, end);
        }
        return part->Update();
    }
};
IMPLEMENT_CHANGE_REQUEST(AddWaveRequest, ZOxChangeRequest, L"AddWave")

template <class Sketch> TQuRef<Sketch> AddWaveTo(Bench& bench)
{
    ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    EXPECT_TRUE(document->ProcessChangeRequest(*MakeCounted<AddWaveRequest>()).IsOk());
    return TQuRefCast<Sketch>(TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()))->GetAllFeatures().back());
}

} // namespace

TEST(CurveKinds, OfAnyFileArePickedCopiedCombedScaledAndSaved)
{
    Bench bench;
    bench.Play({"part", "sketch \"XY Plane\""});
    const auto sketch = AddWaveTo<KYxPlanarSketch>(bench);
    bench.Play({"edit sketch Sketch1", "view top", "click at 1 1 0"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("Wave3"));
    bench.Play({"command ID_DISPLAY_CURVATURE", "click at 1 1 0", "key ctrl C", "move at 3 3 0", "key ctrl V"});
    EXPECT_THAT(bench.Print("combs"), HasSubstr("comb of Wave3"));
    EXPECT_THAT(bench.Print("model"), HasSubstr("wave \"Wave6\""));

    TQuRef<KYxDimensionConstraint2> dimension;
    const std::vector<TQuRef<KYxGeometry2>> geometries = sketch->GetGeometries();
    ASSERT_TRUE(
        sketch->NewDimension(KYxConstraint2Type::Distance, {geometries[0], geometries[1]}, {}, &dimension).IsOk());
    ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    EXPECT_TRUE(
        document->ProcessChangeRequest(*MakeCounted<QVxAutoScaleWithFirstDimensionEditReq>(dimension, L"8 cm")).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("wave \"Wave3\" from 0 0 height 2"));

    bench.Play({"undo", "undo", "end sketch", "save wave.qpk", "menu Close", "open wave.qpk"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("wave \"Wave3\" from 0 0 height 1"));
    EXPECT_THAT(bench.Print("model"), Not(HasSubstr("Wave6")));
    EXPECT_THAT(bench.Print("combs"), HasSubstr("comb of Wave3"));
}

TEST(CurveKinds, OfAnyFileAreCopiedAndCombedInSpace)
{
    Bench bench;
    bench.Play({"part", "sketch3d"});
    const auto sketch = AddWaveTo<KYxSketch3d>(bench);
    ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    const TQuRef<KYxGeometry3> wave = sketch->GetGeometries().back();
    EXPECT_TRUE(document
                    ->ProcessChangeRequest(
                        *MakeCounted<QVxCloneSketch3dGeomsRequest>(sketch, sketch, std::vector{wave}, false, 2))
                    .IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("wave \"Wave6\" from 1 -1 0"));
    EXPECT_TRUE(document->ProcessChangeRequest(*MakeCounted<QVxDispCurvatureRequest>(KYxGeometries{wave})).IsOk());
    EXPECT_THAT(bench.Print("combs"), HasSubstr("comb of Wave3"));
}

TEST(CurveKinds, OfAnyFileHaveTheirOwnBitInFilters)
{
    Bench bench;
    const auto admits = [](VOxTypeFilterItem&& item, const SmartPtr<VOxSelection>& selection) {
        return item.Qualify(selection);
    };
    bench.Play({"part", "sketch \"XY Plane\""});
    const auto plane = AddWaveTo<KYxPlanarSketch>(bench);
    const KYxSketchOccGeom wave(plane->GetGeometries().back());
    const auto curve = MakeCounted<WUxCurveSelection>(plane, wave, VOxScenePath(), PkGePoint3d());
    const auto middle = MakeCounted<WUxMidPointSelection>(plane, wave, VOxScenePath(), PkGePoint3d());
    EXPECT_TRUE(admits(WUxCurveFilter(kWaveBit), curve) && admits(WUxMidPointFilter(kWaveBit), middle));
    EXPECT_FALSE(admits(WUxCurveFilter(~kWaveBit & 0x60F), curve) || admits(WUxMidPointFilter(0x30F), middle));

    bench.Play({"sketch3d"});
    const auto space = AddWaveTo<KYxSketch3d>(bench);
    const auto inSpace = MakeCounted<J4xCurveSelection>(space, TQuRefCast<KYxCurve3>(space->GetGeometries().back()),
                                                        VOxScenePath(), PkGePoint3d());
    EXPECT_TRUE(admits(J4xCurveFilter(kWaveBit), inSpace));
    EXPECT_FALSE(admits(J4xCurveFilter(0x120F), inSpace));
}
