// The part of the dialog that works on the text in its control: formats, special characters, colour, zoom.
#include "Command/Text/Resources.h"
#include "Command/Text/GeometryTextFormater.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Command/Text/TextZoom.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StringUtil.h"

#include <cmath>

namespace {
constexpr const wchar_t* kSymbolFont = L"ZYGDT";
constexpr double kLeastSizeChange = 0.00254 - 0.00001;
} // namespace

void QVxGeometryTextFormater::IgnoreEditorChange(bool ignore)
{
    m_ignoreCount = std::max(0, m_ignoreCount + (ignore ? 1 : -1));
}

// --- Text and string -------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::UpdateControl()
{
    {
        const BlockSpellcheck blocked(m_text);
        QVxTextFormaterUtil::LoadText(m_text, *m_string, *m_document, GetCurrZoomFactor());
    }
    AlignText();
    m_text.EmptyUndoBuffer();
    UpdateFontNameSize();
}

void QVxGeometryTextFormater::UpdateString()
{
    QVxTextFormaterUtil::StoreText(m_text, *m_string, *m_document,
                                   {GetCurrZoomFactor(), m_widthFactor, m_sizes.IsMetric()});
}

void QVxGeometryTextFormater::AlignText()
{
    const IgnoredEditorChanges ignored(m_editor.get());
    const CRememberSelection remembered(m_text);
    m_text.SetSel(0, -1);
    PARAFORMAT2 format;
    format.dwMask = PFM_ALIGNMENT | PFM_LINESPACING | PFM_RIGHTINDENT;
    switch (m_string->GetLook().horizontal) {
    case KYxTextLook::Center:
        format.wAlignment = PFA_CENTER;
        break;
    case KYxTextLook::Right:
        format.wAlignment = PFA_RIGHT;
        break;
    default:
        format.wAlignment = PFA_LEFT;
    }
    m_text.SetParaFormat(format);
    m_editor->ConvertObjectsBaseline();
}

void QVxGeometryTextFormater::OnUpdateVal()
{
    if (!IsIgnoringChange())
        UpdateDialogControls(this, FALSE);
}

void QVxGeometryTextFormater::OnTextSelection(NMHDR*, LRESULT*)
{
    if (IsIgnoringChange())
        return;
    UpdateFontNameSize();
    UpdateDialogControls(this, FALSE);
}

// --- Formats ---------------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::SetCharFormat(const CHARFORMAT2W& format)
{
    const IgnoredEditorChanges ignored(m_editor.get());
    m_text.SetSelectionCharFormat(format);
    if (m_text.GetSelectionType() & SEL_OBJECT)
        m_text.ReformatSpecialCharObjects(TRUE);
}

void QVxGeometryTextFormater::SetDefaultCharFormat()
{
    m_text.SetDefaultCharFormat(
        QVxTextFormaterUtil::GetDefaultFormat(m_text, *m_string, *m_document, m_textColorRef, GetCurrZoomFactor()));
}

void QVxGeometryTextFormater::OnSelectFontAttr(uint32_t mask, uint32_t effect)
{
    CHARFORMAT2W format;
    m_text.GetSelectionCharFormat(format);
    const bool isOn = format.dwMask & mask && format.dwEffects & effect;
    format.dwMask = mask;
    format.dwEffects = isOn ? 0 : effect;
    SetCharFormat(format);
    m_text.SetFocus();
    UpdateDialogControls(this, FALSE);
}

void QVxGeometryTextFormater::OnUpdateCharEffect(CCmdUI* ui, uint32_t mask, uint32_t effect)
{
    CHARFORMAT2W format;
    m_text.GetSelectionCharFormat(format);
    ui->Enable();
    ui->SetCheck(!(format.dwMask & mask) ? 2 : format.dwEffects & effect ? 1 : 0);
}

void QVxGeometryTextFormater::OnSelectFontName()
{
    if (const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces); format.dwMask)
        SetCharFormat(format);
    m_text.SetFocus();
}

void QVxGeometryTextFormater::OnSelectFontSize()
{
    m_text.SetFocus(); // the size comes as a value
}

LRESULT QVxGeometryTextFormater::OnSetValueHandler(WPARAM id, LPARAM data)
{
    auto& value = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data);
    value.handled = id == IDC_TEXT_SIZE || id == IDC_TEXT_WIDTH_FACTOR;
    if (id != IDC_TEXT_SIZE)
        return value.handled;
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE;
    format.yHeight = m_editorState->UnitsToTwips(value.value * GetCurrZoomFactor(), true);
    SetCharFormat(format);
    return TRUE;
}

void QVxGeometryTextFormater::UpdateFontNameSize()
{
    if (m_isZooming)
        return;
    CHARFORMAT2W format;
    m_text.GetSelectionCharFormat(format);
    CHARRANGE selection;
    m_text.GetSel(selection);
    if (selection.cpMin == selection.cpMax && GetFaceName(format) == kSymbolFont) {
        // Typing behind a symbol goes on in the font of the text.
        CHARFORMAT2W usual =
            QVxTextFormaterUtil::GetDefaultFormat(m_text, *m_string, *m_document, m_textColorRef, GetCurrZoomFactor());
        usual.dwMask = CFM_FACE | CFM_CHARSET;
        SetCharFormat(usual);
        m_text.GetSelectionCharFormat(format);
    }
    constexpr DWORD kFace = CFM_FACE | CFM_CHARSET;
    const bool hasOneFace = (format.dwMask & kFace) == kFace;
    m_faces.SelectFontFace(hasOneFace ? CString(GetFaceName(format)) : CString(), false);
    if (!(format.dwMask & CFM_SIZE))
        return;
    const double size = m_editorState->TwipsToUnits(format.yHeight, true) / GetCurrZoomFactor();
    if (std::abs(size - m_sizes.GetSelectedSize()) > kLeastSizeChange)
        m_sizes.SetCurrentSize(size);
}

// --- Special characters and colour -----------------------------------------------------------------------------------

BOOL QVxGeometryTextFormater::OnPickedCharacter(QVxCharDesc* character)
{
    if (!character || !QVxRichEditUtil::CanBeInserted(m_text) || m_text.IsFieldInSelection())
        return TRUE;
    CHARFORMAT2W before;
    m_text.GetSelectionCharFormat(before);

    const bool hasFontOfText = m_characters.GetMenu().GetTable().IsCurrentCommon();
    CString face;
    BYTE charSet = SYMBOL_CHARSET;
    double height = m_sizes.GetSelectedSize();
    if (hasFontOfText) {
        const CHARFORMAT2W chosen = QVxTextFormaterUtil::GetFaceFormat(m_faces);
        if (!chosen.dwMask)
            return TRUE;
        face = GetFaceName(chosen);
        charSet = chosen.bCharSet;
    } else {
        const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(character->fontId, m_document);
        if (!style)
            return TRUE;
        face = style->face;
        height = m_editorState->TwipsToUnits(before.yHeight, true) / GetCurrZoomFactor();
    }
    const int twips = m_editorState->UnitsToTwips(height * GetCurrZoomFactor(), true) / 2 * 2;
    const DWORD effects = (m_bold.GetCheck() == 1 ? CFE_BOLD : 0u) | (m_italic.GetCheck() == 1 ? CFE_ITALIC : 0u) |
                          (m_underline.GetCheck() == 1 ? CFE_UNDERLINE : 0u);
    {
        const IgnoredEditorChanges ignored(m_editor.get());
        m_text.InsertFormattedText(
            character->character(),
            QVxRichEditUtil::BuildCharFormat(face, twips, effects, m_textColorRef, 0, charSet, false));
        if (!hasFontOfText)
            m_text.SetSelectionCharFormat(before);
    }
    OnUpdateVal();
    m_text.SetFocus();
    return TRUE;
}

void QVxGeometryTextFormater::OnSelChangeColor()
{
    bool isByLayer = false;
    JOxColor color;
    if (!m_color.GetChosenColor(isByLayer, color))
        return;
    SetTextColor(isByLayer, color);
    m_text.SetFocus();
    m_text.EmptyUndoBuffer();
}

void QVxGeometryTextFormater::SetTextColor(bool isByLayer, const JOxColor& color)
{
    const IgnoredEditorChanges ignored(m_editor.get());
    const CRememberSelection remembered(m_text);
    m_text.SetSel(0, -1);
    m_textColorRef = QVxTextFormaterUtil::EvaluateColorRef(color, m_layerStyle, isByLayer);
    QVxRichEditUtil::InitializeRichEditControlColors(
        m_text, {.background = m_backgroundColorRef, .text = m_textColorRef}, true);
}

// --- Zoom ------------------------------------------------------------------------------------------------------------

double QVxGeometryTextFormater::GetCurrZoomFactor() const
{
    return GetZoomFactor(m_zoomLevel);
}

bool QVxGeometryTextFormater::AddUnitInFontSizeMap(int twips)
{
    m_editorState->TwipsToUnits(twips, true);
    return true;
}

int QVxGeometryTextFormater::ConvertMappedHeightToTwips(int height, bool isZoomed) const
{
    return m_editorState->UnitsToTwips(m_editorState->TwipsToUnits(height, true) * (isZoomed ? GetCurrZoomFactor() : 1),
                                       true);
}

// Small letters are shown larger, and large ones smaller, until they are 0.12 inch high.
void QVxGeometryTextFormater::AutoZoom()
{
    constexpr double kSmall = 0.127, kLarge = 0.8, kMargin = 0.1; // centimetres
    constexpr double kReadable = 120;                             // thousandths of an inch
    std::optional<double> smallest, largest;
    for (const int font : ZExStringUtil::ExtractFonts(*m_string)) {
        const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, m_document);
        if (!style)
            continue;
        if (kSmall - style->height > kMargin)
            smallest = std::min(style->height, smallest.value_or(style->height));
        else if (style->height - kLarge > kMargin)
            largest = std::max(style->height, largest.value_or(style->height));
    }
    const auto inThousandths = [](double height) { return std::floor(height / 2.54 * 1000 + 0.5); };
    if (smallest) {
        const double height = inThousandths(*smallest);
        const double level = height > 0 ? 2 * (kReadable / height - 1) : kLargestZoomLevel;
        m_zoomLevel = int(std::min<double>(level, kLargestZoomLevel));
    } else if (largest)
        m_zoomLevel = int(std::max<double>((kReadable / inThousandths(*largest) - 1) / 0.1, kSmallestZoomLevel));
}

void QVxGeometryTextFormater::Zoom(int level)
{
    if (level < kSmallestZoomLevel || level > kLargestZoomLevel)
        return;
    const double before = GetCurrZoomFactor();
    m_zoomLevel = level;
    m_editorState->SetCurZoomfactor(GetCurrZoomFactor());
    m_isZooming = true;
    {
        const IgnoredEditorChanges ignored(m_editor.get());
        ScaleText(m_text, *m_editorState, before, GetCurrZoomFactor());
    }
    m_isZooming = false;
    SetDefaultCharFormat();
    m_text.SetFocus();
}
