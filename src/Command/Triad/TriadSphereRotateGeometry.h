// The arc on which a triad turns about the place where it started.
#pragma once

#include "pkge232/Geometry3d.h"

#include <cstdint>

class QVxTriadModifierImpl;

// In the axes of the place where it started, from the place to which it was moved.
struct QVxTriadSphereRotateGeometry
{
    double radius = 0;
    PkGeVector3d handleOffset; // of the point of the arc at the angle
    PkGeVector3d centerOffset;
    double angle = 0;
    bool isShown = false;
    PkGeVector3d arcDirection; // along the arc, at the handle
    uint32_t displayFlags = 0;
};

QVxTriadSphereRotateGeometry ComputeSphereRotateGeometry(const QVxTriadModifierImpl& triad);
