// What the list view and the tree have in common: rows that scroll, keys that go through them, labels that the user
// edits in place.
#pragma once

#include "Windows/Controls/Control.h"
#include "Windows/Controls/IncrementalSearch.h"
#include "Windows/Controls/LabelEditor.h"

class RowsControl : public Control
{
public:
    explicit RowsControl(HWND window);

protected:
    static constexpr uintptr_t kEditTimer = 43; // runs between a click on a label and its edit

    // Scrolling, focus and keys; HandleCommon for the rest.
    LRESULT HandleRows(UINT message, WPARAM wParam, LPARAM lParam);

    virtual void Arrange() = 0; // heights and scroll bars; after a change of the rows only before they are painted
    virtual int RowsPerPage() const = 0;
    virtual void ScrollTo(int top, int left) = 0;
    virtual int SideStep() const = 0; // of the arrows of the horizontal scroll bar
    virtual bool OnKey(int key) = 0;  // false: the default handles it
    virtual void OnCharacter(wchar_t character) = 0;
    virtual void OnEditTimer() = 0;

    bool Has(DWORD style) const { return (Style() & style) != 0; }
    void ShowRow(int row);                                      // scrolls no further than it must
    void SetScrollBars(int rowCount, int width, bool areShown); // and keeps the position within their limits
    bool IsDrag(POINT client) const; // whether the mouse has left the place where it was pressed
    static void FillColor(HDC dc, const RECT& rect, COLORREF color);

    bool m_isArranged = false;
    int m_rowHeight = 0;
    int m_top = 0; // the first row that is seen
    int m_left = 0;
    COLORREF m_background = CLR_DEFAULT;
    COLORREF m_textColor = CLR_DEFAULT;
    POINT m_pressedAt;
    LabelEditor m_editor;
    IncrementalSearch m_search;

private:
    void OnFontChanged() override { Arrange(); }
};
