// The menu bar: the names of menus side by side, each of which opens below.
#include "Windows/Controls/Control.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/MenuTracker.h"

#include <cwctype>

namespace {

constexpr int kMargin = 9; // on both sides of a name

class MenuBar : public Control
{
public:
    using Control::Control;
    // The bar owns the menu that it was created with, submenus included.
    ~MenuBar() override { DestroyMenu(m_menu); }

    HMENU GetMenu() const { return m_menu; }
    bool Open(wchar_t accessKey);

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    std::vector<RECT> GetPlaces() const;
    int FindItem(POINT point) const;
    void SetHot(int index);
    void Track(int index);
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;

    HMENU m_menu = nullptr;
    MenuTracker* m_tracker = nullptr; // while a menu is open
    int m_hot = -1;                   // under the cursor
};

// Initializing this constant registers the class while static objects are set up; its value isn't
// read here.
const bool s_menuBarIsRegistered = RegisterControl<MenuBar>(WC_MENUBAR, 0);

LRESULT MenuBar::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // While a menu is open the tracker hears everything first, and only what it declines gets the
    // treatment below.
    if (m_tracker && m_tracker->OnMessage(m_window, message, wParam, lParam))
        return 0;
    switch (message) {
    case WM_NCCREATE:
        // GetPlaces and Open use the menu without asking for null, so it is set with the first
        // message of the window. The break lets HandleCommon see the message too.
        m_menu = static_cast<HMENU>(reinterpret_cast<CREATESTRUCT*>(lParam)->lpCreateParams);
        break;
    case WM_MOUSEMOVE: {
        SetHot(FindItem(PointOf(lParam)));
        // One request brings one WM_MOUSELEAVE, so each move asks again; without it the last name
        // would stay lit after the cursor has gone.
        TRACKMOUSEEVENT leaving{TME_LEAVE, m_window};
        TrackMouseEvent(&leaving);
        return 0;
    }
    case WM_MOUSELEAVE:
        SetHot(-1);
        return 0;
    case WM_LBUTTONDOWN:
        if (const int index = FindItem(PointOf(lParam)); index >= 0)
            Track(index);
        return 0;
    case WM_MOUSEACTIVATE:
        // A click on the bar leaves the active window as it is.
        return MA_NOACTIVATE;
    }
    return HandleCommon(message, wParam, lParam);
}

// Computes the places anew for each call, in the order of the items, so an index means the same in
// both. Names 30 and 40 pixels wide give 0 to 48 and 48 to 106.
std::vector<RECT> MenuBar::GetPlaces() const
{
    std::vector<RECT> places;
    int left = 0;
    for (const MenuItem& item : m_menu->items) {
        const int right = left + MeasureText(GetPlainText(item)).cx + 2 * kMargin;
        places.push_back({left, 0, right, GetMenuBarHeight()});
        left = right;
    }
    return places;
}

int MenuBar::FindItem(POINT point) const
{
    const std::vector<RECT> places = GetPlaces();
    // The right edge belongs to the next name: in that example x = 48 is item 1. The height isn't
    // looked at, and x beyond the last name gives -1.
    const auto found =
        std::ranges::find_if(places, [&](const RECT& place) { return point.x >= place.left && point.x < place.right; });
    return found == places.end() ? -1 : int(found - places.begin());
}

void MenuBar::SetHot(int index)
{
    if (std::exchange(m_hot, index) != index)
        Redraw();
}

void MenuBar::Track(int index)
{
    // The bar may be destroyed while its menu is open, so what is needed afterwards is copied to
    // locals first.
    const HWND window = m_window, owner = GetParent(m_window);
    std::optional<UINT> command;
    {
        MenuTracker tracker(owner, TPM_LEFTBUTTON);
        // Declared after the tracker, it ends before it, so m_tracker never points to a tracker
        // that is gone. If the window has ended, the bar must not be touched.
        struct Use // which also ends when whoever answers menus throws
        {
            MenuBar* bar;
            HWND window;
            ~Use()
            {
                if (!IsWindow(window))
                    return;
                bar->m_tracker = nullptr;
                bar->m_hot = -1;
                bar->Redraw();
            }
        } use{this, window};
        m_tracker = &tracker;
        command = tracker.TrackBar({m_menu, window, GetPlaces()}, index);
    }
    // Posted only when the tracker has ended, so the owner handles the command with the menu
    // closed. No choice posts nothing, whereas a chosen command 0 is posted.
    if (command)
        PostMessage(owner, WM_COMMAND, *command, 0);
}

bool MenuBar::Open(wchar_t accessKey)
{
    const auto& items = m_menu->items;
    // GetAccessKey answers in small letters, so the key is lowered as well, and the first match
    // wins. A bar without items gives false even for 0.
    const auto found =
        accessKey ? std::ranges::find(items, wchar_t(std::towlower(accessKey)), GetAccessKey) : items.begin();
    if (m_tracker || found == items.end())
        return false;
    Track(int(found - items.begin()));
    return true;
}

void MenuBar::Paint(HDC dc, const RECT& client, HBRUSH)
{
    FillRect(dc, client, GetSysColorBrush(COLOR_WINDOW));
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(COLOR_MENUTEXT));
    const std::vector<RECT> places = GetPlaces();
    // With an open menu the tracker decides which name is lit, also when keys move along the bar;
    // m_hot counts only otherwise. The open one gets the darker blue.
    const int hot = m_tracker ? m_tracker->GetHot() : m_hot;
    for (size_t i = 0; i < places.size(); ++i) {
        RECT place = places[i];
        if (int(i) == hot) {
            BrushHandle brush;
            brush.color = m_tracker ? RGB(204, 228, 247) : RGB(229, 241, 251);
            FillRect(dc, place, &brush);
        }
        DrawTextW(dc, m_menu->items[i].text, place, DT_SINGLELINE | DT_VCENTER | DT_CENTER);
    }
}

MenuBar* FindBar(HWND window)
{
    // The cast yields null for a window whose content is another control, and the functions below
    // rely on that.
    return dynamic_cast<MenuBar*>(GetWindowContent(window));
}

} // namespace

HMENU GetMenuOfBar(HWND window)
{
    const MenuBar* bar = FindBar(window);
    return bar ? bar->GetMenu() : nullptr;
}

int GetMenuBarHeight()
{
    return GetSystemMetrics(SM_CYMENU) + 2;
}

BOOL OpenMenuBar(HWND window, wchar_t accessKey)
{
    MenuBar* bar = FindBar(window);
    return bar && bar->Open(accessKey);
}
