/*
 * Derives a line from a pick and keeps it as a direction that can be reversed. GetLine works in
 * the coordinates of what was picked; the transform is stored beside the line and applied only in
 * GetDirection, so the preview can still get the direction as picked.
 */
#include "QvSrv/Input/GetVectorReq.h"

#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"

namespace {
std::optional<PkGeLine3d> GetLine(const QIxPartSelectionBase& selection)
{
    if (const auto* axis = dynamic_cast<const QVxWorkaxisSelection*>(&selection)) {
        const TQuRef<KYxLine3>& line = axis->GetWorkaxis();
        return line ? std::optional(PkGeLine3d(line->GetRootPosition(), line->GetDirection())) : std::nullopt;
    }

    const std::unique_ptr<PkGeEntity3d> geometry = selection.AllocPkGeRep();
    if (const auto* face = dynamic_cast<const QIxFaceSelectionBase*>(&selection)) {
        const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.get());
        const std::optional<PkGeVector3d> normal = plane ? face->GetNormal() : std::nullopt;
        // A flat face with a normal gives a line at the point of its plane nearest to the face's
        // closest point; other faces fall back to their axis.
        return normal ? PkGeLine3d(plane->closestPointTo(face->ClosestPoint()), *normal) : face->GetAxis();
    }
    if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.get()))
        return PkGeLine3d(line->pointOnLine(), line->direction());
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(geometry.get()))
        return PkGeLine3d(arc->center(), arc->normal());
    if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.get()))
        return PkGeLine3d(plane->pointOnPlane(), plane->normal());
    return {};
}
} // namespace

SmartPtr<QVxGetVectorReq> QVxGetVectorReq::GetRequestFromSelection(const SmartPtr<VOxSelection>& selection)
{
    const auto part = DynamicCast<QIxPartSelectionBase>(selection);
    const std::optional<PkGeLine3d> line = part ? GetLine(*part) : std::nullopt;
    return line ? MakeCounted<QVxGetVectorReq>(*line, part->GetOccNetXForm()) : nullptr;
}

bool QVxGetVectorReq::IsSelectionOk(const SmartPtr<VOxSelection>& selection)
{
    return GetRequestFromSelection(selection) != nullptr;
}

PkGeVector3d QVxGetVectorReq::GetDirection() const
{
    // Normalising comes after the transform, which may change the length: under the identity (0,
    // 0, 5) gives (0, 0, 1), or (0, 0, -1) when reversed.
    const PkGeVector3d direction = (m_transform * m_line.direction()).normal();
    return m_isReversed ? -direction : direction;
}
