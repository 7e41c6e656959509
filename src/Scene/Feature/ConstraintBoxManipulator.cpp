/*
 * Moves a bar of constraint glyphs by changing the transform of the display list that holds it,
 * and writes the new place to the markers when the drag ends. In a planar sketch the bar follows
 * the shift between two ray hits on the sketch plane; in space it slides along a curve or stays
 * near a point. StartDrag has to come first, because it sets the matrix and the starting place
 * that the later steps use.
 */
#include "Scene/Feature/ConstraintBoxManipulator.h"

#include "QvSrv/Constraint/Util.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "QvVoObjects/Sketch/ConstraintProxy.h"
#include "Scene/Feature/Resources.h"
#include "Scene/Selector/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayList.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch3d/SketchUtil3d.h"

namespace {
void UpdateViews()
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->GetDocument()->UpdateViews();
}

using Plane = QVxGeoConstraintModelProxy;
using Space = QVxGeoConstraint3ModelProxy;

// When a glyph of one of these types has a geometry, GetMarkers finds no marker for it.
bool IsAtDot(const Plane& glyph)
{
    return glyph.GetConstraintType() == KYxConstraint2Type::PointOnCurve ||
           glyph.GetConstraintType() == KYxConstraint2Type::PointOnPoint;
}

bool IsAtDot(const Space& glyph)
{
    return glyph.GetConstraintType() == KYxConstraint3::PointOnPoint ||
           glyph.GetConstraintType() == KYxConstraint3::PointOnCurve ||
           glyph.GetConstraintType() == KYxConstraint3::MidPoint;
}

// The markers that keep the place of the glyph's bar.
template <class Marker, class Glyph>
std::vector<TQuRef<Marker>> GetMarkers(const Glyph& glyph, const VOxDisplayList& bar)
{
    std::vector<TQuRef<Marker>> markers;
    const auto add = [&](const KYxObject& object) {
        if (const auto marker = TQu::FindAttribute<Marker>(object))
            markers.push_back(marker);
    };
    // A bar at a geometry has its place in the marker of that geometry. Without a geometry the
    // constraints of the bar carry it, so a bar of three constraints with markers gives three,
    // which all get the same place.
    if (glyph.GetGeometry()) {
        if (!IsAtDot(glyph))
            add(*glyph.GetGeometry());
        return markers;
    }
    for (const TQuRef<VOxDisplayListItem>& item : bar)
        if (const auto other = DynamicCast<Glyph>(item->GetModelProxy()); other && other->GetConstraint())
            add(*other->GetConstraint());
    return markers;
}

// The point about which a bar is shown that no curve leads; none when it is beside a curve.
std::optional<PkGePoint3d> FindCenter(const Space& glyph, const VOxDisplayList& bar)
{
    if (const auto point = TQuRefCast<KYxPoint3>(glyph.GetGeometry()))
        return point->GetPoint();
    if (const auto line = TQuRefCast<KYxLine3>(glyph.GetGeometry())) {
        const PkGeLineSeg3d seen = KYxSketchUtil3d::GetVisiblePortionOfLine(*line);
        // A line seen end-on shrinks to one point and gives no direction to slide along, so the
        // bar is held near that point instead.
        return seen.startPoint().isEqualTo(seen.endPoint()) ? std::optional(seen.startPoint()) : std::nullopt;
    }
    if (glyph.GetGeometry())
        return {};
    // The first constraint in the bar that has an intersection place decides.
    for (const TQuRef<VOxDisplayListItem>& item : bar) {
        const auto other = DynamicCast<Space>(item->GetModelProxy());
        PkGePoint3d place;
        if (other && other->GetConstraint() && qvsrv::QVxUtil::IsIntersectedConstraint(*other->GetConstraint(), &place))
            return place;
    }
    return {};
}

// What is seen of the curve beside which the bar stands.
std::unique_ptr<PkGeCurve3d> FindCurve(const Space& glyph)
{
    const auto curve = TQuRefCast<KYxCurve3>(glyph.GetGeometry());
    return curve ? KYxSketchUtil3d::GetVisibleCurve(*curve) : nullptr;
}
} // namespace

QVxConstraintBoxManipulator::QVxConstraintBoxManipulator(const TQuRef<VOxDisplayListItem>& glyph,
                                                         VOxSelection* selection)
    : VOxManipulator(VOxSelection::Point, selection), m_glyph(glyph)
{
    // Two steps up: the glyph's owner is the bar, and the bar's owner is what gets moved. If one
    // of them is missing, m_moved stays null and StartDrag, Drag and EndDrag answer false.
    if (const TQuRef<VOxDisplayList> bar = glyph ? glyph->GetOwner() : nullptr)
        m_moved = bar->GetOwner();
}

bool QVxConstraintBoxManipulator::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    m_isDragging = false;
    if (!m_glyph || !m_moved)
        return false;
    if (const SmartPtr<VOxSelection> selection = GetSelection())
        m_toSketch = selection->NetXform().inverse();
    // FindPlace reads m_toSketch, so the matrix has to be set before this.
    FindPlace(ray, m_start);
    m_current = m_start;
    return true;
}

// A ray along the sketch leaves the place as it was.
bool QVxConstraintBoxManipulator::FindPlace(const PkGeLine3d& ray, PkGePoint3d& place) const
{
    PkGeLine3d inSketch = ray;
    inSketch.transformBy(m_toSketch);
    return inSketch.intersectWith(PkGePlane::kXYPlane, place);
}

bool QVxConstraintBoxManipulator::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_glyph || !m_moved)
        return false;
    m_isDragging = true;
    PkGePoint3d start, end;
    if (const auto* space = dynamic_cast<const Space*>(m_glyph->GetModelProxy().get()))
        DragInSpace(*space, context, from, to);
    else if (FindPlace(from, start) && FindPlace(to, end)) {
        m_current = {end.x, end.y, 0};
        // The shift is applied after the transform that is already there, so the steps of a drag
        // add up. If the rays hit (2, 1) and (5, 3), the bar goes on by (3, 2) and m_current
        // becomes (5, 3, 0).
        m_moved->SetTransform(PkGeMatrix3d().setToTranslation(end - start) * m_moved->GetTransform());
    }
    UpdateViews();
    return true;
}

// Beside a curve the bar slides along it, otherwise it stays near its point.
void QVxConstraintBoxManipulator::DragInSpace(const Space& glyph, VOxGraphicsContext* context, const PkGeLine3d& from,
                                              const PkGeLine3d& to)
{
    PkGeLine3d rays[] = {from, to};
    for (PkGeLine3d& ray : rays)
        ray.transformBy(m_toSketch);
    // The place of the bar is the translation of its transform. With neither a centre nor a curve
    // it is written back unchanged below.
    m_current = PkGePoint3d::kOrigin + m_moved->GetTransform().translation();
    if (const std::optional<PkGePoint3d> center = FindCenter(glyph, *m_glyph->GetOwner())) {
        const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
        constexpr double kReach = 0.1; // of the view's width
        // The reach is measured at the centre, which has to be taken back to the scene for that.
        // In a view 1200 wide it is what 120 device units cover there; without a draw target there
        // is no limit.
        const double reach = target ? VOxDataUtil::DeviceToWorldAtPoint(*target, kReach * target->GetWidth(),
                                                                        m_toSketch.inverse() * *center)
                                    : std::numeric_limits<double>::max();
        // The plane goes through the centre, square to the current ray. If a ray misses it, the
        // transform stays as it was.
        const PkGePlane plane(*center, rays[1].direction());
        PkGePoint3d places[2];
        for (const int i : {0, 1}) {
            if (!rays[i].intersectWith(plane, places[i]))
                return;
            const PkGeVector3d way = places[i] - *center;
            // Both places are held within the reach, so the bar stops while the cursor is outside.
            // With a reach of 5, going outward from 4 to 9 moves it by 1, from 9 to 12 by 0, and
            // coming back from 12 to 3 by -2.
            if (way.length() > reach)
                places[i] = *center + way.normal() * reach;
        }
        m_current = m_current + (places[1] - places[0]);
    } else if (const std::unique_ptr<PkGeCurve3d> curve = FindCurve(glyph)) {
        PkGePoint3d onRay;
        // This place depends on the current ray alone, not on the step from the one before.
        m_current = curve->closestPointTo(rays[1], onRay);
    }
    m_moved->SetTransform(PkGeMatrix3d().setToTranslation(m_current.asVector()));
}

bool QVxConstraintBoxManipulator::EndDrag(VOxGraphicsContext*)
{
    if (!m_glyph || !m_moved)
        return false;
    // Drag sets the flag, so a press without a movement leaves the markers untouched. Clearing it
    // here also brings back the ordinary cursor and prompt.
    if (!std::exchange(m_isDragging, false))
        return true; // it was only a press
    const VOxModelProxy* proxy = m_glyph->GetModelProxy().get();
    if (const auto* plane = dynamic_cast<const Plane*>(proxy))
        for (const auto& marker : GetMarkers<QVxGeoConstraintStateAttr>(*plane, *m_glyph->GetOwner())) {
            // A planar marker gets the new place and the way from the press to it: from (2, 1) to
            // (5, 3) that is the vector (3, 2). A marker in space gets the place alone.
            marker->SetPt({m_current.x, m_current.y});
            marker->SetVector({m_current.x - m_start.x, m_current.y - m_start.y});
        }
    if (const auto* space = dynamic_cast<const Space*>(proxy))
        for (const auto& marker : GetMarkers<QVxGeoConstraint3StateAttr>(*space, *m_glyph->GetOwner()))
            marker->SetPt(m_current);
    return true;
}

bool QVxConstraintBoxManipulator::CancelDrag(VOxGraphicsContext*)
{
    UpdateViews();
    return true;
}

uint32_t QVxConstraintBoxManipulator::GetPromptCursor()
{
    return m_isDragging ? UINT(IDC_MOVE_ANNOTATION) : UINT(IDC_SELECT_CURSOR);
}

JAxStringResource QVxConstraintBoxManipulator::GetPromptText()
{
    return m_isDragging ? JAxStringResource{MSG_MOVE_ANNOTATION} : JAxStringResource();
}
