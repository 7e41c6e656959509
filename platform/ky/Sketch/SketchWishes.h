// What a sketch keeps of the shape in which it was drawn, where its values leave that open:
// 1. Sides that were level or upright stay so, and what was tangent. Then the others keep their direction, too. Only
//    one that is square or parallel to no other turns when more would change without that, as where a trapezoid gets a
//    longer top; to a slant a much shorter one is none. The two sides of a bar, with its end, turn together, also
//    when a hand drew it a little wider at one end, and a slanted wall beside a window as such a side does. So do those
//    of an arm with an eye, though it gets narrower. Bores in a bar turn with it. What has to lean keeps its length.
// 2. Nothing vanishes or passes what it faces, and sides in one line with the wall between them stay in it.
// 3. As few lengths and distances between facing sides as can be change, and rather long ones: so walls keep their
//    thickness, also between a side and a round hole. Of equal ones the first that was drawn stays. What was drawn
//    within an outline gives way to that: walls get thicker inwards.
// Above all, what was drawn onto a side stays on it (ky/Sketch/EndsOnSides.h).
// Arcs are held as sides are, and by what they join (ky/Sketch/SketchRounds.h). Parts of one circle stay so. What was
// drawn in the middle of a round end stays there, bore or not. So do the arms of a hub and the notches of a disc, whose
// radius rather stays than the depth of these.
#pragma once

#include "ky/Sketch/SketchWay.h"

#include <utility>
#include <vector>

namespace kyx {

namespace wish {
// What has a higher one is fulfilled before the others.
enum Rank
{
    Length,
    Level, // or in line
    Order,
    Direction,
    Upright, // or tangent
    Joined
};
constexpr double kLeast = 0.1; // of a length or distance that has to shrink
constexpr double kWeak = 0.1;  // of a length: so much what stays only where that costs little else
} // namespace wish

// Where they have led to no shape, what has to shrink may do so more.
using Rows = std::vector<std::pair<EquationSolver::Variable, EquationSolver::Variable>>;
void AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, const Rows& rows, int failures);

// What was level, upright or tangent, but isn't in the solution, has no say there any more; false when all is.
bool LetLean(EquationSolver& solver, const EquationSolver& solved);

// Sides reach as far as what ends on them, which may be anywhere there.
void AddReach(EquationSolver& solver, const std::vector<SketchWay>& ways);

// Of sides that were drawn exactly level or upright: the coordinates in which both ends are equal.
Rows FindLevelSides(const std::vector<SketchWay>& ways);

// The sides of a part that run alike or square to others there. What can't move at all belongs to every part.
std::vector<SketchWay> FindEvenSides(const EquationSolver& part, const EquationSolver& all,
                                     const std::vector<SketchWay>& ways);
void HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& sides);
size_t CountTurned(const EquationSolver& solved, const std::vector<SketchWay>& sides);

} // namespace kyx
