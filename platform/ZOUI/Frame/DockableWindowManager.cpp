/*
 * Keeps the panes docked around the main window's views, and draws and serves their captions.
 * Panes enter one shared list when they are constructed, and a growing activation number decides
 * which one at a side is in front. Changes of side, size or visibility are stored first and then
 * ask the frame for a new layout. The main frame's layout calls Arrange, which gives each side a
 * strip, leaves the rest of the area to the views and shows only the front panes. A change that
 * comes while this runs just asks for another round.
 */
#include "ZOUI/Frame/DockableWindowManager.h"

#include "MFC/DC.h"
#include "MFC/FrameWnd.h"
#include "MFC/Menu.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/Frame/DockableWindowAction.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

#include <algorithm>

namespace {
std::vector<QojDockablePane*>& Panes() // in the order of their tabs
{
    static std::vector<QojDockablePane*> panes;
    return panes;
}

// Raised by each new pane and each Show(true), so no two panes hold the same number.
uint64_t s_lastActivation = 0;

// Moving a pane sends it WM_SIZE, and its handlers may ask for a layout again. The flag turns such
// a request into a further round instead of a recursion.
bool s_isArranging = false;
bool s_isArrangedAgain = false; // since a pane wants another size where it has come to stand
} // namespace

IMPLEMENT_DYNAMIC(QojDockablePane, CWnd)

BEGIN_MESSAGE_MAP(QojDockablePane, CWnd)
ON_WM_PAINT()
ON_WM_SIZE()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

QojDockablePane::QojDockablePane(std::wstring internalName, std::wstring title)
    : m_internalName(std::move(internalName)), m_title(std::move(title)), m_activation(++s_lastActivation)
{
    Panes().push_back(this);
}

QojDockablePane::~QojDockablePane()
{
    // A pane deletes itself with its window, so this keeps the list free of dangling pointers.
    std::erase(Panes(), this);
}

// --- Where it stands -------------------------------------------------------------------------------------------------

void QojDockablePane::RecalcFrame()
{
    if (s_isArranging)
        s_isArrangedAgain = true;
    else if (CFrameWnd* frame = GetParentFrame())
        frame->RecalcLayout();
}

void QojDockablePane::SetDockingState(ESide side)
{
    m_side = side;
    RecalcFrame();
}

void QojDockablePane::SetWidth(int width)
{
    m_size.cx = width;
    RecalcFrame();
}

void QojDockablePane::SetHeight(int height)
{
    m_size.cy = height;
    RecalcFrame();
}

void QojDockablePane::SetMinSize(CSize size)
{
    // An unchanged size asks for nothing. Otherwise a pane that sets its minimum whenever it is
    // resized would use up the rounds of Arrange.
    if (std::exchange(m_minSize, size) != size)
        RecalcFrame();
}

void QojDockablePane::Show(bool show)
{
    m_isShown = show;
    // Hiding leaves the number alone, so the shown pane with the next highest one comes to the
    // front. The number must be set before RecalcFrame, as the layout reads it.
    if (show)
        m_activation = ++s_lastActivation;
    RecalcFrame();
}

bool QojDockablePane::IsActiveTab() const
{
    // With shown panes numbered 3, 5 and 4 at one side, 5 is active; once that is hidden, 4 is.
    return m_isShown && std::ranges::none_of(Panes(), [this](const QojDockablePane* other) {
               return other->m_isShown && other->m_side == m_side && other->m_activation > m_activation;
           });
}

void QojDockablePane::SetActiveTab()
{
    Show(true);
}

bool QojDockablePane::AddChildWindow(CWnd* child)
{
    // The child must already have a window with this pane as its parent; it is not moved here from
    // elsewhere.
    if (!child || !child->m_hWnd || child->GetParent() != this)
        return false;
    CRect client;
    GetClientRect(client);
    // The pane's own size stays the same, so no WM_SIZE would come to place the new child.
    OnSize(0, client.Width(), client.Height());
    return true;
}

void QojDockablePane::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    // Each direct child gets the same place, so several would cover each other. In a pane 20
    // pixels high the children get height 0, not -4.
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetNextWindow())
        child->MoveWindow(0, kCaptionHeight, width, std::max(0, height - kCaptionHeight));
    Invalidate();
}

// --- The caption -----------------------------------------------------------------------------------------------------

std::vector<std::pair<QojDockablePane::EButton, CRect>> QojDockablePane::GetButtons() const
{
    // The order here is the order on screen, from the right edge inwards.
    std::vector<EButton> buttons;
    if (m_canClose)
        buttons.push_back(Close);
    if (ZOxDockableWindowAction* actions = ZOxDockableWindowAction::Find(m_internalName)) {
        // It starts out disabled, so the menu button appears only if UpdateUI enables it.
        QojDockPaneCmdUI ui(DockPaneMenu);
        actions->UpdateUI(&ui);
        if (ui.m_isEnabled)
            buttons.push_back(Menu);
        if (actions->GetFilterMenu())
            buttons.push_back(Filter);
    }

    CRect client;
    GetClientRect(client);
    std::vector<std::pair<EButton, CRect>> places;
    // In a pane 220 wide the first button spans 196 to 220 and the second 172 to 196.
    for (int right = client.right; const EButton button : buttons) {
        places.emplace_back(button, CRect(right - kCaptionHeight, 0, right, kCaptionHeight));
        right -= kCaptionHeight;
    }
    return places;
}

std::vector<QojDockablePane::Tab> QojDockablePane::GetTabs(const CDC& dc) const
{
    constexpr int kMargin = 8;
    const auto buttons = GetButtons();
    CRect client;
    GetClientRect(client);
    // The last button is the leftmost, so its left edge ends the room for the tabs.
    const int end = buttons.empty() ? client.right : buttons.back().second.left;
    std::vector<Tab> tabs;
    int left = 0;
    for (QojDockablePane* pane : Panes())
        if (pane->m_isShown && pane->m_side == m_side) {
            // The width depends on the font selected into dc. Painting and clicking must both
            // select the pane's font first, or a click would miss the tab that is drawn.
            const int right = left + dc.GetTextExtent(pane->m_title).cx + 2 * kMargin;
            tabs.push_back({pane, CRect(left, 0, right, kCaptionHeight)});
            left = right;
        }
    if (left > end) // they share what there is
        for (size_t i = 0; i < tabs.size(); ++i) {
            // With 100 pixels for three tabs the places are 0 to 33, 33 to 66 and 66 to 100.
            // Multiplying before dividing leaves no gaps, and the last tab ends exactly at the
            // end.
            tabs[i].place.left = int(end * i / tabs.size());
            tabs[i].place.right = int(end * (i + 1) / tabs.size());
        }
    return tabs;
}

void QojDockablePane::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_BTNFACE)); // its window may have gone
    dc.FillSolidRect(CRect(0, 0, client.right, kCaptionHeight), GetSysColor(COLOR_INACTIVECAPTION));
    dc.SelectObject(GetFont());
    dc.SetBkMode(TRANSPARENT);
    constexpr UINT kCentered = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_END_ELLIPSIS;
    const std::vector<Tab> tabs = GetTabs(dc);
    for (const Tab& tab : tabs) {
        CRect place = tab.place;
        // A single tab gets no highlight, since there is nothing to tell it apart from.
        if (tab.pane == this && tabs.size() > 1)
            dc.FillSolidRect(place, GetSysColor(COLOR_WINDOW));
        dc.DrawText(tab.pane->m_title, place, kCentered);
    }
    for (auto& [button, place] : GetButtons())
        dc.DrawText(button == Close ? L"\u00D7" : button == Menu ? L"\u25BE" : L"\u2261", place, kCentered);
}

void QojDockablePane::OnLButtonDown(UINT, CPoint point)
{
    // Buttons and tabs are worked out anew from the current state, so nothing has to be kept in
    // step with what was painted.
    for (const auto& [button, place] : GetButtons())
        if (place.PtInRect(point))
            return Press(button, place);
    CClientDC dc(this);
    dc.SelectObject(GetFont());
    for (const Tab& tab : GetTabs(dc))
        if (tab.place.PtInRect(point))
            return tab.pane->SetActiveTab();
}

void QojDockablePane::Press(EButton button, const CRect& place)
{
    if (button == Close)
        return Show(false);
    // The menu drops from the lower left corner of the button, in screen coordinates.
    CPoint below(place.left, place.bottom);
    ClientToScreen(&below);
    CMenu menu;
    menu.CreatePopupMenu();
    ZOxMenuContext context(nullptr, below, &menu);
    // Not null for Menu and Filter: GetButtons offers these only when Find has an object for the
    // pane.
    ZOxDockableWindowAction* actions = ZOxDockableWindowAction::Find(m_internalName);
    if (button == Filter)
        context.AppendMenuResource(actions->GetFilterMenu());
    else
        actions->ExtendDropdownMenu(&context);
    context.Show(GetParentFrame(), below);
}

// --- All of them -----------------------------------------------------------------------------------------------------

QojDockablePane* ZOxDockableWindowManager::AddDockableWindow(const std::wstring& internalName,
                                                             const std::wstring& title)
{
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame)
        return nullptr;
    auto* pane = new QojDockablePane(internalName, title); // destroys itself with its window
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN | WS_CLIPSIBLINGS;
    if (!pane->CreateEx(0, AfxRegisterWndClass(0), title, style, CRect(), frame, 0))
        return nullptr;
    pane->SetFont(frame->GetFont());
    // The window was created with an empty rectangle; the layout gives it its place.
    frame->RecalcLayout();
    return pane;
}

QojDockablePane* ZOxDockableWindowManager::GetDockableWindowByInternalName(const std::wstring& name)
{
    const auto found = std::ranges::find(Panes(), name, &QojDockablePane::GetInternalName);
    return found == Panes().end() ? nullptr : *found;
}

void ZOxDockableWindowManager::RemoveDockableWindow(const std::wstring& internalName)
{
    QojDockablePane* pane = GetDockableWindowByInternalName(internalName);
    if (!pane)
        return;
    // Fetched first, because DestroyWindow also deletes the pane.
    CFrameWnd* frame = pane->GetParentFrame();
    pane->DestroyWindow();
    if (frame)
        frame->RecalcLayout();
}

void ZOxDockableWindowManager::Arrange(CRect& area)
{
    // A nested call leaves the area as it came; the outer one finishes the work.
    if (s_isArranging)
        return;
    s_isArranging = true;
    const CRect whole = area;
    // Usually one round is enough. A pane that asks for another size where it now stands gets a
    // second and third, and the limit stops panes that never settle.
    for (int round = 0; round < 3; ++round) {
        s_isArrangedAgain = false;
        // Each round starts from the whole area; otherwise the strips of the round before would be
        // taken off twice.
        area = whole;
        PlacePanes(area);
        if (!s_isArrangedAgain)
            break;
    }
    s_isArranging = false;
    // Done once the places are settled. This also hides the panes that PlacePanes skipped because
    // they are not shown.
    for (QojDockablePane* pane : Panes())
        if (pane->m_hWnd)
            pane->ShowWindow(pane->IsActiveTab() ? SW_SHOW : SW_HIDE);
}

void ZOxDockableWindowManager::PlacePanes(CRect& area)
{
    using enum QojDockablePane::ESide;
    // Left and right come first and take the full height; top and bottom get only the width
    // between them.
    for (const QojDockablePane::ESide side : {Left, Right, Top, Bottom}) {
        std::vector<QojDockablePane*> here;
        std::ranges::copy_if(Panes(), std::back_inserter(here), [side](const QojDockablePane* pane) {
            return pane->m_hWnd && pane->m_isShown && pane->m_side == side;
        });
        if (here.empty())
            continue;
        // The largest wish at the side counts, also that of panes behind, so a change of tab
        // doesn't alter the size of the strip.
        CSize wanted;
        for (const QojDockablePane* pane : here) {
            wanted.cx = std::max({wanted.cx, pane->m_size.cx, pane->m_minSize.cx});
            wanted.cy = std::max({wanted.cy, pane->m_size.cy, pane->m_minSize.cy});
        }
        // No side takes more than half of what is left. If left and right both want 600 of 1000
        // pixels, left gets 500, right 250, and 250 remain.
        const int width = std::min<int>(wanted.cx, area.Width() / 2),
                  height = std::min<int>(wanted.cy, area.Height() / 2);
        CRect place = area;
        // One assignment sets both the inner edge of the strip and the new edge of the area, so
        // the two meet without a gap.
        if (side == Left)
            area.left = place.right = place.left + width;
        else if (side == Right)
            area.right = place.left = place.right - width;
        else if (side == Top)
            area.top = place.bottom = place.top + height;
        else
            area.bottom = place.top = place.bottom - height;
        // The panes behind are moved too, so they already have the right size when they come to
        // the front.
        for (QojDockablePane* pane : here)
            pane->MoveWindow(place);
    }
}
