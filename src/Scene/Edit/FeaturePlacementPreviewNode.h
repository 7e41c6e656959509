// Shows the dimensions of something that is being placed, in front of the model, and lets them be picked.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSelector.h"

class QVxFeaturePlacementPreviewSelector;

// Decides which of the dimensions can be picked.
class QVxFeaturePlacementPreviewSelectorSink
{
public:
    virtual ~QVxFeaturePlacementPreviewSelectorSink() = default;

    virtual bool IsDisplayListSelectable(const TQuRef<VOxDisplayList>& list) = 0; // that holds the item which was hit
};

class QVxFeaturePlacementPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxFeaturePlacementPreviewNode)

public:
    QVxFeaturePlacementPreviewNode();

    void SetSelectorSink(std::unique_ptr<QVxFeaturePlacementPreviewSelectorSink> sink);
    void CleanDimensions() { GetDisplayList()->RemoveAll(); }

    // It takes no room in the scene, and is seen and picked all the same: as something without a fixed place.
    BBox BoundingBox(VOxSceneContext*) override { return {}; }
    BBox BoundingBoxViewDependent(VOxSceneContext*) override { return {}; }
    bool IsViewDependent() override { return true; }

private:
    QVxFeaturePlacementPreviewSelector* m_placementSelector; // the node's own
};

class QVxFeaturePlacementPreviewSelector : public VOxDisplayListSelector
{
public:
    // Without a sink everything can be picked.
    explicit QVxFeaturePlacementPreviewSelector(std::unique_ptr<QVxFeaturePlacementPreviewSelectorSink> sink = nullptr)
        : m_sink(std::move(sink))
    {
    }

    void SetSelectorSink(std::unique_ptr<QVxFeaturePlacementPreviewSelectorSink> sink) { m_sink = std::move(sink); }

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;

private:
    std::unique_ptr<QVxFeaturePlacementPreviewSelectorSink> m_sink;
};
