#include "ZOUI/FileDialog.h"

#include "JAx/Message.h"
#include "MFC/Resources.h"
#include "ZOSrv/Resources.h"

#include <filesystem>

ZOxFileDialog::ZOxFileDialog(bool isOpen, const CString& defaultExtension, const CString& fileName, DWORD flags,
                             const CString& filter)
    : m_extension(defaultExtension), m_path(fileName), m_flags(flags), m_filter(filter)
{
    m_title.LoadString(isOpen ? IDS_OPEN_FILE : IDS_SAVE_FILE);
}

intptr_t ZOxFileDialog::DoModal()
{
    while (true) {
        const std::optional<std::wstring> answer = TakeAnswer({QuestionKind::File, m_title, m_filter, {}, {}});
        if (!answer)
            throw UnansweredQuestion(m_title);
        if (*answer == L"Cancel")
            return IDCANCEL;
        std::filesystem::path path = std::filesystem::path(m_folder.c_str()) / *answer;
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
    while (true) {
        const std::optional<std::wstring> answer = TakeAnswer({QuestionKind::Folder, m_title, m_folder, {}, {}});
        if (!answer)
            throw UnansweredQuestion(m_title);
        if (*answer == L"Cancel")
            return IDCANCEL;
        const std::filesystem::path folder = std::filesystem::path(m_folder.c_str()) / *answer;
        std::error_code error;
        if (std::filesystem::is_directory(folder, error)) {
            m_folder = folder.wstring();
            return IDOK;
        }
        JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_ZO_FILE_NOT_FOUND, folder.wstring()), m_title, MB_ICONWARNING);
    }
}
