// In the file all lists follow each other, each behind the number of its items, as they are in memory.
#include "ky/Part/DisplayMesh.h"

#include "JAx/String.h"
#include "KU/TavrineUtil.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"
#include "ky/Part/MeshFeature.h"
#include "ky/Part/Part.h"
#include "tqu/FileTypes.h"
#include "tqu/Stream.h"

#include <algorithm>
#include <cstring>

namespace {
constexpr char kDisplayMesh[] = "displayMesh";
// Differs from 0, with which a face would keep its look whatever an assembly has painted.
constexpr uint32_t kSomeBody = ~0u; // of meshes

// Writes each list as a count of 8 bytes and then its raw items: three corners take 8 + 12 = 20
// bytes, an empty list 8. The layout of the item types in memory is therefore part of the file
// format.
class MeshPacker
{
public:
    template <class Item> void operator()(const std::vector<Item>& items)
    {
        static_assert(std::is_trivially_copyable_v<Item>);
        Put(items.size());
        bytes.append(reinterpret_cast<const char*>(items.data()), items.size() * sizeof(Item));
    }
    void Put(uint64_t number) { bytes.append(reinterpret_cast<const char*>(&number), sizeof number); }

    std::string bytes;
};

// Reads back what MeshPacker wrote, in the same order. It only views the bytes, so their owner has
// to outlive it. Damage doesn't stop it: later calls go on without reading past the end, and the
// caller looks at isDamaged when all is done.
class MeshUnpacker
{
public:
    explicit MeshUnpacker(std::string_view bytes) : m_bytes(bytes) {}

    template <class Item> void operator()(std::vector<Item>& items)
    {
        const uint64_t count = Take(sizeof(Item));
        // An empty vector may have a null pointer as its data, which memcpy must not get.
        if (!count)
            return;
        // Take has compared the count with the bytes that are left, so neither this allocation nor
        // the product below can grow beyond them.
        items.resize(count);
        std::memcpy(static_cast<void*>(items.data()), m_bytes.data(), count * sizeof(Item));
        m_bytes.remove_prefix(count * sizeof(Item));
    }
    // A number of things, each of that size at least. More than there can be are none, and the file is damaged.
    uint64_t Take(size_t size)
    {
        uint64_t number = 0;
        if (m_bytes.size() >= sizeof number) {
            std::memcpy(&number, m_bytes.data(), sizeof number);
            m_bytes.remove_prefix(sizeof number);
            // Dividing avoids the overflow that number * size could have with a damaged count.
            // With 30 bytes left and items of 12, 2 are accepted and 3 are not.
            if (number <= m_bytes.size() / size)
                return number;
        }
        isDamaged = true;
        return 0;
    }

    bool isDamaged = false;

private:
    std::string_view m_bytes;
};

// Guards the code that uses corners as indices without looking: with 4 points they may be 0 to 3,
// and they come in whole triangles. Normals may be absent altogether, but not in part.
bool IsIntact(const KYxDisplayMesh::Face& face)
{
    return (face.normals.size() == face.points.size() || face.normals.empty()) && face.corners.size() % 3 == 0 &&
           std::ranges::all_of(face.corners, [&](uint32_t corner) { return corner < face.points.size(); });
}

template <class Item> std::vector<Item> CopyOf(std::span<const Item> items)
{
    return {items.begin(), items.end()};
}

KYxLook LookOf(const KYxShownAppearance& shown)
{
    return {shown.GetAsset(), shown.isTurned};
}

uint32_t AddLook(KYxDisplayMesh& mesh, const KYxShownAppearance& shown)
{
    // Relies on the order of the sources: those behind Body share look 0, that of the part.
    if (shown.source > KYxShownAppearance::Body)
        return 0;
    // The search leaves out look 0, so a face with a look of its own gets another number even if
    // both are equal now. This needs looks to have its first entry already. When nothing is found,
    // the number is the old size, which is where the new look lands: with 3 looks it becomes
    // number 3.
    const auto found = std::find(mesh.looks.begin() + 1, mesh.looks.end(), LookOf(shown));
    const uint32_t number = static_cast<uint32_t>(found - mesh.looks.begin());
    if (found == mesh.looks.end())
        mesh.looks.push_back(LookOf(shown));
    return number;
}

uint32_t AddMapping(KYxDisplayMesh& mesh, const KYxBody& body, const VYxMesh& shown)
{
    const KYxTextureMapping mapping = KYxAppearances::GetMapping(body);
    // Bodies with the default mapping share entry 0, which each display mesh has from the start.
    if (mapping == KYxTextureMapping())
        return 0;
    BBox box; // of what is drawn, since the picture lies around that
    for (const VYxFACE& face : vyx::get_all_faces(body.GetGeometry()))
        for (const PkGePoint3d& point : shown.FacePoints(face))
            box.Extend(point);
    mesh.mappings.push_back({mapping, box});
    return uint32_t(mesh.mappings.size()) - 1;
}

// Facets of a scan are many, and flat: files leave their normals out.
std::shared_ptr<KYxDisplayMesh> CollectWhatIsSeen(const KYxPart& part)
{
    const auto seen = std::make_shared<KYxDisplayMesh>();
    // Look 0 has to be there before the first face, since AddLook searches from the entry behind
    // it.
    seen->looks = {LookOf(KYxShownAppearance::Of(TQuRef<KYxComponent>(const_cast<KYxPart*>(&part))))};
    for (const TQuRef<KYxBody>& body : part.GetBodies()) {
        const VYxBODY geometry = body->IsVisible() ? body->GetGeometry() : VYxBODY();
        if (!geometry)
            continue;
        const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(geometry);
        // Made once for each body, so that all its faces refer to the same entry and the same box.
        const uint32_t mapping = AddMapping(*seen, *body, *mesh);
        for (const VYxFACE& face : vyx::get_all_faces(geometry)) {
            const KYxShownAppearance shown = KYxShownAppearance::Of(*body, face);
            // The last item is 0 for a look from a source before Component, so that painting in an
            // assembly leaves it alone; other faces name their body.
            seen->faces.push_back({CopyOf(mesh->FacePoints(face)), CopyOf(mesh->FaceNormals(face)),
                                   CopyOf(mesh->FaceTriangles(face)), AddLook(*seen, shown),
                                   vyx::get_surface_equation(face).kind, mapping,
                                   shown.source < KYxShownAppearance::Component ? 0 : body->GetNodeId()});
        }
        for (const VYxEDGE& edge : vyx::get_all_edges(geometry))
            seen->edges.push_back(CopyOf(mesh->EdgePoints(edge)));
    }
    for (const TQuRef<KYxMeshFeature>& mesh : KYxMeshFeature::FindAll(part))
        if (mesh->IsVisible())
            seen->faces.push_back({mesh->GetMesh().GetPoints(),
                                   {},
                                   mesh->GetMesh().GetCorners(),
                                   AddLook(*seen, KYxShownAppearance::Of(*mesh)),
                                   vyx::SurfaceEquation::Kind::None,
                                   0,
                                   kSomeBody});
    return seen;
}

// Goes to the file byte for byte, so changing the order, number or size of these fields makes
// saved files unreadable. Four fields of the same type leave no padding between them.
struct PackedFace
{
    uint32_t look = 0, mapping = 0, body = 0, surface = 0;
};

struct PackedLook
{
    std::wstring appearance{};
    bool isTurned = false;

    template <class Archive> friend void TQuFields(Archive& archive, PackedLook& look)
    {
        archive(look.appearance, look.isTurned);
    }
};

// The numbers of the faces go out raw. Looks and mappings aren't plain bytes, so a TQuWriter turns
// them into text, which is then packed as one list of characters. UnpackLooks has to take both in
// this order.
void PackLooks(MeshPacker& pack, const KYxDisplayMesh& mesh)
{
    std::vector<PackedFace> faces;
    for (const KYxDisplayMesh::Face& face : mesh.faces)
        faces.push_back({face.look, face.mapping, face.body, uint32_t(face.surface)});
    pack(faces);
    std::vector<PackedLook> looks;
    for (const KYxLook& look : mesh.looks)
        looks.push_back({KUxTavrineUtil::ConvertAssetInstanceToString(look.appearance), look.isTurned});
    TQuWriter writer(TQu::TransientSegment());
    writer(looks, mesh.mappings);
    pack(std::vector(writer.Text().begin(), writer.Text().end()));
}

// Needs mesh.faces at its final size, since there has to be one packed entry for each face.
void UnpackLooks(MeshUnpacker& unpack, KYxDisplayMesh& mesh)
{
    std::vector<PackedFace> faces;
    std::vector<char> text;
    std::vector<PackedLook> looks;
    unpack(faces);
    unpack(text);
    TQuReader reader(TQu::TransientSegment(), {text.data(), text.size()});
    reader(looks, mesh.mappings);
    for (const PackedLook& look : looks)
        mesh.looks.push_back({KUxTavrineUtil::ConvertStringToAssetInstance(look.appearance), look.isTurned});
    // All numbers are compared with the lists they point into before any is copied to a face. A
    // look whose appearance can't be made from its text spoils the whole mesh.
    unpack.isDamaged = unpack.isDamaged || reader.HasFailed() || faces.size() != mesh.faces.size() ||
                       !std::ranges::all_of(mesh.looks, [](const KYxLook& look) { return bool(look.appearance); }) ||
                       !std::ranges::all_of(faces, [&](const PackedFace& face) {
                           return face.look < mesh.looks.size() && face.mapping < mesh.mappings.size();
                       });
    if (unpack.isDamaged)
        return;
    for (size_t i = 0; i < faces.size(); ++i) {
        mesh.faces[i].look = faces[i].look;
        mesh.faces[i].mapping = faces[i].mapping;
        mesh.faces[i].body = faces[i].body;
        mesh.faces[i].surface = vyx::SurfaceEquation::Kind(faces[i].surface);
    }
}

// Gives each triangle three points of its own, because a point shared by two flat facets would
// need two normals. A square of 4 points and 2 triangles ends with 6 points, 6 normals and the
// corners 0 to 5.
void AddMissingNormals(KYxDisplayMesh::Face& face)
{
    if (face.normals.size() == face.points.size())
        return;
    // Built anew and moved over the old face, so a field added to Face must be copied here too, or
    // it falls back to its default.
    KYxDisplayMesh::Face flat;
    flat.look = face.look;
    flat.surface = face.surface;
    flat.mapping = face.mapping;
    flat.body = face.body;
    for (size_t i = 0; i < face.corners.size(); i += 3) {
        const PkGePoint3d corners[] = {face.points[face.corners[i]], face.points[face.corners[i + 1]],
                                       face.points[face.corners[i + 2]]};
        // The order of the corners decides the side: (0,0,0), (1,0,0), (0,1,0) gives (0,0,1).
        const PkGeVector3d normal = (corners[1] - corners[0]).crossProduct(corners[2] - corners[0]).normal();
        for (const PkGePoint3d& corner : corners) {
            flat.corners.push_back(static_cast<uint32_t>(flat.points.size()));
            flat.points.push_back(corner);
            flat.normals.push_back(normal);
        }
    }
    face = std::move(flat);
}
} // namespace

std::shared_ptr<const KYxDisplayMesh> KYxDisplayMesh::Of(const KYxPart& part)
{
    const std::shared_ptr<KYxDisplayMesh> seen = CollectWhatIsSeen(part);
    std::ranges::for_each(seen->faces, &AddMissingNormals);
    return seen;
}

std::shared_ptr<const KYxDisplayMesh> KYxDisplayMesh::ReadFrom(const std::wstring& file)
{
    const std::optional<std::string> bytes =
        TQu::ReadMemberInFile<std::string>(JAx::MakeNarrowString(file), KYxPart::_GetMeta(), kDisplayMesh);
    if (!bytes)
        return nullptr;
    MeshUnpacker unpack(*bytes);
    const auto seen = std::make_shared<KYxDisplayMesh>();
    // A face takes at least the three counts of its lists, 24 bytes, so 240 bytes left allow no
    // more than 10 faces. This keeps a damaged count from asking for huge memory.
    seen->faces.resize(unpack.Take(3 * sizeof(uint64_t)));
    for (Face& face : seen->faces) {
        unpack(face.points);
        unpack(face.normals);
        unpack(face.corners);
    }
    seen->edges.resize(unpack.Take(sizeof(uint64_t)));
    for (std::vector<PkGePoint3d>& edge : seen->edges)
        unpack(edge);
    UnpackLooks(unpack, *seen);
    // Has to come before the normals are added, since that reads points by the numbers in corners.
    // One bad face rejects the whole mesh.
    if (unpack.isDamaged || !std::ranges::all_of(seen->faces, &IsIntact))
        return nullptr;
    for (KYxLook& look : seen->looks)
        look.appearance = KUxTavrineTextureUtil::WithWholeFiles(file, look.appearance);
    std::ranges::for_each(seen->faces, &AddMissingNormals);
    return seen;
}

BBox KYxDisplayMesh::GetBox() const
{
    // Edges aren't looked at, only the points of faces.
    BBox box;
    for (const Face& face : faces)
        for (const PkGePoint3d& point : face.points)
            box.Extend(point);
    return box;
}

const TQuMemberType KYxSavedDisplayMesh::kType{Write, Read};

KYxSavedDisplayMesh::KYxSavedDisplayMesh(KYxPart* part) : TQuMember(part, kType, kDisplayMesh), m_part(part) {}

// Collects afresh at each save, and without AddMissingNormals, so the normals of mesh features
// stay empty in the file and ReadFrom makes them. The order is the number of faces, three lists
// for each, the number of edges, a list for each, and then the looks; ReadFrom has to change along
// with it.
void KYxSavedDisplayMesh::Write(const TQuMember& member, TQuWriter& writer)
{
    const std::shared_ptr<const KYxDisplayMesh> seen =
        CollectWhatIsSeen(*static_cast<const KYxSavedDisplayMesh&>(member).m_part);
    MeshPacker pack;
    pack.Put(seen->faces.size());
    for (const KYxDisplayMesh::Face& face : seen->faces) {
        pack(face.points);
        pack(face.normals);
        pack(face.corners);
    }
    pack.Put(seen->edges.size());
    for (const std::vector<PkGePoint3d>& edge : seen->edges)
        pack(edge);
    PackLooks(pack, *seen);
    writer(pack.bytes);
}
