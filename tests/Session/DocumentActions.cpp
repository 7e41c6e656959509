/*
 * Undoes or redoes one to three times in a row, or turns to the next document; undo weighs the
 * most.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_undo(4, [](Dice& dice, const KYxPart&) -> Steps { return Steps(1 + dice.Below(3), "undo"); });
const RandomArea s_redo(3, [](Dice& dice, const KYxPart&) -> Steps { return Steps(1 + dice.Below(3), "redo"); });
const RandomArea s_next(1, [](Dice&, const KYxPart&) -> Steps { return {"menu Next Document"}; });
} // namespace
