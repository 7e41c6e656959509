/*
 * Moves the camera by the step from the last mouse point to the new one, then stores the new point
 * as the start of the next step.
 */
#include "Command/Navigation/ViewPanner.h"

#include "JAxShared/Util.h"
#include "VO/CameraMotion.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"

#include <numbers>

void QVxViewPanner::Drag(CPoint point)
{
    // Radians per pixel: a drag of 100 pixels with Shift turns a 3D camera by 7 degrees, about
    // 0.122.
    constexpr double kAngleOfPixel = 0.07 * std::numbers::pi / 180;
    VOxSceneView* view = GetView();
    if (!view)
        return;
    VOxGraphicsContext& context = *view->GetGraphicsContext();
    const CPoint last = GetLastPoint();
    if (view->Is3dView() && JAxSharedUtil::IsKeyPressed(VK_SHIFT)) {
        context.GetCamera()->Pan((point.x - last.x) * kAngleOfPixel, (point.y - last.y) * kAngleOfPixel);
    } else {
        VOxCameraMotion motion(context);
        motion.Begin(last, context.GetCamera()->GetTarget());
        motion.Pan(point);
    }
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    SetLastPoint(point);
}
