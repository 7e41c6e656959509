#include "RandomArea.h"
#include "Text.h"

namespace {
// In its order: an entry, then what is done with what it has selected.
const RandomArea s_browse(2, [](Dice& dice, const KYxPart& part) -> Steps {
    std::vector<std::string> labels{"Origin", "XY Plane", "[Primary]", "End of Part"};
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        labels.emplace_back(feature->GetName().begin(), feature->GetName().end());
    Steps steps{"browse " + std::string(dice.OneIn(3) ? "ctrl " : "") + dice.From(labels)};
    if (dice.OneIn(4))
        steps.push_back("key Delete");
    return steps;
});

// The dialog that asks about what is made from it may come.
const RandomArea s_deletions(2, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::vector<TQuRef<KYxFeature>> all = part.GetAllFeatures();
    if (all.size() < 2)
        return {};
    Steps steps{"browse " + Quote(dice.From(all)->GetName())};
    if (dice.OneIn(2))
        steps.push_back("browse ctrl " + Quote(dice.From(all)->GetName()));
    steps.push_back("key Delete");
    if (dice.OneIn(3))
        steps.push_back("key Space");
    steps.push_back(dice.OneIn(4) ? "key Esc" : "key Enter");
    return steps;
});

const RandomArea s_states(1, [](Dice& dice, const KYxPart&) -> Steps {
    const std::string name = Line("State", dice.Below(1000000));
    return {"model state " + name, "browse double " + name};
});
} // namespace
