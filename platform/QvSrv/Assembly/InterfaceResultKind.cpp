// The constraints between components. The scene shows those that came of interfaces.
#include "JAx/Message.h"
#include "QvSrv/Assembly/ConstraintEntry.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/ModelingSettings.h"

TQU_TRANSIENT_META_IMPL(QVxConstraintEntry, QVxNodeEntry)

std::wstring QVxConstraintEntry::GetFault() const
{
    // With no constraint the settings stay null too, so the single test below covers a missing
    // constraint, missing settings and an option that is switched off.
    const TQuRef<KYxAssyConstraint> constraint = GetConstraint();
    const TQuRef<KYxModelingSettings> settings =
        constraint ? KYxModelingSettings::Of(*TQu::DatabaseOf(constraint)) : nullptr;
    if (!settings || !settings->GetOptions().showsConstraintStatus)
        return QVxNodeEntry::GetFault();
    // The first state that applies wins: a suppressed constraint that has also lost its geometry
    // is reported as suppressed, and whether it is kept is asked only when neither holds.
    return JAxUtil::LoadJAxMessage(constraint->IsSuppressed()      ? MSG_QV_IS_SUPPRESSED
                                   : constraint->HasLostGeometry() ? MSG_QV_CONSTRAINT_IS_LOST
                                   : constraint->IsKept()          ? MSG_QV_CONSTRAINT_IS_KEPT
                                                                   : MSG_QV_CONSTRAINT_IS_NOT_KEPT);
}

namespace {
// A component that is no assembly fails the cast and gives an empty list. The references are
// copied one by one through the iterators, since a vector of constraints doesn't convert to a
// vector of nodes.
std::vector<TQuRef<KYxNode>> ListConstraints(const KYxComponent& component)
{
    const auto* assembly = dynamic_cast<const KYxAssembly*>(&component);
    const auto constraints = assembly ? assembly->GetConstraints() : std::vector<TQuRef<KYxAssyConstraint>>();
    return {constraints.begin(), constraints.end()};
}

// The path is this function's own copy, so extending it doesn't touch the caller's. The result is
// null when no node is found for the constraint, so callers have to test it.
SmartPtr<ZOxSelection> SelectConstraint(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<QVxInterfaceResultNode>(object, path)
               ? QVxInterfaceResultSelectUtil::CreateSelection(TQuRefCast<KYxAssyConstraint>(object), path, {})
               : nullptr;
}

const QVxKindOf<KYxAssyConstraint> s_constraints({
    .newSceneNode = &QVxNewSceneNode<QVxInterfaceResultNode, KYxAssyConstraint>,
    .updateSceneNode = &QVxUpdateSceneNode<QVxInterfaceResultNode>,
    .followsModel = true,
    .list = &ListConstraints,
    .rank = 1,
    .newEntry = &QVxNewEntry<QVxConstraintEntry>,
    .select = &SelectConstraint,
});
} // namespace
