// The list box, alone in a dialog and inside combo boxes.
#pragma once

#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/ListBox.h"

#include <optional>

// The list of a combo box is a window of this class; its creation parameter is the combo box, which hears of it. When
// the mouse has chosen an item in the open list, that is a notification of its own.
constexpr wchar_t kComboListClass[] = L"ComboLBox";
constexpr int kListItemChosen = 100;

class ListBoxControl : public Control
{
public:
    explicit ListBoxControl(HWND window);
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Item
    {
        std::wstring text;
        uintptr_t data = 0;
        int height = 0;
        bool isSelected = false;
    };
    enum class Match
    {
        Prefix,
        Exact
    };

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override;
    std::optional<LRESULT> OnListMessage(UINT message, WPARAM wParam, LPARAM lParam);
    void OnCreate();

    bool Has(DWORD style) const { return (Style() & style) != 0; }
    bool IsOwnerDrawn() const { return Has(LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool HasStrings() const { return !IsOwnerDrawn() || Has(LBS_HASSTRINGS); }
    bool IsMultiple() const { return Has(LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }
    int Count() const { return static_cast<int>(m_items.size()); }
    bool IsItem(int index) const { return index >= 0 && index < Count(); }

    // Items
    int Insert(int index, LPARAM textOrData);
    int SortedIndex(LPARAM textOrData) const;
    int Compare(const Item& item, int index, LPARAM textOrData) const;
    int Delete(int index);
    void Clear();
    int Find(int startAfter, LPARAM textOrData, Match match) const;

    // Selection
    int SetCurrent(int index);
    void Select(int index, bool isSelected);
    void SelectOnly(int first, int last);
    void MoveCaret(int index);
    void Choose(int index, bool isShiftHeld, bool isControlHeld); // by the user

    // Places
    int ItemsPerPage() const;
    RECT ItemRect(int index) const;
    int ItemAt(POINT client) const; // -1: below the last or outside
    void ScrollTo(int top);
    void EnsureVisible(int index);
    void ChangeItems();
    void UpdateScrollBars(); // after a change of the items only before they are painted
    void FitHeightToItems();

    // Input
    void OnMouseDown(POINT client, bool isShiftHeld, bool isControlHeld);
    void OnMouseMove(POINT client, bool isLeftDown);
    void OnMouseUp(POINT client);
    void OnKey(int key);
    void OnCharacter(wchar_t character);

    void DrawItem(HDC dc, int index, const RECT& rect);
    void Notify(int notification) const;

    std::vector<Item> m_items;
    bool m_isArranged = false;
    bool m_dropsDown = false; // from a combo box: follows the mouse, and a release chooses
    DWORD m_scrollStyle = 0;  // the bars that may appear; the window's style tells which are there
    int m_itemHeight = 0;
    int m_current = -1; // the selected item of a single selection
    int m_caret = 0;
    int m_anchor = -1;
    int m_pressed = -1; // the item at which the mouse was pressed, until its release
    int m_top = 0;
    int m_left = 0;   // pixels scrolled sideways
    int m_extent = 0; // width of the content, for scrolling sideways
};
