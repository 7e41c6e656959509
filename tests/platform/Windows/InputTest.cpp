// Mouse and keyboard, as the windows under the cursor and in the focus meet them.
#include "RecordingWindow.h"

#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/Screen.h"
#include "Windows/System/Resource.h"

namespace {

constexpr DWORD kShown = WS_POPUP | WS_VISIBLE;

// Moves first, because a press goes to wherever the cursor is, and pumps last, so that the windows
// have handled the click when this returns.
void ClickAt(POINT point, MouseButton button = MouseButton::Left)
{
    Input::Move(point);
    Input::Press(button);
    Input::Release(button);
    PumpMessages();
}

TEST(Mouse, GoesToTheWindowUnderItOrToTheCapture)
{
    RecordingWindow::Watch({{WM_MOUSEMOVE, "move"}, {WM_LBUTTONDOWN, "down"}, {WM_NCMOUSEMOVE, "frame"}});
    RecordingWindow left("left", kShown, {0, 0, 100, 100});
    const RecordingWindow right("right", kShown | WS_CAPTION, {100, 0, 300, 100});
    // The three points lie in left, in the client area of right and in its caption, whose moves
    // arrive as WM_NCMOUSEMOVE.
    Input::Move({50, 50});
    Input::Move({150, 50});
    Input::Move({150, 5});
    PumpMessages();
    EXPECT_EQ(RecordingWindow::Heard(), "left.move right.move right.frame");

    LPARAM position = 0;
    WPARAM keys = 0;
    left.onMessage = [&](UINT message, WPARAM wParam, LPARAM lParam) -> std::optional<LRESULT> {
        if (message == WM_MOUSEMOVE) {
            position = lParam;
            keys = wParam;
        }
        // An empty answer only listens in: the message still goes on to DefWindowProc.
        return {};
    };
    // The cursor still stands on the caption of right, so the press below reaches left only
    // through the capture.
    SetCapture(left);
    Input::KeyDown(VK_CONTROL);
    Input::Press();
    Input::Move({250, 50});
    PumpMessages();
    // The point is far outside left but still counted from its client area. That begins at the
    // screen's origin, so the numbers are the same as in the move.
    EXPECT_EQ(PointOf(position), (POINT{250, 50}));
    EXPECT_EQ(keys, WPARAM(MK_LBUTTON | MK_CONTROL));
    EXPECT_EQ(RecordingWindow::Heard(), "left.down left.move");
    Input::Release();
    ReleaseCapture();

    // A disabled window takes nothing, and nothing behind it does either.
    EnableWindow(right, FALSE);
    ClickAt({150, 50});
    EXPECT_EQ(RecordingWindow::Heard(), "");
}

// Each case presses once, waits, and presses twice more at the second point. 500 ms and 2 pixels
// still make a double click, 501 ms or 3 pixels don't. After a double click the counting starts
// again, so the third press of the first case is a single one. In the other cases the second press
// is single and pairs with the third.
TEST(Mouse, TwoPressesNearAndSoonAreADoubleClick)
{
    Clock::Set(0);
    RecordingWindow::Watch({{WM_LBUTTONDOWN, "1"}, {WM_LBUTTONDBLCLK, "2"}});
    const RecordingWindow window("w", kShown, {0, 0, 500, 500});
    const struct
    {
        int64_t later;
        POINT second;
        const char* heard;
    } cases[] = {
        {500, {102, 100}, "w.1 w.2 w.1"},
        {501, {100, 100}, "w.1 w.1 w.2"},
        {100, {103, 100}, "w.1 w.1 w.2"},
    };
    for (const auto& [later, second, heard] : cases) {
        ClickAt({100, 100});
        Clock::Advance(later);
        ClickAt(second);
        ClickAt(second);
        EXPECT_EQ(RecordingWindow::Heard(), heard) << later;
        // Keeps the first press of the next case from pairing with the last one of this case.
        Clock::Advance(1000);
    }
}

TEST(Mouse, RestingAndLeavingAreToldOnce)
{
    Clock::Set(0);
    RecordingWindow::Watch({{WM_MOUSEHOVER, "hover"}, {WM_MOUSELEAVE, "leave"}});
    const RecordingWindow window("w", kShown, {0, 0, 100, 100});
    Input::Move({50, 50});
    PumpMessages();
    // Asks for both messages, with a rest of 300 ms before the hover.
    TRACKMOUSEEVENT request{TME_HOVER | TME_LEAVE, window, 300};
    TrackMouseEvent(&request);
    PumpMessagesFor(200);
    Input::Move({70, 50}); // the rest starts again
    // 200 ms had already passed before the move, so silence here shows that the 300 ms count from
    // the last move and not from the request.
    PumpMessagesFor(299);
    EXPECT_EQ(RecordingWindow::Heard(), "");
    // The second is enough for three rests, yet a request is answered by one hover only. Its other
    // half, the leave, is still open.
    PumpMessagesFor(1000);
    EXPECT_EQ(RecordingWindow::Heard(), "w.hover");
    // The cursor leaves twice before the messages are pumped, but the request is used up by the
    // first leave.
    Input::Move({200, 50});
    Input::Move({50, 50});
    Input::Move({200, 50});
    PumpMessages();
    EXPECT_EQ(RecordingWindow::Heard(), "w.leave");

    Input::Move({50, 50});
    PumpMessages();
    // Both halves were used up, so the same request is made anew. Disabling the window must then
    // silence the hover as well as the leave.
    TrackMouseEvent(&request);
    EnableWindow(window, FALSE); // as a modal window does it
    PumpMessagesFor(1000);
    EXPECT_EQ(RecordingWindow::Heard(), "");
    EnableWindow(window, TRUE);
    PumpMessagesFor(1000);
    EXPECT_EQ(RecordingWindow::Heard(), "") << "the mouse has to move first";

    TrackMouseEvent(&request);
    // Covers the same rectangle, so the cursor rests over the new window although it never moved.
    const RecordingWindow dialog("d", kShown, {0, 0, 100, 100});
    PumpMessagesFor(1000);
    EXPECT_EQ(RecordingWindow::Heard(), "") << "another window lies there now";
}

TEST(Keyboard, TypesCharactersIntoTheFocus)
{
    RecordingWindow window("w");
    std::wstring typed;
    std::vector<WPARAM> keys;
    window.onMessage = [&](UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_CHAR)
            typed += wchar_t(wParam);
        if (message == WM_KEYDOWN)
            keys.push_back(wParam);
        return {};
    };
    // Mixes plain and shifted characters, one outside ASCII, and tab and return, which have to
    // arrive as characters too.
    const std::wstring text = L"d0*2 + (1/8\") Ünits_°\t\r";
    Input::Type(text);
    PumpMessages();
    EXPECT_EQ(typed, text);
    // WM_KEYDOWN carries the virtual key, which is the capital letter even for a small d.
    EXPECT_EQ(keys.front(), WPARAM('D'));
    // A negative state means that the key is down. Shift must not stay down after the shifted
    // characters.
    EXPECT_GE(GetKeyState(VK_SHIFT), 0);

    typed.clear();
    Input::KeyDown(VK_CONTROL);
    Input::KeyDown('C');
    // GetKeyState follows the messages already taken from the queue, GetAsyncKeyState the key
    // itself. Between the press and the pump the two therefore differ.
    EXPECT_GE(GetKeyState('C'), 0) << "the message hasn't come yet";
    EXPECT_LT(GetAsyncKeyState('C'), 0);
    PumpMessages();
    EXPECT_LT(GetKeyState('C'), 0);
    // With Control held, a letter types its place in the alphabet, so C gives character 3.
    EXPECT_EQ(typed, L"\x03");
}

// Both states change at once, with no pump in between, and the release doesn't reach the window as
// a WM_LBUTTONUP.
TEST(Keyboard, StateCanBeSetWithoutAMessage)
{
    RecordingWindow::Watch({{WM_LBUTTONUP, "up"}});
    const RecordingWindow window("w");
    Input::SetKeyState(VK_LBUTTON, true);
    EXPECT_LT(GetAsyncKeyState(VK_LBUTTON), 0);
    EXPECT_LT(GetKeyState(VK_LBUTTON), 0);
    Input::SetKeyState(VK_LBUTTON, false);
    EXPECT_EQ(GetAsyncKeyState(VK_LBUTTON), 0);
    PumpMessages();
    EXPECT_EQ(RecordingWindow::Heard(), "");
}

TEST(Keyboard, AcceleratorsNeedExactlyTheirModifiers)
{
    RecordingWindow window("w");
    std::vector<int> commands;
    window.onMessage = [&](UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_COMMAND)
            commands.push_back(LOWORD(wParam));
        return {};
    };
    const std::vector<AcceleratorEntry> accelerators{
        {FVIRTKEY | FCONTROL, 'Z', 1}, {FVIRTKEY | FCONTROL | FSHIFT, 'Z', 2}, {FVIRTKEY, VK_F5, 3}};
    // The first hook sees each message before it is dispatched, and returning true marks it as
    // handled.
    const MessageLoopHooks before = SetMessageLoopHooks(
        {[&](const MSG& message) { return TranslateAccelerator(window, accelerators, message) != FALSE; }, {}});
    // No key is released, so the modifiers add up: F5 gives 3, Z alone nothing, Control and Z give
    // 1, Control, Shift and Z give 2. The last F5 gives nothing, because both modifiers are still
    // down.
    for (const int key : {int(VK_F5), int('Z'), int(VK_CONTROL), int('Z'), int(VK_SHIFT), int('Z'), int(VK_F5)})
        Input::KeyDown(key);
    PumpMessages();
    // The hook refers to locals of this test and must not outlive it.
    SetMessageLoopHooks(before);
    EXPECT_EQ(commands, (std::vector<int>{3, 1, 2}));
}

TEST(Frame, IsMovedSizedClosedAndScrolled)
{
    RecordingWindow::Watch(
        {{WM_SIZING, "sizing"}, {WM_CLOSE, "close"}, {WM_MOUSEMOVE, "move"}, {WM_KEYDOWN, "key"}, {WM_KEYUP, "key"}});
    RecordingWindow window("w", kShown | WS_OVERLAPPEDWINDOW | WS_VSCROLL, {100, 100, 400, 300});
    // All input is queued before the pump, so the loop that runs while the frame is held finds the
    // move, the Escape and the release waiting for it.
    const auto drag = [](POINT from, POINT to) {
        Input::Move(from);
        Input::Press();
        Input::Move(to);
        Input::KeyDown(VK_ESCAPE); // which nobody hears, since it would close a dialog
        Input::KeyUp(VK_ESCAPE);
        Input::Release();
        PumpMessages();
    };
    const auto place = [&] {
        RECT rect;
        GetWindowRect(window, &rect);
        return rect;
    };
    // Pulling the caption by (20, 20) shifts all four sides.
    drag({150, 110}, {170, 130});
    EXPECT_EQ(place(), (RECT{120, 120, 420, 320}));
    // Right and bottom are exclusive, so (419, 319) is the last pixel of the corner. Pulling it by
    // (20, -10) changes only these two sides.
    drag({419, 319}, {439, 309});
    EXPECT_EQ(place(), (RECT{120, 120, 440, 310}));
    EXPECT_EQ(RecordingWindow::Heard(), "w.sizing") << "the window itself sees none of the moves";

    // The range 0 to 99 with a page of 10 lets the position go up to 99 - 10 + 1 = 90, which is
    // what dragging the thumb to the end must report.
    SetScrollInfo(window, SB_VERT, {SIF_ALL, 0, 99, 10, 0, 0}, TRUE);
    std::vector<std::pair<int, int>> scrolls;
    // Only takes notes and doesn't set a new position, so the thumb is still at the top when the
    // drag below reaches for it.
    window.onMessage = [&](UINT message, WPARAM wParam, LPARAM) -> std::optional<LRESULT> {
        if (message == WM_VSCROLL)
            scrolls.emplace_back(LOWORD(wParam), HIWORD(wParam));
        return {};
    };
    RECT client;
    GetClientRect(window, &client);
    // Input takes screen coordinates. Five pixels to the right of the client area is inside the
    // vertical scroll bar.
    MapWindowPoints(window, nullptr, &client);
    // Near the bottom this hits the lower arrow. 30 pixels up is the shaft below the thumb, which
    // scrolls by a page.
    ClickAt({client.right + 5, client.bottom - 5});
    ClickAt({client.right + 5, client.bottom - 30});
    drag({client.right + 5, client.top + 20}, {client.right + 5, client.bottom});
    EXPECT_EQ(scrolls, (std::vector<std::pair<int, int>>{{SB_LINEDOWN, 0},
                                                         {SB_ENDSCROLL, 0},
                                                         {SB_PAGEDOWN, 0},
                                                         {SB_ENDSCROLL, 0},
                                                         {SB_THUMBTRACK, 90},
                                                         {SB_THUMBPOSITION, 90},
                                                         {SB_ENDSCROLL, 0}}));

    const RECT button = GetCloseButton(window);
    ClickAt({button.left + 3, button.top + 3});
    EXPECT_EQ(RecordingWindow::Heard(), "w.close");
    // Nothing answered WM_CLOSE, so the default handling destroyed the window.
    EXPECT_FALSE(IsWindow(window));
}

TEST(Frame, ArrowsOfAScrollBarWithoutRoomForAThumbLookAsTheyWork)
{
    RecordingWindow window("w", kShown | WS_VSCROLL, {0, 0, 200, 200});
    SetScrollInfo(window, SB_VERT, {SIF_ALL, 0, 99, 10, 0, 0}, TRUE);
    // Returns the pixels of the upper arrow from a picture of the screen. The window has no border
    // and sits at the origin, so the arrow is the top right corner of its 200 pixels.
    const auto seeUpperArrow = [&](int height) {
        SetWindowPos(window, nullptr, 0, 0, 200, height, SWP_NOMOVE | SWP_NOZORDER);
        PumpMessages();
        const Image& screen = TakeScreenPicture();
        std::vector<uint32_t> pixels;
        for (int y = 0; y < GetSystemMetrics(SM_CYVSCROLL); ++y)
            for (int x = 200 - GetSystemMetrics(SM_CXVSCROLL); x < 200; ++x)
                pixels.push_back(screen.At(x, y));
        return pixels;
    };
    // At twice the height of an arrow the two arrows fill the bar and leave no room for a thumb.
    // Each call sets its own height, so it doesn't matter which runs first.
    EXPECT_EQ(seeUpperArrow(2 * GetSystemMetrics(SM_CYVSCROLL)), seeUpperArrow(200));
}

TEST(Frame, CaptionTellsWhichWindowIsActive)
{
    const RecordingWindow first("first", kShown | WS_CAPTION, {0, 0, 100, 60});
    const RecordingWindow second("second", kShown | WS_CAPTION, {100, 0, 200, 60});
    // Both captions are checked after each change, so one that keeps its active colour after
    // losing the activation is noticed. The points lie 3 pixels into each window.
    for (const HWND active : {first.handle, second.handle}) {
        SetActiveWindow(active);
        PumpMessages();
        for (const auto& [window, x] : {std::pair(first.handle, 3), {second.handle, 103}})
            EXPECT_EQ(TakeScreenPicture().At(x, 3),
                      PixelOf(GetSysColor(window == active ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION)));
    }
}

TEST(MouseHook, HearsOfAPressBeforeItsWindow)
{
    RecordingWindow::Watch({{WM_LBUTTONDOWN, "down"}});
    const RecordingWindow window("w", kShown, {0, 0, 100, 100});
    // The hook has to be a plain function and can't capture, so it shares its state through
    // statics. These outlive a run of the test and are therefore reset below.
    static HWND clicked;
    static bool swallows;
    clicked = nullptr;
    swallows = false;
    const HHOOK hook = SetWindowsHookEx(
        WH_MOUSE,
        [](int code, WPARAM message, LPARAM record) -> LRESULT {
            if (message == WM_LBUTTONDOWN)
                clicked = reinterpret_cast<MOUSEHOOKSTRUCT*>(record)->hwnd;
            // Any result but 0 keeps the message from its window.
            return swallows ? 1 : CallNextHookEx(nullptr, code, message, record);
        },
        nullptr, GetCurrentThreadId());
    ClickAt({50, 50});
    EXPECT_EQ(clicked, window.handle);
    EXPECT_EQ(RecordingWindow::Heard(), "w.down");
    swallows = true;
    ClickAt({50, 50});
    EXPECT_EQ(RecordingWindow::Heard(), "");
    EXPECT_TRUE(UnhookWindowsHookEx(hook));
}

} // namespace
