#include "RandomArea.h"

namespace {
// What the lists of the style library propose.
const RandomArea s_styles(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {std::string("command ") + dice.From({"29630", "29631", "29632"}), "push IDOK"};
});
} // namespace
