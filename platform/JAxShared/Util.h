// Small questions to the system.
#pragma once

#include <string>
#include <string_view>

class JAxSharedUtil
{
public:
    // What opens spreadsheets that are linked or embedded: a setting of the user.
    enum ESpreadSheetEditor : int
    {
        NoEditor = -1,
        OleEditor = 0,
        FileEditor = 2, // a program that only opens files
    };
    static int GetSpreadSheetUIEditor();

    static bool IsKeyPressed(int virtualKey);
    static bool GetEnvVar(const char* name, std::string& value); // false when it isn't defined
    static bool EnvVarExistsAndEquals(const char* name, std::string_view value);
    static bool VerifyFileExists(const std::wstring& path);
};
