// The window of a tree list: draws it, scrolls, and takes mouse and keys.
#pragma once

#include "MFC/Edit.h"
#include "VeqNative/XtraTreeList.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/HeaderControl.h"
#include "Windows/Controls/RowsControl.h"

#include <map>

constexpr wchar_t kTreeListClass[] = L"VEQxXtraTreeList";

class VEQxFindEdit : public CEdit
{
    DECLARE_MESSAGE_MAP()

public:
    UINT OnGetDlgCode();
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
};

class VEQxTreeListWindow : public RowsControl
{
public:
    using RowsControl::RowsControl;
    ~VEQxTreeListWindow() override;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

    void Show(VEQxXtraTreeList* list); // null: it is gone
    VEQxXtraTreeList* GetList() const { return m_list; }
    void Arrange() override;
    void RedrawAll() const { Redraw(); }

    int Top() const { return m_top; }
    int Left() const { return m_left; }
    void ScrollTo(int top, int left) override;
    void ScrollToCell(VEQxCellPosition cell);
    RECT CellRect(int node, int column) const; // may lie outside the window
    RECT HeaderRect(int column) const;         // the same
    RECT RowsRect() const;
    bool IsFixed(int column) const { return m_list->GetColumn(column).isFixed; }
    int FixedRight() const;                         // where the columns begin that scroll
    RECT BesideFixed(int column, RECT place) const; // without what lies under the fixed columns
    VEQxCellPosition CellAt(POINT client) const;
    void SetFindFocus() { m_find.SetFocus(); }
    bool MayPressBeside(const VEQxCellPosition& cell) const { return m_list->Tell(VEQ_CLICK, &cell) == 0; }
    bool HasFindFocus() const { return GetFocus() == m_find.m_hWnd; }

private:
    int RowsPerPage() const override;
    int SideStep() const override { return 20; }
    bool OnKey(int key) override;
    void OnCharacter(wchar_t character) override;
    void OnEditTimer() override {}

    // Places
    struct Places
    {
        int top = 0, left = 0;
        std::vector<int> rows{};

        bool operator==(const Places&) const = default;
    };
    int Scaled(int x) const { return int(x * m_list->m_scaleX + 0.5); }
    int HeaderTop() const; // below the find box
    int RowsTop() const;
    RECT ExpandRect(int node) const; // the button of a node that has others below it; empty for the rest

    // Input
    void OnMouseDown(POINT client, UINT keys);
    void OnDoubleClick(POINT client, UINT keys);
    void OnMouseUp(POINT client);
    void OnRightClick(POINT client, UINT keys);
    void OnHeaderRightClick(POINT point); // on the screen
    void OnContextKey();
    void Reach(VEQxCellPosition cell, bool extends, bool toggles); // by the user
    void MoveBy(int rows);
    LRESULT OnHeaderNotify(NMHEADERW& header);
    int FittingWidth(int column) const;

    // Drawing
    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    bool IsHeading(int node) const;
    void DrawRow(HDC dc, int node) const;
    void DrawCell(HDC dc, int node, int column, const RECT& rect) const;
    void DrawCentered(HDC dc, const Image& image, const RECT& rect) const;
    void DrawHeaderImage(const DRAWITEMSTRUCT& draw) const;
    void DrawTriangle(HDC dc, const RECT& rect, bool pointsDown) const;
    HFONT FontOf(const VEQxFont& font) const;
    const Image* ImageOf(int id) const;
    void UpdateHeader();
    void PlaceHeader();

    VEQxXtraTreeList* m_list = nullptr;
    HeaderControl* m_header = nullptr;
    HWND m_headerWindow = nullptr;
    HeaderControl* m_fixedHeader = nullptr; // covers the other one where columns don't scroll with it
    HWND m_fixedHeaderWindow = nullptr;
    std::vector<int> m_columns; // the visible ones, which are the header's items
    VEQxFindEdit m_find;
    Places m_told;              // that the parent knows
    VEQxCellPosition m_pressed; // where the button went down without a modifier
    int m_anchor = VEQxTreeListNodes::kNone;
    mutable std::map<VEQxFont, HFONT> m_fonts;
};
