// The names of files in the texts of the system. The standard library's own conversion between wide texts and paths
// knows no letters outside ASCII, so nobody uses it: ./test looks for that.
#pragma once

#include "Windows/Text/Format.h"

#include <filesystem>

inline std::filesystem::path ToPath(std::wstring_view text)
{
    return ToUtf8(text);
}

inline std::wstring FromPath(const std::filesystem::path& path)
{
    return FromUtf8(path.native());
}
