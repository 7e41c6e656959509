/*
 * Lists the subfolders and matching files of one folder and turns what stands in the name field
 * into a path. Show fills the list and sets m_folder, against which GetNamedPath resolves the
 * name. Selecting an entry only changes the name field, which OnOK then reads: a folder is usually
 * entered, anything else goes to Accept, which a derived class can refuse. Until then m_path holds
 * just the proposed name.
 */
#include "ZOUI/Files/FileBrowser.h"

#include "JAx/String.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/System/Path.h"
#include "ZOUI/Files/FolderContent.h"
#include "ZOUI/Resources.h"

#include <fnmatch.h>
#include <sstream>

BEGIN_MESSAGE_MAP(ZOxFileBrowser, CDialog)
ON_CONTROL(LBN_SELCHANGE, IDC_FILE_LIST, OnSelect)
ON_CONTROL(LBN_DBLCLK, IDC_FILE_LIST, OnOK)
ON_CONTROL(CBN_SELCHANGE, IDC_FILE_TYPES, OnTypeChosen)
ON_COMMAND(IDC_FILE_UP, OnUp)
ON_CONTROL(EN_CHANGE, IDC_FILE_NAME, OnNameChange)
END_MESSAGE_MAP()

bool ZOxFileBrowser::FileType::Includes(const std::wstring& file) const
{
    const std::string name = JAx::MakeNarrowString(file);
    std::istringstream all(patterns);
    // "*.*" is tested apart because fnmatch wants a dot for it, so that "README" would be left
    // out. Case doesn't count: "*.txt" takes "A.TXT".
    for (std::string pattern; std::getline(all, pattern, ';');)
        if (pattern == "*.*" || fnmatch(pattern.c_str(), name.c_str(), FNM_CASEFOLD) == 0)
            return true;
    return false;
}

ZOxFileBrowser::ZOxFileBrowser(std::wstring_view title, Purpose purpose, const std::filesystem::path& start,
                               std::wstring_view filter)
    : CDialog(IDD_FILE), m_title(title), m_purpose(purpose)
{
    std::wistringstream parts{std::wstring(filter)};
    for (std::wstring name, patterns; std::getline(parts, name, L'|') && std::getline(parts, patterns, L'|');)
        m_types.push_back({name, JAx::MakeNarrowString(patterns)});
    std::error_code error;
    m_path = std::filesystem::current_path(error);
    // An absolute start replaces the current folder, a relative one continues it.
    if (!start.empty())
        m_path /= start;
    const bool isFolder = std::filesystem::is_directory(m_path, error);
    // "parts/" has no filename, so parent_path only drops the slash; for "parts/a.txt", which is
    // no folder, it gives "parts", and "a.txt" becomes the proposed name.
    m_folder = isFolder && m_path.has_filename() ? m_path : m_path.parent_path(); // without a slash at the end
    m_path = isFolder ? std::filesystem::path() : m_path.filename();
}

BOOL ZOxFileBrowser::OnInitDialog()
{
    CDialog::OnInitDialog();
    SetWindowText(m_title);
    m_list.SubclassDlgItem(IDC_FILE_LIST, this);
    m_typeBox.SubclassDlgItem(IDC_FILE_TYPES, this);
    for (const FileType& type : m_types)
        m_typeBox.AddString(type.name);
    // This has to come before Show, which reads the selection to filter the files. An index out of
    // range selects the first type.
    m_typeBox.SetCurSel(m_type >= 0 && m_type < int(m_types.size()) ? m_type : 0);
    m_typeBox.ShowWindow(m_types.empty() ? SW_HIDE : SW_SHOW);
    CString accept;
    accept.LoadString(m_purpose == Purpose::Save ? IDS_FILE_SAVE : IDS_FILE_OPEN);
    SetDlgItemText(IDOK, accept);
    Show(m_folder);
    SetDlgItemText(IDC_FILE_NAME, FromPath(m_path));
    GetDlgItem(IDC_FILE_NAME)->SetFocus();
    GetDlgItem(IDC_FILE_NAME)->SendMessage(EM_SETSEL, 0, -1);
    // FALSE keeps the focus on the name field, where it was just set.
    return FALSE;
}

void ZOxFileBrowser::Show(const std::filesystem::path& folder)
{
    const FolderContent content(folder);
    m_folder = folder;
    SetDlgItemText(IDC_FILE_FOLDER, FromPath(folder));
    m_list.ResetContent();
    // The slash marks a folder; OnSelect tells folders from files by it.
    for (const std::wstring& name : content.folders)
        m_list.AddString(name + L"/");
    const int type = m_typeBox.GetCurSel();
    for (const std::wstring& name : content.files)
        if (m_purpose != Purpose::Folder && (type < 0 || m_types[type].Includes(name)))
            m_list.AddString(name);
}

void ZOxFileBrowser::OnTypeChosen()
{
    Show(m_folder);
    OnTypeChange(m_typeBox.GetCurSel());
}

void ZOxFileBrowser::OnSelect()
{
    const auto isFolder = [](const CString& name) { return std::wstring_view(name).ends_with(L'/'); };
    CString name, before;
    if (const int index = m_list.GetCurSel(); index >= 0)
        m_list.GetText(index, name);
    GetDlgItemText(IDC_FILE_NAME, before);
    // With "out.txt" in the field, selecting "a/" keeps "out.txt" in m_wanted, and selecting "b/"
    // next doesn't overwrite it with "a/". A selected file makes the old name obsolete. When
    // folders are chosen nothing is kept, because the field must be empty for OK to take the shown
    // one.
    if (!isFolder(name))
        m_wanted = CString();
    else if (!isFolder(before) && m_purpose != Purpose::Folder)
        m_wanted = before;
    SetDlgItemText(IDC_FILE_NAME, name);
}

std::filesystem::path ZOxFileBrowser::GetNamedPath() const
{
    CString name;
    GetDlgItemText(IDC_FILE_NAME, name);
    std::error_code error;
    const std::filesystem::path exact = m_folder / ToPath(name); // blanks around it may be part of a name
    return !name.empty() && std::filesystem::exists(exact, error) ? exact : m_folder / ToPath(name.Trim());
}

// Members of plate.qpk lie in a folder that is called "plate": who types that means the file, if the chosen type says
// how the name goes on.
bool ZOxFileBrowser::IsFileWithoutExtension(const std::filesystem::path& path) const
{
    const int type = m_typeBox.GetCurSel();
    return m_purpose != Purpose::Folder && path.has_filename() && type >= 0 && m_types[type].patterns != "*.*" &&
           std::ranges::any_of(FolderContent(path.parent_path()).files, [&](const std::wstring& name) {
               return ToPath(name).stem() == path.filename() && m_types[type].Includes(name);
           });
}

void ZOxFileBrowser::OnOK()
{
    const std::filesystem::path path = GetNamedPath().lexically_normal();
    std::error_code error;
    // An empty name gives m_folder with a slash at its end, so the comparison adds one too. Only a
    // prompt for a folder takes that as the choice; the others just list the folder again.
    const bool isChosen =
        IsFileWithoutExtension(path) || (m_purpose == Purpose::Folder && path == (m_folder / "").lexically_normal());
    if (std::filesystem::is_directory(path, error) && !isChosen) {
        // A path such as "a/b/.." was normalized to "a/", and m_folder is kept without that slash.
        Show(path.has_filename() ? path : path.parent_path());
        SetDlgItemText(IDC_FILE_NAME, std::exchange(m_wanted, {}));
        return;
    }
    m_path = path;
    if (Accept(m_path))
        CDialog::OnOK();
    else
        GotoDlgCtrl(GetDlgItem(IDC_FILE_NAME));
}
