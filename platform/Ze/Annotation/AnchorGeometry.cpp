#include "Ze/Annotation/AnchorGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/WorkFeatures.h"

ZExAnchorGeometry::ZExAnchorGeometry(const KYxWorkReference& reference)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (!kyx::GetPresentGeometry(reference, geometry) || geometry.empty())
        return;
    m_form = std::move(geometry.front());
    auto body = TQuRefCast<KYxBody>(reference.node);
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        body = TQuRefCast<KYxBody>(elsewhere->GetNode());
        m_matrix = elsewhere->GetPath().EffectiveTransform();
        m_isElsewhere = true;
    }
    if (!body || reference.isMidpoint)
        return;
    m_entity = body->FindEntity(reference.entity);
    m_made = body->FindAsMade(reference.entity);
    if (!m_made)
        m_made = m_entity;
}

bool ZExAnchorGeometry::IsCurve() const
{
    return dynamic_cast<const PkGeCurve3d*>(m_form.get()) != nullptr;
}

bool ZExAnchorGeometry::IsSurface() const
{
    return dynamic_cast<const PkGeSurface*>(m_form.get()) != nullptr;
}

std::optional<PkGePoint3d> ZExAnchorGeometry::GetRelative(const PkGePoint3d& point) const
{
    if (!m_entity || (!IsCurve() && !IsSurface()))
        return std::nullopt;
    const BBox box = vyx::get_entity_box(m_made);
    const PkGePoint3d inside = m_matrix.inverse() * point;
    PkGePoint3d relative;
    constexpr double kFlat = 1e-6;
    for (int axis = 0; axis < 3; ++axis)
        if (const double size = box.Max()[axis] - box.Min()[axis]; size > kFlat)
            relative[axis] = (inside[axis] - box.Min()[axis]) / size;
    return relative;
}

PkGePoint3d ZExAnchorGeometry::GetPoint(const PkGePoint3d& relative) const
{
    const BBox box = vyx::get_entity_box(m_made);
    PkGePoint3d point;
    for (int axis = 0; axis < 3; ++axis)
        point[axis] = box.Min()[axis] + relative[axis] * (box.Max()[axis] - box.Min()[axis]);
    return GetClosest(m_matrix * point);
}

_GeomId ZExAnchorGeometry::FindPiece(PkGePoint3d& point) const
{
    const PkGePoint3d inside = m_matrix.inverse() * point;
    if (vyx::is_point_on_face(inside, VYxFACE(m_entity)) || vyx::is_point_on_edge(inside, VYxEDGE(m_entity)))
        return m_entity.GetId();
    std::optional<PkGePoint3d> nearest;
    VYxENTITY found = m_entity;
    for (const VYxENTITY& piece : vyx::find_pieces(vyx::find_owning_entity(m_entity), m_entity.GetId()))
        if (const PkGePoint3d place = vyx::closest_point(piece, inside);
            !nearest || place.distanceTo(inside) < nearest->distanceTo(inside)) {
            nearest = place;
            found = piece;
        }
    constexpr double kSame = 1e-6;
    if (nearest && nearest->distanceTo(inside) > kSame)
        point = m_matrix * *nearest;
    return found.GetId();
}

PkGePoint3d ZExAnchorGeometry::GetClosest(const PkGePoint3d& point) const
{
    if (const auto* position = dynamic_cast<const PkGePosition3d*>(m_form.get()))
        return position->point3d();
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(m_form.get()))
        return curve->closestPointTo(point);
    const auto* surface = dynamic_cast<const PkGeSurface*>(m_form.get());
    return surface ? surface->closestPointTo(point) : point;
}

std::optional<PkGePoint3d> ZExAnchorGeometry::FindUnder(const PkGeLine3d& ray) const
{
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(m_form.get())) {
        PkGePoint3d onRay;
        return curve->closestPointTo(ray, onRay);
    }
    if (m_entity && IsSurface()) {
        // The ray begins before the face, wherever its point lies.
        const PkGeMatrix3d toBody = m_matrix.inverse();
        const PkGeVector3d direction = (toBody * ray.direction()).normal();
        const BBox box = vyx::get_entity_box(m_entity);
        const PkGePoint3d near = toBody * ray.pointOnLine();
        const double size = (box.Max() - box.Min()).length() + 1;
        const PkGePoint3d start = near + direction * ((box.Center() - near).dotProduct(direction) - size);
        double way = 0;
        VYxENTITY hit;
        if (!vyx::ray_test_entity(start, direction, vyx::get_resabs(), m_entity, way, hit))
            return std::nullopt;
        return m_matrix * (start + direction * way);
    }
    PkGePoint3d point;
    const auto* plane = dynamic_cast<const PkGePlane*>(m_form.get());
    return plane && ray.intersectWith(*plane, point) ? std::optional(point) : std::nullopt;
}

PkGeVector3d ZExAnchorGeometry::GetDirection(const PkGePoint3d& point) const
{
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(m_form.get());
    return curve ? curve->evalDerivative(curve->paramOf(point)).normal() : PkGeVector3d();
}

PkGeVector3d ZExAnchorGeometry::GetNormal(const PkGePoint3d& point, const PkGePoint3d& text) const
{
    if (const auto* surface = dynamic_cast<const PkGeSurface*>(m_form.get()))
        return surface->normalAt(point);
    PkGeVector3d best;
    if (IsCurve() && m_entity)
        for (const VYxFACE& face : vyx::get_all_faces(m_entity)) {
            if (!vyx::is_PlanarFace(face))
                continue;
            const PkGeVector3d normal = m_matrix * vyx::make_surface(face)->normalAt({});
            const auto distance = [&](const PkGeVector3d& each) { return std::abs(each.dotProduct(text - point)); };
            constexpr double kSame = 1e-6; // or the plane would change with what gets lost in computing
            if (best.isZeroLength() || distance(normal) < distance(best) - kSame)
                best = normal;
        }
    if (const auto* arc = dynamic_cast<const PkGeCircArc3d*>(m_form.get()); arc && best.isZeroLength())
        return arc->normal();
    return best;
}

std::optional<PkGePoint3d> ZExAnchorGeometry::GetCenter() const
{
    const auto* arc = dynamic_cast<const PkGeCircArc3d*>(m_form.get());
    return arc ? std::optional(arc->center()) : std::nullopt;
}
