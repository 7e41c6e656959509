// Turns hits on a freeform body into what the filter asks for.
#pragma once

#include "Scene/Mesh/TSBodyNode.h"
#include "VOData/DisplayListSelector.h"

class VOxCompiledSceneNode;

// It lives for one pick on one body. What the filter accepts goes straight into the set of the pick.
class QVxTSBodyNodeSelector : public VOxDisplayListSelector
{
public:
    QVxTSBodyNodeSelector(VOxSelectionContextBase* context, const TQuRef<QVxTSBodyNode>& node)
        : m_context(context), m_node(node)
    {
    }

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

    // Takes all that the scene's index finds: faces, then edges, each before its vertices.
    void SelectFromIndex(VOxCompiledSceneNode& compiled);

private:
    template <class Selection, class... Arguments> void Offer(const Arguments&... arguments);

    VOxSelectionContextBase* m_context;
    TQuRef<QVxTSBodyNode> m_node;
};
