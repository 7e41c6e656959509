/*
 * Draws and changes list cells through owner-drawn buttons that stand over the edited cell. An
 * editor holds two values: the edit value, which a click changes and DoDrawItem paints, and the
 * display value, which Display paints for cells that are not edited. After a change the new value
 * travels to the parent window as an LCN_CELLCHANGED notification, and it is up to the parent to
 * store it. The edit value has to be set before the user can click, since a click starts from it.
 */
#include "Layers/Commands/CellEditors.h"

#include "KU/LineProperties.h"
#include "Layers/Commands/Resources.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Util.h"

static constexpr int kMargin = 4; // beside what a cell shows

void NotifyCellChanged(const CWnd& editor, const ZOxListCellEditorData& data)
{
    // The message is sent, not posted, so the handler is done before this returns. That lets
    // callers pass a temporary as data; a handler must copy the value and not keep the pointer.
    NMLISTCELLCHANGED changed;
    changed.hdr = {editor.m_hWnd, static_cast<uintptr_t>(editor.GetDlgCtrlID()), LCN_CELLCHANGED};
    changed.data = &data;
    editor.GetParent()->SendMessage(WM_NOTIFY, changed.hdr.idFrom, LPARAM(&changed));
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxCellButtonEditor, CButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

BOOL QVxCellButtonEditor::Create(const RECT& cell, CWnd* list, UINT id)
{
    // BS_OWNERDRAW makes Windows ask for the painting, which ends up in DrawItem. Without
    // WS_VISIBLE the button stays hidden until it is shown.
    return CButton::Create(L"", WS_CHILD | BS_OWNERDRAW, cell, list, id);
}

void QVxCellButtonEditor::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    // FillSolidRect leaves its colour behind as the background colour, so the context is saved and
    // given back as it came.
    const int saved = dc->SaveDC();
    dc->FillSolidRect(draw->rcItem, GetSysColor(COLOR_WINDOW));
    DoDrawItem(*dc, draw->rcItem, draw->itemState & ODS_SELECTED);
    dc->RestoreDC(saved);
}

// --- Switches --------------------------------------------------------------------------------------------------------

void QVxCellToggleEditor::OnClicked()
{
    // Flipped before the notification: the list may answer with SetEditState to take the change
    // back, and the repaint afterwards shows that state.
    m_editState = !m_editState;
    NotifyCellChanged(*this, QVxCellBooleanEditorData(m_editState));
    Invalidate();
}

void QVxCellToggleEditor::DoDrawItem(CDC& dc, const CRect& rect, bool)
{
    dc.DrawFocusRect(rect);
    DrawState(dc, {rect.left + kMargin, rect.top, rect.right, rect.bottom}, m_editState);
}

void QVxCellCheckBoxEditor::DrawState(CDC& dc, const CRect& rect, bool state)
{
    const UINT checked = state ? UINT(DFCS_CHECKED) : 0;
    dc.DrawFrameControl(rect, DFC_BUTTON, DFCS_BUTTONCHECK | DFCS_FLAT | DFCS_ADJUSTRECT | checked);
}

void QVxCellPictureEditor::DrawState(CDC& dc, const CRect& rect, bool state)
{
    (state ? m_on : m_off).Draw(dc, rect.TopLeft());
}

QVxCellVisibilityEditor::QVxCellVisibilityEditor() : QVxCellPictureEditor(IDB_LAYER_ON, IDB_LAYER_OFF) {}

QVxCellPlotNoPlotEditor::QVxCellPlotNoPlotEditor() : QVxCellPictureEditor(IDB_LAYER_PLOTTED, IDB_LAYER_NOT_PLOTTED) {}

// --- Colours ---------------------------------------------------------------------------------------------------------

static COLORREF ToScreen(const JOxColor& color)
{
    // The automatic colour is looked up at each painting instead of being converted.
    return color == JOxColor::specialColor2 ? ZOxUtil::GetCurrentAutomaticColor() : ZExToRGB(color);
}

// Stands out from the colour itself.
static void FrameSwatch(CDC& dc, const CRect& rect, COLORREF color)
{
    CBrush frame(color == RGB(0, 0, 0) ? RGB(255, 255, 255) : RGB(0, 0, 0));
    dc.FrameRect(rect, &frame);
}

void QVxCellColorEditor::Display(CDC* dc, const RECT& rect)
{
    const CRect swatch(rect.left + kMargin, rect.top, rect.right - kMargin, rect.bottom);
    const COLORREF color = ToScreen(m_displayColor), background = dc->GetBkColor();
    dc->FillSolidRect(swatch, color);
    // FillSolidRect has replaced the background colour, which would otherwise lie behind text
    // drawn later.
    dc->SetBkColor(background);
    FrameSwatch(*dc, swatch, color);
}

void QVxCellColorEditor::DoDrawItem(CDC& dc, const CRect& rect, bool isPressed)
{
    CRect swatch(rect.left + kMargin, rect.top + 2, rect.right - kMargin, rect.bottom);
    const COLORREF color = ToScreen(m_editColor);
    dc.FillSolidRect(swatch, color);
    if (GetFocus() == this) {
        CRect focus = swatch;
        focus.DeflateRect(3, 3);
        dc.DrawFocusRect(focus);
    }
    if (isPressed)
        FrameSwatch(dc, swatch, color);
    else
        dc.DrawEdge(swatch, EDGE_RAISED, BF_RECT);
}

void QVxCellColorEditor::OnClicked()
{
    // The dialog runs its own message loop, in which this window may be destroyed. The handle is
    // kept in a local, because Invalidate and SetFocus need a window that still exists.
    const HWND self = m_hWnd;
    SelectFromColorDialog();
    if (!IsWindow(self))
        return;
    Invalidate();
    SetFocus();
}

void QVxCellColorEditor::SelectFromColorDialog()
{
    // ToScreen turns the automatic colour into a plain one, so the dialog is told separately that
    // it was automatic, and is asked the same way afterwards.
    const bool isAutomatic = m_editColor == JOxColor::specialColor2;
    ZOxColorDialog dialog(ToScreen(m_editColor), this, ZOxColorDialog::OffersAutomatic,
                          isAutomatic ? ZOxColorDialog::IsAutomatic : ZOxColorDialog::IsColor);
    if (dialog.DoModal() != IDOK)
        return;
    m_editColor = dialog.GetIsAutomaticColor() ? JOxColor::specialColor2 : ZExFromRGB(dialog.GetColor());
    NotifyCellChanged(*this, QVxCellColorEditorData(m_editColor));
}
