/*
 * Keeps one tip window and remembers whether a tip was seen, so that after Hide the next comes
 * without delay, until End.
 */
#include "Control/Picker/CharacterTip.h"

#include "Ze/CharInfo.h"

void CharacterTip::Show(CWnd* owner, const QVxCharDesc* character, const CRect& place)
{
    Hide();
    if (!character || character->tooltip().empty())
        return;
    if (!m_window.m_hWnd) {
        m_window.Create({}, owner);
        m_window.SetMargin(4);
    }
    m_window.SetWindowText(character->tooltip());
    m_window.SetWindowPos(&CWnd::wndTopMost, place.right, place.bottom, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    constexpr UINT kDelay = 1000;
    m_window.ShowDelayed(m_wasShown ? 0 : kDelay);
}

void CharacterTip::Hide()
{
    // Has to be read before Cancel: a tip that never became visible doesn't spare the next one the
    // delay.
    m_wasShown |= IsVisible();
    if (m_window.m_hWnd)
        m_window.Cancel();
}

void CharacterTip::End()
{
    Hide();
    m_wasShown = false;
}
