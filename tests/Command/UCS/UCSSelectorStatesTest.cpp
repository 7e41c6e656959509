// The steps in which the user places a coordinate system: what the triad follows, what is taken, and what keys do.
#include "Command/UCS/UCSSelectorStates.h"
#include "Bench.h"
#include "Command/UCS/UCSPlacementData.h"
#include "Command/UCS/UCSState.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"

namespace {
using Triad = CGUCSTriadNode;

// The command is already running when a test begins, so the first move or click gives the origin.
class PlacingSystem : public testing::Test
{
protected:
    PlacingSystem() { bench.Play({"part", "box 0 0 0  4 3 2", "view iso", "command ID_UCS_CREATE"}); }

    // Looks up the innermost running state on each call, because tests end the command and begin
    // it again. It may be called only while the command runs, and a reference from it shouldn't be
    // kept beyond that.
    QVxCGUCSState& GetState() const
    {
        const ZOxSceneDoc* document = bench.GetApplication().GetView()->GetDocument();
        auto* resolver = dynamic_cast<ZOxTargetStateResolver*>(document->UI()->GetActiveCommand()->GetResolver());
        return dynamic_cast<QVxCGUCSState&>(*resolver->GetRunningStates().back());
    }
    const PkGeMatrix3d& GetPlacement() const { return GetState().GetPlacementData()->GetPlacement(); }
    PkGePoint3d GetOrigin() const { return PkGePoint3d::kOrigin + GetPlacement().translation(); }

    // The head of the Z axis, which keeps its distance from the origin on the screen.
    void PickArrow()
    {
        const JOxDrawTarget& target = *bench.GetApplication().GetView()->GetGraphicsContext()->GetDrawTarget();
        const PkGePoint3d pixel = target.WorldToDevice(GetOrigin());
        // Device y grows downwards, so subtracting 55 goes up from the origin. The pixel is worked
        // out on each call, as the triad may have moved.
        bench.Play({"click " + std::to_string(int(pixel.x)) + ' ' + std::to_string(int(pixel.y) - 55)});
    }

    // What the model has of it in the end.
    std::string GetSystem()
    {
        // Cuts the line of the first system out of the printed model, and gives an empty text if
        // there is none. Tests use that to see that nothing was made.
        const std::string model = bench.Print("model");
        const size_t start = model.find("ucs ");
        return start == std::string::npos ? "" : model.substr(start, model.find('\n', start) - start);
    }

    Bench bench;
};
} // namespace

TEST_F(PlacingSystem, TheTriadFollowsTheCursor)
{
    for (const PkGePoint3d& point :
         {PkGePoint3d(4, 3, 2), PkGePoint3d(2, 0, 2)}) { // a corner, and the middle of an edge
        bench.Play(
            {"move at " + std::to_string(point.x) + ' ' + std::to_string(point.y) + ' ' + std::to_string(point.z)});
        EXPECT_TRUE(GetOrigin().isEqualTo(point)) << point.x;
    }

    // Beside the model it moves in the plane through the middle of what is seen.
    const VOxGraphicsContext& graphics = *bench.GetApplication().GetView()->GetGraphicsContext();
    bench.Play({"move 100 100"});
    const PkGePoint3d pixel = graphics.GetDrawTarget()->WorldToDevice(GetOrigin());
    EXPECT_NEAR(pixel.x, 100, 1);
    EXPECT_NEAR(pixel.y, 100, 1);
    const JOxWorldCamera& camera = graphics.GetCamera();
    // The vector from the camera's target to the origin has no part along the view direction, so
    // the origin lies in the plane through the target that faces the viewer.
    EXPECT_NEAR((GetOrigin() - camera.GetTarget()).dotProduct(camera.GetViewDirection()), 0, 1e-9);
}

TEST_F(PlacingSystem, SettledValuesStay)
{
    bench.Play({"move at 4 0 2", "type 50 mm", "key Tab", "type 7 mm"});
    // 50 mm and 7 mm are typed for X and Y, while Z keeps the 2 that the cursor gave.
    EXPECT_TRUE(GetOrigin().isEqualTo({5, 0.7, 2}));
    bench.Play({"move at 4 3 2"});
    EXPECT_TRUE(GetOrigin().isEqualTo({5, 0.7, 2})) << "nothing moves while somebody types";
    bench.Play({"key Enter"});
    EXPECT_EQ(GetState().GetActiveStep(), GetState().GetTriadSelector());
    EXPECT_TRUE(GetOrigin().isEqualTo({5, 0.7, 2}));
}

TEST_F(PlacingSystem, TheMouseGivesWhatIsntTyped)
{
    bench.Play({"move at 4 0 2", "type 10 mm", "key Tab", "move at 4 3 2"});
    // Tab has settled X at 1 cm, so the corner at (4, 3, 2) gives just Y and Z.
    EXPECT_TRUE(GetOrigin().isEqualTo({1, 3, 2}));
    bench.Play({"click 5 5", "key Enter"});
    // The click beside the model gives Y and Z values that depend on the view, so the comparison
    // stops after X.
    EXPECT_THAT(GetSystem(), testing::StartsWith("ucs \"UCS1\" origin 1 "));
}

TEST_F(PlacingSystem, AnOpenFieldFollowsTheMouseUntilSomethingIsTyped)
{
    for (const char* key : {"key Tab", "key Left"}) { // the caret alone changes nothing
        bench.Play({"move at 4 0 2", "type 10 mm", "key Tab"});
        // Compared as a std::string, since two char pointers would be compared by address. Tab is
        // already part of the steps above and isn't pressed a second time.
        if (key != std::string("key Tab"))
            bench.Play({key});
        // The Y field is open but untouched, so it takes the 3 of the last place. The first Enter
        // settles the origin and the second one makes the system.
        bench.Play({"move at 0 0 0", "move at 4 3 2", "key Enter", "key Enter"});
        EXPECT_THAT(GetSystem(), testing::StartsWith("ucs \"UCS1\" origin 1 3 2 ")) << key;
        bench.Play({"undo", "command ID_UCS_CREATE"});
    }
}

TEST_F(PlacingSystem, IsOfferedAsSoonAsItIsComplete)
{
    const auto canFinish = [&] { return bench.Print("command ID_UCS_DONE") == "enabled\n"; };
    // One click gives the origin, and with the axes as they are that is a whole system. The second
    // click gives X a direction, after which Y needs one too.
    bench.Play({"click at 4 0 2"});
    EXPECT_TRUE(canFinish());
    bench.Play({"click at 4 3 2"});
    EXPECT_FALSE(canFinish()) << "the Y axis has no direction yet";
    // Esc goes back to the step that was interrupted and doesn't end the command, so the click
    // below still gives the direction of Y.
    bench.Play({"command ID_UCS_RELOCATE", "move 300 100", "wait 300", "key Esc"});
    EXPECT_FALSE(canFinish()) << "another place was given up";
    bench.Play({"click at 0 0 2"});
    // The third click makes the system without Enter. From (4, 0, 2), X points to (4, 3, 2) and Y
    // to (0, 0, 2), and Z follows as their cross product.
    EXPECT_EQ(GetSystem(), "ucs \"UCS1\" origin 4 0 2 x 0 1 0 y -1 0 0 z 0 0 1");

    // From the menu too the command ends, and clicks select again.
    bench.Play({"command ID_UCS_CREATE", "click at 4 3 2", "answer Finish", "rightclick 5 5", "click at 2 1.5 2"});
    EXPECT_THAT(bench.Print("selection"), testing::HasSubstr("face"));
}

TEST_F(PlacingSystem, APointIsTakenOnlyOnce)
{
    bench.Play({"click at 4 0 2"});
    const auto isOffered = [&](const std::string& place) {
        // The cursor first goes beside the model, so that an earlier highlight can't be mistaken
        // for a new one.
        bench.Play({"move 5 5", "move " + place});
        return !bench.Print("preview").empty();
    };
    EXPECT_FALSE(isOffered("at 4 0 2"));
    EXPECT_TRUE(isOffered("at 4 3 2"));
    bench.Play({"click at 4 3 2"});
    EXPECT_FALSE(isOffered("at 4 3 2"));
    bench.Play({"click at 0 0 2"});
    EXPECT_EQ(GetSystem(), "ucs \"UCS1\" origin 4 0 2 x 0 1 0 y -1 0 0 z 0 0 1");
}

TEST_F(PlacingSystem, AnAxisTurnsTowardsAPoint)
{
    bench.Play({"move at 4 0 2", "type 10 mm", "key Tab", "type 0 mm", "key Tab", "type 0 mm", "key Enter"});
    const PkGePoint3d point{4, 3, 2};
    const struct
    {
        Triad::EHotZone zone;
        PkGeVector3d axis;
    } cases[] = {{Triad::PointX, PkGeVector3d::kXAxis},
                 {Triad::PointY, PkGeVector3d::kYAxis},
                 {Triad::PointZ, PkGeVector3d::kZAxis}};
    for (const auto& [zone, axis] : cases) {
        GetState().SetActiveHotZone(zone, Triad::PointKind, {});
        // Goes straight to picking a direction for this zone, without a click on the triad.
        GetState().SetNextStep(GetState().GetDirPointSelector(), yux::kNext);
        bench.Play({"click at 4 3 2"});
        // From (1, 0, 0) to the corner it is (3, 3, 2), brought to length 1. The cases run one
        // after another on the same triad, so each begins with the axes that the one before has
        // turned.
        EXPECT_TRUE((GetPlacement() * axis).isEqualTo((point - GetOrigin()).normal())) << zone;
        EXPECT_EQ(GetState().GetActiveStep(), GetState().GetTriadSelector());
    }
    EXPECT_TRUE(GetOrigin().isEqualTo({1, 0, 0}));
}

TEST_F(PlacingSystem, KeysEndWhatIsGoingOn)
{
    constexpr const char* kInserted = "ucs \"UCS1\" origin 0 0 0 x 1 0 0 y 0 1 0 z 0 0 1";
    constexpr const char* kRaised = "ucs \"UCS1\" origin 0 0 1 x 1 0 0 y 0 1 0 z 0 0 1";
    const struct
    {
        const char* name;
        std::vector<std::string> steps; // with the triad at the model's origin, before the user picks a part of it
        const char* system;
    } cases[] = {
        {"Enter makes it", {"key Enter"}, kInserted},
        {"Esc ends the command", {"key Esc", "key Enter"}, ""},
        {"the first Enter only settles the value", {"pick arrow", "type 10 mm", "key Enter"}, ""},
        {"the second one makes it", {"pick arrow", "type 10 mm", "key Enter", "key Enter"}, kRaised},
        {"Esc takes a typed value back", {"pick arrow", "type 10 mm", "key Esc", "key Enter"}, kInserted},
        {"what is no length isn't settled", {"pick arrow", "type 10 deg", "key Enter", "key Enter"}, ""},
        {"Esc leaves the arrow", {"pick arrow", "key Esc", "key Enter"}, kInserted},
        {"and ends the command afterwards", {"pick arrow", "key Esc", "key Esc", "key Enter"}, ""},
        {"a new place is given up", {"command ID_UCS_RELOCATE", "move at 4 3 2", "key Esc", "key Enter"}, kInserted},
    };
    for (const auto& [name, steps, system] : cases) {
        SCOPED_TRACE(name);
        // Typing zero three times puts the triad at the model's origin, whatever the cursor is
        // over. Enter then settles it, so the steps of each case begin with the triad in place.
        bench.Play({"move 100 100", "type 0 mm", "key Tab", "type 0 mm", "key Tab", "type 0 mm", "key Enter"});
        for (const std::string& step : steps)
            if (step == "pick arrow")
                PickArrow();
            else
                bench.Play({step});
        EXPECT_EQ(GetSystem(), system);
        // Undo is played only if the case made a system, because otherwise it would take back
        // something else. The command then begins anew for the next case.
        if (*system)
            bench.Play({"undo"});
        bench.Play({"command ID_UCS_CREATE"});
    }
}
