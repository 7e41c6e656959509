/*
 * Breaks geometry down into plain values that a node can keep, and builds it anew from them. The
 * kind decides what the origin, the two vectors and the angles mean, so the constructor and
 * GetGeometry must agree on it. Ask CanHold first: the constructor passes over other classes
 * without a word.
 */
#include "ky/WorkFeature/PlacedGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxPlacedGeometry, KYxNode)

bool KYxPlacedGeometry::CanHold(const PkGeEntity3d& geometry)
{
    // The same classes as in the constructor; a new one needs a branch in both, and a kind in
    // GetGeometry.
    return dynamic_cast<const PkGePosition3d*>(&geometry) || dynamic_cast<const PkGeLinearEnt3d*>(&geometry) ||
           dynamic_cast<const PkGePlanarEnt*>(&geometry) || dynamic_cast<const PkGeEllipArc3d*>(&geometry) ||
           dynamic_cast<const VYxSurface*>(&geometry);
}

KYxPlacedGeometry::KYxPlacedGeometry() = default;

KYxPlacedGeometry::KYxPlacedGeometry(const PkGeEntity3d& geometry)
{
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&geometry))
        m_origin = point->point3d();
    else if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(&geometry)) {
        m_kind = line->hasEnds() ? EKind::Segment : EKind::Line;
        m_origin = line->hasEnds() ? line->startPoint() : line->pointOnLine();
        // A segment keeps its length here: from (1,0,0) to (4,0,0) gives (3,0,0), which
        // GetGeometry adds to the origin again. A line keeps just its direction.
        m_x = line->hasEnds() ? line->endPoint() - line->startPoint() : line->direction();
    } else if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(&geometry)) {
        PkGePoint3d origin;
        PkGeVector3d x, y;
        plane->getCoordSystem(origin, x, y);
        m_kind = EKind::Plane;
        m_origin = origin;
        m_x = x;
        m_y = y;
    } else if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&geometry)) {
        m_kind = EKind::Arc;
        m_origin = arc->center();
        // Vectors from the centre to the curve, so their lengths are the radii: 4 and 2 for an
        // ellipse of these half axes. The angles apart tell which piece of it is meant.
        m_x = arc->evalPoint(0) - arc->center();
        m_y = arc->evalPoint(std::numbers::pi / 2) - arc->center();
        m_start = arc->startAng();
        m_end = arc->endAng();
    } else if (const auto* surface = dynamic_cast<const VYxSurface*>(&geometry)) {
        m_kind = EKind::Surface;
        m_surface = surface->Write();
    }
}

// Makes a new object at each call, which the caller owns.
std::unique_ptr<PkGeEntity3d> KYxPlacedGeometry::GetGeometry() const
{
    switch (m_kind) {
    case EKind::Segment:
        return std::make_unique<PkGeLineSeg3d>(m_origin, m_origin.Get() + m_x);
    case EKind::Line:
        return std::make_unique<PkGeLine3d>(m_origin, m_x);
    case EKind::Plane:
        return std::make_unique<PkGePlane>(m_origin, m_x, m_y);
    case EKind::Arc:
        return std::make_unique<PkGeEllipArc3d>(m_origin, m_x, m_y, m_start, m_end);
    case EKind::Surface:
        return VYxSurface::Read(m_surface);
    case EKind::Point:
        break;
    }
    return std::make_unique<PkGePosition3d>(m_origin);
}
