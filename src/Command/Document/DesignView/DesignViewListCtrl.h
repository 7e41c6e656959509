// The list of design views: one row for each, and a last one that stands for a new one.
#pragma once

#include "WJ/GridListCtrlEx.h"

class QVxDesignViewWindowMgr;

class QVxDesignViewListCtrl : public CGridListCtrlEx
{
    DECLARE_DYNAMIC(QVxDesignViewListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn
    {
        Name = 1,
        Scale,
        Orientation,
    };

    explicit QVxDesignViewListCtrl(QVxDesignViewWindowMgr* manager) : m_manager(manager) {}

    QVxDesignViewWindowMgr* GetDesignViewWindowMgr() const { return m_manager; }
    int GetActiveViewRow() const { return m_activeRow; } // of the active design view; −1: there is none
    void SetActiveViewRow(int row);
    bool IsValidRow(int row) const { return row >= 0 && row < GetItemCount() - 1; }

    BOOL PreTranslateMessage(MSG* message) override;
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnWindowPosChanging(WINDOWPOS* position);
    void OnPaint();

protected:
    BOOL OnClickEditStart(int row, int column, CPoint point, bool isDoubleClick) override;
    CWnd* OnEditBegin(int row, int column, CPoint point) override;
    CWnd* OnEditBegin(int row, int column) override;
    BOOL OnEditComplete(int row, int column, CWnd* editor, NMLVDISPINFO* info) override;
    void OnEditEnded() override;
    void OnContextMenuCell(CWnd* window, CPoint screen, int row, int column) override;
    void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state) override;

private:
    bool CanEdit(int row, int column) const;
    void Open(int row); // activates the design view, or makes a new one
    void OnActivateAnnoView(int row);
    void OnNewAnnoView();
    void OnCustomDraw(NMHDR* header, LRESULT* result);
    CFont& GetActiveFont();

    QVxDesignViewWindowMgr* m_manager; // not owned
    int m_activeRow = -1;
    std::optional<bool> m_wasVertical; // as the pane was docked the last time
    std::wstring m_editedText;         // that the cell is to show
    CFont m_activeFont;
};
