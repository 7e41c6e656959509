/*
 * Keeps the state of an event target and sends its events through the message map. Activate sets
 * context and state before OnActivate runs, and ends the target again when the answer is cancel or
 * done. Terminate, Suspend and Resume return at once in a state that doesn't fit them.
 */
#include "ZrkYU/EventTarget.h"

#include "ZrkYU/EventContext.h"

IMPLEMENT_DYNAMIC(YUxEventTarget, CCmdTarget)

BEGIN_MESSAGE_MAP(YUxEventTarget, CCmdTarget)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxEventTarget::~YUxEventTarget()
{
    for (YUxEventContext* context : m_listensIn)
        context->Forget(this);
    if (YUxEventContext* context = GetContext())
        context->Forget(this);
}

YUxEventContext* YUxEventTarget::GetContext() const
{
    // The serial tells whether the context still exists, so the pointer is not used once it has
    // gone.
    return m_context && SerialNumber::IsAlive(m_contextSerial) ? m_context : nullptr;
}

void YUxEventTarget::SetContext(YUxEventContext* context)
{
    m_context = context;
    m_contextSerial = context ? context->m_serial.Get() : 0;
}

YUxTargetStatus YUxEventTarget::OnEvent(YUxEvent* event)
{
    const AFX_MSGMAP_ENTRY* entry = FindMessageEntry(event->message);
    if (!entry)
        return {};
    AfxCall call{event->message, 0, 0, event->wParam, event->lParam, event, 0};
    entry->invoke(*this, call);
    // InvokeEvent packs both numbers into one result: code 4 with second 1 travels as 0x100000004.
    return {static_cast<int>(call.result), static_cast<int>(call.result >> 32)};
}

YUxTargetStatus YUxEventTarget::Activate(YUxEventContext* context)
{
    SetContext(context);
    m_state = Active;
    m_ignoresEsc = false;
    const YUxTargetStatus status = OnActivate();
    if (status.code == yux::kCancel || status.code == yux::kDone)
        Terminate(status.code);
    return status;
}

void YUxEventTarget::Terminate(int64_t reason)
{
    if (m_state != Active && m_state != Suspended)
        return;
    // Changed before OnTerminate, so that a Terminate from inside it does nothing.
    m_state = m_listensIn.empty() ? Idle : Listening;
    OnTerminate(reason);
}

void YUxEventTarget::Suspend()
{
    if (m_state != Active)
        return;
    OnSuspend();
    m_state = Suspended;
}

void YUxEventTarget::Resume()
{
    if (m_state != Suspended)
        return;
    m_state = Active;
    OnResume();
}

YUxTargetStatus YUxEventTarget::OnKeyUp(YUxEvent* event)
{
    constexpr WPARAM kEscape = 27;
    if (event->wParam != kEscape)
        return {};
    if (!m_ignoresEsc)
        return yux::kCancel;
    // Only one release is ignored; the next one cancels.
    m_ignoresEsc = false;
    return {};
}
