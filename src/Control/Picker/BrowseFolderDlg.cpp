#include "Control/Picker/BrowseFolderDlg.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "Windows/Question.h"
#include "Windows/TreeView.h"
#include "ZOUI/FolderContent.h"

BEGIN_MESSAGE_MAP(QVxBrowseFolderDlg, CDialog)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_FOLDER_TREE, OnFolderExpanding)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_TREE, OnFolderSelected)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_LOCATIONS, OnLocationSelected)
END_MESSAGE_MAP()

QVxBrowseFolderDlg::QVxBrowseFolderDlg(CWnd* parent) : CDialog(IDD_BROWSE_FOLDER, parent) {}

QVxBrowseFolderDlg::EResult QVxBrowseFolderDlg::Browse()
{
    if (m_isBusy)
        return Busy;
    m_isBusy = true;
    const std::shared_ptr<void> released(nullptr, [this](void*) { m_isBusy = false; });

    if (const auto answer = TakeAnswer({QuestionKind::Folder, {}, JAx::LoadJAxMessage(MSG_FOLDER_CAPTION), {}, {}})) {
        if (*answer == L"Cancel")
            return Cancelled;
        m_path = *answer;
        return Chosen;
    }
    return DoModal() == IDOK ? Chosen : Cancelled;
}

BOOL QVxBrowseFolderDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    m_tree.SubclassDlgItem(IDC_FOLDER_TREE, this);
    m_locations.SubclassDlgItem(IDC_FOLDER_LOCATIONS, this);
    SetDlgItemText(IDC_FOLDER_CAPTION, JAx::LoadJAxMessage(MSG_FOLDER_CAPTION));
    SetDlgItemText(IDC_FOLDER_PATH, JAx::LoadJAxMessage(MSG_FOLDER_NO_PATH));
    m_folders.clear();
    AddFolder("/", L"/", TVI_ROOT);
    m_locations.Initialize();

    std::error_code error;
    SelectFolder(m_path.IsEmpty() ? std::filesystem::current_path(error) : std::filesystem::path(m_path.c_str()));
    m_locations.SetFocus();
    return FALSE;
}

void QVxBrowseFolderDlg::OnOK()
{
    if (const CString folder = GetSelectedFolder(); !folder.IsEmpty()) {
        m_path = folder;
        CDialog::OnOK();
    }
}

// --- The tree --------------------------------------------------------------------------------------------------------

void QVxBrowseFolderDlg::AddFolder(const std::filesystem::path& path, const CString& name, HTREEITEM parent)
{
    std::wstring text = name;
    TVINSERTSTRUCT insert;
    insert.hParent = parent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_CHILDREN | TVIF_PARAM;
    insert.item.pszText = text.data();
    insert.item.cChildren = !FolderContent(path).folders.empty();
    insert.item.lParam = static_cast<LPARAM>(m_folders.size());
    m_folders.push_back(path);
    m_tree.InsertItem(&insert);
}

void QVxBrowseFolderDlg::FillFolder(HTREEITEM item)
{
    if (m_tree.ItemHasChildren(item))
        return;
    const std::filesystem::path folder = m_folders[m_tree.GetItemData(item)];
    for (const std::wstring& name : FolderContent(folder).folders)
        AddFolder(folder / name, name, item);
}

void QVxBrowseFolderDlg::SelectFolder(const std::filesystem::path& path)
{
    HTREEITEM found = m_tree.GetRootItem();
    for (const std::filesystem::path& part : path.lexically_normal().relative_path()) {
        FillFolder(found);
        HTREEITEM next = m_tree.GetChildItem(found);
        while (next && m_tree.GetItemText(next) != part.wstring())
            next = m_tree.GetNextSiblingItem(next);
        if (!next)
            break;
        m_tree.Expand(found, TVE_EXPAND);
        found = next;
    }
    m_tree.SelectItem(found);
    m_tree.EnsureVisible(found);
}

CString QVxBrowseFolderDlg::GetSelectedFolder() const
{
    const HTREEITEM selected = m_tree.GetSelectedItem();
    return selected ? CString(m_folders[m_tree.GetItemData(selected)].wstring()) : CString();
}

void QVxBrowseFolderDlg::OnFolderExpanding(NMHDR* header, LRESULT* result)
{
    *result = 0;
    FillFolder(reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem);
}

// --- Each tree follows the other -------------------------------------------------------------------------------------

void QVxBrowseFolderDlg::OnFolderSelected(NMHDR*, LRESULT* result)
{
    *result = 0;
    const CString path = GetSelectedFolder();
    SetDlgItemText(IDC_FOLDER_PATH, path);
    if (std::exchange(m_isSyncing, true))
        return;
    m_locations.UpdateLocation(path);
    m_locations.MarkFirstResolved(path);
    m_isSyncing = false;
}

void QVxBrowseFolderDlg::OnLocationSelected(NMHDR*, LRESULT* result)
{
    *result = 0;
    const ZOxProjectPathInfo* project = m_isSyncing ? nullptr : m_locations.GetSelectedProject();
    if (!project)
        return;
    m_isSyncing = true;
    SelectFolder(project->Path().c_str());
    m_locations.MarkFirstResolved(project->Path());
    m_isSyncing = false;
}
