// Makes the bodies of collectors pickable.

#include "Scene/Part/Collector/MultiBodyNodeSelector.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"

namespace {

// Runs a pick on a collector's node with a selector that lives only for that call. The selector
// adds what it finds to the context itself, so Select has no selection to hand back.
class YOxMultiBodyNodeUIEx : public VOxNodeExtension
{
public:
    YOxMultiBodyNodeUIEx() : VOxNodeExtension(YOxMultiBodyNode::_GetMeta()) {}

    bool Select(VOxSceneNode& sceneNode, VOxSelectionContextBase* context) override
    {
        auto& node = static_cast<YOxMultiBodyNode&>(sceneNode);
        YOxMultiBodyNodeSelector selector(context, TQuRef<YOxMultiBodyNode>(&node));
        // The test gets a copy of the path because it takes a reference it could change, and the
        // context still needs its own.
        if (VOxScenePath path = context->Path(); !selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
            return true;
        // The display list has to be filled before it can be searched.
        if (!node.IsPopulated())
            node.PopulateBodyDL();
        VOxBodyDisplayList& list = node.GetBodyDisplayList();
        // Refaceting at will is off only while the list is searched; the former setting is put
        // back afterwards.
        const bool refacetsAtWill = list.GetRefacetAtWill();
        list.SetRefacetAtWill(false);
        list.Select(context, &selector);
        list.SetRefacetAtWill(refacetsAtWill);
        return true;
    }
};

const YOxMultiBodyNodeUIEx s_extension;

} // namespace
