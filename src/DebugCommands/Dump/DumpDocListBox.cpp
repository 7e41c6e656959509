/*
 * Lists the objects that stand in one relation to a given object and paints each in the colour and
 * weight that its dump format and health ask for. ShowRelations fills the strings of the box and
 * m_rows side by side, and painting, measuring and copying find a row's object by its index. The
 * two therefore match only while the box doesn't sort its strings.
 */
#include "DebugCommands/Dump/DumpDocListBox.h"

#include "DebugCommands/Dump/DumpDocTreeCtrl.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/Util.h"

void QVxDumpDocListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    LOGFONT font{};
    (GetFont() ? GetFont() : CFont::FromHandle(HFONT(GetStockObject(DEFAULT_GUI_FONT))))->GetLogFont(&font);
    // A normal weight of 400 becomes 700, which is bold for Windows.
    font.lfWeight = LONG(font.lfWeight * 1.75);
    m_boldFont.CreateFontIndirect(&font);
}

std::wstring QVxDumpDocListBox::ShowRelations(const TQuDumpRef& object)
{
    // Read before the rows are cleared, because it is looked up in them.
    const TQuDumpRef selected = GetObject(GetCurSel());
    ResetContent();
    m_rows.clear();
    std::wstring label;
    if (object)
        for (const TQuDumpRef& related : object->Dump_Children(m_relation, label)) {
            // The row and its format come before AddString, since a box with rows of varying
            // height may ask MeasureItem for them at once.
            Row& row = m_rows.emplace_back(related);
            const std::wstring name = GetDumpName(related, &row.format);
            const int added = AddString(name);
            if (selected && related == selected)
                SetCurSel(added);
        }
    return label;
}

TQuDumpRef QVxDumpDocListBox::GetObject(int row) const
{
    // GetCurSel answers -1 when nothing is selected, which gives an empty reference.
    return row >= 0 && row < std::ssize(m_rows) ? m_rows[row].object : TQuDumpRef();
}

void QVxDumpDocListBox::CopyItemText(int row) const
{
    if (const TQuDumpRef object = GetObject(row))
        ZOxUtil::CopyToClipboard(GetDumpName(object));
}

void QVxDumpDocListBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const CRect place(draw->rcItem);
    const bool isSelected = draw->itemState & ODS_SELECTED;
    const COLORREF background = GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW);
    dc.FillSolidRect(place, background);
    if (draw->itemState & ODS_FOCUS)
        dc.DrawFocusRect(place);
    // An empty box that has the focus is drawn with the item -1. As an unsigned number that lies
    // beyond the rows, so just the background and the focus frame are painted.
    if (draw->itemID >= m_rows.size())
        return;

    const Row& row = m_rows[draw->itemID];
    const bool isSick = m_health.IsSick(row.object);
    COLORREF color = isSick ? RGB(255, 0, 0) : GetSysColor(COLOR_WINDOWTEXT);
    // The colour of a format replaces the red of a sick object, which stays bold all the same.
    if (row.format)
        color = row.format->color;
    CFont* const before = dc.SelectObject(isSick || (row.format && row.format->isBold) ? &m_boldFont : GetFont());
    dc.SetTextColor(isSelected ? GetSysColor(COLOR_HIGHLIGHTTEXT) : color);
    dc.SetBkColor(background);
    CString text;
    GetText(int(draw->itemID), text);
    dc.TextOut(place.left, place.top + 2, text);
    dc.SelectObject(before);
}

void QVxDumpDocListBox::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    if (measure->itemID >= m_rows.size())
        return;
    const Row& row = m_rows[measure->itemID];
    CClientDC dc(this);
    CFont* const before = dc.SelectObject(row.format && row.format->isBold ? &m_boldFont : GetFont());
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    // DrawItem starts the text 2 pixels below the top; the other 2 are left below it.
    measure->itemHeight = UINT(metrics.tmHeight + 4);
    dc.SelectObject(before);
}
