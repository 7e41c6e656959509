/*
 * Gives one step, which in one case of three is "cached-graphics off".
 */
#include "RandomArea.h"

namespace {
const RandomArea s_cachedGraphics(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {dice.Below(3) == 0 ? "cached-graphics off" : "cached-graphics"};
});
} // namespace
