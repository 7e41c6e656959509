// Makes the bodies of parts pickable.

#include "QvVoObjects/Part/BodyNode.h"
#include "Scene/Part/BodyLevelPick.h"
#include "Scene/Part/BodyNodeSelectionCreator.h"
#include "Scene/Part/BodyNodeSelector.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"

namespace {

class QIxBodyNodeUIEx : public VOxNodeExtension
{
public:
    QIxBodyNodeUIEx() : VOxNodeExtension(QIxBodyNode::_GetMeta()) {}

    bool Select(VOxSceneNode& sceneNode, VOxSelectionContextBase* context) override
    {
        // The cast goes unchecked: it holds because the constructor ties this extension to the
        // meta class of QIxBodyNode.
        auto& node = static_cast<QIxBodyNode&>(sceneNode);
        if (!node.GetBody())
            return true;
        const PartBodyNodeSelectionCreator creator;
        // The selector gets the bare address of the creator, so the creator is declared first and
        // outlives it.
        QIxBodyNodeSelector selector(context, TQuRef<QIxBodyNode>(&node), &creator);
        // The filter is asked once for the whole node, before the costlier walk through its
        // display list.
        if (VOxScenePath path = context->Path(); !selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
            return true;
        if (IsPickingBodies(*context))
            context->SetBodyPickState(VOxSelectionContextBase::BodyPickWanted);
        node.GetBodyDisplayList().Select(context, &selector);
        // Resets the state even if it was not set above, so that it does not outlast this node on
        // the shared context.
        context->SetBodyPickState(VOxSelectionContextBase::BodyPickOff);
        return true;
    }
};

const QIxBodyNodeUIEx s_extension;

} // namespace
