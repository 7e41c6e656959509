/*
 * Makes up one solid with random place and sizes, whose operation depends on whether the part has
 * a body yet.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_solids(5, [](Dice& dice, const KYxPart& part) -> Steps {
    const double x = dice.Coordinate(), y = dice.Coordinate(), z = dice.Coordinate();
    // An empty part has nothing to join or cut. Otherwise "cut" stands in the list twice, two of
    // four entries.
    const char* const operation = part.GetBodies().empty() ? "" : dice.From({"", "join", "cut", "cut"});
    const double size = dice.Size(), other = dice.Size();
    switch (dice.Below(6)) {
    case 0:
        return {Line("cylinder", x, y, z, size, other, operation)};
    case 1:
        return {Line("cone", x, y, z, size, dice.Size(), other, operation)};
    case 2:
        return {Line("sphere", x, y, z, size, operation)};
    case 3:
        return {Line("torus", x, y, z, size, other, operation)}; // its tube may be too thick
    default:
        return {Line("box", x, y, z, x + size, y + other, z + dice.Size(), operation)};
    }
});
} // namespace
