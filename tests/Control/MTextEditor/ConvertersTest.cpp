// Texts with format codes become rich text, and rich text becomes such a text.
#include "Control/MTextEditor/FontInfo.h"
#include "Control/MTextEditor/MTextToRTF.h"
#include "Control/MTextEditor/MTextToRichTextContext.h"
#include "Control/MTextEditor/RTFNumberingParseResult.h"
#include "Control/MTextEditor/RTFToMText.h"
#include "Control/MTextEditor/RichTextToMTextContext.h"
#include "LoadedLibrary.h"
#include "MFC/RichEditCtrl.h"
#include "Stage.h"

#include <gtest/gtest.h>

namespace {

// Read once by the library.
[[maybe_unused]] const int s_isJapanese = setenv("LC_ALL", "ja_JP.UTF-8", true);

// One row of the tables below. A failing row prints its text through PrintToString, so the escapes
// in it stay visible.
struct Case
{
    std::wstring text;
    std::wstring expected;
};

// The last thing written before the text, as the empty document in the first test shows. The space
// ends the control word and is no part of the text.
constexpr std::wstring_view kBodyStart = L"\\deftab1380 ";

// What stands in the document behind its tables and the default formats.
std::wstring Body(std::wstring_view text, bool stackMarkers = true)
{
    CMTextToRTF converter;
    converter.stackMarkers = stackMarkers;
    const std::wstring rtf = converter.Convert(text);
    const size_t start = rtf.find(kBodyStart);
    // EXPECT and not ASSERT, because ASSERT can't be used in a function that returns a value. The
    // return below therefore has to cope with npos, and hands back the whole document then.
    EXPECT_NE(start, rtf.npos) << ::testing::PrintToString(rtf);
    EXPECT_TRUE(rtf.ends_with(L'}'));
    // The final 1 takes off the brace that closes the document: of "{...\deftab1380 a}" only "a"
    // is left.
    return start == rtf.npos ? rtf : rtf.substr(start + kBodyStart.size(), rtf.size() - start - kBodyStart.size() - 1);
}

// Behind the font and the colour that are always said first.
std::wstring Text(std::wstring_view rtf, bool kerningRefinesHeights = true)
{
    // With true the result is one group that begins with a font and a colour, which are cut off
    // below. The tests that pass false expect texts without such a group.
    CRichTextToMTextContext context(true);
    context.SetDefaultFont(L"Tahoma", false, false, 0, 34);
    // 0.2 units are 480 twips, so \fs48 is the height of plain text and \fs96 becomes \H2x;.
    context.SetTextHeight(0.2, 480);
    context.SetDefaultColor(0);
    const std::wstring text = context.ConvertRTF(rtf, kerningRefinesHeights);
    constexpr std::wstring_view kFont = L"\\fTahoma|b0|i0|c0|p34;\\C256;";
    const size_t start = text.find(kFont);
    // A text that begins with another font or colour comes back whole, with its braces. Rows that
    // bring their own fonts or colours expect it like that.
    if (start == text.npos)
        return text;
    // The first part keeps what stands between the opening brace and the font, and the second
    // drops the closing brace. With start at 1, the brace, the font and "a}" give just "a".
    return text.substr(1, start - 1) + text.substr(start + kFont.size(), text.size() - start - kFont.size() - 1);
}

TEST(MTextToRTF, ADocumentHasItsTablesAndDefaultFormatsBeforeTheText)
{
    EXPECT_EQ(CMTextToRTF().Convert(L""), L"{\\rtf1\\ansi{\\fonttbl{\\f0\\fnil\\fcharset1 ;}}\r\n"
                                          L"{\\colortbl\\red0\\green0\\blue0;}\r\n"
                                          L"\\pard\\plain\\f0\\cf0\\fs48 \\deftab1380 }");

    CMTextToRichTextContext context(false, true);
    // 0x22 is FF_SWISS with VARIABLE_PITCH, which become \fswiss and \fprq2; it is the p34 of the
    // font codes. The braces in the name must be escaped, or they would open and close a group in
    // the font table.
    context.SetDefaultFont(L"M\u00FCller {1}", true, true, 0, 0x22);
    // A half-point is 10 twips, so 127 twips don't fit \fs. \fs13 says 130, and \kerning300
    // carries the 3 that are too many.
    context.SetTextHeight(0.127, 127, 1);
    // A COLORREF has red in its lowest byte, so 0xFF8000 is red 0, green 128 and blue 255.
    context.AddDefaultColor(0xFF8000);
    const std::wstring rtf = context.WriteRTF(L"a");
    EXPECT_NE(rtf.find(L"{\\f0\\fswiss\\fprq2\\fcharset0 M\\'fcller \\{1\\};}"), rtf.npos);
    EXPECT_NE(rtf.find(L"\\red0\\green128\\blue255;"), rtf.npos);
    EXPECT_NE(rtf.find(L"\\cf0\\kerning300\\fs13\\b\\i \\deftab"), rtf.npos);
    EXPECT_TRUE(rtf.ends_with(L"a\\par }"));
}

TEST(MTextToRTF, CodesBecomeWordsAndCharactersStay)
{
    const Case cases[] = {
        {L"a\\\\b\\{c\\}\\~d\te", L"a\\\\b\\{c\\}\\~d\te"},
        {L"a\\Pb\nc", L"a\\par b\\line c"},
        {L"\\La\\l\\Ob\\o\\Kc\\k", L"\\ul a\\ul0 \\strike b\\strike0 \\strike c\\strike0 "},
        // Heights, with the twips that half-points can't tell
        {L"\\H0.4;a\\H0.5x;b", L"\\kerning0 \\fs96 a\\kerning0 \\fs48 b"},
        {L"\\H0,25;a", L"\\kerning0 \\fs60 a"},
        {L"\\H0.05125;a", L"\\kerning1300 \\fs12 a"},
        {L"{\\H2x;a}{\\H2x;b}", L"\\kerning0 \\fs96 a\\kerning0 \\fs96 b"},
        {L"{\\H2x;}a", L"a"},
        // Colours: equal ones are one entry
        {L"\\c255;a\\C1;b\\c0;c", L"\\cf1 a\\cf1 b\\cf0 c"},
        {L"\\fArial|b1|i0|c0|p34;a\\fArial;b", L"\\f1 \\b1 \\i0 a\\f2 \\b0 \\i0 b"},
        {L"\\Ftxt,big|c0;a", L"\\f1 \\b0 \\i0 a"},
        // Characters, by number or as they are
        {L"\u00E9\uFFFD\U0001F600", L"\\u233?\\u-3?\\u-10179?\\u-8704?"},
        {L"\\U+00E9\\U+4E2D\\U+005C", L"\\'e9\\u20013?\\\\"},
        // What is no code stays to be read
        {L"\\Xa\\M+1\\N", L"\\\\Xa\\\\M+1\\\\N"},
        {L"a\\U+12", L"a\\\\U+12"},
        {L"a\\", L"a\\\\"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Body(each.text), each.expected) << ::testing::PrintToString(each.text);
}

TEST(MTextToRTF, StacksAreMarkedAndScaled)
{
    // The header after \S holds the alignment and the size in percent: \A2; with \H0.7x; gives
    // <2,70>. \A3; is out of range and gives 0. For \H1.4x; the surrounding text is made 1.4 / 0.7
    // = 2 times as high, \fs96, and \fs48 follows the stack. Without a separator, as in \Sabc;,
    // there is no stack and the code stays as text.
    const Case cases[] = {
        {L"\\S1/2;", L"{\\dn1234 \\\\S<0,100>}1/2{\\dn1234 \\\\s}"},
        {L"\\A2;a{\\H0.7x;\\S1#2;}b", L"a{\\dn1234 \\\\S<2,70>}1#2{\\dn1234 \\\\s}b"},
        {L"\\A3;\\S\\U+00B1a^\\{b\\;\\\\;", L"{\\dn1234 \\\\S<0,100>}\\u177?a^\\{b;\\\\{\\dn1234 \\\\s}"},
        // One that is larger than its text is 70 % of larger text, which ends with it.
        {L"a{\\H1.4x;\\S1/2;}b", L"a\\kerning0 \\fs96 {\\dn1234 \\\\S<0,70>}1/2{\\dn1234 \\\\s}\\kerning0 \\fs48 b"},
        {L"\\Sabc;", L"\\\\Sabc;"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Body(each.text), each.expected) << ::testing::PrintToString(each.text);
    // Without markers nothing but the characters of the fraction is left, so it can't be turned
    // back into a stack.
    EXPECT_EQ(Body(L"a\\S1/2;b", false), L"a1/2b");
}

TEST(MTextToRTF, ValuesOfAllTheTextAreToldTheCaller)
{
    // The first \W and \Q win: \W0.8;\W0.9; gives 0.8. A different second value only sets the flag
    // for mixed values, even when no text follows it, as with \Q2;. \T0; doesn't count as such a
    // first value, so the second row ends with 3. Texts without these codes give 1, 1 and 0.
    const struct
    {
        const wchar_t* text;
        double tracking, width, oblique;
        uint32_t flags;
    } cases[] = {
        {L"\\T2;\\W0.8;\\Q15;a", 2, 0.8, 15, 0},
        {L"\\T0;a\\T3;b\\T4;", 3, 1, 0, kLateTracking | kMixedTracking},
        {L"\\W0.8;\\W0.9;\\Q1;a\\Q2;", 1, 0.8, 1, kMixedWidth | kMixedOblique},
        {L"\\Sa;", 1, 1, 0, kStackWithoutSeparator},
        {L"\\X", 1, 1, 0, kUnknownCode},
    };
    for (const auto& each : cases) {
        CMTextToRichTextContext context(true, true);
        context.SetDefaultFont(L"Tahoma", false, false, 0, 0);
        context.SetTextHeight(0.2, 480, 1);
        // The rich text itself is of no interest here. The getters tell what this call has found,
        // so they have to come after it.
        context.WriteRTF(each.text);
        EXPECT_EQ(context.GetTracking(), each.tracking) << ::testing::PrintToString(each.text);
        EXPECT_EQ(context.GetWidthFactor(), each.width) << ::testing::PrintToString(each.text);
        EXPECT_EQ(context.GetOblique(), each.oblique) << ::testing::PrintToString(each.text);
        EXPECT_EQ(context.GetFormatFlags(), each.flags) << ::testing::PrintToString(each.text);
    }
}

TEST(MTextToRTF, ParagraphsKeepIndentsAndTabStops)
{
    // A plain \p counts in units of 2400 twips, so l0.5 is \li1200. \px counts in text heights of
    // 480 twips, so l2 is \li960 and t4 is \tx1920. In \pi0,5; the comma is a decimal point, but
    // in a list of tab stops it separates them. The repeated 4 and the .0 give no stop of their
    // own. Old tab stops go away only with \pard, which resets the indents too, so \fi and \li are
    // written again after it.
    const Case cases[] = {
        {L"\\pi1,l0.5;a\\pi0;b", L"\\fi2400 \\li1200 a\\fi0 b"},
        {L"\\pxi-1,l2,qc;a", L"\\fi-480 \\li960 a"},
        {L"\\pi0,5;a", L"\\fi1200 a"},
        {L"\\pxt4,c8,4,.0;a\\ptz;b", L"\\pard \\fi0 \\li0 \\tx1920 \\tx3840 a\\pard \\fi0 \\li0 b"},
        // A hyperlink begins with a word that would take them away.
        {L"\\@x|y;\\pl1;\\@x|y;",
         L"\\pard {\\kerning1\\protect{\\field{\\*\\fldinst{HYPERLINK \"x\"}}{\\fldrslt{<y>}}}}"
         L"\\li2400 {\\kerning1\\protect{\\field{\\*\\fldinst{HYPERLINK \"x\"}}{\\fldrslt{<y>}}}}"},
        {L"\\@x", L"x"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Body(each.text), each.expected) << ::testing::PrintToString(each.text);

    // 33 stops from 33 down to 1, one more than a paragraph of a rich edit control can hold. The
    // one given last, at 1 * 480 = 480 twips, is dropped, and the one at 960 stays.
    std::wstring many = L"\\pxt33";
    for (int position = 32; position > 0; --position)
        many += L',' + std::to_wstring(position);
    const std::wstring body = Body(many + L";a");
    EXPECT_NE(body.find(L"\\tx960 "), body.npos);
    EXPECT_EQ(body.find(L"\\tx480 "), body.npos) << "32 are kept";
}

TEST(MTextToRTF, NumbersBeforeATabMakeAList)
{
    // The number is there twice: \pntext holds it as text for readers that don't know lists, and
    // \pn describes the list, with its start, its kind and the text after the number.
    const std::wstring first =
        L"{\\pntext\\f0 1.\\tab}{\\*\\pn\\pnlvlbody\\pnf0\\pnindent0\\pnstart1\\pndec{\\pntxta.}}";
    // The font is said again after each number, even if it is the default one.
    const std::wstring font = L"\\f0 \\b0 \\i0 ";
    // A number that continues its list, like 2. after 1., gets only \pntext. 5. after 1. breaks
    // the run and starts a list with \pnstart5. iv. starts at 4, and v. goes on from it as a roman
    // number. A paragraph without a number ends the list with \pard. Fig. is no number, and a
    // number that doesn't begin its paragraph is plain text.
    const Case cases[] = {
        {L"1.\ta\\P2.\tb\\Pc", first + font + L"a\\par {\\pntext\\f0 2.\\tab}" + font + L"b\\par \\pard c"},
        {L"1.\ta\\P5.\tb", first + font +
                               L"a\\par {\\pntext\\f0 5.\\tab}"
                               L"{\\*\\pn\\pnlvlbody\\pnf0\\pnindent0\\pnstart5\\pndec{\\pntxta.}}" +
                               font + L"b"},
        {L"iv.\ta\\Pv.\tb",
         L"{\\pntext\\f0 iv.\\tab}{\\*\\pn\\pnlvlbody\\pnf0\\pnindent0\\pnstart4\\pnlcrm{\\pntxta.}}" + font +
             L"a\\par {\\pntext\\f0 v.\\tab}" + font + L"b"},
        {L"{\\fSymbol;\\U+00b7\t}a", L"\\f1 \\b0 \\i0 {\\pntext\\f1\\'B7\\tab}"
                                     L"{\\*\\pn\\pnlvlblt\\pnf1\\pnindent0{\\pntxtb\\'B7}}" +
                                         font + L"a"},
        {L"Fig.\t2", L"Fig.\t2"},
        {L"a 1.\t2", L"a 1.\t2"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Body(each.text), each.expected) << ::testing::PrintToString(each.text);

    // A single letter is a roman number when the rich text said so.
    CRTFNumberingParseResult numbering;
    // By itself I. is the ninth letter and gives \pnstart9\pnucltr. With this entry for the first
    // number it is roman one and gives \pnstart1\pnucrm.
    numbering.Store(0, {.startsList = true, .kind = NumberingKind::UpperRoman});
    CMTextToRTF converter;
    EXPECT_NE(converter.Convert(L"I.\ta").find(L"\\pnstart9\\pnucltr"), std::wstring::npos);
    // The converter holds only a pointer, so the record has to live until the conversion is done.
    converter.numbering = &numbering;
    EXPECT_NE(converter.Convert(L"I.\ta").find(L"\\pnstart1\\pnucrm"), std::wstring::npos);
}

TEST(RTFToMText, FormatsAreWrittenWhenTextFollows)
{
    // The second font has two names, and the one in \fname is used: the text says Times, not Times
    // CE. Its charset 204 decides what \'e9 means, here U+0439. The empty first entry of the
    // colour table is the default colour, so red is \cf1.
    const std::wstring header =
        L"{\\rtf1\\ansi{\\fonttbl{\\f0\\fswiss\\fprq2 Tahoma;}{\\f1\\froman\\fcharset204 {\\*\\fname "
        L"Times;}Times CE;}}{\\colortbl;\\red255\\green0\\blue0;\\red255;}";
    const Case cases[] = {
        {L"\\fs48 a\\fs96 b\\fs0 c", L"a\\H2x;b\\H0.5x;c"},
        {L"a\\ul b\\ulnone c\\strike d\\strike0 e", L"a\\Lb\\lc\\Od\\oe"},
        {L"a\\b b{\\i c}\\b0 d", L"a\\fTahoma|b1|i0|c0|p34;b\\fTahoma|b1|i1|c0|p34;c\\fTahoma|b0|i0|c0|p34;d"},
        {L"a{\\b{b}}c", L"a\\fTahoma|b1|i0|c0|p34;b\\fTahoma|b0|i0|c0|p34;c"},
        {L"a\\par b\\tab c\\line d\\column e\tf", L"a\\Pb\tc\nd\\Ne\tf"},
        {L"a\\\\b\\{c\\}\\~", L"a\\\\b\\{c\\}\\~"},
        {L"\\'e9\\u233?\\u-3913\\'b7{\\uc0\\u65 b}", L"\\U+00e9\\U+00E9\\U+F0B7\\U+0041b"},
        {L"\\\\U+00E9\\\\M+182A0\\\\U+0", L"\\U+00E9\\M+182A0\\\\U+0"},
        {L"10{\\super 2} and 10{\\up12 -3}{\\super a}H{\\sub 2}O\\up6 2\\up0 5", L"10² and 10⁻³ᵃH₂O²5"},
        {L"\\ansicpg1251{\\fonttbl{\\f3 Arial;}}\\f3\\'cf", L"{\\fArial|b0|i0|c238|p0;\\C256;\\U+041f}"},
        {L"{\\*\\unknown a}{\\info{\\title b}}{\\unknown{c}}{\\upr{d}{\\*\\ud{e}}}{\\unknown f}", L"ef"},
        {L"{\\pict\\wmetafile8 0100}a", L"a"},
        {L"a{\\v b}{\\deleted c}{\\footnote d}\\v e\\v0 f", L"af"},
        {L"a\\cell b\\cell\\row c\\\r\nd\\_e\\-f\\bullet", L"a\tb\t\\Pc\\Pd\\U+2011e\\U+00ADf\\U+2022"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Text(L"{\\rtf1\\ansi " + each.text + L'}'), each.expected) << ::testing::PrintToString(each.text);

    // Here the braces, the font and the colour are part of what is expected, because Text finds no
    // Tahoma that is followed at once by \C256;. \plain also ends the strikethrough, so \o is
    // written before the next character.
    const Case withTables[] = {
        {L"\\f1\\cf1 \\'e9", L"{\\fTimes|b0|i0|c204|p16;\\C1;\\U+0439}"},
        {L"\\strike a\\plain b", L"{\\fTahoma|b0|i0|c0|p34;\\O\\C256;a\\fTahoma|b0|i0|c238|p34;\\o\\C0;b}"},
        {L"\\f1\\cf2 a\\plain b", L"{\\fTimes|b0|i0|c204|p16;\\C2;a\\fTahoma|b0|i0|c238|p34;\\C0;b}"},
    };
    for (const Case& each : withTables)
        EXPECT_EQ(Text(header + each.text + L'}'), each.expected) << ::testing::PrintToString(each.text);
    // \deff3 names the font that counts until the text says another, so Arial replaces the Tahoma
    // set in Text.
    EXPECT_EQ(Text(L"{\\rtf1\\deff3{\\fonttbl{\\f3\\fcharset0 Arial;}}a}"), L"{\\fArial|b0|i0|c0|p0;\\C256;a}");
    // The groups are never closed. The call has to return, and the character at that depth is not
    // in the result.
    EXPECT_EQ(Text(std::wstring(100000, L'{') + L"a"), L"{}") << "however deep it is nested";
}

TEST(RTFToMText, QuotesAndDashesAreCharacters)
{
    const LoadedLibrary library;
    EXPECT_EQ(Text(L"\\ldblquote a\\rdblquote\\emdash\\endash\\lquote b\\rquote\\emspace"), L"“a”—–‘b’  ");
}

TEST(RTFToMText, KerningRefinesHeightsOfOurControls)
{
    // The hundreds of \kerning are twips to take from the height, or to add to it if there is a 1
    // in the thousands: 130 - 3 = 127 and 120 + 3 = 123. A 1 at the end, which hyperlinks have,
    // changes nothing. In the text of other programs \kerning is real kerning, and \fs alone
    // counts.
    const struct
    {
        const wchar_t* words;
        bool isOurs;
        int twips;
    } cases[] = {
        {L"\\kerning300\\fs13", true, 127},  {L"\\kerning300\\fs13", false, 130}, {L"\\kerning1300\\fs12", true, 123},
        {L"\\kerning1301\\fs12", true, 123}, {L"\\kerning1\\fs12", true, 120},
    };
    for (const auto& each : cases) {
        CRichTextToMTextContext context(false);
        int twips = 0;
        // The second callback is given the height in twips. It is the one way in which this test
        // sees the exact value, because the text itself is ignored.
        context.SetFromTwipsCallbacks({}, [&](int value) { return twips = value; });
        context.SetTextHeight(0.2, 480);
        context.ConvertRTF(std::wstring(each.words) + L" a", each.isOurs);
        EXPECT_EQ(twips, each.twips) << ::testing::PrintToString(each.words);
    }
}

TEST(RTFToMText, CodesOfStacksAreCode)
{
    const Case cases[] = {
        {L"a\\dn1234 \\{\\\\H0.7x;\\\\S1/2;\\}\\up0 \\\\b", L"a{\\H0.7x;\\S1/2;}\\\\b"},
        {L"{\\dn1234\\\\S\\u177?1#2;}\\\\S", L"\\S\\U+00B11#2;\\\\S"},
        {L"{\\dn1234 \\\\S<1,70>}a;/2{\\dn1234 \\\\s}b", L"\\A1;{\\H0.7x;\\Sa\\;/2;}b"},
        {L"\\up6 a\\up0 {\\dn1234\\\\S1/2;}", L"ᵃ\\S1/2;"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Text(each.text), each.expected) << ::testing::PrintToString(each.text);

    // What the state says of all the text is kept by the end of a stack.
    CRichTextToMTextContext context(false);
    context.SetTextHeight(0.2, 480);
    context.SetAlignment(2);
    context.SetTracking(2);
    EXPECT_EQ(context.ConvertRTF(L"\\dn1234\\\\S1/2;\\up0 a", true), L"\\T2;\\A2;\\S1/2;a");
}

TEST(RTFToMText, ParagraphsAreWrittenWhenTheyChange)
{
    // One text height is 480 twips: \fi-480 is i-1 and \sb480 is b1. With \slmult1 a single line
    // is 240, so \sl360 is sm1.5; a negative \sl is an exact distance, se1. A paragraph like the
    // one before it gets no codes, and one after a bare \pard gets the reset values. \tqc and
    // \tldot belong to the next \tx only, and the stops come out in order of position, so 480
    // comes before 960.
    const Case cases[] = {
        {L"\\pard\\fi-480\\li960\\qc a\\par\\pard\\fi-480\\li960\\qc b\\par\\pard c",
         L"\\pxi-1,l2,qc;a\\Pb\\P\\pxi0,l0,ql;c"},
        {L"\\pard\\ri240\\sb480\\sa240\\sl360\\slmult1 a\\par\\pard\\sl-480 b",
         L"\\pxr0.5,b1,a0.5,sm1.5;a\\P\\pxr0,b0,a0,se1;b"},
        {L"\\pard\\tx960\\tqc\\tldot\\tx480 a\\par\\pard b", L"\\pxtc.1,2;a\\P\\pxtz;b"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(Text(each.text), each.expected) << ::testing::PrintToString(each.text);
    }
}
TEST(RTFToMText, HyperlinksKeepWhateverStandsInThem)
{
    // Every character that could end the address, the text or the code appears here, and the last
    // row sends it through both converters.
    const std::wstring codes = L"\\@https://example.org/a\\;b\\|c\"\\{\\}\\U+00E9\\\\|5\" \\; x;";
    // The underline of a link is part of its look and doesn't become \L. The tip after \o is
    // dropped. A link that has only a place within a document has no address, so just its text is
    // left.
    const Case cases[] = {
        {L"{\\field{\\*\\fldinst{HYPERLINK \"https://example.org/a;b|c\"}}{\\fldrslt{\\ul x}}}",
         L"\\@https://example.org/a\\;b\\|c|x;"},
        {L"{\\field{\\*\\fldinst HYPERLINK \"a\" \\\\o \"tip\"}{\\fldrslt <>}}", L"\\@a|<>;"},
        {L"{\\field{\\*\\fldinst HYPERLINK \\\\l \"place in it\"}{\\fldrslt a}}", L"a"},
        {Body(codes), codes},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Text(each.text), each.expected) << ::testing::PrintToString(each.text);
    EXPECT_EQ(Text(L"a{\\field{\\*\\fldinst PAGE}{\\fldrslt{\\ul 1\\}}}}b"), L"a\\L1\\}\\lb")
        << "no hyperlink, but text";
}

TEST(RTFToMText, NumbersAreTextAndRecorded)
{
    CRTFNumberingParseResult numbering;
    CRichTextToMTextContext context(false);
    context.SetTextHeight(0.2, 480);
    context.SetNumberingResult(&numbering);
    // 360 twips are 360 / 480 = 0.75 text heights. The last paragraph has the same indent as the
    // one before it, so no code is written for it.
    const std::wstring text = context.ConvertRTF(
        L"{\\pntext\\f0 I.\\tab}{\\*\\pn\\pnlvlbody\\pnf0\\pnucrm{\\pntxta.}}a\\par{\\pntext\\f0 II.\\tab}b\\par"
        L"{\\listtext\\f0 (\\tab}\\pard\\li360 c\\par{\\listtext\\pard\\f0 1.\\tab}\\pard\\li360 d",
        true);
    EXPECT_EQ(text, L"I.\ta\\PII.\tb\\P(\t\\pxl0.75;c\\P1.\td");
    // The lone "(" of the third paragraph is text but no number and makes no entry. Entry 2 is
    // therefore the fourth paragraph.
    ASSERT_EQ(numbering.GetSize(), 3);
    EXPECT_EQ(numbering.Find(0)->kind, NumberingKind::UpperRoman);
    EXPECT_TRUE(numbering.Find(0)->startsList);
    EXPECT_FALSE(numbering.Find(1)->startsList);
    EXPECT_TRUE(numbering.IsUnbrokenRun(0));
    EXPECT_EQ(numbering.Find(2)->kind, NumberingKind::Decimal);
    EXPECT_EQ(numbering.Find(2)->leftIndent, 360);
    EXPECT_FALSE(numbering.IsUnbrokenRun(2));
}

TEST(Converters, TypefacesAreNamedInEnglishInTextsAndNativelyInControls)
{
    // The locale set at the top is Japanese, so a Japanese font has its native name in controls,
    // while SimSun keeps its English one.
    EXPECT_EQ(pkFontInfo()->TypefaceNativeToEnglish(L"メイリオ"), L"Meiryo");
    EXPECT_EQ(pkFontInfo()->TypefaceEnglishToNative(L"SimSun"), L"SimSun") << "it has a Chinese name";
    const std::wstring text = L"{\\fMeiryo|b0|i0|c128|p50;\\C0;a}";
    const std::wstring rtf = CMTextToRTF().Convert(text);
    // The first check proves that the name was really translated on the way there; without it, the
    // second would also pass if neither way did anything.
    EXPECT_EQ(rtf.find(L"Meiryo"), rtf.npos);
    EXPECT_EQ(CRTFToMText().Convert(rtf, true), text);
}

TEST(Converters, TextSurvivesTheWayThereAndBack)
{
    Stage stage;
    CRichEditCtrl control;
    control.Create(WS_CHILD | ES_MULTILINE, CRect(0, 0, 300, 200), &stage, 1);
    // The control reads the rich text and writes its own, so whatever it doesn't keep is missing
    // in the result. That puts the ways in which stacks, links and exact heights are stored to the
    // test.
    const auto passThroughControl = [&](const std::wstring& rtf) {
        control.StreamIn(SF_RTF, ToUtf8(rtf));
        return FromUtf8(control.StreamOut(SF_RTF));
    };
    CMTextToRTF toRichText;
    // Without the markers the fractions would come back as plain text.
    toRichText.stackMarkers = true;
    // \H0.575x; is 480 * 0.575 = 276 twips, so \kerning has to carry the rest. The link after it
    // uses \kerning too, and both must survive together.
    for (const std::wstring text : {
             L"a\\\\b\\{c\\}\\~d\te\\Pf\ng\\P", L"\\U+00E9\\U+4E2D\\U+D83D\\U+DE00", L"a\\H1.333x;b\\H0.2562x;c",
             L"\\A1;a{\\H0.7x;\\S1/2;}b{\\H0.5x;\\S\\{1\\}#\\;;}c", L"\\pxi-2,l4,t4,8;a\\Pb\\P\\pxi0,l0,tz;c",
             L"a\\@https://example.org/a\\;b\\|c|5\" \\{x\\};b", L"a\\fArial|b1|i0|c0|p34;\\Lb\\l\\Oc",
             L"a\\H0.575x;b\\@https://example.org|x;c", // not a whole number of half-points
         }) {
        const std::wstring rtf = toRichText.Convert(text);
        for (const std::wstring& way : {rtf, passThroughControl(rtf)}) {
            std::wstring back = CRTFToMText().Convert(way, true);
            // The font that the text has without a name, and the end of the group around all of it
            constexpr std::wstring_view kFont = L"\\f|b0|i0|c238|p0;\\C0;";
            // It has to be ASSERT, because erase throws when it is given npos.
            ASSERT_NE(back.find(kFont), back.npos) << testing::PrintToString(way);
            back.erase(back.find(kFont), kFont.size());
            std::wstring large = back.substr(1, back.size() - 2); // a character of a code page has small digits
            if (const size_t digits = large.find(L"00e9"); digits != large.npos)
                large.replace(digits, 4, L"00E9");
            EXPECT_EQ(large, text) << testing::PrintToString(way);
        }
    }
}

} // namespace
