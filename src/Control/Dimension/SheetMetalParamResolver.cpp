#include "Control/Dimension/SheetMetalParamResolver.h"

#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/SheetMetal/Util.h"
#include "ky/Part/Body.h"

// The rules hide the component's parameters of the same name.
static KYxReal* FindRuleOrParameter(const std::wstring& name, void* context)
{
    const auto* fragments = static_cast<const SheetMetalParamResolver::Fragments*>(context);
    if (!fragments)
        return nullptr;
    for (const TQuRef<KYxFragment>& fragment : {fragments->state, fragments->parameter})
        if (const auto real = TQuRefCast<KYxReal>(fragment->FindVariable(name)))
            return real.get();
    return nullptr;
}

void SetupSheetMetalParamResolver(SheetMetalParamResolver& resolver, const TQuRef<KYxScalar>& parameter,
                                  QVxRealEditCtrl& edit)
{
    const TQuRef<KYxFragment> fragment = parameter ? parameter->GetFragment() : nullptr;
    const TQuRef<KYxBody> body = fragment ? ZUxUtil::GetParameterBody(parameter) : nullptr;
    const auto style = body ? ZUxUtil::GetBodySheetMetalStyleOverride(*body) : nullptr;
    if (!style)
        return;
    resolver.m_state = TQuNew<ZUxSheetMetalRuleStyleState>(TQu::TransientSegment(), fragment, style);
    resolver.m_state->CopyToFragment();
    resolver.m_context = {fragment, resolver.m_state->GetFragment()};
    resolver.m_lookup = {FindRuleOrParameter, &resolver.m_context};
    edit.SetLookupFnCtx(&resolver.m_lookup);
}
