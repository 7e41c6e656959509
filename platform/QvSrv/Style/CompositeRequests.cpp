#include "QvSrv/Style/CompositeRequests.h"

#include "QvSrv/Sketch/Resources.h"
#include "QvSrv/Style/Resources.h"

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateHatchPatternCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_LOAD_HATCH_PATTERNS, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateLineTypeCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_LOAD_LINE_TYPES, TQU_CHANGES_MODEL);
}

SmartPtr<ZOxCompositChangeRequest> QVxCompositeRequests::CreateCloneSketchGeomsCompositeRequest()
{
    return MakeCounted<ZOxGenericCompositeRequest>(MSG_QV_PASTE, TQU_CHANGES_MODEL);
}
