// Messages: sent ones run at once, posted ones wait in the main thread's queue for the loop that hands them out.
#pragma once

#include "Windows/Types.h"

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

// The number of an object that posted messages name. It never returns, so a message for an object that is gone is
// recognised even when another one lives at its address. Make it a member of the class; a copy gets a number of its
// own.
class SerialNumber
{
public:
    SerialNumber() = default;
    SerialNumber(const SerialNumber&) {}
    SerialNumber& operator=(const SerialNumber&) { return *this; }
    ~SerialNumber();

    uint64_t Get() const;
    static bool IsAlive(uint64_t serial);

private:
    mutable uint64_t m_serial = 0; // 0: nobody asked yet
};

// What the numbers of a posted message refer to.
struct MessageObjects
{
    uint64_t target = 0;              // a SerialNumber: the message is dropped when that object is gone by its time
    std::shared_ptr<const void> kept; // stays alive until the message was handled
};

struct MSG
{
    HWND hwnd = nullptr; // null: to the thread
    UINT message = 0;
    WPARAM wParam = 0;
    LPARAM lParam = 0;
    DWORD time = 0;
    POINT pt; // the cursor, on the screen
    MessageObjects objects;
};

LRESULT SendMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
BOOL PostMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam, MessageObjects objects = {});
BOOL PostThreadMessage(DWORD thread, UINT message, WPARAM wParam, LPARAM lParam, MessageObjects objects = {});

// Runs the work on the main thread once the current message has been handled.
void PostWork(std::function<void()> work);

void ResetMessages(); // forgets all that waits, timers and hooks too: between tests

DWORD GetCurrentThreadId();
DWORD GetMainThreadId();

// A number for the message of that name, from 0xC000 on; the same for everybody who asks.
UINT RegisterWindowMessage(std::wstring_view name);

// --- Taking messages out -------------------------------------------------------------------------------------------

enum : UINT
{
    PM_NOREMOVE = 0,
    PM_REMOVE = 1,
};
// Never waits. `last` 0: all messages.
BOOL PeekMessage(MSG* message, HWND window, UINT first, UINT last, UINT flags);
BOOL TranslateMessage(const MSG& message); // posts the character of a key
LRESULT DispatchMessage(const MSG& message);

DWORD GetMessageTime();
DWORD GetMessagePos(); // the cursor when the current message was made; PointOf reads it

// --- Timers --------------------------------------------------------------------------------------------------------

using TIMERPROC = void (*)(HWND window, UINT message, uintptr_t id, DWORD time);

// Without a window the timer gets a new id. Setting a timer again restarts it.
uintptr_t SetTimer(HWND window, uintptr_t id, UINT milliseconds, TIMERPROC procedure);
BOOL KillTimer(HWND window, uintptr_t id);
std::optional<int64_t> GetNextDueTime(); // of a timer or WM_MOUSEHOVER, on the clock; nothing when none runs

// --- The loop ------------------------------------------------------------------------------------------------------

// What the class library adds to the loop.
struct MessageLoopHooks
{
    std::function<bool(MSG&)> translate; // true: the message is done with
    std::function<bool(int turn)> idle;  // nothing is waiting: true asks for another turn
};
MessageLoopHooks SetMessageLoopHooks(MessageLoopHooks hooks); // those before

// Is asked before these, as long as it lives: the newest first. True when it has taken the message.
class MessageTranslator
{
public:
    using Take = std::function<bool(MSG&)>;

    explicit MessageTranslator(Take take);
    MessageTranslator(const MessageTranslator&) = delete;
    MessageTranslator& operator=(const MessageTranslator&) = delete;
    ~MessageTranslator();

private:
    std::shared_ptr<const Take> m_take;
};

bool PumpMessage();                       // hands out one message; false when none is waiting
void PumpMessages();                      // hands out all there are, with idle turns, until everything is quiet
void PumpMessagesFor(DWORD milliseconds); // the same while that time passes on the clock, which needn't be the real one

// Runs the loop of a modal window until it is finished. Whenever everything is quiet the host gets its turn (see
// Question.h); when it has nothing to do for the window, and no timer ends it either, UnansweredQuestion is thrown.
void RunModalLoop(HWND window, const std::function<bool()>& isFinished);

// --- Hooks ---------------------------------------------------------------------------------------------------------

struct MOUSEHOOKSTRUCT
{
    POINT pt;
    HWND hwnd = nullptr;
    UINT wHitTestCode = 0;
};
using HOOKPROC = LRESULT (*)(int code, WPARAM wParam, LPARAM lParam);
using HHOOK = struct HookHandle*;
enum : int
{
    WH_MSGFILTER = -1, // hears the keys that are pressed in an open menu, as MSG; the same
    WH_MOUSE = 7,      // hears mouse messages before their window; a result other than 0 swallows them
};
constexpr int MSGF_MENU = 2; // the code that the former hears
HHOOK SetWindowsHookEx(int which, HOOKPROC procedure, HINSTANCE module, DWORD thread);
LRESULT CallNextHookEx(HHOOK hook, int code, WPARAM wParam, LPARAM lParam);
BOOL UnhookWindowsHookEx(HHOOK hook);
