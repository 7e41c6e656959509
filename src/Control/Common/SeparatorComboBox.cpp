/*
 * Draws lines over the open list of a combo box, between rows that know nothing of them. The list
 * window is subclassed when it drops down and released when it closes; meanwhile its painting and
 * wheel scrolling call back into DrawSeparators. The lines belong to no item, so they must be
 * drawn again whenever the list has painted over them.
 */
#include "Control/Common/SeparatorComboBox.h"

#include "MFC/DC.h"

IMPLEMENT_DYNAMIC(QVxSeparatorListBox, CListBox)
IMPLEMENT_DYNCREATE(QVxSeparatorComboBox, ZOxComboBox)

BEGIN_MESSAGE_MAP(QVxSeparatorListBox, CListBox)
ON_WM_PAINT()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxSeparatorComboBox, ZOxComboBox)
ON_WM_CTLCOLOR()
ON_WM_PAINT()
ON_WM_DESTROY()
ON_CONTROL_REFLECT(CBN_DROPDOWN, OnDropDown)
ON_CONTROL_REFLECT(CBN_CLOSEUP, OnCloseUp)
END_MESSAGE_MAP()

void QVxSeparatorListBox::OnPaint()
{
    CListBox::OnPaint();
    m_owner.DrawSeparators();
}

BOOL QVxSeparatorListBox::OnMouseWheel(UINT keys, short delta, CPoint point)
{
    const BOOL isHandled = CListBox::OnMouseWheel(keys, delta, point);
    if (isHandled)
        m_owner.DrawSeparators();
    return isHandled;
}

// --- The list comes and goes ---------------------------------------------------------------------------------------

BOOL QVxSeparatorComboBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    if (!ZOxComboBox::Create(style, rect, parent, id))
        return FALSE;
    Initialize();
    return TRUE;
}

void QVxSeparatorComboBox::PreSubclassWindow()
{
    ZOxComboBox::PreSubclassWindow();
    Initialize();
}

void QVxSeparatorComboBox::Initialize()
{
    // Create and PreSubclassWindow both come here, and a second call must not replace the list.
    if (!m_list && GetStyle() & CBS_DROPDOWNLIST) // any of the kinds that have a list
        m_list = std::make_unique<QVxSeparatorListBox>(*this);
}

BOOL QVxSeparatorComboBox::OnDropDown()
{
    const BOOL isHandled = ZOxComboBox::OnDropDown();
    COMBOBOXINFO info;
    // A list that is still attached must not be subclassed again.
    if (m_list && !m_list->m_hWnd && GetComboBoxInfo(&info) && info.hwndList)
        m_list->SubclassWindow(info.hwndList);
    return isHandled;
}

BOOL QVxSeparatorComboBox::OnCloseUp()
{
    ReleaseList();
    return TRUE;
}

void QVxSeparatorComboBox::OnDestroy()
{
    // The combo box may be destroyed while its list is open.
    ReleaseList();
    ZOxComboBox::OnDestroy();
}

void QVxSeparatorComboBox::ReleaseList()
{
    // UnsubclassWindow clears m_hWnd, so the next drop-down can attach the same object again.
    if (m_list && m_list->m_hWnd)
        m_list->UnsubclassWindow();
}

// --- Lines ---------------------------------------------------------------------------------------------------------

void QVxSeparatorComboBox::SetSepLineStyle(int style, int width, COLORREF color)
{
    m_pen = {UINT(style), width, color};
}

void QVxSeparatorComboBox::AdjustItemHeight(int extra)
{
    m_extraHeight = extra;
    SetItemHeight(0, GetItemHeight(0) + extra);
}

void QVxSeparatorComboBox::DrawSeparators()
{
    if (!GetCount() || m_separators.empty() || !m_list || !m_list->m_hWnd)
        return;
    CClientDC dc(m_list.get());
    CPen pen(int(m_pen.lopnStyle), m_pen.lopnWidth, m_pen.lopnColor);
    CPen* const before = dc.SelectObject(&pen);
    CRect first;
    m_list->GetItemRect(0, first);
    for (const int index : m_separators) {
        const int row = index - GetTopIndex();
        // The first visible row gets no line, as no visible row stands above it.
        if (row < 1 || row >= GetCount())
            continue;
        // Half the extra height lifts the line into the space between the rows: with rows of 22
        // pixels, 6 of them extra, the line for row 2 is at 44 - 3 = 41.
        const int y = GetItemHeight(0) * row - m_extraHeight / 2;
        dc.MoveTo(first.left + 2, y);
        dc.LineTo(first.Width() - 2, y);
    }
    // The pen is destroyed before the DC, so it must not be selected any more by then.
    dc.SelectObject(before);
}

HBRUSH QVxSeparatorComboBox::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    if (type == WM_CTLCOLORLISTBOX - WM_CTLCOLORMSGBOX)
        DrawSeparators();
    return ZOxComboBox::OnCtlColor(dc, control, type);
}

void QVxSeparatorComboBox::OnPaint()
{
    ZOxComboBox::OnPaint();
    DrawSeparators();
}
