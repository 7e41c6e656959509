/*
 * Finds the collector that holds a node by searching the node's dependents, and tells whether a
 * node counts as before the stop.
 */
#include "ky/BrowserUtil.h"

#include <algorithm>

TQuRef<KYxBrowserCollector> KYxBrowserUtil::GetBrowserCollectorParent(const KYxNode& node)
{
    for (const TQuRef<KYxNode>& dependent : node.GetDependents())
        if (const auto folder = TQuRefCast<KYxBrowserCollector>(dependent))
            return folder;
    return {};
}

bool KYxBrowserUtil::IsAnyNodeAboveStopNode(const TQuRef<KYxNode>& node)
{
    if (const auto folder = TQuRefCast<KYxBrowserCollector>(node))
        if (const std::vector<TQuRef<KYxNode>> children = folder->GetChildren(); !children.empty())
            return std::ranges::any_of(children, IsAnyNodeAboveStopNode);
    // An empty node gives false, and a node that isn't a feature gives true.
    const auto feature = TQuRefCast<KYxFeature>(node);
    return node && (!feature || !feature->IsTruncated());
}
