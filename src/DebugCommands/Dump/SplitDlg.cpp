/*
 * Lets the user drag the border between two panes side by side, between two above each other, or
 * both. One set of methods serves both directions, because a Splitter reaches the edges of a
 * rectangle through member pointers: left and right for columns, top and bottom for rows. Init
 * notes the gap between the panes, and Find works out from it where the border lies, again after
 * each move and resize. The mouse handlers lead through DragTo to Move, which places the controls.
 * A splitter whose first pane is 0 is not in use and is skipped.
 */
#include "DebugCommands/Dump/SplitDlg.h"

#include "Windows/Drawing/Icon.h"

BEGIN_MESSAGE_MAP(QVxSplitDlg, QVxResizableDlg)
ON_WM_SIZE()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_CAPTURECHANGED()
END_MESSAGE_MAP()

void QVxSplitDlg::InitSplitter(int leftPane, int rightPane, std::vector<Beside> beside)
{
    m_columns.beside = std::move(beside);
    Init(m_columns, leftPane, rightPane);
}

void QVxSplitDlg::InitRowSplitter(int upperPane, int lowerPane)
{
    Init(m_rows, upperPane, lowerPane);
}

void QVxSplitDlg::Init(Splitter& splitter, int before, int after)
{
    splitter.before = before;
    splitter.after = after;
    // If the left pane ends at 200 and the right one starts at 206, the gap is 6. It stays fixed
    // from here on.
    splitter.gap = GetPlace(after).*splitter.start - GetPlace(before).*splitter.end;
    Find(splitter);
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

void QVxSplitDlg::Find(Splitter& splitter) const
{
    const CRect before = GetPlace(splitter.before), after = GetPlace(splitter.after);
    // The union gives the extent along the border; the next two lines then narrow it to the gap.
    // With a pane starting at 206 and a gap of 6 it reaches from 200 to 206.
    splitter.place.UnionRect(before, after);
    splitter.place.*splitter.end = after.*splitter.start;
    splitter.place.*splitter.start = after.*splitter.start - splitter.gap;
}

bool QVxSplitDlg::Move(Splitter& splitter, int distance)
{
    CRect client, before = GetPlace(splitter.before), after = GetPlace(splitter.after);
    GetClientRect(&client);
    // Measured from the border and not from the old end of the pane, so the gap is kept. With a
    // border from 200 to 206 and a distance of 30, one pane ends at 230 and the other starts at
    // 236.
    before.*splitter.end = splitter.place.*splitter.start + distance;
    after.*splitter.start += distance;
    const auto getSize = [&](const CRect& rect) { return rect.*splitter.end - rect.*splitter.start; };
    const LONG least = getSize(client) / 5;
    // Checked before any control is touched, so a refused move changes nothing.
    if (distance == 0 || getSize(before) < least || getSize(after) < least)
        return false;
    SetPlace(splitter.before, before);
    SetPlace(splitter.after, after);
    for (const Beside& control : splitter.beside) {
        CRect place = GetPlace(control.id);
        place.*splitter.start += distance;
        if (!control.isNarrowed)
            place.*splitter.end += distance;
        SetPlace(control.id, place);
    }
    OnSplitterMoved();
    // One control can be a pane of both splitters, so both borders are found again. This comes
    // after OnSplitterMoved, which may place controls too.
    for (Splitter* each : {&m_columns, &m_rows})
        if (each->before)
            Find(*each);
    return true;
}

void QVxSplitDlg::OnSize(UINT type, int width, int height)
{
    QVxResizableDlg::OnSize(type, width, height);
    // WM_SIZE can arrive while the window is being created, before the splitters are set up.
    for (Splitter* splitter : {&m_columns, &m_rows})
        if (splitter->before) {
            Find(*splitter);
            KeepRoom(*splitter);
        }
}

// A pane that the user has made large keeps its size, or most of it. So a smaller dialog might leave nothing to the
// other.
void QVxSplitDlg::KeepRoom(Splitter& splitter)
{
    CRect client;
    GetClientRect(&client);
    const int least = (client.*splitter.end - client.*splitter.start) / 5;
    const CRect before = GetPlace(splitter.before), after = GetPlace(splitter.after);
    const int room = splitter.place.*splitter.start - before.*splitter.start;
    const int roomBehind = after.*splitter.end - after.*splitter.start;
    // In a dialog 400 wide at least 80 must be left. If the first pane has only 50, the border
    // moves by 30; a lower pane with 50 moves it up by 30 instead. The right pane of the columns
    // is not checked here.
    if (room < least)
        Move(splitter, least - room);
    else if (&splitter == &m_rows && roomBehind < least)
        Move(splitter, roomBehind - least);
}

// --- The mouse -------------------------------------------------------------------------------------------------------

QVxSplitDlg::Splitter* QVxSplitDlg::FindAt(CPoint point)
{
    for (Splitter* splitter : {&m_columns, &m_rows})
        if (splitter->before && splitter->place.PtInRect(point))
            return splitter;
    return nullptr;
}

void QVxSplitDlg::DragTo(CPoint point)
{
    // The start follows the pointer only after a successful move. While a pane is at its limit the
    // distance adds up, so the border does not move back until the pointer has come back to it.
    if (Move(*m_dragged, m_dragged == &m_columns ? point.x - m_dragStart.x : point.y - m_dragStart.y))
        m_dragStart = point;
}

void QVxSplitDlg::OnMouseMove(UINT keys, CPoint point)
{
    // During a drag the pointer may be outside the border, so the dragged splitter takes
    // precedence over the one under the pointer.
    if (const Splitter* splitter = m_dragged ? m_dragged : FindAt(point))
        SetCursor(LoadCursorW(nullptr, splitter->cursor));
    if (m_dragged)
        DragTo(point);
    QVxResizableDlg::OnMouseMove(keys, point);
}

void QVxSplitDlg::OnLButtonDown(UINT keys, CPoint point)
{
    if (Splitter* splitter = FindAt(point)) {
        // With the capture, moves and the release of the button arrive even when the pointer is
        // outside the dialog.
        SetCapture();
        m_dragged = splitter;
        m_dragStart = point;
        SetCursor(LoadCursorW(nullptr, splitter->cursor));
    }
    QVxResizableDlg::OnLButtonDown(keys, point);
}

void QVxSplitDlg::OnLButtonUp(UINT keys, CPoint point)
{
    if (m_dragged) {
        DragTo(point);
        // This makes Windows send WM_CAPTURECHANGED, and OnCaptureChanged then ends the drag. The
        // same path serves when another window takes the capture.
        ReleaseCapture();
    }
    QVxResizableDlg::OnLButtonUp(keys, point);
}

void QVxSplitDlg::OnCaptureChanged(CWnd* next)
{
    m_dragged = nullptr;
    QVxResizableDlg::OnCaptureChanged(next);
}
