/*
 * Runs a picking step around one remembered origin. OnSelectOrigin stores each valid pick, and
 * OnMouseMove shifts that same object while Ctrl is down: it turns the cursor into a ray in the
 * geometry's coordinates, finds the matching point, snaps it and tells the step. Picking nothing
 * or something invalid forgets the origin. OnActivate and OnTerminate work as a pair that saves
 * and restores the user's prehighlight preference.
 */
#include "Scene/Origin/OriginSelectorBase.h"

#include "QvSrv/Selection/OriginSelection.h"
#include "Util/KeyboardUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Vy-Qoj/GeRep.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

// Pure virtual, yet it needs a body, because the destructors of derived classes call it.
QVxOriginSelectorBase::~QVxOriginSelectorBase() = default;

YUxEventTarget* QVxOriginSelectorBase::OnActivate()
{
    // The second test keeps a repeated activation from saving the forced value as the user's. If
    // the user has false, the first call saves false and sets true, the next one skips this, and
    // OnTerminate puts false back.
    if (m_forcesPrehighlight && !m_usersPrehighlight) {
        ZOxSelectionPreferences* preferences = KAxUtil::GetPreferences()->GetSelectionPreferences();
        m_usersPrehighlight = preferences->GetEnablePrehighlight();
        preferences->SetEnablePrehighlight(true);
    }
    return QVxSelectorState::OnActivate();
}

void QVxOriginSelectorBase::OnTerminate(int64_t reason)
{
    // This asks whether a value was saved, not what it is, so a saved false is restored as well.
    if (m_usersPrehighlight)
        KAxUtil::GetPreferences()->GetSelectionPreferences()->SetEnablePrehighlight(*m_usersPrehighlight);
    // Emptied so that the next activation reads the preference afresh.
    m_usersPrehighlight.reset();
    QVxSelectorState::OnTerminate(reason);
}

// With Ctrl held the origin moves though its geometry stays the same.
bool QVxOriginSelectorBase::OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event)
{
    return QVxKeyboardUtil::IsCTRLKeyDown() || QVxSelectorState::OnSameSelect(candidates, event);
}

bool QVxOriginSelectorBase::OnNoSelect(YUxEvent* event)
{
    ForgetCTRLPreSelection();
    return QVxSelectorState::OnNoSelect(event);
}

void QVxOriginSelectorBase::ForgetCTRLPreSelection()
{
    // Leaving early spares derived steps a prompt reset when nothing was remembered.
    if (!m_ctrlPreSelection)
        return;
    m_ctrlPreSelection = nullptr;
    ResetPrompt(false);
}

bool QVxOriginSelectorBase::IsValidSelection(const SmartPtr<VOxSelection>& selection) const
{
    // A null selection gives a null cast result and so counts as invalid.
    const auto* origin = dynamic_cast<const QVxOriginSelectionInterface*>(selection.get());
    return origin && origin->HasOrigin();
}

YUxTargetStatus QVxOriginSelectorBase::OnSelectOrigin(const SmartPtr<VOxSelection>& pick,
                                                      const SmartPtr<ZOxSelectionSet>& set)
{
    const bool takesOne = IsFlagOn(SelectOne | ReplaceOnPick);
    // A step for one origin has room only while its set is missing or empty; other steps have room
    // at all times. Once such a step holds its origin, Ctrl no longer brings back the remembered
    // one and the new pick is judged instead.
    const bool hasRoom = !takesOne || !GetSelectionSet() || GetSelectionSet()->IsEmpty();
    // The remembered origin goes before the pick, even a valid one, and stays remembered
    // afterwards.
    if (m_ctrlPreSelection && hasRoom && QVxKeyboardUtil::IsCTRLKeyDown()) {
        set->Add(m_ctrlPreSelection);
        ResetPrompt(false);
    } else if (IsValidSelection(pick)) {
        set->Add(pick);
        // The pointer is shared, not the selection copied, so later mouse moves with Ctrl change
        // this very object.
        m_ctrlPreSelection = pick;
        ResetPrompt(true);
    } else
        ForgetCTRLPreSelection();
    return {};
}

// --- The target ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxOriginSelectorTarget, QVxSelectorTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
END_MESSAGE_MAP()

bool QVxOriginSelectorTarget::IsAllowedCtrlPreSelection() const
{
    // OnMouseMove relies on this type test for its static_cast; an override has to keep it.
    return QVxKeyboardUtil::IsCTRLKeyDown() && dynamic_cast<QVxOriginSelectorBase*>(GetSelectorState());
}

YUxTargetStatus QVxOriginSelectorTarget::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (view && IsAllowedCtrlPreSelection()) {
        auto* state = static_cast<QVxOriginSelectorBase*>(GetSelectorState());
        const SmartPtr<VOxSelection> selection = VOxToSceneSelection(state->CTRLPreSelection());
        if (auto* origin = dynamic_cast<QVxOriginSelectionInterface*>(selection.get()); origin && origin->HasOrigin()) {
            // The closest point must be set before snapping, which starts from it.
            selection->SetClosestPoint(GetClosestPoint(selection, event->Position(), view));
            const std::vector<PkGePoint3d> points = origin->SnapPoints();
            double distance = 0;
            const int index = m_snapHelper->Snap(selection->ClosestPoint(), points, *selection, distance);
            // Without a snap point the earlier pick point is cleared, or the origin would stay on
            // the point it snapped to last.
            if (index < 0)
                origin->ResetPickPoint();
            else
                origin->SetPickPoint(points[index]);
            state->OnCTRLPreSelectionOriginChanged();
            UpdateSelectionGraphics(); // it may be selected already
        }
    }
    // The base handler runs in either case, after the origin has moved.
    return QVxSelectorTarget::OnMouseMove(event);
}

// --- The closest point -----------------------------------------------------------------------------------------------

namespace {
// How far along the segment the cursor is, as the view shows it: 0 at the start or before, 1 at the end or behind.
double GetLinearRatio(const PkGePoint3d& start, const PkGePoint3d& end, CPoint cursor, const PkGeMatrix3d& toScene,
                      const JOxDrawTarget& target)
{
    // Both ends are projected, so the comparison with the cursor happens in device coordinates.
    const PkGePoint3d from = target.WorldToDevice(toScene * start);
    const PkGePoint3d to = target.WorldToDevice(toScene * end);
    const double x = to.x - from.x, y = to.y - from.y;
    const double squaredLength = x * x + y * y;
    // Guards the division below; such a segment counts as its start point.
    if (squaredLength < 1e-6) // seen end-on
        return 0;
    // Projects the cursor onto the segment. From (100,100) to (300,100) with the cursor at
    // (150,140) this is 50 * 200 / 40000 = 0.25; at x = 350 it would be 1.25 and is clamped to 1.
    return std::clamp(((cursor.x - from.x) * x + (cursor.y - from.y) * y) / squaredLength, 0.0, 1.0);
}

// Where the cursor is in the plane of a round curve; before everything, when that is seen edge-on.
PkGePoint3d GetPointInPlane(const PkGePoint3d& center, const PkGeVector3d& normal, const PkGeLine3d& ray)
{
    PkGePoint3d point = ray.pointOnLine();
    // The result lies in the plane, not necessarily on the curve: a vertical ray through (3,4)
    // meets the plane z = 0 at (3,4,0), whatever the radius.
    ray.intersectWith(PkGePlane(center, normal), point);
    return point;
}

PkGePoint3d GetClosestPointOf(const VYxENTITY& entity, CPoint cursor, const PkGeLine3d& ray,
                              const PkGeMatrix3d& toScene, const JOxDrawTarget& target)
{
    if (const VYxEDGE edge(entity); vyx::is_LinearEdge(edge)) {
        const double ratio =
            GetLinearRatio(vyx::edge_start_position(edge), vyx::edge_end_position(edge), cursor, toScene, target);
        return vyx::edge_rel_param_position(edge, ratio);
    } else if (vyx::is_CircularEdge(edge) || vyx::is_EllipticalEdge(edge)) {
        const vyx::CurveEquation curve = vyx::get_curve_equation(edge);
        return GetPointInPlane(curve.origin, curve.axis, ray);
    }
    constexpr double kEdgeReach = 10;
    double parameter = 0;
    VYxENTITY hit;
    // Entities that are no straight, circular or elliptical edge are tested with the ray itself; a
    // miss falls back on the ray's start.
    if (!vyx::ray_test_entity(ray.pointOnLine(), ray.direction(), kEdgeReach, entity, parameter, hit))
        return ray.pointOnLine();
    return ray.pointOnLine() + ray.direction() * parameter;
}

PkGePoint3d GetClosestPointOf(const PkGeEntity3d& sketched, CPoint cursor, const PkGeLine3d& ray,
                              const PkGeMatrix3d& toScene, const JOxDrawTarget& target)
{
    if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(&sketched)) {
        const PkGePoint3d start = line->startPoint(), end = line->endPoint();
        // A ratio of 0.25 between (0,0,0) and (8,0,0) gives (2,0,0).
        return start + (end - start) * GetLinearRatio(start, end, cursor, toScene, target);
    }
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(&sketched))
        return GetPointInPlane(arc->center(), arc->normal(), ray);
    // A point has one place only, so the cursor plays no part.
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&sketched))
        return point->point3d();
    return {};
}
} // namespace

PkGePoint3d QVxOriginSelectorTarget::GetClosestPoint(const SmartPtr<VOxSelection>& selection, CPoint cursor,
                                                     VOxSceneView* view) const
{
    const auto* origin = dynamic_cast<const QVxOriginSelectionInterface*>(selection.get());
    const JOxDrawTarget* target = view->GetGraphicsContext()->GetDrawTarget();
    if (!origin || !target)
        return {};
    const PkGeMatrix3d toScene = origin->NetMatrix();
    PkGeLine3d ray(view->GetPointBefore(cursor), target->GetViewTransform().GetRay(cursor.x, cursor.y).direction());
    // The ray is built in scene coordinates and moved into those of the geometry, where the
    // intersections take place. toScene is still passed on, for projecting segment ends back to
    // the view.
    ray.transformBy(toScene.inverse());

    if (const VYxENTITY entity = origin->Entity())
        return GetClosestPointOf(entity, cursor, ray, toScene, *target);
    if (const std::unique_ptr<PkGeEntity3d> sketched = origin->SketchGeometry())
        return GetClosestPointOf(*sketched, cursor, ray, toScene, *target);
    return {};
}
