// The list view: rows with columns under a header, or large pictures side by side with their names below. The other
// views show the first column alone.
#pragma once

#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/HeaderControl.h"
#include "Windows/Controls/RowsControl.h"

#include <optional>

class ListViewControl : public RowsControl
{
public:
    using RowsControl::RowsControl;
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

    std::optional<LRESULT> OnColumnMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnItemMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnPlaceMessage(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> OnLookMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnHeaderNotify(NMHEADERW& header);

    bool IsReport() const { return (Style() & LVS_TYPEMASK) == LVS_REPORT; }
    bool ShowsIcons() const { return (Style() & LVS_TYPEMASK) == LVS_ICON; }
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
    int RowsPerPage() const override;
    RECT RowRect(int index) const;
    SIZE IconSize() const; // of the pictures that the view shows
    void ShowItem(int index) { ShowRow(index / m_itemsPerLine); }
    RECT CellRect(int row, int column) const;
    RECT PartRect(int row, int column, int part);
    RECT CheckRect(int row) const;
    LVHITTESTINFO HitTest(POINT client);
    void ScrollTo(int top, int left) override;
    int SideStep() const override { return LineHeight(); }
    void ChangeRows();
    void Arrange() override; // the header too
    void RedrawRow(int index) const { Redraw(RowRect(index)); }

    // Input
    void OnMouseDown(UINT message, POINT client, UINT keys);
    void OnMouseMove(POINT client);
    void OnMouseUp(POINT client);
    bool OnKey(int key) override;
    void OnCharacter(wchar_t character) override;
    void OnEditTimer() override;
    HWND EditLabel(int index);
    void OnLabelEdited(int index, const std::optional<std::wstring>& text);

    // Drawing
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    LRESULT AskCustomDraw(NMLVCUSTOMDRAW& draw, DWORD stage);
    void DrawRow(HDC dc, int index, bool asksForColors);
    void DrawCell(HDC dc, int row, int column, COLORREF color);

    HeaderControl* m_header = nullptr;
    std::vector<int> m_subItems; // of each column
    std::vector<Row> m_rows;
    HIMAGELIST m_images[3] = {}; // by LVSIL_...
    DWORD m_exStyle = 0;
    COLORREF m_textBackground = CLR_NONE;
    int m_ownerRowHeight = 0;
    DWORD m_type = 0;       // LVS_...: which of the views
    int m_itemsPerLine = 1; // more only where icons stand side by side
    int m_focused = -1;
    int m_anchor = -1;
    int m_pressed = -1;       // the row under the pressed button, for dragging
    int m_editOnRelease = -1; // a click on the label of the focused row edits it
};
