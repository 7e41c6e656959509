/*
 * Computes handle, center and arc direction for rotating a triad about its start, from the start
 * and pending transforms and the current angle. The offsets are along the axes of the start and
 * count from the pending place.
 */
#include "Command/Triad/TriadSphereRotateGeometry.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadModifierImpl.h"

#include <cmath>

QVxTriadSphereRotateGeometry ComputeSphereRotateGeometry(const QVxTriadModifierImpl& triad)
{
    QVxTriadSphereRotateGeometry geometry;
    // If the triad is neither rotated nor has a radius to grab, the geometry keeps its defaults.
    if (!triad.IsSphereRotated() && !(triad.SelectableTriadSegments() & WAxTriadTypes::eDragRadius))
        return geometry;

    const PkGeMatrix3d& start = triad.GetOriginalXfromOfTriad();
    const PkGeMatrix3d& pending = triad.GetPendingXformOfTriad();
    const PkGeVector3d way = pending.translation() - start.translation();
    geometry.displayFlags = triad.GetTriadDisplayFlags();
    geometry.radius = way.length();
    geometry.angle = triad.GetRotateSphereValue();
    geometry.isShown = triad.IsSphereRotated();

    PkGeVector3d wayInTriad = way, wayInStart = way;
    wayInTriad.transformBy(pending.inverse());
    wayInStart.transformBy(start.inverse());
    const bool isMirrored = geometry.displayFlags & QVxTriadDisplayFlag::Displacement && wayInTriad.x < 0;
    const double sign = isMirrored ? -1 : 1;
    // A displacement towards negative x keeps its side through a negative radius: a way of -5 at
    // angle 0 puts the handle at x = -5, so its offset from the pending place is 0.
    const double radius = sign * geometry.radius, cosine = std::cos(geometry.angle), sine = std::sin(geometry.angle);
    geometry.handleOffset = PkGeVector3d(radius * cosine, radius * sine, 0) - wayInStart;
    geometry.centerOffset = -wayInStart;
    // This is the tangent at the handle: along y at angle 0, reversed when mirrored.
    geometry.arcDirection = PkGeVector3d(-sine, cosine, 0) * sign;
    return geometry;
}
