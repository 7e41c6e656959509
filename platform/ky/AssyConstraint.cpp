/*
 * Holds two planes at a distance or an angle by moving the component that has the second one.
 * Apply takes that component from GetMoved, the number from GetValue and the planes from
 * GetPlanes, and joins one rigid move to the instance's position. Measure reads the same planes
 * and gives the angle or distance that Apply corrects. If a plane, the value or the component is
 * missing, nothing moves.
 */
#include "ky/AssyConstraint.h"

#include "ky/ComponentInstance.h"
#include "ky/OccurrenceNode.h"
#include "ky/ParamUtil.h"
#include "ky/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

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

TQuRef<KYxComponentInstance> KYxAssyConstraint::GetMoved() const
{
    // The last reference decides what moves. path[0] is the assembly's own instance, so a plane
    // deep in a subassembly moves that whole subassembly.
    const auto node = m_references->empty() ? nullptr : TQuRefCast<KYxOccurrenceNode>(m_references->back().node);
    const KYxOccurrencePath path = node ? node->GetPath() : KYxOccurrencePath();
    return path.IsEmpty() ? nullptr : path[0];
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
    return take(*geometry[0], first) && take(*geometry[1], second);
}

std::optional<double> KYxAssyConstraint::Measure() const
{
    PkGePlane first, second;
    if (!GetPlanes(first, second))
        return std::nullopt;
    // The distance has a sign: with the first normal along +z, a second plane 3 below gives -3.
    return m_type == Angle ? first.normal().angleTo(second.normal()) : first.signedDistanceTo(second.pointOnPlane());
}

bool KYxAssyConstraint::Apply()
{
    const TQuRef<KYxComponentInstance> moved = GetMoved();
    const TQuRef<KYxReal> value = GetValue();
    PkGePlane first, second;
    if (!moved || !value || !GetPlanes(first, second))
        return false; // it holds again when the missing component is there

    const double wanted = value->GetValue();
    const PkGeVector3d normal = first.normal(), turned = second.normal();
    const PkGePoint3d pivot = second.pointOnPlane();
    PkGeMatrix3d move;
    if (m_type == Angle) {
        PkGeVector3d axis = normal.crossProduct(turned);
        // Parallel or opposite normals have no usable cross product, so an axis has to be chosen.
        if (normal.isParallelTo(turned)) {
            // Any axis would do, but others may hold the component. What they leave of a slanting turn goes on.
            axis = normal.perpVector();
            // Both terms are perpendicular to the normal, so their sum is too: for a normal along
            // z and a first axis along x it is x + y.
            axis = axis + normal.crossProduct(axis);
        }
        // The axis points so that a positive turn widens the angle. At 60 degrees with 90 wanted,
        // the second plane turns by another 30 about its own point.
        move.setToRotation(wanted - normal.angleTo(turned), axis, pivot);
    } else {
        // The planes stay turned to each other, or away, whichever is nearer.
        const PkGeVector3d aim = normal.dotProduct(turned) < 0 ? -normal : normal;
        // For codirectional normals the cross product would be zero and give no axis, so the turn
        // is left out.
        if (!turned.isCodirectionalTo(aim))
            move.setToRotation(turned.angleTo(aim), turned.crossProduct(aim), pivot);
        PkGeMatrix3d shift;
        // The turn leaves the pivot in place, so its distance from before still counts: 4 now and
        // 10 wanted shift by 6 along the first normal.
        shift.setToTranslation(normal * (wanted - first.signedDistanceTo(pivot)));
        move.preMultBy(shift);
    }
    if (move.isEqualTo(PkGeMatrix3d::kIdentity))
        return false;
    // Multiplied on the left, the move acts after the position that the instance already has.
    moved->SetPosition(move * moved->GetPosition());
    return true;
}
