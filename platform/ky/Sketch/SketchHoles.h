// The outlines that the sides of a sketch make, and the holes in them.
#pragma once

#include "ky/Sketch/SketchWay.h"

#include <algorithm>
#include <functional>

namespace kyx {

struct Range // along an axis
{
    double from, to;

    double GetSize() const { return to - from; }
    double GetMiddle() const { return (from + to) / 2; }
};

// What a variable has: now, or in the shape as drawn.
using SketchValues = std::function<double(EquationSolver::Variable)>;

// Where something ends along an axis.
struct SketchEnd
{
    std::vector<EquationSolver::Variable> variables;
    EquationSolver::Equation place;
};

// Sides in a plane that hang together in a ring, or a circle.
struct SketchOutline
{
    using Variable = EquationSolver::Variable;
    using Box = std::array<Range, 2>;

    std::vector<const SketchWay*> sides;

    bool IsCircle() const { return sides[0]->kind == SketchWay::Kind::Circle; }
    bool IsRegular() const; // with more than four sides, by eye
    bool IsCurvedSlot() const
    {
        return std::ranges::all_of(sides, [](auto* side) { return side->kind == SketchWay::Kind::Arc; });
    }
    const SketchWay* FindBore() const; // its circle, or an arc of one that has a keyway or flats
    const SketchWay* FindHub(const PkGePoint3d& middle) const; // a round end that was drawn about that
    PkGePoint3d GetMiddle() const;                             // of its corners, as drawn
    std::vector<Variable> GetCoordinates(size_t axis) const;   // without their doubles
    std::vector<Variable> GetPlaces(size_t axis) const;        // with the centres of arcs
    // These lie about the middle of a bore, whatever its keyway or flats, or a hexagon. Other openings have none.
    std::vector<Variable> FindMiddle(size_t axis) const;
    Range GetRange(size_t axis, const SketchValues& get) const;
    double GetRadius(const SketchValues& get) const; // of a circle, or the round ends of a slot
    Box GetBox(const SketchValues& get) const { return {GetRange(0, get), GetRange(1, get)}; }
    SketchEnd FindEnd(size_t axis, int sign, const SketchValues& drawn) const; // the lower or upper one of its range
    bool Crosses(const SketchOutline& other, const SketchValues& get, const SketchValues& getOther) const;
};
std::vector<SketchOutline> FindRings(const std::vector<SketchWay>& ways);

// An outline that was drawn in another one.
struct SketchHole
{
    const SketchOutline* outline;
    const SketchOutline* around; // empty where outlines in no other one are asked, too (SketchSystem::FindShape)

    bool IsWithin(const SketchValues& get) const;
};
// A circle around them has no sides from which they would keep a distance.
std::vector<SketchHole> FindHoles(const std::vector<SketchOutline>& outlines, const SketchValues& drawn,
                                  bool alsoInCircles = false);

// What is looked at where equal ones belong together.
struct DrawnHole
{
    DrawnHole(const SketchOutline& outline, const std::vector<SketchHole>& holes, const SketchValues& drawn);
    double GetWidth() const { return std::min(size.x, size.y); }
    bool IsInRoundEnd() const; // which has its own place
    bool IsLike(const DrawnHole& other) const;

    const SketchOutline *outline, *around = nullptr;
    PkGePoint3d middle; // of a bore, whatever its keyway
    PkGeVector3d size;
};

// Some leave their outline now, or cross each other.
bool HasLostHoles(const std::vector<SketchWay>& ways, const SketchValues& drawn, const SketchValues& now);

} // namespace kyx
