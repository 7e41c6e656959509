/*
 * Answers questions about sheet-metal parts, mostly from attributes: bend settings on the part, an
 * overriding style on a body, a private style on a parameter. TakeRulesOfBody builds on them: it
 * finds the body behind a parameter, takes that body's own style and rewrites the expression to
 * name document parameters marked with it. FindRuleParameter passes marked ones over, so the
 * document's rule and a body's stay apart.
 */
#include "QvSrv/SheetMetal/Util.h"

#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"

#include <algorithm>

static constexpr wchar_t kThickness[] = L"Thickness";

TQuRef<ZUxUserSettingsAttribute> ZUxUtil::GetMetalBendSettings(const KYxPart& part)
{
    return TQu::FindAttribute<ZUxUserSettingsAttribute>(part);
}

TQuRef<KYxReal> ZUxUtil::FindRuleParameter(const KYxPart& part, const std::wstring& name)
{
    const auto parameter = TQuRefCast<KYxReal>(part.GetFragment()->FindVariable(name));
    const bool isOfRule = parameter && parameter->IsDocumentParameter() && !GetPrivateParameterStyle(*parameter);
    return isOfRule && GetMetalBendSettings(part) ? parameter : nullptr;
}

bool ZUxUtil::IsThicknessReferenceParameter(const TQuRef<KYxReal>& parameter)
{
    const auto part = parameter ? TQuRefCast<KYxPart>(KYxComponent::Of(*parameter)) : nullptr;
    // The text must match exactly: an equation such as Thickness * 1 doesn't count.
    return part && KYxParamUtil::IsDriven(*parameter) && parameter->GetEquation() == kThickness &&
           FindRuleParameter(*part, kThickness);
}

TQuRef<KYxBody> ZUxUtil::GetParameterBody(const TQuRef<KYxScalar>& parameter)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(*parameter));
    if (!part)
        return {};
    // Direct users alone: a feature that depends on the parameter by way of another one isn't
    // found. The first body with a match is the answer.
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

namespace {

// "Thickness_Steel"
std::wstring NeedDocumentParameter(KYxFragment& fragment, const TQuRef<ZUxSheetMetalRuleStyle>& style,
                                   const ZUxRuleValue& rule)
{
    const std::wstring name = rule.name + L"_" + style->GetStyleName();
    const TQuRef<KYxScalar> known = fragment.FindVariable(name);
    // A parameter of that name with another style's mark, or with none, isn't taken over; a new
    // one is made under a free name.
    if (known && ZUxUtil::GetPrivateParameterStyle(*known) == style)
        return name;
    TQuRef<KYxReal> made;
    const std::wstring free = fragment.GetFreeName(name);
    // On failure the plain name goes back, so the caller's replacement leaves that name as it was.
    if (fragment.NewDimension(free, rule.equation, fragment.GetUnitManager()->System().Length(), made).IsError())
        return rule.name;
    made->SetDocumentParameter(true);
    KYxNewAttribute<ZUxPrivateParameterStyleAttr>(*made, *fragment.GetSegment(), style);
    return free;
}

} // namespace

std::wstring ZUxUtil::TakeRulesOfBody(const TQuRef<KYxReal>& parameter, std::wstring_view expression)
{
    std::wstring text(expression);
    const TQuRef<KYxBody> body = GetParameterBody(parameter);
    const TQuRef<ZUxSheetMetalRuleStyle> style = body ? GetBodySheetMetalStyleOverride(*body) : nullptr;
    if (!style)
        return text;
    const std::vector<ZUxRuleValue> rules = style->GetValues();
    std::vector<ZUxRuleValue> needed;
    // Goes from the last to the first, so that those that may name a value are decided before it.
    // Say BendRadius is Thickness and the text is BendRadius * 2: BendRadius is taken for the
    // text, then Thickness because BendRadius names it. Inserting at the front restores the
    // style's order.
    for (auto rule = rules.rbegin(); rule != rules.rend(); ++rule) // each may name those before it
        if (ZUxRuleValue{{}, text}.Names(rule->name) ||
            std::ranges::any_of(needed, [&](const ZUxRuleValue& each) { return each.Names(rule->name); }))
            needed.insert(needed.begin(), *rule);
    // In that example Thickness becomes Thickness_Steel first, and the equation of BendRadius is
    // changed to it before its own parameter is made; otherwise that one would follow the
    // document's thickness. The text ends as BendRadius_Steel * 2.
    for (size_t i = 0; i < needed.size(); ++i) {
        const std::wstring name = NeedDocumentParameter(*parameter->GetFragment(), style, needed[i]);
        text = KYxUnitEquationParser::ReplaceName(text, needed[i].name, name);
        for (size_t later = i + 1; later < needed.size(); ++later)
            needed[later].equation = KYxUnitEquationParser::ReplaceName(needed[later].equation, needed[i].name, name);
    }
    return text;
}
