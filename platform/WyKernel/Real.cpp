#include "WyKernel/Real.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxScalar, KYxNode)
TQU_META_IMPL(KYxReal, KYxScalar)

namespace {

bool IsScalar(const KYxNode& node)
{
    return KYxScalar::_GetMeta()->IsMetaBaseOf(node.GetMeta());
}

} // namespace

KYxScalar::KYxScalar() = default;

bool KYxScalar::IsRenamed() const
{
    const std::wstring& name = GetName();
    const bool isDimensionName =
        name.size() > 1 && name[0] == L'd' && name.find_first_not_of(L"0123456789", 1) == std::wstring::npos;
    return !m_byUser && !isDimensionName;
}

JAxResult KYxScalar::CheckName(const std::wstring& name) const
{
    if (name == GetName())
        return {};
    if (!KYxUnitEquationParser::IsValidName(name))
        return JAxResult(MSG_KY_BAD_NAME, {name});
    return GetFragment()->FindVariable(name) ? JAxResult(MSG_KY_NAME_TAKEN, {name}) : JAxResult();
}

JAxResult KYxScalar::Rename(const std::wstring& name)
{
    const std::wstring old = GetName();
    if (const JAxResult error = CheckName(name); error.IsError() || name == old)
        return error;

    const TQuRef<KYxFragment> fragment = GetFragment();
    fragment->m_names.Erase(old);
    fragment->m_names.Set(name, TQuRef<KYxScalar>(this));
    SetName(name);
    for (const TQuRef<KYxNode>& dependent : GetDependents())
        if (const TQuRef<KYxReal> follower = TQuRefCast<KYxReal>(dependent))
            follower->m_equation = KYxUnitEquationParser::ReplaceName(follower->m_equation.Get(), old, name);
    return {};
}

KYxReal::KYxReal(const KYxUnitComplex& unit)
{
    m_unit = unit;
}

JAxResult KYxReal::Evaluate(std::wstring_view text, double& value, std::wstring& equation,
                            std::vector<TQuRef<KYxNode>>& named) const
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    KYxUnitContext context(fragment->GetUnitManager());
    if (!context.DisplaySettings())
        return JAxResult(MSG_KY_NO_UNITS);
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));

    JAxResult error;
    const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(text, context, &error);
    KYxQuantity result;
    if (tree)
        error = tree->Evaluate(context, result);
    if (error.IsError())
        return error;
    equation = text;
    if (result.isBare) {
        result.value *= m_unit->InternalFactor();
        // "5" in a length is "5 mm" from now on, whatever units the document has later.
        const bool isNumber = dynamic_cast<const KYxExprNumeric*>(tree.get()) != nullptr;
        if (isNumber && m_unit->BaseType() != KYxDimension{})
            equation += L" " + m_unit->GetText();
    } else if (result.unit.BaseType() != m_unit->BaseType()) {
        return JAxResult(MSG_KY_WRONG_UNIT, {m_unit->GetText(), result.unit.GetText()});
    }
    if (!std::isfinite(result.value))
        return JAxResult(MSG_KY_NOT_COMPUTABLE, {std::wstring(text)});
    value = result.value;

    std::vector<std::wstring> names;
    tree->CollectNames(names);
    for (const std::wstring& name : names)
        named.push_back(fragment->FindVariable(name));
    return {};
}

JAxResult KYxReal::SetEquation(std::wstring_view text)
{
    const auto [name, expression] = KYxUnitUtil::SplitEquation(text);
    if (const JAxResult error = name.empty() ? JAxResult() : CheckName(name); error.IsError())
        return error;
    double value = 0;
    std::wstring equation;
    std::vector<TQuRef<KYxNode>> named;
    if (const JAxResult error = Evaluate(expression, value, equation, named); error.IsError())
        return error;
    const std::vector<TQuRef<KYxNode>> followers = KYxFragment::GetAllDependents(*this, IsScalar);
    for (const TQuRef<KYxNode>& each : named)
        if (each.get() == this || std::ranges::count(followers, each))
            return JAxResult(MSG_KY_DEPENDS_ON_ITSELF, {GetName()});

    if (const JAxResult error = ChangeValue(value, followers); error.IsError())
        return error;
    m_equation = equation;
    SetDependencies(named);
    return name.empty() ? JAxResult() : Rename(name);
}

// The followers come in an order in which each finds what it names up to date.
JAxResult KYxReal::ChangeValue(double value, const std::vector<TQuRef<KYxNode>>& followers)
{
    if (value == m_value)
        return {};
    std::vector<std::pair<KYxReal*, double>> changed{{this, m_value}};
    m_value = value;
    for (const TQuRef<KYxNode>& each : followers) {
        const TQuRef<KYxReal> follower = TQuRefCast<KYxReal>(each);
        if (!follower)
            continue;
        double next = 0;
        std::wstring equation;
        std::vector<TQuRef<KYxNode>> named;
        if (const JAxResult error = follower->Evaluate(follower->m_equation.Get(), next, equation, named);
            error.IsError()) {
            for (const auto& [real, before] : changed)
                real->m_value = before;
            return error;
        }
        if (next == follower->m_value)
            continue;
        changed.emplace_back(follower.get(), follower->m_value);
        follower->m_value = next;
    }
    for (const auto& [real, before] : changed)
        real->TellDependents();
    return {};
}

JAxResult KYxReal::SetValue(double value)
{
    KYxUnitContext context(GetFragment()->GetUnitManager());
    if (!context.DisplaySettings())
        return JAxResult(MSG_KY_NO_UNITS);
    context.DisplaySettings()->fullValue = true;
    return SetEquation(m_unit->ReconstructString(context, value, KYxUnitSimple::ValueWithUnit));
}
