/*
 * Narrows the draw target to a centered square for the lifetime of the object, and works out where
 * a unit cube must stand to have a fixed size in pixels.
 */
#include "Command/Navigation/Rotate/CVSquare.h"

#include "VOData/GraphicsContext.h"

namespace {
constexpr int kSide = 300;       // of the square, in pixels
constexpr double kLargest = 150; // edge of the cube
constexpr double kPartOfView = 0.3;
} // namespace

CRect QVxCVSquare::GetRect(const JOxDrawTarget& target)
{
    const CRect viewport = target.GetViewport();
    const int missing = std::max({kSide - viewport.Width(), kSide - viewport.Height(), 0});
    // Rounded to an even number: a viewport 255 high lacks 45, which becomes 46, so the side is
    // 254.
    const int side = kSide - (missing + 1) / 2 * 2;
    const CPoint corner(viewport.left + viewport.Width() / 2 - side / 2,
                        viewport.top + viewport.Height() / 2 - side / 2);
    return {corner.x, corner.y, corner.x + side, corner.y + side};
}

QVxCVSquare::QVxCVSquare(VOxGraphicsContext& context) : m_target(*context.GetDrawTarget())
{
    const CRect viewport = m_target.GetViewport(), square = GetRect(m_target);
    const double edge = std::min(kLargest, kPartOfView * std::min(viewport.Width(), viewport.Height()));
    m_target.Push(0, 0);
    m_target.SetViewport(square);
    JOxWorldCamera camera = *context.GetCamera();
    camera.SetAspectRatio(square.Width(), square.Height());
    m_target.SetCamera(camera);

    // Measured at the target's distance, where the cube stands. In a view of 400 by 600 the edge
    // is 120 pixels; at 50 pixels per length the scale is 2.4.
    const double pixelsPerLength = m_target.WorldToDevice(1, camera.GetDistance());
    m_placement = PkGeMatrix3d().setToTranslation(camera.GetTarget().asVector()) *
                  PkGeMatrix3d().setToScaling(edge / pixelsPerLength);
}

QVxCVSquare::~QVxCVSquare()
{
    m_target.Pop(0);
}
