// The base of dialogs with panes, between which the user moves the borders.
#pragma once

#include "Control/Common/ResizableDlg.h"

class QVxSplitDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxResizableDlg::QVxResizableDlg;

    void OnSize(UINT type, int width, int height);
    void OnMouseMove(UINT keys, CPoint point);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnCaptureChanged(CWnd* next);

protected:
    // What else stands in the right pane.
    struct Beside
    {
        int id;
        bool isNarrowed; // it keeps its right edge, as the pane does; otherwise its width
    };

    // In OnInitDialog, before RegisterControlMap, which may bring back borders that the user has moved.
    void InitSplitter(int leftPane, int rightPane, std::vector<Beside> beside = {});
    void InitRowSplitter(int upperPane, int lowerPane); // between panes above each other
    // False: nothing to do, or a pane would get less than a fifth of the dialog.
    bool MoveSplitter(int dx) { return Move(m_columns, dx); }
    bool MoveRowSplitter(int dy) { return Move(m_rows, dy); }
    int GetLeftPaneWidth() const { return GetPlace(m_columns.before).Width(); }
    virtual void OnSplitterMoved() {} // places whatever else depends on the panes

    CRect GetPlace(int id) const;
    void SetPlace(int id, const CRect& place);

private:
    struct Splitter
    {
        LONG RECT::* start; // of what is behind it, and the end of what is before it
        LONG RECT::* end;
        UINT cursor;
        int before = 0, after = 0; // the panes
        std::vector<Beside> beside{};
        CRect place{};
        int gap = 0; // between the panes
    };

    void Init(Splitter& splitter, int before, int after);
    void Find(Splitter& splitter) const;
    bool Move(Splitter& splitter, int distance);
    void KeepRoom(Splitter& splitter);
    Splitter* FindAt(CPoint point);
    void DragTo(CPoint point);

    Splitter m_columns{&RECT::left, &RECT::right, IDC_SIZEWE};
    Splitter m_rows{&RECT::top, &RECT::bottom, IDC_SIZENS};
    Splitter* m_dragged = nullptr;
    CPoint m_dragStart; // where the pointer was last
};
