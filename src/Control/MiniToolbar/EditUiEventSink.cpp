/*
 * Holds at most one waiting update: scheduling replaces it, and its timer leads through
 * OnUpdateTimer and FlushPendingUpdate to CommitFromSource.
 */
#include "Control/MiniToolbar/EditUiEventSink.h"

#include "ZOSrv/CustomTimer.h"

QVxEditUiEventSink::~QVxEditUiEventSink()
{
    // The timer's callback holds this object's address.
    CancelPendingUpdate();
}

void QVxEditUiEventSink::ScheduleUpdate(int source, std::wstring text, UINT delay)
{
    CancelPendingUpdate();
    const uintptr_t timer = ZOxCustomTimer::CreateCustomTimer(
        [this] {
            // Copied, because flushing resets m_pending while the text is still in use.
            const std::wstring pendingText = m_pending->text;
            OnUpdateTimer(pendingText);
        },
        delay);
    m_pending = {timer, source, std::move(text)};
}

void QVxEditUiEventSink::FlushPendingUpdate()
{
    if (!m_pending)
        return;
    const int source = m_pending->source;
    // Cancelled before the commit, so an update scheduled during the commit survives.
    CancelPendingUpdate();
    CommitFromSource(source);
}

void QVxEditUiEventSink::CancelPendingUpdate()
{
    if (m_pending)
        ZOxCustomTimer::DeleteCustomTimer(m_pending->timer);
    m_pending.reset();
}
