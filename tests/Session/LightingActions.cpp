#include "Command/Document/Resources.h"
#include "RandomArea.h"

namespace {
constexpr const char* kKeys[] = {"key Left", "key Right", "key Up", "key Down", "key Space", "key Home"};

// The editor is modal: the user walks through its controls with the keyboard.
const RandomArea s_lights(1, [](Dice& dice, const KYxPart&) -> Steps {
    Steps steps{Line("command", ID_EDIT_LIGHTING_STYLES)};
    for (size_t count = 1 + dice.Below(3); count > 0; --count) {
        steps.insert(steps.end(), 1 + dice.Below(12), "key Tab");
        steps.push_back(dice.OneIn(2) ? Line("type", dice.Below(120)) : dice.From(kKeys));
    }
    return steps;
});
} // namespace
