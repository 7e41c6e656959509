/*
 * Turns RTF into a FormattedText and reads the SYMBOL instruction of a field. Read goes once
 * through the input and sorts it into controls, braces and characters; control words are looked up
 * in a table of small functions, and characters go to Put, which sends them where the current
 * destination says. The formats in force stand in a State that is copied at { and restored at },
 * while the result, the tables and half-read entries stand in the reader and outlast the groups.
 * Characters first wait as a run without a format, so that run must be flushed before the style
 * changes or another run is appended.
 */
#include "Windows/Drawing/Gdi.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/Rtf.h"

#include <cctype>
#include <charconv>
#include <cstdio>
#include <cstring>
#include <map>
#include <unordered_map>

namespace {

// Where Put sends the characters of the current group. Words such as \fonttbl set it in the State,
// so it ends with its group, and EndGroup then acts on the one that has just ended.
enum class Destination
{
    Text,
    Skip,
    Fonts,
    Colors,
    Numbering,
    SignBefore, // of a number
    SignBehind,
    Instruction, // of a field
    Object,
    ObjectClass,
    ObjectData
};

constexpr int kRise = 6; // of raised letters, in half points

// The font "Symbol" has letters and signs of its own at the codes of others: α at that of a. Programs write them with
// the code alone, or with 0xF000 + code. Here they become what they show, in the font of the text around them.
constexpr std::wstring_view kSymbolFont = L"Symbol";

wchar_t FromSymbolFont(wchar_t character)
{
    // The place in a table is the code less that of the first entry: a is 0x61, and 0x61 - 0x20 =
    // 65 is where α stands. A sign added or lost here shifts all those behind it.
    static constexpr std::wstring_view from20 = L" !∀#∃%&∋()∗+,−./0123456789:;<=>?"
                                                L"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
                                                L"‾αβχδεφγηιϕκλµνοπθρστυϖωξψζ{|}∼";
    static constexpr std::wstring_view fromA0 = L"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
                                                L"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
                                                L"◊⟨®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪\uF8FF⟩∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭";
    // Both ways of writing meet here: 0xF061 and 0x61 lead to the same entry. A code outside both
    // tables comes back as it came, with its 0xF000 if it had one.
    const auto code = size_t(character >= 0xF020 && character <= 0xF0FF ? character - 0xF000 : character);
    return code >= 0x20 && code - 0x20 < from20.size()   ? from20[code - 0x20]
           : code >= 0xA0 && code - 0xA0 < fromA0.size() ? fromA0[code - 0xA0]
                                                         : character;
}

// Reads one text, once, because Read moves the result out at the end. It holds a view of the RTF
// and a reference to the setup, so both must live until Read returns.
class RtfReader
{
public:
    RtfReader(std::string_view rtf, const RtfReaderSetup& setup) : m_rtf(rtf), m_setup(setup)
    {
        m_state.style = setup.start;
    }

    FormattedText Read();

private:
    // An entry of the font table, filled by words and characters until its semicolon. The charSet
    // 1 is DEFAULT_CHARSET, with which CodePage turns to the code page of \ansicpg.
    struct Font
    {
        std::wstring face;
        uint8_t charSet = 1;
        uint8_t pitchAndFamily = 0;
    };
    // A member belongs here when a change inside a group must not reach the text behind it. What
    // is still needed after the group has ended belongs in the reader instead.
    struct State // what a group gives back when it ends
    {
        Destination destination = Destination::Text;
        CharStyle style;
        ParagraphStyle paragraph;
        // Kept as the RTF gives them: \fi and \li come in either order, and each needs the other's
        // value to work out the indents of the paragraph.
        int firstIndent = 0, leftIndent = 0;
        uint32_t tabKind = 0;   // of the next tab stop
        int fallbackLength = 1; // how many characters behind \u stand for it
        // Set in the group of the field when its instruction ends, so the \fldrslt group that
        // opens next gets it with its copy of the State.
        bool isHyperlink = false;
        bool isSymbolFont = false;  // what follows is written in the font "Symbol"
        bool isSymbolField = false; // whose instruction has said it all
    };
    // What a word does. Without a number of its own it gets 1.
    using Word = std::function<void(RtfReader&, int)>;
    // Made at the first call and shared by all readers, which is why a Word gets its reader as an
    // argument.
    static const std::unordered_map<std::string_view, Word>& Words();

    void ReadControl();
    void ReadWord();
    void RunWord(std::string_view word, std::optional<int> number);
    void EndGroup();
    void SkipFallback();

    void Put(wchar_t character);
    void PutUnit(char16_t unit);
    void PutByte(uint8_t byte);
    void FlushBytes();
    void FlushRun();
    void EndParagraph();

    // The run is flushed first, since FlushRun takes the style as it stands: applied the other way
    // round, the change would reach back over text already put.
    void Change(const CHARFORMAT2W& change)
    {
        FlushRun();
        m_state.style.Apply(change);
    }
    void SetFont(int number);
    void SetFont(const Font& font);
    void SetColor(int number, bool ofText);
    void SetUnderline(uint8_t type);
    void SetLineSpacing(int spacing, bool isMultiple);
    void SetIndents(int first, int left);
    void SetPlain();
    void AddTabStop(int position);
    void AlignCells();

    // The names in the font table are written in the letters of the entry being read, text in
    // those of the current style. A font with DEFAULT_CHARSET gets the code page of \ansicpg if
    // there was a usable one.
    int CodePage() const
    {
        const int charSet = m_state.destination == Destination::Fonts ? m_font.charSet : m_state.style.bCharSet;
        return charSet == DEFAULT_CHARSET && m_codePage ? m_codePage : PkCodePage::CharSetToCodePage(charSet);
    }
    void PutObject();
    void PutHyperlink();
    void PutSymbol();

    std::string_view m_rtf;
    const RtfReaderSetup& m_setup;
    size_t m_at = 0;
    State m_state;
    // The states of the groups around the current one, the outermost first.
    std::vector<State> m_groups;
    bool m_isIgnorable = false; // the next word may be left out with its group

    FormattedText m_result;
    // How many characters at the end of the text have no format yet. It must be 0 before anything
    // else appends to text.characters, or the runs no longer match the text.
    int m_runLength = 0;
    size_t m_paragraphStart = 0;
    std::string m_bytes; // characters of a code page that aren't complete yet
    char16_t m_highSurrogate = 0;

    std::map<int, Font> m_fonts;
    Font m_font; // the entry that is being read
    int m_fontNumber = 0;
    // From \deff, which comes before the font table, so it is looked up when the table has ended.
    // -1 means that none was named.
    int m_defaultFont = -1;
    int m_codePage = 0; // of fonts that don't name their letters; 0: the usual one
    // An entry without a value stands for the automatic color.
    std::vector<std::optional<COLORREF>> m_colors;
    COLORREF m_color = 0;
    // Tells an empty entry from black: both leave m_color at 0.
    bool m_hasColor = false;

    // Gathered here and not in the State, because an instruction may be spread over inner groups
    // and is used when the outer one ends.
    std::wstring m_instruction;
    std::string m_objectClass, m_objectData;
    bool m_isObjectDone = false; // it stands in the text, or something else in its place
    // Outlasts the \pntxtb group, so that the sign behind the number can be judged together with
    // the one before it.
    bool m_hasSignBefore = false;
    std::vector<int> m_cellEnds; // of the row of a table
    int m_cellGap = 0;           // between a border and the text
    bool m_hasCellBorders = false;
};

// --- Text -----------------------------------------------------------------------------------------------------------

void RtfReader::Put(wchar_t character)
{
    switch (m_state.destination) {
    case Destination::Text:
        m_result.text.text += m_state.isSymbolFont ? FromSymbolFont(character) : character;
        ++m_runLength;
        return;
    case Destination::Fonts:
        if (character != L';') {
            m_font.face += character;
            return;
        }
        // The semicolon ends the entry, and the exchange leaves an empty one, so that charset and
        // family don't pass to the next font. A number that comes twice keeps the later font.
        m_fonts[m_fontNumber] = std::exchange(m_font, {});
        return;
    case Destination::Colors:
        if (character != L';')
            return;
        // In "\colortbl;\red255\green0\blue0;" the first semicolon adds an automatic entry as
        // number 0 and the second adds red as number 1, so \cf1 is red.
        m_colors.push_back(m_hasColor ? std::optional(m_color) : std::nullopt);
        m_color = 0;
        m_hasColor = false;
        return;
    case Destination::SignBefore:
        m_hasSignBefore = character == L'(';
        return;
    case Destination::SignBehind:
        // The last character of the group decides. With "(" in front, ")" gives (1), without it
        // 1). The style reaches the paragraph outside only because EndGroup hands it on.
        m_state.paragraph.wNumberingStyle = character == L'.'                      ? PFNS_PERIOD
                                            : character == L')' && m_hasSignBefore ? PFNS_PARENS
                                            : character == L')'                    ? PFNS_PAREN
                                                                                   : PFNS_PLAIN;
        return;
    case Destination::Instruction:
        m_instruction += character;
        return;
    case Destination::ObjectClass:
        m_objectClass += char(character);
        return;
    case Destination::ObjectData:
        m_objectData += char(character);
        return;
    case Destination::Skip:
    case Destination::Numbering:
    case Destination::Object:
        return;
    }
}

void RtfReader::PutUnit(char16_t unit)
{
    const char16_t high = std::exchange(m_highSurrogate, 0);
    if (unit >= 0xD800 && unit < 0xDC00)
        m_highSurrogate = unit;
    else if (unit < 0xDC00 || unit >= 0xE000)
        Put(unit);
    else if (high)
        Put(wchar_t(0x10000 + ((high - 0xD800) << 10) + (unit - 0xDC00)));
}

void RtfReader::PutByte(uint8_t byte)
{
    // A lead byte waits for its partner. In a Japanese font \'82\'a0 first stores 0x82, then
    // completes the pair, and both together become あ. Any other byte is converted at once.
    m_bytes += char(byte);
    if (m_bytes.size() > 1 || !PkCodePage::IsLeadByte(byte, CodePage()))
        FlushBytes();
}

void RtfReader::FlushBytes()
{
    if (m_bytes.empty())
        return;
    // Emptied before the characters are put, with the code page still in force. That is why
    // ReadControl and Read call this before a word or brace can change the font.
    const std::string bytes = std::exchange(m_bytes, {});
    for (const wchar_t character : PkCodePage::ToUnicode(bytes, CodePage()))
        Put(character);
}

// The text since the last change of format gets the one that held until now.
void RtfReader::FlushRun()
{
    if (m_runLength)
        m_result.text.characters.Append({std::exchange(m_runLength, 0), m_state.style});
}

void RtfReader::EndParagraph()
{
    // Counts from the end of the last paragraph, with its \r if there is one. Paragraph runs and
    // character runs are independent, so a character run may go on across the end of a paragraph.
    const size_t end = m_result.text.text.size();
    m_result.text.paragraphs.Append({int(end - m_paragraphStart), m_state.paragraph});
    m_paragraphStart = end;
}

// --- Objects and fields ---------------------------------------------------------------------------------------------

static std::optional<JAxGUID> ParseClassId(const std::string& text)
{
    JAxGUID id;
    uint8_t* rest = id.data4.data();
    // The widths cut the digits into the parts of the id, the last eight of them single bytes.
    // With fewer than 11 parts, as when the class is given by a name, there is no id and so no
    // object.
    const int count =
        std::sscanf(text.c_str(), "%8x-%4hx-%4hx-%2hhx%2hhx-%2hhx%2hhx%2hhx%2hhx%2hhx%2hhx", &id.data1, &id.data2,
                    &id.data3, rest, rest + 1, rest + 2, rest + 3, rest + 4, rest + 5, rest + 6, rest + 7);
    return count == 11 ? std::optional(id) : std::nullopt;
}

static std::string ParseBytes(std::string_view digits)
{
    std::string bytes;
    // Two digits make a byte: "4F4B" gives 0x4F, 0x4B. A single digit left at the end is dropped,
    // and a pair that doesn't begin with a hex digit gives 0. Read has already left out line ends,
    // so pairs stay in step across lines.
    for (size_t i = 0; i + 1 < digits.size(); i += 2) {
        uint8_t byte = 0;
        std::from_chars(digits.data() + i, digits.data() + i + 2, byte, 16);
        bytes += char(byte);
    }
    return bytes;
}

void RtfReader::PutObject()
{
    // Called at \result and again at the end of \object, whichever of them comes. Once
    // m_isObjectDone is set, the later call does nothing. If the class is unknown or Load fails,
    // the flag stays as it is and the caller puts something else there.
    const std::optional<JAxGUID> id = ParseClassId(m_objectClass);
    std::shared_ptr<TextObject> object = id && !m_isObjectDone ? m_setup.makeObject(*id) : nullptr;
    if (!object || !object->Load(ParseBytes(m_objectData)))
        return;
    m_isObjectDone = true;
    CharStyle style = m_state.style;
    style.object = std::move(object);
    // The object takes one character of the text, and its run of length 1 carries the pointer. No
    // run may be waiting here; the brace that opened the group has flushed it.
    m_result.text.text += TextObject::kCharacter;
    m_result.text.characters.Append({1, style});
}

// The instruction stands in front of the text, where only programs see it.
void RtfReader::PutHyperlink()
{
    // The blanks around the instruction are left out: with one blank on each side of HYPERLINK
    // "a", first is 1, the erase takes the last one, and the run gets 13 characters.
    const size_t first = m_instruction.find_first_not_of(L' ');
    if (first == m_instruction.npos || !std::wstring_view(m_instruction).substr(first).starts_with(L"HYPERLINK "))
        return;
    m_instruction.erase(m_instruction.find_last_not_of(L' ') + 1);
    CharStyle style = m_state.style;
    style.dwEffects |= CFE_HIDDEN | CFE_LINK;
    m_result.text.text.append(m_instruction, first);
    m_result.text.characters.Append({int(m_instruction.size() - first), style});
    // m_state is already that of the field, as EndGroup has restored it, so the flag reaches
    // \fldrslt, which marks its text as a link.
    m_state.isHyperlink = true;
}

void RtfReader::PutSymbol()
{
    const std::optional<RtfSymbol> symbol = ReadRtfSymbol(m_instruction);
    if (!symbol)
        return;
    // The font holds for this one character. It must be flushed before the old state returns, or
    // it would get the style of the text around it.
    const State around = m_state;
    // ReadRtfSymbol has already translated codes of the font "Symbol", so Put must not do it a
    // second time.
    m_state.isSymbolFont = false;
    if (!symbol->face.empty())
        SetFont({.face = symbol->face, .charSet = SYMBOL_CHARSET});
    Put(symbol->character);
    FlushRun();
    m_state = around;
    // Set after the state is restored, or it would be lost. It makes \fldrslt skip its text, which
    // would show the character twice.
    m_state.isSymbolField = true;
}

// --- Formats --------------------------------------------------------------------------------------------------------

void RtfReader::SetFont(int number)
{
    // A number that isn't in the table leaves the font as it is.
    if (const auto found = m_fonts.find(number); found != m_fonts.end())
        SetFont(found->second);
}

void RtfReader::SetFont(const Font& font)
{
    // "Symbol" never gets into the style: the flag makes Put translate, and the face around it
    // stays. Any other font ends the translation.
    m_state.isSymbolFont = font.face == kSymbolFont;
    if (m_state.isSymbolFont)
        return;
    CHARFORMAT2W change;
    change.dwMask = CFM_FACE | CFM_CHARSET;
    SetFaceName(change, font.face);
    change.bCharSet = font.charSet;
    change.bPitchAndFamily = font.pitchAndFamily;
    Change(change);
}

void RtfReader::SetColor(int number, bool ofText)
{
    // Number 0 is valid even without a color table and then means automatic. Any other unknown
    // number changes nothing.
    const bool isKnown = number >= 0 && number < int(m_colors.size());
    if (!isKnown && number != 0)
        return;
    // As a background, 0 means none, even if the table has a color there.
    const bool isAutomatic = !isKnown || !m_colors[number] || (!ofText && number == 0);
    CHARFORMAT2W change;
    change.dwMask = ofText ? CFM_COLOR : CFM_BACKCOLOR;
    // The effects for automatic colors have the same bits as the masks, so the mask serves for
    // both.
    if (isAutomatic)
        change.dwEffects = change.dwMask;
    else
        (ofText ? change.crTextColor : change.crBackColor) = *m_colors[number];
    Change(change);
}

void RtfReader::SetPlain()
{
    // The style is replaced as a whole here, without Change, so the run has to be flushed by hand.
    FlushRun();
    m_state.style = m_setup.plain;
    m_state.isSymbolFont = false;
    if (m_defaultFont >= 0)
        SetFont(m_defaultFont);
    if (!m_colors.empty() && m_colors[0])
        SetColor(0, true);
}

void RtfReader::SetUnderline(uint8_t type)
{
    CHARFORMAT2W change;
    change.dwMask = CFM_UNDERLINE | CFM_UNDERLINETYPE;
    change.dwEffects = type ? uint32_t(CFE_UNDERLINE) : 0;
    change.bUnderlineType = type;
    Change(change);
}

// Distances in twips. None is larger, whatever the text says.
static int Limited(int distance)
{
    constexpr int kLargest = 100000;
    return std::clamp(distance, -kLargest, kLargest);
}

void RtfReader::SetLineSpacing(int spacing, bool isMultiple)
{
    spacing = Limited(spacing);
    constexpr int kLine = 240, kHalf = kLine / 2;
    ParagraphStyle& paragraph = m_state.paragraph;
    paragraph.dyLineSpacing = std::abs(spacing);
    // The rules of PARAFORMAT2: 3 is at least this height, 4 exactly this height, 0 a single line.
    // RTF tells the first two apart by the sign.
    paragraph.bLineSpacingRule = spacing > 0 ? 3 : spacing < 0 ? 4 : 0;
    if (!isMultiple)
        return;
    // Here 240 is one line. 240, 360 and 480 have the rules 0, 1 and 2 of their own: 360 / 120 - 2
    // = 1, one and a half lines. The rest is written in twentieths of a line under rule 5: 300 *
    // 20 / 240 = 25, that is 1.25 lines.
    const bool hasOwnRule = spacing % kHalf == 0 && spacing >= kLine && spacing <= 2 * kLine;
    paragraph.dyLineSpacing = hasOwnRule ? 0 : spacing * 20 / kLine;
    paragraph.bLineSpacingRule = hasOwnRule ? uint8_t(spacing / kHalf - 2) : 5;
}

// Here the first line is measured from the others, in the format the others from the first one.
void RtfReader::SetIndents(int first, int left)
{
    // \li720 with \fi-360 gives dxStartIndent 360 for the first line and dxOffset 360 for the
    // others, which so begin at 720.
    first = m_state.firstIndent = Limited(first);
    left = m_state.leftIndent = Limited(left);
    m_state.paragraph.dxStartIndent = left + first;
    m_state.paragraph.dxOffset = -first;
}

void RtfReader::AddTabStop(int position)
{
    ParagraphStyle& paragraph = m_state.paragraph;
    // Taken even when the list is full, so that the kind doesn't pass to a later tab stop.
    const uint32_t kind = std::exchange(m_state.tabKind, 0);
    // Position and kind share a number, the kind from bit 24 upwards. The position therefore must
    // not be negative, and the limit of 100000 keeps it below 1 << 24. \tqr\tx1440 gives
    // 0x020005A0. Stops beyond the size of the array are dropped.
    if (paragraph.cTabCount < int(std::size(paragraph.rgxTabs)))
        paragraph.rgxTabs[paragraph.cTabCount++] = int32_t(uint32_t(std::max(Limited(position), 0)) | kind);
}

// The cells of a table stand behind tabs, each in its column.
void RtfReader::AlignCells()
{
    ParagraphStyle& paragraph = m_state.paragraph;
    // The row must be known by now: \trowd and \cellx come before \intbl. The tab that \cell puts
    // then leads to the end of its cell, where the next one begins, plus the gap if there are
    // borders.
    const int gap = m_hasCellBorders ? m_cellGap : 0;
    paragraph.cTabCount = 0;
    for (const int end : m_cellEnds)
        AddTabStop(end + gap);
    if (m_hasCellBorders) {
        paragraph.wBorders = kCellBorders;
        paragraph.wBorderSpace = uint16_t(gap);
        paragraph.dxStartIndent = gap;
    }
}

// --- Words ----------------------------------------------------------------------------------------------------------

const std::unordered_map<std::string_view, RtfReader::Word>& RtfReader::Words()
{
    const auto character = [](wchar_t which) { return [=](RtfReader& reader, int) { reader.Put(which); }; };
    // The effects used with this have the same value as their masks, so one number serves as both:
    // \b sets the bit, \b0 clears it.
    const auto effect = [](uint32_t which) {
        return [=](RtfReader& reader, int number) {
            CHARFORMAT2W change;
            change.dwMask = which;
            change.dwEffects = number ? which : 0;
            reader.Change(change);
        };
    };
    // Clamps first and scales then, so that the product can't overflow and fits the member: \fs24
    // becomes 240 twips, and \kerning ends at 6553 * 10 = 65530, within 16 bits.
    const auto value = [](uint32_t mask, auto member, int lowest, int highest, int scale = 1) {
        return [=](RtfReader& reader, int number) {
            CHARFORMAT2W change;
            change.dwMask = mask;
            change.*member =
                std::remove_reference_t<decltype(change.*member)>(std::clamp(number, lowest, highest) * scale);
            reader.Change(change);
        };
    };
    const auto underline = [](uint8_t type) {
        return [=](RtfReader& reader, int number) { reader.SetUnderline(number ? type : 0); };
    };
    const auto paragraph = [](auto member) {
        return [=](RtfReader& reader, int number) {
            ParagraphStyle& style = reader.m_state.paragraph;
            style.*member = std::remove_reference_t<decltype(style.*member)>(Limited(number));
        };
    };
    const auto paragraphIs = [](auto member, int fixed) {
        return [=](RtfReader& reader, int) {
            ParagraphStyle& style = reader.m_state.paragraph;
            style.*member = std::remove_reference_t<decltype(style.*member)>(fixed);
        };
    };
    // Adds to the kind, because alignment and leader come as two words in front of the same \tx.
    const auto tab = [](uint32_t kind) { return [=](RtfReader& reader, int) { reader.m_state.tabKind |= kind; }; };
    const auto destination = [](Destination which) {
        return [=](RtfReader& reader, int) { reader.m_state.destination = which; };
    };
    const auto family = [](uint8_t bits) {
        return [=](RtfReader& reader, int) { reader.m_font.pitchAndFamily |= bits; };
    };
    // A COLORREF has red in the lowest byte, then green, then blue. Each word replaces its own
    // byte: \red255\green128 gives 0x80FF.
    const auto color = [](int shift) {
        return [=](RtfReader& reader, int number) {
            reader.m_color = (reader.m_color & ~(0xFFu << shift)) | uint32_t(number & 0xFF) << shift;
            reader.m_hasColor = true;
        };
    };
    // Outside the text Put adds no \r to it, so no paragraph may end there either.
    const auto breakParagraph = [](RtfReader& reader, int) {
        reader.Put(L'\r');
        if (reader.m_state.destination == Destination::Text)
            reader.EndParagraph();
    };

    // The table outlives this call, so its functions must capture the helpers above by value, not
    // by reference. The keys are literals and need no copy.
    static const std::unordered_map<std::string_view, Word> words = {
        // Characters
        {"par", breakParagraph},
        {"row", breakParagraph},
        {"cell", character(L'\t')},
        {"tab", character(L'\t')},
        {"line", character(L'\v')},
        {"emspace", character(0x2003)},
        {"enspace", character(0x2002)},
        {"emdash", character(0x2014)},
        {"endash", character(0x2013)},
        {"lquote", character(0x2018)},
        {"rquote", character(0x2019)},
        {"ldblquote", character(0x201C)},
        {"rdblquote", character(0x201D)},
        {"bullet", character(0x2022)},
        {"uc", [](RtfReader& reader, int number) { reader.m_state.fallbackLength = std::clamp(number, 0, 16); }},
        {"u",
         [](RtfReader& reader, int number) {
             // RTF writes the unit as a signed number of 16 bits, and the cast brings it back:
             // -10179 becomes 0xD83D.
             reader.PutUnit(static_cast<char16_t>(number));
             reader.SkipFallback();
         }},

        // Formats of characters
        {"plain", [](RtfReader& reader, int) { reader.SetPlain(); }},
        {"f",
         [](RtfReader& reader, int number) {
             // In the font table \f gives the number of the entry being read, elsewhere it chooses
             // a font.
             if (reader.m_state.destination == Destination::Fonts)
                 reader.m_fontNumber = number;
             else
                 reader.SetFont(number);
         }},
        {"fs",
         [value](RtfReader& reader, int number) {
             if (number > 0)
                 value(CFM_SIZE, &CHARFORMAT2W::yHeight, 1, 0x7FFF, kTwipsPerHalfPoint)(reader, number);
         }},
        {"kerning", value(CFM_KERNING, &CHARFORMAT2W::wKerning, 0, 0xFFFF / kTwipsPerHalfPoint, kTwipsPerHalfPoint)},
        {"up", value(CFM_OFFSET, &CHARFORMAT2W::yOffset, -0x7FFF, 0x7FFF, kTwipsPerHalfPoint)},
        {"dn", value(CFM_OFFSET, &CHARFORMAT2W::yOffset, -0x7FFF, 0x7FFF, -kTwipsPerHalfPoint)},
        {"super", value(CFM_OFFSET, &CHARFORMAT2W::yOffset, 0, 1, kRise * kTwipsPerHalfPoint)},
        {"sub", value(CFM_OFFSET, &CHARFORMAT2W::yOffset, 0, 1, -kRise * kTwipsPerHalfPoint)},
        {"nosupersub", value(CFM_OFFSET, &CHARFORMAT2W::yOffset, 0, 0)},
        {"expndtw", value(CFM_SPACING, &CHARFORMAT2W::sSpacing, -0x7FFF, 0x7FFF)},
        {"lang", value(CFM_LCID, &CHARFORMAT2W::lcid, 0, 0xFFFF)},
        {"b", effect(CFE_BOLD)},
        {"i", effect(CFE_ITALIC)},
        {"strike", effect(CFE_STRIKEOUT)},
        {"protect", effect(CFE_PROTECTED)},
        {"v", effect(CFE_HIDDEN)},
        {"caps", effect(CFE_ALLCAPS)},
        {"scaps", effect(CFE_SMALLCAPS)},
        {"ul", underline(CFU_UNDERLINE)},
        {"ulw", underline(CFU_UNDERLINE)},
        {"uldb", underline(CFU_UNDERLINEDOUBLE)},
        {"uld", underline(CFU_UNDERLINEDOTTED)},
        {"ulwave", underline(CFU_UNDERLINEWAVE)},
        {"ulnone", underline(CFU_UNDERLINENONE)},
        {"cf", [](RtfReader& reader, int number) { reader.SetColor(number, true); }},
        {"highlight", [](RtfReader& reader, int number) { reader.SetColor(number, false); }},

        // Formats of paragraphs
        {"pard",
         [](RtfReader& reader, int) {
             reader.m_state.paragraph = {};
             reader.m_state.firstIndent = reader.m_state.leftIndent = 0;
         }},
        {"ql", paragraphIs(&ParagraphStyle::wAlignment, PFA_LEFT)},
        {"qr", paragraphIs(&ParagraphStyle::wAlignment, PFA_RIGHT)},
        {"qc", paragraphIs(&ParagraphStyle::wAlignment, PFA_CENTER)},
        {"qj", paragraphIs(&ParagraphStyle::wAlignment, PFA_JUSTIFY)},
        {"fi", [](RtfReader& reader, int number) { reader.SetIndents(number, reader.m_state.leftIndent); }},
        {"li", [](RtfReader& reader, int number) { reader.SetIndents(reader.m_state.firstIndent, number); }},
        {"ri", paragraph(&ParagraphStyle::dxRightIndent)},
        {"sb", paragraph(&ParagraphStyle::dySpaceBefore)},
        {"sa", paragraph(&ParagraphStyle::dySpaceAfter)},
        {"sl", [](RtfReader& reader, int number) { reader.SetLineSpacing(number, false); }},
        {"slmult",
         [](RtfReader& reader, int number) {
             // Rule 3 means that \sl was positive. Exact heights stay exact, and a second \slmult
             // finds another rule and does nothing.
             const ParagraphStyle& style = reader.m_state.paragraph;
             if (number && style.bLineSpacingRule == 3) // what the word in front has just set
                 reader.SetLineSpacing(style.dyLineSpacing, true);
         }},
        {"tx", [](RtfReader& reader, int number) { reader.AddTabStop(number); }},
        {"trowd",
         [](RtfReader& reader, int) {
             reader.m_cellEnds.clear();
             reader.m_cellGap = 0;
             reader.m_hasCellBorders = false;
         }},
        {"trgaph", [](RtfReader& reader, int number) { reader.m_cellGap = std::clamp(number, 0, 1000); }},
        {"clbrdrl", [](RtfReader& reader, int) { reader.m_hasCellBorders = true; }},
        {"cellx", [](RtfReader& reader, int number) { reader.m_cellEnds.push_back(Limited(number)); }},
        {"intbl", [](RtfReader& reader, int) { reader.AlignCells(); }},
        {"tqc", tab(1u << 24)},
        {"tqr", tab(2u << 24)},
        {"tqdec", tab(3u << 24)},
        {"tldot", tab(1u << 28)},
        {"tlhyph", tab(2u << 28)},
        {"tlul", tab(3u << 28)},
        {"tlth", tab(4u << 28)},
        {"tleq", tab(5u << 28)},

        // Numbering
        {"pn",
         [](RtfReader& reader, int) {
             // The words up to the end of this group change the paragraph of the inner state;
             // EndGroup carries it out to the text.
             reader.m_state.destination = Destination::Numbering;
             reader.m_hasSignBefore = false;
             reader.m_state.paragraph.wNumberingStart = 1;
             reader.m_state.paragraph.wNumberingStyle = PFNS_PLAIN;
         }},
        {"pnlvlblt", paragraphIs(&ParagraphStyle::wNumbering, PFN_BULLET)},
        {"pnlvlcont", paragraphIs(&ParagraphStyle::wNumberingStyle, PFNS_NONUMBER)},
        {"pndec", paragraphIs(&ParagraphStyle::wNumbering, PFN_ARABIC)},
        {"pnlcltr", paragraphIs(&ParagraphStyle::wNumbering, PFN_LCLETTER)},
        {"pnucltr", paragraphIs(&ParagraphStyle::wNumbering, PFN_UCLETTER)},
        {"pnlcrm", paragraphIs(&ParagraphStyle::wNumbering, PFN_LCROMAN)},
        {"pnucrm", paragraphIs(&ParagraphStyle::wNumbering, PFN_UCROMAN)},
        {"pnstart", paragraph(&ParagraphStyle::wNumberingStart)},
        {"pnindent", paragraph(&ParagraphStyle::wNumberingTab)},
        {"pntxtb", destination(Destination::SignBefore)},
        {"pntxta", destination(Destination::SignBehind)},
        {"pntext", destination(Destination::Skip)}, // for programs that can't number

        // Tables
        {"ansicpg",
         [](RtfReader& reader, int number) {
             // A code page that can't even convert an "a" isn't taken over, and the one before
             // stays.
             if (!PkCodePage::ToUnicode("a", number).empty())
                 reader.m_codePage = number;
         }},
        {"deff", [](RtfReader& reader, int number) { reader.m_defaultFont = number; }},
        {"deftab",
         [](RtfReader& reader, int number) {
             if (number > 0)
                 reader.m_result.defaultTab = number;
         }},
        {"fonttbl", destination(Destination::Fonts)},
        {"fcharset", [](RtfReader& reader, int number) { reader.m_font.charSet = uint8_t(number); }},
        {"fprq", [](RtfReader& reader, int number) { reader.m_font.pitchAndFamily |= number & 3; }},
        {"froman", family(0x10)},
        {"fswiss", family(0x20)},
        {"fmodern", family(0x30)},
        {"fscript", family(0x40)},
        {"fdecor", family(0x50)},
        {"colortbl", destination(Destination::Colors)},
        {"red", color(0)},
        {"green", color(8)},
        {"blue", color(16)},

        // Fields and objects
        {"fldinst",
         [](RtfReader& reader, int) {
             reader.m_state.destination = Destination::Instruction;
             reader.m_instruction.clear();
         }},
        {"fldrslt",
         [effect](RtfReader& reader, int) {
             if (reader.m_state.isHyperlink)
                 effect(CFE_LINK)(reader, 1);
             // PutSymbol has put the character already, so the result is left out.
             if (reader.m_state.isSymbolField)
                 reader.m_state.destination = Destination::Skip;
         }},
        {"object",
         [](RtfReader& reader, int) {
             reader.m_state.destination = Destination::Object;
             reader.m_objectClass.clear();
             reader.m_objectData.clear();
             reader.m_isObjectDone = false;
         }},
        {"objclass", destination(Destination::ObjectClass)},
        {"objdata", destination(Destination::ObjectData)},
        {"result",
         [](RtfReader& reader, int) { // what stands there when nobody knows the object
             // Class and data stand in front of \result. If the object can be made, the result is
             // skipped, else it becomes text. The flag is set in both cases, so that the end of
             // \object adds neither a second object nor a blank.
             reader.PutObject();
             reader.m_state.destination = reader.m_isObjectDone ? Destination::Skip : Destination::Text;
             reader.m_isObjectDone = true;
         }},

        // What is no part of the text
        {"stylesheet", destination(Destination::Skip)},
        {"info", destination(Destination::Skip)},
        {"pict", destination(Destination::Skip)},
        {"header", destination(Destination::Skip)},
        {"headerl", destination(Destination::Skip)},
        {"headerr", destination(Destination::Skip)},
        {"headerf", destination(Destination::Skip)},
        {"footer", destination(Destination::Skip)},
        {"footerl", destination(Destination::Skip)},
        {"footerr", destination(Destination::Skip)},
        {"footerf", destination(Destination::Skip)},
        {"footnote", destination(Destination::Skip)},
    };
    return words;
}

void RtfReader::RunWord(std::string_view word, std::optional<int> number)
{
    // \* holds for the very next word, known or not, and is used up here.
    const bool isIgnorable = std::exchange(m_isIgnorable, false);
    // Comes before the test for Skip: the bytes behind \bin may hold braces and backslashes, which
    // would end a skipped picture too early. The count is cut to what is left of the text.
    if (word == "bin")
        m_at += std::min<size_t>(std::max(0, number.value_or(0)), m_rtf.size() - m_at);
    // No word runs in a skipped group, so nothing inside can turn its destination back; it ends
    // with the group.
    if (m_state.destination == Destination::Skip)
        return;
    const auto found = Words().find(word);
    if (found != Words().end()) {
        found->second(*this, number.value_or(word == "up" || word == "dn" ? kRise : 1));
    } else if (isIgnorable)
        m_state.destination = Destination::Skip;
}

// --- Syntax ---------------------------------------------------------------------------------------------------------

void RtfReader::ReadWord()
{
    const size_t start = m_at;
    // Gives 0 at the end, which is neither letter nor digit, so the loops below stop there.
    const auto here = [&] { return m_at < m_rtf.size() ? static_cast<unsigned char>(m_rtf[m_at]) : 0; };
    while (std::isalpha(here()))
        ++m_at;
    const std::string_view word = m_rtf.substr(start, m_at - start);
    // A minus belongs to the word only with a digit behind it. From "\fi-360 x" come fi and -360;
    // in "\par-x" the minus is text.
    const bool isNegative = here() == '-' && m_at + 1 < m_rtf.size() && std::isdigit((unsigned char)(m_rtf[m_at + 1]));
    m_at += isNegative;
    const bool hasNumber = std::isdigit(here());
    int64_t number = 0;
    // Stops at the largest int instead of overflowing, and the negative of that still fits.
    for (; std::isdigit(here()); ++m_at)
        number = std::min<int64_t>(number * 10 + (here() - '0'), 0x7FFFFFFF);
    // One blank ends the word and is no text; a second one would be.
    if (here() == ' ')
        ++m_at;
    RunWord(word, hasNumber ? std::optional(int(isNegative ? -number : number)) : std::nullopt);
}

void RtfReader::SkipFallback()
{
    for (int i = 0; i < m_state.fallbackLength && m_at < m_rtf.size(); ++i) {
        const char next = m_rtf[m_at];
        if (next == '{' || next == '}')
            return;
        if (next != '\\') {
            ++m_at;
            continue;
        }
        const char sign = m_at + 1 < m_rtf.size() ? m_rtf[m_at + 1] : '\0';
        if (std::isalpha(static_cast<unsigned char>(sign)))
            return; // a word is no fallback that anybody writes
        // \'xx takes four bytes, another escaped sign two; at the end of the input it may be cut
        // short.
        m_at = std::min(m_rtf.size(), m_at + (sign == '\'' ? 4 : 2));
    }
}

void RtfReader::ReadControl()
{
    const char sign = m_at < m_rtf.size() ? m_rtf[m_at] : '\0';
    if (std::isalpha(static_cast<unsigned char>(sign))) {
        // Half a character can't wait across a word. Only \'xx below goes without this, as it may
        // bring the second half.
        FlushBytes();
        return ReadWord();
    }
    ++m_at;
    if (sign == '\'') {
        unsigned byte = 0;
        const std::string digits(m_rtf.substr(std::min(m_at, m_rtf.size()), 2));
        m_at += digits.size();
        if (std::sscanf(digits.c_str(), "%2x", &byte) == 1)
            PutByte(uint8_t(byte));
        return;
    }
    FlushBytes();
    switch (sign) {
    case '*':
        m_isIgnorable = true;
        return;
    case '~':
        return Put(0xA0);
    case '-':
        return Put(0xAD);
    case '_':
        return Put(0x2011);
    // A backslash at the end of a line is a paragraph break, while Read drops line ends without
    // one.
    case '\r':
    case '\n':
        return RunWord("par", std::nullopt);
    case '\t':
        return Put(L'\t');
    case '\\':
    case '{':
    case '}':
        return Put(sign);
    }
}

void RtfReader::EndGroup()
{
    // Before the exchange, so that the last text of the group gets the group's style. There must
    // be a saved state; Read sees to that.
    FlushRun();
    const State ended = std::exchange(m_state, std::move(m_groups.back()));
    m_groups.pop_back();
    // An inner group with the same destination, such as one font in the table, finishes nothing;
    // the work below waits for the outer one.
    if (ended.destination == m_state.destination)
        return;
    switch (ended.destination) {
    case Destination::Fonts:
        // Now the table is complete, and the font goes to the state of the group around it, for
        // the text that follows.
        if (m_defaultFont >= 0)
            SetFont(m_defaultFont);
        return;
    case Destination::Numbering:
    case Destination::SignBehind:
        // Numbering is handed outwards, first from \pntxta to \pn and then to the paragraph,
        // whereas other paragraph formats end with their group.
        m_state.paragraph = ended.paragraph;
        return;
    case Destination::Instruction:
        // Each checks the name at the start of the instruction, so at most one of them does
        // something.
        PutHyperlink();
        return PutSymbol();
    case Destination::Object:
        PutObject();
        // Neither object nor result: a blank keeps the place in the text.
        if (!m_isObjectDone)
            Put(L' ');
        return;
    default:
        return;
    }
}

FormattedText RtfReader::Read()
{
    while (m_at < m_rtf.size()) {
        const char next = m_rtf[m_at++];
        if (next == '\\') {
            ReadControl();
            continue;
        }
        if (next == '\r' || next == '\n')
            continue;
        // The second byte of a pair may be written as it is: in a Japanese font \'83A is 0x83 and
        // 0x41, together ア. Without this test the A would be put as a letter.
        if (!m_bytes.empty() && next != '{' && next != '}') {
            PutByte(uint8_t(next)); // the second half of a character
            continue;
        }
        FlushBytes();
        if (next == '{') {
            constexpr size_t kDeepest = 1000; // nobody nests groups like that
            // Stops reading; what has been read so far is still returned.
            if (m_groups.size() == kDeepest)
                break;
            // Closes the run in front of the group, so that PutObject can append its own behind it
            // when \result calls it.
            FlushRun();
            m_groups.push_back(m_state);
            m_isIgnorable = false;
        } else if (next == '}') {
            // The outermost group isn't ended, so its state is still there for styleBehind and
            // lastParagraph. Whatever follows the brace is ignored, and a brace without a group
            // stops the reading too.
            if (m_groups.size() <= 1)
                break; // the end of the document
            EndGroup();
        } else if (static_cast<unsigned char>(next) < 0x80)
            Put(next);
        else {
            // Bytes from 0x80 that stand there unescaped are taken as UTF-8. The whole row is
            // converted at once, since a character consists of several of them.
            const size_t start = m_at - 1;
            while (m_at < m_rtf.size() && static_cast<unsigned char>(m_rtf[m_at]) >= 0x80)
                ++m_at;
            for (const wchar_t character : FromUtf8(m_rtf.substr(start, m_at - start)))
                Put(character);
        }
    }
    // The order matters: waiting bytes become characters, these get their run, and the last
    // paragraph then covers all that is left behind the last \r.
    FlushBytes();
    FlushRun();
    EndParagraph();
    m_result.styleBehind = m_state.style;
    m_result.lastParagraph = m_state.paragraph;
    return std::move(m_result);
}

} // namespace

std::optional<RtfSymbol> ReadRtfSymbol(const std::wstring& instruction)
{
    constexpr std::wstring_view kName = L"SYMBOL ", kFont = L"\\f \"";
    constexpr int kOfSymbolFonts = 0xF000; // where Unicode has their codes
    const size_t name = instruction.find_first_not_of(L' ');
    if (name == instruction.npos || instruction.compare(name, kName.size(), kName) != 0)
        return {};
    // Base 0 takes 109 as well as 0x6D. If there is no number the result is 0, which the test
    // below rejects along with control characters and halves of surrogate pairs.
    const long code = std::wcstol(instruction.c_str() + name + kName.size(), nullptr, 0);
    if (code < L' ' || code > 0xFFFF || (code >= 0xD800 && code < 0xE000))
        return {};
    const size_t font = instruction.find(kFont);
    if (font == instruction.npos)
        return RtfSymbol{wchar_t(code), {}};
    const size_t start = font + kFont.size();
    // If the closing quote is missing, the count is larger than the rest and the name goes to the
    // end of the instruction.
    const std::wstring face = instruction.substr(start, instruction.find(L'"', start) - start);
    // Code 109 is 0x6D, which the table turns into µ. The face stays empty, so that the sign
    // appears in the font of the text.
    if (face == kSymbolFont)
        return RtfSymbol{FromSymbolFont(wchar_t(code)), {}};
    // For another font 252 becomes 0xF0FC, while a code from 0x100 on is taken as Unicode and
    // stays.
    return RtfSymbol{wchar_t(code < 0x100 ? kOfSymbolFonts + code : code), face};
}

FormattedText ReadRtf(std::string_view rtf, const RtfReaderSetup& setup)
{
    return RtfReader(rtf, setup).Read();
}
