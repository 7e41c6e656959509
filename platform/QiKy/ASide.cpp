/*
 * Makes nodes that refer to a matched face through their dependencies. The constraint keeps no
 * field of its own for the face: GetFace reads it back from the dependency list, and GetFaces asks
 * it for its current faces.
 */
#include "QiKy/ASide.h"

#include "WyKernel/Fragment.h"

TQU_META_IMPL(ZUxASideConstraint, KYxNode)
TQU_META_IMPL(ZUxOppositeFace, KYxNode)

ZUxASideConstraint::ZUxASideConstraint() = default;
ZUxOppositeFace::ZUxOppositeFace() = default;

TQuRef<ZUxASideConstraint> ZUxASideConstraint::Create(const TQuRef<KYxMatchedFace>& face)
{
    const auto constraint = face->GetFragment()->New<ZUxASideConstraint>();
    constraint->SetName(L"A-Side");
    constraint->SetDependencies({face});
    return constraint;
}

TQuRef<KYxMatchedFace> ZUxASideConstraint::GetFace() const
{
    // The check comes first because front() on an empty list is undefined.
    return GetDependencies().empty() ? nullptr : TQuRefCast<KYxMatchedFace>(GetDependencies().front());
}

std::vector<VYxFACE> ZUxASideConstraint::GetFaces() const
{
    const TQuRef<KYxMatchedFace> face = GetFace();
    return face ? face->GetFaces() : std::vector<VYxFACE>();
}

TQuRef<ZUxOppositeFace> ZUxOppositeFace::Create(const TQuRef<KYxMatchedFace>& face)
{
    const auto opposite = face->GetFragment()->New<ZUxOppositeFace>();
    opposite->SetDependencies({face});
    return opposite;
}
