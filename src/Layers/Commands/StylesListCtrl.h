// The base of the editable lists on the pages of the styles editor.
#pragma once

#include "JAx/Message.h"
#include "Pravik/HeaderCtrl.h"
#include "ZOUI/Controls/ListCtrl.h"

class QVxStylesListCtrl : public ZOxListCtrl
{
    DECLARE_DYNAMIC(QVxStylesListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    // Esc takes back what is typed into a cell; while none is edited, it closes the styles editor.
    BOOL PreTranslateMessage(MSG* message) override;

protected:
    struct ColumnInfo
    {
        JAxStringResource title;
        int width;
    };

    // --- Columns. The list remembers their widths, and by which of them it is sorted, for the next time.
    void InsertRememberedColumns(const std::wstring& registryKey, std::initializer_list<ColumnInfo> columns,
                                 int unreadableSortColumn = 1);
    void CaptureColumnWidths(); // once, when all columns are there
    CRect GetRowRect(int row) const;

    int GetSortColumn() const { return m_sortColumn; }
    bool IsSortedAscending() const { return m_sortAscending; }
    void ChangeSorting(int clickedColumn); // a further click on a column turns the order round
    void ShowSorting() { m_header.SetSortedColumn(m_sortColumn, m_sortAscending); }

    // --- Editing
    bool DelegateEditorKillFocus() override { return m_blockKillEditor; }

    virtual void NotifyParentDialog(int /*formerRow*/) {} // a key may have made another row the active one
    virtual void SetIsDirty(bool isDirty);
    void TellNothingIsSelected(); // in the tree of the styles editor

    // --- For other modules
    // While it is set, the edit goes on although the focus leaves the list. Answers what was set before.
    bool BlockKillEditor(bool block) { return std::exchange(m_blockKillEditor, block); }

private:
    virtual bool OnSize_ShouldScaleColumnToTitle() const { return true; } // columns share the list's width

    void OnSize(UINT type, int width, int height);
    void OnDestroy();
    void MakeTitlesReadable();
    std::wstring GetColumnTitle(int column) const;
    void TellEditor(UINT command, void* data);

    std::wstring m_registryKey; // empty: nothing is remembered
    std::vector<int> m_columnWidths;
    QojHeaderCtrl m_header;
    int m_sortColumn = 1;
    bool m_sortAscending = true;
    bool m_blockKillEditor = false;
};
