#include "DebugCommands/AllocInfo.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "MFC/App.h"
#include "Windows/System/Path.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/SegmentStats.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

static const QVxDebugTool<QVxDebugAllocInfoCmd> s_allocations(19);

BEGIN_MESSAGE_MAP(QVxDebugAllocInfoCmd, ZOxDocCmd)
ON_COMMAND(ID_ALLOC_INFO, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ALLOC_INFO, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CSegTreeCtrl, CTreeCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(AllocInfoDlg, CDialog)
ON_CBN_SELCHANGE(IDC_ALLOC_GROUPS, OnGroupingChanged)
ON_BN_CLICKED(IDC_ALLOC_EACH_CLASS, OnModeChanged)
ON_BN_CLICKED(IDC_ALLOC_SEGMENTS_ONLY, OnModeChanged)
ON_EN_CHANGE(IDC_ALLOC_FILE, OnFileChanged)
ON_BN_CLICKED(IDC_ALLOC_BROWSE, OnBrowse)
ON_BN_CLICKED(IDC_ALLOC_REPORT, OnReport)
END_MESSAGE_MAP()

void QVxDebugAllocInfoCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    AllocInfoDlg(ZOxUtil::GetMainFrameWindow()).DoModal();
}

// --- The tree --------------------------------------------------------------------------------------------------------

void CSegTreeCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    CTreeCtrl::OnLButtonDown(flags, point);
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    if (item && hit & TVHT_ONITEM)
        OnChecked(item);
}

void CSegTreeCtrl::OnKeyDown(UINT key, UINT count, UINT flags)
{
    CTreeCtrl::OnKeyDown(key, count, flags);
    if (const HTREEITEM item = key == VK_SPACE ? GetSelectedItem() : nullptr)
        OnChecked(item);
}

void CSegTreeCtrl::OnChecked(HTREEITEM item)
{
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
        SetCheck(child, GetCheck(item));
    const HTREEITEM parent = GetParentItem(item);
    if (!parent)
        return;
    bool all = true;
    for (HTREEITEM child = GetChildItem(parent); child; child = GetNextSiblingItem(child))
        all = all && GetCheck(child);
    SetCheck(parent, all);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

AllocInfoDlg::AllocInfoDlg(CWnd* parent) : CDialog(IDD_ALLOC_INFO, parent) {}

void AllocInfoDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ALLOC_SEGMENTS, m_tree);
    DDX_Control(exchange, IDC_ALLOC_GROUPS, m_groups);
    DDX_Radio(exchange, IDC_ALLOC_EACH_CLASS, m_mode);
    DDX_Text(exchange, IDC_ALLOC_FILE, m_file);
}

BOOL AllocInfoDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    m_groups.AddString(L"Segment Types");
    m_groups.AddString(L"Documents");
    m_groups.SetCurSel(0);
    FillTree(true);
    OnFileChanged();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void AllocInfoDlg::FillTree(bool refresh)
{
    m_isByDocuments = m_groups.GetCurSel() > 0;
    m_tree.DeleteAllItems();
    const auto& groups =
        m_isByDocuments ? TQuSegmentStats::GetVectorByDocument(refresh) : TQuSegmentStats::GetVectorBySegment(refresh);
    for (const TQuSegmentStats::Group& group : groups) {
        const HTREEITEM item = m_tree.InsertItem(group.name);
        bool all = true;
        for (const auto& entry : group.entries) {
            const HTREEITEM child = m_tree.InsertItem(entry->name, item);
            m_tree.SetItemData(child, reinterpret_cast<uintptr_t>(entry.get()));
            m_tree.SetCheck(child, entry->isSelected);
            all = all && entry->isSelected;
        }
        m_tree.SetCheck(item, all);
    }
}

void AllocInfoDlg::ReadTree()
{
    for (HTREEITEM group = m_tree.GetRootItem(); group; group = m_tree.GetNextSiblingItem(group))
        for (HTREEITEM item = m_tree.GetChildItem(group); item; item = m_tree.GetNextSiblingItem(item))
            reinterpret_cast<TQuSegmentStats::Entry*>(m_tree.GetItemData(item))->isSelected = m_tree.GetCheck(item);
}

void AllocInfoDlg::OnGroupingChanged()
{
    ReadTree();
    FillTree(false);
}

void AllocInfoDlg::OnModeChanged()
{
    UpdateData(TRUE);
    for (const int id :
         {IDC_ALLOC_COLUMNS, IDC_ALLOC_BYTES, IDC_ALLOC_LOWEST_ID, IDC_ALLOC_HIGHEST_ID, IDC_ALLOC_BASE_CLASS})
        GetDlgItem(id)->EnableWindow(m_mode != TQuSegmentStats::SegmentsOnly);
}

void AllocInfoDlg::OnFileChanged()
{
    UpdateData(TRUE);
    GetDlgItem(IDC_ALLOC_REPORT)->EnableWindow(!m_file.empty());
}

void AllocInfoDlg::OnBrowse()
{
    ZOxFileDialog prompt(false, L"csv", {}, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"Comma Separated Value Files (*.csv)|*.csv||");
    if (prompt.DoModal() != IDOK)
        return;
    SetDlgItemText(IDC_ALLOC_FILE, prompt.GetPathName());
    OnFileChanged();
}

void AllocInfoDlg::OnReport()
{
    UpdateData(TRUE);
    ReadTree();
    uint32_t options = 0;
    for (const auto& [id, option] :
         {std::pair(IDC_ALLOC_BYTES, TQuSegmentStats::Bytes), std::pair(IDC_ALLOC_LOWEST_ID, TQuSegmentStats::LowestId),
          std::pair(IDC_ALLOC_HIGHEST_ID, TQuSegmentStats::HighestId),
          std::pair(IDC_ALLOC_BASE_CLASS, TQuSegmentStats::BaseClass)})
        if (m_mode == TQuSegmentStats::EachClass && IsDlgButtonChecked(id))
            options |= option;
    if (!TQuSegmentStats::RunAllocationReport(m_file, m_isByDocuments, TQuSegmentStats::EMode(m_mode), options)) {
        AfxMessageBox(L"Unable to open selected file.");
        return;
    }
    ShellExecute(L"open", ToPath(m_file));
    AfxMessageBox(L"Run Report Complete.");
}
