/*
 * Draws a button with a bitmap from the resources, recoloured to the system's button colours.
 * PreSubclassWindow takes the window text apart once, and LoadPictureBitmap then fills the normal
 * bitmap and the size that DrawPicture needs. The bitmap for the disabled state is made when it is
 * first asked for, at the latest when a disabled button is drawn. The toggle state is kept apart
 * from what Windows reports, and DrawItem shows the button pushed if either says so.
 */
#include "Control/MTextEditor/PictureButton.h"

#include "Control/MTextEditor/EditorUtil.h"
#include "MFC/DC.h"
#include "MFC/ExtensionModule.h"
#include "Windows/System/Resource.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(CPictureButton, CButton)

BEGIN_MESSAGE_MAP(CPictureButton, CButton)
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

// The number behind "#"; 0: no picture has that name.
static UINT PictureId(const CString& name)
{
    // The sign must come first: "#123" gives 123, while "123", or "#" without digits behind it,
    // gives 0.
    return name.Find(L'#') == 0 ? UINT(wcstoul(name.c_str() + 1, nullptr, 10)) : 0;
}

void CPictureButton::PreSubclassWindow()
{
    Initialize();
    CButton::PreSubclassWindow();
}

void CPictureButton::Initialize()
{
    CString text;
    GetWindowText(text);
    const int bar = text.Find(L'|');
    // Without a bar the text is a plain caption: it stays as it is, and no picture is loaded.
    if (bar < 0)
        return;
    m_isOnLeft = text.Find(L'^') == 0;
    // "^#123|Caption" gives "^#123" here; its second character is "#", so the first one is dropped
    // and "#123" remains. "Caption|#123" gives "#123" at once.
    CString name = m_isOnLeft ? text.Left(bar) : text.Mid(bar + 1);
    if (name.Mid(1, 1) == L"#")
        name.Delete(0);
    SetWindowText(m_isOnLeft ? text.Mid(bar + 1) : text.Left(bar));
    // Has to be set before the picture is loaded, since LoadRecolored loads from this module.
    m_resources = AfxFindResourceHandle(PictureId(name), RT_BITMAP);
    LoadPictureBitmap(name, false);
}

// --- The picture ---------------------------------------------------------------------------------------------------

bool CPictureButton::LoadPictureBitmap(const CString& name, bool withDisabled)
{
    m_name = name;
    // Both go first because ReloadPictureBitmap fills just the empty ones; otherwise the old
    // picture would stay under the new name.
    m_normal.DeleteObject();
    m_disabled.DeleteObject();
    const bool isLoaded = ReloadPictureBitmap(withDisabled);
    Invalidate();
    return isLoaded;
}

bool CPictureButton::Refresh()
{
    return LoadPictureBitmap(m_name, true);
}

bool CPictureButton::ReloadPictureBitmap(bool withDisabled)
{
    // The size serves both bitmaps, as they come from the same resource. A failed load makes it
    // zero, and DrawPicture then draws nothing.
    if (!m_normal.GetSafeHandle())
        m_size = LoadRecolored(m_normal, COLOR_BTNTEXT) ? GetBitmapSize(m_normal) : CSize();
    if (withDisabled && !m_disabled.GetSafeHandle())
        LoadRecolored(m_disabled, COLOR_GRAYTEXT);
    return m_normal.GetSafeHandle();
}

// Pictures are drawn in black on light grey.
bool CPictureButton::LoadRecolored(CBitmap& bitmap, int textColor) const
{
    if (!bitmap.Attach(LoadImageW(m_resources, PictureId(m_name), IMAGE_BITMAP)))
        return false;
    // The light grey becomes the button face, the same colour that DrawPicture treats as
    // transparent, so the two have to agree.
    const ColorPair colors[] = {{RGB(0, 0, 0), GetSysColor(textColor)},
                                {RGB(0xC0, 0xC0, 0xC0), GetSysColor(COLOR_BTNFACE)}};
    RecolorBitmap(bitmap, colors);
    return true;
}

HINSTANCE CPictureButton::SetResourceInstance(HINSTANCE module)
{
    // Takes effect with the next load; bitmaps that exist already stay until LoadPictureBitmap or
    // Refresh drops them.
    return std::exchange(m_resources, module);
}

// --- The toggle ----------------------------------------------------------------------------------------------------

bool CPictureButton::SetPressedState(bool pressed)
{
    const bool before = std::exchange(m_isPressed, pressed);
    if (before != pressed)
        Invalidate();
    return before;
}

bool CPictureButton::EnableAutoCheckButton(bool enable)
{
    return std::exchange(m_isAutoCheck, enable);
}

// What hears of the click may delete the button, so it is toggled first.
void CPictureButton::OnLButtonUp(UINT keys, CPoint point)
{
    CRect client;
    GetClientRect(&client);
    if (m_isAutoCheck && client.PtInRect(point))
        SetPressedState(!m_isPressed);
    CButton::OnLButtonUp(keys, point);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void CPictureButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const bool isPressed = m_isPressed || (draw->itemState & ODS_SELECTED);
    const bool isDisabled = draw->itemState & ODS_DISABLED;
    CRect rect = draw->rcItem;
    dc.DrawFrameControl(rect, DFC_BUTTON, isPressed ? DFCS_BUTTONPUSH | DFCS_PUSHED : UINT(DFCS_BUTTONPUSH));
    rect.DeflateRect(2, 2);

    // Makes the disabled picture on the first such drawing; later calls find its handle and keep
    // it.
    if (isDisabled)
        ReloadPictureBitmap(true);
    CRect text = rect;
    // The picture comes first, as its width, 0 when there is none, is taken from the caption's
    // room on the side where it stands.
    const int width = DrawPicture(dc, rect, isDisabled ? m_disabled : m_normal, isPressed);
    (m_isOnLeft ? text.left : text.right) += m_isOnLeft ? width : -width;
    if (isPressed)
        text.left += 1, text.top += 1;
    else
        text.right -= 1, text.bottom -= 1;

    CString caption;
    GetWindowText(caption);
    constexpr UINT kCaption = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_HIDEPREFIX;
    dc.SetBkMode(TRANSPARENT);
    // A light copy, one pixel down and to the right, lies under the grey caption and makes it look
    // engraved.
    if (isDisabled) {
        CRect below = text;
        below.OffsetRect(1, 1);
        dc.SetTextColor(GetSysColor(COLOR_BTNHIGHLIGHT));
        dc.DrawText(caption, &below, kCaption);
    }
    dc.SetTextColor(GetSysColor(isDisabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT));
    dc.DrawText(caption, &text, kCaption);

    if (draw->itemState & ODS_FOCUS) {
        rect.DeflateRect(1, 1);
        dc.DrawFocusRect(rect);
    }
}

int CPictureButton::DrawPicture(CDC& dc, const CRect& rect, CBitmap& bitmap, bool isPressed) const
{
    if (!bitmap.GetSafeHandle() || m_size.cx == 0 || m_size.cy == 0)
        return 0;
    // Enlarges by whole factors: a bitmap 16 pixels high in a space of 40 is doubled to 32. One
    // that is too tall keeps the factor 1.
    const int scale = std::max(1, rect.Height() / m_size.cy);
    const CSize size(scale * m_size.cx, scale * m_size.cy);
    const int shift = isPressed ? 1 : 0;
    const int left = m_isOnLeft ? rect.left + shift : rect.right - 1 + shift - size.cx;
    CDC picture;
    picture.CreateCompatibleDC(&dc);
    CBitmap* const old = picture.SelectObject(&bitmap);
    dc.TransparentBlt(left, rect.CenterPoint().y - size.cy / 2 + shift, size.cx, size.cy, &picture, 0, 0, m_size.cx,
                      m_size.cy, GetSysColor(COLOR_BTNFACE));
    // The bitmap has to leave the device context, because GDI doesn't delete one that is still
    // selected.
    picture.SelectObject(old);
    return size.cx;
}
