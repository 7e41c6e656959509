// Mouse and keyboard: their state, and the messages that they make.
#include "Windows/Input.h"

#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/InputTime.h"
#include "Windows/MessageQueue.h"
#include "Windows/WindowTree.h"

#include <atomic>

namespace {

// Something the user did, with the cursor, the held keys and the time as AddEvent found them. It
// names no window: that is chosen when HandleNextEvent reaches it.
struct DeviceEvent
{
    enum Kind
    {
        Move,
        Button,
        Wheel,
        Key,
        Character
    } kind;
    int key = 0; // of a button too
    bool isDown = false;
    int value = 0; // notches of the wheel, or a character
    POINT position{};
    UINT held = 0; // MK_...
    bool isAltHeld = false;
    DWORD time = 0;
    bool writes = true; // a key: its character follows from it
};

// A message, and the key whose state it changes when it is taken.
struct InputMessage
{
    MSG message;
    int key = 0;
    bool isDown = false;
};

// A key has two states. ChangeKey sets the first as soon as input arrives; ChangeKeyAtMessage sets
// the second when the program takes the message, or when the event ends without one. In between,
// GetAsyncKeyState and GetKeyState may differ.
struct KeyState
{
    std::atomic<bool> isDownNow = false;
    std::atomic<bool> wasPressed = false; // since somebody last asked
    bool isDown = false;                  // at the current message
    bool isToggled = false;
    HWND pressedIn = nullptr; // the menu or top-level window that got the last press
};

// Input passes through two queues: events holds what has not met a window yet, messages holds what
// HandleMouse and HandleKey made of it, until TakeInput hands it out.
struct Devices
{
    std::array<KeyState, 256> keys;
    POINT position;
    std::deque<DeviceEvent> events;
    std::optional<DWORD> time; // of what comes next; null: now
    std::deque<InputMessage> messages;
    MouseTracker tracker;
    // While this is a living window, HandleKey gives it the keys and characters in place of the
    // focus.
    HWND keyboardWindow = nullptr;

    // The last press, for double clicks.
    HWND pressedWindow = nullptr;
    int pressedKey = 0;
    POINT pressedAt;
    DWORD pressedTime = 0;
    bool hasMovedSincePress = true;

    // There is one request at a time for all windows; a null hwndTrack means that none is open.
    TRACKMOUSEEVENT tracking;
    POINT restsAt;
    int64_t restsSince = 0;
};

Devices& TheDevices()
{
    // The object is never deleted, so it remains valid for code that still runs while statics are
    // destroyed.
    static auto* devices = new Devices;
    return *devices;
}

constexpr UINT kDoubleClickTime = 500;
constexpr DWORD kHoverTime = 400;
// The whole width of the square: IsNear halves it, so the cursor may stray 2 pixels to either
// side.
constexpr int kHoverDistance = 4;

UINT GetHeldKeys()
{
    const auto bit = [](int key, UINT flag) { return TheDevices().keys[key].isDownNow ? flag : 0; };
    return bit(VK_LBUTTON, MK_LBUTTON) | bit(VK_RBUTTON, MK_RBUTTON) | bit(VK_MBUTTON, MK_MBUTTON) |
           bit(VK_SHIFT, MK_SHIFT) | bit(VK_CONTROL, MK_CONTROL);
}

// Fills in the position, held keys, Alt and time itself, whatever the caller put there. Press and
// Release call ChangeKey first, so the press of the left button already carries MK_LBUTTON and its
// release no longer does.
void AddEvent(DeviceEvent event)
{
    Devices& devices = TheDevices();
    event.position = devices.position;
    event.held = GetHeldKeys();
    event.isAltHeld = devices.keys[VK_MENU].isDownNow;
    // A time given to SetTime applies to all further events until it is changed or set to null.
    event.time = devices.time.value_or(GetTickCount());
    devices.events.push_back(event);
}

void ChangeKey(int key, bool isDown)
{
    KeyState& state = TheDevices().keys[key & 0xFF];
    state.isDownNow = isDown;
    if (isDown)
        state.wasPressed = true;
}

void ChangeKeyAtMessage(int key, bool isDown)
{
    KeyState& state = TheDevices().keys[key & 0xFF];
    // Only the step from up to down flips the toggle, so the repeated presses of a held key leave
    // it alone.
    if (isDown && !state.isDown)
        state.isToggled = !state.isToggled;
    state.isDown = isDown;
}

// --- The mouse meets the windows -----------------------------------------------------------------------------------

UINT ButtonMessage(int key, bool isDown)
{
    // The release is numbered one above the press, as with WM_LBUTTONDOWN 0x0201 and WM_LBUTTONUP
    // 0x0202.
    const UINT press = key == VK_LBUTTON ? WM_LBUTTONDOWN : key == VK_RBUTTON ? WM_RBUTTONDOWN : WM_MBUTTONDOWN;
    return isDown ? press : press + 1;
}

// A press soon after another one, at the same place
bool IsRepeated(const DeviceEvent& event)
{
    const Devices& devices = TheDevices();
    // The unsigned difference stays right when the tick count wraps: 0x00000010 - 0xFFFFFFF0 is 32
    // ms.
    return devices.pressedKey == event.key && event.time - devices.pressedTime <= kDoubleClickTime &&
           std::abs(event.position.x - devices.pressedAt.x) <= GetSystemMetrics(SM_CXDOUBLECLK) / 2 &&
           std::abs(event.position.y - devices.pressedAt.y) <= GetSystemMetrics(SM_CYDOUBLECLK) / 2;
}

// Who clicks a cell twice has opened its field by the first click: all of its text stays selected.
bool IsFieldJustOpened(HWND window, const DeviceEvent& event)
{
    // Has to be asked before IsDoubleClick, which overwrites pressedWindow. The first press must
    // have gone to another window under the same root, and the field must have the focus by now.
    const HWND pressed = TheDevices().pressedWindow;
    return pressed && pressed != window && window == GetFocus() && IsRepeated(event) &&
           GetAncestor(pressed, GA_ROOT) == GetAncestor(window, GA_ROOT);
}

// The second press within the double-click time. A third one starts anew.
bool IsDoubleClick(HWND window, const DeviceEvent& event)
{
    Devices& devices = TheDevices();
    const Window* data = FindWindowData(window);
    const bool isSecond = devices.pressedWindow == window && IsRepeated(event);
    // Forgetting the window after a second press is what makes the third a first one: three quick
    // presses give a press, a double click and a press. The call records the press, so it must be
    // made once for each.
    devices.pressedWindow = isSecond ? nullptr : window;
    devices.pressedKey = event.key;
    devices.pressedAt = event.position;
    devices.pressedTime = event.time;
    devices.hasMovedSincePress = false;
    // A class without CS_DBLCLKS gets a plain press instead, but the pair is used up all the same.
    return isSecond && data && data->windowClass && (data->windowClass->info.style & CS_DBLCLKS);
}

// False: the press only activated the window.
bool ActivateByPress(HWND window, int hitCode, UINT message)
{
    const HWND root = GetAncestor(window, GA_ROOT);
    if (!root || window == GetActiveWindow())
        return true;
    const LRESULT answer =
        SendMessage(window, WM_MOUSEACTIVATE, reinterpret_cast<WPARAM>(root), MAKELPARAM(hitCode, int(message)));
    // The active window is read again here, since the handler of WM_MOUSEACTIVATE may have
    // activated the root itself.
    if (answer != MA_NOACTIVATE && answer != MA_NOACTIVATEANDEAT && root != GetActiveWindow()) {
        const Window* data = FindWindowData(root);
        if (data && !(data->exStyle & WS_EX_NOACTIVATE) && !data->IsMinimized()) // it could take no keys
            ActivateWindow(root, WA_CLICKACTIVE);
    }
    return answer != MA_ACTIVATEANDEAT && answer != MA_NOACTIVATEANDEAT;
}

bool IsNear(POINT one, POINT other)
{
    return std::abs(one.x - other.x) <= kHoverDistance / 2 && std::abs(one.y - other.y) <= kHoverDistance / 2;
}

void WatchMouse(HWND window, int hitCode, POINT position)
{
    Devices& devices = TheDevices();
    TRACKMOUSEEVENT& tracking = devices.tracking;
    // Small tremors do not restart the rest, so a hover can still come due while the hand shakes.
    if (!IsNear(position, devices.restsAt)) {
        devices.restsAt = position;
        devices.restsSince = Clock::Now();
    }
    const bool inFrame = tracking.dwFlags & TME_NONCLIENT;
    // The cursor is still there if the window is the same and it is in the tracked part. With
    // client tracking, HTCLIENT gives true != false and stays; HTCAPTION gives false != false and
    // has left.
    if (!tracking.hwndTrack || (window == tracking.hwndTrack && (hitCode == HTCLIENT) != inFrame))
        return;
    // The request ends here in either case, so it gets at most one leave message. A request for
    // hovering alone ends silently.
    const HWND left = std::exchange(tracking.hwndTrack, nullptr);
    if (tracking.dwFlags & TME_LEAVE)
        PostMessage(left, inFrame ? WM_NCMOUSELEAVE : WM_MOUSELEAVE, 0, 0);
}

void HandleMouse(const DeviceEvent& event)
{
    Devices& devices = TheDevices();
    devices.hasMovedSincePress |= !IsNear(event.position, devices.pressedAt);
    const bool isButton = event.kind == DeviceEvent::Button;
    // A tracker gets the mouse before any window does. It is called through a copy, because the
    // member is cleared before the last call and the tracker may set another one while it runs.
    if (const MouseTracker tracker = devices.tracker) {
        const bool isReleased = isButton && event.key == VK_LBUTTON && !event.isDown;
        if (isReleased)
            devices.tracker = nullptr;
        // No message will carry this change to TakeInput, so GetKeyState has to learn of it here.
        if (isButton)
            ChangeKeyAtMessage(event.key, event.isDown);
        return tracker(event.position, isReleased);
    }

    UINT message = event.kind == DeviceEvent::Wheel ? UINT(WM_MOUSEWHEEL)
                   : isButton                       ? ButtonMessage(event.key, event.isDown)
                                                    : UINT(WM_MOUSEMOVE);
    // With a capture, the window gets the event wherever the cursor is, always as HTCLIENT. Hit
    // testing, leaving, activation and WM_SETCURSOR are all skipped.
    WindowHit hit{GetCapture(), HTCLIENT};
    const bool isCaptured = hit.window;
    if (!isCaptured) {
        hit = HitTest(event.position, true);
        WatchMouse(hit.window, hit.code, event.position);
        // Over no window or a disabled one the event is swallowed, yet a button still changes its
        // state.
        const bool isBlocked = hit.window && !IsWindowEnabled(hit.window);
        if (!hit.window || isBlocked) {
            if (isButton)
                ChangeKeyAtMessage(event.key, event.isDown);
            return;
        }
    }
    if (isButton && event.isDown) {
        if (!isCaptured && IsFieldJustOpened(hit.window, event)) {
            // The second press is dropped, and without pressedWindow the next one counts as a
            // first press.
            devices.pressedWindow = nullptr;
            return ChangeKeyAtMessage(event.key, true);
        }
        // A press that is eaten returns before IsDoubleClick, so it cannot become the first half
        // of a double click.
        if (!isCaptured && !ActivateByPress(hit.window, hit.code, message))
            return ChangeKeyAtMessage(event.key, true);
        if (IsDoubleClick(hit.window, event))
            message += 2;
    }
    if (!isCaptured)
        SendMessage(hit.window, WM_SETCURSOR, reinterpret_cast<WPARAM>(hit.window), MAKELPARAM(hit.code, int(message)));

    POINT point = event.position;
    WPARAM wParam = event.held;
    if (message == WM_MOUSEWHEEL) {
        // The wheel keeps screen coordinates, over the frame too. One notch towards the user puts
        // -120 into the high word.
        wParam = MAKEWPARAM(int(event.held), event.value * WHEEL_DELTA);
    } else if (hit.code != HTCLIENT) {
        // Messages of the frame lie at a fixed distance from those of the client area:
        // WM_LBUTTONDOWN 0x0201 becomes WM_NCLBUTTONDOWN 0x00A1. They carry the hit code in wParam
        // and keep screen coordinates.
        message -= WM_MOUSEMOVE - WM_NCMOUSEMOVE;
        wParam = WPARAM(hit.code);
    } else {
        ScreenToClient(hit.window, &point);
    }
    // The key travels with the message and changes its state in TakeInput. Moves and the wheel
    // carry 0, which changes nothing.
    devices.messages.push_back(
        {{hit.window, message, wParam, MAKELPARAM(point.x, point.y), event.time, event.position, {}},
         isButton ? event.key : 0,
         event.isDown});
}

// --- Keys go to the focus ------------------------------------------------------------------------------------------

void HandleKey(const DeviceEvent& event)
{
    // The order is keyboardWindow, then the focus, then the active window. The last gets keys as
    // system keys only, and characters are dropped when there is no focus.
    const HWND taker = TheDevices().keyboardWindow;
    const HWND focus = IsWindow(taker) ? taker : GetFocus();
    const HWND window = focus ? focus : GetActiveWindow();
    if (event.kind == DeviceEvent::Character) {
        if (focus)
            TheDevices().messages.push_back({{focus, WM_CHAR, WPARAM(event.value), 1, event.time, event.position, {}}});
        return;
    }
    if (event.key == VK_ESCAPE && TheDevices().tracker) // it would close the dialog that is being moved
        return ChangeKeyAtMessage(event.key, event.isDown);
    const bool isControlHeld = event.held & MK_CONTROL;
    // Ctrl together with Alt makes ordinary keys, as AltGr does; F10 is a system key regardless.
    const bool isSystem = event.key == VK_F10 || (event.key == VK_MENU && !isControlHeld) ||
                          (event.isAltHeld && !isControlHeld) || !focus;
    const UINT message = (isSystem ? WM_SYSKEYDOWN : WM_KEYDOWN) + (event.isDown ? 0 : 1);
    // Bit 0 is a repeat count of 1, bit 29 says that Alt is held, and bits 30 and 31 mark a
    // release. With Alt held, a press gives 0x20000001 and its release 0xE0000001, unless
    // kWithoutCharacter is added.
    const uint32_t flags =
        1u | (event.isAltHeld ? 1u << 29 : 0) | (event.isDown ? 0 : 3u << 30) | (event.writes ? 0 : kWithoutCharacter);
    // The release of a key belongs to the menu or dialog that its press has closed. What has the focus by then would
    // take it for its own.
    HWND& pressedIn = TheDevices().keys[event.key & 0xFF].pressedIn;
    // The release takes the record away, so another release without a new press has no owner and
    // is not held to be foreign.
    const HWND pressed = event.isDown ? nullptr : std::exchange(pressedIn, nullptr);
    // pressedIn is a top-level window or the keyboardWindow of that time. If it is a child and no
    // longer the taker, its mode has ended although it can still be seen.
    const bool isBarLeft = pressed != taker && pressed != GetAncestor(pressed, GA_ROOT); // a menu bar stays in sight
    const bool isForeign = pressed && (!IsWindowVisible(pressed) || isBarLeft);
    // A key that is dropped makes no message, so its state changes at once; otherwise GetKeyState
    // would go on reporting it as held.
    if (!window || isForeign || (!focus && !IsWindowEnabled(window)))
        return ChangeKeyAtMessage(event.key, event.isDown);
    // Remembered for the check above when the release comes.
    if (event.isDown)
        pressedIn = IsWindow(taker) ? taker : GetAncestor(window, GA_ROOT);
    TheDevices().messages.push_back(
        {{window, message, WPARAM(event.key), LPARAM(flags), event.time, event.position, {}}, event.key, event.isDown});
}

} // namespace

// Moves the record of a press to the root of the window that the message names, if that is another
// one than HandleKey chose. Otherwise the release could be taken for foreign and be lost.
void FollowPress(const MSG& message)
{
    if (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN)
        return;
    HWND& pressedIn = TheDevices().keys[message.wParam & 0xFF].pressedIn;
    const HWND root = GetAncestor(message.hwnd, GA_ROOT);
    // Roots are compared, so a menu bar recorded inside the same top-level window stays recorded.
    if (GetAncestor(pressedIn, GA_ROOT) != root)
        pressedIn = root;
}

namespace {

// True means that an event was used up, not that a message came of it: TakeInput asks again until
// there is a message or no event is left.
bool HandleNextEvent()
{
    std::deque<DeviceEvent>& events = TheDevices().events;
    if (events.empty())
        return false;
    // Copied and removed before it is handled, because handling sends messages, and their handlers
    // may add events or take input themselves.
    const DeviceEvent event = events.front();
    events.pop_front();
    if (event.kind == DeviceEvent::Key || event.kind == DeviceEvent::Character)
        HandleKey(event);
    else
        HandleMouse(event);
    return true;
}

} // namespace

bool TakeInput(const MessageFilter& filter, bool remove, MSG& message)
{
    std::deque<InputMessage>& messages = TheDevices().messages;
    // Messages to destroyed windows go, whatever the filter asks for. Their keys still change
    // state, or a key released over a closed window would seem held from then on.
    std::erase_if(messages, [](const InputMessage& each) {
        const bool isLost = !IsWindow(each.message.hwnd);
        if (isLost && each.key)
            ChangeKeyAtMessage(each.key, each.isDown);
        return isLost;
    });
    for (size_t i = 0;; ++i) {
        // The windows may change what becomes of the next event, so it waits until its turn.
        while (i >= messages.size())
            if (!HandleNextEvent())
                return false;
        // A message that does not fit stays in the queue for a later call, in its old place.
        if (!filter.Fits(messages[i].message))
            continue;
        message = messages[i].message;
        // A mere look leaves the key state alone; it changes with the call that removes the
        // message.
        if (remove) {
            if (messages[i].key)
                ChangeKeyAtMessage(messages[i].key, messages[i].isDown);
            messages.erase(messages.begin() + ptrdiff_t(i));
        }
        return true;
    }
}

void SetMouseTracker(MouseTracker tracker)
{
    TheDevices().tracker = std::move(tracker);
}

void SetKeyboardWindow(HWND window)
{
    TheDevices().keyboardWindow = window;
}

// --- Resting and leaving -------------------------------------------------------------------------------------------

BOOL TrackMouseEvent(TRACKMOUSEEVENT* request)
{
    Devices& devices = TheDevices();
    TRACKMOUSEEVENT& tracking = devices.tracking;
    if (request->dwFlags & TME_QUERY) {
        *request = tracking;
        return TRUE;
    }
    if (!IsWindow(request->hwndTrack))
        return FALSE;
    if (request->dwFlags & TME_CANCEL) {
        // Cancelling takes away only the named flags: with hover and leave both open, cancelling
        // TME_LEAVE keeps the hover. The request ends when neither is left.
        if (tracking.hwndTrack == request->hwndTrack)
            tracking.dwFlags &= ~request->dwFlags;
        if (!(tracking.dwFlags & (TME_HOVER | TME_LEAVE)))
            tracking.hwndTrack = nullptr;
        return TRUE;
    }
    // What has appeared under the cursor may have taken that from another window, which hears it now.
    const WindowHit hit = HitTest(devices.position, true);
    if (!GetCapture())
        WatchMouse(hit.window, hit.code, devices.position);
    // A request for the same window adds to the open one, so TME_LEAVE followed by TME_HOVER waits
    // for both. One for another window replaces it.
    const DWORD kept = tracking.hwndTrack == request->hwndTrack ? tracking.dwFlags : 0;
    tracking = *request;
    tracking.dwFlags |= kept;
    // Both 0 and HOVER_DEFAULT stand for 400 ms.
    if (tracking.dwHoverTime == HOVER_DEFAULT || !tracking.dwHoverTime)
        tracking.dwHoverTime = kHoverTime;
    // The hover time counts from the request, even if the cursor has rested there for long.
    if (request->dwFlags & TME_HOVER) {
        devices.restsAt = devices.position;
        devices.restsSince = Clock::Now();
    }
    // Asked for while the cursor is elsewhere, it has left already.
    if (hit.window != request->hwndTrack && !GetCapture())
        WatchMouse(hit.window, hit.code, devices.position);
    return TRUE;
}

// When the hover is due, in the milliseconds of Clock::Now(): a rest since 1000 with the default
// time gives 1400. WatchMouse puts it off by renewing restsSince. Null if nobody waits for one.
std::optional<int64_t> GetHoverTime()
{
    const Devices& devices = TheDevices();
    if (!devices.tracking.hwndTrack || !(devices.tracking.dwFlags & TME_HOVER))
        return std::nullopt;
    return devices.restsSince + devices.tracking.dwHoverTime;
}

BOOL HasMouseMovedSincePress()
{
    return TheDevices().hasMovedSincePress;
}

bool TakeHover(const MessageFilter& filter, bool remove, MSG& message)
{
    Devices& devices = TheDevices();
    const std::optional<int64_t> due = GetHoverTime();
    if (!due || *due > Clock::Now())
        return false;
    const HWND window = devices.tracking.hwndTrack;
    // A dialog may have opened over the mouse since it came to rest, or a modal one or a menu anywhere.
    const HWND capture = GetCapture();
    // The hover is given up if the root is disabled, or if another window has the capture or lies
    // under the cursor. A wish for the leave message stays open.
    if (!IsWindowEnabled(GetAncestor(window, GA_ROOT)) ||
        (capture ? capture : HitTest(devices.position, true).window) != window) {
        devices.tracking.dwFlags &= ~DWORD(TME_HOVER);
        return false;
    }
    POINT point = devices.position;
    ScreenToClient(window, &point);
    // Made when asked for and never queued, so it tells the position and held keys of this moment.
    message = {window, WM_MOUSEHOVER, GetHeldKeys(), MAKELPARAM(point.x, point.y), GetTickCount(), devices.position,
               {}};
    // The request stays due, and a later call with a fitting filter still gets it.
    if (!filter.Fits(message))
        return false;
    if (remove) {
        // Only removal uses up the hover; a look finds it again the next time. The window stays
        // tracked while its leave message is awaited.
        devices.tracking.dwFlags &= ~TME_HOVER;
        if (!(devices.tracking.dwFlags & TME_LEAVE))
            devices.tracking.hwndTrack = nullptr;
    }
    return true;
}

void ForgetTracking(HWND window)
{
    // Unlike WatchMouse, this drops the request without posting a leave message.
    if (TheDevices().tracking.hwndTrack == window)
        TheDevices().tracking = {};
}

// --- State ---------------------------------------------------------------------------------------------------------

int16_t GetKeyState(int key)
{
    const KeyState& state = TheDevices().keys[key & 0xFF];
    // 0x8000 is the sign bit of the result: a key both held and toggled gives 0x8001, which is
    // -32767.
    return int16_t((state.isDown ? 0x8000 : 0) | (state.isToggled ? 1 : 0));
}

int16_t GetAsyncKeyState(int key)
{
    KeyState& state = TheDevices().keys[key & 0xFF];
    // Reading and clearing in one step keeps a press that arrives in between, and lets one caller
    // alone hear of each.
    const bool wasPressed = state.wasPressed.exchange(false);
    return int16_t((state.isDownNow ? 0x8000 : 0) | (wasPressed ? 1 : 0));
}

BOOL GetCursorPos(POINT* screen)
{
    *screen = TheDevices().position;
    return TRUE;
}

BOOL SetCursorPos(int x, int y)
{
    // GetCursorPos answers the new place at once, while the windows hear of the move when the
    // event has its turn.
    Input::Move({x, y});
    return TRUE;
}

UINT GetDoubleClickTime()
{
    return kDoubleClickTime;
}

// --- What a person does --------------------------------------------------------------------------------------------

namespace {
int KeyOf(MouseButton button)
{
    return button == MouseButton::Left ? VK_LBUTTON : button == MouseButton::Right ? VK_RBUTTON : VK_MBUTTON;
}
} // namespace

void Input::SetTime(std::optional<DWORD> time)
{
    TheDevices().time = time;
}

void Input::Move(POINT screen)
{
    // Keeps the cursor on the screen: with a width of 1920, x = 2500 becomes 1919.
    TheDevices().position = {std::clamp(screen.x, 0, GetSystemMetrics(SM_CXSCREEN) - 1),
                             std::clamp(screen.y, 0, GetSystemMetrics(SM_CYSCREEN) - 1)};
    AddEvent({DeviceEvent::Move});
}

void Input::Leave()
{
    // Outside the range that Move allows. The event matters too, since handling it lets WatchMouse
    // notice that the tracked window was left.
    TheDevices().position = {-1, -1};
    AddEvent({DeviceEvent::Move});
}

void Input::Press(MouseButton button)
{
    ChangeKey(KeyOf(button), true);
    AddEvent({DeviceEvent::Button, KeyOf(button), true});
}

void Input::Release(MouseButton button)
{
    ChangeKey(KeyOf(button), false);
    AddEvent({DeviceEvent::Button, KeyOf(button), false});
}

void Input::Wheel(int notches)
{
    AddEvent({DeviceEvent::Wheel, 0, false, notches});
}

void Input::KeyDown(int key)
{
    ChangeKey(key, true);
    AddEvent({DeviceEvent::Key, key, true});
}

void Input::KeyDownWithoutCharacter(int key)
{
    ChangeKey(key, true);
    DeviceEvent event{DeviceEvent::Key, key, true};
    // Ends up as kWithoutCharacter in lParam; the text follows separately through Write.
    event.writes = false;
    AddEvent(event);
}

void Input::Write(std::wstring_view text)
{
    // One event for each wchar_t, and no key changes its state.
    for (const wchar_t character : text)
        AddEvent({DeviceEvent::Character, 0, false, int(character)});
}

void Input::KeyUp(int key)
{
    // The release of Alt is still a system key.
    const bool isAlt = key == VK_MENU;
    // AddEvent reads isDownNow for Alt. Changed any earlier, the release would come without bit 29
    // in its lParam.
    if (!isAlt)
        ChangeKey(key, false);
    AddEvent({DeviceEvent::Key, key, false});
    if (isAlt)
        ChangeKey(key, false);
}

void Input::SetKeyState(int key, bool isDown)
{
    // Both states are set here, as no message follows that would bring the second one up to date.
    ChangeKey(key, isDown);
    ChangeKeyAtMessage(key, isDown);
}

namespace {
std::function<void()>& TheSource()
{
    static std::function<void()> source;
    return source;
}
} // namespace

void Input::SetSource(std::function<void()> source)
{
    TheSource() = std::move(source);
}

void Input::Fetch()
{
    if (TheSource())
        TheSource()();
}

// Returns the devices to their start and discards waiting input without handling it. The function
// given to SetSource stays.
void Input::Reset()
{
    Devices& devices = TheDevices();
    for (KeyState& key : devices.keys) {
        key.isDownNow = key.wasPressed = false;
        key.isDown = key.isToggled = false;
        key.pressedIn = nullptr;
    }
    devices.position = {};
    devices.events.clear();
    devices.time.reset();
    devices.messages.clear();
    devices.tracker = nullptr;
    devices.keyboardWindow = nullptr;
    // Enough to make the next press a first one: without a window, the other data of the last
    // press count for nothing.
    devices.pressedWindow = nullptr;
    devices.tracking = {};
}

// --- Characters ----------------------------------------------------------------------------------------------------

namespace {

struct KeyWithCharacters
{
    int key;
    wchar_t plain, shifted;
};

// Type takes the first row that fits, so the order matters: '*' is typed as Shift+8 and '-' as
// VK_OEM_MINUS, not with the number pad.
constexpr KeyWithCharacters kKeys[] = {
    {VK_SPACE, L' ', L' '},    {VK_RETURN, L'\r', L'\r'},  {VK_TAB, L'\t', L'\t'},     {VK_BACK, L'\b', L'\b'},
    {VK_ESCAPE, 27, 27},       {'0', L'0', L')'},          {'1', L'1', L'!'},          {'2', L'2', L'@'},
    {'3', L'3', L'#'},         {'4', L'4', L'$'},          {'5', L'5', L'%'},          {'6', L'6', L'^'},
    {'7', L'7', L'&'},         {'8', L'8', L'*'},          {'9', L'9', L'('},          {VK_OEM_1, L';', L':'},
    {VK_OEM_PLUS, L'=', L'+'}, {VK_OEM_COMMA, L',', L'<'}, {VK_OEM_MINUS, L'-', L'_'}, {VK_OEM_PERIOD, L'.', L'>'},
    {VK_OEM_2, L'/', L'?'},    {VK_OEM_3, L'`', L'~'},     {0xDB, L'[', L'{'},         {0xDC, L'\\', L'|'},
    {0xDD, L']', L'}'},        {0xDE, L'\'', L'"'},        {VK_MULTIPLY, L'*', L'*'},  {VK_ADD, L'+', L'+'},
    {VK_SUBTRACT, L'-', L'-'}, {VK_DECIMAL, L'.', L'.'},   {VK_DIVIDE, L'/', L'/'},
};

} // namespace

// Returns 0 for a key that writes nothing.
wchar_t GetCharacter(int key, bool shift, bool control, bool capsLock)
{
    // Ctrl+C gives 67 - 65 + 1 = 3, whatever Shift is. Without Ctrl, Shift and Caps Lock cancel
    // each other, so both together give a small letter.
    if (key >= 'A' && key <= 'Z')
        return wchar_t(control ? key - 'A' + 1 : shift != capsLock ? key : key - 'A' + 'a');
    if (key >= VK_NUMPAD0 && key <= VK_NUMPAD0 + 9)
        return wchar_t(L'0' + key - VK_NUMPAD0);
    for (const KeyWithCharacters& each : kKeys)
        if (each.key == key) {
            if (control && (key == VK_RETURN || key == VK_BACK))
                return key == VK_RETURN ? L'\n' : wchar_t(0x7F);
            // With Ctrl, the other keys of the table write nothing, except Space and Escape, which
            // keep their characters.
            return control && key != VK_SPACE && key != VK_ESCAPE ? L'\0' : shift ? each.shifted : each.plain;
        }
    return 0;
}

void Input::Type(std::wstring_view text)
{
    const auto press = [](int key, bool needsShift) {
        // Shift is changed only if it differs from what the character needs, and is put back
        // afterwards. Typing 'a' while Shift is held releases it, presses A and presses Shift
        // again.
        const bool isHeld = TheDevices().keys[VK_SHIFT].isDownNow;
        const auto change = [](bool down) { down ? KeyDown(VK_SHIFT) : KeyUp(VK_SHIFT); };
        if (isHeld != needsShift)
            change(needsShift);
        KeyDown(key);
        KeyUp(key);
        if (isHeld != needsShift)
            change(isHeld);
    };
    for (const wchar_t typed : text) {
        // A line break is typed with the Return key, whose character is '\r'.
        const wchar_t character = typed == L'\n' ? L'\r' : typed;
        if (character >= L'a' && character <= L'z') {
            press(int(character) - 'a' + 'A', false);
        } else if (character >= L'A' && character <= L'Z') {
            press(int(character), true);
        } else {
            // '!' is found in the row of '1' and differs from its plain character, so it needs
            // Shift.
            const auto found = std::ranges::find_if(
                kKeys, [&](const auto& each) { return each.plain == character || each.shifted == character; });
            // A character that no key writes arrives as WM_CHAR alone, without a press or release.
            if (found == std::end(kKeys))
                AddEvent({DeviceEvent::Character, 0, false, int(character)});
            else
                press(found->key, found->plain != character);
        }
    }
}
