/*
 * Answers from the dependency graph where a node stands in the browser: a collector depends on
 * what it holds, so its children find it among their dependents.
 */
#include "ky/Browser/BrowserUtil.h"

#include "ky/Assembly/ComponentInstance.h"
#include "ky/Sketch/SketchRigidSetDef.h"

#include <algorithm>

TQuRef<KYxBrowserCollector> KYxBrowserUtil::GetBrowserCollectorParent(const KYxNode& node)
{
    for (const TQuRef<KYxNode>& dependent : node.GetDependents())
        if (const auto folder = TQuRefCast<KYxBrowserCollector>(dependent))
            return folder;
    return {};
}

bool KYxBrowserUtil::CanBeInFolder(const TQuRef<KYxNode>& node)
{
    // One answer for two cases: false for an empty node, true for a component.
    if (!node || TQuRefCast<KYxComponentInstance>(node))
        return bool(node);
    const auto feature = TQuRefCast<KYxFeature>(node);
    const TQuRef<KYxBrowserCollector> parent = GetBrowserCollectorParent(*node);
    return feature && feature->IsInHistory() && !TQuRefCast<KYxSketchRigidSetDef>(feature) &&
           (!parent || TQuRefCast<KYxUserBrowserFolder>(parent));
}

bool KYxBrowserUtil::IsAnyNodeAboveStopNode(const TQuRef<KYxNode>& node)
{
    // A folder with children is judged by them alone, at any depth; an empty one is judged like
    // any other node.
    if (const auto folder = TQuRefCast<KYxBrowserCollector>(node))
        if (const std::vector<TQuRef<KYxNode>> children = folder->GetChildren(); !children.empty())
            return std::ranges::any_of(children, IsAnyNodeAboveStopNode);
    const auto feature = TQuRefCast<KYxFeature>(node);
    return node && (!feature || !feature->IsTruncated());
}
