// How the states of a command follow one another.
#include "Recording.h"
#include "Workbench.h"

namespace {

// A command whose root runs a step that ends with the key that it gets.
class StateTest : public Workbench
{
protected:
    StateTest()
    {
        root.next = &step;
        step.target.onEvent = [](YUxEvent& event) { return YUxTargetStatus(int(event.wParam)); };
        TakeLog(); // of the test before
    }

    void Start()
    {
        command.Execute();
        TakeLog();
    }
    std::string AfterKey(WPARAM key)
    {
        TakeLog();
        Send(WM_KEYDOWN, key);
        return TakeLog();
    }
    void ReActivate(ZOxState& state, int64_t reason) { command.resolver.ReActivate(&state, reason); }

    RecordingComplexState root{"root"};
    RecordingTargetState step{"step"}, other{"other"};
    RecordingCommand command{part, "command", &root};
};

TEST_F(StateTest, StartsFromTheRootInwards)
{
    command.Execute();
    EXPECT_EQ(TakeLog(), "command+ root+ root.first step+ step.target+");
    EXPECT_EQ(command.GetCurrentCommandState(), &step);
    EXPECT_EQ(step.GetCommand(), &command);
    EXPECT_EQ(step.target.GetCommand(), &command);
    EXPECT_EQ(step.GetDocument(), part);
}

TEST_F(StateTest, AsksTheParentWhatFollows)
{
    const struct
    {
        int key;
        ZOxState* next;
        ZOxState* previous;
        std::string_view log;
    } cases[] = {
        {2, &other, &other, "step.target?2"},
        {64, &other, &other, "step.target?64"},
        {8, &other, nullptr,
         "step.target?8 step.done step.target-8 root.finished8 step-8 root.next other+ other.target+"},
        {32, &other, nullptr,
         "step.target?32 step.next step.target-32 root.finished32 step-32 root.next other+ other.target+"},
        {16, nullptr, &other,
         "step.target?16 step.backup step.target-16 root.finished16 step-16 root.previous other+ other.target+"},
        {8, nullptr, nullptr, "step.target?8 step.done step.target-8 root.finished8 step-8 root.next root-8 command-0"},
        {4, nullptr, nullptr,
         "step.target?4 step.cancel step.target-4 root.finished4 step-4 root.next root-4 command-4"},
        // A step that was just cancelled isn't offered to the user again, one that was done is.
        {4, &step, nullptr, "step.target?4 step.cancel step.target-4 root.finished4 step-4 root.next root-4 command-4"},
        {8, &step, nullptr, "step.target?8 step.done step.target-8 root.finished8 step-8 root.next step+ step.target+"},
    };
    for (const auto& each : cases) {
        root.next = &step;
        Start();
        root.next = each.next;
        root.previous = each.previous;
        EXPECT_EQ(AfterKey(each.key), each.log);
    }
}

TEST_F(StateTest, AStepWithoutAnEventTargetIsOverAtOnce)
{
    step.hasTarget = false;
    root.onNext = [&](ZOxState* finished) { return finished ? nullptr : &step; };
    command.Execute();
    EXPECT_EQ(TakeLog(), "command+ root+ root.first step+ root.finished8 step-8 root.next root-8 command-0");
}

TEST_F(StateTest, ReActivateEndsTheChildAndBeginsAnew)
{
    Start();
    root.next = &other;
    ReActivate(root, 33);
    EXPECT_EQ(TakeLog(), "step.target-33 root.finished33 step-33 root+ root.first other+ other.target+");

    // With nothing to run next, the state ends with the reason; one that doesn't run is left alone.
    ReActivate(step, 8);
    EXPECT_EQ(TakeLog(), "");
    root.next = nullptr;
    ReActivate(root, 4);
    EXPECT_EQ(TakeLog(), "other.target-4 root.finished4 other-4 root+ root.first root-4 command-4");
}

TEST_F(StateTest, ReActivateOfATargetStateRenewsItsTarget)
{
    Start();
    ReActivate(step, 33);
    EXPECT_EQ(TakeLog(), "step.target-33 step+ step.target+");
    step.hasTarget = false;
    root.next = nullptr;
    ReActivate(step, 8);
    EXPECT_EQ(TakeLog(), "step.target-8 step+ root.finished8 step-8 root.next root-8 command-0");
}

TEST_F(StateTest, ReActivateWhileTheStateIsCalledEndsNothing)
{
    // Inside OnChildFinished it makes the state be asked for a first child, once.
    Start();
    root.next = &other;
    root.onChildFinished = [&](ZOxState*, int64_t) {
        ReActivate(root, 33);
        ReActivate(root, 33);
    };
    EXPECT_EQ(AfterKey(8),
              "step.target?8 step.done step.target-8 root.finished8 step-8 root.first other+ other.target+");

    // Inside OnNextState it only activates the state.
    root.onChildFinished = nullptr;
    root.onNext = [&](ZOxState*) {
        ReActivate(root, 33);
        return &step;
    };
    ReActivate(root, 33);
    EXPECT_EQ(TakeLog(), "other.target-33 root.finished33 other-33 root+ root.first root+ step+ step.target+");
}

TEST_F(StateTest, ReActivateOfAnOuterStateEndsAllInside)
{
    RecordingComplexState inner("inner");
    inner.next = &step;
    root.next = &inner;
    Start();
    root.next = &other;
    ReActivate(root, 4);
    EXPECT_EQ(TakeLog(), "step.target-4 root.finished4 step-4 inner-4 root+ root.first other+ other.target+");

    // Also when a state inside is just telling its parent of its end.
    root.next = &inner;
    ReActivate(root, 33);
    root.next = &other;
    inner.onChildFinished = [&](ZOxState*, int64_t) { ReActivate(root, 33); };
    EXPECT_EQ(AfterKey(8), "step.target?8 step.done step.target-8 inner.finished8 root.finished33 step-33 inner-33 "
                           "root+ root.first other+ other.target+");
}

// The handler ends the command, and with it the states and the very target that it runs in.
TEST_F(StateTest, AHandlerMayDestroyWhatItRunsIn)
{
    auto* doomed = new RecordingTargetState("doomed");
    root.next = doomed;
    command.Execute();
    doomed->target.onEvent = [&](YUxEvent&) {
        UI().TerminateActiveContext(yux::kCancel);
        delete doomed;
        return YUxTargetStatus(yux::kDone);
    };
    EXPECT_EQ(AfterKey(1), "doomed.target?1 doomed.target-4 doomed-4 root-4 command-4");
    EXPECT_FALSE(UI().IsCommandContext());

    // A parent may delete a child that has just finished.
    root.next = doomed = new RecordingTargetState("doomed");
    command.Execute();
    doomed->target.onEvent = [](YUxEvent&) { return YUxTargetStatus(yux::kDone); };
    root.onChildFinished = [](ZOxState* child, int64_t) { delete child; };
    root.next = nullptr;
    EXPECT_EQ(AfterKey(1), "doomed.target?1 doomed.done doomed.target-8 root.finished8 root.first root-8 command-0");
}

constexpr UINT kCommitted = 24823;

class Listening : public RecordingTargetState
{
public:
    using RecordingTargetState::RecordingTargetState;

    int OnCommit(void* data)
    {
        Note(name + ".commit");
        return data != nullptr;
    }
    DECLARE_MESSAGE_MAP()
};
BEGIN_MESSAGE_MAP(Listening, ZOxTargetState)
ON_FRAMEWORK_EVENT(kCommitted, OnCommit)
END_MESSAGE_MAP()

TEST_F(StateTest, FrameworkEventsReachTheRunningSteps)
{
    Listening listening("step");
    root.next = &listening;
    Start();
    int data = 0;
    EXPECT_TRUE(frame->OnCmdMsg(kCommitted, CN_RELAYED_EVENT, &data, nullptr));
    EXPECT_FALSE(frame->OnCmdMsg(kCommitted, CN_FRAMEWORK_EVENT, nullptr, nullptr)); // answered 0: others may hear it
    EXPECT_FALSE(frame->OnCmdMsg(kCommitted, CN_COMMAND, &data, nullptr));
    EXPECT_EQ(TakeLog(), "step.commit step.commit");

    // Posted to a state, a command arrives after the message, unless the state is gone by then.
    PostCommand(&listening, kCommitted);
    PumpMessages();
    EXPECT_EQ(TakeLog(), "step.commit");
    UI().TerminateDynamicContexts();
}

} // namespace
