// Turns hits on an underlaid drawing into what the filter asks for: entities, their pieces and points, blocks, loops.
#pragma once

#include "QvVoObjects/PelmEntityNode.h"
#include "VOData/DisplayListSelector.h"

class QVxPelmEntityNodeSelector : public VOxDisplayListSelector
{
public:
    explicit QVxPelmEntityNodeSelector(const TQuRef<QVxPelmEntityNode>& node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    // Gives whole entities, blocks and loops.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
    // Gives single curves and points. What the other form gives goes into the set of the pick.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    SmartPtr<VOxSelection> MakeWhole(const TQuRef<VOxDisplayListItem>& item, const VOxScenePath& path,
                                     const ZOxSelectionFilter& filter, const PkGePoint3d& point) const;
    SmartPtr<VOxSelection> MakePiece(const TQuRef<VOxDisplayListItem>& item, const VOxDLSelectionContext& context,
                                     const PkGePoint3d& point) const;

    TQuRef<QVxPelmEntityNode> m_node;
};
