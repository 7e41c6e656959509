// The codes that stand in the texts of a model, between what is read: fonts, fields, fractions and numbers of
// paragraphs.
//
//     \F12;                  the font with the id 12, from here on
//     \Q                     the value of the dimension that the text belongs to
//     \V0; \T0; \L0;         a parameter, a text parameter and a hyperlink, by their places in the lists of the string
//     {\H0.7x;\S1/2;}        a stacked fraction at 70 % of the height
//     \N2,3;                 the paragraph has the number 3, written in the way 2
//     \A1;                   how fractions stand on the line
//     \\ \{ \}               these characters themselves
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A fraction that stands on top of each other: "1/2", "1#2" or "+0.1^-0.1".
struct TextEditorStack
{
    std::wstring text;
    double scale = 0.7; // of its letters, against those of the text

    bool operator==(const TextEditorStack&) const = default;
};

struct TextEditorNumbering
{
    int type = 0; // 0 none, 1 bullet, 2 decimal, 3 and 4 letters, 5 and 6 roman; lower case first
    int number = 1;

    bool operator==(const TextEditorNumbering&) const = default;
};

// A piece of a text: characters that are read as they stand, or one code.
struct QOBxToken
{
    enum EKind
    {
        Text,
        Font,          // number: its id
        Parameter,     // number: place in the string's list
        TextParameter, // number: place in the string's list
        DimensionValue,
        Hyperlink, // number: place in the string's list
        Stack,
        Numbering,
        StackAlignment, // number: 0 bottom, 1 centre, 2 top
    };

    EKind kind = Text;
    std::wstring text; // without escapes
    int number = 0;
    TextEditorStack stack;
    TextEditorNumbering numbering;

    bool operator==(const QOBxToken&) const = default;
};

class QOBxParser
{
public:
    enum EFieldToken : uint32_t
    {
        ParameterToken = 0x10000,
        TextParameterToken = 0x20000,
        DimensionValueToken = 0x40000,
        HyperlinkToken = 0x400000,
    };
    enum EStackForm : int
    {
        StackCode = 0,   // {\H0.7x;\S1/2;}
        StackMarked = 1, // \S<0,70>1/2\s: the editor makes an object of it
    };

    // What the builders below write is read back as it was.
    static std::vector<QOBxToken> Parse(std::wstring_view text);

    // What the function answers takes the place of fonts (F) and fields (V, T and L), which it gets with their number.
    using CodeReplacer = std::function<std::optional<std::wstring>(wchar_t letter, int number)>;
    static std::wstring ReplaceCodes(std::wstring_view text, const CodeReplacer& replace);

    // The ids of the fonts in the codes of a text, each changed into what the function answers.
    static std::wstring ReplaceFonts(std::wstring_view text, const std::function<int(int font)>& replace);

    static std::wstring BuildFontChangeToken(int previousFont, int font); // empty when both are the same
    static std::wstring BuildFieldParamToken(uint32_t token, int index);
    static std::wstring BuildNumberingControlString(int type, int number); // empty without numbering
    // Alignment: how the fraction stands on the line, 0 to 2; −1 leaves that open. For rich text, what has a meaning
    // there is escaped once more.
    static std::wstring BuildStackedCharToken(const TextEditorStack& stack, bool forRichText, EStackForm form,
                                              int alignment = -1);

    static std::wstring GetNumberingLabel(const TextEditorNumbering& numbering); // "3.", "c.", "iii."
};

namespace QOBxBaseUtil {
std::wstring EscapeSpecialChars(std::wstring_view text);
std::wstring UnEscapeSpecialChars(std::wstring_view text);
// Raised digits and signs have characters of their own, since texts have no code for raised ones: 10².
std::wstring RaiseDigits(std::wstring text);
} // namespace QOBxBaseUtil

namespace QOBxUtil {
bool HasStackSeparator(std::wstring_view text); // one of / # ^
// Before any other the ^ of a tolerance, whose values may be fractions.
size_t FindStackSeparator(std::wstring_view text);

struct Fraction
{
    std::wstring text;
    bool hasBlankBefore = false;
};
// Two numbers with a separator between them, alone between blanks, at the end of a text whose last character, a blank,
// was just typed.
std::optional<Fraction> IsolateFraction(std::wstring_view text);
} // namespace QOBxUtil

// What an application prescribes for automatic stacking, whatever the user's preferences are. None does by itself.
class QOBxAutostackingOverrides
{
public:
    static QOBxAutostackingOverrides& Get();

    bool Active() const { return m_isActive; }
    int GetStackType() const { return m_stackType; } // −1 no automatic stacking, 0 "/", 1 "#", 2 "^"
    int GetAlignment() const { return m_alignment; } // 0 bottom, 1 centre, 2 top
    void Set(int stackType, int alignment);
    void Clear() { m_isActive = false; }

private:
    bool m_isActive = false;
    int m_stackType = -1;
    int m_alignment = 0;
};
