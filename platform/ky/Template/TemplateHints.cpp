/*
 * Geometry is broken down into plain stored values when a hint is constructed, and two of the
 * hints can turn it back into geometry. A planar face becomes four corners and a normal, an arc
 * its centre, two half axes and two angles, and a general face both a drawable mesh and a written
 * body. GetCurve and GetSurface read exactly what their constructors wrote, so each pair has to
 * change together. The other classes keep the values they are given.
 */
#include "ky/Template/TemplateHints.h"

#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/ComponentInstance.h"
#include "ky/Component/Component.h"
#include "tqu/ValueImpl.h"

#include <numbers>

TQU_META_IMPL(KYxTemplatePointArgHint, KYxAttribute)
TQU_META_IMPL(KYxTemplateEdgeArgHint, KYxAttribute)
TQU_META_IMPL(KYxTemplateFaceArgHint, KYxAttribute)
TQU_META_IMPL(KYxTemplateCurveArgHint, KYxAttribute)
TQU_META_IMPL(KYxTemplateSurfaceArgHint, KYxAttribute)
TQU_META_IMPL(KYxTransformInitialValueAttribute, KYxAttribute)
TQU_META_IMPL(KYxInterfaceSketchIdentifier, KYxAttribute)

KYxTemplatePointArgHint::KYxTemplatePointArgHint(const PkGePoint3d& point)
{
    m_point = point;
}

KYxTemplateEdgeArgHint::KYxTemplateEdgeArgHint(const PkGePoint3d& start, const PkGePoint3d& end)
{
    m_start = start;
    m_end = end;
}

// Goes through the other constructor because IsWhole demands four corners, which the field's own
// empty default would not give.
KYxTemplateFaceArgHint::KYxTemplateFaceArgHint() : KYxTemplateFaceArgHint(PkGePlane(), 1) {}

KYxTemplateFaceArgHint::KYxTemplateFaceArgHint(const PkGePlanarEnt& plane, double reach)
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane.getCoordSystem(origin, x, y);
    // The corners lie at reach from the origin, so half a side is reach / sqrt 2: a reach of 10
    // gives about 7.07.
    x = x.normal() * (reach / std::numbers::sqrt2);
    y = y.normal() * (reach / std::numbers::sqrt2);
    m_corners = std::vector{origin - x - y, origin + x - y, origin + x + y, origin - x + y};
    m_normal = plane.normal();
}

// A full unit circle; with the field defaults alone both angles would be 0.
KYxTemplateCurveArgHint::KYxTemplateCurveArgHint() : KYxTemplateCurveArgHint(PkGeCircArc3d({}, PkGeVector3d::kZAxis, 1))
{
}

KYxTemplateCurveArgHint::KYxTemplateCurveArgHint(const PkGeEllipArc3d& arc)
{
    m_isCircular = arc.isKindOf(PkGeEntity3d::kCircArc);
    m_center = arc.center();
    // The half axes keep their lengths, so no radius is stored: for a circle of radius 5 both
    // vectors are 5 long.
    m_first = arc.evalPoint(0) - arc.center();
    m_second = arc.evalPoint(std::numbers::pi / 2) - arc.center();
    m_start = arc.startAng();
    m_end = arc.endAng();
}

std::unique_ptr<PkGeEllipArc3d> KYxTemplateCurveArgHint::GetCurve() const
{
    const PkGeVector3d &first = m_first, &second = m_second;
    // The order of the cross product keeps the sense of rotation: (5,0,0) and (0,5,0) give +Z and
    // radius 5. The angles count from the first axis, so it has to be the reference vector.
    if (m_isCircular)
        return std::make_unique<PkGeCircArc3d>(m_center, first.crossProduct(second).normal(), first.normal(),
                                               first.length(), m_start, m_end);
    return std::make_unique<PkGeEllipArc3d>(m_center, first, second, m_start, m_end);
}

KYxTemplateSurfaceArgHint::KYxTemplateSurfaceArgHint() = default;

KYxTemplateSurfaceArgHint::KYxTemplateSurfaceArgHint(const VYxFACE& face)
{
    const VYxBODY body(face.GetData());
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
    Picture picture;
    const std::vector<VYxEDGE> edges = vyx::get_all_edges(face);
    // Two edges with 2 and 5 points give the counts 2, 2, 5 and seven line points.
    picture.counts.push_back(static_cast<uint32_t>(edges.size()));
    for (const VYxEDGE& edge : edges) {
        const auto points = mesh->EdgePoints(edge);
        picture.counts.push_back(static_cast<uint32_t>(points.size()));
        picture.linePoints.insert(picture.linePoints.end(), points.begin(), points.end());
    }
    const auto points = mesh->FacePoints(face);
    const auto corners = mesh->FaceTriangles(face);
    const auto normals = mesh->FaceNormals(face);
    picture.points.assign(points.begin(), points.end());
    picture.indices.assign(corners.begin(), corners.end());
    picture.normals.assign(normals.begin(), normals.end());
    m_picture = picture;
    m_body = vyx::write_bodies({&body, 1}, false);
    // Finds the face again in the body written above.
    m_face = face.GetId();
}

std::unique_ptr<PkGeSurface> KYxTemplateSurfaceArgHint::GetSurface() const
{
    // One owner, for the one body that was written.
    constexpr uint64_t kNoOwner = 0;
    const std::vector<VYxBODY> bodies = vyx::read_bodies(m_body.Get(), {&kNoOwner, 1});
    const VYxENTITY face = vyx::find_entity(bodies, m_face);
    return vyx::is_FACE(face) ? vyx::make_surface(VYxFACE(face)) : nullptr;
}

KYxTransformInitialValueAttribute::KYxTransformInitialValueAttribute() = default;

KYxTransformInitialValueAttribute::KYxTransformInitialValueAttribute(const PkGeMatrix3d& transform,
                                                                     const PkGePoint3d& point)
{
    m_transform = transform;
    m_point = point;
}

KYxInterfaceSketchIdentifier::KYxInterfaceSketchIdentifier(uint32_t sketch)
{
    m_sketch = sketch;
}
