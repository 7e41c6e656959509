/*
 * Two buttons that stand in for a cell's editor: one runs a callback on a click, the other keeps
 * and draws a check mark of its own. Both get their clicks by reflection, so the parent needs no
 * handler.
 */
#include "Command/Parameters/ButtonEditors.h"

#include "MFC/DC.h"

BEGIN_MESSAGE_MAP(QVxButtonEditor, QojButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

void QVxButtonEditor::OnClicked()
{
    // Comes before the callback, after which the button may be gone.
    Invalidate();
    // The local copy keeps the function alive while it runs, even if the member is destroyed with
    // the button.
    if (const std::function<void()> onClick = m_onClick) // which may delete the button
        onClick();
}

BEGIN_MESSAGE_MAP(QVxCheckBoxButtonEditor, CButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

void QVxCheckBoxButtonEditor::SetChecked(bool isChecked)
{
    // The state lives in this field, not in the Windows control, so each change has to ask for a
    // redraw.
    m_isChecked = isChecked;
    Invalidate();
}

// Called by MFC only for an owner-drawn button; the whole picture is made anew from m_isChecked.
void QVxCheckBoxButtonEditor::DrawItem(DRAWITEMSTRUCT* draw)
{
    // The background comes first, since DrawFocusRect inverts what is already there and would
    // vanish under a later fill.
    FillRect(draw->hDC, draw->rcItem, GetSysColorBrush(COLOR_WINDOW));
    ::DrawFocusRect(draw->hDC, draw->rcItem);
    const UINT state = DFCS_BUTTONCHECK | DFCS_FLAT | DFCS_ADJUSTRECT | (m_isChecked ? UINT(DFCS_CHECKED) : 0);
    ::DrawFrameControl(draw->hDC, draw->rcItem, DFC_BUTTON, state);
}
