/*
 * Holds the list of notification rows and the modeless dialog that keeps a copy of it. The list
 * has its rows twice, as text in the control and in m_rows, and both share one index, so they have
 * to grow and empty together. The dialog takes its rows from the open browser in Fill; Compare
 * then marks those that differ from the browser's present ones. Marks change the drawing and the
 * tip of a row and leave its text as it was copied.
 */
#include "DebugCommands/States/NotificationList.h"

#include "DebugCommands/States/Resources.h"
#include "DebugCommands/States/StateBrowserDlg.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "Windows/Input.h"
#include "ZOUI/UIUtil.h"

namespace {
constexpr COLORREF kMismatchBackground = RGB(255, 255, 128), kMismatchText = RGB(255, 50, 0);
// Set by the constructor and cleared in PostNcDestroy. Show creates a dialog only while this is
// null, so there is at most one.
DebugYAZxSnapshotDlg* s_openSnapshot = nullptr;
} // namespace

BEGIN_MESSAGE_MAP(MyListCtrl, ZOxListCtrl)
ON_WM_CONTEXTMENU()
ON_WM_MOUSEMOVE()
ON_COMMAND(ID_COPY_NOTIFICATIONS, OnCopy)
ON_COMMAND(ID_SNAPSHOT_NOTIFICATIONS, OnSnapshot)
END_MESSAGE_MAP()

// --- Rows ------------------------------------------------------------------------------------------------------------

void MyListCtrl::SetUpColumns()
{
    CRect client;
    GetClientRect(&client);
    // Room for a vertical scroll bar is set aside even while there is none. If 300 pixels remain,
    // the two columns get 60 and 200.
    const int width = client.Width() - GetSystemMetrics(SM_CXVSCROLL) - 1;
    InsertColumn(0, L"", LVCFMT_LEFT, 0); // the first one would show which row is the active one
    InsertColumn(1, L"", LVCFMT_LEFT, width / 5);
    InsertColumn(2, L"", LVCFMT_LEFT, 2 * width / 3);
}

void MyListCtrl::SetHeaders(const std::wstring& names, const std::wstring& values)
{
    LVCOLUMN column;
    column.mask = LVCF_TEXT;
    // LVCOLUMN uses the same pointer for reading and writing, hence the cast. SetColumn only reads
    // the text.
    column.pszText = const_cast<wchar_t*>(names.c_str());
    SetColumn(1, &column);
    column.pszText = const_cast<wchar_t*>(values.c_str());
    SetColumn(2, &column);
}

CString MyListCtrl::GetHeader(int index) const
{
    wchar_t text[200] = {};
    LVCOLUMN column;
    column.mask = LVCF_TEXT;
    column.pszText = text;
    // The size includes the closing null, so a longer header is cut to 199 characters.
    column.cchTextMax = int(std::size(text));
    GetColumn(index, &column);
    return text;
}

NotificationRow& MyListCtrl::AddRow(NotificationRow row)
{
    // The new row goes to the end of the control as well as of m_rows, which keeps the indexes
    // equal.
    const int index = InsertItem(GetItemCount(), CString());
    SetItemText(index, 1, CString(row.name));
    SetItemText(index, 2, CString(row.value));
    return m_rows.emplace_back(std::move(row));
}

void MyListCtrl::Clear()
{
    DeleteAllItems();
    m_rows.clear();
}

void MyListCtrl::MarkMismatch(size_t index, bool isMismatch, const std::wstring& tooltip)
{
    // An index out of range throws here.
    NotificationRow& row = m_rows.at(index);
    row.tooltip = tooltip;
    // Only a change of the flag needs drawing. A new tip for a row already marked shows at the
    // next hit test, which reads it from the row.
    if (std::exchange(row.isMismatch, isMismatch) != isMismatch)
        RedrawItems(int(index), int(index));
}

int MyListCtrl::DrawRow(CDC* dc, int index)
{
    if (size_t(index) >= m_rows.size())
        return 0;
    const NotificationRow row = m_rows[size_t(index)];
    // Columns widen as rows get drawn, so a long text further down has no effect until it is
    // scrolled into view.
    WidenColumn(1, row.name);
    WidenColumn(2, row.value);
    const COLORREF background = dc->SetBkColor(row.isMismatch ? kMismatchBackground : row.background);
    const COLORREF text = dc->SetTextColor(row.isMismatch ? kMismatchText : row.textColor);
    const int result = ZOxListCtrl::DrawRow(dc, index);
    // The device context goes back with the colours it came with, so that one row's colours don't
    // leak into the next drawing.
    dc->SetTextColor(text);
    dc->SetBkColor(background);
    return result;
}

void MyListCtrl::WidenColumn(int column, const std::wstring& text)
{
    constexpr int kMargins = 10; // of a cell
    const int width = GetStringWidth(CString(text));
    // A column grows here but doesn't shrink. The extra twentieth saves widening again for
    // slightly longer texts: a text of 400 pixels asks for 420, while one of 100 needs its margins
    // more and asks for 110.
    if (width + kMargins > GetColumnWidth(column))
        SetColumnWidth(column, std::max(int(1.05 * width), width + kMargins));
}

// --- Tips and menu ---------------------------------------------------------------------------------------------------

intptr_t MyListCtrl::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    LVHITTESTINFO hit;
    hit.pt = point;
    const int row = SubItemHitTest(&hit);
    // Minus one tells MFC that there is no tool here: beside the rows, or on a row without a tip.
    if (row < 0 || size_t(row) >= m_rows.size() || m_rows[size_t(row)].tooltip.empty())
        return -1;
    CRect bounds;
    GetItemRect(row, bounds, LVIR_BOUNDS);
    info->hwnd = m_hWnd;
    // The row number serves as the id, so that moving to another row counts as another tool.
    info->uId = uintptr_t(row);
    info->rect = bounds;
    // The tip borrows the text from m_rows, so the pointer holds only until that row's tip changes
    // or the rows do.
    info->lpszText = const_cast<wchar_t*>(m_rows[size_t(row)].tooltip.c_str());
    return row;
}

void MyListCtrl::OnMouseMove(UINT keys, CPoint point)
{
    m_tip.OnMouseMove(*this, point);
    ZOxListCtrl::OnMouseMove(keys, point);
}

void MyListCtrl::OnContextMenu(CWnd*, CPoint screen)
{
    if (screen == CPoint(-1, -1)) // by the keyboard
        GetCursorPos(&screen);
    CMenu menu;
    menu.LoadMenu(IDR_NOTIFICATION_MENU);
    CMenu* const popup = menu.GetSubMenu(0);
    // Both dialogs use this class. In the snapshot's own list there is nothing to take a snapshot
    // of.
    if (GetDlgCtrlID() == IDC_STATE_SNAPSHOT)
        popup->EnableMenuItem(ID_SNAPSHOT_NOTIFICATIONS, MF_BYCOMMAND | MF_GRAYED);
    popup->TrackPopupMenu(TPM_LEFTALIGN | TPM_RIGHTBUTTON, screen.x, screen.y, this);
}

void MyListCtrl::OnCopy()
{
    std::wstring text = GetHeader(1) + L"\t" + GetHeader(2) + L"\r\n";
    for (const NotificationRow& row : m_rows) {
        // A row without a value counts as the title of a section, and a blank line sets it apart
        // from the rows before.
        if (row.value.empty())
            text += L"\r\n";
        text += row.name + L"\t" + row.value + (row.tooltip.empty() ? L"" : L" {" + row.tooltip + L"}") + L"\r\n";
    }
    ZOxUIUtil::CopyTextToClipboard(text);
}

void MyListCtrl::OnSnapshot()
{
    DebugYAZxSnapshotDlg::Show();
}

// --- Snapshots -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(DebugYAZxSnapshotDlg, QVxDialog)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

DebugYAZxSnapshotDlg::DebugYAZxSnapshotDlg() : QVxDialog(IDD_STATE_SNAPSHOT)
{
    s_openSnapshot = this;
}

DebugYAZxSnapshotDlg* DebugYAZxSnapshotDlg::GetOpen()
{
    return s_openSnapshot;
}

void DebugYAZxSnapshotDlg::Show()
{
    if (s_openSnapshot) {
        if (s_openSnapshot->IsIconic())
            s_openSnapshot->ShowWindow(SW_SHOWNORMAL);
        s_openSnapshot->SetFocus();
        // Takes the present rows in place of the old ones, which also drops their marks.
        s_openSnapshot->Fill();
        return;
    }
    auto* const dialog = new DebugYAZxSnapshotDlg; // deletes itself with its window
    dialog->CreateModeless();
    dialog->ShowWindow(SW_SHOW);
}

void DebugYAZxSnapshotDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_STATE_SNAPSHOT, m_list);
}

BOOL DebugYAZxSnapshotDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    // The columns have to exist before Fill, which writes headers and cells into them.
    m_list.SetUpColumns();
    Fill();
    return TRUE;
}

void DebugYAZxSnapshotDlg::Fill()
{
    const DebugYAZxBrowserDlg* browser = DebugYAZxBrowserDlg::GetOpen();
    // Without a browser the rows stay as they were.
    if (!browser)
        return;
    const MyListCtrl& source = browser->GetNotifications();
    m_list.Clear();
    m_list.SetHeaders(L"Snapshot of:", source.GetHeader(2));
    // The tip is left empty, even if the source row has one, because in a snapshot it tells of a
    // mismatch.
    for (const NotificationRow& row : source.GetRows())
        m_list.AddRow({row.background, row.textColor, false, row.name, row.value});
}

void DebugYAZxSnapshotDlg::Compare()
{
    const DebugYAZxBrowserDlg* browser = DebugYAZxBrowserDlg::GetOpen();
    if (!browser)
        return;
    const std::vector<NotificationRow>& live = browser->GetNotifications().GetRows();
    // Rows are matched by position and not by name. With a, b, c kept and a, c live, b is marked
    // with a tip naming c, and c is marked without a tip as nothing stands in its place. Live rows
    // beyond the last one kept are not reported.
    for (size_t i = 0; i < m_list.GetRows().size(); ++i) {
        const NotificationRow& row = m_list.GetRows()[i];
        const NotificationRow* now = i < live.size() ? &live[i] : nullptr;
        const bool isMismatch = !now || now->name != row.name || now->value != row.value;
        m_list.MarkMismatch(i, isMismatch,
                            isMismatch && now ? L"Doesn't match: " + now->name + L": " + now->value : std::wstring());
    }
}

void DebugYAZxSnapshotDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // The first size messages come while the window is being created, before DoDataExchange has
    // attached the list.
    if (!m_list.m_hWnd)
        return;
    CRect list, window;
    m_list.GetWindowRect(&list);
    ScreenToClient(&list);
    GetWindowRect(&window);
    ScreenToClient(&window);
    const int margin = list.left;
    m_list.MoveWindow(margin, margin, window.right - 2 * margin, window.bottom - 2 * margin);
}

void DebugYAZxSnapshotDlg::OnDestroy()
{
    if (IsIconic()) // the place to come back to is that of the open window
        ShowWindow(SW_SHOWNORMAL);
    QVxDialog::OnDestroy();
}

void DebugYAZxSnapshotDlg::PostNcDestroy()
{
    QVxDialog::PostNcDestroy();
    // Cleared before the object goes, so that the next Show makes a new dialog. Nothing may touch
    // a member after the delete.
    s_openSnapshot = nullptr;
    delete this;
}
