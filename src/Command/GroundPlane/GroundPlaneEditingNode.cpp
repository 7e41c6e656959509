/*
 * Draws the boundary and the triad of the ground plane while it is edited. The constructor fills
 * the display list once, with an item for each edge and corner, and UpdateGeometry afterwards only
 * moves these items. The observer calls it before each rendering, so the drawing follows the plane
 * without being told of changes.
 */
#include "Command/GroundPlane/GroundPlaneEditingNode.h"

#include "Command/GroundPlane/GroundPlaneManipulators.h"
#include "VO/GroundPlane.h"
#include "VOData/DisplayListHotPoint.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

TQU_TRANSIENT_META_IMPL(QVxGroundPlaneEditingNode, VOxDisplayListNode)

using Part = QVxGroundPlaneSelection;

namespace {
constexpr uint32_t kCorners = 4;
constexpr int kDepthPriority = 30; // the grid lies at the same depth
} // namespace

QVxGroundPlaneEditingNode::QVxGroundPlaneEditingNode(const VOxGroundPlane& plane)
    : m_plane(plane), m_triad(new CGUCSTriadNode(CGUCSTriadNode::Look()))
{
    VOxDisplayList& list = *GetDisplayList();
    // The ends are placeholders until UpdateGeometry runs below. It finds the items by the same
    // sums, so the ids of the edges, and likewise of the corners, must be consecutive.
    for (uint32_t i = 0; i < kCorners; ++i)
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine({}, {})), Part::LeftEdge + i);
    for (uint32_t i = 0; i < kCorners; ++i)
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListHotPoint(PkGePoint3d::kOrigin)),
                 Part::LowerLeftCorner + i);
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    list.PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(colors.GetWorkFeatureColor()));
    list.PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kDepthPriority));
    SetSelector(std::make_unique<QVxGroundPlaneBoundarySelector>());
    AddChild(m_triad);
    UpdateGeometry();
}

void QVxGroundPlaneEditingNode::UpdateGeometry()
{
    SetMatrix(m_plane.GetMatrix());
    const GroundPlaneSetting plane = m_plane.GetPreference();
    const PkGePoint3d &low = plane.lowerLeft, &high = plane.upperRight;
    // The corners go around from the lower left over the upper left, so edge i joins corner i to
    // the next one. With low (0, 0) and high (4, 2) they are (0, 0), (0, 2), (4, 2) and (4, 0);
    // for i = 3 the remainder leads back to corner 0 and closes the boundary.
    const PkGePoint3d corners[kCorners] = {low, {low.x, high.y, high.z}, high, {high.x, low.y, low.z}};
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    for (uint32_t i = 0; i < kCorners; ++i) {
        TQuRefCast<VOxDisplayListLine>(list->FindItem(Part::LeftEdge + i))
            ->SetEnds(corners[i], corners[(i + 1) % kCorners]);
        TQuRefCast<VOxDisplayListPoint>(list->FindItem(Part::LowerLeftCorner + i))->SetPoint(corners[i]);
    }
    // This matrix is relative to the plane, as the triad is a child of this node.
    m_triad->UpdateDisplayList(QVxGroundPlaneTriadMover::GetTriadMatrix());
    m_triad->SetVisible(plane.resizeType == GroundPlaneSetting::UserSize);
}

// --- In a view -------------------------------------------------------------------------------------------------------

void QVxGroundPlaneTransientObserver::OnRenderScene(VOxGraphicsContext& context)
{
    // The model or the document may have changed the plane meanwhile.
    if (const auto node = TQuRefCast<QVxGroundPlaneEditingNode>(GetNode()))
        node->UpdateGeometry();
    VOxSceneSelectObserver::OnRenderScene(context);
}

BBox QVxGroundPlaneTransientObserver::BoundingBox(VOxGraphicsContext*)
{
    const TQuRef<VOxSceneNode> node = GetNode();
    // The node's box is in its own coordinates, so its matrix has to be applied.
    return node ? node->BoundingBox(nullptr).TransformedBy(node->Matrix()) : BBox();
}
