/*
 * Turns a hit on a display list item into selections, once slicing has had its say on which point
 * is visible. For a group, the path is cut back to the group, the point goes into its coordinates,
 * and the client feature above it is tried before the graphics themselves. A custom body with
 * selectable children is picked by face, edge or vertex instead, and otherwise falls back to the
 * group's handling. Selections reach the caller through the out parameter or go straight into the
 * context. Groups are given a selector to keep, while bodies use a temporary one for each pick.
 */
#include "Scene/Special/CustomGraphicsSelector.h"

#include "Jo/Util.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/CustomGraphicsSelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvVoObjects/Part/ClientFeatureNode.h"
#include "QvVoObjects/Part/CustomBodyNode.h"
#include "Scene/Part/SectionView.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "VOData/NodeExtension.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/MeshFeature.h"

// --- Groups ----------------------------------------------------------------------------------------------------------

bool CustomGraphicsGroupNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path) && filter->PreQualify(typeid(VOxCustomGraphicsSelection));
}

SmartPtr<VOxSelection> CustomGraphicsGroupNodeSelector::CreateSelection(const VOxScenePath& path,
                                                                        const PkGePoint3d& point)
{
    return MakeCounted<VOxCustomGraphicsSelection>(path, point);
}

int CustomGraphicsGroupNodeSelector::PickUnslicedHit(const VOxSceneContext& context,
                                                     std::span<const PkGePoint3d> candidates, const PkGePoint3d& start,
                                                     VOxCustomGraphicsGroupDLNode& group)
{
    // The result of ChooseSectionVisiblePoint is returned as it is, so its two special values have
    // to be the same numbers as ours.
    static_assert(kNothingVisible == QVxSectionView::kNothingVisible && kNotCut == QVxSectionView::kNoSection);
    // A slicing of the scene takes precedence: when it is there, the group's own planes are not
    // looked at, even if the scene's slicing doesn't cut the group.
    if (const auto slicing = context.FindAttribute<VOxSceneSlicingAttr>())
        return group.IsCutBy(*slicing) ? QVxSectionView(context).ChooseSectionVisiblePoint(candidates, start) : kNotCut;

    const std::vector<PkGePlane> planes = group.GetSlicingPlanes();
    if (planes.empty() || candidates.empty())
        return kNotCut;
    const TQuRef<VOxSceneNode> node(&group);
    const PkGeMatrix3d fromGroup = VOxDataUtil::LeafNetXform(context.Path(), node).inverse();
    const VOxGraphicsContext* graphics = context.GetGraphicsContext();
    const JOxDrawTarget* target = graphics ? graphics->GetDrawTarget() : nullptr;
    for (const PkGePlane& plane : planes) {
        // What lies in the cut itself can be seen.
        const PkGePlane placed =
            JOxUtil::TransformPlane(target ? JOxUtil::OffsetPlane(plane, -1.0, *target) : plane, fromGroup);
        if (std::ranges::any_of(candidates, [&](const auto& point) { return placed.signedDistanceTo(point) < 0; }))
            return kNothingVisible;
    }
    // The list isn't empty here, as that case has returned above, so there is a least element.
    // With distances of 5, 2 and 2 the result is 1: the first of equals wins.
    const auto nearest =
        std::ranges::min_element(candidates, {}, [&](const PkGePoint3d& point) { return point.distanceTo(start); });
    return static_cast<int>(nearest - candidates.begin());
}

TQuRef<VOxCustomGraphicsGroupDLNode> CustomGraphicsGroupNodeSelector::FindGroup(VOxScenePath& path)
{
    // Pops until the group is on top, so a caller that still needs the full path has to keep a
    // copy; without a group the path ends up empty.
    while (!path.IsEmpty()) {
        if (const auto group = TQuRefCast<VOxCustomGraphicsGroupDLNode>(path.Top()))
            return group;
        path.Pop();
    }
    return {};
}

bool CustomGraphicsGroupNodeSelector::MoveToVisiblePoint(VOxDisplayListItem& item, const VOxDLSelectionContext& context,
                                                         VOxCustomGraphicsGroupDLNode& group, PkGePoint3d& point)
{
    const std::vector<PkGePoint3d>& hits = context.GetHitPoints();
    const std::span<const PkGePoint3d> candidates = hits.empty() ? std::span(&point, 1) : std::span(hits);
    PkGeMatrix3d toNode;
    item.GetNetXform(toNode);
    std::vector<PkGePoint3d> inNode;
    // Keeps the order of the candidates, so the index found among the transformed points also
    // picks the untransformed one, which is what the caller gets back.
    for (const PkGePoint3d& candidate : candidates)
        inNode.push_back(toNode * candidate);
    const VOxSelectionContextBase& scene = *context.GetSceneContext();
    const int visible = PickUnslicedHit(scene, inNode, scene.GetPickStart(), group);
    if (visible >= 0)
        point = candidates[visible];
    // kNotCut also counts as success: it leaves the point as it came in. Only kNothingVisible
    // drops the hit.
    return visible != kNothingVisible;
}

bool CustomGraphicsGroupNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                                  VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    VOxSelectionContextBase* scene = context ? context->GetSceneContext() : nullptr;
    const ZOxSelectionFilter* filter = scene ? scene->GetSelectionFilter() : nullptr;
    if (!item || !filter)
        return false;
    VOxScenePath path = scene->Path();
    const TQuRef<VOxCustomGraphicsGroupDLNode> group = FindGroup(path);
    if (!group || !MoveToVisiblePoint(*item, *context, *group, point))
        return false;

    PkGeMatrix3d toNode;
    item->GetNetXform(toNode);
    // Two steps: the item's transform takes the point to the node that was hit, and the part of
    // the path below the group takes it on into the group's coordinates.
    const PkGePoint3d inGroup = scene->Path().MakeRelativeTo(path).NetXform() * (toNode * point);
    // For a mesh feature the hit ends here, without a selection of the graphics; the feature
    // itself may already have gone into the context.
    if (SelectClientFeature(*scene, path, inGroup))
        return false;
    if (const SmartPtr<VOxSelection> made = CreateSelection(path, inGroup); filter->Qualify(made))
        *selection = made;
    return *selection != nullptr;
}

bool CustomGraphicsGroupNodeSelector::SelectClientFeature(VOxSelectionContextBase& context, VOxScenePath path,
                                                          const PkGePoint3d& point)
{
    // Taken before the pops, while the path still ends with the group in whose coordinates the
    // point is given.
    const PkGePoint3d inScene = path.NetXform() * point;
    for (int i = 0; i < 2 && !path.IsEmpty(); ++i)
        path.Pop(); // the group, and what holds all graphics of the feature
    const auto node = TQuRefCast<QVxClientFeatureNode>(path.Top());
    TQuRef<KYxFeature> feature = node ? node->GetFeature() : nullptr;
    const auto* clientFeatures =
        feature ? TQu::InterfaceSet(feature).Find<QOxClientFeature>(JAxGuidForQOxClientFeature) : nullptr;
    if (!clientFeatures)
        return false;
    const bool isMesh = bool(TQuRefCast<KYxMeshFeature>(feature));
    // A feature that another one owns is replaced by its owner, except for a mesh feature, which
    // stays itself.
    if (const TQuRef<KYxClientFeature> owner = clientFeatures->GetOwner(feature); owner && !isMesh)
        feature = owner;

    KUxPath target(TQu::DatabaseOf(feature));
    path.ConvertTo(target);
    const KUxPathedObject object(target, MakeCounted<KUxIDedObject>(feature, 0));
    const SmartPtr<VOxSelection> selection = clientFeatures->IsAssemblyFeature(feature)
                                                 ? QVxAssemblyClientFeatureSelection::GenerateFromTarget(object)
                                                 : QIxClientFeatureSelection::GenerateFromTarget(object);
    // Several hits can lead to the same feature; the set is asked first, so that it isn't added
    // again.
    if (selection && context.GetSelectionFilter()->Qualify(selection) &&
        !context.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(selection))) {
        selection->SetClosestPoint(selection->NetXform().inverse() * inScene);
        context.AddSelection(selection);
    }
    // Depends on the kind of feature alone, so the graphics of a mesh feature stay unselected even
    // when the filter refuses the feature.
    return isMesh;
}

// --- Bodies ----------------------------------------------------------------------------------------------------------

namespace {
// One pick on an edge of a custom body.
class EdgePick
{
public:
    EdgePick(VOxSelectionContextBase& context, const VOxCustomBodyNode& node, const VOxBodyDLEntity& edge)
        : m_context(context), m_node(node), m_edge(edge)
    {
    }

    // The end at which the edge was picked, if it was, and then the edge.
    void Select(const PkGePoint3d& point, bool alwaysTestsVertices) const
    {
        PkGePoint3d start, end;
        if (!m_edge.GetEdgeVertices(start, end))
            return;
        const double tolerance = m_context.GetTolerance(point);
        // On an edge no longer than the tolerance the ends can't be told from the rest, so its
        // vertices are left out unless they are asked for. With a tolerance of 2, an edge of
        // length 1.5 is tried only as an edge, while one of length 10, picked at 1 from its start,
        // tries the start vertex and then the edge.
        if (start.distanceTo(end) > tolerance || alwaysTestsVertices) {
            const VYxEDGE edge(m_node.GetEntity(m_edge));
            const bool isAtStart = point.distanceTo(start) <= tolerance;
            // The start wins when both ends are near. A vertex that isn't shown ends the pick, so
            // the edge isn't offered either.
            if (isAtStart && !SelectVertex(vyx::get_start_vertex(edge), start, tolerance))
                return;
            if (!isAtStart && point.distanceTo(end) <= tolerance &&
                !SelectVertex(vyx::get_end_vertex(edge), end, tolerance))
                return;
        }
        if (m_node.GetChildSelectable(m_edge))
            Offer(MakeCounted<VOxCustomBodyNodeEdgeSelection>(RefTo(m_edge), m_context.Path(), point));
    }

    void Offer(const SmartPtr<VOxSelection>& selection) const
    {
        if (m_context.GetSelectionFilter()->Qualify(selection))
            m_context.AddSelection(selection);
    }

    static TQuRef<VOxDisplayListItem> RefTo(const VOxDisplayListItem& item)
    {
        return TQuRef<VOxDisplayListItem>(const_cast<VOxDisplayListItem*>(&item));
    }

private:
    bool SelectVertex(const VYxVERTEX& vertex, const PkGePoint3d& point, double tolerance) const // false: isn't shown
    {
        const TQuRef<VOxDisplayListItem> item = m_node.GetItem(vertex);
        if (!item)
            return false;
        // The box is a cube around the vertex with sides of twice the tolerance: 4 for a tolerance
        // of 2.
        const PkGeVector3d reach(tolerance, tolerance, tolerance);
        if (m_node.GetChildSelectable(*item))
            Offer(MakeCounted<VOxCustomBodyNodeVertexSelection>(item, m_context.Path(), point,
                                                                BBox(point - reach, point + reach)));
        // Also true for a vertex that is shown but not selectable, so that the edge still gets its
        // turn.
        return true;
    }

    VOxSelectionContextBase& m_context;
    const VOxCustomBodyNode& m_node;
    const VOxBodyDLEntity& m_edge;
};
} // namespace

bool VOxCustomBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                            VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    VOxSelectionContextBase* scene = context ? context->GetSceneContext() : nullptr;
    const auto body = scene ? TQuRefCast<VOxCustomBodyNode>(scene->Path().Top()) : nullptr;
    if (!item || !body || !scene->GetSelectionFilter())
        return false;
    if (!body->GetChildrenAreSelectable())
        return CustomGraphicsGroupNodeSelector::OnSelection(selection, item, context, point);

    VOxScenePath path = scene->Path();
    path.Pop();
    // The body has to lie directly below its group; FindGroup isn't used, so a node in between
    // ends the pick.
    const auto group = TQuRefCast<VOxCustomGraphicsGroupDLNode>(path.Top());
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item);
    if (!group || !entity || !MoveToVisiblePoint(*item, *context, *group, point))
        return false;
    const EdgePick pick(*scene, *body, *entity);
    if (entity->IsEdge())
        pick.Select(point, context->AlwaysTestsVertices());
    else if (body->GetChildSelectable(*entity))
        pick.Offer(MakeCounted<VOxCustomBodyNodeFaceSelection>(TQuRef<VOxDisplayListItem>(item), scene->Path(), point));
    // What was offered may already be in the context, so the null selection and false do not mean
    // that nothing was hit.
    return false;
}

// --- The nodes -------------------------------------------------------------------------------------------------------

namespace {
class VOxCustomGraphicsGroupDLNodeUIEx : public VOxNodeExtension
{
public:
    VOxCustomGraphicsGroupDLNodeUIEx() : VOxNodeExtension(VOxCustomGraphicsGroupDLNode::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        if (static_cast<VOxCustomGraphicsGroupDLNode&>(node).IsNonTransacted())
            node.SetSelector(std::make_unique<NewNonTxnCustomGraphicsGroupNodeSelector>());
        else
            node.SetSelector(std::make_unique<CustomGraphicsGroupNodeSelector>());
    }
};

class VOxCustomBodyGraphicsUIEx : public VOxNodeExtension
{
public:
    VOxCustomBodyGraphicsUIEx() : VOxNodeExtension(VOxCustomBodyNode::_GetMeta()) {}

    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        auto& body = static_cast<VOxCustomBodyNode&>(node);
        if (body.IsNonTransacted())
            Select(body, context, VOxNewNonTxnCustomBodyNodeSelector());
        else
            Select(body, context, VOxCustomBodyNodeSelector());
        return true;
    }

private:
    static void Select(VOxCustomBodyNode& body, VOxSelectionContextBase* context, VOxCustomBodyNodeSelector&& selector)
    {
        VOxScenePath path = context->Path(); // the test may change it
        if (!selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
            return;
        VOxBodyDisplayList& list = body.GetBodyDisplayList();
        const bool refacets = list.GetRefacetAtWill();
        list.SetRefacetAtWill(false); // what is being picked stays as it is
        // The selector is a temporary of the caller and is gone soon after this function returns,
        // so the pointer is good only for the length of this pick.
        list.Select(context, &selector);
        list.SetRefacetAtWill(refacets);
    }
};

const VOxCustomGraphicsGroupDLNodeUIEx s_groups;
const VOxCustomBodyGraphicsUIEx s_bodies;
} // namespace
