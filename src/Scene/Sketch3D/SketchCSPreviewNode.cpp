/*
 * Builds the picture of a sketch's axes once and afterwards moves it by its matrix alone. Both
 * constructors work out where the lines start and end and where the labels stand, and pass this
 * through AddAxis to AddPart, which wraps the items in a list with a full set of attributes. The
 * part's number becomes the id of that list, by which the selector recognises it when the user
 * picks. The user's scale and the line width are read while building, so the lists keep the values
 * of that moment.
 */
#include "Scene/Sketch3D/SketchCSPreviewNode.h"

#include "JAx/Message.h"
#include "Scene/Sketch3D/Resources.h"
#include "Scene/Sketch3D/SketchCSPreviewSelection.h"
#include "VO/GraphicsContext.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxSketchCSPreviewNode, VOxDisplayListNode)

namespace {
// Everything is measured in pixels, before the user's own scale.
constexpr double kSize = 100; // to the labels
// The line ends where the cone begins, so AddAxis uses this for the base of the cone too.
constexpr double kLineEnd = 75;
constexpr double kTip = 90;
constexpr double kRadius = 5;

const ZOxColorScheme& GetScheme()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}

double GetPixels()
{
    return kSize * KAxUtil::GetPreferences()->GetDisplayPreferences()->GetScreenSpaceScale();
}
} // namespace

QVxSketchCSPreviewNode::QVxSketchCSPreviewNode(const PkGeMatrix3d& matrix) : m_isSelectable(false)
{
    const PkGePoint3d origin;
    const PkGeVector3d &x = PkGeVector3d::kXAxis, &y = PkGeVector3d::kYAxis;
    // That is 10 units, twice the radius of the ball, so 5 units stay free between the ball and
    // the line.
    const double start = 2 * kRadius; // outside the ball
    AddAxis(AxisX, {1, 0, 0, 1}, origin, origin + x * start, origin + x * kLineEnd, origin + x * kSize);
    AddAxis(AxisY, {0, 1, 0, 1}, origin, origin + y * start, origin + y * kLineEnd, origin + y * kSize);
    AddPart(Origin, {0, 0, 1, 1}, origin, {new VOxDisplayListSphere(origin, kRadius)});
    SetMatrix(matrix);
    SetSelector(std::make_unique<QVxSketchCSPreviewSelector>());
}

QVxSketchCSPreviewNode::QVxSketchCSPreviewNode(const PkGeMatrix3d& matrix, const PkGePoint3d& origin, bool isSelectable)
    : m_isSelectable(isSelectable)
{
    const JOxColor color = GetScheme().GetSecondarySelectColor();
    // For an origin at (10, 20, 0), the X line ends at (85, 20, 0) and its label stands at (110,
    // 20, 0).
    AddAxis(AxisX, color, origin, origin, {origin.x + kLineEnd, origin.y, 0}, {origin.x + kSize, origin.y, 0});
    AddAxis(AxisY, color, origin, origin, {origin.x, origin.y + kLineEnd, 0}, {origin.x, origin.y + kSize, 0});
    SetMatrix(matrix);
    SetSelector(std::make_unique<QVxSketchCSPreviewSelector>());
}

void QVxSketchCSPreviewNode::AddAxis(EPart part, const JOxColor& color, const PkGePoint3d& origin,
                                     const PkGePoint3d& start, const PkGePoint3d& end, const PkGePoint3d& label)
{
    // Any part but AxisX gets the label of Y, so Origin has to go to AddPart directly.
    const uint32_t name = part == AxisX ? MSG_SKETCH_AXIS_X : MSG_SKETCH_AXIS_Y;
    // The cone is given by distances along the axis, 75 to its base and 90 to its tip. They count
    // from the origin, not from the start of the line, which may lie further out.
    AddPart(part, color, origin,
            {new VOxDisplayListLine(start, end),
             new VOxDisplayListCone(origin, (end - origin).normal(), kTip, kLineEnd, kRadius),
             new VOxDisplayListText(JAxUtil::LoadJAxMessage(name), label)});
}

void QVxSketchCSPreviewNode::AddPart(EPart part, const JOxColor& color, const PkGePoint3d& origin,
                                     std::initializer_list<VOxDisplayListItem*> items)
{
    // Each part has all it needs to be drawn by itself when it is highlighted.
    const TQuRef<VOxDisplayList> list(new VOxDisplayList);
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1));
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(GetPixels(), origin, kSize));
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
    JOxLineStyle style;
    style.width = GetScheme().GetThickLineWidth();
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style));
    // The callers pass pointers fresh from new, and the reference made here takes them over, so an
    // item must not be passed twice.
    for (VOxDisplayListItem* item : items)
        list->Add(TQuRef<VOxDisplayListItem>(item), part);
    GetDisplayList()->Add(list, part);
}

void QVxSketchCSPreviewNode::UpdateCSDisplayList(const PkGeMatrix3d& matrix)
{
    // The items are in the coordinates of the sketch, so none of them has to be rebuilt.
    SetMatrix(matrix);
    Invalidate(false, Bounds | Display);
}

BBox QVxSketchCSPreviewNode::BoundingBoxViewDependent(VOxSceneContext* context)
{
    const VOxGraphicsContext* graphics = context ? context->GetGraphicsContext() : nullptr;
    // Only the view tells how long a pixel is in the model, so without one the box stays empty.
    if (!graphics)
        return {};
    const double size = GetPixels() * graphics->GetPixelLength().Inside(context->NetXform()).At(PkGePoint3d::kOrigin);
    return {{-size, -size, -size}, {size, size, size}};
}
