/*
 * Builds lists of scripted steps that make work planes, axes and points, change them by command,
 * or drag them by a corner. Corner supplies the spot at which changing and dragging take hold of a
 * plane, while making clicks at places drawn from the part. Much of what is drawn does not fit the
 * command, and the lists are meant to be playable regardless.
 */
#include "Command/WorkFeature/Resources.h"
#include "RandomArea.h"
#include "ky/WorkFeature/Plane.h"

namespace {
// The offset plane is listed twice, which doubles its share of an even pick.
constexpr int kMethods[] = {
    ID_CG_PLANE,
    ID_CG_AXIS,
    ID_CG_POINT,
    ID_CG_OFFSET_PLANE,
    ID_CG_OFFSET_PLANE,
    ID_CG_ANGLE_PLANE,
    ID_CG_PLANE_PARALLEL_THROUGH_POINT,
    ID_CG_MIDPLANE,
    ID_CG_PLANE_THROUGH_POINTS,
    ID_CG_PLANE_TANGENT_THROUGH_POINT,
    ID_CG_PLANE_NORMAL_TO_CURVE,
    ID_CG_AXIS_ON_LINE,
    ID_CG_AXIS_OF_PLANES,
    ID_CG_AXIS_THROUGH_POINTS,
    ID_CG_POINT_ON_POINT,
    ID_CG_POINT_OF_PLANES,
    ID_CG_POINT_OF_LINES,
    ID_CG_POINT_IN_LOOP,
};
// Besides plain values there are references to parameters, an unfinished sum and numbers out of
// any useful range.
constexpr const char* kValues[] = {"10 mm", "-5 mm", "30 deg", "d0/2", "2*d1 + 1 mm", "0", "1 cm +", "nan", "1e300 mm"};

// A corner of a work plane, by which it is picked and dragged.
std::string Corner(Dice& dice, const KYxPart& part)
{
    std::vector<TQuRef<KYxPlane>> planes;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const TQuRef<KYxPlane> plane = TQuRefCast<KYxPlane>(feature))
            planes.push_back(plane);
    // Without a plane the callers still get a position to click or press, just not one on a
    // plane's corner.
    if (planes.empty())
        return dice.Place(part);
    const KYxPlane& plane = *dice.From(planes);
    PkGePoint3d low, high, origin;
    PkGeVector3d u, v;
    plane.GetExtent(low, high);
    plane.GetPlane().getCoordSystem(origin, u, v);
    // The extent is measured in the plane's own axes, so it has to be carried into space. With
    // origin (0, 0, 2), u along x, v along y, low (-1, -1) and high (5, 4), drawing high.x and
    // low.y gives (5, -1, 2).
    const PkGePoint3d corner = origin + u * dice.From({low.x, high.x}) + v * dice.From({low.y, high.y});
    return Line("at", corner.x, corner.y, corner.z);
}

const RandomArea s_making(5, [](Dice& dice, const KYxPart& part) -> Steps {
    Steps steps{Line("command", dice.From(kMethods))};
    // The number of clicks is drawn without regard to the command, so there may be too few or too
    // many picks for it.
    for (size_t picks = 1 + dice.Below(3); picks > 0; --picks)
        steps.push_back(Line("click", dice.Place(part)));
    if (dice.OneIn(2))
        steps.push_back(Line("type", dice.From(kValues)));
    steps.push_back(dice.OneIn(4) ? "key Esc" : "key Enter");
    if (!dice.OneIn(4))
        steps.push_back("key Esc");
    return steps;
});

const RandomArea s_changing(3, [](Dice& dice, const KYxPart& part) -> Steps {
    // The click comes before the command so that the plane can be selected when the command
    // starts.
    Steps steps{Line("click", Corner(dice, part))};
    switch (dice.Below(4)) {
    case 0:
        steps.push_back(Line("command", ID_CG_FLIP));
        break;
    case 1:
        steps.insert(steps.end(), {Line("command", ID_CG_EDIT_OFFSET_PLANE), Line("click", dice.Place(part)),
                                   Line("type", dice.From(kValues)), "key Enter", "key Esc"});
        break;
    default:
        steps.insert(steps.end(), {Line("command", ID_CG_EDIT_PLANE_VALUE), Line("type", dice.From(kValues)),
                                   "key Enter", "key Esc"});
    }
    return steps;
});

const RandomArea s_dragging(3, [](Dice& dice, const KYxPart& part) -> Steps {
    // The corner is drawn once and used twice. A second call could choose another corner or plane,
    // and the press would miss the spot moved to.
    const std::string corner = Corner(dice, part);
    return {Line("move", corner), Line("press", corner), Line("move", dice.Place(part)), Line("move", dice.Place(part)),
            "release"};
});
} // namespace
