#include "Command/Document/Linked/ResolveOleLinksDlg.h"

#include "Command/Document/Linked/Resources.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "MFC/DC.h"
#include "MFC/Resources.h"
#include "QvSrv/Linked/DeleteRefdFileRequest.h"
#include "QvSrv/Linked/OleEntryRequests.h"
#include "Scene/Special/Linked/Resources.h"
#include "ZOSrv/Linked/LinkManager.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxResolveOleLinksDlg, CDialog)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_RESOLVE_LINKS_LIST, OnItemChanged)
ON_BN_CLICKED(IDC_RESOLVE_LINKS_DELETE, OnDeleteLink)
END_MESSAGE_MAP()

namespace {

enum Column : int
{
    NameColumn,
    TypeColumn,
    SizeColumn,
    StatusColumn,
    OriginatorColumn, // for developers
};

bool IsEmbedded(const QVxOleLinkEntry& entry)
{
    return entry.item && !entry.item->IsLink();
}

bool IsEntryFound(const QVxOleLinkEntry& entry)
{
    return IsEmbedded(entry) || (entry.item && entry.file && entry.file->IsFound());
}

std::wstring GetEntryName(const QVxOleLinkEntry& entry, bool isFull)
{
    return entry.item ? entry.item->GetDisplayName(isFull) : entry.file->GetPath();
}

CString GetUserTypeText(const QVxOleLinkEntry& entry, ZOxOleClientItem::EUserType form)
{
    if (entry.item)
        return entry.item->GetUserType(form);
    CString unknown;
    unknown.LoadString(IDS_UNKNOWN_TYPE);
    return unknown;
}

std::wstring SplitColumnTitle(std::wstring& rest)
{
    const size_t bar = rest.find(L'|');
    const std::wstring title = rest.substr(0, bar);
    rest.erase(0, bar == rest.npos ? bar : bar + 1);
    return title;
}

} // namespace

QVxResolveOleLinksDlg::QVxResolveOleLinksDlg(ZOxSceneDoc* document, CWnd* parent)
    : CDialog(IDD_RESOLVE_LINKS, parent), m_document(document),
      m_showsOriginators(JAxUtil::IsEnvVarDefined("ZedadaroDiagnostics"))
{
}

void QVxResolveOleLinksDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_RESOLVE_LINKS_LIST, m_list);
}

BOOL QVxResolveOleLinksDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    BuildColumns();
    FillList();
    for (int column = 0; column < m_list.GetHeaderCtrl()->GetItemCount(); ++column)
        m_list.SetColumnWidth(column, LVSCW_AUTOSIZE_USEHEADER);
    return TRUE;
}

void QVxResolveOleLinksDlg::BuildColumns()
{
    m_list.SetExtendedStyle(m_list.GetExtendedStyle() | LVS_EX_FULLROWSELECT);
    std::wstring titles = JAxUtil::LoadJAxMessage(MSG_RESOLVE_LINKS_COLUMNS);
    for (const int column : {NameColumn, TypeColumn, SizeColumn, StatusColumn})
        m_list.InsertColumn(column, SplitColumnTitle(titles), column == SizeColumn ? LVCFMT_RIGHT : LVCFMT_LEFT);
    if (m_showsOriginators)
        m_list.InsertColumn(OriginatorColumn, titles);
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxResolveOleLinksDlg::GatherEntries()
{
    m_entries.clear();
    for (POSITION position = m_document->GetStartPosition(); position;) {
        if (ZOxOleClientItem* item = m_document->GetNextClientItem(position); item->IsFromFile())
            m_entries.push_back({item, item->GetRefdFile()});
    }
    // Drawings of the other CAD program that nothing shows were imported, and are no links of the user.
    for (const TQuRef<ZOxRefdFile>& file : ZOxRefdFile::GetAll(m_document->GetTQuDb()))
        if (!file->GetCntrItem() && !file->IsOfOtherProgram())
            m_entries.push_back({nullptr, file});
}

void QVxResolveOleLinksDlg::FillList()
{
    m_list.DeleteAllItems();
    if (m_document)
        GatherEntries();
    CRect list;
    m_list.GetClientRect(&list);
    for (size_t i = 0; i < m_entries.size(); ++i)
        AddRow(i, list.Width() / 3);
    ShowEntry(nullptr);
}

void QVxResolveOleLinksDlg::AddRow(size_t index, int nameWidth)
{
    const QVxOleLinkEntry& entry = m_entries[index];
    std::wstring name = GetEntryName(entry, false);
    if (!IsEmbedded(entry)) {
        CClientDC dc(&m_list);
        dc.SelectObject(m_list.GetFont());
        CRect room(0, 0, nameWidth, 0);
        DrawTextW(dc, name, room, DT_CALCRECT | DT_SINGLELINE | DT_NOPREFIX | DT_PATH_ELLIPSIS | DT_MODIFYSTRING);
    }
    const int row = m_list.InsertItem(0, name);
    m_list.SetItemData(row, index);
    m_list.SetItemText(row, TypeColumn, GetUserTypeText(entry, ZOxOleClientItem::ShortUserType));
    m_list.SetItemText(row, SizeColumn, std::to_wstring(entry.item ? entry.item->GetSize() : 0));
    m_list.SetItemText(
        row, StatusColumn,
        JAxUtil::LoadJAxMessage(IsEntryFound(entry) ? MSG_RESOLVE_LINKS_FOUND : MSG_RESOLVE_LINKS_MISSING));
    if (m_showsOriginators && entry.item)
        m_list.SetItemText(row, OriginatorColumn, entry.item->Originator());
}

void QVxResolveOleLinksDlg::ShowEntry(const QVxOleLinkEntry* entry)
{
    SetDlgItemText(IDC_RESOLVE_LINKS_NAME, entry ? GetEntryName(*entry, true) : std::wstring());
    SetDlgItemText(IDC_RESOLVE_LINKS_TYPE,
                   entry && entry->item ? GetUserTypeText(*entry, ZOxOleClientItem::FullUserType) : CString());
    GetDlgItem(IDC_RESOLVE_LINKS_DELETE)->EnableWindow(entry && !IsEmbedded(*entry));
}

void QVxResolveOleLinksDlg::OnItemChanged(NMHDR* header, LRESULT* result)
{
    const auto& change = *reinterpret_cast<const NMLISTVIEW*>(header);
    ShowEntry(change.uNewState & LVIS_SELECTED ? &m_entries[size_t(change.lParam)] : nullptr);
    *result = 0;
}

// --- Deleting --------------------------------------------------------------------------------------------------------

void QVxResolveOleLinksDlg::OnDeleteLink()
{
    const int row = m_list.GetNextItem(-1, LVNI_SELECTED);
    if (row < 0)
        return;
    const QVxOleLinkEntry entry = m_entries[m_list.GetItemData(row)];
    const bool isKnown = entry.item && m_document->GetLinkManager()->GetLinkInfo(entry.item->GetItemNumber());
    const uint32_t question = isKnown ? uint32_t(MSG_DELETE_LINK) : uint32_t(MSG_RESOLVE_LINKS_DELETE);
    if (AfxMessageBox(JAxUtil::LoadJAxMessage(question), MB_YESNO) != IDYES)
        return;

    if (entry.item)
        m_document->ProcessChangeRequest(*MakeCounted<QVxDeleteOleLinkEmbedEntryRequest>(entry.item));
    else
        m_document->ProcessChangeRequest(*MakeCounted<QVxDeleteRefdFileRequest>(entry.file));
    m_document->UpdateViews(ZOX_UPDATE_SCENE);
    FillList();
}
