#include "QvVoObjects/SceneNodeUtil.h"

#include "VOData/OccurrenceAttr.h"

void QVxSceneNodeUtil::MakeNodeOccurenceVisible(VOxSceneNode& node, const VOxScenePath& path)
{
    RemoveOccurenceVisibilityAttribute(node);
    node.PushAttribute(MakeCounted<VOxSceneOccurrenceAttr>(path));
}

void QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(VOxSceneNode& node)
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (const auto occurrence = attributes ? attributes->Find<VOxSceneOccurrenceAttr>() : nullptr)
        attributes->Remove(occurrence);
}
