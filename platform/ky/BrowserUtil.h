// What the browser's order says of the model.
#pragma once

#include "ky/BrowserCollector.h"

class KYxBrowserUtil
{
public:
    static TQuRef<KYxBrowserCollector> GetBrowserCollectorParent(const KYxNode& node); // empty when none holds it
    // Whether the node, or something that it holds, stands before the place at which the part's history stops.
    static bool IsAnyNodeAboveStopNode(const TQuRef<KYxNode>& node);
};
