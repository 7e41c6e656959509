// Keeps the owner of a modal window from taking input, for as long as the object lives.
#pragma once

#include "Windows/Window.h"

// The owner gets its input back before the modal window goes, so that the user goes on with it.
class DisabledOwner
{
public:
    explicit DisabledOwner(HWND parent)
        : m_owner(GetAncestor(parent, GA_ROOT)), m_focus(GetFocus()), m_wasActive(GetActiveWindow() == m_owner),
          m_wasEnabled(m_owner && !EnableWindow(m_owner, FALSE))
    {
    }
    DisabledOwner(const DisabledOwner&) = delete;
    ~DisabledOwner()
    {
        if (m_wasEnabled)
            EnableWindow(m_owner, TRUE);
        if (m_wasActive && m_owner)
            SetActiveWindow(m_owner);
        if (GetActiveWindow() == m_owner && GetAncestor(GetFocus(), GA_ROOT) != m_owner)
            SetFocus(m_focus); // the modal window ended before it was shown
    }

private:
    HWND m_owner;
    HWND m_focus;
    bool m_wasActive;
    bool m_wasEnabled;
};
