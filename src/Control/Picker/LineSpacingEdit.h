// The field for the distance of lines in a text: a number of line heights, or a length.
#pragma once

#include "Control/ValueEntry/RealEditCtrlEx.h"

class QVxLineSpacingEdit : public QVxRealEditCtrlEx
{
public:
    enum EType : int // files hold the numbers
    {
        Single = 0,
        Double = 1,
        OneAndHalf = 2,
        Multiple = 3, // a number of line heights
        Exact = 4,    // a length
    };

    QVxLineSpacingEdit();

    // There is something to type for the last two only.
    void SetType(int type, bool isMetric);
    bool GetValue(double& value); // centimetres or a number; false when the text is wrong

    std::wstring FindFault() override;

private:
    int m_type = Single;
    bool m_isMetric = true;
};
