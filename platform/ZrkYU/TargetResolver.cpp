/*
 * Passes the end of a command to its context, and pauses and messages to the active target; where
 * there is none, nothing happens and messages count as not handled.
 */
#include "ZrkYU/TargetResolver.h"

#include "ZrkYU/EventContext.h"

YUxTargetResolver::~YUxTargetResolver()
{
    // Otherwise the context would keep a pointer to a destroyed resolver.
    if (m_context)
        m_context->SetResolver(nullptr);
}

void YUxTargetResolver::TerminateActiveContext(int64_t reason)
{
    if (m_context)
        m_context->Finish(reason);
}

void YUxTargetResolver::Suspend()
{
    if (YUxEventTarget* target = GetActiveTarget())
        target->Suspend();
}

void YUxTargetResolver::Resume()
{
    if (YUxEventTarget* target = GetActiveTarget())
        target->Resume();
}

BOOL YUxTargetResolver::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    YUxEventTarget* target = GetActiveTarget();
    return target && target->OnCmdMsg(id, code, extra, info);
}
