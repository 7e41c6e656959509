// Where a face lies on its solid, for what was put on it: when the face goes elsewhere that goes along, and when it
// only grows everything keeps its place.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

#include <optional>
#include <vector>

namespace kyx {

struct FaceReach
{
    PkGePoint3d from = BBox().Min(), to = BBox().Max();
    PkGePoint3d solidFrom = BBox().Min(), solidTo = BBox().Max(); // without what stands before a flat face

    bool IsEmpty() const { return BBox(from, to).IsEmpty(); }
    bool operator==(const FaceReach&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, FaceReach& reach)
    {
        archive(reach.from, reach.to, reach.solidFrom, reach.solidTo);
    }
};

struct FaceSide
{
    FaceReach reach;
    PkGeVector3d normal; // of a flat face
    // Of an arm's side the end from which the arm goes out: 0 where the side begins, 1 where it ends. Only that of
    // the side as it is now counts, so it isn't in files.
    std::optional<double> bend;

    bool operator==(const FaceSide&) const = default;

    template <class Archive> friend void TQuFields(Archive& archive, FaceSide& side)
    {
        archive(side.reach, side.normal);
    }
};

// Of the face as it was made there, or of which it is a piece. Empty when nothing made it there.
FaceSide FindSide(const VYxBODY& made, const _GeomId& face, const PkGeMatrix3d& toGround);

// A wall that ends a flat face round, as that of a lever, or that of a bore in it. What was put in its middle belongs
// to it, not to the face, and goes along with its axis.
struct RoundWall
{
    PkGePoint3d middle; // on the face
    double radius = 0;
    _GeomId name;
};
std::vector<RoundWall> FindRoundWalls(const VYxBODY& body, const _GeomId& face);
FaceSide FindAxis(const VYxBODY& made, const _GeomId& wall, const PkGeMatrix3d& toGround); // empty for a flat one

// That a place on it goes. When the face has turned about Z the place stays as far from the end about which that has
// turned, and on a slanted arm always as far from its bend. But the middle of a slanted side stays the middle.
PkGeVector3d FindWay(const FaceSide& before, const FaceSide& now, const PkGePoint3d& place);

} // namespace kyx
