#include "QvSrv/SheetMetal/Util.h"

#include "QiKy/RuleStyle.h"
#include "ky/Body.h"
#include "ky/Part.h"

#include <algorithm>

TQuRef<ZUxUserSettingsAttribute> ZUxUtil::GetMetalBendSettings(const KYxPart& part)
{
    return TQu::FindAttribute<ZUxUserSettingsAttribute>(part);
}

TQuRef<KYxBody> ZUxUtil::GetParameterBody(const TQuRef<KYxScalar>& parameter)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(*parameter));
    if (!part)
        return {};
    const std::vector<TQuRef<KYxNode>> users = KYxFragment::GetImmediateDependents(*parameter);
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        for (const TQuRef<KYxFeature>& feature : body->GetModifiers())
            if (std::ranges::find(users, TQuRef<KYxNode>(feature)) != users.end())
                return body;
    return {};
}

TQuRef<ZUxSheetMetalRuleStyle> ZUxUtil::GetBodySheetMetalStyleOverride(const KYxBody& body)
{
    const auto attribute = TQu::FindAttribute<ZUxRuleStyleOverrideAttr>(body);
    return attribute ? attribute->GetStyle() : nullptr;
}

TQuRef<ZUxSheetMetalRuleStyle> ZUxUtil::GetPrivateParameterStyle(const KYxScalar& parameter)
{
    const auto attribute = TQu::FindAttribute<ZUxPrivateParameterStyleAttr>(parameter);
    return attribute ? attribute->GetStyle() : nullptr;
}
