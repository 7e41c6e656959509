/*
 * Finds the vertex, edge or face at a typed point, and in assemblies also the way to the component
 * that has it. The search in a single part does the geometric work, and the overloads that take
 * the application wrap it and turn an empty result into a failed step. For assemblies a recursive
 * search carries the point into the coordinates of each instance until a part has a hit. A result
 * counts as found when its node is set.
 */
#include "steps/Part/GeometryAt.h"

#include "Application.h"
#include "Steps.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"

PkGePoint3d ReadPoint3(Words& words)
{
    // The coordinates are taken from the words one after the other, so x, y and z have to be read
    // in this order. As arguments of a function call they could be evaluated in another.
    const double x = words.Length("x"), y = words.Length("y");
    return {x, y, words.Length("z")};
}

KYxWorkReference FindGeometry(const KYxPart& part, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              const GetShape& getShape, const PkGeVector3d& away)
{
    // Rounding to millionths makes nearly equal directions tie, so noise in the normals doesn't
    // decide.
    constexpr double kSteps = 1e6; // in which directions differ
    KYxWorkReference found;
    // Compared from left to right: the point is inside the face, the normal leads along `away`,
    // the normal's z. On the top edge of a box, with a zero `away`, the top face (0, 0, 1000000)
    // beats the side (0, 0, 0).
    std::tuple best(false, false, 0.);
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        const VYxBODY shape = getShape ? getShape(*body) : body->GetGeometry();
        if (!shape)
            continue;
        if (kind == VYxENTITY::Kind::Vertex) {
            for (const VYxVERTEX& vertex : vyx::get_all_vertices(shape))
                if (vyx::get_position(vertex).isEqualTo(point))
                    return {body, body->GetIdAt(vertex, point)};
        } else if (kind == VYxENTITY::Kind::Edge) {
            for (const VYxEDGE& edge : vyx::get_all_edges(shape))
                if (vyx::is_point_on_edge(point, edge))
                    return {body, body->GetIdAt(edge, point)};
        } else
            for (const VYxFACE& face : vyx::get_all_faces(shape)) {
                if (!vyx::is_point_on_face(point, face))
                    continue;
                const bool isInside = std::ranges::none_of(
                    vyx::get_all_edges(face), [&](const VYxEDGE& edge) { return vyx::is_point_on_edge(point, edge); });
                const PkGeVector3d normal = vyx::face_normal(face, point);
                const std::tuple fit(isInside, std::round(normal.dotProduct(away) * kSteps) > 0,
                                     std::round(normal.z * kSteps));
                // The first hit has to be taken whatever its fit: a face looking down, met at its
                // edge, has z -1000000 and would lose to the initial 0. Equal fits keep the
                // earlier face.
                if (!found.node || fit > best) {
                    found = {body, body->GetIdAt(face, point)};
                    best = fit;
                }
            }
    }
    return found;
}

namespace {
KYxWorkReference FindBelow(const TQuRef<KYxComponent>& component, const PkGePoint3d& point, VYxENTITY::Kind kind,
                           std::vector<TQuRef<KYxComponentInstance>>& path)
{
    if (const auto part = TQuRefCast<KYxPart>(component))
        return FindGeometry(*part, point, kind);
    const auto assembly = TQuRefCast<KYxAssembly>(component);
    for (const TQuRef<KYxComponentInstance>& instance :
         assembly ? assembly->GetInstances() : std::vector<TQuRef<KYxComponentInstance>>()) {
        path.push_back(instance);
        // The inverse brings the point into the instance's own coordinates: with an instance moved
        // by 5 along x, x = 7 becomes 2.
        const KYxWorkReference found =
            FindBelow(instance->GetComponent(), instance->GetPosition().inverse() * point, kind, path);
        if (found.node)
            return found;
        // Undoes the push after a miss, so the path holds just the instances that lead to the hit,
        // outermost first.
        path.pop_back();
    }
    return {};
}
} // namespace

KYxWorkReference FindGeometry(const Application& application, const PkGePoint3d& point, VYxENTITY::Kind kind,
                              std::vector<TQuRef<KYxComponentInstance>>& path)
{
    // Callers may pass a path that was used before. It stays empty when the edited document is a
    // part.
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
    const KYxWorkReference found = part ? FindGeometry(*part, point, kind) : KYxWorkReference();
    if (!found.node)
        throw StepError("there is nothing of the kind at that point");
    return found;
}
