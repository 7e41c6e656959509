/*
 * Turns a parameter's text into a checked value and carries the change on to whatever depends on
 * it. SetEquation, SetUnit and SetValue all come down to Define, which evaluates the text, refuses
 * circles, stores value and unit and has TellFollowers evaluate the dependent parameters in order.
 * The links run from a parameter through its KYxEquation to the parameters that it names.
 * KYxFragment::ChangeTogether lets several changes pass through states that don't fit: m_before
 * holds the former values meanwhile, and the followers are settled at the end.
 */
#include "WyKernel/Real.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/NamingTexts.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxReal, KYxScalar)

namespace {

// Chooses what GetAllDependents follows. Equation objects must count, because they stand between a
// parameter and the ones that it names; features are left out.
bool IsOfExpressions(const KYxNode& node)
{
    return KYxScalar::_GetMeta()->IsMetaBaseOf(node.GetMeta()) || KYxEquation::_GetMeta()->IsMetaBaseOf(node.GetMeta());
}

// "1.0" of "1.0 mm", or the number anew when it is written in another way.
std::wstring WithoutUnit(const std::wstring& text, const KYxExprNumeric& number, KYxUnitContext context)
{
    const std::wstring unit = number.GetUnit().GetText();
    if (unit.empty() || !text.ends_with(unit)) {
        context.DisplaySettings()->fullValue = true;
        return KYxUnitUtil::FormatNumeric(context,
                                          KYxUnitConversion::FromInternal(number.GetUnit(), number.GetValue()));
    }
    // With "1.0 mm" the search starts at the space, index 3, and stops at the zero, index 2, so
    // that three characters stay.
    const size_t end = text.find_last_not_of(L' ', text.size() - unit.size() - 1);
    return text.substr(0, end + 1);
}

// "5 N/mm", which names no parameter, also beside one that is called "mm".
std::wstring OnlyWithUnits(std::wstring text, const KYxFragment& fragment)
{
    if (text.find_first_of(L"/*") != std::wstring::npos)
        for (const auto& [id, parameter] : fragment.GetVariables())
            if (parameter)
                text = KYxUnitEquationParser::ReplaceName(text, {}, parameter->GetName());
    return text;
}

} // namespace

KYxReal::KYxReal(const KYxUnitComplex& unit)
{
    m_unit = unit;
}

// Changes nothing in the parameter, so it serves for trials as well. On failure value and named
// are left as they were, but equation may already hold the text.
JAxResult KYxReal::Evaluate(std::wstring_view text, const KYxUnitComplex& unit, double& value, std::wstring& equation,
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
    // A bare result is meant in the parameter's unit: 5 in a length of millimetres is 0.5 inside,
    // where lengths are in centimetres.
    if (result.isBare) {
        result.value = KYxUnitConversion::ToInternal(unit, result.value);
        // "5" in a length is "5 mm" from now on, whatever units the document has later.
        const bool isNumber = dynamic_cast<const KYxExprNumeric*>(tree.get()) != nullptr;
        // Only a single number gets the unit written behind it. A bare expression such as "2 * 3"
        // keeps its text, and a parameter without a dimension has no unit to add.
        if (isNumber && unit.BaseType() != KYxDimension{})
            equation = OnlyWithUnits(equation + L" " + unit.GetText(), *fragment);
    } else if (result.unit.BaseType() != unit.BaseType()) {
        return JAxResult(MSG_KY_WRONG_UNIT, {KYxUnitUtil::DescribeUnit(unit), KYxUnitUtil::DescribeUnit(result.unit)});
    }
    // Infinity and NaN stop here, before they can be stored and spread to followers.
    if (!std::isfinite(result.value))
        return JAxResult(MSG_KY_NOT_COMPUTABLE, {std::wstring(text)});
    value = result.In(unit);

    std::vector<std::wstring> names;
    tree->CollectNames(names);
    for (const std::wstring& name : names)
        named.push_back(fragment->FindVariable(name));
    return {};
}

// A trial run whose results are dropped. ChangeTogether takes from it the reason why an expression
// doesn't fit.
JAxResult KYxReal::CheckEquation() const
{
    double value = 0;
    std::wstring equation;
    std::vector<TQuRef<KYxNode>> named;
    return Evaluate(m_equation.Get(), m_unit, value, equation, named);
}

JAxResult KYxReal::SetEquation(std::wstring_view text)
{
    return SetEquation(text, m_unit);
}

// The name is checked before the value is touched and given only after Define has succeeded, so a
// name that can't be had doesn't leave a new value behind.
JAxResult KYxReal::SetEquation(std::wstring_view text, const KYxUnitComplex& unit)
{
    const auto [name, expression] = KYxUnitUtil::SplitEquation(text);
    const bool staysOfKind = unit.BaseType() == m_unit->BaseType();
    if (staysOfKind && unit != m_unit.Get()) { // numbers in tables and lists go on meaning the old one
        // Has to run while m_unit is still the old one. On the way from mm to cm a listed "5" must
        // become "5 mm", or it would be read as 5 cm afterwards.
        NameUnits();
        for (KYxNamingTexts* texts : GetFragment()->GetNamingTexts())
            texts->ChangeExpressions([this](const std::wstring& each, const KYxReal* parameter) {
                return parameter == this ? NameUnits(each) : each;
            });
    }
    JAxResult error = name.empty() ? JAxResult() : CheckName(name);
    // From mm to cm a follower that fails refuses the change. From mm to deg some followers can
    // hardly fit any more, so they keep their values instead.
    if (error.IsOk())
        error = Define(expression, unit, staysOfKind ? Failing::IsRefused : Failing::KeepValue);
    if (error.IsOk())
        SetFlag(Measured, false);
    return error.IsError() || name.empty() ? error : Rename(name);
}

// Everything that can be refused is tried before the text and the links are replaced. Value and
// unit have to be set earlier, since the followers are evaluated against them, and are put back if
// one of them refuses.
JAxResult KYxReal::Define(std::wstring_view text, const KYxUnitComplex& unit, Failing failing)
{
    double value = 0;
    std::wstring equation;
    std::vector<TQuRef<KYxNode>> named;
    if (const JAxResult error = Evaluate(text, unit, value, equation, named); error.IsError())
        return error;
    const std::vector<TQuRef<KYxNode>> followers = KYxFragment::GetAllDependents(*this, IsOfExpressions);
    // If a is "b + 1" and b is given "a * 2", then a is among the followers of b and also named by
    // its new text: refused. Naming itself is caught by the first comparison, as a parameter
    // needn't be its own follower.
    for (const TQuRef<KYxNode>& each : named)
        if (each.get() == this || std::ranges::count(followers, each))
            return JAxResult(MSG_KY_DEPENDS_ON_ITSELF, {GetName()});

    const double valueBefore = m_value;
    const KYxUnitComplex unitBefore = m_unit;
    // When another text comes to the same value in the same unit, the followers needn't be
    // evaluated; only the text and the links change.
    if (value != valueBefore || unit != unitBefore) {
        // Must come before the assignment, because it records the value that the parameter has
        // now.
        GetFragment()->NoteBefore(*this);
        m_value = value;
        m_unit = unit;
        if (const JAxResult error = TellFollowers(followers, failing); error.IsError()) {
            // TellFollowers has already put back the values of the followers, so only the
            // parameter's own are left to restore.
            m_value = valueBefore;
            m_unit = unitBefore;
            return error;
        }
    }
    m_equation = equation;
    m_keepsValue = false;
    SetNamed(named);
    return {};
}

// Keeps the links in step with the text. The equation object is made when the first name appears,
// reused while there are names, and deleted when the last one goes.
void KYxReal::SetNamed(const std::vector<TQuRef<KYxNode>>& named)
{
    TQuRef<KYxEquation> equation = GetEquationObject();
    if (!equation && !named.empty()) {
        equation = GetFragment()->New<KYxEquation>();
        TQu::AddAttribute(*this, *equation); // goes with the parameter
        SetDependencies({equation});
    }
    if (!equation)
        return;
    equation->SetDependencies(named);
    if (named.empty()) {
        // The parameter lets go of the equation object before that is deleted.
        SetDependencies({});
        TQuRefDeleteTarget(equation);
    }
}

// They come in an order in which each finds what it names up to date. When one can't follow, all are as before.
JAxResult KYxReal::TellFollowers(const std::vector<TQuRef<KYxNode>>& followers, Failing failing)
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    // Within ChangeTogether nothing is refused here, since a later change of the same group may
    // make the expression fit again.
    const bool isRefused = failing == Failing::IsRefused && !fragment->m_before;
    std::vector<std::pair<KYxReal*, double>> changed;
    for (const TQuRef<KYxNode>& each : followers) {
        // The list also holds the equation objects in between, and perhaps scalars of other types;
        // they have nothing to evaluate.
        const TQuRef<KYxReal> follower = TQuRefCast<KYxReal>(each);
        if (!follower)
            continue;
        double next = 0;
        std::wstring equation;
        std::vector<TQuRef<KYxNode>> named;
        const JAxResult error = follower->Evaluate(follower->m_equation.Get(), follower->m_unit, next, equation, named);
        // A follower that already kept its value before this change doesn't stand in its way.
        if (error.IsError() && isRefused && !follower->m_keepsValue) {
            // Only values that were really changed are in the list, each with the one it had
            // before.
            for (const auto& [real, before] : changed)
                real->m_value = before;
            return error;
        }
        fragment->NoteBefore(*follower);
        // Set anew on each pass, so a follower whose expression fits again goes back to following
        // it.
        follower->m_keepsValue = error.IsError();
        if (error.IsError() || next == follower->m_value)
            continue;
        changed.emplace_back(follower.get(), follower->m_value);
        follower->m_value = next;
    }
    // Dependents are told only when all values are in place, so none of them sees a mixture of old
    // and new. Parameters ignore this call, having been evaluated above.
    fragment->NoteEdited(*this);
    TellDependents();
    for (const auto& [real, before] : changed)
        real->TellDependents();
    return {};
}

void KYxFragment::NoteBefore(const KYxReal& real)
{
    // The first entry for a parameter wins: if it goes from 10 to 12 and then to 15 in one group,
    // 10 stays noted.
    if (m_before && !real.GetEquation().empty()) // otherwise it is new
        m_before->try_emplace(TQuRef<KYxNode>(const_cast<KYxReal*>(&real)), Before{real.m_value, real.m_keepsValue});
}

JAxResult KYxFragment::ChangeTogether(const std::function<JAxResult()>& change)
{
    // A nested call joins the outer group, which settles everything at its end.
    if (m_before)
        return change();
    std::map<TQuRef<KYxNode>, Before> before;
    m_before = &before;
    const JAxResult result = change();
    // The map is local, so the pointer must not outlive it. With it cleared, the calls of
    // TellFollowers below note nothing more.
    m_before = nullptr;
    std::map<std::wstring, std::wstring> kept; // the names for each reason
    std::vector<TQuRef<KYxNode>> touched;
    for (const auto& [node, known] : before)
        touched.push_back(node);
    // In compute order, a value that is put back reaches its followers before their own turn
    // comes, and their flags are then up to date.
    for (const TQuRef<KYxNode>& node : SortNodesComputeOrder(touched)) {
        const auto real = TQuRefCast<KYxReal>(node);
        if (!real->m_keepsValue)
            continue;
        const Before& known = before.at(node);
        // Parameters that kept their value before the group began aren't reported again.
        if (!known.keptValue) {
            std::wstring& names = kept[real->CheckEquation().GetString()];
            names += (names.empty() ? L"" : L", ") + real->GetName();
        }
        if (real->m_value == known.value)
            continue;
        real->m_value = known.value; // and not one that it had in between
        real->TellFollowers(GetAllDependents(*real, IsOfExpressions), KYxReal::Failing::KeepValue);
    }
    std::wstring text;
    // Parameters with the same reason share a line, as "a, b: reason".
    for (const auto& [reason, names] : kept)
        text += (text.empty() ? L"" : L"\n") + names + L": " + reason;
    // An error of the change itself comes first. Otherwise the message only names those that
    // couldn't follow; the change stays made.
    return result.IsError() || text.empty() ? result : JAxResult(MSG_KY_CANNOT_FOLLOW, {text});
}

JAxResult KYxReal::SetUnit(const KYxUnitComplex& unit)
{
    if (unit == m_unit.Get())
        return {};
    // With its units named, the text means the same size in the new unit: "5 mm" stays 0.5 inside
    // when the parameter goes over to cm.
    if (unit.BaseType() == m_unit->BaseType())
        return SetEquation(GetEquationWithUnits(), unit);
    const TQuRef<KYxFragment> fragment = GetFragment();
    KYxUnitContext context(fragment->GetUnitManager());
    if (!context.DisplaySettings())
        return JAxResult(MSG_KY_NO_UNITS);
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));

    std::wstring text = m_equation;
    // A text that can't be parsed gives no tree and passes unchanged to Define, which returns the
    // error.
    const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(text, context);
    // "1 mm" is cut to "1", which Define then reads in the new unit and writes as "1 deg".
    if (const auto* number = dynamic_cast<const KYxExprNumeric*>(tree.get()))
        text = WithoutUnit(text, *number, context);
    return Define(text, unit, Failing::KeepValue);
}

// --- Units -----------------------------------------------------------------------------------------------------------

std::wstring KYxReal::NameUnits(const std::wstring& text) const
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    KYxUnitContext context(fragment->GetUnitManager());
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
    return KYxUnitEquationParser::NameUnits(text, context, m_unit);
}

KYxRealToleranceInfo KYxReal::NameUnits(KYxRealToleranceInfo tolerance) const
{
    tolerance.upper = NameUnits(tolerance.upper);
    tolerance.lower = NameUnits(tolerance.lower);
    return tolerance;
}

// Covers the texts that the parameter itself holds: expression, value list and tolerance. Their
// numbers are taken to be in m_unit, so call it before that changes.
void KYxReal::NameUnits()
{
    if (std::wstring equation = NameUnits(m_equation); equation != m_equation.Get())
        m_equation = std::move(equation);
    std::vector<std::wstring> values = GetValueList();
    for (std::wstring& value : values)
        value = NameUnits(value);
    if (values != GetValueList())
        SetValueList(values);
    if (const KYxRealToleranceInfo tolerance = NameUnits(m_tolerance.Get()); tolerance != m_tolerance.Get())
        m_tolerance = tolerance;
}

// A unit that the user has chosen for a parameter of his own stays.
void KYxReal::FollowUnits(const KYxUnitSystem& before, const KYxUnitSystem& now)
{
    // Only the unit changes, as m_value doesn't depend on it. When lengths go from mm to inches, a
    // parameter in mm follows, and one in metres stays.
    const KYxDimension dimension = m_unit->BaseType();
    if (const KYxUnitComplex unit = now.UnitOf(dimension); m_unit.Get() == before.UnitOf(dimension) && unit != m_unit)
        m_unit = unit;
}

// --- Tolerance -------------------------------------------------------------------------------------------------------

std::optional<KYxStandardToleranceTables::Deviations> KYxReal::GetDeviations() const
{
    const KYxRealToleranceInfo& tolerance = m_tolerance;
    // The standard fits are for lengths only. Where both classes are given, that of the hole
    // counts.
    if (tolerance.IsFit()) {
        if (m_unit->BaseType() != KYxUnitSimple(KYxUnitSimple::Metre).Dimension())
            return {};
        return tolerance.holeClass.empty()
                   ? KYxStandardToleranceTables::GetShaftTolerance(tolerance.shaftClass, m_value)
                   : KYxStandardToleranceTables::GetHoleTolerance(tolerance.holeClass, m_value);
    }
    const TQuRef<KYxFragment> fragment = GetFragment();
    const auto read = [&](const std::wstring& text) {
        double value = 0;
        // Without a fragment there are no units to read the text with, and the deviation is 0.
        if (fragment)
            KYxUnitUtil::EqnIsDouble(text, value, fragment->GetUnitManager(), fragment, &m_unit.Get());
        return value;
    };
    return KYxStandardToleranceTables::Deviations{read(tolerance.upper), read(tolerance.lower)};
}

double KYxReal::GetValue() const
{
    using Info = KYxRealToleranceInfo;
    const Info& tolerance = m_tolerance;
    if (tolerance.setting == Info::Nominal || tolerance.type == Info::Default || tolerance.type == Info::Basic)
        return m_value;
    // A fit that has no deviations for this size counts as zero, which leaves the nominal value.
    const auto [upper, lower] = GetDeviations().value_or(KYxStandardToleranceTables::Deviations());
    switch (tolerance.setting) {
    case Info::Upper:
        return m_value + upper;
    case Info::Lower:
        return m_value + lower;
    default:
        // The middle of the range: with 2 as the nominal value, 0.02 above and -0.01 below, it is
        // 2.005.
        return m_value + (upper + lower) / 2;
    }
}

JAxResult KYxReal::SetTolerance(const KYxRealToleranceInfo& tolerance)
{
    const KYxRealToleranceInfo old = m_tolerance;
    const double before = GetValue();
    // Stored before the followers are told, because GetValue goes by it and they must see the new
    // value; put back below when one refuses.
    m_tolerance = GetFragment() ? NameUnits(tolerance) : tolerance;
    if (GetValue() == before || !GetFragment())
        return {};
    const JAxResult error = TellFollowers(KYxFragment::GetAllDependents(*this, IsOfExpressions));
    if (error.IsError())
        m_tolerance = old;
    return error;
}

JAxResult KYxReal::SetValue(double value)
{
    KYxUnitContext context(GetFragment()->GetUnitManager());
    if (!context.DisplaySettings())
        return JAxResult(MSG_KY_NO_UNITS);
    // The text made here is evaluated again by SetEquation, so digits left out of it would be lost
    // from the value.
    context.DisplaySettings()->fullValue = true;
    constexpr double kNothing = 1e-9; // of a length or an angle: places that were computed never are quite the same
    const KYxDimension dimension = m_unit->BaseType();
    const bool isMeasure = dimension == KYxUnitSimple(KYxUnitSimple::Metre).Dimension() ||
                           dimension == KYxUnitSimple(KYxUnitSimple::Radian).Dimension();
    // A length of 1e-12 becomes 0, while a volume that small keeps its value.
    const double meant = isMeasure && std::abs(value) < kNothing ? 0 : value;
    return SetEquation(
        OnlyWithUnits(m_unit->ReconstructString(context, meant, KYxUnitSimple::ValueWithUnit), *GetFragment()));
}
