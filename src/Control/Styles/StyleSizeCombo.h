// A box for a size of a style. What it shows is rounded: the style's own value stays until the user changes the text.
#pragma once

#include "Control/Picker/FontSizeCombo.h"
#include "Ze/StandardStyle.h"

#include <limits>

class QVxStyleSizeCombo : public QVxFontSizeCombo
{
public:
    using QVxFontSizeCombo::QVxFontSizeCombo;

    // Lists what the document's standard has; without a standard, or sizes there, the list stays. So does what is
    // chosen.
    void Offer(const ZOxSceneDoc& document, std::vector<double> ZExStandardData::* sizes);

    void ShowSize(double size, bool isByLayer = false);
    double GetSize() const { return IsChanged() ? GetSelectedSize() : m_size; }
    bool IsChanged() const { return GetCurrentSize() != m_shownText; } // since it was shown

private:
    double m_size = 0;
    CString m_shownText;
};
