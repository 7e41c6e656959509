/*
 * Shows a strip of tab titles and reports the user's choice, while the pages are left to the
 * owner. OnMessage first offers a message to OnTabMessage, which edits the tabs, the chosen index
 * and the measures, and then deals with mouse, keys and focus itself. Changes to tabs, sizes or
 * font end in Arrange, which computes the rectangles and row count that painting, hit testing and
 * TCM_ADJUSTRECT rely on. A choice by the user goes through Choose, which asks the parent first
 * and tells it afterwards, whereas TCM_SETCURSEL sets the index without a notification.
 */
#include "Windows/Controls/TabControl.h"

#include "Windows/Controls/ControlClasses.h"
#include <algorithm>
#include <utility>

namespace {

const bool s_tabIsRegistered = RegisterControl<TabControl>(WC_TABCONTROL);

constexpr int kFirstTab = 2; // the chosen tab stands out by this much on every side
constexpr int kPageEdge = 2;
} // namespace

LRESULT TabControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // An empty optional means that this is no tab message. An answer of 0 is still an answer and
    // ends the handling here.
    if (const auto answer = OnTabMessage(message, wParam, lParam))
        return *answer;
    switch (message) {
    case WM_NCCREATE: // pages lie above the control and must not be drawn over
        SetWindowLongPtr(m_window, GWL_STYLE, Style() | WS_CLIPSIBLINGS);
        // Leaves the switch instead of returning, so that HandleCommon still sees the creation.
        break;
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        RedrawStrip();
        return 0;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        // A first click on another tab chooses it without taking the focus, unless
        // TCS_FOCUSONBUTTONDOWN is set; a click on the chosen tab takes it. The comparison must
        // come before Choose, which changes m_current.
        if (const int index = HitTest(PointOf(lParam)); index >= 0) {
            if (index == m_current || Has(TCS_FOCUSONBUTTONDOWN))
                SetFocus(m_window);
            Choose(index);
        }
        return 0;
    case WM_LBUTTONUP:
        SendNotify(NM_CLICK);
        return 0;
    case WM_KEYDOWN:
        // No bounds are checked here because Choose ignores an index that is no tab. The arrows
        // therefore stop at both ends, and End in an empty control asks for -1, which does
        // nothing.
        if (wParam == VK_LEFT || wParam == VK_RIGHT)
            Choose(m_current + (wParam == VK_LEFT ? -1 : 1));
        else if (wParam == VK_HOME || wParam == VK_END)
            Choose(wParam == VK_HOME ? 0 : Count() - 1);
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

std::optional<LRESULT> TabControl::OnTabMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int index = static_cast<int>(wParam);
    switch (message) {
    case TCM_GETITEMCOUNT:
        return Count();
    case TCM_INSERTITEM: {
        // A position out of range is moved to the nearest end: with three tabs, 99 inserts at 3,
        // after the last.
        const int at = std::clamp(index, 0, Count());
        Write(*reinterpret_cast<const TCITEMW*>(lParam), *m_tabs.emplace(m_tabs.begin() + at));
        // When nothing is chosen, the first tab becomes the chosen one, wherever the new one went.
        // Otherwise the index follows its tab: with 2 chosen, inserting at 1 makes it 3. The
        // parent is not notified.
        if (m_current < 0)
            m_current = 0;
        else if (at <= m_current)
            ++m_current;
        Arrange();
        return at;
    }
    case TCM_GETITEM:
        if (IsTab(index))
            Read(m_tabs[index], *reinterpret_cast<TCITEMW*>(lParam));
        return IsTab(index);
    case TCM_SETITEM:
        if (!IsTab(index))
            return FALSE;
        Write(*reinterpret_cast<const TCITEMW*>(lParam), m_tabs[index]);
        Arrange();
        return TRUE;
    case TCM_DELETEITEM:
        if (!IsTab(index))
            return FALSE;
        m_tabs.erase(m_tabs.begin() + index);
        // Deleting the chosen tab leaves none chosen, and no neighbour takes its place. Deleting
        // an earlier one moves the index along: with 2 chosen, deleting 0 makes it 1.
        if (index == m_current)
            m_current = -1;
        else if (index < m_current)
            --m_current;
        Arrange();
        return TRUE;
    case TCM_DELETEALLITEMS:
        m_tabs.clear();
        m_current = -1;
        Arrange();
        return TRUE;

    case TCM_GETCURSEL:
    case TCM_GETCURFOCUS:
        return m_current;
    case TCM_SETCURSEL: {
        // -1 is accepted and clears the choice. The answer -1 can thus mean either a refused index
        // or that nothing was chosen before.
        if (index != -1 && !IsTab(index))
            return -1;
        RedrawStrip();
        return std::exchange(m_current, index);
    }
    case TCM_SETCURFOCUS:
        // Unlike TCM_SETCURSEL this takes the user's path, so the parent is notified and may
        // refuse.
        Choose(index);
        return 0;

    case TCM_GETITEMRECT:
        if (IsTab(index))
            *reinterpret_cast<RECT*>(lParam) = m_tabs[index].rect;
        return IsTab(index);
    case TCM_HITTEST: {
        auto& test = *reinterpret_cast<TCHITTESTINFO*>(lParam);
        const int hit = HitTest(test.pt);
        test.flags = hit < 0 ? TCHT_NOWHERE : TCHT_ONITEM;
        return hit;
    }
    case TCM_ADJUSTRECT: {
        auto& rect = *reinterpret_cast<RECT*>(lParam);
        // With wParam set, the page's rectangle grows to that of the whole control; without it,
        // the reverse. With a strip 24 high on top, {0, 0, 200, 100} shrinks to {4, 28, 196, 96},
        // and the other direction restores it.
        const int sign = wParam ? -1 : 1;
        const bool isBelow = Has(TCS_BOTTOM);
        rect.left += sign * 2 * kPageEdge;
        rect.right -= sign * 2 * kPageEdge;
        rect.top += sign * (2 * kPageEdge + (isBelow ? 0 : StripHeight()));
        rect.bottom -= sign * (2 * kPageEdge + (isBelow ? StripHeight() : 0));
        return 0;
    }
    case TCM_GETROWCOUNT:
        return m_rows;
    case TCM_SETITEMSIZE: {
        // A width or height of 0 means that SizeOf measures that side from the contents.
        const SIZE old = std::exchange(m_itemSize, {LOWORD(lParam), HIWORD(lParam)});
        Arrange();
        return MAKELPARAM(old.cx, old.cy);
    }
    case TCM_SETPADDING:
        m_padding = {LOWORD(lParam), HIWORD(lParam)};
        Arrange();
        return 0;
    case TCM_SETMINTABWIDTH: {
        const int old = std::exchange(m_minWidth, static_cast<int>(lParam));
        Arrange();
        return old;
    }
    case TCM_GETIMAGELIST:
        return LRESULT(m_images);
    case TCM_SETIMAGELIST: {
        // The old list goes back to the caller and is not destroyed. The icon size enters the tab
        // sizes, hence the new arrangement.
        const HIMAGELIST old = std::exchange(m_images, HIMAGELIST(lParam));
        Arrange();
        return LRESULT(old);
    }
    }
    return std::nullopt;
}

// Fields outside the mask keep their value: the defaults for a newly inserted tab, the present
// contents for TCM_SETITEM.
void TabControl::Write(const TCITEMW& from, Tab& tab)
{
    if (from.mask & TCIF_TEXT)
        tab.title = from.pszText ? from.pszText : L"";
    if (from.mask & TCIF_IMAGE)
        tab.image = from.iImage;
    if (from.mask & TCIF_PARAM)
        tab.data = from.lParam;
}

// The text is copied on request only, since the caller need not have supplied a buffer otherwise.
// Image and data are filled in whatever the mask says.
void TabControl::Read(const Tab& tab, TCITEMW& into)
{
    if (into.mask & TCIF_TEXT)
        CopyText(tab.title, into.pszText, into.cchTextMax);
    into.iImage = tab.image;
    into.lParam = tab.data;
}

// --- Places --------------------------------------------------------------------------------------------------------

SIZE TabControl::SizeOf(const Tab& tab) const
{
    SIZE image;
    if (m_images && tab.image >= 0) {
        int width = 0, height = 0;
        ImageList_GetIconSize(m_images, &width, &height);
        // The gap of 4 is counted only if a title follows the icon.
        image = {width + (tab.title.empty() ? 0 : 4), height};
    }
    const SIZE text = MeasureText(tab.title);
    // A set width holds only for fixed-width or owner-drawn tabs; a set height holds for any
    // style. Without either, a text 40 wide with padding 6 gives a tab 52 wide, provided the
    // minimum is no larger.
    const bool isFixed = Has(TCS_FIXEDWIDTH | TCS_OWNERDRAWFIXED) && m_itemSize.cx;
    const int width = isFixed ? m_itemSize.cx : std::max<int>(m_minWidth, image.cx + text.cx + 2 * m_padding.cx);
    const int height = m_itemSize.cy ? m_itemSize.cy : std::max<int>(image.cy, LineHeight()) + 2 * m_padding.cy;
    return {width, height};
}

// Works in two passes: the tabs are first laid out from 0 downwards, then moved to the strip's
// top. With TCS_BOTTOM that top depends on the final number of rows, which is known only after the
// first pass.
void TabControl::Arrange()
{
    const RECT client = Client();
    // An empty tab supplies the least height, so the strip has one even without tabs.
    m_rowHeight = SizeOf({}).cy;
    for (const Tab& tab : m_tabs)
        m_rowHeight = std::max<int>(m_rowHeight, SizeOf(tab).cy);

    m_rows = 1;
    int x = kFirstTab;
    for (Tab& tab : m_tabs) {
        const int width = SizeOf(tab).cx;
        // The test on x keeps a tab wider than the control from opening an empty row before it. In
        // a client 100 wide, tabs of 60 and 50 take 2 to 62 and then 2 to 52 in the second row,
        // since 62 + 50 exceeds 100.
        if (Has(TCS_MULTILINE) && x > kFirstTab && x + width > client.right) {
            ++m_rows;
            x = kFirstTab;
        }
        tab.rect = {x, (m_rows - 1) * m_rowHeight, x + width, m_rows * m_rowHeight};
        x += width;
    }
    // The spare kFirstTab lies on the outer side, where the chosen tab grows into it. At the
    // bottom of a client 200 high, one row of 22 makes a strip of 24 and tabs from 176 to 198.
    const int top = Has(TCS_BOTTOM) ? client.bottom - StripHeight() : kFirstTab;
    for (Tab& tab : m_tabs) {
        tab.rect.top += top;
        tab.rect.bottom += top;
    }
    Redraw();
}

int TabControl::StripHeight() const
{
    return m_rows * m_rowHeight + kFirstTab;
}

// Leaves the page alone, where other controls may lie.
void TabControl::RedrawStrip() const
{
    // The strip is taken one pixel larger because the chosen tab reaches that far over the page's
    // frame.
    RECT strip = Client();
    if (Has(TCS_BOTTOM))
        strip.top = strip.bottom - StripHeight() - 1;
    else
        strip.bottom = StripHeight() + 1;
    Redraw(strip);
}

// Right and bottom edges are exclusive, so a point where two tabs meet belongs to just one of
// them.
int TabControl::HitTest(POINT client) const
{
    for (int i = 0; i < Count(); ++i) {
        const RECT& rect = m_tabs[i].rect;
        if (client.x >= rect.left && client.x < rect.right && client.y >= rect.top && client.y < rect.bottom)
            return i;
    }
    return -1;
}

void TabControl::Choose(int index)
{
    // The order of the tests matters: the parent is asked only about a real change to an existing
    // tab. A nonzero answer keeps the old choice.
    if (!IsTab(index) || index == m_current || SendNotify(TCN_SELCHANGING) != 0)
        return;
    m_current = index;
    RedrawStrip();
    // Sent last, so that a parent that asks for the selection now gets the new index.
    SendNotify(TCN_SELCHANGE);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void TabControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background);
    RECT page = client;
    (Has(TCS_BOTTOM) ? page.bottom : page.top) += Has(TCS_BOTTOM) ? -StripHeight() : StripHeight();
    FrameRect(dc, page, GetSysColorBrush(COLOR_3DLIGHT));
    for (int i = 0; i < Count(); ++i)
        if (i != m_current)
            DrawTab(dc, i);
    if (IsTab(m_current))
        DrawTab(dc, m_current); // over its neighbours
}

void TabControl::DrawTab(HDC dc, int index)
{
    const Tab& tab = m_tabs[index];
    const bool isCurrent = index == m_current;
    const bool isBelow = Has(TCS_BOTTOM);
    RECT rect = tab.rect;
    // The chosen tab covers its neighbours' edges and one pixel of the page frame, which joins it
    // to the page. On top, a tab at {62, 2, 112, 24} is drawn as {60, 0, 114, 25}.
    if (isCurrent) {
        rect.left -= kFirstTab;
        rect.right += kFirstTab;
        (isBelow ? rect.bottom : rect.top) += isBelow ? kFirstTab : -kFirstTab;
        (isBelow ? rect.top : rect.bottom) += isBelow ? -1 : 1; // open towards the page
    }
    // Colours and modes set below, or by the owner while it draws, must not leak into the next
    // tab.
    const int saved = SaveDC(dc);
    FillRect(dc, rect, GetSysColorBrush(isCurrent ? COLOR_WINDOW : COLOR_3DFACE));
    const HBRUSH edge = GetSysColorBrush(COLOR_3DLIGHT);
    FillRect(dc, {rect.left, rect.top, rect.left + 1, rect.bottom}, edge);
    FillRect(dc, {rect.right - 1, rect.top, rect.right, rect.bottom}, edge);
    FillRect(dc, {rect.left, isBelow ? rect.bottom - 1 : rect.top, rect.right, isBelow ? rect.bottom : rect.top + 1},
             edge);

    // The owner draws over the finished background and edges and gets the enlarged rectangle of
    // the chosen tab, along with the tab's data.
    if (Has(TCS_OWNERDRAWFIXED)) {
        DRAWITEMSTRUCT draw{ODT_TAB,  UINT(Id()), UINT(index), ODA_DRAWENTIRE,     FlagIf(isCurrent, ODS_SELECTED),
                            m_window, dc,         rect,        uintptr_t(tab.data)};
        SendMessage(Listener(), WM_DRAWITEM, draw.CtlID, LPARAM(&draw));
    } else {
        // Starts from the tab's plain rectangle, so the title does not shift when the tab becomes
        // the chosen one.
        RECT text = tab.rect;
        if (m_images && tab.image >= 0) {
            int width = 0, height = 0;
            ImageList_GetIconSize(m_images, &width, &height);
            // An icon without a title is centred; with one it starts after the padding, and the
            // title is centred in what remains to its right.
            const int left = text.left + (tab.title.empty() ? (text.right - text.left - width) / 2 : int(m_padding.cx));
            ImageList_Draw(m_images, tab.image, dc, left, (text.top + text.bottom - height) / 2, ILD_TRANSPARENT);
            text.left = left + width;
        }
        SetBkMode(dc, TRANSPARENT);
        SetTextColor(dc, GetSysColor(IsEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
        DrawTextW(dc, tab.title, text, DT_SINGLELINE | DT_CENTER | DT_VCENTER);
        if (isCurrent && HasFocus())
            DrawFocusRect(dc, {tab.rect.left + 2, tab.rect.top + 2, tab.rect.right - 2, tab.rect.bottom - 1});
    }
    RestoreDC(dc, saved);
}
