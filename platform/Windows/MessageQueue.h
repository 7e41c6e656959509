// What the message queue, the input devices and the timers ask of each other.
#pragma once

#include "Windows/Message.h"

#include <deque>
#include <optional>

struct MessageFilter
{
    HWND window = nullptr; // with its children; null: all
    UINT first = 0, last = 0;

    bool Fits(const MSG& message) const;
};

// Set in lParam of WM_KEYDOWN when the key's character comes by itself.
constexpr uint32_t kWithoutCharacter = 1u << 25;

void RunPostedWork(); // now, since its code is about to go

// Input, as messages to the windows that it meets now.
bool TakeInput(const MessageFilter& filter, bool remove, MSG& message);
bool TakeHover(const MessageFilter& filter, bool remove, MSG& message);
std::optional<int64_t> GetHoverTime(); // when WM_MOUSEHOVER is due
void ForgetTracking(HWND window);      // the window is gone
void FollowPress(const MSG& message);  // the release of a key goes where the press went, also when that was passed on

// The character of a key in the state of the other keys; 0: none.
wchar_t GetCharacter(int key, bool shift, bool control, bool capsLock);

// True: a hook swallowed the message.
bool CallMouseHooks(const MSG& message);
bool CallMenuHooks(MSG message);

// The host's turn while a modal window waits. False: it has nothing to do.
bool GiveModalTurn(HWND window);
