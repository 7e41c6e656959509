/*
 * Turns hits on the display lists of work planes, axes and points into selections.
 * OnSelectFilterTest rules out paths and types early, then OnSelection reads the proxy of the hit
 * item, makes a selection and lets the filter judge it. Planes and axes also get a manipulator
 * that depends on the item hit. The node extensions at the end give each node its selector, unless
 * it has one already.
 */
#include "Scene/Work/WorkFeatureSelector.h"

#include "KU/SelectionFilter.h"
#include "Scene/Work/WorkaxisManipulator.h"
#include "Scene/Work/WorkplaneManipulator.h"
#include "VO/GraphicsContext.h"
#include "VO/SceneUtil.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItem.h"
#include "VOData/NodeExtension.h"
#include "ky/Part.h"

SmartPtr<QVxWorkplaneSelection> MakeWorkplaneSelection(const SmartPtr<QVxWorkplaneProxy>& proxy,
                                                       const VOxScenePath& path, const PkGePoint3d& point)
{
    return MakeCounted<QVxWorkplaneSelection>(proxy, path, point);
}

SmartPtr<QVxWorkaxisSelection> MakeWorkaxisSelection(const SmartPtr<QVxWorkaxisProxy>& proxy, const VOxScenePath& path,
                                                     const PkGePoint3d& point)
{
    return MakeCounted<QVxWorkaxisSelection>(proxy, path, point);
}

SmartPtr<QVxWorkpointSelection> MakeWorkpointSelection(const SmartPtr<QVxWorkpointProxy>& proxy,
                                                       const VOxScenePath& path, const PkGePoint3d& point)
{
    return MakeCounted<QVxWorkpointSelection>(proxy, path, point);
}

namespace {
// A first test by path and type alone, before a selection exists. Passing it doesn't settle the
// matter, as Admits still judges the finished selection.
template <class Selection> bool CanAdmit(const ZOxSelectionFilter& filter, const VOxScenePath& path)
{
    return filter.PreQualify(path) && filter.PreQualify(typeid(Selection));
}

// Needs a context that isn't null, so callers check that first.
bool Admits(const VOxDLSelectionContext& context, const SmartPtr<VOxSelection>& selection)
{
    return context.GetSceneContext()->GetSelectionFilter()->Qualify(selection);
}

// Nobody can drag in a plane that looks like a line.
bool IsSeenEdgeOn(const PkGeVector3d& normal)
{
    // Without an active graphics context the answer is false, so a plane keeps its handle.
    VOxGraphicsContext* graphics = VOxSceneUtil::GetActiveGraphicsContext();
    return graphics && graphics->GetCamera()->GetViewDirection().isPerpendicularTo(normal);
}
} // namespace

// --- Planes ----------------------------------------------------------------------------------------------------------

bool QVxWorkplaneSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return CanAdmit<QVxWorkplaneSelection>(*filter, path);
}

// A pick that hits both a grip and the frame gives one selection, with the handle of the grip, in whatever order the
// items are visited.
bool QVxWorkplaneSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                       VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    const auto proxy = DynamicCast<QVxWorkplaneProxy>(item->GetModelProxy());
    // An item without a work plane proxy, or with one whose feature is gone, can't be selected.
    // The feature is needed again below for its normal.
    if (!context || !proxy || !proxy->GetFeature())
        return false;
    // The selection is made before the filter is asked, since Qualify judges an object and not a
    // type. If it is refused, the reference count frees it on return.
    const SmartPtr<QVxWorkplaneSelection> plane =
        MakeWorkplaneSelection(proxy, context->GetSceneContext()->Path(), point);
    if (!Admits(*context, plane))
        return false;

    const bool isGrip = item->GetId() >= QVxWorkplaneNode::LowerLeftGrip;
    // The set is asked with a selection made just now, so it has to compare what is selected and
    // not the address.
    const SmartPtr<ZOxSelectionSet>& picked = context->GetSceneContext()->GetSelectionSet();
    // If the frame was hit first, its selection is taken out and the one with the grip replaces
    // it. If the grip came first, the frame finds the plane in the set and returns false, so the
    // handle of the grip survives.
    if (isGrip)
        picked->Remove(plane);
    else if (picked->Contains(plane))
        return false;

    // The normal is brought from the component into the scene, where the view direction is given.
    // An untransformed one would misjudge a plane in a rotated component.
    const PkGeVector3d normal = proxy->GetFeature()->GetPlane().normal().transformBy(plane->GetOccNetXForm());
    // Seen edge on, the plane is still selected, only without a manipulator.
    if (!IsSeenEdgeOn(normal)) {
        // A grip stretches the plane from its corner, and a hit elsewhere moves the whole plane.
        if (isGrip)
            plane->SetManipulator(std::make_unique<QVxWorkplaneStretcher>(plane.get(), item->GetId()));
        else
            plane->SetManipulator(std::make_unique<QVxWorkplaneMover>(plane.get()));
    }
    *selection = plane;
    return true;
}

// --- Axes ------------------------------------------------------------------------------------------------------------

bool QVxWorkaxisSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return CanAdmit<QVxWorkaxisSelection>(*filter, path);
}

bool QVxWorkaxisSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                      VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    const auto proxy = DynamicCast<QVxWorkaxisProxy>(item->GetModelProxy());
    // Here each item other than the line counts as a grip.
    const bool isGrip = item->GetId() != QVxWorkaxisNode::Line;
    // A window selects the axis by its line. Grips inside it are ignored, as there is no single
    // end to drag.
    if (!context || !proxy || (isGrip && context->IsWindow()))
        return false;
    const SmartPtr<QVxWorkaxisSelection> axis = MakeWorkaxisSelection(proxy, context->GetSceneContext()->Path(), point);
    if (!Admits(*context, axis))
        return false;
    if (isGrip) {
        context->GetSceneContext()->GetSelectionSet()->Remove(axis); // of a hit on the line, without a handle
        // The item id becomes an index of the ends: StartGrip gives 0, the next id 1.
        axis->SetManipulator(
            std::make_unique<QVxWorkaxisStretcher>(axis.get(), item->GetId() - QVxWorkaxisNode::StartGrip));
    }
    *selection = axis;
    return true;
}

// --- Points ----------------------------------------------------------------------------------------------------------

bool QVxWorkpointSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return CanAdmit<QVxWorkpointSelection>(*filter, path);
}

bool QVxWorkpointSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                       VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    const auto proxy = DynamicCast<QVxWorkpointProxy>(item->GetModelProxy());
    // Points have no handles, so there is no grip to tell apart.
    if (!context || !proxy)
        return false;
    *selection = MakeWorkpointSelection(proxy, context->GetSceneContext()->Path(), point);
    // A refused selection is cleared again, so that false and null go together for the caller.
    if (!Admits(*context, *selection))
        *selection = nullptr;
    return *selection != nullptr;
}

// --- How the nodes get them ------------------------------------------------------------------------------------------

namespace {
// Ties a selector class to a node class, which the base class learns from the meta object of the
// node.
template <class Node, class Selector> class WorkFeatureNodeUIEx : public VOxNodeExtension
{
public:
    WorkFeatureNodeUIEx() : VOxNodeExtension(Node::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        // A selector that is already there stays, so calling this again does no harm. Each node
        // owns its own selector.
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<Selector>());
    }
};

// The objects declared along with these classes are constructed at load time, and that is what
// creates the extensions.
class QVxWorkplaneNodeUIEx : public WorkFeatureNodeUIEx<QVxWorkplaneNode, QVxWorkplaneSelector>
{
} s_planes;
class QVxWorkaxisNodeUIEx : public WorkFeatureNodeUIEx<QVxWorkaxisNode, QVxWorkaxisSelector>
{
} s_axes;
class QVxWorkpointNodeUIEx : public WorkFeatureNodeUIEx<QVxWorkpointNode, QVxWorkpointSelector>
{
} s_points;
} // namespace
