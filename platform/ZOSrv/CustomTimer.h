// Timers without a window: each calls back once, through the message loop.
#pragma once

#include "Windows/Types.h"

#include <functional>

class ZOxCustomTimer
{
public:
    static uintptr_t CreateCustomTimer(std::function<void()> callback, UINT milliseconds);
    // Lets the time begin anew. The timer has a new id then: 0 when it had called back already.
    static uintptr_t ChangeCustomTimer(uintptr_t id, UINT milliseconds);
    static bool DeleteCustomTimer(uintptr_t id); // false when there is none
};
