#include "RandomArea.h"

namespace {
const RandomArea picking(2, [](Dice& dice, const KYxPart& part) -> Steps {
    return {
        Line(dice.From({"click", "click ctrl", "click shift", "move", "rightclick", "doubleclick"}), dice.Place(part))};
});

const RandomArea rectangle(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("drag", dice.Below(400), dice.Below(280), "to", dice.Place(part))};
});

const RandomArea deleting(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("click", dice.Place(part)), "key Delete"};
});

const RandomArea selectOther(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("move", dice.Place(part)), "wait 3000", "key Down", dice.From({"key Enter", "key Esc"})};
});

const RandomArea view(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {Line("view", dice.From({"iso", "top", "front", "left"}))};
});
} // namespace
