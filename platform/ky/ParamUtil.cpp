/*
 * Lists the parameters of a fragment, and works out the value with which a number that has a
 * tolerance enters the model. The lists all come from Select and differ just in the test they pass
 * to it. SetTolerance asks GetModelValue before and after the change, and marks what depends on
 * the parameter as changed when the two differ.
 */
#include "ky/ParamUtil.h"

#include "WyKernel/UnitUtil.h"
#include "ky/Constraint3.h"
#include "ky/Part.h"
#include "ky/PlanarSketch.h"
#include "ky/Sketch3d.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDrivenParameterAttr, KYxAttribute)

KYxDrivenParameterAttr::KYxDrivenParameterAttr() = default;

namespace {

template <class Test> std::vector<TQuRef<KYxScalar>> Select(const TQuRef<KYxFragment>& fragment, const Test& test)
{
    std::vector<TQuRef<KYxScalar>> found;
    // Without a fragment the list is empty. Empty entries and internal parameters drop out before
    // the test runs, so a test can rely on having a parameter.
    if (fragment)
        for (const auto& [id, parameter] : fragment->GetVariables())
            if (parameter && !parameter->IsInternalParameter() && test(*parameter))
                found.push_back(parameter);
    return found;
}

bool IsNamed(const KYxScalar& parameter)
{
    return parameter.IsUserParameter() || parameter.IsRenamed();
}

} // namespace

std::vector<TQuRef<KYxScalar>> KYxParamUtil::GetAllParameters(const TQuRef<KYxFragment>& fragment)
{
    return Select(fragment, [](const KYxScalar&) { return true; });
}

std::vector<TQuRef<KYxScalar>> KYxParamUtil::GetModelParameters(const TQuRef<KYxFragment>& fragment)
{
    return Select(fragment, [](const KYxScalar& parameter) { return !parameter.IsUserParameter(); });
}

std::vector<TQuRef<KYxScalar>> KYxParamUtil::GetUserParameters(const TQuRef<KYxFragment>& fragment)
{
    return Select(fragment, [](const KYxScalar& parameter) { return parameter.IsUserParameter(); });
}

std::vector<TQuRef<KYxScalar>> KYxParamUtil::GetNamedParameters(const TQuRef<KYxFragment>& fragment)
{
    return Select(fragment, IsNamed);
}

bool KYxParamUtil::HasNamedParameter(const TQuRef<KYxFragment>& fragment)
{
    return fragment && std::ranges::any_of(fragment->GetVariables(),
                                           [](const auto& entry) { return entry.second && IsNamed(*entry.second); });
}

bool KYxParamUtil::RenamedParam(const KYxScalar& parameter)
{
    return parameter.IsRenamed();
}

bool KYxParamUtil::IsDriven(const KYxScalar& parameter)
{
    return bool(TQu::FindAttribute<KYxDrivenParameterAttr>(parameter));
}

double KYxParamUtil::GetModelValue(const KYxReal& parameter)
{
    using Info = KYxRealToleranceInfo;
    const Info& tolerance = parameter.GetTolerance();
    const TQuRef<KYxFragment> fragment = parameter.GetFragment();
    if (tolerance.type == Info::Default || tolerance.type == Info::Basic || !fragment)
        return parameter.GetValue();
    // The deviations are texts, so they are evaluated with the fragment's units and the
    // parameter's own unit before they are added.
    const auto read = [&](const std::wstring& text) {
        double value = 0;
        KYxUnitUtil::EqnIsDouble(text, value, fragment->GetUnitManager(), fragment, &parameter.GetUnit());
        return value;
    };
    switch (tolerance.setting) {
    case Info::Upper:
        return parameter.GetValue() + read(tolerance.upper);
    case Info::Lower:
        return parameter.GetValue() + read(tolerance.lower);
    case Info::Median:
        // With a value of 10, an upper deviation of 0.2 and a lower one of -0.1 this gives 10.05.
        // Upper gives 10.2 and Lower 9.9, as the lower deviation carries its own sign.
        return parameter.GetValue() + (read(tolerance.upper) + read(tolerance.lower)) / 2;
    default:
        return parameter.GetValue();
    }
}

void KYxParamUtil::SetTolerance(KYxReal& parameter, const KYxRealToleranceInfo& tolerance)
{
    // Has to be read before the new tolerance is set, or there is no old value to compare with.
    const double before = GetModelValue(parameter);
    parameter.SetTolerance(tolerance);
    // At Median, going from 0.1 and -0.1 to 0.2 and -0.2 leaves the model value as it was, so
    // nothing is marked.
    if (GetModelValue(parameter) == before)
        return;
    // A feature is marked in its component, a constraint through its sketch; other kinds of
    // dependents are passed over.
    for (const TQuRef<KYxNode>& dependent : parameter.GetDependents())
        if (const auto feature = TQuRefCast<KYxFeature>(dependent))
            KYxComponent::Of(*feature)->MarkChanged(*feature);
        else if (const auto inPlane = TQuRefCast<KYxConstraint2>(dependent))
            inPlane->GetPlanarSketch()->MarkChanged();
        else if (const auto inSpace = TQuRefCast<KYxConstraint3>(dependent))
            inSpace->GetSketch3d()->MarkChanged();
}
