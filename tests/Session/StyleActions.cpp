// Styles of sheet metal come, and go in the dialog that organizes them.
#include "RandomArea.h"

namespace {
const RandomArea make(2, [](Dice& dice, const KYxPart&) -> Steps {
    return {"style \"sheet metal\" Sheet" + std::to_string(dice.Below(3))};
});
const RandomArea remove(1, [](Dice&, const KYxPart&) -> Steps {
    return {"style \"sheet metal\" Thin", "command 29629", "choose 9637 Thin", "push 21706", "push 2"};
});
} // namespace
