/*
 * Compares formatted and converted texts with exact results. The formatter takes its arguments as
 * a list of typed values, so it can tell when one is missing or of the wrong kind, and the
 * converters must turn bad input into a replacement character instead of failing.
 */
#include "Windows/Text/Format.h"

TEST(Format, WritesAsPrintfDoes)
{
    // The size of a number comes from its argument: int8_t(-1) gives FF and not FFFFFFFF. A
    // directive without a fitting argument stays in the text and uses none up, so in "%d %s %d"
    // the text still reaches %s.
    const struct
    {
        std::wstring text;
        const wchar_t* expected;
    } cases[] = {
        {FormatText(L"%s %s 100%%", {L"wide", "narrow"}), L"wide narrow 100%"},
        {FormatText(L"[%5s|%-5s|%.2s|%*d]", {L"ab", L"ab", L"abc", 4, 7}), L"[   ab|ab   |ab|   7]"},
        {FormatText(L"%d %i %u %I64u %02X %#x %c", {-1, uint8_t(200), -1, ~0ull, int8_t(-1), 255, L'ß'}),
         L"-1 200 4294967295 18446744073709551615 FF 0xff ß"},
        {FormatText(L"%f %.2f %g %+.1e %6.1f|", {1.5, 2.0 / 3, 1e9, 12345.0, 3.14159}),
         L"1.500000 0.67 1e+09 +1.2e+04    3.1|"},
        {FormatText(L"%d %s %d", {L"text"}), L"%d text %d"},
        {FormatText(L"%y %", {1}), L"%y %"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

TEST(Format, ConvertsBetweenEncodings)
{
    // The characters take one, two, three and four bytes in UTF-8, and the last one takes two
    // units in UTF-16.
    const std::wstring all = L"aß€𝛼";
    EXPECT_EQ(ToUtf8(all), "a\xC3\x9F\xE2\x82\xAC\xF0\x9D\x9B\xBC");
    EXPECT_EQ(FromUtf8(ToUtf8(all)), all);
    EXPECT_EQ(ToUtf16(all), u"aß€𝛼");
    EXPECT_EQ(FromUtf16(ToUtf16(all)), all);
    // A stray following byte, a cut sequence, an overlong slash, a surrogate, a number above
    // 10FFFF and a cut sequence of three. Each gives one U+FFFD as a whole, and the "b" behind it
    // survives.
    for (const char* invalid : {"\x80", "\xC3", "\xC0\xAF", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\xE2\x82"})
        EXPECT_EQ(FromUtf8(invalid + std::string("b")), L"\xFFFD"
                                                        L"b");
    // The literal is split because "b" is a hexadecimal digit too and would become part of the
    // escape.
    EXPECT_EQ(FromUtf16(std::u16string{0xD835, u'b'}), L"\xFFFD"
                                                       L"b");
}
