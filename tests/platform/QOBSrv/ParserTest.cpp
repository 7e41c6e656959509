// The codes of model strings are read back as they were written.
#include "QOBSrv/Parser.h"

#include <gtest/gtest.h>

namespace {

// Turns the tokens of a parsed model string into short readable text, so that a test can compare a
// whole string at once. Plain text stays as it is, while a stack, a numbering or another code is
// put in brackets, such as "[1:12]" for a change to font 12. The first test builds codes with
// QOBxParser or spells them out, and reads them back this way. The other two check the replacing
// of fonts and the finding of a fraction before the caret's blank.
std::wstring Read(const QOBxToken& token)
{
    switch (token.kind) {
    case QOBxToken::Text:
        return token.text;
    case QOBxToken::Stack:
        // The scale is shown in percent and rounded, since a product like 0.7 * 100 may lie
        // slightly beside 70.
        return L"[stack " + token.stack.text + L" " + std::to_wstring(std::lround(token.stack.scale * 100)) + L"]";
    case QOBxToken::Numbering:
        return L"[number " + QOBxParser::GetNumberingLabel(token.numbering) + L"]";
    default:
        return L"[" + std::to_wstring(token.kind) + L":" + std::to_wstring(token.number) + L"]";
    }
}

std::wstring Read(std::wstring_view text)
{
    std::wstring result;
    for (const QOBxToken& token : QOBxParser::Parse(text))
        result += Read(token);
    return result;
}

TEST(ModelStringCodes, AreReadAsTheyAreWritten)
{
    using P = QOBxParser;
    // The text contains the very characters that codes are made of, so it comes back unchanged
    // only if writing and reading escape them alike.
    const TextEditorStack odd{L"a;b\\{c}#\u00B12", 1.25};
    // A change from font 12 to 12 writes nothing. Letters go on after Z, the 26th, with AA, so 28
    // is "AB". Two halves such as D83D and DE00 are joined into one character.
    const struct
    {
        std::wstring code, read;
    } cases[] = {
        {P::BuildFontChangeToken(-1, 12), L"[1:12]"},
        {P::BuildFontChangeToken(12, 12), L""},
        {P::BuildFieldParamToken(P::ParameterToken, 3), L"[2:3]"},
        {P::BuildFieldParamToken(P::TextParameterToken, 0), L"[3:0]"},
        {P::BuildFieldParamToken(P::DimensionValueToken, 1), L"[4:0]"},
        {P::BuildFieldParamToken(P::HyperlinkToken, 10), L"[5:10]"},
        {P::BuildNumberingControlString(5, 14), L"[number xiv.]"},
        {P::BuildNumberingControlString(4, 28), L"[number AB.]"},
        {P::BuildNumberingControlString(0, 1), L""},
        {P::BuildStackedCharToken({L"1/2"}, false, P::StackCode), L"[stack 1/2 70]"},
        {P::BuildStackedCharToken({L"1/2"}, false, P::StackCode, 2), L"[8:2][stack 1/2 70]"},
        {P::BuildStackedCharToken(odd, false, P::StackCode), L"[stack a;b\\{c}#\u00B12 125]"},
        {P::BuildStackedCharToken({L"+1^-1", 0.5}, false, P::StackMarked), L"[stack +1^-1 50]"},
        {QOBxBaseUtil::EscapeSpecialChars(L"C:\\F1;{x}\\"), L"C:\\F1;{x}\\"},
        {L"\\U+00B15\\U+D83D\\U+DE00", L"\u00B15\U0001F600"},
        {L"\\S\\U+D83D\\U+DE00/2;", L"[stack \U0001F600/2 100]"},
        // What is no code is text.
        {L"\\", L"\\"},
        {L"\\F;\\Fx;\\F1", L"\\F;\\Fx;\\F1"},
        {L"\\S1/2", L"\\S1/2"},
        {L"\\U+00B", L"\\U+00B"},
        {L"}{a}", L"a"},
    };
    for (const auto& [code, read] : cases)
        EXPECT_EQ(Read(code), read) << std::string(code.begin(), code.end());

    // A stack without a scale of its own is written at 0.7, which is why it is read above as 70.
    EXPECT_EQ(P::BuildStackedCharToken({L"1/2"}, false, P::StackCode), L"{\\H0.7x;\\S1/2;}");
    EXPECT_EQ(P::BuildStackedCharToken({L"1/2"}, false, P::StackMarked), L"\\S<0,70>1/2\\s");
    EXPECT_EQ(P::BuildStackedCharToken({L"\u00B1/2"}, true, P::StackCode), L"\\{\\\\H0.7x;\\\\S\\u177?/2;\\}");
}

TEST(ModelStringCodes, FontsAreReplacedWhereTheyAreCodes)
{
    // The second F1 follows an escaped backslash and is therefore text. The unknown code and the
    // open brace are copied unchanged, and only fonts 1 and 20 become 2 and 21.
    EXPECT_EQ(QOBxParser::ReplaceFonts(L"\\F1;a\\\\F1;\\Q\\F20;{b", [](int font) { return font + 1; }),
              L"\\F2;a\\\\F1;\\Q\\F21;{b");
}

TEST(Fractions, StandAloneBetweenBlanks)
{
    // A fraction counts only once a blank or a return follows it, so "1/2" alone gives none. It
    // must also stand apart: "x1/2 " and the date are refused.
    const struct
    {
        const wchar_t *text, *fraction;
        bool hasBlank;
    } cases[] = {
        {L"5 1/2 ", L"1/2", true},  {L"1#2 ", L"1#2", false},         {L"x 1.5^2\r", L"1.5^2", true},
        {L"1/2", nullptr, false},   {L"12/24/2024 ", nullptr, false}, {L"a/b ", nullptr, false},
        {L"x1/2 ", nullptr, false}, {L"1/ ", nullptr, false},         {L" ", nullptr, false},
    };
    for (const auto& [text, expected, hasBlank] : cases) {
        const auto fraction = QOBxUtil::IsolateFraction(text);
        // Stops here on a mismatch, so the text below is compared only with an expected fraction.
        ASSERT_EQ(fraction.has_value(), expected != nullptr);
        if (fraction) {
            EXPECT_EQ(fraction->text, expected);
            EXPECT_EQ(fraction->hasBlankBefore, hasBlank);
        }
    }
}

} // namespace
