/*
 * Turns vertical mouse moves into percents and scales the width and height of the camera's field
 * by one factor. ZoomCamera chooses the way by projection, then by Shift and Ctrl, which it reads
 * at each step, so the user can switch in the middle of a drag.
 */
#include "Command/View/ViewZoomer.h"

#include "Command/View/Resources.h"
#include "VO/SceneView.h"
#include "Windows/Input.h"
#include "ZOSrv/Preferences/Preferences.h"

namespace {
constexpr double kSmallestFactor = 0.5;
constexpr double kSmallestRatio = 0.001, kLargestRatio = 1; // of a perspective

bool IsHeld(int key)
{
    return GetKeyState(key) < 0;
}

bool IsReversed()
{
    return VOxDisplayPreferences::GetDisplayPreferences()->GetReverseZoomDirection() != 0;
}
} // namespace

UINT GetZoomCursor()
{
    return IsReversed() ? IDC_ZOOM_REVERSED : IDC_ZOOM;
}

void ZoomCamera(VOxGraphicsContext& context, double percent)
{
    JOxWorldCamera& camera = *context.GetCamera();
    // 10 percent gives the factor 0.9, or 1.1 if reversed. 80 percent would give 0.2 and is held
    // at 0.5, which also keeps the field from reaching zero or turning negative.
    const double factor = std::max(1 + (IsReversed() ? percent : -percent) / 100, kSmallestFactor);
    double width, height;
    camera.GetNominalFieldOfView(width, height);

    if (camera.GetProjectionType() != JOxCamera::Perspective) {
        camera.SetFieldOfView(width * factor, height * factor);
        return;
    }
    if (!IsHeld(VK_SHIFT)) {
        // With the factor 0.9 and a distance of 200, Ctrl moves the camera forward by 20.
        if (IsHeld(VK_CONTROL))
            camera.Dolly(camera.GetViewDirection() * (camera.GetDistance() * (1 - factor)));
        else
            camera.SetPerspectiveFieldOfView(width * factor, height * factor);
        return;
    }
    // The angle changes, and the eye moves so that the target is seen in its old size.
    camera.SetFieldOfView(width * factor, height * factor);
    // The ratio can be read only once the new field is set, so the field is tried first and taken
    // back if the ratio is out of range.
    const double ratio = camera.GetPerspectiveRatio();
    if (ratio < kSmallestRatio || ratio > kLargestRatio)
        camera.SetFieldOfView(width, height);
    camera.SetPerspectiveFieldOfView(width, height);
}

void QVxViewZoomer::Drag(CPoint point)
{
    VOxSceneView* view = GetView();
    // Screen y grows downwards, so moving down gives positive percents. A purely horizontal move
    // gives 0 and costs no redraw.
    const int down = point.y - GetLastPoint().y;
    if (!view || !down)
        return;
    ZoomCamera(*view->GetGraphicsContext(), down);
    view->InvalidateView(ZOX_UPDATE_SCENE, false);
    view->UpdateLastPerspCamFocalLen();
    // Otherwise the next step would count this one's pixels again.
    SetLastPoint(point);
}
