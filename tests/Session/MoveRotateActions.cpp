/*
 * Places new fixed points and moves those that the part has, with the triad that appears. Both
 * areas start their command at a known place and leave the rest to UseTriad, which mixes clicks,
 * buttons, drags and typed values around that place.
 */
#include "Command/MoveRotate/Resources.h"
#include "Command/WorkFeature/Resources.h"
#include "QvSrv/Triad/XfmTriadNode.h"
#include "RandomArea.h"
#include "ky/Sketch3d/Point3.h"

namespace {
constexpr const char* kValues[] = {"5 mm", "-1 cm", "90 deg", "d0", "0", "1 cm +", "1e300 mm"};
constexpr const char* kButtons[] = {"Common_Apply", "Common_Undo", "QVxTriadQtRedefineTriad",
                                    "QVxTriadQtRepositionTriad"};

// Somewhere on the triad, if that still stands there.
std::string NearBy(Dice& dice, const PkGePoint3d& triad)
{
    // Each axis draws for itself, and 0 is there twice to hit the triad's axes more often. From 4
    // 3 2 the ways 0, 0.35 and 0 give "at 4 3.35 2".
    constexpr double kWays[] = {0, 0, 0.15, 0.35, 0.5};
    return Line("at", triad.x + dice.From(kWays), triad.y + dice.From(kWays), triad.z + dice.From(kWays));
}

// What the user does with a triad that is shown at that place.
Steps UseTriad(Dice& dice, const KYxPart& part, const PkGePoint3d& triad)
{
    Steps steps;
    for (size_t count = 1 + dice.Below(4); count > 0; --count)
        switch (dice.Below(6)) {
        case 0:
            steps.push_back(Line("click", dice.Place(part)));
            break;
        case 1:
            steps.push_back(Line("push", dice.From(kButtons)));
            break;
        case 2:
            steps.push_back(Line("press", NearBy(dice, triad)));
            steps.push_back(Line("move", dice.Place(part)));
            // One press in four isn't released, so the next step comes in the middle of a drag.
            if (!dice.OneIn(4))
                steps.push_back("release");
            break;
        default:
            steps.push_back(Line("click", NearBy(dice, triad)));
            steps.push_back(Line("type", dice.From(kValues)));
        }
    steps.push_back(dice.OneIn(4) ? "key Esc" : "key Enter");
    // Without this second key the command may still be running when the next action starts.
    if (!dice.OneIn(4))
        steps.push_back("key Esc");
    return steps;
}

const RandomArea s_placing(3, [](Dice& dice, const KYxPart& part) -> Steps {
    const PkGePoint3d corner(4, 3, 2); // of the first box
    Steps steps{Line("command", ID_CG_FIXED_POINT), Line("click at", corner.x, corner.y, corner.z)};
    // Kept in a variable because both ends of the insertion must come from one list; a second call
    // would draw another.
    const Steps used = UseTriad(dice, part, corner);
    steps.insert(steps.end(), used.begin(), used.end());
    return steps;
});

const RandomArea s_moving(3, [](Dice& dice, const KYxPart& part) -> Steps {
    std::vector<TQuRef<KYxPoint3>> points;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto point = TQuRefCast<KYxPoint3>(feature); point && point->HasState(KYxGeometry3::Placed))
            points.push_back(point);
    // There is nothing to draw from until a point is placed.
    if (points.empty())
        return {"key Esc"};
    const PkGePoint3d place = dice.From(points)->GetPoint();
    // The point is clicked before the command, unlike above, where the command asks for the place.
    Steps steps{Line("click at", place.x, place.y, place.z), Line("command", ID_CG_EDIT_FIXED_POINT)};
    const Steps used = UseTriad(dice, part, place);
    steps.insert(steps.end(), used.begin(), used.end());
    return steps;
});
} // namespace
