// Bodies of a part: each is there once a feature has made something of it.
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"

namespace {
// The cast isn't checked, here and in the next two functions, so they may only be given bodies.
// They are used in the table for KYxBody below.
bool HasGeometry(const KYxNode& object)
{
    return bool(static_cast<const KYxBody&>(object).GetGeometry());
}

// Only a surface body has a switch; for a solid, or a body without geometry, it is 0. The geometry
// is tested first, so that its type is never asked of nothing.
uint32_t GetSwitchOfBody(const KYxNode& object)
{
    const VYxBODY geometry = static_cast<const KYxBody&>(object).GetGeometry();
    return geometry && vyx::GetBodyType(geometry) == KUx::SurfaceBody ? uint32_t(KYX_CONSTRUCTION_SURFACES) : 0;
}

std::vector<TQuRef<KYxNode>> GetModifiers(const KYxNode& object)
{
    const std::vector<TQuRef<KYxFeature>>& modifiers = static_cast<const KYxBody&>(object).GetModifiers();
    return {modifiers.begin(), modifiers.end()};
}

// A component that isn't a part has an empty list. Bodies without geometry are left out, by the
// same test that decides whether a body is there.
std::vector<TQuRef<KYxNode>> ListBodies(const KYxComponent& component)
{
    const auto* part = dynamic_cast<const KYxPart*>(&component);
    std::vector<TQuRef<KYxNode>> bodies;
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        if (HasGeometry(*body))
            bodies.push_back(body);
    return bodies;
}

// Gives no selection when there is no scene node for the body.
SmartPtr<ZOxSelection> SelectBody(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    const auto shown = QVxPathUtil::PushNodeOf<QIxBodyNode>(object, path);
    return shown ? MakeCounted<QIxBodySelection>(shown, path, PkGePoint3d()) : nullptr;
}

// The list and the folder share ListBodies, so both go by the same bodies.
const QVxKindOf<KYxBody> s_bodies({
    .isThere = &HasGeometry,
    .newSceneNode = &QVxNewSceneNode<QIxBodyNode, KYxBody>,
    .updateSceneNode = &QVxUpdateSceneNode<QIxBodyNode>,
    .getShown = &GetModifiers,
    .getSwitches = &GetSwitchOfBody,
    .list = &ListBodies,
    .newFolder = &QVxNewFolder<MSG_QV_BODIES_FOLDER, &ListBodies>,
    .select = &SelectBody,
});
} // namespace
