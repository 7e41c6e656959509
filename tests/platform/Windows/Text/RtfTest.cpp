/*
 * Writes documents as RTF, reads them back and compares, and also reads RTF as other programs
 * write it. The fixture holds one document: Add appends to it, WriteRtf turns a range of it into a
 * string, and Read replaces all of it with what the reader makes of a string. Whatever a test
 * wants to compare must therefore be kept aside before it calls Read. Places are counted in
 * characters, with a paragraph end as one. Distances are in twips, twenty to a point, while some
 * words of RTF count in half points.
 */
#include "Windows/Text/Rtf.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/TextFlow.h"

namespace {

// An object of the smallest kind, whose whole content is the string that Save hands out and Load
// takes back.
struct Word : TextObject
{
    static constexpr JAxGUID kClass{0x12345678, 0x9ABC, 0xDEF0, {1, 2, 3, 4, 5, 6, 0xAB, 0xFF}};

    SIZE GetSize() const override { return {10, 10}; }
    void Draw(HDC, const RECT&, bool) override {}
    JAxGUID GetClassId() const override { return kClass; }
    std::string Save() const override { return text; }
    bool Load(std::string_view data) override
    {
        text = data;
        return true;
    }

    std::string text;
};

// Text with its formats, as a hidden control hands it on.
class Rtf : public testing::Test
{
protected:
    // Pairs the class id with a function that makes an empty Word. The reader finds only the id in
    // the text and needs this to build the object before Load fills it.
    Rtf() : m_class(Word::kClass, [] { return std::make_shared<Word>(); })
    {
        plain.dwEffects = CFE_AUTOCOLOR | CFE_AUTOBACKCOLOR;
        plain.yHeight = 240;
        plain.wWeight = 400;
        SetFaceName(plain, L"Tahoma");
    }

    // An empty range at the end is replaced, so nothing is overwritten.
    void Add(std::wstring_view text, const CharStyle& style) { document.Replace(End(), End(), text, style); }
    int End() const { return document.Length(); }
    void Read(std::string_view rtf)
    {
        RtfReaderSetup setup;
        // Both formats are the one of the fixture, so text without any format words compares equal
        // to plain.
        setup.start = setup.plain = plain;
        document.ReplaceAll(ReadRtf(rtf, setup));
    }
    std::wstring Text() const { return std::wstring(document.Text()); }

    TextDocument document;
    CharStyle plain;

private:
    TextObjectClass m_class;
};

TEST_F(Rtf, WhateverAFormatHoldsSurvives)
{
    const auto with = [&](auto change) {
        CharStyle style = plain;
        change(style);
        return style;
    };
    // Each entry changes few things, so that a failure points at its cause. The braces and the "ö"
    // in the font name have to be escaped on their way through RTF.
    const CharStyle styles[] = {
        plain,
        with([](CharStyle& s) {
            s.Apply([] {
                CHARFORMAT2W f;
                f.dwMask = f.dwEffects = CFM_BOLD | CFM_ITALIC;
                return f;
            }());
        }),
        with([](CharStyle& s) { s.dwEffects |= CFE_UNDERLINE, s.bUnderlineType = CFU_UNDERLINEDOUBLE; }),
        with([](CharStyle& s) { s.dwEffects |= CFE_STRIKEOUT | CFE_HIDDEN; }),
        with([](CharStyle& s) { s.dwEffects |= CFE_PROTECTED, s.wKerning = 13010; }),
        with([](CharStyle& s) { s.dwEffects &= ~CFE_AUTOCOLOR, s.crTextColor = RGB(255, 0, 1); }),
        with([](CharStyle& s) { s.dwEffects &= ~CFE_AUTOBACKCOLOR, s.crBackColor = RGB(1, 2, 3); }),
        with([](CharStyle& s) { s.yHeight = 130, s.yOffset = -12340; }),
        with([](CharStyle& s) { SetFaceName(s, L"Göthic {1}"), s.bCharSet = 2, s.bPitchAndFamily = 0x12; }),
        with([](CharStyle& s) { s.sSpacing = -15, s.lcid = 1031; }),
    };
    // Two characters of each, so that a change of format that comes one character late or early is
    // found.
    for (const CharStyle& style : styles)
        Add(L"ab", style);
    const std::string rtf = WriteRtf(document, 0, End(), true);
    Read(rtf);
    EXPECT_EQ(End(), 2 * int(std::size(styles)));
    for (size_t i = 0; i < std::size(styles); ++i) {
        EXPECT_EQ(document.StyleOf(int(2 * i)), styles[i]) << i << " " << rtf;
        EXPECT_EQ(document.StyleOf(int(2 * i) + 1), styles[i]) << i;
    }
    // Nothing may creep in with repeated saving, such as a rounding or a doubled word.
    EXPECT_EQ(WriteRtf(document, 0, End(), true), rtf) << "each pass gives the same";
}

TEST_F(Rtf, HeightsAreWrittenAsKerningAndHalfPoints)
{
    // A half point is ten twips, and the height is rounded: 124 gives 12, 125 gives 13, and 276
    // gives 28.
    const std::pair<int, const char*> cases[] = {
        {120, "\\fs12 "}, {124, "\\fs12 "}, {125, "\\fs13 "}, {276, "\\fs28 "}};
    for (const auto& [height, word] : cases) {
        CharStyle style = plain;
        style.yHeight = height;
        // 13010 twips are 1301 half points.
        style.wKerning = 13010;
        document.Replace(0, End(), L"x", style);
        EXPECT_NE(WriteRtf(document, 0, 1, true).find(std::string("\\kerning1301") + word), std::string::npos)
            << height;
    }
    CharStyle raised = plain;
    raised.yOffset = 60;
    document.Replace(0, End(), L"x", raised);
    // The raising is taken back before the group ends.
    EXPECT_TRUE(WriteRtf(document, 0, 1, true).ends_with("x\\up0}"));
}

TEST_F(Rtf, ParagraphsKeepTheirFormat)
{
    // The paragraphs begin at 0, 4, 8 and 9; the third is empty and consists of its end at 8.
    Add(L"one\rtwo\r\rfour", plain);
    const auto format = [&](int at, auto change) {
        PARAFORMAT2 format;
        // With all bits set every field counts, also those that the change leaves as they are.
        format.dwMask = ~0u;
        change(format);
        document.SetParagraphStyle(at, at, format);
    };
    const auto numbered = [](PARAFORMAT2& f) {
        f.wNumbering = PFN_LCLETTER, f.wNumberingStart = 2, f.wNumberingStyle = PFNS_PERIOD, f.dxOffset = 480;
    };
    format(0, numbered);
    format(4, numbered);
    // A tab holds its place in the lower 24 bits and its kind above them, so the second one is 900
    // with kind 2. The negative offset lets the later lines begin left of the first.
    format(9, [](PARAFORMAT2& f) {
        f.wAlignment = PFA_CENTER, f.dxStartIndent = 100, f.dxOffset = -40, f.dxRightIndent = 7, f.dySpaceAfter = 9;
        f.cTabCount = 2, f.rgxTabs[0] = 500, f.rgxTabs[1] = 900 | 2 << 24, f.bLineSpacingRule = 1;
    });
    std::vector<ParagraphStyle> styles;
    for (const int at : {0, 4, 8, 9})
        styles.push_back(document.GetParagraphStyle(at, at));
    // Counting starts with 2, that is "b.", and the second paragraph of the list goes on with
    // "c.".
    EXPECT_EQ(document.NumberingLabel(5), L"c.");

    const std::string rtf = WriteRtf(document, 0, End(), true);
    Read(rtf);
    EXPECT_EQ(Text(), L"one\rtwo\r\rfour") << rtf;
    for (int i = 0; const int at : {0, 4, 8, 9})
        EXPECT_EQ(document.GetParagraphStyle(at, at), styles[i++]) << at << " " << rtf;

    // A word out of a list is no list.
    EXPECT_EQ(WriteRtf(document, 4, 6, true).find("pntext"), std::string::npos);
}

TEST_F(Rtf, TextOfOtherPrograms)
{
    // A million open groups must not use up the stack. The text behind them is given up, and what
    // stood in front is kept.
    const std::string deep = "{\\rtf1 deep" + std::string(1000000, '{') + "er";
    const std::pair<const char*, const wchar_t*> cases[] = {
        {R"({\rtf1 a{\b{bold}} b})", L"abold b"},
        {R"({\rtf1\ansi{\fonttbl{\f0 Arial;}}{\colortbl;\red255;}{\stylesheet{\s0 Normal;}}{\*\generator X;}text})",
         L"text"},
        {R"({\rtf1 \'e9\'80 \u233?\u-3?\u65533?})", L"é€ é\xFFFD\xFFFD"},
        {R"({\rtf1{\fonttbl{\f0\fcharset128 M;}}\f0\'82\'a0\'83A})", L"あア"},
        {R"({\rtf1 \u-10179?\u-8704?})", L"\x1F600"},
        {R"({\rtf1\uc2 \u8364\'80\'81x\uc0\u233y})", L"€xéy"},
        {"{\\rtf1 a\tb\r\nc\\tab\\line\\~\\{\\}\\\\\\par}", L"a\tbc\t\v\xA0{}\\\r"},
        {"{\\rtf1 \xC2\xB1}", L"±"},
        {R"({\rtf1{\pict\pngblip 89504e47}{\object\objemb{\*\objclass Word.8}{\*\objdata 01}{\result shown}}{\object\objemb}})",
         L"shown "},
        {R"({\rtf1 {\pntext 1.\tab}{\*\pn\pnlvlbody\pndec{\pntxta.}}item})", L"item"},
        {R"({\rtf1 open{{{)", L"open"},
        {deep.c_str(), L"deep"},
        {R"({\rtf1 a\bin3 }}}b\fs99999999999 }}}c)", L"ab"},
    };
    for (const auto& [rtf, text] : cases) {
        Read(rtf);
        EXPECT_EQ(Text(), text) << rtf;
    }
    Read(R"({\rtf1 a{\b{bold}} b})");
    EXPECT_TRUE(document.StyleOf(2).dwEffects & CFE_BOLD);
    // The text is "abold b". Place 5 lies behind the group, where the format from before it must
    // be back.
    EXPECT_FALSE(document.StyleOf(5).dwEffects & CFE_BOLD);
    Read(R"({\rtf1 \super a\sub b\nosupersub c})");
    EXPECT_GT(document.StyleOf(0).yOffset, 0);
    EXPECT_LT(document.StyleOf(1).yOffset, 0);
    EXPECT_EQ(document.StyleOf(2).yOffset, 0);
}

TEST_F(Rtf, EmptyLinesKeepTheirFormat)
{
    CharStyle tall = plain;
    tall.yHeight = 600;
    Add(L"a\r", plain);
    // This paragraph has no text, so its height can stand only at its end, which is place 2.
    Add(L"\r", tall);
    Add(L"b", plain);
    Read(WriteRtf(document, 0, End(), true));
    EXPECT_EQ(document.StyleOf(2).yHeight, 600);
    EXPECT_EQ(document.StyleOf(3).yHeight, 240);
}

TEST_F(Rtf, NoDistanceIsTooLargeToBeLaidOut)
{
    // Without its first backslash and its last number, as both are added in the loop. It makes a
    // table cell whose border and indent are far out.
    constexpr const char* kCells = "trowd\\trgaph90\\clbrdrl\\cellx2147483647\\intbl\\li";
    constexpr const char* kWords[] = {"fi", "fi-", "li", "ri", "sb", "sa", "tx", "slmult1\\sl", "pnindent", kCells};
    for (const char* word : kWords) {
        // The number is the largest int, so adding anything to it would overflow. "fi-" makes it
        // negative.
        Read("{\\rtf1\\" + std::string(word) + "2147483647 a\\tab b\\par c}");
        TextFlow flow(document);
        TextFlowSetup setup;
        setup.isRich = setup.isMultiLine = setup.wraps = true;
        setup.width = 300;
        flow.SetUp(setup);
        // A sum that has overflowed could show as a height of zero or less.
        EXPECT_GT(flow.Height(), 0) << word;
    }
}

// As word processors write them: as a field without a result, as a character of the private area, and as a byte.
TEST_F(Rtf, SymbolsAreWhatTheyShowInTheFontOfTheirText)
{
    Read(
        R"({\rtf1\ansi\ansicpg1252\uc1\deff0{\fonttbl{\f0\fswiss Arial;}{\f3\froman\fcharset2 Symbol;}}\f0\fs24 )"
        R"(5 {\field{\*\fldinst SYMBOL 109 \\f "Symbol" \\s 12}{\fldrslt\f3\fs24 m}}m {\f3\u-3999\'61}={\f3 a\'b1\plain a}b)"
        R"({\field{\*\fldinst{SYMBOL 65 \\f "Wingdings"}}{\fldrslt}}c})");
    EXPECT_EQ(Text(), L"5 \u00B5m \u03B1=\u03B1\u00B1ab\uF041c");
    // Characters that were translated take the font of the text around them. F041 means something
    // in its own font only, so it has to keep it.
    for (int at = 0; at < End(); ++at)
        EXPECT_EQ(GetFaceName(document.StyleOf(at)), Text()[at] == 0xF041 ? L"Wingdings" : L"Arial") << at;
}

TEST_F(Rtf, HyperlinksAreHiddenAddressesInFrontOfTheirText)
{
    Read(
        R"({\rtf1 {\kerning1\protect{\field{\*\fldinst{HYPERLINK "https://example.org/a;b|c"}}{\fldrslt{<the \i link>}}}} end})");
    EXPECT_EQ(Text(), L"HYPERLINK \"https://example.org/a;b|c\"<the link> end");
    // \kerning1 is half a point, which is ten twips.
    EXPECT_EQ(document.StyleOf(0).wKerning, 10);
    EXPECT_EQ(document.StyleOf(0).dwEffects & (CFE_HIDDEN | CFE_PROTECTED), CFE_HIDDEN | CFE_PROTECTED);
    // The hidden address takes the places 0 to 36, so 38 is in the visible text.
    EXPECT_FALSE(document.StyleOf(38).dwEffects & CFE_HIDDEN);

    const TextFragment before = document.Slice(0, End());
    const std::string rtf = WriteRtf(document, 0, End(), true);
    EXPECT_NE(rtf.find(R"({\field{\*\fldinst{HYPERLINK "https://example.org/a;b|c"}}{\fldrslt{)"), rtf.npos) << rtf;
    Read(rtf);
    EXPECT_EQ(Text(), before.text);
    // The places are the start of the address, the first two characters of the visible text, one
    // of the italic word, and one behind the link. A format that leaks over any of these borders
    // shows here.
    for (const int at : {0, 37, 38, 43, 48})
        EXPECT_EQ(document.StyleOf(at), before.characters.At(at)) << at << " " << rtf;
}

TEST_F(Rtf, ObjectsAreSavedByTheirClass)
{
    const auto word = std::make_shared<Word>();
    // The length is given because the data has a zero byte in it, at which the string would end
    // otherwise.
    word->text = std::string("1/2\0\xFF", 5);
    CharStyle style = plain;
    // The object hangs on the format of one placeholder character, so it takes one place in the
    // text.
    style.object = word;
    Add(L"a", plain);
    Add(std::wstring(1, TextObject::kCharacter), style);
    Add(L"b", plain);
    // The last argument decides about objects: without them a space stands in the place, as the
    // end of the test shows.
    const std::string rtf = WriteRtf(document, 0, 3, true), without = WriteRtf(document, 0, 3, false);
    Read(rtf);
    ASSERT_EQ(End(), 3);
    const auto read = std::dynamic_pointer_cast<Word>(document.StyleOf(1).object);
    // It must be a new object that was filled by Load, not the old one handed on.
    ASSERT_TRUE(read && read != word);
    EXPECT_EQ(read->text, word->text);
    Read(without);
    EXPECT_EQ(Text(), L"a b");
}

TEST_F(Rtf, TextGoesOnAsTheParagraphThatItIsPutInto)
{
    Add(L"centered", plain);
    PARAFORMAT2 centered;
    centered.dwMask = PFM_ALIGNMENT;
    centered.wAlignment = PFA_CENTER;
    document.SetParagraphStyle(0, 0, centered);
    RtfReaderSetup setup;
    // The whole text is replaced, but its paragraph stays centred. The last paragraph of the RTF
    // has no alignment of its own and so takes on that one, while the first brings \qr with it.
    document.Replace(0, 8, ReadRtf(R"({\rtf1\pard\qr x\par\pard y})", setup));
    EXPECT_EQ(document.GetParagraphStyle(0, 0).wAlignment, PFA_RIGHT);
    EXPECT_EQ(document.GetParagraphStyle(2, 2).wAlignment, PFA_CENTER);
}

TEST_F(Rtf, CellsStandInTheirColumnsBesideTheBorders)
{
    // 15 twips are a pixel: the columns end at 100 and 200, and half the gap between cells is 90
    // twips or 6 pixels.
    const std::string head = R"(\trowd\trgaph90\clbrdrl\brdrth\cellx1500\clbrdrl\brdrth\cellx3000\pard\intbl )";
    Read(R"({\rtf1 )" + head + R"({a\cell}{b\cell}{\row})" + head + R"({long\cell}{d\cell}{\row}\pard e})");
    // A cell ends with a tab and a row with a paragraph end.
    ASSERT_EQ(Text(), L"a\tb\t\rlong\td\t\re");
    TextFlow flow(document);
    TextFlowSetup setup;
    setup.isRich = setup.isMultiLine = true;
    flow.SetUp(setup);
    const auto getLeft = [&](wchar_t character) { return flow.CharBox(int(Text().find(character))).left; };
    EXPECT_EQ(getLeft(L'a'), 6);
    EXPECT_EQ(getLeft(L'b'), 106);
    // "long" is wider than "a", and yet "d" stands below "b": the columns count and not the text
    // in them.
    EXPECT_EQ(getLeft(L'd'), 106);
    EXPECT_EQ(flow.CharBox(End() - 1).left, 0); // the text behind it has none
}

} // namespace
