/*
 * Starts Ask for a direction or a point, clicks twice, then ends with a key, undo or
 * ID_POINT_AGAIN.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_direction(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("text Ask", dice.From({"direction", "point"})), Line("click", dice.Place(part)),
            Line("click", dice.Place(part)), dice.From({"key Enter", "key Esc", "undo", "command ID_POINT_AGAIN"})};
});
} // namespace
