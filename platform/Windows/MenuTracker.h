// A menu that is open, from its first window to the choice: what popup menus and the menu bar have in common.
#pragma once

#include "Windows/Menu.h"

#include <climits>
#include <optional>

constexpr UINT MN_GETHMENU = 0x01E1; // to the window of an open menu: its HMENU

wchar_t GetAccessKey(const MenuItem& item); // in small letters; 0: none

// One menu that is open from its first window to the choice.
class MenuTracker
{
public:
    MenuTracker(HWND owner, UINT flags) : m_owner(owner), m_flags(flags) {}
    ~MenuTracker() { CloseFrom(0); }

    void Cancel(); // closes at once; whoever waits for the choice gets none

    // A menu with its window; each submenu opens a further one.
    struct Level
    {
        HMENU menu;
        HWND window;
        std::vector<RECT> places; // from the top of the first item, however far the user has scrolled
        int hot = -1;
        int hidden = 0; // pixels for which the screen has no room: 0 unless the menu scrolls
        int scrolled = 0;

        RECT GetPlace(int item) const; // in the window
    };

    // The chosen command, which may be 0.
    std::optional<UINT> Track(HMENU menu, POINT at);
    std::optional<UINT> TrackBar(Level bar, int first); // starts with that item of a menu bar, whose window stays

    // Mouse and keys of the windows that it has. False: another message.
    bool OnMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void Paint(HWND window);
    HMENU GetMenu(HWND window) const;                                           // that it shows; null: none
    std::optional<RECT> FindItem(HMENU menu, UINT position) const;              // on the screen
    int GetHot() const { return m_levels.empty() ? -1 : m_levels.front().hot; } // of the first menu

private:
    void OnMouse(UINT message, POINT screen);
    void OnWheel(int distance, POINT screen);
    bool IsOfOpeningClick(UINT message, POINT screen);
    bool IsOnWayToSubmenu(size_t level, int index, POINT screen);
    void OnTimer(HWND window, uintptr_t timer);
    void OnBarMouse(UINT message, int index);
    void OnKey(int key);
    void OnCharacter(wchar_t character);

    std::optional<UINT> Run(HMENU menu);
    void Initialize(HMENU menu, int index) const;
    bool TakeOutsideAnswer(HMENU menu);
    void CollectChoices(HMENU menu, std::vector<std::pair<std::wstring, UINT>>& choices) const;
    void Open(HMENU menu, POINT at, const RECT* item);
    SIZE Arrange(HMENU menu, std::vector<RECT>& places) const;
    void CloseFrom(size_t level);
    void Finish(std::optional<UINT> command);
    void SetHot(size_t level, int index);
    void GoTo(size_t level, int index); // by a key: the item comes into sight
    void Scroll(size_t level, int distance);
    int GetScrollArrow(size_t level, POINT screen) const; // under the cursor: -1 up, 1 down, 0 none
    void ScrollByArrow(HWND window);
    void Step(int direction);
    void StepInBar(int direction);
    void StepAcross(int direction);
    void Choose(size_t level);
    void PaintItem(HDC dc, const Level& level, int index) const;
    void AskOwnerToDraw(HDC dc, const Level& level, int index) const;

    void Leave(); // gives mouse and keys back

    HWND m_owner;
    UINT m_flags;
    MenuTracker* m_outer = nullptr; // that was open already
    std::vector<Level> m_levels;
    std::optional<POINT> m_openedAt; // by a press that lasts, whose release there chooses nothing
    int m_wayToSubmenu = INT_MAX;    // of a mouse that crosses other items
    std::optional<UINT> m_command;
    bool m_isFinished = false;
    bool m_hasBar = false; // the first level is a menu bar
};
