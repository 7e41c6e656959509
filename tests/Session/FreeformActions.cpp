/*
 * Plays Freeform between two corners that differ by at least 0.5 on each axis.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_freeform(1, [](Dice& dice, const KYxPart&) -> Steps {
    const double x = dice.Coordinate(), y = dice.Coordinate(), z = dice.Coordinate();
    return {Line("text Freeform", x, y, z, x + dice.Size(), y + dice.Size(), z + dice.Size())};
});
} // namespace
