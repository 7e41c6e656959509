// Shows what was picked, and what would be made of it: planes as rectangles as large as the part around them, lines as
// segments, points as points. The graphics are items that are added to display lists.
#pragma once

#include "VOData/DisplayList.h"
#include "VOData/Selection.h"
#include "pkge232/Curves3d.h"

// In the coordinates of the part that is edited. The margin is a part of the size of what a plane or line is fitted to,
// added on each side.
void AddSelectionPreviewGraphics(const SmartPtr<VOxSelection>& selection, const TQuRef<VOxDisplayList>& list,
                                 double margin);

// The rectangle that the box covers on the plane.
void AddPlanePreview(const TQuRef<VOxDisplayList>& list, const PkGePlanarEnt& plane, const BBox& box, double margin,
                     const PkGeMatrix3d& placement = PkGeMatrix3d::kIdentity);

// A translucent area inside a convex outline, whose last point is the first one again.
void AddPreviewFill(const TQuRef<VOxDisplayList>& list, const std::vector<PkGePoint3d>& outline);
