/*
 * Keeps a list of tools, which are rectangles in a window or whole windows, and shows the text of
 * the one the mouse is in after a delay. Mouse events arrive through TTM_RELAYEVENT or through one
 * thread-wide hook shared by the tips in s_watchers, and both end in OnMouse. That starts a timer,
 * whose message calls Show to measure, place and display the window and to start the timer that
 * hides it. The current tool is remembered by window and id instead of by pointer, because the
 * list may change while a timer runs. Tracked tools skip the timers: the program shows, moves and
 * hides them by message.
 */
#include "Windows/Controls/ToolTipControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

#include <algorithm>
#include <utility>

namespace {

const bool s_toolTipIsRegistered = RegisterControl<ToolTipControl>(TOOLTIPS_CLASS, CS_DROPSHADOW);

constexpr uintptr_t kShowTimer = 1;
constexpr uintptr_t kHideTimer = 2;
constexpr int kMarginX = 6;
constexpr int kMarginY = 3;
// How far the tip hangs below the cursor. Show subtracts it again when the tip has to go above.
constexpr int kBelowCursor = 20;

// The tool tips that see every mouse message, and the one hook that serves them.
std::vector<ToolTipControl*> s_watchers;
// Null while no tip watches. WatchMouse sets it and the destructor of the last watcher removes it.
HHOOK s_hook = nullptr;

} // namespace

ToolTipControl::~ToolTipControl()
{
    // Must happen before the object is gone, as MouseHook calls whatever is in the list.
    std::erase(s_watchers, this);
    if (s_watchers.empty() && s_hook)
        UnhookWindowsHookEx(std::exchange(s_hook, nullptr));
}

LRESULT ToolTipControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (const auto answer = OnToolMessage(message, wParam, lParam))
        return *answer;
    switch (message) {
    case WM_MOUSEACTIVATE:
        // A click on the tip must not take the activation from the window that is in use.
        return MA_NOACTIVATE;
    case WM_NCHITTEST:
        // The mouse looks through the tip to the window below, so the tip can't end the hovering
        // that made it appear.
        return HTTRANSPARENT;
    case WM_TIMER: {
        // Window timers repeat until they are killed, and both of these are meant to fire once.
        KillTimer(m_window, wParam);
        if (wParam == kHideTimer) {
            // The current tool stays remembered, so the tip doesn't come back until the mouse has
            // been elsewhere.
            ShowWindow(m_window, SW_HIDE);
            return 0;
        }
        // The tool is looked up anew, since it may have been deleted during the delay. Then
        // nothing is shown.
        TOOLINFOW key;
        key.hwnd = m_currentWindow;
        key.uId = m_currentId;
        POINT cursor;
        GetCursorPos(&cursor);
        if (const Tool* tool = Find(key))
            Show(*tool, {cursor.x, cursor.y + kBelowCursor});
        return 0;
    }
    }
    return HandleCommon(message, wParam, lParam);
}

std::optional<LRESULT> ToolTipControl::OnToolMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    auto* info = reinterpret_cast<TOOLINFOW*>(lParam);
    switch (message) {
    case TTM_ADDTOOL:
        Write(*info, m_tools.emplace_back());
        // Such a tool expects the tip to see the mouse by itself, without relayed events.
        if (info->uFlags & TTF_SUBCLASS)
            WatchMouse();
        return TRUE;
    case TTM_DELTOOL:
        std::erase_if(m_tools, [&](const Tool& tool) { return &tool == Find(*info); });
        return 0;
    case TTM_NEWTOOLRECT:
        if (Tool* tool = Find(*info))
            tool->info.rect = info->rect;
        return 0;
    case TTM_SETTOOLINFO:
    case TTM_UPDATETIPTEXT:
        if (Tool* tool = Find(*info)) {
            if (message == TTM_SETTOOLINFO)
                Write(*info, *tool);
            // TTM_UPDATETIPTEXT changes the text alone and leaves the rest of the tool as it was.
            tool->asksForText = info->lpszText == LPSTR_TEXTCALLBACK;
            tool->text = tool->asksForText || !info->lpszText ? L"" : info->lpszText;
            // If this very tool is on display, it is shown again at its present corner, so that
            // the window gets the size of the new text. That also restarts the time until it
            // hides.
            if (IsWindowVisible(m_window) && tool->info.uId == m_currentId && tool->info.hwnd == m_currentWindow) {
                RECT rect;
                GetWindowRect(m_window, &rect);
                Show(*tool, {rect.left, rect.top});
            }
        }
        return 0;
    case TTM_GETTOOLINFO:
    case TTM_GETTEXT: {
        const Tool* tool = Find(*info);
        if (tool && message == TTM_GETTOOLINFO)
            Read(*tool, *info);
        else if (tool)
            CopyText(TextOf(*tool), info->lpszText, wParam ? static_cast<int>(wParam) : 80);
        return tool != nullptr;
    }
    // Without an info to fill, this just answers whether a tip is on display.
    case TTM_GETCURRENTTOOL: {
        TOOLINFOW key;
        key.hwnd = m_currentWindow;
        key.uId = m_currentId;
        const Tool* tool = IsWindowVisible(m_window) ? Find(key) : nullptr;
        if (tool && info)
            Read(*tool, *info);
        return tool != nullptr;
    }
    case TTM_GETTOOLCOUNT:
        return m_tools.size();

    case TTM_ACTIVATE:
        // While inactive, OnMouse finds no tool, so no timer starts.
        m_isActive = wParam != 0;
        if (!m_isActive)
            Hide();
        return 0;
    case TTM_POP:
        Hide();
        m_currentId = 0; // a move of the mouse asks anew
        m_currentWindow = nullptr;
        return 0;
    case TTM_UPDATE:
        Redraw();
        return 0;
    case TTM_RELAYEVENT: {
        const auto& event = *reinterpret_cast<const MSG*>(lParam);
        if (event.message >= WM_MOUSEFIRST && event.message <= WM_MOUSELAST) // dialogs relay all that they get
            OnMouse(event.hwnd, event.message, event.pt);
        return 0;
    }
    case TTM_TRACKPOSITION:
        // Kept even while hidden, because TTM_TRACKACTIVATE shows the tip at the last position
        // told.
        m_trackPosition = PointOf(lParam);
        if (IsWindowVisible(m_window))
            SetWindowPos(m_window, nullptr, m_trackPosition.x, m_trackPosition.y, 0, 0,
                         SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
        return 0;
    case TTM_TRACKACTIVATE:
        if (const Tool* tool = wParam && info ? Find(*info) : nullptr)
            Show(*tool, m_trackPosition);
        else
            Hide();
        return 0;
    case TTM_SETDELAYTIME:
        if (wParam == TTDT_AUTOPOP)
            m_visibleTime = static_cast<UINT>(lParam);
        else if (wParam != TTDT_RESHOW)
            m_initialDelay = static_cast<UINT>(lParam);
        return 0;
    case TTM_SETMAXTIPWIDTH:
        return std::exchange(m_maxWidth, static_cast<int>(lParam));
    case TTM_GETMAXTIPWIDTH:
        return m_maxWidth;
    }
    return std::nullopt;
}

// --- Tools ---------------------------------------------------------------------------------------------------------

void ToolTipControl::Write(const TOOLINFOW& from, Tool& tool)
{
    // The text is copied into the tool, so display doesn't depend on the caller's buffer. A null
    // text becomes an empty one, and Show displays nothing for it.
    tool.info = from;
    tool.asksForText = from.lpszText == LPSTR_TEXTCALLBACK;
    tool.text = tool.asksForText || !from.lpszText ? L"" : from.lpszText;
}

void ToolTipControl::Read(const Tool& tool, TOOLINFOW& into)
{
    // The assignment below overwrites the whole structure, so the caller's buffer is saved first
    // and put back. Text that the owner supplies on demand isn't asked for here and reads as
    // empty.
    wchar_t* const buffer = into.lpszText;
    into = tool.info;
    into.lpszText = buffer;
    if (buffer && buffer != LPSTR_TEXTCALLBACK)
        CopyText(tool.text, buffer, 80);
}

// Window and id together name a tool. The pointer holds until m_tools changes.
ToolTipControl::Tool* ToolTipControl::Find(const TOOLINFOW& key)
{
    for (Tool& tool : m_tools)
        if (tool.info.hwnd == key.hwnd && tool.info.uId == key.uId)
            return &tool;
    return nullptr;
}

// The first match in the order of adding wins. A tool with TTF_IDISHWND covers the window its id
// names, and others cover their rectangle in client coordinates, without its right and bottom
// edge.
ToolTipControl::Tool* ToolTipControl::ToolAt(HWND window, POINT client)
{
    for (Tool& tool : m_tools) {
        const TOOLINFOW& info = tool.info;
        if (info.uFlags & TTF_IDISHWND) {
            if (reinterpret_cast<HWND>(info.uId) == window)
                return &tool;
        } else if (info.hwnd == window && client.x >= info.rect.left && client.x < info.rect.right &&
                   client.y >= info.rect.top && client.y < info.rect.bottom) {
            return &tool;
        }
    }
    return nullptr;
}

std::wstring ToolTipControl::TextOf(const Tool& tool)
{
    if (!tool.asksForText)
        return tool.text;
    NMTTDISPINFOW ask;
    ask.hdr = {m_window, tool.info.uId, TTN_GETDISPINFO};
    // The owner may write into this small buffer or put a pointer of its own here. Either way the
    // text is copied before the structure goes out of scope.
    ask.lpszText = ask.szText;
    ask.uFlags = tool.info.uFlags;
    ask.lParam = tool.info.lParam;
    SendMessage(tool.info.hwnd, WM_NOTIFY, tool.info.uId, LPARAM(&ask));
    return ask.lpszText ? ask.lpszText : L"";
}

// --- Showing -------------------------------------------------------------------------------------------------------

void ToolTipControl::WatchMouse()
{
    // Further calls do nothing, so a tip is in the list once and gets each event once.
    if (std::exchange(m_isWatching, true))
        return;
    s_watchers.push_back(this);
    if (!s_hook)
        s_hook = SetWindowsHookEx(WH_MOUSE, &MouseHook, nullptr, GetCurrentThreadId());
}

LRESULT ToolTipControl::MouseHook(int code, WPARAM wParam, LPARAM lParam)
{
    const auto& event = *reinterpret_cast<const MOUSEHOOKSTRUCT*>(lParam);
    // Runs over a copy, because an event can lead to code that creates or destroys tips. The
    // search in the real list then skips one that has gone meanwhile.
    for (ToolTipControl* tip : std::vector(s_watchers))
        if (std::ranges::find(s_watchers, tip) != s_watchers.end())
            tip->OnMouse(event.hwnd, static_cast<UINT>(wParam), event.pt);
    return CallNextHookEx(s_hook, code, wParam, lParam);
}

void ToolTipControl::OnMouse(HWND window, UINT message, POINT screen)
{
    if (message != WM_MOUSEMOVE) {
        Hide(); // until the mouse has been elsewhere
        return;
    }
    POINT client = screen;
    ScreenToClient(window, &client);
    const Tool* tool = m_isActive ? ToolAt(window, client) : nullptr;
    const uintptr_t id = tool ? tool->info.uId : 0;
    const HWND owner = tool ? tool->info.hwnd : nullptr;
    // Moves within the same tool change nothing, so the delay counts from entering it. This also
    // keeps a tip hidden after a click until the mouse has left the tool.
    if (id == m_currentId && owner == m_currentWindow)
        return;
    Hide();
    m_currentId = id;
    m_currentWindow = owner;
    // A tracked tool waits for TTM_TRACKACTIVATE instead.
    if (tool && !(tool->info.uFlags & TTF_TRACK))
        SetTimer(m_window, kShowTimer, m_initialDelay, nullptr);
}

void ToolTipControl::Show(const Tool& tool, POINT place)
{
    m_currentId = tool.info.uId;
    m_currentWindow = tool.info.hwnd;
    const std::wstring tip = TextOf(tool);
    // Paint draws the window's text, so this is how the tip gets there without asking the owner
    // again.
    SetWindowText(m_window, tip);
    if (tip.empty()) {
        ShowWindow(m_window, SW_HIDE);
        return;
    }
    // Without a maximum width the rectangle starts at 0 and DT_CALCRECT widens it to one line.
    // With one, the text wraps within it.
    RECT text{0, 0, std::max(0, m_maxWidth), 0};
    const HDC dc = GetDC(m_window);
    SelectObject(dc, Font() ? Font() : GetStockObject(DEFAULT_GUI_FONT));
    DrawTextW(dc, tip, text, DT_CALCRECT | DT_NOPREFIX | DT_EXPANDTABS | FlagIf(m_maxWidth > 0, DT_WORDBREAK));
    ReleaseDC(m_window, dc);
    const int width = text.right + 2 * kMarginX, height = text.bottom + 2 * kMarginY;
    // Pushed left to stay on the screen: a tip 112 wide on a screen of 1920 starts at 1808 at
    // most.
    const int x = std::clamp<int>(place.x, 0, std::max(0, GetSystemMetrics(SM_CXSCREEN) - width));
    const bool fitsBelow = place.y + height <= GetSystemMetrics(SM_CYSCREEN);
    // Above the cursor if there is no room below. With the cursor at 1070, a screen of 1080 and a
    // height of 22, the place is 1090, so the tip goes to 1090 - 20 - 22 = 1048 and ends at the
    // cursor.
    const int y = fitsBelow ? place.y : std::max<int>(0, place.y - kBelowCursor - height);
    SetWindowPos(m_window, HWND_TOPMOST, x, y, width, height, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    Redraw();
    // A tracked tip stays until the program ends it.
    if (!(tool.info.uFlags & TTF_TRACK)) {
        SetTimer(m_window, kHideTimer, m_visibleTime, nullptr);
        WatchMouse(); // nobody relays that it has gone to another window
    }
}

// Leaves the current tool alone: OnMouse needs it to tell a new tool from the one just hidden.
void ToolTipControl::Hide()
{
    KillTimer(m_window, kShowTimer);
    KillTimer(m_window, kHideTimer);
    ShowWindow(m_window, SW_HIDE);
}

void ToolTipControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, GetSysColorBrush(COLOR_INFOBK));
    FrameRect(dc, client, GetSysColorBrush(COLOR_3DSHADOW));
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(COLOR_INFOTEXT));
    RECT text{kMarginX, kMarginY, client.right - kMarginX, client.bottom - kMarginY};
    // Margins and flags must match the measuring in Show, or lines would break differently from
    // the size of the window.
    DrawTextW(dc, GetWindowText(m_window), text, DT_NOPREFIX | DT_EXPANDTABS | FlagIf(m_maxWidth > 0, DT_WORDBREAK));
}
