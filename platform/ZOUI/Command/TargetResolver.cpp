/*
 * Runs a single event target: activates it, hands it events while it is active or suspended, and
 * ends the context when it reports kDone or kCancel.
 */
#include "ZOUI/Command/TargetResolver.h"

#include "ZrkYU/EventContext.h"

YUxEventTarget* ZOxTargetResolver::GetActiveTarget() const
{
    const bool runs = m_target && (m_target->GetState() == YUxEventTarget::Active ||
                                   m_target->GetState() == YUxEventTarget::Suspended);
    return runs ? m_target : nullptr;
}

bool ZOxTargetResolver::Start()
{
    if (!m_target)
        return false;
    const uint64_t serial = GetSerial();
    const YUxTargetStatus status = m_target->Activate(GetContext());
    // The call may have destroyed this resolver, so the serial is checked before any member. A
    // target that is no longer running after Activate ends the context at once.
    if (SerialNumber::IsAlive(serial) && !GetActiveTarget())
        TerminateActiveContext(status.code);
    return true;
}

void ZOxTargetResolver::ProcessEvent(YUxEvent& event)
{
    YUxEventTarget* target = GetActiveTarget();
    if (!target)
        return;
    const uint64_t serial = GetSerial();
    const YUxTargetStatus status = target->OnEvent(&event);
    const bool ends = status.code == yux::kCancel || status.code == yux::kDone;
    // A target that has already ended by itself is not ended twice.
    if (ends && SerialNumber::IsAlive(serial) && GetActiveTarget())
        TerminateActiveContext(status.code);
}

void ZOxTargetResolver::Stop(int64_t reason)
{
    if (m_target)
        m_target->Terminate(reason);
}

void ZOxTargetResolver::Forget(YUxEventTarget* target)
{
    if (m_target == target)
        m_target = nullptr;
}
