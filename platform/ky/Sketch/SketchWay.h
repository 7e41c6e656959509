// The sides of a sketch as they were drawn, and how they lie to each other.
#pragma once

#include "ky/EquationSolver.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <vector>

namespace kyx {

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
    bool isTyped = false;    // and meant as it stands
    bool isWithin = false;   // another outline
    bool keepsSize = false;  // since that outline only has it somewhere
    bool holdsHoles = false; // that would have left it, or nearly
    // Along an axis (ky/Sketch/BoltHoles.h):
    std::array<bool, 2> holdsBolts{}; // of a bore, or a window, in the middle of some
    std::array<bool, 2> isAtBore{};   // which it goes along with

    PkGeVector3d GetWay() const { return end - start; }
    PkGeVector3d GetDirection() const { return GetWay().normal(); }
    PkGePoint3d GetCenter() const { return start + GetWay() / 2; }
    double GetLength() const { return start.distanceTo(end); }
    double GetRadius() const { return kind == Kind::Circle ? GetLength() : middle.distanceTo(start); }
    // The x of its ends, which tells the points.
    EquationSolver::Variable StartsAt() const { return ends[0]; }
    EquationSolver::Variable EndsAt() const { return ends[3]; }
    EquationSolver::Variable RadiusOfCircle() const { return ends[3]; }
    // Of arcs that were drawn about one point, by eye: each may have its own there.
    bool HasCenterOf(const SketchWay& other) const;
    bool IsHalfRoundByEye() const;
    bool IsInMiddleOf(const SketchWay& arc) const;  // a bore that covers its centre
    bool GoesOnRound(const SketchWay& other) const; // both arcs were drawn as parts of one circle, also with gaps
    bool IsHalfRound() const                        // as the ends of slots are
    {
        return kind == Kind::Arc && middle.distanceTo(start + (end - start) / 2) < PkGeContext::gTol.equalPoint();
    }
};

std::vector<const SketchWay*> ToPointers(const std::vector<SketchWay>& ways);

bool RunsAlongAxis(const SketchWay& way);
bool AreJoined(const SketchWay& one, const SketchWay& other);
bool RunsAlike(const SketchWay& one, const SketchWay& other);
// Square to no other side, nor parallel.
bool IsAlone(const SketchWay& way, const std::vector<const SketchWay*>& ways);
// The two sides of a slanted web or arm, which a hand draws less parallel.
bool BoundWeb(const SketchWay& one, const SketchWay& other, const std::vector<const SketchWay*>& ways);
// A slanted side between a level and an upright one that is no longer than these, as that of a gusset would be, nor
// equal to both, as that of an octagon.
bool CutsCorner(const SketchWay& side, const std::vector<const SketchWay*>& sides);

// Arcs run counterclockwise: of their circle they are what lies to the right of the way from end to end.
inline bool IsOnArcSide(const PkGePoint3d& start, const PkGePoint3d& end, const PkGePoint3d& point)
{
    const PkGeVector3d way = end - start, place = point - start;
    return way.x * place.y - way.y * place.x < 0;
}
bool IsWithin(const std::vector<const SketchWay*>& outline, const PkGePoint3d& point); // as drawn

} // namespace kyx
