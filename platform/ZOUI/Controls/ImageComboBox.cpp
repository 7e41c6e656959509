#include "ZOUI/Controls/ImageComboBox.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(ZOxImageComboBox, CComboBox)
IMPLEMENT_DYNAMIC(ZOxImageComboBoxWithToolTip, ZOxImageComboBox)

static constexpr int kGap = 4; // around the picture

// A box that was made before it got this object has asked nobody for its heights.
void ZOxImageComboBox::PreSubclassWindow()
{
    CComboBox::PreSubclassWindow();
    COMBOBOXINFO info;
    if (!GetComboBoxInfo(&info) || !info.hwndList)
        return;
    const int height = _GetItemHeight();
    SetItemHeight(-1, height);
    SetItemHeight(0, height);
}

void ZOxImageComboBox::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    measure->itemHeight = _GetItemHeight();
}

int ZOxImageComboBox::_GetItemHeight()
{
    return ZOxUIUtil::AverageCharHeight(this) + 2;
}

bool ZOxImageComboBox::_GetItemText(int index, uintptr_t, CString& text)
{
    if (!(GetStyle() & CBS_HASSTRINGS))
        return false;
    GetLBText(index, text);
    return true;
}

void ZOxImageComboBox::_DrawItemBackground(const DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isSelected = draw->itemState & ODS_SELECTED, isDisabled = draw->itemState & ODS_DISABLED;
    dc->FillSolidRect(draw->rcItem, GetSysColor(isSelected   ? COLOR_HIGHLIGHT
                                                : isDisabled ? COLOR_3DFACE
                                                             : COLOR_WINDOW));
    dc->SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : isDisabled ? COLOR_GRAYTEXT : COLOR_WINDOWTEXT));
}

void ZOxImageComboBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    _DrawItemBackground(draw);
    const int index = static_cast<int>(draw->itemID);
    if (index < 0)
        return;

    CRect rest(draw->rcItem);
    rest.left += kGap;
    CBitmap image;
    CSize size;
    if (_GetItemImage(index, draw->itemData, image, size) && image.m_hObject) {
        const int top = rest.top + (rest.Height() - size.cy) / 2;
        DrawImage(draw->hDC, CRect(CPoint(rest.left, top), size), static_cast<HBITMAP>(image)->image);
        rest.left += size.cx + kGap;
    }
    CString text;
    if (!_GetItemText(index, draw->itemData, text))
        return;
    CDC* const dc = CDC::FromHandle(draw->hDC);
    dc->SetBkMode(TRANSPARENT);
    dc->DrawText(text, rest, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
}

// --- Tips ----------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(ZOxImageComboBoxWithToolTip, ZOxImageComboBox)
ON_CONTROL_REFLECT(CBN_CLOSEUP, OnCloseUp)
END_MESSAGE_MAP()

LRESULT ZOxImageComboBoxWithToolTip::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_SETCURSOR && !m_boxTip.m_hWnd) // the mouse is here for the first time
        m_boxTip.WatchOver(m_hWnd);
    return ZOxImageComboBox::WindowProc(message, wParam, lParam);
}

// The list draws the item that the user moves to, which is the only sign of it.
void ZOxImageComboBoxWithToolTip::DrawItem(DRAWITEMSTRUCT* draw)
{
    ZOxImageComboBox::DrawItem(draw);
    const bool isHighlighted = draw->itemState & ODS_SELECTED && !(draw->itemState & ODS_COMBOBOXEDIT);
    const int index = static_cast<int>(draw->itemID);
    if (!isHighlighted || index == m_highlighted || !GetDroppedState())
        return;
    m_highlighted = index;
    CRect list;
    GetDroppedControlRect(list);
    COMBOBOXINFO info;
    GetComboBoxInfo(&info);
    CPoint corner(0, draw->rcItem.bottom);
    ::ClientToScreen(info.hwndList, &corner);
    m_itemTip.ShowAt({list.right + kGap, corner.y}, this);
}

BOOL ZOxImageComboBoxWithToolTip::OnCloseUp()
{
    m_highlighted = -1;
    m_itemTip.Hide();
    return FALSE; // the parent hears of it too
}

CString ZOxImageComboBoxWithToolTip::GetBoxTip()
{
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    CString text;
    return !GetDroppedState() && _GetComboBoxToolTip(point, text) ? text : CString();
}

CString ZOxImageComboBoxWithToolTip::GetItemTip()
{
    CString text;
    return _GetItemToolTip(m_highlighted, text) ? text : CString();
}
