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
    std::wstring WriteField(int position) const;                    // as RTF; empty when there is none

private:
    std::vector<FieldTableEntry> m_fields;
};
