/*
 * Builds lists of scripted steps for making a coordinate system and for changing one that is
 * already in the part. Both areas begin with the steps that open their command, then append what
 * UseTriad draws at random around a known origin. The dice and the part are the sole inputs, and
 * nothing is carried from one list to the next.
 */
#include "Command/UCS/Resources.h"
#include "RandomArea.h"
#include "ky/WorkFeature/UCS.h"

namespace {
constexpr const char* kValues[] = {"10 mm", "-5 mm", "30 deg", "d0", "0", "1 cm +", "1e300 mm"};
// Relocate stands here twice, so an even pick takes it two times in four.
constexpr UINT kCommands[] = {ID_UCS_DONE, ID_UCS_RELOCATE, ID_UCS_RELOCATE, ID_UCS_CANCEL};

// What the user does while a coordinate system is placed whose triad stands there, or has just stood there.
Steps UseTriad(Dice& dice, const KYxPart& part, const PkGePoint3d& origin)
{
    // The three offsets are drawn independently, so the point may lie on the origin, along an axis
    // or off in space. For origin (4, 3, 2), draws of 0.4, 0 and 0.8 give "at" 4.4, 3, 2.8.
    const auto onTriad = [&] {
        constexpr double kWays[] = {0, 0, 0.4, 0.8};
        return Line("at", origin.x + dice.From(kWays), origin.y + dice.From(kWays), origin.z + dice.From(kWays));
    };
    Steps steps;
    // The added 1 guarantees at least one action even when the draw is 0.
    for (size_t count = 1 + dice.Below(6); count > 0; --count)
        switch (dice.Below(8)) {
        case 0:
        case 1:
            steps.push_back(Line("click", dice.Place(part)));
            break;
        case 2:
            steps.push_back(Line("click", onTriad()));
            break;
        case 3:
            steps.push_back(Line("press", onTriad()));
            steps.push_back(Line("move", dice.Place(part)));
            steps.push_back(Line("move", dice.Place(part)));
            // Now and then the button stays down, so that the following steps arrive in the middle
            // of a drag.
            if (!dice.OneIn(4))
                steps.push_back("release");
            break;
        case 4:
            steps.push_back(Line("command", dice.From(kCommands)));
            break;
        case 5:
            steps.push_back(dice.OneIn(3) ? "key Esc" : "key Enter");
            break;
        default:
            steps.push_back(Line("type", dice.From(kValues)));
            steps.push_back(dice.OneIn(2) ? "key Tab" : "key Enter");
        }
    steps.push_back("key Enter");
    if (dice.OneIn(2))
        steps.push_back("key Esc");
    return steps;
}

const RandomArea s_creating(4, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::string place = dice.Place(part);
    Steps steps{Line("command", ID_UCS_CREATE), Line("move", place), Line("click", place)};
    const Steps used = UseTriad(dice, part, PkGePoint3d(4, 3, 2)); // a corner of the first box
    steps.insert(steps.end(), used.begin(), used.end());
    return steps;
});

const RandomArea s_editing(4, [](Dice& dice, const KYxPart& part) -> Steps {
    std::vector<TQuRef<KYxUCS>> systems;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto system = TQuRefCast<KYxUCS>(feature))
            systems.push_back(system);
    // With no coordinate system there is nothing to pick from or click on, so this list makes one
    // by typing and leaves early.
    if (systems.empty())
        return {Line("command", ID_UCS_CREATE), "type 1 cm", "key Enter", "key Enter"};
    const PkGePoint3d origin = dice.From(systems)->GetOrigin()->GetPoint();
    Steps steps{Line("click at", origin.x, origin.y, origin.z), Line("command", ID_UCS_EDIT)};
    // The origin that was clicked is passed on, so the triad steps aim at the system being edited.
    const Steps used = UseTriad(dice, part, origin);
    steps.insert(steps.end(), used.begin(), used.end());
    return steps;
});
} // namespace
