/*
 * Converts RTF into text with inline format codes. ConvertRTF runs ParseGroup over the input,
 * which calls itself through ParseNestedGroup for each inner group and sends control words through
 * a table to their handlers. Handlers change either the font state or m_group, and both are
 * restored when a group ends. Font changes are not written at once: PutText puts them out just
 * before the next visible text. Fonts and colours are looked up by number, so their tables have to
 * come before the words that use them. Numbered paragraphs and hyperlinks are also recorded apart
 * from the text.
 */
#include "Control/MTextEditor/RichTextToMTextContext.h"

#include "Control/MTextEditor/FormatCodeScanner.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/RtfScanner.h"
#include "Control/MTextEditor/TextConstants.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "JAx/Message.h"
#include "QOBSrv/Parser.h"
#include "QOBSrv/RomanNumeral.h"
#include "QOBSrv/TextCodes.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"
#include "Windows/Text/Rtf.h"

#include <algorithm>
#include <array>
#include <cstdlib>

namespace {

constexpr int kMaxDepth = 200;         // what is nested deeper is no text that a person wrote
constexpr int kMaxFontNumber = 0x7FFF; // the table has an entry for each number
constexpr wchar_t kNumbering[] = L"{\\*\\pn";

std::wstring TypographicCharacter(uint32_t message, std::wstring_view missing)
{
    std::wstring text = JAxUtil::LoadJAxMessage(message);
    return text.empty() ? std::wstring(missing) : text;
}

// Each word that RtfControlWordTable sends to OnCharacter needs an entry here, since the lookup at
// the end throws for an unknown word. The typographic characters are loaded once, at the first
// word that gets that far, and then kept.
std::wstring TextOfWord(std::wstring_view word)
{
    if (word == L"tab" || word == L"cell")
        return L"\t";
    if (word == L"line")
        return L"\n";
    if (word == L"column")
        return L"\\N";
    if (word == L"bullet")
        return L"\\U+2022";
    if (word == L"emspace")
        return L"  ";
    if (word == L"enspace")
        return L" ";
    static const std::map<std::wstring_view, std::wstring> typographic = {
        {L"ldblquote", TypographicCharacter(MSG_LEFT_DOUBLE_QUOTE, L"\"")},
        {L"rdblquote", TypographicCharacter(MSG_RIGHT_DOUBLE_QUOTE, L"\"")},
        {L"emdash", TypographicCharacter(MSG_EM_DASH, L"--")},
        {L"endash", TypographicCharacter(MSG_EN_DASH, L"-")},
        {L"lquote", TypographicCharacter(MSG_LEFT_QUOTE, L"'")},
        {L"rquote", TypographicCharacter(MSG_RIGHT_QUOTE, L"'")},
    };
    return typographic.at(word);
}

std::wstring FromBytes(std::string_view bytes)
{
    std::wstring text;
    // The cast to an unsigned byte keeps 0xE9 at 0x00E9; a signed char would be widened to a
    // negative value first.
    for (const char byte : bytes)
        text += wchar_t(uint8_t(byte));
    return text;
}

// Most lowered digits and letters have characters of their own, as raised ones do.
wchar_t Lower(wchar_t character)
{
    // The two strings run in parallel, so a character added to one needs its partner at the same
    // place in the other. The hyphen and the minus sign share one lowered form, which therefore
    // stands there twice. A character without a partner is returned as it is.
    constexpr std::wstring_view kPlain = L"0123456789+-−=()aehijklmnoprstuvx",
                                kLowered = L"₀₁₂₃₄₅₆₇₈₉₊₋₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓ";
    const size_t place = kPlain.find(character);
    return place == kPlain.npos ? character : kLowered[place];
}

// The address is the quoted text. A quote in it ends it only when nothing but options follows. Behind an option stands
// a place in the document from which the link comes.
std::wstring HyperlinkAddress(std::wstring_view instruction)
{
    constexpr std::wstring_view kWord = L"HYPERLINK";
    const size_t word = instruction.find(kWord);
    // The address has to follow the word directly. In HYPERLINK \l "place" the first character
    // after the blanks is a backslash, so the result is empty.
    const size_t first = word == instruction.npos ? word : instruction.find_first_not_of(L' ', word + kWord.size());
    if (first == instruction.npos || instruction[first] != L'"')
        return {};
    size_t last = first;
    // For HYPERLINK "a"b" \o "tip" the quote after a is followed by b and the search goes on. The
    // quote after b is followed by a backslash and ends the address, which is a"b. Without a
    // closing quote there is no address.
    do {
        last = instruction.find(L'"', last + 1);
        if (last == instruction.npos)
            return {};
        const size_t next = instruction.find_first_not_of(L' ', last + 1);
        if (next == instruction.npos || instruction[next] == L'\\')
            break;
    } while (true);
    return std::wstring(instruction.substr(first + 1, last - first - 1));
}

} // namespace

// A font map or scale that the caller passes is used but not owned, and must live as long as this
// object. For a null pointer the object uses one of its own.
CRichTextToMTextContext::CRichTextToMTextContext(bool grouped, const CMTextFontMapDatabase* fontMap,
                                                 CScaleCorrection* heights, CScaleCorrection* lengths)
    : CFontState(grouped, fontMap ? fontMap : &m_ownFontMap), m_heights(heights), m_lengths(lengths),
      m_isGrouped(grouped), m_group{.codePage = GetTextCodePage(), .alignmentBeforeRun = {}}
{
    m_paragraph.alignment = ParagraphFormat::kLeft;
    if (!m_heights)
        m_heights = &m_ownHeights.emplace(CScaleCorrection::kHeights);
    if (!m_lengths)
        m_lengths = &m_ownLengths.emplace(CScaleCorrection::kLengths);
}

// The font also goes into the numbered table. In an empty table it gets number 0, the one OnPlain
// selects, until a font table in the text defines that number.
void CRichTextToMTextContext::SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet,
                                             int pitchAndFamily)
{
    CFontState::SetDefaultFont(face, bold, italic, charSet, pitchAndFamily);
    FindOrAddFont(face, charSet, pitchAndFamily);
}

void CRichTextToMTextContext::SetDefaultFontFile(std::wstring_view fontFile, std::wstring_view)
{
    SetDefaultFont(fontFile, false, false, 1, 0); // no typeface is known for any file
}

// Both scales get the same twip size and reference height, so that indents and text heights are
// converted alike. Scales passed to the constructor are changed for their owner too.
void CRichTextToMTextContext::SetTextHeight(double height, int twips)
{
    for (CScaleCorrection* scale : {m_heights, m_lengths}) {
        scale->SetTwipSize(twips);
        scale->SetReference(height);
    }
    SetHeightAll(height);
}

void CRichTextToMTextContext::SetDefaultColor(COLORREF color)
{
    SetColorAll(IndexFromColor(color), color);
}

// A callback that is set takes the place of the scale: the first in LengthFromTwips, the second in
// OnSize.
void CRichTextToMTextContext::SetFromTwipsCallbacks(FromTwips length, FromTwips height)
{
    m_lengthFromTwips = std::move(length);
    m_heightFromTwips = std::move(height);
}

// The depth, the default font and the note of a stack start anew with each call. The group state,
// the paragraph format and the counts of paragraphs carry on from the call before.
std::wstring CRichTextToMTextContext::ConvertRTF(std::wstring_view rtf, bool kerningRefinesHeights)
{
    GetString();
    m_kerningRefinesHeights = kerningRefinesHeights;
    m_hasStack = false;
    m_depth = 0;
    m_defaultFont.reset();
    m_defaultFontDepth = -1;

    MarkChanged(); // the first text says its font
    RtfScanner reader(rtf);
    ParseGroup(reader);
    // The prefix can be built only after parsing, because whether there was a stack, and which
    // alignment it was marked with, is known only then.
    const std::wstring text = BuildPrefix() + GetString() + CloseGroups();
    return m_isGrouped ? L'{' + text + L'}' : text;
}

// Values that change nothing, such as a width factor of 1 or an oblique angle of 0, are left out.
// The alignment matters only to stacks and is written only when there was one; the alignment from
// a stack's own header goes before that of the font state.
std::wstring CRichTextToMTextContext::BuildPrefix() const
{
    std::wstring prefix;
    if (m_tracking != 1)
        prefix += L"\\T" + WriteCodeNumber(m_tracking) + L';';
    if (m_widthFactor != 1)
        prefix += L"\\W" + WriteCodeNumber(m_widthFactor) + L';';
    if (m_oblique != 0)
        prefix += L"\\Q" + WriteCodeNumber(m_oblique) + L';';
    if (const int alignment = m_markedAlignment.value_or(GetAlignment()); alignment != 0 && m_hasStack)
        prefix += FormatText(L"\\A%d;", {alignment});
    return prefix;
}

// Reads up to the closing brace of the group but leaves the brace to the caller. A handler may
// read on to the end of the group itself, and then the loop simply ends.
void CRichTextToMTextContext::ParseGroup(RtfScanner& reader)
{
    bool isIgnorable = false;
    bool isStart = true; // nothing came yet in the group
    int groupsToSkip = 0;
    while (!reader.IsAtGroupEnd()) {
        const wchar_t character = reader.Next();
        if (character == L'\r' || character == L'\n')
            continue;
        if (character == L'{') {
            // Counts down the groups still to be passed over. Only groups that follow directly
            // count, since any other character but a line break sets the number back to 0.
            if (groupsToSkip > 0) {
                --groupsToSkip;
                reader.SkipGroup();
                reader.Skip(L'}');
            } else {
                ParseNestedGroup(reader);
            }
            isStart = false;
            continue;
        }

        groupsToSkip = 0;
        if (character != L'\\') {
            PutText(m_group.isRaised    ? QOBxBaseUtil::RaiseDigits({character})
                    : m_group.isLowered ? std::wstring{Lower(character)}
                                        : std::wstring{character});
        } else if (const RtfWord word = reader.ReadWord(); word.name.empty()) {
            // The mark only sets a flag, which takes effect at the next control word.
            if (reader.Skip(L'*'))
                isIgnorable = true;
            else
                ParseSymbol(reader);
        } else {
            DispatchControlWord(reader, word);
            // A group for readers without Unicode comes first, and then the same text with it.
            constexpr std::wstring_view kBothForms = L"upr", kUnicodeForm = L"ud";
            if (isIgnorable && word.name != kUnicodeForm)
                reader.SkipGroup();
            else if (isStart && word.name == kBothForms)
                groupsToSkip = 1;
            else if (isStart && !RtfControlWordTable().contains(word.name))
                groupsToSkip = std::numeric_limits<int>::max();
        }
        isStart = false;
    }
}

void CRichTextToMTextContext::ParseNestedGroup(RtfScanner& reader)
{
    // Limits the recursion. A group that is too deep is passed over with its closing brace, so the
    // reader stands where it would after a normal group.
    if (m_depth == kMaxDepth) {
        reader.SkipGroup();
        reader.Skip(L'}');
        return;
    }
    const GroupState group = m_group;
    {
        // The inner scope ends the save point before a default font is selected below. Otherwise
        // that choice would be undone together with the font changes of the group.
        const SavePoint font(*this);
        ++m_depth;
        ParseGroup(reader);
        reader.Skip(L'}');
        --m_depth;
    }
    m_group = group;
    // \deff usually comes before the font table, when its number can't be found yet. So the font
    // is tried again whenever an inner group closes at the depth where \deff stood. In
    // {\rtf1\deff0{\fonttbl...} that is depth 1, right after the table. SelectFont also sets the
    // code page in m_group, which is why m_group is restored first. Once the font is found, -1
    // ends the attempts, as no depth is negative.
    if (m_depth == m_defaultFontDepth && SelectFont(*m_defaultFont))
        m_defaultFontDepth = -1;
}

void CRichTextToMTextContext::DispatchControlWord(RtfScanner& reader, const RtfWord& word)
{
    const auto& table = RtfControlWordTable();
    const auto found = table.find(word.name);
    if (found == table.end() || !found->second)
        return;
    using Context = CRichTextToMTextContext;
    const Handler handler = found->second;
    // Right after \S, only words for characters and for raised or lowered text are obeyed. A
    // format change there would make the next PutText write a font code between \S and the text of
    // the stack. The first visible text lifts the restriction.
    const bool isFormat = handler != &Context::OnCharacter && handler != &Context::OnUnicode &&
                          handler != &Context::OnRaised && handler != &Context::OnLowered;
    if (!m_followsStackCode || !isFormat)
        (this->*handler)(reader, word);
}

void CRichTextToMTextContext::ParseSymbol(RtfScanner& reader)
{
    switch (const wchar_t symbol = reader.Next()) {
    case L'\'': {
        const RtfScanner::Bytes read = reader.ReadBytes(m_group.codePage);
        std::wstring text;
        // Each UTF-16 unit becomes a code of its own: \'e9 in code page 1252 gives \U+00e9. Bytes
        // that the code page can't convert are put out one character per byte.
        for (const char16_t unit : ToUtf16(read.text))
            text += FormatText(L"\\U+%04x", {int(unit)});
        PutText(text.empty() ? FromBytes(read.bytes) : text);
        break;
    }
    case L'\\':
        ParseBackslash(reader);
        break;
    case L'{':
    case L'}':
        // Braces are written with a backslash so that they show as text. In stack code they are
        // codes already and stay bare.
        PutText(m_group.isStackCode ? std::wstring{symbol} : std::wstring{L'\\', symbol});
        break;
    case L'~':
        PutText(L"\\~");
        break;
    case L'-': // where a word may be broken
        PutText(L"\\U+00AD");
        break;
    case L'_': // a hyphen where it may not
        PutText(L"\\U+2011");
        break;
    // A backslash at the end of a line means the same as \par.
    case L'\r':
    case L'\n':
        OnParagraphEnd(reader, {});
        break;
    case L'\0':
        break;
    default:
        PutText({&symbol, 1});
    }
}

// Called for a doubled backslash, which stands for one backslash in the text. What it becomes
// depends on whether the group is marked as stack code.
void CRichTextToMTextContext::ParseBackslash(RtfScanner& reader)
{
    if (!m_group.isStackCode) {
        // When the backslash and up to eight characters after it form a character code, it stays
        // single and the code keeps its meaning. Otherwise it is doubled and shows as a plain
        // backslash.
        const std::wstring text = L'\\' + std::wstring(reader.Rest().substr(0, 8));
        const bool isCharacter = QOBx::TextEditor::getCIF(text) || QOBx::TextEditor::getMIF(text);
        PutText(isCharacter ? L"\\" : L"\\\\");
        return;
    }

    if (m_isInMarkedStack && reader.Skip(L's')) {
        // Closes the semicolon and brace left open when the marked stack began.
        m_isInMarkedStack = false;
        PutText(L";}");
        return;
    }
    if (!reader.Skip(L'S')) {
        PutText(L"\\");
        return;
    }
    m_hasStack = true;
    if (reader.Skip(L'<')) { // the alignment, the scale in percent, and then the text up to \s
        // The header is read by a scanner of its own, and the reader is then moved by as much as
        // that one consumed. For \S<1,70> the marked alignment is 1 and the text begins with a
        // brace and a height factor of 0.7.
        FormatCodeScanner header(reader.Rest());
        m_markedAlignment = header.ReadInteger();
        header.Skip(L',');
        const int scale = header.ReadInteger();
        header.Skip(L'>');
        reader.Advance(reader.Rest().size() - header.Rest().size());
        PutText(L"{\\H" + WriteCodeNumber(scale / 100.0) + L"x;\\S");
        // Set only after PutText, because FlushFontState writes nothing while it is true. This way
        // pending font changes land in front of the brace.
        m_isInMarkedStack = true;
    } else {
        PutText(L"\\S");
    }
    // Has to come after PutText, which clears it.
    m_followsStackCode = true;
}

// All visible text goes through here. Hidden text returns before the flush, so font changes made
// within it wait for the next text that shows.
void CRichTextToMTextContext::PutText(std::wstring_view text)
{
    if (m_group.isHidden)
        return;
    FlushFontState();
    m_followsStackCode = false;
    // A bare semicolon would end the stack early, so one typed as text gets a backslash. One in
    // stack code is meant as a code and stays.
    if (m_isInMarkedStack && !m_group.isStackCode && text == L";")
        text = L"\\;";
    PutString(text);
}

// Several changes in a row, such as \b followed by \b0, are handled together at the next text.
// Within a marked stack the changes stay pending.
void CRichTextToMTextContext::FlushFontState()
{
    if (!IsChanged() || m_isInMarkedStack)
        return;
    PutString(WriteChanges(*this));
    CommitWritten();
}

const std::map<std::wstring_view, CRichTextToMTextContext::Handler>& CRichTextToMTextContext::RtfControlWordTable()
{
    using Context = CRichTextToMTextContext;
    // A word without effect still matters here: ParseGroup skips the groups behind an opening word
    // that is not in the table. Without the entry for rtf, whose handler is null, groups right
    // after \rtf1 would be lost. The same holds for the words that go to OnIgnored.
    static const std::map<std::wstring_view, Handler> table = {
        {L"par", &Context::OnParagraphEnd},
        {L"row", &Context::OnParagraphEnd},
        {L"plain", &Context::OnPlain},
        {L"f", &Context::OnFont},
        {L"cf", &Context::OnColor},
        {L"fs", &Context::OnSize},
        {L"kerning", &Context::OnKerning},
        {L"b", &Context::OnBold},
        {L"i", &Context::OnItalic},
        {L"ul", &Context::OnUnderline},
        {L"ulnone", &Context::OnNoUnderline},
        {L"tab", &Context::OnCharacter},
        {L"cell", &Context::OnCharacter},
        {L"bullet", &Context::OnCharacter},
        {L"strike", &Context::OnStrikeThrough},
        {L"fonttbl", &Context::ReadFontTable},
        {L"deff", &Context::OnDefaultFont},
        {L"colortbl", &Context::ReadColorTable},
        {L"pard", &Context::ReadParagraph},
        {L"line", &Context::OnCharacter},
        {L"emspace", &Context::OnCharacter},
        {L"enspace", &Context::OnCharacter},
        {L"emdash", &Context::OnCharacter},
        {L"endash", &Context::OnCharacter},
        {L"lquote", &Context::OnCharacter},
        {L"rquote", &Context::OnCharacter},
        {L"ldblquote", &Context::OnCharacter},
        {L"rdblquote", &Context::OnCharacter},
        {L"up", &Context::OnRaised},
        {L"dn", &Context::OnLowered},
        {L"super", &Context::OnRaised},
        {L"sub", &Context::OnLowered},
        {L"nosupersub", &Context::OnBaseline},
        {L"v", &Context::OnHidden},
        {L"deleted", &Context::OnHidden},
        {L"ansicpg", &Context::OnCodePage},
        {L"cpg", &Context::OnCodePage},
        {L"lang", &Context::OnIgnored},
        {L"pntext", &Context::OnNumber},
        {L"uc", &Context::OnFallbackLength},
        {L"u", &Context::OnUnicode},
        {L"listtext", &Context::OnListText},
        {L"column", &Context::OnCharacter},
        {L"info", &Context::OnSkippedGroup},
        {L"pict", &Context::OnSkippedGroup},
        {L"stylesheet", &Context::OnSkippedGroup},
        {L"header", &Context::OnSkippedGroup},
        {L"headerl", &Context::OnSkippedGroup},
        {L"headerr", &Context::OnSkippedGroup},
        {L"headerf", &Context::OnSkippedGroup},
        {L"footer", &Context::OnSkippedGroup},
        {L"footerl", &Context::OnSkippedGroup},
        {L"footerr", &Context::OnSkippedGroup},
        {L"footerf", &Context::OnSkippedGroup},
        {L"footnote", &Context::OnSkippedGroup},
        {L"fldrslt", &Context::OnIgnored},
        {L"upr", &Context::OnIgnored},
        {L"field", &Context::ReadField},
        {L"rtf", nullptr},
    };
    return table;
}

void CRichTextToMTextContext::OnParagraphEnd(RtfScanner&, const RtfWord&)
{
    PutText(L"\\P");
    // Counts paragraph ends even in hidden text, where PutText writes nothing. StoreNumbering
    // passes this index on.
    ++m_paragraphIndex;
}

void CRichTextToMTextContext::OnCharacter(RtfScanner&, const RtfWord& word)
{
    PutText(TextOfWord(word.name));
}

void CRichTextToMTextContext::OnUnicode(RtfScanner& reader, const RtfWord& word)
{
    for (int count = 0; count < m_group.fallbackLength; ++count)
        reader.SkipFallback();
    PutText(FormatText(L"\\U+%04X", {int(uint16_t(word.ValueOr(0)))}));
}

void CRichTextToMTextContext::OnFallbackLength(RtfScanner&, const RtfWord& word)
{
    // Kept in m_group, so the number applies until the group ends. The limits keep a wild value
    // from eating up the text.
    m_group.fallbackLength = std::clamp(word.ValueOr(1), 0, 8);
}

void CRichTextToMTextContext::OnCodePage(RtfScanner&, const RtfWord& word)
{
    m_group.codePage = word.ValueOr(m_group.codePage);
    // A trial conversion tells whether the system knows the code page. Only then is it remembered
    // for the whole document, where SelectFont takes it for fonts with the default character set.
    if (!PkCodePage::ToUnicode("a", m_group.codePage).empty())
        m_codePage = m_group.codePage;
}

void CRichTextToMTextContext::OnSkippedGroup(RtfScanner& reader, const RtfWord&)
{
    reader.SkipGroup();
}

// Selects the font of that number, or the base font when the table has none. In the second case
// the code page stays as it was, and the result false lets the caller add what else the base font
// needs.
bool CRichTextToMTextContext::SelectFont(int number)
{
    std::wstring face;
    int charSet, pitchAndFamily;
    const bool isThere = GetFont(number, face, charSet, pitchAndFamily);
    SetFace(isThere ? face : Base().face);
    SetCharset(isThere ? charSet : Base().charSet);
    SetPitchAndFamily(isThere ? pitchAndFamily : Base().pitchAndFamily);
    if (isThere)
        m_group.codePage =
            charSet == DEFAULT_CHARSET && m_codePage ? *m_codePage : PkCodePage::CharSetToCodePage(charSet);
    return isThere;
}

void CRichTextToMTextContext::OnPlain(RtfScanner&, const RtfWord&)
{
    SelectFont(0);
    m_group.isRaised = m_group.isLowered = m_group.isHidden = false;
    SetBold(false);
    SetItalic(false);
    SetUnderline(false);
    SetStrikeThrough(false);
    COLORREF color;
    int index;
    // Colour 0 of the table is preferred, and the base colour is taken only when there is no such
    // entry.
    if (GetColor(0, color) && IndexFromEntry(0, index))
        SetColor(index, color);
    else
        SetColor(Base().colorIndex, Base().color);
    SetHeight(Base().height);
}

void CRichTextToMTextContext::OnFont(RtfScanner&, const RtfWord& word)
{
    if (SelectFont(word.ValueOr(0)))
        return;
    // Reached only for a number that is not in the table. The base face was chosen then, and its
    // weight and slant belong to it. A font that is found leaves bold and italic alone.
    SetBold(Base().isBold);
    SetItalic(Base().isItalic);
}

// A number without an entry, or a missing one, leaves the colour unchanged.
void CRichTextToMTextContext::OnColor(RtfScanner&, const RtfWord& word)
{
    COLORREF color;
    int index;
    if (word.parameter && GetColor(*word.parameter, color) && IndexFromEntry(*word.parameter, index))
        SetColor(index, color);
}

// Kerning carries fine steps of the height here rather than spacing: \kerning1300 is kept as 13.
// OnSize reads the value, so \kerning has to come before the \fs it refines.
void CRichTextToMTextContext::OnKerning(RtfScanner&, const RtfWord& word)
{
    constexpr int kUnit = 100;
    if (m_kerningRefinesHeights)
        m_kerningTenths = word.ValueOr(0) / kUnit;
}

// Tenths from 11 on are twips above the half-points, those below 10 are twips under them.
void CRichTextToMTextContext::OnSize(RtfScanner&, const RtfWord& word)
{
    // The upper limit keeps the product with 10 well within an int. A size below 1 stands for the
    // base height.
    const int halfPoints = std::min(word.ValueOr(0), 0x7FFF);
    if (halfPoints < 1) {
        SetHeight(Base().height);
        return;
    }
    // With \fs24, 13 tenths give 240 + 3 = 243 twips, 3 tenths give 240 - 3 = 237, and 0 gives
    // exactly 240.
    const int rest = m_kerningTenths / 10 == 0 ? -m_kerningTenths : m_kerningTenths % 10;
    const int twips = halfPoints * 10 + rest;
    SetHeight((m_heightFromTwips ? m_heightFromTwips(twips) : m_heights->TwipsToUnits(twips)) / m_zoom);
}

void CRichTextToMTextContext::OnBold(RtfScanner&, const RtfWord& word)
{
    SetBold(word.IsOn());
}

void CRichTextToMTextContext::OnItalic(RtfScanner&, const RtfWord& word)
{
    SetItalic(word.IsOn());
}

void CRichTextToMTextContext::OnUnderline(RtfScanner&, const RtfWord& word)
{
    SetUnderline(word.IsOn());
}

void CRichTextToMTextContext::OnNoUnderline(RtfScanner&, const RtfWord&)
{
    SetUnderline(false);
}

void CRichTextToMTextContext::OnStrikeThrough(RtfScanner&, const RtfWord& word)
{
    SetStrikeThrough(word.IsOn());
}

// Raised and lowered text is how controls say it. What ends it gives the stacks of the text their alignment back.
void CRichTextToMTextContext::SetStackAlignment(int alignment)
{
    // Only the first change of a run is remembered. When \super is followed directly by \sub, the
    // alignment from before both comes back at the end.
    if (!m_group.alignmentBeforeRun)
        m_group.alignmentBeforeRun = GetAlignment();
    SetAlignment(alignment);
}

void CRichTextToMTextContext::OnRaised(RtfScanner&, const RtfWord& word)
{
    m_group.isStackCode = m_group.isLowered = false;
    m_group.isRaised = word.ValueOr(1) > 0;
    if (word.IsOn())
        SetStackAlignment(2);
    else if (const auto before = std::exchange(m_group.alignmentBeforeRun, {}))
        SetAlignment(*before);
}

void CRichTextToMTextContext::OnLowered(RtfScanner& reader, const RtfWord& word)
{
    // Lowering by exactly this amount is no lowering but the mark of stack code. It lasts until
    // another raising or lowering word, or until the group ends.
    if (word.parameter == kStackMarkerHalfPoints) {
        m_group.isStackCode = true;
        return;
    }
    m_group.isStackCode = m_group.isRaised = false;
    m_group.isLowered = word.ValueOr(1) > 0;
    if (word.IsOn())
        SetStackAlignment(0);
    else
        OnRaised(reader, word);
}

void CRichTextToMTextContext::OnBaseline(RtfScanner& reader, const RtfWord&)
{
    OnRaised(reader, {.name = L"up", .parameter = 0});
}

void CRichTextToMTextContext::OnHidden(RtfScanner&, const RtfWord& word)
{
    m_group.isHidden = word.ValueOr(1) != 0;
}

void CRichTextToMTextContext::OnDefaultFont(RtfScanner&, const RtfWord& word)
{
    // The number is only noted, and ParseNestedGroup selects the font once the table has been
    // read.
    m_defaultFont = word.ValueOr(0);
    m_defaultFontDepth = m_depth;
}

// Takes both forms, a group for each font or fonts one after another without groups. In the second
// form ReadFont stops after a semicolon, and the loop calls it for the next font.
void CRichTextToMTextContext::ReadFontTable(RtfScanner& reader, const RtfWord&)
{
    while (!reader.IsAtGroupEnd()) {
        const bool isGroup = reader.Skip(L'{');
        ReadFont(reader, isGroup);
        if (isGroup) {
            reader.SkipGroup();
            reader.Skip(L'}');
        }
    }
}

// A table of one font may do without a group for it.
void CRichTextToMTextContext::ReadFont(RtfScanner& reader, bool isGroup)
{
    static const std::map<std::wstring_view, int> families = {
        {L"froman", 0x10}, {L"fswiss", 0x20}, {L"fmodern", 0x30}, {L"fscript", 0x40}, {L"fdecor", 0x50}};
    std::optional<int> number;
    // The character set starts as the default one. It has to be read before the name, because the
    // bytes of the name are decoded with whatever has been found so far.
    int charSet = 1, pitchAndFamily = 0;
    std::wstring face;
    bool hasFace = false;
    while (!reader.IsAtGroupEnd()) {
        const wchar_t character = reader.Next();
        if (character == L'{') {
            if (reader.Skip(L'\\')) {
                reader.Skip(L'*');
                reader.Skip(L'\\');
                // This name replaces what has been collected, and nothing is added to it
                // afterwards. It is cut at the semicolon; without one, the smaller of the two
                // sizes leaves it whole.
                if (reader.ReadWord().name == L"fname") {
                    face = reader.ReadPlainText(PkCodePage::CharSetToCodePage(charSet));
                    face.resize(std::min(face.size(), face.find(L';')));
                    hasFace = true;
                }
            }
            reader.SkipGroup();
            reader.Skip(L'}');
        } else if (character == L'\\') {
            const RtfWord word = reader.ReadWord();
            if (word.name == L"f")
                number = word.parameter;
            else if (word.name == L"fcharset")
                charSet = word.ValueOr(charSet) & 0xFF;
            else if (word.name == L"fprq")
                pitchAndFamily |= word.ValueOr(0);
            else if (const auto family = families.find(word.name); family != families.end())
                pitchAndFamily |= family->second;
            else if (word.name == L"u" && !hasFace) {
                face += wchar_t(uint16_t(word.ValueOr(0)));
                reader.SkipFallback();
            } else if (word.name.empty() && reader.Next() == L'\'' && !hasFace)
                face += reader.ReadBytes(PkCodePage::CharSetToCodePage(charSet)).text;
        } else if (character == L';') {
            // Closes the name. In a group the loop reads on to the brace, while a font without a
            // group ends here.
            hasFace = true;
            if (!isGroup)
                break;
        } else if (character != L'\r' && character != L'\n' && !hasFace) {
            face += character;
        }
    }
    // A font without a number can't be referred to and is dropped. The limit also bounds how far
    // SetFont enlarges the table.
    if (number && *number >= 0 && *number <= kMaxFontNumber)
        SetFont(*number, face, charSet, pitchAndFamily);
}

void CRichTextToMTextContext::ReadColorTable(RtfScanner& reader, const RtfWord&)
{
    constexpr std::wstring_view kComponents[] = {L"red", L"green", L"blue"};
    // An empty component means that it was not named, which differs from 0. An entry that names
    // none is the automatic colour; if only some are missing, those count as 255.
    std::array<std::optional<int>, 3> components;
    while (!reader.IsAtGroupEnd()) {
        const wchar_t character = reader.Next();
        if (character == L'{') {
            reader.SkipGroup();
            reader.Skip(L'}');
        } else if (character == L'\\') {
            const RtfWord word = reader.ReadWord();
            const auto* component = std::ranges::find(kComponents, word.name);
            if (component != std::end(kComponents))
                components[component - kComponents] = word.ValueOr(0) & 0xFF;
        } else if (character == L';') {
            COLORREF color = 0;
            if (components == decltype(components)())
                GetColor(0, color); // the automatic colour
            else
                color =
                    components[0].value_or(255) | components[1].value_or(255) << 8 | components[2].value_or(255) << 16;
            AddColor(color, true); // its number is its place
            components = {};
        }
    }
}

// The words that follow up to the end of the paragraph tell how it is laid out. They are read again with the text.
void CRichTextToMTextContext::ReadParagraph(RtfScanner& reader, const RtfWord&)
{
    // The order of these words fixes the numbers in the format, and WriteParagraphChanges uses
    // those numbers to pick letters from its strings. A word inserted here needs its letter at the
    // matching place there.
    constexpr std::wstring_view kAlignments[] = {L"ql", L"qc", L"qr", L"qj", L"qd"};
    constexpr std::wstring_view kTabKinds[] = {L"tql", L"tqc", L"tqr", L"tqdec"};
    constexpr std::wstring_view kTabLeaders[] = {L"tldot", L"tlmdot", L"tlhyph", L"tlul"};
    const auto indexIn = [](const auto& words, std::wstring_view word) {
        return int(std::ranges::find(words, word) - std::begin(words));
    };

    ParagraphFormat format{.alignment = ParagraphFormat::kLeft, .tabStops = {}};
    ParagraphFormat::TabStop stop;
    // Looking ahead uses a copy, so the reader itself stays right behind \pard.
    RtfScanner ahead = reader;
    while (!ahead.IsAtEnd()) {
        if (ahead.Next() != L'\\')
            continue;
        const RtfWord word = ahead.ReadWord();
        // The limits keep the later arithmetic, such as taking the absolute value, from
        // overflowing.
        const int value = std::clamp(word.ValueOr(0), -0xFFFF, 0xFFFF);
        // After a symbol the character is passed over too. Otherwise the second backslash of \\par
        // would seem to begin the word \par.
        if (word.name.empty())
            ahead.Next();
        else if (word.name == L"par" || word.name == L"pard")
            break;
        else if (word.name == L"fi")
            format.firstIndent = value;
        else if (word.name == L"li")
            format.leftIndent = value;
        else if (word.name == L"ri")
            format.rightIndent = value;
        else if (word.name == L"sb")
            format.spaceBefore = value;
        else if (word.name == L"sa")
            format.spaceAfter = value;
        else if (word.name == L"sl") {
            // The sign chooses the kind: negative is exact, positive is a minimum and 0 is the
            // default. \slmult1 then turns the value into a multiple, so it only works after \sl.
            format.spacing = std::abs(value);
            format.spacingKind = value < 0   ? ParagraphFormat::kExactly
                                 : value > 0 ? ParagraphFormat::kAtLeast
                                             : ParagraphFormat::kDefaultSpacing;
        } else if (word.name == L"slmult") {
            if (value == 1)
                format.spacingKind = ParagraphFormat::kMultiple;
        } else if (word.name == L"tx") {
            // Kind and leader come before the position that completes the stop: \tqr\tldot\tx1440
            // is one right-aligned stop with dots. The next stop starts from the defaults.
            stop.position = value;
            format.AddTabStop(stop);
            stop = {};
        } else if (const int alignment = indexIn(kAlignments, word.name); alignment < int(std::size(kAlignments)))
            format.alignment = alignment + 1;
        else if (const int kind = indexIn(kTabKinds, word.name); kind < int(std::size(kTabKinds)))
            stop.kind = kind;
        else if (const int leader = indexIn(kTabLeaders, word.name); leader < int(std::size(kTabLeaders)))
            stop.leader = leader + 1;
    }
    WriteParagraphChanges(format);
}

// Lengths are written as multiples of the base height: with a height of 2.5, a length of 5 becomes
// 2. A height of 0 counts as 1 to avoid dividing by it. The converters see only positive values,
// and the sign is put back afterwards.
std::wstring CRichTextToMTextContext::LengthFromTwips(int twips)
{
    const int positive = std::abs(twips);
    const double length = m_lengthFromTwips ? m_lengthFromTwips(positive) : m_lengths->TwipsToUnits(positive);
    const double unit = Base().height == 0 ? 1 : Base().height;
    return WriteCodeNumber((twips < 0 ? -length : length) / unit);
}

// Writes only what differs from the paragraph before, as one code. The first item opens it with
// \px and the others follow after commas, so a new left indent of 2 and right alignment give
// \pxl2,qr; and an unchanged format gives nothing.
void CRichTextToMTextContext::WriteParagraphChanges(const ParagraphFormat& format)
{
    std::wstring code;
    const auto add = [&code](wchar_t item, const std::wstring& value) {
        code += code.empty() ? L"\\px" : L",";
        code += item + value;
    };
    const auto addLength = [&](wchar_t item, int before, int now) {
        if (before != now)
            add(item, LengthFromTwips(now));
    };
    addLength(L'i', m_paragraph.firstIndent, format.firstIndent);
    addLength(L'l', m_paragraph.leftIndent, format.leftIndent);
    addLength(L'r', m_paragraph.rightIndent, format.rightIndent);
    if (m_paragraph.alignment != format.alignment)
        add(L'q', {L"*lcrjd"[format.alignment]});
    addLength(L'b', m_paragraph.spaceBefore, format.spaceBefore);
    addLength(L'a', m_paragraph.spaceAfter, format.spaceAfter);
    if (m_paragraph.spacingKind != format.spacingKind || m_paragraph.spacing != format.spacing) {
        std::wstring spacing{L"*eam"[format.spacingKind]};
        // A multiple counts in 240ths of a line, so 360 gives 1.5. The other kinds are lengths,
        // and the default has no value at all.
        if (format.spacingKind == ParagraphFormat::kMultiple)
            spacing += WriteCodeNumber(format.spacing / 240.0);
        else if (format.spacingKind != ParagraphFormat::kDefaultSpacing)
            spacing += LengthFromTwips(format.spacing);
        add(L's', spacing);
    }
    // The stops are separated by commas just as the items are, so this item stands last. When the
    // earlier stops are gone and no new ones come, z clears them.
    if (m_paragraph.tabStops != format.tabStops) {
        std::wstring stops;
        for (const ParagraphFormat::TabStop& stop : format.tabStops) {
            if (!stops.empty())
                stops += L',';
            if (stop.kind)
                stops += L" crd"[stop.kind];
            if (stop.leader)
                stops += L" .\u00B7-_"[stop.leader];
            stops += LengthFromTwips(stop.position);
        }
        add(L't', stops.empty() ? L"z" : stops);
    }
    if (!code.empty())
        PutString(code + L';');
    // The next \pard is compared with this format, so it has to be kept even when nothing was
    // written.
    m_paragraph = format;
}

// The text of a number is read as text. What stands in it is told to whoever turns the text into a list again.
void CRichTextToMTextContext::ParseLabel(RtfScanner& reader)
{
    // Inner groups are passed over, so only text directly in the number's group is put out. The
    // closing brace is left for the caller, as in ParseGroup.
    while (!reader.IsAtGroupEnd()) {
        const wchar_t character = reader.Next();
        if (character == L'{') {
            reader.SkipGroup();
            reader.Skip(L'}');
        } else if (character == L'\\') {
            if (const RtfWord word = reader.ReadWord(); word.name.empty())
                ParseSymbol(reader);
            else if (word.name != L"pard") // in the number's group it isn't about the paragraph
                DispatchControlWord(reader, word);
        } else if (character != L'\r' && character != L'\n') {
            PutText({&character, 1});
        }
    }
}

// Without a receiver the entries are only counted. The count is the index of the entry, whereas
// the paragraph index also counts paragraphs without a number.
void CRichTextToMTextContext::StoreNumbering(bool isFromListText, bool startsList)
{
    if (m_numbering)
        m_numbering->Store(m_numberedParagraphs, {.startsList = startsList,
                                                  .isFromListText = isFromListText,
                                                  .leftIndent = m_leftIndent,
                                                  .paragraph = m_paragraphIndex,
                                                  .kind = m_numberingKind});
    ++m_numberedParagraphs;
}

void CRichTextToMTextContext::OnNumber(RtfScanner& reader, const RtfWord&)
{
    static constexpr std::pair<std::wstring_view, NumberingKind> kKinds[] = {
        {L"\\pnlvlblt", NumberingKind::Bullet},   {L"\\pnucltr", NumberingKind::UpperLetter},
        {L"\\pnucrm", NumberingKind::UpperRoman}, {L"\\pnlcltr", NumberingKind::LowerLetter},
        {L"\\pnlcrm", NumberingKind::LowerRoman},
    };
    // The search ends at the next \pntext, so that the definition of a later number is not taken
    // for this one.
    const std::wstring_view rest = reader.Rest().substr(0, reader.Rest().find(L"\\pntext"));
    const size_t start = rest.find(kNumbering);
    // A definition begins a new list and sets its kind, which is None when no word in kKinds
    // occurs in it. A number without a definition continues the list and keeps the kind found
    // before.
    if (start != rest.npos) {
        const std::wstring_view definition = rest.substr(start, rest.find(L"\\par", start) - start);
        const auto* kind = std::ranges::find_if(
            kKinds, [&](const auto& each) { return definition.find(each.first) != definition.npos; });
        m_numberingKind = kind != std::end(kKinds) ? kind->second : NumberingKind::None;
    }
    StoreNumbering(false, start != rest.npos);
    ParseLabel(reader);
}

void CRichTextToMTextContext::OnListText(RtfScanner& reader, const RtfWord&)
{
    const std::wstring_view rest = reader.Rest();
    const size_t end = rest.find(L"\\tab}");
    bool isNumbered = true, startsList = false;
    // The label is examined only if it ends in \tab} and has no inner group before that. Otherwise
    // the entry is stored with the kind and indent known so far.
    if (end != rest.npos && rest.find(L'{') > end) {
        RtfScanner paragraph(rest.substr(end + std::size(L"\\tab}") - 1));
        bool isFirst = true;
        while (!paragraph.IsAtEnd()) {
            if (paragraph.Next() != L'\\')
                continue;
            const RtfWord word = paragraph.ReadWord();
            if (word.name.empty()) {
                paragraph.Next();
                continue;
            }
            // Only the first control word behind the label counts: \pard there begins a new list.
            // Symbols are passed over above and don't use up that place.
            startsList |= std::exchange(isFirst, false) && word.name == L"pard";
            if (word.name == L"li")
                m_leftIndent = word.ValueOr(0);
            if (word.name == L"li" || word.name == L"par")
                break;
        }

        std::wstring_view label = rest.substr(0, end);
        // Keeps what follows the last blank, so \f0 12. becomes 12. and counts as decimal. Without
        // a blank, rfind gives npos, and adding 1 makes it 0, which removes nothing.
        label.remove_prefix(label.rfind(L' ') + 1);
        // A label of nothing but backslashes has no such place, and the smaller value keeps the
        // prefix within the label.
        label.remove_prefix(std::min(label.find_first_not_of(L'\\'), label.size()));
        const wchar_t first = label.empty() ? L'\0' : label[0];
        const bool isUpper = first >= L'A' && first <= L'Z';
        // Roman numbers are tested before single letters, since XIV. begins with a capital letter
        // too.
        if (QOBx::RomanValue(label.substr(0, label.find(L'.'))))
            m_numberingKind = isUpper ? NumberingKind::UpperRoman : NumberingKind::LowerLetter;
        else if (label.find(L"'B7") != label.npos || label.find(L"'b7") != label.npos)
            m_numberingKind = NumberingKind::Bullet;
        else if (first >= L'0' && first <= L'9')
            m_numberingKind = NumberingKind::Decimal;
        else if (isUpper)
            m_numberingKind = NumberingKind::UpperLetter;
        else if (first >= L'a' && first <= L'z')
            m_numberingKind = NumberingKind::LowerLetter;
        else
            isNumbered = false;
    }
    // A label of no known kind is not recorded as a number, but its text is still read.
    if (isNumbered)
        StoreNumbering(true, startsList);
    ParseLabel(reader);
}

// A hyperlink is a code, and a symbol its character. Of other fields, such as dates, the text stays that they showed.
void CRichTextToMTextContext::ReadField(RtfScanner& reader, const RtfWord&)
{
    // The whole field is read before anything is written, because the instruction decides what
    // becomes of the result.
    std::wstring target, text;
    std::optional<RtfScanner> result;
    std::optional<RtfSymbol> symbol;
    while (!reader.IsAtGroupEnd()) {
        if (reader.Next() != L'{')
            continue;
        if (reader.Skip(L'\\') && reader.Skip(L'*'))
            reader.Skip(L'\\');
        const std::wstring_view name = reader.ReadWord().name;
        if (name == L"fldinst") {
            const std::wstring instruction = reader.ReadPlainText(m_group.codePage);
            target = HyperlinkAddress(instruction);
            symbol = ReadRtfSymbol(instruction);
        } else if (name == L"fldrslt") {
            // Keeps the place of the result, so that it can be read a second time with its
            // formats. The plain text read next serves only as the text of a hyperlink.
            result = reader;
            text = reader.ReadPlainText(m_group.codePage);
        }
        reader.SkipGroup();
        reader.Skip(L'}');
    }
    if (symbol) {
        // The face applies to this one character. PutText writes the change while the save point
        // still exists, and the former font returns when the function is left.
        const SavePoint font(*this);
        if (!symbol->face.empty())
            SetFace(symbol->face);
        return PutText(FormatText(L"\\U+%04x", {int(symbol->character)}));
    }
    // Without an address the result is parsed like any other group, starting from the kept place.
    // The reader itself has already passed it and is not moved.
    if (target.empty() && result)
        ParseNestedGroup(*result);
    // Takes off the angle brackets that CRichTextFieldTable::WriteField puts around the text. A
    // text of just <> stays as it is, so this never makes the text empty.
    if (text.size() > 2 && text.starts_with(L'<') && text.ends_with(L'>'))
        text = text.substr(1, text.size() - 2);
    if (target.empty() || text.empty())
        return;
    PutText(L"\\@" + EscapeCodeText(target) + L'|' + EscapeCodeText(text) + L';');
    // The table gets the address and text unescaped, as WriteField does its own escaping for RTF.
    AddField(target, text);
}
