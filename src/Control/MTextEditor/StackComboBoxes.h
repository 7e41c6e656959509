// Boxes for how a stacked fraction looks, and where it stands on its line.
#pragma once

#include "Control/MTextEditor/MixedMediaBox.h"
#include "Ze/DimStyle.h"

// The looks of fractions, each told by the character that stands between its parts.
class CStackStyleComboBox : public CMixedMediaBox
{
public:
    enum ComboBoxMode : int // what there is to choose
    {
        kNoneOrFractions = 7, // " ", "/" and "#"
        kFractions = 14,      // "/", "#" and "^"
        kLinearFormats = 23   // " ", "/", "#" and "."
    };

    explicit CStackStyleComboBox(ComboBoxMode mode = kFractions) : m_mode(mode) {}

    wchar_t GetStackStyle() const;
    void SetStackStyle(wchar_t style); // the first entry when there is none for it
    // The same as a dimension style says it. Decimal numbers are no fractions.
    void GetLinearFormat(bool& isFractional, ZExDimStyle::eFractionStackStyle& style) const;
    void SetLinearFormat(bool isFractional, ZExDimStyle::eFractionStackStyle style);

protected:
    void PreSubclassWindow() override;

private:
    ComboBoxMode m_mode;
};

class CStackAlignComboBox : public CMixedMediaBox
{
public:
    int GetStackAlignment() const { return int(GetEntryExtraData(GetSelectedEntry())); } // a VerticalAlignment
    void SetStackAlignment(int alignment);

protected:
    void PreSubclassWindow() override;
};
