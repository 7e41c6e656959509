/*
 * Turns what is selected for a new annotation into its definition and finds where its text can
 * stand. CanAdd judges each candidate against the earlier picks, and the constructor builds on the
 * combinations it admits. The constructor gathers references, points and paths, and normals of
 * planes for the text; FindTextPoint chooses among these planes for a pixel, and MakeRequest
 * completes a copy of the definition. Stored points and normals are in the coordinates of the
 * edited component, while the view works in those of the root.
 */
#include "Annotations/AnnotationPicks.h"

#include "Jo/DrawTarget.h"
#include "Jo/SeenPlane.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvSrv/Weld/WeldRequests.h"
#include "Scene/Selector/FrontFace.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/HoleNoteState.h"

#include <algorithm>
#include <cmath>

namespace {
SmartPtr<VOxSelection> GetPick(const ZOxSelectionSet::List& picks, size_t index)
{
    // A missing pick and one of another class both give null, so callers can ask for a second pick
    // without counting.
    return index < picks.size() ? DynamicCast<VOxSelection>(picks[index]) : nullptr;
}

bool IsStraight(const SmartPtr<VOxSelection>& pick)
{
    const auto edge = DynamicCast<QIxEdgeSelection>(pick);
    return edge && vyx::is_straight(vyx::get_curve_equation(edge->Edge()));
}

// In which two edges of a body meet; empty: they don't.
VYxVERTEX FindCorner(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second)
{
    const auto one = DynamicCast<QIxEdgeSelection>(first), other = DynamicCast<QIxEdgeSelection>(second);
    // An edge would share both ends with itself, so the same edge twice is no corner. The paths
    // must agree too, as the ids are compared without regard to where an instance stands.
    if (one && other && one->GetPath() == other->GetPath() && one->Edge().GetId() != other->Edge().GetId())
        for (const VYxVERTEX& corner : vyx::get_all_vertices(one->Edge()))
            for (const VYxVERTEX& each : vyx::get_all_vertices(other->Edge()))
                if (each.GetId() == corner.GetId())
                    return corner;
    return {};
}

VYxVERTEX GetOtherEnd(const SmartPtr<VOxSelection>& edge, const VYxVERTEX& corner)
{
    // The cast isn't checked: call this only with an edge that FindCorner has accepted.
    const VYxEDGE& found = DynamicCast<QIxEdgeSelection>(edge)->Edge();
    const VYxVERTEX start = vyx::get_start_vertex(found);
    return start.GetId() == corner.GetId() ? vyx::get_end_vertex(found) : start;
}

PkGeMatrix3d ToEdited(const SmartPtr<VOxSelection>& pick)
{
    // Read from the right: from the pick's own coordinates to the root, then into the edited part.
    // If the body is shifted by 12 along x in the root and the edited part by 10, x = 3 becomes 15
    // and then 5.
    return QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse() * pick->NetXform();
}

// Of the flat faces beside an edge, of its circle, or of the face itself.
std::vector<PkGeVector3d> GetNormals(const SmartPtr<VOxSelection>& pick)
{
    const PkGeMatrix3d toEdited = ToEdited(pick);
    if (const auto face = DynamicCast<QIxFaceSelection>(pick))
        return {(toEdited * vyx::make_surface(face->Face())->normalAt(pick->ClosestPoint())).normal()};
    const auto edge = DynamicCast<QIxEdgeSelection>(pick);
    std::vector<PkGeVector3d> normals;
    // An edge between two flat faces gives two normals. The rim of a hole in a plate gives one,
    // that of the plate, since the wall of the hole isn't flat.
    for (const VYxFACE& face : edge ? vyx::get_all_faces(edge->Edge()) : std::vector<VYxFACE>())
        if (const vyx::SurfaceEquation surface = vyx::get_surface_equation(face); vyx::is_plane(surface))
            normals.push_back((toEdited * surface.axis).normal());
    // Only a round edge without a flat face beside it, as between a cylinder and a cone, falls
    // back on the axis of its curve.
    if (edge && normals.empty())
        if (const vyx::CurveEquation curve = vyx::get_curve_equation(edge->Edge()); vyx::is_ellipse(curve))
            normals.push_back((toEdited * curve.axis).normal());
    return normals;
}

// A hole may have been made where the face was selected.
bool IsOnFace(const SmartPtr<VOxSelection>& pick)
{
    const auto face = DynamicCast<QIxFaceSelection>(pick);
    // The surface knows nothing of the face's borders, so the closest point on it may lie in a
    // hole. The second test is what asks about the borders.
    return face &&
           vyx::is_point_on_face(vyx::make_surface(face->Face())->closestPointTo(pick->ClosestPoint()), face->Face());
}

const wchar_t* GetState(NewAnnotation kind)
{
    switch (kind) {
    case NewAnnotation::Text:
        return L"ZExLeaderTextState";
    case NewAnnotation::Dimension:
        // For a dimension this is only the start: it stays for lengths, while angles, radii and
        // diameters replace it later.
        return L"ZExFormattedDimBoxState";
    case NewAnnotation::HoleNote:
        return L"ZEx3daHoleNoteState";
    case NewAnnotation::SurfaceTexture:
        return L"ZExSurfTXTState";
    default:
        return L"ZExWeldState";
    }
}
} // namespace

bool AnnotationPicks::CanAdd(NewAnnotation kind, const ZOxSelectionSet::List& picks,
                             const SmartPtr<VOxSelection>& candidate)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const QVxWeldPick pick = QVxWeldPick::Of(candidate);
    if (!pick.reference.node || !document || !document->GetEditContext()->IsInScope(candidate->GetPath()))
        return false; // it stands beside the edited component, which may be seen there too
    const SmartPtr<VOxSelection> first = GetPick(picks, 0);
    const auto edge = DynamicCast<QIxEdgeSelection>(candidate);
    if (kind == NewAnnotation::HoleNote)
        return !first && edge && ZExHoleNoteState::FindHole(pick.reference);
    if (kind != NewAnnotation::Dimension)
        return !first && (edge || IsOnFace(candidate));
    if (picks.size() > 1)
        return false;
    // A corner can come first, or second after a different corner. After an edge it is refused
    // here, so corners and edges don't mix.
    if (DynamicCast<QIxVertexSelection>(candidate))
        return !first || (DynamicCast<QIxVertexSelection>(first) && !first->IsEqual(candidate));
    // A second edge is taken only for an angle, so both must be straight and meet. After a circle
    // nothing more can be added.
    if (first)
        return IsStraight(first) && IsStraight(candidate) && FindCorner(first, candidate);
    const vyx::CurveEquation curve = edge ? vyx::get_curve_equation(edge->Edge()) : vyx::CurveEquation();
    return vyx::is_straight(curve) || curve.kind == vyx::CurveEquation::Kind::Circle;
}

AnnotationPicks::AnnotationPicks(NewAnnotation kind, const ZOxSelectionSet::List& picks)
{
    const SmartPtr<VOxSelection> first = GetPick(picks, 0), second = GetPick(picks, 1);
    if (!first)
        return;
    m_definition.state = GetState(kind);
    // Straight edges go first, as they alone may come singly or in pairs. What is left for a
    // dimension below is two corners or one round edge.
    if (kind == NewAnnotation::Dimension && IsStraight(first)) {
        AttachToEdges(first, second);
        return;
    }
    if (const auto corner = DynamicCast<QIxVertexSelection>(first)) {
        const auto other = DynamicCast<QIxVertexSelection>(second);
        // One corner doesn't make a length yet. The definition then has no points, and GetMiddle
        // can't be asked.
        if (!other)
            return;
        AttachToCorner(first, corner->GetEntity());
        AttachToCorner(second, other->GetEntity());
        AddNormalsAcross(m_definition.points[1] - m_definition.points[0]);
        return;
    }
    if (kind == NewAnnotation::Dimension) {
        const VYxEDGE edge = DynamicCast<QIxEdgeSelection>(first)->Edge();
        // A full circle starts and ends in the same vertex and gets a diameter; an arc has two and
        // gets a radius.
        const bool isWhole = vyx::get_start_vertex(edge).GetId() == vyx::get_end_vertex(edge).GetId();
        m_definition.state = isWhole ? L"ZEx3daDiaDimState" : L"ZEx3daRadDimState";
    }
    Attach(first, QVxWeldPick::Of(first).reference.entity, first->ClosestPoint());
    m_normals = GetNormals(first);
    // FindTextPoint tries only the planes of these normals, so without this one it would find no
    // place at all.
    if (m_normals.empty())
        m_normals.push_back(PkGeVector3d::kZAxis);
}

// References, points and places grow together, so that the same index means the same pick in all
// three. The entity is given separately because a corner may be attached through the edge that was
// picked.
void AnnotationPicks::Attach(const SmartPtr<VOxSelection>& pick, const _GeomId& entity, const PkGePoint3d& point)
{
    QVxWeldPick picked = QVxWeldPick::Of(pick);
    picked.reference.entity = entity;
    m_definition.references.push_back(picked.reference);
    m_definition.points.push_back(ToEdited(pick) * point);
    m_places.push_back(picked.path);
}

void AnnotationPicks::AttachToCorner(const SmartPtr<VOxSelection>& pick, const VYxENTITY& corner)
{
    const PkGePoint3d point = vyx::average_point(corner);
    const TQuRef<KYxBody> body = DynamicCast<QIxBodyNodeSelection>(pick)->GetBodyNode()->GetBody();
    // Where there is a body, it gives the id for the corner at this point; the id of the vertex
    // itself serves only without one.
    Attach(pick, body ? body->GetIdAt(corner, point) : corner.GetId(), point);
}

void AnnotationPicks::AttachToEdges(const SmartPtr<VOxSelection>& first, const SmartPtr<VOxSelection>& second)
{
    if (const VYxVERTEX corner = FindCorner(first, second)) {
        m_definition.state = L"ZEx3daAngDimState";
        // The order counts: the corner comes first, then the far end of each edge. With the corner
        // at the origin and the ends at (2, 0, 0) and (0, 3, 0), the cross product is (0, 0, 6),
        // so the text lies in the plane of both edges.
        AttachToCorner(first, corner);
        AttachToCorner(first, GetOtherEnd(first, corner));
        AttachToCorner(second, GetOtherEnd(second, corner));
        const std::vector<PkGePoint3d>& points = m_definition.points;
        m_normals = {(points[1] - points[0]).crossProduct(points[2] - points[0]).normal()};
        return;
    }
    // A single straight edge is already a length between its ends, but a second edge may still
    // turn it into an angle.
    m_takesMore = true;
    const VYxEDGE edge = DynamicCast<QIxEdgeSelection>(first)->Edge();
    AttachToCorner(first, vyx::get_start_vertex(edge));
    AttachToCorner(first, vyx::get_end_vertex(edge));
    m_normals = GetNormals(first);
    // Without a flat face beside the edge, any plane that contains it would do, so the axes
    // decide.
    if (m_normals.empty())
        AddNormalsAcross(m_definition.points[1] - m_definition.points[0]);
}

// Those along the axes, or when the way leans to all of them, as near to these as can be.
void AnnotationPicks::AddNormalsAcross(const PkGeVector3d& way)
{
    const PkGeVector3d along = way.normal();
    std::vector<PkGeVector3d> leaning;
    for (const PkGeVector3d& axis : {PkGeVector3d::kZAxis, PkGeVector3d::kYAxis, PkGeVector3d::kXAxis}) {
        // Takes from the axis its part along the way. For a way along x, the z and y axes are
        // unchanged and used, and x leaves nothing. For (1, 1, 1) none is unchanged, so all three
        // leaning ones are used, z as (-1, -1, 2) made one long.
        const PkGeVector3d across = axis - along * along.dotProduct(axis);
        if (across.isEqualTo(axis))
            m_normals.push_back(axis);
        else if (!across.isZeroLength())
            leaning.push_back(across.normal());
    }
    if (m_normals.empty())
        m_normals = std::move(leaning);
}

PkGePoint3d AnnotationPicks::GetMiddle() const
{
    const std::vector<PkGePoint3d>& points = m_definition.points;
    // Between the first and the last point, so for an angle it is the middle of the second edge,
    // and for a single point that point itself. There must be at least one point.
    return points.front() + (points.back() - points.front()) / 2;
}

std::optional<PkGePoint3d> AnnotationPicks::FindTextPoint(VOxSceneView& view, const CPoint& pixel) const
{
    const JOxDrawTarget* target = view.GetGraphicsContext()->GetDrawTarget();
    if (!target)
        return std::nullopt;
    const PkGeMatrix3d toScene = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot();
    const PkGePoint3d middle = toScene * GetMiddle();
    constexpr double kSamePlace = 4; // pixels
    const PkGePoint3d seen = target->GetViewTransform().ToDevice(middle);
    // With the middle seen at (100, 100), a click at (102, 102) is 2.8 pixels away and counts as
    // the same place. Between several points a dimension has its text placed in a plane as usual.
    if (m_definition.points.size() == 1 && std::hypot(seen.x - pixel.x, seen.y - pixel.y) < kSamePlace)
        return GetMiddle(); // the annotation stands there without a leader
    const PkGeLine3d sight = target->GetViewTransform().GetRay(pixel.x, pixel.y);
    const QVxFrontFace front(view, view.GetPointBefore(pixel));
    constexpr double kOnFace = 1e-6;
    // Whether it lies on the face that is seen there, or is at least not covered between its ends.
    const auto rate = [&](const PkGePoint3d& point) {
        const double room = front.GetRoomBehind(point);
        if (std::abs(room) < kOnFace)
            return 2;
        // The point halfway is tested as well, because a leader could pass through material
        // although its end is free.
        return room > 0 && front.GetRoomBehind(middle + (point - middle) / 2) > -kOnFace ? 1 : 0;
    };
    constexpr double kClearly = 0.01; // planes that are seen alike don't change places
    double best = kClearly;
    std::optional<PkGePoint3d> found;
    for (const PkGeVector3d& each : m_normals) {
        const PkGeVector3d normal = toScene * each;
        // 1 when the plane is seen from the front, 0 when from its edge. Normals may point either
        // way, hence the absolute value. Planes seen nearly from the edge are left out, as a small
        // move of the mouse would carry the text far away.
        const double facing = std::abs(normal.dotProduct(sight.direction().normal()));
        const std::optional<PkGePoint3d> point =
            facing > kClearly ? JOxFindSeenPoint(target->GetViewTransform(), sight, PkGePlane(middle, normal))
                              : std::nullopt;
        // Where the point lies mostly outweighs the angle: a plane on the seen face with a facing
        // of 0.3 gets 2.3, one that is free and seen from the front only 2.
        const double rating = point ? facing + rate(*point) : 0;
        if (rating <= best)
            continue;
        // The margin favours the earlier normal. After a rating of 0.900 the next must exceed
        // 0.910, so 0.905 changes nothing and the text doesn't jump between planes as the view
        // turns slightly.
        best = rating + kClearly;
        // Back from the root to the edited component, where the points of the definition are too.
        found = toScene.inverse() * *point;
    }
    return found;
}

SmartPtr<QVxAddAnnotationReq> AnnotationPicks::MakeRequest(const PkGePoint3d& textPoint, const std::wstring& text) const
{
    // Works on a copy, so the picks stay as they are and can make another request with a different
    // text or place.
    ZEx3DAnnotation::Definition definition = m_definition;
    definition.textPoint = textPoint;
    definition.text = text;
    return MakeCounted<QVxAddAnnotationReq>(std::wstring(), std::move(definition), m_places);
}
