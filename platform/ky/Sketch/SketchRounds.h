// How the arcs of a sketch go over into what they join. What was drawn tangent stays so, and a line between two arcs is
// as long as it would be without them: between corners that have got a radius it reaches to where they would be sharp,
// between round ends, as those of a lever, from centre to centre. So does what leads to an eye, as the shank of a rod
// or the foot of a bearing, with fillets or without.
#pragma once

#include "ky/Sketch/SketchWay.h"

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
    bool LeavesSide(const double* v) const; // there is still something of the line, or it would run back
};

class SketchRounds
{
public:
    explicit SketchRounds(const std::vector<SketchWay>& ways);
    const std::vector<SketchBend>& GetBends() const { return m_bends; }
    const std::vector<SketchBend>& GetCorners() const { return m_corners; } // where an arc isn't tangent
    bool IsRounded(const SketchWay& way, bool atEnd) const { return Next(way, atEnd); }
    bool IsRounded(const SketchWay& way) const { return IsRounded(way, false) && IsRounded(way, true); }

    // The way from centre to centre, where a curve between two rounds has its direction from them: as the side of a
    // lever, or the flank of a cam. They needn't be tangent.
    std::optional<SketchWay> FindSpan(const SketchWay& way) const;
    bool JoinsSpan(const SketchWay& arc) const;
    // The same of an arm's other side, where this one leads from the eye to a corner: as between those of a bell crank.
    std::optional<SketchWay> FindArm(const SketchWay& line) const;
    bool RoundsOff(const SketchWay& arc) const; // a corner of a side
    bool HasPlace(const SketchWay& arc) const { return IsRounded(arc) && !RoundsOff(arc); }
    bool HasPlaceFromOthers(const SketchWay& arc) const; // as that of a corner and the ends of a curved slot
    // From its centre to where it begins, or that of a curved slot to its centre line, about which it gets wider.
    SketchWay FindRadius(const SketchWay& arc) const;
    // The round ends of slanted slots, whose radii differ by less than this part.
    std::vector<std::pair<const SketchWay*, const SketchWay*>> FindSlots(double nearly) const;
    bool IsEndAround(const SketchWay& bore, const SketchWay& arc) const; // a round end in whose middle it lies
    bool IsAround(const SketchWay& hole, const SketchWay& side) const; // with an arc at its end, about the same centre

    // A line that cuts it off, as the flats of a shaft do: the arcs where it begins and ends, which may be one.
    std::optional<std::pair<const SketchWay*, const SketchWay*>> FindFlattened(const SketchWay& line) const;
    bool HasFlat(const SketchWay& arc) const;

    struct Circle // with all its parts in the outline, as the hub of a rocker between its arms
    {
        const SketchWay* first;
        double turn; // an angle
    };
    Circle FindCircle(const SketchWay& arc) const;
    bool IsArch(const SketchWay& arc) const;   // or a recess: no more than a half round between corners
    bool IsEye(const SketchWay& arc) const;    // the outline comes back around it, and leads away at both ends
    bool HasNotch(const SketchWay& arc) const; // or a tab or keyway
    const SketchWay* FindEye(const SketchWay& line, bool atEnd) const; // to which it leads there
    // Where a line would begin and end without the arcs that round its corners off, or beside its eye, as drawn.
    std::pair<PkGePoint3d, PkGePoint3d> FindCorners(const SketchWay& line) const;
    struct Length
    {
        std::vector<EquationSolver::Variable> variables;
        EquationSolver::Equation measure;
        double drawn;
    };
    Length FindLength(const SketchWay& way) const; // between these

private:
    // What the length of a line is measured to: the corner, so many radii of the arc from the end, or the centre of an
    // eye.
    struct Beyond
    {
        const SketchWay* arc = nullptr;
        double radii = 0;
    };
    Beyond FindBeyond(const SketchWay& way, bool atEnd) const;
    struct Joined
    {
        const SketchWay* way = nullptr;
        bool isTangent = false;
    };
    Joined FindJoined(const SketchWay& way, bool atEnd) const;
    // Behind what joins it lies another arc about the same centre: as at a sheet's rolled end, or a shaft's flats.
    bool GoesOnAround(const SketchWay& arc) const;
    const SketchWay* Next(const SketchWay& way, bool atEnd) const; // that is tangent
    void AddCircle(const SketchWay& arc);

    std::vector<SketchBend> m_bends, m_corners;
    std::map<std::pair<const SketchWay*, EquationSolver::Variable>, Joined> m_joined;
    std::map<const SketchWay*, Circle> m_circles; // of arcs that end in a corner
};

} // namespace kyx
