/*
 * Asks for a file or a folder and repeats the question until the choice is acceptable or the
 * prompt is cancelled. Ask is the common step: it takes an answer given beforehand and shows a
 * ZOxFileBrowser only when there is none. The file prompt then adds the folder and the default
 * extension and lets IsAcceptable warn or ask; the folder prompt accepts only an existing
 * directory. The getters take the stored path apart, which counts only after IDOK, since a refused
 * choice is stored too.
 */
#include "ZOUI/FileDialog.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "Windows/Path.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Resources.h"
#include "ZOUI/FileBrowser.h"

#include <filesystem>
#include <optional>

ZOxFileDialog::ZOxFileDialog(bool isOpen, const CString& defaultExtension, const CString& fileName, DWORD flags,
                             const CString& filter)
    : m_isOpen(isOpen), m_extension(defaultExtension), m_path(fileName), m_flags(flags), m_filter(filter)
{
    m_filter.Replace(L'\0', L'|'); // as filters for the system's own prompt are written
    m_title.LoadString(isOpen ? IDS_OPEN_FILE : IDS_SAVE_FILE);
}

// What somebody has answered beforehand, or the user chooses now; nothing when the prompt is cancelled.
static std::optional<std::filesystem::path> Ask(const Question& question, ZOxFileBrowser::Purpose purpose,
                                                const std::filesystem::path& start)
{
    if (const std::optional<std::wstring> answer = TakeAnswer(question))
        return *answer == L"Cancel" ? std::nullopt : std::optional(ToPath(*answer));
    const bool isFile = question.kind == QuestionKind::File;
    // A folder question carries the start folder as its text, which mustn't be taken for a filter.
    ZOxFileBrowser browser(question.caption, purpose, start, isFile ? question.text : std::wstring());
    return browser.DoModal() == IDOK ? std::optional(browser.GetPath()) : std::nullopt;
}

intptr_t ZOxFileDialog::DoModal()
{
    const std::filesystem::path folder = ToPath(m_folder);
    while (true) {
        const auto purpose = m_isOpen ? ZOxFileBrowser::Purpose::Open : ZOxFileBrowser::Purpose::Save;
        const auto chosen = Ask({QuestionKind::File, m_title, m_filter, {}, {}}, purpose, folder / ToPath(m_path));
        if (!chosen)
            return IDCANCEL;
        // An absolute choice replaces the folder, a relative one is appended to it.
        std::filesystem::path path = folder / *chosen;
        // With "txt" as the default, "gear" becomes "gear.txt", but "gear.v2" already has the
        // extension ".v2" and stays. replace_extension adds the dot if it is missing, so the
        // default may come with or without one.
        if (!path.has_extension() && !m_extension.empty())
            path.replace_extension(ToPath(m_extension));
        m_path = FromPath(path);
        if (IsAcceptable())
            return IDOK;
    }
}

bool ZOxFileDialog::IsAcceptable() const
{
    std::error_code error;
    const bool exists = std::filesystem::exists(ToPath(m_path), error) || (m_isOpen && JAxPath::FileExists(m_path));
    if (!exists && m_flags & OFN_FILEMUSTEXIST) {
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, m_path), m_title, MB_ICONWARNING);
        return false;
    }
    // No is the preselected button, so pressing Enter by habit doesn't overwrite the file.
    return !exists || !(m_flags & OFN_OVERWRITEPROMPT) ||
           JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, m_path), m_title,
                               MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES;
}

CString ZOxFileDialog::GetFileName() const
{
    return FromPath(ToPath(m_path).filename());
}

CString ZOxFileDialog::GetFileTitle() const
{
    return FromPath(ToPath(m_path).stem());
}

CString ZOxFileDialog::GetFileExt() const
{
    const std::wstring extension = FromPath(ToPath(m_path).extension());
    // substr(1) throws on an empty string, hence the test.
    return extension.empty() ? extension : extension.substr(1);
}

CString ZOxFileDialog::GetFolderPath() const
{
    return FromPath(ToPath(m_path).parent_path());
}

intptr_t ZOxFolderDialog::DoModal()
{
    const std::filesystem::path start = ToPath(m_folder);
    while (true) {
        const auto chosen =
            Ask({QuestionKind::Folder, m_title, m_folder, {}, {}}, ZOxFileBrowser::Purpose::Folder, start);
        if (!chosen)
            return IDCANCEL;
        const std::filesystem::path folder = start / *chosen;
        std::error_code error;
        // m_folder changes only after this test, so when the prompt is cancelled it is still the
        // start folder.
        if (std::filesystem::is_directory(folder, error)) {
            m_folder = FromPath(folder);
            return IDOK;
        }
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, FromPath(folder)), m_title, MB_ICONWARNING);
    }
}
