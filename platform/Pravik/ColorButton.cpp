/*
 * Lets a button of a dialog paint itself in given colours. Attach stores the look and takes over
 * the control; from then on DrawItem paints from the stored colours, and SetColor changes them and
 * asks for a new painting.
 */
#include "Pravik/ColorButton.h"

#include "MFC/DC.h"

BOOL QVxColorButton::Attach(UINT id, CWnd* dialog, COLORREF color, COLORREF textColor, COLORREF disabledTextColor,
                            int bevel)
{
    m_color = color;
    m_textColor = textColor;
    m_disabledTextColor = disabledTextColor;
    m_bevel = bevel;
    if (!SubclassDlgItem(static_cast<int>(id), dialog))
        return FALSE;
    // With this style the dialog gets WM_DRAWITEM for the button, which MFC hands back to
    // DrawItem.
    SetButtonStyle(BS_OWNERDRAW);
    return TRUE;
}

void QVxColorButton::SetColor(COLORREF color)
{
    m_color = color;
    if (m_hWnd)
        Invalidate();
}

void QVxColorButton::SetColor(COLORREF color, COLORREF textColor)
{
    m_textColor = m_disabledTextColor = textColor;
    SetColor(color);
}

void QVxColorButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    CRect face = draw->rcItem;
    const bool isDisabled = draw->itemState & ODS_DISABLED;
    const bool isPressed = draw->itemState & ODS_SELECTED;

    const int saved = dc.SaveDC();
    if (m_bevel)
        dc.DrawFrameControl(face, DFC_BUTTON, DFCS_BUTTONPUSH | (isPressed ? UINT(DFCS_PUSHED) : 0));
    // With a bevel of 2 the coloured face starts two pixels inside the frame; with 0 it covers the
    // whole rectangle.
    face.DeflateRect(m_bevel, m_bevel);
    dc.FillSolidRect(face, m_color);
    CString text;
    GetWindowText(text);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(isDisabled ? m_disabledTextColor : m_textColor);
    dc.DrawText(text, face, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
    if (draw->itemState & ODS_FOCUS) {
        face.DeflateRect(1, 1);
        dc.DrawFocusRect(face);
    }
    dc.RestoreDC(saved);
}
