/*
 * Ties a node to one place in the scene through an attribute that holds the path to it.
 */
#include "QvVoObjects/SceneNodeUtil.h"

#include "VOData/OccurrenceAttr.h"

void QVxSceneNodeUtil::MakeNodeOccurenceVisible(VOxSceneNode& node, const VOxScenePath& path)
{
    RemoveOccurenceVisibilityAttribute(node);
    node.PushAttribute(MakeCounted<VOxSceneOccurrenceAttr>(path));
}

void QVxSceneNodeUtil::ShowOnlyWhereEdited(const TQuRef<VOxSceneNode>& node, VOxScenePath edited)
{
    if (edited.IsEmpty())
        return;
    // The path must end at the node itself, not at the edited component. It is passed by value, so
    // the caller's path stays as it was.
    edited.Push(node);
    MakeNodeOccurenceVisible(*node, edited);
}

void QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(VOxSceneNode& node)
{
    const SmartPtr<VOxAttributeStack> attributes = node.GetAttributeStack();
    if (const auto occurrence = attributes ? attributes->Find<VOxSceneOccurrenceAttr>() : nullptr)
        attributes->Remove(occurrence);
}
