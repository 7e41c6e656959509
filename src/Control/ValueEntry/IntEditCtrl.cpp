#include "Control/ValueEntry/IntEditCtrl.h"

BEGIN_MESSAGE_MAP(QVxIntEditCtrl, QVxRealEditCtrl)
ON_MESSAGE(RVEC_MEASURED, OnReceiveRVECData)
END_MESSAGE_MAP()

namespace {

bool IsInt(double value)
{
    constexpr double kRounding = 1e-9; // 0.1 * 30 isn't exactly 3
    return std::abs(value - std::round(value)) < kRounding && value >= std::numeric_limits<int>::min() &&
           value <= std::numeric_limits<int>::max();
}

} // namespace

bool QVxIntEditCtrl::ParseCurrentValue(double& value)
{
    double parsed = 0;
    if (!QVxRealEditCtrl::ParseCurrentValue(parsed) || !IsInt(parsed))
        return false;
    value = std::round(parsed);
    return true;
}

bool QVxIntEditCtrl::GetValueAsInt(int& value)
{
    double whole = 0;
    if (!GetValueAsReal(whole))
        return false;
    value = static_cast<int>(whole);
    return true;
}

void QVxIntEditCtrl::SetValue(double value)
{
    if (IsInt(value))
        QVxRealEditCtrl::SetValue(std::round(value));
    else
        SetCtrlState(Invalid); // the text stays
}

LRESULT QVxIntEditCtrl::OnReceiveRVECData(WPARAM wParam, LPARAM lParam)
{
    QVxRealEditCtrl::OnReceiveRVECData(wParam, lParam);
    if (int value = 0; GetValueAsInt(value))
        SetValue(value); // as a number, whatever expression it was
    return 0;
}
