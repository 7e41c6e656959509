// Rich text format: how a text with its formats, its objects and its hyperlinks travels between controls, through the
// clipboard and to other programs.
#pragma once

#include "Windows/Text/TextDocument.h"

constexpr int kTwipsPerHalfPoint = 10;

// A hyperlink is HYPERLINK "address" in hidden characters, then its text. Heights are written as half points and
// kerning, from which both together give the exact height when kerning holds what is missing.
std::string WriteRtf(const TextDocument& document, int first, int last, bool withObjects);

inline bool IsRtf(std::string_view text)
{
    return text.starts_with("{\\rtf");
}

struct RtfReaderSetup
{
    CharStyle start; // of text before any format
    CharStyle plain; // what \plain goes back to
    std::function<std::shared_ptr<TextObject>(const JAxGUID&)> makeObject = TextObjectClass::Create;
};
// The character that a field inserts by its code: SYMBOL 109 \f "Symbol" \s 12. Its result is often left empty.
struct RtfSymbol
{
    wchar_t character;
    std::wstring face; // empty: that of the text
};
std::optional<RtfSymbol> ReadRtfSymbol(const std::wstring& instruction);

// Takes anything: what it doesn't know it leaves out.
FormattedText ReadRtf(std::string_view rtf, const RtfReaderSetup& setup);
