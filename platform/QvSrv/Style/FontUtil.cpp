/*
 * Translates between a document's font numbers, its text styles and the fonts of Windows. Numbers
 * are resolved through the text style manager of the document's database: GetStyle looks one up,
 * AddStyle gives one out, and the other conversions and comparisons of numbers build on these two.
 * GetFont stands apart and needs no document.
 */
#include "QvSrv/Style/FontUtil.h"

#include "JAx/Message.h"
#include "MFC/Wnd.h"
#include "QvSrv/Style/Resources.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/TextStyleUtil.h"

#include <cmath>

const JOxTextStyleTemplate* QVxFontUtil::GetStyle(int id, const ZOxSceneDoc* document)
{
    const VOxTextStyleManager* manager = document ? VOxTextStyleManager::Find(document->GetTQuDb()) : nullptr;
    return manager ? manager->Get(id) : nullptr;
}

VOxTextStyleManager* QVxFontUtil::GetTextStyleManager(ZOxSceneDoc* document)
{
    return document ? &VOxTextStyleManager::Of(document->GetTQuDb()) : nullptr;
}

int QVxFontUtil::AddStyle(const JOxTextStyleTemplate& style, ZOxSceneDoc& document)
{
    return VOxTextStyleManager::Of(document.GetTQuDb()).Add(style);
}

// Goes through AddStyle, so asking can add a font to the document.
int QVxFontUtil::GetFontId(const ZExTextStyle& style, ZOxSceneDoc& document)
{
    return AddStyle(ZExTextStyleUtil::GetFont(style.GetStyleName(), style.GetData()), document);
}

TQuRef<ZExTextStyle> QVxFontUtil::GetTextStyle(int font, const ZOxSceneDoc& document)
{
    const JOxTextStyleTemplate* const wanted = GetStyle(font, &document);
    const TQuRef<ZExTextStyle> style = wanted ? ZExTextStyleUtil::GetTextStyle(wanted->textStyle, &document) : nullptr;
    // The default serves for an unknown number as well as for a font that no text style describes.
    return style ? style : ZExTextStyleUtil::GetDefaultTextStyle(&document);
}

bool QVxFontUtil::CompareFonts(int font, int other, const ZOxSceneDoc& document)
{
    const JOxTextStyleTemplate *one = GetStyle(font, &document), *another = GetStyle(other, &document);
    // Equal numbers match even if the document has no such font; different ones match only if both
    // are known and IsSame holds.
    return font == other || (one && another && one->IsSame(*another));
}

LOGFONTW QVxFontUtil::GetFont(const JOxTextStyleTemplate& style)
{
    constexpr double kPixelsPerCentimetre = 96 / 2.54;
    LOGFONTW font;
    // A negative height asks Windows for the height of the characters and not of the cell. With 96
    // pixels to 2.54 cm, a height of 0.5 gives 18.9, rounded to 19 and stored as -19.
    font.lfHeight = -int(std::lround(style.height * kPixelsPerCentimetre));
    font.lfWeight = style.weight;
    font.lfItalic = (style.flags & JOxTextStyleTemplate::Italic) != 0;
    font.lfUnderline = (style.flags & JOxTextStyleTemplate::Underline) != 0;
    font.lfStrikeOut = (style.flags & JOxTextStyleTemplate::Strikeout) != 0;
    SetFaceName(font, style.face);
    return font;
}

void QVxFontUtil::PromptFontUnavailable(const CWnd* owner, const std::wstring& face)
{
    JAx::SafeMessageBox(JAx::LoadJAxMessage(MSG_QV_FONT_UNAVAILABLE, face), {}, MB_ICONINFORMATION,
                        owner ? owner->m_hWnd : nullptr);
}
