// The list view: rows with columns under a header. The other views show the first column alone.
#pragma once

#include "Windows/ControlDrawing.h"
#include "Windows/HeaderControl.h"
#include "Windows/IncrementalSearch.h"
#include "Windows/LabelEditor.h"

#include <optional>

class ListViewControl : public Control
{
public:
    explicit ListViewControl(HWND window);
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct Cell
    {
        std::wstring text;
        int image = I_IMAGENONE;
        bool asksForText = false;
    };
    struct Row
    {
        std::vector<Cell> cells;
        LPARAM data = 0;
        UINT state = 0;
        int indent = 0;
    };

    static constexpr int kMargin = 6; // between a column's edge and its text
    static constexpr uintptr_t kEditTimer = 43;

    std::optional<LRESULT> OnColumnMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnItemMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnPlaceMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnLookMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnHeaderNotify(NMHEADERW& header);

    bool Has(DWORD style) const { return (Style() & style) != 0; }
    bool IsReport() const { return (Style() & LVS_TYPEMASK) == LVS_REPORT; }
    int Count() const { return static_cast<int>(m_rows.size()); }
    bool IsRow(int index) const { return index >= 0 && index < Count(); }
    int ColumnCount() const { return static_cast<int>(m_header->Items().size()); }
    bool IsColumn(int index) const { return index >= 0 && index < ColumnCount(); }

    // Items
    int Insert(const LVITEMW& item);
    void Write(const LVITEMW& from, Row& row);
    bool Read(LVITEMW& into);
    BOOL Delete(int index);
    void Clear();
    void SetCount(int count);
    void Sort(PFNLVCOMPARE compare, LPARAM argument, bool byIndex);
    int Find(int startAfter, const LVFINDINFOW& find);
    std::wstring Text(int row, int column);
    int ImageOf(int row, int column);
    LRESULT Notify(int code, int row, int column = 0, POINT point = {});

    // State
    bool SetState(int index, UINT state, UINT mask); // false: the parent refused
    void SelectOnly(int first, int last);
    int Next(int after, UINT flags) const;
    int SelectedCount() const;
    void ToggleCheck(int index);
    void Choose(int index, bool isShiftHeld, bool isControlHeld); // by the user

    // Columns and places
    void InsertColumn(int index, const LVCOLUMNW& column);
    void WriteColumn(const LVCOLUMNW& from, int index);
    void ReadColumn(int index, LVCOLUMNW& into) const;
    int FittingWidth(int column, bool withTitle);
    void MeasureRows(); // asks the owner that draws them
    int HeaderHeight() const;
    int RowsPerPage() const;
    RECT RowRect(int index) const;
    RECT CellRect(int row, int column) const;
    RECT PartRect(int row, int column, int part);
    RECT CheckRect(int row) const;
    LVHITTESTINFO HitTest(POINT client);
    void ScrollTo(int top, int left);
    void EnsureVisible(int index);
    void ChangeRows();
    void Arrange(); // heights, scroll bars, header; after a change of the rows only before they are painted
    void RedrawRow(int index) const { Redraw(RowRect(index)); }

    // Input
    void OnMouseDown(UINT message, POINT client, UINT keys);
    void OnMouseMove(POINT client);
    void OnMouseUp(POINT client);
    bool OnKey(int key);
    void OnCharacter(wchar_t character);
    HWND EditLabel(int index);
    void OnLabelEdited(int index, const std::optional<std::wstring>& text);

    // Drawing
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override { Arrange(); }
    LRESULT AskCustomDraw(NMLVCUSTOMDRAW& draw, DWORD stage);
    void DrawRow(HDC dc, int index, bool asksForColors);
    void DrawCell(HDC dc, int row, int column, COLORREF color);

    HeaderControl* m_header = nullptr;
    std::vector<int> m_subItems; // of each column
    std::vector<Row> m_rows;
    bool m_isArranged = false;
    HIMAGELIST m_images[3] = {}; // by LVSIL_...
    DWORD m_exStyle = 0;
    COLORREF m_background = CLR_DEFAULT;
    COLORREF m_textColor = CLR_DEFAULT;
    COLORREF m_textBackground = CLR_NONE;
    int m_rowHeight = 0;
    int m_ownerRowHeight = 0;
    int m_top = 0;
    int m_left = 0;
    int m_focused = -1;
    int m_anchor = -1;
    POINT m_pressedAt;
    int m_pressed = -1;       // the row under the pressed button, for dragging
    int m_editOnRelease = -1; // a click on the label of the focused row edits it
    LabelEditor m_editor;
    IncrementalSearch m_search;
};
