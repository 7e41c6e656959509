/*
 * Answers what a selected face is like, and draws it or the point picked on it. The queries look
 * at the geometry type of the display item first and ask the modeler afterwards, so a face that
 * isn't displayed has no normal and no centre. Results are optional, as a face may lack what is
 * asked for.
 */
#include "QvSrv/Selection/Part/FaceSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"

constinit const VOxSelectionRecord QIxFaceSelectionBase::kRecord{.type = 376};

std::optional<PkGeVector3d> QIxFaceSelectionBase::GetNormal() const
{
    if (!IsPlanarFace())
        return {};
    return vyx::plane_normal(Face());
}

std::optional<PkGeLine3d> QIxFaceSelectionBase::GetAxis() const
{
    PkGePoint3d point;
    PkGeVector3d direction;
    // A sphere is refused before the modeler is asked, since no one axis of it is special. For
    // others the call fills in point and direction, which count only when it succeeds.
    if (GetGeomType() == Sphere || !vyx::get_face_axis(Face(), point, direction))
        return {};
    return PkGeLine3d(point, direction);
}

std::optional<PkGePoint3d> QIxFaceSelectionBase::GetCenter() const
{
    const EGeomType type = GetGeomType();
    // Checked first because the origin of other surfaces isn't a centre; that of a plane, say, is
    // just some point on it.
    if (type != Sphere && type != Torus)
        return {};
    return vyx::get_surface_equation(Face()).origin;
}

constinit const VOxSelectionRecord QIxFaceSelection::kRecord{
    .type = 375, .name = MSG_QV_FACE, .word = L"face", .rank = VOxSelection::Face};

QIxFaceSelection::QIxFaceSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                                   const PkGePoint3d& point)
    : QIxFaceSelectionBase(node, face, path, point)
{
}

void QIxFaceSelection::Draw(VOxGraphicsContext* context, bool)
{
    // Filled or by its edges, as the context's render style has it.
    Drawing(*this, context).Face(Face());
}

std::unique_ptr<PkGeEntity3d> QIxFaceSelection::AllocPkGeRep() const
{
    return vyx::make_surface(Face());
}

constinit const VOxSelectionRecord QIxFacePointSelection::kRecord{
    .type = 373, .name = MSG_QV_FACE_POINT, .word = L"face point", .rank = Point};

QIxFacePointSelection::QIxFacePointSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face,
                                             const VOxScenePath& path, const PkGePoint3d& point)
    : QIxFaceSelectionBase(node, face, path, point)
{
}

bool QIxFacePointSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Two picks on one face are equal only when their points are too. The base comes first, as it
    // refuses null.
    return QIxFaceSelectionBase::IsEqual(other) && ClosestPoint().isEqualTo(other->ClosestPoint());
}

void QIxFacePointSelection::Draw(VOxGraphicsContext* context, bool)
{
    // Always in the free style, which has the smaller marker.
    Drawing(*this, context).Marker(ClosestPoint(), VOxMarkerStyle::Free);
}

std::unique_ptr<PkGeEntity3d> QIxFacePointSelection::AllocPkGeRep() const
{
    return std::make_unique<PkGePosition3d>(ClosestPoint());
}
