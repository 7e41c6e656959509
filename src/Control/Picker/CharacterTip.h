// The tip that names the character under the mouse.
#pragma once

#include "WJ/PopupTextTip.h"

class QVxCharDesc;

class CharacterTip
{
public:
    // Beside that place of the screen. The first tip takes a moment; one that follows another comes at once.
    void Show(CWnd* owner, const QVxCharDesc* character, const CRect& place);
    void Hide(); // between two characters
    void End();

private:
    bool IsVisible() const { return m_window.m_hWnd && m_window.IsWindowVisible(); }

    QVxPopupTextTip m_window;
    bool m_wasShown = false;
};
