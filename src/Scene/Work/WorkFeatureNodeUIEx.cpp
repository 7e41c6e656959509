// Makes work planes, axes and points pickable, with the handles that drag them; and coordinate systems, and the planes
// that commands show.
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/TransientWorkplaneSelection.h"
#include "QvSrv/Selection/UCSSelection.h"
#include "QvSrv/Selection/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkpointSelection.h"
#include "Scene/Work/WorkaxisManipulator.h"
#include "Scene/Work/WorkplaneManipulator.h"
#include "VO/GraphicsContext.h"
#include "VO/SceneUtil.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListItem.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/NodeExtension.h"

namespace {
template <class Selection> class SelectorOf : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        return filter->PreQualify(path) && filter->PreQualify(typeid(Selection));
    }
};

// What is hit tells by its proxy which feature it shows, so one selector serves every node of a kind.
template <class Selection, class Proxy> class WorkFeatureSelector : public SelectorOf<Selection>
{
public:
    // A pick that hits both a grip and the rest gives one selection, with the handle of the grip, in whatever order the
    // items are visited.
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        const auto proxy = DynamicCast<Proxy>(item->GetModelProxy());
        const bool isGrip = item->GetId() >= m_firstGrip;
        if (!context || !proxy || !proxy->GetFeature() || (isGrip && context->IsWindow()))
            return false;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        const auto made = MakeCounted<Selection>(proxy, scene.Path(), point);
        if (!scene.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(made)))
            return false;
        if (isGrip)
            scene.GetSelectionSet()->Remove(made);
        else if (scene.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(made)))
            return false;
        AddHandle(*made, item->GetId());
        *selection = made;
        return true;
    }

protected:
    explicit WorkFeatureSelector(uint32_t firstGrip) : m_firstGrip(firstGrip) {}

    virtual void AddHandle(Selection& /*selection*/, uint32_t /*item*/) {}

private:
    uint32_t m_firstGrip; // among the items of the node
};

class QVxWorkplaneSelector : public WorkFeatureSelector<QVxWorkplaneSelection, QVxWorkplaneProxy>
{
public:
    QVxWorkplaneSelector() : WorkFeatureSelector(QVxWorkplaneNode::LowerLeftGrip) {}

protected:
    void AddHandle(QVxWorkplaneSelection& plane, uint32_t item) override
    {
        // Nobody can drag in a plane that looks like a line.
        const PkGeVector3d normal = plane.GetWorkplane()->GetPlane().normal().transformBy(plane.GetOccNetXForm());
        VOxGraphicsContext* graphics = VOxSceneUtil::GetActiveGraphicsContext();
        if (graphics && graphics->GetCamera()->GetViewDirection().isPerpendicularTo(normal))
            return;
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
        if (item >= QVxWorkaxisNode::StartGrip)
            axis.SetManipulator(std::make_unique<QVxWorkaxisStretcher>(&axis, item - QVxWorkaxisNode::StartGrip));
    }
};

class QVxWorkpointSelector : public WorkFeatureSelector<QVxWorkpointSelection, QVxWorkpointProxy>
{
public:
    QVxWorkpointSelector() : WorkFeatureSelector(std::numeric_limits<uint32_t>::max()) {} // a point has no grips
};

class QVxUCSSelector : public SelectorOf<QVxUCSSelection>
{
public:
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        auto proxy = DynamicCast<QVxUCSProxy>(item->GetModelProxy());
        if (!proxy && item->GetOwner())
            proxy = DynamicCast<QVxUCSProxy>(item->GetOwner()->GetModelProxy());
        if (!context || !proxy || !proxy->GetUCS())
            return false;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        const auto made = MakeCounted<QVxUCSSelection>(proxy, scene.Path(), point);
        if (!scene.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(made)) ||
            scene.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(made)))
            return false;
        *selection = made;
        return true;
    }
};

class QVxTransientWorkplaneSelector : public SelectorOf<QVxTransientWorkplaneSelection>
{
public:
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        if (!context)
            return false;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        const auto made = MakeCounted<QVxTransientWorkplaneSelection>(scene.Path(), point);
        if (item->GetId() >= QVxWorkplaneNode::LowerLeftGrip)
            scene.GetSelectionSet()->Remove(made);
        if (!scene.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(made)))
            return false;
        *selection = made;
        return true;
    }
};

template <class Node, class Selector> class WorkFeatureNodeUIEx : public VOxNodeExtension
{
public:
    WorkFeatureNodeUIEx() : VOxNodeExtension(Node::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<Selector>());
    }
};

const WorkFeatureNodeUIEx<QVxWorkplaneNode, QVxWorkplaneSelector> s_planes;
const WorkFeatureNodeUIEx<QVxWorkaxisNode, QVxWorkaxisSelector> s_axes;
const WorkFeatureNodeUIEx<QVxWorkpointNode, QVxWorkpointSelector> s_points;
const WorkFeatureNodeUIEx<QVxUCSNode, QVxUCSSelector> s_coordinateSystems;
const WorkFeatureNodeUIEx<QVxTransientWorkplaneNode, QVxTransientWorkplaneSelector> s_transientPlanes;
} // namespace
