// Makes the marker of a centre of gravity pickable, with its planes and its point.
#include "KU/SelectionFilter.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/COGWorkplaneStretcher.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/NodeExtension.h"

namespace {
class QVxCOGSelector : public VOxDisplayListSelector
{
public:
    explicit QVxCOGSelector(const TQuRef<QVxCOGNode>& node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        return filter->Qualify(MakeCounted<QVxCOGSelection>(m_node, nullptr, path, PkGePoint3d::kOrigin));
    }

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter*, PkGePoint3d& point) override
    {
        *selection = MakeCounted<QVxCOGSelection>(m_node, TQuRef<VOxDisplayListItem>(item), path, point);
        return true;
    }

private:
    TQuRef<QVxCOGNode> m_node;
};

template <class Selection> class CenterPartSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        return filter->PreQualify(path) && filter->PreQualify(typeid(Selection));
    }

    // Of a pick that hits a grip and the rest, the selection with the handle stays.
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        if (!context || (IsGrip(*item) && context->IsWindow()))
            return false;
        VOxSelectionContextBase& scene = *context->GetSceneContext();
        const auto made = MakeCounted<Selection>(scene.Path(), point);
        if (!scene.GetSelectionFilter()->Qualify(SmartPtr<VOxSelection>(made)))
            return false;
        if (IsGrip(*item)) {
            scene.GetSelectionSet()->Remove(made);
            made->SetManipulator(std::make_unique<QVxCOGWorkplaneStretcher>(made.get(), item->GetId()));
        } else if (scene.GetSelectionSet()->Contains(SmartPtr<ZOxSelection>(made)))
            return false;
        *selection = made;
        return true;
    }

private:
    static bool IsGrip(const VOxDisplayListItem& item)
    {
        return std::is_same_v<Selection, QVxCOGWorkplaneSelection> && item.GetId() >= QVxWorkplaneNode::LowerLeftGrip;
    }
};
using QVxCOGWorkplaneSelector = CenterPartSelector<QVxCOGWorkplaneSelection>;
using QVxCOGWorkpointSelector = CenterPartSelector<QVxCOGWorkpointSelection>;

class QVxCOGNodeUIEx : public VOxNodeExtension
{
public:
    QVxCOGNodeUIEx() : VOxNodeExtension(QVxCOGNode::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<QVxCOGSelector>(TQuRef<QVxCOGNode>(static_cast<QVxCOGNode*>(&node))));
    }
} s_marker;

template <class Node, class Selector> class CenterPartNodeUIEx : public VOxNodeExtension
{
public:
    CenterPartNodeUIEx() : VOxNodeExtension(Node::_GetMeta()) {}

    void SetSelector(VOxDisplayListNode& node) override
    {
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<Selector>());
    }
};
const CenterPartNodeUIEx<QVxCOGWorkplaneNode, QVxCOGWorkplaneSelector> s_planes;
const CenterPartNodeUIEx<QVxCOGWorkpointNode, QVxCOGWorkpointSelector> s_points;
} // namespace
