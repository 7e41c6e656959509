// Posted messages, timers, the message loop and modal windows.
#include "RecordingWindow.h"

#include "Windows/Input.h"
#include "Windows/Question.h"

#include <thread>

namespace {

// Outside the test because the timer callback is a plain function and can't capture a local
// vector.
std::vector<int> s_ticks;

struct Target
{
    SerialNumber serial;
};

// A message can name a target by its serial number. When it comes out of the queue and that target
// no longer exists, it is dropped.
TEST(Message, ForATargetThatIsGoneIsDropped)
{
    RecordingWindow::Watch({{WM_USER, "user"}, {WM_USER + 1, "other"}});
    const RecordingWindow window("w");
    // Placing both targets into the same storage gives them the same address, so only the serial
    // number can tell the old one from the new one.
    alignas(Target) std::byte place[sizeof(Target)];
    auto* target = new (place) Target;
    PostMessage(window, WM_USER, 0, 0, {target->serial.Get(), nullptr});
    target->~Target();
    target = new (place) Target; // another one lives at the same address
    PostMessage(window, WM_USER + 1, 0, 0, {target->serial.Get(), nullptr});
    PumpMessages();
    EXPECT_EQ(RecordingWindow::Heard(), "w.other");
    // Placement new leaves the destruction to the caller.
    target->~Target();
}

TEST(Message, KeepsWhatItCarriesAliveUntilItWasHandled)
{
    RecordingWindow window("w");
    auto carried = std::make_shared<int>(7);
    const std::weak_ptr<int> watch = carried;
    int seen = 0;
    window.onMessage = [&](UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_USER)
            seen = *reinterpret_cast<int*>(wParam);
        return {};
    };
    // wParam is a bare pointer, and the shared pointer in the last argument keeps the number
    // alive. After the reset the queued message is its only owner.
    PostMessage(window, WM_USER, reinterpret_cast<WPARAM>(carried.get()), 0, {0, carried});
    carried.reset();
    PumpMessages();
    EXPECT_EQ(seen, 7);
    // Once handled, the message must have let go of what it carried.
    EXPECT_TRUE(watch.expired());
}

TEST(Message, PostedWorkRunsAfterTheCurrentMessage)
{
    std::string order;
    RecordingWindow window("w");
    window.onMessage = [&](UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_USER) {
            PostWork([&] { order += "work "; });
            order += "message ";
        }
        return {};
    };
    // SendMessage calls the window directly, so "message" is noted at once while its work waits in
    // the queue. The pump then runs this work, the message from the thread and finally the work
    // posted by that one.
    SendMessage(window, WM_USER, 0, 0);
    // Joined before the pump, so the message is certain to be in the queue and the order doesn't
    // depend on timing.
    std::thread([&] { PostMessage(window, WM_USER, 0, 0); }).join();
    PumpMessages();
    EXPECT_EQ(order, "message work message work ");
}

TEST(Message, KeysCanBeTakenOutOfTheQueue)
{
    const RecordingWindow window("w");
    Input::KeyDown('A');
    Input::Move({120, 120});
    Input::KeyDown(VK_ESCAPE);
    Input::KeyUp(VK_ESCAPE);
    MSG message;
    // The filter finds the key release although three other messages wait before it, and
    // PM_NOREMOVE leaves it for the loop below.
    ASSERT_TRUE(PeekMessage(&message, nullptr, WM_KEYUP, WM_KEYUP, PM_NOREMOVE));
    EXPECT_EQ(message.wParam, WPARAM(VK_ESCAPE));
    std::vector<WPARAM> keys;
    while (PeekMessage(&message, nullptr, WM_KEYFIRST, WM_KEYLAST, PM_REMOVE))
        keys.push_back(message.wParam);
    EXPECT_EQ(keys, (std::vector<WPARAM>{'A', VK_ESCAPE, VK_ESCAPE}));
    // Taking the keys out has left the mouse move between them in place.
    EXPECT_TRUE(PeekMessage(&message, nullptr, WM_MOUSEMOVE, WM_MOUSEMOVE, PM_REMOVE));
}

TEST(Timer, ComesInTheOrderOfTheClock)
{
    Clock::Set(0);
    s_ticks.clear();
    RecordingWindow window("w");
    window.onMessage = [&](UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_TIMER)
            s_ticks.push_back(int(wParam));
        return {};
    };
    SetTimer(window, 33, 500, nullptr);
    SetTimer(window, 7, 200, nullptr);
    // Without a window the system picks the number of the timer, which KillTimer needs later.
    const uintptr_t own = SetTimer(nullptr, 0, 450, [](HWND, UINT, uintptr_t, DWORD) { s_ticks.push_back(0); });
    PumpMessagesFor(199);
    EXPECT_TRUE(s_ticks.empty());
    // The clock is now at 599. Timer 7 was due at 200 and 400, the callback at 450 and timer 33 at
    // 500, which gives 7, 7, 0, 33.
    PumpMessagesFor(400);
    EXPECT_EQ(s_ticks, (std::vector<int>{7, 7, 0, 33}));
    EXPECT_EQ(Clock::Now(), 599);
    // Counts again from 599 and is due at 1099 instead of 1000. The pumps below stop at 1098 and
    // 1099 to see the difference.
    SetTimer(window, 33, 500, nullptr); // starts again
    KillTimer(window, 7);
    KillTimer(nullptr, own);
    PumpMessagesFor(499);
    EXPECT_EQ(s_ticks.size(), 4u);
    PumpMessagesFor(1);
    EXPECT_EQ(s_ticks.size(), 5u);
    // Takes the window's timers with it, so five more seconds bring no tick.
    DestroyWindow(window);
    PumpMessagesFor(5000);
    EXPECT_EQ(s_ticks.size(), 5u);
}

TEST(ModalLoop, EndsByAnswerHostTimerOrFailure)
{
    Clock::Set(0);
    const RecordingWindow window("Save changes?");
    GiveAnswer(L"Yes");
    EXPECT_EQ(MessageBox(window, L"Save?", L"App", MB_YESNOCANCEL), IDYES);

    // Called while the modal loop waits. The first turn does nothing and lets the loop go on, the
    // second gives the answer, so an answer may also come after the box has opened.
    const ModalTurn before = SetModalTurn([asked = false](HWND) mutable {
        if (!std::exchange(asked, true))
            return true;
        GiveAnswer(L"No");
        return true;
    });
    EXPECT_EQ(MessageBox(window, L"Really?", L"App", MB_YESNO), IDNO);
    SetModalTurn(before);

    std::vector<std::wstring> asked;
    for (const Question& question : TakeQuestions())
        asked.push_back(question.text + L" " + question.answer);
    EXPECT_EQ(asked, (std::vector<std::wstring>{L"Save? Yes", L"Really? No"}));

    // The box has no such button, which is an error and not a question left open.
    GiveAnswer(L"Maybe");
    EXPECT_THROW(MessageBox(window, L"Really?", L"App", MB_YESNO), std::runtime_error);
    // Clears away what the failed box left, so that the next one really has no answer.
    ResetQuestions();
    EXPECT_THROW(MessageBox(window, L"Really?", L"App", MB_YESNO), UnansweredQuestion);

    // A window that ends by itself needs no answer; a timer that doesn't end it is no excuse.
    SetTimer(window, 1, 100, nullptr);
    // The timer gives the loop something to wait for until the clock reaches 300. In the call
    // after it the same timer ticks on, but the condition can't become true, so the loop has to
    // give up.
    RunModalLoop(window, [] { return Clock::Now() >= 300; });
    EXPECT_THROW(RunModalLoop(window, [] { return false; }), UnansweredQuestion);
}

TEST(MessageBox, IsWorkedByMouseAndKeysWhileItsOwnerWaits)
{
    const RecordingWindow owner("owner", WS_POPUP | WS_VISIBLE, {100, 100, 700, 600});
    std::function<void(HWND)> act;
    // Runs act inside the box's own loop. The cases below set act before they open a box, and the
    // turn looks it up through a reference.
    const ModalTurn before = SetModalTurn([&](HWND box) {
        EXPECT_FALSE(IsWindowEnabled(owner));
        act(box);
        return true;
    });
    const auto press = [](int key) { return [=](HWND) { Input::KeyDown(key), Input::KeyUp(key); }; };
    const auto click = [](int id) {
        return [=](HWND box) {
            // A point just inside the button, turned into the screen coordinates that Input takes.
            POINT middle{5, 5};
            ClientToScreen(GetDlgItem(box, id), &middle);
            Input::Move(middle);
            Input::Press();
            Input::Release();
        };
    };
    // Return takes the default button, the first one unless MB_DEFBUTTON2 says otherwise. Escape
    // means Cancel, or OK where that is the only button, and a letter works as an access key
    // without Alt.
    const struct
    {
        UINT type;
        std::function<void(HWND)> act;
        int answer;
    } cases[] = {
        {MB_YESNOCANCEL, click(IDNO), IDNO},
        {MB_YESNOCANCEL, press(VK_RETURN), IDYES},
        {MB_YESNOCANCEL | MB_DEFBUTTON2, press(VK_RETURN), IDNO},
        {MB_YESNOCANCEL, press(VK_ESCAPE), IDCANCEL},
        {MB_YESNO, press('N'), IDNO},
        {MB_OK, press(VK_ESCAPE), IDOK},
    };
    for (const auto& each : cases) {
        act = each.act;
        EXPECT_EQ(MessageBox(owner, L"Save the changes?", L"App", each.type), each.answer);
        EXPECT_EQ(GetActiveWindow(), owner.handle);
    }
    // Answers given by keys are recorded like those given in advance. Index 3 is the case with
    // Escape.
    EXPECT_EQ(TakeQuestions().at(3).answer, L"Cancel");
    SetModalTurn(before);
}

TEST(MessageLoop, GivesIdleTurnsWhenEverythingIsQuiet)
{
    const RecordingWindow window("w");
    // Empties the queue of what creating the window left there, which could otherwise restart the
    // count of turns.
    PumpMessages();
    std::vector<int> turns;
    const MessageLoopHooks before = SetMessageLoopHooks({{}, [&](int turn) {
                                                             turns.push_back(turn);
                                                             // The second call asks for another turn but also
                                                             // posts a message. Handling it ends the quiet, so
                                                             // the count starts again at 0 and runs until turn 2
                                                             // returns false: 0, 1, 0, 1, 2.
                                                             if (turns.size() == 2)
                                                                 PostMessage(window, WM_USER, 0, 0);
                                                             return turn < 2;
                                                         }});
    PumpMessages();
    SetMessageLoopHooks(before);
    EXPECT_EQ(turns, (std::vector<int>{0, 1, 0, 1, 2}));
}

} // namespace
