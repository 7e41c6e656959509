/*
 * Converts with a new CMTextToRichTextContext for each call, set up from the public fields before
 * WriteRTF parses, so no pending sizes or fonts carry over between calls.
 */
#include "Control/MTextEditor/MTextToRTF.h"

#include "Control/MTextEditor/MTextToRichTextContext.h"

std::wstring CMTextToRTF::Convert(std::wstring_view text)
{
    CMTextToRichTextContext context(noFinalParagraph, stackMarkers);
    context.SetToTwipsCallbacks(lengthToTwips, heightToTwips);
    context.SetColorCallbacks(colorFromIndex, indexFromColor);
    context.SetDefaultFont({}, false, false, 1, 0);
    context.SetTextHeight(nominalHeight, twipSize, 1);
    context.AddDefaultColor(defaultColor);
    context.SetNumberingResult(numbering);
    return context.WriteRTF(text);
}
