/*
 * Walks a path of one kind and pushes what corresponds to its entries onto a path of another. A
 * browser path is first reduced to its component instances, which then take the route from
 * occurrence to scene. Only one without instances is resolved through the document. The
 * conversions empty their result first, so nothing of the caller's old path survives a failure.
 */
#include "QvVoObjects/PathUtil.h"

#include "QE/DocManager.h"
#include "QvVoObjects/Assembly/AssmNode.h"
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
    // The root has to be pushed before the nodes from the assembly downwards, since the path runs
    // from top to bottom.
    if (const ZOxSceneDoc* document = fromTop ? KAxDocUtil::DocumentOf(owner) : nullptr)
        scene.Push(document->GetSceneRoot());
    for (const TQuRef<VOxSceneNode>& node : below)
        scene.Push(node);
    return true;
}

bool QVxPathUtil::PathToPath(const VOxScenePath& scene, KYxOccurrencePath& occurrence)
{
    occurrence = {};
    // Other nodes are passed over: root, instance, body gives an occurrence with that one
    // instance.
    for (const TQuRef<VOxSceneNode>& node : scene)
        if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(node))
            occurrence.Push(instance->GetComponentInstance());
    return !occurrence.IsEmpty();
}

bool QVxPathUtil::PathToPath(const QExAbsPath& browser, VOxScenePath& scene)
{
    scene.Clear();
    if (!browser.IsValid())
        return false;
    KYxOccurrencePath occurrence;
    for (const TQuRef<QExEntry>& entry : browser.GetEntries())
        if (const auto instance = TQuRefCast<KYxComponentInstance>(entry->GetObject()))
            occurrence.Push(instance);
    if (!occurrence.IsEmpty())
        return PathToPath(occurrence, scene, true);
    // Without an instance the path stands for the document's own component, so the scene path is
    // just the root and that component's node.
    const TQuDatabase* database = TQu::DatabaseOf(browser.GetEntries().front());
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(database);
    const TQuRef<KYxComponent> component = database ? KYxComponent::Of(*database) : nullptr;
    if (!document || !component)
        return false;
    scene.Push(document->GetSceneRoot());
    scene.Push(QVxComponentNode::GetNodeOf(component));
    return true;
}

QExAbsPath QVxPathUtil::FindBrowserPath(const VOxScenePath& scene, const TQuRefBase& object)
{
    return scene.FindBrowserPath(object);
}

bool QVxPathUtil::PathToPath(ZOxSceneDoc* document, const VOxScenePath& scene, QExAbsPath& browser)
{
    browser = {};
    return document && scene.FindBrowserPath(browser);
}
