#include "RandomArea.h"

namespace {
// In its order: an entry, then what is done with what it has selected.
const RandomArea browse(2, [](Dice& dice, const KYxPart& part) -> Steps {
    std::vector<std::string> labels{"Origin", "XY Plane", "[Primary]", "End of Part"};
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        labels.emplace_back(feature->GetName().begin(), feature->GetName().end());
    Steps steps{"browse " + std::string(dice.OneIn(3) ? "ctrl " : "") + dice.From(labels)};
    if (dice.OneIn(4))
        steps.push_back("key Delete");
    return steps;
});

const RandomArea states(1, [](Dice& dice, const KYxPart&) -> Steps {
    const std::string name = Line("State", dice.Below(1000000));
    return {"model state " + name, "browse double " + name};
});
} // namespace
