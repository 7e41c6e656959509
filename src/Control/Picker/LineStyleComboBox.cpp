/*
 * Lists the line types of a document and draws each entry with a sample of the line beside its
 * name. A posted message fills the list once the dialog is set up, and the select dialog makes it
 * fill again. Filling drops the selection and the types added singly, so SelectLineType has to
 * follow it; that method puts a missing type back. The entry for other types opens the dialog and
 * is not itself kept as the chosen type.
 */
#include "Control/Picker/LineStyleComboBox.h"

#include "Control/Picker/Resources.h"
#include "Control/Picker/SelectLineTypeDlg.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Util/DialogUtil.h"
#include "Util/LineTypeSample.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/UIUtil.h"
#include "Ze/LineTypeUtil.h"

static constexpr UINT WM_INIT_CONTROL = WM_USER + 1; // posted: the dialog has filled its controls by then
static constexpr auto kOther = static_cast<uint32_t>(-10);

BEGIN_MESSAGE_MAP(QVxLineStyleComboBox, ZOxImageComboBox)
ON_MESSAGE(WM_INIT_CONTROL, OnInitControl)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnChangeSelection)
END_MESSAGE_MAP()

void QVxLineStyleComboBox::PreSubclassWindow()
{
    PostMessage(WM_INIT_CONTROL);
    ZOxImageComboBox::PreSubclassWindow();
    SetItemHeight(0, kItemHeight);
}

LRESULT QVxLineStyleComboBox::OnInitControl(WPARAM, LPARAM)
{
    LoadLinetypesFromDoc();
    SelectLastSelectedLinetype();
    return 0;
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxLineStyleComboBox::LoadLinetypesFromDoc()
{
    // The order matters: the entry for other types must be the last, because AddLinetypeToCombo
    // inserts just before it.
    ResetContent();
    if (AllowByLayerSelection())
        QVxDialogUtil::AddStringWithData(*this, JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_BY_LAYER), kByLayerLineType);
    const int list = m_flags & OnlyStandard ? ZExLineTypeUtil::Standard : ZExLineTypeUtil::All;
    for (const KUxLineType& type : ZExLineTypeUtil::GetLineTypes(m_document, list))
        QVxDialogUtil::AddStringWithData(*this, type.Name(), type.Id());
    if (AllowOtherSelection())
        QVxDialogUtil::AddStringWithData(*this, JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_OTHER), kOther);
    // Room for the sample, as the names are drawn from 77 pixels on.
    constexpr int kSampleWidth = 80;
    ZOxUIUtil::SizeDroplistWidthToContent(this, kSampleWidth);
    SizeDroplistItemHeightToContent();
}

// A large font needs higher entries.
void QVxLineStyleComboBox::SizeDroplistItemHeightToContent()
{
    if (GetCount() == 0 || !(GetStyle() & CBS_OWNERDRAWFIXED))
        return;
    CClientDC dc(this);
    // A fresh device context has the system font, so the box's own font must be selected before
    // measuring.
    dc.SelectObject(GetFont());
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    // The 2 extra pixels match the gap that DrawLineStyles leaves above the text. The height only
    // grows here; a smaller font leaves it as it is.
    const int needed = metrics.tmHeight + metrics.tmExternalLeading + 2;
    if (GetItemHeight(0) < needed)
        SetItemHeight(0, needed);
}

int QVxLineStyleComboBox::AddLinetypeToCombo(uint32_t id)
{
    KUxLineType type;
    if (!ZExLineTypeUtil::GetLineType(id, type, m_document))
        return -1;
    // With 6 entries, the last being the one for other types, the new type gets index 5 and that
    // entry moves to 6. Without such an entry it goes to the end.
    const int index = GetCount() - (AllowOtherSelection() ? 1 : 0);
    return QVxDialogUtil::InsertStringWithData(*this, index, type.Name(), id) ? index : -1;
}

bool QVxLineStyleComboBox::SelectLineType(uint32_t id)
{
    // Kept even when there is no window yet or the type turns out to be unknown; false then means
    // only that the box doesn't show it.
    m_selected = id;
    if (!m_hWnd)
        return false;
    int index = QVxDialogUtil::FindFirstData(*this, id);
    if (index < 0)
        index = AddLinetypeToCombo(id);
    if (index < 0)
        return false;
    SetCurSel(index);
    return true;
}

bool QVxLineStyleComboBox::GetIsByLayer() const
{
    return QVxDialogUtil::GetCurSelData(*this) == kByLayerLineType;
}

// --- Changes ---------------------------------------------------------------------------------------------------------

// The parent hears only of what was chosen.
BOOL QVxLineStyleComboBox::OnChangeSelection()
{
    // The entry for other types leaves m_selected alone, so a cancelled dialog can go back to the
    // type before. A confirmed dialog returns FALSE like a plain choice, even if the type is the
    // same; a cancelled one returns TRUE.
    const auto chosen = static_cast<uint32_t>(QVxDialogUtil::GetCurSelData(*this));
    if (chosen == kOther)
        return !LaunchSelectLinetypeDialog();
    m_selected = chosen;
    return FALSE;
}

bool QVxLineStyleComboBox::LaunchSelectLinetypeDialog()
{
    QVxSelectLineTypeDlg dialog(m_document, m_selected, m_flags & (NoByLayer | OnlyStandard));
    const bool isConfirmed = dialog.DoModal() == IDOK;
    // Refilled after a cancel too, so the selection must be set again in both cases.
    LoadLinetypesFromDoc();
    SelectLineType(isConfirmed ? dialog.GetSelectedLineType() : m_selected);
    return isConfirmed;
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

// Of an entry in the list. The box itself is as high as its text.
void QVxLineStyleComboBox::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    ZOxImageComboBox::MeasureItem(measure);
    if (measure->itemID != ~0u)
        measure->itemHeight = kItemHeight;
}

void QVxLineStyleComboBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const int saved = dc->SaveDC();
    _DrawItemBackground(draw);
    // An itemID of −1 means that there is no entry to draw, as in an empty box; then only the
    // background is painted.
    if (draw->itemID != ~0u)
        DrawLineStyles(dc, draw->rcItem, static_cast<int>(draw->itemID), draw->itemState & ODS_SELECTED);
    dc->RestoreDC(saved);
}

void QVxLineStyleComboBox::DrawLineStyles(CDC* dc, CRect rect, int index, bool isSelected)
{
    const auto id = static_cast<uint32_t>(GetItemData(index));
    // The sample is 64 pixels wide, from 5 to 69, and the text begins 8 pixels after it. The entry
    // for other types has no line to show, but its text keeps the same indent.
    if (id != kOther)
        DrawLineType(*dc, id, {rect.left + 5, rect.top, rect.left + 69, rect.bottom}, isSelected, m_document);
    const COLORREF before = dc->SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    DrawLineStyleText(dc, id, {rect.left + 77, rect.top + 2, rect.right, rect.bottom});
    dc->SetTextColor(before);
}

void QVxLineStyleComboBox::DrawLineStyleText(CDC* dc, uint32_t id, CRect rect) const
{
    // The two special ids are no line types of the document, so they are sorted out before the
    // lookup. An id that the lookup doesn't find leaves the text empty.
    std::wstring text;
    if (id == kOther)
        text = JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_OTHER);
    else if (id == kByLayerLineType)
        text = JAxUtil::LoadJAxMessage(MSG_LINE_TYPE_BY_LAYER);
    else if (KUxLineType type; ZExLineTypeUtil::GetLineType(id, type, m_document))
        text = type.Name();
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
}

void QVxLineStyleComboBox::DrawLineType(CDC& dc, uint32_t id, const CRect& rect, bool isSelected, ZOxSceneDoc* document)
{
    const int saved = dc.SaveDC();
    CPen pen(PS_SOLID, 1, RGB(0, 0, 0));
    dc.SelectObject(&pen);
    // Inverting twice gives the background its colours back, while what was drawn in black between
    // the two ends up white and stands out on the dark selection.
    if (isSelected)
        dc.InvertRect(rect);
    DrawLineTypeSample(&dc, id, rect, ZExLineTypeUtil::CalculateScaleForDrawLinetype(id, document), document);
    if (isSelected)
        dc.InvertRect(rect);
    // Takes the pen out of the device context before its destructor deletes it.
    dc.RestoreDC(saved);
}
