// Moving and turning a coordinate system by its triad, with the mouse and with values beside the cursor.
#include "Bench.h"
#include "Command/UCS/UCSCommands.h"
#include "Command/UCS/UCSManipulators.h"
#include "Command/UCS/UCSPlacementData.h"
#include "KU/SelectionSet.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

namespace {
using testing::HasSubstr;

// Makes the state of the running command available to the tests, which compare it and hand it to
// manipulators and fields.
class Command : public QVxCGUCSCommand
{
public:
    using QVxCGUCSCommand::QVxCGUCSCommand;

    QVxCGUCSState& GetState() { return m_state; }
};

class UCSDragTest : public testing::Test
{
protected:
    // The triad of a new system at (1, 2, 0), whose arrows are 0.8 cm long.
    QVxCGUCSState& Place()
    {
        // Each call begins with a new part, so a test can call this in a loop. The snap steps of 5
        // mm and 15 degrees decide where the drags below end.
        bench.Play({"part", "box 0 0 -2  4 3 0", "view iso", "snap 5 mm 15 deg"});
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        auto owned = std::make_unique<Command>(document);
        // The reference is taken before the pointer is moved away. From then on the document's UI
        // owns the command, so the state returned below is good for as long as that command
        // exists.
        Command& command = *owned;
        document->UI()->AddCommand(std::move(owned));
        command.Execute();
        bench.Play({"move 300 100", "type 10 mm", "key Tab", "type 20 mm", "key Tab", "type 0 mm", "key Enter"});
        return command.GetState();
    }
    static std::wstring GetFields() { return ZOxHeadsUpDisplay::GetHeadsUpDisplay()->GetHUDString(); }

    Bench bench;
    const std::string arrowX = "at 1.73 2 0", shaftZ = "at 1 2 0.35";
    const std::string turnedBy15 = "at 0.134 2.5 0"; // seen along the shaft, that is where the drag starts + 15 degrees
};
} // namespace

TEST_F(UCSDragTest, TypedValuesDoWhatDragsDo)
{
    // The drag along X is 1.4 cm, from 1.73 to 3.13, and snaps to 1.5 cm, which takes the origin
    // from 1 to 2.5. The numbers of the turned axis are the cosine and sine of 15 degrees.
    const std::string moved = "origin 2.5 2 0 x 1 0 0", turned = "origin 1 2 0 x 0.965926 0.258819 0";
    const struct
    {
        // Typed lengths tell the position and not the step, hence 25 mm for a move by 15 mm. 375
        // degrees is a whole turn more than 15 and gives the same axes. A length isn't taken as an
        // angle, so the last row leaves the system as it was.
        std::vector<std::string> steps;
        std::string expected;
    } cases[] = {
        {{"drag " + arrowX + " to at 3.13 2 0"}, moved},
        {{"click " + arrowX, "type 25 mm", "key Enter"}, moved},
        {{"drag " + shaftZ + " to " + turnedBy15}, turned},
        {{"click " + shaftZ, "type 15 deg", "key Enter"}, turned},
        {{"click " + shaftZ, "type 375 deg", "key Enter"}, turned},
        {{"click " + shaftZ, "type 15 mm", "key Enter", "key Esc"}, "origin 1 2 0 x 1 0 0"},
    };
    for (const auto& each : cases) {
        Place();
        bench.Play(each.steps);
        // The steps end with the system still being edited. This Enter puts it into the model.
        bench.Play({"key Enter"});
        EXPECT_THAT(bench.Print("model"), HasSubstr(each.expected)) << each.steps.back();
    }
}

TEST_F(UCSDragTest, FieldsFollowADrag)
{
    Place();
    bench.Play({"press " + arrowX, "move at 2.33 2 0", "move at 3.13 2 0"});
    EXPECT_EQ(GetFields(), L"Move from here ∆X15 mm");
    bench.Play({"release"});
    EXPECT_THAT(GetFields(), Not(HasSubstr(L"mm")));

    // When drags stay pending, the field stays and tells where the system is now.
    KAxUtil::GetPreferences()->GetPartPreferences()->SetKeepDragPending(true);
    // The origin is at 2.5 now, so the arrow is found at 3.23. Another 0.5 cm makes 3 cm, which
    // the field shows as 30 mm from the reference.
    bench.Play({"drag at 3.23 2 0 to at 3.73 2 0"});
    EXPECT_EQ(GetFields(), L"Move from the reference ∆X30 mm");
    // The first Enter settles the 5 mm and the second one makes the system. The value replaces the
    // 30 mm and isn't added to them.
    bench.Play({"type 5 mm", "key Enter", "key Enter"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("origin 0.5 2 0"));
}

TEST_F(UCSDragTest, OriginIsDraggedFreely)
{
    QVxCGUCSState& state = Place();
    const auto origin = MakeCounted<ZOxSelectionSet>();
    origin->Add(MakeCounted<CGUCSTriadSelection>(state.GetTriadNodePath(), PkGePoint3d(),
                                                 state.FindTriadItem(CGUCSTriadNode::OriginSphere)));
    CGUCSFreeMoveManipulator manipulator(state);
    ASSERT_TRUE(manipulator.InterestedInSelectionSet(origin, {}));
    EXPECT_FALSE(CGUCSAxialMoveManipulator(state).InterestedInSelectionSet(origin, {}));

    const PkGeVector3d down = -PkGeVector3d::kZAxis;
    // The lines of sight go straight down and meet the plane of the origin at (1, 2) and (3, 2.7).
    // The 2.7 arrives unchanged, so this drag isn't rounded to the 5 mm of the snap.
    const PkGeLine3d from({1, 2, 5}, down), to({3, 2.7, 5}, down);
    manipulator.StartDrag(nullptr, from);
    EXPECT_FALSE(state.HasTriadNode()); // a copy follows the mouse
    manipulator.Drag(nullptr, from, to);
    manipulator.EndDrag(nullptr);
    bench.Play({"key Enter"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("origin 3 2.7 0"));
}

TEST_F(UCSDragTest, FieldsWorkWithoutACallbackOfTheirOwn)
{
    QVxCGUCSState& state = Place();
    QVxCGUCSHUD fields(nullptr, state);
    fields.Show(&fields, QVxCGUCSDialog::Offsets);
    EXPECT_EQ(GetFields(), L"Move from the reference ∆X10 mm ∆Y20 mm ∆Z0 mm");
    bench.Play({"type 30 mm", "key Tab"});
    // Tab is enough to bring the typed value into the placement, before anything is confirmed with
    // Enter.
    EXPECT_TRUE(state.GetPlacementData()->GetPlacement().translation().isEqualTo({3, 2, 0}));
    fields.Suspend();
    EXPECT_EQ(GetFields(), L"");
    fields.Resume();
    EXPECT_THAT(GetFields(), HasSubstr(L"∆X30 mm"));
}
