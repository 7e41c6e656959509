// Objects that receive a view's events: listeners, which may take events while any step runs, and the target of the
// running step.
#pragma once

#include "MFC/CmdTarget.h"
#include "ZrkYU/Event.h"
#include "ZrkYU/TargetStatus.h"

#include <vector>

class YUxEventContext;

class YUxEventTarget : public CCmdTarget
{
    DECLARE_DYNAMIC(YUxEventTarget)
    DECLARE_MESSAGE_MAP()

public:
    enum EState
    {
        Idle,
        Listening, // events are offered, but it hasn't taken one
        Active,
        Suspended
    };

    YUxEventTarget() = default;
    YUxEventTarget(const YUxEventTarget&) = delete;
    YUxEventTarget& operator=(const YUxEventTarget&) = delete;
    ~YUxEventTarget() override;

    EState GetState() const { return m_state; }
    YUxEventContext* GetContext() const; // in which it runs, or was asked last; null when that is gone

    // Runs the message map's handler; without one the event goes on.
    virtual YUxTargetStatus OnEvent(YUxEvent* event);

    virtual YUxTargetStatus OnActivate() { return {}; }
    virtual void OnTerminate(int64_t /*reason*/) {}
    virtual void OnSuspend() {}
    virtual void OnResume() {}

    // The event manager's side of the same steps: they keep the state.
    YUxTargetStatus Activate(YUxEventContext* context = nullptr); // not active afterwards when it refused
    void Terminate(int64_t reason);
    void Suspend();
    void Resume();
    void OnListening() { m_state = Listening; }

    // Releasing Esc cancels, unless its press already did that to another target.
    YUxTargetStatus OnKeyUp(YUxEvent* event);
    void SetIgnoringEsc(bool ignore) { m_ignoresEsc = ignore; }

private:
    friend class YUxEventContext;

    void SetContext(YUxEventContext* context);

    YUxEventContext* m_context = nullptr;
    uint64_t m_contextSerial = 0;
    std::vector<YUxEventContext*> m_listensIn;
    EState m_state = Idle;
    bool m_ignoresEsc = false;
};

namespace yux {
template <auto Handler> bool InvokeEvent(CCmdTarget& target, AfxCall& call)
{
    using Class = typename afx::HandlerTraits<decltype(Handler)>::Class;
    const YUxTargetStatus status = (static_cast<Class&>(target).*Handler)(static_cast<YUxEvent*>(call.extra));
    call.result = status.code | static_cast<LRESULT>(status.second) << 32;
    return true;
}
} // namespace yux

// In the message map of an event target: YUxTargetStatus Handler(YUxEvent* event).
#define ON_EVENT(message, handler) {message, 0, 0, 0, &yux::InvokeEvent<&ThisClass::handler>},
