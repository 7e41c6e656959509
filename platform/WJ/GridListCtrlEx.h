// A list whose columns say how the user edits their cells, with pictures beside the texts. As icons it shows the same
// rows by picture and name.
#pragma once

#include "MFC/ComboBox.h"
#include "ZOUI/Controls/ListCtrl.h"

#include <vector>

class CGridListCtrlEx : public ZOxListCtrl
{
    DECLARE_DYNAMIC(CGridListCtrlEx)
    DECLARE_MESSAGE_MAP()

public:
    enum EEditor
    {
        NoEditor,
        TextEditor,
        ComboEditor, // a choice, or any other text
        ListEditor,  // only a choice
    };

    // --- Columns. The first one is hidden: its texts are the names of the icons.
    void InsertHiddenLabelColumn();
    int InsertColumnTrait(const CString& title, int width, EEditor editor, std::vector<std::wstring> choices = {});
    int GetNameColumn() const { return 1; } // whose text the icons have, too
    void SetCellMargin(double margin);      // how high a row is for what it shows
    BOOL SetCellImage(int row, int column, int image);

    // --- Views
    bool IsIconView() const { return (GetStyle() & LVS_TYPEMASK) == LVS_ICON; }
    void SetView(DWORD type); // LVS_ICON or LVS_REPORT

    // --- Editing
    bool EditCell(int row, int column) { return BeginEditCell(row, column); }

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnContextMenu(CWnd* window, CPoint point);
    void OnTimer(uintptr_t id);

protected:
    // Whether a click on a cell of the chosen row edits it. That waits until it can't be a double click.
    virtual BOOL OnClickEditStart(int row, int column, CPoint point, bool isDoubleClick);
    // The editor over the cell, or null: it can't be edited. The point tells where a click has asked for it.
    virtual CWnd* OnEditBegin(int row, int column, CPoint point);
    virtual CWnd* OnEditBegin(int row, int column);
    // The user wants the text, which may still be replaced by another one. False: the cell stays as it was.
    virtual BOOL OnEditComplete(int row, int column, CWnd* editor, NMLVDISPINFO* info);
    virtual void OnEditEnded() {} // whatever came of it; rows may be replaced again

    virtual void OnContextMenuCell(CWnd* /*window*/, CPoint /*screen*/, int /*row*/, int /*column*/) {}
    virtual void OnContextMenuHeader(CWnd* /*window*/, CPoint /*screen*/, int /*column*/) {}

    Cell CellFromPoint(CPoint point) const; // row −1: none
    CRect GetEditRect(int row, int column) const;

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    void ShowEditor(ZOxListCellEditor* editor, const RECT& rect) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;
    int _GetItemHeight() override;
    bool CanEditMultipleRows(int) const override { return false; }

private:
    struct Trait
    {
        EEditor editor = NoEditor;
        std::vector<std::wstring> choices;
    };

    void OnGetCellEditor(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditor(NMHDR* header, LRESULT* result);
    void OnBeginLabelEdit(NMHDR* header, LRESULT* result);
    void Remeasure();
    int GetPictureWidth(int row, int column) const; // with its margins; 0: the cell has none

    std::vector<Trait> m_traits; // by column
    double m_cellMargin = 1;
    ZOxCellEditor m_edit;
    CComboBox m_combo;
    std::optional<CPoint> m_clickedAt; // while a click begins an edit
    Cell m_clicked;                    // waits for its editor
    bool m_isChoiceKept = true;        // of the list that drops down
};
