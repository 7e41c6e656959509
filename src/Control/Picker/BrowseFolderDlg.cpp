/*
 * Lets the user pick a folder from a tree of the file system beside a tree of project locations.
 * Browse takes a prepared answer if there is one and otherwise runs the dialog. Tree items get
 * their children only when they are opened or when SelectFolder walks through them, and each item
 * leads to its path through an index into m_folders. A selection on either side moves the other,
 * with m_isSyncing stopping the echo. OK stores the folder in m_path, which is also where the next
 * showing starts.
 */
#include "Control/Picker/BrowseFolderDlg.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "Util/DialogUtil.h"
#include "Windows/Controls/TreeView.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "ZOUI/Files/FolderContent.h"
#include "ZOUI/Prompter.h"

BEGIN_MESSAGE_MAP(QVxBrowseFolderDlg, QVxResizableDlg)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_FOLDER_TREE, OnFolderExpanding)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_TREE, OnFolderSelected)
ON_NOTIFY(TVN_SELCHANGED, IDC_FOLDER_LOCATIONS, OnLocationSelected)
END_MESSAGE_MAP()

static constexpr QVxResizableDlg::Control kControls[] = {
    {IDOK, 100, 100, 100, 100},
    {IDCANCEL, 100, 100, 100, 100},
    {IDC_FOLDER_LOCATIONS, 0, 0, 0, 100},
    {IDC_FOLDER_CAPTION, 0, 0, 100, 0},
    {IDC_FOLDER_PATH, 0, 0, 100, 0},
    {IDC_FOLDER_TREE, 0, 0, 100, 100},
    {IDC_FOLDER_NAME_LABEL, 0, 100, 0, 100},
    {IDC_FOLDER_NAME, 0, 100, 100, 100},
    {},
};

// Indices into m_images, so they have to follow the order in which OnInitDialog adds the pictures.
enum Picture : int
{
    ProjectPicture,
    FolderPicture,
};

QVxBrowseFolderDlg::QVxBrowseFolderDlg(CWnd* parent) : QVxResizableDlg(IDD_BROWSE_FOLDER, nullptr, parent) {}

QVxBrowseFolderDlg::EResult QVxBrowseFolderDlg::Browse()
{
    if (m_isBusy)
        return Busy;
    m_isBusy = true;
    // A shared_ptr runs its deleter even for a null pointer, so the flag is reset on each way out,
    // exceptions included.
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
    EnableMinSizeCheck(kDivider, true);
    QVxResizableDlg::OnInitDialog();
    RegisterControlMap(kControls);
    m_tree.SubclassDlgItem(IDC_FOLDER_TREE, this);
    m_locations.SubclassDlgItem(IDC_FOLDER_LOCATIONS, this);
    SetDlgItemText(IDC_FOLDER_CAPTION, JAx::LoadJAxMessage(MSG_FOLDER_CAPTION));
    SetDlgItemText(IDC_FOLDER_PATH, JAx::LoadJAxMessage(MSG_FOLDER_NO_PATH));
    // The dialog can be shown again with the same object, so the list of the last showing goes
    // first.
    m_images.DeleteImageList();
    m_images.Create(IDB_PROJECT, 16, 1, RGB(255, 0, 255));
    m_images.Add(QVxDialogUtil::GetIcon(IDI_BROWSE));
    m_tree.SetImageList(&m_images, TVSIL_NORMAL);
    m_locations.SetImageList(&m_images, TVSIL_NORMAL);
    m_locations.SetProjectImage(ProjectPicture);
    m_locations.SetFolderImage(FolderPicture);
    // The tree is new and empty here, so numbering starts again with the root as 0.
    m_folders.clear();
    AddFolder("/", L"/", TVI_ROOT);
    m_locations.Initialize();

    std::error_code error;
    // If the current folder can't be read the path is empty, and SelectFolder then stays at the
    // root.
    SelectFolder(m_path.IsEmpty() ? std::filesystem::current_path(error) : ToPath(m_path));
    m_locations.SetFocus();
    return FALSE;
}

void QVxBrowseFolderDlg::OnOK()
{
    const std::filesystem::path folder = GetWantedFolder();
    std::error_code error;
    // The overload with an error code returns false instead of throwing. An empty path fails here
    // too, and the dialog stays open.
    if (!std::filesystem::is_directory(folder, error)) {
        ZOxPrompter::PromptEx(L"qi_QV_FOLDER_MISSING", this, FromPath(folder));
        return;
    }
    m_path = FromPath(folder);
    QVxResizableDlg::OnOK();
}

// --- The tree --------------------------------------------------------------------------------------------------------

void QVxBrowseFolderDlg::AddFolder(const std::filesystem::path& path, const CString& name, HTREEITEM parent)
{
    std::wstring text = name;
    TVINSERTSTRUCT insert;
    insert.hParent = parent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_CHILDREN | TVIF_PARAM | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    insert.item.pszText = text.data();
    // Gives the item its expand button before any child is inserted, which costs one look into
    // each folder added.
    insert.item.cChildren = !FolderContent(path).folders.empty();
    insert.item.iImage = insert.item.iSelectedImage = FolderPicture;
    insert.item.lParam = static_cast<LPARAM>(m_folders.size());
    m_folders.push_back(path);
    m_tree.InsertItem(&insert);
}

void QVxBrowseFolderDlg::FillFolder(HTREEITEM item)
{
    // Child items that exist already mean the folder was filled before; going on would add them
    // twice.
    if (m_tree.ItemHasChildren(item))
        return;
    // This has to be a copy: AddFolder appends to m_folders, which may move its elements while the
    // loop still needs the path.
    const std::filesystem::path folder = m_folders[m_tree.GetItemData(item)];
    for (const std::wstring& name : FolderContent(folder).folders)
        AddFolder(folder / ToPath(name), name, item);
}

void QVxBrowseFolderDlg::SelectFolder(const std::filesystem::path& path)
{
    HTREEITEM found = m_tree.GetRootItem();
    // Goes down one level per part. For /usr/share/fonts it looks for "usr" below the root, then
    // "share", then "fonts"; if "fonts" isn't there, "share" gets selected. A separator at the end
    // yields an empty last part, which ends the walk in the same way.
    for (const std::filesystem::path& part : path.lexically_normal().relative_path()) {
        FillFolder(found);
        HTREEITEM next = m_tree.GetChildItem(found);
        while (next && m_tree.GetItemText(next) != FromPath(part))
            next = m_tree.GetNextSiblingItem(next);
        if (!next)
            break;
        m_tree.Expand(found, TVE_EXPAND);
        found = next;
    }
    m_tree.SelectItem(found);
    m_tree.EnsureVisible(found);
}

std::filesystem::path QVxBrowseFolderDlg::GetSelectedFolder() const
{
    const HTREEITEM selected = m_tree.GetSelectedItem();
    return selected ? m_folders[m_tree.GetItemData(selected)] : std::filesystem::path();
}

std::filesystem::path QVxBrowseFolderDlg::GetWantedFolder() const
{
    CString name;
    GetDlgItemText(IDC_FOLDER_NAME, name);
    const std::filesystem::path selected = GetSelectedFolder();
    // OnFolderSelected writes the selected item's name into the field, so an unchanged name means
    // that folder itself and not a subfolder with the same name.
    if (name.IsEmpty() || name == m_tree.GetItemText(m_tree.GetSelectedItem()))
        return selected;
    // An absolute name replaces the selected folder. With /usr/share selected, ".." becomes
    // "/usr/", which has no file name, so the return below gives /usr.
    const std::filesystem::path typed = (selected / ToPath(name)).lexically_normal();
    return typed.has_filename() ? typed : typed.parent_path(); // without a separator at the end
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
    const CString path = FromPath(GetSelectedFolder());
    SetDlgItemText(IDC_FOLDER_PATH, path);
    SetDlgItemText(IDC_FOLDER_NAME, m_tree.GetItemText(m_tree.GetSelectedItem()));
    // A previous value of true means that OnLocationSelected caused this change. It resets the
    // flag itself, so it must stay set here.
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
    SelectFolder(ToPath(project->Path()));
    // The nested OnFolderSelected has returned early, so the mark is set here instead.
    m_locations.MarkFirstResolved(project->Path());
    m_isSyncing = false;
}
