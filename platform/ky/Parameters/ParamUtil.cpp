/*
 * Sorts a fragment's parameters into lists, and deletes those that nothing needs any more. Select
 * does the filtering; HasNamedParameter and GetRegisteredParameters start from such a list and
 * narrow it to real numbers. Whether a parameter is driven is told by an attribute on it.
 */
#include "ky/Parameters/ParamUtil.h"

#include "WyKernel/Fragment.h"

TQU_META_IMPL(KYxDrivenParameterAttr, KYxAttribute)

KYxDrivenParameterAttr::KYxDrivenParameterAttr() = default;

namespace {

template <class Test> std::vector<TQuRef<KYxScalar>> Select(const TQuRef<KYxFragment>& fragment, const Test& test)
{
    std::vector<TQuRef<KYxScalar>> found;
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

std::vector<TQuRef<KYxScalar>> KYxParamUtil::GetNamedParameters(const TQuRef<KYxFragment>& fragment)
{
    return Select(fragment, IsNamed);
}

bool KYxParamUtil::HasNamedParameter(const TQuRef<KYxFragment>& fragment)
{
    // A named parameter that isn't a real number doesn't count here, though GetNamedParameters
    // lists it.
    return std::ranges::any_of(GetNamedParameters(fragment), [](const TQuRef<KYxScalar>& parameter) {
        return parameter->GetScalarType() == KYxScalar::RealScalar;
    });
}

bool KYxParamUtil::RenamedParam(const KYxScalar& parameter)
{
    return parameter.IsRenamed();
}

bool KYxParamUtil::IsDriven(const KYxScalar& parameter)
{
    return bool(TQu::FindAttribute<KYxDrivenParameterAttr>(parameter));
}

void KYxParamUtil::GetRegisteredParameters(const TQuRef<KYxFragment>& fragment, std::vector<TQuRef<KYxReal>>& model,
                                           std::vector<TQuRef<KYxReal>>& user, std::vector<TQuRef<KYxReal>>& exported,
                                           std::vector<TQuRef<KYxReal>>& reference)
{
    // The four lists are added to and not cleared. Being driven is asked first, so a user
    // parameter that is driven goes to reference and not to user; if it is exported as well, it is
    // also in exported.
    for (const TQuRef<KYxScalar>& parameter : GetAllParameters(fragment)) {
        const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(parameter);
        if (!real)
            continue;
        (IsDriven(*real) ? reference : real->IsUserParameter() ? user : model).push_back(real);
        if (real->IsExportedParameter())
            exported.push_back(real);
    }
}

void KYxParamUtil::DeleteUnused(const std::vector<TQuRef<KYxNode>>& nodes)
{
    KYxNodeSet unused;
    // Only reals are let in, so the casts in the loop below can't come back empty. The set holds a
    // node once even if the caller names it twice.
    std::ranges::copy_if(nodes, std::inserter(unused, unused.end()),
                         [](const TQuRef<KYxNode>& each) { return bool(TQuRefCast<KYxReal>(each)); });
    // One that stays keeps those that its expression names.
    while (
        std::erase_if(unused, [&](const TQuRef<KYxNode>& each) { return TQuRefCast<KYxReal>(each)->IsNeeded(unused); }))
        ;
    // Say a feature needs A, and A's expression names B: A leaves the set, then B, at the latest
    // in the next pass. A pass that removes none ends the loop, and only then is anything deleted.
    for (const TQuRef<KYxNode>& each : unused)
        TQuRefDeleteTarget(each);
}
