#include "JAxShared/Util.h"

#include "Windows/Input.h"
#include "Windows/Path.h"

#include <cstdlib>
#include <filesystem>

bool JAxSharedUtil::IsKeyPressed(int virtualKey)
{
    return GetKeyState(virtualKey) < 0;
}

bool JAxSharedUtil::GetEnvVar(const char* name, std::string& value)
{
    const char* const found = std::getenv(name);
    if (found)
        value = found;
    return found;
}

bool JAxSharedUtil::EnvVarExistsAndEquals(const char* name, std::string_view value)
{
    const char* const found = std::getenv(name);
    return found && found == value;
}

bool JAxSharedUtil::VerifyFileExists(const std::wstring& path)
{
    std::error_code error;
    return std::filesystem::is_regular_file(ToPath(path), error);
}
