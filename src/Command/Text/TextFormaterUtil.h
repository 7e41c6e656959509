// What the dialogs of the model's texts have in common: their colours and fonts.
#pragma once

#include "KU/LayerStyle.h"
#include "Windows/Text/TextFormat.h"

class KYxString;
class QVxFontFaceCombo;
class ZOxSceneDoc;

class QVxTextFormaterUtil
{
public:
    // A colour as the control needs it. That of the layer may be forced; without a layer it is that of dimensions.
    static COLORREF EvaluateColorRef(const JOxColor& color, const TQuRef<KUxLayerStyle>& layer, bool isByLayer);

    // Unless the model gives the text a colour, which then counts.
    static COLORREF EvaluateColorRef(const JOxColor& color, const JOxColor& modelColor,
                                     const TQuRef<KUxLayerStyle>& layer, bool isByLayer);
    static COLORREF GetBackgroundColorRef(); // of the views

    // The face that the list shows; an empty mask when it shows none.
    static CHARFORMAT2W GetFaceFormat(const QVxFontFaceCombo& faces);

    // That of the first letters: the text needn't use its default font.
    static double GetWidthFactor(const KYxString& string, const ZOxSceneDoc* document);
    // All fonts of the string get the width factor.
    static void ApplyWidthFactor(KYxString& string, double factor, ZOxSceneDoc& document);
};
