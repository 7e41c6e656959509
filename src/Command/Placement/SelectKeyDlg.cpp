/*
 * Shows the values of a key in a list under its cell and closes with OK as soon as one is chosen.
 * The caller sets the cell's rectangle before the dialog opens, since position, width and row
 * height come from it, and reads the value afterwards. Ticking the box refills the list with all
 * values; the window can grow but not shrink, and OnSize makes the controls follow it.
 */
#include "Command/Placement/SelectKeyDlg.h"

#include "Command/Placement/Resources.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxSelectKeyDlg, QVxDialog)
ON_WM_GETMINMAXINFO()
ON_WM_SIZE()
ON_LBN_SELCHANGE(IDC_KEY_VALUES, OnChosen)
ON_BN_CLICKED(IDC_ALL_KEY_VALUES, OnShowAll)
END_MESSAGE_MAP()

QVxSelectKeyDlg::QVxSelectKeyDlg(std::vector<CString> offered, std::vector<CString> all, CString value, CWnd* parent)
    : QVxDialog(IDD_SELECT_KEY, nullptr, parent), m_value(std::move(value)), m_offered(std::move(offered)),
      m_all(std::move(all))
{
}

void QVxSelectKeyDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_KEY_VALUES, m_list);
    DDX_Control(exchange, IDC_ALL_KEY_VALUES, m_showsAll);
}

BOOL QVxSelectKeyDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    CRect client;
    GetClientRect(&client);
    // This must be set before the window is moved, because OnSize measures the change from it and
    // does nothing while it is empty.
    m_client = client.Size();
    m_list.onMouseReleased = [this] { OnChosen(); }; // also on the value that the key has already
    Fill(m_offered);
    const CRect window({m_cell.left, m_cell.bottom}, CSize(m_cell.Width(), GetHeightFor(m_offered.size())));
    MoveWindow(ZOxUIUtil::MoveIntoScreen(window));
    m_list.SetFocus();
    // FALSE tells Windows that the focus has been set here.
    return FALSE;
}

int QVxSelectKeyDlg::GetHeightFor(size_t values) const
{
    constexpr size_t kMost = 20;
    // Five values in a cell 20 pixels high give 140; from 20 values on it stays at 440 and the
    // list scrolls.
    return m_cell.Height() * int(std::min(values, kMost) + 2);
}

void QVxSelectKeyDlg::Fill(const std::vector<CString>& values)
{
    m_list.ResetContent();
    int chosen = 0;
    for (const CString& value : values)
        if (const int index = m_list.AddString(value); value == m_value)
            chosen = index;
    // If the present value isn't in the list, index 0 is selected. SetCurSel sends no
    // LBN_SELCHANGE, so filling the list doesn't choose a value and close the dialog.
    m_list.SetCurSel(chosen);
}

void QVxSelectKeyDlg::OnShowAll()
{
    const bool showsAll = IsDlgButtonChecked(IDC_ALL_KEY_VALUES);
    Fill(showsAll ? m_all : m_offered);
    CRect window;
    GetWindowRect(&window);
    if (const int height = GetHeightFor(m_all.size()); height > window.Height()) {
        window.bottom = window.top + height;
        MoveWindow(ZOxUIUtil::MoveIntoScreen(window));
    }
}

void QVxSelectKeyDlg::OnChosen()
{
    m_list.GetText(m_list.GetCurSel(), m_value);
    OnOK();
}

// --- Size ------------------------------------------------------------------------------------------------------------

void QVxSelectKeyDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    info->ptMinTrackSize = {m_minimum.cx, m_minimum.cy};
}

void QVxSelectKeyDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    CRect window;
    GetWindowRect(&window);
    // Size messages also come before the controls are attached and the first client size is known.
    if (!m_list.m_hWnd || !m_showsAll.m_hWnd || m_client == CSize())
        return;
    m_minimum = {std::max<int>(m_minimum.cx, window.Width()), std::max<int>(m_minimum.cy, window.Height())};
    // From 200 x 150 to 230 x 190 the change is 30 x 40: the list grows by both, and the tick box
    // moves down by 40.
    const CSize change = CSize(width, height) - std::exchange(m_client, CSize(width, height));
    CRect list, tick;
    m_list.GetWindowRect(&list);
    m_showsAll.GetWindowRect(&tick);
    ScreenToClient(&list);
    ScreenToClient(&tick);
    m_list.MoveWindow({list.left, list.top, list.right + change.cx, list.bottom + change.cy}, FALSE);
    tick.OffsetRect(0, change.cy);
    m_showsAll.MoveWindow(tick, FALSE);
    Invalidate();
}
