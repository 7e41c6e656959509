// The curves and surfaces of edges, loops and faces as entities of the geometry library.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"

namespace vyx {

// Straight edges give segments, round ones arcs. Null for an empty handle, and for a loop that the kernel can't join.
std::unique_ptr<PkGeCurve3d> make_curve3d(const VYxEDGE& edge);
std::unique_ptr<PkGeCurve3d> make_curve3d(const VYxLOOP& loop);

// A plane, or the whole surface on which the face lies. Its normals point to the outside of the body.
std::unique_ptr<PkGeSurface> make_surface(const VYxFACE& face);

} // namespace vyx
