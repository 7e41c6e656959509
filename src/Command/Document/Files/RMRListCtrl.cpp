/*
 * Shows one row for each model reference of a document, with a mark, a name and a path. Each row
 * owns a heap record, and the cell texts, the drawing and the tooltips are all read from it on
 * demand, so a changed record needs only a repaint. Init has to make the columns before Populate
 * adds rows. Column widths are adjusted while rows are drawn, and a column the user has dragged is
 * not widened any more.
 */
#include "Command/Document/Files/RMRListCtrl.h"

#include "Command/Document/Files/ReplaceModelReferenceDialog.h"
#include "Command/Document/Files/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/System/Path.h"
#include "tqu/RepDocument.h"

IMPLEMENT_DYNAMIC(QVxRMRListCtrl, ZOxListCtrl)

BEGIN_MESSAGE_MAP(QVxRMRListCtrl, ZOxListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
ON_WM_MOUSEMOVE()
ON_NOTIFY_REFLECT(LVN_GETDISPINFO, OnGetDispInfo)
ON_NOTIFY_REFLECT(LVN_DELETEITEM, OnDeleteItem)
END_MESSAGE_MAP()

void QVxRMRListCtrl::Init()
{
    constexpr int kChangedWidth = 15, kNameWidth = 80;
    CRect client;
    GetClientRect(&client);
    InsertColumn(EmptyColumn, L"", LVCFMT_LEFT, 0);
    InsertColumn(ChangedColumn, L"", LVCFMT_LEFT, kChangedWidth);
    InsertColumn(NameColumn, JAxUtil::LoadJAxMessage(MSG_REFERENCE_NAME), LVCFMT_LEFT, kNameWidth);
    // The path gets what the other columns leave: a client area 400 wide gives 400 - 15 - 80 =
    // 305.
    InsertColumn(PathColumn, JAxUtil::LoadJAxMessage(MSG_REFERENCE_FILE), LVCFMT_LEFT,
                 client.Width() - kChangedWidth - kNameWidth);
    SetExtendedStyle(GetExtendedStyle() | LVS_EX_FULLROWSELECT);
    ModifyStyle(0, LVS_SINGLESEL);
    m_dragged.clear();
}

void QVxRMRListCtrl::Populate(const ZOxSceneDoc& document)
{
    QVxModelReferenceMap references;
    // The map is sorted by document number and then by representation, so the rows come in that
    // order, and two references with the same key share one row.
    QVxReplaceModelReferenceDialog::GetTopLevelModelReference(document, references);
    SetRedraw(FALSE);
    for (const auto& [key, path] : references) {
        // Until SetItemData below, the new row has no record; GetRecord then gives null and
        // OnGetDispInfo leaves the text alone.
        const int row = InsertItem(GetItemCount(), LPSTR_TEXTCALLBACK);
        for (const int column : {ChangedColumn, NameColumn, PathColumn})
            SetItemText(row, column, LPSTR_TEXTCALLBACK);
        auto record = std::make_unique<QVxRMRItemData>();
        record->displayName = YAZx::BuildPathWithRep(FromPath(ToPath(path).stem()), key.second);
        record->path = path;
        record->rep = key.second;
        record->documentId = key.first;
        SetItemData(row, reinterpret_cast<uintptr_t>(record.release())); // until OnDeleteItem
    }
    SetRedraw(TRUE);
    // Turning redrawing on again doesn't paint what was added meanwhile, so the whole list is
    // invalidated.
    Invalidate();
}

QVxRMRItemData* QVxRMRListCtrl::GetRecord(int row) const
{
    // Callers may pass -1 from a hit test or a row past the end. The loop in
    // GetChangedModelReference relies on the null to stop.
    return row >= 0 && row < GetItemCount() ? reinterpret_cast<QVxRMRItemData*>(GetItemData(row)) : nullptr;
}

void QVxRMRListCtrl::OnDeleteItem(NMHDR* header, LRESULT*)
{
    const int row = reinterpret_cast<const NMLISTVIEW*>(header)->iItem;
    // Takes ownership back from the row. The item data is cleared before the record is destroyed
    // at the end of the scope, so GetRecord can't hand out a dangling pointer.
    const std::unique_ptr<QVxRMRItemData> record(GetRecord(row));
    SetItemData(row, 0);
}

void QVxRMRListCtrl::OnGetDispInfo(NMHDR* header, LRESULT*)
{
    LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(header)->item;
    const QVxRMRItemData* record = GetRecord(item.iItem);
    // The control also asks for things other than text, and then the buffer must not be touched.
    if (!record || !(item.mask & LVIF_TEXT) || !item.pszText || item.cchTextMax < 1)
        return;
    const std::wstring text = item.iSubItem == ChangedColumn ? (record->isChanged ? L"X" : L" ")
                              : item.iSubItem == NameColumn  ? record->displayName
                              : item.iSubItem == PathColumn  ? record->GetShownPath()
                                                             : std::wstring();
    // Leaves room for the terminating zero: a buffer of 260 takes at most 259 characters, and a
    // longer text is cut.
    const size_t length = text.copy(item.pszText, item.cchTextMax - 1);
    item.pszText[length] = 0;
}

// --- Widths ----------------------------------------------------------------------------------------------------------

int QVxRMRListCtrl::DrawRow(CDC* dc, int row)
{
    if (const QVxRMRItemData* record = GetRecord(row)) {
        CRect client;
        GetClientRect(&client);
        // The name may use the client area without the mark column; the path below has no limit
        // and may grow beyond the visible part. Both are set before the base class draws, so the
        // row is drawn with the new widths.
        WidenColumn(NameColumn, record->displayName, client.Width() - GetColumnWidth(ChangedColumn));
        WidenColumn(PathColumn, record->GetShownPath(), -1);
    }
    return ZOxListCtrl::DrawRow(dc, row);
}

// The column of the marks has no room for margins.
void QVxRMRListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    const QVxRMRItemData* record = GetRecord(row);
    if (column == EmptyColumn || !record)
        return;
    if (column != ChangedColumn) {
        ZOxListCtrl::DrawCell(dc, rect, row, column, state);
        return;
    }
    // The colours and the background mode are restored afterwards, so that they don't carry over
    // to cells drawn later with the same DC.
    const int saved = dc->SaveDC();
    dc->FillSolidRect(rect, GetSysColor(state ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    dc->SetTextColor(GetSysColor(state ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    dc->SetBkMode(TRANSPARENT);
    CRect inside(rect);
    dc->DrawText(record->isChanged ? L"X" : L"", inside, DT_SINGLELINE | DT_VCENTER | DT_CENTER | DT_NOPREFIX);
    dc->RestoreDC(saved);
}

// So that the text can be read. With a limited room something of the path has to stay in sight; -1: there is no limit.
void QVxRMRListCtrl::WidenColumn(int column, const std::wstring& text, int room)
{
    constexpr double kMargin = 1.05;
    // A space of 4 and a text of 100 give 104 * 1.05, cut to 109. With a room of 385, 276 remain
    // for the path, more than 50, so the column is widened; with a room of 150 only 41 would
    // remain, and it keeps its width. A column wider than its room is cut back to it, even one
    // that was dragged.
    const int wanted = int((GetStringWidth(L" ") + GetStringWidth(text)) * kMargin);
    const int width = GetColumnWidth(column);
    if (width < wanted && !m_dragged.contains(column) && (room < 0 || room - wanted > GetMinLengthOfPathColumn()))
        SetColumnWidth(column, wanted);
    else if (room >= 0 && width > room)
        SetColumnWidth(column, room);
}

BOOL QVxRMRListCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* const header = reinterpret_cast<NMHDR*>(lParam);
    if (header->code == HDN_BEGINTRACK) {
        const int column = reinterpret_cast<const NMHEADER*>(header)->iItem;
        // A result of TRUE keeps the header from starting to track, so these two columns keep
        // their widths.
        if (column == EmptyColumn || column == ChangedColumn) {
            *result = TRUE;
            return TRUE;
        }
        m_dragged.insert(column);
    }
    if (header->code == TTN_NEEDTEXT && m_tip.IsFrom(*header)) {
        CPoint point;
        GetCursorPos(&point);
        ScreenToClient(&point);
        LVHITTESTINFO hit;
        hit.pt = point;
        const QVxRMRItemData* record = GetRecord(SubItemHitTest(&hit));
        m_tipText = !record                      ? std::wstring()
                    : hit.iSubItem == NameColumn ? record->displayName
                    : hit.iSubItem == PathColumn ? record->GetShownPath()
                                                 : std::wstring();
        // The tooltip gets only a pointer, so the text has to be kept in a member that outlives
        // this call.
        reinterpret_cast<NMTTDISPINFOW*>(header)->lpszText = m_tipText.data();
        return TRUE;
    }
    return ZOxListCtrl::OnNotify(wParam, lParam, result);
}

// --- The mouse -------------------------------------------------------------------------------------------------------

intptr_t QVxRMRListCtrl::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    LVHITTESTINFO hit;
    hit.pt = point;
    const int row = SubItemHitTest(&hit);
    if (row < 0 || (hit.iSubItem != NameColumn && hit.iSubItem != PathColumn))
        return -1;
    info->hwnd = m_hWnd;
    // Gives each cell its own number: with four columns, the path in row 2 has 2 * 4 + 3 = 11. The
    // text is fetched later through TTN_NEEDTEXT in OnNotify.
    info->uId = uintptr_t(row) * GetColumnCount() + hit.iSubItem;
    info->lpszText = LPSTR_TEXTCALLBACK;
    info->rect = GetCellRect(row, hit.iSubItem);
    return static_cast<intptr_t>(info->uId);
}

void QVxRMRListCtrl::OnMouseMove(UINT keys, CPoint point)
{
    m_tip.OnMouseMove(*this, point);
    ZOxListCtrl::OnMouseMove(keys, point);
}

void QVxRMRListCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    LVHITTESTINFO hit;
    hit.pt = point;
    const int row = SubItemHitTest(&hit);
    // A click beside the labels doesn't reach the base class either, so it can't change the
    // selection there.
    if (row < 0 || !(hit.flags & LVHT_ONITEMLABEL))
        return;
    if (auto* dialog = dynamic_cast<QVxReplaceModelReferenceDialog*>(GetParent())) {
        dialog->EnableExploreButton(true);
        dialog->UIA_OnCellLeftClick(row, hit.iSubItem);
    }
    ZOxListCtrl::OnLButtonDown(keys, point);
}

// Whoever works without the mouse chooses a row, too.
void QVxRMRListCtrl::OnKeyDown(UINT key, UINT count, UINT flags)
{
    // The base class handles the key first, so that the active row asked for below is the one
    // after the move.
    ZOxListCtrl::OnKeyDown(key, count, flags);
    if (auto* dialog = dynamic_cast<QVxReplaceModelReferenceDialog*>(GetParent()); dialog && GetRecord(GetActiveRow()))
        dialog->EnableExploreButton(true);
}
