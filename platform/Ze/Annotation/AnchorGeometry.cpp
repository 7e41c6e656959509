#include "Ze/Annotation/AnchorGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/WorkFeatures.h"

ZExAnchorGeometry::ZExAnchorGeometry(const KYxWorkReference& reference, const std::optional<PkGePoint3d>& point)
{
    auto body = TQuRefCast<KYxBody>(reference.node);
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        body = TQuRefCast<KYxBody>(elsewhere->GetNode());
        m_matrix = elsewhere->GetPath().EffectiveTransform();
        m_isElsewhere = true;
    }
    KYxWorkReference piece = reference;
    if (body && !reference.isMidpoint) {
        m_entity = point ? KYxPlaceOnFace::FindPiece(*body, reference.entity, m_matrix.inverse() * *point)
                         : body->FindEntity(reference.entity);
        m_frame.emplace(*body, reference.entity);
        if (m_entity)
            piece.entity = m_entity.GetId();
    }
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (kyx::GetPresentGeometry(piece, geometry) && !geometry.empty())
        m_form = std::move(geometry.front());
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
    return m_frame->GetPlace(m_matrix.inverse() * point);
}

PkGePoint3d ZExAnchorGeometry::GetPoint(const PkGePoint3d& relative) const
{
    return m_matrix * m_frame->GetPoint(relative);
}

PkGePoint3d ZExAnchorGeometry::GetClosest(const PkGePoint3d& point) const
{
    if (const auto* position = dynamic_cast<const PkGePosition3d*>(m_form.get()))
        return position->point3d();
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(m_form.get()))
        return curve->closestPointTo(point);
    const auto* surface = dynamic_cast<const PkGeSurface*>(m_form.get());
    const PkGePoint3d closest = surface ? surface->closestPointTo(point) : point;
    const PkGePoint3d inside = m_matrix.inverse() * closest;
    if (!surface || !m_entity || vyx::is_point_on_face(inside, VYxFACE(m_entity)))
        return closest;
    return m_matrix * vyx::closest_point(m_entity, inside);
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
