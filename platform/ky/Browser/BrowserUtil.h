// What the browser's order says of the model.
#pragma once

#include "ky/Browser/BrowserCollector.h"

class KYxBrowserUtil
{
public:
    static TQuRef<KYxBrowserCollector> GetBrowserCollectorParent(const KYxNode& node); // empty when none holds it
    // A step of the history or a component: the user may put it into a folder. What belongs to the origin or to another
    // object stays there.
    static bool CanBeInFolder(const TQuRef<KYxNode>& node);
    // Whether the node, or something that it holds, stands before the place at which the part's history stops.
    static bool IsAnyNodeAboveStopNode(const TQuRef<KYxNode>& node);
};
