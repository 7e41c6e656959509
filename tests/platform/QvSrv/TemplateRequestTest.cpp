// Placing feature templates: from the arguments that the user gives, over the preview, to the change of the part.
#include "QvSrv/Feature/ExtrusionRequests.h"
#include "QvSrv/Placement/CatalogPlacementData.h"
#include "QvSrv/Placement/PlacementRequests.h"
#include "QvSrv/Placement/TooformUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/SolidFeature.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numbers>

namespace {

// A box of 4 × 3 × 2 cm, and a rib of 2 × 1 × 1 cm in a file.
class TemplateRequest : public testing::Test
{
protected:
    // Builds the rib in a document that is gone when the constructor returns, so the tests get it
    // from the file alone. The box goes into the part under test, which starts with 4 × 3 × 2 = 24
    // cm³.
    TemplateRequest()
    {
        ZOxSceneDoc source(1, L"Source");
        const TQuRef<KYxPart> from = KYxPart::Create(source.GetTQuDb());
        TQuRef<KYxPlanarSketch> sketch;
        EXPECT_TRUE(KYxPlanarSketch::Create(from, {.node = from->GetOriginFeatures()[2]}, &sketch).IsOk());
        const TQuRef<KYxPoint2> corners[] = {sketch->NewPoint({-1, -0.5}), sketch->NewPoint({1, -0.5}),
                                             sketch->NewPoint({1, 0.5}), sketch->NewPoint({-1, 0.5})};
        // The remainder closes the outline: corner 3 is joined to corner 0.
        for (int i = 0; i < 4; ++i)
            sketch->NewLine(corners[i], corners[(i + 1) % 4]);
        QVxExtrudeReq extrude({.sketch = sketch, .length = L"10 mm"});
        EXPECT_TRUE(source.ProcessChangeRequest(extrude).IsOk());
        const auto rib = TQuRefCast<KYxExtrusion>(from->GetAllFeatures().back());
        // The rib's length goes along as a parameter, so a placement can replace the 10 mm.
        EXPECT_EQ(
            QVxTooformUtil::StoreTemplate(file, {.features = {rib}, .parameters = {rib->GetLength()}}).GetString(),
            L"");
        EXPECT_TRUE(KYxSolidFeature::Create(part, {.dimensions = {L"4 cm", L"3 cm", L"2 cm"}}).IsOk());
    }
    ~TemplateRequest() override { std::filesystem::remove(ToPath(file)); }

    // Finds the box's upper face by a point on it, as its id isn't known beforehand. The reference
    // is empty if no face has the point.
    KYxWorkReference GetTop() const
    {
        const TQuRef<KYxBody> body = part->GetBodies().front();
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry()))
            if (vyx::is_point_on_face({2, 1, 2}, face))
                return {.node = body, .entity = face.GetId()};
        return {};
    }
    static double VolumeOf(const TQuRef<KYxPart>& part)
    {
        return vyx::get_mass_properties(part->GetBodies().front()->GetGeometry()).volume;
    }

    const std::wstring file = FromPath(std::filesystem::temp_directory_path() / "rib.qpk");
    ZOxSceneDoc document{1, L"Part"};
    TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
};

TEST_F(TemplateRequest, PreviewsWhatItThenPlaces)
{
    // Declared first, so that the opened document outlives the context and the data that work on
    // it.
    std::unique_ptr<ZOxSceneDoc> opened;
    ASSERT_EQ(QVxTooformUtil::OpenTemplate(file, opened).GetString(), L"");
    QVxPlacementInterfaceCtx context(KYxTemplateFeature::Of(opened->GetTQuDb()));
    ASSERT_EQ(context.Elements().size(), 2u);
    EXPECT_FALSE(context.Satisfied()) << "the user must pick a plane";

    QVxCatalogPlacementData data(&context, QVX_IDEAL_PREVIEW);
    data.Initialize(&document, opened.get(), QVX_PLACE, {}, {}, {});
    // With 15 mm instead of 10 mm the rib has 2 × 1 × 1.5 = 3 cm³, hence 24 + 3 = 27 below.
    context.SetValues({{.picks = {GetTop()}, .origin = {1, 1.5}}, {.text = L"15 mm"}});
    auto& place = dynamic_cast<QVxSketchPlaneElementMachinery&>(*context.Elements()[0]->GetElementMachinery());
    // Absorbing keeps the current move or turn and dropping forgets it: the shift by 2 and the
    // quarter turn stay, the turn by 1 doesn't.
    place.SetCurrentTrans(2, 0);
    place.AbsorbCurrentTransRot();
    place.SetCurrentRotate(1);
    place.DropCurrentTransRot();
    place.SetCurrentRotate(std::numbers::pi / 2);
    place.AbsorbCurrentTransRot();
    data.SetBase(data.ReferenceBody(part->GetBodies().front()));
    // The elements take over their values and places first, since the target is worked out from
    // them.
    for (const auto& element : context.Elements())
        ASSERT_EQ(element->GetElementMachinery()->UpdatePlacement(*data.GetDataCtx()).GetString(), L"");
    ASSERT_TRUE(data.UpdateTarget().IsOk());
    const BBox shown = vyx::get_entity_box(data.GetDataCtx()->body->GetGeometry());
    // The preview is made on the target, so the part keeps its 24 until Commit.
    EXPECT_NEAR(VolumeOf(data.GetTarget()), 27, 1e-6);
    EXPECT_NEAR(VolumeOf(part), 24, 1e-6) << "the part is as before";

    ASSERT_EQ(data.Commit().GetString(), L"");
    EXPECT_NEAR(VolumeOf(part), 27, 1e-6);
    // The upper corner must be where the preview had it, with the rib's top at 2 + 1.5 = 3.5.
    EXPECT_TRUE(vyx::get_entity_box(part->GetBodies().front()->GetGeometry()).Max().isEqualTo(shown.Max()));
    data.Uninitialize();
    // One undo has to remove all that the placement added and leave the box as the one feature.
    ASSERT_TRUE(document.Undo().IsOk());
    EXPECT_NEAR(VolumeOf(part), 24, 1e-6);
    EXPECT_EQ(part->GetAllFeatures().size(), 1u);
}

TEST_F(TemplateRequest, RefusesFilesWithoutATemplate)
{
    // Saves the plain part over the rib, so there is a file at the path, but one without a
    // template.
    ASSERT_TRUE(document.Save(file).IsOk());
    QVxPlaceTemplateReq request(file, {{.picks = {GetTop()}}, {}});
    EXPECT_TRUE(document.ProcessChangeRequest(request).IsError());
    EXPECT_NEAR(VolumeOf(part), 24, 1e-6);
}

} // namespace
