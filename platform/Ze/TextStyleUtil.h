// The text styles of a document: a default one that every document has, and its own.
#pragma once

#include "Ze/TextStyle.h"

class ZOxSceneDoc;

class ZExTextStyleUtil
{
public:
    static ZExTextStyle GetDefaultTextStyle(const ZOxSceneDoc* document = nullptr);
    // False, and the style stays as it is, when the document has none of that name.
    static bool GetTextStyle(std::wstring_view name, ZExTextStyle& style, const ZOxSceneDoc* document);
};
