/*
 * Draws and hit-tests the signs for the arguments of a stored feature. OnDraw sets up the target
 * and calls DrawLines, which each drawable kind of glyph fills in; OnQualify tests the pick line
 * against the same geometry. Points and drag signs keep their size in pixels, so they work out the
 * model length of a pixel anew for each drawing and each pick. Segments and planes have fixed
 * model coordinates. The drag signs have a second shape for when their plane is seen from the
 * side.
 */
#include "Command/Placement/Feature/CatalogGlyphs.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/GraphicsContext.h"
#include "VOData/ShapePicking.h"
#include "ky/Template/TemplateArg.h"

TQU_TRANSIENT_META_IMPL(QVxCatalogPointGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogLineGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogVectorGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogPlaneGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogTranslateGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogRotateGlyph, VOxDisplayListItem)
TQU_TRANSIENT_META_IMPL(QVxCatalogToolPointGlyph, VOxDisplayListItem)

namespace {
// The length in the model that one pixel covers at the depth of the point. The depth matters
// because in a perspective view a pixel covers more the farther away it lies.
double GetPixelAt(const JOxDrawTarget& target, const PkGePoint3d& point)
{
    return target.DeviceToModel(1, target.ModelToDevice(point).z);
}
} // namespace

void QVxCatalogGlyph::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    JOxDrawTarget& target = *graphics->GetDrawTarget();
    // Push and Pop enclose the drawing, so that neither the line style nor the camera and matrix
    // that DrawLines may replace reach the next item.
    target.Push(0, 0);
    target.SetLineStyle({JOxLineStyle::kSolid, 2});
    DrawLines(target);
    target.Pop(0);
}

// --- Points, lines, planes -------------------------------------------------------------------------------------------

QVxCatalogPointGlyph::Segments QVxCatalogPointGlyph::GetSegments(double pixel) const
{
    // Each arm reaches 10 pixels to both sides: at 0.5 model units a pixel it runs from 5 units
    // before the point to 5 behind it.
    const auto along = [&](const PkGeVector3d& axis) {
        return std::array{m_point - axis * (10 * pixel), m_point + axis * (10 * pixel)};
    };
    return {along(PkGeVector3d::kXAxis), along(PkGeVector3d::kYAxis), along(PkGeVector3d::kZAxis)};
}

void QVxCatalogPointGlyph::DrawLines(JOxDrawTarget& target)
{
    for (const auto& segment : GetSegments(GetPixelAt(target, m_point)))
        target.DrawPolyline(segment);
}

bool QVxCatalogPointGlyph::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    // The pixel size comes from the pick volume here and from the draw target in DrawLines. Both
    // feed GetSegments, so what can be picked has the same arms as what is seen.
    for (const auto& segment : GetSegments(context->GetVolume().pixel.At(m_point)))
        if (VOxPickablePolyline::Qualify(segment, context->GetPickLine(), hit))
            return true;
    return false;
}

BBox QVxCatalogSegmentGlyph::BoundingBox(VOxDLContext*)
{
    return VOxBoxOf(m_ends);
}

bool QVxCatalogSegmentGlyph::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return VOxPickablePolyline::Qualify(m_ends, context->GetPickLine(), hit);
}

void QVxCatalogSegmentGlyph::DrawLines(JOxDrawTarget& target)
{
    target.DrawPolyline(m_ends);
}

// Parameters 0 and 1 are the ends, so a tenth of the length is added at both sides: an edge from 0
// to 10 is drawn from -1 to 11.
QVxCatalogLineGlyph::QVxCatalogLineGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGeLineSeg3d& segment)
    : QVxCatalogSegmentGlyph(argument, segment.evalPoint(-0.1), segment.evalPoint(1.1))
{
}

// A vector without length would leave nothing to see or pick, so the unit Z axis takes its place.
QVxCatalogVectorGlyph::QVxCatalogVectorGlyph(const TQuRef<KYxTemplateArg>& argument, const PkGePoint3d& point,
                                             const PkGeVector3d& vector)
    : QVxCatalogSegmentGlyph(argument, point, point + (vector.isZeroLength() ? PkGeVector3d::kZAxis : vector))
{
}

QVxCatalogPlaneGlyph::QVxCatalogPlaneGlyph(const TQuRef<KYxTemplateArg>& argument,
                                           const std::vector<PkGePoint3d>& corners, const PkGeVector3d& normal)
    : QVxCatalogGlyph(argument), m_normal(normal)
{
    // The first four corners are compared in pairs, six comparisons in all, and one equal pair is
    // enough to reject them. Corners after the fourth are ignored.
    bool isWhole = corners.size() >= 4 && !normal.isZeroLength();
    for (size_t i = 0; isWhole && i < 4; ++i)
        for (size_t j = i + 1; j < 4; ++j)
            isWhole = isWhole && !corners[i].isEqualTo(corners[j]);
    if (isWhole)
        m_outline.assign(corners.begin(), corners.begin() + 4);
    else {
        // Outline and normal are replaced together, so that they still belong to the same plane.
        m_outline = {{1, 1, 0}, {1, -1, 0}, {-1, -1, 0}, {-1, 1, 0}};
        m_normal = PkGeVector3d::kZAxis;
    }
    // Closes the polyline: four corners become five points and four sides. GetPoints relies on
    // this and drops the last one.
    m_outline.push_back(PkGePoint3d(m_outline.front()));
}

BBox QVxCatalogPlaneGlyph::BoundingBox(VOxDLContext*)
{
    return VOxBoxOf(m_outline);
}

bool QVxCatalogPlaneGlyph::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    return VOxPickablePolyline::Qualify(m_outline, context->GetPickLine(), hit);
}

void QVxCatalogPlaneGlyph::DrawLines(JOxDrawTarget& target)
{
    target.DrawPolyline(m_outline);
}

// --- Moving and turning ----------------------------------------------------------------------------------------------

bool QVxCatalogDragGlyph::OnQualify(VOxDLSelectionContext* context, PkGePoint3d& hit)
{
    // The pick line is cut with the plane of the sign, and IsHit judges the distance from the
    // origin in pixels. A hit 3 units away at 0.1 units a pixel is 30 pixels off: inside the ring
    // that turns, outside the disc of 20 that moves.
    const PkGeLineSeg3d line(context->GetPickLine().GetStart(), context->GetPickLine().GetEnd());
    return line.intersectWith(PkGePlane(m_origin, m_u, m_v), hit) &&
           IsHit(hit.distanceTo(m_origin) / context->GetVolume().pixel.At(m_origin));
}

void QVxCatalogDragGlyph::DrawLines(JOxDrawTarget& target)
{
    constexpr double kLength = 20, kShortest = 2; // pixels
    const double pixel = GetPixelAt(target, m_origin);
    const auto isShort = [&](const PkGePoint3d& a, const PkGePoint3d& b) {
        const PkGeVector3d seen = target.ModelToDevice(b) - target.ModelToDevice(a);
        return std::hypot(seen.x, seen.y) < kShortest;
    };
    // Both directions are measured on the screen over 40 pixels, without depth. When either
    // shrinks below 2 pixels, the plane is seen nearly edge-on and the flat sign would collapse
    // into a line.
    if (isShort(At(-kLength, 0, pixel), At(kLength, 0, pixel)) ||
        isShort(At(0, -kLength, pixel), At(0, kLength, pixel))) {
        // The place must be worked out before the camera and the matrix are replaced, since
        // ModelToDevice depends on them. From then on coordinates are pixels, until the Pop in
        // OnDraw.
        const PkGePoint3d place = target.ModelToDevice(m_origin);
        target.SetDeviceCamera(0, 0);
        target.SetModelingMatrix(PkGeMatrix3d::kIdentity);
        DrawFromSide(target, {place.x, place.y, 0});
    } else
        DrawInPlane(target, pixel);
}

void QVxCatalogTranslateGlyph::DrawInPlane(JOxDrawTarget& target, double pixel)
{
    constexpr double kTip = 20, kBase = 10, kHalf = 5;
    target.DrawLine(At(-kTip, 0, pixel), At(kTip, 0, pixel));
    target.DrawLine(At(0, -kTip, pixel), At(0, kTip, pixel));
    // Three points make one arrowhead. Each turn of the loop adds two heads, at opposite signs for
    // the next turn, so 12 points are filled in the end.
    std::vector<PkGePoint3d> heads;
    for (const double side : {1, -1}) {
        heads.insert(heads.end(),
                     {At(0, side * kTip, pixel), At(-kHalf, side * kBase, pixel), At(kHalf, side * kBase, pixel)});
        heads.insert(heads.end(),
                     {At(side * kTip, 0, pixel), At(side * kBase, -kHalf, pixel), At(side * kBase, kHalf, pixel)});
    }
    target.FillInModel(heads);
}

void QVxCatalogTranslateGlyph::DrawFromSide(JOxDrawTarget& target, const PkGePoint3d& origin)
{
    constexpr double kHalf = 4;
    target.DrawLine(origin - PkGeVector3d::kXAxis * kHalf, origin + PkGeVector3d::kXAxis * kHalf);
    target.DrawLine(origin - PkGeVector3d::kYAxis * kHalf, origin + PkGeVector3d::kYAxis * kHalf);
}

void QVxCatalogRotateGlyph::DrawInPlane(JOxDrawTarget& target, double pixel)
{
    constexpr double kRadius = 30;
    // Three quarters of a circle, from the first direction to the negative second one. The
    // arrowheads sit on both ends, at (30, 0) and (0, -30), and point into the open quarter.
    target.DrawCurve(PkGeCircArc3d(m_origin, m_u.crossProduct(m_v).normal(), m_u, kRadius * pixel, 0, 3 * M_PI / 2));
    target.FillInModel({At(kRadius, -10, pixel), At(kRadius - 5, 0, pixel), At(kRadius + 5, 0, pixel), //
                        At(10, -kRadius, pixel), At(0, -kRadius - 5, pixel), At(0, -kRadius + 5, pixel)});
}

void QVxCatalogRotateGlyph::DrawFromSide(JOxDrawTarget& target, const PkGePoint3d& origin)
{
    target.DrawCurve(PkGeCircArc3d(origin, PkGeVector3d::kZAxis, 5));
}
