/*
 * Draws rectangles where the sections will cut and arrows for the way they follow one another, in
 * a node that hangs under the part. CreatePreviewNode has to come first; RefreshPreview then turns
 * the selections into references and lets the node draw them anew. Commits, aborts, undo and redo
 * come in through RefreshLater, which repeats this with the selections kept from the last call,
 * until RemovePreviewNode takes the node out.
 */
#include "Command/Analysis/CrossSection/SectionPreview.h"

#include "Command/WorkFeature/SelectionPreview.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "VOData/DisplayListSolids.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ky/Part/Body.h"
#include "ky/WorkFeature/Plane.h"

TQU_TRANSIENT_META_IMPL(QVxATCSPreviewNode, VOxDisplayListNode)

// --- What is drawn ---------------------------------------------------------------------------------------------------

namespace {
constexpr JOxColor kSectionGreen{0, 1, 0, 1}, kSectionRed{1, 0, 0, 1};
constexpr int kOverItemColors = 3;

// Which the rectangle on a plane covers: the whole body around a face, or a work plane as it is shown.
BBox GetBoxAroundPick(const KYxWorkReference& picked)
{
    if (const auto plane = TQuRefCast<KYxPlane>(picked.node))
        return plane->GetBoundingBox();
    const auto body = TQuRefCast<KYxBody>(picked.node);
    return body ? vyx::get_entity_box(body->GetGeometry()) : BBox();
}

// The box around a whole body can have its middle far from the picked face, so a face that is
// found gives its own centre.
PkGePoint3d GetMiddleOfPick(const KYxWorkReference& picked)
{
    const VYxENTITY face = VOxAnalysisSetup::FindOnBody(picked);
    return face ? vyx::get_centroid_box(face) : GetBoxAroundPick(picked).Center();
}
} // namespace

QVxATCSPreviewNode::QVxATCSPreviewNode()
{
    GetDisplayList()->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1, 1)); // in front of the model
    GetDisplayList()->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(kSectionGreen, kOverItemColors));
}

void QVxATCSPreviewNode::Update(const QVxATCrossSectionData& data, const std::vector<KYxWorkReference>& picked)
{
    ClearDisplayList();
    if (picked.empty())
        return;
    constexpr double kMargin = 0.1;
    const std::vector<std::optional<PkGePlane>> planes = data.GetSections().GetPlanes(picked);
    // A plane that is empty is skipped but still counts in i, which pairs planes with picks. In
    // select mode the third plane takes the box around picked[2]; otherwise five sections all take
    // the box around picked[0], from which they are placed.
    for (size_t i = 0; i < planes.size(); ++i)
        if (planes[i])
            AddPlanePreview(GetDisplayList(), *planes[i], GetBoxAroundPick(picked[data.IsSelectMode() ? i : 0]),
                            kMargin);
    if (!data.IsSelectMode())
        AddArrows(data, picked.front());
}

void QVxATCSPreviewNode::AddArrows(const QVxATCrossSectionData& data, const KYxWorkReference& picked)
{
    const std::optional<PkGePlane> plane = KYxSectionSeries::GetPlane(picked);
    if (!plane)
        return;
    // The middle of a box need not lie on the plane, so the arrow starts at the nearest point that
    // does.
    const PkGePoint3d start = plane->closestPointTo(GetMiddleOfPick(picked));
    const PkGeVector3d way = data.GetSectionMoveDirection() ? plane->normal() : -plane->normal();
    // A simple analysis never goes both ways. With two arrows, red goes the chosen way and green
    // the opposite one; a single arrow is green.
    const bool isBothWays = !data.IsSimpleAnalysis() && data.IsBothWay();
    AddArrow(start, way, isBothWays ? kSectionRed : kSectionGreen);
    if (isBothWays)
        AddArrow(start, -way, kSectionGreen);
}

// As long on the screen, however near the model is.
void QVxATCSPreviewNode::AddArrow(const PkGePoint3d& start, const PkGeVector3d& way, const JOxColor& color)
{
    constexpr double kHeadLength = 0.3, kHeadRadius = 0.09, kHeadPixels = 30;
    const PkGePoint3d tip = start + way;
    for (VOxDisplayListItem* item :
         {static_cast<VOxDisplayListItem*>(new VOxDisplayListLine(start, tip)),
          static_cast<VOxDisplayListItem*>(new VOxDisplayListCone(tip, -way, 0, kHeadLength, kHeadRadius))}) {
        const TQuRef<VOxDisplayListItem> added(item); // the list deletes it
        added->PushAttribute(MakeCounted<VOxNonScalablePrimAttr>(kHeadPixels, start, kHeadLength, 1));
        added->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(color, kOverItemColors));
        GetDisplayList()->Add(added);
    }
}

// --- While the dialog is open ----------------------------------------------------------------------------------------

bool QVxATCSPreview::CreatePreviewNode()
{
    if (m_node)
        return true;
    m_parent = m_data.GetPartNode();
    if (!m_parent)
        return false;
    m_node = TQuOwned(new QVxATCSPreviewNode);
    m_parent->AddChild(m_node);
    QVxSceneNodeUtil::ShowOnlyWhereEdited(m_node, m_data.GetScenePath());
    return true;
}

void QVxATCSPreview::RemovePreviewNode()
{
    if (!m_node)
        return;
    if (m_parent)
        m_parent->RemoveChild(m_node);
    m_node.reset();
    UpdateViews();
}

void QVxATCSPreview::RefreshPreview(const SmartPtr<ZOxSelectionSet>& selections)
{
    // Kept even when there is no node. A null leaves the last drawing as it is and stops
    // RefreshLater.
    m_selections = selections;
    if (!m_node || !selections)
        return;
    std::vector<KYxWorkReference> picked;
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        picked.push_back(QVxReferenceUtil::MakeReference(selection));
    m_node->Update(m_data, picked);
    UpdateViews();
}

void QVxATCSPreview::RefreshLater()
{
    // The flag is tested and set last, so it stays false when there is no node or selection. Three
    // commits before the worker runs start just one.
    if (!m_node || !m_selections || std::exchange(m_isRefreshedLater, true))
        return;
    JAxAsyncProvider::StartAsyncWorker(
        [this] {
            // Cleared before drawing, so that a change made meanwhile can ask for another round.
            // RefreshPreview checks again whether the node still exists.
            m_isRefreshedLater = false;
            RefreshPreview(m_selections);
        },
        {this});
}

void QVxATCSPreview::UpdateViews() const
{
    if (ZOxSceneDoc* shown = KAxDocUtil::GetEditingDocument(m_data.GetDocument()))
        shown->UpdateViews(ZOX_UPDATE_SCENE);
}
