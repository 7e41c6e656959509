/*
 * Puts the cube into the active view as a select observer. For drawing and for picking alike it
 * first makes a QVxCVSquare, which switches the draw target to the square, then moves the cube to
 * the placement that the square works out, and then lets the base class do the work. The placement
 * depends on the camera, so it is set anew each time.
 */
#include "Command/Navigation/Rotate/CVObserver.h"

#include "Command/Navigation/Rotate/CVSquare.h"
#include "Command/Navigation/Rotate/CommonViewPreviewNode.h"
#include "VO/ScenePick.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOUI/Util.h"

namespace {
// The longest arrows, at the corners, end about 1.12 from the middle, so they fit.
constexpr double kReach = 1.5; // of the cube with its arrows, from its middle, in edges
} // namespace

QVxCVObserver::QVxCVObserver(const TQuRef<QVxCommonViewPreviewNode>& cube) : m_cube(cube)
{
    SetNode(cube);
}

QVxCVObserver::~QVxCVObserver()
{
    // Otherwise the view would keep a pointer to an observer that is gone.
    Detach();
}

void QVxCVObserver::Attach()
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view)
        return;
    m_view = view->GetSafeHwnd();
    view->AddSelectObserver(this);
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
}

void QVxCVObserver::Detach()
{
    const HWND window = std::exchange(m_view, nullptr);
    // A closed window is no longer in the permanent map, so the lookup gives null and nothing is
    // left to remove. The same makes a second Detach do nothing.
    if (auto* view = dynamic_cast<VOxSceneView*>(CWnd::FromHandlePermanent(window))) {
        view->RemoveSelectObserver(this);
        view->InvalidateView(ZOX_UPDATE_SCENE, false);
    }
}

void QVxCVObserver::OnRenderScene(VOxGraphicsContext& context)
{
    const QVxCVSquare square(context);
    m_cube->SetPlacement(square.GetPlacement());
    VOxSceneSelectObserver::OnRenderScene(context);
}

BBox QVxCVObserver::BoundingBox(VOxGraphicsContext* context)
{
    if (!context || !context->GetDrawTarget())
        return {};
    const QVxCVSquare square(*context);
    return BBox({-kReach, -kReach, -kReach}, {kReach, kReach, kReach}).TransformedBy(square.GetPlacement());
}

void QVxCVObserver::Select(const VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates)
{
    JOxDrawTarget* target = pick.graphics->GetDrawTarget();
    if (!target || pick.volume.IsWindow())
        return;
    // Worked out before the square is made, because the pick line belongs to the camera of the
    // whole view.
    const PkGePoint3d device = target->WorldToDevice(pick.volume.line.GetEnd());
    const CPoint pixel(std::lround(device.x), std::lround(device.y));
    if (!QVxCVSquare::GetRect(*target).PtInRect(pixel))
        return;

    // The line under the same pixel, as the square shows it.
    const QVxCVSquare square(*pick.graphics);
    m_cube->SetPlacement(square.GetPlacement());
    const JOxViewTransform& view = target->GetViewTransform();
    const double distance = pick.graphics->GetCamera()->GetDistance();
    const PkGePoint3d middle = view.ToWorld({double(pixel.x), double(pixel.y), distance});
    const PkGeVector3d direction = view.GetRay(pixel.x, pixel.y).direction();
    // The placement scales evenly, so its determinant is the cube of the scale: a scale of 2 gives
    // 8, the root gives 2 again, and the reach is 6.
    const double reach = 2 * kReach * std::cbrt(square.GetPlacement().det());
    const double before = view.IsPerspective() ? std::min(reach, distance) : reach; // not behind the eye
    VOxScenePick inSquare = pick;
    // The pixel length goes first, as the line below is made with it.
    inSquare.volume.pixel = VOxPixelLength(view);
    inSquare.volume.line = VOxPickLine(middle - direction * before, middle + direction * reach, inSquare.volume.pixel,
                                       ZOxUtil::GetDPIBasedSelectionTolerance());
    VOxSceneSelectObserver::Select(inSquare, candidates);
}
