/*
 * Draws the axes of a sketch at a fixed size on the screen and turns a hit on them into a
 * selection. The constructors put a list for each part into the node's display list, with the
 * part's number as the id of the list. On a hit, the selector takes the list that owns the hit
 * item, and the selection reads the part back from its id, so the numbers in EPart tie drawing and
 * picking together. The geometry is in the coordinates of the sketch around m_origin, and the
 * node's matrix alone places it.
 */
#include "Scene/Sketch3D/SketchCSPreview.h"

#include "JAx/Message.h"
#include "KU/SelectionFilter.h"
#include "Scene/Sketch3D/Resources.h"
#include "VOData/DLSelection.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/DisplayListText.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxSketchCSPreviewNode, VOxDisplayListNode)

constinit const VOxSelectionRecord QVxSketchCSPreviewSelection::kRecord{
    .type = 630, .name = MSG_SKETCH_AXES, .word = L"sketch axes", .rank = Curve};

// --- The node --------------------------------------------------------------------------------------------------------

namespace {
constexpr double kSize = 100; // from the origin to the labels; in pixels, unless the user wants everything larger

// The items are built kSize units long, and this is how many pixels that length takes: with a user
// scale of 1.5, 100 units show as 150 pixels.
double GetPixels()
{
    return kSize * KAxUtil::GetPreferences()->GetDisplayPreferences()->GetScreenSpaceScale();
}

const ZOxColorScheme& GetColors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}
} // namespace

QVxSketchCSPreviewNode::QVxSketchCSPreviewNode(const PkGeMatrix3d& sketch)
{
    // The ball reaches 5 units out and the axes start at 10, which leaves a gap of 5 between them.
    constexpr double kRadius = 5, kAroundBall = 10;
    AddAxis(AxisX, PkGeVector3d::kXAxis, kAroundBall, {1, 0, 0, 1});
    AddAxis(AxisY, PkGeVector3d::kYAxis, kAroundBall, {0, 1, 0, 1});
    AddPart(Origin, {0, 0, 1, 1})->Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListSphere(m_origin, kRadius)));
    SetSelector(std::make_unique<QVxSketchCSPreviewSelector>());
    SetMatrix(sketch);
}

// The z of the given point is dropped, so (20, 30, 7) becomes (20, 30, 0) and the axes stay in the
// plane of the sketch.
QVxSketchCSPreviewNode::QVxSketchCSPreviewNode(const PkGeMatrix3d& sketch, const PkGePoint3d& origin)
    : m_origin(origin.x, origin.y, 0)
{
    const JOxColor color = GetColors().GetSecondarySelectColor();
    AddAxis(AxisX, PkGeVector3d::kXAxis, 0, color);
    AddAxis(AxisY, PkGeVector3d::kYAxis, 0, color);
    SetSelector(std::make_unique<QVxSketchCSPreviewSelector>());
    SetMatrix(sketch);
}

// Each part has all its attributes itself, so that it can be highlighted alone.
TQuRef<VOxDisplayList> QVxSketchCSPreviewNode::AddPart(EPart part, const JOxColor& color)
{
    const TQuRef<VOxDisplayList> list(new VOxDisplayList);
    // The scaling is about m_origin, the same point the items are laid out from; with another one
    // the part would shift as the view zooms.
    list->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(GetPixels(), m_origin, kSize));
    list->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1));
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color));
    GetDisplayList()->Add(list, part);
    return list;
}

void QVxSketchCSPreviewNode::AddAxis(EPart part, const PkGeVector3d& direction, double start, const JOxColor& color)
{
    // Along the axis the line runs from start to 75, the cone from there to its tip at 90, and the
    // label stands at 100.
    constexpr double kHead = 75, kTip = 90, kRadius = 5;
    const TQuRef<VOxDisplayList> list = AddPart(part, color);
    JOxLineStyle thick;
    thick.width = GetColors().GetThickLineWidth();
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(thick));

    const std::wstring label = JAxUtil::LoadJAxMessage(part == AxisX ? MSG_SKETCH_AXIS_X : MSG_SKETCH_AXIS_Y);
    for (VOxDisplayListItem* item : std::initializer_list<VOxDisplayListItem*>{
             new VOxDisplayListLine(m_origin + direction * start, m_origin + direction * kHead),
             new VOxDisplayListCone(m_origin, direction, kTip, kHead, kRadius),
             new VOxDisplayListText(label, m_origin + direction * kSize)})
        list->Add(TQuRef<VOxDisplayListItem>(item)); // which deletes it
}

BBox QVxSketchCSPreviewNode::BoundingBoxViewDependent(VOxSceneContext* context)
{
    const VOxGraphicsContext* graphics = context ? context->GetGraphicsContext() : nullptr;
    if (!graphics)
        return {};
    // This is the length of a pixel at the origin, in the node's own coordinates. If it is 0.02
    // and GetPixels() gives 100, the box reaches 2 units to either side of the origin.
    const double pixel = graphics->GetPixelLength().Inside(context->NetXform() * Matrix(context)).At(m_origin);
    const PkGeVector3d half = PkGeVector3d(1, 1, 1) * (GetPixels() * pixel);
    return {m_origin - half, m_origin + half};
}

// --- Picking ---------------------------------------------------------------------------------------------------------

bool QVxSketchCSPreviewSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    return filter->PreQualify(typeid(QVxSketchCSPreviewSelection));
}

bool QVxSketchCSPreviewSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                             VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    // A hit item without an owning list gives NoPart, which is 0. Then the filter isn't asked, and
    // the caller gets null and false.
    const auto picked = MakeCounted<QVxSketchCSPreviewSelection>(path, point, item->GetOwner());
    *selection = picked->GetPart() && filter->Qualify(picked) ? picked : nullptr;
    return *selection != nullptr;
}

QVxSketchCSPreviewNode::EPart QVxSketchCSPreviewSelection::GetPart() const
{
    return m_list ? QVxSketchCSPreviewNode::EPart(m_list->GetId()) : QVxSketchCSPreviewNode::NoPart;
}

bool QVxSketchCSPreviewSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* axes = dynamic_cast<const QVxSketchCSPreviewSelection*>(other.get());
    // Without the test of m_list, two selections that have both lost their lists would compare two
    // empty references and pass for the same part.
    return axes && m_list && axes->m_list == m_list && VOxSelection::IsEqual(other);
}

void QVxSketchCSPreviewSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_list)
        return;
    DrawSelected(*context, NetXform(), *m_list);
}

BBox QVxSketchCSPreviewSelection::BoundingBox()
    const // of the origin alone, because the rest has its size on the screen
{
    const auto node = TQuRefCast<QVxSketchCSPreviewNode>(GetPath().Top());
    if (!node || !m_list)
        return {};
    const PkGePoint3d origin = NetXform() * node->GetOrigin();
    return {origin, origin};
}
