// The tree of windows: life, order, focus, and what is painted.
#include "RecordingWindow.h"

#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"

namespace {

// Creates small trees of windows and checks which messages they get, how they stack, where focus
// and capture go, and which pixels end up on the screen. Watch() chooses the messages to log, and
// Heard() hands over the log as "window.label" words and empties it, so a bare Heard() discards
// the noise of the setup. An onMessage handler answers a message by returning a value and leaves
// it to the usual handling by returning an empty optional. The painting tests need PumpMessages()
// before they look at the screen, because WM_PAINT is delivered there.
constexpr DWORD kShown = WS_POPUP | WS_VISIBLE;
constexpr DWORD kChild = WS_CHILD | WS_VISIBLE;

TEST(Window, LearnsOfItsLifeInOrder)
{
    // "show" is watched so that its absence counts: these windows are created without WS_VISIBLE,
    // and no WM_SHOWWINDOW may turn up in the log.
    RecordingWindow::Watch({{WM_NCCREATE, "nccreate"},
                            {WM_CREATE, "create"},
                            {WM_SIZE, "size"},
                            {WM_DESTROY, "destroy"},
                            {WM_NCDESTROY, "ncdestroy"},
                            {WM_SHOWWINDOW, "show"}});
    const RecordingWindow parent("parent", WS_POPUP);
    const RecordingWindow child("child", WS_CHILD, {0, 0, 10, 10}, parent);
    EXPECT_EQ(RecordingWindow::Heard(),
              "parent.nccreate parent.create parent.size child.nccreate child.create child.size");
    const RecordingWindow dialog("dialog", WS_POPUP, {0, 0, 10, 10}, child);
    EXPECT_EQ(GetParent(dialog), parent.handle) << "a popup belongs to the top-level window";
    RecordingWindow::Heard();
    DestroyWindow(parent);
    // The owned dialog goes completely before its owner starts. Then WM_DESTROY runs from parent
    // to child and WM_NCDESTROY from child to parent, so a parent can still reach its children in
    // WM_DESTROY.
    EXPECT_EQ(RecordingWindow::Heard(), "dialog.destroy dialog.ncdestroy parent.destroy child.destroy child.ncdestroy "
                                        "parent.ncdestroy");
    EXPECT_FALSE(IsWindow(child));

    RecordingWindow refusing("x", WS_POPUP);
    refusing.onMessage = [&](UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        if (message != WM_USER)
            return {};
        DestroyWindow(refusing);
        return 42;
    };
    EXPECT_EQ(SendMessage(refusing, WM_USER, 0, 0), 42) << "a window may end in its own message";
    // The handle is dead by now, so the handler no longer runs and the answer is 0 instead of 42.
    EXPECT_EQ(SendMessage(refusing, WM_USER, 0, 0), 0);
}

TEST(Window, SizeAndPlaceAreToldOnlyWhenTheyChange)
{
    RecordingWindow::Watch({{WM_SIZE, "size"}, {WM_MOVE, "move"}});
    RecordingWindow window("w", kShown | WS_THICKFRAME);
    window.onMessage = [](UINT message, WPARAM, LPARAM lParam) -> std::optional<LRESULT> {
        if (message == WM_GETMINMAXINFO)
            reinterpret_cast<MINMAXINFO*>(lParam)->ptMinTrackSize = {150, 60};
        return {};
    };
    RecordingWindow::Heard();
    MoveWindow(window, 100, 100, 200, 100);
    // The window already stands at this place with this size, so the call must stay silent.
    EXPECT_EQ(RecordingWindow::Heard(), "");
    MoveWindow(window, 110, 100, 200, 100);
    EXPECT_EQ(RecordingWindow::Heard(), "w.move");
    // The width of 10 is raised to the minimum of 150 from WM_GETMINMAXINFO, so the right edge
    // lands at 110 + 150 = 260. The height of 100 is above its minimum of 60 and stays.
    MoveWindow(window, 110, 100, 10, 100);
    EXPECT_EQ(RecordingWindow::Heard(), "w.size");
    RECT rect;
    GetWindowRect(window, &rect);
    EXPECT_EQ(rect, (RECT{110, 100, 260, 200}));

    ShowWindow(window, SW_SHOWMAXIMIZED);
    GetWindowRect(window, &rect);
    EXPECT_EQ(rect.right, GetSystemMetrics(SM_CXSCREEN));
    ShowWindow(window, SW_RESTORE);
    GetWindowRect(window, &rect);
    // Restoring brings back the rectangle from before maximizing, not the one the window was
    // created with.
    EXPECT_EQ(rect, (RECT{110, 100, 260, 200}));
}

TEST(Window, IsFoundAtAPointOfTheScreen)
{
    const RecordingWindow below("below", kShown, {0, 0, 200, 200});
    const RecordingWindow child("child", kChild, {100, 100, 300, 300}, below);
    RecordingWindow label("label", kChild, {110, 110, 130, 130}, below);
    label.onMessage = [](UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        return message == WM_NCHITTEST ? std::optional<LRESULT>(HTTRANSPARENT) : std::nullopt;
    };
    // The label has to lie above child, or the point (120, 120) would reach child without the
    // label's HTTRANSPARENT being tested.
    SetWindowPos(label, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    const RecordingWindow above("above", kShown, {150, 0, 250, 100});
    // The region counts from the window's own corner, so x from 50 to 100 means 200 to 250 on the
    // screen. The window takes over the region, which is why it is not deleted here.
    SetWindowRgn(above, CreateRectRgn(50, 0, 100, 100), TRUE);

    // The point (210, 210) lies inside child's own rectangle but outside its parent, which clips
    // it at 200, so the desktop is found. The point (160, 10) lies in the part of above that its
    // region cuts away.
    const struct
    {
        POINT point;
        HWND expected;
    } cases[] = {
        {{10, 10}, below},  {{120, 120}, child}, {{199, 199}, child}, {{210, 210}, GetDesktopWindow()},
        {{160, 10}, below}, {{210, 10}, above},
    };
    for (const auto& [point, expected] : cases)
        EXPECT_EQ(WindowFromPoint(point), expected) << point.x << ", " << point.y;
    ShowWindow(above, SW_HIDE);
    EXPECT_EQ(WindowFromPoint({210, 10}), GetDesktopWindow());
}

TEST(Window, OwnedAndTopmostWindowsStayAbove)
{
    const RecordingWindow frame("frame", kShown), other("other", kShown);
    const RecordingWindow dialog("dialog", kShown, {0, 0, 10, 10}, frame);
    const RecordingWindow tip("tip", kShown, {0, 0, 10, 10}, nullptr, WS_EX_TOPMOST);
    // Lists the top-level windows from the top down, with a space after each name, hence the space
    // at the end of the expected strings.
    const auto order = [] {
        std::wstring names;
        for (const HWND window : GetChildWindows(nullptr))
            names += GetWindowText(window) + L" ";
        return names;
    };
    SetWindowPos(other, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(order(), L"tip other dialog frame ");
    // Raising an owner takes its dialog along, and the dialog stays in front of it. Neither passes
    // the topmost tip.
    SetWindowPos(frame, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    EXPECT_EQ(order(), L"tip dialog frame other ");
}

TEST(Window, FocusFollowsActivationAndComesBack)
{
    RecordingWindow::Watch({{WM_SETFOCUS, "set"}, {WM_KILLFOCUS, "kill"}, {WM_ACTIVATE, "activate"}});
    const RecordingWindow frame("frame", kShown), view("view", kChild, {0, 0, 50, 50}, frame);
    SetFocus(view);
    RecordingWindow::Heard();
    {
        const RecordingWindow dialog("dialog", kShown, {0, 0, 10, 10}, frame);
        EXPECT_EQ(RecordingWindow::Heard(), "frame.activate dialog.activate view.kill dialog.set");
        EnableWindow(frame, FALSE);
        // A child of a disabled window cannot take the focus, so the call fails and the dialog
        // keeps it.
        EXPECT_EQ(SetFocus(view), nullptr);
        EXPECT_EQ(GetFocus(), dialog.handle);
        // The frame must be enabled again before the dialog is destroyed at the end of this block,
        // since a disabled window would not be given the activation.
        EnableWindow(frame, TRUE);
    }
    EXPECT_EQ(GetActiveWindow(), frame.handle);
    // The focus returns to the child that held it before the dialog opened, not just to the
    // activated frame.
    EXPECT_EQ(GetFocus(), view.handle);
    ShowWindow(view, SW_HIDE);
    EXPECT_EQ(GetFocus(), frame.handle);
}

TEST(Window, CaptureEndsWithItsWindow)
{
    RecordingWindow::Watch({{WM_CAPTURECHANGED, "changed"}, {WM_CANCELMODE, "cancel"}});
    const RecordingWindow first("first", kShown), second("second", kShown);
    SetCapture(first);
    SetCapture(second);
    EXPECT_EQ(RecordingWindow::Heard(), "first.changed");
    // Disabling a window also takes the mouse from it: the cancel message comes first, then the
    // loss of the capture, and no window holds it afterwards.
    EnableWindow(second, FALSE);
    EXPECT_EQ(RecordingWindow::Heard(), "second.cancel second.changed");
    EXPECT_EQ(GetCapture(), nullptr);
}

// --- Painting ------------------------------------------------------------------------------------------------------

class PaintedWindow : public RecordingWindow
{
public:
    PaintedWindow(std::string name, COLORREF color, RECT rect, HWND parent = nullptr, DWORD style = kShown)
        : RecordingWindow(name, style, rect, parent)
    {
        // The handler is attached after the base constructor has created the window, so messages
        // sent during creation miss it. It captures this, so the object must stay where it is.
        onMessage = [this, color](UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
            if (message != WM_PAINT)
                return {};
            PAINTSTRUCT paint;
            BeginPaint(handle, &paint);
            BrushHandle brush;
            brush.color = color;
            // The rectangle is larger than the windows on purpose: clipping to the part that needs
            // painting keeps the colour off everything else.
            FillRect(paint.hdc, {0, 0, 1000, 1000}, &brush);
            EndPaint(handle, &paint);
            painted = paint.rcPaint;
            ++paints;
            return 0;
        };
    }
    // Set by the first WM_PAINT, so read it only after a painting has happened.
    RECT painted;
    int paints = 0;
};

COLORREF ColorAt(int x, int y)
{
    return ColorOf(GetScreenImage().At(x, y));
}

TEST(Painting, CoversOnlyWhatIsExposed)
{
    constexpr COLORREF red = RGB(255, 0, 0), green = RGB(0, 255, 0), blue = RGB(0, 0, 255);
    PaintedWindow below("below", red, {0, 0, 200, 200});
    PaintedWindow child("child", blue, {100, 0, 150, 50}, below, kChild);
    PaintedWindow above("above", green, {50, 50, 100, 300});
    PumpMessages();
    EXPECT_EQ(ColorAt(10, 10), red);
    EXPECT_EQ(ColorAt(60, 60), green);
    EXPECT_EQ(ColorAt(120, 10), blue) << "the child paints after its parent";
    EXPECT_EQ(ColorAt(60, 250), green);

    below.paints = child.paints = 0;
    // The window moves from x 50..100 to 60..110 and frees the strip 50..60. The part of it down
    // to y = 200 belongs to below, the rest to the desktop.
    MoveWindow(above, 60, 50, 50, 250);
    PumpMessages();
    EXPECT_EQ(below.painted, (RECT{50, 50, 60, 200})) << "only the strip that was freed";
    EXPECT_EQ(child.paints, 0);
    EXPECT_EQ(ColorAt(55, 60), red);
    EXPECT_EQ(ColorAt(55, 250), GetSysColor(COLOR_BACKGROUND));

    // Hidden parts wait until they show; several changes make one painting.
    below.paints = 0;
    // This rectangle lies wholly under above, so below has nothing visible to paint.
    const RECT covered{70, 60, 80, 70};
    InvalidateRect(below, &covered, FALSE);
    PumpMessages();
    EXPECT_EQ(below.paints, 0);
    for (const RECT& rect : {RECT{0, 0, 5, 5}, RECT{10, 10, 15, 15}})
        InvalidateRect(below, &rect, FALSE);
    PumpMessages();
    EXPECT_EQ(below.paints, 1);
    // The two small rectangles are merged into the one that encloses both.
    EXPECT_EQ(below.painted, (RECT{0, 0, 15, 15}));

    SendMessage(below, WM_SETREDRAW, FALSE, 0);
    InvalidateRect(below, nullptr, FALSE);
    PumpMessages();
    EXPECT_EQ(below.paints, 1);
    // Switching redraw on again is enough to bring the painting that was held back; nothing is
    // invalidated a second time.
    SendMessage(below, WM_SETREDRAW, TRUE, 0);
    PumpMessages();
    EXPECT_EQ(below.paints, 2);
}

// A handler that skips BeginPaint leaves its window marked as unpainted, which could bring
// WM_PAINT again without end. The pump must deliver it once and still return.
TEST(Painting, EndsForAHandlerThatNeverBeginsIt)
{
    RecordingWindow window("w", kShown);
    int paints = 0;
    window.onMessage = [&](UINT message, WPARAM, LPARAM) -> std::optional<LRESULT> {
        return message == WM_PAINT ? std::optional<LRESULT>(++paints) : std::nullopt;
    };
    PumpMessages();
    EXPECT_EQ(paints, 1);
}

} // namespace
