// The plane, axis or point by which a constraint holds a component.
#pragma once

#include "ky/Assembly/AssyBody.h"
#include "ky/Assembly/InterfaceUtil.h"

#include <optional>
#include <vector>

struct KYxWorkReference;

struct KYxAssyGeometry
{
    KYxInterfaceUtil::EGeometryKind kind = KYxInterfaceUtil::Point;
    PkGePoint3d origin{};     // on the plane or the axis, or the point itself
    PkGeVector3d direction{}; // where the plane looks, or along the axis; points and spheres have none
    double radius = 0;        // of what is round
    bool isHollow = false;    // a hole, or its rim
    PkGeVector3d turn{};      // what FindTurn or FindSide of KYxAssyRule said when it could; null before

    // In the coordinates of the component that has the reference. Nothing while the geometry is missing, and for what
    // no constraint holds.
    static std::optional<KYxAssyGeometry> Find(const KYxWorkReference& reference);
    // Where a partner is to be expected, seen from that point of the geometry.
    static PkGeVector3d GetSide(const KYxWorkReference& reference, const PkGePoint3d& point);

    bool IsPlane() const { return kind == KYxInterfaceUtil::Plane; }
    // What users type has a last digit, so holes of two parts fit each other no better than this.
    static constexpr double kFit = 1e-6;
    bool IsAt(const KYxAssyGeometry& other, double tolerance = kFit) const
    {
        return origin.distanceTo(other.origin) <= tolerance && (direction - other.direction).length() <= tolerance;
    }
    KYxAssyGeometry TransformedBy(const PkGeMatrix3d& matrix) const;
    // What brings the body's geometry to the other one, which is of the same kinds: as near as the sizes let it.
    static PkGeMatrix3d FindMove(const KYxAssyBody& body, const std::vector<KYxAssyGeometry>& from,
                                 const std::vector<KYxAssyGeometry>& to);
};
