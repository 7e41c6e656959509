/*
 * Derives centres, radii and axes from round curves and faces, and draws them on top of the
 * geometry they come from. QVxRound makes the forms and draws them, and the selections supply the
 * curve, the picked point and the transform. A form that can't be made is null, and then just the
 * underlying geometry is drawn.
 */
#include "QvSrv/Selection/Part/RoundSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"

// The header declares these specializations, so each instance of the templates has its own record.
// The radius selections share a name but differ in type and word.
template <>
constinit const VOxSelectionRecord QIxEdgeCenterPointSelection::kRecord{
    .type = 359, .name = MSG_QV_CENTER, .word = L"centre", .rank = VOxSelection::Point};
template <>
constinit const VOxSelectionRecord QIxEdgeArcRadiusSelection::kRecord{
    .type = 358, .name = MSG_QV_RADIUS, .word = L"radius", .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord WUxArcRadiusSelection::kRecord{
    .type = 429, .name = MSG_QV_RADIUS, .word = L"sketch radius", .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord J4xArcRadiusSelection::kRecord{
    .type = 406, .name = MSG_QV_RADIUS, .word = L"3D sketch radius", .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord QVxPelmArcRadiusSelection::kRecord{
    .type = 511, .name = MSG_QV_RADIUS, .word = L"drawing radius", .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord QVxPelmEllipArcCenterPointSelection::kRecord{
    .type = 513, .name = MSG_QV_CENTER, .word = L"drawing centre", .rank = VOxSelection::Point};
constinit const VOxSelectionRecord QIxAxisSelection::kRecord{
    .type = 337, .name = MSG_QV_AXIS, .word = L"axis", .rank = Curve};
constinit const VOxSelectionRecord QIxCenterPointSelection::kRecord{
    .type = 343, .name = MSG_QV_CENTER, .word = L"centre of face", .rank = Point};

std::unique_ptr<PkGePosition3d> QVxRound::MakeCenter(const PkGeEntity3d* curve)
{
    // A null curve also fails the cast, so callers may pass on what they got unchecked.
    const auto* round = dynamic_cast<const PkGeEllipArc3d*>(curve);
    return round ? std::make_unique<PkGePosition3d>(round->center()) : nullptr;
}

std::unique_ptr<PkGeLineSeg3d> QVxRound::MakeRadius(const PkGeEntity3d* curve, const PkGePoint3d& picked)
{
    const auto* round = dynamic_cast<const PkGeEllipArc3d*>(curve);
    if (!round)
        return nullptr;
    const PkGePoint3d end = round->closestPointTo(picked), center = round->center();
    // On a closed curve the line starts at the point opposite the end. With the centre at (0, 0)
    // and the end at (5, 0) it runs from (-5, 0) to (5, 0), the diameter; on an open arc it starts
    // at (0, 0).
    return std::make_unique<PkGeLineSeg3d>(round->isClosed() ? center + (center - end) : center, end);
}

void QVxRound::Draw(VOxGraphicsContext& context, const PkGeMatrix3d& toScene, const PkGeEntity3d* form)
{
    constexpr double kMarker = 9; // pixels
    constexpr float kThickLine = 3;
    JOxDrawTarget* target = context.GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(toScene);
    // The kind of form decides how it is drawn: a position as a marker, a segment as a thick line.
    // Null matches neither, so nothing is drawn but the Pop is still reached.
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(form)) {
        target->DrawMarker(point->point3d(), kMarker);
    } else if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(form)) {
        target->SetLineStyle({JOxLineStyle::kSolid, kThickLine});
        target->DrawLine(line->startPoint(), line->endPoint());
    }
    target->Pop(0);
}

PkGeLineSeg3d QVxRound::FitAxis(const PkGeLine3d& axis, const BBox& box)
{
    const PkGeVector3d size = box.IsEmpty() ? PkGeVector3d() : box.Max() - box.Min(), along = axis.direction().normal();
    // The centre of the box is projected onto the axis, so that the segment lies beside the
    // geometry wherever the axis has its own base point. An empty box has no centre, and the
    // origin takes its place.
    const PkGePoint3d middle = axis.closestPointTo(box.IsEmpty() ? PkGePoint3d::kOrigin : box.Center());
    // From the middle to the last corner of the box, seen along the axis, and on.
    const double half = (std::abs(size.x * along.x) + std::abs(size.y * along.y) + std::abs(size.z * along.z)) / 2;
    // For a box of size (10, 5, 0) and the direction (0.6, -0.8, 0), half is (6 + 4) / 2 = 5 and
    // the reach 7.5, so the segment is 15 long. Without the absolute values the terms would cancel
    // to 1.
    const PkGeVector3d reach = along * (half * 1.5);
    return {middle - reach, middle + reach};
}

void QVxRound::DrawAxis(VOxGraphicsContext& context, QVxEntityDrawing& drawing, const PkGeLine3d& axis, const BBox& box)
{
    constexpr float kThickLine = 3; // pixels
    // Unlike Draw, this does no Push or Pop and sets no matrix; that is up to the caller.
    context.GetDrawTarget()->SetLineStyle({JOxLineStyle::kDashDotted, kThickLine});
    drawing.Curve(FitAxis(axis, box));
}

void QIxAxisSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    QIxFaceSelection::Draw(context, isPreview);
    const TQuRef<VOxBodyDLEntity> item = GetDLEntity();
    const std::optional<PkGeLine3d> axis = GetAxis();
    // The face has been drawn by now, and stays the only thing shown when there is no axis, or no
    // display item whose box could limit it.
    if (!item || !axis)
        return;
    Drawing drawing(*this, context);
    QVxRound::DrawAxis(*context, drawing, *axis, item->BoundingBox());
}

std::unique_ptr<PkGeEntity3d> QIxAxisSelection::AllocPkGeRep() const
{
    const std::optional<PkGeLine3d> axis = GetAxis();
    // The axis as it is, without ends; only the drawing cuts it to the box.
    return axis ? axis->copy() : nullptr;
}

void QIxCenterPointSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    QIxFaceSelection::Draw(context, isPreview);
    // The temporary form lives until the call returns, so the bare pointer stays valid while it is
    // drawn.
    QVxRound::Draw(*context, GetGeometryXform(), AllocPkGeRep().get());
}

std::unique_ptr<PkGeEntity3d> QIxCenterPointSelection::AllocPkGeRep() const
{
    const std::optional<PkGePoint3d> center = GetCenter();
    return center ? std::make_unique<PkGePosition3d>(*center) : nullptr;
}
