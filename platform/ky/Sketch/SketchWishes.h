// What a sketch keeps of the shape in which it was drawn, where its values leave that open:
// 1. Sides that were level or upright stay so, and what was tangent. Then the others keep their direction, too. Only
//    one that is square or parallel to no other turns when more would change without that, as where a trapezoid gets a
//    longer top; to a slant a small one elsewhere is none. The two sides of a bar, with its end, turn together, and a
//    slanted web as such a side does, also when a hand drew it a little wider at one end. So do those of an arm with an
//    eye, though it gets narrower. The bores in a bar turn with it. What has to lean keeps its length.
// 2. Nothing vanishes or passes what it faces, and sides in one line with the wall between them stay in it.
// 3. As few lengths and distances between facing sides as can be change, and rather long ones: so walls keep their
//    thickness, also between a side and a round hole. Of equal ones the first that was drawn stays. What was drawn
//    within an outline gives way to that: walls get thicker inwards.
// Above all, what was drawn onto a side stays on it (ky/Sketch/EndsOnSides.h).
// Arcs are held as sides are, and by what they join (ky/Sketch/SketchRounds.h). What was drawn in the middle of a round
// end stays there, bore or not.
#pragma once

#include "ky/EquationSolver.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <cmath>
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

// From one point to another: x, y and z of the first, then of the second.
struct SketchWay
{
    using Ends = std::array<EquationSolver::Variable, 6>;

    Ends ends{};
    PkGePoint3d start{}, end{}; // as drawn
    double size = 0;            // with one it changes as one of that length would, and in all directions alike
    enum class Kind
    {
        Other,
        Line,
        Arc, // from end to end of one in a plane
        Circle
    } kind = Kind::Other;
    std::array<EquationSolver::Variable, 2> center{}; // of an arc, or a circle, whose way is its radius
    PkGePoint3d middle{};                             // of an arc: where that was drawn
    bool isConstruction = false;
    bool isWithin = false;          // another outline
    bool keepsSize = false;         // since that outline only has it somewhere
    bool holdsHoles = false;        // that would have left it, or nearly
    std::array<bool, 2> isAtBore{}; // which it goes along with, along that axis (ky/Sketch/BoltHoles.h)

    // The x of its ends, which tells the points.
    EquationSolver::Variable StartsAt() const { return ends[0]; }
    EquationSolver::Variable EndsAt() const { return ends[3]; }
    EquationSolver::Variable RadiusOfCircle() const { return ends[3]; }
    // Of arcs that were drawn about one point, by eye: each may have its own there.
    bool HasCenterOf(const SketchWay& other) const;
    bool IsHalfRoundByEye() const;
    bool IsHalfRound() const // as the ends of slots are
    {
        return kind == Kind::Arc && middle.distanceTo(start + (end - start) / 2) < PkGeContext::gTol.equalPoint();
    }
};

bool IsUpright(const SketchWay& way); // or level

// Where they have led to no shape, what has to shrink may do so more, and no side passes another one.
using Rows = std::vector<std::pair<EquationSolver::Variable, EquationSolver::Variable>>;
void AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, const Rows& rows, int failures);

// What was level, upright or tangent, but isn't in the solution, has no say there any more; false when all is.
bool LetLean(EquationSolver& solver, const EquationSolver& solved);

// Sides reach as far as what ends on them, which may be anywhere there.
void AddReach(EquationSolver& solver, const std::vector<SketchWay>& ways);

// Between a round hole and a side that runs beside it, or an arc around it, as drawn.
struct SketchWall
{
    const SketchWay* side;
    std::vector<EquationSolver::Variable> ends; // the points of the side, or an arc's centre and start, and the hole
    enum                                        // where these stand there
    {
        Start = 0,
        End = 2,
        Center = 4,
        Radius = 6
    };
    PkGeVector3d across;
    double along;          // the side, from its start to where the hole lies beside it
    double distance;       // of the centre
    bool isThin = false;   // what is much thicker than the hole is wide only lies there, and so do slanted sides
    bool isBore = false;   // of a round end: it lies over the centre of that arc
    bool isAtBore = false; // the hole is, across the side, and has its place from that

    PkGeVector3d GetWay(const double* v) const { return {v[End] - v[Start], v[End + 1] - v[Start + 1], 0}; }
    PkGeVector3d GetPlace(const double* v) const // from the start of the side, or the centre of the arc
    {
        return {v[Center] - v[Start], v[Center + 1] - v[Start + 1], 0};
    }
    double GetDistance(const double* v) const;
    double GetThickness(const double* v) const { return GetDistance(v) - v[Radius]; }
    // Along the side, from its start: where the hole was drawn, unless both ends have gone the same way. Then it goes
    // along with the one that has gone less far.
    double FindPlaceAlong(const double* v) const;
    bool Faces(const SketchWall& other) const;      // with the hole between them
    bool IsOpposite(const SketchWall& other) const; // with the hole in the middle there
};
std::vector<SketchWall> FindWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides);

// Of sides that were drawn exactly level or upright: the coordinates in which both ends are equal.
Rows FindLevelSides(const std::vector<SketchWay>& ways);

// The sides of a part that run alike or square to others there. What can't move at all belongs to every part.
std::vector<SketchWay> FindEvenSides(const EquationSolver& part, const EquationSolver& all,
                                     const std::vector<SketchWay>& ways);
void HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& sides);
size_t CountTurned(const EquationSolver& solved, const std::vector<SketchWay>& sides);

// Arcs run counterclockwise: of their circle they are what lies to the right of the way from end to end.
inline bool IsOnArcSide(const PkGePoint3d& start, const PkGePoint3d& end, const PkGePoint3d& point)
{
    const PkGeVector3d way = end - start, place = point - start;
    return way.x * place.y - way.y * place.x < 0;
}
bool IsWithin(const std::vector<const SketchWay*>& outline, const PkGePoint3d& point); // as drawn

} // namespace kyx
