#include "RandomArea.h"

namespace {
constexpr const char* kStyles[] = {"Lighting", "Lighting/Default Lights"};

// The last step closes the editor without a question, whatever is in it.
const RandomArea editor(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {dice.OneIn(2) ? "command 29628" : "command 29819", Line("choose 3862", dice.From(kStyles)),
            dice.OneIn(2) ? "push 3870" : "key Esc"};
});
} // namespace
