#include "RandomArea.h"
#include "ky/SketchRigidSetDef.h"

namespace {
std::vector<TQuRef<KYxPlanarSketch>> GetSketches(const KYxPart& part)
{
    std::vector<TQuRef<KYxPlanarSketch>> sketches;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            sketches.push_back(sketch);
    return sketches;
}

std::string Quoted(const KYxNode& node)
{
    return "\"" + std::string(node.GetName().begin(), node.GetName().end()) + "\"";
}

const RandomArea drawing(10, [](Dice& dice, const KYxPart& part) -> Steps {
    if (GetSketches(part).empty() || dice.OneIn(12))
        return {Line("sketch", dice.From({"\"XY Plane\"", "\"YZ Plane\"", "\"Work Plane1\""}))};
    const double x = dice.Coordinate(), y = dice.Coordinate(), otherX = dice.Coordinate(), otherY = dice.Coordinate();
    switch (dice.Below(7)) {
    case 0:
        return {Line("circle", x, y, dice.Size())};
    case 1:
        return {Line("arc", x, y, x + 1, y, x, y + 1)};
    case 2:
        return {Line("insert text Text at", x, y, 0.5)};
    case 3:
        return {Line("block Block", x, y, otherX, otherY), Line("insert Block at", otherX, y)};
    default:
        return {Line("line", x, y, otherX, otherY)}; // it may have no length
    }
});

const RandomArea binding(8, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::vector<TQuRef<KYxPlanarSketch>> sketches = GetSketches(part);
    const auto geometries = sketches.empty() ? std::vector<TQuRef<KYxGeometry2>>() : sketches.back()->GetGeometries();
    if (geometries.empty())
        return {};
    const std::string one = Quoted(*dice.From(geometries)), other = Quoted(*dice.From(geometries));
    switch (dice.Below(5)) {
    case 0:
        return {Line("constrain", dice.From({"horizontal", "vertical", "fixed"}), one)};
    case 1:
        return {Line("constrain",
                     dice.From({"parallel", "perpendicular", "equal", "tangent", "concentric", "on-curve", "on-point"}),
                     one, "and", other)};
    case 2:
        return {Line("dimension", dice.From({"radius", "diameter", "distance", "width"}), one, "at", dice.Coordinate(),
                     dice.Coordinate(), dice.Size(), "cm")};
    case 3:
        return {"show constraints"};
    default:
        return {Line("dimension", dice.From({"distance", "width", "height", "angle"}), one, "and", other)};
    }
});

const RandomArea editing(8, [](Dice& dice, const KYxPart& part) -> Steps {
    const std::vector<TQuRef<KYxPlanarSketch>> sketches = GetSketches(part);
    if (sketches.empty())
        return {};
    const TQuRef<KYxPlanarSketch>& sketch = dice.From(sketches);
    if (!sketch->HasState(KYxPlanarSketch::Edited))
        return {Line("edit sketch", Quoted(*sketch))};
    if (dice.OneIn(5))
        return {"end sketch"};
    const auto place = [&] {
        const PkGePoint3d point = sketch->ToPart({dice.Coordinate(), dice.Coordinate()});
        return Line("at", point.x, point.y, point.z);
    };
    const std::string from = place(), to = place();
    if (dice.OneIn(4))
        return {"press " + from, "move " + to, "key Esc", "release"};
    return {Line("drag", from, "to", to)};
});
} // namespace
