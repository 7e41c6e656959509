// Colours faces of a body by how steep they are or how they bend, or with mirrored stripes. The body's display list
// takes the result in a VOxFaceColoringPrimAttr.
#pragma once

#include "VOData/FaceColoring.h"
#include "Vy-Qoj/Curvature.h"

#include <functional>
#include <memory>
#include <span>

// All faces are of one version of a body; without any there is nothing to show, and the answer is null. The longest
// facet is a length, 0 for any.
namespace QVxAnalysisColoring {
using Coloring = std::shared_ptr<const VOxFaceColoring>;
using CurvatureValue = std::function<double(const VYxCurvatures&)>; // such as &VYxCurvatures::GetMean

// Angles in radians. The pull direction is one of the part.
Coloring ByDraft(std::span<const VYxFACE> faces, const PkGeVector3d& pull, const VOxValueScale& scale,
                 double longestFacet = 0);
Coloring ByCurvature(std::span<const VYxFACE> faces, const CurvatureValue& value, const VOxValueScale& scale,
                     double longestFacet = 0);
Coloring WithStripes(std::span<const VYxFACE> faces, const VOxMirroredStripes& stripes, double longestFacet = 0);
} // namespace QVxAnalysisColoring
