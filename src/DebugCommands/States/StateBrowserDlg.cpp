/*
 * Runs a single modeless browser: a tree, the rows of the selected item and a memory meter. A
 * selection goes through OnItemSelected to ShowNotifications, which lists live records first,
 * checks cached ones against them and finally has an open snapshot compare itself. Refresh redoes
 * all of this, or just the meter if s_memorySettings says so. The static functions reach the
 * dialog through s_openBrowser, which the constructor sets and PostNcDestroy clears before the
 * dialog deletes itself.
 */
#include "DebugCommands/States/StateBrowserDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/States/MemorySettings.h"
#include "DebugCommands/States/Resources.h"
#include "JAx/String.h"
#include "JAx/Util.h"
#include "Main/LibrarySetup.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/UIUtil.h"

namespace {
DebugYAZxBrowserDlg* s_openBrowser = nullptr;

void ShowYAZxDebugWindowIfRequested()
{
    // The browser is created but stays hidden. The first Refresh brings it up.
    if (JAxUtil::IsEnvVarDefined("YAZxShowDebugWindow"))
        DebugYAZxBrowserDlg::OpenYAZxBrowser(true);
}

void CloseStateBrowser()
{
    // DestroyWindow makes a dialog delete itself and clear its global, so neither pointer may be
    // used after its call.
    if (DebugYAZxSnapshotDlg* snapshot = DebugYAZxSnapshotDlg::GetOpen())
        snapshot->DestroyWindow();
    if (s_openBrowser)
        s_openBrowser->DestroyWindow();
}

const QVxLibrarySetup setsUpStateBrowser(ShowYAZxDebugWindowIfRequested, CloseStateBrowser);
const QVxDebugTool<QVxDebugYAZxBrowserCommand> s_stateBrowser(27);
} // namespace

BEGIN_MESSAGE_MAP(QVxDebugYAZxBrowserCommand, ZOxDocCmd)
ON_COMMAND(ID_STATE_BROWSER, OnCommand)
END_MESSAGE_MAP()

void QVxDebugYAZxBrowserCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    DebugYAZxBrowserDlg::OpenYAZxBrowser(false);
}

BEGIN_MESSAGE_MAP(DebugYAZxBrowserDlg, QVxDialog)
ON_NOTIFY(TVN_SELCHANGED, IDC_STATE_TREE, OnItemSelected)
ON_BN_CLICKED(IDC_STATE_REFRESH, Refresh)
ON_BN_CLICKED(IDC_STATE_CALIBRATE, OnCalibrate)
ON_BN_CLICKED(IDC_STATE_PURGE, OnPurge)
ON_BN_CLICKED(IDC_STATE_SIMPLE_MEMORY, OnSimpleMemoryStats)
ON_BN_CLICKED(IDC_STATE_ONLY_MEMORY, OnOnlyUpdateMemoryStats)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

// --- The window ------------------------------------------------------------------------------------------------------

DebugYAZxBrowserDlg::DebugYAZxBrowserDlg() : QVxDialog(IDD_STATE_BROWSER)
{
    s_openBrowser = this;
}

DebugYAZxBrowserDlg* DebugYAZxBrowserDlg::GetOpen()
{
    return s_openBrowser;
}

void DebugYAZxBrowserDlg::OpenYAZxBrowser(bool isHidden)
{
    if (!s_openBrowser) {
        auto* const dialog = new DebugYAZxBrowserDlg; // deletes itself with its window
        // Creating the window runs OnInitDialog, so even a hidden browser has its tree filled and
        // a document selected if one is active.
        dialog->CreateModeless();
        if (!isHidden)
            dialog->ShowWindow(SW_SHOW);
        return;
    }
    if (s_openBrowser->IsWindowVisible())
        s_openBrowser->ShowWindow(SW_SHOW);
    if (s_openBrowser->IsIconic())
        s_openBrowser->ShowWindow(SW_SHOWNORMAL);
    s_openBrowser->SetFocus();
}

void DebugYAZxBrowserDlg::RefreshOpen()
{
    // The pointer is looked up afresh, so this can be called after a message box during which the
    // dialog was closed.
    if (s_openBrowser)
        s_openBrowser->Refresh();
}

void DebugYAZxBrowserDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    // The first exchange attaches the controls. Until then their handles are null, which OnSize
    // and DeleteLostItems test for.
    DDX_Control(exchange, IDC_STATE_TREE, m_tree);
    DDX_Control(exchange, IDC_STATE_NOTIFICATIONS, m_notifications);
    DDX_Control(exchange, IDC_STATE_MEMORY, m_memory);
    DDX_Text(exchange, IDC_STATE_MEMORY_TEXT, m_memoryText);
}

BOOL DebugYAZxBrowserDlg::OnInitDialog()
{
    // The base class runs that first exchange, so nothing below would find its controls without
    // it.
    if (const BOOL result = QVxDialog::OnInitDialog(); !result)
        return result;
    ZOxUIUtil::InitDialog(this);
    // Needed before the selection below, which already fills the list through OnItemSelected.
    m_notifications.SetUpColumns();
    m_tree.FillTree();
    SelectActiveDocument();
    // The meter's positions are percentages.
    m_memory.SetRange(0, 100);
    UpdateMemoryStats();
    // The settings outlive the window, so the boxes have to be set to match. Their handlers flip
    // the flags without reading the boxes.
    CheckDlgButton(IDC_STATE_SIMPLE_MEMORY, s_memorySettings.isSimple ? BST_CHECKED : BST_UNCHECKED);
    CheckDlgButton(IDC_STATE_ONLY_MEMORY, s_memorySettings.isOnlyUpdated ? BST_CHECKED : BST_UNCHECKED);
    return TRUE;
}

void DebugYAZxBrowserDlg::SelectActiveDocument()
{
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    // Without an active document the loop makes no turn and the selection stays as it is.
    for (HTREEITEM root = active ? m_tree.GetRootItem() : nullptr; root; root = m_tree.GetNextSiblingItem(root)) {
        const HTREEITEM first = m_tree.GetChildItem(root);
        const BrowserItemData* record = m_tree.GetRecord(first);
        // A root is recognised by its first child: that one's record must be a loaded rep of the
        // active document.
        const auto* rep = record ? record->As<YAZxLoadedRep>() : nullptr;
        if (rep && rep->SceneDoc() == active) {
            m_tree.ExpandBranch(root, true);
            // The change of selection notifies the dialog, which then shows the rows.
            m_tree.SelectItem(first);
            return;
        }
    }
}

void DebugYAZxBrowserDlg::Refresh()
{
    if (!IsWindowVisible()) {
        ShowWindow(IsIconic() ? SW_SHOWNORMAL : SW_SHOW);
        SetFocus();
    }
    // With this setting the tree and the rows keep what they had, even if the documents have
    // changed since.
    if (!s_memorySettings.isOnlyUpdated) {
        m_tree.FillTree();
        // The records behind the rows may have changed although the same item is selected, so the
        // rows are written anew.
        ShowNotifications(m_tree.GetSelectedItem());
    }
    UpdateMemoryStats();
}

void DebugYAZxBrowserDlg::DeleteLostItems()
{
    // Called when the program is idle, which may be before the tree has a window. The rows are
    // rewritten only if items were in fact deleted.
    if (m_tree.m_hWnd && m_tree.DeleteLostItems())
        ShowNotifications(m_tree.GetSelectedItem());
}

void DebugYAZxBrowserDlg::OnDestroy()
{
    if (IsIconic()) // the place to come back to is that of the open window
        ShowWindow(SW_SHOWNORMAL);
    QVxDialog::OnDestroy();
}

void DebugYAZxBrowserDlg::PostNcDestroy()
{
    QVxDialog::PostNcDestroy();
    // Cleared first, so that code reached while the documents are released finds no browser to
    // refresh.
    s_openBrowser = nullptr;
    m_tree.ReleaseDocuments();
    delete this;
}

void DebugYAZxBrowserDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // Sizes also arrive during creation, before the controls are attached.
    if (!m_tree.m_hWnd || !m_notifications.m_hWnd)
        return;
    // MoveWindow wants a child's place relative to the dialog, while GetWindowRect gives it
    // relative to the screen.
    const auto getPlace = [this](const CWnd& window) {
        CRect place;
        window.GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    const CRect whole = getPlace(*this), tree = getPlace(m_tree), list = getPlace(m_notifications);
    const CRect refresh = getPlace(*GetDlgItem(IDC_STATE_REFRESH)), purge = getPlace(*GetDlgItem(IDC_STATE_PURGE));
    const CRect memory = getPlace(m_memory), text = getPlace(*GetDlgItem(IDC_STATE_MEMORY_TEXT));
    const int right = whole.right, bottom = whole.bottom, margin = tree.left,
              buttonTop = bottom - margin - refresh.Height();
    // Leaves one margin to the right of each button. With right at 800, a margin of 10 and buttons
    // 80 wide, purge starts at 620 and ends at 700, and refresh starts at 710.
    const int purgeLeft = right - 2 * margin - refresh.Width() - purge.Width();

    GetDlgItem(IDC_STATE_REFRESH)
        ->MoveWindow(right - margin - refresh.Width(), buttonTop, refresh.Width(), refresh.Height());
    GetDlgItem(IDC_STATE_PURGE)->MoveWindow(purgeLeft, bottom - margin - purge.Height(), purge.Width(), purge.Height());
    m_memory.MoveWindow(memory.left, buttonTop, memory.Width(), memory.Height());
    // The text takes what is left before the purge button, and no width at all rather than a
    // negative one.
    GetDlgItem(IDC_STATE_MEMORY_TEXT)
        ->MoveWindow(text.left, buttonTop, std::max(0, purgeLeft - margin - int(text.left)), text.Height());
    const int listBottom = buttonTop - margin;
    // The tree gets a quarter of the width and the list the rest. With right at 800 and a margin
    // of 10, the tree is 200 wide, and the list starts at 220 and is 570 wide, so it ends at 790.
    m_tree.MoveWindow(margin, tree.top, right / 4, std::max(0, listBottom - int(tree.top)));
    m_notifications.MoveWindow(margin + right / 4 + margin, list.top, std::max(0, right - 3 * margin - right / 4),
                               std::max(0, listBottom - int(list.top)));
    // These three are not moved. They hide once the dialog is so low that the bottom row has risen
    // to where the list starts.
    for (const int id : {IDC_STATE_CALIBRATE, IDC_STATE_ONLY_MEMORY, IDC_STATE_SIMPLE_MEMORY})
        GetDlgItem(id)->ShowWindow(listBottom < list.top ? SW_HIDE : SW_SHOW);
    Invalidate();
}

// --- Notifications ---------------------------------------------------------------------------------------------------

void DebugYAZxBrowserDlg::OnItemSelected(NMHDR* header, LRESULT*)
{
    // The item is null when nothing is selected any more, which empties the list.
    ShowNotifications(reinterpret_cast<NMTREEVIEW*>(header)->itemNew.hItem);
}

void DebugYAZxBrowserDlg::ShowNotifications(HTREEITEM item)
{
    constexpr COLORREF kStateColor = RGB(255, 235, 235), kOwnColor = RGB(255, 255, 215),
                       kPropagationColor = RGB(235, 255, 235), kReactionColor = RGB(235, 235, 255);
    m_notifications.Clear();
    if (item)
        m_notifications.SetHeaders({}, {});
    const BrowserItemData* record = item ? m_tree.GetRecord(item) : nullptr;
    // An item whose object is gone gets no rows.
    if (record && !record->IsGone()) {
        // Collects the live records shown, in order, for the cached ones to be checked against.
        // The cached ones therefore have to come last.
        Sections sections;
        const auto add = [&](const std::wstring& title, const YAZxNotificationRecord& live, COLORREF background) {
            AddRecordRows(title, live, background);
            sections.push_back({title, live});
        };
        if (const auto* instance = record->As<YAZxInstance>())
            for (const YAZxStateRef& reference : instance->RefdStates())
                if (const std::optional<YAZxState> state = reference.RefdState())
                    add(L"Refd Notifications (" + state->Name() + L"):", state->Notfn_NotificationRecord(),
                        kStateColor);
        if (const std::optional<YAZxNotificationRecord> own = record->GetNotificationRecord()) {
            m_notifications.SetHeaders(L"Notifications for:", GetItemPath(item));
            add(L"Notification Fields:", *own, kOwnColor);
        }
        const auto [propagation, reaction] = record->GetCachedRecords();
        AddCachedRecordRows(L"Cached Propagation Fields:", propagation, kPropagationColor, sections);
        AddCachedRecordRows(L"Cached Reaction Fields:", reaction, kReactionColor, sections);
        if (const auto* row = record->As<BrowserItemData::FactoryRow>())
            AddFactoryRowRows(L"Factory row:", *row, kPropagationColor);
    }
    // Reached on every path, an empty list included, so the marks in the snapshot follow the
    // selection.
    if (DebugYAZxSnapshotDlg* snapshot = DebugYAZxSnapshotDlg::GetOpen())
        snapshot->Compare();
}

std::wstring DebugYAZxBrowserDlg::GetItemPath(HTREEITEM item) const
{
    const HTREEITEM parent = m_tree.GetParentItem(item);
    // Parents come first: item B below A gives "[ A ][ B ]".
    return (parent ? GetItemPath(parent) : std::wstring()) + L"[ " + m_tree.GetItemText(item) + L" ]";
}

namespace {
constexpr COLORREF kBlack = RGB(0, 0, 0), kGrey = RGB(150, 150, 150);

std::wstring MakeSectionTitle(const std::wstring& title, const YAZxNotificationRecord& record)
{
    // The address tells apart records that have the same title.
    return title + FormatText(L" - (%lx)", {record.Address()});
}

std::wstring GetFieldTip(const YAZxNotificationField& field)
{
    return field.FieldInfo().kind == YAZxNotificationField::Info::Guids ? L"(local guid) (global guid)" : L"";
}
} // namespace

void DebugYAZxBrowserDlg::AddRecordRows(const std::wstring& title, const YAZxNotificationRecord& record,
                                        COLORREF background)
{
    // The empty value makes this a title row, which copying sets off with a blank line.
    m_notifications.AddRow({background, kBlack, false, MakeSectionTitle(title, record), {}});
    for (const YAZxNotificationField& field : record.Fields()) {
        const std::wstring name = JAx::MakeWideString(field.FieldInfo().name);
        // Counted before the row is added, or each name would find itself. Grey thus marks a field
        // that stands further up already, such as one of an instance that a state it refers to has
        // too.
        const bool isKnown = std::ranges::count(m_notifications.GetRows(), name, &NotificationRow::name) > 0;
        m_notifications.AddRow(
            {background, isKnown ? kGrey : kBlack, false, name, field.FormattedValue(), GetFieldTip(field)});
    }
}

void DebugYAZxBrowserDlg::AddCachedRecordRows(const std::wstring& title,
                                              const std::optional<YAZxNotificationRecord>& record, COLORREF background,
                                              const Sections& sections)
{
    if (!record)
        return;
    m_notifications.AddRow({background, kBlack, false, MakeSectionTitle(title, *record), {}});
    for (const YAZxNotificationField& field : record->Fields()) {
        const std::wstring name = JAx::MakeWideString(field.FieldInfo().name);
        // The first section that has the field decides.
        const auto section = std::ranges::find_if(
            sections, [&](const Section& each) { return each.record.Field(field.FieldID()) != nullptr; });
        // If a state and the object itself both have the field, the state's value counts, as it
        // was added first. A cached value equal only to the object's own is then shown as it is,
        // and so is a field that no section has.
        if (section != sections.end() && *section->record.Field(field.FieldID()) == field)
            m_notifications.AddRow({background, kBlack, false, name, L"[Up to date]",
                                    L"Matches: " + section->title + L" (" + name + L") " + field.FormattedValue()});
        else
            m_notifications.AddRow({background, kBlack, false, name, field.FormattedValue(), GetFieldTip(field)});
    }
}

void DebugYAZxBrowserDlg::AddFactoryRowRows(const std::wstring& title, const BrowserItemData::FactoryRow& row,
                                            COLORREF background)
{
    m_notifications.AddRow({background, kBlack, false, title, {}});
    // The attributes of an inactive row are still listed, but in grey.
    for (const auto& [name, value] : row.GetAttributes())
        m_notifications.AddRow({background, row.IsActive() ? kBlack : kGrey, false, name, value});
}
