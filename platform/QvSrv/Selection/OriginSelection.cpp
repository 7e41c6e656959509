/*
 * Gives faces, edges, sketch geometry and work features an origin and a direction, offers points
 * of the geometry where the origin could go, and draws them. The shared interface holds the pick
 * point and the drawing switches; the selection classes supply the direction, the snap points if
 * there are any, and the spot that serves as origin until a pick point is set. Two selections are
 * equal only when both their geometry and their origins agree. The geometry is drawn first, if
 * switched on, then the marks of the origin.
 */
#include "QvSrv/Selection/OriginSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"

namespace {
// The ends and the middle of an edge, and the centre of a round one.
void AddSnapPoints(const VYxEDGE& edge, std::vector<PkGePoint3d>& points)
{
    const vyx::CurveEquation curve = vyx::get_curve_equation(edge);
    // Has to come before the test for a closed edge, so that a full round edge still gives its
    // centre, and nothing else.
    if (vyx::is_ellipse(curve))
        points.push_back(curve.origin);
    if (vyx::get_start_vertex(edge) == vyx::get_end_vertex(edge))
        return; // a full turn has no ends that anybody would look for
    points.push_back(vyx::edge_start_position(edge));
    points.push_back(vyx::edge_end_position(edge));
    points.push_back(vyx::edge_mid_len_position(edge));
}

// Edges of a face meet, and two round ones may share their centre.
void RemoveDuplicates(std::vector<PkGePoint3d>& points)
{
    // Of equal points the first stays, so the order is kept. Each point is compared with all those
    // kept so far, which is fine for the edges of one face but grows with the square of the count.
    std::vector<PkGePoint3d> different;
    for (const PkGePoint3d& point : points)
        if (std::ranges::none_of(different, [&](const PkGePoint3d& other) { return other.isEqualTo(point); }))
            different.push_back(point);
    points = std::move(different);
}
} // namespace

bool QVxOriginSelectionInterface::HasSameOrigin(const SmartPtr<VOxSelection>& other) const
{
    // The interface is no base of VOxSelection, so this casts across the class hierarchy. Null, or
    // a selection without an origin, gives false.
    const auto* origin = dynamic_cast<const QVxOriginSelectionInterface*>(other.get());
    // Each origin is in the coordinates of its own node, so the comparison means something only
    // after the callers have found the geometry to be the same.
    return origin && Origin().isEqualTo(origin->Origin());
}

void QVxOriginSelectionInterface::DrawOrigin(VOxGraphicsContext* context) const
{
    constexpr double kSnapPoint = 5, kOriginPoint = 9, kDisc = 14, kArm = 36; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    // Paired with the Pop at the end; a return added in between would leave the target's stack
    // unbalanced.
    target->Push(0, 0);
    // From here on points are passed in the coordinates of the picked node, as Origin and
    // SnapPoints give them.
    target->SetModelingMatrix(NetMatrix());
    target->SetAlwaysVisible(true);
    if (m_drawsSnapPoints)
        for (const PkGePoint3d& point : SnapPoints())
            target->DrawMarker(point, kSnapPoint);
    const PkGePoint3d origin = Origin();
    if (m_drawsPoint)
        target->DrawMarker(origin, kOriginPoint);
    if (m_drawsGlyph) { // a disc, and the way that its upper side looks
        // The model length of one pixel at the depth of the origin, which keeps the glyph the same
        // size on the screen. At 0.5 units a pixel the disc gets a radius of 7 and the arm a
        // length of 18.
        const double pixel = target->DeviceToModel(1, target->ModelToDevice(origin).z);
        const PkGePoint3d tip = origin + Direction().normal() * (kArm * pixel);
        target->DrawCurve(PkGeCircArc3d(origin, Direction(), kDisc * pixel));
        target->DrawLine(origin, tip);
        target->DrawMarker(tip, kSnapPoint);
    }
    target->Pop(0);
}

// --- Faces -----------------------------------------------------------------------------------------------------------

constinit const VOxSelectionRecord QVxOriginFaceSelectionBase::kRecord{.type = 617};
constinit const VOxSelectionRecord QVxOriginFaceSelection::kRecord{
    .type = 616, .name = MSG_QV_FACE, .word = L"origin on face", .rank = VOxSelection::Face};
constinit const VOxSelectionRecord QVxTweakFaceSelection::kRecord{
    .type = 639, .name = MSG_QV_FACE, .word = L"tweaked face", .rank = VOxSelection::Face};

PkGeVector3d QVxOriginFaceSelectionBase::Direction() const
{
    // Without an axis the normal is taken at the origin, so on a curved face the direction changes
    // when the pick point moves.
    if (const std::optional<PkGeLine3d> axis = GetAxis())
        return axis->direction();
    return vyx::face_normal(Face(), Origin());
}

std::vector<PkGePoint3d> QVxOriginFaceSelectionBase::SnapPoints() const
{
    std::vector<PkGePoint3d> points;
    if (PkGePoint3d middle; vyx::planar_face_property(Face(), middle))
        points.push_back(middle);
    if (const std::optional<PkGePoint3d> center = GetCenter())
        points.push_back(*center);
    for (const VYxEDGE& edge : vyx::get_all_edges(Face()))
        AddSnapPoints(edge, points);
    // Neighbouring edges both add the corner they share: the four edges of a rectangle add 12
    // points, of which 8 remain.
    RemoveDuplicates(points);
    return points;
}

bool QVxOriginFaceSelectionBase::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The same face with another origin counts as another selection.
    return QIxFaceSelectionBase::IsEqual(other) && HasSameOrigin(other);
}

void QVxOriginFaceSelectionBase::Draw(VOxGraphicsContext* context, bool)
{
    if (DrawsGeometry())
        Drawing(*this, context).Face(Face());
    DrawOrigin(context);
}

std::unique_ptr<PkGeEntity3d> QVxOriginFaceSelectionBase::AllocPkGeRep() const
{
    return vyx::make_surface(Face());
}

// --- Edges -----------------------------------------------------------------------------------------------------------

constinit const VOxSelectionRecord QVxOriginEdgeSelectionBase::kRecord{.type = 615};
constinit const VOxSelectionRecord QVxOriginEdgeSelection::kRecord{
    .type = 614, .name = MSG_QV_EDGE, .word = L"origin on edge", .rank = VOxSelection::Curve};
constinit const VOxSelectionRecord QVxTweakEdgeSelection::kRecord{
    .type = 638, .name = MSG_QV_EDGE, .word = L"tweaked edge", .rank = VOxSelection::Curve};

PkGeVector3d QVxOriginEdgeSelectionBase::Direction() const
{
    // Straight and round edges are not told apart here; the axis of the curve equation serves for
    // both.
    return vyx::get_curve_equation(Edge()).axis;
}

std::vector<PkGePoint3d> QVxOriginEdgeSelectionBase::SnapPoints() const
{
    std::vector<PkGePoint3d> points;
    // A single edge has no neighbour to share a corner with, so unlike for a face no duplicates
    // are removed.
    AddSnapPoints(Edge(), points);
    return points;
}

bool QVxOriginEdgeSelectionBase::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return QIxEdgeSelectionBase::IsEqual(other) && HasSameOrigin(other);
}

void QVxOriginEdgeSelectionBase::Draw(VOxGraphicsContext* context, bool)
{
    if (DrawsGeometry())
        Drawing(*this, context).Edge(Edge());
    DrawOrigin(context);
}

std::unique_ptr<PkGeEntity3d> QVxOriginEdgeSelectionBase::AllocPkGeRep() const
{
    return vyx::make_curve3d(Edge());
}

// --- Sketch geometry -------------------------------------------------------------------------------------------------

constinit const VOxSelectionRecord WUxOriginSketchGeomSelectionBase::kRecord{
    .type = 451, .name = MSG_QV_SKETCH_GEOMETRY, .word = L"origin in sketch", .rank = Curve};

std::unique_ptr<PkGeEntity3d> WUxOriginSketchGeomSelectionBase::SketchGeometry() const
{
    // The geometry is owned here, so it can be transformed in place. The inverse of the sketch's
    // transform brings it into the sketch's own coordinates, in which Direction is simply the z
    // axis.
    std::unique_ptr<PkGeEntity3d> geometry = GetSketchGeomOccGeom().GetGeometry3d();
    if (geometry)
        geometry->transformBy(GetSketchGeomOccGeom().GetPlanarSketch(true)->GetTransform().inverse());
    return geometry;
}

std::vector<PkGePoint3d> WUxOriginSketchGeomSelectionBase::SnapPoints() const
{
    const std::unique_ptr<PkGeEntity3d> geometry = SketchGeometry();
    // A point is its own only snap point. Null geometry fails this cast and those below, and so
    // ends in an empty list.
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(geometry.get()))
        return {point->point3d()};
    std::vector<PkGePoint3d> points;
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(geometry.get()))
        points.push_back(arc->center());
    // A closed curve has no ends to offer, so a full circle is left with its centre alone.
    if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(geometry.get()); curve && !curve->isClosed()) {
        double start = 0, end = 0;
        curve->getInterval(start, end);
        // The middle is that of the parameter, not of the length: an interval from 0 to 3 is
        // evaluated at 0, 3 and 1.5.
        for (const double parameter : {start, end, (start + end) / 2})
            points.push_back(curve->evalPoint(parameter));
    }
    return points;
}

bool WUxOriginSketchGeomSelectionBase::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    return WUxSketchGeomSelection::IsEqual(other) && HasSameOrigin(other);
}

void WUxOriginSketchGeomSelectionBase::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // The base draws the geometry and gets the preview flag; the marks of the origin look the same
    // either way.
    if (DrawsGeometry())
        WUxSketchGeomSelection::Draw(context, isPreview);
    DrawOrigin(context);
}

// --- Work planes and axes --------------------------------------------------------------------------------------------

constinit const VOxSelectionRecord QVxWorkGeomVectorSelection::kRecord{.type = 657};
constinit const VOxSelectionRecord QVxWorkPlaneNormalSelection::kRecord{
    .type = 658, .name = MSG_QV_WORK_PLANE, .word = L"normal of work plane", .rank = Face};
constinit const VOxSelectionRecord QVxWorkAxisVectorSelection::kRecord{
    .type = 655, .name = MSG_QV_WORK_AXIS, .word = L"direction of work axis", .rank = Curve};

bool QVxWorkGeomVectorSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Serves planes and axes alike, since the derived classes add little more than the feature
    // they stand for.
    return QVxWorkFeatureSelection::IsEqual(other) && HasSameOrigin(other);
}

void QVxWorkGeomVectorSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    if (DrawsGeometry())
        QVxWorkFeatureSelection::Draw(context, isPreview);
    // Work features override no SnapPoints, so here only the origin's point and glyph can show.
    DrawOrigin(context);
}
