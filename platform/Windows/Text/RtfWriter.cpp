/*
 * Turns a range of a text document into an RTF string. The body is written first, paragraph by
 * paragraph and run by run, and the fonts and colours met on the way are entered in two tables.
 * The header lists these tables, so it is built last and put in front. The formats last written
 * are remembered, and from them the writer tells which control words a reader still needs.
 */
#include "Windows/Text/Format.h"
#include "Windows/Text/Rtf.h"

#include <cstdlib>

namespace {

constexpr std::wstring_view kHyperlink = L"HYPERLINK \"";

// Serves one call of Write: the body, the tables and the remembered formats grow and are not
// emptied, so another range needs a new object.
class RtfWriter
{
public:
    RtfWriter(const TextDocument& document, bool withObjects) : m_document(document), m_withObjects(withObjects) {}

    std::string Write(int first, int last);

private:
    struct Font
    {
        std::wstring face;
        uint8_t charSet;
        uint8_t pitchAndFamily;

        bool operator==(const Font&) const = default;
        static Font Of(const CHARFORMAT2W& format)
        {
            return {GetFaceName(format), format.bCharSet, format.bPitchAndFamily};
        }
    };

    // --- Body
    void WriteParagraphFormat(int start, bool isWhole);
    void WriteNumbering(int start, const ParagraphStyle& style, bool isFirst);
    void WriteRuns(int first, int last);
    void WriteHyperlink(int first, int last);
    int HyperlinkEnd(int first, int& textStart) const;
    void WriteCharFormat(const CharStyle& style);
    void WriteCharacters(std::wstring_view text);
    void WriteObject(const TextObject& object);

    // --- Pieces
    void Word(const char* word)
    {
        m_body.append("\\").append(word);
        m_isWordOpen = true;
    }
    void Word(const char* word, int number) { Word((word + std::to_string(number)).c_str()); }
    void Raw(std::string_view text)
    {
        // The mark is cleared whatever follows, as it concerns the next piece alone. With "\b"
        // open, "x" gives "\b x", because "\bx" would be another word; "\~" can follow directly.
        if (std::exchange(m_isWordOpen, false) && !text.starts_with('\\') && !text.starts_with('{') &&
            !text.starts_with('}'))
            m_body += ' ';
        m_body += text;
    }
    int FontIndex(const Font& font);
    int ColorIndex(COLORREF color);
    std::string Header() const;

    const TextDocument& m_document;
    const bool m_withObjects;
    std::string m_body;
    bool m_isWordOpen = false; // a blank must end it before text
    // The place in the list is the number already written in the body after \f, so entries may be
    // added at the end but not moved or removed.
    std::vector<Font> m_fonts;
    std::vector<COLORREF> m_colors;
    std::optional<CharStyle> m_written; // the format as the reader has it by now
    std::optional<ParagraphStyle> m_writtenParagraph;
};

std::string EscapeCharacter(wchar_t character)
{
    switch (character) {
    case L'\\':
    case L'{':
    case L'}':
        return {'\\', char(character)};
    case 0xA0:
        return "\\~";
    case L'\t':
        return "\\tab ";
    case L'\v':
        return "\\line ";
    }
    if (character >= L' ' && character < 0x7F)
        return {char(character)};
    std::string escaped;
    for (const char16_t unit : ToUtf16({&character, 1}))
        escaped += "\\u" + std::to_string(int16_t(unit)) + "?";
    return escaped;
}

int RtfWriter::FontIndex(const Font& font)
{
    const auto found = std::ranges::find(m_fonts, font);
    if (found != m_fonts.end())
        return int(found - m_fonts.begin());
    m_fonts.push_back(font);
    return int(m_fonts.size()) - 1;
}

int RtfWriter::ColorIndex(COLORREF color)
{
    // The first entry is the colour that nobody has chosen.
    const auto found = std::ranges::find(m_colors, color);
    if (found != m_colors.end())
        return int(found - m_colors.begin()) + 1;
    m_colors.push_back(color);
    return int(m_colors.size());
}

std::string RtfWriter::Header() const
{
    // The upper four bits pick the family and the lowest two the pitch: 0x22 gives \fswiss and
    // \fprq2. Values above 5 are held at the last name.
    static constexpr const char* families[] = {"fnil", "froman", "fswiss", "fmodern", "fscript", "fdecor"};
    std::string header = "{\\rtf1\\ansi\\ansicpg1252\\deff0{\\fonttbl";
    for (size_t i = 0; i < m_fonts.size(); ++i) {
        const Font& font = m_fonts[i];
        header += "{\\f" + std::to_string(i) + "\\" + families[std::min(font.pitchAndFamily >> 4, 5)];
        if (const int pitch = font.pitchAndFamily & 3)
            header += "\\fprq" + std::to_string(pitch);
        header += "\\fcharset" + std::to_string(font.charSet) + " ";
        for (const wchar_t character : font.face)
            header += EscapeCharacter(character);
        header += ";}";
    }
    header += "}\r\n";
    const int defaultTab = m_document.DefaultTab();
    if (!m_colors.empty()) {
        // The bare semicolon is entry 0, the automatic colour, which is why ColorIndex counts from
        // 1.
        header += "{\\colortbl ;";
        for (const COLORREF color : m_colors)
            header += "\\red" + std::to_string(color & 0xFF) + "\\green" + std::to_string(color >> 8 & 0xFF) +
                      "\\blue" + std::to_string(color >> 16 & 0xFF) + ";";
        header += "}\r\n";
    }
    if (defaultTab != TextDocument::kDefaultTab)
        header += "\\deftab" + std::to_string(defaultTab);
    return header;
}

std::string RtfWriter::Write(int first, int last)
{
    // The header names font 0 as the default, so the font at the start of the range has to enter
    // the table before others do.
    FontIndex(Font::Of(m_document.GetStyle(first, last)));
    for (int start = first;;) {
        const int paragraph = m_document.ParagraphStart(start), end = m_document.ParagraphEnd(start);
        // Whole means from the start of the paragraph to its break, the break itself not needed:
        // for a paragraph from 10 to 20, the range 10 to 20 is whole and 12 to 20 is not.
        WriteParagraphFormat(paragraph, paragraph >= first && end <= last);
        WriteRuns(start, std::min(end, last));
        const int next = m_document.NextParagraph(start);
        if (end >= last || next > m_document.Length())
            break;
        WriteCharFormat(m_document.StyleOf(end)); // an empty line has no other
        Word("par");
        // Appended directly, since Raw would put a blank in front. The line end closes the word
        // and isn't text to a reader.
        m_body += "\r\n";
        m_isWordOpen = false;
        start = next;
        // A range that ends right behind a break is done. At the end of the text the loop runs
        // once more, so that the empty last paragraph brings its own format.
        if (start >= last && last < m_document.Length())
            break;
    }
    if (first == last || m_document.ParagraphStart(last) == last)
        WriteCharFormat(m_document.StyleAt(last)); // of what will be typed
    if (m_written && m_written->yOffset)
        Word("up", 0);
    return Header() + m_body + "}";
}

// --- Paragraphs -----------------------------------------------------------------------------------------------------

void RtfWriter::WriteParagraphFormat(int start, bool isWhole)
{
    ParagraphStyle style = m_document.GetParagraphStyle(start, start);
    if (!isWhole)
        style.wNumbering = PFN_NONE;
    const bool isSame = m_writtenParagraph && *m_writtenParagraph == style;
    if (isSame) {
        // The reader keeps the format from one paragraph to the next, but the label is text and
        // has to be written again.
        if (style.wNumbering)
            WriteNumbering(start, style, false);
        return;
    }
    // \pard goes back to the defaults, so nothing of the former paragraph remains and a value of
    // zero needs no word below.
    Word("pard");
    if (style.wNumbering)
        WriteNumbering(start, style, true);
    // dxOffset tells how far the later lines stand from the first, while \fi counts the first line
    // from the later ones. An indent of 360 with an offset of 360 gives \fi-360 and \li720.
    if (style.dxOffset)
        Word("fi", -style.dxOffset);
    if (const int left = style.dxStartIndent + style.dxOffset)
        Word("li", left);
    if (style.dxRightIndent)
        Word("ri", style.dxRightIndent);
    if (style.dySpaceBefore)
        Word("sb", style.dySpaceBefore);
    if (style.dySpaceAfter)
        Word("sa", style.dySpaceAfter);
    constexpr int kLine = 240;
    // With \slmult1 the number counts 240ths of a line: rule 1 gives 360, one and a half lines,
    // and rule 2 gives 480. Rule 5 comes in twentieths, so 30 becomes 360. Rules 3 and 4 are
    // heights, positive for "at least" and negative for "exactly".
    switch (style.bLineSpacingRule) {
    case 1:
    case 2:
        Word("sl", kLine + kLine / 2 * style.bLineSpacingRule);
        Word("slmult", 1);
        break;
    case 3:
        Word("sl", style.dyLineSpacing);
        Word("slmult", 0);
        break;
    case 4:
        Word("sl", -style.dyLineSpacing);
        Word("slmult", 0);
        break;
    case 5:
        Word("sl", style.dyLineSpacing * kLine / 20);
        Word("slmult", 1);
        break;
    }
    if (style.wAlignment >= PFA_RIGHT && style.wAlignment <= PFA_JUSTIFY) {
        static constexpr const char* alignments[] = {"qr", "qc", "qj"};
        Word(alignments[style.wAlignment - PFA_RIGHT]);
    }
    for (int i = 0; i < std::min<int>(style.cTabCount, std::size(style.rgxTabs)); ++i) {
        static constexpr const char* kinds[] = {nullptr, "tqc", "tqr", "tqdec"};
        static constexpr const char* leaders[] = {nullptr, "tldot", "tlhyph", "tlul", "tlth", "tleq"};
        // The low 24 bits are the position, the next four the kind, the top four the leader:
        // 0x120005A0 gives \tqr, \tldot and \tx1440. Kind and leader must stand in front of their
        // \tx.
        const uint32_t tab = style.rgxTabs[i], kind = tab >> 24 & 0xF, leader = tab >> 28;
        if (kind && kind < std::size(kinds))
            Word(kinds[kind]);
        if (leader && leader < std::size(leaders))
            Word(leaders[leader]);
        Word("tx", int(tab & 0xFFFFFF));
    }
    m_writtenParagraph = style;
}

// Writes the label as text for readers that don't number by themselves and, with a new paragraph
// format, also the \pn group for those that do. That group holds until the next \pard, so
// paragraphs of the same format go without it.
void RtfWriter::WriteNumbering(int start, const ParagraphStyle& style, bool isFirst)
{
    static constexpr const char* kinds[] = {"dec", "lcltr", "ucltr", "lcrm", "ucrm"};
    const bool isBullet = style.wNumbering == PFN_BULLET;
    if (style.wNumbering > PFN_UCROMAN)
        return;
    constexpr uint8_t kSymbols = 2;
    const std::string font =
        std::to_string(FontIndex(isBullet ? Font{L"Symbol", kSymbols, 2} : Font::Of(m_document.StyleOf(start))));
    const uint16_t signs = style.wNumberingStyle & 0xF00;
    if (signs != PFNS_NONUMBER) {
        std::string label;
        for (const wchar_t character : m_document.NumberingLabel(start))
            label += EscapeCharacter(character);
        // The blank keeps the label apart from the font number: without it, "\f2" and "1." would
        // read as font 21.
        Raw("{\\pntext\\f" + font + (isBullet ? "\\'B7" : " " + label) + "\\tab}");
    }
    if (!isFirst)
        return;
    Raw(std::string("{\\*\\pn") + (signs == PFNS_NONUMBER ? "\\pnlvlcont" : isBullet ? "\\pnlvlblt" : "\\pnlvlbody"));
    Raw("\\pnf" + font + "\\pnindent" + std::to_string(style.wNumberingTab));
    if (isBullet)
        Raw("{\\pntxtb\\'B7}}");
    else
        Raw("\\pnstart" + std::to_string(style.wNumberingStart) + "\\pn" + kinds[style.wNumbering - PFN_ARABIC] +
            (signs == PFNS_PARENS   ? "{\\pntxtb(}{\\pntxta)}}"
             : signs == PFNS_PERIOD ? "{\\pntxta.}}"
             : signs == PFNS_PAREN  ? "{\\pntxta)}}"
                                    : "}"));
}

// --- Characters -----------------------------------------------------------------------------------------------------

void RtfWriter::WriteRuns(int first, int last)
{
    while (first < last) {
        int textStart = first;
        const int linkEnd = std::min(last, HyperlinkEnd(first, textStart));
        // textStart moves only if there is a link with text. If the range stops before that text
        // begins, the pieces are written as ordinary runs.
        if (textStart > first && textStart < last) {
            WriteHyperlink(first, linkEnd);
            first = linkEnd;
            continue;
        }
        const int end = std::min(last, m_document.StyleEnd(first));
        const CharStyle& style = m_document.StyleOf(first);
        WriteCharFormat(style);
        // An object is written for each position of its run. Without objects a blank takes the
        // place, so the words around it stay apart.
        if (!style.object)
            WriteCharacters(m_document.Text().substr(first, end - first));
        else
            for (int i = first; i < end; ++i)
                if (m_withObjects)
                    WriteObject(*style.object);
                else
                    Raw(" ");
        first = end;
    }
}

// Where the hyperlink ends that starts at the position, and where its text starts. Without one that is the position.
int RtfWriter::HyperlinkEnd(int first, int& textStart) const
{
    const int length = m_document.Length();
    const auto isHidden = [&](int at) { return (m_document.StyleOf(at).dwEffects & CFE_HIDDEN) != 0; };
    if (!isHidden(first) || !m_document.Text().substr(first).starts_with(kHyperlink))
        return first;
    int at = first;
    while (at < length && isHidden(at))
        at = m_document.StyleEnd(at);
    // Its text belongs to the same field, or is marked as a link.
    const auto fieldOf = [&](int position) {
        // Protected characters carry the number of their field in wKerning, as the remainder by
        // 1000: 2007 means field 7. Zero means no field.
        const CharStyle& style = m_document.StyleOf(position);
        return style.dwEffects & CFE_PROTECTED ? style.wKerning % 1000 : 0;
    };
    const int field = fieldOf(first);
    const int start = at;
    while (at < length && !isHidden(at) &&
           (field ? fieldOf(at) == field : (m_document.StyleOf(at).dwEffects & CFE_LINK) != 0))
        at = m_document.StyleEnd(at);
    // Callers have to go by textStart: an instruction with no text behind it leaves it untouched,
    // although the end returned lies behind the instruction.
    if (at > start)
        textStart = start;
    return at;
}

void RtfWriter::WriteHyperlink(int first, int last)
{
    int textStart = first;
    HyperlinkEnd(first, textStart);
    // Written in front of the group and without the hidden and link effects, so that the
    // instruction isn't marked as hidden text and the reader's state at the opening brace is
    // known.
    CharStyle style = m_document.StyleOf(first);
    style.dwEffects &= ~(CFE_HIDDEN | CFE_LINK);
    WriteCharFormat(style);
    const std::optional<CharStyle> outside = m_written;
    Raw("{\\field{\\*\\fldinst{");
    WriteCharacters(m_document.Text().substr(first, textStart - first));
    Raw("}}{\\fldrslt{");
    for (int at = textStart; at < last;) {
        const int end = std::min(last, m_document.StyleEnd(at));
        WriteCharFormat(m_document.StyleOf(at));
        WriteCharacters(m_document.Text().substr(at, end - at));
        at = end;
    }
    Raw("}}}");
    // The closing braces make the reader drop the formats set inside, so the memory has to go back
    // too. Otherwise the next run could leave out a word that the reader no longer has.
    m_written = outside;
}

void RtfWriter::WriteCharFormat(const CharStyle& style)
{
    const bool isFirst = !m_written;
    const CharStyle old = m_written.value_or(CharStyle());
    // Common sets a bit where both styles agree, so the inverse names what has to be written. The
    // first time that is everything.
    const uint32_t changes = isFirst ? ~0u : ~old.Common(style);
    if (!changes)
        return;
    if (changes & (CFM_FACE | CFM_CHARSET))
        Word("f", FontIndex(Font::Of(style)));
    if (changes & (CFM_SIZE | CFM_KERNING)) {
        Word("kerning", style.wKerning / kTwipsPerHalfPoint);
        // Rounded to the nearest half point, which is ten twips: 204 gives \fs20 and 205 gives
        // \fs21.
        Word("fs", (style.yHeight + kTwipsPerHalfPoint / 2) / kTwipsPerHalfPoint);
    }
    const uint32_t effects = style.dwEffects, wasOn = old.dwEffects & changes, isOn = effects & changes;
    const auto effect = [&](uint32_t bit, const char* word) {
        if (isOn & bit)
            Word(word);
        else if (wasOn & bit)
            Word(word, 0);
    };
    effect(CFE_BOLD, "b");
    effect(CFE_ITALIC, "i");
    effect(CFE_STRIKEOUT, "strike");
    effect(CFE_PROTECTED, "protect");
    effect(CFE_HIDDEN, "v");
    effect(CFE_ALLCAPS, "caps");
    effect(CFE_SMALLCAPS, "scaps");
    if (changes & (CFM_UNDERLINE | CFM_UNDERLINETYPE)) {
        if (effects & CFE_UNDERLINE)
            Word(style.bUnderlineType == CFU_UNDERLINEDOUBLE   ? "uldb"
                 : style.bUnderlineType == CFU_UNDERLINEDOTTED ? "uld"
                 : style.bUnderlineType == CFU_UNDERLINEWAVE   ? "ulwave"
                                                               : "ul");
        else if (old.dwEffects & CFE_UNDERLINE)
            Word("ulnone");
    }
    if (changes & CFM_OFFSET) {
        if (old.yOffset)
            Word("up", 0);
        if (const int halfPoints = (std::abs(style.yOffset) + kTwipsPerHalfPoint / 2) / kTwipsPerHalfPoint)
            Word(style.yOffset > 0 ? "up" : "dn", halfPoints);
    }
    // A reader begins with the automatic colours, so the first format needs no word for them, and
    // text that keeps to them needs no colour table.
    if (changes & CFM_COLOR && !(isFirst && effects & CFE_AUTOCOLOR))
        Word("cf", effects & CFE_AUTOCOLOR ? 0 : ColorIndex(style.crTextColor));
    if (changes & CFM_BACKCOLOR && !(isFirst && effects & CFE_AUTOBACKCOLOR))
        Word("highlight", effects & CFE_AUTOBACKCOLOR ? 0 : ColorIndex(style.crBackColor));
    if (changes & CFM_SPACING && (!isFirst || style.sSpacing))
        Word("expndtw", style.sSpacing);
    if (changes & CFM_LCID && (!isFirst || style.lcid))
        Word("lang", int(style.lcid));
    m_written = style;
}

void RtfWriter::WriteCharacters(std::wstring_view text)
{
    for (const wchar_t character : text)
        Raw(EscapeCharacter(character));
}

void RtfWriter::WriteObject(const TextObject& object)
{
    static constexpr char digits[] = "0123456789abcdef";
    std::string id = ToUtf8(object.GetClassId().AsString());
    // The braces of the identifier would open and close groups in the output.
    std::erase_if(id, [](char c) { return c == '{' || c == '}'; });
    std::string data;
    for (const unsigned char byte : object.Save()) {
        data += digits[byte >> 4];
        data += digits[byte & 15];
    }
    Raw("{\\object\\objemb{\\*\\objclass " + id + "}{\\*\\objdata " + data + "}}");
}

} // namespace

std::string WriteRtf(const TextDocument& document, int first, int last, bool withObjects)
{
    return RtfWriter(document, withObjects).Write(first, last);
}
