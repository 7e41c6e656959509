// What a command hears of a triad that it lets a manipulator event show.
#include "Command/Triad/ManipulatorEvent.h"

#include "Command/Triad/TriadListener.h"
#include "PickBench.h"
#include "QvVoObjects/Part/PartNode.h"

using testing::ElementsAre;

namespace {
using T = WAxTriadTypes;

// Starts a triad through a manipulator event, drags it by call or by mouse, and compares its place
// and the callbacks that it raises. This subclass writes each callback into a list, so that a test
// can check their order and number. Start adds the triad to the scene and Stop takes it out again,
// which the tests see in the child count of the part's node. Drags need a started event, and while
// the mouse drags, calls that would move or change the triad fail.
class Event : public QVxManipulatorEvent
{
public:
    std::vector<std::string> heard;

private:
    void RaiseSegmentSelectionChange() override { heard.push_back("zone " + std::to_string(GetSelectedHotZone())); }
    // Tells a drag made by a call ("set") from one made with the mouse ("start").
    void RaiseDragStart() override { heard.push_back(GetProgrammaticDragFlag() ? "set" : "start"); }
    void RaiseDrag() override { heard.push_back("drag"); }
    void RaiseDragEnd() override { heard.push_back("end"); }
};

class ManipulatorEvent : public PickBench
{
protected:
    PkGeMatrix3d GetPlace() const
    {
        PkGeMatrix3d place;
        // Fails the test if the event can't give a place, as the matrix would then say nothing.
        EXPECT_EQ(event.GetPendingXformOfManipulator(place), Event::Done);
        return place;
    }

    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    TQuRef<QIxPartNode> node = QIxPartNode::Create(part, *document->GetSceneRoot());
    Event event;
};

TEST_F(ManipulatorEvent, RawValuesAreTheSameWhateverIsDragged)
{
    const PkGeMatrix3d still;
    // Each zone is given the same drag of 1 2 3 and must keep just the part along its own axis or
    // plane: PlaneXZ, for example, moves by 1 0 3.
    const struct
    {
        T::EHotZone zone;
        PkGeVector3d moved; // by 1 2 3
    } moves[] = {{T::OriginSphere, {1, 2, 3}}, {T::DragX, {1, 0, 0}},   {T::DragY, {0, 2, 0}},  {T::DragZ, {0, 0, 3}},
                 {T::PlaneYZ, {0, 2, 3}},      {T::PlaneXZ, {1, 0, 3}}, {T::PlaneXY, {1, 2, 0}}};
    for (const auto& [zone, moved] : moves) {
        SCOPED_TRACE(zone);
        ASSERT_EQ(event.Start(), Event::Done);
        EXPECT_EQ(event.ApplyDrag(zone, {1, 2, 3}, 0), Event::Done);
        PkGeVector3d move;
        double value = 0;
        EXPECT_TRUE(event.GetDisplayDragValue(zone, move, value));
        EXPECT_TRUE(move.isEqualTo(moved)) << move.x << ' ' << move.y << ' ' << move.z;
        EXPECT_TRUE(GetPlace().translation().isEqualTo(moved));
        // Back to the origin, because a stopped event keeps its place and the next zone would
        // start from there.
        EXPECT_EQ(event.RepositionManipulator(still), Event::Done);
        event.Stop();
    }
    ASSERT_EQ(event.Start(), Event::Done);
    // Turning and scaling have no vector; the number passed in has to come back unchanged.
    for (const T::EHotZone zone : {T::RotateZ, T::ScaleX}) {
        EXPECT_EQ(event.ApplyDrag(zone, {}, 0.5), Event::Done);
        PkGeVector3d move;
        double value = 0;
        EXPECT_TRUE(event.GetDisplayDragValue(zone, move, value));
        EXPECT_DOUBLE_EQ(value, 0.5);
    }
}

TEST_F(ManipulatorEvent, TellsEachStepOnce)
{
    ASSERT_EQ(event.Start(), Event::Done);
    event.ApplyDrag(T::DragX, {2, 0, 0}, 0);
    event.ApplyDrag(T::DragX, {2, 0, 0}, 0);
    // The second, identical drag changes neither zone nor offset, so it raises a start and an end
    // with no "zone" or "drag" between them.
    EXPECT_THAT(event.heard, ElementsAre("zone 2", "set", "drag", "end", "set", "end"));

    event.heard.clear();
    EXPECT_TRUE(event.SetSelectedHotZone(T::DragX));
    EXPECT_TRUE(event.SetSelectedHotZone(T::DragX));
    // Unlike a repeated drag, each accepted selection is told, even of the same zone. A refused
    // one isn't.
    EXPECT_FALSE(event.SetSelectedHotZone(T::LabelX));
    EXPECT_THAT(event.heard, ElementsAre("zone 2", "zone 2"));
}

TEST_F(ManipulatorEvent, GoesOnWhereItWasStopped)
{
    // Before Start there is no triad: drags fail, and the position reads -1, -1.
    EXPECT_EQ(event.ApplyDrag(T::DragX, {1, 0, 0}, 0), Event::Failed);
    EXPECT_EQ(event.GetMTBPosition(0, 0), (PkGePoint2d{-1, -1}));
    ASSERT_EQ(event.Start(), Event::Done);
    const size_t children = node->GetChildren().size();
    // A second Start must fail without adding another triad to the node.
    EXPECT_EQ(event.Start(), Event::Failed);
    EXPECT_EQ(node->GetChildren().size(), children);
    event.ApplyDrag(T::DragX, {1, 0, 0}, 0);

    // A copy doesn't take over the running triad, so its end can't remove the original's.
    Event copy = event;
    EXPECT_FALSE(copy.ManipulatorStarted());

    event.Stop();
    EXPECT_EQ(node->GetChildren().size(), children - 1);
    ASSERT_EQ(event.Start(), Event::Done);
    EXPECT_TRUE(GetPlace().translation().isEqualTo({1, 0, 0}));
    // The first argument is what is shown, the second what can be picked. DragX stays visible here
    // but can no longer be selected, and the place survives the change.
    EXPECT_EQ(event.SetDisplayHotZones(T::DragX | T::DragY, T::DragY), Event::Done);
    EXPECT_TRUE(GetPlace().translation().isEqualTo({1, 0, 0}));
    EXPECT_FALSE(event.SetSelectedHotZone(T::DragX));

    // The document goes first, with the triad still shown; Stop has to cope with that, and Start
    // has nothing left to show it in.
    app.CloseDocument(document);
    event.Stop();
    EXPECT_EQ(event.Start(), Event::Failed);
}

TEST_F(ManipulatorEvent, StaysWhileItIsDragged)
{
    QVxTriadListener listener;
    event.SetDisplayHotZones(T::DragX, T::DragX);
    ASSERT_EQ(event.Start(), Event::Done);
    Run(0).AddListener(&listener);
    PumpMessages();
    const CPoint arrow{475, 300};
    Move(arrow);
    Input::Press();
    // The first move gets the drag going, the second takes it to 30 pixels in all. The triad ends
    // at 3, so ten pixels make one unit in this view.
    Move(arrow + CPoint(10, 0));
    Move(arrow + CPoint(30, 0));
    ASSERT_TRUE(event.GetMoveHasStarted());
    EXPECT_FALSE(event.GetProgrammaticDragFlag());
    // While the mouse holds the triad, calls must not move it or change its zones; the same
    // reposition succeeds after the release.
    EXPECT_EQ(event.RepositionManipulator({}), Event::Failed);
    EXPECT_EQ(event.ApplyDrag(T::DragX, {5, 0, 0}, 0), Event::Failed);
    EXPECT_EQ(event.SetDisplayHotZones(T::DragY, T::DragY), Event::Failed);
    Input::Release();
    PumpMessages();
    EXPECT_FALSE(event.GetMoveHasStarted());
    EXPECT_TRUE(GetPlace().translation().isEqualTo({3, 0, 0}));
    EXPECT_EQ(event.RepositionManipulator({}), Event::Done);
    EXPECT_TRUE(GetPlace().isEqualTo({}));
}

// A command may be done with the triad at whatever it hears.
TEST_F(ManipulatorEvent, CanBeEndedByWhatItTells)
{
    struct Passing : Event
    {
        // The four callbacks are numbered in the order of a drag: zone, start, drag, end. The
        // event is ended from within the one that matches.
        void Hear(int step)
        {
            if (step == last)
                end();
        }
        void RaiseSegmentSelectionChange() override { Hear(0); }
        void RaiseDragStart() override { Hear(1); }
        void RaiseDrag() override { Hear(2); }
        void RaiseDragEnd() override { Hear(3); }

        int last = 0;
        std::function<void()> end;
    };
    QVxTriadListener listener;
    Run(0).AddListener(&listener);
    const size_t children = node->GetChildren().size();
    // Eight runs: each of the four steps, once with Stop and once with the event destroyed while
    // its own callback is running.
    for (const bool isDeleted : {false, true})
        for (int last = 0; last < 4; ++last) {
            SCOPED_TRACE(last);
            auto passing = std::make_unique<Passing>();
            passing->SetDisplayHotZones(T::DragX, T::DragX);
            ASSERT_EQ(passing->Start(), Event::Done);
            PumpMessages();
            passing->last = last;
            passing->end = [&] {
                if (isDeleted)
                    passing.reset();
                else
                    passing->Stop();
            };
            Clock::Advance(1000); // no double click
            const CPoint arrow{475, 300};
            Move(arrow);
            Input::Press();
            Move(arrow + CPoint(10, 0));
            // The mouse goes on as if nothing had happened, so the moves and the release also
            // reach a view whose triad is already gone.
            Move(arrow + CPoint(30, 0));
            Input::Release();
            PumpMessages();
            // However it ended, the triad must have left the node.
            EXPECT_EQ(node->GetChildren().size(), children);
            if (isDeleted) {
                EXPECT_FALSE(passing);
                continue;
            }
            EXPECT_FALSE(passing->GetMoveHasStarted());
            // No step has this number, so the event now runs on undisturbed and shows that it can
            // be started again.
            passing->last = -1;
            ASSERT_EQ(passing->Start(), Event::Done);
            EXPECT_EQ(passing->RepositionManipulator({}), Event::Done);
        }
}

} // namespace
