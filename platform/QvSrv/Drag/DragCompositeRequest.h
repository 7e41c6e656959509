// What the manipulators of one drag changed together.
#pragma once

#include "ZOSrv/CompositeRequest.h"

class QVxDragCompositeRequest : public ZOxCompositChangeRequest
{
public:
    QVxDragCompositeRequest() : ZOxCompositChangeRequest(TQU_CHANGES_MODEL) {}
};
