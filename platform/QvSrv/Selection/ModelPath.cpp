/*
 * Finds the scene path to a document's model: taken from the edit context of another document that
 * shows it, or else built from its own root and component node.
 */
#include "QvSrv/Selection/ModelPath.h"

#include "QvVoObjects/ComponentNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

VOxScenePath QVxGetPathToModel(ZOxSceneDoc& document)
{
    if (const ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(&document); shownIn && shownIn != &document)
        return shownIn->GetEditContext()->GetScenePath();
    VOxScenePath path;
    path.Push(document.GetSceneRoot());
    path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(document.GetTQuDb())));
    return path;
}
