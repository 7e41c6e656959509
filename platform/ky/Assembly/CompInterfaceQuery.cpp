#include "ky/Assembly/CompInterfaceQuery.h"

#include "ky/Resources.h"

#include <algorithm>

namespace {
// What the interface answers, or nothing when it is gone.
template <class Answer> Answer Ask(const KYxInterfaceId& id, Answer (KYxCompInterfaceConstraint::*question)() const)
{
    return id.owner ? ((*id.owner).*question)() : Answer();
}
template <class Answer>
Answer Ask(const KYxInterfaceId& id, const Answer& (KYxCompInterfaceConstraint::*question)() const)
{
    return id.owner ? ((*id.owner).*question)() : Answer();
}
} // namespace

bool KYxCompInterfaceQuery::FindInterfaceId(const TQuRef<TQuIDed>& owner, KYxInterfaceId& id) const
{
    const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(owner);
    if (interface)
        id.owner = interface;
    return bool(interface);
}

TQuRef<KYxNode> KYxCompInterfaceQuery::GetOwner(const KYxInterfaceId& id, uint32_t* position) const
{
    if (id.owner && position)
        *position = id.owner->GetPosition();
    return id.owner;
}

uint32_t KYxCompInterfaceQuery::GetInterfaceCount(const KYxInterfaceId& id) const
{
    return static_cast<uint32_t>(Ask(id, &KYxCompInterfaceConstraint::GetSiblings).size());
}

bool KYxCompInterfaceQuery::CanReorder(const KYxInterfaceId& moved, const KYxInterfaceId& target) const
{
    return moved.owner != target.owner &&
           std::ranges::count(Ask(moved, &KYxCompInterfaceConstraint::GetSiblings), target.owner) > 0;
}

TQuRef<KYxCompInterfaceConstraint> KYxCompInterfaceQuery::GetInterfaceConstraint(const KYxInterfaceId& id) const
{
    return id.owner;
}

KYxCompInterfaceQuery::EKind KYxCompInterfaceQuery::GetInterfaceKind(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::IsComposite) ? Composite : Atomic;
}

std::wstring KYxCompInterfaceQuery::GetName(const KYxInterfaceId& id) const
{
    return id.owner ? id.owner->GetName() : std::wstring();
}

size_t KYxCompInterfaceQuery::GetMatchList(const KYxInterfaceId& id, std::vector<std::wstring>& names) const
{
    names = Ask(id, &KYxCompInterfaceConstraint::GetMatchNames);
    return names.size();
}

KYxInterfaceUtil::EConstraintType KYxCompInterfaceQuery::GetConstraintType(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::GetConType);
}

bool KYxCompInterfaceQuery::GetSolutionFlag(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::IsSecondSolution);
}

bool KYxCompInterfaceQuery::IsFlipped(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::IsFlipped);
}

bool KYxCompInterfaceQuery::IsSuppressed(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::IsSuppressed);
}

TQuRef<KYxGeometry3> KYxCompInterfaceQuery::GetGeometry(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::GetGeometry);
}

bool KYxCompInterfaceQuery::GetSelectionPoint(const KYxInterfaceId& id, PkGePoint3d& point) const
{
    if (!GetGeometry(id))
        return false;
    point = id.owner->GetPoint();
    return true;
}

std::wstring KYxCompInterfaceQuery::GetInfoText(const KYxInterfaceId& id) const
{
    if (!id.owner)
        return {};
    if (!id.owner->HasGeometry() && !id.owner->IsWaiting())
        return JAxResult(MSG_KY_LOST_INTERFACE_GEOMETRY, {id.owner->GetName()}).GetString();
    const JAxResult error = id.owner->CheckLimits();
    return error.IsError() ? error.GetString() : std::wstring();
}

TQuRef<KYxReal> KYxCompInterfaceQuery::GetNominalParameter(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::GetNominal);
}

TQuRef<KYxReal> KYxCompInterfaceQuery::GetMinimumParameter(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::GetMinimum);
}

TQuRef<KYxReal> KYxCompInterfaceQuery::GetMaximumParameter(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::GetMaximum);
}

bool KYxCompInterfaceQuery::UsesNominal(const KYxInterfaceId& id) const
{
    return Ask(id, &KYxCompInterfaceConstraint::UsesNominal);
}

bool KYxCompInterfaceQuery::UsesMinimum(const KYxInterfaceId& id) const
{
    return bool(GetMinimumParameter(id));
}

bool KYxCompInterfaceQuery::UsesMaximum(const KYxInterfaceId& id) const
{
    return bool(GetMaximumParameter(id));
}
