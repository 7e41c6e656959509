#include "Command/Parameters/EqnElementCtx.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "WyKernel/UnitUtil.h"
#include "ky/ParamUtil.h"

bool IsValidEquationFor(const TQuRef<KYxReal>& parameter, const std::wstring& equation)
{
    const TQuRef<KYxFragment> fragment = parameter->GetFragment();
    double value = 0;
    return KYxUnitUtil::EqnIsDouble(equation, value, fragment->GetUnitManager(), fragment, &parameter->GetUnit());
}

EqnElementCtx BuildEqnElementCtx(const TQuRef<KYxScalar>& parameter, const ParamConsumerOverrides& overrides)
{
    EqnElementCtx context;
    if (!parameter)
        return context;
    context.name = parameter->GetName();
    EquationParamDlg::GetDependencyText(parameter, context.consumers, overrides);

    context.real = TQuRefCast<KYxReal>(parameter);
    if (!context.real)
        return context;
    const KYxReal& real = *context.real;
    const KYxUnitComplex& unit = real.GetUnit();
    context.unit = unit.GetText();
    context.displayedNominalValue = real.GetValue() / unit.InternalFactor();
    context.displayedValue = KYxParamUtil::GetModelValue(real) / unit.InternalFactor();
    if (KYxParamUtil::IsDriven(real)) {
        const KYxUnitContext units(real.GetFragment()->GetUnitManager());
        context.equation = unit.ReconstructString(units, real.GetValue(), KYxUnitSimple::ValueWithUnit);
        return context;
    }
    context.equation = real.GetEquation();
    context.isEquationValid = IsValidEquationFor(context.real, real.GetEquation());
    return context;
}
