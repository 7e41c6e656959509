// How the user moves and turns something with the triad, and what the command that embeds the state hears of it.
#include "Command/MoveRotate/XfmCmdState.h"
#include "Bench.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VO/SceneUtil.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "tqu/TxnMgr.h"

#include <numbers>

namespace {
using T = WAxTriadTypes;
using testing::HasSubstr;

// Writes down what it hears, and moves an object at (0,0,1).
class Mover : public QVx3dXfmCmdState
{
public:
    // Empties the record as it returns it, so each check sees only what happened since the last
    // one.
    std::string TakeHeard() { return std::exchange(m_heard, {}); }

    void OnActivateEvent() override { m_heard += "active "; }
    // Asks for the setting from inside the event, so the word also proves that the new value holds
    // by the time the command is told.
    void OnMoveTriadOnlyToggledEvent() override { m_heard += IfMoveTriadOnly() ? "triad-only " : "both "; }
    void OnTriadSegmentSelectionChangeEvent() override { m_heard += "segment "; }
    void OnStartApplySequenceEvent() override { m_heard += "first "; }
    void OnStartMoveSequenceEvent() override { m_heard += "start "; }
    void OnTriadMoveEvent() override { m_heard += "triad "; }
    void OnObjectMoveEvent() override { m_heard += "object "; }
    void OnEndMoveSequenceEvent() override { m_heard += "end "; }
    void OnUndoMoveSequenceEvent() override { m_heard += "undone "; }
    void OnTerminateEvent() override { m_heard += "over "; }
    // The object starts elsewhere than the triad, at 0 0 1 and not 4 3 2. A mix-up of the two
    // placements would show in the results.
    const PkGeMatrix3d& GetInitialXformOfObject() const override { return m_object; }
    bool IfCannotAssumeAnythingAboutTransactions() const override { return false; }

private:
    std::string m_heard;
    PkGeMatrix3d m_object = PkGeMatrix3d().setToTranslation({0, 0, 1});
};

// The smallest command that can run the state: it owns the mover and leads to it through a
// resolver. The mover is declared first, so it is destroyed last and the resolver never points to
// something gone.
class MoveCmd : public ZOxDocStateCmd
{
public:
    explicit MoveCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    Mover mover;

private:
    ZOxTargetStateResolver m_resolver{&mover};
};

class XfmCmdStateTest : public testing::Test
{
protected:
    // The triad stands at a corner of a box.
    MoveCmd* AddCommand()
    {
        // The size of the window is fixed because Click aims by pixels around the triad and the
        // menu tests use places in the window.
        bench.Play({"part", "size 500 400", "box 0 0 0  4 3 2", "view iso"});
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        auto made = std::make_unique<MoveCmd>(document);
        made->mover.SetInitialXformOfTriad(PkGeMatrix3d().setToTranslation({4, 3, 2}));
        // The user interface takes ownership in the next line, so the plain pointer must be taken
        // before. It stays usable only as long as the document keeps the command.
        MoveCmd* added = made.get();
        document->UI()->AddCommand(std::move(made));
        return added;
    }

    void Start()
    {
        command->Execute();
        bench.Play({"wait 0"});
    }

    // In the middle of what the triad shows of a segment.
    void Click(T::EHotZone zone)
    {
        // Halves of a ring lie between two axes: their sum has the length of the root of 2, so 45
        // times half that root puts the place exactly 45 pixels from the origin, in the middle of
        // the quarter. The planes use 24 along both axes.
        constexpr double kArrow = 70, kRing = 45 * std::numbers::sqrt2 / 2, kPlane = 24; // pixels
        const PkGeVector3d x = PkGeVector3d::kXAxis, y = PkGeVector3d::kYAxis, z = PkGeVector3d::kZAxis;
        const std::map<T::EHotZone, PkGeVector3d> places = {
            {T::OriginSphere, {}},         {T::DragX, x * kArrow},         {T::DragY, y * kArrow},
            {T::DragZ, z * kArrow},        {T::RotateX, (y + z) * kRing},  {T::RotateY, (z + x) * kRing},
            {T::RotateZ, (x + y) * kRing}, {T::PlaneYZ, (y + z) * kPlane}, {T::PlaneXZ, (z + x) * kPlane},
            {T::PlaneXY, (x + y) * kPlane}};
        // The pending placement is that of the moment, also in the middle of a step, and is given
        // in the part being edited. The click needs a place in the root, which differs when the
        // part is edited inside an assembly.
        const PkGeMatrix3d triad = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot() * mover.GetPendingXformOfTriad();
        const PkGePoint3d origin = PkGePoint3d::kOrigin + triad.translation();
        const JOxDrawTarget& target = *VOxSceneUtil::GetActiveGraphicsContext()->GetDrawTarget();
        // The offsets are in pixels, so they are scaled by what one pixel measures in the model at
        // the origin of the triad. The matrix turns them with the triad, and its position enters
        // only through the origin.
        const PkGePoint3d place =
            origin + triad * places.at(zone) * VOxDataUtil::DeviceToWorldAtPoint(target, 1, origin);
        std::ostringstream step;
        step << "click at " << place.x << ' ' << place.y << ' ' << place.z;
        bench.Play({step.str()});
    }

    // Gives the position and, if the x axis has moved, the angle of that axis about z: an x axis
    // along -y reads "turned -90". Adding 0.0 makes a negative zero print as a plain 0.
    static std::string Describe(const PkGeMatrix3d& place)
    {
        const PkGeVector3d origin = place.translation(), x = place * PkGeVector3d::kXAxis;
        std::ostringstream text;
        text << std::setprecision(4) << origin.x + 0.0 << ' ' << origin.y + 0.0 << ' ' << origin.z + 0.0;
        if (!x.isEqualTo(PkGeVector3d::kXAxis))
            text << " turned " << std::lround(std::atan2(x.y, x.x) * 180 / std::numbers::pi);
        return text.str();
    }
    std::string GetTriad() const { return Describe(mover.GetPendingXformOfTriad()); }
    // Triad first, then object, as both stand after the last accepted step. A step that is still
    // pending shows in GetTriad but not here.
    std::string GetApplied() const
    {
        return Describe(mover.GetAppliedXformOfTriad()) + ", " + Describe(mover.GetAppliedXformOfObject());
    }

    // The order counts: AddCommand plays steps on the bench, so the bench has to exist first, and
    // the reference needs the command.
    Bench bench;
    MoveCmd* command = AddCommand();
    Mover& mover = command->mover;
};

TEST_F(XfmCmdStateTest, SegmentDecidesWhatIsTyped)
{
    // The turn makes the triad's x point along -y of the model and its y along x. Typing 5 mm for
    // x thus goes from 4 3 2 to 4 2.5 2, which also proves that values count along the triad and
    // not the model.
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(-std::numbers::pi / 2, PkGeVector3d::kZAxis);
    mover.SetInitialXformOfTriad(PkGeMatrix3d().setToTranslation({4, 3, 2}) *
                                 turn); // no axis points away from the user
    Start();
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("40 mm"));
    const struct
    {
        T::EHotZone zone;
        const char* focus;
        const char* text;
        // Where the triad stands after the case. Each case goes on from the one before, so they
        // can't be reordered. In the plane and origin cases the value goes into the first field
        // only. A bare 10 counts as millimetres, and after RotateZ has undone the turn, x points
        // along the model again: 1 cm leads from 5 to 6.
        const char* triad;
    } cases[] = {
        {T::DragX, "RVEC_X", "5 mm", "4 2.5 2 turned -90"},
        {T::DragY, "RVEC_Y", "5 mm", "4.5 2.5 2 turned -90"},
        {T::DragZ, "RVEC_Z", "-1 cm", "4.5 2.5 1 turned -90"},
        {T::PlaneYZ, "RVEC_Y", "5 mm", "5 2.5 1 turned -90"},
        {T::PlaneXZ, "RVEC_X", "5 mm", "5 2 1 turned -90"},
        {T::PlaneXY, "RVEC_X", "-10 mm", "5 3 1 turned -90"},
        {T::OriginSphere, "RVEC_X", "10", "5 2 1 turned -90"},
        {T::RotateZ, "RVEC_A", "90 deg", "5 2 1"},
        {T::DragX, "RVEC_X", "1 cm", "6 2 1"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.triad);
        Click(each.zone);
        EXPECT_EQ(mover.GetSelectedTriadSegment(), each.zone);
        EXPECT_THAT(bench.Print("focus"), HasSubstr(each.focus));
        // A typed value takes effect only after a short pause, which the wait outlasts.
        bench.Play({std::string("type ") + each.text, "wait 600"});
        EXPECT_EQ(GetTriad(), each.triad);
    }
    bench.Play({"push Common_Ok"});
    EXPECT_EQ(mover.GetFinalButtonPressed(), QVx3dXfmCmdState::Ok);
    EXPECT_EQ(Describe(mover.GetAppliedXformOfTriad()), "6 2 1");
    EXPECT_FALSE(command->IsActive());
}

TEST_F(XfmCmdStateTest, CommandFollowsTheSteps)
{
    // Until a button was pushed, the state answers Cancel.
    EXPECT_EQ(mover.GetFinalButtonPressed(), QVx3dXfmCmdState::Cancel);
    Start();
    EXPECT_EQ(mover.TakeHeard(), "both active ");
    EXPECT_EQ(GetApplied(), "4 3 2, 0 0 1");

    Click(T::DragX);
    EXPECT_EQ(mover.TakeHeard(), "segment ");
    bench.Play({"type 5 mm", "wait 600"});
    // "first" is heard once, before the first step that moves anything; the later step below
    // begins with "start" alone.
    EXPECT_EQ(mover.TakeHeard(), "first start triad object ");
    // While a step is pending, these settings are refused and return false, and nothing of them is
    // applied.
    EXPECT_FALSE(mover.SetIfRepeatable(true));
    EXPECT_FALSE(mover.SetMoveTriadOnly(true));
    EXPECT_FALSE(mover.RepositionTriad({}));
    EXPECT_EQ(GetApplied(), "4 3 2, 0 0 1") << "until the step is accepted";

    // Choosing another segment accepts the pending step. Its end is reported before the new
    // segment, and only now do triad and object both count as moved by 0.5.
    Click(T::DragY);
    EXPECT_EQ(mover.TakeHeard(), "end segment ");
    EXPECT_EQ(GetApplied(), "4.5 3 2, 0.5 0 1");
    EXPECT_TRUE(mover.TransformedAtLeastOnce());
    // From here the triad moves alone: the step brings no "object", and the object stays at 0.5 0
    // 1 while the triad goes to 4.5 4 2. OK accepts the pending step before the command ends.
    EXPECT_TRUE(mover.SetMoveTriadOnly(true));
    EXPECT_EQ(mover.TakeHeard(), "triad-only ");
    bench.Play({"type 1 cm", "wait 600", "push Common_Ok"});
    EXPECT_EQ(mover.TakeHeard(), "start triad end over ");
    EXPECT_EQ(GetApplied(), "4.5 4 2, 0.5 0 1");

    // Repositioning is possible again once the command is over, and the next start begins there.
    EXPECT_TRUE(mover.RepositionTriad(PkGeMatrix3d().setToTranslation({1, 1, 1})));
    Start();
    EXPECT_EQ(GetTriad(), "1 1 1");
}

// What was typed isn't lost or half done: it counts as it stands, or the user is told.
TEST_F(XfmCmdStateTest, NothingEndsWhileAValueIsWrong)
{
    // Makes Apply available, so that all three ways to accept can be tried against the wrong
    // value.
    mover.SetIfRepeatable(true);
    Start();
    Click(T::DragX);
    // While it was being typed, 10 was a valid length and moved the triad from 4 to 5. The unit of
    // an angle then makes the text invalid; OK, Apply and Enter must all leave the command
    // running.
    bench.Play({"type 10 deg", "push Common_Ok", "push Common_Apply", "key Enter"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("invalid"));
    EXPECT_TRUE(command->IsActive());
    EXPECT_EQ(GetTriad(), "5 3 2") << "as long as 10 was a length";
    bench.Play({"key Esc"});
    EXPECT_FALSE(command->IsActive());
    EXPECT_EQ(mover.GetFinalButtonPressed(), QVx3dXfmCmdState::Cancel);

    // Cancelling took back the 1 cm, so the second run starts from 4 again. Enter comes before the
    // pause is over and must still count the 5 mm, which gives 4.5.
    Start();
    Click(T::DragX);
    bench.Play({"type 5 mm", "key Enter"}); // before the pause
    EXPECT_FALSE(command->IsActive());
    EXPECT_EQ(GetApplied(), "4.5 3 2, 0.5 0 1");
}

TEST_F(XfmCmdStateTest, UndoTakesStepsBackOneByOne)
{
    Start();
    Click(T::DragX);
    bench.Play({"type 5 mm", "wait 600"});
    Click(T::DragY);
    // Undo takes back the y step alone and keeps the x step, so the triad is at 4.5 and its field
    // shows 45 mm. No segment stays selected, as the one in use belonged to the step that is gone.
    bench.Play({"type 5 mm", "wait 600", "push Common_Undo"});
    EXPECT_EQ(GetTriad(), "4.5 3 2");
    EXPECT_EQ(mover.GetSelectedTriadSegment(), T::None);
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("45 mm"));

    // The setting is switched after the step was made. Undo brings back what held before that
    // step, the setting included, so the object returns to 0 0 1 with the triad and nothing is
    // left to undo.
    mover.SetMoveTriadOnly(true); // the object goes back all the same
    bench.Play({"push Common_Undo"});
    EXPECT_FALSE(mover.IfMoveTriadOnly());
    EXPECT_EQ(GetApplied(), "4 3 2, 0 0 1");
    EXPECT_FALSE(mover.TransformedAtLeastOnce());
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"Common_Undo\" disabled"));
}

TEST_F(XfmCmdStateTest, TriadIsPlacedAnewByCoordinatesAndAlongGeometry)
{
    Start();
    // In this mode the fields take coordinates and not distances to move by: 1 cm puts x at 1,
    // where a drag would have led from 4 to 5. Tab goes on to y, and z keeps its 2.
    bench.Play({"push QVxTriadQtRedefineTriad", "type 1 cm", "wait 600", "key Tab", "type 7 mm", "wait 600"});
    EXPECT_EQ(GetTriad(), "1 0.7 2");

    Click(T::OriginSphere); // accepts them, and asks for a point
    // The corner of the box that is clicked becomes the new origin, and this also ends the
    // redefining.
    bench.Play({"click at 4 0 2"});
    EXPECT_EQ(GetTriad(), "4 0 2");
    EXPECT_FALSE(mover.IsInRedefineMode());
    EXPECT_EQ(mover.GetSelectedTriadSegment(), T::None);
}

TEST_F(XfmCmdStateTest, ContextMenuOffersTheSame)
{
    mover.SetIfRepeatable(true);
    Start();
    // The answer is given in advance, since the menu opens and closes within the right click.
    bench.Play({"answer \"Move Triad Only\"", "rightclick 450 30"});
    EXPECT_TRUE(mover.IfMoveTriadOnly());
    bench.Play({"answer Apply", "rightclick 450 30"});
    EXPECT_EQ(mover.GetFinalButtonPressed(), QVx3dXfmCmdState::Apply);

    mover.SetIfRepeatable(false);
    mover.SetMoveTriadOnlyEnabled(false);
    Start();
    // The step is expected to fail: with Apply or the switch for the triad not available, the menu
    // has nothing that fits the answer.
    bench.Play({"answer Apply", "fails rightclick 450 30"});
    bench.Play({"answer \"Move Triad Only\"", "fails rightclick 450 30"});
}

// The triad belongs to no document: it stays while the model changes, and doesn't come back with an undo.
TEST_F(XfmCmdStateTest, TriadOutlastsChangesOfTheModel)
{
    const TQuRef<KYxComponent> part = KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb());
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(part);
    // The triad is a child of the part's own scene node, so one child more or less tells whether
    // it is shown.
    const size_t before = node->GetChildren().size();
    Start();
    EXPECT_EQ(node->GetChildren().size(), before + 1);
    // Changes the model while the triad is shown. The click afterwards proves that the triad can
    // still be hit, not just that its node is there.
    bench.Play({"box 6 0 0  7 1 1"});
    Click(T::DragX);
    EXPECT_EQ(mover.GetSelectedTriadSegment(), T::DragX);
    // The box was added while the triad stood there. Undoing and redoing it must not bring the
    // triad back after Esc has removed it.
    bench.Play({"key Esc", "undo"});
    EXPECT_EQ(node->GetChildren().size(), before);
    bench.Play({"redo", "undo"});
    EXPECT_EQ(node->GetChildren().size(), before);

    uint32_t preview = 0;
    // The triad appears inside a transaction that is then aborted. It must survive that, and still
    // go when the command ends.
    TQuTxnMgr::StartTxn(&KAxDocUtil::GetActiveDocument()->GetTQuDb(), L"Preview", preview);
    Start();
    TQuTxnMgr::AbortTxns(preview);
    EXPECT_EQ(node->GetChildren().size(), before + 1);
    bench.Play({"key Esc"});
    EXPECT_EQ(node->GetChildren().size(), before);
}

TEST_F(XfmCmdStateTest, TriadWorksInTheOccurrenceThatIsEdited)
{
    ZOxSceneDoc* part = KAxDocUtil::GetActiveDocument();
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(KYxComponent::Of(part->GetTQuDb()));
    bench.Play({"assembly", "size 500 400"});
    ZOxSceneDoc* assembly = KAxDocUtil::GetActiveDocument();
    VOxScenePath path(assembly->GetSceneRoot());
    // The same node hangs in the assembly twice, at x = -10 and x = 10. The path goes through the
    // second only, so a mix-up of the occurrences would put the triad 20 off.
    for (const double x : {-10, 10}) {
        const auto occurrence = TQuNew<VOxGroupNode>(assembly->GetTQuDb().TransientSegment());
        occurrence->SetMatrix(PkGeMatrix3d().setToTranslation({x, 0, 0}));
        occurrence->AddChild(node);
        assembly->GetSceneRoot()->AddChild(occurrence);
        if (x > 0)
            path.Push(occurrence);
    }
    path.Push(node);
    assembly->GetInPlaceEditor()->Connect(part, path);
    bench.Play({"view iso"});

    // The place is given in the assembly. Less the 10 of the occurrence, x = 14 becomes the 4 that
    // the triad has within the part.
    EXPECT_TRUE(mover.GlobalRepositionTriad(PkGeMatrix3d().setToTranslation({14, 3, 2})));
    Start();
    EXPECT_EQ(GetTriad(), "4 3 2");
    Click(T::DragX);
    EXPECT_EQ(mover.GetSelectedTriadSegment(), T::DragX);
    // OK follows without a pause, so the typed value must be taken up by the button. The same step
    // then reads 4.5 in the part and 14.5 in the assembly.
    bench.Play({"type 5 mm", "push Common_Ok"});
    EXPECT_EQ(Describe(mover.GetAppliedXformOfTriad()), "4.5 3 2");
    EXPECT_EQ(Describe(mover.GetGlobalAppliedXformOfTriad()), "14.5 3 2");
    // The editor still refers to the part and the path, so the link is cut before the test ends
    // and its documents go.
    assembly->GetInPlaceEditor()->Disconnect();
}
} // namespace
