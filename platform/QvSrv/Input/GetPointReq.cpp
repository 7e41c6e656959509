/*
 * Turns a pick whose geometry is a position into a point of the scene; the check runs the same
 * conversion, so the two can't disagree.
 */
#include "QvSrv/Input/GetPointReq.h"

#include "QvSrv/Selection/Part/PartSelectionBase.h"

SmartPtr<QVxGetPointReq> QVxGetPointReq::GetRequestFromSelection(const SmartPtr<VOxSelection>& selection)
{
    const auto part = DynamicCast<QIxPartSelectionBase>(selection);
    const std::unique_ptr<PkGeEntity3d> geometry = part ? part->AllocPkGeRep() : nullptr;
    const auto* point = dynamic_cast<const PkGePosition3d*>(geometry.get());
    // A pick without geometry casts to a null point too, so it also ends in null.
    return point ? MakeCounted<QVxGetPointReq>(part->GetOccNetXForm() * point->point3d()) : nullptr;
}

bool QVxGetPointReq::IsSelectionOk(const SmartPtr<VOxSelection>& selection)
{
    return GetRequestFromSelection(selection) != nullptr;
}
