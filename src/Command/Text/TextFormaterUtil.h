// What the dialogs of the model's texts have in common: how a text gets into their control, in which formats and
// colours.
#pragma once

#include "Control/MTextEditor/RichEditUtil.h"
#include "KU/LayerStyle.h"
#include "ky/TextField.h"

class KYxString;
class QVxFontFaceCombo;
class ZOxSceneDoc;

class QVxTextFormaterUtil
{
public:
    // A colour as the control needs it. That of the layer may be forced; without a layer it is that of dimensions.
    static COLORREF EvaluateColorRef(const JOxColor& color, const TQuRef<KUxLayerStyle>& layer, bool isByLayer);

    // Puts the text of a string into the control, in place of what is there: with its fonts, fields, fractions and
    // numbers. Who wants to know where the fields are is called for each.
    using FieldVisitor = std::function<void(const KYxTextField& field, CHARRANGE range)>;
    static void LoadText(CPelmRichEdit& control, const KYxString& string, const ZOxSceneDoc& document,
                         double zoomFactor = 1, const FieldVisitor& visit = {});

    // Writes the control's text back into the string. The control stays as it is. A line break is a line feed, or
    // nothing in a string of a single line.
    static void StoreText(CPelmRichEdit& control, KYxString& string, ZOxSceneDoc& document,
                          const QVxRichEditUtil::TextScale& scale = {}, bool keepsVerticalTabs = false);

    // The face that the list shows; an empty mask when it shows none.
    static CHARFORMAT2W GetFaceFormat(const QVxFontFaceCombo& faces);
    // Of the string's default font, or of the text style that the editor has.
    static CHARFORMAT2W GetDefaultFormat(CPelmRichEdit& control, const KYxString& string, const ZOxSceneDoc& document,
                                         COLORREF color, double zoomFactor = 1);

    // All fonts of the string get the width factor.
    static void ApplyWidthFactor(KYxString& string, double factor, ZOxSceneDoc& document);
};
