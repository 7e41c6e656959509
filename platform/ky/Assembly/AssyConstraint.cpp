#include "ky/Assembly/AssyConstraint.h"

#include "ky/Assembly/ComponentInstance.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <numbers>

TQU_META_IMPL(KYxAssyConstraint, KYxNode)

KYxAssyConstraint::KYxAssyConstraint(EType type, const std::vector<KYxAssyConstraintModifier>& modifiers,
                                     uint32_t flags)
{
    m_type = type;
    m_modifiers = modifiers;
    m_flags = flags;
}

std::vector<KYxAssyConstraintModifier>
KYxAssyConstraint::GetModifiers(KYxAssyConstraintModifier::ESpecificType type,
                                KYxAssyConstraintModifier::ESubType subType) const
{
    std::vector<KYxAssyConstraintModifier> found = m_modifiers.Get();
    std::erase_if(found, [&](const KYxAssyConstraintModifier& each) {
        return each.GetSpecificType() != type || each.GetSubType() != subType;
    });
    return found;
}

TQuRef<KYxReal> KYxAssyConstraint::GetValue() const
{
    const auto values = GetModifiers(KYxAssyConstraintModifier::Measure, KYxAssyConstraintModifier::Nominal);
    return values.empty() ? nullptr : values.front().GetReal();
}

namespace {
TQuRef<KYxComponentInstance> FindInstance(const KYxWorkReference& reference)
{
    const auto node = TQuRefCast<KYxOccurrenceNode>(reference.node);
    const KYxOccurrencePath path = node ? node->GetPath() : KYxOccurrencePath();
    return path.IsEmpty() ? nullptr : path[0];
}
} // namespace

TQuRef<KYxComponentInstance> KYxAssyConstraint::GetMoved() const
{
    return m_references->empty() ? nullptr : FindInstance(m_references->back());
}

TQuRef<KYxComponentInstance> KYxAssyConstraint::GetHolder() const
{
    return m_references->empty() ? nullptr : FindInstance(m_references->front());
}

bool KYxAssyConstraint::GetPlanes(PkGePlane& first, PkGePlane& second) const
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    for (const KYxWorkReference& reference : m_references.Get())
        if (!kyx::GetPresentGeometry(reference, geometry))
            return false;
    if (geometry.size() != 2)
        return false;
    const auto take = [](const PkGeEntity3d& entity, PkGePlane& plane) {
        const auto* planar = dynamic_cast<const PkGePlanarEnt*>(&entity);
        if (planar)
            plane.set(planar->pointOnPlane(), planar->normal());
        return planar != nullptr;
    };
    if (!take(*geometry[0], first) || !take(*geometry[1], second))
        return false;
    for (const auto& [plane, flag] : {std::pair(&first, IsFirstFlipped), std::pair(&second, IsSecondFlipped)})
        if (IsConstrFlagOn(flag))
            plane->set(plane->pointOnPlane(), -plane->normal());
    return true;
}

bool KYxAssyConstraint::GetConstraintFlag(uint32_t number) const
{
    constexpr uint32_t kDirectedAngle = 2;
    return number == kDirectedAngle && m_type == Angle && IsInterfaceResult();
}

void KYxAssyConstraint::SetModifiers(const std::vector<KYxAssyConstraintModifier>& modifiers)
{
    m_modifiers = modifiers;
    std::vector<TQuRef<KYxNode>> dependencies;
    for (const KYxAssyConstraintModifier& each : modifiers)
        dependencies.push_back(each.GetReal());
    for (const KYxWorkReference& reference : m_references.Get())
        dependencies.push_back(reference.node);
    SetDependencies(dependencies);
}

bool KYxAssyConstraint::GetPin(PkGePoint3d& foot, PkGeVector3d& side) const
{
    const TQuRef<KYxComponentInstance> moved = GetMoved();
    PkGePlane first, second;
    if (!moved || !GetPlanes(first, second))
        return false;
    foot = moved->GetPosition() * m_point.Get();
    side = second.normal();
    return true;
}

std::optional<double> KYxAssyConstraint::Measure() const
{
    PkGePlane first, second;
    if (!GetPlanes(first, second))
        return std::nullopt;
    return m_type == Angle ? first.normal().angleTo(second.normal()) : first.signedDistanceTo(second.pointOnPlane());
}

bool KYxAssyConstraint::HasLostGeometry() const
{
    PkGePlane first, second;
    const auto isWaiting = [](const KYxWorkReference& reference) {
        const auto node = TQuRefCast<KYxOccurrenceNode>(reference.node);
        return node && node->IsWaiting();
    };
    return !m_isSuppressed && !GetPlanes(first, second) && std::ranges::none_of(m_references.Get(), isWaiting);
}

// Limits give the component its freedom: it only moves when it is beyond them.
double KYxAssyConstraint::GetWanted(double measured, bool restsAtNominal) const
{
    const auto find = [this](KYxAssyConstraintModifier::ESubType subType) {
        const auto found = GetModifiers(KYxAssyConstraintModifier::Measure, subType);
        return found.empty() ? nullptr : found.front().GetReal();
    };
    const TQuRef<KYxReal> minimum = IsConstrFlagOn(HasMinimum) ? find(KYxAssyConstraintModifier::Minimum) : nullptr;
    const TQuRef<KYxReal> maximum = IsConstrFlagOn(HasMaximum) ? find(KYxAssyConstraintModifier::Maximum) : nullptr;
    const bool isFree = (minimum || maximum) && !(restsAtNominal && IsConstrFlagOn(RestsAtNominal));
    double wanted = isFree ? measured : GetValue()->GetValue();
    if (maximum)
        wanted = std::min(wanted, maximum->GetValue());
    if (minimum)
        wanted = std::max(wanted, minimum->GetValue());
    return wanted;
}

std::optional<PkGeMatrix3d> KYxAssyConstraint::FindMove(bool restsAtNominal) const
{
    PkGePlane first, second;
    if (m_isSuppressed || !GetMoved() || !GetValue() || !GetPlanes(first, second))
        return std::nullopt; // it holds again when the missing component is there

    const PkGeVector3d normal = first.normal(), turned = second.normal();
    const PkGePoint3d pivot = second.pointOnPlane();
    // Any axis at a right angle would do where the planes are parallel, but others may hold the component. What they
    // leave of a slanting turn goes on.
    const auto getAxis = [&] {
        if (!normal.isParallelTo(turned))
            return normal.crossProduct(turned);
        const PkGeVector3d axis = normal.perpVector();
        return axis + normal.crossProduct(axis);
    };
    PkGeMatrix3d move;
    if (m_type == Angle) {
        const double angle = normal.angleTo(turned);
        move.setToRotation(GetWanted(angle, restsAtNominal) - angle, getAxis(), pivot);
    } else {
        const bool isOpposed = IsInterfaceResult() ? m_type == Mate : m_type == Mate && normal.dotProduct(turned) < 0;
        const PkGeVector3d aim = isOpposed ? -normal : normal;
        if (!turned.isCodirectionalTo(aim)) {
            // Back to the first normal, and further to the opposite one.
            const double angle = normal.angleTo(turned);
            move.setToRotation(isOpposed ? std::numbers::pi - angle : -angle, getAxis(), pivot);
        }
        const double distance = first.signedDistanceTo(pivot);
        PkGeMatrix3d shift;
        shift.setToTranslation(normal * (GetWanted(distance, restsAtNominal) - distance));
        move.preMultBy(shift);
    }
    return move.isEqualTo(PkGeMatrix3d::kIdentity) ? std::nullopt : std::optional(move);
}
