/*
 * Checks an equation typed by the user against the values of one bend. The variables become
 * parameters in a temporary fragment, and a lookup function lets the parser find them by name.
 * They last only as long as the object that ParseCustomEquation keeps on its stack.
 */
#include "ZuKy/CustomEquation.h"

#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "tqu/Unrecorded.h"

#include <numbers>

ZUxCustomEquationVariables::ZUxCustomEquationVariables(const TQuRef<KYxFragment>& fragment,
                                                       const TQuRef<KYxUnitManager>& units, double radius,
                                                       double thickness, double angle)
    : m_fragment(fragment)
{
    const TQuUnrecorded unrecorded; // they belong to no document
    m_variables = TQuOwned<KYxFragment>(TQuNew<KYxFragment>(TQu::TransientSegment(), TQuRef<TQuIDed>(), units));
    const auto add = [&](const wchar_t* name, KYxUnitSimple::ECode unit, double value) {
        TQuRef<KYxReal> real;
        // The text "0" only gets the parameter made; the number is set directly, without passing
        // through a text. If the parameter can't be made, its name stays unknown to this fragment.
        if (m_variables->NewUserParameter(name, L"0", unit, real).IsOk())
            real->SetValue(value);
    };
    add(L"β", KYxUnitSimple::Constant, angle);
    add(L"π", KYxUnitSimple::Constant, std::numbers::pi);
    add(L"ρ", KYxUnitSimple::Metre, radius);
    add(L"μ", KYxUnitSimple::Metre, thickness);
}

ZUxCustomEquationVariables::~ZUxCustomEquationVariables()
{
    const TQuUnrecorded unrecorded;
    // A copy, because deleting the variables may change the fragment's own map during the loop.
    const std::map<uint32_t, TQuRef<KYxScalar>> variables = m_variables->GetVariables();
    for (const auto& [id, variable] : variables)
        TQuRefDeleteTarget(variable);
    m_variables.reset();
}

KYxReal* ZUxCustomEquationVariables::Find(const std::wstring& name, void* variables)
{
    const auto& self = *static_cast<const ZUxCustomEquationVariables*>(variables);
    // The bend's own variables come first, so a parameter of the fragment that is also called β
    // can't replace the angle.
    KYxReal* const variable = KYxUnitUtil::CurrentVariableLookupFn(name, self.m_variables.get());
    return variable ? variable : KYxUnitUtil::CurrentVariableLookupFn(name, self.m_fragment.get());
}

bool ZUxSheetMetalUnfoldStyleUtil::ParseCustomEquation(std::wstring& text, double& value, double radius,
                                                       double thickness, double angle,
                                                       const TQuRef<KYxFragment>& fragment,
                                                       const TQuRef<KYxUnitManager>& units,
                                                       const KYxUnitComplex& expected)
{
    // Must outlive the context, whose lookup points into this object.
    const ZUxCustomEquationVariables variables(fragment, units, radius, thickness, angle);
    KYxUnitContext context(units);
    context.SetLookupFnCtx(variables.GetLookup());
    if (!KYxUnitUtil::EqnIsDouble(text, value, context, &expected))
        return false;
    // Reached only when the equation holds, so a refused text stays as the user typed it.
    text = KYxUnitEquationParser::NameUnits(text, context, expected);
    return true;
}
