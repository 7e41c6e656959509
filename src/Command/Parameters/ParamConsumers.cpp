/*
 * Walks the dependency graph from a parameter to the things a user can point at.
 * FindParameterConsumers goes through the direct dependents, and FindConsumer turns each into a
 * browser object, a visible parameter or nothing, by a route that depends on its kind. In a sheet
 * metal part, users of a document parameter whose body goes by another style are left out, and
 * AddUsersInStyles then adds those that use same-named copies in the rule styles. Both fill one
 * list through AddOnce. The successor and link helpers give an empty node for an empty one, so
 * routes can be chained without checks in between.
 */
#include "Command/Parameters/ParamConsumers.h"

#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/SheetMetal/Util.h"
#include "QvVoObjects/ObjectKind.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/DocUtil.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Parameters/ParameterConsumers.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "ky/Part/Pattern.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/WorkFeature/UCS.h"

namespace {

using Consumer = TQuRef<KYxNode>;

// Two entries are the same only if object and style both agree, so one object used in two styles
// can stand here twice. New entries go to the end, which keeps the order of arrival.
void AddOnce(std::vector<ParameterConsumer>& consumers, const ParameterConsumer& consumer)
{
    if (std::ranges::find(consumers, consumer) == consumers.end())
        consumers.push_back(consumer);
}

template <class Kind> TQuRef<Kind> GetImmediateKindOfSuccessor(const Consumer& node)
{
    // Looks one step only, and the first dependent of the kind wins. An empty node gives an empty
    // result, on which FollowKinds and ClimbStates rely.
    if (node)
        for (const Consumer& dependent : KYxFragment::GetImmediateDependents(*node))
            if (const auto successor = TQuRefCast<Kind>(dependent))
                return successor;
    return {};
}

// Along a chain of kinds; empty when one of them is missing.
template <class First, class... Further> Consumer FollowKinds(const Consumer& node)
{
    // Each step takes one kind off the list: FollowKinds<KYxPattern2, KYxPlanarSketch> looks for a
    // KYxPattern2 that depends on the node, then for a KYxPlanarSketch that depends on that. A
    // step keeps its first match and doesn't come back to try another when a later kind is
    // missing.
    const Consumer next = GetImmediateKindOfSuccessor<First>(node);
    if constexpr (sizeof...(Further) == 0)
        return next;
    else
        return FollowKinds<Further...>(next);
}

TQuRef<KYxFeature> FindFirstFeature(const KYxNode& node)
{
    // Indirect dependents count too, so the feature may be several steps away. The first one in
    // the order of GetAllDependents is taken.
    for (const Consumer& dependent : KYxFragment::GetAllDependents(node))
        if (const auto feature = TQuRefCast<KYxFeature>(dependent))
            return feature;
    return {};
}

template <class Link> Consumer TargetOf(const Consumer& node)
{
    // Empty for a node of another kind, so callers can use the result as a test of the kind as
    // well.
    const auto link = TQuRefCast<Link>(node);
    return link ? link->GetTarget() : nullptr;
}

bool IsBrowserVisible(const Consumer& node)
{
    // For a feature the history alone decides; its entry among the object kinds isn't asked.
    if (const auto feature = TQuRefCast<KYxFeature>(node))
        return feature->IsInHistory();
    return node &&
           (dynamic_cast<const KYxAssyConstraint*>(node.get()) || QVxObjectKinds::Get(*node, &QVxObjectKind::list));
}

Consumer IfVisible(const Consumer& node)
{
    return IsBrowserVisible(node) ? node : nullptr;
}

// States lie in sets, and these in others, until one of them is a feature's.
Consumer ClimbStates(Consumer node)
{
    // Each round goes up to the next set, if there is one, and then to a collector. Say the node
    // lies in set 1, that in a collector, and that in set 2, on which a feature depends: round one
    // finds no feature at set 1 and moves to the collector, round two finds it at set 2. The climb
    // ends empty when no collector follows.
    while (node) {
        if (const auto set = GetImmediateKindOfSuccessor<KYxStateSet>(node)) {
            node = set;
            if (const Consumer feature = GetImmediateKindOfSuccessor<KYxFeature>(node)) {
                // A direct feature that depends on the one found is named in its place.
                const Consumer direct = GetImmediateKindOfSuccessor<KYxDirectFeature>(feature);
                return direct ? direct : feature;
            }
        }
        node = GetImmediateKindOfSuccessor<KYxStateCollector>(node);
    }
    return {};
}

Consumer FindComponentPattern(const Consumer& constraint)
{
    return FollowKinds<KYxComponentPatternState, KYxComponentPattern>(
        TargetOf<KYxComponentPatternConstraint>(constraint));
}

// Of a number of copies.
Consumer FindCounted(const Consumer& number)
{
    if (!number)
        return {};
    // The first dependent that leads to a result decides. A sketch pattern without a sketch lets
    // the search go on, but a component pattern constraint with a target ends it, even if no
    // pattern is found behind it.
    for (const Consumer& dependent : KYxFragment::GetImmediateDependents(*number)) {
        if (TQuRefCast<KYxPattern>(dependent))
            return dependent;
        if (TQuRefCast<KYx2dSketchPattern>(dependent))
            if (const Consumer sketch = FollowKinds<KYxPattern2, KYxPlanarSketch>(dependent))
                return sketch;
        if (TargetOf<KYxComponentPatternConstraint>(dependent))
            return FindComponentPattern(dependent);
    }
    return {};
}

Consumer FindDerivedPart(const Consumer& constraint)
{
    // Read from the inside: the constraint's target, then the copier that depends on it, then what
    // that copier points to.
    return TargetOf<KYxDerivedPartCopier>(
        GetImmediateKindOfSuccessor<KYxDerivedPartCopier>(TargetOf<KYxDerivedTransformConstraint>(constraint)));
}

template <class... Kinds> bool IsAny(const Consumer& node)
{
    return (bool(TQuRefCast<Kinds>(node)) || ...);
}

// The parameter whose expression the equation is, where the user sees that.
TQuRef<KYxScalar> FindDefined(const Consumer& dependent)
{
    const auto equation = TQuRefCast<KYxEquation>(dependent);
    const TQuRef<KYxScalar> defined = equation ? equation->GetParameter() : nullptr;
    return defined && !defined->IsInternalParameter() && defined->IsVisible() ? defined : nullptr;
}

// Declared ahead because FindConsumer and FindDefinedOrOwner call each other.
Consumer FindConsumer(const Consumer& dependent);

// That parameter or, where the user doesn't see it, what has it as its value: an analysis, say.
Consumer FindDefinedOrOwner(const Consumer& dependent)
{
    if (const TQuRef<KYxScalar> defined = FindDefined(dependent))
        return defined;
    // The dependent must be an equation, as FindConsumer has made sure, since the cast isn't
    // checked here. Chains of hidden parameters are followed by recursion: if one hidden parameter
    // feeds a second, and that a visible feature, the feature is the answer.
    if (const TQuRef<KYxScalar> hidden = TQuRefCast<KYxEquation>(dependent)->GetParameter())
        for (const Consumer& each : KYxFragment::GetImmediateDependents(*hidden))
            if (const Consumer owner = FindConsumer(each))
                return owner;
    return {};
}

// Of a node that depends on the parameter directly. Empty: the user knows nothing of it.
Consumer FindConsumer(const Consumer& dependent)
{
    // A visible node stands for itself, so this comes before the kinds below. One that is a
    // collector's child is replaced by the collector, and yields nothing if that isn't visible.
    if (IsBrowserVisible(dependent)) {
        const auto child = TQu::FindAttribute<KYxBrowserCollectorChildAttribute>(*dependent);
        return child ? IfVisible(child->GetCollector()) : dependent;
    }
    if (IsAny<KYxEquation>(dependent))
        return FindDefinedOrOwner(dependent);
    if (const auto constraint = TQuRefCast<KYxConstraint2>(dependent))
        return IfVisible(constraint->GetPlanarSketch());
    if (const auto constraint = TQuRefCast<KYxConstraint3>(dependent))
        return IfVisible(constraint->GetSketch3d());
    // A number of copies reaches its pattern as an integer: a KYxInt depends on the converter, and
    // FindCounted looks at what uses that KYxInt.
    if (IsAny<KYxRealToInt>(dependent))
        return FindCounted(GetImmediateKindOfSuccessor<KYxInt>(dependent));
    if (IsAny<KYxPatternIrregularSpacing>(dependent))
        return GetImmediateKindOfSuccessor<KYxPattern>(dependent);
    if (IsAny<KYxClientFeatureCopier, KYxUCSPlacement>(dependent))
        return TargetOf<KYxConsumerLink>(dependent);
    if (IsAny<KYxPlaneConstraint>(dependent))
        return IfVisible(TargetOf<KYxPlaneConstraint>(dependent));
    if (IsAny<KYxAreaLoftPointInputsCollector, KYxTranslator, KYxRayTranslator, KYxRotator>(dependent))
        return FindFirstFeature(*dependent);
    if (IsAny<KYxStateCollector>(dependent))
        return ClimbStates(dependent);
    if (IsAny<KYxDerivedTransformConstraint>(dependent))
        return FindDerivedPart(dependent);
    if (IsAny<KYxHolePlacement>(dependent))
        return GetImmediateKindOfSuccessor<KYxFeature>(TargetOf<KYxHolePlacement>(dependent));
    if (IsAny<KYxLoftSet>(dependent))
        return FollowKinds<KYxLoftWire, KYxStateCollector, KYxStateSet, KYxFeature>(dependent);
    if (IsAny<KYxJointOriginComposer>(dependent))
        return FollowKinds<KYxJointOrigin, KYxAssyConstraint>(dependent);
    if (IsAny<KYxDirectComposer>(dependent))
        return FollowKinds<KYxTransform, KYxFeature, KYxDirectFeature>(dependent);
    // Whatever is left is tried as a component pattern constraint; for other kinds TargetOf is
    // empty, and so is the result.
    return FindComponentPattern(dependent);
}

// --- Sheet metal -----------------------------------------------------------------------------------------------------

// Empty for other parts, and while the flat pattern is shown: that goes by one style alone.
TQuRef<ZUxUserSettingsAttribute> FindSheetMetalSettings(const KYxScalar& parameter)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(parameter));
    const auto settings = part ? ZUxUtil::GetMetalBendSettings(*part) : nullptr;
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    const bool isFlat = settings && flatPatterns && flatPatterns->IsShowingFlatPattern(KAxDocUtil::DocumentOf(part));
    // Without the flat pattern service the part counts as not flat, and its settings are returned.
    return isFlat ? nullptr : settings;
}

// A parameter of a style is used only by bodies that are made by that style.
bool HasSameStyle(const KYxScalar& parameter, const TQuRef<KYxScalar>& user)
{
    // A user without a body has no style, so it matches only a parameter that has no private style
    // either.
    const TQuRef<KYxBody> body = ZUxUtil::GetParameterBody(user);
    return (body ? ZUxUtil::GetBodySheetMetalStyleOverride(*body) : nullptr) ==
           ZUxUtil::GetPrivateParameterStyle(parameter);
}

// The styles have copies of the parameters by which they go, under the same names.
void AddUsersInStyles(const KYxScalar& parameter, const ZUxUserSettingsAttribute& settings,
                      std::vector<ParameterConsumer>& consumers)
{
    std::vector<TQuRef<ZUxSheetMetalRuleStyle>> styles;
    for (const TQuRef<ZUxSheetMetalRuleStyleState>& state : settings.GetRuleStyleStates()) {
        const auto style = state ? state->GetSheetMetalRuleStyle() : nullptr;
        const auto fragment = style ? state->GetFragment() : nullptr;
        const auto copy = fragment ? TQuRefCast<KYxReal>(fragment->FindVariable(parameter.GetName())) : nullptr;
        // A style that several states share is handled once, at the first state that has a copy of
        // the parameter.
        if (!copy || std::ranges::count(styles, style))
            continue;
        styles.push_back(style);
        // Only visible document parameters defined by an equation are added here. For a document
        // parameter the style stays empty, so AddOnce can merge a user with the same one found by
        // FindParameterConsumers or in another style.
        for (const Consumer& dependent : KYxFragment::GetImmediateDependents(*copy))
            if (const TQuRef<KYxScalar> user = FindDefined(dependent); user && user->IsDocumentParameter())
                AddOnce(consumers, {user, parameter.IsDocumentParameter() ? std::wstring() : style->GetStyleName()});
    }
}

} // namespace

std::vector<ParameterConsumer> FindParameterConsumers(const KYxScalar& parameter)
{
    const TQuRef<ZUxUserSettingsAttribute> settings = FindSheetMetalSettings(parameter);
    std::vector<ParameterConsumer> consumers;
    for (const Consumer& dependent : KYxFragment::GetImmediateDependents(parameter)) {
        const Consumer consumer = FindConsumer(dependent);
        const auto user = TQuRefCast<KYxScalar>(consumer);
        // The style is compared only when a document parameter is used by another parameter;
        // features, sketches and the like pass without it.
        if (!consumer || (settings && user && parameter.IsDocumentParameter() && !HasSameStyle(parameter, user)))
            continue;
        // Comes after the test above, so a pattern or derived part that led to nothing doesn't
        // stop the loop below. Users in styles are added even if the loop has stopped early.
        AddOnce(consumers, {consumer});
        // Such a pattern or part stands for all that follows.
        if (IsAny<KYxPatternIrregularSpacing, KYxDerivedTransformConstraint>(dependent))
            break;
    }
    if (settings)
        AddUsersInStyles(parameter, *settings, consumers);
    return consumers;
}
