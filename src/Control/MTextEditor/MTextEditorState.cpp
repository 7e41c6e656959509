/*
 * Keeps one text in whichever form it was last set, format codes or rich text, and converts it
 * when a getter asks for the other form. A conversion fills the style table if it is empty, looks
 * up the current style and hands font, sizes and colours to a context object that does the
 * parsing. Converting to rich text also stores tracking, width factor, oblique angle and stack
 * alignment here, and the way back reads them from here. Both scales are given the same twip size
 * and reference height. Setting a text puts up a wait cursor, which the text getters take down.
 */
#include "Control/MTextEditor/MTextEditorState.h"

#include "Control/MTextEditor/FontMapDatabase.h"
#include "Control/MTextEditor/FontState.h"
#include "Control/MTextEditor/MTextToRichTextContext.h"
#include "Control/MTextEditor/RegistryAccess.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/MTextEditor/RichTextToMTextContext.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/StyleInfoTable.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "MFC/App.h"
#include "MFC/ComboBox.h"
#include "Main/GlobalConstants.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Text/CodePage.h"

static constexpr int kTwipsPerPoint = 20;

CMTextEditorState::CMTextEditorState()
    : m_styles(std::make_unique<CStyleInfoTable>()),
      m_fontScale(std::make_unique<CScaleCorrection>(CScaleCorrection::kHeights)),
      m_unitsScale(std::make_unique<CScaleCorrection>(CScaleCorrection::kLengths)),
      m_fontDatabase(std::make_unique<CMTextFontMapDatabase>())
{
    SetVerticalAlignment(GetDefaultStackAlignment());

    // Until somebody sets other sizes, the unit is the inch.
    constexpr double kPointsPerInch = 72;
    // With no preference set, 12 points give 240 twips and a height of 12 / 72 = 0.1667 units.
    const int points = int(std::clamp<uint32_t>(GetPreference(L"Normal Point Size", 12), 8, 72));
    SetInitialTwipSize(points * kTwipsPerPoint);
    SetInitialSize(points / kPointsPerInch);
    const int largest = int(std::min<uint32_t>(GetPreference(L"Max Point Size", 128), 256));
    // The largest size can't fall below the initial one: a preference of 5 with 12 points still
    // gives 240 twips.
    SetMaximumTwipSize(std::max(points, largest) * kTwipsPerPoint);
    // Capped by the initial size and then raised to at least 6. As the initial size is 8 points or
    // more, smallest <= initial <= largest holds.
    const int smallest = int(std::min<uint32_t>(GetPreference(L"Min Point Size", 6), points));
    SetMinimumTwipSize(std::max(smallest, 6) * kTwipsPerPoint);
    SetBkColor(GetSysColor(COLOR_WINDOW));
}

// Defined here and not in the header, where the types that the unique_ptrs own are only declared:
// deleting them needs their full definitions.
CMTextEditorState::~CMTextEditorState() = default;

uint32_t CMTextEditorState::GetPreference(const wchar_t* name, uint32_t missing) const
{
    const CRegistryAccess registry(HKEY_CURRENT_USER, kTextRegistryKey);
    // A key that can't be opened and a value of another type both count as missing, so a string
    // under this name isn't read as a number.
    return registry.IsOpen() && registry.ValueType(name) == REG_DWORD ? registry.GetDWORD(name) : missing;
}

// --- The text -------------------------------------------------------------------------------------------------------

void CMTextEditorState::SetMTextString(const CString& text)
{
    // The cursor stays up after this returns. GetMTextString and GetRTFString take it down,
    // whether or not their conversion succeeds.
    CreateWaitCursor();
    m_text = text;
    m_isRichText = false;
}

void CMTextEditorState::SetRTFString(const CString& text)
{
    CreateWaitCursor();
    m_text = text;
    m_isRichText = true;
}

bool CMTextEditorState::GetMTextString(CString& text)
{
    CreateWaitCursor();
    // Converts only if the text is kept in the other form. On failure the conversion has put its
    // fault sentence into `text`, which is emptied below so that no caller takes it for content.
    const bool isThere = !m_isRichText || ConvertRTFToMText(m_text, text, false);
    if (!m_isRichText)
        text = m_text;
    else if (!isThere)
        text.Empty();
    DestroyWaitCursor();
    return isThere;
}

bool CMTextEditorState::GetRTFString(CString& text)
{
    CreateWaitCursor();
    const bool isThere = m_isRichText || ConvertMTextToRTF(m_text, text);
    if (m_isRichText)
        text = m_text;
    else if (!isThere)
        text.Empty();
    DestroyWaitCursor();
    return isThere;
}

// --- Conversion -----------------------------------------------------------------------------------------------------

namespace {

// Text has colours of its own, but for those of its layer and its block: these have an index instead.
constexpr int kOwnColor = 7;
// The conversion back to format codes has no use for index-to-colour lookups, so its first
// callback answers with this.
constexpr COLORREF kNoneOfTheIndexes = 0xFFFFFFFF;

} // namespace

bool CMTextEditorState::ConvertMTextToRTF(const CString& text, CString& rtf, const CRTFNumberingParseResult* numbering)
{
    CStyleInfoEntry style;
    // On failure `rtf` receives the fault sentence, and the results of the previous conversion
    // stay as they were.
    if (!FindCurrentStyle(style, rtf))
        return false;
    CMTextToRichTextContext context(true, true, m_fontDatabase.get(), m_fontScale.get(), m_unitsScale.get());
    context.SetColorCallbacks(
        [this](int index) {
            const COLORREF color = index == FontRecord::kByLayer   ? m_byLayerColor
                                   : index == FontRecord::kByBlock ? m_byBlockColor
                                                                   : kNoColor;
            // An index other than these two, or one whose colour was not set, is shown in the
            // colour of new text.
            return color == kNoColor ? m_initialColor : color;
        },
        {});
    // Without a typeface the context has to work from the font file's name, and bold, italic and
    // character set aren't passed on.
    if (style.typeface.empty())
        context.SetDefaultFontFile(style.fontFile);
    else
        context.SetDefaultFont(style.typeface, style.isBold, style.isItalic, style.charSet, style.pitchAndFamily);
    context.SetTextHeight(GetInitialSize(), GetInitialTwipSize(), m_zoomFactor);
    context.AddDefaultColor(m_initialColor);
    context.SetNumberingResult(numbering);
    // Both colours are entered before the text is parsed, so they are known to the context even if
    // no code in the text names them.
    for (const COLORREF color : {m_byLayerColor, m_byBlockColor})
        if (color != kNoColor)
            context.AddColor(color, false);
    rtf = context.WriteRTF(text);

    constexpr int kTwipsPerHalfPoint = 10;
    // These hold results only after WriteRTF has parsed the text. ConvertRTFToMText passes
    // tracking, width, oblique angle and alignment on, so a later conversion back keeps them.
    m_conversionResults = context.GetFormatFlags();
    m_hasStackedFraction = context.HasStack();
    m_tracking = context.GetTracking();
    m_charWidth = context.GetWidthFactor();
    m_oblique = context.GetOblique();
    SetVerticalAlignment(context.GetStackAlignment());
    // The context counts in half-points: 24 of them are 240 twips. Its extremes include the
    // default height, even if no text is written in it.
    SetTwipSizeExtremes(context.GetSmallestSize() * kTwipsPerHalfPoint, context.GetLargestSize() * kTwipsPerHalfPoint);
    return true;
}

bool CMTextEditorState::ConvertRTFToMText(const CString& rtf, CString& text, bool useZoom,
                                          CRTFNumberingParseResult* numbering)
{
    CStyleInfoEntry style;
    if (!FindCurrentStyle(style, text))
        return false;
    CRichTextToMTextContext context(true, m_fontDatabase.get(), m_fontScale.get(), m_unitsScale.get());
    context.SetColorCallbacks([](int) { return kNoneOfTheIndexes; },
                              [this](COLORREF color) {
                                  // Has to come first: a layer or block colour that was not set is
                                  // kNoColor as well, and would otherwise match here and turn the
                                  // text into ByLayer.
                                  if (color == kNoColor)
                                      return kOwnColor;
                                  return color == m_byLayerColor   ? FontRecord::kByLayer
                                         : color == m_byBlockColor ? FontRecord::kByBlock
                                                                   : kOwnColor;
                              });
    if (style.typeface.empty())
        context.SetDefaultFontFile(style.fontFile);
    else
        context.SetDefaultFont(style.typeface, style.isBold, style.isItalic, style.charSet, style.pitchAndFamily);
    context.SetTextHeight(GetInitialSize(), GetInitialTwipSize());
    if (useZoom)
        context.SetZoomFactor(m_zoomFactor);
    context.SetDefaultColor(m_initialColor);
    context.SetTracking(m_tracking);
    context.SetWidthFactor(m_charWidth);
    context.SetOblique(m_oblique);
    context.SetAlignment(m_verticalAlignment);
    context.SetNumberingResult(numbering);
    text = context.ConvertRTF(rtf, true);
    return true;
}

// --- Styles ---------------------------------------------------------------------------------------------------------

void CMTextEditorState::ClearStyles()
{
    m_styles->RemoveAll();
}

void CMTextEditorState::LoadStyles()
{
    // A table with an entry is left alone. After SetStyle has named another style, ClearStyles
    // must run before that style can be loaded.
    if (m_styles->GetSize() > 0)
        return;
    CStyleInfoEntry entry = QVxRichEditUtil::GetTextStyleInfo(m_document, m_style);
    if (entry.typeface.empty()) {
        entry.typeface = m_fontDatabase->FindTypeface(entry.name, entry.fontFile);
        entry.charSet = PkCodePage::CodePageToCharSet(GetTextCodePage());
    }
    // A style without a fixed height takes the initial one at the time of loading. A later
    // SetInitialSize doesn't reach the entry; the flag tells where its height came from.
    entry.isHeightFromState = entry.height == 0;
    if (entry.isHeightFromState)
        entry.height = GetInitialSize();
    m_styles->AddEntry(entry);
}

// Compares names exactly, one by one. The pointer leads into the table, so it must not be kept
// beyond ClearStyles.
const CStyleInfoEntry* CMTextEditorState::FindStyle(const CString& name) const
{
    for (int i = 0; i < m_styles->GetSize(); ++i)
        if (m_styles->GetAt(i).name == name)
            return &m_styles->GetAt(i);
    return nullptr;
}

// Copies the entry, so callers don't depend on the table afterwards. When the style isn't found,
// `entry` is left untouched and `fault` is written; the converters pass their output string for
// it.
bool CMTextEditorState::FindCurrentStyle(CStyleInfoEntry& entry, CString& fault)
{
    LoadStyles();
    const CStyleInfoEntry* style = FindStyle(m_style);
    if (style)
        entry = *style;
    else
        fault = L"FindStyle(GetStyle(), iStyleIndex) == FALSE";
    return style != nullptr;
}

void CMTextEditorState::LoadStylesToComboBox(CComboBox& combo)
{
    LoadStyles();
    combo.ResetContent();
    for (int i = 0; i < m_styles->GetSize(); ++i)
        combo.AddString(m_styles->GetAt(i).name);
}

CString CMTextEditorState::GetStyleFontFileName(const CString& style)
{
    LoadStyles();
    const CStyleInfoEntry* entry = FindStyle(style.IsEmpty() ? m_style : style);
    return entry ? CString(entry->fontFile) : CString();
}

// --- Sizes ----------------------------------------------------------------------------------------------------------

void CMTextEditorState::SetInitialTwipSize(int twips)
{
    // Twip size and reference height form a pair that the scales convert by. Both scales must get
    // each half, or font heights and lengths would drift apart.
    m_initialTwipSize = twips;
    m_fontScale->SetTwipSize(twips);
    m_unitsScale->SetTwipSize(twips);
}

void CMTextEditorState::SetInitialSize(double size)
{
    SetNominalTextSize(size);
    m_fontScale->SetReference(size);
    m_unitsScale->SetReference(size);
}

double CMTextEditorState::TwipsToUnits(int twips, bool isFontHeight) const
{
    return (isFontHeight ? m_fontScale : m_unitsScale)->TwipsToUnits(twips);
}

int CMTextEditorState::UnitsToTwips(double units, bool isFontHeight) const
{
    return (isFontHeight ? m_fontScale : m_unitsScale)->UnitsToTwips(units);
}

int CMTextEditorState::TwipsAdjustedForLinearUnits(int twips) const
{
    constexpr double kDecimals = 1e4;
    // Goes by way of units: 0.166667 is rounded to 0.1667, and the twips of that are returned.
    // Thus a size picked in twips agrees with the height as it is written with four decimals.
    return UnitsToTwips(std::round(TwipsToUnits(twips, true) * kDecimals) / kDecimals, true);
}

static constexpr double kMarginHeight = 0.2; // against which widths are measured

double CMTextEditorState::CalcMarginFromWidth(double width) const
{
    // Takes the twips of a height of 0.2 and multiplies them by how many such heights fit into the
    // width. If 0.2 stands for 480 twips and the factors are 1, a width of 1 gives 480 * 5 = 2400.
    // Width factor and tracking are divisors and must not be 0. The scale factor is that of the
    // last text parsed, by whichever context.
    return UnitsToTwips(kMarginHeight, true) * (width / kMarginHeight / m_charWidth / m_tracking) *
           CMTextToRichTextContext::GetTwipsScaleFactor();
}

double CMTextEditorState::CalcWidthFromMargin(int margin) const
{
    // The inverse of CalcMarginFromWidth: 2400 / 480 * 0.2 gives 1 again. The division by the
    // scale factor, a double, comes first, so the whole-number margin isn't cut off by integer
    // division.
    return margin / CMTextToRichTextContext::GetTwipsScaleFactor() / UnitsToTwips(kMarginHeight, true) * m_charWidth *
           m_tracking * kMarginHeight;
}

void CMTextEditorState::SetTwipSizeExtremes(int smallest, int largest)
{
    m_smallestTwipSize = smallest;
    m_largestTwipSize = largest;
}

void CMTextEditorState::GetTwipSizeExtremes(int& smallest, int& largest) const
{
    smallest = m_smallestTwipSize;
    largest = m_largestTwipSize;
}

// --- Looks ----------------------------------------------------------------------------------------------------------

void CMTextEditorState::SetVerticalAlignment(int alignment)
{
    // A number outside the enumeration leaves the present alignment in place, so the cast below
    // can't yield a value without a name.
    if (alignment >= kStackAtBottom && alignment <= kStackAtTop)
        m_verticalAlignment = VerticalAlignment(alignment);
}

void CMTextEditorState::SetByLayerColor(COLORREF color)
{
    // Flipping the lowest bit gives a colour that looks the same but compares as different:
    // 0x0000FF becomes 0x0000FE. If both were equal, ConvertRTFToMText would turn ByBlock text
    // into ByLayer, which it tests first.
    m_byLayerColor = color == m_byBlockColor ? color ^ 1 : color;
}

void CMTextEditorState::SetByBlockColor(COLORREF color)
{
    m_byBlockColor = color == m_byLayerColor ? color ^ 1 : color;
}

void CMTextEditorState::SetBkColor(COLORREF color)
{
    m_bkColor = color;
    m_isBkColorOverridden = true;
}

// --- The window -----------------------------------------------------------------------------------------------------

void CMTextEditorState::SetCaptionString(const CString& caption)
{
    CreateWaitCursor();
    m_caption = caption;
}

void CMTextEditorState::CreateWaitCursor()
{
    // There is at most one cursor however often this is called. Calls aren't counted, so a single
    // DestroyWaitCursor ends them all.
    if (!m_waitCursor)
        m_waitCursor = std::make_unique<CWaitCursor>();
}

void CMTextEditorState::DestroyWaitCursor()
{
    m_waitCursor.reset();
}
