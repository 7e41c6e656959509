/*
 * Lets the user put a unit together in an edit field by clicking in a tree built from the unit
 * catalog. Each tree item carries its catalog index, which a click hands to Insert. Insert
 * replaces the selection, adds blanks where needed and remembers where a prefix ended, so that the
 * next unit joins it. The tree handlers post a message that gives the focus back to the edit
 * field.
 */
#include "Control/DocumentSettings/UnitChooserDlg.h"

#include "Control/DocumentSettings/Resources.h"
#include "Control/DocumentSettings/UnitCatalog.h"

BEGIN_MESSAGE_MAP(QVxUnitChooserDlg, QVxDialog)
ON_NOTIFY(NM_CLICK, IDC_UNIT_TREE, OnTreeClick)
ON_NOTIFY(NM_DBLCLK, IDC_UNIT_TREE, OnTreeUsed)
ON_NOTIFY(NM_RCLICK, IDC_UNIT_TREE, OnTreeUsed)
ON_NOTIFY(TVN_SELCHANGED, IDC_UNIT_TREE, OnTreeUsed)
ON_NOTIFY(TVN_ITEMEXPANDED, IDC_UNIT_TREE, OnTreeUsed)
ON_EN_CHANGE(IDC_UNIT_TEXT, OnEditChanged)
ON_MESSAGE(WM_FOCUS_EDIT, OnFocusEdit)
END_MESSAGE_MAP()

QVxUnitChooserDlg::QVxUnitChooserDlg(CWnd* parent) : QVxDialog(IDD_UNIT_CHOOSER, nullptr, parent) {}

void QVxUnitChooserDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_UNIT_TREE, m_tree);
    DDX_Control(exchange, IDC_UNIT_TEXT, m_edit);
    DDX_Text(exchange, IDC_UNIT_TEXT, m_text);
}

BOOL QVxUnitChooserDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    FillTree();
    // With the whole text selected, the first click on a unit replaces it, unless the user moves
    // the caret before.
    m_edit.SetSel(0, -1);
    m_edit.ScrollCaret();
    m_edit.SetFocus();
    return FALSE;
}

void QVxUnitChooserDlg::FillTree()
{
    // Entry i of the vector belongs to entry i of the catalog. A group must come before its units
    // there, because items[group] is read while the vector is still growing.
    std::vector<HTREEITEM> items;
    for (int i = 0; i < QVxUnitCatalog::kSize; ++i) {
        const int group = QVxUnitCatalog::GetGroup(i);
        items.push_back(m_tree.InsertItem(QVxUnitCatalog::GetLabel(i).c_str(),
                                          group == QVxUnitCatalog::kNone ? TVI_ROOT : items[group]));
        m_tree.SetItemData(items.back(), i);
    }
}

void QVxUnitChooserDlg::OnTreeClick(NMHDR*, LRESULT*)
{
    CPoint point = PointOf(GetMessagePos());
    m_tree.ScreenToClient(&point);
    UINT place = 0;
    if (const HTREEITEM item = m_tree.HitTest(point, &place); item && (place & TVHT_ONITEM))
        Insert(static_cast<int>(m_tree.GetItemData(item)));
    // Posted, not called directly: the tree is still handling the click and could take the focus
    // again afterwards.
    PostMessage(WM_FOCUS_EDIT);
}

void QVxUnitChooserDlg::OnTreeUsed(NMHDR*, LRESULT*)
{
    PostMessage(WM_FOCUS_EDIT);
}

LRESULT QVxUnitChooserDlg::OnFocusEdit(WPARAM, LPARAM)
{
    m_edit.SetFocus();
    return 0;
}

void QVxUnitChooserDlg::OnEditChanged()
{
    if (!m_isInserting)
        m_prefixEnd = -1;
}

void QVxUnitChooserDlg::Insert(int index)
{
    const std::wstring& unit = QVxUnitCatalog::GetAbbreviation(index);
    // Group headings have only the blank as abbreviation, so a click on one changes nothing.
    if (unit.empty() || unit == QVxUnitCatalog::kNoAbbreviation)
        return;

    CString shown;
    m_edit.GetWindowText(shown);
    const std::wstring text(shown);
    int start = 0, end = 0;
    m_edit.GetSel(start, end);
    const bool isPrefix = QVxUnitCatalog::GetGroup(index) == QVxUnitCatalog::Prefixes;
    const bool isAfterPrefix = CompletesPrefix(end);
    const bool joins = isAfterPrefix && !isPrefix;
    int wordStart = start;
    if (joins) {
        // The prefix is still selected, so the unit goes in at its end instead of replacing it. A
        // second prefix doesn't join: it overwrites the selected one.
        start = end;
        const size_t blank = end > 0 ? text.rfind(L' ', end - 1) : std::wstring::npos;
        wordStart = blank == std::wstring::npos ? 0 : static_cast<int>(blank) + 1;
    }

    // Blanks keep it apart from its neighbours.
    std::wstring inserted = unit;
    if (end < static_cast<int>(text.size()) && text[end] != L' ')
        inserted += L' ';
    if (!isAfterPrefix && start > 0 && text[start - 1] != L' ') {
        inserted.insert(0, 1, L' ');
        ++wordStart;
    }
    // Leaves out an added trailing blank. With "mm" and the caret at its end, "k" gives "mm k"
    // with 3 to 4 selected; "N" then goes in at 4, and "kN" is selected from 3 to 5.
    const int unitEnd = (joins ? start : wordStart) + static_cast<int>(unit.size());

    m_isInserting = true;
    m_edit.SetSel(start, end);
    m_edit.ReplaceSel(inserted.c_str(), TRUE);
    m_isInserting = false;
    m_edit.SetSel(wordStart, unitEnd);
    m_edit.ScrollCaret();
    m_prefixEnd = isPrefix ? unitEnd : -1;
}
