// The text styles of a document: its own, those of the style library, and a default one that every document has.
#pragma once

#include "KU/TextStyleManager.h"
#include "Ze/TextStyle.h"
#include "ky/Text/TextLook.h"

class ZOxSceneDoc;

class ZExTextStyleUtil
{
public:
    static TQuRef<ZExTextStyle> GetDefaultTextStyle(const ZOxSceneDoc* document = nullptr);
    // Empty when there is none of that name.
    static TQuRef<ZExTextStyle> GetTextStyle(std::wstring_view name, const ZOxSceneDoc* document);

    // What a style says of the letters of texts, of symbols that have a face of their own, and of texts as a whole.
    static JOxTextStyleTemplate GetFont(const std::wstring& name, const ZExTextStyleData& data);
    static constexpr const wchar_t* kSymbolFace = L"ZYGDT";
    static JOxTextStyleTemplate GetSymbolFont(const std::wstring& name, const ZExTextStyleData& data);
    static KYxTextLook GetLook(const ZExTextStyleData& data);
};
