#include "RandomArea.h"

namespace {
// Goes to another style, and types something into its sheet.
const RandomArea editor(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {dice.OneIn(2) ? "command 29628" : "command 29819", dice.OneIn(2) ? "key Up" : "key Down", "key Tab",
            "type 5", "key Esc"};
});

// Styles of sheet metal come, and go in the dialog that organizes them.
const RandomArea make(2, [](Dice& dice, const KYxPart&) -> Steps {
    return {"style \"sheet metal rule\" Sheet" + std::to_string(dice.Below(3))};
});
const RandomArea remove(1, [](Dice&, const KYxPart&) -> Steps {
    return {"style \"sheet metal rule\" Thin", "command 29629", "choose 9637 Thin", "push 21706", "push 2"};
});
} // namespace
