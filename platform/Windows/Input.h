// Mouse, keyboard and clock: what the program asks them, and how the host works them in place of a person.
#pragma once

#include "Windows/Types.h"

#include <functional>
#include <string_view>

// --- What the program asks -----------------------------------------------------------------------------------------

int16_t GetKeyState(int key);      // at the current message: negative while held, bit 0 toggles
int16_t GetAsyncKeyState(int key); // now; from any thread
BOOL GetCursorPos(POINT* screen);
BOOL SetCursorPos(int x, int y); // moves the mouse
UINT GetDoubleClickTime();       // milliseconds
BOOL HasMouseMovedSincePress();  // of any button, by more than the hand trembles

enum : DWORD
{
    TME_HOVER = 0x1,
    TME_LEAVE = 0x2,
    TME_NONCLIENT = 0x10,
    TME_QUERY = 0x40000000,
    TME_CANCEL = 0x80000000,
};
constexpr DWORD HOVER_DEFAULT = 0xFFFFFFFF;

// Asks once for WM_MOUSEHOVER, when the cursor has rested for the hover time, or for WM_MOUSELEAVE.
struct TRACKMOUSEEVENT
{
    DWORD dwFlags = 0;
    HWND hwndTrack = nullptr;
    DWORD dwHoverTime = HOVER_DEFAULT;
};
BOOL TrackMouseEvent(TRACKMOUSEEVENT* request);

DWORD GetTickCount(); // milliseconds
BOOL QueryPerformanceCounter(int64_t* count);
BOOL QueryPerformanceFrequency(int64_t* countsPerSecond);
void Sleep(DWORD milliseconds);

// --- What a person does --------------------------------------------------------------------------------------------
//
// Input waits in the queue and meets the windows as they are when its turn comes: follow it with PumpMessages(). Two
// presses within the double-click time at one place are a double click; let time pass between separate clicks.

enum class MouseButton
{
    Left,
    Right,
    Middle
};

namespace Input {

void Move(POINT screen);
void Leave(); // the mouse is elsewhere on the desktop
void Press(MouseButton button = MouseButton::Left);
void Release(MouseButton button = MouseButton::Left);
void Wheel(int notches); // positive: away from the user

void KeyDown(int key); // modifier keys too; they stay held until KeyUp
void KeyUp(int key);
void Type(std::wstring_view text); // presses the keys of the characters

// For a keyboard that knows itself what its keys write: the key alone, then the text.
void KeyDownWithoutCharacter(int key);
void Write(std::wstring_view text);

// Only what GetKeyState and GetAsyncKeyState answer, without a message, as when another program saw the key.
void SetKeyState(int key, bool isDown);

// Where input comes from while a long computation keeps the loop from asking for it.
void SetSource(std::function<void()> source);
void Fetch(); // into the queue

void Reset(); // no key or button held, the cursor at 0, 0

} // namespace Input

// The clock is the real one until it is set; then it stands still until it is moved on, or runs again from there.
namespace Clock {

int64_t Now(); // milliseconds
void Set(int64_t milliseconds);
void Advance(int64_t milliseconds);
void UseRealTime();

} // namespace Clock
