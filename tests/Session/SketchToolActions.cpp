/*
 * Makes up steps inside planar sketches: new values for dimensions, copying and pasting, and lines
 * with typed or clicked points. Places are found in the plane of the sketch, and PlaceIn turns
 * them into points of the part for the steps. Copying and lines use the sketch under edit; without
 * one, copying clicks on places of the part and lines return nothing.
 */
#include "RandomArea.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Sketch/PlanarSketch.h"

namespace {
// Besides plain values there are unfinished expressions such as "2*", a zero, a negative length,
// and an angle that may meet a field for lengths.
constexpr const char* kValues[] = {"10 mm", "2*", "30 deg", "0", "-5 mm", "d0", "1 cm +"};

TQuRef<KYxPlanarSketch> FindEditedSketch(const KYxPart& part)
{
    // The first sketch under edit is taken, and the result is null when there is none. Callers
    // have to check for that.
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature);
            sketch && sketch->HasState(KYxPlanarSketch::Edited))
            return sketch;
    return nullptr;
}

std::string PlaceIn(const KYxPlanarSketch& sketch, const PkGePoint2d& point)
{
    const PkGePoint3d inPart = sketch.ToPart(point);
    return Line("at", inPart.x, inPart.y, inPart.z);
}

std::string AnyPlaceIn(Dice& dice, const KYxPlanarSketch& sketch)
{
    const double x = dice.Coordinate();
    return PlaceIn(sketch, {x, dice.Coordinate()});
}

const RandomArea s_values(6, [](Dice& dice, const KYxPart& part) -> Steps {
    std::vector<std::string> places;
    // Dimensions of every planar sketch count here, whether it is under edit or not.
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxPlanarSketch>(feature))
            for (const TQuRef<KYxConstraint2>& constraint : sketch->GetConstraints())
                if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint))
                    places.push_back(PlaceIn(*sketch, dimension->GetTextPoint()));
    if (places.empty())
        return {};
    Steps steps{Line("doubleclick", dice.From(places)), Line("type", dice.From(kValues))};
    // This click comes while the typed value still waits for its key. It may hit the same
    // dimension again.
    if (dice.OneIn(2))
        steps.push_back(Line("click", dice.From(places)));
    // Undo, too, comes before the value is confirmed or given up.
    if (dice.OneIn(8))
        steps.push_back("undo");
    steps.push_back(dice.OneIn(4) ? "key Esc" : "key Enter");
    steps.push_back("key Esc"); // a refused value leaves the dialog open
    return steps;
});

const RandomArea s_copying(6, [](Dice& dice, const KYxPart& part) -> Steps {
    const TQuRef<KYxPlanarSketch> sketch = FindEditedSketch(part);
    if (!sketch)
        return {Line("click", dice.Place(part)), "key ctrl C", Line("click", dice.Place(part)), "key ctrl V"};
    const std::string one = AnyPlaceIn(dice, *sketch), other = AnyPlaceIn(dice, *sketch);
    switch (dice.Below(3)) {
    case 0:
        return {Line("drag", one, "to", other), "key ctrl C"};
    case 1:
        return {Line("click", one), "key ctrl C", Line("move", other), "key ctrl V"};
    default:
        // Nothing is copied in this action, so the paste meets whatever an earlier one left
        // behind.
        return {Line("move", one), "key ctrl V"};
    }
});

const RandomArea s_lines(6, [](Dice& dice, const KYxPart& part) -> Steps {
    const TQuRef<KYxPlanarSketch> sketch = FindEditedSketch(part);
    if (!sketch)
        return {};
    Steps steps{"command ID_SKETCH_LINE"};
    if (dice.OneIn(3))
        steps.push_back("command ID_PRECISE_INPUT"); // typed points
    // One to six rounds, each chosen anew, so values, keys and clicks can follow each other in any
    // order.
    for (size_t count = 1 + dice.Below(6); count > 0; --count)
        switch (dice.Below(5)) {
        case 0:
            steps.push_back(Line("type", dice.From(kValues)));
            steps.push_back("key Tab");
            break;
        case 1:
            steps.push_back(Line("type", dice.From(kValues)));
            steps.push_back("key Enter");
            break;
        case 2:
            steps.push_back(
                Line("choose PreciseInput_InputType", dice.From({"\"Distance and angle\"", "\"X and Y\""})));
            break;
        case 3:
            steps.push_back("push PreciseInput_Reposition_Triad");
            // After the push a place is clicked in the same round, so two of the five numbers end
            // in a click.
            [[fallthrough]];
        default:
            steps.push_back(Line("click", AnyPlaceIn(dice, *sketch)));
        }
    steps.push_back("key Esc");
    steps.push_back("key Esc");
    return steps;
});
} // namespace
