/*
 * Turns changes of character format into the format codes of multiline text. The setters alter the
 * current record, WriteChanges compares it with the last written one and returns the codes between
 * them, and CommitWritten then makes the current record the written one. The base record holds the
 * default font, to which closing a group returns. CloseGroups gives the braces that are still due
 * at the end.
 */
#include "Control/MTextEditor/FontState.h"

#include "Control/MTextEditor/FontInfo.h"
#include "Control/MTextEditor/FontMapDatabase.h"
#include "Control/MTextEditor/FormatCodeScanner.h"
#include "Control/MTextEditor/RichTextColorTable.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "MFC/String.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"

#include <utility>

namespace {

constexpr int kDefaultCharSet = 1;

int TextCharSet()
{
    return PkCodePage::CodePageToCharSet(GetTextCodePage());
}

int ColorIndex(int index)
{
    return index == -1 ? FontRecord::kByLayer : index;
}

} // namespace

// The two modes exclude each other: either the first WriteChanges states font and colour in full,
// or groups are used. The map isn't owned; it must not be null and has to outlive this object,
// because FontCode calls it.
CFontState::CFontState(bool useExplicitCodes, const CMTextFontMapDatabase* fontMap)
    : m_fontMap(fontMap), m_writesAll(useExplicitCodes), m_usesGroups(!useExplicitCodes)
{
}

CFontState::SavePoint::~SavePoint()
{
    // Only the current record goes back. The written one stays, as its codes are already in the
    // text, and so the next WriteChanges finds the difference and writes the way back.
    m_state.m_current = std::move(m_saved);
    m_state.m_isChanged = true;
}

void CFontState::SetFace(std::wstring_view face)
{
    m_current.face = face;
    m_isChanged = true;
}

void CFontState::SetCharset(int charSet)
{
    m_current.charSet = charSet;
    m_isChanged = true;
}

void CFontState::SetPitchAndFamily(int pitchAndFamily)
{
    m_current.pitchAndFamily = pitchAndFamily;
    m_isChanged = true;
}

void CFontState::SetBold(bool on)
{
    m_current.isBold = on;
    m_isChanged = true;
}

void CFontState::SetItalic(bool on)
{
    m_current.isItalic = on;
    m_isChanged = true;
}

void CFontState::SetUnderline(bool on)
{
    m_current.isUnderlined = on;
    m_isChanged = true;
}

void CFontState::SetStrikeThrough(bool on)
{
    m_current.isStruckThrough = on;
    m_isChanged = true;
}

void CFontState::SetColor(int index, COLORREF color)
{
    m_current.colorIndex = ColorIndex(index);
    m_current.color = color;
    m_isChanged = true;
}

void CFontState::SetHeight(double height)
{
    m_current.height = height;
    m_isChanged = true;
}

void CFontState::SetAlignment(int alignment, bool reset)
{
    m_current.alignment = alignment;
    m_isChanged = true;
    if (reset)
        m_written.alignment = -1;
}

void CFontState::SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet, int pitchAndFamily)
{
    m_current.face = face;
    m_current.isBold = bold;
    m_current.isItalic = italic;
    m_current.charSet = charSet;
    m_current.pitchAndFamily = pitchAndFamily;
    // All three records become equal, including height and colour as they stand in the current
    // one, so that no difference is left to write.
    m_written = m_base = m_current;
}

void CFontState::SetColorAll(int index, COLORREF color)
{
    // Changing the records together keeps this colour from appearing as a difference in the codes.
    for (FontRecord* record : {&m_current, &m_written, &m_base}) {
        record->colorIndex = ColorIndex(index);
        record->color = color;
    }
}

void CFontState::SetHeightAll(double height)
{
    for (FontRecord* record : {&m_current, &m_written, &m_base})
        record->height = height;
}

bool CFontState::IsSameFont(const FontRecord& first, const FontRecord& second) const
{
    // Without a character set of its own, the default face has that of the text.
    const auto isDefault = [&](int one, int other) { return one == 0 && other == TextCharSet(); };
    // Character set 0 and that of the text's code page count as equal, but only for the default
    // face. It is enough to look at the second face, since the faces are compared with each other
    // below.
    const bool isSameCharSet = first.charSet == second.charSet ||
                               (second.face == m_base.face &&
                                (isDefault(first.charSet, second.charSet) || isDefault(second.charSet, first.charSet)));
    return isSameCharSet && first.pitchAndFamily == second.pitchAndFamily && first.isBold == second.isBold &&
           first.isItalic == second.isItalic && CString(first.face).CompareNoCase(second.face) == 0;
}

bool CFontState::IsSameFormat(const FontRecord& first, const FontRecord& second) const
{
    // The colour value and the alignment aren't compared. WriteChanges looks at the colour value
    // itself, so a new value under the same index gives colour codes but opens no group.
    return IsSameFont(first, second) && first.isUnderlined == second.isUnderlined &&
           first.isStruckThrough == second.isStruckThrough && first.colorIndex == second.colorIndex &&
           first.height == second.height;
}

// Controls call the part of a font for a right-to-left script "Arial (Arabic)".
bool CFontState::IsWrittenFaceForScript(std::wstring_view script) const
{
    FontRecord forScript = m_current;
    forScript.face += script;
    // The script's part may have a character set of its own, so that difference is ignored.
    forScript.charSet = m_written.charSet;
    return IsSameFormat(forScript, m_written);
}

std::wstring CFontState::WriteChanges(const CRichTextColorTable& colors)
{
    if (!IsSameFormat(m_current, m_written)) {
        const auto isWrittenFor = [this](std::wstring_view script) {
            const size_t at = m_written.face.find(script);
            return at != std::wstring::npos && at > 0;
        };
        const std::wstring_view script = isWrittenFor(L" (Arabic)")   ? L" (Arabic)"
                                         : isWrittenFor(L" (Hebrew)") ? L" (Hebrew)"
                                                                      : L"";
        // If the text was written in "Arial (Arabic)" and the current font is a plain "Arial" that
        // otherwise agrees, the written record is taken over. This avoids switching the face back
        // and forth. The suffix must not be at the very start, where no face name would be left.
        if (!script.empty() && IsWrittenFaceForScript(script))
            m_current = m_written;
    }

    std::wstring codes;
    if (m_usesGroups && !IsSameFormat(m_current, m_written)) {
        // Back at the base font, the brace alone restores everything that the group changed, so no
        // codes follow it. With a plain Arial as base, bold gives "{\fArial|b1|i0|c0|p34;" and the
        // return to plain gives "}".
        if (m_openGroups > 0 && IsSameFormat(m_current, m_base)) {
            --m_openGroups;
            m_writesAll = false;
            return L"}";
        }
        // A group opens only when leaving the base font. A change between two other formats adds
        // its codes inside the open group. The count changes here and not in CommitWritten, so the
        // result of each call has to reach the text.
        if (IsSameFormat(m_written, m_base)) {
            codes = L"{";
            ++m_openGroups;
        }
    }

    if (m_writesAll || !IsSameFont(m_current, m_written))
        codes += FontCode();
    // The height is written as a factor of the last one: from 2.5 to 5 gives "\H2x;", from 3 to 2
    // gives "\H0.6667x;". A written height of 0 means that there is none to relate to, and would
    // be a division by zero.
    if (m_current.height != m_written.height && m_written.height != 0)
        codes += L"\\H" + WriteCodeNumber(m_current.height / m_written.height, 4) + L"x;";
    if (m_current.isUnderlined != m_written.isUnderlined)
        codes += m_current.isUnderlined ? L"\\L" : L"\\l";
    if (m_current.isStruckThrough != m_written.isStruckThrough)
        codes += m_current.isStruckThrough ? L"\\O" : L"\\o";

    const int index = m_current.colorIndex;
    if (m_writesAll || index != m_written.colorIndex || m_current.color != m_written.color) {
        codes += FormatText(L"\\C%d;", {index});
        const bool hasOwnColor = index != FontRecord::kByLayer && index != FontRecord::kByBlock;
        // The index is written first, and the exact colour follows only if the table has another
        // colour at that index. By layer and by block have no colour to compare.
        if (hasOwnColor && colors.ColorFromIndex(index) != m_current.color)
            codes += FormatText(L"\\c%d;", {m_current.color});
    }
    // From here on, explicit codes too are written only for what changes.
    m_writesAll = false;
    return codes;
}

std::wstring CFontState::FontCode() const
{
    if (const std::wstring file = m_fontMap->FindFontFile(m_current.face); !file.empty())
        return FormatText(L"\\F%s|c%d;", {file, m_current.charSet});
    // Texts hold English face names, hence the translation. The default character set says nothing
    // to a reader on another system, so that of the text's code page takes its place.
    return FormatText(L"\\f%s|b%d|i%d|c%d|p%d;",
                      {pkFontInfo()->TypefaceNativeToEnglish(m_current.face), m_current.isBold, m_current.isItalic,
                       m_current.charSet == kDefaultCharSet ? TextCharSet() : m_current.charSet,
                       m_current.pitchAndFamily});
}

void CFontState::CommitWritten()
{
    // Without this call after the codes are written, the next WriteChanges would find the same
    // differences and write them again.
    m_written = m_current;
    m_isChanged = false;
}

std::wstring CFontState::CloseGroups()
{
    // The count is reset as it is read, so a second call gives an empty string.
    return std::wstring(std::exchange(m_openGroups, 0), L'}');
}
