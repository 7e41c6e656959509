#include "GeometryAt.h"

#include "Application.h"
#include "Steps.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Body.h"
#include "ky/Part.h"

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
} // namespace

// The vertex, edge or face of a body that lies at the point.
KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(NeedEditedDocument(application).GetTQuDb()));
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>()) {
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
    throw StepError("there is nothing of the kind at that point");
}
