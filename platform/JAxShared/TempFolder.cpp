/*
 * Finds the folder for temporary files, makes and removes files in folders of their own there, and
 * maps Windows paths to local ones.
 */
#include "JAxShared/TempFolder.h"

#include "JAxShared/Util.h"
#include "Windows/System/Path.h"

#include <algorithm>

std::filesystem::path JAxGetTempFolder()
{
    std::string folder;
    if (JAxSharedUtil::GetEnvVar("TEMP", folder) && !folder.empty())
        return folder;
    std::error_code error;
    return std::filesystem::temp_directory_path(error);
}

JAxPassingFile::JAxPassingFile(const std::filesystem::path& name)
{
    // mkdtemp writes the unique name over the six X, so it needs a string that can be changed.
    std::string folder = (JAxGetTempFolder() / "passing-XXXXXX").string();
    if (mkdtemp(folder.data()))
        m_path = folder / name;
}

JAxPassingFile::~JAxPassingFile()
{
    std::error_code error;
    // The file goes first because remove takes a folder only when it is empty. The error code
    // keeps failures from throwing.
    std::filesystem::remove(m_path, error);
    std::filesystem::remove(m_path.parent_path(), error);
}

std::filesystem::path JAxGetLocalPath(std::wstring_view name)
{
    std::wstring text(name);
    std::ranges::replace(text, L'\\', L'/');
    if (!text.starts_with(L"C:/") && !text.starts_with(L"c:/"))
        return ToPath(text);
    // Without its "C:/", C:\Temp\a.txt is Temp/a.txt and ends as a.txt in the temporary folder.
    // Only a leading Temp is dropped; C:\x\Temp\a.txt keeps its own.
    const std::filesystem::path onDrive = ToPath(text.substr(3));
    const auto first = onDrive.begin();
    std::filesystem::path path = JAxGetTempFolder();
    for (auto part = first; part != onDrive.end(); ++part)
        if (part != first || (*part != "Temp" && *part != "temp"))
            path /= *part;
    return path;
}
