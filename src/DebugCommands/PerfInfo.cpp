/*
 * Shows timings and memory use in windows and writes them to a log. The one PerfInfo owns the log
 * and knows the open windows; it listens to the transaction stages and passes each on to them. A
 * details window that follows the stage fills its controls again and, if the options of the log
 * ask for it, writes a record made from what it shows. The log dialog opens and closes the log,
 * which stays open when the dialog goes away. Windows sign on in OnInitDialog and sign off in
 * OnDestroy, so the pointers in PerfInfo stay valid.
 */
#include "DebugCommands/PerfInfo.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Resources.h"
#include "MFC/App.h"
#include "Windows/System/Path.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

// --- The commands ----------------------------------------------------------------------------------------------------

class QVxDebugPerfLogCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugPerfLogCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        PerfInfo::Get().ShowLogDialog();
    }
};

BEGIN_MESSAGE_MAP(QVxDebugPerfLogCmd, ZOxDocCmd)
ON_COMMAND(ID_PERFORMANCE_LOG, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PERFORMANCE_LOG, OnUpdateCommand)
END_MESSAGE_MAP()

class QVxDebugPerfinfoCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugPerfinfoCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        // The pointer isn't kept here: the window registers itself with PerfInfo while it is
        // created. Each activation opens another one.
        new PerfInfoDetailsDlg(ZOxUtil::GetMainFrameWindow(), PerfInfoDetailsDlg::Timings);
    }
};

BEGIN_MESSAGE_MAP(QVxDebugPerfinfoCmd, ZOxDocCmd)
ON_COMMAND(ID_TIMINGS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_TIMINGS, OnUpdateCommand)
END_MESSAGE_MAP()

class QVxDebugMemInfoCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugMemInfoCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        new PerfInfoDetailsDlg(ZOxUtil::GetMainFrameWindow(), PerfInfoDetailsDlg::MemoryBySegment);
    }
};

BEGIN_MESSAGE_MAP(QVxDebugMemInfoCmd, ZOxDocCmd)
ON_COMMAND(ID_MEMORY_BY_SEGMENT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_MEMORY_BY_SEGMENT, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugPerfLogCmd> s_performanceLog(1);
static const QVxDebugTool<QVxDebugPerfinfoCmd> s_timings(2);
static const QVxDebugTool<QVxDebugMemInfoCmd> s_memoryBySegment(3);

// --- The log ---------------------------------------------------------------------------------------------------------

PerfInfo& PerfInfo::Get()
{
    static PerfInfo info;
    return info;
}

bool PerfInfo::OpenLog(const std::wstring& file, uint32_t options)
{
    // An earlier log ends even if the new one can't be opened. After a failure there is thus no
    // log, no file name and no option set.
    CloseLog();
    m_log.open(ToPath(file), options & Append ? std::ios::app : std::ios::trunc);
    if (!m_log.is_open())
        return false;
    m_file = file;
    m_options = options;
    return true;
}

void PerfInfo::CloseLog()
{
    m_log.close();
    // close() sets the fail bit if no file was open, and a failed write leaves its own bits
    // behind. Neither may outlast the log.
    m_log.clear();
    m_file.clear();
    m_options = 0;
}

void PerfInfo::WriteToLog(const std::wstring& text)
{
    // The flush also brings a write error to light now, and not at some later record.
    m_log << ToUtf8(text) << std::flush; // somebody may read along
    if (m_log)
        return;
    // CloseLog empties m_file, but the message still needs the name.
    const std::wstring file = m_file;
    // This also clears the options, so by the time the user is told, no window writes of its own
    // accord any more.
    CloseLog();
    if (m_logDialog)
        m_logDialog->EnableControls();
    TellUnwritten(file);
}

void PerfInfo::ShowLogDialog()
{
    // OnDestroy of the dialog resets the pointer, so if it is set the window still exists.
    if (m_logDialog) {
        if (m_logDialog->IsIconic())
            m_logDialog->ShowWindow(SW_SHOWNORMAL);
        m_logDialog->SetFocus();
    } else {
        // The name is empty unless a log is open.
        m_logDialog = new PerfInfoDlg(ZOxUtil::GetMainFrameWindow(), m_file);
    }
}

void PerfInfo::Register(PerfInfoDetailsDlg* dialog)
{
    m_details.push_back(dialog);
    // The listener belongs to PerfInfo and serves all the windows, so it makes no difference which
    // of them sets it. Unregister removes it with the last one.
    ZOxTxnStage::SetListener([this](ZOxTxnStage::EStage stage) { OnStage(stage); });
}

void PerfInfo::Unregister(PerfInfoDetailsDlg* dialog)
{
    std::erase(m_details, dialog);
    if (m_details.empty())
        ZOxTxnStage::SetListener({});
}

void PerfInfo::OnStage(ZOxTxnStage::EStage stage)
{
    // The loop runs over a copy, because a window that closes meanwhile is erased from m_details.
    // The check compares addresses only and so doesn't touch a window that is gone.
    for (PerfInfoDetailsDlg* dialog : std::vector(m_details))
        if (std::ranges::count(m_details, dialog)) // a message may have closed it
            dialog->OnStage(stage);
}

// --- Its dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(PerfInfoDlg, QVxDebugWindow)
ON_BN_CLICKED(IDC_PERF_LOG_OPEN, OnOpen)
ON_BN_CLICKED(IDC_PERF_LOG_CLOSE, OnClose)
ON_WM_DESTROY()
END_MESSAGE_MAP()

// In the order of the bits that they stand for.
static constexpr int kPerfLogOptions[] = {IDC_PERF_LOG_APPEND, IDC_PERF_LOG_IDLE,  IDC_PERF_LOG_IDENTIFIED,
                                          IDC_PERF_LOG_PAINT,  IDC_PERF_LOG_CYCLE, IDC_PERF_LOG_CHANGES};

PerfInfoDlg::PerfInfoDlg(CWnd* parent, const std::wstring& file) : m_file(file)
{
    // The file name must be set before this, since the dialog is initialized within Create and
    // puts it into its field.
    Create(IDD_PERF_LOG, parent);
}

void PerfInfoDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugWindow::DoDataExchange(exchange);
    for (int i = 0; i < kOptions; ++i)
        DDX_Check(exchange, kPerfLogOptions[i], m_options[i]);
    DDX_Text(exchange, IDC_PERF_LOG_FILE, m_file);
}

BOOL PerfInfoDlg::OnInitDialog()
{
    QVxDebugWindow::OnInitDialog();
    EnableControls();
    return TRUE;
}

// While a log is open, its name and options can't be changed and only the close button works.
// WriteToLog calls this too, when an error has ended the log.
void PerfInfoDlg::EnableControls()
{
    const bool isOpen = PerfInfo::Get().IsLogOpen();
    for (const int id : kPerfLogOptions)
        GetDlgItem(id)->EnableWindow(!isOpen);
    GetDlgItem(IDC_PERF_LOG_FILE)->EnableWindow(!isOpen);
    GetDlgItem(IDC_PERF_LOG_OPEN)->EnableWindow(!isOpen);
    GetDlgItem(IDC_PERF_LOG_CLOSE)->EnableWindow(isOpen);
}

void PerfInfoDlg::OnOpen()
{
    UpdateData(TRUE);
    uint32_t options = 0;
    // The position of a box is the number of its bit: the first and the last one checked give 1 |
    // 32 = 33, which is Append and OnlyChanges. kPerfLogOptions and EOption must therefore keep
    // the same order.
    for (int i = 0; i < kOptions; ++i)
        options |= uint32_t(m_options[i] != 0) << i;
    if (PerfInfo::Get().OpenLog(m_file, options))
        EnableControls();
    else
        AfxMessageBox(L"File could not be opened");
}

void PerfInfoDlg::OnClose()
{
    PerfInfo::Get().CloseLog();
    EnableControls();
}

void PerfInfoDlg::OnDestroy()
{
    // Lets the next ShowLogDialog make a new window. The log itself isn't closed.
    PerfInfo::Get().m_logDialog = nullptr;
    QVxDebugWindow::OnDestroy();
}

// --- What is measured ------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(PerfInfoDetailsDlg, QVxDebugWindow)
ON_BN_CLICKED(IDC_PERF_UPDATE, OnStageChosen)
ON_CBN_SELCHANGE(IDC_PERF_STAGE, OnStageChosen)
ON_BN_CLICKED(IDC_PERF_WRITE, OnWrite)
ON_NOTIFY(TVN_SELCHANGED, IDC_PERF_SEGMENTS, OnSegmentSelected)
ON_WM_DESTROY()
END_MESSAGE_MAP()

PerfInfoDetailsDlg::PerfInfoDetailsDlg(CWnd* parent, EMode mode) : m_mode(mode)
{
    // OnInitDialog runs within Create and reads m_mode, which is why the mode is set before.
    Create(IDD_PERF_DETAILS, parent);
}

void PerfInfoDetailsDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugWindow::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PERF_SEGMENTS, m_tree);
    DDX_Control(exchange, IDC_PERF_DATA, m_list);
    DDX_Control(exchange, IDC_PERF_STAGE, m_stages);
    DDX_CBIndex(exchange, IDC_PERF_STAGE, m_stage);
    DDX_Text(exchange, IDC_PERF_COMMENT, m_comment);
    DDX_Check(exchange, IDC_PERF_HEADER, m_writesHeader);
}

BOOL PerfInfoDetailsDlg::OnInitDialog()
{
    QVxDebugWindow::OnInitDialog();
    SetWindowText(m_mode == Timings ? L"Timings" : L"Memory Use by Segment");
    // OnStage compares the index of the chosen entry with EStage, so the entries must stand in the
    // order of its values, and the combo box must not sort them. The first entry is there to match
    // no stage.
    for (const wchar_t* stage :
         {L"Dont Update", L"Idle Txn Stage", L"Identified Txn Stage", L"Paint Txn Stage", L"Entire Txn Cycle"})
        m_stages.AddString(stage);
    // The stage can be selected only now that the entries exist.
    UpdateData(FALSE);
    if (m_mode == Timings) {
        // Timings need no tree, so the list also takes its room: it gets the left and top edges of
        // the tree and keeps its own right and bottom ones. The rectangles are in screen
        // coordinates, but MoveWindow wants those of the dialog.
        CRect tree, list;
        m_tree.GetWindowRect(&tree);
        m_list.GetWindowRect(&list);
        list.left = tree.left;
        list.top = tree.top;
        ScreenToClient(&list);
        m_tree.ShowWindow(SW_HIDE);
        m_list.MoveWindow(list);
    }
    CRect rows;
    m_list.GetClientRect(&rows);
    m_list.InsertColumn(0, L"Data", LVCFMT_LEFT, rows.Width() / 2);
    m_list.InsertColumn(1, L"Value", LVCFMT_LEFT, rows.Width() / 2);
    // From here on a stage can call Fill, which needs the columns.
    PerfInfo::Get().Register(this);
    Fill();
    return TRUE;
}

void PerfInfoDetailsDlg::OnDestroy()
{
    PerfInfo::Get().Unregister(this);
    QVxDebugWindow::OnDestroy();
}

// Serves the update button as well as the list of stages, so the window can be refreshed by hand
// even when it follows no stage.
void PerfInfoDetailsDlg::OnStageChosen()
{
    UpdateData(TRUE);
    Fill();
}

void PerfInfoDetailsDlg::OnStage(ZOxTxnStage::EStage stage)
{
    if (m_stage != stage)
        return;
    // Comes before Write, which takes its record from the controls.
    Fill();
    // The shift binds first, so this tests the bit 1 << stage, the same as in the After options.
    // Without a log the options are 0 and nothing is written.
    if (PerfInfo::Get().GetOptions() >> stage & 1)
        Write(true);
}

// --- What it shows

void PerfInfoDetailsDlg::AddRow(const wchar_t* label, const std::wstring& value)
{
    const int row = m_list.InsertItem(m_list.GetItemCount(), label);
    m_list.SetItemText(row, 1, value);
}

void PerfInfoDetailsDlg::Fill()
{
    // In this mode the list belongs to the selected segment, and FillTree sees to it as well.
    if (m_mode == MemoryBySegment) {
        FillTree();
        return;
    }
    m_list.DeleteAllItems();
    // The order of the rows is also that of the columns in the log, as GetHeader and GetRecord
    // both read them from the list.
    for (const auto& [stage, label] :
         {std::pair(ZOxTxnStage::Identified, L"Identified Txn Stage"), std::pair(ZOxTxnStage::Idle, L"Idle Txn Stage"),
          std::pair(ZOxTxnStage::Paint, L"Paint Txn Stage"), std::pair(ZOxTxnStage::Cycle, L"Entire Txn Cycle")}) {
        CString value;
        value.Format(L"%.3f ms", ZOxTxnStage::GetMilliseconds(stage));
        AddRow(label, value);
    }
}

// The same segment stays selected.
void PerfInfoDetailsDlg::FillTree()
{
    // The items are all made anew, so a handle can't tell which was selected. The name of the
    // parent is included because two documents may have segments of the same name. Without a
    // selection both names are empty.
    const auto getName = [this](HTREEITEM item) {
        const HTREEITEM parent = item ? m_tree.GetParentItem(item) : nullptr;
        return std::pair(parent ? m_tree.GetItemText(parent) : CString(), item ? m_tree.GetItemText(item) : CString());
    };
    const auto selected = getName(m_tree.GetSelectedItem());
    // Deleting and inserting can change the selection while m_segments doesn't match the tree;
    // OnSegmentSelected ignores such messages.
    m_isFilling = true;
    m_tree.DeleteAllItems();
    m_segments.clear();
    HTREEITEM toSelect = nullptr;
    const auto add = [&](const TQuSegmentStats::Usage& usage, HTREEITEM parent) {
        const HTREEITEM item = m_tree.InsertItem(usage.name, parent);
        // The size before push_back is the index that the entry is about to get.
        m_tree.SetItemData(item, m_segments.size());
        m_segments.push_back(usage);
        if (getName(item) == selected)
            toSelect = item;
        return item;
    };
    for (const TQuSegmentStats::Usage& document : TQuSegmentStats::GetUsage()) {
        const HTREEITEM item = add(document, TVI_ROOT);
        for (const TQuSegmentStats::Usage& segment : document.segments)
            add(segment, item);
        m_tree.Expand(item, TVE_EXPAND);
    }
    m_isFilling = false;
    // If the segment is gone, the first document is selected instead.
    m_tree.SelectItem(toSelect ? toSelect : m_tree.GetRootItem());
    // Called directly, so that the list is filled even if SelectItem sends no message. Neither
    // argument is used.
    OnSegmentSelected(nullptr, nullptr);
}

void PerfInfoDetailsDlg::OnSegmentSelected(NMHDR*, LRESULT*)
{
    const HTREEITEM item = m_tree.GetSelectedItem();
    if (m_mode != MemoryBySegment || m_isFilling || !item)
        return;
    const TQuSegmentStats::Usage& usage = m_segments[m_tree.GetItemData(item)];
    m_list.DeleteAllItems();
    AddRow(L"Reserved Memory", std::to_wstring(usage.reserved) + L" bytes");
    AddRow(L"Committed Memory", std::to_wstring(usage.committed) + L" bytes");
    AddRow(L"Allocated Memory", std::to_wstring(usage.allocated) + L" bytes");
    AddRow(L"Allocations", std::to_wstring(usage.objects) + L" objects");
    AddRow(L"Allocated TQuIDeds", std::to_wstring(usage.ids) + L" objects");
    AddRow(L"Loaded Segments", std::to_wstring(usage.loaded));
    AddRow(L"Opened Segments", std::to_wstring(usage.opened));
}

// --- What it writes

void PerfInfoDetailsDlg::OnWrite()
{
    // Without a log WriteToLog would report a failed write, so the user is told the reason here.
    if (PerfInfo::Get().IsLogOpen())
        Write(false);
    else
        AfxMessageBox(L"File is not open. Use the Performance Info dialog to open a log file.");
}

// isOwnAccord is true after a stage and false for the button. Only in the first case does
// OnlyChanges hold back a record.
void PerfInfoDetailsDlg::Write(bool isOwnAccord)
{
    UpdateData(TRUE);
    std::wstring record = GetRecord();
    // The comment is part of the record, so a new comment counts as a change too.
    if (isOwnAccord && PerfInfo::Get().GetOptions() & PerfInfo::OnlyChanges && record == m_lastRecord)
        return;
    const std::wstring header = m_writesHeader ? GetHeader() : std::wstring();
    m_lastRecord = record;
    // The header is written once, until the user checks the box again.
    CheckDlgButton(IDC_PERF_HEADER, BST_UNCHECKED); // what the user types meanwhile stays as it is
    PerfInfo::Get().WriteToLog(header + record);
}

std::wstring PerfInfoDetailsDlg::GetHeader() const
{
    // These titles must match the columns of WriteLevel: comment, dashes, name and seven numbers.
    if (m_mode == MemoryBySegment)
        return L"Comment, Indent, Segment, Reserved, Committed, Allocated, Allocns, TQuIDed, Loaded, Open\n";
    std::wstring header = L"Comment, ";
    for (int row = 0; row < m_list.GetItemCount(); ++row)
        header += (row ? L"," : L"") + m_list.GetItemText(row, 0);
    return header + L"\n";
}

// A comma in a text would be taken for the end of its column.
static std::wstring QuoteForLog(const std::wstring& text)
{
    if (text.find_first_of(L",\"\n") == std::wstring::npos)
        return text;
    // Quotes within the text are doubled, so a"b becomes "a""b".
    std::wstring quoted = L"\"";
    for (const wchar_t c : text)
        quoted.append(c == L'"' ? 2 : 1, c);
    return quoted + L"\"";
}

std::wstring PerfInfoDetailsDlg::GetRecord() const
{
    std::wstring record;
    if (m_mode == MemoryBySegment) {
        WriteLevel(record, m_tree.GetRootItem(), 1);
        return record;
    }
    record = QuoteForLog(m_comment) + L", ";
    for (int row = 0; row < m_list.GetItemCount(); ++row) {
        const std::wstring value = m_list.GetItemText(row, 1);
        // Drops the unit, as it would be in the way of reading the column as a number: "12.345 ms"
        // becomes 12.345. A value without a space is kept whole.
        record += (row ? L"," : L"") + value.substr(0, value.find(L' '));
    }
    return record + L"\n";
}

// Writes a line for this item and each sibling after it, with the children of each directly below
// it. A null item writes nothing, which ends the recursion.
void PerfInfoDetailsDlg::WriteLevel(std::wstring& text, HTREEITEM item, size_t depth) const
{
    for (; item; item = m_tree.GetNextSiblingItem(item)) {
        const TQuSegmentStats::Usage& usage = m_segments[m_tree.GetItemData(item)];
        // The dashes show the level, as the lines are flat: a document at depth 1 gets "-->" and
        // its segments at depth 2 get "---->".
        text += QuoteForLog(m_comment) + L", " + std::wstring(2 * depth, L'-') + L">, " +
                QuoteForLog(m_tree.GetItemText(item));
        // In the order of the titles in GetHeader.
        for (const uint64_t value : {usage.reserved, usage.committed, usage.allocated, uint64_t(usage.objects),
                                     uint64_t(usage.ids), uint64_t(usage.loaded), uint64_t(usage.opened)})
            text += L", " + std::to_wstring(value);
        text += L"\n";
        WriteLevel(text, m_tree.GetChildItem(item), depth + 1);
    }
}
