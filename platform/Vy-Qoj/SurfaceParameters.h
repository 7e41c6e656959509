// The parameters of surfaces: how a surface runs between them.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/Geometry3d.h"

#include <optional>
#include <vector>

struct VYxSurfaceRange // of the parameters that a face covers
{
    double uLow = 0, uHigh = 0, vLow = 0, vHigh = 0;
};

struct VYxSurfacePoint
{
    PkGePoint3d point;
    PkGeVector3d alongU, alongV; // the first derivatives
};

namespace vyx {
bool is_SplineFace(const VYxFACE& face);                          // of free shape
std::optional<VYxSurfaceRange> get_uv_range(const VYxFACE& face); // none when the surface has no such end
std::optional<VYxSurfacePoint> eval_surface(const VYxFACE& face, double u, double v);
// So many points at equal steps over the range of the face, where the one parameter keeps its value. Empty when the
// surface has no such line.
std::vector<PkGePoint3d> uv_param_line(const VYxFACE& face, bool isOfU, double value, size_t count);
} // namespace vyx
