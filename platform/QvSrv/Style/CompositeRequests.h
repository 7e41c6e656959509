// Empty composites for changes that a command collects and that are one undo step of that name.
#pragma once

#include "ZOSrv/CompositeRequest.h"

class QVxCompositeRequests
{
public:
    static SmartPtr<ZOxCompositChangeRequest> CreateHatchPatternCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateLineTypeCompositeRequest();
    static SmartPtr<ZOxCompositChangeRequest> CreateCloneSketchGeomsCompositeRequest();
};
