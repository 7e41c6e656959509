// The fonts of a document, by number.
#pragma once

#include "KU/TextStyleManager.h"
#include "Windows/Drawing/Gdi.h"

class CWnd;
class ZExTextStyle;
class ZOxSceneDoc;

class QVxFontUtil
{
public:
    static const JOxTextStyleTemplate* GetStyle(int id, const ZOxSceneDoc* document); // null: the document has none
    static VOxTextStyleManager* GetTextStyleManager(ZOxSceneDoc* document);           // null without a document
    static int AddStyle(const JOxTextStyleTemplate& style, ZOxSceneDoc& document);    // the number of an equal one
    static int GetFontId(const ZExTextStyle& style, ZOxSceneDoc& document); // of the font that the style describes
    // The document's text style that describes the font, or its default one.
    static TQuRef<ZExTextStyle> GetTextStyle(int font, const ZOxSceneDoc& document);
    // Whether letters look the same in both.
    static bool CompareFonts(int font, int other, const ZOxSceneDoc& document);
    static LOGFONTW GetFont(const JOxTextStyleTemplate& style);
    static void PromptFontUnavailable(const CWnd* owner, const std::wstring& face);
};
