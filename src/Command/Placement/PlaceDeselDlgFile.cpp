// The file of the member: its name, and files that hold a member already.
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Preferences/CatalogPreferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Files/FileMetaData.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"
#include "ky/LocalizedStrings.h"
#include "tqu/Desel.h"

namespace {
namespace fs = std::filesystem;

std::wstring GetMemberExtension(const ZOxSceneDoc& family)
{
    // A family without a document template still gets an extension, so the callers can append the
    // result unchecked.
    const ZOxDocTemplate* const type = ZOxDocManager::FindDocTemplate(family);
    return type ? type->extension : L".qpk";
}

std::wstring GetDefaultMemberFolder(const ZOxSceneDoc& family)
{
    // The first project location wins; without any, members go beside the family's own file.
    const std::vector<std::wstring> project = KAxUtil::GetPreferences()->GetProjectPreferences()->GetLocations();
    return project.empty() ? FromPath(ToPath(ZOxDocManager::GetWholePath(family.GetPathName())).parent_path())
                           : project.front();
}

// With the first number from the given one on that no file has; 0 stands for none.
fs::path MakeUniqueMemberFileName(const std::wstring& base, const std::wstring& extension, const std::wstring& folder,
                                  int number)
{
    // With base "Bolt" and number 1 this tries Bolt1, Bolt2 and so on; with 0 it tries Bolt first,
    // then Bolt1.
    for (;; ++number) {
        const fs::path path =
            ToPath(folder) / ToPath(base + (number ? std::to_wstring(number) : std::wstring()) + extension);
        std::error_code error;
        // A document that is open under the path blocks the name even if nothing is on disk yet.
        // With the error code exists() doesn't throw; a path that can't be examined counts as
        // unused.
        if (!KAxUtil::GetDocManager()->FindDocument(FromPath(path)) && !fs::exists(path, error))
            return path;
    }
}

std::wstring GetLabelEnd(const std::wstring& label) // behind the last colon; empty without one
{
    // "Key:Size:Length" gives "Length"; "Length" gives an empty text.
    const size_t colon = label.rfind(L':');
    return colon == std::wstring::npos ? std::wstring() : label.substr(colon + 1);
}

// By the name that a member has recorded for it, maybe in another language. −1 when the table has none.
int FindColumnByLabel(const TQuRef<KYxDeselTable>& table, const std::wstring& name)
{
    const std::wstring end = GetLabelEnd(name);
    // A name without a colon yields no ids, so only an identical label can match it below.
    const std::vector<int> ids =
        end.empty() ? std::vector<int>() : LIxManager::LookupStringId(LIxManager::kTableWords, end);
    for (int column = 0; column < table->NumCols(); ++column) {
        const std::wstring label = QVxPartDeselUtil::GetColumnLabel(table, column);
        if (label == name)
            return column;
        // Labels in different languages match when the words behind their last colons share a
        // string id.
        const std::vector<int> others = LIxManager::LookupStringId(LIxManager::kTableWords, GetLabelEnd(label));
        if (std::ranges::find_first_of(ids, others) != ids.end())
            return column;
    }
    return -1;
}
} // namespace

// --- Controls --------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::SetLockedFilename(bool isLocked, bool isVisible)
{
    // Locked but visible gives 0 | 2 = 2. Locking also marks the name as set, so that
    // InitFileName() shows the caller's name instead of proposing one; unlocking later doesn't
    // take that mark back.
    m_fileNameLock = (isLocked ? 0 : int(Unlocked)) | (isVisible ? int(Visible) : 0);
    m_isFileNameSet |= isLocked;
}

void QVxPlaceDeselDlg::UpdateFileNameControls(bool show)
{
    const bool isShown = show && m_fileNameLock & Visible, isUnlocked = m_fileNameLock & Unlocked;
    const auto set = [&](int id, bool isEnabled) {
        CWnd* const control = GetDlgItem(id);
        control->ShowWindow(isShown ? SW_SHOW : SW_HIDE);
        // A hidden control is disabled as well, since it could otherwise still be reached by its
        // keyboard mnemonic.
        control->EnableWindow(isShown && isEnabled);
    };
    set(IDC_MEMBER_FILE_FRAME, true);
    set(IDC_MEMBER_FILE, isUnlocked && m_isFileNameSet);
    set(IDC_MEMBER_BROWSE, isUnlocked);
}

void QVxPlaceDeselDlg::SetFileName(const std::wstring& path, bool isChosen)
{
    // The field and the data get the same text, which is how TakeTypedFileName() can tell whether
    // the user has edited it. A name that isn't chosen leaves the flags alone, so the next row may
    // replace it.
    SetDlgItemText(IDC_MEMBER_FILE, path);
    m_data->SetUserFileName(path);
    if (!isChosen)
        return;
    m_isFileNameSet = true;
    m_data->SetUserSpecifiedFileName(true);
    // From here on UpdateFileNameFromTable() leaves the name as it is.
    m_data->SetShouldGenerateFileName(false);
}

// --- Proposals -------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::ProposeFileName()
{
    // The family must be open. One that was never saved has no path and lends its title. Counting
    // from 1 turns Bolt into Bolt1, so the proposal differs from the family's own name.
    const ZOxSceneDoc& family = *GetFamily();
    const std::wstring base = FromPath(ToPath(family.GetPathName()).stem());
    SetFileName(FromPath(MakeUniqueMemberFileName(base.empty() ? family.GetTitle() : base, GetMemberExtension(family),
                                                  GetDefaultMemberFolder(family), 1)),
                false);
}

void QVxPlaceDeselDlg::InitFileName()
{
    // The name came from the caller or an earlier call; it is only shown, and its flags stay as
    // they are.
    if (m_isFileNameSet) {
        SetDlgItemText(IDC_MEMBER_FILE, m_data->UserFileName());
        return;
    }
    ProposeFileName();
    m_isFileNameSet = true;
    // The proposal is specified but still generated, so GetMemberFile() returns it only for a row
    // with free columns.
    m_data->SetUserSpecifiedFileName(true);
}

// The user types a name with or without folder and extension.
void QVxPlaceDeselDlg::TakeTypedFileName()
{
    CString text;
    GetDlgItemText(IDC_MEMBER_FILE, text);
    text.Trim();
    // An untouched field must not turn a proposal into a chosen name.
    if (text == m_data->UserFileName())
        return;
    // Clearing the field brings back the last name and doesn't count as a choice.
    if (text.empty()) {
        SetFileName(m_data->UserFileName(), false);
        return;
    }
    const ZOxSceneDoc& family = *GetFamily();
    const CString extension = GetMemberExtension(family);
    // The comparison ignores case, so "Bolt.QPK" stays as typed, while "Bolt.5" has the extension
    // ".5" and becomes "Bolt.5.qpk".
    if (CString(FromPath(ToPath(text).extension())).CompareNoCase(extension) != 0)
        text += extension;
    // Joining paths drops the default folder when the typed text is absolute; a relative one such
    // as "Sub/Bolt.qpk" goes below it.
    SetFileName(FromPath(ToPath(GetDefaultMemberFolder(family)) / ToPath(text)), true);
}

// The table may name the file of each member.
void QVxPlaceDeselDlg::UpdateFileNameFromTable(int row)
{
    // This has to come first: a name that the user has just typed switches generation off, and the
    // check below then spares it.
    TakeTypedFileName();
    const int column = QVxPartDeselUtil::GetFilenameCol(m_data->GetTable());
    if (column == -1 || row == -1 || m_isRowLocked || !m_data->ShouldGenerateFileName())
        return;
    const ZOxSceneDoc& family = *GetFamily();
    const std::wstring extension = GetMemberExtension(family);
    std::wstring base = QVxPartDeselUtil::StripExtension(m_members.GetCell(row, column), extension);
    if (base.empty()) {
        ProposeFileName(); // the name may be that of the member that was chosen before
        return;
    }
    // A separator in the cell would be read as a folder: "M8/20" becomes "M8_20".
    std::ranges::replace_if(base, [](wchar_t character) { return character == L'/' || character == L'\\'; }, L'_');
    const fs::path path = MakeUniqueMemberFileName(base, extension, GetDefaultMemberFolder(family), 0);
    std::wstring name = FromPath(path.filename());
    // The handler may replace the name but not the folder that was worked out here, unless it
    // answers with an absolute path. A refusal stays recorded for later rows, for which the
    // handler isn't asked again.
    m_isFileRefused |= !SendPopulateMetaDataEvent(name);
    SetFileName(FromPath(path.parent_path() / ToPath(name)), false);
}

// Asked once for all.
bool QVxPlaceDeselDlg::SendPopulateMetaDataEvent(std::wstring& fileName)
{
    // The flag is set before asking; each later call agrees at once and leaves the proposed name
    // alone.
    if (std::exchange(m_isEventSent, true))
        return true;
    // The handler works on a copy, so the caller's name changes only when a file was really
    // supplied.
    std::wstring supplied = fileName;
    const int code = ZOxFileMetaDataHandler::Ask(L"AssemblyPlaceComponentCmd", supplied);
    if (code == ZOxFileUIEventsHandler::FileSupplied) {
        // A supplied "Plate" for the proposal "Bolt.qpk" becomes "Plate.qpk".
        const std::wstring extension = FromPath(ToPath(fileName).extension());
        if (CString(FromPath(ToPath(supplied).extension())).CompareNoCase(extension) != 0)
            supplied += extension;
        fileName = supplied;
        // A supplied name holds for the following rows too, as if the user had chosen it.
        m_data->SetShouldGenerateFileName(false);
        m_data->SetUserSpecifiedFileName(true);
    }
    return code != ZOxFileUIEventsHandler::Stop;
}

// --- Files that are there --------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::OnBrowseFilename()
{
    const ZOxSceneDoc* const family = GetFamily();
    const ZOxDocTemplate* const type = family ? ZOxDocManager::FindDocTemplate(*family) : nullptr;
    CString filterName, extension;
    // Without a filter and an extension for the family's type there is nothing to ask for, and the
    // button does nothing.
    if (!type || !type->GetDocString(filterName, ZOxDocTemplate::filterName) ||
        !type->GetDocString(extension, ZOxDocTemplate::filterExt))
        return;
    CString file;
    GetDlgItemText(IDC_MEMBER_FILE, file);
    std::wstring path = file;
    if (path.empty()) {
        // Trailing separators go because exactly one is added below, which marks the path as a
        // folder without a file name.
        std::wstring folder = CString(ZOxCatalogPreferences().GetCatalogUserRoot()).TrimRight(L"/\\");
        if (folder.empty())
            folder = GetDefaultMemberFolder(*family);
        std::error_code error;
        // The iterator is made only to see whether the folder can be read. If not, the path stays
        // empty and the file prompt still opens after the message.
        if (fs::directory_iterator(ToPath(folder), error); error)
            ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(MSG_MEMBER_BAD_FOLDER, folder));
        else
            path = folder + L"/";
    }
    // Pairs of text and pattern: first the family's own type, then all files.
    const std::wstring filter = filterName + L"|*" + extension + L"|*.*|*|";
    if (!ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_HIDEREADONLY, KAxUtilTypes::OpenFile, filter,
                                                  extension.Mid(1)))
        return;

    // A file that matches no member gives its name to the current row, and the row becomes free to
    // change. One that matches must lead to a row of this table, which TakeMemberFile() then
    // locks.
    if (!QVxPartDeselUtil::MatchingCustomMemberFile(family, path)) {
        SetFileName(path, true);
        m_isRowLocked = false;
        SetChosenRow(m_data->CurRowSelected(), true);
    } else if (!TakeMemberFile(path)) {
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_MEMBER_OTHER_FAMILY));
    }
    // Done after a failure as well, so that table, lists and buttons agree with the data whichever
    // way it went.
    DrawTable();
    SelectMember(m_data->CurRowSelected());
    UpdateFileNameControls(true);
    UpdateUI();
    RedrawLists();
}

bool QVxPlaceDeselDlg::TakeMemberFile(const std::wstring& path)
{
    ZOxSceneDoc* document = nullptr;
    ZOxDocManager& manager = *KAxUtil::GetDocManager();
    if (manager.LoadDocument(path, document).IsError())
        return false;
    // Has to be held until the method ends, because the member is read from the document below.
    const std::shared_ptr<const void> keeper = manager.KeepOpen(*document);
    const auto* member = document->GetTQuDb().Interfaces().Find<QOxDesel>(JAxGuidForQOxDesel);
    if (!member || !QVxMemberRenewal::IsMemberOf(*document, *GetFamily()))
        return false;

    // Names and values run in parallel: the value at i belongs to the name at i, and later to
    // columns[i].
    const std::vector<std::wstring> names = member->GetMemberNames(), values = member->GetMemberValues();
    std::vector<int> columns;
    for (const std::wstring& name : names) {
        columns.push_back(FindColumnByLabel(m_data->GetTable(), name));
        // One unknown name rejects the file. Up to the search for the row nothing in the dialog
        // has changed, so a failure needs no undoing.
        if (columns.back() == -1)
            return false;
    }
    const auto isMember = [&](int row) {
        const std::vector<int>& custom = m_members.GetFreeColumns(row);
        // Free columns are left out, as the file holds the user's value there. If Length is fixed
        // and Offset free, a file with Length 20 and Offset 7.5 fits the row with Length 20,
        // whatever its Offset cell says.
        for (size_t i = 0; i < columns.size(); ++i)
            if (!std::ranges::count(custom, columns[i]) && m_members.GetCell(row, columns[i]) != values[i])
                return false;
        return true;
    };
    // Members start at row 1, and the first that fits wins. Without one the row ends up behind the
    // last, where there is no member.
    int row = 1;
    while (row < m_members.CountRows() && !isMember(row))
        ++row;
    if (!m_members.HasMember(row))
        return false;

    // Only free columns take over the file's values; in the others they equal the cells already.
    for (size_t i = 0; i < columns.size(); ++i)
        if (std::ranges::count(m_members.GetFreeColumns(row), columns[i]))
            m_members.Type(row, columns[i], values[i]);
    SelectRow(row);
    m_isRowLocked = false;
    // Several rows may share the same keys, so the one that was found is passed as the preferred
    // one.
    UpdateAllKeys(row);
    SetFileName(path, true);
    // The file already holds this member, so the row is locked again before it is shown as chosen,
    // and its name no longer follows the table.
    m_isRowLocked = true;
    SetChosenRow(row, true);
    return true;
}
