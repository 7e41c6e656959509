// The value edit for the scale of a 3D print: a number, or a calculation without units.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

class CScaleEdit : public QVxRealEditCtrl
{
    DECLARE_DYNAMIC(CScaleEdit)

public:
    CScaleEdit(const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& unit)
        : QVxRealEditCtrl(unitManager, unit, Length)
    {
    }

    static bool IsValidScaleText(std::wstring_view text); // only whether it has the right characters
    void SetSate(EState state) { SetCtrlState(state); }
};
