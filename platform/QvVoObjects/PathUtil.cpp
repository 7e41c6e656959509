#include "QvVoObjects/PathUtil.h"

#include "QE/DocManager.h"
#include "QvVoObjects/AssmNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

bool QVxPathUtil::PathToPath(const KYxOccurrencePath& occurrence, VOxScenePath& scene, bool fromTop)
{
    scene.Clear();
    const TQuRef<KYxAssembly> owner = KYxOccurrenceUtil::GetOwner(occurrence);
    const auto top = owner ? VOxDataUtil::GetSceneTagMap().GetScene<WOxAssmNode>(owner) : nullptr;
    const VOxScenePath below = top ? top->GetInstanceScenePath(occurrence) : VOxScenePath();
    if (below.IsEmpty())
        return false;
    if (const ZOxSceneDoc* document = fromTop ? KAxDocUtil::DocumentOf(owner) : nullptr)
        scene.Push(document->GetSceneRoot());
    for (const TQuRef<VOxSceneNode>& node : below)
        scene.Push(node);
    return true;
}

bool QVxPathUtil::PathToPath(const VOxScenePath& scene, KYxOccurrencePath& occurrence)
{
    occurrence = {};
    for (const TQuRef<VOxSceneNode>& node : scene)
        if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(node))
            occurrence.Push(instance->GetComponentInstance());
    return !occurrence.IsEmpty();
}

bool QVxPathUtil::PathToPath(ZOxSceneDoc* document, const VOxScenePath& scene, QExAbsPath& browser)
{
    browser = {};
    QExDocManager* entries = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    for (size_t i = scene.GetCount(); entries && browser.IsEmpty() && i-- > 0;)
        browser = entries->FindPath(scene[i]);
    return !browser.IsEmpty();
}
