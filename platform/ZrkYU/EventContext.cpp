/*
 * Routes the events of a view: an active listener gets them alone; otherwise the listeners are
 * asked in order, and what they don't settle goes to the resolver. A listener that answers kTake
 * is activated and then gets the same event again as the active one. Handlers may destroy the
 * context, so the event path keeps the serial number in a local and checks it after a handler
 * returns, before it touches members again.
 */
#include "ZrkYU/EventContext.h"

#include "ZrkYU/TargetResolver.h"

#include <algorithm>

namespace {
bool EndsListener(YUxTargetStatus status)
{
    return status.code == yux::kCancel || status.code == yux::kDone || status.code == yux::kLetGo;
}
} // namespace

YUxEventContext::~YUxEventContext()
{
    SetResolver(nullptr);
    for (YUxEventTarget* listener : m_listeners)
        std::erase(listener->m_listensIn, this);
}

void YUxEventContext::SetResolver(YUxTargetResolver* resolver)
{
    if (m_resolver)
        m_resolver->SetContext(nullptr);
    m_resolver = resolver;
    if (m_resolver)
        m_resolver->SetContext(this);
}

void YUxEventContext::AddListener(YUxEventTarget* listener, bool first)
{
    if (std::ranges::find(m_listeners, listener) != m_listeners.end())
        return;
    m_listeners.insert(first ? m_listeners.begin() : m_listeners.end(), listener);
    listener->m_listensIn.push_back(this);
    if (listener->m_state == YUxEventTarget::Idle)
        listener->OnListening();
}

void YUxEventContext::RemoveListener(YUxEventTarget* listener)
{
    if (listener == m_activeListener)
        TerminateListener(yux::kCancel);
    std::erase(m_listeners, listener);
    std::erase(listener->m_listensIn, this);
}

void YUxEventContext::TerminateListener(int64_t reason)
{
    // Cleared before the call, so that whatever Terminate sets off finds no active listener here
    // and can't end this one twice.
    if (YUxEventTarget* listener = std::exchange(m_activeListener, nullptr))
        listener->Terminate(reason);
}

void YUxEventContext::ProcessEvent(YUxEvent& event)
{
    if (m_activeListener)
        return SendToActiveListener(event);
    const uint64_t serial = m_serial.Get();
    if (!Offer(event) && SerialNumber::IsAlive(serial) && m_resolver)
        m_resolver->ProcessEvent(event);
}

bool YUxEventContext::Offer(YUxEvent& event)
{
    const uint64_t serial = m_serial.Get();
    const auto isHere = [&](YUxEventTarget* listener) {
        return std::ranges::find(m_listeners, listener) != m_listeners.end();
    };

    // A handler may add and remove listeners, destroy them, or end all that runs here.
    const std::vector<YUxEventTarget*> listeners = m_listeners;
    for (YUxEventTarget* listener : listeners) {
        if (!isHere(listener) || listener->m_state == YUxEventTarget::Active ||
            listener->m_state == YUxEventTarget::Suspended)
            continue;
        listener->SetContext(this);
        const YUxTargetStatus status = listener->OnEvent(&event);
        if (!SerialNumber::IsAlive(serial) || status.code == yux::kStopOffering)
            return true;
        if (status.code != yux::kTake || !isHere(listener))
            continue;

        listener->Activate(this);
        if (!SerialNumber::IsAlive(serial))
            return true;
        // Activation may have failed or removed the listener. It becomes the active one only if it
        // is still here and Active; otherwise the next one is asked.
        if (!isHere(listener) || listener->m_state != YUxEventTarget::Active)
            continue;
        m_activeListener = listener;
        SendToActiveListener(event);
        return true;
    }
    return false;
}

void YUxEventContext::SendToActiveListener(YUxEvent& event)
{
    const uint64_t serial = m_serial.Get();
    YUxEventTarget* listener = m_activeListener;
    const YUxTargetStatus status = listener->OnEvent(&event);
    // The listener may have been ended or replaced during its own handler; its answer then no
    // longer counts, and nothing is terminated for it.
    if (SerialNumber::IsAlive(serial) && m_activeListener == listener && EndsListener(status)) {
        TerminateListener(status.code);
        if (SerialNumber::IsAlive(serial))
            OnListenerEnded();
    }
}

void YUxEventContext::Forget(YUxEventTarget* target)
{
    std::erase(m_listeners, target);
    if (m_activeListener == target)
        m_activeListener = nullptr;
    // The resolver is told as well, since the target may be that of a step rather than a listener.
    if (m_resolver)
        m_resolver->Forget(target);
}

bool YUxEventContext::Start()
{
    return m_resolver && m_resolver->Start();
}

void YUxEventContext::Suspend()
{
    if (m_activeListener)
        m_activeListener->Suspend();
    if (m_resolver)
        m_resolver->Suspend();
}

void YUxEventContext::Resume()
{
    // The reverse of Suspend: the resolver is back before the active listener goes on.
    if (m_resolver)
        m_resolver->Resume();
    if (m_activeListener)
        m_activeListener->Resume();
}

void YUxEventContext::End(int64_t reason)
{
    TerminateListener(reason);
    if (m_resolver)
        m_resolver->Stop(reason);
    // Takes the last one afresh each turn, because RemoveListener changes the list.
    while (!m_listeners.empty())
        RemoveListener(m_listeners.back());
}
