// The part of the dialog that works on the text in its control: formats, special characters, colour, zoom.
#include "Command/Text/GeometryTextFormater.h"
#include "Command/Text/Resources.h"
#include "Command/Text/TextFormaterUtil.h"
#include "Command/Text/TextZoom.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/StringUtil.h"

#include <cmath>

// --- Text and string -------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::UpdateControl()
{
    // Reloads the whole control from the string, then lets the font and size lists follow what was
    // loaded.
    m_text.Load(*m_string);
    m_text.ShowFont(m_faces, m_sizes);
}

void QVxGeometryTextFormater::UpdateString()
{
    // The width factor is kept in the dialog and not read from the control, so each store has to
    // hand it over with the text.
    m_text.Store(*m_string,
                 {.widthFactor = m_widthFactor, .roundsHeights = m_sizes.IsMetric(), .isValue = m_text.IsValue()});
}

void QVxGeometryTextFormater::OnUpdateVal()
{
    if (!m_text.IsIgnoringChange())
        UpdateDialogControls(this, FALSE);
}

void QVxGeometryTextFormater::OnTextSelection(NMHDR*, LRESULT*)
{
    // Selections that change while the editor is being ignored must not move the font and size
    // lists or refresh the buttons.
    if (m_text.IsIgnoringChange())
        return;
    m_text.ShowFont(m_faces, m_sizes);
    UpdateDialogControls(this, FALSE);
}

// --- Formats ---------------------------------------------------------------------------------------------------------

void QVxGeometryTextFormater::OnSelectFontName()
{
    // An empty mask means the list gave no face to apply. The selection then keeps its font, but
    // the text still gets the focus back.
    if (const CHARFORMAT2W format = QVxTextFormaterUtil::GetFaceFormat(m_faces); format.dwMask)
        m_text.SetFormat(format);
    m_text.GetControl().SetFocus();
}

void QVxGeometryTextFormater::OnSelectFontSize()
{
    m_text.GetControl().SetFocus(); // the size comes as a value
}

LRESULT QVxGeometryTextFormater::OnSetValueHandler(WPARAM id, LPARAM data)
{
    auto& value = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data);
    // Both fields are reported as handled, but only the size is applied to the selection here.
    value.handled = id == IDC_TEXT_SIZE || id == IDC_TEXT_WIDTH_FACTOR;
    if (id == IDC_TEXT_SIZE)
        m_text.SetSize(value.value);
    return value.handled;
}

// --- Special characters and colour -----------------------------------------------------------------------------------

BOOL QVxGeometryTextFormater::OnPickedCharacter(QVxCharDesc* character)
{
    const bool isSymbol = !m_characters.GetMenu().GetTable().IsCurrentCommon();
    // The insertion stands last in the condition, so a null character or a selection that holds a
    // field leaves the text untouched.
    if (!character || m_text.GetControl().IsFieldInSelection() || !m_text.InsertCharacter(*character, isSymbol))
        return TRUE;
    OnUpdateVal();
    m_text.GetControl().SetFocus();
    return TRUE;
}

void QVxGeometryTextFormater::OnSelChangeColor()
{
    bool isByLayer = false;
    JOxColor color;
    if (!m_color.GetChosenColor(isByLayer, color))
        return;
    SetTextColor(isByLayer, color);
    m_text.GetControl().SetFocus();
}

void QVxGeometryTextFormater::SetTextColor(bool isByLayer, const JOxColor& color)
{
    m_text.SetColors({.background = QVxTextFormaterUtil::GetBackgroundColorRef(),
                      .text = QVxTextFormaterUtil::EvaluateColorRef(color, m_layerStyle, isByLayer)});
}

// --- Zoom ------------------------------------------------------------------------------------------------------------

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
        // With the margin, small means below 0.027 cm and large means above 0.9 cm. Heights
        // between them don't affect the zoom.
        if (kSmall - style->height > kMargin)
            smallest = std::min(style->height, smallest.value_or(style->height));
        else if (style->height - kLarge > kMargin)
            largest = std::max(style->height, largest.value_or(style->height));
    }
    const auto inThousandths = [](double height) { return std::floor(height / 2.54 * 1000 + 0.5); };
    // Small letters win if the text has both kinds. A largest height of 1.27 cm is 500
    // thousandths, so (120 / 500 - 1) / 0.1 = -7.6, which is cut to -7 unless the lower limit is
    // higher. Without either kind the zoom stays as it is.
    if (smallest) {
        const double height = inThousandths(*smallest);
        // A height of 0.02 cm rounds to 8 thousandths and asks for 2 * (120 / 8 - 1) = 28, before
        // the upper limit. A height that rounds to 0 would divide by zero, so it takes the largest
        // level at once.
        const double level = height > 0 ? 2 * (kReadable / height - 1) : kLargestZoomLevel;
        m_text.SetZoomLevel(int(std::min<double>(level, kLargestZoomLevel)));
    } else if (largest)
        m_text.SetZoomLevel(int(std::max<double>((kReadable / inThousandths(*largest) - 1) / 0.1, kSmallestZoomLevel)));
}

void QVxGeometryTextFormater::Zoom(int level)
{
    if (level < kSmallestZoomLevel || level > kLargestZoomLevel)
        return;
    // The default format is set again from the string only if the control reports success for the
    // new level.
    if (m_text.SetZoomLevel(level))
        m_text.UpdateDefaultFormat(*m_string);
    m_text.GetControl().SetFocus();
}
