// What came of interfaces by which components were put together. The browser has other constraints only while they are
// to be repaired, and the scene never shows them.
#include "JAx/Message.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Component/ModelingSettings.h"

namespace {
std::vector<TQuRef<KYxNode>> ListConstraints(const KYxComponent& component)
{
    std::vector<TQuRef<KYxNode>> listed;
    if (const auto* assembly = dynamic_cast<const KYxAssembly*>(&component))
        for (const TQuRef<KYxAssyConstraint>& each : assembly->GetConstraints())
            if (each->IsInterfaceResult() || each->HasLostGeometry())
                listed.push_back(each);
    return listed;
}

SmartPtr<ZOxSelection> SelectConstraint(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<QVxInterfaceResultNode>(object, path)
               ? QVxInterfaceResultSelectUtil::CreateSelection(TQuRefCast<KYxAssyConstraint>(object), path, {})
               : nullptr;
}

// Tells its status, if the user wants to see that.
class ConstraintEntry : public QVxNodeEntry
{
    TQU_META(ConstraintEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    std::wstring GetFault() const override
    {
        const auto constraint = TQuRefCast<KYxAssyConstraint>(GetObject());
        const TQuRef<KYxModelingSettings> settings =
            constraint ? KYxModelingSettings::Of(*TQu::DatabaseOf(constraint)) : nullptr;
        if (!settings || !settings->GetOptions().showsConstraintStatus)
            return {};
        return JAxUtil::LoadJAxMessage(constraint->IsSuppressed()      ? MSG_QV_CONSTRAINT_IS_SUPPRESSED
                                       : constraint->HasLostGeometry() ? MSG_QV_CONSTRAINT_IS_LOST
                                       : constraint->FindMove()        ? MSG_QV_CONSTRAINT_IS_NOT_KEPT
                                                                       : MSG_QV_CONSTRAINT_IS_KEPT);
    }
};
TQU_TRANSIENT_META_IMPL(ConstraintEntry, QVxNodeEntry)

const QVxKindOf<KYxAssyConstraint> s_constraints({
    .newSceneNode = &QVxNewSceneNode<QVxInterfaceResultNode, KYxAssyConstraint>,
    .updateSceneNode = &QVxUpdateSceneNode<QVxInterfaceResultNode>,
    .followsModel = true,
    .list = &ListConstraints,
    .rank = 1,
    .newEntry = &QVxNewEntry<ConstraintEntry>,
    .select = &SelectConstraint,
});
} // namespace
