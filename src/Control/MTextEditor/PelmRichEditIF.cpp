/*
 * Passes messages on to the owner's window, and counts nested requests to ignore changes without
 * going below zero.
 */
#include "Control/MTextEditor/PelmRichEditIF.h"

LRESULT PelmRichEditIF::SendMessageW(UINT message, WPARAM wParam, LPARAM lParam)
{
    CWnd* parent = GetParentDialog();
    return parent ? parent->SendMessage(message, wParam, lParam) : 0;
}

void QVxStubRichEditOwnerIF::IgnoreEditorChange(bool ignore)
{
    if (ignore)
        ++m_ignoreCount;
    else if (m_ignoreCount > 0)
        --m_ignoreCount;
}
