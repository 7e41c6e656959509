/*
 * Runs the row of column titles over a list: it keeps the columns in order, draws them side by
 * side and turns mouse actions into notifications. Places are not stored; a column starts at the
 * sum of the widths before it, so changing one width moves the columns behind it. A press begins
 * either the drag of a divider or a click on a title, mouse moves set the width during a drag, and
 * the release ends both. The mouse is captured in between, so the release arrives even outside the
 * control.
 */
#include "Windows/Controls/HeaderControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/Icon.h"

#include <algorithm>
#include <utility>

namespace {

const bool s_headerIsRegistered = RegisterControl<HeaderControl>(WC_HEADER);

constexpr int kDividerReach = 4; // pixels on both sides of a divider that take hold of it
constexpr int kMargin = 6;
} // namespace

LRESULT HeaderControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = static_cast<int>(wParam);
    switch (message) {
    case HDM_GETITEMCOUNT:
        return m_items.size();
    case HDM_INSERTITEM: {
        // A place past the end appends and a negative one inserts in front; the answer is the
        // place really used.
        const int at = std::clamp<int>(index, 0, m_items.size());
        Write(*reinterpret_cast<const HDITEMW*>(lParam), *m_items.emplace(m_items.begin() + at));
        Redraw();
        return at;
    }
    case HDM_DELETEITEM:
        if (!IsItem(index))
            return FALSE;
        m_items.erase(m_items.begin() + index);
        Redraw();
        return TRUE;
    case HDM_GETITEM:
        if (IsItem(index))
            Read(m_items[index], *reinterpret_cast<HDITEMW*>(lParam));
        return IsItem(index);
    case HDM_SETITEM:
        if (!IsItem(index))
            return FALSE;
        Write(*reinterpret_cast<const HDITEMW*>(lParam), m_items[index]);
        Notify(HDN_ITEMCHANGED, index);
        Redraw();
        return TRUE;
    case HDM_GETITEMRECT:
        if (IsItem(index))
            *reinterpret_cast<RECT*>(lParam) = ItemRect(index);
        return IsItem(index);
    case HDM_HITTEST: {
        auto& test = *reinterpret_cast<HDHITTESTINFO*>(lParam);
        test = HitTest(test.pt);
        return test.iItem;
    }
    case HDM_SETIMAGELIST:
        // Only the handle is kept, and the caller gets the previous one back.
        return LRESULT(std::exchange(m_images, HIMAGELIST(lParam)));
    case HDM_GETIMAGELIST:
        return LRESULT(m_images);

    case WM_LBUTTONDOWN:
        OnMouseDown(PointOf(lParam));
        return 0;
    case WM_LBUTTONDBLCLK:
        // Off the dividers a double click counts as one more press, so the second of two quick
        // clicks on a title is not lost.
        if (const HDHITTESTINFO test = HitTest(PointOf(lParam)); test.flags == HHT_ONDIVIDER)
            Notify(HDN_DIVIDERDBLCLICK, test.iItem);
        else
            OnMouseDown(PointOf(lParam));
        return 0;
    case WM_MOUSEMOVE:
        OnMouseMove(PointOf(lParam));
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp(PointOf(lParam));
        return 0;
    case WM_SETCURSOR: {
        POINT point = PointOf(GetMessagePos());
        ScreenToClient(m_window, &point);
        if (HitTest(point).flags != HHT_ONDIVIDER)
            break;
        SetCursor(LoadCursorW(nullptr, IDC_SIZEWE));
        return TRUE;
    }
    }
    return HandleCommon(message, wParam, lParam);
}

void HeaderControl::Write(const HDITEMW& from, HeaderItem& item)
{
    // Fields outside the mask keep their values, so a caller can change the width alone. A null
    // text becomes an empty title.
    if (from.mask & HDI_TEXT)
        item.title = from.pszText ? from.pszText : L"";
    if (from.mask & HDI_WIDTH)
        item.width = from.cxy;
    if (from.mask & HDI_FORMAT)
        item.format = from.fmt;
    if (from.mask & HDI_IMAGE)
        item.image = from.iImage;
    if (from.mask & HDI_LPARAM)
        item.data = from.lParam;
}

void HeaderControl::Read(const HeaderItem& item, HDITEMW& into) const
{
    if (into.mask & HDI_TEXT)
        CopyText(item.title, into.pszText, into.cchTextMax);
    // The numbers are filled in whatever the mask says; only the text, which needs the caller's
    // buffer, depends on it.
    into.cxy = item.width;
    into.fmt = item.format;
    into.iImage = item.image;
    into.lParam = item.data;
}

void HeaderControl::SetWidth(int index, int width)
{
    // A divider dragged past its column's left edge closes the column at 0; a negative width would
    // pull the columns behind it to the left.
    m_items[index].width = std::max(0, width);
    Redraw();
    Notify(HDN_ITEMCHANGED, index);
}

RECT HeaderControl::ItemRect(int index) const
{
    int left = 0;
    for (int i = 0; i < index; ++i)
        left += m_items[i].width;
    return {left, 0, left + m_items[index].width, Client().bottom};
}

int HeaderControl::Width() const
{
    int width = 0;
    for (const HeaderItem& item : m_items)
        width += item.width;
    return width;
}

HDHITTESTINFO HeaderControl::HitTest(POINT client) const
{
    // Widths 50, 0 and 30 put the dividers at 50, 50 and 80. At x 52 the search from the end meets
    // column 1 before column 0, so the closed one is widened. Dividers also win over the titles
    // they reach into.
    const RECT area = Client();
    if (client.y < area.top || client.y >= area.bottom)
        return {client, HHT_NOWHERE, -1};
    // The last divider first, so that a column that was closed can be opened again.
    for (int i = static_cast<int>(m_items.size()) - 1; i >= 0; --i)
        if (std::abs(client.x - ItemRect(i).right) <= kDividerReach)
            return {client, HHT_ONDIVIDER, i};
    for (int i = 0; IsItem(i); ++i)
        if (const RECT rect = ItemRect(i); client.x >= rect.left && client.x < rect.right)
            return {client, HHT_ONHEADER, i};
    return {client, HHT_NOWHERE, -1};
}

LRESULT HeaderControl::Notify(int code, int index)
{
    // Sends the column's present width along; for an index without a column, such as -1, none is
    // filled in. The listener's answer is handed back because HDN_BEGINTRACK depends on it.
    HDITEMW item;
    if (IsItem(index)) {
        item.mask = HDI_WIDTH;
        item.cxy = m_items[index].width;
    }
    NMHEADERW header{{}, index, 0, &item};
    return SendNotify(header.hdr, code);
}

void HeaderControl::OnMouseDown(POINT client)
{
    const HDHITTESTINFO test = HitTest(client);
    if (test.flags == HHT_ONDIVIDER) {
        if (Notify(HDN_BEGINTRACK, test.iItem) != 0)
            return;
        m_tracked = test.iItem;
        // The distance is kept so that the divider does not jump to the mouse. Pressed at 103 with
        // the divider at 100, the grip is 3; moving to 120 in a column that starts at 40 gives 120
        // - 3 - 40 = 77.
        m_grip = client.x - ItemRect(m_tracked).right;
        SetCapture(m_window);
    } else if (test.flags == HHT_ONHEADER && Style() & HDS_BUTTONS) {
        m_pressed = test.iItem;
        SetCapture(m_window);
        Redraw();
    }
}

void HeaderControl::OnMouseMove(POINT client)
{
    if (IsItem(m_tracked))
        SetWidth(m_tracked, client.x - m_grip - ItemRect(m_tracked).left);
}

void HeaderControl::OnMouseUp(POINT client)
{
    // Both are cleared before anyone is told, so a handler finds no drag or press going on and the
    // repaint shows the title released.
    const int tracked = std::exchange(m_tracked, -1);
    const int pressed = std::exchange(m_pressed, -1);
    if (tracked < 0 && pressed < 0)
        return;
    ReleaseCapture();
    Redraw();
    if (tracked >= 0)
        Notify(HDN_ENDTRACK, tracked);
    else if (const HDHITTESTINFO test = HitTest(client); test.iItem == pressed)
        Notify(HDN_ITEMCLICK, pressed);
}

void HeaderControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, GetSysColorBrush(COLOR_3DFACE));
    for (int i = 0; IsItem(i); ++i) {
        // DrawItem narrows the clip region and sets colours; restoring the context keeps both from
        // the next column.
        const int saved = SaveDC(dc);
        DrawItem(dc, i, ItemRect(i));
        RestoreDC(dc, saved);
    }
    FillRect(dc, {0, client.bottom - 1, client.right, client.bottom}, GetSysColorBrush(COLOR_3DSHADOW));
}

void HeaderControl::DrawItem(HDC dc, int index, const RECT& rect)
{
    const HeaderItem& item = m_items[index];
    IntersectClipRect(dc, rect.left, rect.top, rect.right, rect.bottom);
    if (item.format & HDF_OWNERDRAW) {
        const UINT state = FlagIf(index == m_pressed, ODS_SELECTED);
        DRAWITEMSTRUCT draw{ODT_HEADER, UINT(Id()), UINT(index), ODA_DRAWENTIRE,      state,
                            m_window,   dc,         rect,        uintptr_t(item.data)};
        SendMessage(Listener(), WM_DRAWITEM, draw.CtlID, LPARAM(&draw));
        return;
    }
    if (index == m_pressed)
        FillRect(dc, rect, GetSysColorBrush(COLOR_3DLIGHT));
    FillRect(dc, {rect.right - 1, rect.top + 3, rect.right, rect.bottom - 4}, GetSysColorBrush(COLOR_3DSHADOW));

    // In a column from 0 to 100 the text gets 6 to 94. An image 16 wide moves its start to 26, and
    // a sort arrow takes 84 to 94 and moves its end to 82.
    RECT text{rect.left + kMargin, rect.top, rect.right - kMargin, rect.bottom - 1};
    if (item.format & HDF_IMAGE && m_images) {
        int width = 0, height = 0;
        ImageList_GetIconSize(m_images, &width, &height);
        ImageList_Draw(m_images, item.image, dc, text.left, (rect.bottom - height) / 2, ILD_TRANSPARENT);
        text.left += width + 4;
    }
    if (item.format & (HDF_SORTUP | HDF_SORTDOWN)) {
        const UINT arrow = item.format & HDF_SORTUP ? DFCS_SCROLLUP : DFCS_SCROLLDOWN;
        DrawFrameControl(dc, {text.right - 10, rect.top, text.right, rect.bottom}, DFC_SCROLL, arrow | DFCS_FLAT);
        text.right -= 12;
    }
    const UINT format = DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX | HeaderItem::TextAlign(item.format);
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
    DrawTextW(dc, item.title, text, format);
}
