// A list of precisions: decimal places, or the finest fraction. Owners keep the number of the precision, not its text.
#pragma once

#include "MFC/ComboBox.h"

class QVxPrecisionCombo : public CComboBox
{
    DECLARE_MESSAGE_MAP()

public:
    // Without decimals the list shows degrees, minutes and seconds; the alternative ones are fractions from 1/2 on.
    void Init(UINT precision, bool isDecimal, bool hasAlternativeFractions);
    int GetPrecision() const; // −1: none is selected
    void SetPrecision(int precision);

private:
    BOOL OnDropDown();
};
