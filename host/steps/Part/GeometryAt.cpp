#include "GeometryAt.h"

#include "Application.h"
#include "Steps.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"

PkGePoint3d ReadPoint3(Words& words)
{
    const double x = words.Number("x"), y = words.Number("y");
    return {x, y, words.Number("z")};
}

namespace {
bool IsAt(const VYxENTITY& entity, const PkGePoint3d& point)
{
    const std::vector<std::unique_ptr<PkGeEntity3d>> geometry = vyx::make_entities(entity);
    return !geometry.empty() && geometry.front()->isOn(point);
}

// The vertex, edge or face of a body that lies at the point. Without a node: there is none.
KYxWorkReference FindIn(const KYxPart& part, const PkGePoint3d& point, VYxENTITY::Kind kind)
{
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        const VYxBODY shape = body->GetGeometry();
        if (!shape)
            continue;
        const auto find = [&](const auto& entities) -> _GeomId {
            for (const VYxENTITY& entity : entities)
                if (IsAt(entity, point))
                    return entity.GetId();
            return {};
        };
        const _GeomId found = kind == VYxENTITY::Kind::Vertex ? find(vyx::get_all_vertices(shape))
                              : kind == VYxENTITY::Kind::Edge ? find(vyx::get_all_edges(shape))
                                                              : find(vyx::get_all_faces(shape));
        if (!found.IsEmpty())
            return {body, found};
    }
    return {};
}

KYxWorkReference FindBelow(const TQuRef<KYxComponent>& component, const PkGePoint3d& point, VYxENTITY::Kind kind,
                           std::vector<TQuRef<KYxComponentInstance>>& path)
{
    if (const auto part = TQuRefCast<KYxPart>(component))
        return FindIn(*part, point, kind);
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    for (const TQuRef<KYxComponentInstance>& instance :
         assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>()) {
        path.push_back(instance);
        const KYxWorkReference found =
            FindBelow(instance->GetComponent(), instance->GetPosition().inverse() * point, kind, path);
        if (found.node)
            return found;
        path.pop_back();
    }
    return {};
}
} // namespace

KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              std::vector<TQuRef<KYxComponentInstance>>& path)
{
    path.clear();
    const KYxWorkReference found =
        FindBelow(KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()), point, kind, path);
    if (!found.node)
        throw StepError("there is nothing of the kind at that point");
    return found;
}

KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()));
    const KYxWorkReference found = part ? FindIn(*part, point, kind) : KYxWorkReference();
    if (!found.node)
        throw StepError("there is nothing of the kind at that point");
    return found;
}
