// Lets the program work on the text of a control without the user seeing it: the selection comes back, and nothing is
// drawn meanwhile.
#pragma once

#include "Control/MTextEditor/PelmRichEdit.h"

class CRememberSelection
{
public:
    explicit CRememberSelection(CPelmRichEdit& control)
        : m_control(control), m_wasChanging(control.IsChangingSelectionTemporarily())
    {
        control.GetSel(m_selection);
        control.SetChangingSelectionTemporarily(true);
        if (control.ForDisplay() && control.IncrementHideCount() == 0)
            control.SetRedraw(FALSE);
    }
    CRememberSelection(const CRememberSelection&) = delete;
    CRememberSelection& operator=(const CRememberSelection&) = delete;
    virtual ~CRememberSelection()
    {
        // A caret that hasn't moved keeps the format in which the user types next.
        CHARRANGE selection;
        m_control.GetSel(selection);
        if (selection != m_selection)
            m_control.SetSel(m_selection);
        m_control.SetChangingSelectionTemporarily(m_wasChanging);
        if (m_control.ForDisplay() && m_control.DecrementHideCount() == 0) {
            m_control.SetRedraw(TRUE);
            m_control.Invalidate();
        }
    }

private:
    CPelmRichEdit& m_control;
    CHARRANGE m_selection;
    bool m_wasChanging;
};
