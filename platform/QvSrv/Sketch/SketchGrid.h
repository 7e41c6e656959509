// The grid of plane sketches, as the settings of a document have it.
#pragma once

#include "pkge232/Geometry2d.h"

class TQuDatabase;

struct QVxSketchGrid
{
    PkGeVector2d step; // an axis with the step 0 has no grid
    int stepsPerLine = 1;
    int linesPerThickOne = 1;

    explicit QVxSketchGrid(const TQuDatabase& database);
    // From line to line along an axis with that step, where a pixel is so long. Where the lines would be too close only
    // the thick ones are left, and so on.
    double GetLineDistance(double step, double pixel) const;
    PkGeVector2d GetSeenStep(double pixel) const; // the distance of lines where steps are too small to be seen
    // To the nearest step that is seen.
    PkGePoint2d Snap(const PkGePoint2d& place, double pixel) const;
};
