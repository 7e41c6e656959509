// What the browser's order says of the model.
#pragma once

#include "ky/Feature.h"

class KYxBrowserUtil
{
public:
    // Whether the part's history has come to the node where it is seen.
    static bool IsAnyNodeAboveStopNode(const TQuRef<KYxFeature>& feature);
};
