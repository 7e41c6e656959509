/*
 * Remembers whether a command is active and what it edits.
 */
#include "QvSrv/CommandCtx.h"

void QVxCommandCtx::Activate(const TQuRef<TQuIDed>& edited)
{
    m_isActive = true;
    m_edited = edited;
}

void QVxCommandCtx::Deactivate()
{
    m_isActive = false;
    m_edited = nullptr;
}
