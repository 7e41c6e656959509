// What the request of Adjust Appearance makes of a part, also when it is replayed.
#include "Request/Material/AdjustAppearanceReq.h"
#include "Bench.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <fstream>

namespace {
// Paints faces, features, bodies and a whole part by the request, and judges it by the printed
// appearances, the number of local styles, the undo steps and the transcript. The fixture starts
// to record before it opens the part and makes two boxes, so that a replay can build them again
// from nothing. Part, bodies and faces are looked up in the active document at each call, so after
// a replay they are those of the new part.
class AdjustAppearance : public testing::Test
{
protected:
    AdjustAppearance() { bench.Play({"record adjust.transcript", "part", "box 0 0 0  4 3 2", "box 6 0 0  8 3 2"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetView()->GetDocument(); }
    TQuRef<KYxPart> Part() const { return TQuRefCast<KYxPart>(KYxComponent::Of(Document().GetTQuDb())); }
    // The face is searched by its name among those of the first body, so this fits just the box
    // that was made first.
    VYxFACE Top() const
    {
        const VYxBODY body = Part()->GetBodies().front()->GetGeometry();
        return VYxFACE(vyx::find_entity({&body, 1}, {"F8.top"}));
    }
    size_t CountStyles() const
    {
        return QVxTavrineUtil::GetAllLocalStyleInstances(Document(), KUxStylesManager::c_RenderingCollection).size();
    }
    std::string Replay()
    {
        bench.Play({"record", "part", "replay adjust.transcript"});
        return bench.Print("appearances");
    }

    Bench bench;
    // The name says red while the colour is orange, so name and colour can be told apart in the
    // print. The half of 255 is 127.5 and is printed as 128.
    const KUxTavrineAssetPtr orange = KUxTavrineUtil::MakeAppearance(L"Red(1)", {1, 0.5f, 0});
};

TEST_F(AdjustAppearance, BringsItsStyleInOneStepAndIsReplayed)
{
    const size_t styles = CountStyles();
    const auto request = MakeCounted<QVxAdjustAppearanceReq>(std::wstring(), orange);
    request->SetFaces({Top()});
    // The face belongs to the first box and the last feature is the second box, so one request
    // paints two kinds of thing on two bodies.
    request->SetFeatures({Part()->GetAllFeatures().back()}, Part());
    ASSERT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    const std::string painted = bench.Print("appearances");
    EXPECT_THAT(painted, testing::HasSubstr("face F8.top \"Red(1)\" 255 128 0 of face"));
    EXPECT_THAT(painted, testing::HasSubstr("\"Red(1)\" 255 128 0 of feature"));
    EXPECT_THAT(painted, testing::HasSubstr("face F8.front \"Default\""));
    EXPECT_EQ(CountStyles(), styles + 1);

    const auto again = MakeCounted<QVxAdjustAppearanceReq>(std::wstring(), orange);
    again->SetBodies({Part()->GetBodies().front()});
    ASSERT_TRUE(Document().ProcessChangeRequest(*again).IsOk());
    EXPECT_EQ(CountStyles(), styles + 1) << "the style is there already";
    // The first undo takes back the painted body, the second the face and the feature together
    // with the style they brought.
    bench.Play({"undo", "undo"});
    EXPECT_EQ(CountStyles(), styles);
    EXPECT_THAT(bench.Print("appearances"), testing::Not(testing::HasSubstr("Red")));
    bench.Play({"redo"});
    EXPECT_EQ(bench.Print("appearances"), painted);
    // The document stands after one redo, so the replay has to end there and not with the body
    // painted.
    EXPECT_EQ(Replay(), painted);
}

TEST_F(AdjustAppearance, LaysThePictureOfAPartOntoAllItsBodiesAsTheUserHasChosen)
{
    VOxTextureTypePrimAttr::TextureParameters mapping{.mapType = MeshTextureData::Cylindrical, .axis = 4};
    // The angle is in radians.
    mapping.transform.setToRotation(1, PkGeVector3d::kXAxis);
    mapping.isSet = true;
    const auto request = MakeCounted<QVxAdjustAppearanceReq>(std::wstring(), orange);
    request->SetApplyToPart(Part());
    request->SetTextureParameters(mapping);
    ASSERT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    Replay();
    // Without this the loop below would pass on a part that has no bodies.
    ASSERT_EQ(Part()->GetBodies().size(), 2);
    for (const TQuRef<KYxBody>& body : Part()->GetBodies()) {
        const KYxTextureMapping replayed = KYxAppearances::GetMapping(*body);
        EXPECT_EQ(replayed.type, MeshTextureData::Cylindrical);
        EXPECT_EQ(replayed.axis, 4);
        EXPECT_TRUE(replayed.isSet);
        // The rotation is compared by a point off its axis: 0 1 0 goes to about 0 0.54 0.84. A
        // point on the x axis would stay where it is and show nothing.
        EXPECT_TRUE((replayed.transform * PkGePoint3d(0, 1, 0)).isEqualTo(mapping.transform * PkGePoint3d(0, 1, 0)));
    }
}

TEST_F(AdjustAppearance, FailsWithoutAnAppearanceAndLeavesNoLine)
{
    // Both texts are taken before the request, so that a failed one can be seen to leave neither
    // an undo step nor a line.
    const std::string undo = bench.Print("undo"), transcript = bench.Print("transcript");
    const auto request = MakeCounted<QVxAdjustAppearanceReq>(std::wstring(), KUxTavrineAssetPtr());
    request->SetFaces({Top()});
    bench.Play({"answer OK"}); // the user is told
    EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsError());
    EXPECT_EQ(bench.Print("undo"), undo);
    EXPECT_EQ(bench.Print("transcript"), transcript);
}
} // namespace
