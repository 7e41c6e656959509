/*
 * Sets up sheet-metal documents and keeps them in line with their active rule. A document is one
 * when its part has the settings attribute, which also remembers the rule, material and unfold
 * rule last taken over. FollowActiveRule compares these with the active rule and takes over what
 * is new. It runs after steps that touch rules or style collections, and directly when
 * ActivateRule chooses another sheet-metal rule.
 */
#include "QvSrv/SheetMetal/Part.h"

#include "JAx/String.h"
#include "QvSrv/SheetMetal/Util.h"
#include "QvSrv/Style/Resources.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocumentPart.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Part.h"
#include "tqu/FileTypes.h"
#include "tqu/Unrecorded.h"

namespace {

// Null both for a document whose component isn't a part and for a part without the settings.
TQuRef<ZUxUserSettingsAttribute> FindSettings(const ZOxSceneDoc& document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    return part ? ZUxUtil::GetMetalBendSettings(*part) : nullptr;
}

template <class Style> TQuRef<ZOxStylesCollection> CollectionOf(ZOxSceneDoc& document)
{
    return KUxStylesManager::Of(document.GetTQuDb())
        .GetStylesCollection(Style::GetInternalStylesCollectionNameStatic());
}

template <class Style> void MakeDefaultStyle(ZOxSceneDoc& document, const typename Style::Data& data)
{
    const TQuRef<ZOxStylesCollection> collection = CollectionOf<Style>(document);
    const TQuRef<ZOxStyle> style = collection->AddStyle(ZUxSheetMetalPart::kDefaultStyle);
    TQuRefCast<Style>(style)->SetData(data);
    // The new style is made the default, so that it is the one in use from the start.
    collection->SetDefaultStyle(style);
}

// The values come in an order in which each finds what it names.
JAxResult FollowValues(const KYxPart& part, const ZUxSheetMetalRuleStyle& rule)
{
    KYxFragment& fragment = *part.GetFragment();
    for (const ZUxRuleValue& value : rule.GetValues()) {
        JAxResult result;
        if (const TQuRef<KYxReal> known = ZUxUtil::FindRuleParameter(part, value.name)) {
            // An equal equation isn't set again, so following an unchanged rule leaves the
            // existing parameters untouched.
            if (known->GetEquation() != value.equation)
                result = known->SetEquation(value.equation);
        } else {
            // A value without a parameter gets a new one, in the document's unit of length.
            TQuRef<KYxReal> made;
            result =
                fragment.NewDimension(value.name, value.equation, fragment.GetUnitManager()->System().Length(), made);
            if (result.IsOk()) {
                made->SetDocumentParameter(true);
                KYxNewAttribute<KYxDrivenParameterAttr>(*made, *fragment.GetSegment());
            }
        }
        // The first error ends the loop; the values before it have been set by then.
        if (result.IsError())
            return result;
    }
    return {};
}

} // namespace

bool ZUxSheetMetalPart::IsOne(const ZOxSceneDoc& document)
{
    return bool(FindSettings(document));
}

bool ZUxSheetMetalPart::IsFileOfOne(const std::wstring& file)
{
    // Looks for the type of the same attribute by which IsOne knows an open document.
    return TQu::FindTypeInFile(JAx::MakeNarrowString(file), ZUxUserSettingsAttribute::_GetMeta());
}

void ZUxSheetMetalPart::Make(ZOxSceneDoc& document)
{
    const TQuUnrecorded opening; // no undo takes it away
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    const auto material = ZOxMaterialStyle::GetActive(document.GetTQuDb());
    ZUxSheetMetalRuleData rule;
    // Without an active material the name stays empty, which FollowActiveRule takes as no wish for
    // one.
    rule.material.name = material ? material->GetStyleName() : std::wstring();
    rule.unfoldRule.name = kDefaultStyle;
    // The unfold rule is made before the sheet-metal rule that names it.
    MakeDefaultStyle<ZUxSheetMetalUnfoldStyle>(document, {});
    MakeDefaultStyle<ZUxSheetMetalRuleStyle>(document, rule);
    const auto settings = TQuNew<ZUxUserSettingsAttribute>(*part->GetSegment());
    TQu::AddAttribute(*part, *settings);
    // What the new part starts with is recorded as already taken over. Otherwise the next
    // FollowActiveRule would take the rule's material and unfold rule for new and set them again.
    settings->SetFollowedRule(settings->GetActiveStyle());
    settings->SetRuleMaterial(material);
    settings->SetRuleUnfoldStyle(CollectionOf<ZUxSheetMetalUnfoldStyle>(document)->GetDefaultStyle());
    FollowValues(*part, *settings->GetActiveStyle());
    document.SetDocSubType(ZOxDocSubType(ZOxDocSubType::kSheetMetal));
}

// The sub-type is derived from the settings here, as Make isn't called again for a document that
// has them.
static const ZOxDocumentPart s_subTypeOfOpened({}, [](ZOxSceneDoc& document) {
    if (ZUxSheetMetalPart::IsOne(document))
        document.SetDocSubType(ZOxDocSubType(ZOxDocSubType::kSheetMetal));
});

// --- What follows the rules ------------------------------------------------------------------------------------------

namespace {
// The parameters with the names of the rule's values get these, and the part gets the rule's material and unfold rule,
// unless the user has given it others since he chose the rule.
JAxResult FollowActiveRule(ZOxSceneDoc& document)
{
    const TQuRef<ZUxUserSettingsAttribute> settings = FindSettings(document);
    const TQuRef<ZUxSheetMetalRuleStyle> rule = settings ? settings->GetActiveStyle() : nullptr;
    if (!rule)
        return {};
    // The parameters come first: if one fails, the followed rule isn't recorded, and the next call
    // still sees the rule as newly chosen.
    if (const JAxResult result = FollowValues(*TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())), *rule);
        result.IsError())
        return result;
    // This has to be worked out before the rule is recorded, after which the two would be equal.
    // With no rule recorded yet, it doesn't count as a choice.
    const bool isChosen = settings->GetFollowedRule() && settings->GetFollowedRule() != rule;
    if (settings->GetFollowedRule() != rule)
        settings->SetFollowedRule(rule);
    const TQuRef<ZOxStyle> unfoldRule = QVxStyleUtil::NeedStyle(rule->GetSheetMetalUnfoldStyle(), document);
    // The comparison is with what the rule gave last, not with what is in use. If the rule gave A
    // and the user has since activated B, the rule still names A and B stays; once the rule is
    // edited to name C, C takes over.
    if (unfoldRule && (isChosen || unfoldRule != settings->GetRuleUnfoldStyle())) {
        settings->SetRuleUnfoldStyle(unfoldRule);
        CollectionOf<ZUxSheetMetalUnfoldStyle>(document)->SetDefaultStyle(unfoldRule);
    }
    const TQuRef<ZOxStyle> material = QVxStyleUtil::NeedStyle(rule->GetMaterialStyle(), document);
    // The message is posted and not returned, so a missing material doesn't stop the step. It
    // comes only when the rule is newly chosen, not after each later change.
    if (const std::wstring& wanted = rule->GetData().material.name; isChosen && !material && !wanted.empty())
        JAxResult(MSG_QV_RULE_WITHOUT_MATERIAL, {rule->GetStyleName(), wanted}).PostResult();
    // As with the unfold rule, the user's own material stays until the rule names another or a new
    // rule is chosen.
    if (material && (isChosen || material != settings->GetRuleMaterial())) {
        settings->SetRuleMaterial(material);
        CollectionOf<ZOxMaterialStyle>(document)->SetDefaultStyle(material);
    }
    return {};
}

// After a step that has changed rules or chosen another one. Rules whose values can't be computed are refused; numbers
// get the document's unit.
JAxResult FollowRules(ZOxSceneDoc& document, const TQuTxn& step)
{
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document.GetTQuDb());
    bool hasChanged = false;
    for (const TQuRef<TQuIDed>& object : step.GetObjects()) {
        const auto rule = TQuRefCast<ZUxSheetMetalRuleStyle>(object);
        hasChanged |= rule || TQuRefCast<ZOxStylesCollection>(object); // another one may be active now
        // The flag is set by now, so even a rule that is skipped here leads to FollowActiveRule.
        if (!rule || !unit || object->GetSegment()->GetDatabase() != &document.GetTQuDb())
            continue;
        // The values are tried out in a transient state, so a rule that can't be computed is
        // refused before its data is touched.
        const auto state = TQuOwned<ZUxSheetMetalRuleStyleState>(
            TQuNew<ZUxSheetMetalRuleStyleState>(TQu::TransientSegment(), unit->GetFragment(), rule));
        if (const JAxResult result = state->CopyToFragment(rule->GetValues()); result.IsError())
            return result;
        ZUxSheetMetalRuleData data = rule->GetData();
        state->TakeEquations(data);
        // Writing only real differences spares the rule a change when its equations come back as
        // they were.
        if (data != rule->GetData())
            rule->SetData(data);
    }
    // The part follows only after the loop, when the equations of the changed rules have been
    // brought into their final form.
    return hasChanged ? FollowActiveRule(document) : JAxResult();
}

// Creating this object is what registers FollowRules; nothing here calls it directly.
const ZOxStepFollower s_ruleFollower(ZOxStepFollower::ChangesValues, ZOxStepFollower::InPreviews, &FollowRules);
} // namespace

// --- Choosing rules by their names -----------------------------------------------------------------------------------

namespace {
TQuRef<ZOxStylesCollection> CollectionOf(const ZOxSceneDoc& document, ZUxSheetMetalPart::ERule kind)
{
    auto& part = const_cast<ZOxSceneDoc&>(document); // which makes the collection when it is missing
    return kind == ZUxSheetMetalPart::SheetMetalRule ? CollectionOf<ZUxSheetMetalRuleStyle>(part)
                                                     : CollectionOf<ZUxSheetMetalUnfoldStyle>(part);
}
} // namespace

std::vector<std::wstring> ZUxSheetMetalPart::GetRules(const ZOxSceneDoc& part, ERule kind)
{
    std::vector<std::wstring> names;
    for (const TQuRef<ZOxStyle>& style : CollectionOf(part, kind)->GetAllStyles())
        names.push_back(style->GetStyleName());
    return names;
}

std::wstring ZUxSheetMetalPart::GetActiveRule(const ZOxSceneDoc& part, ERule kind)
{
    const TQuRef<ZOxStyle> style = CollectionOf(part, kind)->GetDefaultStyle();
    // The name is empty when the collection has no default.
    return style ? style->GetStyleName() : std::wstring();
}

JAxResult ZUxSheetMetalPart::ActivateRule(ZOxSceneDoc& part, ERule kind, const std::wstring& name)
{
    const TQuRef<ZOxStylesCollection> collection = CollectionOf(part, kind);
    const TQuRef<ZOxStyle> style = collection->GetStyleByName(name);
    // An unknown name is no error: like the name of the active rule, it changes nothing.
    if (!style || style == collection->GetDefaultStyle())
        return {};
    // The default is changed first, because FollowActiveRule goes by the rule that is active then.
    collection->SetDefaultStyle(QVxStyleUtil::NeedStyle(style, part));
    // An unfold rule chosen here isn't recorded in the settings as given by the rule, and so
    // FollowActiveRule can tell it from the rule's own.
    return kind == SheetMetalRule ? FollowActiveRule(part) : JAxResult();
}
