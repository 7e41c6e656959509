// Popup menus on the screen: windows that show the items, and the choice by mouse, by keys or from outside.
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/MenuTracker.h"
#include "Windows/MessageQueue.h"
#include "Windows/Question.h"

#include <cwctype>

namespace {

// The class name that Windows itself uses for menu windows.
constexpr wchar_t kPopupClass[] = L"#32768";
constexpr int kGutter = 28; // for check marks and pictures
constexpr int kArrowColumn = 20;
constexpr int kSpace = 4; // above and below all items, and above and below each text
constexpr int kSeparatorHeight = 9;
constexpr int kScrollArrow = 16; // height of each, above and below the items of a menu that scrolls
constexpr UINT kScrollTime = 60; // milliseconds for an item, while the mouse rests on an arrow
constexpr UINT kPatience = 300;  // milliseconds until an item closes the submenu of another one
// Ids on the popup's own window. OnTimer takes every id but the first for the patience timer.
constexpr uintptr_t kScrollTimer = 1, kPatienceTimer = 2;

// The window of one level. It has hardly any behaviour of its own: the tracker hears each message
// first, and what it leaves goes to the cases here or to DefWindowProc. One tracker serves the
// windows of all its submenus and tells them apart by handle.
class PopupWindow : public WindowContent
{
public:
    using WindowContent::WindowContent;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (m_tracker && m_tracker->OnMessage(m_window, message, wParam, lParam))
            return 0;
        switch (message) {
        case WM_NCCREATE:
            // Open passes the tracker as the creation parameter. Before this message there is none
            // to ask.
            m_tracker = static_cast<MenuTracker*>(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams);
            break;
        case WM_PAINT:
            m_tracker->Paint(m_window);
            return 0;
        case WM_MOUSEACTIVATE:
            // The owner stays the active window while its menu is clicked.
            return MA_NOACTIVATE;
        case MN_GETHMENU:
            return reinterpret_cast<LRESULT>(m_tracker->GetMenu(m_window));
        }
        return DefWindowProc(m_window, message, wParam, lParam);
    }

private:
    MenuTracker* m_tracker = nullptr;
};

// Registered while the statics are initialised, so the class exists before a menu can be opened.
const bool s_popupMenuIsRegistered = [] {
    WNDCLASS popup;
    popup.hCursor = LoadCursorW(nullptr, IDC_ARROW);
    popup.lpszClassName = kPopupClass;
    return RegisterContentClass<PopupWindow>(popup) != FALSE;
}();

} // namespace

// The text without shortcut and access key marks: "&Save && E&xit\tCtrl+Q" gives "Save & Exit".
// Each mark is skipped and the character after it is taken as it is, so a doubled one leaves one;
// a mark at the very end vanishes.
std::wstring GetPlainText(const MenuItem& item)
{
    std::wstring plain;
    const std::wstring text = item.text.substr(0, item.text.find(L'\t'));
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] != L'&' || (++i < text.size()))
            plain += text[i];
    return plain;
}

// The reverse for names that aren't written as menu texts: "A&B" becomes "A&&B", so the menu shows
// the character instead of underlining the next one.
std::wstring NameForMenu(std::wstring_view name)
{
    std::wstring text;
    for (const wchar_t each : name)
        text.append(each == L'&' ? 2 : 1, each);
    return text;
}

// In lower case, as OnCharacter compares it. 0 when there is no mark or nothing follows it.
wchar_t GetAccessKey(const MenuItem& item)
{
    const size_t mark = item.text.find(L'&');
    return mark + 1 < item.text.size() && mark != item.text.npos ? std::towlower(item.text[mark + 1]) : L'\0';
}

// The innermost tracker whose loop runs. Each remembers the one before it in m_outer, so a menu
// opened while another is open gives the place back when it ends.
static MenuTracker* s_openMenu = nullptr;

bool IsMenuOpen()
{
    return s_openMenu != nullptr;
}

void CancelMenus()
{
    // Cancel puts the outer tracker in this place, so each round closes one menu. Their loops may
    // still be running; they end when they next test their condition.
    while (s_openMenu)
        s_openMenu->Cancel();
}

// --- From the first window to the choice ----------------------------------------------------------------------------

std::optional<UINT> MenuTracker::Track(HMENU menu, POINT at)
{
    // The owner may fill the menu when it hears of it, so this comes before the items are offered
    // or measured. An answer from outside finishes the choice without a window, and Run then skips
    // its loop.
    Initialize(menu, 0);
    if (!TakeOutsideAnswer(menu)) {
        Open(menu, at, nullptr);
        if (m_levels.empty())
            return std::nullopt;
    }
    return Run(menu);
}

// The bar is level 0 and its window belongs to somebody else; menus opened from it start at level
// 1. Its first item is chosen right away, so Run begins with that menu open, or already finished
// if the item was a command.
std::optional<UINT> MenuTracker::TrackBar(Level bar, int first)
{
    m_hasBar = true;
    m_levels.push_back(std::move(bar));
    SetHot(0, first);
    Choose(0);
    return Run(m_levels.front().menu);
}

std::optional<UINT> MenuTracker::Run(HMENU menu)
{
    if (!m_isFinished) {
        // With a button down, this may be the very click that opened the menu; IsOfOpeningClick
        // needs the place to recognise its release.
        if (GetKeyState(VK_LBUTTON) < 0 || GetKeyState(VK_RBUTTON) < 0)
            m_openedAt = PointOf(LPARAM(GetMessagePos()));
        const HWND window = m_levels.front().window;
        // The first window gets the mouse wherever it is, so that a press outside can close the
        // menu. OnMouse finds the level under the cursor itself.
        SetCapture(window);
        SetKeyboardWindow(window);
        m_outer = std::exchange(s_openMenu, this);
        // Holds no object: its deleter calls Leave when the block ends, also when the loop throws.
        const std::shared_ptr<void> closed(nullptr, [this](void*) { Leave(); });
        // The window may also be destroyed from elsewhere, for example with its owner; without
        // that test the loop would wait for a choice that can't come.
        RunModalLoop(window, [&] { return m_isFinished || !IsWindow(window) || TakeOutsideAnswer(menu); });
    }
    // Needed when the loop was skipped, as after a command chosen in the bar. Otherwise Leave has
    // emptied the levels and this does nothing.
    CloseFrom(0);
    if (IsWindow(m_owner))
        SendMessage(m_owner, WM_MENUSELECT, MAKEWPARAM(0, 0xFFFF), 0);
    return m_command;
}

// May run twice, from Cancel and again at the end of Run. The second time the tracker is no longer
// the open one and has no levels left.
void MenuTracker::Leave()
{
    if (s_openMenu == this)
        s_openMenu = m_outer;
    CloseFrom(0);
}

// Finish alone would leave the windows standing until the loop comes round; here they go at once.
void MenuTracker::Cancel()
{
    Finish({});
    Leave();
}

// Tells the owner that the menu is about to be shown, so that it can update the items. The index
// is that of the item which opens it, 0 for the first menu.
void MenuTracker::Initialize(HMENU menu, int index) const
{
    if (!(m_flags & TPM_NONOTIFY))
        SendMessage(m_owner, WM_INITMENUPOPUP, WPARAM(menu), MAKELPARAM(index, FALSE));
}

// Lists the commands that could be chosen, submenus in the place of their item. Disabled items are
// left out together with all that is below them.
void MenuTracker::CollectChoices(HMENU menu, std::vector<std::pair<std::wstring, UINT>>& choices) const
{
    for (size_t i = 0; i < menu->items.size(); ++i) {
        const MenuItem& item = menu->items[i];
        if (!item.IsEnabled())
            continue;
        if (!item.submenu) {
            choices.emplace_back(GetPlainText(item), item.id);
            continue;
        }
        Initialize(item.submenu, int(i));
        // Read again from the menu, because the owner may have changed the items during Initialize
        // and the reference above may no longer hold.
        CollectChoices(menu->items[i].submenu, choices);
    }
}

bool MenuTracker::TakeOutsideAnswer(HMENU menu)
{
    // Asked first, since the loop calls this again and again and collecting the choices sends the
    // owner a message for each submenu.
    if (!HasAnswers())
        return false;
    std::vector<std::pair<std::wstring, UINT>> choices;
    CollectChoices(menu, choices);
    Question question;
    question.kind = QuestionKind::Menu;
    for (const auto& [text, id] : choices)
        question.choices.push_back(text);
    const std::optional<std::wstring> answer = TakeAnswer(question);
    if (!answer)
        return false;
    // Of several items with the same text the first is taken. An answer that is no item closes the
    // menu without a command.
    const auto chosen = std::ranges::find(choices, *answer, &std::pair<std::wstring, UINT>::first);
    // The owner hears of the item as if the user had gone to it before choosing it.
    if (chosen != choices.end())
        SendMessage(m_owner, WM_MENUSELECT, MAKEWPARAM(chosen->second, 0), LPARAM(menu));
    Finish(chosen == choices.end() ? std::nullopt : std::optional(chosen->second));
    return true;
}

// Only notes the result; an empty one means that nothing was chosen. The loop in Run sees it and
// closes the windows.
void MenuTracker::Finish(std::optional<UINT> command)
{
    m_command = command;
    m_isFinished = true;
}

// --- Windows --------------------------------------------------------------------------------------------------------

// A device context with the menu's font, to measure texts.
class FontContext
{
public:
    FontContext() : m_dc(CreateCompatibleDC(nullptr)) { SelectObject(m_dc, GetStockObject(DEFAULT_GUI_FONT)); }
    ~FontContext() { DeleteDC(m_dc); }
    SIZE Measure(std::wstring_view text) const
    {
        SIZE size;
        GetTextExtentPoint32W(m_dc, text, size);
        return size;
    }

private:
    HDC m_dc;
};

// Puts the items below each other, in columns where the flags ask for them, and returns the size
// of the window. With a font 16 high a line takes 24: two items and a separator lie at 4, 28 and
// 52, end at 61, and the window is 65 high. The places are those of an unscrolled menu, with one
// pixel at the left and right for the border.
SIZE MenuTracker::Arrange(HMENU menu, std::vector<RECT>& places) const
{
    const FontContext font;
    const int lineHeight = font.Measure(L"X").cy + 2 * kSpace;
    int left = 1, top = kSpace, bottom = kSpace;
    size_t columnStart = 0;
    int columnWidth = 0;
    // The width of a column is known only after its last item, so the right edges are set here,
    // for all items since the column began.
    const auto endColumn = [&] {
        for (size_t i = columnStart; i < places.size(); ++i)
            places[i].right = left + columnWidth;
        left += columnWidth;
        columnStart = places.size();
        columnWidth = 0;
        top = kSpace;
    };
    for (const MenuItem& item : menu->items) {
        // A break before the first item would make an empty column.
        if (item.flags & (MF_MENUBREAK | MF_MENUBARBREAK) && !places.empty())
            endColumn();
        SIZE size{0, kSeparatorHeight};
        if (item.flags & MF_OWNERDRAW) {
            // The owner tells the size of an item that it draws; the message is sent at once, so
            // the structure is filled when the call returns.
            MEASUREITEMSTRUCT measure{ODT_MENU, 0, item.id, 0, 0, item.data};
            SendMessage(m_owner, WM_MEASUREITEM, 0, reinterpret_cast<LPARAM>(&measure));
            size = {LONG(measure.itemWidth), LONG(measure.itemHeight)};
        } else if (!item.IsSeparator()) {
            const size_t tab = item.text.find(L'\t');
            // The shortcut needs its width and a space between it and the text, for which the
            // gutter's width serves again.
            const int key = tab == item.text.npos ? 0 : int(font.Measure(item.text.substr(tab + 1)).cx) + kGutter;
            size = {kGutter + font.Measure(GetPlainText(item)).cx + key + kArrowColumn, lineHeight};
        }
        places.push_back({left, top, left, top + size.cy});
        top += size.cy;
        bottom = std::max(bottom, top);
        columnWidth = std::max<int>(columnWidth, size.cx);
    }
    endColumn();
    return {left + 1, bottom + kSpace};
}

// Opens a menu as a new level. Without an item it stands at the given point, shifted by the
// alignment flags; otherwise the point is replaced by a place next to the item, which is given in
// screen coordinates.
void MenuTracker::Open(HMENU menu, POINT at, const RECT* item)
{
    Level level{menu, nullptr, {}};
    SIZE size = Arrange(menu, level.places);
    const int right = GetSystemMetrics(SM_CXSCREEN);
    int top = 0, bottom = GetSystemMetrics(SM_CYSCREEN);
    // One level with a bar means that the bar alone is open. Its menu drops below the name if it
    // fits there or if there is at least as much room as above. On a screen 768 high, a menu of
    // 800 under a name that ends at 40 gets the 728 below it.
    if (item && m_hasBar && m_levels.size() == 1) {
        // Its name stays in sight.
        const bool isBelow = item->bottom + size.cy <= bottom || bottom - item->bottom >= item->top;
        (isBelow ? top : bottom) = isBelow ? item->bottom : item->top;
        at = {item->left, isBelow ? top : bottom - size.cy};
    } else if (item) { // beside the item that it belongs to
        // To the right if it fits, else to the left, overlapping by two pixels. Going up by the
        // space above the items brings the first one level with the item it came from.
        at = {item->right + size.cx <= right ? item->right - 2 : item->left - size.cx + 2, item->top - kSpace};
    } else {
        at.x -= m_flags & TPM_RIGHTALIGN ? size.cx : m_flags & TPM_CENTERALIGN ? size.cx / 2 : 0;
        at.y -= m_flags & TPM_BOTTOMALIGN ? size.cy : m_flags & TPM_VCENTERALIGN ? size.cy / 2 : 0;
    }
    if (size.cy > bottom - top) {
        // How far the items can be scrolled. The two arrows take room as well: 800 + 32 - 728 =
        // 104.
        level.hidden = size.cy + 2 * kScrollArrow - (bottom - top);
        size.cy = bottom - top;
    }
    // The left edge wins when the menu is wider than the screen, as the top edge does below.
    at.x = std::max(0, std::min(int(at.x), int(right - size.cx)));
    at.y = std::max(top, std::min(int(at.y), int(bottom - size.cy)));
    level.window = CreateWindowEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE, kPopupClass, {}, WS_POPUP, at.x,
                                  at.y, size.cx, size.cy, m_owner, 0, this);
    // The levels stay as they were. For a first menu that means none, by which Track knows that
    // nothing was opened.
    if (!level.window)
        return;
    // Added once the window exists, so that each level in the list has one to draw in and to
    // close.
    m_levels.push_back(level);
    m_wayToSubmenu = INT_MAX;
    ShowWindow(level.window, SW_SHOWNOACTIVATE);
}

// From the place in the unscrolled menu to that in the window. In a scrolling menu an item at 4
// starts at 4 + 16 = 20, below the upper arrow; scrolled by 104 it is at -84.
RECT MenuTracker::Level::GetPlace(int item) const
{
    RECT place = places[item];
    const int offset = hidden ? kScrollArrow - scrolled : 0;
    place.top += offset;
    place.bottom += offset;
    return place;
}

// In screen coordinates. Nothing if the menu isn't among the open levels or has no such position.
std::optional<RECT> MenuTracker::FindItem(HMENU menu, UINT position) const
{
    const auto level = std::ranges::find(m_levels, menu, &Level::menu);
    if (level == m_levels.end() || position >= level->places.size())
        return std::nullopt;
    RECT place = level->GetPlace(int(position));
    MapWindowPoints(level->window, nullptr, &place);
    return place;
}

void MenuTracker::CloseFrom(size_t level)
{
    // Keyboard and capture were taken for the first window, so they are given back when that one
    // goes. Somebody else may have the capture by now, who then keeps it.
    if (level == 0 && !m_levels.empty()) {
        SetKeyboardWindow(nullptr);
        if (GetCapture() == m_levels.front().window)
            ReleaseCapture();
    }
    while (m_levels.size() > level) {
        const HWND window = m_levels.back().window;
        // Taken from the list before it is destroyed: messages sent during the destruction must
        // not find a level whose window is going.
        m_levels.pop_back();
        // False just for the window of the bar, which the tracker didn't make.
        if (!m_hasBar || !m_levels.empty())
            DestroyWindow(window);
    }
}

// --- Mouse and keys -------------------------------------------------------------------------------------------------

bool MenuTracker::OnMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
{
    if (m_levels.empty()) // the loop that waits for the choice hasn't come back yet
        return false;
    switch (message) {
    case WM_MOUSEMOVE:
    case WM_LBUTTONDOWN:
    case WM_LBUTTONUP:
    case WM_RBUTTONDOWN:
    case WM_RBUTTONUP: {
        POINT point = PointOf(lParam);
        // Captured mouse messages come in the coordinates of the first window, whatever level they
        // are over. The levels are compared on the screen, where the wheel's position is already.
        ClientToScreen(window, &point);
        OnMouse(message, point);
        return true;
    }
    case WM_MOUSEWHEEL:
        OnWheel(int16_t(HIWORD(wParam)), PointOf(lParam));
        return true;
    case WM_TIMER:
        OnTimer(window, wParam);
        return true;
    case WM_KEYDOWN:
        // A key that a hook swallowed doesn't move the choice, but it counts as handled all the
        // same.
        if (!CallMenuHooks({window, message, wParam, lParam, GetMessageTime(), {}, {}}))
            OnKey(int(wParam));
        return true;
    case WM_CHAR:
        OnCharacter(wchar_t(wParam));
        return true;
    case WM_CANCELMODE:
        Cancel();
        return true;
    default:
        return false;
    }
}

// Moves the highlight of a level; -1 is none. Deeper levels close, since they belonged to the item
// before. The same index changes nothing and leaves an open submenu alone. The owner is told last
// and may end the menu in answer, so callers must look at the levels again.
void MenuTracker::SetHot(size_t at, int index)
{
    Level& level = m_levels[at];
    if (level.hot == index)
        return;
    level.hot = index;
    InvalidateRect(level.window, nullptr, TRUE);
    CloseFrom(at + 1);
    if (index < 0) {
        SendMessage(m_owner, WM_MENUSELECT, MAKEWPARAM(0, MF_SEPARATOR), LPARAM(m_levels[at].menu));
        return;
    }
    const MenuItem& item = m_levels[at].menu->items[index];
    // The owner gets the index for an item with a submenu, and the id for a command.
    SendMessage(m_owner, WM_MENUSELECT, MAKEWPARAM(item.submenu ? UINT(index) : item.id, item.flags),
                LPARAM(m_levels[at].menu));
}

// Acts on the highlighted item of the level: a command finishes the menu, a submenu opens. Without
// a highlight, or on a disabled item, nothing happens.
void MenuTracker::Choose(size_t at)
{
    if (m_isFinished) // the owner may have ended it as it heard of the item
        return;
    const Level& level = m_levels[at];
    if (level.hot < 0 || !level.menu->items[level.hot].IsEnabled())
        return;
    const MenuItem& item = level.menu->items[level.hot];
    if (!item.submenu)
        return Finish(item.id);
    // Its submenu is open already, since SetHot closes those of other items.
    if (m_levels.size() > at + 1)
        return;
    RECT place = level.GetPlace(level.hot);
    MapWindowPoints(level.window, nullptr, &place);
    // Copied first, because the owner may rebuild the items while it handles the message that
    // Initialize sends.
    const HMENU submenu = item.submenu;
    Initialize(submenu, level.hot);
    Open(submenu, {}, &place);
}

// Whoever presses, goes to an item and releases the button there has chosen it; a click has only opened the menu.
bool MenuTracker::IsOfOpeningClick(UINT message, POINT screen)
{
    if (!m_openedAt)
        return false;
    const bool isNear = std::abs(screen.x - m_openedAt->x) < GetSystemMetrics(SM_CXDRAG) &&
                        std::abs(screen.y - m_openedAt->y) < GetSystemMetrics(SM_CXDRAG);
    // Small moves while the button is down keep the place. A larger one, or a button message, ends
    // the opening click for good. A release near the place is still ignored, so a plain click
    // leaves the menu open; further off it chooses.
    if (message != WM_MOUSEMOVE || !isNear)
        m_openedAt.reset();
    return isNear;
}

// Each step that leads nearer to the submenu gives the mouse more time.
bool MenuTracker::IsOnWayToSubmenu(size_t at, int index, POINT screen)
{
    // Holds the distance from the last move, or INT_MAX when the mouse isn't on its way. It is
    // reset here, so leaving this path forgets it.
    const int before = std::exchange(m_wayToSubmenu, INT_MAX);
    if (m_levels.size() <= at + 1 || index == m_levels[at].hot)
        return false;
    RECT submenu;
    GetWindowRect(m_levels[at + 1].window, &submenu);
    // With the submenu's left edge at 200, moves to 150 and 160 give 50 and 40, and both start the
    // timer anew. Going back to 158 gives 42; the timer then runs on and ends the patience.
    m_wayToSubmenu = std::min(std::abs(screen.x - submenu.left), std::abs(screen.x - submenu.right));
    if (m_wayToSubmenu < before)
        SetTimer(m_levels[at].window, kPatienceTimer, kPatience, nullptr);
    return true;
}

void MenuTracker::OnTimer(HWND window, uintptr_t timer)
{
    if (timer == kScrollTimer)
        return ScrollByArrow(window);
    KillTimer(window, timer);
    m_wayToSubmenu = INT_MAX;
    POINT cursor;
    GetCursorPos(&cursor);
    // The type isn't WM_MOUSEMOVE, so OnMouse doesn't ask again whether the mouse is on its way
    // and takes the item under the cursor.
    OnMouse(WM_TIMER, cursor);
}

// Finds the level and the item under the cursor, highlights it and, on a release, chooses it.
// Moving onto an item with a submenu is enough to open that.
void MenuTracker::OnMouse(UINT message, POINT screen)
{
    if (IsOfOpeningClick(message, screen))
        return;
    const bool isPress = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN;
    // From the deepest level back, because a submenu lies over the one that it came from.
    for (size_t i = m_levels.size(); i-- > 0;) {
        const Level& level = m_levels[i];
        RECT area;
        GetWindowRect(level.window, &area);
        if (screen.x < area.left || screen.y < area.top || screen.x >= area.right || screen.y >= area.bottom)
            continue;
        // The arrows cover items, so they are tested first. While the mouse rests there, the timer
        // scrolls and no item is highlighted.
        if (GetScrollArrow(i, screen)) {
            SetTimer(level.window, kScrollTimer, kScrollTime, nullptr);
            return SetHot(i, -1);
        }
        const auto isUnder = [&](int item) {
            const RECT place = level.GetPlace(item);
            const int x = screen.x - area.left, y = screen.y - area.top;
            return x >= place.left && y >= place.top && x < place.right && y < place.bottom;
        };
        int index = int(level.places.size());
        // Leaves -1 when no item is under the cursor, as in the space at the edges.
        while (--index >= 0 && !isUnder(index)) {
        }
        const bool isItem = index >= 0;
        if (m_hasBar && i == 0)
            return OnBarMouse(message, index);
        if (message == WM_MOUSEMOVE && IsOnWayToSubmenu(i, index, screen))
            return;
        const bool opensSubmenu = index >= 0 && level.menu->items[index].submenu;
        SetHot(i, isItem && !level.menu->items[index].IsSeparator() ? index : -1);
        // The right button chooses only where the flags allow it.
        if (message == WM_LBUTTONUP || (message == WM_RBUTTONUP && m_flags & TPM_RIGHTBUTTON) || opensSubmenu)
            Choose(i);
        return;
    }
    // Outside all levels a press closes the menu; moves and releases there change nothing.
    if (isPress)
        Finish({});
}

// The menu under the cursor is open. Pressing its name again closes it.
void MenuTracker::OnBarMouse(UINT message, int index)
{
    const bool isPress = message == WM_LBUTTONDOWN || message == WM_RBUTTONDOWN;
    // A press beside the names closes the menu too, while a mere move there leaves it open.
    if (isPress && (index < 0 || index == m_levels.front().hot))
        return Finish({});
    if (index < 0)
        return;
    // While a menu is open, moving to another name is enough to change to it.
    SetHot(0, index);
    Choose(0);
}

// --- Menus that are taller than their screen -------------------------------------------------------------------------

void MenuTracker::Scroll(size_t at, int distance)
{
    Level& level = m_levels[at];
    // A menu that fits has nothing hidden, so it stays at 0 whatever the distance.
    const int scrolled = std::clamp(level.scrolled + distance, 0, level.hidden);
    if (std::exchange(level.scrolled, scrolled) == scrolled)
        return;
    CloseFrom(at + 1); // what stood beside its item
    InvalidateRect(m_levels[at].window, nullptr, TRUE);
}

void MenuTracker::OnWheel(int distance, POINT screen)
{
    for (size_t i = m_levels.size(); i-- > 0;) {
        RECT area;
        GetWindowRect(m_levels[i].window, &area);
        if (screen.x < area.left || screen.y < area.top || screen.x >= area.right || screen.y >= area.bottom)
            continue;
        if (!m_levels[i].hidden)
            return;
        constexpr int kItems = 3; // for a notch
        // Turning the wheel forward gives a positive distance and must go up, hence the sign. One
        // notch back is -120; with items 24 high that is 120 * 3 * 24 / 120 = 72 downwards.
        Scroll(i,
               -distance * kItems * (m_levels[i].places.front().bottom - m_levels[i].places.front().top) / WHEEL_DELTA);
        return OnMouse(WM_MOUSEMOVE, screen); // another item is under the cursor
    }
}

// -1 for the upper arrow, 1 for the lower one, 0 for neither. The sign is the direction in which
// ScrollByArrow goes.
int MenuTracker::GetScrollArrow(size_t at, POINT screen) const
{
    const Level& level = m_levels[at];
    RECT area;
    GetWindowRect(level.window, &area);
    if (!level.hidden || screen.x < area.left || screen.x >= area.right || screen.y < area.top ||
        screen.y >= area.bottom)
        return 0;
    return screen.y < area.top + kScrollArrow ? -1 : screen.y >= area.bottom - kScrollArrow ? 1 : 0;
}

void MenuTracker::ScrollByArrow(HWND window)
{
    const auto level = std::ranges::find(m_levels, window, &Level::window);
    POINT cursor;
    GetCursorPos(&cursor);
    const size_t at = size_t(level - m_levels.begin());
    // 0 also when the window is no longer a level; the timer is stopped then, as when the cursor
    // has left the arrow.
    const int direction = level == m_levels.end() ? 0 : GetScrollArrow(at, cursor);
    if (direction)
        Scroll(at, direction * (level->places.front().bottom - level->places.front().top));
    else
        KillTimer(window, kScrollTimer);
}

// The way of the keys to an item: unlike the mouse, they can reach one that is scrolled out of
// sight, so it is brought into view.
void MenuTracker::GoTo(size_t at, int index)
{
    SetHot(at, index);
    if (m_levels.size() <= at || !m_levels[at].hidden) // the owner may have ended it
        return;
    const Level& level = m_levels[at];
    RECT client;
    GetClientRect(level.window, &client);
    const RECT place = level.GetPlace(index);
    // How far the item reaches beyond the part between the arrows. At -4 it lacks 20 + 4 = 24 at
    // the top, and scrolling back by 24 puts it at 20, right under the arrow and its space.
    const int above = client.top + kScrollArrow + kSpace - place.top;
    const int below = place.bottom - (client.bottom - kScrollArrow - kSpace);
    if (above > 0 || below > 0)
        Scroll(at, above > 0 ? -above : below);
}

// --- Keys -----------------------------------------------------------------------------------------------------------

void MenuTracker::StepInBar(int direction)
{
    const int count = static_cast<int>(m_levels.front().places.size());
    // Adding the count keeps the remainder from being negative: from 0 to the left among five
    // gives (0 - 1 + 5) % 5 = 4.
    SetHot(0, (m_levels.front().hot + direction + count) % count);
    Choose(0);
    // Goes to the first item of the menu, if the name opened one.
    if (m_levels.size() > 1)
        Step(1);
}

// Goes round in the deepest level and passes over separators, but stops at disabled items. The
// number of tries ends the search in a menu that has nothing but separators.
void MenuTracker::Step(int direction)
{
    const Level& level = m_levels.back();
    const int count = static_cast<int>(level.menu->items.size());
    // With no highlight, going up starts past the end: count - 1 is the last item. Going down
    // starts at -1 and reaches 0.
    int index = level.hot < 0 && direction < 0 ? count : level.hot;
    for (int tries = 0; tries < count; ++tries) {
        index = (index + direction + count) % count;
        if (!level.menu->items[index].IsSeparator())
            return GoTo(m_levels.size() - 1, index);
    }
}

// To the item of another column that is nearest.
void MenuTracker::StepAcross(int direction)
{
    const Level& level = m_levels.back();
    if (level.hot < 0)
        return Step(direction);
    const RECT& from = level.places[level.hot];
    int nearest = -1;
    const auto distance = [&](int index) {
        const RECT& place = level.places[index];
        // Pairs compare by their first part, so the nearest column wins and the height decides
        // within it. Items in the same column or on the other side have a first part of 0 or less
        // and are left out.
        return std::pair((place.left - from.left) * direction, std::abs(place.top - from.top));
    };
    for (int i = 0; i < int(level.places.size()); ++i)
        if (!level.menu->items[i].IsSeparator() && distance(i).first > 0 &&
            (nearest < 0 || distance(i) < distance(nearest)))
            nearest = i;
    if (nearest >= 0)
        GoTo(m_levels.size() - 1, nearest);
}

// Keys go to the deepest open level. OnMessage calls this only while there is a level.
void MenuTracker::OnKey(int key)
{
    const size_t last = m_levels.size() - 1;
    switch (key) {
    case VK_UP:
        return Step(-1);
    case VK_DOWN:
        return Step(1);
    case VK_RETURN:
    case VK_RIGHT: {
        const int hot = m_levels[last].hot;
        // Right doesn't choose a command: it goes to the next menu of the bar, or to the next
        // column when there is no bar.
        if (key == VK_RIGHT && (hot < 0 || !m_levels[last].menu->items[hot].submenu)) {
            if (m_hasBar)
                StepInBar(1);
            else
                StepAcross(1);
            return;
        }
        Choose(last);
        // A submenu opened by key starts with an item highlighted. After a command there is no new
        // level and nothing to step in.
        if (m_levels.size() > last + 1)
            Step(1);
        return;
    }
    case VK_LEFT:
        // From the bar or a menu directly under it, to the name before; from a deeper one, back by
        // one level.
        if (m_hasBar && last <= 1)
            StepInBar(-1);
        else if (last > 0)
            CloseFrom(last);
        else
            StepAcross(-1);
        return;
    case VK_ESCAPE:
        // A menu right under the bar closes together with the whole choice; only deeper submenus
        // close singly.
        if (last > (m_hasBar ? 1 : 0))
            CloseFrom(last);
        else
            Finish({});
        return;
    }
}

// Chooses the item of that key. Where several have it, the user goes from one to the next.
void MenuTracker::OnCharacter(wchar_t character)
{
    const size_t last = m_levels.size() - 1;
    const Level& level = m_levels[last];
    const int count = int(level.menu->items.size());
    std::vector<int> wanted;
    // Starts behind the highlighted item and ends with it, so pressing the key again moves on.
    // With 3 items and item 1 highlighted the order is 2, 0, 1. Enter, Escape and the space don't
    // count as access keys.
    for (int i = 1; i <= count && character > L' '; ++i)
        if (const int index = (level.hot + i) % count;
            GetAccessKey(level.menu->items[index]) == wchar_t(std::towlower(character)))
            wanted.push_back(index);
    if (wanted.empty())
        return;
    GoTo(last, wanted.front());
    // With several candidates the item is just highlighted, and Enter chooses it.
    if (wanted.size() == 1)
        Choose(last);
}

// --- Drawing --------------------------------------------------------------------------------------------------------

HMENU MenuTracker::GetMenu(HWND window) const
{
    const auto level = std::ranges::find(m_levels, window, &Level::window);
    return level == m_levels.end() ? nullptr : level->menu;
}

void MenuTracker::Paint(HWND window)
{
    const auto level = std::ranges::find(m_levels, window, &Level::window);
    PAINTSTRUCT paint;
    // Called even if the window is no level any more, so that its update region is emptied.
    const HDC dc = BeginPaint(window, &paint);
    if (level != m_levels.end()) {
        RECT client;
        GetClientRect(window, &client);
        BrushHandle ground, border;
        // Owners that draw their items leave no gaps in the colour that they expect.
        const bool isOwnerDrawn = level->menu->items.front().flags & MF_OWNERDRAW;
        ground.color = isOwnerDrawn ? GetSysColor(COLOR_MENU) : RGB(249, 249, 249);
        border.color = RGB(190, 190, 190);
        FillRect(dc, client, &ground);
        SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
        SetBkMode(dc, TRANSPARENT);
        for (size_t i = 0; i < level->places.size(); ++i)
            if (level->menu->items[i].flags & MF_OWNERDRAW)
                AskOwnerToDraw(dc, *level, int(i));
            else
                PaintItem(dc, *level, int(i));
        // Drawn after the items, because those that are scrolled half out reach under the arrows.
        if (level->hidden)
            for (const bool isDown : {false, true}) {
                const RECT arrow{client.left, isDown ? client.bottom - kScrollArrow : client.top, client.right,
                                 isDown ? client.bottom : client.top + kScrollArrow};
                // An arrow that leads no further is drawn inactive.
                const bool isAtEnd = level->scrolled == (isDown ? level->hidden : 0);
                FillRect(dc, arrow, &ground);
                DrawFrameControl(dc, arrow, DFC_SCROLL,
                                 (isDown ? DFCS_SCROLLDOWN : DFCS_SCROLLUP) | FlagIf(isAtEnd, DFCS_INACTIVE));
            }
        FrameRect(dc, client, &border);
    }
    EndPaint(window, &paint);
}

void MenuTracker::PaintItem(HDC dc, const Level& level, int index) const
{
    const MenuItem& item = level.menu->items[index];
    const RECT place = level.GetPlace(index);
    if (item.IsSeparator()) {
        const int middle = (place.top + place.bottom) / 2;
        BrushHandle line;
        line.color = RGB(215, 215, 215);
        // The line starts behind the gutter, in step with the texts.
        FillRect(dc, {place.left + kGutter, middle, place.right - kSpace, middle + 1}, &line);
        return;
    }
    if (level.hot == index) {
        BrushHandle hot;
        hot.color = RGB(229, 241, 251);
        FillRect(dc, {place.left + 3, place.top, place.right - 3, place.bottom}, &hot);
    }

    const RECT mark{place.left + 4, place.top, place.left + kGutter - 4, place.bottom};
    // A checked item with no bitmap for that state gets null here even if it has a general one,
    // and so shows the check mark below.
    const HBITMAP picture = item.IsChecked()       ? item.checkedBitmap
                            : item.uncheckedBitmap ? item.uncheckedBitmap
                                                   : item.bitmap;
    if (picture) {
        const Image& image = picture->image;
        const int left = (mark.left + mark.right - image.width) / 2, top = (mark.top + mark.bottom - image.height) / 2;
        DrawImage(dc, {left, top, left + image.width, top + image.height},
                  item.IsEnabled() ? image : MakeDisabledImage(image));
    } else if (item.IsChecked()) {
        DrawFrameControl(dc, mark, DFC_MENU, item.flags & MF_RADIOCHECK ? DFCS_MENUBULLET : DFCS_MENUCHECK);
    }

    SetTextColor(dc, GetSysColor(item.IsEnabled() ? COLOR_MENUTEXT : COLOR_GRAYTEXT));
    RECT text{place.left + kGutter, place.top, place.right - kArrowColumn, place.bottom};
    const size_t tab = item.text.find(L'\t');
    // Here the marks are obeyed and underline the access key; the shortcut after the tab is drawn
    // as it is written. Without a tab this takes the whole text.
    DrawTextW(dc, item.text.substr(0, tab), text, DT_SINGLELINE | DT_VCENTER | DT_NOCLIP);
    if (tab != item.text.npos)
        DrawTextW(dc, item.text.substr(tab + 1), text, DT_SINGLELINE | DT_VCENTER | DT_RIGHT | DT_NOPREFIX);
    if (item.submenu)
        DrawFrameControl(dc, {place.right - kArrowColumn, place.top, place.right, place.bottom}, DFC_MENU,
                         DFCS_MENUARROW | FlagIf(!item.IsEnabled(), DFCS_INACTIVE));
}

// The owner gets the whole state each time and always draws the entire item, in the place that it
// has after scrolling.
void MenuTracker::AskOwnerToDraw(HDC dc, const Level& level, int index) const
{
    const MenuItem& item = level.menu->items[index];
    DRAWITEMSTRUCT draw;
    draw.CtlType = ODT_MENU;
    draw.itemID = item.id;
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = FlagIf(level.hot == index, ODS_SELECTED) | FlagIf(!item.IsEnabled(), ODS_GRAYED) |
                     FlagIf(item.IsChecked(), ODS_CHECKED);
    // For menus this field carries the menu's handle instead of a window.
    draw.hwndItem = reinterpret_cast<HWND>(level.menu);
    draw.hDC = dc;
    draw.rcItem = level.GetPlace(index);
    draw.itemData = item.data;
    SendMessage(m_owner, WM_DRAWITEM, 0, reinterpret_cast<LPARAM>(&draw));
}

// Returns when the menu is closed. With TPM_RETURNCMD the result is the command, or 0 if none was
// chosen; otherwise it is TRUE even then.
int TrackPopupMenu(HMENU menu, UINT flags, int x, int y, HWND owner)
{
    if (!menu || menu->items.empty() || !IsWindow(owner))
        return 0;
    const std::optional<UINT> command = MenuTracker(owner, flags).Track(menu, {x, y});
    if (flags & TPM_RETURNCMD)
        return int(command.value_or(0));
    if (command)
        PostMessage(owner, WM_COMMAND, *command, 0);
    return TRUE;
}

// Works while the menu is on the screen as a level of the innermost tracker. Otherwise it returns
// FALSE and leaves the rectangle as it was.
BOOL GetMenuItemRect(HMENU menu, UINT position, RECT* rect)
{
    const std::optional<RECT> place = s_openMenu ? s_openMenu->FindItem(menu, position) : std::nullopt;
    if (place)
        *rect = *place;
    return place.has_value();
}
