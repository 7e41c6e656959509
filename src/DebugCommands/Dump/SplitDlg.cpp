#include "DebugCommands/Dump/SplitDlg.h"

#include "Windows/Icon.h"

BEGIN_MESSAGE_MAP(QVxSplitDlg, QVxResizableDlg)
ON_WM_SIZE()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_CAPTURECHANGED()
END_MESSAGE_MAP()

void QVxSplitDlg::InitSplitter(int leftPane, int rightPane, std::vector<Beside> beside)
{
    m_leftPane = leftPane;
    m_rightPane = rightPane;
    m_beside = std::move(beside);
    m_gap = GetPlace(rightPane).left - GetPlace(leftPane).right;
    FindSplitter();
}

CRect QVxSplitDlg::GetPlace(int id) const
{
    CRect place;
    if (const CWnd* control = GetDlgItem(id)) {
        control->GetWindowRect(&place);
        ScreenToClient(&place);
    }
    return place;
}

void QVxSplitDlg::SetPlace(int id, const CRect& place)
{
    if (CWnd* control = GetDlgItem(id))
        control->SetWindowPos(nullptr, place.left, place.top, place.Width(), place.Height(),
                              SWP_NOZORDER | SWP_NOACTIVATE);
    ResetCtrlSize(id);
}

void QVxSplitDlg::FindSplitter()
{
    const CRect left = GetPlace(m_leftPane), right = GetPlace(m_rightPane);
    m_splitter = CRect(right.left - m_gap, left.top, right.left, left.bottom);
}

bool QVxSplitDlg::MoveSplitter(int dx)
{
    CRect client, left = GetPlace(m_leftPane), right = GetPlace(m_rightPane);
    GetClientRect(&client);
    left.right = m_splitter.left + dx;
    right.left += dx;
    const int least = client.Width() / 5;
    if (dx == 0 || left.Width() < least || right.Width() < least)
        return false;
    SetPlace(m_leftPane, left);
    SetPlace(m_rightPane, right);
    for (const Beside& control : m_beside) {
        CRect place = GetPlace(control.id);
        place.left += dx;
        if (!control.isNarrowed)
            place.right += dx;
        SetPlace(control.id, place);
    }
    FindSplitter();
    return true;
}

void QVxSplitDlg::OnSize(UINT type, int width, int height)
{
    QVxResizableDlg::OnSize(type, width, height);
    if (!m_leftPane)
        return;
    FindSplitter();
    // The right pane keeps its width. After the user has made it wide, a smaller dialog would leave nothing to the
    // other.
    MoveSplitter(std::max(0, int(GetPlace(m_leftPane).left) + width / 5 - int(m_splitter.left)));
}

// --- The mouse -------------------------------------------------------------------------------------------------------

void QVxSplitDlg::DragTo(int x)
{
    if (MoveSplitter(x - m_dragStart))
        m_dragStart = x;
}

void QVxSplitDlg::OnMouseMove(UINT keys, CPoint point)
{
    if (m_dragStart >= 0 || m_splitter.PtInRect(point))
        SetCursor(LoadCursorW(nullptr, IDC_SIZEWE));
    if (m_dragStart >= 0)
        DragTo(point.x);
    QVxResizableDlg::OnMouseMove(keys, point);
}

void QVxSplitDlg::OnLButtonDown(UINT keys, CPoint point)
{
    if (m_splitter.PtInRect(point)) {
        SetCapture();
        m_dragStart = point.x;
        SetCursor(LoadCursorW(nullptr, IDC_SIZEWE));
    }
    QVxResizableDlg::OnLButtonDown(keys, point);
}

void QVxSplitDlg::OnLButtonUp(UINT keys, CPoint point)
{
    if (m_dragStart >= 0) {
        DragTo(point.x);
        ReleaseCapture();
    }
    QVxResizableDlg::OnLButtonUp(keys, point);
}

void QVxSplitDlg::OnCaptureChanged(CWnd* next)
{
    m_dragStart = -1;
    QVxResizableDlg::OnCaptureChanged(next);
}
