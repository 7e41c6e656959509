/*
 * Reduces a referenced piece of geometry to a kind, an origin, a direction and a radius, and finds
 * the move that brings several such pieces of one body onto their targets. Find does the first,
 * and goes through an occurrence to the node behind it before it carries the result into the
 * assembly. FindMove turns the body first and shifts it last, since the shift depends on where the
 * turn has put the pivot.
 */
#include "ky/Assembly/AssyGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/Part/MeshFeature.h"
#include "ky/WorkFeature/WorkFeatures.h"

#include <algorithm>

namespace {
// A reference that yields several pieces gives null, just as one that yields none: there would be
// no telling which is meant.
std::unique_ptr<PkGeEntity3d> FindEntity(const KYxWorkReference& reference)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> found;
    return kyx::GetPresentGeometry(reference, found) && found.size() == 1 ? std::move(found.front()) : nullptr;
}

// The normal of an edge tells nothing, but the faces beside it do. The rim of a hole looks out of it, at either end, as
// the flat or conical one does; the round one looks to the middle.
void TakeCircle(KYxAssyGeometry& geometry, const KYxWorkReference& reference, const PkGeCircArc3d& circle)
{
    // The faces are asked at a point on the rim, as the normal of a round one differs from place
    // to place.
    PkGePoint3d point = circle.evalPoint(circle.startAng());
    PkGeVector3d sum;
    if (const auto body = TQuRefCast<KYxBody>(reference.node)) {
        for (const VYxFACE& face : vyx::get_all_faces(body->FindEntity(reference.entity)))
            sum = sum + vyx::make_surface(face)->normalAt(point);
    } else if (const auto feature = TQuRefCast<KYxMeshFeature>(reference.node)) {
        const VYxMeshBody& mesh = feature->GetMesh();
        const VYxMeshEDGE piece(vyx::find_entity(mesh, reference.entity));
        // The facets beside a piece of the edge have their normals there, so the point has to be
        // on that same piece.
        point = vyx::edge_mid_len_position(piece);
        for (const uint32_t face : mesh.GetTopology().edgeFaces[piece.index])
            sum = sum + vyx::plane_normal({mesh, face});
    }
    geometry.origin = circle.center();
    // For a hole of radius 5 around the origin, the flat face gives (0, 0, 1) and the wall (-1, 0,
    // 0) at (5, 0, 0). The sum (-1, 0, 1) looks along +Z, which becomes the direction, and its
    // product with the way from the center is -5, so it is hollow. Without faces the sum is null:
    // the circle keeps its own normal and isn't hollow.
    geometry.direction = sum.dotProduct(circle.normal()) < 0 ? -circle.normal() : circle.normal();
    geometry.radius = circle.radius();
    geometry.isHollow = sum.dotProduct(point - circle.center()) < 0;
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
    case KYxInterfaceUtil::Circle:
        TakeCircle(geometry, reference, static_cast<const PkGeCircArc3d&>(*entity));
        break;
    case KYxInterfaceUtil::Plane: {
        const auto& plane = static_cast<const PkGePlanarEnt&>(*entity);
        geometry.origin = plane.pointOnPlane();
        geometry.direction = plane.normal();
        break;
    }
    default: {
        const vyx::SurfaceEquation surface = static_cast<const VYxSurface&>(*entity).GetEquation();
        geometry.origin = surface.origin;
        // A sphere has no axis. Its null direction makes FindMove skip it when turning and shift
        // it the whole way.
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
    // What has no direction, such as a point, gets the Z axis, and so does a reference without
    // geometry.
    return geometry && !geometry->direction.isZeroLength() ? geometry->direction : PkGeVector3d::kZAxis;
}

// The radius is taken over as it is, so the matrix may turn and shift but not scale.
KYxAssyGeometry KYxAssyGeometry::TransformedBy(const PkGeMatrix3d& matrix) const
{
    return {.kind = kind,
            .origin = matrix * origin,
            .direction = matrix * direction,
            .radius = radius,
            .isHollow = isHollow,
            .turn = matrix * turn};
}

// Both lists must go in step: each piece in the first has its target at the same index in the
// second.
PkGeMatrix3d KYxAssyGeometry::FindMove(const KYxAssyBody& body, const std::vector<KYxAssyGeometry>& from,
                                       const std::vector<KYxAssyGeometry>& to)
{
    PkGeMatrix3d move;
    if (from.empty())
        return move;
    // Where they look, and then where one is seen from another. Of a plane any point is as good as the next.
    const auto found = std::ranges::find_if_not(from, &KYxAssyGeometry::IsPlane);
    // The pivot is the piece whose origin decides the shift. It is a plane only when all of them
    // are.
    const size_t pivot = found == from.end() ? 0 : found - from.begin();
    std::vector<std::pair<PkGeVector3d, PkGeVector3d>> ways;
    for (size_t i = 0; i < from.size(); ++i)
        ways.emplace_back(from[i].direction, to[i].direction);
    for (size_t i = pivot + 1; i < from.size(); ++i)
        if (!from[i].IsPlane())
            ways.emplace_back(from[i].origin - from[pivot].origin, to[i].origin - to[pivot].origin);
    PkGeVector3d axis; // about which it can still turn
    for (const auto& [now, wanted] : ways) {
        const PkGeVector3d way = move * now;
        // Once an axis is set, only the parts square to it count, because the body can turn about
        // nothing else. What is null or lies along the axis says nothing and is skipped.
        const PkGeVector3d across = way - axis * way.dotProduct(axis), there = wanted - axis * wanted.dotProduct(axis);
        if (std::min(across.length(), there.length()) <= kFit)
            continue;
        if (!axis.isZeroLength()) {
            // The second usable pair settles the rest of the turn without disturbing the first.
            // With the axis Z, now (1, 0, 1) and wanted (0, 1, 1), it turns (1, 0, 0) to (0, 1,
            // 0), by 90 degrees. The axis is passed because opposed directions define none.
            move = across.rotateTo(there, axis) * move;
            break;
        }
        move = from[pivot].IsPlane() ? across.rotateTo(there) : body.FindTurn(from[pivot].origin, across, there);
        axis = wanted.normal();
    }

    const PkGePoint3d& center = from[pivot].origin;
    const PkGeVector3d &along = to[pivot].direction, way = to[pivot].origin - center;
    const bool isOnAxis = !(from[pivot].kind & (KYxInterfaceUtil::Point | KYxInterfaceUtil::Circle)); // anywhere on it
    // Along an axis the body stays where it is: a way of (3, 0, 7) to an axis along Z gives a
    // shift of (3, 0, 0). With nothing but planes there is no shift, just the turn about the
    // origin of the first.
    const PkGeVector3d shift = from[pivot].IsPlane() ? PkGeVector3d()
                               : isOnAxis            ? way - along * way.dotProduct(along)
                                                     : way;
    // So far the move turns about the zero point, which carries the pivot away. This brings it
    // back and adds the shift: a pivot at (2, 0, 0), turned by 90 degrees about Z, is at (0, 2, 0)
    // and needs (2, -2, 0) to stay in place.
    move.setTranslation(center + shift - move * center);
    return move;
}
