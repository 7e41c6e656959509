/*
 * Brings a mesh into a part and answers for its geometry. Points and corners are the stored
 * values; the mesh body is derived from them and kept once built. Creation turns facets where
 * needed before the feature is added as a scan and the part updated.
 */
#include "ky/Part/MeshFeature.h"

#include "Vy-Qoj/MeshRounds.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Part/Suppression.h"
#include "ky/Resources.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxMeshFeature, KYxScanFeature)

KYxMeshFeature::KYxMeshFeature() = default;

JAxResult KYxMeshFeature::Create(const TQuRef<KYxPart>& part, const std::vector<PkGePoint3d>& points,
                                 const std::vector<uint32_t>& corners, TQuRef<KYxMeshFeature>* created)
{
    // Built before the feature, so that an empty mesh returns an error and leaves the part
    // unchanged.
    VYxMeshBody mesh(points, corners);
    if (!mesh)
        return JAxResult(MSG_KY_EMPTY_MESH);
    const TQuRef<KYxMeshFeature> feature = part->NewFeature<KYxMeshFeature>(L"Mesh");
    feature->m_points = points;
    feature->m_corners = corners;
    if (const std::vector<int>& sides = mesh.GetSides(); std::ranges::count(sides, -1) > 0) {
        // Turned over before anything is placed by their faces.
        std::vector<uint32_t> turned = mesh.GetAllCorners();
        // Swapping two corners reverses the direction of a facet: 4 5 6 becomes 5 4 6.
        for (size_t facet = 0; facet < sides.size(); ++facet)
            if (sides[facet] < 0)
                std::swap(turned[3 * facet], turned[3 * facet + 1]);
        // The stored corners must be replaced along with the mesh, or GetMesh would later build
        // the unturned one from them.
        mesh = VYxMeshBody(points, turned);
        feature->m_corners = std::move(turned);
    }
    feature->m_mesh = std::move(mesh);
    part->AddScan(feature);
    if (created)
        *created = feature;
    return part->Update();
}

std::vector<TQuRef<KYxMeshFeature>> KYxMeshFeature::FindAll(const KYxPart& part)
{
    std::vector<TQuRef<KYxMeshFeature>> meshes;
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (const auto mesh = TQuRefCast<KYxMeshFeature>(feature); mesh && kyx::IsComputed(*mesh))
            meshes.push_back(mesh);
    return meshes;
}

const VYxMeshBody& KYxMeshFeature::GetMesh() const
{
    // Built at the first request unless Create has set it. Whoever changes the points or corners
    // later must also empty this mesh, or the old one is still returned.
    if (!m_mesh)
        m_mesh = VYxMeshBody(m_points, m_corners);
    return m_mesh;
}

std::unique_ptr<PkGeEntity3d> KYxMeshFeature::GetGeometry(const _GeomId& entity, bool isMidpoint) const
{
    const VYxMeshENTITY found = vyx::find_entity(GetMesh(), entity);
    // The midpoint is only for edges; for other entities the wish is ignored and their own
    // geometry is returned.
    if (const VYxMeshEDGE edge(found); edge && isMidpoint)
        return std::make_unique<PkGePosition3d>(vyx::edge_mid_len_position(edge));
    // Whether it is a round is told by the id, not by the entity found.
    return vyx::is_round_id(entity) ? vyx::make_round(found) : found.GetGeometry();
}

std::wstring KYxMeshFeature::Describe() const
{
    const BBox box = GetBoundingBox();
    return KYxDescription(L"mesh", GetName())
        .Add(L"facets", GetMesh().CountFacets())
        .Add(L"from", box.Min())
        .Add(L"to", box.Max());
}
