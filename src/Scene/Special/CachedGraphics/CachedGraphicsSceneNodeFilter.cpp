/*
 * Restricts selection to what lies in one component or under one scene path. Each constructor sets
 * just one of the two, and Admits decides by whichever is there. PreQualify and the general
 * Qualify turn their argument into a scene path and leave the decision to Admits.
 * TranslateSelection handles selections of cached graphics nodes and uses GetTranslatePath to see
 * whether a path from the scene root can be built.
 */
#include "Scene/Special/CachedGraphics/CachedGraphicsSceneNodeFilter.h"

#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

VOxCachedGraphicsSceneNodeFilter::VOxCachedGraphicsSceneNodeFilter(const TQuRef<QVxComponentNode>& component, uint32_t)
    : ZOxEntityFilterItem(nullptr, true), m_component(component)
{
}

VOxCachedGraphicsSceneNodeFilter::VOxCachedGraphicsSceneNodeFilter(const VOxScenePath& path, uint32_t)
    : ZOxEntityFilterItem(nullptr, true), m_path(path)
{
}

// A path through cached graphics counts as that of the nodes for which they stand. Once the component is gone, nothing
// lies in it.
bool VOxCachedGraphicsSceneNodeFilter::Admits(const VOxScenePath& path) const
{
    const auto admits = [this](const VOxScenePath& each) {
        // The component goes first; the path is consulted only when there is none. An empty path
        // is refused outright instead of being compared.
        return m_component ? each.Contains(m_component) : !m_path.IsEmpty() && each.HasSameRootPath(m_path);
    };
    return admits(path) || admits(QVxCachedGraphicsUtil::CachePathToRealPath(path));
}

bool VOxCachedGraphicsSceneNodeFilter::PreQualify(const JAxHierPath& path)
{
    const auto* inScene = dynamic_cast<const VOxScenePath*>(&path);
    return inScene && Admits(*inScene);
}

bool VOxCachedGraphicsSceneNodeFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
    return inScene && Admits(inScene->GetPath());
}

bool VOxCachedGraphicsSceneNodeFilter::Qualify(const SmartPtr<VOxSelection>& selection) const
{
    // This overload looks at the kind of selection and not at where it lies, so it does not
    // replace the other one.
    return IsAccepting() && selection && selection->IsA<VOxCachedGraphicsSceneNodeSelection>();
}

bool VOxCachedGraphicsSceneNodeFilter::GetTranslatePath(const SmartPtr<ZOxSelection>& selection,
                                                        VOxScenePath& path) const
{
    const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (!inScene || !document || !document->GetSceneRoot())
        return false;
    // A filter made for a component has no path of its own and uses that of the selection.
    const VOxScenePath& below = m_path.IsValid() ? m_path : inScene->GetPath();
    if (!below.IsValid())
        return false;
    // Nodes are appended, so the caller has to pass an empty path.
    path.Push(document->GetSceneRoot());
    for (const TQuRef<VOxSceneNode>& node : below)
        path.Push(node);
    return true;
}

bool VOxCachedGraphicsSceneNodeFilter::TranslateSelection(const SmartPtr<ZOxSelection>& accepted,
                                                          SmartPtr<ZOxSelection>& result)
{
    VOxScenePath path;
    // The path serves as a test only; the result is the accepted selection itself.
    if (!accepted || !accepted->IsA<VOxCachedGraphicsSceneNodeSelection>() || !GetTranslatePath(accepted, path) ||
        !path.Top())
        return false;
    result = accepted;
    return true;
}
