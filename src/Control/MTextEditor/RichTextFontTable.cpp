/*
 * Holds fonts by number and writes them as an RTF font table. The numbers are either handed out in
 * order by FindOrAddFont or given by a document through SetFont. They may have gaps, which are
 * kept as empty entries that searching and writing pass over.
 */
#include "Control/MTextEditor/RichTextFontTable.h"

#include "Control/MTextEditor/RtfEncoding.h"
#include "MFC/String.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Text/CodePage.h"

int CRichTextFontTable::FindOrAddFont(std::wstring_view face, int charSet, int pitchAndFamily)
{
    if (const int found = FindFont(face, charSet, pitchAndFamily); found >= 0)
        return found;
    m_fonts.push_back(FontTableEntry{std::wstring(face), charSet, pitchAndFamily});
    return int(m_fonts.size()) - 1;
}

// The face matches without regard to case, but character set, pitch and family must be equal, so
// one face can stand under several numbers.
int CRichTextFontTable::FindFont(std::wstring_view face, int charSet, int pitchAndFamily) const
{
    for (size_t i = 0; i < m_fonts.size(); ++i)
        if (const auto& font = m_fonts[i]; font && font->charSet == charSet && font->pitchAndFamily == pitchAndFamily &&
                                           CString(font->face).CompareNoCase(face) == 0)
            return int(i);
    return -1;
}

void CRichTextFontTable::SetFont(int position, std::wstring_view face, int charSet, int pitchAndFamily)
{
    // A number from a document; no document has that many fonts.
    constexpr int kMost = 0xFFFF;
    if (position < 0 || position > kMost)
        return;
    // Grows just far enough: number 5 in an empty table makes six entries, the first five empty.
    if (position >= int(m_fonts.size()))
        m_fonts.resize(position + 1);
    m_fonts[position] = FontTableEntry{std::wstring(face), charSet, pitchAndFamily};
}

bool CRichTextFontTable::GetFont(int position, std::wstring& face, int& charSet, int& pitchAndFamily) const
{
    const bool isThere = position >= 0 && position < int(m_fonts.size()) && m_fonts[position];
    const FontTableEntry font = isThere ? *m_fonts[position] : FontTableEntry{};
    face = font.face;
    charSet = font.charSet;
    pitchAndFamily = font.pitchAndFamily;
    return isThere;
}

// The high four bits are the family and the low four the pitch: 0x22 gives \fswiss here and \fprq2
// in WriteFontTable.
static const wchar_t* FamilyWord(int pitchAndFamily)
{
    switch (pitchAndFamily & 0xF0) {
    case FF_ROMAN:
        return L"froman";
    case FF_SWISS:
        return L"fswiss";
    case FF_MODERN:
        return L"fmodern";
    case FF_SCRIPT:
        return L"fscript";
    case FF_DECORATIVE:
        return L"fdecor";
    default:
        return L"fnil";
    }
}

std::wstring CRichTextFontTable::WriteFontTable() const
{
    std::wstring rtf = L"{\\fonttbl";
    for (size_t i = 0; i < m_fonts.size(); ++i) {
        if (!m_fonts[i])
            continue;
        const FontTableEntry& font = *m_fonts[i];
        rtf += L"{\\f" + std::to_wstring(i) + L'\\' + FamilyWord(font.pitchAndFamily);
        if (const int pitch = font.pitchAndFamily & 0xF)
            rtf += L"\\fprq" + std::to_wstring(pitch);
        rtf += L"\\fcharset" + std::to_wstring(font.charSet) + L' ';
        // The face is encoded in the code page of the same character set that \fcharset names.
        rtf += EncodeForRtf(font.face, PkCodePage::CharSetToCodePage(font.charSet)) + L";}";
    }
    return rtf + L'}';
}
