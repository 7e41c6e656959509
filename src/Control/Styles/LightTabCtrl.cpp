/*
 * Draws a row of tabs with a bulb in each, and lets a click on the bulb switch that tab's light
 * without choosing the tab. The light is kept in the item's lParam, so there is no second list
 * that could get out of step with the tabs. GetTabRect gives the same rectangles to the drawing
 * and to the search for a bulb. The size set by SetStateImages decides where bulb, frame and text
 * lie.
 */
#include "Control/Styles/LightTabCtrl.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

BEGIN_MESSAGE_MAP(QVxLightTabCtrl, CTabCtrl)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
END_MESSAGE_MAP()

namespace {
constexpr int kMargin = 4;   // beside the bulb and the text
constexpr int kHotFrame = 3; // around the bulb under the cursor
constexpr int kStripe = 2;   // of the grade behind tabs that aren't chosen

int GetChannel(COLORREF color, int shift)
{
    return color >> shift & 0xFF;
}

COLORREF Scaled(COLORREF color, double factor)
{
    COLORREF result = 0;
    // A factor above 1 can pass 255, and the cut keeps a channel from running into the next: 200 *
    // 1.5 = 300 becomes 255.
    for (const int shift : {0, 8, 16})
        result |= COLORREF(std::min(int(GetChannel(color, shift) * factor), 0xFF)) << shift;
    return result;
}

COLORREF Between(COLORREF top, COLORREF bottom, int part, int whole)
{
    COLORREF result = 0;
    for (const int shift : {0, 8, 16}) {
        const int from = GetChannel(top, shift);
        // Multiplies before it divides, as part / whole alone would be 0 in integers: from 100 to
        // 200, part 5 of 20 gives 125.
        result |= COLORREF(from + (GetChannel(bottom, shift) - from) * part / whole) << shift;
    }
    return result;
}

void DrawFrame(CDC& dc, const CRect& rect)
{
    CPen light(PS_SOLID, 1, Scaled(GetSysColor(COLOR_3DFACE), 0.8)),
        dark(PS_SOLID, 1, Scaled(GetSysColor(COLOR_3DSHADOW), 0.8));
    const int saved = dc.SaveDC();
    dc.SelectObject(&light);
    dc.MoveTo(rect.left, rect.bottom - 1);
    dc.LineTo(rect.left, rect.top);
    dc.LineTo(rect.right - 1, rect.top);
    dc.SelectObject(&dark);
    dc.LineTo(rect.right - 1, rect.bottom - 1);
    dc.LineTo(rect.left, rect.bottom - 1);
    // Takes the pens out of the context before their destructors delete them.
    dc.RestoreDC(saved);
}
} // namespace

void QVxLightTabCtrl::PreSubclassWindow()
{
    CTabCtrl::PreSubclassWindow();
    ModifyStyle(0, TCS_OWNERDRAWFIXED | TCS_FIXEDWIDTH);
}

void QVxLightTabCtrl::SetStateImages(CSize size, UINT onId, UINT offId)
{
    m_images.Create(size.cx, size.cy, ILC_COLOR24 | ILC_MASK, 2, 1);
    // The images get their indices in this order, and DrawBulb picks them by On and Off, so the
    // two must not be swapped.
    for (const UINT id : {onId, offId})
        m_images.AddBitmap(id, RGB(0xFF, 0, 0xFF));
    Invalidate();
}

// --- Lights ----------------------------------------------------------------------------------------------------------

int QVxLightTabCtrl::AddLightTab(const CString& text, bool on)
{
    const int tab = InsertItem(GetItemCount(), text);
    SetLightOn(tab, on);
    return tab;
}

void QVxLightTabCtrl::SetLightOn(int tab, bool on)
{
    // A new item's lParam is 0, so AddLightTab with a light that is off changes nothing here.
    if (on == IsLightOn(tab))
        return;
    TCITEM item{.mask = TCIF_PARAM};
    item.lParam = on;
    SetItem(tab, &item);
    Invalidate();
}

bool QVxLightTabCtrl::IsLightOn(int tab) const
{
    TCITEM item{.mask = TCIF_PARAM};
    return GetItem(tab, &item) && item.lParam;
}

// --- The mouse -------------------------------------------------------------------------------------------------------

int QVxLightTabCtrl::FindBulb(CPoint point) const
{
    for (int tab = 0; tab < GetItemCount(); ++tab) {
        CRect bulb = GetTabRect(tab);
        // The bulb is drawn 2 * kMargin from the left, so with images 16 wide the area is 32 wide
        // and reaches 8 beyond the bulb on either side.
        bulb.right = bulb.left + 4 * kMargin + m_images.GetImageSize().cx;
        if (bulb.PtInRect(point))
            return tab;
    }
    return -1;
}

void QVxLightTabCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    const int tab = FindBulb(point);
    if (tab < 0) {
        Default();
        return;
    }
    SetLightOn(tab, !IsLightOn(tab));
    m_onSwitched();
}

void QVxLightTabCtrl::OnMouseMove(UINT keys, CPoint point)
{
    SetHotBulb(FindBulb(point));
    Default();
}

void QVxLightTabCtrl::SetHotBulb(int tab)
{
    if (std::exchange(m_hotBulb, tab) == tab)
        return;
    Invalidate();
    if (tab < 0)
        return;
    // A request ends with the WM_MOUSELEAVE that it brings, so it is made again whenever another
    // bulb becomes hot.
    TRACKMOUSEEVENT leaving{.dwFlags = TME_LEAVE, .hwndTrack = m_hWnd};
    TrackMouseEvent(&leaving);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

CRect QVxLightTabCtrl::GetTabRect(int tab) const
{
    CRect client, rect;
    GetClientRect(client);
    GetItemRect(tab, rect);
    rect.MoveToY(client.top);
    // The first and the last tab take in the space between their item and the control's edge.
    if (tab == 0)
        rect.left = client.left;
    if (tab == GetItemCount() - 1)
        rect.right = client.right - 1;
    return rect;
}

void QVxLightTabCtrl::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.SelectObject(GetFont());
    dc.FillSolidRect(client, GetSysColor(COLOR_3DFACE));
    dc.FrameRect(client, CBrush::FromHandle(GetSysColorBrush(COLOR_3DLIGHT)));
    const int chosen = GetCurSel();
    for (int tab = GetItemCount() - 1; tab >= 0; --tab)
        if (tab != chosen)
            DrawTab(dc, tab);
    if (chosen >= 0)
        DrawTab(dc, chosen); // over its neighbours
}

void QVxLightTabCtrl::DrawTab(CDC& dc, int tab) const
{
    const COLORREF face = GetSysColor(COLOR_3DFACE);
    const bool isChosen = tab == GetCurSel();
    CRect rect = GetTabRect(tab);
    const int saved = dc.SaveDC();
    // The min cuts the last stripe: in a tab 21 high it starts at 20 and is one pixel high.
    for (int y = 0; y < rect.Height(); y += kStripe)
        dc.FillSolidRect({rect.left, rect.top + y, rect.right, std::min(rect.top + y + kStripe, rect.bottom)},
                         isChosen ? GetSysColor(COLOR_WINDOW)
                                  : Between(Scaled(face, 1.5), Scaled(face, 0.95), y, rect.Height()));
    CPen border(PS_SOLID, 1, Scaled(face, 0.9));
    dc.SelectObject(&border);
    dc.MoveTo(rect.left, rect.bottom);
    dc.LineTo(rect.left, rect.top);
    dc.LineTo(rect.right, rect.top);
    dc.LineTo(rect.right, rect.bottom);
    // Without a line below, the chosen tab runs into what is under it.
    if (!isChosen)
        dc.LineTo(rect.left, rect.bottom);

    const CSize bulb = m_images.GetImageSize();
    DrawBulb(dc, tab, {rect.left + 2 * kMargin, (rect.top + rect.bottom - bulb.cy) / 2});
    // The text begins one margin after the bulb: for one 16 wide that is 8 + 16 + 4 = 28 from the
    // left.
    rect.DeflateRect(3 * kMargin + bulb.cx, 0, kMargin, 0);

    wchar_t text[100] = L"";
    TCITEM item{.mask = TCIF_TEXT, .pszText = text, .cchTextMax = int(std::size(text))};
    GetItem(tab, &item);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(isChosen ? GetSysColor(COLOR_WINDOWTEXT) : Scaled(face, 0.5));
    dc.DrawText(text, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    dc.RestoreDC(saved);
}

void QVxLightTabCtrl::DrawBulb(CDC& dc, int tab, CPoint place) const
{
    const CSize size = m_images.GetImageSize();
    CRect frame(place, size);
    if (tab == m_hotBulb) {
        frame.InflateRect(kHotFrame, kHotFrame);
        dc.FillSolidRect(frame, Scaled(GetSysColor(COLOR_HIGHLIGHT), 1.6));
        // Ends 2 beyond the bulb as in the other case, so the frame doesn't move when the cursor
        // comes; a coloured ground with a rim of one pixel is added.
        frame.DeflateRect(1, 1);
    } else
        frame.InflateRect(2, 2);
    DrawFrame(dc, frame);
    m_images.GetImageList()->Draw(dc, IsLightOn(tab) ? On : Off, place, ILD_TRANSPARENT);
}
