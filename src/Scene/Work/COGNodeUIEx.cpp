// Makes the marker of a centre of gravity pickable, with its planes and its point.
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/COGWorkplaneStretcher.h"
#include "Scene/Work/GripSelector.h"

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

class QVxCOGWorkplaneSelector : public QVxNodeSelector<QVxCOGWorkplaneSelection>
{
public:
    QVxCOGWorkplaneSelector() : QVxNodeSelector(QVxWorkplaneNode::LowerLeftGrip) {}

protected:
    void AddHandle(QVxCOGWorkplaneSelection& plane, uint32_t item) override
    {
        if (item >= QVxWorkplaneNode::LowerLeftGrip)
            plane.SetManipulator(std::make_unique<QVxCOGWorkplaneStretcher>(&plane, item));
    }
};

class QVxCOGWorkpointSelector : public QVxNodeSelector<QVxCOGWorkpointSelection>
{
public:
    QVxCOGWorkpointSelector() : QVxNodeSelector(kNoGrips) {}
};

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

const QVxSelectorNodeUIEx<QVxCOGWorkplaneNode, QVxCOGWorkplaneSelector> s_gravityPlanes;
const QVxSelectorNodeUIEx<QVxCOGWorkpointNode, QVxCOGWorkpointSelector> s_gravityPoints;
} // namespace
