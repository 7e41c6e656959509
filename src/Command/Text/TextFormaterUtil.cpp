/*
 * Turns the colours and fonts of the model into what an edit control can show, and writes a width
 * factor back into a string. Colours are resolved in steps: the model's colour, then the text's
 * own, then that of the layer or of dimensions. Width factors live in text styles, so changing one
 * means adding styles to the document and pointing the string to them.
 */
#include "Command/Text/TextFormaterUtil.h"

#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/Picker/FontFaceCombo.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Util.h"
#include "Ze/StringUtil.h"
#include "ky/Text/String.h"

COLORREF QVxTextFormaterUtil::EvaluateColorRef(const JOxColor& color, const TQuRef<KUxLayerStyle>& layer,
                                               bool isByLayer)
{
    JOxColor shown = color;
    if (isByLayer || color == JOxColor::notAColor)
        shown = layer ? layer->GetData().color
                      : KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetDimensionColor();
    // Checked last, because the colour taken from the layer or the scheme may be the automatic one
    // as well.
    return shown == JOxColor::specialColor2 ? ZOxUtil::GetCurrentAutomaticColor() : ZExToRGB(shown);
}

COLORREF QVxTextFormaterUtil::EvaluateColorRef(const JOxColor& color, const JOxColor& modelColor,
                                               const TQuRef<KUxLayerStyle>& layer, bool isByLayer)
{
    return EvaluateColorRef(modelColor == JOxColor::notAColor ? color : modelColor, layer, isByLayer);
}

COLORREF QVxTextFormaterUtil::GetBackgroundColorRef()
{
    return ZExToRGB(KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetBackgroundColor());
}

CHARFORMAT2W QVxTextFormaterUtil::GetFaceFormat(const QVxFontFaceCombo& faces)
{
    const LOGFONTW& font = faces.GetItemLogFont(-1);
    const std::wstring face = GetFaceName(font);
    CHARFORMAT2W format = QVxRichEditUtil::BuildCharFormat(face, 0, 0, 0, 0, font.lfCharSet, false);
    // With an empty mask, setting this format changes nothing in the control.
    format.dwMask = faces.GetCurSel() < 0 || face.empty() ? 0u : CFM_FACE | CFM_CHARSET;
    return format;
}

double QVxTextFormaterUtil::GetWidthFactor(const KYxString& string, const ZOxSceneDoc* document)
{
    const std::vector<QOBxToken> tokens = QOBxParser::Parse(string.GetOriginalValue());
    // The first font token counts; a text without one has the default font. A font without a style
    // gives 1, which leaves the width alone.
    const auto first = std::ranges::find(tokens, QOBxToken::Font, &QOBxToken::kind);
    const int font = first == tokens.end() ? string.GetDefaultFont() : first->number;
    const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, document);
    return style ? style->aspectRatio : 1;
}

void QVxTextFormaterUtil::ApplyWidthFactor(KYxString& string, double factor, ZOxSceneDoc& document)
{
    std::map<int, int> newIds;
    for (const int font : ZExStringUtil::ExtractFonts(string))
        if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, &document)) {
            // Changes a copy, so that other texts with the same style keep their width. The new
            // ids are collected and replaced in one call at the end.
            JOxTextStyleTemplate changed = *style;
            changed.aspectRatio = factor;
            newIds[font] = QVxFontUtil::AddStyle(changed, document);
        }
    ZExStringUtil::ReplaceFonts(string, newIds);
}
