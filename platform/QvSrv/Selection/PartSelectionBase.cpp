#include "QvSrv/Selection/PartSelectionBase.h"

#include "QvVoObjects/PartNode.h"

namespace {
// The part of the path that leads to the component, whatever is selected of it.
VOxScenePath GetComponentPath(VOxScenePath path)
{
    while (!path.IsEmpty() && !TQuRefCast<QVxComponentNode>(path.Top()))
        path.Pop();
    return path;
}
} // namespace

constinit const VOxSelectionRecord QIxPartSelectionBase::kRecord{.type = 382};

TQuRef<KYxPart> QIxPartSelectionBase::GetPart() const
{
    return TQuRefCast<KYxPart>(GetComponent());
}

TQuRef<KYxComponent> QIxPartSelectionBase::GetComponent() const
{
    const auto node = TQuRefCast<QVxComponentNode>(GetComponentPath(GetPath()).Top());
    return node ? node->GetComponent() : nullptr;
}

PkGeMatrix3d QIxPartSelectionBase::GetOccNetXForm() const
{
    return GetComponentPath(GetPath()).NetXform();
}
