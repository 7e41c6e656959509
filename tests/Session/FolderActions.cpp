#include "RandomArea.h"
#include "Text.h"

namespace {
// Steps of the history are gathered in folders and dragged to other places, as far as they can go there.
const RandomArea s_folders(2, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::vector<TQuRef<KYxFeature>> all = part.GetAllFeatures();
    if (all.empty())
        return {};
    const auto any = [&] { return Quote(dice.From(all)->GetName()); };
    switch (dice.Below(5)) {
    case 0:
        return {"browse " + any(), "browse ctrl " + any(), "command ID_ADD_TO_FOLDER",
                dice.OneIn(2) ? "key Enter" : "type Group"};
    case 1:
        return {
            "browse " + any(),
            dice.From({"command ID_CREATE_FOLDER", "command ID_DELETE_FOLDER", "command ID_SELECT_FOLDER_CHILDREN"}),
            "key Esc"};
    default:
        return {Line("drag entry", any(), dice.From({"onto", "above", "below"}), any())};
    }
});
} // namespace
