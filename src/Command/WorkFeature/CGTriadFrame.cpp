/*
 * Turns picked selections into coordinate frames for the triad, in the space of the edited part.
 * QVxCGTriadPicks sorts the picks into a plane and a line by trying their geometric form;
 * GetOffsetTriadFrame needs just the plane, GetAngleTriadFrame needs both. Geometry is read in the
 * selection's own component and carried over by GetTransformToEditedPart. Where the needed plane
 * or line is absent, the result is empty instead of a frame.
 */
#include "Command/WorkFeature/CGTriadFrame.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "Vy-Qoj/Geometry.h"

PkGeMatrix3d GetTransformToEditedPart(const SmartPtr<VOxSelection>& selection)
{
    // Applied from right to left: first out of the component by its occurrence, then into the
    // edited part.
    return QVxCGRequestBuilder::ToEditedPartsSpace() * QVxCGRequestBuilder::GetOccurrenceTransform(selection);
}

namespace {
template <class Entity> std::unique_ptr<Entity> GetRepAs(const SmartPtr<VOxSelection>& selection)
{
    std::unique_ptr<PkGeEntity3d> rep = selection ? QVxCGSelectUtil::GetPkGeRep(selection) : nullptr;
    auto* entity = dynamic_cast<Entity*>(rep.get());
    // Ownership moves to the narrower pointer; if the cast fails, rep keeps the object and deletes
    // it.
    if (entity)
        rep.release();
    return std::unique_ptr<Entity>(entity);
}

// The middle of the picked plane, as far as it has one.
PkGePoint3d GetCenter(const SmartPtr<VOxSelection>& plane)
{
    if (const auto face = DynamicCast<QIxFaceSelectionBase>(plane))
        return GetTransformToEditedPart(plane) * vyx::get_centroid_box(face->Face());
    if (const auto face = DynamicCast<QVxMeshFaceSelection>(plane))
        return GetTransformToEditedPart(plane) * vyx::get_entity_box(face->Face()).Center();
    const BBox box = plane->BoundingBox(); // in the coordinates of the scene
    return box.IsEmpty() ? PkGePoint3d::kOrigin : QVxCGRequestBuilder::ToEditedPartsSpace() * box.Center();
}

PkGePoint3d Project(const PkGePoint3d& point, const PkGePoint3d& onPlane, const PkGeVector3d& normal)
{
    return PkGePlane(onPlane, normal).closestPointTo(point);
}
} // namespace

QVxCGTriadPicks::QVxCGTriadPicks(const SmartPtr<ZOxSelectionSet>& picks)
{
    for (const SmartPtr<ZOxSelection>& pick : picks->GetSelections()) {
        // With plane A, plane B, line L and plane C picked in this order, B replaces A and the
        // loop ends at C with B and L.
        if (plane && line)
            return;
        const auto selection = DynamicCast<VOxSelection>(pick);
        if (GetRepAs<PkGePlanarEnt>(selection))
            plane = selection;
        else if (GetRepAs<PkGeLinearEnt3d>(selection))
            line = selection;
    }
}

std::optional<PkGeVector3d> GetPlaneNormal(const SmartPtr<VOxSelection>& selection)
{
    const auto plane = GetRepAs<PkGePlanarEnt>(selection);
    if (!plane)
        return std::nullopt;
    const auto face = DynamicCast<QIxFaceSelectionBase>(selection);
    return face ? vyx::plane_normal(face->Face()) : plane->normal();
}

std::optional<PkGeMatrix3d> GetOffsetTriadFrame(const SmartPtr<VOxSelection>& selection)
{
    const auto plane = GetRepAs<PkGePlanarEnt>(selection);
    if (!plane)
        return std::nullopt;
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane->getCoordSystem(origin, x, y);
    PkGeVector3d z = x.crossProduct(y);
    // Both axes turn together, so the frame stays right-handed. With x = (1, 0, 0), y = (0, 1, 0)
    // and an outside of (0, 0, -1), z starts as (0, 0, 1), the product is -1, and y and z become
    // (0, -1, 0) and (0, 0, -1).
    if (z.dotProduct(*GetPlaneNormal(selection)) < 0) { // the axes of a face may turn to the inside
        y = -y;
        z = -z;
    }
    const PkGeMatrix3d toPart = GetTransformToEditedPart(selection);
    return PkGeMatrix3d().setCoordSystem(GetCenter(selection), toPart * x, toPart * y, toPart * z);
}

std::optional<QVxCGAngleTriadFrame> GetAngleTriadFrame(const QVxCGTriadPicks& picks, const QVxCGPlaneData* edited)
{
    const auto plane = GetRepAs<PkGePlanarEnt>(picks.plane);
    const auto line = GetRepAs<PkGeLinearEnt3d>(picks.line);
    if (!plane || !line)
        return std::nullopt;

    const PkGePoint3d center = GetCenter(picks.plane);
    const PkGeMatrix3d lineToPart = GetTransformToEditedPart(picks.line);
    PkGeVector3d axis = lineToPart * line->direction();
    const auto edge = DynamicCast<QIxEdgeSelection>(picks.line);
    if (edge && QVxCGUtil::IsFlipNeededByCoedge(edge->Edge()))
        axis = -axis;
    if (edited && edited->IsReversed())
        axis = -axis;
    // An edited plane gets the point of the line that is level with the middle of the picked
    // plane, a new one the point nearest to the pick.
    const PkGePoint3d onLine = edited ? Project(lineToPart * line->pointOnLine(), center, axis)
                                      : lineToPart * line->closestPointTo(picks.line->ClosestPoint());

    // The picked plane, seen along the line, is a ray from there.
    PkGeVector3d normal = GetTransformToEditedPart(picks.plane) * plane->normal();
    PkGeVector3d along = axis.crossProduct(normal).normal();
    const PkGePoint3d foot = Project(Project(center, onLine, along.crossProduct(axis)), onLine, axis);
    constexpr double kTooNear = 0.01;
    // Where the middle of the plane falls on the line, shown - onLine would have no direction to
    // normalize, so a step along the plane takes its place.
    const PkGePoint3d shown = foot.distanceTo(onLine) < kTooNear ? onLine + along : foot;
    const PkGeVector3d x = (shown - onLine).normal();
    const PkGeVector3d y = axis.crossProduct(x);
    return QVxCGAngleTriadFrame{PkGeMatrix3d().setCoordSystem(onLine, x, y, axis),
                                PkGeMatrix3d().setCoordSystem(shown, x, y, axis)};
}
