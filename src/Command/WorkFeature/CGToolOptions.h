// What a method asks of the tool that runs it.
#pragma once

#include "Windows/Types.h"

#include <vector>

struct CRuntimeClass;

struct QVxCGToolOptions
{
    static constexpr uint32_t kDefaultStatusText = 0xFFFFFFFF;

    uint32_t statusTextId = kDefaultStatusText; // the prompt; the default one is that of the kind of tool

    // Which inputs the user may make on the way.
    bool okToAddPointCmd = true;
    bool okToAddAxisCmd = true;
    bool okToAddPlaneCmd = true;

    bool supportPlaneOffset = false;           // a single picked plane can be dragged away
    bool supportLoopSelect = false;            // the user may switch to picking whole loops, or chains of edges
    bool initialLoopSelectMode = false;        // and starts with loops
    bool supportPointCloudSelect = false;      // points of a scan can be picked
    bool supportPointCloudPlaneSelect = false; // and planes on which they lie

    bool WantsPointClouds() const { return supportPointCloudSelect || supportPointCloudPlaneSelect; }

    // Only these classes serve the tool then, in this order. Otherwise all that are registered for its kind.
    std::vector<const CRuntimeClass*> overrideRequestBuilders{};
};
