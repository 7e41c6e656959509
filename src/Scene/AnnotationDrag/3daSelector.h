// Turns hits on annotations into selections, and gives these what can be dragged there. One table says for each kind
// which of its items have which manipulators.
#pragma once

#include "Scene/Annotation/3daKinds.h"
#include "VOData/DisplayListSelector.h"

class QVx3daSelector : public VOxDisplayListSelector
{
public:
    explicit QVx3daSelector(QVx3DAnnotationNode* node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    // Of several items that are hit one counts: a hot point, or else one that can be dragged.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;

    // The annotation belongs to the document that is edited, and none of its sketches is.
    bool CanManipulate() const;

private:
    QVx3DAnnotationNode* m_node; // which owns the selector
};
