#include "ZOUI/FileDialog.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "ZOSrv/Resources.h"
#include "ZOUI/FileBrowser.h"

#include <filesystem>
#include <optional>

ZOxFileDialog::ZOxFileDialog(bool isOpen, const CString& defaultExtension, const CString& fileName, DWORD flags,
                             const CString& filter)
    : m_isOpen(isOpen), m_extension(defaultExtension), m_path(fileName), m_flags(flags), m_filter(filter)
{
    m_title.LoadString(isOpen ? IDS_OPEN_FILE : IDS_SAVE_FILE);
}

// What somebody has answered beforehand, or the user chooses now; nothing when the prompt is cancelled.
static std::optional<std::filesystem::path> Ask(const Question& question, ZOxFileBrowser::Purpose purpose,
                                                const std::filesystem::path& start)
{
    if (const std::optional<std::wstring> answer = TakeAnswer(question))
        return *answer == L"Cancel" ? std::nullopt : std::optional<std::filesystem::path>(*answer);
    const bool isFile = question.kind == QuestionKind::File;
    ZOxFileBrowser browser(question.caption, purpose, start, isFile ? question.text : std::wstring());
    return browser.DoModal() == IDOK ? std::optional(browser.GetPath()) : std::nullopt;
}

intptr_t ZOxFileDialog::DoModal()
{
    const std::filesystem::path folder(m_folder.c_str());
    while (true) {
        const auto purpose = m_isOpen ? ZOxFileBrowser::Purpose::Open : ZOxFileBrowser::Purpose::Save;
        const auto chosen =
            Ask({QuestionKind::File, m_title, m_filter, {}, {}}, purpose, folder / std::wstring(m_path));
        if (!chosen)
            return IDCANCEL;
        std::filesystem::path path = folder / *chosen;
        if (!path.has_extension() && !m_extension.empty())
            path.replace_extension(m_extension.c_str());
        m_path = path.wstring();
        if (IsAcceptable())
            return IDOK;
    }
}

bool ZOxFileDialog::IsAcceptable() const
{
    std::error_code error;
    const bool exists = std::filesystem::exists(std::filesystem::path(m_path.c_str()), error);
    if (!exists && m_flags & OFN_FILEMUSTEXIST) {
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, m_path), m_title, MB_ICONWARNING);
        return false;
    }
    return !exists || !(m_flags & OFN_OVERWRITEPROMPT) ||
           JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_REPLACE_FILE, m_path), m_title,
                               MB_YESNO | MB_ICONWARNING | MB_DEFBUTTON2) == IDYES;
}

CString ZOxFileDialog::GetFileName() const
{
    return std::filesystem::path(m_path.c_str()).filename().wstring();
}

CString ZOxFileDialog::GetFileTitle() const
{
    return std::filesystem::path(m_path.c_str()).stem().wstring();
}

CString ZOxFileDialog::GetFileExt() const
{
    const std::wstring extension = std::filesystem::path(m_path.c_str()).extension().wstring();
    return extension.empty() ? extension : extension.substr(1);
}

CString ZOxFileDialog::GetFolderPath() const
{
    return std::filesystem::path(m_path.c_str()).parent_path().wstring();
}

intptr_t ZOxFolderDialog::DoModal()
{
    const std::filesystem::path start(m_folder.c_str());
    while (true) {
        const auto chosen =
            Ask({QuestionKind::Folder, m_title, m_folder, {}, {}}, ZOxFileBrowser::Purpose::Folder, start);
        if (!chosen)
            return IDCANCEL;
        const std::filesystem::path folder = start / *chosen;
        std::error_code error;
        if (std::filesystem::is_directory(folder, error)) {
            m_folder = folder.wstring();
            return IDOK;
        }
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, folder.wstring()), m_title, MB_ICONWARNING);
    }
}
