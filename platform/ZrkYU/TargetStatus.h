// What event targets and states answer and why they end: one numbering for both.
#pragma once

#include <cstdint>

namespace yux {
constexpr int kContinue = 2; // the event goes on to the others, the step keeps running
constexpr int kCancel = 4;
constexpr int kDone = 8;
constexpr int kBack = 16;          // to the previous step
constexpr int kNext = 32;          // done, and on to a named step
constexpr int kReplaced = 33;      // a state put another child in this one's place
constexpr int kTake = 64;          // a listener takes this event and all that follow, until it ends
constexpr int kLetGo = 128;        // a listener has nothing to do with the event; an active one ends
constexpr int kStopOffering = 255; // the event is dealt with, nobody else gets it
} // namespace yux

struct YUxTargetStatus
{
    constexpr YUxTargetStatus(int code = yux::kContinue, int second = 0) : code(code), second(second) {}

    int code;
    int second;

    bool operator==(const YUxTargetStatus&) const = default;
};
