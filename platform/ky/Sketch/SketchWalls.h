// The walls between the round holes of a sketch and its sides.
#pragma once

#include "ky/Sketch/SketchWay.h"

namespace kyx {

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
    bool Faces(const SketchWall& other) const;      // lines with the hole between them
    bool IsOpposite(const SketchWall& other) const; // the hole lies in the middle, also between round ends
};
std::vector<SketchWall> FindWalls(const SketchWay& hole, const std::vector<const SketchWay*>& sides);

} // namespace kyx
