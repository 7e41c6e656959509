// The hyperlinks of a text.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct FieldTableEntry
{
    std::wstring target;
    std::wstring text;
};

class CRichTextFieldTable
{
public:
    virtual ~CRichTextFieldTable() = default;

    int AddField(std::wstring_view target, std::wstring_view text); // its position
    // As RTF; empty when there is none. The kerning is that of the text around, whose height is told by it.
    std::wstring WriteField(int position, int kerning = 0) const;

private:
    std::vector<FieldTableEntry> m_fields;
};
