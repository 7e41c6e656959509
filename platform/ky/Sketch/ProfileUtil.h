// Finds the regions and chains that the curves of a sketch form.
#pragma once

#include "JAx/Result.h"
#include "ky/Sketch/Loop.h"

namespace KYxProfileUtil {
// The smallest closed loops, which don't contain each other unless they stand apart. Curves are cut where others end on
// them, not where they only cross. Construction geometry bounds nothing. The loops go counterclockwise.
JAxResult GetLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops);

// The chains that are neither closed nor branched.
JAxResult GetOpenLoopsInSketch(const TQuRef<KYxPlanarSketch>& sketch, std::vector<KYxLoopPtr>& loops);
} // namespace KYxProfileUtil

namespace KYxGeomUtil {
// The way through a curve of a space sketch, as far as exactly one curve goes on. Empty for construction geometry.
std::vector<KYxCurve3Traversal> Get3dPathFromCurve(const TQuRef<KYxCurve3>& curve);
} // namespace KYxGeomUtil
