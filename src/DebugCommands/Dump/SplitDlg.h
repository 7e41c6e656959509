// The base of dialogs with two panes beside each other, between which the user moves the border.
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

    // In OnInitDialog, before RegisterControlMap, which may bring back a border that the user has moved.
    void InitSplitter(int leftPane, int rightPane, std::vector<Beside> beside = {});
    bool MoveSplitter(int dx); // false: nothing to do, or a pane would get less than a fifth of the dialog
    int GetLeftPaneWidth() const { return GetPlace(m_leftPane).Width(); }

private:
    CRect GetPlace(int id) const;
    void SetPlace(int id, const CRect& place);
    void FindSplitter();
    void DragTo(int x);

    int m_leftPane = 0, m_rightPane = 0;
    std::vector<Beside> m_beside;
    CRect m_splitter;
    int m_gap = 0;        // between the panes
    int m_dragStart = -1; // while the user drags the border: where the pointer was last
};
