#include "RandomArea.h"

namespace {
const RandomArea undo(4, [](Dice& dice, const KYxPart&) -> Steps { return Steps(1 + dice.Below(3), "undo"); });
const RandomArea redo(3, [](Dice& dice, const KYxPart&) -> Steps { return Steps(1 + dice.Below(3), "redo"); });
const RandomArea next(1, [](Dice&, const KYxPart&) -> Steps { return {"menu Next Document"}; });
} // namespace
