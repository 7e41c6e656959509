#include "Control/Picker/BitmapCheckBoxList.h"

#include "JAx/Message.h"
#include "MFC/DC.h"
#include "MFC/ExtensionModule.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/System/Resource.h"

BEGIN_MESSAGE_MAP(QVxBitmapCheckBoxList, CCheckListBox)
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
END_MESSAGE_MAP()

long QVxBitmapCheckBoxList::AddItem(uint32_t value, uint32_t bitmapId, uint32_t captionId, bool isChecked,
                                    HMODULE module)
{
    m_records.push_back({value, bitmapId, captionId, module});
    const int entry = AddString(JAxUtil::LoadJAxMessage(captionId));
    SetItemData(entry, m_records.size() - 1);
    SetCheck(entry, isChecked);
    return entry;
}

const QVxBitmapCheckBoxList::Record* QVxBitmapCheckBoxList::GetRecord(int entry) const
{
    const uintptr_t index = entry >= 0 && entry < GetCount() ? GetItemData(entry) : m_records.size();
    return index < m_records.size() ? &m_records[index] : nullptr;
}

bool QVxBitmapCheckBoxList::GetItemInfo(int entry, uint32_t& value, uint32_t& bitmapId, uint32_t& captionId,
                                        bool& isChecked) const
{
    if (entry == -1)
        entry = GetCurSel();
    const Record* record = GetRecord(entry);
    if (!record)
        return false;
    value = record->value;
    bitmapId = record->bitmapId;
    captionId = record->captionId;
    isChecked = GetCheck(entry) != 0;
    return true;
}

bool QVxBitmapCheckBoxList::ForceSelect()
{
    for (int i = 0; i < GetCount(); ++i)
        if (GetCheck(i))
            return false;
    if (GetCurSel() >= 0)
        SetCheck(GetCurSel(), 1);
    return true;
}

int QVxBitmapCheckBoxList::CreateAt(int top, CWnd* parent)
{
    constexpr DWORD kStyle =
        WS_CHILD | WS_VISIBLE | WS_BORDER | WS_VSCROLL | LBS_OWNERDRAWVARIABLE | LBS_HASSTRINGS | LBS_DISABLENOSCROLL;
    const CRect place(CPoint(14, top), CSize(247, 104));
    const int isCreated = CreateEx(WS_EX_CLIENTEDGE, WC_LISTBOX, {}, kStyle, place, parent, 0);
    if (isCreated)
        SendMessage(WM_SETFONT, WPARAM(GetStockObject(DEFAULT_GUI_FONT)));
    return isCreated;
}

LRESULT QVxBitmapCheckBoxList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == LB_RESETCONTENT)
        m_records.clear();
    return CCheckListBox::WindowProc(message, wParam, lParam);
}

// --- Mouse ---------------------------------------------------------------------------------------------------------

void QVxBitmapCheckBoxList::OnLButtonDown(UINT keys, CPoint point)
{
    if (point.y > GetCount() * GetItemHeight(0))
        Default();
    else
        CCheckListBox::OnLButtonDown(keys, point);
}

void QVxBitmapCheckBoxList::OnRButtonDown(UINT keys, CPoint point)
{
    CWnd* const parent = GetParent();
    CPoint there(point);
    MapWindowPoints(parent, &there, 1);
    parent->PostMessage(WM_RBUTTONDOWN, keys, MAKELPARAM(there.x, there.y));
    CCheckListBox::OnRButtonDown(keys, point);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

// Black becomes the colour of selected texts, and white becomes black, which is left out.
static uint32_t Invert(uint32_t pixel)
{
    const uint32_t text = PixelOf(GetSysColor(COLOR_HIGHLIGHTTEXT)), alpha = pixel >> 24;
    uint32_t inverted = alpha << 24;
    for (const int shift : {0, 8, 16})
        inverted |= uint32_t(std::abs(int((text >> shift & 0xFF) * alpha / 255) - int(pixel >> shift & 0xFF))) << shift;
    return inverted;
}

// The base has drawn the check box, and gives what is right of it.
void QVxBitmapCheckBoxList::DrawItem(DRAWITEMSTRUCT* draw)
{
    const int entry = static_cast<int>(draw->itemID);
    const Record* record = GetRecord(entry);
    if (!record)
        return;
    const auto scaled = [](int x) { return QOxQojUIMagnifier::Get()->Scale(x, QOxQojUIMagnifier::Horizontal); };
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isEnabled = !(draw->itemState & ODS_DISABLED), isSelected = draw->itemState & ODS_SELECTED && isEnabled;
    dc->FillSolidRect(draw->rcItem, GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    dc->SetTextColor(!isEnabled ? RGB(128, 128, 128)
                                : GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    dc->SetBkMode(TRANSPARENT);
    CString caption;
    GetText(entry, caption);
    CRect text(draw->rcItem);
    text.left += scaled(m_isCompact ? 34 : 64);
    dc->DrawText(caption, text, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);

    CBitmap bitmap;
    const HMODULE module = record->module ? record->module : AfxFindResourceHandle(record->bitmapId, RT_BITMAP);
    bitmap.Attach(LoadImageW(module, record->bitmapId, IMAGE_BITMAP, 32, 16, LR_LOADMAP3DCOLORS));
    if (isSelected && bitmap.m_hObject)
        for (uint32_t& pixel : static_cast<HBITMAP>(bitmap)->image.pixels)
            pixel = Invert(pixel);
    CRect picture(draw->rcItem);
    picture.left += scaled(m_isCompact ? 1 : 15);
    CommonUIUtil::DrawTransparentBitmap(dc, picture, bitmap, isSelected ? RGB(0, 0, 0) : RGB(255, 255, 255));
    if (draw->itemState & ODS_FOCUS)
        dc->DrawFocusRect(draw->rcItem);
}
