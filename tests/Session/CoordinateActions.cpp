/*
 * Makes up seven steps that type coordinates, valid or not, while a text is placed, and then
 * confirm, cancel, undo or start another command.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_coordinates(1, [](Dice& dice, const KYxPart& part) -> Steps {
    // Braces evaluate from left to right, so the dice are drawn in a fixed order.
    return {"text Place",
            Line("move", dice.Place(part)),
            Line("type", dice.From({"1 cm", "oops", "-5 mm"})),
            "key Tab",
            dice.From({"push PreciseInput_Reset_Triad", "push PreciseInput_Reposition_Triad",
                       "choose PreciseInput_InputMode Relative", "push PreciseInput_Close", "type 2"}),
            Line("click", dice.Place(part)),
            dice.From({"key Enter", "key Esc", "undo", "command ID_CG_OFFSET_PLANE"})};
});
} // namespace
