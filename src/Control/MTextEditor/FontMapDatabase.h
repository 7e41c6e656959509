// Tells which typeface stands for a font file, and which font file for a typeface. It knows none yet.
#pragma once

#include <string>
#include <string_view>

class CMTextFontMapDatabase
{
public:
    std::wstring FindTypeface(std::wstring_view style, std::wstring_view fontFile) const { return {}; }
    std::wstring FindFontFile(std::wstring_view typeface) const { return {}; }
};
