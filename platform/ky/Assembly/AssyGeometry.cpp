#include "ky/Assembly/AssyGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/WorkFeatures.h"

namespace {
std::unique_ptr<PkGeEntity3d> FindEntity(const KYxWorkReference& reference)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> found;
    return kyx::GetPresentGeometry(reference, found) && found.size() == 1 ? std::move(found.front()) : nullptr;
}

// The normal of an edge tells nothing, but the flat or conical face beside it does: the rim of a hole looks out of it,
// at either end. Of a cylinder it hears nothing.
PkGeVector3d GetSideOfCircle(const KYxWorkReference& reference, const PkGeCircArc3d& circle)
{
    const auto body = TQuRefCast<KYxBody>(reference.node);
    const VYxENTITY edge = body ? body->FindEntity(reference.entity) : VYxENTITY();
    const PkGePoint3d point = circle.evalPoint(circle.startAng());
    double sum = 0;
    for (const VYxFACE& face : vyx::get_all_faces(edge))
        sum += vyx::make_surface(face)->normalAt(point).dotProduct(circle.normal());
    return sum < 0 ? -circle.normal() : circle.normal();
}
} // namespace

std::optional<KYxAssyGeometry> KYxAssyGeometry::Find(const KYxWorkReference& reference)
{
    if (const auto seen = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        const auto there = Find({seen->GetNode(), reference.entity, reference.isMidpoint});
        return there ? std::optional(there->TransformedBy(seen->GetPath().EffectiveTransform())) : std::nullopt;
    }
    const std::unique_ptr<PkGeEntity3d> entity = FindEntity(reference);
    const uint32_t kind = entity ? KYxInterfaceUtil::GetGeometryKind(*entity) : 0;
    KYxAssyGeometry geometry{.kind = static_cast<KYxInterfaceUtil::EGeometryKind>(kind)};
    switch (kind) {
    case 0:
        return std::nullopt;
    case KYxInterfaceUtil::Point:
        geometry.origin = static_cast<const PkGePosition3d&>(*entity).point3d();
        break;
    case KYxInterfaceUtil::Line: {
        const auto& line = static_cast<const PkGeLinearEnt3d&>(*entity);
        geometry.origin = line.pointOnLine();
        geometry.direction = line.direction();
        break;
    }
    case KYxInterfaceUtil::Circle: {
        const auto& circle = static_cast<const PkGeCircArc3d&>(*entity);
        geometry.origin = circle.center();
        geometry.direction = GetSideOfCircle(reference, circle);
        geometry.radius = circle.radius();
        break;
    }
    case KYxInterfaceUtil::Plane: {
        const auto& plane = static_cast<const PkGePlanarEnt&>(*entity);
        geometry.origin = plane.pointOnPlane();
        geometry.direction = plane.normal();
        break;
    }
    default: {
        const vyx::SurfaceEquation surface = static_cast<const VYxSurface&>(*entity).GetEquation();
        geometry.origin = surface.origin;
        geometry.direction = kind == KYxInterfaceUtil::Sphere ? PkGeVector3d() : surface.axis;
        geometry.radius = surface.radius;
    }
    }
    return geometry;
}

PkGeVector3d KYxAssyGeometry::GetSide(const KYxWorkReference& reference, const PkGePoint3d& point)
{
    const std::unique_ptr<PkGeEntity3d> entity = FindEntity(reference);
    if (const auto* surface = dynamic_cast<const PkGeSurface*>(entity.get()))
        return surface->normalAt(point);
    const auto geometry = Find(reference);
    return geometry && !geometry->direction.isZeroLength() ? geometry->direction : PkGeVector3d::kZAxis;
}

KYxAssyGeometry KYxAssyGeometry::TransformedBy(const PkGeMatrix3d& matrix) const
{
    return {.kind = kind,
            .origin = matrix * origin,
            .direction = matrix * direction,
            .radius = radius,
            .turn = matrix * turn};
}
