// What sketches lie on: its corners and edges, and that it is another one, though it has the same name.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Object.h"
#include "pkge232/Geometry3d.h"

#include <map>
#include <vector>

class KYxPlanarSketch;
class KYxPlane;

namespace kyx {
class SketchSystem;

// The plane looks elsewhere, since the user has made it from something else: sketches on it, and on what was extruded
// there, stand upright again, as on another face.
void PutSketchesAnew(const KYxPlane& plane);
// Of the face on which the sketch lies, as the steps before it have left that. In the part.
std::vector<PkGePoint3d> FindCornersBelow(const KYxPlanarSketch& sketch);
} // namespace kyx

// Which points of a sketch were drawn on an edge of its ground. They go along when an earlier step moves that, unless a
// value or a constraint says otherwise.
class KYxSketchBorders : public KYxAttribute
{
    TQU_META(KYxSketchBorders)

public:
    KYxSketchBorders();

    static void Note(KYxPlanarSketch& sketch); // when it was redrawn
    static void Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system);

private:
    using Faces = std::map<uint32_t, std::vector<_GeomId>>;
    TQuValue<Faces> m_faces{
        this, {}, "faces"}; // beyond the edge, for each point; none for one that was drawn elsewhere
};
