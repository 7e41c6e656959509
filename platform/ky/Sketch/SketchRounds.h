// How the arcs of a sketch go over into what they join. What was drawn tangent stays so, and a line between two arcs is
// as long as it would be without them: between corners that have got a radius it reaches to where they would be sharp,
// between round ends, as those of a lever, from centre to centre.
#pragma once

#include "ky/Sketch/SketchWishes.h"

#include <map>
#include <optional>

namespace kyx {

// Where an arc is tangent to a line or another arc, or nearly so when a hand has drawn it.
struct SketchBend
{
    const SketchWay *arc, *other;
    EquationSolver::Variable joint; // the first of its coordinates
    std::vector<EquationSolver::Variable> variables;
    EquationSolver::Equation off; // by how far it isn't, along the larger one's radius
    double drawn;                 // so far

    bool IsSlanted() const; // neither level nor upright there
    double GetMissing(const double* v) const { return off(v) - drawn; }
    bool IsKept(const double* v) const;
};

class SketchRounds
{
public:
    explicit SketchRounds(const std::vector<SketchWay>& ways);
    const std::vector<SketchBend>& GetBends() const { return m_bends; }
    bool IsRounded(const SketchWay& way, bool atEnd) const { return Next(way, atEnd); }
    bool IsRounded(const SketchWay& way) const { return IsRounded(way, false) && IsRounded(way, true); }

    // The way from centre to centre, where a curve between two rounds has its direction from them: as the side of a
    // lever, or the flank of a cam.
    std::optional<SketchWay> FindSpan(const SketchWay& way) const;
    bool JoinsSpan(const SketchWay& arc) const;
    bool HasPlace(const SketchWay& arc) const;           // it doesn't only round a corner off
    bool HasPlaceFromOthers(const SketchWay& arc) const; // as that of a corner and the ends of a curved slot
    // From its centre to where it begins, or that of a curved slot to the centre line.
    SketchWay FindRadius(const SketchWay& arc) const;
    // The round ends of slanted slots, whose radii differ by less than this part.
    std::vector<std::pair<const SketchWay*, const SketchWay*>> FindSlots(double nearly) const;
    bool IsAround(const SketchWay& hole, const SketchWay& side) const; // with an arc at its end, about the same centre

    // Where a line would begin and end without the arcs that round its corners off, as drawn.
    std::pair<PkGePoint3d, PkGePoint3d> FindCorners(const SketchWay& line) const;
    struct Length
    {
        std::vector<EquationSolver::Variable> variables;
        EquationSolver::Equation measure;
        double drawn;
    };
    Length FindLength(const SketchWay& way) const; // from corner to corner

private:
    double GetBeyond(const SketchWay& way, bool atEnd) const; // its end lies the corner: so many radii of the arc
    const SketchWay* Next(const SketchWay& way, bool atEnd) const;

    std::vector<SketchBend> m_bends;
    std::map<std::pair<const SketchWay*, EquationSolver::Variable>, const SketchWay*> m_next;
};

} // namespace kyx
