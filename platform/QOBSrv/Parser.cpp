/*
 * Reads text with backslash codes into tokens, and writes or replaces such codes. The reader goes
 * from front to back: plain characters gather in text tokens, valid codes become tokens or change
 * the height scale, and a malformed code stays as text. Braces make no tokens; they only limit how
 * far a height scale reaches. The build functions write the codes that the reader understands, so
 * a change to one side needs the same change to the other. Helpers escape text, raise characters
 * and recognise a fraction that was just typed.
 */
#include "QOBSrv/Parser.h"

#include "QOBSrv/TextCodes.h"
#include "Windows/Text/Numbering.h"
#include "Windows/Text/TextFormat.h"

#include <algorithm>
#include <cmath>
#include <cwchar>
#include <fmt/format.h>
#include <fmt/xchar.h>

namespace {

constexpr std::wstring_view kSeparators = L"/#^";

constexpr size_t kUnicodeCodeLength = 7; // of a code such as \U+00B1

// Characters beyond U+FFFF have two codes, one for each half.
void Append(std::wstring& text, wchar_t character)
{
    // Joins two halves into one character, which needs a wchar_t of more than 16 bits. 0xD83D then
    // 0xDE00 gives 0x10000 + (0x3D << 10) + 0x200 = 0x1F600. A half without its partner stays as
    // it is.
    constexpr wchar_t kBits = 0x3FF;
    const bool isPair = (character & ~kBits) == 0xDC00 && !text.empty() && (text.back() & ~kBits) == 0xD800;
    if (isPair)
        text.back() = 0x10000 + ((text.back() & kBits) << 10) + (character & kBits);
    else
        text += character;
}

std::wstring DecodeUnicodeCodes(std::wstring_view text)
{
    std::wstring result;
    for (size_t i = 0; i < text.size(); ++i)
        if (const auto character = QOBx::TextEditor::getCIF(text.substr(i))) {
            Append(result, *character);
            // One less than the code's length, as the loop adds the last step.
            i += kUnicodeCodeLength - 1;
        } else
            result += text[i];
    return result;
}

std::wstring Escape(std::wstring_view text, std::wstring_view special)
{
    std::wstring result;
    for (const wchar_t character : text) {
        if (special.find(character) != std::wstring_view::npos)
            result += L'\\';
        result += character;
    }
    return result;
}

std::wstring EscapeForRichText(std::wstring_view text)
{
    std::wstring result;
    for (const wchar_t character : text)
        if (character < 128)
            result += Escape({&character, 1}, L"\\{}");
        else if (character > 0xFFFF) // in two halves
            result += fmt::format(L"\\u{}?\\u{}?", int16_t(0xD7C0 + (character >> 10)),
                                  int16_t(0xDC00 + (character & 0x3FF)));
        else
            result += fmt::format(L"\\u{}?", int16_t(character));
    return result;
}

bool ParseNumber(std::wstring_view digits, int& number)
{
    // Nine digits at most always fit an int, so stoi can't throw. Signs, blanks and an empty text
    // are refused, and the number is then left alone.
    if (digits.empty() || digits.size() > 9 ||
        !std::ranges::all_of(digits, [](wchar_t digit) { return digit >= L'0' && digit <= L'9'; }))
        return false;
    number = std::stoi(std::wstring(digits));
    return true;
}

// Good for one Read, which gives its tokens away. It only views the text, which has to outlive it.
class Reader
{
public:
    explicit Reader(std::wstring_view text) : m_text(text) {}

    std::vector<QOBxToken> Read()
    {
        // The scales to return to at each closing brace. In {\H0.5x;{\H0.5x;\S1/2;}\S3/4;} the
        // first stack gets 0.25 and the second 0.5. A closing brace without an opening one is
        // dropped.
        std::vector<double> outerScales;
        while (m_position < m_text.size()) {
            const wchar_t character = m_text[m_position];
            if (character == L'{') {
                outerScales.push_back(m_scale);
                ++m_position;
            } else if (character == L'}') {
                if (!outerScales.empty()) {
                    m_scale = outerScales.back();
                    outerScales.pop_back();
                }
                ++m_position;
            } else if (character != L'\\' || !ReadCode()) {
                // A backslash without a valid code comes here too. ReadCode must not have moved
                // the position then, so that only the backslash is taken and its letter is read
                // next.
                AddText(character);
                ++m_position;
            }
        }
        return std::move(m_tokens);
    }

private:
    void AddText(wchar_t character)
    {
        // Text goes on in the last token where possible, which also lets the two halves of a
        // character meet when each has its own code.
        if (m_tokens.empty() || m_tokens.back().kind != QOBxToken::Text)
            m_tokens.emplace_back();
        Append(m_tokens.back().text, character);
    }

    // The reference holds only until the next token is added, as the vector may move.
    QOBxToken& Add(QOBxToken::EKind kind, int number = 0)
    {
        QOBxToken& token = m_tokens.emplace_back();
        token.kind = kind;
        token.number = number;
        return token;
    }

    // A code at the position, which moves behind it. False: the backslash is only a character.
    bool ReadCode()
    {
        if (const auto character = QOBx::TextEditor::getCIF(m_text.substr(m_position))) {
            AddText(*character);
            m_position += kUnicodeCodeLength;
            return true;
        }
        // Zero stands for a backslash at the very end, which matches no case and stays text.
        const wchar_t code = m_position + 1 < m_text.size() ? m_text[m_position + 1] : 0;
        switch (code) {
        case L'\\':
        case L'{':
        case L'}':
            // Added as text directly, so an escaped brace neither opens nor closes a group.
            AddText(code);
            m_position += 2;
            return true;
        case L'Q':
            Add(QOBxToken::DimensionValue);
            m_position += 2;
            return true;
        case L'F':
            return ReadNumber(QOBxToken::Font);
        case L'V':
            return ReadNumber(QOBxToken::Parameter);
        case L'T':
            return ReadNumber(QOBxToken::TextParameter);
        case L'L':
            return ReadNumber(QOBxToken::Hyperlink);
        case L'A':
            return ReadNumber(QOBxToken::StackAlignment);
        case L'N':
            return ReadNumbering();
        case L'H':
            return ReadHeight();
        case L'S':
            // The marked form goes first. What only resembles it, such as \S<1/2; is then read as
            // an ordinary stack.
            return ReadMarkedStack() || ReadStack();
        default:
            return false;
        }
    }

    // What stands between the code's letter and the next semicolon.
    std::wstring_view GetArgument() const
    {
        constexpr size_t kLongest = 100; // so that a long text without one isn't searched for each code
        const std::wstring_view rest = m_text.substr(m_position + 2, kLongest);
        const size_t end = rest.find(L';');
        return end == std::wstring_view::npos ? std::wstring_view() : rest.substr(0, end);
    }

    bool ReadNumber(QOBxToken::EKind kind)
    {
        int number = 0;
        const std::wstring_view argument = GetArgument();
        if (!ParseNumber(argument, number))
            return false;
        Add(kind, number);
        // The three are the backslash, the letter and the semicolon: \F12; moves on by 2 + 3 = 5.
        m_position += argument.size() + 3;
        return true;
    }

    bool ReadNumbering()
    {
        const std::wstring_view argument = GetArgument();
        const size_t comma = argument.find(L',');
        TextEditorNumbering numbering;
        // Both numbers are needed: \N2,5; gives type 2 and number 5, while \N2; stays text.
        if (comma == std::wstring_view::npos || !ParseNumber(argument.substr(0, comma), numbering.type) ||
            !ParseNumber(argument.substr(comma + 1), numbering.number))
            return false;
        Add(QOBxToken::Numbering).numbering = numbering;
        m_position += argument.size() + 3;
        return true;
    }

    bool ReadHeight() // \H0.7x;
    {
        // A copy, because wcstod needs a terminated string.
        const std::wstring argument(GetArgument());
        wchar_t* end = nullptr;
        const double factor = std::wcstod(argument.c_str(), &end);
        // The number has to end right before the "x". The negated comparison refuses NaN along
        // with zero and negative factors.
        if (!argument.ends_with(L'x') || end != argument.c_str() + argument.size() - 1 || !(factor > 0))
            return false;
        // Multiplied, since heights are relative to what holds already. There is no token: stacks
        // read later in the group carry the result.
        m_scale *= factor;
        m_position += argument.size() + 3;
        return true;
    }

    bool AddStack(const std::wstring& text, double scale)
    {
        QOBxToken& token = Add(QOBxToken::Stack);
        token.stack = {DecodeUnicodeCodes(text), scale};
        return true;
    }

    bool ReadMarkedStack() // \S<0,70>1/2\s
    {
        const size_t header = m_position + 2;
        if (!m_text.substr(header).starts_with(L'<'))
            return false;
        // Searched again only once the reader has passed the last find. "Not found" is the largest
        // value and so is kept too, which spares a search to the end for each further code.
        if (m_stackEnd < header)
            m_stackEnd = m_text.find(L"\\s", header);
        const size_t close = m_text.find(L'>', header), end = m_stackEnd;
        int alignment = 0, percent = 0;
        // The shortest header is <0,7> with its bracket 4 behind the first one, so a smaller
        // distance is refused before the comma is looked up. A bracket behind the end mark belongs
        // to later text.
        if (close == std::wstring_view::npos || end == std::wstring_view::npos || close > end || close < header + 4 ||
            m_text[header + 2] != L',' || !ParseNumber(m_text.substr(header + 1, 1), alignment) ||
            !ParseNumber(m_text.substr(header + 3, close - header - 3), percent))
            return false;
        m_position = end + 2;
        // The percentage is the whole scale, 70 giving 0.7; heights set by \H don't multiply it.
        return AddStack(std::wstring(m_text.substr(close + 1, end - close - 1)), percent / 100.0);
    }

    bool ReadStack() // \S1/2;
    {
        std::wstring text;
        size_t position = m_position + 2;
        // Without a semicolon ahead the stack can't end, and this saves reading the rest of the
        // text for each such code.
        if (m_lastSemicolon == std::wstring_view::npos || position > m_lastSemicolon)
            return false;
        for (; position < m_text.size() && m_text[position] != L';'; ++position)
            if (const auto character = QOBx::TextEditor::getCIF(m_text.substr(position))) {
                Append(text, *character);
                position += kUnicodeCodeLength - 1;
            } else {
                // The character behind a backslash is taken as it is, so \; puts a semicolon into
                // the stack instead of ending it.
                if (m_text[position] == L'\\' && position + 1 < m_text.size())
                    ++position;
                text += m_text[position];
            }
        // Each semicolon left was an escaped one. The position hasn't moved, so the caller can
        // treat the backslash as text.
        if (position >= m_text.size())
            return false;
        m_position = position + 1;
        if (QOBxUtil::HasStackSeparator(text))
            return AddStack(text, m_scale);
        // Without a separator there is nothing to stack: \SAB; becomes the plain text AB.
        for (const wchar_t character : text)
            AddText(character);
        return true;
    }

    std::wstring_view m_text;
    size_t m_position = 0;
    size_t m_stackEnd = 0; // the next one, once it was looked for
    // Initialized from m_text, so it has to be declared after it.
    const size_t m_lastSemicolon = m_text.rfind(L';');
    double m_scale = 1; // of the heights of the group
    std::vector<QOBxToken> m_tokens;
};

} // namespace

std::vector<QOBxToken> QOBxParser::Parse(std::wstring_view text)
{
    return Reader(text).Read();
}

// Offers each numbered F, V, T or L code to the callback and copies everything else unchanged,
// escapes and braces included.
std::wstring QOBxParser::ReplaceCodes(std::wstring_view text, const CodeReplacer& replace)
{
    std::wstring result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != L'\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        // The letter is consumed with its backslash. In \\F1; the second backslash therefore
        // belongs to the first, and F1; is not taken for a code.
        const wchar_t letter = text[++i];
        const size_t end = text.find(L';', i);
        int number = 0;
        const bool isCode = std::wstring_view(L"FVTL").find(letter) != std::wstring_view::npos &&
                            end != std::wstring_view::npos && ParseNumber(text.substr(i + 1, end - i - 1), number);
        // Without a replacement only the backslash and letter are copied here; the number and
        // semicolon follow as ordinary characters in the next rounds.
        if (const auto other = isCode ? replace(letter, number) : std::nullopt) {
            result += *other;
            i = end;
        } else {
            result += L'\\';
            result += letter;
        }
    }
    return result;
}

std::wstring QOBxParser::ReplaceFonts(std::wstring_view text, const std::function<int(int font)>& replace)
{
    return ReplaceCodes(text, [&](wchar_t letter, int font) -> std::optional<std::wstring> {
        if (letter != L'F')
            return {};
        // Codes are matched by the old number alone, so swapping two fonts works in one pass: with
        // 1 and 2 exchanged, \F1;\F2; becomes \F2;\F1; and no result is replaced twice.
        return fmt::format(L"\\F{};", replace(font));
    });
}

std::wstring QOBxParser::BuildFontChangeToken(int previousFont, int font)
{
    return font == previousFont ? std::wstring() : fmt::format(L"\\F{};", font);
}

// The letters have to agree with those in ReadCode. A dimension value has no index, and an unknown
// token gives an empty string.
std::wstring QOBxParser::BuildFieldParamToken(uint32_t token, int index)
{
    switch (token) {
    case ParameterToken:
        return fmt::format(L"\\V{};", index);
    case TextParameterToken:
        return fmt::format(L"\\T{};", index);
    case HyperlinkToken:
        return fmt::format(L"\\L{};", index);
    case DimensionValueToken:
        return L"\\Q";
    default:
        return {};
    }
}

std::wstring QOBxParser::BuildNumberingControlString(int type, int number)
{
    // Types outside 1 to 6 give no code at all, so the caller may append the result unchecked.
    return type < 1 || type > 6 ? std::wstring() : fmt::format(L"\\N{},{};", type, number);
}

// With scale 0.7, alignment 1 and the text 1/2, the marked form is \S<1,70>1/2\s and the other one
// {\A1;\H0.7x;\S1/2;}. A negative alignment becomes 0 in the first and is left out of the second,
// whose braces keep the height from reaching later text.
std::wstring QOBxParser::BuildStackedCharToken(const TextEditorStack& stack, bool forRichText, EStackForm form,
                                               int alignment)
{
    // Decoded before the escaping, which would double the backslash of a code such as \U+00B1 and
    // turn it into plain text.
    const std::wstring text = DecodeUnicodeCodes(stack.text);
    std::wstring token;
    // Rounded rather than cut off, as a product such as 0.29 * 100 can fall just below 29.
    if (form == StackMarked)
        token = fmt::format(L"\\S<{},{}>{}\\s", std::max(alignment, 0), std::lround(stack.scale * 100), text);
    else
        token = fmt::format(L"{{{}\\H{:.6g}x;\\S{};}}", alignment < 0 ? L"" : fmt::format(L"\\A{};", alignment),
                            stack.scale, Escape(text, L"\\{};"));
    // Has to come last: the braces and backslashes of the token itself must be escaped for rich
    // text as well.
    return forRichText ? EscapeForRichText(token) : token;
}

std::wstring QOBxParser::GetNumberingLabel(const TextEditorNumbering& numbering)
{
    const std::wstring label = FormatNumbering(numbering.type, numbering.number);
    // A bullet stands alone, while the kinds numbered above it get a full stop.
    return numbering.type > PFN_BULLET ? label + L"." : label;
}

std::wstring QOBxBaseUtil::EscapeSpecialChars(std::wstring_view text)
{
    return Escape(text, L"\\{}");
}

// Removes a backslash only before another one or a brace, so codes such as \F1; stay whole.
std::wstring QOBxBaseUtil::UnEscapeSpecialChars(std::wstring_view text)
{
    std::wstring result;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isEscape = text[i] == L'\\' && i + 1 < text.size() &&
                              std::wstring_view(L"\\{}").find(text[i + 1]) != std::wstring_view::npos;
        result += text[isEscape ? ++i : i];
    }
    return result;
}

std::wstring QOBxBaseUtil::RaiseDigits(std::wstring text)
{
    // The two strings correspond place by place, so an addition to one needs its partner at the
    // same place in the other. Both minus signs share one raised form. Characters not listed, such
    // as capitals and "q", stay as they are.
    constexpr std::wstring_view kPlain = L"0123456789+-−=()abcdefghijklmnoprstuvwxyz",
                                kRaised = L"⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻ";
    for (wchar_t& character : text)
        if (const size_t place = kPlain.find(character); place != kPlain.npos)
            character = kRaised[place];
    return text;
}

bool QOBxUtil::HasStackSeparator(std::wstring_view text)
{
    return text.find_first_of(kSeparators) != std::wstring_view::npos;
}

// A "^" wins even over an earlier separator: in 1/2^3 the result is 3, not 1. Without any
// separator it is npos.
size_t QOBxUtil::FindStackSeparator(std::wstring_view text)
{
    const size_t tolerance = text.find(L'^');
    return tolerance != std::wstring_view::npos ? tolerance : text.find_first_of(kSeparators);
}

// Looks at the last word of a text that ends with a blank. "see 1/2 " gives 1/2 and true, because
// a blank stands before the word; "1/2 " gives 1/2 and false.
std::optional<QOBxUtil::Fraction> QOBxUtil::IsolateFraction(std::wstring_view text)
{
    constexpr std::wstring_view kBlanks = L" \t\r\n\v";
    const auto isNumber = [](std::wstring_view part) {
        const size_t point = part.find(L'.');
        const auto areDigits = [](std::wstring_view digits) {
            return !digits.empty() && digits.find_first_not_of(L"0123456789") == std::wstring_view::npos;
        };
        // A point needs digits on both sides: 1.5 counts, but .5, 5. and 1.2.3 don't.
        return point == std::wstring_view::npos ? areDigits(part)
                                                : areDigits(part.substr(0, point)) && areDigits(part.substr(point + 1));
    };

    if (text.empty() || kBlanks.find(text.back()) == std::wstring_view::npos)
        return {};
    // Just one blank is taken off. After a second one the last word is empty, and nothing is
    // found.
    text.remove_suffix(1);
    const size_t blank = text.find_last_of(kBlanks);
    const std::wstring_view word = blank == std::wstring_view::npos ? text : text.substr(blank + 1);
    const size_t separator = word.find_first_of(kSeparators);
    // Split at the first separator, so 1/2/3 fails because 2/3 is no number.
    if (separator == std::wstring_view::npos || !isNumber(word.substr(0, separator)) ||
        !isNumber(word.substr(separator + 1)))
        return {};
    return Fraction{std::wstring(word), blank != std::wstring_view::npos};
}

// One object for the whole program, made at the first call.
QOBxAutostackingOverrides& QOBxAutostackingOverrides::Get()
{
    static QOBxAutostackingOverrides overrides;
    return overrides;
}

void QOBxAutostackingOverrides::Set(int stackType, int alignment)
{
    // Tells values that were set from the initial ones.
    m_isActive = true;
    m_stackType = stackType;
    m_alignment = alignment;
}
