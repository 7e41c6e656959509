// Converts rich text into texts with format codes, with settings of the caller's.
#pragma once

#include "Control/MTextEditor/RichTextColorTable.h"

#include <functional>
#include <string>
#include <string_view>

class CRTFNumberingParseResult;

class CRTFToMText
{
public:
    virtual ~CRTFToMText() = default;
    // Kerning refines heights in the rich text of our own controls only.
    virtual std::wstring Convert(std::wstring_view rtf, bool kerningRefinesHeights);

    double nominalHeight = 0.2; // in drawing units, and what it is in the control
    int twipSize = 480;
    COLORREF defaultColor = 0;
    bool grouped = true;
    std::function<double(int)> twipsToLength, twipsToHeight; // in place of the scale
    CRichTextColorTable::IndexCallback colorFromIndex;
    CRichTextColorTable::LookupCallback indexFromColor;
    CRTFNumberingParseResult* numbering = nullptr;
};
