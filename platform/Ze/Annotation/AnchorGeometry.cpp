/*
 * Resolves a reference to a vertex, edge, face or work feature into one geometric form, then
 * answers where points, rays and directions lie on it. The constructor does all the resolving; the
 * other methods only read what it left. The form is already in the component's coordinates, while
 * body and entity stay in those of the body. So a query that goes to the entity takes its point
 * through the inverse matrix first and brings the result back. Dynamic casts of the form decide
 * what kind of geometry it is.
 */
#include "Ze/Annotation/AnchorGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "ky/WorkFeature/WorkFeatures.h"

namespace {
// An edge or a corner that is none any more, though the body has all faces around it. A corner that was chamfered or
// notched is where they would meet: to there sizes are measured. Where something level was joined, what is attached
// stays as long as there is a face at that place.
VYxENTITY FindAmongFaces(const KYxBody& body, const _GeomId& name, const std::optional<PkGePoint3d>& point)
{
    // The entity as it was made counts only if each face around it can still be found in the body
    // by its id. A face is refused at once, for it can't be lost between faces.
    const VYxENTITY made = body.FindAsMade(name);
    if (!made || vyx::is_FACE(made) || !std::ranges::all_of(vyx::get_all_faces(made), [&](const VYxFACE& face) {
            return bool(body.FindEntity(face.GetId()));
        }))
        return {};
    // A corner skips the test of its place below: once chamfered, it lies off the faces that are
    // left.
    if (vyx::is_VERTEX(made))
        return made;
    // An edge must still touch a face at this place, in whichever solid of the part. Without a
    // point its average point stands for it.
    const PkGePoint3d place = point ? vyx::closest_point(made, *point) : vyx::average_point(made);
    const TQuRef<KYxPart> part = body.GetPart();
    for (const VYxBODY& solid : part->GetSolidModelerBodies())
        for (const VYxFACE& face : vyx::get_all_faces(solid))
            if (vyx::is_point_on_face(place, face))
                return made;
    return {};
}
} // namespace

ZExAnchorGeometry::ZExAnchorGeometry(const KYxWorkReference& reference, const std::optional<PkGePoint3d>& point)
{
    auto body = TQuRefCast<KYxBody>(reference.node);
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        body = TQuRefCast<KYxBody>(elsewhere->GetNode());
        m_matrix = elsewhere->GetPath().EffectiveTransform();
        m_isElsewhere = true;
    }
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Work features and midpoints leave here with a form but no entity, so GetPlace and Follow
    // give nothing for them.
    if (!body || reference.isMidpoint) {
        if (kyx::GetPresentGeometry(reference, geometry) && !geometry.empty())
            m_form = std::move(geometry.front());
        return;
    }
    // The point comes in the component's coordinates, but the pieces of the body are searched in
    // its own.
    const std::optional<PkGePoint3d> inside = point ? std::optional(m_matrix.inverse() * *point) : std::nullopt;
    m_body = body;
    m_name = reference.entity;
    m_entity =
        inside ? KYxPlaceOnFace::FindPiece(*body, reference.entity, *inside) : body->FindEntity(reference.entity);
    // Only when nothing present bears the name is the lost edge or corner tried.
    if (!m_entity)
        m_entity = FindAmongFaces(*body, reference.entity, inside);
    geometry = vyx::make_entities(m_entity);
    if (geometry.empty())
        return;
    m_form = std::move(geometry.front());
    m_form->transformBy(m_matrix);
}

bool ZExAnchorGeometry::IsCurve() const
{
    return dynamic_cast<const PkGeCurve3d*>(m_form.get()) != nullptr;
}

bool ZExAnchorGeometry::IsSurface() const
{
    return dynamic_cast<const PkGeSurface*>(m_form.get()) != nullptr;
}

std::optional<KYxPlaceOnFace> ZExAnchorGeometry::GetFrame() const
{
    // A vertex has an entity too, but nothing to slide along, so it gets no frame.
    return m_entity && (IsCurve() || IsSurface()) ? std::optional(KYxPlaceOnFace(*m_body, m_name)) : std::nullopt;
}

std::optional<KYxPlaceOnFace::Place> ZExAnchorGeometry::GetPlace(const PkGePoint3d& point) const
{
    const std::optional<KYxPlaceOnFace> frame = GetFrame();
    return frame ? std::optional(frame->GetPlace(m_matrix.inverse() * point)) : std::nullopt;
}

std::optional<KYxPlaceOnFace::Place> ZExAnchorGeometry::Follow(const KYxPlaceOnFace::Place& place,
                                                               KYxPlaceOnFace::Put& put) const
{
    const std::optional<KYxPlaceOnFace> frame = GetFrame();
    return frame ? std::optional(frame->Follow(place, put)) : std::nullopt;
}

PkGePoint3d ZExAnchorGeometry::GetClosest(const PkGePoint3d& point) const
{
    if (const auto* position = dynamic_cast<const PkGePosition3d*>(m_form.get()))
        return position->point3d();
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(m_form.get()))
        return curve->closestPointTo(point);
    // The surface may go on beyond the face. On a face from (0, 0, 0) to (10, 10, 0), the point
    // (15, 5, 3) first gives (15, 5, 0); that isn't on the face, so the entity is asked and gives
    // (10, 5, 0).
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
        // Of unit length, so that the distances along it below are true ones.
        const PkGeVector3d direction = (toBody * ray.direction()).normal();
        const BBox box = vyx::get_entity_box(m_entity);
        const PkGePoint3d near = toBody * ray.pointOnLine();
        const double size = (box.Max() - box.Min()).length() + 1;
        // The start is moved along the ray until it lies more than the box's diagonal before the
        // box's centre. With a box from (0, 0, 0) to (3, 4, 0) the size is 6; a ray that points
        // down from z = −20 goes back by 26 and begins at z = 6.
        const PkGePoint3d start = near + direction * ((box.Center() - near).dotProduct(direction) - size);
        double way = 0;
        VYxENTITY hit;
        if (!vyx::ray_test_entity(start, direction, vyx::get_resabs(), m_entity, way, hit))
            return std::nullopt;
        return m_matrix * (start + direction * way);
    }
    // Without an entity only a plane can be hit, and it counts as endless. Points, and a ray that
    // misses the plane, give nothing.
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
    // Each flat face beside the edge offers its normal; the one from whose plane the text is least
    // distant wins. With normals along y and z and the text at (0, 5, 1) from the point, the
    // distances are 5 and 1, so z is taken. Curved faces are skipped, as they have no single
    // normal.
    if (IsCurve() && m_entity)
        for (const VYxFACE& face : vyx::get_all_faces(m_entity)) {
            if (!vyx::is_PlanarFace(face))
                continue;
            const PkGeVector3d normal = m_matrix * vyx::make_surface(face)->normalAt({});
            const auto distance = [&](const PkGeVector3d& each) { return std::abs(each.dotProduct(text - point)); };
            constexpr double kSame = 1e-6; // or the plane would change with what gets lost in computing
            // At equal distances the first face stays.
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
