/*
 * Hands the caller's settings to a fresh context for each conversion, so nothing passes between
 * two of them but what the callbacks and the numbering result keep.
 */
#include "Control/MTextEditor/RTFToMText.h"

#include "Control/MTextEditor/RichTextToMTextContext.h"

std::wstring CRTFToMText::Convert(std::wstring_view rtf, bool kerningRefinesHeights)
{
    CRichTextToMTextContext context(grouped);
    context.SetFromTwipsCallbacks(twipsToLength, twipsToHeight);
    context.SetColorCallbacks(colorFromIndex, indexFromColor);
    context.SetTextHeight(nominalHeight, twipSize);
    context.SetDefaultColor(defaultColor);
    context.SetNumberingResult(numbering);
    return context.ConvertRTF(rtf, kerningRefinesHeights);
}
