// The list of the thicknesses for which an unfold rule has bend tables. Its last row asks for a further one.
#pragma once

#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "Layers/Commands/StylesListCtrl.h"
#include "SheetMetal/ThicknessListOwner.h"

class QVxRealListCtrl : public QVxStylesListCtrl
{
    DECLARE_DYNAMIC(QVxRealListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    // Without a document it stays empty. Whoever has something that goes with each row must not let them be sorted.
    QVxRealListCtrl(uint32_t columnTitleId, ZOxSceneDoc* document, bool isSortable);

    void UpdateList(std::vector<std::wstring> values); // the same one stays active
    std::vector<std::wstring> GetData() const;
    void MakeFromSelected() { OnMakeNewItem(); } // a further value, with which the user goes on
    bool ApplyEdits();                           // false: what is being typed can't be taken
    void CancelEdits() { EndEditCell(FALSE); }

protected:
    void Initialize() override;
    int DrawRow(CDC* dc, int row) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;
    bool IsSelecting() const override { return false; }
    void NotifyParentDialog(int formerRow) override;
    void SetIsDirty(bool isDirty) override;

private:
    bool OnSize_ShouldScaleColumnToTitle() const override { return false; }

    QVxThicknessListOwner* GetOwner() const { return dynamic_cast<QVxThicknessListOwner*>(GetParent()); }
    bool IsValue(int row) const { return row >= 0 && row < GetItemCount() - 1; }
    void OnMakeNewItem();
    void OnDeleteRow(int row);

    void OnLButtonDown(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnDeleteActiveRow() { OnDeleteRow(GetActiveRow()); }
    void OnTyping();
    void OnColumnClick(NMHDR* header, LRESULT* result);
    void OnItemChanged(NMHDR* header, LRESULT* result);
    void OnGetCellEditor(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditor(NMHDR* header, LRESULT* result);
    LRESULT OnValueTaken(WPARAM id, LPARAM data);

    class Editor : public QVxRealEditCtrlEx // where the unit of the bend table may stand behind a value
    {
    public:
        using QVxRealEditCtrlEx::QVxRealEditCtrlEx;

        CString GetValueText() const override;
    };

    ZOxSceneDoc* const m_document;
    const uint32_t m_columnTitleId;
    const bool m_isSortable;
    const CString m_newItemText;
    Editor m_editor;
    bool m_isRefused = false;  // what was typed into the last editor
    bool m_isChanging = false; // rows come and go: none is chosen by the user
};
