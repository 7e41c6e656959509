// The table of a panel: rows of controls below the names of the columns. Every cell is an item of its row.
#pragma once

#include "Pravik/Wnd.h"

// Something was clicked in a cell: its button, or the cell itself.
constexpr UINT JEVXN_TABLE_BUTTON = 2040;
constexpr UINT JEVXN_TABLE_CELL = 2045;
struct JEVxTableNotification
{
    NMHDR hdr;
    int row;
    int column;
};

class JEVxTableRow : public JEVxWnd, public JEVxWndContainer
{
public:
    using JEVxWnd::JEVxWnd;
    ~JEVxTableRow() override { RemoveAllItems(); }

    JEVxWnd* GetCell(int column) const; // null when there is none

    JEVxDialog* GetTopDialog() override { return GetOwner()->GetTopDialog(); }
    CWnd* GetContainerWnd() override { return this; }
    void OnItemFocused(JEVxWnd& item) override;
    void OnItemPressed(JEVxWnd& item) override;
    void OnItemChanged(JEVxWnd& item, UINT code) override;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    int ColumnOf(const JEVxWnd& item) const;
};

struct JEVxTable
{
    struct Column
    {
        CString title;
        std::wstring itemClass; // of its cells
        int width;              // in pixels; 0: the rest
    };

    class JEVxTableWnd : public JEVxWnd, public JEVxWndContainer
    {
    public:
        static constexpr int kRowHeight = 24;
        static constexpr int kNoRow = -1;

        using JEVxWnd::JEVxWnd;
        ~JEVxTableWnd() override { RemoveAllItems(); }

        void SetColumns(std::vector<Column> columns); // the rows go
        const std::vector<Column>& GetColumns() const { return m_columns; }

        JEVxTableRow* InsertRow(int index, const std::vector<CString>& texts = {}); // null when that is no place
        void DeleteRow(int index);
        int GetRowCount() const { return int(m_rows.size()); }
        JEVxTableRow* GetRow(int index) const; // null when there is none
        int IndexOfRow(const JEVxWnd* row) const;
        JEVxWnd* GetControl(int row, int column) const; // of a cell; null when there is none

        int GetActiveRow() const { return m_activeRow; } // kNoRow: none
        void ActivateRow(int index);

        JEVxDialog* GetTopDialog() override { return GetOwner()->GetTopDialog(); }
        CWnd* GetContainerWnd() override { return this; }

    private:
        friend class ::JEVxTableRow;

        void NotifyCell(const JEVxTableRow& row, int column, UINT code);
        void Arrange();
        CRect GetCellRect(int column) const;

        std::vector<Column> m_columns;
        std::vector<JEVxTableRow*> m_rows; // its items, from the top
        std::vector<std::unique_ptr<CWnd>> m_titles;
        int m_activeRow = kNoRow;
        int m_nextId = 1;
    };
};
