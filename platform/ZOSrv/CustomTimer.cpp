/*
 * Keeps callbacks under the ids that SetTimer gives; firing, changing and deleting all take the
 * entry out through Take, so each runs at most once.
 */
#include "ZOSrv/CustomTimer.h"

#include "Windows/Message.h"

#include <unordered_map>

namespace {

std::unordered_map<uintptr_t, std::function<void()>>& Callbacks()
{
    static std::unordered_map<uintptr_t, std::function<void()>> callbacks;
    return callbacks;
}

std::function<void()> Take(uintptr_t id)
{
    auto waiting = Callbacks().extract(id);
    if (!waiting)
        return nullptr;
    KillTimer(nullptr, id);
    return std::move(waiting.mapped());
}

void OnTimer(HWND, UINT, uintptr_t id, DWORD)
{
    // The entry is already gone when the callback runs, so that may create or delete timers itself
    // without disturbing this one.
    if (const std::function<void()> callback = Take(id))
        callback();
}

} // namespace

uintptr_t ZOxCustomTimer::CreateCustomTimer(std::function<void()> callback, UINT milliseconds)
{
    const uintptr_t id = SetTimer(nullptr, 0, milliseconds, OnTimer);
    Callbacks()[id] = std::move(callback);
    return id;
}

uintptr_t ZOxCustomTimer::ChangeCustomTimer(uintptr_t id, UINT milliseconds)
{
    std::function<void()> callback = Take(id);
    return callback ? CreateCustomTimer(std::move(callback), milliseconds) : 0;
}

bool ZOxCustomTimer::DeleteCustomTimer(uintptr_t id)
{
    return Take(id) != nullptr;
}
