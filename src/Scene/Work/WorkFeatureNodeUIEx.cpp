// Makes work planes, axes and points pickable, with the handles that drag them.
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"
#include "Scene/Work/GripSelector.h"
#include "Scene/Work/WorkaxisManipulator.h"
#include "Scene/Work/WorkplaneManipulator.h"
#include "VO/SceneUtil.h"
#include "VOData/GraphicsContext.h"

namespace {
// What is hit tells by its proxy which feature it shows, so one selector serves every node of a kind.
template <class Selection, class Proxy> class WorkFeatureSelector : public QVxGripSelector<Selection>
{
public:
    using QVxGripSelector<Selection>::OnSelection;
    // Offers the client feature that owns the hit feature as well, then leaves the hit to the base
    // class. The owner is added before the filter has judged the feature itself, so it can be
    // picked even where the feature is refused.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        // The context may be null. The owner is skipped then, and the base class returns false.
        VOxSelectionContextBase* scene = context ? context->GetSceneContext() : nullptr;
        if (scene && scene->GetSelectionFilter()->PreQualify(typeid(QIxClientFeatureSelection)))
            if (const SmartPtr<Selection> made = Make(*item, scene->Path(), point))
                QIxClientFeatureSelection::AddOwner(*scene, made, made->GetFeature());
        return QVxGripSelector<Selection>::OnSelection(selection, item, context, point);
    }

protected:
    using QVxGripSelector<Selection>::QVxGripSelector;

    // Null for an item whose proxy is of another kind or has lost its feature. Both callers test
    // for that before they use the selection.
    SmartPtr<Selection> Make(VOxDisplayListItem& item, const VOxScenePath& path, const PkGePoint3d& point) override
    {
        const auto proxy = DynamicCast<Proxy>(item.GetModelProxy());
        return proxy && proxy->GetFeature() ? MakeCounted<Selection>(proxy, path, point) : nullptr;
    }
};

class QVxWorkplaneSelector : public WorkFeatureSelector<QVxWorkplaneSelection, QVxWorkplaneProxy>
{
public:
    // Items from LowerLeftGrip on are grips, those below it the rest of the plane.
    QVxWorkplaneSelector() : WorkFeatureSelector(QVxWorkplaneNode::LowerLeftGrip) {}

protected:
    // Called by the base class once the filter has accepted the plane. A return without a
    // manipulator still leaves the plane selected, it just can't be dragged.
    void AddHandle(QVxWorkplaneSelection& plane, uint32_t item) override
    {
        // Nobody can drag in a plane that looks like a line.
        const PkGeVector3d normal = plane.GetWorkplane()->GetPlane().normal().transformBy(plane.GetOccNetXForm());
        // Without an active graphics context the view direction is unknown, and the handle is
        // added. With a normal of (0, 0, 1) a view along (1, 0, 0) is perpendicular to it, so no
        // handle is made.
        VOxGraphicsContext* graphics = VOxSceneUtil::GetActiveGraphicsContext();
        if (graphics && graphics->GetCamera()->GetViewDirection().isPerpendicularTo(normal))
            return;
        // The stretcher of a plane takes the item id itself as its corner.
        if (item >= QVxWorkplaneNode::LowerLeftGrip)
            plane.SetManipulator(std::make_unique<QVxWorkplaneStretcher>(&plane, item));
        else
            plane.SetManipulator(std::make_unique<QVxWorkplaneMover>(&plane));
    }
};

class QVxWorkaxisSelector : public WorkFeatureSelector<QVxWorkaxisSelection, QVxWorkaxisProxy>
{
public:
    QVxWorkaxisSelector() : WorkFeatureSelector(QVxWorkaxisNode::StartGrip) {}

protected:
    void AddHandle(QVxWorkaxisSelection& axis, uint32_t item) override
    {
        // The stretcher of an axis wants an index of its ends, so StartGrip becomes 0. A hit on
        // the line gets no handle.
        if (item >= QVxWorkaxisNode::StartGrip)
            axis.SetManipulator(std::make_unique<QVxWorkaxisStretcher>(&axis, item - QVxWorkaxisNode::StartGrip));
    }
};

class QVxWorkpointSelector : public WorkFeatureSelector<QVxWorkpointSelection, QVxWorkpointProxy>
{
public:
    // kNoGrips is the largest uint32_t, so the ids of ordinary items stay below it and count as
    // the point itself.
    QVxWorkpointSelector() : WorkFeatureSelector(kNoGrips) {}
};

// Nothing here calls the selectors by name: each of these objects ties one to its type of node
// when it is constructed.
const QVxSelectorNodeUIEx<QVxWorkplaneNode, QVxWorkplaneSelector> s_planes;
const QVxSelectorNodeUIEx<QVxWorkaxisNode, QVxWorkaxisSelector> s_axes;
const QVxSelectorNodeUIEx<QVxWorkpointNode, QVxWorkpointSelector> s_points;
} // namespace
