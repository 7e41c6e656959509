#include "DesktopTime.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <optional>

namespace {

struct DesktopClock
{
    std::optional<int32_t> lead;   // of SDL's clock; an event that was heard at once has the least
    std::optional<uint32_t> heard; // the time of the event that SDL is about to make
};

void Read(const XEvent& event, DesktopClock& clock)
{
    clock.heard.reset();
    const bool isKey = event.type == KeyPress || event.type == KeyRelease;
    if (!isKey && event.type != ButtonPress && event.type != ButtonRelease)
        return;
    const auto time = uint32_t(isKey ? event.xkey.time : event.xbutton.time);
    const auto lead = int32_t(SDL_GetTicks() - time);
    // As differences, since both clocks start again after some weeks.
    if (!clock.lead || int32_t(uint32_t(lead) - uint32_t(*clock.lead)) < 0)
        clock.lead = lead;
    clock.heard = time + uint32_t(*clock.lead);
}

// SDL shows each event of the display before those that it makes of it.
int Date(void* data, SDL_Event* event)
{
    auto& clock = *static_cast<DesktopClock*>(data);
    if (event->type == SDL_SYSWMEVENT) {
        if (event->syswm.msg->subsystem == SDL_SYSWM_X11)
            Read(event->syswm.msg->msg.x11.event, clock);
        return 0; // nobody else wants it
    }
    if (clock.heard && event->type >= SDL_KEYDOWN && event->type <= SDL_MOUSEWHEEL)
        event->common.timestamp = *clock.heard;
    return 1;
}

} // namespace

void TakeTimesOfDesktop()
{
    static DesktopClock clock;
    SDL_SetEventFilter(&Date, &clock);
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}
