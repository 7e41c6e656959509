/*
 * Switches steps of a component on and off and brings the rest up to date. The flags of all
 * features are written first; then body modifiers and histories are worked out anew from them, and
 * only then are the changed steps marked for the final update.
 */
#include "ky/Part/Suppression.h"

#include "ky/Part/BodyFeature.h"
#include "ky/Part/Part.h"

#include <algorithm>

namespace {
void MarkFollowers(KYxComponent& component, const KYxFeature& feature)
{
    // A dependent need not be a step itself, so the step it belongs to is marked, provided that is
    // in the history.
    for (const TQuRef<KYxNode>& each : feature.GetDependents())
        if (const TQuRef<KYxFeature> step = KYxFeature::GetStepOf(each); step && step->IsInHistory())
            component.MarkChanged(*step);
}
} // namespace

JAxResult kyx::Suppress(KYxComponent& component, const std::set<TQuRef<KYxFeature>>& features)
{
    if (const JAxResult error = component.Update(); error.IsError()) // what is changed still would be left out
        return error;
    const std::vector<TQuRef<KYxFeature>> withOthers = component.GetLostWithout(features);
    std::vector<TQuRef<KYxFeature>> changed;
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures()) {
        const bool isWithOthers = std::ranges::count(withOthers, each) > 0;
        // Both reasons count as one state: a step that went with others and is now named itself
        // changes its flags but isn't recomputed.
        if (IsSuppressed(*each) != (isWithOthers || features.contains(each)))
            changed.push_back(each);
        each->SetFlag(Suppressed, features.contains(each));
        each->SetFlag(SuppressedWithOthers, isWithOthers);
    }
    if (changed.empty())
        return {};
    // Followers are marked here by the old links and again below, since following the history can
    // change who depends on a step.
    for (const TQuRef<KYxFeature>& each : changed)
        MarkFollowers(component, *each);
    if (auto* part = dynamic_cast<KYxPart*>(&component))
        part->FindModifiers(); // the bodies go without them
    for (const TQuRef<KYxFeature>& each : component.GetAllFeatures())
        if (IsComputed(*each))
            each->FollowHistory();
    for (const TQuRef<KYxFeature>& each : changed) {
        component.MarkChanged(*each);
        MarkFollowers(component, *each);
        if (const auto solid = TQuRefCast<KYxBodyFeature>(each))
            solid->TellThoseInReachWithout();
    }
    return component.Update();
}
