// A push button whose face has a colour.
#pragma once

#include "MFC/Button.h"

class QVxColorButton : public CButton
{
public:
    // Takes over a control of the dialog, and draws it from then on.
    BOOL Attach(UINT id, CWnd* dialog, COLORREF color = 0xC0C0C0, COLORREF textColor = 0x010101,
                COLORREF disabledTextColor = 0x808080, int bevel = 2);

    COLORREF GetColor() const { return m_color; }
    void SetColor(COLORREF color);
    void SetColor(COLORREF color, COLORREF textColor); // also of the text while the button is disabled

    void DrawItem(DRAWITEMSTRUCT* draw) override;

private:
    COLORREF m_color = 0, m_textColor = 0, m_disabledTextColor = 0;
    int m_bevel = 0; // width of the edge, in pixels
};
