// What sketches lie on: its corners and edges, and that it is another one, though it has the same name.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Object.h"
#include "pkge232/Geometry3d.h"

#include <map>
#include <vector>

class KYxPlanarSketch;
class KYxPlane;
class KYxTemplateCopy;

namespace kyx {
class SketchSystem;

// The plane looks elsewhere, since the user has made it from something else: sketches on it, and on what was extruded
// there, stand upright again, as on another face.
void PutSketchesAnew(const KYxPlane& plane);
// Of the face on which the sketch lies, as the steps before it have left that. In the part.
std::vector<PkGePoint3d> FindCornersBelow(const KYxPlanarSketch& sketch);
} // namespace kyx

// The points of a sketch that were drawn on an edge of its ground: they go along when an earlier step moves that.
class KYxSketchBorders : public KYxAttribute
{
    TQU_META(KYxSketchBorders)

public:
    KYxSketchBorders();

    static void Note(KYxPlanarSketch& sketch);                       // what is new in it
    static void Forget(KYxPlanarSketch& sketch) { Set(sketch, {}); } // it lies elsewhere
    static void Hold(const KYxPlanarSketch& sketch, kyx::SketchSystem& system);
    static void Copy(const KYxPlanarSketch& original, KYxPlanarSketch& copy, const KYxTemplateCopy& copies);

private:
    // Beyond the edge, for each point that was looked at: none for one that was drawn elsewhere.
    using Faces = std::map<uint32_t, std::vector<_GeomId>>;

    static Faces Of(const KYxPlanarSketch& sketch);
    static void Set(KYxPlanarSketch& sketch, const Faces& faces);

    TQuValue<Faces> m_faces{this, {}, "faces"};
};
