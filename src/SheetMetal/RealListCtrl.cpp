/*
 * Edits a column of numbers in place, with a blank last row where a click or the space bar adds
 * another. If the list has a QVxThicknessListOwner, it is told when the user adds, changes or
 * deletes a row, and fills its bend table when another row becomes active. m_isChanging holds back
 * that last call while the code itself changes rows. Applying an edit leads from ApplyEdits
 * through OnReleaseCellEditor to OnValueTaken, which writes the cell; m_isRefused carries a
 * failure back.
 */
#include "SheetMetal/RealListCtrl.h"

#include "Control/Picker/ListCtrlExtended.h"
#include "Control/Styles/StylesPropertyPage.h"
#include "JAx/ScopedFlag.h"
#include "Layers/Commands/Resources.h"
#include "MFC/DC.h"
#include "SheetMetal/Unfold/Resources.h"
#include "Windows/Controls/Control.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOUI/MenuContext.h"

#include <cfloat>

IMPLEMENT_DYNAMIC(QVxRealListCtrl, QVxStylesListCtrl)

BEGIN_MESSAGE_MAP(QVxRealListCtrl, QVxStylesListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
ON_WM_CONTEXTMENU()
ON_COMMAND(ID_BEND_DELETE_THICKNESS, OnDeleteActiveRow)
ON_EN_CHANGE(IDC_BEND_THICKNESS_EDITOR, OnTyping)
ON_NOTIFY_REFLECT(LVN_ITEMCHANGED, OnItemChanged)
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetCellEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseCellEditor)
ON_MESSAGE(QVxEnhancedCtrls::ValueChanged, OnValueTaken)
END_MESSAGE_MAP()

QVxRealListCtrl::QVxRealListCtrl(uint32_t columnTitleId, ZOxSceneDoc* document, bool isSortable)
    : m_document(document), m_columnTitleId(columnTitleId), m_isSortable(isSortable),
      m_newItemText(JAxUtil::LoadJAxMessage(MSG_ADD_ROW)), m_editor(KYxUnitComplex(KYxUnitSimple::Constant))
{
    m_editor.SetFormatSettings(true, nullptr, KYxUnitSimple::ValueOnly);
    m_editor.SetLowerRange(0, false);
    m_editor.SetUpperRange(DBL_MAX, false);
    m_editor.SetAllowEmptyValue(false);
}

void QVxRealListCtrl::Initialize()
{
    // Inserting the first row and making it active would otherwise ask the owner to fill its
    // table.
    const JAxScopedFlag changing(m_isChanging);
    QVxStylesListCtrl::Initialize();
    InsertRememberedColumns({}, {{m_columnTitleId, 160}}, 0);
    if (m_isSortable)
        ChangeSorting(0); // the first click of the user puts the lowest first
    InsertItem(0, L"");
    SetActiveRow(0);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

void QVxRealListCtrl::UpdateList(std::vector<std::wstring> values)
{
    const JAxScopedFlag changing(m_isChanging);
    // Remembered by its text, since sorting may give the value another row.
    const std::wstring active = IsValue(GetActiveRow()) ? GetItemText(GetActiveRow(), 0) : CString();
    // Comes before the rows go, so that no edit is left open on a row that no longer exists.
    CancelEdits();
    DeleteAllItems();
    if (m_isSortable)
        std::ranges::stable_sort(values, [this](const std::wstring& a, const std::wstring& b) { // as texts
            // Swapping the arguments turns the order round and still treats equal texts as equal.
            // Negating the comparison wouldn't, and would break what the sort requires.
            return IsSortedAscending() ? CompareText(a, b) < 0 : CompareText(b, a) < 0;
        });
    if (m_document)
        for (const std::wstring& value : values)
            InsertItem(GetItemCount(), value);
    InsertItem(GetItemCount(), L"");
    const auto found = std::ranges::find(values, active);
    // The rows were inserted in the order of the values, so the index found is also the row; of
    // equal texts the first is taken. A value that is gone gives row 0, and without a document
    // that is the blank row.
    SetActiveRow(m_document && found != values.end() ? int(found - values.begin()) : 0);
}

std::vector<std::wstring> QVxRealListCtrl::GetData() const
{
    std::vector<std::wstring> values;
    // Reads the cells and not an open editor, so edits must be applied before the call if they are
    // to count.
    for (int row = 0; IsValue(row); ++row)
        values.push_back(GetItemText(row, 0));
    return values;
}

void QVxRealListCtrl::OnColumnClick(NMHDR*, LRESULT* result)
{
    *result = 0;
    // A refused value stops the sorting here, because UpdateList would throw the edit away.
    if (!m_isSortable || !ApplyEdits())
        return;
    ChangeSorting(0);
    UpdateList(GetData());
}

// The owner has what belongs to a row before that is there, and until it is gone.
void QVxRealListCtrl::OnMakeNewItem()
{
    if (!m_document || !ApplyEdits())
        return;
    const int former = GetActiveRow(), row = GetItemCount() - 1;
    // The new row starts as a copy of the active value. In a list of 4 rows it goes in at index 3
    // and pushes the blank row to 4.
    const std::wstring text = IsValue(former) ? std::wstring(GetItemText(former, 0)) : L"1.000000";
    if (QVxThicknessListOwner* const owner = GetOwner())
        owner->AddSheetForThickness(former, std::wcstod(text.c_str(), nullptr));
    InsertItem(row, text);
    SetIsDirty(true);
    BeginEditCell(row, 0);
    // Scrolls to the blank row, so that the user can go on adding.
    EnsureVisible(GetItemCount() - 1, FALSE);
}

void QVxRealListCtrl::OnDeleteRow(int row)
{
    // What is being typed is dropped, not applied, as the row is about to go.
    EndEditCell(FALSE);
    if (!IsValue(row))
        return;
    QVxThicknessListOwner* const owner = GetOwner();
    {
        // Covers the deletion and the new active row, so the table is filled once, after this
        // block, and not for a state in between.
        const JAxScopedFlag changing(m_isChanging);
        if (owner)
            owner->OnThicknessRowDeleted(row);
        DeleteItem(row);
        // The row below has moved up: with three values, deleting row 1 makes the former row 2
        // active in its place. After the last value was deleted, row 0 is taken.
        SetActiveRow(IsValue(row) ? row : 0);
    }
    if (owner)
        owner->FillBendTable();
    SetIsDirty(true);
}

void QVxRealListCtrl::OnItemChanged(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const auto& change = *reinterpret_cast<const NMLISTVIEW*>(header);
    // Going from row 1 to row 2 reports a change for both; only the row that gains the focus
    // counts.
    const bool isActivated = (change.uNewState & LVIS_FOCUSED) && !(change.uOldState & LVIS_FOCUSED);
    if (QVxThicknessListOwner* const owner = isActivated && !m_isChanging ? GetOwner() : nullptr)
        owner->FillBendTable();
}

void QVxRealListCtrl::SetIsDirty(bool isDirty)
{
    if (auto* const page = dynamic_cast<QVxStylesPropertyPage*>(GetParent()))
        page->SetIsDirty(isDirty);
    QVxStylesListCtrl::SetIsDirty(isDirty);
}

void QVxRealListCtrl::NotifyParentDialog(int formerRow)
{
    if (formerRow != GetActiveRow())
        TellNothingIsSelected();
}

// --- Editing ---------------------------------------------------------------------------------------------------------

CString QVxRealListCtrl::Editor::GetValueText() const
{
    // OnTyping compares this text with the cell, so the owner takes the unit off first. Without an
    // owner the text stays as typed.
    const CString text = QVxRealEditCtrlEx::GetValueText();
    const auto* const list = dynamic_cast<const QVxRealListCtrl*>(GetParent());
    const QVxThicknessListOwner* const owner = list ? list->GetOwner() : nullptr;
    return owner ? CString(owner->WithoutUnit(text)) : text;
}

bool QVxRealListCtrl::ApplyEdits()
{
    // Cleared first: if there is no edit to end, nothing sets it and the answer is true. Otherwise
    // OnReleaseCellEditor sets it before EndEditCell returns.
    m_isRefused = false;
    EndEditCell(TRUE);
    return !m_isRefused;
}

void QVxRealListCtrl::OnGetCellEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    *result = IsValue(ask.iItem) && ask.iSubItem == 0;
    if (!*result)
        return;
    // An MFC object can hold one window at a time, and the one for an earlier cell may still be
    // there.
    if (m_editor.m_hWnd)
        m_editor.DestroyWindow();
    m_editor.Create(WS_CHILD | ES_AUTOHSCROLL, GetCellRect(ask.iItem, 0), this, IDC_BEND_THICKNESS_EDITOR);
    m_editor.SetFont(GetFont());
    m_editor.SetMargins(4, 0);
    m_editor.SetCommittedText(GetItemText(ask.iItem, 0));
    m_editor.SetSel(0, -1);
    // Undo then can't go back beyond the value of the cell.
    m_editor.EmptyUndoBuffer();
    ask.window = m_editor.m_hWnd;
}

void QVxRealListCtrl::OnTyping()
{
    // Filling the editor may report a change too, but its text then equals the cell and doesn't
    // make the list dirty.
    if (IsEditing() && m_editor.GetValueText() != GetItemText(GetActiveRow(), 0))
        SetIsDirty(true);
}

void QVxRealListCtrl::OnReleaseCellEditor(NMHDR* header, LRESULT* result)
{
    *result = 1;
    // A cancelled edit isn't checked and leaves m_isRefused as it was.
    if (reinterpret_cast<const NMLISTCELLRELEASE*>(header)->isKept)
        m_isRefused = !m_editor.OnEndEditHandler(true);
}

LRESULT QVxRealListCtrl::OnValueTaken(WPARAM id, LPARAM)
{
    Cell cell;
    double value = 0;
    // Text that gives no number leaves both the cell and the owner as they were.
    if (id != IDC_BEND_THICKNESS_EDITOR || !GetEditingCell(cell) || !m_editor.GetValueAsReal(value))
        return 1;
    SetItemText(cell.row, 0, m_editor.GetValueAsString());
    if (QVxThicknessListOwner* const owner = GetOwner())
        owner->SetSheetThickness(cell.row, value);
    SetIsDirty(true);
    return 1;
}

// --- Mouse and keys --------------------------------------------------------------------------------------------------

void QVxRealListCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    // A click beside the rows or on a value is handled as usual. What remains is the blank row,
    // where the click starts a new item instead of selecting.
    if (const int row = HitTest(point); row < 0 || IsValue(row)) {
        QVxStylesListCtrl::OnLButtonDown(keys, point);
        return;
    }
    SetFocus();
    OnMakeNewItem();
}

void QVxRealListCtrl::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    const int row = GetActiveRow();
    if (key == VK_SPACE && row >= 0 && !IsValue(row))
        OnMakeNewItem();
    else if (key == VK_DELETE && IsValue(row))
        OnDeleteRow(row);
    else
        QVxStylesListCtrl::OnKeyDown(key, repeats, flags);
}

void QVxRealListCtrl::OnContextMenu(CWnd*, CPoint screen)
{
    CPoint point = screen;
    ScreenToClient(&point);
    const int row = screen == CPoint(-1, -1) ? GetActiveRow() : HitTest(point);
    if (!IsValue(row))
        return;
    ApplyEdits();
    // The delete command carries no row, so the clicked one is made active for it.
    SetActiveRow(row);
    if (screen == CPoint(-1, -1)) { // by a key
        const CRect cell = GetCellRect(row, 0);
        point = {cell.left, cell.bottom};
        screen = point;
        ClientToScreen(&screen);
    }
    CMenu menu;
    menu.CreatePopupMenu();
    CString text;
    text.LoadString(ID_BEND_DELETE_THICKNESS);
    menu.AppendMenu(MF_STRING, ID_BEND_DELETE_THICKNESS, text);
    ZOxMenuContext(nullptr, point, &menu).Show(this, screen);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

int QVxRealListCtrl::DrawRow(CDC* dc, int row)
{
    const CRect rect = GetRowRect(row);
    if (!dc->RectVisible(rect))
        return 0;
    if (!IsValue(row)) {
        QVxListCtrlExtended::DrawPrompt(*dc, rect, m_newItemText, row == GetActiveRow() && GetFocus() == this);
        return 1;
    }
    const int result = QVxStylesListCtrl::DrawRow(dc, row);
    // Drawn after the row, which would otherwise cover it.
    if (row == GetActiveRow() && GetFocus() == this)
        dc->DrawFocusRect(rect);
    return result;
}

void QVxRealListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int)
{
    // The last argument is replaced: the active row is marked whether or not the list has the
    // focus, but not while a cell is being edited.
    QVxStylesListCtrl::DrawCell(dc, rect, row, column, row == GetActiveRow() && !IsEditing());
}
