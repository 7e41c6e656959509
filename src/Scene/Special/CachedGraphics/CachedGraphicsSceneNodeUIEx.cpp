// Makes cached graphics pickable.
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "Scene/Part/BodyLevelPick.h"
#include "Scene/Special/CachedGraphics/CachedGraphicsSceneNodeSelector.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"

namespace {
// Handles a pick on a cached graphics node: the path is translated to the model's, the filter
// judges it, and the node's own selector then runs with a VOxCachedGraphicsSceneNodeSelector. The
// body pick state is raised only around that run.
class VOxCachedGraphicsSceneNodeUIEx : public VOxNodeExtension
{
public:
    VOxCachedGraphicsSceneNodeUIEx() : VOxNodeExtension(VOxCachedGraphicsSceneNode::_GetMeta()) {}

    bool Select(VOxSceneNode& node, VOxSelectionContextBase* context) override
    {
        VOxCachedGraphicsSceneNodeSelector selector;
        // Filters know the nodes of the model, not those that stand for them.
        const VOxScenePath path = QVxCachedGraphicsUtil::CachePathToRealPath(context->Path());
        if (!selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
            return true;
        if (IsPickingBodies(*context))
            context->SetBodyPickState(VOxSelectionContextBase::BodyPickWanted);
        static_cast<VOxCachedGraphicsSceneNode&>(node).GetCacheGraphicsSelector().Select(context, selector);
        // Set whether or not the state was raised above, so nothing picked later inherits
        // BodyPickWanted from this node.
        context->SetBodyPickState(VOxSelectionContextBase::BodyPickOff);
        return true;
    }
};

const VOxCachedGraphicsSceneNodeUIEx s_extension;
} // namespace
