/*
 * Lets the user choose a member of a family by its keys, in a tree or in the table itself, and
 * type what the member leaves open. The dialog works on data that either a command state or the
 * dialog itself owns. The chosen row in that data is what the three tabs share: each is brought to
 * it when it is shown, and FollowTable finds it again after the table has changed. OK first runs
 * PrepareToPlace, which takes over and checks what was typed, and then hands the member to the
 * taker or the state; if that fails, RefuseMember opens the choice again.
 */
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/PlaceDeselDlgState.h"
#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/UndoRequest.h"
#include "ZOUI/UIUtil.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/Desel.h"

BEGIN_MESSAGE_MAP(QVxPlaceDeselDlg, QVxDialog)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
ON_WM_PAINT()
ON_WM_NCHITTEST()
ON_WM_HELPINFO()
ON_BN_CLICKED(IDC_MEMBER_REFRESH, OnRefresh)
ON_BN_CLICKED(IDC_MEMBER_HELP_ITEM, OnShowCatalogItemHelp)
ON_BN_CLICKED(IDC_MEMBER_NEW_ROW, OnNewRow)
ON_BN_CLICKED(IDC_MEMBER_BROWSE, OnBrowseFilename)
ON_NOTIFY(TCN_SELCHANGE, IDC_MEMBER_TABS, OnTabSelChange)
ON_NOTIFY(TVN_SELCHANGED, IDC_MEMBER_TREE, OnSelChangedKeyTree)
ON_NOTIFY(LVN_GETDISPINFO, IDC_MEMBER_KEYS, OnGetDispInfoPrimaryKey)
ON_NOTIFY(LCN_GETCELLEDITOR, IDC_MEMBER_KEYS, OnGetCellEditorPrimaryKey)
ON_NOTIFY(LVN_GETDISPINFO, IDC_MEMBER_CUSTOM_VALUES, OnGetDispInfoSecondaryKey)
ON_NOTIFY(LCN_GETCELLEDITOR, IDC_MEMBER_CUSTOM_VALUES, OnGetCellEditorSecondaryKey)
ON_NOTIFY(LCN_RELEASECELLEDITOR, IDC_MEMBER_CUSTOM_VALUES, OnReleaseCellEditorSecondaryKey)
END_MESSAGE_MAP()

static std::unique_ptr<QVxPlaceDeselDlgData> MakeData(const TQuRef<KYxComponent>& component,
                                                      const TQuRef<KYxDeselTable>& table)
{
    // For a dialog without a command state, which has no data from outside and so must own its
    // own.
    auto data = std::make_unique<QVxPlaceDeselDlgData>();
    data->SetComponent(component);
    data->SetTable(table);
    return data;
}

// m_data points into m_ownData when there is one. This needs m_ownData to be initialized first,
// and members are initialized in the order in which the class declares them.
QVxPlaceDeselDlg::QVxPlaceDeselDlg(QVxPlaceDeselDlgState* state, std::unique_ptr<QVxPlaceDeselDlgData> ownData,
                                   QVxPlaceDeselDlgData* data, bool isModal, bool isTableOnly, CWnd* parent)
    : QVxDialog(isTableOnly ? IDD_PLACE_TABLE_MEMBER : IDD_PLACE_MEMBER, state, parent), m_state(state),
      m_ownData(std::move(ownData)), m_data(m_ownData ? m_ownData.get() : data), m_isModal(isModal),
      m_isTableOnly(isTableOnly)
{
    m_valueEdit.SetFlyOutPresent(false);
    m_stepEdit.SetFlyOutPresent(false);
}

// The caller owns these data and must keep them as long as the dialog.
QVxPlaceDeselDlg::QVxPlaceDeselDlg(QVxPlaceDeselDlgState& state, QVxPlaceDeselDlgData& data, bool isModal,
                                   bool isTableOnly)
    : QVxPlaceDeselDlg(&state, nullptr, &data, isModal, isTableOnly, nullptr)
{
}

QVxPlaceDeselDlg::QVxPlaceDeselDlg(const TQuRef<KYxComponent>& component, const TQuRef<KYxDeselTable>& table,
                                   bool isModal, bool isTableOnly, CWnd* parent)
    : QVxPlaceDeselDlg(nullptr, MakeData(component, table), nullptr, isModal, isTableOnly, parent)
{
}

QVxPlaceDeselDlg::~QVxPlaceDeselDlg() = default;

ZOxSceneDoc* QVxPlaceDeselDlg::GetFamily() const
{
    return m_data->GetComponent() ? KAxDocUtil::DocumentOf(m_data->GetComponent()) : nullptr;
}

TQuRef<KYxFragment> QVxPlaceDeselDlg::GetFragment() const
{
    return m_data->GetComponent() ? m_data->GetComponent()->GetFragment() : nullptr;
}

// The row is always stored, but the preview changes only when there is a state to show it and
// previews are allowed.
void QVxPlaceDeselDlg::SetChosenRow(int row, bool isFileChosen)
{
    m_data->SetCurRowSelected(row);
    if (m_allowsPreview && m_state)
        m_state->ResetComponentPreview(row, isFileChosen);
}

// --- Opening ---------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MEMBER_TABS, m_tabs);
    DDX_Control(exchange, IDC_MEMBER_KEYS, m_keyList);
    DDX_Control(exchange, IDC_MEMBER_TREE, m_keyTree);
    DDX_Control(exchange, IDC_MEMBER_HELP_ITEM, m_helpItem);
    DDX_Control(exchange, IDC_MEMBER_REFRESH, m_refresh);
    // The table-only form is used without this list, and binding a control that the form doesn't
    // have would fail.
    if (!m_isTableOnly)
        DDX_Control(exchange, IDC_MEMBER_CUSTOM_VALUES, m_customList);
}

// OnInitDialog has already run when the base call returns, so a refused file is known here. The
// window is then destroyed, and the state hears first that it is finished. FALSE tells the caller
// that there is no dialog.
BOOL QVxPlaceDeselDlg::CreateModeless()
{
    if (!QVxDialog::CreateModeless())
        return FALSE;
    if (!m_isFileRefused)
        return TRUE;
    if (m_state)
        m_state->SetFinished(true);
    DestroyWindow();
    return FALSE;
}

BOOL QVxPlaceDeselDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    SendMessage(WM_SETICON, FALSE, reinterpret_cast<LPARAM>(AfxGetApp()->LoadIcon(IDI_MEMBER)));
    CRect client;
    GetClientRect(&client);
    // The size from the resource is also the smallest one.
    m_minimumClient = m_client = client.Size();
    InitTabs();
    // EndDialog is for modal dialogs only; CreateModeless handles a refusal in the other case.
    if (!InitUI() && m_isModal)
        EndDialog(IDCANCEL);
    return result;
}

void QVxPlaceDeselDlg::InitTabs()
{
    // The order must be that of ETab, because ShowTab is called with the index of the tab.
    for (const UINT title : {MSG_MEMBER_KEYS_TAB, MSG_MEMBER_TREE_TAB, MSG_MEMBER_TABLE_TAB})
        m_tabs.InsertItem(m_tabs.GetItemCount(), JAxUtil::LoadJAxMessage(title));
}

bool QVxPlaceDeselDlg::InitUI()
{
    const ZOxSceneDoc* const family = GetFamily();
    CString title;
    GetWindowText(title);
    if (TQuRefCast<KYxAssembly>(m_data->GetComponent()))
        title = JAxUtil::LoadJAxMessage(MSG_MEMBER_OF_ASSEMBLY);
    SetWindowText(title + L" : " + family->GetTitle());
    m_helpItem.SetIcon(IDI_MEMBER_HELP_ITEM);

    // Comes before the lists and the table are filled, since the row is checked against this copy
    // below.
    m_members.Read(m_data->GetTable());
    InitTable();
    InitializeKeyLabels();
    m_keyList.InsertColumns();
    if (!m_isTableOnly) {
        m_customList.InsertColumns();
        InitFileName();
    }

    // A row that was chosen earlier is kept if it is still a member; otherwise the default row of
    // the table is used.
    int row = m_data->CurRowSelected();
    if (!m_members.HasMember(row))
        row = QVxPartDeselUtil::GetDefaultRow(m_data->GetTable());
    SelectRow(row);
    UpdateAllKeys(row);
    UpdateAllAllKeys();
    if (!m_isTableOnly) {
        DrawTable();
        SelectMember(row);
    }
    m_keyList.ShowSortArrow();
    if (!m_isTableOnly)
        m_customList.ShowSortArrow();
    SetChosenRow(row);
    // Until now tab changes and FollowTable do nothing, as they would meet half-filled controls.
    m_isUIReady = true;
    UpdateUI();
    ShowTab(KeysTab);
    return !m_isFileRefused;
}

void QVxPlaceDeselDlg::FollowTable()
{
    const TQuRef<KYxDeselTable>& table = m_data->GetTable();
    if (!m_hWnd || !m_isUIReady)
        return;
    // With the labels alone there is nothing left to choose. The cancel is posted, not sent, so
    // that the dialog closes only after the present call has returned.
    if (!table || !GetFamily() || table->NumRows() < 2) {
        PostMessage(WM_COMMAND, IDCANCEL);
        return;
    }
    // The id must be taken before Read, as row numbers shift: if a row is inserted above the
    // member in row 3, FindRow then gives 4 for the same id.
    const uint32_t chosen = m_members.GetRowId(m_data->CurRowSelected());
    if (!m_members.Read(table))
        return;
    m_keyList.EndEditCell(FALSE);
    if (!m_isTableOnly)
        m_customList.EndEditCell(FALSE);
    int row = m_members.FindRow(chosen);
    if (row < 0) {
        m_isRowLocked = false; // the member that was placed is gone
        row = QVxPartDeselUtil::GetDefaultRow(table);
    }
    InitializeKeyLabels();
    SelectRow(row);
    UpdateAllKeys(row);
    UpdateAllAllKeys();
    m_keyTree.DeleteAllItems();
    // ShowTab below builds the tree again if its tab is in front; otherwise that waits until the
    // user goes there.
    m_isTreeBuilt = false;
    // A table that was never shown is still left to ShowTab to fill.
    if (m_isTableFilled)
        DrawTable();
    SetChosenRow(row);
    ShowTab(m_tab);
    SelectMember(row);
    UpdateUI();
    RedrawLists();
}

// --- Tabs ------------------------------------------------------------------------------------------------------------

static void ShowAndEnable(CWnd& control, bool show, bool enable)
{
    control.EnableWindow(enable);
    control.ShowWindow(show ? SW_SHOW : SW_HIDE);
}

CWnd& QVxPlaceDeselDlg::GetControl(ETab tab)
{
    if (tab == KeysTab)
        return m_keyList;
    return tab == TreeTab ? static_cast<CWnd&>(m_keyTree) : m_grid;
}

void QVxPlaceDeselDlg::ShowControls(ETab tab, bool show)
{
    CWnd& control = GetControl(tab);
    // A locked row shows its controls but doesn't let the user change them.
    ShowAndEnable(control, show, show && !m_isRowLocked);
    if (m_isTableOnly) {
        GetDlgItem(IDC_MEMBER_NEW_ROW)->EnableWindow(show && tab == TableTab && m_isNewRowAllowed);
        return;
    }
    // The keys and the tree share this list, and the table tab doesn't touch it.
    if (tab != TableTab)
        ShowAndEnable(m_customList, show, show && !m_isRowLocked);
    UpdateFileNameControls(show);
}

void QVxPlaceDeselDlg::OnTabSelChange(NMHDR*, LRESULT* result)
{
    *result = 0;
    if (m_isUIReady)
        ShowTab(ETab(m_tabs.GetCurSel()));
}

void QVxPlaceDeselDlg::ShowTab(ETab tab)
{
    // Ends what is being typed in the list and the grid before the tab changes.
    if (!m_isTableOnly)
        m_customList.EndEditCell(TRUE);
    m_grid.EndEditing();
    const int row = m_data->CurRowSelected();
    if (tab == TreeTab) {
        // Tree and table are filled only when their tab is first shown, which spares the work for
        // users who stay with the keys.
        if (!m_isTreeBuilt)
            InitKeyTree();
        SelectItemInTree(row);
    } else if (tab == TableTab) {
        // The row is selected here by the program and not by the user, so the flag is off until
        // that is done.
        m_honoursTableSelection = false;
        if (!m_isTableFilled) {
            GetSchemedStrings();
            DrawTable();
        }
        SelectMember(row);
        m_honoursTableSelection = true;
    }
    m_tab = tab;
    // Hiding has to come before showing: on the way to the keys, hiding the tree also hides the
    // list of custom values, and the last call brings it back.
    for (const ETab other : {TableTab, TreeTab, KeysTab})
        if (other != tab)
            ShowControls(other, false);
    ShowControls(tab, true);
    // InitUI comes here before the dialog is on the screen, when the focus can't be set yet.
    if (IsWindowVisible())
        GetControl(tab).SetFocus();
    RedrawLists();
}

void QVxPlaceDeselDlg::RedrawLists()
{
    m_keyList.Invalidate();
    m_keyTree.Invalidate();
    if (!m_isTableOnly)
        m_customList.Invalidate();
}

BOOL QVxPlaceDeselDlg::PreTranslateMessage(MSG* message)
{
    // The flag is cleared first, so the cancel is posted only once however many messages still
    // arrive.
    if (m_isUIReady && !m_data->GetTable()) { // the family was closed
        m_isUIReady = false;
        PostMessage(WM_COMMAND, IDCANCEL);
        return TRUE;
    }
    const WPARAM key = message->wParam;
    // GetKeyState is negative while a key is down. Only Ctrl with Tab, Page Up or Page Down is
    // handled here.
    if (message->message != WM_KEYDOWN || GetKeyState(VK_CONTROL) >= 0 ||
        (key != VK_TAB && key != VK_PRIOR && key != VK_NEXT))
        return QVxDialog::PreTranslateMessage(message);
    // Going back is a step of count − 1, which avoids a negative index: with three tabs, Shift
    // from tab 0 gives (0 + 2) % 3 = 2, the last one.
    const int count = m_tabs.GetItemCount(), step = GetKeyState(VK_SHIFT) < 0 ? count - 1 : 1;
    m_tabs.SetCurSel((m_tabs.GetCurSel() + step) % count);
    // SetCurSel sends no TCN_SELCHANGE, so the tab must be shown by hand.
    ShowTab(ETab(m_tabs.GetCurSel()));
    return TRUE;
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::UpdateUI()
{
    const bool hasHelp = FindHelpItem() != nullptr;
    ShowAndEnable(m_helpItem, hasHelp, hasHelp);
    ShowAndEnable(m_refresh, false, false); // the preview always follows
    if (m_isTableOnly) {
        // Each update takes the permission for a new row back.
        m_isNewRowAllowed = false;
        GetDlgItem(IDC_MEMBER_NEW_ROW)->EnableWindow(FALSE);
    }

    // Otherwise the user places members by clicks, as many as he wants.
    const bool isAnswer = m_isModal || (m_state && m_state->EmptyAssembly());
    // A file name is asked for only while its field is both visible and unlocked; in any other
    // state OK doesn't wait for it.
    const bool hasFile = m_isTableOnly || m_isFileNameSet || m_fileNameLock != (Unlocked | Visible);
    GetDlgItem(IDOK)->EnableWindow(isAnswer && m_data->CurRowSelected() != -1 && hasFile);
    // Done appears only when OK is no answer and something has been prepared for placing, since
    // leaving then no longer calls off the whole command.
    SetDlgItemText(IDCANCEL,
                   JAxUtil::LoadJAxMessage(isAnswer || !m_isPlacingPrepared ? MSG_MEMBER_CANCEL : MSG_MEMBER_DONE));

    m_keyList.EnableWindow(!m_isRowLocked);
    m_keyTree.EnableWindow(!m_isRowLocked);
    m_grid.EnableWindow(!m_isRowLocked);
    if (!m_isTableOnly)
        m_customList.EnableWindow(!m_isRowLocked);
}

void QVxPlaceDeselDlg::SetRowLock(bool isLocked)
{
    // Only notes the lock. The controls follow with the next UpdateUI or ShowTab.
    m_isRowLocked = isLocked;
}

void QVxPlaceDeselDlg::RefuseMember()
{
    SetRowLock(false);
    // The flag is cleared as it is read, so a second refusal doesn't undo an earlier, unrelated
    // change.
    if (std::exchange(m_isMemberTyped, false)) { // the family doesn't keep one that can't be made
        const auto undo = MakeCounted<ZOxUndoRequest>();
        undo->Choose(GetFamily());
        GetFamily()->ProcessNoTxnRequest(*undo);
        FollowTable();
    }
    // Needed even after FollowTable, which returns early when the table turns out unchanged.
    UpdateUI();
}

void QVxPlaceDeselDlg::OnOK()
{
    if (!PrepareToPlace(true))
        return;
    // Without a taker the member counts as taken.
    bool isTaken = !m_take || m_take();
    // In an empty assembly OK places the member itself, and whether the dialog closes is then up
    // to the state.
    if (!m_isModal && m_state && m_state->EmptyAssembly()) {
        m_state->PlaceComponent();
        isTaken = m_state->CloseAfterPlace();
    }
    if (isTaken)
        QVxDialog::OnOK();
    else
        RefuseMember();
}

bool QVxPlaceDeselDlg::PrepareToPlace(bool showWarnings)
{
    // Open edits are ended first, so that the checks below see the text that was typed last.
    m_grid.EndEditing();
    if (!m_isTableOnly)
        m_customList.EndEditCell(TRUE);
    // Counted before TakeTypedRow, which may add a member: 5 rows before and 6 after mean that the
    // typed one is new, and RefuseMember will undo it if it can't be made.
    const int members = m_members.CountRows();
    if (!TakeTypedRow() || m_data->CurRowSelected() < 1)
        return false;
    m_isMemberTyped = m_members.CountRows() > members;
    // Keys whose column is −1 have no value to check. The first bad one stops the preparation, and
    // the user is told only if warnings are wanted.
    for (const Key& key : m_keys)
        if (key.column != -1 && !QVxPartDeselUtil::IsValidKeyValue(key.value, key.column, m_data->GetTable())) {
            if (showWarnings)
                WarningKeyValue(key.column);
            return false;
        }
    if (!VerifyCustomValues(showWarnings))
        return false;
    if (!m_isTableOnly) {
        TakeTypedFileName();
        // Locked only after all checks have passed, so a bad value leaves the row open to be
        // corrected.
        m_isRowLocked = true;
        DrawTable();
        SelectMember(m_data->CurRowSelected());
    }
    m_isPlacingPrepared = true;
    UpdateUI();
    return true;
}

void QVxPlaceDeselDlg::WarningKeyValue(int column) const
{
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_MEMBER_BAD_KEY) + L" [ " + GetColumnLabel(column) + L" ]");
}

void QVxPlaceDeselDlg::OnRefresh()
{
    // Without a state there is no preview to renew.
    if (m_state)
        m_state->InitiateNewRowSelect(true);
}

// --- Help ------------------------------------------------------------------------------------------------------------

ZOxOleClientItem* QVxPlaceDeselDlg::FindHelpItem() const
{
    const ZOxSceneDoc* const family = GetFamily();
    // The family names its help item, and that name is compared with the display names of the
    // objects embedded in the document. An empty name means that there is no help.
    const auto* desel = TQu::InterfaceSet(m_data->GetComponent()).Find<QOxDesel>(JAxGuidForQOxDesel);
    const std::wstring name = family && desel ? desel->GetHelpItem() : std::wstring();
    if (name.empty())
        return nullptr;
    POSITION position = family->GetStartPosition();
    // GetNextClientItem moves the position on and gives null after the last item, which ends the
    // loop.
    while (ZOxOleClientItem* item = family->GetNextClientItem(position))
        if (item->GetDisplayName(false) == name)
            return item;
    return nullptr;
}

void QVxPlaceDeselDlg::OnShowCatalogItemHelp()
{
    // Looked up anew at each click, so no pointer is kept to an item that may have been deleted
    // meanwhile.
    if (ZOxOleClientItem* item = FindHelpItem())
        item->DoVerb(ZOxOleClientItem::Open);
}

BOOL QVxPlaceDeselDlg::OnHelpInfo(HELPINFO*)
{
    // Indexed by the tab in front, so the order must be the same as in InitTabs.
    constexpr UINT kTopics[] = {MSG_MEMBER_KEYS_TAB, MSG_MEMBER_TREE_TAB, MSG_MEMBER_TABLE_TAB};
    ZOxUIUtil::CDialogWinHelp(kTopics[m_tab]);
    return TRUE;
}
