// Turns hits on the graphics of applications into selections: of the graphics, of the feature that they belong to, and
// of the faces, edges and vertices of custom bodies.
#pragma once

#include "VOData/CustomGraphicsNode.h"
#include "VOData/DisplayListSelector.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

class VOxSceneContext;
class VOxSelectionContextBase;

class CustomGraphicsGroupNodeSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
    // The path ends with the group, and the point is in its coordinates.
    virtual SmartPtr<VOxSelection> CreateSelection(const VOxScenePath& path, const PkGePoint3d& point);

    static constexpr int kNothingVisible = -1;
    static constexpr int kNotCut = -2;
    // Which of the points is the visible one that is nearest to the start of the pick, where the scene or the group is
    // cut open. All are in the coordinates of the context's node.
    static int PickUnslicedHit(const VOxSceneContext& context, std::span<const PkGePoint3d> candidates,
                               const PkGePoint3d& start, VOxCustomGraphicsGroupDLNode& group);

protected:
    // Takes off what follows the group in the path. Empty when there is none.
    static TQuRef<VOxCustomGraphicsGroupDLNode> FindGroup(VOxScenePath& path);
    // False when all of the item that lies under the pick has been cut away.
    static bool MoveToVisiblePoint(VOxDisplayListItem& item, const VOxDLSelectionContext& context,
                                   VOxCustomGraphicsGroupDLNode& group, PkGePoint3d& point);

private:
    // True when the feature stands for its graphics too.
    static bool SelectClientFeature(VOxSelectionContextBase& context, VOxScenePath path, const PkGePoint3d& point);
};

class VOxCustomBodyNodeSelector : public CustomGraphicsGroupNodeSelector
{
public:
    using CustomGraphicsGroupNodeSelector::OnSelection;
    // What it selects goes straight into the set of the pick.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
};

// For graphics that were made outside a transaction. Their paths may begin below the scene of the document in which the
// user works, where filters know nothing of them: the path that is tested gets its root.
template <class Selector> class QVxNonTxnSelector : public Selector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        const TQuRef<VOxSceneNode> root = document ? document->GetSceneRoot() : nullptr;
        if (root && path.Root() != root) {
            VOxScenePath whole(root);
            for (const TQuRef<VOxSceneNode>& node : path)
                whole.Push(node);
            path = whole;
        }
        return Selector::OnSelectFilterTest(filter, path);
    }
};

using NewNonTxnCustomGraphicsGroupNodeSelector = QVxNonTxnSelector<CustomGraphicsGroupNodeSelector>;
using VOxNewNonTxnCustomBodyNodeSelector = QVxNonTxnSelector<VOxCustomBodyNodeSelector>;
