// Freeform bodies, as the quads of their control mesh: faces, edges and vertices, and what hangs together among them.
#pragma once

#include "Vy-Qoj/Curvature.h"
#include "pkge232/Curves3d.h"

#include <array>
#include <compare>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

struct KOxMesh;

// A light handle on a mesh that never changes.
class KOxBODY
{
public:
    using Quad = std::array<uint32_t, 4>; // numbers of points, once around the face

    KOxBODY() = default;
    // With a plane, the body mirrors itself: what lies on one side has its partner on the other, as far as that is
    // there.
    KOxBODY(std::vector<PkGePoint3d> points, std::vector<Quad> faces, const PkGePlane* mirror = nullptr);

    explicit operator bool() const { return m_mesh != nullptr; }
    const std::shared_ptr<const KOxMesh>& GetMesh() const { return m_mesh; }
    auto operator<=>(const KOxBODY&) const = default;

private:
    std::shared_ptr<const KOxMesh> m_mesh;
};

struct KOxENTITY
{
    enum EType : uint8_t
    {
        Vertex = 1,
        Edge = 2,
        Face = 3,
    };

    KOxBODY body;
    uint32_t index = 0; // among those of its type
    EType type = Face;

    // Fills in what mirrors the entity. False when nothing does, as for what lies across the plane.
    bool has_symmetric_entity(std::vector<KOxENTITY>& partners) const;

    auto operator<=>(const KOxENTITY&) const = default;
};

template <KOxENTITY::EType kType> struct KOxENTITYOf : KOxENTITY
{
    KOxENTITYOf(const KOxBODY& body, uint32_t index) : KOxENTITY{body, index, kType} {}
};
using KOxVERTEX = KOxENTITYOf<KOxENTITY::Vertex>;
using KOxEDGE = KOxENTITYOf<KOxENTITY::Edge>;
using KOxFACE = KOxENTITYOf<KOxENTITY::Face>;

// The mesh with its connections. Edges are numbered as the faces bring them.
struct KOxMesh
{
    std::vector<PkGePoint3d> points;
    std::vector<KOxBODY::Quad> faces;
    std::vector<KOxBODY::Quad> faceEdges;       // the edge from each corner to the next one
    std::vector<std::array<uint32_t, 2>> edges; // their vertices
    std::vector<std::vector<uint32_t>> edgeFaces;
    std::vector<std::vector<uint32_t>> vertexEdges;
    std::vector<int> lumps; // of the vertices: those of one number hang together
    // By type and index the number of what mirrors it, which may be itself; empty for a body that has no such plane.
    std::array<std::vector<std::optional<uint32_t>>, 4> twins;
};

namespace kox {

int GetLumpId(const KOxBODY& body, const KOxENTITY& entity);
// The faces of each lump, and which of them has the given one.
void PropagateToLumpFaces(const KOxBODY& body, const KOxFACE& face, size_t& index,
                          std::vector<std::vector<KOxFACE>>& lumps);
// Straight on over vertices with four edges, and along borders, with the edge itself. In their order.
void GetEdgeLoop(const KOxBODY& body, const KOxEDGE& edge, std::vector<KOxEDGE>& loop);

void GetNeighborFaces(const KOxFACE& face, std::vector<KOxFACE>& neighbors); // with which it has an edge in common
void GetNeighborVertices(const KOxVERTEX& vertex, std::vector<KOxVERTEX>& neighbors);

// Of the surface that the mesh stands for, at each of its points: estimated from the edges that meet there.
std::vector<VYxCurvatures> GetCurvatures(const KOxBODY& body);

enum EModifyType : int
{
    WholeLine = 2, // everything straight on through the first one and each of the others
    Between = 13,  // from the first one to the second, when they lie on one line
};
// False, and the entities stay as they are, when no such line runs through them.
bool ModifySelectionFaces(std::vector<KOxFACE>& faces, EModifyType type);
bool ModifySelectionEdges(std::vector<KOxEDGE>& edges, EModifyType type); // one edge has a line already
bool ModifySelectionVertices(std::vector<KOxVERTEX>& vertices, EModifyType type);

} // namespace kox
