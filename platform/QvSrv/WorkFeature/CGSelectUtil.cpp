/*
 * Has a geometry selection allocate its geometry for the caller, who owns it; other selections
 * give null.
 */
#include "QvSrv/WorkFeature/CGSelectUtil.h"

#include "QvSrv/Selection/GeometrySelection.h"

std::unique_ptr<PkGeEntity3d> QVxCGSelectUtil::GetPkGeRep(const SmartPtr<ZOxSelection>& selection)
{
    const auto geometry = DynamicCast<QVxGeometrySelection>(selection);
    return geometry ? geometry->AllocPkGeRep() : nullptr;
}
