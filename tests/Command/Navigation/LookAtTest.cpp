// Cameras that look straight at what was picked.
#include "Command/Navigation/LookAt.h"
#include "Bench.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Command/View/Resources.h"
#include "CoordinateSystem.h"
#include "KU/SelectionSet.h"
#include "VO/SceneView.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/ModelingSettings.h"

namespace {
// Asks LookAt for a camera that faces a selection, and compares its direction, up vector and
// target. The starting camera comes from Along and the selection from Select, which clicks in the
// view, or from a triad put into the scene by hand. An empty result means that there is no such
// view, which the tables write as a zero direction. The last test goes through the document's UI
// and the command instead of calling LookAt itself.
class LookingAt : public testing::Test
{
protected:
    LookingAt() { bench.Play({"part", "box 0 0 0  4 3 2", "size 960 600"}); }
    // The preference isn't part of the bench and outlives it, so a test that switched it off, or
    // stopped halfway, would change the views of later tests.
    ~LookingAt() override { VOxDisplayPreferences::GetDisplayPreferences()->SetViewMinimumRotation(true); }

    // Answers the first entry of the preselection after the click. The caller holds a counted
    // pointer, so the selection stays usable while other things are clicked.
    SmartPtr<ZOxSelection> Select(const std::string& place)
    {
        bench.Play({"click " + place});
        return bench.GetApplication().GetView()->GetDocument()->GetPreSelectionSet()->GetFirst();
    }

    // The vectors may be of any length and needn't be at right angles to each other; the tables
    // pass slanted ones such as (0.1,0.2,-1) with Y up.
    static JOxWorldCamera Along(const PkGeVector3d& direction, const PkGeVector3d& up)
    {
        JOxWorldCamera camera(5, 5);
        camera.LookAlong(direction, up);
        return camera;
    }

    Bench bench;
};

TEST_F(LookingAt, TurnsNoFartherThanWanted)
{
    // The top face, the upright edge at (4,0) and the coordinate system are all clicked from this
    // one view.
    bench.Play({"command ID_VIEW_ISO"});
    AddCoordinateSystem(*bench.GetApplication().GetView()->GetDocument(),
                        {L"5 cm", L"1 cm", L"1 cm", L"90 deg", L"0 deg", L"0 deg"}); // Y points up, and Z to the front
    const SmartPtr<ZOxSelection> top = Select("at 2 1.5 2"), edge = Select("at 4 0 1"), system = Select("at 5 1 1");
    const PkGeVector3d x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    // The top face can be seen along -Z or Z. With the minimum rotation a start of (0.1,0.2,1)
    // keeps its side and gives Z; without it the face is seen along -Z with Y up. The up vector
    // goes to the nearest axis of the face, so (-1,0.3,0) becomes -X. The upright edge is laid
    // across the view, with X or -X up, whichever is nearer to the old up vector. Looking along
    // the edge itself gives no view.
    const struct
    {
        const char* name;
        SmartPtr<ZOxSelection> selection;
        bool isMinimum;
        PkGeVector3d along, up;       // before
        PkGeVector3d newAlong, newUp; // null: no such view
        PkGePoint3d target;
    } cases[] = {
        {"from the front", top, true, {0.1, 0.2, -1}, y, -z, y, {2, 1.5, 2}},
        {"from behind", top, true, {0.1, 0.2, 1}, y, z, y, {2, 1.5, 2}},
        {"the nearest side up", top, true, {0, 0.1, -1}, {-1, 0.3, 0}, -z, -x, {2, 1.5, 2}},
        {"always from the front", top, false, {0.1, 0.2, 1}, -x, -z, y, {2, 1.5, 2}},
        {"an edge lies down", edge, true, y, z, y, x, {4, 0, 1}},
        {"up stays up", edge, true, y, {-1, 0, 0.5}, y, -x, {4, 0, 1}},
        {"a coordinate system", system, true, {0.1, 1, -0.2}, z, y, z, {5, 1, 1}},
        {"along the edge", edge, true, z, y, {}, {}, {}},
    };
    for (const auto& [name, selection, isMinimum, along, up, newAlong, newUp, target] : cases) {
        SCOPED_TRACE(name);
        VOxDisplayPreferences::GetDisplayPreferences()->SetViewMinimumRotation(isMinimum);
        const auto camera = LookAt(Along(along, up), selection);
        // The table's zero direction decides whether a camera is expected; the assertion also
        // guards the dereferencing below.
        ASSERT_EQ(camera.has_value(), !newAlong.isZeroLength());
        if (!camera)
            continue;
        EXPECT_TRUE(camera->GetViewDirection().isEqualTo(newAlong));
        EXPECT_TRUE(camera->GetUpVector().isEqualTo(newUp));
        EXPECT_NEAR(camera->GetTarget().distanceTo(target), 0, 0.01);
    }
}

TEST_F(LookingAt, ACoordinateSystemShowsThePlaneOfTheSettings)
{
    bench.Play({"command ID_VIEW_ISO"});
    ZOxSceneDoc& document = *bench.GetApplication().GetView()->GetDocument();
    AddCoordinateSystem(document, {L"5 cm", L"1 cm", L"1 cm", L"0 deg", L"0 deg", L"0 deg"});
    const SmartPtr<ZOxSelection> system = Select("at 5 1 1");
    const auto settings = KYxModelingSettings::Of(document.GetTQuDb());
    // The start direction (-1,1,-1) leans equally towards all three expected directions, so the
    // nearest side of each plane is the one listed, and the result depends on the setting alone.
    const std::pair<UCSSettings::EPlane, PkGeVector3d> cases[] = {
        {UCSSettings::XY, {0, 0, -1}}, {UCSSettings::XZ, {0, 1, 0}}, {UCSSettings::YZ, {-1, 0, 0}}};
    for (const auto& [plane, along] : cases) {
        // The options are read, changed in one field and written back whole, so the other settings
        // stay as they are.
        KYxModelingOptions options = settings->GetOptions();
        options.newSystems.defaultPlane = plane;
        settings->SetOptions(options);
        const auto camera = LookAt(Along({-1, 1, -1}, PkGeVector3d::kZAxis), system);
        ASSERT_TRUE(camera);
        EXPECT_TRUE(camera->GetViewDirection().isEqualTo(along)) << plane;
    }
}

TEST_F(LookingAt, ATriadHasSides)
{
    VOxSceneView& view = *bench.GetApplication().GetView();
    // The node lives in the transient segment of the document's database, as it is there for
    // display and not part of the model.
    const auto triad = TQuNew<QVx3dXfmTriadNode>(view.GetDocument()->GetTQuDb().TransientSegment(), WAxTriadTypes::None,
                                                 QVx3dXfmTriadNode::kAllSegments, 1.0);
    // The axes are swapped round: the triad's X is world Y, its Y is world Z and its Z is world X.
    // A mix-up of local and world axes would therefore show in the results.
    triad->UpdateDisplayList(
        PkGeMatrix3d().setCoordSystem({1, 2, 3}, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis, PkGeVector3d::kXAxis));
    view.GetDocument()->GetSceneRoot()->AddChild(triad);
    // The selection refers to the triad through its path, which starts at the scene's root; so the
    // triad has to be a child of it first.
    VOxScenePath path(view.GetDocument()->GetSceneRoot());
    path.Push(triad);
    // PlaneXY has world X as its normal and is seen along -X, though the start direction (1,1,1)
    // leans the other way; its up is the triad's Y, which is world Z. RotateZ is expected to give
    // the same view as PlaneXZ. An arrow and the sphere at the origin give none.
    const struct
    {
        WAxTriadTypes::EHotZone part;
        PkGeVector3d along, up; // null: no such view
    } cases[] = {
        {WAxTriadTypes::PlaneXY, {-1, 0, 0}, {0, 0, 1}}, {WAxTriadTypes::PlaneXZ, {0, 0, -1}, {0, 1, 0}},
        {WAxTriadTypes::RotateZ, {0, 0, -1}, {0, 1, 0}}, {WAxTriadTypes::DragZ, {}, {}},
        {WAxTriadTypes::OriginSphere, {}, {}},
    };
    for (const auto& [part, along, up] : cases) {
        SCOPED_TRACE(part);
        const auto selection = MakeCounted<QVx3dXfmTriadSelection>(path, PkGePoint3d(), triad->FindPart(part));
        const auto camera = LookAt(Along({1, 1, 1}, PkGeVector3d::kZAxis), selection);
        ASSERT_EQ(camera.has_value(), !along.isZeroLength());
        if (!camera)
            continue;
        EXPECT_TRUE(camera->GetViewDirection().isEqualTo(along));
        EXPECT_TRUE(camera->GetUpVector().isEqualTo(up));
        // The target is the triad's origin, and not the picked point, which was passed as (0,0,0).
        EXPECT_TRUE(camera->GetTarget().isEqualTo({1, 2, 3}));
    }
}

// Other modules hand over what they want to be looked at.
TEST_F(LookingAt, TakesAGivenSelection)
{
    bench.Play({"command ID_VIEW_ISO"});
    const SmartPtr<ZOxSelection> side = Select("at 4 1.5 1");
    // Leaves the top face preselected, so that the view along -X below can come from nothing but
    // the side that is handed over.
    Select("at 2 1.5 2");
    ZOxSceneDoc& document = *bench.GetApplication().GetView()->GetDocument();
    document.UI()->OnCmdMsg(ID_LOOK_AT, CN_FRAMEWORK_EVENT, side.get(), nullptr);
    bench.Play({"wait 0"});
    EXPECT_THAT(bench.Print("camera"), testing::HasSubstr("along -1 0 0, up 0 0 1, target 4 1.5 1"));
    // The run used up the preselection as well, and left no command waiting for a pick.
    EXPECT_TRUE(document.GetPreSelectionSet()->IsEmpty());
    EXPECT_FALSE(document.UI()->IsCommandContext());

    // One that comes while the command runs ends it, and the next run asks again.
    bench.Play({"command ID_VIEW_ISO", "command ID_LOOK_AT"});
    document.UI()->OnCmdMsg(ID_LOOK_AT, CN_FRAMEWORK_EVENT, side.get(), nullptr);
    bench.Play({"wait 0"});
    EXPECT_FALSE(document.UI()->IsCommandContext());
    bench.Play({"command ID_LOOK_AT"});
    EXPECT_TRUE(document.UI()->IsCommandContext());
}
} // namespace
