// The value edit of an exported parameter: its menu also leads to how the export writes the value.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

class QVxFormattedRealEditCtrl : public QVxRealEditCtrl
{
public:
    QVxFormattedRealEditCtrl(const TQuRef<KYxReal>& parameter, const TQuRef<KYxFragment>& fragment, CString& name,
                             CString& valueText, const TQuRef<KYxUnitManager>& unitManager,
                             const KYxUnitComplex& expectedUnit, EValueType valueType = Length);

    bool AppendExtraMenus(RECMenuData& menu) const override;
    void OnExtraMenus(int command) override;

private:
    TQuRef<KYxReal> m_parameter;
};
