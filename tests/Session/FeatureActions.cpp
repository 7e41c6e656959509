/*
 * Picks a feature of the part by name and patterns it, groups it with another or with itself, or
 * stops before it.
 */
#include "RandomArea.h"
#include "Text.h"

namespace {
const RandomArea s_features(1, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::vector<TQuRef<KYxFeature>> all = part.GetAllFeatures();
    // Dice::From on an empty list would take a remainder by zero.
    if (all.empty())
        return {"stop"};
    const std::string name = Quote(dice.From(all)->GetName());
    switch (dice.Below(4)) {
    case 0:
        return {Line("pattern", dice.Below(3) + 1, dice.Size(), dice.Coordinate(), 0, name)};
    case 1:
        return {Line("group", dice.From({"", "composite", "client"}), name, Quote(dice.From(all)->GetName()))};
    case 2:
        return {Line("stop", "before", name), "stop"};
    default:
        return {Line("stop", "before", name)};
    }
});
} // namespace
