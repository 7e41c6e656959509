// The table of a panel: rows of controls below the names of the columns. Every cell is an item of its row.
//
// Rows can form groups. A group with values of its own shows them in a row above the others: its header.
#pragma once

#include "Pravik/Wnd.h"

// What the table tells the dialog, as a JEVxTableNotification. Beside these: LVN_ITEMACTIVATE when the user goes on in
// another row, LVN_DELETEITEM after a row is gone, and NM_RCLICK when he asks for a row's menu.
constexpr UINT JEVXN_TABLE_BUTTON = 2040;       // a cell's button was clicked
constexpr UINT JEVXN_TABLE_GROUP_BUTTON = 2041; // that of a group's header
constexpr UINT JEVXN_TABLE_ACTIVE = 2042;       // the table has an active row now, or none any more
constexpr UINT JEVXN_TABLE_CELL = 2045;         // a cell was clicked
struct JEVxTableNotification
{
    NMHDR hdr;
    int row;           // with those that are headers
    int column;        // -1: none
    int action = 0;    // of the column, see JEVxTable::EAction
    bool isSet = true; // with JEVXN_TABLE_ACTIVE
    POINT point{};     // on the screen, with NM_RCLICK
};

class JEVxTableRow : public JEVxWnd, public JEVxWndContainer
{
    DECLARE_MESSAGE_MAP()

public:
    using JEVxWnd::JEVxWnd;
    ~JEVxTableRow() override { RemoveAllItems(); }

    JEVxWnd* GetCell(int column) const; // null when there is none

    uint64_t GetData() const { return m_data; } // of whoever fills the table
    void SetData(uint64_t data) { m_data = data; }
    const std::wstring& GetGroup() const { return m_group; } // empty for a row of none
    bool IsGroupHeader() const { return m_isGroupHeader; }

    JEVxDialog* GetTopDialog() override { return GetOwner()->GetTopDialog(); }
    CWnd* GetContainerWnd() override { return this; }
    void OnItemFocused(JEVxWnd& item) override;
    void OnItemPressed(JEVxWnd& item) override;
    void OnItemChanged(JEVxWnd& item, UINT code) override;

    void SetActive(bool active) override; // which the user sees

    void OnContextMenu(CWnd* window, CPoint screen);
    BOOL OnEraseBkgnd(CDC* dc);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    friend struct JEVxTable;

    void Activate(); // the user does it
    int ColumnOf(const JEVxWnd& item) const;

    uint64_t m_data = 0;
    std::wstring m_group;
    bool m_isGroupHeader = false;
};

struct JEVxTable
{
    // What the buttons of a column do with their row. The table only passes it on.
    enum EAction : int
    {
        Press = 0,
        Add = 2,
        Subtract = 3,
        Delete = 4, // also the whole group
    };
    struct Column
    {
        CString title;
        std::wstring itemClass; // of its cells
        int width;              // in pixels; 0: the rest
        int action = Press;
        bool isShown = true;
    };

    class JEVxTableWnd : public JEVxWnd, public JEVxWndContainer
    {
        DECLARE_MESSAGE_MAP()

    public:
        static constexpr int kRowHeight = 24;
        static constexpr int kNoRow = -1;

        using JEVxWnd::JEVxWnd;
        ~JEVxTableWnd() override { RemoveAllItems(); }

        void SetColumns(std::vector<Column> columns); // the rows go
        const std::vector<Column>& GetColumns() const { return m_columns; }
        void ShowColumn(int column, bool show); // the others take its place

        JEVxTableRow* InsertRow(int index, const std::vector<CString>& texts = {}); // null when that is no place
        void DeleteRow(int index);
        void DeleteAllRows();

        // --- Groups. One begins with its first row, below all others, and ends with its last one.
        JEVxTableRow* AddRow(const std::wstring& group, const std::vector<CString>& texts); // as the group's last one
        // The header, which has no buttons but those that delete. The group has to have rows.
        JEVxTableRow* SetGroupValues(const std::wstring& group, const std::vector<CString>& values);
        JEVxTableRow* GetGroupHeader(const std::wstring& group) const; // null without values
        void DeleteGroup(std::wstring group);
        int GetRowCount() const { return int(m_rows.size()); }
        JEVxTableRow* GetRow(int index) const; // null when there is none
        int IndexOfRow(const JEVxWnd* row) const;
        JEVxWnd* GetControl(int row, int column) const; // of a cell; null when there is none

        int GetWantedHeight() const; // with all rows

        int GetActiveRow() const { return m_activeRow; } // kNoRow: none
        void ActivateRow(int index);

        JEVxDialog* GetTopDialog() override { return GetOwner()->GetTopDialog(); }
        CWnd* GetContainerWnd() override { return this; }

        void PreSubclassWindow() override { ModifyStyleEx(0, WS_EX_CONTROLPARENT); } // Tab leads to its cells
        void OnSize(UINT type, int width, int height);
        LRESULT OnNcHitTest(CPoint screen);
        void OnVScroll(UINT code, UINT position, CWnd* bar);
        BOOL OnMouseWheel(UINT keys, short delta, CPoint screen);

    private:
        friend class ::JEVxTableRow;

        void NotifyRow(const JEVxTableRow& row, int column, UINT code, POINT point = {});
        JEVxTableRow* MakeRow(int index, const std::vector<CString>& texts, const std::wstring& group, bool isHeader);
        int FindEndOfGroup(const std::wstring& group) const; // kNoRow: there is no such group
        void Arrange();                                      // what is in the rows too
        void ScrollTo(int firstRow);
        void Show(int row);         // scrolls
        int CountTitleRows() const; // none when no column has a title
        int CountShownRows() const;
        CRect GetCellRect(int column, bool isBelowHeader = false) const;

        std::vector<Column> m_columns;
        std::vector<JEVxTableRow*> m_rows; // its items, from the top
        std::vector<std::unique_ptr<CWnd>> m_titles;
        int m_activeRow = kNoRow;
        int m_firstRow = 0; // that can be seen
        int m_nextId = 1;
    };
};
