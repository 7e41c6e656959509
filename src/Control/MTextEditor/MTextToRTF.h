// Converts texts with format codes into rich text, with settings of the caller's.
#pragma once

#include "Control/MTextEditor/RichTextColorTable.h"

#include <functional>
#include <string>
#include <string_view>

class CRTFNumberingParseResult;

class CMTextToRTF
{
public:
    virtual ~CMTextToRTF() = default;
    virtual std::wstring Convert(std::wstring_view text);

    double nominalHeight = 0.2; // in drawing units, and what it is in the control
    int twipSize = 480;
    COLORREF defaultColor = 0;
    bool stackMarkers = false; // or only the text of stacks
    bool noFinalParagraph = true;
    std::function<int(double)> lengthToTwips, heightToTwips; // in place of the scale
    CRichTextColorTable::IndexCallback colorFromIndex;
    CRichTextColorTable::LookupCallback indexFromColor;
    const CRTFNumberingParseResult* numbering = nullptr;
};
