// Makes the dimensions of features pickable. They can be opened, but not dragged.
#include "KU/SelectionFilter.h"
#include "QvVoObjects/Part/FeatureDimNode.h"
#include "Scene/Dimension/FeatureDimManipulator.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/DisplayListText.h"

namespace {
// Turns a hit on an item of a feature's dimension into a selection that knows its attribute, its
// place and whether the text was hit.
class QVxFeatureDimNodeSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override
    {
        // Both the path and the type of selection must be acceptable to the filter before any item
        // is looked at.
        return filter->PreQualify(path) && filter->PreQualify(typeid(QVxFeatureDimensionSelection));
    }

    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override
    {
        if (!item || !filter)
            return false;
        *selection = nullptr;
        // The proxy links the drawn item to its dimension. Items without one can't be picked, and
        // *selection is null by then.
        const auto proxy = DynamicCast<QVxFeatureDimensionModelProxy>(item->GetModelProxy());
        if (!proxy)
            return false;
        PkGeMatrix3d toNode;
        // The hit comes in the item's coordinates. Where the item has no transform to report, it
        // is used as it is.
        const PkGePoint3d place = item->GetNetXform(toNode) ? toNode * point : point;
        const auto made =
            MakeCounted<QVxFeatureDimensionSelection>(proxy->GetFeatureDimensionAttr(), proxy, path, place);
        made->SetOnText(dynamic_cast<const VOxDisplayListText*>(item) != nullptr);
        // Made without arguments it is switched off: StartDrag refuses, while StartDialog still
        // opens the value.
        made->SetManipulator(std::make_unique<QVxFeatureDimManipulator>());
        // Asked last, when the selection is complete. If the filter declines, *selection stays
        // null.
        if (!filter->Qualify(SmartPtr<VOxSelection>(made)))
            return false;
        *selection = made;
        return true;
    }
};

class QVxFeatureDimNodeEx : public QVxFeatureDimNode::Extra
{
public:
    void SetSelector(VOxDisplayListNode& node) override
    {
        // A selector that the node already has is kept.
        if (!node.GetSelector())
            node.SetSelector(std::make_unique<QVxFeatureDimNodeSelector>());
    }
};

const QVxFeatureDimNodeEx s_extension;
} // namespace
