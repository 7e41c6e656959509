// Takes points from the world to the pixels of a picture and back, without loss beyond that of the arithmetic.
#pragma once

#include "pkge232/Curves3d.h"

// A device point has its pixel in x and y, from the upper left corner, and in z its distance from the eye along the
// view direction.
struct JOxViewTransform
{
    PkGePoint3d eye;
    PkGeVector3d right, up, direction;
    double centerX = 0, centerY = 0; // the pixel that the eye looks at
    double scale = 1;                // pixels for a length, at the target
    double targetDistance = 0;       // for a perspective; 0 for a parallel projection

    bool IsPerspective() const { return targetDistance > 0; }
    double PixelsPerLength(double distance) const
    {
        return IsPerspective() ? scale * targetDistance / distance : scale;
    }
    // What is nearer has no place in a perspective; a parallel projection shows what is behind the eye as well.
    double GetNearestDistance() const;

    PkGePoint3d ToDevice(const PkGePoint3d& world) const;
    PkGePoint3d ToWorld(const PkGePoint3d& device) const;
    PkGeLine3d GetRay(double x, double y) const; // all that lies under a pixel, going away from the viewer
};
