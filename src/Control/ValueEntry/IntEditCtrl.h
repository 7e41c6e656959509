// The value edit of dialogs for whole numbers.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"

class QVxIntEditCtrl : public QVxRealEditCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    using QVxRealEditCtrl::QVxRealEditCtrl;

    bool GetValueAsInt(int& value);
    bool ParseCurrentValue(double& value) override; // only what is whole and fits an int
    using QVxRealEditCtrl::SetValue;
    void SetValue(double value) override;

private:
    LRESULT OnReceiveRVECData(WPARAM wParam, LPARAM lParam);
};
