// Deletes nodes of any kind, as the command for that kind does.
#pragma once

#include "WyKernel/NodeSet.h"

class KYxFeatureUtil
{
public:
    // Inside a change request. What an earlier one took along is passed over. The first node that can't go by itself,
    // or that others need, is an error.
    static JAxResult DeleteNodes(const KYxNodeSet& nodes);
};
