// Small questions to the system.
#pragma once

#include <string>
#include <string_view>

class JAxSharedUtil
{
public:
    static bool IsKeyPressed(int virtualKey);
    static bool GetEnvVar(const char* name, std::string& value); // false when it isn't defined
    static bool EnvVarExistsAndEquals(const char* name, std::string_view value);
    static bool VerifyFileExists(const std::wstring& path);
};
