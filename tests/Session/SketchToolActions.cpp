#include "RandomArea.h"
#include "ky/Sketch3d.h"
#include "ky/SketchRigidSetDef.h"

namespace {
// Where something was drawn in a sketch of either kind, or might have been.
std::string PlaceInSketch(Dice& dice, const KYxPart& part)
{
    std::vector<PkGePoint3d> places{{dice.Coordinate(), dice.Coordinate(), 0}};
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
            sketch && !TQuRefCast<KYxSketchRigidSetDef>(feature)) {
            for (const TQuRef<KYxGeometry2>& geometry : sketch->GetGeometries())
                if (const auto point = TQuRefCast<KYxPoint2>(geometry))
                    places.push_back(sketch->ToPart(point->GetPosition()));
        } else if (const auto inSpace = TQuRefCast<KYxSketch3d>(feature))
            for (const TQuRef<KYxGeometry3>& geometry : inSpace->GetGeometries())
                if (const auto point = TQuRefCast<KYxPoint3>(geometry))
                    places.push_back(point->GetPoint());
    const PkGePoint3d a = dice.From(places), b = dice.From(places);
    return Line("at", (a.x + b.x) / 2, (a.y + b.y) / 2, (a.z + b.z) / 2); // lines lie between their points
}

// Its tools work only while a sketch is edited.
Steps NeedSketch(Dice& dice, const KYxPart& part)
{
    std::vector<std::string> names;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures()) {
        const auto inPlane = TQuRefCast<KYxPlanarSketch>(feature);
        if (!inPlane && !TQuRefCast<KYxSketch3d>(feature))
            continue;
        if (feature->HasState(inPlane ? uint32_t(KYxPlanarSketch::Edited) : uint32_t(KYxSketch3d::Edited)))
            return {};
        names.emplace_back(feature->GetName().begin(), feature->GetName().end());
    }
    return names.empty() ? Steps{"sketch \"XY Plane\"", "line 0 0 2 1", "edit sketch Sketch1"}
                         : Steps{"edit sketch \"" + dice.From(names) + "\""};
}

const RandomArea copying(6, [](Dice& dice, const KYxPart& part) -> Steps {
    Steps steps = NeedSketch(dice, part);
    steps.insert(steps.end(), {Line("click", PlaceInSketch(dice, part)), Line("click ctrl", PlaceInSketch(dice, part)),
                               "key ctrl C"});
    if (dice.OneIn(3))
        steps.push_back(dice.From({"end sketch", "undo", "menu Next Document", "edit sketch Sketch1"}));
    steps.push_back(Line("move", PlaceInSketch(dice, part)));
    steps.insert(steps.end(), dice.Below(3), "key ctrl V");
    return steps;
});

const RandomArea typing(6, [](Dice& dice, const KYxPart& part) -> Steps {
    const auto value = [&] {
        return "type " + std::string(dice.From({"10 mm", "-2 cm", "30 deg", "90 deg", "d0 / 2", "5", "oops", "0"}));
    };
    Steps steps = NeedSketch(dice, part);
    steps.insert(steps.end(), {"command 29832", "command 29781"});
    for (size_t i = 0; i < 4; ++i) {
        if (dice.OneIn(2))
            steps.push_back("choose PreciseInput_InputType #" + std::to_string(dice.Below(4) + 1));
        if (dice.OneIn(3))
            steps.push_back("choose PreciseInput_InputMode #" + std::to_string(dice.Below(2) + 1));
        if (dice.OneIn(3)) {
            steps.push_back("push PreciseInput_Reposition_Triad");
            steps.push_back(Line("click", PlaceInSketch(dice, part)));
            steps.push_back(Line("click", PlaceInSketch(dice, part)));
        }
        if (dice.OneIn(3))
            steps.push_back(Line("click", PlaceInSketch(dice, part)));
        else
            steps.insert(steps.end(), {value(), "key Tab", value(), "key Enter"});
    }
    steps.push_back(
        dice.From({"key Esc", "undo", "end sketch", "push PreciseInput_Close", "push PreciseInput_Reset_Triad"}));
    return steps;
});

const RandomArea styling(4, [](Dice& dice, const KYxPart& part) -> Steps {
    if (dice.OneIn(4))
        return {"command 20130"};
    Steps steps = NeedSketch(dice, part);
    steps.insert(steps.end(),
                 {Line("click", PlaceInSketch(dice, part)), Line("click ctrl", PlaceInSketch(dice, part))});
    if (dice.OneIn(4))
        steps.push_back("key Esc");
    switch (dice.Below(4)) {
    case 0:
        steps.insert(steps.end(),
                     {"command 31088", "key Down", "key Tab", "key Down", "key Tab", "type 0.6 mm", "key Enter"});
        break;
    case 1:
        steps.push_back("command 29735");
        break;
    default:
        steps.push_back("choose " + std::to_string(29732 + dice.Below(3)) + " #" + std::to_string(dice.Below(6) + 1));
    }
    return steps;
});

const RandomArea dimensions(4, [](Dice& dice, const KYxPart& part) -> Steps {
    return {Line("doubleclick", PlaceInSketch(dice, part)), "key ctrl A",
            "type " + std::string(dice.From({"2 cm", "0", "d1 * 2", "oops", "30 deg"})),
            dice.From({"key Enter", "key Esc", "undo"})};
});
} // namespace
