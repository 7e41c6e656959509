/*
 * Keeps hyperlinks in the order they were added and writes one of them as an RTF field by its
 * position. Equal links are not merged, and a position stays valid because nothing is ever
 * removed.
 */
#include "Control/MTextEditor/RichTextFieldTable.h"

#include "Control/MTextEditor/RtfEncoding.h"

// A quote would end the address early.
static std::wstring EscapeForRtf(std::wstring_view text)
{
    std::wstring rtf = EncodeForRtf(text);
    // The replacement holds no quote itself, so searching again from the same place moves on.
    for (size_t quote = 0; (quote = rtf.find(L'"', quote)) != rtf.npos;)
        rtf.replace(quote, 1, L"\\'22");
    return rtf;
}

int CRichTextFieldTable::AddField(std::wstring_view target, std::wstring_view text)
{
    m_fields.push_back({std::wstring(target), std::wstring(text)});
    return int(m_fields.size()) - 1;
}

std::wstring CRichTextFieldTable::WriteField(int position, int kerning) const
{
    if (position < 0 || position >= int(m_fields.size()))
        return {};
    const FieldTableEntry& field = m_fields[position];
    return L"\\pard {\\kerning" + std::to_wstring(kerning + 1) + L"\\protect{\\field{\\*\\fldinst{HYPERLINK \"" +
           EscapeForRtf(field.target) + L"\"}}{\\fldrslt{<" + EscapeForRtf(field.text) + L">}}}}";
}
