/*
 * Decides which picks pass as features, pattern occurrences or browser folders. The constructor of
 * the feature filter registers the types worth asking about. Qualify then refuses what does not
 * suit patterns, if the subtypes ask for that, and hands feature selections on to Admits, which
 * weighs the model, the origin and the body. The folder filter shares the pattern check on the
 * target but not the one that asks a step's owner.
 */
#include "Scene/Part/FeatureFilter.h"

#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/CustomGraphicsSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "QvSrv/SheetMetal/UnfoldRefoldSelection.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "Scene/Part/BaseFeatureSelection.h"
#include "Scene/Part/Resources.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/Pattern.h"

namespace {
// The texts follow the order of the lowest bits: OfSurfaces (0x1) comes first, OfOtherBodies (0x2)
// second. The unfilled slots are 0 and end the list.
constexpr QVxNamedFilterItem::Texts kFeatureTexts{MSG_FEATURES,
                                                  {MSG_FEATURES_OF_SURFACES, MSG_FEATURES_OF_OTHER_BODIES}};
constexpr QVxNamedFilterItem::Texts kNoTexts{{}, {}};
constexpr QVxNamedFilterItem::Texts kCollectorTexts{MSG_BROWSER_FOLDERS, {MSG_BROWSER_FOLDERS}};

// What a filter for features lets through to be asked about: a pick on most of these may lead to the feature that they
// belong to.
const std::type_info* const kMayBeFeatures[] = {
    &typeid(QIxCompositeFeatureSelection), &typeid(QVxWorkaxisSelection),       &typeid(QVxWorkplaneSelection),
    &typeid(QVxWorkpointSelection),        &typeid(VOxCustomGraphicsSelection), &typeid(WUxCurveSelection),
    &typeid(WUxCurvePointSelection),       &typeid(WUxEllipseSelection),        &typeid(WUxPointSelection),
    &typeid(WUxMidPointSelection),         &typeid(WUxConstraintSelection),     &typeid(WUxDimensionSelection),
    &typeid(QVxSketchTextSelection),       &typeid(WUxLoopProjectionSelection), &typeid(J4xCurveSelection),
    &typeid(J4xCurvePointSelection),       &typeid(J4xPointSelection),          &typeid(QIxClientFeatureSelection),
    &typeid(QIxBaseFeatureSelection),
};

bool IsFlatPattern(const TQuRef<KYxFeature>& feature)
{
    const TQuDatabase* database = TQu::DatabaseOf(feature);
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    // Without a database or the utility the answer is false, so ExceptFlatPattern then keeps
    // nothing out.
    return database && flatPatterns && flatPatterns->GetFlatPattern(*database) == feature;
}

bool IsValidForPattern(const ZOxSelection& selection)
{
    const auto target = DynamicCast<KUxIDedObject>(selection.Target().Object());
    const auto node = target ? TQuRefCast<KYxNode>(target->ObjectRef()) : nullptr;
    // A target that is no KYxNode cannot be judged and passes.
    return !node || PatternUtil::IsFeatureValidForPattern(*node, true) == PatternUtil::Valid;
}

// Whoever has made the step may keep it out of patterns.
bool IsPatternAllowed(const QVxObjectSelection& selection)
{
    const auto step = TQuRefCast<KYxFeature>(selection.GetSelectionObject());
    const auto* clients = step ? TQu::InterfaceSet(step).Find<QOxClientFeature>(JAxGuidForQOxClientFeature) : nullptr;
    const TQuRef<KYxClientFeature> owner = clients ? clients->GetOwner(step) : nullptr;
    // An owner is found only through clients, so testing the owner first also guards the call
    // through that pointer. A step without an owner is allowed.
    return !owner || clients->CanBeInPattern(step, owner);
}
} // namespace

// --- Features --------------------------------------------------------------------------------------------------------

QIxFeatureFilter::QIxFeatureFilter(uint32_t subtypes)
    : QVxNamedFilterItem(kFeatureTexts, typeid(QIxFeatureSelection), subtypes)
{
    for (const std::type_info* type : kMayBeFeatures)
        AddPreQualifyTypeInfo(*type);
}

bool QIxFeatureFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    if (!IsActive() || !selection)
        return false;
    const bool isOther = selection->IsA<QIxCompositeFeatureSelection, QIxClientFeatureSelection>();
    const auto feature = DynamicCast<QIxFeatureSelection>(selection);
    // The cast is unchecked: it holds only because feature or isOther has been established before
    // it, so a type added to isOther must derive from QIxPartSelectionBase. Base features are not
    // put to this test.
    if (IsSelectable(ExceptInvalidForPattern) && (feature || isOther) &&
        (!IsValidForPattern(*selection) || !IsPatternAllowed(static_cast<const QIxPartSelectionBase&>(*selection))))
        return false;
    if (feature)
        return Admits(*feature);
    // The other kinds have no Feature() to look into, so the subtypes for bodies and origin do not
    // touch them; being in the model is enough. The many other registered types end here with
    // false.
    return (isOther || selection->IsA<QIxBaseFeatureSelection>()) &&
           static_cast<const QIxPartSelectionBase&>(*selection).IsInModel();
}

bool QIxFeatureFilter::Admits(const QIxFeatureSelection& selection) const
{
    const TQuRef<KYxFeature>& feature = selection.Feature();
    // This comes before the test for the model and the exceptions, so a direct child passes even
    // where ExceptImported or ExceptFlatPattern would refuse it. Only the pattern test in Qualify
    // can still stop it.
    if (feature && IsSelectable(DirectChildren) && TQu::FindAttribute<KYxDirectFeatureChildAttr>(*feature))
        return true;
    if (!selection.IsInModel() ||
        (IsSelectable(ExceptImported) && feature && TransUtil::IsAssociativeImported(*feature)) ||
        (IsSelectable(ExceptFlatPattern) && IsFlatPattern(feature)))
        return false;
    if (CanSelectAll())
        return true;
    // With only some kinds of body switched on, a feature without an outlined body belongs to
    // neither kind and is refused.
    const TQuRef<QIxBodyNode> body = selection.GetOutlinedBody();
    return body && IsSelectable(body->GetType() == KUx::SurfaceBody ? OfSurfaces : OfOtherBodies);
}

// --- Patterns and folders --------------------------------------------------------------------------------------------

QIxPatternOccuranceFilter::QIxPatternOccuranceFilter(uint32_t subtypes) : QVxFilterItemFor(kNoTexts, subtypes) {}

QIxBrowserCollectorFilter::QIxBrowserCollectorFilter(uint32_t subtypes) : QVxFilterItemFor(kCollectorTexts, subtypes) {}

bool QIxBrowserCollectorFilter::Admits(const QIxBrowserCollectorSelection& selection)
{
    // The type is tested first, so an unfold or refold entry is refused even if its target would
    // suit a pattern.
    return !IsSelectable(ValidForPattern) ||
           (!selection.IsA<ZUxUnfoldRefoldSelection>() && IsValidForPattern(selection));
}
