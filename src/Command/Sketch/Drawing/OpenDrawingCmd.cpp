/*
 * Finds and opens the drawing named like a given file, for each file of the command.
 * QVxOpenRelatedDocCmd searches the folder of the file, then that of the project, and asks the
 * user when both fail; QVxOpenDrawingCmd supplies the file types and the filter of the dialog.
 */
#include "Command/Sketch/Drawing/OpenDrawingCmd.h"

#include "Command/Sketch/Drawing/Resources.h"
#include "JAx/Message.h"
#include "JAx/Util.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "MFC/Resources.h"
#include "MFC/String.h"
#include "QvSrv/Document/OptionsUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/DocManagerUI.h"

#include <filesystem>

namespace {
constexpr wchar_t kOwnType[] = L".qdv";
constexpr wchar_t kPelmoraType[] = L".kdr";

// The folder and those below it, each before its own, in the order of their names. One that can't be read has none.
void ListAllSearchPath(const std::filesystem::path& folder, std::vector<std::filesystem::path>& folders, int depth = 0)
{
    // The start has depth 0, so five levels below it are searched. The limit also ends the descent
    // when a link leads back to a folder above.
    constexpr int kDeepest = 5;
    folders.push_back(folder);
    if (depth == kDeepest)
        return;
    std::vector<std::filesystem::path> inside;
    std::error_code error;
    // An error while reading ends the loop but keeps the folders found so far. The test of a
    // single entry has its own error code, so that one bad entry doesn't stop the rest.
    for (std::filesystem::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (std::error_code ignored; entry->is_directory(ignored))
            inside.push_back(entry->path());
    // The iterator promises no order; sorting makes the first match the same every time. Folders A
    // and B with A\1 inside give A, A\1, B.
    std::ranges::sort(inside);
    for (const std::filesystem::path& each : inside)
        ListAllSearchPath(each, folders, depth + 1);
}

// Empty when there is none.
std::wstring SearchDrawingDoc(const std::filesystem::path& folder, const std::wstring& name, const std::wstring& type)
{
    std::vector<std::filesystem::path> folders;
    ListAllSearchPath(folder, folders);
    for (const std::filesystem::path& each : folders) {
        const std::wstring path = FromPath(each / ToPath(name + type));
        std::error_code error;
        // For some types the name isn't enough and the file itself is checked. One that fails is
        // passed over, and the search goes on in the next folder.
        if (std::filesystem::is_regular_file(ToPath(path), error) &&
            (!JAxUtil::IsPelmoraExtension(type) || KAxUtil::IsZedadaroKdrFile(path)))
            return path;
    }
    return {};
}
} // namespace

void QVxOpenRelatedDocCmd::OnOpenDrawingUpdateCommand(CCmdUI* ui)
{
    ui->Enable(!GetFileNames().empty());
}

void QVxOpenRelatedDocCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    const std::wstring type = ReadDefaultDrawingType();
    for (const std::wstring& name : GetFileNames()) {
        const std::filesystem::path file = ToPath(name);
        SearchAndOpenDrawingDoc(FromPath(file.parent_path()), FromPath(file.stem()), type);
    }
}

std::vector<SmartPtr<ZOxSelection>> QVxOpenRelatedDocCmd::GetSelections() const
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return document ? document->GetPreSelectionSet()->GetSelections() : std::vector<SmartPtr<ZOxSelection>>();
}

void QVxOpenRelatedDocCmd::SearchAndOpenDrawingDoc(const std::wstring& folder, const std::wstring& name,
                                                   const std::wstring& type) const
{
    const std::filesystem::path project = ToPath(JAx::GetProjectFile());
    const auto search = [&](const std::wstring& wanted) {
        const std::wstring besideModel = SearchDrawingDoc(ToPath(folder), name, wanted);
        // The project folder is searched only when nothing was found beside the model, and only
        // when there is a project.
        return besideModel.empty() && !project.empty() ? SearchDrawingDoc(project.parent_path(), name, wanted)
                                                       : besideModel;
    };
    std::wstring path = search(type);
    // The wanted type is looked for in both places before the other one. With .qdv wanted the
    // order is .qdv beside the model, .qdv in the project, .kdr beside the model, .kdr in the
    // project.
    if (const std::wstring other = HasOtherFileType() ? GetOtherFileType(type) : L""; path.empty() && !other.empty())
        path = search(other);
    if (path.empty()) {
        // Suggests the name that the drawing would have beside the model; the dialog replaces it
        // with the user's choice.
        path = FromPath(ToPath(folder) / ToPath(name + type));
        const ZOxDocManagerUI::OpeningUnrelatedDocument opening(InvokingCommandName());
        // The type must not be empty: substr(1) takes off the dot, giving "qdv" from ".qdv", and
        // would throw for an empty string.
        if (!ZOxDocManagerUI::Get()->DoPromptFileName(path, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY,
                                                      KAxUtilTypes::OpenFile, FileFilter(), type.substr(1)))
            return;
    }
    KAxUtil::GetDocManager()->OpenDocument(path);
}

// --- Drawings --------------------------------------------------------------------------------------------------------

std::wstring QVxOpenDrawingCmd::ReadDefaultDrawingType() const
{
    return WIxOptionsUtil::GetDefaultFileTypeIsQdv() ? kOwnType : kPelmoraType;
}

std::wstring QVxOpenDrawingCmd::FileFilter() const
{
    return JAx::LoadJAxMessage(MSG_DRAWING_FILES);
}

std::wstring QVxOpenDrawingCmd::GetOtherFileType(const std::wstring& type) const
{
    // Upper and lower case count as equal, so .QDV gives .kdr. Everything else gives .qdv.
    return CString(type).CompareNoCase(kOwnType) == 0 ? kPelmoraType : kOwnType;
}
