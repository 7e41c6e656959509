/*
 * Sets length parameters in one step or through the dialog, and gives the dimensions d0 to d11 new
 * sizes, whether or not the part has them.
 */
#include "RandomArea.h"

namespace {
constexpr const char* kNames[] = {"Length", "Width", "length2"};
// Some refer to the names above, so a parameter can come to depend on itself, as Length does with
// "Length/2".
constexpr const char* kTexts[] = {"25 mm", "1 cm", "Length/2", "Width + 5 mm", "d0", "0", "-3 mm", "5*", "inf"};

const RandomArea s_lengths(2, [](Dice& dice, const KYxPart&) -> Steps {
    return {Line("text Length", dice.From(kNames), '"' + std::string(dice.From(kTexts)) + '"')};
});

const RandomArea s_dialog(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {Line("text Length", dice.From(kNames)), Line("type", dice.From(kTexts)), "key Enter", "key Esc"};
});

// Those of solids among them, which are computed again.
const RandomArea s_dimensions(3, [](Dice& dice, const KYxPart&) -> Steps {
    const std::string name = "d" + std::to_string(dice.Below(12));
    return {Line("text QVxEditParameter", name, '"' + Line(dice.Size(), "cm") + '"')};
});
} // namespace
