/*
 * Carries parameters and their formulas over into copies in m_into. Take comes first, once for
 * each copy, and gives it a value or equation that needs no other copy; TakeText only puts texts
 * aside. Link must come after all of these, because only then does m_copies tell for each name in
 * a formula whether a copy stands for it. WriteOut decides what each name means there and writes
 * out the rest, and NameNow then puts in the present names.
 */
#include "ky/Parameters/ParameterCopies.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ky/CopyTranslator.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "tqu/TakeMembers.h"

#include <algorithm>

namespace {
// An expression that can't be parsed gives an empty list. A name that no variable has gives an
// empty entry, on which WriteOut gives up.
std::vector<TQuRef<KYxScalar>> FindNamed(const std::wstring& expression, const TQuRef<KYxFragment>& fragment)
{
    KYxUnitContext context(fragment->GetUnitManager());
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
    std::vector<std::wstring> names;
    if (const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(expression, context))
        tree->CollectNames(names);
    std::vector<TQuRef<KYxScalar>> named;
    for (const std::wstring& name : names)
        named.push_back(fragment->FindVariable(name));
    return named;
}

// What the user has said of a parameter, besides its name and value.
template <class Translate> JAxResult CopySettings(const KYxReal& from, KYxReal& to, const Translate& translate)
{
    TQu::TakeMembers(to, from,
                     {"name", "modelState", "byUser", "linked", "broken", "ofStyle", "unit", "equation", "value",
                      "keepsValue", "valueList", "tolerance"});
    // Listed values and tolerance limits can be expressions with names in them, so each goes
    // through translate; taken over as they are, they would name parameters of the original's
    // part.
    std::vector<std::wstring> values = from.GetValueList();
    std::ranges::transform(values, values.begin(), translate);
    to.SetValueList(values);
    if (const auto format = TQu::FindAttribute<KYxFormatExportParamAttribute>(from))
        KYxNewAttribute<KYxFormatExportParamAttribute>(to, *to.GetSegment())->SetFormat(format->GetFormat());
    KYxRealToleranceInfo tolerance = from.GetTolerance();
    tolerance.upper = translate(tolerance.upper);
    tolerance.lower = translate(tolerance.lower);
    return to.SetTolerance(tolerance);
}
} // namespace

// The keys are the names as they stand in the expression. With "d" leading to a copy now called
// "d_1", "d * 2" becomes "d_1 * 2".
std::wstring kyx::NameNow(const std::wstring& expression, const KYxNamedReals& named)
{
    KYxUnitEquationParser::NewNames names;
    for (const auto& [name, real] : named)
        names[name] = real ? real->GetName() : L"?"; // no other parameter may stand in for one that was deleted
    return KYxUnitEquationParser::ReplaceNames(expression, names);
}

namespace kyx {

TQuRef<KYxReal> ParameterCopies::Find(const TQuRef<KYxReal>& original) const
{
    const auto found = m_copies.find(original);
    return found != m_copies.end() ? found->second : m_sharesOriginals ? original : nullptr;
}

// Tries the copy first, then the original itself if it is in the target fragment, then a document
// parameter of the same name there. A user parameter that merely has the same name is not
// accepted.
TQuRef<KYxReal> ParameterCopies::FindMeant(const TQuRef<KYxReal>& original) const
{
    if (const TQuRef<KYxReal> copy = Find(original); copy || !original)
        return copy;
    if (original->GetFragment() == m_into)
        return original;
    const auto same =
        original->IsDocumentParameter() ? TQuRefCast<KYxReal>(m_into->FindVariable(original->GetName())) : nullptr;
    return same && same->IsDocumentParameter() ? same : nullptr;
}

// Giving an empty expression counts as giving none, so the copy then gets the original's own.
bool ParameterCopies::IsGiven(const TQuRef<KYxReal>& original) const
{
    const auto given = m_given.find(original);
    return given != m_given.end() && !given->second.empty();
}

JAxResult ParameterCopies::Take(const TQuRef<KYxReal>& original, const TQuRef<KYxReal>& copy)
{
    // When originals are shared, Find answers the original itself, so the copy simply follows it
    // and isn't entered in m_copies.
    if (const TQuRef<KYxReal> first = Find(original))
        return copy->SetEquation(first->GetName());
    m_copies[original] = copy;
    const bool isSameModel = original->GetFragment() == m_into;
    // In another fragment a name chosen by the user is kept as far as it is free. Formulas don't
    // suffer if it changes, since Link asks the copies for their names.
    if (original->IsRenamed() && !isSameModel)
        if (const JAxResult error = copy->Rename(m_into->GetFreeName(original->GetName())); error.IsError())
            return error;
    if (KYxParamUtil::IsDriven(*original))
        return {};
    if (IsGiven(original))
        return copy->SetEquation(m_given.at(original));
    // With "d1 = d0 * 2" the copy of d0 may not exist yet, so d1 starts with its present value and
    // gets the formula in Link.
    if (!original->GetDependencies().empty())
        return copy->SetValue(original->GetNominalValue()); // until all are there
    // Between fragments the units are written into the equation, so that a bare number isn't read
    // in other units.
    return copy->SetEquation(isSameModel ? original->GetEquation() : original->GetEquationWithUnits());
}

// Goes through the names as a work list: one that means something in the target goes into named,
// and any other is replaced by its equation, whose names join the list. If "a" means nothing there
// and is "b + 1 mm", "a * 2" becomes "(b + 1 mm) * 2", and then b is looked at.
std::wstring ParameterCopies::WriteOut(const KYxReal& original, const std::wstring& expression,
                                       KYxNamedReals& named) const
{
    constexpr size_t kLongest = 10'000;
    std::wstring text = original.GetFragment() == m_into ? expression : original.NameUnits(expression);
    std::vector<TQuRef<KYxScalar>> all = FindNamed(text, original.GetFragment());
    // The list grows inside the loop, so it is walked by index; iterators could become invalid.
    for (size_t i = 0; i < all.size(); ++i) {
        const auto real = TQuRefCast<KYxReal>(all[i]);
        // The limit on the length also ends expansions that keep growing. The empty answer makes
        // Link leave the value alone.
        if (!real || text.size() > kLongest)
            return {};
        if (const TQuRef<KYxReal> meant = FindMeant(real)) {
            named[real->GetName()] = meant;
            continue;
        }
        const std::wstring equation = real->GetEquationWithUnits();
        // The brackets keep the order of operations: without them "a * 2" would turn into "b + 1
        // mm * 2".
        text = KYxUnitEquationParser::ReplaceName(text, real->GetName(), L"(" + equation + L")");
        std::ranges::copy(FindNamed(equation, real->GetFragment()), std::back_inserter(all));
    }
    return text;
}

JAxResult ParameterCopies::Link()
{
    for (const auto& [from, to] : m_copies) {
        const auto translate = [&](const std::wstring& text) {
            KYxNamedReals named;
            // WriteOut fills named before NameNow reads it, because NameNow gets it by reference
            // and starts after its arguments are evaluated.
            return NameNow(WriteOut(*from, text, named), named);
        };
        if (const JAxResult error = CopySettings(*from, *to, translate); error.IsError())
            return error;
        // A given expression was already set by Take and must not be overwritten with the
        // original's formula.
        if (!from->GetEquationObject() || IsGiven(from))
            continue;
        KYxNamedReals named;
        const std::wstring text = WriteOut(*from, from->GetEquation(), named);
        if (named.empty() || text.empty())
            continue; // it keeps its value
        if (const JAxResult error = to->SetEquation(NameNow(text, named)); error.IsError())
            return error;
    }
    for (const Text& text : m_texts)
        ShowCopies(text);
    return {};
}

void ParameterCopies::TakeText(const TQuRef<KYxString>& original, const TQuRef<KYxString>& copy,
                               CopyTranslator* translator)
{
    m_texts.push_back({original, copy, translator});
}

void ParameterCopies::ShowCopies(const Text& text) const
{
    // Works on a copy of the text, so the original stays as it is. A parameter for which nothing
    // is meant, or that is no real, goes on being shown as before.
    KYxFormattedText shown = text.original->GetFormattedText();
    for (KYxEmbeddedParameter& each : shown.parameters)
        if (const TQuRef<KYxReal> meant = FindMeant(TQuRefCast<KYxReal>(each.scalar)))
            each.scalar = meant;
    text.copy->SetFormattedText(text.translator ? text.translator->GetText(shown) : shown);
}

} // namespace kyx
