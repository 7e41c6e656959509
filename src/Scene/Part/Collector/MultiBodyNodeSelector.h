// Turns hits on the bodies of a collector into faces, edges and the vertices at their ends.
#pragma once

#include "QvVoObjects/Part/MultiBodyNode.h"
#include "Scene/Part/SectionView.h"
#include "VOData/DisplayListSelector.h"

class VOxSelectionContextBase;

// It lives for one pick on one node. What the filter accepts goes straight into the set of the pick.
class YOxMultiBodyNodeSelector : public VOxDisplayListSelector
{
public:
    // The context has come to the node.
    YOxMultiBodyNodeSelector(VOxSelectionContextBase* context, const TQuRef<YOxMultiBodyNode>& node);

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    bool SelectsBodyEdges(ZOxSelectionFilter* filter) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    void SelectVertex(VOxBodyDLEntity& item, const PkGePoint3d& point);
    void Offer(const SmartPtr<VOxSelection>& selection); // to the filter

    VOxSelectionContextBase* m_context;
    TQuRef<YOxMultiBodyNode> m_node;
    QVxSectionView m_section;
};
