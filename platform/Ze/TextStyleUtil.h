// The text styles of a document: its own, those of the style library, and a default one that every document has.
#pragma once

#include "Ze/TextStyle.h"

class ZOxSceneDoc;

class ZExTextStyleUtil
{
public:
    static TQuRef<ZExTextStyle> GetDefaultTextStyle(const ZOxSceneDoc* document = nullptr);
    // Empty when there is none of that name.
    static TQuRef<ZExTextStyle> GetTextStyle(std::wstring_view name, const ZOxSceneDoc* document);
};
