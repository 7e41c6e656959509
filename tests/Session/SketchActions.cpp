/*
 * Makes up steps that draw in a sketch, bind its geometry with constraints and dimensions, and
 * drag in it. The lambdas read the part as it stands and work on what FindNewestSketch returns.
 * Their steps are text and are played later, so they refer to things by quoted name or by
 * coordinates. Without a sketch, drawing asks for one, while binding and editing return no steps.
 */
#include "RandomArea.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
// What is drawn goes into the newest sketch, whichever kind it is.
TQuRef<KYxFeature> FindNewestSketch(const KYxPart& part)
{
    TQuRef<KYxFeature> newest;
    // No break: the last sketch in the order of the features wins, and without one the result is
    // null.
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxSketch3d>(feature))
            newest = feature;
    return newest;
}

std::string Quoted(const KYxNode& node)
{
    // The quotes hold a name with spaces together in the step, as in "XY Plane".
    return "\"" + std::string(node.GetName().begin(), node.GetName().end()) + "\"";
}

const RandomArea s_drawing(10, [](Dice& dice, const KYxPart& part) -> Steps {
    const TQuRef<KYxFeature> sketch = FindNewestSketch(part);
    // Also now and then when there is a sketch, so that later actions move on to a new one.
    if (!sketch || dice.OneIn(12))
        return {dice.From({"sketch \"XY Plane\"", "sketch \"YZ Plane\"", "sketch \"Work Plane1\"", "sketch3d"})};
    const auto place = [&, isInSpace = bool(TQuRefCast<KYxSketch3d>(sketch))] {
        // Declarators are evaluated from left to right, arguments in an order the compiler
        // chooses. This way x gets the first number of the dice.
        const double x = dice.Coordinate(), y = dice.Coordinate();
        return isInSpace ? Line(x, y, dice.Coordinate()) : Line(x, y);
    };
    const std::string a = place(), b = place(), c = place();
    switch (dice.Below(9)) {
    case 0:
        return {Line("circle", a, dice.Size())};
    case 1:
        return {Line("arc", a, b, c)};
    case 2:
        return {Line("insert text Text at", a, 0.5)};
    case 3:
        return {Line("block Block", a, b), Line("insert Block at", c)};
    case 4:
        return {Line("spline", a, b, c)};
    // Takes 5 to 8, four of the nine numbers. The two lines share the point b.
    default:
        return {Line("line", a, b), Line("line", b, c)}; // they may have no length
    }
});

const RandomArea s_binding(8, [](Dice& dice, const KYxPart& part) -> Steps {
    const TQuRef<KYxFeature> sketch = FindNewestSketch(part);
    std::vector<std::string> names;
    if (const auto inPlane = TQuRefCast<KYxPlanarSketch>(sketch))
        for (const TQuRef<KYxGeometry2>& geometry : inPlane->GetGeometries())
            names.push_back(Quoted(*geometry));
    else if (const auto inSpace = TQuRefCast<KYxSketch3d>(sketch))
        for (const TQuRef<KYxGeometry3>& geometry : inSpace->GetGeometries())
            names.push_back(Quoted(*geometry));
    // A sketch that is still empty ends here too, as there would be no name to choose.
    if (names.empty())
        return {};
    // Both come from the same list, so a geometry can be bound to itself.
    const std::string one = dice.From(names), other = dice.From(names);
    switch (dice.Below(5)) {
    case 0:
        return {Line("constrain", dice.From({"horizontal", "vertical", "fixed", "along-x"}), one)};
    case 1:
        return {Line("constrain",
                     dice.From({"parallel", "perpendicular", "equal", "tangent", "concentric", "on-curve", "on-point"}),
                     one, "and", other)};
    case 2:
        return {Line("dimension", dice.From({"radius", "diameter", "distance", "width", "length"}), one, "at",
                     dice.Coordinate(), dice.Coordinate(), dice.Size(), "cm")};
    case 3:
        return {"show constraints"};
    default:
        return {Line("dimension", dice.From({"distance", "width", "height", "angle", "bend"}), one, "and", other)};
    }
});

const RandomArea s_editing(8, [](Dice& dice, const KYxPart& part) -> Steps {
    const TQuRef<KYxFeature> sketch = FindNewestSketch(part);
    if (!sketch)
        return {};
    const auto inPlane = TQuRefCast<KYxPlanarSketch>(sketch);
    // Only a sketch under edit is dragged in. Another one is opened now, and dragging is left to a
    // later action.
    if (!sketch->HasState(inPlane ? uint32_t(KYxPlanarSketch::Edited) : uint32_t(KYxSketch3d::Edited)))
        return {Line("edit sketch", Quoted(*sketch))};
    if (dice.OneIn(5))
        return {"end sketch"};
    const auto place = [&] {
        const double x = dice.Coordinate(), y = dice.Coordinate();
        // The step takes a point of the part. A planar sketch turns its two coordinates into one;
        // in space the dice give the third directly.
        const PkGePoint3d point = inPlane ? inPlane->ToPart({x, y}) : PkGePoint3d(x, y, dice.Coordinate());
        return Line("at", point.x, point.y, point.z);
    };
    const std::string from = place(), to = place();
    // Esc comes between press and release, so the drag is broken off while the button is still
    // down.
    if (dice.OneIn(4))
        return {"press " + from, "move " + to, "key Esc", "release"};
    return {Line("drag", from, "to", to)};
});
} // namespace
