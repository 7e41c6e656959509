/*
 * Shows the candidates in a combo box on a small modal dialog at the cursor. Initialize has to
 * come before the dialog runs, since OnInitDialog fills the list from the candidates and may
 * preview the second. From then on the dialog holds the mouse capture, so its mouse handlers
 * decide whether to open the list, move the dialog or leave. Moving through the open list reaches
 * Preview by way of its painting, and a choice goes through OnOK to the notifier.
 */
#include "Control/SelectOther/AnotherDlg.h"

#include "Control/SelectOther/Resources.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "Scene/Selector/Resources.h"
#include "Windows/Input.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxAnotherDlg, CDialog)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEMOVE()
ON_WM_CTLCOLOR()
ON_CBN_SELENDOK(IDC_SELECT_OTHER_LIST, OnChosen)
ON_CBN_DROPDOWN(IDC_SELECT_OTHER_LIST, OnDropDown)
ON_CBN_CLOSEUP(IDC_SELECT_OTHER_LIST, OnCloseUp)
END_MESSAGE_MAP()

int QVxAnotherDlg::s_open = 0;

QVxAnotherDlg::QVxAnotherDlg(CWnd* parent) : CDialog(IDD_SELECT_OTHER, parent)
{
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->DisableHUD();
}

QVxAnotherDlg::~QVxAnotherDlg()
{
    // Subtracts 1 or 0: a dialog that never got through OnInitDialog wasn't counted.
    s_open -= m_isOpen;
    ZOxHeadsUpDisplay::GetHeadsUpDisplay()->ReEnableHUD();
}

void QVxAnotherDlg::Initialize(SmartPtr<ZOxSelectionSet> candidates, QVxSelectionChangeNotifier* notifier,
                               bool previewsSecond, bool rightClickAccepts)
{
    m_candidates.emplace(std::move(candidates));
    m_notifier = notifier;
    m_previewsSecond = previewsSecond;
    m_rightClickAccepts = rightClickAccepts;
}

void QVxAnotherDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SELECT_OTHER_LIST, m_list);
}

BOOL QVxAnotherDlg::OnInitDialog()
{
    constexpr int kFrame = 3;
    CDialog::OnInitDialog();
    CRect list;
    m_list.GetClientRect(&list);
    const int width = list.Width() + 2 * kFrame, height = list.Height() + 2 * kFrame;
    CPoint cursor;
    GetCursorPos(&cursor);
    m_list.SetWindowPos(nullptr, kFrame, kFrame, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Centred on the cursor and 5 pixels below it. The cursor then moves down 15, which puts it 10
    // pixels into the dialog; left outside, the next mouse move would make the dialog leave.
    SetWindowPos(nullptr, cursor.x - width / 2, cursor.y + 5, width, height, SWP_NOZORDER | SWP_NOACTIVATE);
    SetCursorPos(cursor.x, cursor.y + 15);
    // Windows owns the region once it is set, so it is deleted just when setting it fails.
    if (const HRGN outline = CreateRoundRectRgn(1, 1, width, height, 8, 6); !SetWindowRgn(outline, TRUE))
        DeleteObject(outline);

    ShowEntries();
    // m_current is assigned before the call, so painting caused by the new selection finds no
    // change and previews nothing.
    if (m_list.GetCount() > 0)
        m_list.SetCurSel(m_current = 0);
    if (m_previewsSecond && Preview(1))
        m_list.SetCurSel(m_current = 1);

    SetCursor(AfxGetApp()->LoadCursor(IDC_SELECT_CURSOR));
    SetCapture();
    m_isOpen = true;
    ++s_open;
    return TRUE;
}

void QVxAnotherDlg::ShowEntries()
{
    m_list.ResetContent();
    for (size_t entry = 0; m_candidates && entry < m_candidates->GetEntries().size(); ++entry)
        m_list.AddString(m_candidates->GetEntryText(entry));
}

// --- Choosing ------------------------------------------------------------------------------------------------------

bool QVxAnotherDlg::Preview(int entry)
{
    if (!m_candidates || entry < 0 || !m_candidates->Preview(size_t(entry)))
        return false;
    if (m_notifier)
        m_notifier->OnPreviewed();
    return true;
}

// The open list is painted anew as the user goes through it.
HBRUSH QVxAnotherDlg::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const int entry = m_list.m_hWnd ? m_list.GetCurSel() : -1;
    // MFC numbers control types from WM_CTLCOLORMSGBOX, so the difference is its type for list
    // boxes. m_current changes before the preview, lest painting during the preview starts
    // another.
    if (type == WM_CTLCOLORLISTBOX - WM_CTLCOLORMSGBOX && entry >= 0 && entry != m_current) {
        m_current = entry;
        Preview(entry);
    }
    return CDialog::OnCtlColor(dc, control, type);
}

void QVxAnotherDlg::OnChosen()
{
    ReleaseCapture();
    OnOK();
}

void QVxAnotherDlg::OnOK()
{
    // Without candidates a late repaint of the list previews nothing more. The shared set keeps
    // its order, so the notifier finds the choice first in it.
    m_candidates.reset();
    CDialog::OnOK();
    if (m_notifier)
        m_notifier->OnChosen();
}

void QVxAnotherDlg::Leave()
{
    ReleaseCapture();
    OnCancel();
}

void QVxAnotherDlg::OnDropDown()
{
    CClientDC dc(&m_list);
    CFont* font = m_list.GetFont();
    if (font)
        dc.SelectObject(font);
    int width = m_list.GetDroppedWidth();
    for (size_t entry = 0; m_candidates && entry < m_candidates->GetEntries().size(); ++entry)
        width = std::max(width, dc.GetTextExtent(m_candidates->GetEntryText(entry)).cx + 25);
    m_list.SetDroppedWidth(UINT(width));
}

// Closed by a choice the dialog is over already.
void QVxAnotherDlg::OnCloseUp()
{
    if (!ContinueModal())
        return;
    CPoint cursor;
    GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    // The open list had the mouse. Back over the closed field the dialog takes it again; elsewhere
    // the cursor has left already.
    if (IsOverList(cursor))
        SetCapture();
    else
        Leave();
}

// The keys of commands go on working, as with a list that isn't modal.
BOOL QVxAnotherDlg::PreTranslateMessage(MSG* message)
{
    const bool isKey = message->message >= WM_KEYFIRST && message->message <= WM_KEYLAST;
    // Has to live until the frame has tried the key in the return statement. A key that the frame
    // takes doesn't reach the dialog.
    const ZOxAllowCommandsIfWindowIsDisabled allowCommands;
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    return (isKey && frame && frame->TranslateKey(*message)) || CDialog::PreTranslateMessage(message);
}

// --- The mouse, which the dialog keeps ----------------------------------------------------------------------------

bool QVxAnotherDlg::IsOverList(CPoint point) const
{
    CRect list;
    m_list.GetWindowRect(&list);
    ScreenToClient(&list);
    return list.PtInRect(point);
}

void QVxAnotherDlg::OnLButtonDown(UINT, CPoint point)
{
    if (!IsOverList(point)) {
        m_grip = point;
        return;
    }
    ReleaseCapture();
    m_list.ShowDropDown();
}

void QVxAnotherDlg::OnLButtonUp(UINT, CPoint point)
{
    if (m_grip)
        Follow(point);
    m_grip.reset();
}

void QVxAnotherDlg::OnRButtonDown(UINT, CPoint point)
{
    if (m_rightClickAccepts && IsOverList(point))
        OnChosen();
    else
        Leave();
}

void QVxAnotherDlg::OnMouseMove(UINT, CPoint point)
{
    if (m_grip) {
        Follow(point);
        return;
    }
    CRect near;
    GetClientRect(&near);
    near.InflateRect(4, 4);
    if (!near.PtInRect(point))
        Leave();
}

// Needs m_grip. The points are relative to the dialog: held at (10, 2) with the mouse at (14, 2),
// it moves 4 to the right, after which the cursor is at (10, 2) again. So the grip stays valid
// without an update.
void QVxAnotherDlg::Follow(CPoint point)
{
    CRect place;
    GetWindowRect(&place);
    place.OffsetRect(point.x - m_grip->x, point.y - m_grip->y);
    SetWindowPos(nullptr, place.left, place.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}
