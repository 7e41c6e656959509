/*
 * Draws the reticle over the rendered scene and tells which of its zones a pixel lies in. Drawing
 * and zone test both go through SetCamera and share the same measures, so a zone stays where its
 * lines are.
 */
#include "Command/Navigation/Rotate/RotateReticle.h"

#include "Command/Navigation/Rotate/Resources.h"
#include "Command/View/Resources.h"
#include "Jo/AllLineStrategy.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {
constexpr double kRadius = 0.7;
constexpr double kMarkEnd = 0.85;
constexpr double kMarkReach = 0.05; // of its zone, to both sides
constexpr double kCross = 0.075;
} // namespace

void QVxReticle::SetCamera(JOxDrawTarget& target)
{
    const CRect viewport = target.GetViewport();
    // Set anew on each call, because the viewport may have changed its size since.
    m_camera.SetAspectRatio(viewport.Width(), viewport.Height());
    target.SetCamera(m_camera);
}

void QVxReticle::Draw(JOxDrawTarget& target)
{
    target.Push(0, 0);
    {
        // The inner block ends this object's life before the target's state is popped.
        const JOxAllLineStrategy allLines(target);
        SetCamera(target);
        target.SetModelingMatrix(PkGeMatrix3d::kIdentity);
        DrawGeometry(target);
    }
    target.Pop(0);
}

void QVxRotateReticle::DrawGeometry(JOxDrawTarget& target)
{
    target.Push(0, 0);
    target.SetColor(KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetReticleColor());
    target.DrawLine({-kMarkEnd, 0, 0}, {-kRadius, 0, 0});
    target.DrawLine({kRadius, 0, 0}, {kMarkEnd, 0, 0});
    target.DrawLine({0, kMarkEnd, 0}, {0, kRadius, 0});
    target.DrawLine({0, -kMarkEnd, 0}, {0, -kRadius, 0});
    target.DrawLine({-kCross, 0, 0}, {kCross, 0, 0});
    target.DrawLine({0, -kCross, 0}, {0, kCross, 0});
    target.DrawCurve(PkGeCircArc3d(PkGePoint3d::kOrigin, PkGeVector3d::kZAxis, kRadius));
    target.Pop(0);
}

UINT QVxRotateReticle::CursorShape(CPoint pixel, JOxDrawTarget& target)
{
    target.Push(0, 0);
    SetCamera(target);
    const PkGePoint3d point = target.DeviceToWorld({double(pixel.x), double(pixel.y), 0});
    target.Pop(0);

    // Absolute values fold the four marks into one quadrant.
    const double x = std::abs(point.x), y = std::abs(point.y), distance = std::hypot(x, y);
    if (distance < kRadius)
        return IDC_ROTATE_FREELY;
    // The circle has been ruled out by now. The point (0.02, 0.8) lies on a vertical mark; (0.02,
    // 0.9) is past its end and rolls, as does (0.5, 0.6) at a distance of about 0.78.
    if (y <= kMarkEnd && x < kMarkReach)
        return IDC_ROTATE_ABOUT_HORIZONTAL;
    if (x <= kMarkEnd && y < kMarkReach)
        return IDC_ROTATE_ABOUT_VERTICAL;
    // From a distance of 1 on, a press ends the turning.
    return distance < 1 ? IDC_ROLL : IDC_ROTATE_END;
}

void QVxRotateObserver::OnPostRenderScene(VOxGraphicsContext& context)
{
    if (!context.GetIsAnimating())
        m_reticle.Draw(*context.GetDrawTarget());
}
