// Who gets a view's events: listeners that take them, and the running command's target.
#include "Recording.h"
#include "Workbench.h"

namespace {

class ListenerTest : public Workbench
{
protected:
    ListenerTest()
    {
        root.next = &step;
        command.Execute();
        command.AddListener(&first);
        command.AddListener(&second);
        TakeLog();
    }

    std::string AfterKey(WPARAM key)
    {
        Send(WM_KEYDOWN, key);
        return TakeLog();
    }
    static std::function<YUxTargetStatus(YUxEvent&)> Answering(int idle, int active, RecordingTarget& target)
    {
        return [=, &target](YUxEvent&) {
            return YUxTargetStatus(target.GetState() == YUxEventTarget::Active ? active : idle);
        };
    }

    RecordingComplexState root{"root"};
    RecordingTargetState step{"step"};
    RecordingCommand command{part, "command", &root};
    RecordingTarget first{"first"}, second{"second"};
};

TEST_F(ListenerTest, AnswersDecideWhoGetsTheEvent)
{
    const struct
    {
        int idle, active;
        std::string_view log; // for the key 1, then for the key 2
    } cases[] = {
        {2, 2, "first?1 second?1 step.target?1 | first?2 second?2 step.target?2"},
        // An end that nobody asked for: the key was another listener's.
        {8, 8, "first?1 second?1 step.target?1 | first?2 second?2 step.target?2"},
        {4, 4, "first?1 second?1 step.target?1 | first?2 second?2 step.target?2"},
        {128, 128, "first?1 second?1 step.target?1 | first?2 second?2 step.target?2"},
        {255, 2, "first?1 | first?2"},
        // Taking it activates the listener, which gets the event again and then all others.
        {64, 2, "first?1 first+ first?1 | first?2"},
        {64, 64, "first?1 first+ first?1 | first?2"},
        {64, 8, "first?1 first+ first?1 first-8 | first?2 first+ first?2 first-8"},
        {64, 4, "first?1 first+ first?1 first-4 | first?2 first+ first?2 first-4"},
        {64, 128, "first?1 first+ first?1 first-128 | first?2 first+ first?2 first-128"},
    };
    for (const auto& each : cases) {
        first.onEvent = Answering(each.idle, each.active, first);
        std::string log = AfterKey(1);
        log += " | " + AfterKey(2);
        EXPECT_EQ(log, each.log);
        command.TerminateListener(yux::kCancel);
        TakeLog();
    }
}

TEST_F(ListenerTest, EndsAndPausesWithTheCommand)
{
    first.onEvent = Answering(64, 2, first);
    AfterKey(1);
    EXPECT_TRUE(command.IsListenerActive());

    RecordingTargetState zoomStep("zoom");
    RecordingCommand zoom(part, "zoomCommand", &zoomStep, false);
    zoom.Execute();
    EXPECT_EQ(TakeLog(), "first.suspend step.target.suspend command.suspend zoomCommand+ zoom+ zoom.target+");
    EXPECT_EQ(AfterKey(3), "zoom.target?3");
    UI().TerminateActiveContext(yux::kDone);
    EXPECT_EQ(TakeLog(), "zoom.target-8 zoom-8 zoomCommand-0 step.target.resume first.resume command.resume");

    UI().TerminateActiveContext(yux::kCancel);
    EXPECT_EQ(TakeLog(), "first-4 step.target-4 step-4 root-4 command-4");
    EXPECT_EQ(AfterKey(4), "");
}

TEST_F(ListenerTest, MayBeDestroyedInItsOwnHandler)
{
    auto* doomed = new RecordingTarget("doomed");
    command.AddListener(doomed, true);
    doomed->onEvent = [&](YUxEvent&) {
        command.RemoveListener(doomed);
        delete doomed;
        return YUxTargetStatus(yux::kTake);
    };
    EXPECT_EQ(AfterKey(1), "doomed?1 first?1 second?1 step.target?1");
    EXPECT_EQ(AfterKey(2), "first?2 second?2 step.target?2");
}

TEST_F(ListenerTest, CommonListenersServeEveryCommand)
{
    auto common = std::make_unique<RecordingTarget>("common");
    RecordingTarget* pan = common.get();
    UI().AddCommonListener(std::move(common));
    UI().AddCommonListener(std::make_unique<RecordingTarget>("cube"), true);
    RecordingTargetState newStep("new");
    RecordingCommand newCommand(part, "newCommand", &newStep);
    RecordingTarget own("own");
    newCommand.AddListener(&own);
    newCommand.Execute();
    TakeLog();
    pan->onEvent = [&](YUxEvent& event) { return YUxTargetStatus(event.wParam == 113 ? yux::kTake : yux::kDone); };
    EXPECT_EQ(AfterKey(7), "cube?7 own?7 common?7 new.target?7");
    EXPECT_EQ(AfterKey(113), "cube?113 own?113 common?113 common+ common?113");
}

// The release of Esc must not cancel a second time what its press has brought back.
TEST_F(ListenerTest, EscCancelsOnceWithItsRelease)
{
    step.target.onEvent = nullptr;
    step.target.SetIgnoringEsc(true);
    Send(WM_KEYUP, VK_ESCAPE);
    EXPECT_TRUE(command.IsActive());
    Send(WM_KEYUP, VK_ESCAPE);
    EXPECT_FALSE(command.IsActive());
}

} // namespace
