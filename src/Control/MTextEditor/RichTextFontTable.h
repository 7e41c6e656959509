// The fonts of an RTF document by their numbers.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct FontTableEntry
{
    std::wstring face;
    int charSet = 0;
    int pitchAndFamily = 0;
};

class CRichTextFontTable
{
public:
    virtual ~CRichTextFontTable() = default;

    int FindOrAddFont(std::wstring_view face, int charSet, int pitchAndFamily);  // its position
    int FindFont(std::wstring_view face, int charSet, int pitchAndFamily) const; // -1: not there
    void SetFont(int position, std::wstring_view face, int charSet, int pitchAndFamily);
    // False, and empty values, when there is none at the position.
    bool GetFont(int position, std::wstring& face, int& charSet, int& pitchAndFamily) const;

    std::wstring WriteFontTable() const;

private:
    std::vector<std::optional<FontTableEntry>> m_fonts;
};
