/*
 * Makes up short actions that pick, drag, delete and turn the view; every lambda only returns
 * steps as text for the caller to play.
 */
#include "RandomArea.h"

namespace {
const RandomArea s_picking(2, [](Dice& dice, const KYxPart& part) -> Steps {
    return {
        Line(dice.From({"click", "click ctrl", "click shift", "move", "rightclick", "doubleclick"}), dice.Place(part))};
});

const RandomArea s_rectangle(1, [](Dice& dice, const KYxPart& part) -> Steps {
    // Starts anywhere in the window, x below 400 and y below 280, and so inside the 400 by 298
    // that RandomUser asks for.
    return {Line("drag", dice.Below(400), dice.Below(280), "to", dice.Place(part))};
});

const RandomArea s_deleting(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("click", dice.Place(part)), "key Delete"};
});

const RandomArea s_selectOther(1, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("move", dice.Place(part)), "wait 3000", "key Down", dice.From({"key Enter", "key Esc"})};
});

const RandomArea s_view(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {Line("view", dice.From({"iso", "top", "front", "left"}))};
});
} // namespace
