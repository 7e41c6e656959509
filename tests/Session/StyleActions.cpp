#include "RandomArea.h"

namespace {
// Goes to another style, and types something into its sheet.
const RandomArea s_editor(1, [](Dice& dice, const KYxPart&) -> Steps {
    return {dice.OneIn(2) ? "command ID_EDIT_STYLES" : "command ID_EDIT_LIGHTING_STYLES",
            dice.OneIn(2) ? "key Up" : "key Down", "key Tab", "type 5", "key Esc"};
});

// Styles of sheet metal come, and go in the dialog that organizes them.
const RandomArea s_make(2, [](Dice& dice, const KYxPart&) -> Steps {
    return {"style \"sheet metal rule\" Sheet" + std::to_string(dice.Below(3))};
});
const RandomArea s_remove(1, [](Dice&, const KYxPart&) -> Steps {
    return {"style \"sheet metal rule\" Thin", "command ID_ORGANIZE_STYLES", "choose IDC_ORGANIZER_TARGET Thin",
            "push IDC_ORGANIZER_DELETE", "push IDCANCEL"};
});
} // namespace
