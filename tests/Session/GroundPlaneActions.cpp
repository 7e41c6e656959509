/*
 * Shows, sets up and edits the ground plane. One area sends a single command; the other opens the
 * editor, moves its dialog aside and strings together one to five pushes, entries, clicks and
 * drags.
 */
#include "Command/GroundPlane/Resources.h"
#include "RandomArea.h"

namespace {
// Beside plain lengths there are zero, a negative one, a parameter's name, a tiny one and an
// unfinished sum.
constexpr const char* kSpacings[] = {"5 mm", "1 cm", "0", "-2 mm", "d0", "1e-4 mm", "5 +"};
constexpr int kButtons[] = {IDC_GROUND_PLANE_USER_SIZE, IDC_GROUND_PLANE_AUTOMATIC_SIZE, IDC_GROUND_PLANE_SHOW_GRID,
                            IDC_GROUND_PLANE_USE_COLOR, IDC_GROUND_PLANE_APPLY};
constexpr const char* kEnds[] = {"push IDOK", "push IDCANCEL", "key Enter", "key Esc", "undo"};

const RandomArea s_showing(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {Line("command", dice.OneIn(3) ? ID_GROUND_PLANE_SETTINGS : ID_GROUND_PLANE_SHOW)};
});

const RandomArea s_editing(2, [](Dice& dice, const KYxPart& part) -> Steps {
    Steps steps{Line("command", ID_GROUND_PLANE_EDIT), "drag 150 30 to 900 30", // the dialog would cover the view
                Line("push", IDC_GROUND_PLANE_USER_SIZE)};
    for (size_t count = 1 + dice.Below(5); count > 0; --count)
        switch (dice.Below(5)) {
        case 0:
            steps.push_back(Line("push", dice.From(kButtons)));
            break;
        case 1:
            steps.push_back(Line("set", IDC_GROUND_PLANE_MINOR_SIZE, dice.From(kSpacings)));
            break;
        case 2:
            steps.push_back(Line("click", dice.Place(part)));
            break;
        default:
            steps.push_back(Line("drag", dice.Place(part), "to", dice.Place(part)));
        }
    // One time in five nothing ends the editing, so the next action may come while it still runs.
    if (!dice.OneIn(5))
        steps.push_back(dice.From(kEnds));
    return steps;
});
} // namespace
