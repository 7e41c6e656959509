// An edit for a number that is red while it isn't in its range.
#pragma once

#include "MFC/GdiObject.h"
#include "Pravik/EditCtrl.h"

class CRangeEdit : public QVxEditCtrl
{
    DECLARE_DYNAMIC(CRangeEdit)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr double restol = 1e-6; // by so much a number may miss a limit

    CRangeEdit();

    void SetRange(double lower, double upper);
    void SetDataType(bool isReal) { m_isReal = isReal; } // otherwise whole numbers are shown
    void SetValue(double value);                         // shows it as one that is in the range

    bool VerifyInRange() const; // the text as it is now
    bool IsValidValue() { return m_isInRange = VerifyInRange(); }
    bool IsInRange() const { return m_isInRange; } // when it was checked last

    void OnChar(UINT character, UINT repeats, UINT flags);
    HBRUSH CtlColor(CDC* dc, UINT type);

private:
    double m_lower = 0, m_upper = 0;
    bool m_isReal = true;
    bool m_isInRange = true;
    CBrush m_background;
};
