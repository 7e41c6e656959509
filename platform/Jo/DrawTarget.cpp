/*
 * Reduces lines, curves, text in the model and filled areas to the polylines and triangles that
 * each target draws itself, and converts between pixels and lengths. JOxStateDrawTarget keeps a
 * stack of states, of which the last one counts.
 */
#include "Jo/DrawTarget.h"

#include "Jo/TextLayout.h"

#include <numeric>

RECT JOxDrawTarget::GetViewport() const
{
    const RECT& viewport = GetState().viewport;
    return viewport == RECT() ? RECT{0, 0, LONG(GetWidth()), LONG(GetHeight())} : viewport;
}

void JOxDrawTarget::SetDeviceCamera(double, double)
{
    // The viewport must be emptied before the camera is set, since SetCamera adds its corner to
    // the centre: with left at 100, x = 5 would land on pixel 105.
    SetViewport({});
    SetCamera(JOxDirectCamera::ForPixels());
    SetModelingMatrix(PkGeMatrix3d::kIdentity);
}

void JOxDrawTarget::DrawLine(const PkGePoint3d& start, const PkGePoint3d& end)
{
    const PkGePoint3d points[] = {start, end};
    DrawPolyline(points);
}

void JOxDrawTarget::DrawCurve(const PkGeCurve3d& curve)
{
    constexpr double kDeviation = 0.1; // pixels
    // The depth of the start point sets the tolerance for the whole curve.
    const double distance = ModelToDevice(curve.startPoint()).z;
    DrawPolyline(curve.getSamplePoints(DeviceToModel(kDeviation, distance)));
}

void JOxDrawTarget::DrawTextInModel(const PkGePoint3d& lowerLeft, const PkGeVector3d& right, const PkGeVector3d& up,
                                    std::wstring_view text, const JOxTextStyle& style)
{
    constexpr double kPixels = 100; // high enough for round letters
    constexpr double kSmall = 12;   // as seen: such ones can be rougher, by a tenth of a pixel
    JOxTextStyle large = style;
    large.height = kPixels;
    const double scale = style.height / kPixels;
    // The height in pixels: 2 long where a pixel covers 0.25 is 8. The rougher 0.8, meant for
    // letters 100 pixels high, then shrinks to 0.064 pixels.
    const double seen = style.height * up.length() / DeviceToModel(1, ModelToDevice(lowerLeft).z);
    const double deviation = seen < kSmall ? 0.8 : 0.1;
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners;
    const std::vector<JOxTextPiece>& pieces = JOxGetTextPieces(text, large, deviation);
    points.reserve(pieces.size() * 4);
    corners.reserve(pieces.size() * 6);
    for (const JOxTextPiece& piece : pieces) {
        const auto first = static_cast<uint32_t>(points.size());
        const PkGePoint3d low = lowerLeft + up * (piece.low * scale), high = lowerLeft + up * (piece.high * scale);
        points.insert(points.end(),
                      {low + right * (piece.leftLow * scale), low + right * (piece.rightLow * scale),
                       high + right * (piece.rightHigh * scale), high + right * (piece.leftHigh * scale)});
        // Two triangles share the diagonal of the piece: for first = 4 they are 4, 5, 6 and 4, 6,
        // 7.
        corners.insert(corners.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    Fill(points, corners);
}

void JOxDrawTarget::FillInModel(const std::vector<PkGePoint3d>& triangles)
{
    std::vector<uint32_t> corners(triangles.size());
    std::iota(corners.begin(), corners.end(), 0u);
    Fill(triangles, corners);
}

void JOxDrawTarget::Fill(std::span<const PkGePoint3d> points, std::span<const uint32_t> corners)
{
    Push(0, 0);
    // Triangles take their colour from the material, so the present colour is put there until Pop.
    SetMaterial(JOxMaterial(GetState().color));
    SetLit(false);
    DrawTriangles({points, {}, corners});
    Pop(0);
}

double JOxDrawTarget::WorldToDevice(double length, double distance) const
{
    const JOxViewTransform& view = GetViewTransform();
    return length * (distance > 0 ? view.PixelsPerLength(distance) : view.scale);
}

double JOxDrawTarget::DeviceToWorld(double pixels, double distance) const
{
    return pixels / WorldToDevice(1.0, distance);
}

double JOxDrawTarget::DeviceToModel(double pixels, double distance) const
{
    // The cube root of the determinant is the mean scale: a matrix that doubles all lengths has 8,
    // so a pixel covers half as much in the model. The absolute value allows for mirroring.
    return DeviceToWorld(pixels, distance) / std::cbrt(std::abs(GetModelingMatrix().det()));
}

void JOxStateDrawTarget::SetCamera(const JOxCamera& camera)
{
    const RECT viewport = GetViewport();
    JOxViewTransform view = camera.GetTransform(viewport.right - viewport.left, viewport.bottom - viewport.top);
    // Moves the centre from the viewport into the whole picture. The result is stored, so a later
    // SetViewport doesn't affect this camera.
    view.centerX += viewport.left;
    view.centerY += viewport.top;
    m_states.back().view = view;
}

void JOxStateDrawTarget::Pop(int)
{
    if (m_states.size() > 1)
        m_states.pop_back();
}
