// The clock that timers, double clicks and the program's own measurements go by.
#include "Windows/Input.h"

#include "Windows/Message.h"

#include <atomic>
#include <chrono>
#include <thread>

namespace {
std::atomic<bool> s_isReal = true;
std::atomic<int64_t> s_setTime = 0;
std::atomic<int64_t> s_ahead = 0; // counts that the clock was set forward before it ran again

constexpr int64_t kCountsPerMillisecond = 10'000;

int64_t CountRealTime()
{
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::nanoseconds(std::chrono::steady_clock::now() - start).count() / 100 + s_ahead;
}
} // namespace

int64_t Clock::Now()
{
    return s_isReal ? CountRealTime() / kCountsPerMillisecond : int64_t(s_setTime);
}

void Clock::Set(int64_t milliseconds)
{
    s_setTime = milliseconds;
    s_isReal = false;
}

void Clock::Advance(int64_t milliseconds)
{
    Set(Now() + milliseconds);
}

void Clock::UseRealTime()
{
    if (!s_isReal)
        s_ahead += s_setTime * kCountsPerMillisecond - CountRealTime();
    s_isReal = true;
}

DWORD GetTickCount()
{
    return DWORD(Clock::Now());
}

BOOL QueryPerformanceCounter(int64_t* count)
{
    *count = s_isReal ? CountRealTime() : s_setTime * kCountsPerMillisecond;
    return TRUE;
}

BOOL QueryPerformanceFrequency(int64_t* countsPerSecond)
{
    *countsPerSecond = 1000 * kCountsPerMillisecond;
    return TRUE;
}

void Sleep(DWORD milliseconds)
{
    // Where the clock stands still, waiting moves it on.
    if (!s_isReal && GetCurrentThreadId() == GetMainThreadId())
        Clock::Advance(milliseconds);
    else
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
}
