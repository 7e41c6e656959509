// The surroundings in which a view's events are handled: listeners first, then the target of the running step.
#pragma once

#include "ZrkYU/EventTarget.h"

#include <vector>

class YUxTargetResolver;

class YUxEventContext
{
public:
    YUxEventContext() = default;
    YUxEventContext(const YUxEventContext&) = delete;
    YUxEventContext& operator=(const YUxEventContext&) = delete;
    virtual ~YUxEventContext();

    // The resolver finds the target of the running step. Taking it away while the context starts ends the context.
    void SetResolver(YUxTargetResolver* resolver);
    YUxTargetResolver* GetResolver() const { return m_resolver; }

    // Listeners are asked in their order and belong to who made them. One that is here already is not added again.
    void AddListener(YUxEventTarget* listener, bool first = false);
    void RemoveListener(YUxEventTarget* listener); // cancels it when it is active
    void TerminateListener(int64_t reason);        // the active one
    YUxEventTarget* GetActiveListener() const { return m_activeListener; }

    // The active listener gets every event. Without one, the listeners and then the step's target are asked.
    void ProcessEvent(YUxEvent& event);

    // Ends what runs here. The owner of the context decides how, and calls End.
    virtual void Finish(int64_t reason) = 0;

protected:
    bool Start(); // false when there is no step to run
    void Suspend();
    void Resume();
    void End(int64_t reason);

    virtual void OnListenerEnded() {} // the active one has done its work, and the others hear events again

private:
    friend class YUxEventTarget;

    bool Offer(YUxEvent& event); // to the listeners; true when the event is dealt with
    void SendToActiveListener(YUxEvent& event);
    void Forget(YUxEventTarget* target);

    YUxTargetResolver* m_resolver = nullptr;
    std::vector<YUxEventTarget*> m_listeners;
    YUxEventTarget* m_activeListener = nullptr;
    SerialNumber m_serial; // handlers may destroy the context
};
