// Where a face lies on its solid, for what was put on it: when the face goes elsewhere that goes along, and when it
// only grows everything keeps its place.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

namespace kyx {

struct FaceReach
{
    PkGePoint3d from = BBox().Min(), to = BBox().Max();
    PkGePoint3d solidFrom = BBox().Min(), solidTo = BBox().Max();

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
};

// Of the face as it was made there, or of which it is a piece. Empty when nothing made it there.
FaceSide FindSide(const VYxBODY& made, const _GeomId& face, const PkGeMatrix3d& toGround);
inline FaceReach FindReach(const VYxBODY& made, const _GeomId& face, const PkGeMatrix3d& toGround)
{
    return FindSide(made, face, toGround).reach;
}
PkGeVector3d FindWay(const FaceReach& before, const FaceReach& now);
// That a place on it goes. When it has turned about Z the place stays as far from its ends; or from one of them, when
// it has another length.
PkGeVector3d FindWay(const FaceSide& before, const FaceSide& now, const PkGePoint3d& place);

} // namespace kyx
