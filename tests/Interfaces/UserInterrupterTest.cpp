// Esc while the modeler computes.
#include "Interfaces/UserInterrupter.h"
#include "Bench.h"
#include "Hands.h"
#include "Windows/Drawing/Icon.h"
#include "ZOUI/Frame/MainFrame.h"

#include <functional>
#include <thread>

namespace {

// Puts an Esc into the input queue as a real key press would: down, then up. It doesn't wait for
// the watch to see it, so callers follow it with IsInterruptedSoon or a sleep.
void PressEsc()
{
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
}

// Whether the watch notices something, for which it has a little time.
bool IsInterruptedSoon(QVxVYxUserInterrupter& interrupter, int milliseconds = 2000)
{
    // The helper thread writes this through a reference, which is sound because the thread is
    // joined before the value is read.
    bool isInterrupted = false;
    std::thread([&] { // where the answer doesn't depend on waiting messages
        const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
        while (!(isInterrupted = interrupter.IsInterrupted()) && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
    })
        .join();
    return isInterrupted;
}

// Does something each time the kernel asks the user.
class Meanwhile
{
public:
    // The action runs inside the kernel's own query for input, so it may look at the application
    // in the middle of a computation.
    explicit Meanwhile(std::function<void()> action) { Input::SetSource(std::move(action)); }
    Meanwhile(const Meanwhile&) = delete;
    // The action usually captures locals of the test, so it has to be taken out before they go.
    ~Meanwhile() { Input::SetSource({}); }
};

// In the middle of work that goes on until the watch has surely noticed.
void PressEscDuringLongWork()
{
    PressEsc();
    std::this_thread::sleep_for(std::chrono::seconds(1));
}

class UserInterrupter : public testing::Test
{
protected:
    // In milliseconds. An expected "no" has to wait this long, or it would prove nothing because
    // the watch hadn't looked yet.
    static constexpr int kLongerThanAPoll = 250;

    Bench bench;
    // Declared after the bench, so a watch that a test leaves running ends before the application
    // does.
    QVxVYxUserInterrupter interrupter;
};

TEST_F(UserInterrupter, CountsWhatIsPressedWhileItWatches)
{
    PressEsc();
    interrupter.Start();
    EXPECT_FALSE(IsInterruptedSoon(interrupter, kLongerThanAPoll)) << "pressed before";
    // Removes the early Esc from the queue, so that the next yes can come only from the second
    // one.
    PumpMessages();
    PressEsc();
    EXPECT_TRUE(IsInterruptedSoon(interrupter));
    Input::KeyDown('A');
    // The yes on the helper thread didn't use up the Esc. Asking on this thread says yes once more
    // and takes the waiting keys along, the A included, so the next answer is no.
    EXPECT_TRUE(interrupter.IsInterrupted());
    EXPECT_FALSE(interrupter.IsInterrupted()) << "the keys that waited are gone";
    interrupter.Stop();

    interrupter.Start();
    EXPECT_FALSE(IsInterruptedSoon(interrupter, kLongerThanAPoll));
    interrupter.Stop();

    interrupter.Start();
    PressEsc(); // before the watch has looked for the first time
    EXPECT_TRUE(IsInterruptedSoon(interrupter));
}

TEST_F(UserInterrupter, StartsAnewRightAfterAStop)
{
    interrupter.Start();
    // Much shorter than a poll, so that the stop comes while the first watch is likely to be
    // asleep.
    EXPECT_FALSE(IsInterruptedSoon(interrupter, 20));
    interrupter.Stop();
    PressEsc(); // while the first watch may still be there
    interrupter.Start();
    EXPECT_FALSE(IsInterruptedSoon(interrupter, kLongerThanAPoll)) << "pressed between the two";
    PressEsc();
    EXPECT_TRUE(IsInterruptedSoon(interrupter));
}

TEST_F(UserInterrupter, LeavesKeysToOtherPrograms)
{
    bench.GetApplication().GetFrame()->ShowWindow(SW_HIDE); // so that none of ours is in front
    interrupter.Start();
    // Changes the state of the key without sending a key message to a window, as if another
    // program had the keyboard.
    Input::SetKeyState(VK_ESCAPE, true);
    EXPECT_FALSE(IsInterruptedSoon(interrupter, kLongerThanAPoll));
    Input::SetKeyState(VK_ESCAPE, false);
}

TEST(InterruptedRequest, TellsHowToStopItAndLeavesNothingBehind)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  100 3 2", "hole 1 1 2 0.5 2"});
    const std::string model = bench.Print("model"), undo = bench.Print("undo"), status = bench.Print("status");
    const HCURSOR cursor = GetCursor();
    int turns = 0;
    std::string told;
    {
        const Meanwhile meanwhile([&] {
            // Moves the clock instead of waiting: by the fourth turn 4 x 300 = 1200 ms have passed
            // for the application.
            Clock::Advance(300);
            told = bench.Print("status");
            // Equality, not "at least", so that Esc is pressed once even if the kernel asks again
            // before it gives up.
            if (++turns == 4) {
                EXPECT_NE(GetCursor(), cursor);
                PressEscDuringLongWork();
            }
        });
        bench.Play({"fails pattern 90 1 0 0 Hole1"});
    }
    // With fewer turns Esc wouldn't have been pressed, and the checks below would say nothing
    // about an interruption.
    EXPECT_GE(turns, 4);
    EXPECT_THAT(told, testing::HasSubstr("Computing Pattern1. Esc stops it."));
    EXPECT_EQ(bench.Print("status"), status);
    EXPECT_EQ(GetCursor(), cursor);
    EXPECT_EQ(bench.Print("model"), model);
    EXPECT_EQ(bench.Print("undo"), undo);

    // The same hole can be patterned afterwards, so the interrupted request blocks no later one.
    bench.Play({"pattern 3 1 0 0 Hole1"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("Pattern"));
}

TEST(InterruptedRequest, LeavesTheValueInItsField)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  100 3 2", "hole 1 1 2 0.5 2", "pattern 60 1 0 0 Hole1", "command ID_PARAMETERS",
                "click cell d3 Equation", "key ctrl A", "type 6 mm", "answer OK"});
    // Taken with the new value typed but not entered, which is the state that the interrupted
    // Enter has to come back to.
    const std::string focus = bench.Print("focus"), status = bench.Print("status");
    int turns = 0;
    {
        const Meanwhile meanwhile([&] {
            Clock::Advance(300);
            if (++turns == 4)
                PressEscDuringLongWork();
        });
        bench.Play({"key Enter"});
    }
    EXPECT_GE(turns, 4);
    EXPECT_EQ(bench.Print("focus"), focus);
    EXPECT_EQ(bench.Print("status"), status);
}

TEST(InterruptedRequest, NamesEachStepThatIsComputed)
{
    Bench bench;
    // The last step makes d12 follow d3, so that one change of d3 computes both patterns.
    bench.Play({"part", "box 0 0 0  40 3 2", "hole 1 1 2 0.5 2", "pattern 30 1 0 0 Hole1", "box 0 5 0  40 8 2",
                "hole 1 6 2 0.5 2", "pattern 30 1 0 0 Hole2", "text QVxEditParameter d12 d3"});
    std::string told;
    {
        const Meanwhile meanwhile([&] {
            Clock::Advance(300);
            // Collected over the turns, since the two names show at different times and the last
            // status alone would hold one at most.
            told += bench.Print("status");
        });
        bench.Play({"text QVxEditParameter d3 \"6 mm\""});
    }
    for (const char* step : {"Computing Pattern1.", "Computing Pattern2."})
        EXPECT_THAT(told, testing::HasSubstr(step));
}

} // namespace
