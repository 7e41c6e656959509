/*
 * Yields the geometry of a selection, or null if it is no QVxGeometrySelection.
 */
#include "QvSrv/CGSelectUtil.h"

#include "QvSrv/GeometrySelection.h"

std::unique_ptr<PkGeEntity3d> QVxCGSelectUtil::GetPkGeRep(const SmartPtr<ZOxSelection>& selection)
{
    const auto geometry = DynamicCast<QVxGeometrySelection>(selection);
    return geometry ? geometry->AllocPkGeRep() : nullptr;
}
