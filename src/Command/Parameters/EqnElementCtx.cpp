/*
 * Turns a parameter into the texts and numbers that a row shows. Name, users and comment are
 * common to all kinds; after that the type of the parameter decides what is filled in. The
 * validity check is shared with the callers that test an equation before they send it.
 */
#include "Command/Parameters/EqnElementCtx.h"

#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "KU/StylesManager.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"

// The computed value is dropped; only whether the text can be evaluated in the parameter's
// fragment and unit counts.
bool IsValidEquationFor(const TQuRef<KYxReal>& parameter, const std::wstring& equation)
{
    const TQuRef<KYxFragment> fragment = parameter->GetFragment();
    double value = 0;
    return KYxUnitUtil::EqnIsDouble(equation, value, fragment->GetUnitManager(), fragment, &parameter->GetUnit());
}

// For a null parameter the result has empty texts and its default values.
EqnElementCtx BuildEqnElementCtx(const TQuRef<KYxScalar>& parameter, const ParamConsumerOverrides& overrides)
{
    EqnElementCtx context;
    if (!parameter)
        return context;
    context.name = parameter->GetName();
    EquationParamDlg::GetDependencyText(parameter, context.consumers, overrides);

    context.comment = parameter->GetComment();

    if (const auto text = TQuRefCast<KYxSimpleString>(parameter)) {
        context.equation = text->GetValue();
        context.unit = JAx::LoadJAxMessage(MSG_PARAM_TYPE_TEXT);
        // The text of such a parameter is the key of a style in the rendering collection. If no
        // style is found, appearance stays empty.
        if (JUxFinishUtil::GetParameterType(*text) == JUxFinishParameterAttribute::Appearance)
            if (const auto style = KUxStylesManager::FindStyle(
                    *TQu::DatabaseOf(text), {KUxStylesManager::c_RenderingCollection, text->GetValue()}))
                context.appearance = style->GetStyleName();
    } else if (const auto boolean = TQuRefCast<KYxBool>(parameter)) {
        context.equation = JAx::LoadJAxMessage(boolean->GetValue() ? MSG_PARAM_TRUE : MSG_PARAM_FALSE);
        context.unit = JAx::LoadJAxMessage(MSG_PARAM_TYPE_BOOLEAN);
    }
    // Null for texts and true/false values, which are complete here. Callers tell a number by this
    // field.
    context.real = TQuRefCast<KYxReal>(parameter);
    if (!context.real)
        return context;
    const KYxReal& real = *context.real;
    const KYxUnitComplex& unit = real.GetUnit();
    context.unit = unit.GetText();
    context.displayedNominalValue = KYxUnitConversion::FromInternal(unit, real.GetNominalValue());
    context.displayedValue = KYxUnitConversion::FromInternal(unit, real.GetValue());
    // A driven number has no expression of its own to show, so its text is rebuilt from the
    // nominal value with the unit. The validity check is skipped and isEquationValid keeps its
    // default, true.
    if (KYxParamUtil::IsDriven(real)) {
        const KYxUnitContext units(real.GetFragment()->GetUnitManager());
        context.equation = unit.ReconstructString(units, real.GetNominalValue(), KYxUnitSimple::ValueWithUnit);
        return context;
    }
    context.equation = real.GetEquation();
    context.isEquationValid = IsValidEquationFor(context.real, real.GetEquation());
    return context;
}
