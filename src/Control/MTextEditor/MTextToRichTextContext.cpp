/*
 * Parses text with format codes in one pass and writes rich text as it goes. Codes change the
 * current state, of which each open brace pushes a copy; heights are held back until text follows,
 * because in front of a stack they mean its scale. At the start of a paragraph, leading codes are
 * handled first, then the text is tested for a list label; in a numbered paragraph the output is
 * held back until the label is written. Font, callbacks and height must be set before WriteRTF,
 * which puts the tables in front once parsing has filled them.
 */
#include "Control/MTextEditor/MTextToRichTextContext.h"

#include "Control/MTextEditor/FontInfo.h"
#include "Control/MTextEditor/FormatCodeScanner.h"
#include "Control/MTextEditor/RtfEncoding.h"
#include "Control/MTextEditor/TextConstants.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "QOBSrv/TextCodes.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr size_t kMaxLevels = 32;
constexpr size_t kUnicodeCodeLength = 7; // \U+00E9
constexpr double kReferenceHeight = 0.2;

// Controls measure with what the last conversion used.
double s_twipsScaleFactor = 1;
// Set by each parse and shared by all contexts, so a conversion elsewhere changes what the getters
// return.
int s_defaultTabWidth = 1;

// Names the codes that may stand in front of a paragraph's first content without being content.
// \S, \U, \P and escaped characters are left out, so they make the paragraph begin. A lone
// backslash at the end counts as text.
bool IsFormatCode(std::wstring_view text)
{
    constexpr std::wstring_view kFormatCodes = L"LlOoKkHWTQACcfFp";
    return text.starts_with(L'{') || text.starts_with(L'}') ||
           (text.size() > 1 && text[0] == L'\\' && kFormatCodes.find(text[1]) != kFormatCodes.npos);
}

// Up to the semicolon that ends it; what is escaped ends nothing.
std::wstring_view ReadCodeText(FormatCodeScanner& scanner, wchar_t end)
{
    const std::wstring_view text = scanner.Rest();
    size_t length = 0;
    while (length < text.size() && text[length] != end)
        length += text[length] == L'\\' ? 2 : 1;
    // A backslash at the very end counts for two characters and would lead one past the text.
    length = std::min(length, text.size());
    scanner.Advance(length);
    return text.substr(0, length);
}

std::wstring StackTextForRtf(std::wstring_view text)
{
    std::wstring rtf;
    while (!text.empty()) {
        if (const auto character = QOBx::TextEditor::getCIF(text)) {
            // Rich text takes the number as a signed 16-bit value, so U+FF21 is written as -223.
            // The question mark is what readers without Unicode show.
            rtf += FormatText(L"\\u%d?", {int16_t(*character)});
            text.remove_prefix(kUnicodeCodeLength);
            continue;
        }
        // Escaped backslashes, braces and semicolons lose their backslash here. Other pairs keep
        // it, so an escaped # stays distinct from the # that separates the halves of a stack.
        const bool isEscaped = text[0] == L'\\' && text.size() > 1;
        if (isEscaped && text[1] == L'~')
            rtf += L"\\~";
        else if (isEscaped && std::wstring_view(L"\\{};").find(text[1]) != std::wstring_view::npos)
            rtf += EncodeForRtf(text.substr(1, 1));
        else
            rtf += EncodeForRtf(text.substr(0, isEscaped ? 2 : 1));
        text.remove_prefix(isEscaped ? 2 : 1);
    }
    return rtf;
}

} // namespace

// The font map and scales passed in are borrowed and must outlive the context; for a null pointer
// it uses its own. SetTextHeight writes to the scales, so the caller's objects are changed as
// well.
CMTextToRichTextContext::CMTextToRichTextContext(bool noFinalParagraph, bool stackMarkers,
                                                 const CMTextFontMapDatabase* fontMap, CScaleCorrection* heights,
                                                 CScaleCorrection* lengths)
    : m_fontMap(fontMap ? fontMap : &m_ownFontMap), m_heights(heights), m_lengths(lengths),
      m_noFinalParagraph(noFinalParagraph), m_stackMarkers(stackMarkers), m_stackAlignment(GetDefaultStackAlignment())
{
    if (!m_heights)
        m_heights = &m_ownHeights.emplace(CScaleCorrection::kHeights);
    if (!m_lengths)
        m_lengths = &m_ownLengths.emplace(CScaleCorrection::kLengths);
}

void CMTextToRichTextContext::SetDefaultFont(std::wstring_view face, bool bold, bool italic, int charSet,
                                             int pitchAndFamily)
{
    // WritePrologue names this font as \f0, so it has to be the first that enters the font table.
    Current().font = {FindOrAddFont(face, charSet, pitchAndFamily), bold, italic,
                      PkCodePage::CharSetToCodePage(charSet)};
}

void CMTextToRichTextContext::SetDefaultFontFile(std::wstring_view fontFile, std::wstring_view)
{
    const std::wstring face = m_fontMap->FindTypeface({}, fontFile);
    // If the map knows no typeface for the file, the file's name itself serves as the typeface.
    SetDefaultFont(face.empty() ? fontFile : std::wstring_view(face), false, false, 1, 0);
}

// Call this after SetToTwipsCallbacks: the default size is worked out here, and by the callback if
// there is one. The scales get the height without zoom; zoom enters through the heights that are
// converted with them.
void CMTextToRichTextContext::SetTextHeight(double height, int twips, double zoom)
{
    for (CScaleCorrection* scale : {m_heights, m_lengths}) {
        scale->SetTwipSize(twips);
        scale->SetReference(height);
    }
    m_zoom = zoom;
    m_writtenHeight = (height == 0 ? 2.0 : height) * zoom;
    Current().height = m_writtenHeight;
    m_defaultSize = HeightToHalfPoints(m_writtenHeight);
    m_writtenKerning = m_defaultSize.kerning;
}

void CMTextToRichTextContext::SetToTwipsCallbacks(ToTwips length, ToTwips height)
{
    m_lengthToTwips = std::move(length);
    m_heightToTwips = std::move(height);
}

void CMTextToRichTextContext::SetNumberingResult(const CRTFNumberingParseResult* result)
{
    m_numbering.SetResult(result);
}

double CMTextToRichTextContext::GetTwipsScaleFactor()
{
    return s_twipsScaleFactor;
}

int CMTextToRichTextContext::GetDefaultTabWidth()
{
    return s_defaultTabWidth;
}

std::wstring CMTextToRichTextContext::WriteRTF(std::wstring_view text)
{
    // Built before parsing, because font codes outside groups overwrite the font of the outermost
    // state, and the prologue needs the default one.
    const std::wstring prologue = WritePrologue();
    ParseMText(text); // fills the tables
    return L"{\\rtf1\\ansi" + WriteFontTable() + L"\r\n" + WriteColorTable() + L"\r\n" + prologue + GetString() + L'}';
}

std::wstring CMTextToRichTextContext::WritePrologue() const
{
    const Font& font = m_states.back().font;
    std::wstring prologue = L"\\pard\\plain\\f0\\cf0";
    if (m_defaultSize.kerning)
        prologue += FormatText(L"\\kerning%d", {m_defaultSize.kerning});
    prologue += FormatText(L"\\fs%d", {m_defaultSize.halfPoints});
    if (font.isBold)
        prologue += L"\\b";
    if (font.isItalic)
        prologue += L"\\i";
    return prologue + L' ';
}

void CMTextToRichTextContext::ParseMText(std::wstring_view text)
{
    // A text without alignment codes has its stacks at the bottom. Only an empty text keeps the
    // preferred alignment that the constructor took.
    if (!text.empty())
        m_stackAlignment = 0;

    const double twipsPerUnit = m_heights->GetTwipSize() / m_heights->GetReference();
    const int raw = int(std::clamp(twipsPerUnit * kReferenceHeight * 4.0 * 0.72, 1.0, 1e6));
    // Rounds to a multiple of 15. With 480 twips for a height of 0.2, raw is 480 * 4 * 0.72 =
    // 1382, the tab width 1390 / 15 * 15 = 1380, and the scale factor 1380 * 0.72 / 1382 = 0.719.
    s_defaultTabWidth = (raw + 8) / 15 * 15;
    s_twipsScaleFactor = s_defaultTabWidth * 0.72 / raw;
    PutWord(L"deftab", s_defaultTabWidth);

    FormatCodeScanner scanner(text);
    while (!scanner.IsAtEnd()) {
        // Codes go through the switch first, so that font and height are in force when the label
        // is looked for. BeginParagraph clears the flag and may move the scanner past a label,
        // hence the new turn of the loop.
        if (m_isParagraphStart && !IsFormatCode(scanner.Rest())) {
            BeginParagraph(scanner);
            continue;
        }
        switch (const wchar_t character = scanner.Next()) {
        case L'\\':
            ParseCode(scanner);
            break;
        case L'{':
            PushState();
            break;
        case L'}':
            PopState();
            break;
        case L'\n':
            PutWord(L"line");
            break;
        default:
            BeginText();
            PutString(EncodeForRtf({&character, 1}));
        }
    }
    // An empty text, or one that ends in \P or in codes, still has a last paragraph, which has to
    // end a list that is open.
    if (m_isParagraphStart)
        BeginParagraph(scanner);
    if (!m_noFinalParagraph)
        PutWord(L"par");
    // The last paragraph has no \P behind it, so what was held back for its label would be lost
    // without this.
    WriteNumbering();
}

void CMTextToRichTextContext::ParseCode(FormatCodeScanner& scanner)
{
    switch (const wchar_t code = scanner.Next()) {
    case L'\\':
    case L'{':
    case L'}':
        BeginText();
        PutString(EncodeForRtf({&code, 1}));
        break;
    case L'~':
        PutString(L"\\~");
        break;
    case L'P':
        // Writes a height that stands alone in front of \P, so that an empty line gets it too.
        FlushSize();
        EndParagraph();
        break;
    case L'L':
        PutWord(L"ul");
        break;
    case L'l':
        PutWord(L"ul", 0);
        break;
    // Both codes share one word of rich text, so \o also ends what \K began, and \k what \O began.
    case L'O':
    case L'K':
        PutWord(L"strike");
        break;
    case L'o':
    case L'k':
        PutWord(L"strike", 0);
        break;
    case L'H':
        ParseHeight(scanner);
        break;
    case L'W':
        // Accepted once for the whole text; TakeForAllText records when a code came too late or
        // was repeated.
        TakeForAllText(m_widthFactor, 1, scanner.ReadNumber().value, kLateWidth);
        scanner.Skip(L';');
        break;
    case L'T':
        TakeForAllText(m_tracking, 1, scanner.ReadNumber().value, kLateTracking);
        scanner.Skip(L';');
        break;
    case L'Q':
        TakeForAllText(m_oblique, 0, scanner.ReadNumber().value, kLateOblique);
        scanner.Skip(L';');
        break;
    case L'A':
        if (const int alignment = scanner.ReadInteger(); alignment <= 2)
            m_stackAlignment = alignment;
        scanner.Skip(L';');
        break;
    case L'C':
        PutWord(L"cf", AddIndexColor(scanner.ReadInteger(), false));
        scanner.Skip(L';');
        break;
    case L'c':
        PutWord(L"cf", AddColor(scanner.ReadInteger() & 0xFFFFFF, false));
        scanner.Skip(L';');
        break;
    case L'f':
        ParseFont(scanner, false);
        break;
    case L'F':
        ParseFont(scanner, true);
        break;
    case L'S':
        ParseStack(scanner);
        break;
    case L'U':
        ParseUnicode(scanner);
        break;
    case L'p':
        ParseParagraph(scanner);
        break;
    case L'@':
        ParseHyperlink(scanner);
        break;
    default:
        PutUnknownCode(code);
    }
}

// Shows the code as text with its backslash; whatever follows it is parsed as usual. At the end of
// the text there is no character to show, only the backslash.
void CMTextToRichTextContext::PutUnknownCode(wchar_t code)
{
    BeginText();
    PutString(L"\\\\");
    if (code)
        PutString(EncodeForRtf({&code, 1}));
    m_formatFlags |= kUnknownCode;
}

// Rich text can't say these, so the first value holds for all of the text.
void CMTextToRichTextContext::TakeForAllText(double& value, double neutral, double parsed, uint32_t lateFlag)
{
    // Each flag for a value behind text is paired with the next higher bit for a value that was
    // ignored. After \W0.8; a later \W1.2; changes nothing but that second bit. A neutral value in
    // front of the text leaves the way free for another.
    if (value != neutral || (m_formatFlags & lateFlag)) {
        m_formatFlags |= lateFlag << 1;
        return;
    }
    value = parsed == 0 ? neutral : parsed; // nothing is 0 wide
    if (m_hasText)
        m_formatFlags |= lateFlag;
}

void CMTextToRichTextContext::ParseFont(FormatCodeScanner& scanner, bool isFile)
{
    // For \F the name ends at a comma as well, and the next read skips the second file. For \f
    // that read finds its end at once. In \fArial|b1|i0; the loop then reads bold as 1 and italic
    // as 0.
    const std::wstring_view name = scanner.ReadUntil(isFile ? L",|;" : L"|;");
    scanner.ReadUntil(L"|;"); // a second font file isn't used
    bool isBold = false, isItalic = false;
    int charSet = 1, pitchAndFamily = 0;
    while (scanner.Skip(L'|'))
        switch (scanner.Next()) {
        case L'b':
            isBold = scanner.ReadInteger() == 1;
            break;
        case L'i':
            isItalic = scanner.ReadInteger() == 1;
            break;
        case L'c':
            charSet = scanner.ReadInteger();
            break;
        case L'p':
            pitchAndFamily = scanner.ReadInteger();
            break;
        default:
            // An option that isn't known drops the rest of the code up to the semicolon.
            scanner.ReadUntil(L";");
        }
    scanner.Skip(L';');

    std::wstring face(name);
    if (!isFile)
        face = pkFontInfo()->TypefaceEnglishToNative(name);
    if (const std::wstring known = m_fontMap->FindTypeface({}, face); !known.empty())
        face = known;
    else
        m_formatFlags |= kUnknownTypeface;
    // The code page is kept with the font because ParseUnicode encodes characters for it.
    Current().font = {FindOrAddFont(face, charSet, pitchAndFamily), isBold, isItalic,
                      PkCodePage::CharSetToCodePage(charSet)};
    PutFont(Current().font);
}

void CMTextToRichTextContext::PutFont(const Font& font)
{
    // Bold and italic are written even when they are off, as \b0 and \i0, or those of the font
    // before would go on.
    PutWord(L"f", font.position);
    PutWord(L"b", font.isBold);
    PutWord(L"i", font.isItalic);
}

void CMTextToRichTextContext::ParseUnicode(FormatCodeScanner& scanner)
{
    // The scanner already stands behind \U, so the code is put together again from the five
    // characters that follow, such as +00E9. If it can't be read, nothing was consumed and those
    // characters appear as text.
    const auto character = QOBx::TextEditor::getCIF(L"\\U" + std::wstring(scanner.Rest().substr(0, 5)));
    if (!character) {
        PutUnknownCode(L'U');
        return;
    }
    BeginText();
    const std::wstring encoded = EncodeForRtf({&*character, 1}, Current().font.codePage);
    // A question mark is what comes back for a character that the code page lacks, unless the
    // character is one itself. Missing characters are written by number.
    const bool isMissing = encoded == L"?" && *character != L'?';
    PutString(isMissing ? FormatText(L"\\u%d?", {int16_t(*character)}) : encoded);
    // Backslash and U were read before, which leaves 7 - 2 = 5 characters.
    scanner.Advance(kUnicodeCodeLength - 2);
}

void CMTextToRichTextContext::ParseHyperlink(FormatCodeScanner& scanner)
{
    const FormatCodeScanner code = scanner;
    const std::wstring_view target = ReadCodeText(scanner, L'|');
    const bool hasText = scanner.Skip(L'|');
    const std::wstring_view text = ReadCodeText(scanner, L';');
    if (!hasText || !scanner.Skip(L';')) {
        scanner = code; // it is text
        return;
    }
    BeginText();
    const std::wstring field = WriteField(AddField(UnescapeCodeText(target), UnescapeCodeText(text)), m_writtenKerning);
    // The field begins with \pard, which would take the paragraph's indents, tab stops and number away.
    constexpr std::wstring_view kReset = L"\\pard ";
    // In a plain paragraph without a held-back label the \pard does no harm and may stay.
    const bool isPlain = !m_numbered && Current().paragraph == ParagraphFormat();
    PutString(isPlain || !field.starts_with(kReset) ? field : field.substr(kReset.size()));
}

void CMTextToRichTextContext::ParseHeight(FormatCodeScanner& scanner)
{
    const FormatCodeScanner::Number height = scanner.ReadNumber();
    scanner.Skip(L';');
    if (height.value <= 0)
        return;
    // Factors multiply up: \H0.5x;\H0.5x; in a group gives a scale of 0.25 for a stack behind
    // them. FlushSize sets the product back to 1.
    if (height.isRelative)
        m_relativeHeight *= height.value;
    // Zoom applies to absolute heights only, as the current height contains it already: with zoom
    // 2, \H3; gives 6 and \H0.5x; after it gives 3.
    Current().height = height.value * (height.isRelative ? Current().height : m_zoom);
    SetPendingSize(Current().height);
    // Outside groups a height is written at once, so it can't become the scale of a stack.
    if (IsOutermost())
        FlushSize();
}

// The size is written when text follows: in a group it may be meant for a stack only.
void CMTextToRichTextContext::SetPendingSize(double height)
{
    m_pendingSize = HeightToHalfPoints(height);
}

void CMTextToRichTextContext::FlushSize()
{
    // With nothing pending, the relative height is kept as well.
    if (!m_pendingSize)
        return;
    PutSize(*m_pendingSize);
    m_pendingSize.reset();
    m_writtenHeight = Current().height;
    m_relativeHeight = 1;
}

void CMTextToRichTextContext::PutSize(const Size& size)
{
    PutWord(L"kerning", size.kerning);
    PutWord(L"fs", size.halfPoints);
    m_writtenKerning = size.kerning;
}

// The kerning says how many twips the size lies above the half-points before it, or below those after it.
CMTextToRichTextContext::Size CMTextToRichTextContext::HeightToHalfPoints(double height)
{
    const int twips = m_heightToTwips ? m_heightToTwips(height) : m_heights->UnitsToTwips(height);
    Size size{.halfPoints = twips / 10};
    // A half-point is 10 twips. 243 twips become 24 half-points with kerning 1300, 247 become 25
    // with kerning 300, and 240 need none. Values of 1100 to 1400 thus mean above, 100 to 500
    // below. Each size that passes here also counts for the smallest and largest size, those for
    // enlarged stacks included.
    const int rest = twips % 10;
    if (rest >= 5)
        size = {.halfPoints = size.halfPoints + 1, .kerning = (10 - rest) * 100};
    else if (rest > 0)
        size.kerning = (rest + 10) * 100;
    m_smallestSize = std::min(m_smallestSize, size.halfPoints);
    m_largestSize = std::max(m_largestSize, size.halfPoints);
    return size;
}

int CMTextToRichTextContext::LengthToTwips(double length)
{
    const double positive = std::abs(length);
    // Measures the length without its sign, so a hanging indent of -2 is exactly as wide as an
    // indent of 2.
    const int twips = m_lengthToTwips ? m_lengthToTwips(positive) : m_lengths->UnitsToTwips(positive);
    return length < 0 ? -twips : twips;
}

void CMTextToRichTextContext::ParseStack(FormatCodeScanner& scanner)
{
    constexpr int kLargestScale = 100, kDefaultScale = 70;
    const FormatCodeScanner code = scanner;
    const std::wstring_view text = ReadCodeText(scanner, L';');
    if (text.find_first_of(L"/#^") == text.npos) {
        // Goes back to just behind \S: the code is shown as unknown, and its content is parsed as
        // text.
        scanner = code;
        PutUnknownCode(L'S');
        m_formatFlags = (m_formatFlags & ~kUnknownCode) | kStackWithoutSeparator;
        return;
    }
    scanner.Skip(L';');

    // The relative height as a percentage, capped so that lround stays in range. PushState has
    // flushed earlier heights, so within a group this covers only those named since its start or
    // since the last text.
    int scale = int(std::lround(std::min(m_relativeHeight, 1000.0) * 100));
    const bool isEnlarged = scale > kLargestScale;
    if (isEnlarged) {
        // A scale above 100 is had from larger text with a stack of 70 percent in it. For \H1.4x;
        // the text is set to 1.4 / 0.7 = 2 times the height before, and 70 percent of that is 1.4
        // again.
        PutSize(HeightToHalfPoints(scale * Current().height / m_relativeHeight / kDefaultScale));
        scale = kDefaultScale;
    }
    std::wstring stack = StackTextForRtf(text);
    if (m_stackMarkers)
        stack = FormatText(L"{\\dn%d \\\\S<%d,%d>}%s{\\dn%d \\\\s}",
                           {kStackMarkerHalfPoints, m_stackAlignment, scale, stack, kStackMarkerHalfPoints});
    // Written without BeginText, which would flush the pending height and turn the stack's scale
    // into a text size. That is why m_hasText is set by hand.
    PutString(stack);
    m_hasText = true;
    m_hasStack = true;
    if (isEnlarged) {
        // A height that stands before a stack in a group is its scale, and ends with the group.
        if (scanner.Peek() != L'}')
            m_writtenHeight = Current().height;
        PutSize(HeightToHalfPoints(m_writtenHeight));
    }
}

void CMTextToRichTextContext::ParseParagraph(FormatCodeScanner& scanner)
{
    // Works on a copy and applies it once at the end, so values that the code doesn't name keep
    // their present setting.
    ParagraphFormat format = Current().paragraph;
    double unit = 1;
    // Takes `unit` by reference: an x in the code affects the lengths behind it, not those before
    // it. From there on, lengths are multiples of the reference height.
    const auto readLength = [&] { return LengthToTwips(scanner.ReadNumber().value * unit); };
    while (!scanner.IsAtEnd() && !scanner.Skip(L';'))
        switch (scanner.Next()) {
        case L'x':
            unit = m_lengths->GetReference() == 0 ? 1 : m_lengths->GetReference();
            break;
        case L'i':
            format.firstIndent = readLength();
            break;
        case L'l':
            format.leftIndent = readLength();
            break;
        case L'r':
            format.rightIndent = readLength();
            break;
        case L'b':
            format.spaceBefore = readLength();
            break;
        case L'a':
            format.spaceAfter = readLength();
            break;
        case L'q': {
            // The position in this string is the number of the alignment: * gives 0, l 1, c 2, and
            // so on to d with 5.
            const size_t alignment = std::wstring_view(L"*lcrjd").find(scanner.Next());
            format.alignment =
                alignment == std::wstring_view::npos ? ParagraphFormat::kDefaultAlignment : int(alignment);
            break;
        }
        case L's': {
            const wchar_t kind = scanner.Next();
            format.spacingKind = kind == L'e'   ? ParagraphFormat::kExactly
                                 : kind == L'a' ? ParagraphFormat::kAtLeast
                                 : kind == L'm' ? ParagraphFormat::kMultiple
                                                : ParagraphFormat::kDefaultSpacing;
            if (kind == L'm')
                format.spacing = int(scanner.ReadNumber().value * 240 + 0.5);
            else
                format.spacing = format.spacingKind ? readLength() : 0;
            break;
        }
        case L't':
            ParseTabStops(scanner, format, unit);
            break;
        }
    ApplyParagraph(format);
}

void CMTextToRichTextContext::ParseTabStops(FormatCodeScanner& scanner, ParagraphFormat& format, double unit)
{
    // A list of stops replaces the former one as a whole; z leaves it empty.
    format.tabStops.clear();
    if (scanner.Skip(L'z'))
        return;
    do {
        ParagraphFormat::TabStop stop;
        if (const size_t kind = std::wstring_view(L"crd").find(scanner.Peek()); kind != std::wstring_view::npos) {
            stop.kind = int(kind) + 1;
            scanner.Next();
        }
        // A period or hyphen here is taken as the leader before a number is read, so .5 means
        // leader 1 at position 5, not a position of 0.5.
        if (const size_t leader = std::wstring_view(L".\u00B7-_").find(scanner.Peek());
            leader != std::wstring_view::npos) {
            stop.leader = int(leader) + 1;
            scanner.Next();
        }
        stop.position = LengthToTwips(scanner.ReadNumber(true).value * unit);
        format.AddTabStop(stop);
    } while (scanner.Skip(L','));
}

void CMTextToRichTextContext::ApplyParagraph(const ParagraphFormat& format)
{
    const ParagraphFormat before = std::exchange(Current().paragraph, format);
    // Rich text has no word that removes a single tab stop, so changed positions call for a reset
    // and for writing the paragraph anew. Otherwise writing the indents that differ is enough.
    if (!std::ranges::equal(before.tabStops, format.tabStops, {}, &ParagraphFormat::TabStop::position,
                            &ParagraphFormat::TabStop::position)) {
        ResetParagraph();
        PutParagraph();
        return;
    }
    if (before.firstIndent != format.firstIndent)
        PutWord(L"fi", format.firstIndent);
    if (before.leftIndent != format.leftIndent)
        PutWord(L"li", format.leftIndent);
}

void CMTextToRichTextContext::ResetParagraph()
{
    if (m_numbered)
        return; // it would lose its number
    PutWord(L"pard");
    // \pard ends the list in the rich text, so the label detection has to end it too.
    m_numbering.EndList();
}

void CMTextToRichTextContext::PutParagraph()
{
    const ParagraphFormat& format = Current().paragraph;
    PutWord(L"fi", format.firstIndent);
    PutWord(L"li", format.leftIndent);
    for (const ParagraphFormat::TabStop& stop : format.tabStops)
        PutWord(L"tx", stop.position);
}

void CMTextToRichTextContext::PushState()
{
    FlushSize(); // a stack in the group is scaled by the heights that the group names
    // Beyond 32 levels no state is added, and the codes of the group then change the one on top.
    if (m_states.size() < kMaxLevels)
        m_states.push_back(State(Current()));
}

void CMTextToRichTextContext::PopState()
{
    // A closing brace without an opening one is dropped: the outermost state has to remain, as
    // Current() needs one.
    if (IsOutermost())
        return;
    const ParagraphFormat format = Current().paragraph;
    m_states.pop_back();
    // A height with no text behind it in the group is discarded, and stack scales start from 1
    // again.
    m_pendingSize.reset();
    m_relativeHeight = 1;
    ApplyParagraph(format); // it holds on behind the group
}

void CMTextToRichTextContext::BeginParagraph(FormatCodeScanner& scanner)
{
    m_isParagraphStart = false;
    std::wstring face;
    int charSet, pitchAndFamily;
    GetFont(Current().font.position, face, charSet, pitchAndFamily);
    const std::wstring_view text = scanner.Rest();
    const bool wasInList = m_numbering.IsInList();
    // The detection sees just this paragraph, up to the next \P. It is told about a Symbol font,
    // as characters there stand for other signs.
    NumberingLabel label = m_numbering.DetectParagraph(text.substr(0, text.find(L"\\P")), face.starts_with(L"Symbol"));
    if (label.kind == NumberingKind::None) {
        // The first paragraph without a label behind a list has to shed the list's settings; \pard
        // also takes indents and tab stops, which are therefore written again if there are any.
        if (wasInList) {
            ResetParagraph();
            if (Current().paragraph != ParagraphFormat())
                PutParagraph();
        }
        return;
    }
    // Must happen before m_numbered is set, so that the size stands in front of the label and not
    // in the text held back behind it.
    FlushSize();
    scanner.Advance(label.length);
    // Taken before the braces are closed: a label in a group of its own may have another font than
    // the text after it.
    const Font labelFont = Current().font;
    while (scanner.Skip(L'}')) // the label's own group
        PopState();
    // From here on PutString collects the output in m_numbered, until WriteNumbering releases it.
    m_numbered = {.label = std::move(label), .labelFont = labelFont, .textFont = Current().font, .text = {}};
}

void CMTextToRichTextContext::EndParagraph()
{
    // Comes before WriteNumbering on purpose: in a numbered paragraph \par joins the held-back
    // text and so ends up behind label and text.
    PutWord(L"par");
    WriteNumbering();
    m_isParagraphStart = true;
}

void CMTextToRichTextContext::WriteNumbering()
{
    if (!m_numbered)
        return;
    // Emptied before anything is written, or PutString below would go on collecting instead of
    // writing to the stream.
    const NumberedParagraph paragraph = *std::exchange(m_numbered, std::nullopt);
    const NumberingLabel& label = paragraph.label;
    const int font = paragraph.labelFont.position;
    // Indexed by NumberingKind, so the order must match that enumeration.
    static constexpr const wchar_t* kStyles[] = {L"", L"", L"dec", L"lcltr", L"ucltr", L"lcrm", L"ucrm"};
    if (label.kind == NumberingKind::Bullet) {
        PutString(FormatText(L"{\\pntext\\f%d\\'B7\\tab}", {font}));
        // Only the paragraph that starts a list defines its style; the following ones carry just
        // the label text, which readers without numbering support show.
        if (label.startsList)
            PutString(FormatText(L"{\\*\\pn\\pnlvlblt\\pnf%d\\pnindent0{\\pntxtb\\'B7}}", {font}));
    } else {
        PutString(FormatText(L"{\\pntext\\f%d %s\\tab}", {font, label.text}));
        if (label.startsList)
            PutString(FormatText(L"{\\*\\pn\\pnlvlbody\\pnf%d\\pnindent0\\pnstart%d\\pn%s{\\pntxta.}}",
                                 {font, label.value, kStyles[int(label.kind)]}));
    }
    PutFont(paragraph.textFont);
    PutString(paragraph.text);
}

void CMTextToRichTextContext::PutChar(wchar_t character)
{
    // Goes through PutString, so that single characters are held back for a label as well.
    PutString({&character, 1});
}

void CMTextToRichTextContext::PutString(std::wstring_view text)
{
    if (m_numbered)
        m_numbered->text += text;
    else
        CStringStream::PutString(text);
}

void CMTextToRichTextContext::PutWord(std::wstring_view word)
{
    // The space ends the control word and is swallowed by the reader. Without it, text such as 12
    // behind \fs24 would be read as part of the number.
    PutString(FormatText(L"\\%s ", {word}));
}

void CMTextToRichTextContext::PutWord(std::wstring_view word, int number)
{
    PutString(FormatText(L"\\%s%d ", {word, number}));
}

// Has to run before visible text is put out: it writes the pending height, and marks that later
// values for the whole text come late.
void CMTextToRichTextContext::BeginText()
{
    FlushSize();
    m_hasText = true;
}
