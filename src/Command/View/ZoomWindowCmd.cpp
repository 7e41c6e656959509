/*
 * Lets the user draw a rectangle and moves the camera to what lies in it. The target collects two
 * corners from the mouse events and redraws the rubber band at each move; an observer brings that
 * band to the view. Finish checks the corners and calls ZoomToWindow, which works out the depth in
 * the middle of the rectangle, turns pixels into lengths there and sets the camera. All drawing is
 * in pixels, and lengths of the model appear only in ZoomToWindow.
 */
#include "Command/View/ZoomWindowCmd.h"

#include "Command/View/Resources.h"
#include "Command/View/ToggledCommand.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Selector/DisplayObserver.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Work/WorkFeatureFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(QVxZoomWindowCmdTarget, QVxViewTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnMouseLButtonDown)
ON_EVENT(WM_LBUTTONUP, OnMouseLButtonUp)
ON_COMMAND(ID_DONE, OnDone)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxZoomWindowCmd, ZOxDocCmd)
ON_COMMAND(ID_ZOOM_WINDOW, OnZoomWindow)
ON_UPDATE_COMMAND_UI(ID_ZOOM_WINDOW, OnUpdateCommand)
END_MESSAGE_MAP()

// --- The camera ------------------------------------------------------------------------------------------------------

namespace {
// How far the nearest face or work plane at the point is from the eye, along the view direction.
std::optional<double> FindDepth(VOxSceneView& view, const PkGePoint3d& point, const JOxViewTransform& transform)
{
    constexpr double kFar = 1e6;
    // The sorter measures from a point far back against the view direction. So a face that lies
    // between the eye and the given point is still in front of the start, and comes out first if
    // it is the nearest.
    QVxSelectSorter sorter(point - transform.direction * kFar, view.GetToleranceFigurer());
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<QVxWorkplaneFilter>());
    filter.Add(MakeCounted<QIxFaceFilter>(QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies |
                                          QIxFaceFilter::CompositeBodies));
    const auto found = MakeCounted<ZOxSelectionSet>();
    view.Select(point, found, &filter, &sorter);
    const SmartPtr<VOxSelection> first = VOxToSceneSelection(found->GetFirst());
    // Nothing was hit, which is not the same as a depth of 0; hence the optional.
    if (!first)
        return {};
    PkGePoint3d hit = first->ClosestPoint();
    // The hit is in the coordinates of the selected object. NetXform has to bring it into those of
    // the scene before the view transform can give its depth.
    return transform.ToDevice(hit.transformBy(first->NetXform())).z;
}

// Turns about the eye, until the point is in the middle.
void LookAt(JOxWorldCamera& camera, const PkGePoint3d& point, const JOxViewTransform& transform)
{
    // The length must be 1, as asin below takes the part along `up` for the sine of the angle.
    const PkGeVector3d way = (point - transform.eye).normal();
    // With 0.6 to the right, 0 up and 0.8 ahead, atan2 gives about 0.64 radians, so the camera
    // pans by -0.64 and 0.
    camera.Pan(-std::atan2(way.dotProduct(transform.right), way.dotProduct(transform.direction)),
               std::asin(way.dotProduct(transform.up)));
}
} // namespace

void ZoomToWindow(VOxSceneView& view, CPoint first, CPoint second)
{
    VOxGraphicsContext& context = *view.GetGraphicsContext();
    JOxWorldCamera& camera = *context.GetCamera();
    // `camera` is the view's own and changes below. This copy is where the transition starts, and
    // `transform` too is taken from the old state.
    const JOxWorldCamera before = camera;
    const JOxViewTransform transform = camera.GetTransform(context.GetWidth(), context.GetHeight());
    // The middle may lie between two pixels: x from 100 and 301 gives 200.5. For now the depth is
    // that of the camera's target, which also stays if no face is found.
    PkGePoint3d pixel{(first.x + second.x) / 2.0, (first.y + second.y) / 2.0, transform.ToDevice(camera.GetTarget()).z};
    const std::optional<double> depth =
        view.Is3dView() ? FindDepth(view, transform.ToWorld(pixel), transform) : std::nullopt;
    pixel.z = depth.value_or(pixel.z);
    const PkGePoint3d middle = transform.ToWorld(pixel);
    // In a perspective the scale depends on the depth, so it is asked for only after the depth is
    // settled. At 50 pixels per length, a rectangle 300 pixels wide is 6 wide in the model. Both
    // sides must be more than 0 here; Finish lets no others through.
    const double pixelsPerLength = transform.PixelsPerLength(pixel.z);
    const double width = std::abs(second.x - first.x) / pixelsPerLength;
    const double height = std::abs(second.y - first.y) / pixelsPerLength;

    view.RememberCurrentCamera();
    if (!transform.IsPerspective()) {
        camera.Dolly(middle - camera.GetTarget());
        camera.SetFieldOfView(width, height);
    } else {
        // Without a hit the size at that place is not known, so the field of view stays as it is.
        LookAt(camera, middle, transform);
        if (depth) {
            camera.SetTarget(middle, true);
            camera.SetPerspectiveFieldOfView(width, height);
        }
    }
    view.AnimateCameraTransition(before, camera);
}

// --- The rectangle ---------------------------------------------------------------------------------------------------

QVxZoomWindowCmdTarget::QVxZoomWindowCmdTarget() = default;
// Defined here because the header only declares QVxDisplayObserver, and unique_ptr needs the whole
// class to delete it.
QVxZoomWindowCmdTarget::~QVxZoomWindowCmdTarget() = default;

YUxTargetStatus QVxZoomWindowCmdTarget::OnActivate()
{
    // The target is a member of the command and can be activated again, so what an earlier run
    // left is cleared.
    m_rubberBand.RemoveAll();
    m_isStarted = false;
    SetCursorShape(IDC_ZOOM_WINDOW);
    SetStatusText(MSG_ZOOM_WINDOW);
    // The observer keeps to m_rubberBand, and must exist before the base class is activated, as
    // GetViewObserver hands it out.
    m_observer = std::make_unique<QVxDisplayObserver>(&m_rubberBand);
    VOxZorloNavTool::SetSteeringWheelShownAllViews(false);
    return QVxViewObserverTarget::OnActivate();
}

void QVxZoomWindowCmdTarget::OnTerminate(int64_t reason)
{
    // The base class ends first, while GetViewObserver still has an observer to return.
    QVxViewTarget::OnTerminate(reason);
    m_observer.reset();
}

int QVxZoomWindowCmdTarget::GetContextMenuId()
{
    return IDM_ZOOMING_WINDOW;
}

VOxSceneViewObserver* QVxZoomWindowCmdTarget::GetViewObserver()
{
    return m_observer.get();
}

void QVxZoomWindowCmdTarget::DrawLine(double x1, double y1, double x2, double y2, const JOxColor& color)
{
    m_rubberBand.AddLine({x1, y1, 0}, {x2, y2, 0}, JOxLineStyle::kSolid, color);
}

// In the shape of the view, as it will show what lies inside.
void QVxZoomWindowCmdTarget::DrawRectangle(CSize view, const JOxColor& color)
{
    double width = std::abs(m_second.x - m_first.x), height = std::abs(m_second.y - m_first.y);
    // The shorter side grows, and the middle stays. In a view of 800 by 600, a rectangle of 100 by
    // 300 gives 60000 <= 240000, so the width becomes 800 * 300 / 600 = 400. One of 400 by 100
    // gets the height 300.
    if (view.cy * width <= view.cx * height)
        width = view.cx * height / view.cy;
    else
        height = view.cy * width / view.cx;
    const double x = (m_first.x + m_second.x) / 2.0, y = (m_first.y + m_second.y) / 2.0;
    const double left = x - width / 2, right = x + width / 2, top = y - height / 2, bottom = y + height / 2;
    DrawLine(left, top, right, top, color);
    DrawLine(right, top, right, bottom, color);
    DrawLine(right, bottom, left, bottom, color);
    DrawLine(left, bottom, left, top, color);

    // A view 1280 pixels wide gives 10. A slanted cross marks the first corner where it was
    // clicked, as the drawn frame may not pass through it, and an upright one marks the middle.
    const double mark = std::max(view.cx, view.cy) / 128.0;
    DrawLine(m_first.x - mark, m_first.y - mark, m_first.x + mark, m_first.y + mark, color);
    DrawLine(m_first.x - mark, m_first.y + mark, m_first.x + mark, m_first.y - mark, color);
    DrawLine(x - mark, y, x + mark, y, color);
    DrawLine(x, y - mark, x, y + mark, color);
}

YUxTargetStatus QVxZoomWindowCmdTarget::OnMouseMove(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    const ZOxSceneDoc* document = GetActiveDocument();
    const JOxColor color = document ? document->GetPreSelectionSet()->GetColor() : JOxColor{1, 1, 1, 1};
    const CSize size(view->GetGraphicsContext()->GetWidth(), view->GetGraphicsContext()->GetHeight());
    m_rubberBand.RemoveAll();
    // Until the first corner is placed, two lines across the whole view follow the cursor.
    if (m_isStarted) {
        m_second = event->Position();
        DrawRectangle(size, color);
    } else {
        const CPoint cursor = event->Position();
        DrawLine(cursor.x, 0, cursor.x, size.cy, color);
        DrawLine(0, cursor.y, size.cx, cursor.y, color);
    }
    UpdateGraphics(true);
    return {};
}

YUxTargetStatus QVxZoomWindowCmdTarget::OnMouseLButtonDown(YUxEvent* event)
{
    // The second press ends the two-click way. The first only stores its corner, and the release
    // decides whether it was a drag.
    if (m_isStarted)
        return Finish(event);
    m_first = event->Position();
    m_isStarted = true;
    return {};
}

YUxTargetStatus QVxZoomWindowCmdTarget::OnMouseLButtonUp(YUxEvent* event)
{
    // The release after a plain click must not finish, or the rectangle would end at its first
    // corner.
    return m_isStarted && event->dragging ? Finish(event) : YUxTargetStatus();
}

YUxTargetStatus QVxZoomWindowCmdTarget::Finish(YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    m_second = event->Position();
    const bool isLeft = m_first == m_second; // the user doesn't want it any more
    // From (50, 50) to (50, 90) there is no width to zoom to. The rectangle stays open, and the
    // next click can end it. The same pixel twice gets past this and ends the command without a
    // zoom.
    if (!isLeft && (m_first.x == m_second.x || m_first.y == m_second.y))
        return {};
    // The band is wiped before the camera moves, so that it doesn't show during the transition.
    m_rubberBand.RemoveAll();
    UpdateGraphics(true);
    if (!isLeft)
        ZoomToWindow(*view, m_first, m_second);
    return yux::kDone;
}

void QVxZoomWindowCmdTarget::OnDone()
{
    GetContext()->Finish(yux::kDone);
}

// --- The command -----------------------------------------------------------------------------------------------------

void QVxZoomWindowCmd::OnAddCommonListeners()
{
    // The mouse is for the rectangle, or for the navigation tools.
    for (YUxEventTarget* listener : GetDocUI()->GetCommonListeners())
        if (const auto* target = dynamic_cast<QVxViewTarget*>(listener); target && target->ServesNavigationTools())
            AddListener(listener);
}

void QVxZoomWindowCmd::OnZoomWindow()
{
    ToggleCommand(*this);
}
