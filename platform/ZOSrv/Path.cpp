#include "ZOSrv/Path.h"

#include "MFC/String.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/Util.h"

int JAxPath::GetFileType() const
{
    const ZOxDocTemplate* known = ZOxDocManager::FindDocTemplate(PhysicalFilePath(m_path));
    return known ? known->type : 0;
}

void JAxPath::SplitInputPath(const std::wstring& path, std::wstring& file, std::wstring& rep)
{
    const size_t start = path.ends_with(L'>') ? path.rfind(L'<') : std::wstring::npos;
    rep = start == std::wstring::npos ? std::wstring() : path.substr(start + 1, path.size() - start - 2);
    file = path.substr(0, start);
}

std::wstring JAxPath::RepName(const std::wstring& path)
{
    std::wstring file, rep;
    SplitInputPath(path, file, rep);
    return rep;
}

std::wstring JAxPath::PhysicalFilePath(const std::wstring& path)
{
    std::wstring file, rep;
    SplitInputPath(path, file, rep);
    return file;
}

bool JAxPath::FileExists(const std::wstring& path)
{
    std::error_code error;
    return std::filesystem::is_regular_file(ToPath(PhysicalFilePath(path)), error);
}

void JAxPath::ResolvePathFromSysDir(std::wstring& path)
{
    std::error_code error;
    const std::filesystem::path current = std::filesystem::current_path(error);
    path = path.empty() ? FromPath(current) : FromPath((current / ToPath(path)).lexically_normal());
}

std::wstring JAxPath::ResolvePathAbstractionInString(std::wstring text)
{
    constexpr std::wstring_view kWorkspace = L"%Workspace%";
    const std::wstring folder = KAxUtil::GetWorkspace();
    for (size_t place = 0; (place = text.find(kWorkspace, place)) != std::wstring::npos; place += folder.size())
        text.replace(place, kWorkspace.size(), folder);
    return text;
}
