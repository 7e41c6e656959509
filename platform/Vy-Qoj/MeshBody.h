// Bodies of triangles, as scanners and other programs give them, and what is found on them.
//
// A face is all that hangs together of one plane, an edge a straight piece of the border between two faces, and a
// vertex a point where edges meet.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

#include <array>
#include <compare>
#include <optional>
#include <span>
#include <vector>

struct VYxMeshTopology;
namespace vyx {
struct MassProperties;
}

// A light handle on triangles that never change: the facets. Their numbers are those of the facets that they were made
// from, as long as each of these had an area.
class VYxMeshBody
{
public:
    VYxMeshBody() = default;
    // The corners are numbers of points, three for each facet. Facets that can't be are left out.
    VYxMeshBody(std::vector<PkGePoint3d> points, std::vector<uint32_t> corners);

    explicit operator bool() const { return m_data != nullptr; }
    bool operator==(const VYxMeshBody&) const = default;

    const std::vector<PkGePoint3d>& GetPoints() const;
    const std::vector<uint32_t>& GetCorners() const;
    std::vector<uint32_t> GetAllCorners() const; // also of facets without area, which close gaps between others
    std::array<PkGePoint3d, 3> GetFacet(uint32_t facet) const;
    uint32_t CountFacets() const { return static_cast<uint32_t>(GetCorners().size() / 3); }
    const BBox& GetBox() const;
    double GetFlatness() const; // how far facets of one face may lie off its plane
    // Worked out when they are first asked for.
    const std::vector<int>& GetSides() const; // see vyx::FindSides
    const VYxMeshTopology& GetTopology() const;
    const std::optional<vyx::MassProperties>& GetMassProperties() const; // none when it has gaps, as of a scan

    // The same facets, and as faces what lies so near to one plane. Usually that is as near as files are exact.
    VYxMeshBody WithFlatness(double flatness) const;

private:
    struct Data;
    std::shared_ptr<const Data> m_data;
};

struct VYxMeshTopology
{
    struct Face
    {
        PkGeVector3d normal; // to the outside
        std::vector<uint32_t> facets, edges;
    };

    std::vector<uint32_t> facetFaces; // the face of each facet
    std::vector<Face> faces;
    std::vector<std::array<uint32_t, 2>>
        edges; // the vertices at their ends; an edge that closes has the same one twice
    std::vector<std::array<uint32_t, 2>> edgeFaces; // two beside each edge, or the only one twice
    std::vector<uint32_t> vertices;                 // their points
};

struct VYxMeshENTITY
{
    enum class Kind : uint8_t
    {
        None,
        Face,
        Edge,
        Vertex,
    };

    VYxMeshBody body;
    Kind kind = Kind::None;
    uint32_t index = 0; // among those of its kind

    explicit operator bool() const { return kind != Kind::None; }
    bool operator==(const VYxMeshENTITY&) const = default;

    _GeomId GetId() const;                             // finds it again in another process; empty for no entity
    std::unique_ptr<PkGeEntity3d> GetGeometry() const; // a plane, a line segment or a point; null for no entity
};

template <VYxMeshENTITY::Kind kKind> struct VYxMeshENTITYOf : VYxMeshENTITY
{
    VYxMeshENTITYOf() = default;
    VYxMeshENTITYOf(const VYxMeshBody& body, uint32_t index) : VYxMeshENTITY{body, kKind, index} {}
    explicit VYxMeshENTITYOf(const VYxMeshENTITY& entity) // empty when the other is of another kind
        : VYxMeshENTITY(entity.kind == kKind ? entity : VYxMeshENTITY())
    {
    }
};
using VYxMeshFACE = VYxMeshENTITYOf<VYxMeshENTITY::Kind::Face>;
using VYxMeshEDGE = VYxMeshENTITYOf<VYxMeshENTITY::Kind::Edge>;
using VYxMeshVERTEX = VYxMeshENTITYOf<VYxMeshENTITY::Kind::Vertex>;

// Which facets a brush takes.
struct VYxFacetSelectorData
{
    float size = 0; // its radius
};

class VYxMeshUtil
{
public:
    // Whether what lies on meshes can be picked at all.
    static bool IsMeshSelectionSupport() { return s_isSupported; }
    static void SetMeshSelectionSupport(bool isSupported) { s_isSupported = isSupported; }

    // How far the facets of one face may lie off its plane. It only counts for picks that are made during a FitScope:
    // others mustn't lose the edges between such facets.
    static void SetFitTolerance(double tolerance) { s_fitTolerance = tolerance; }
    static VYxMeshBody Fit(const VYxMeshBody& body) { return s_isFitting ? body.WithFlatness(s_fitTolerance) : body; }

    class FitScope
    {
    public:
        FitScope() { s_isFitting = true; }
        FitScope(const FitScope&) = delete;
        FitScope& operator=(const FitScope&) = delete;
        ~FitScope() { s_isFitting = false; }
    };

private:
    static inline bool s_isSupported = true;
    static inline double s_fitTolerance = 1e-5;
    static inline bool s_isFitting = false;
};

namespace vyx {
bool does_vertex_have_geometry(const VYxMeshVERTEX& vertex);
PkGePoint3d get_position(const VYxMeshVERTEX& vertex);
VYxMeshVERTEX get_start_vertex(const VYxMeshEDGE& edge);
VYxMeshVERTEX get_end_vertex(const VYxMeshEDGE& edge);
PkGePoint3d edge_mid_len_position(const VYxMeshEDGE& edge);
PkGeVector3d plane_normal(const VYxMeshFACE& face);
BBox get_entity_box(const VYxMeshENTITY& entity);
std::vector<uint32_t> get_corners(const VYxMeshFACE& face); // of its facets

VYxMeshENTITY find_entity(const VYxMeshBody& body, const _GeomId& id); // empty when the mesh has no such one

// What lies next to the point within the distance, on the faces to which the facets belong.
VYxMeshVERTEX find_near_vertex(const VYxMeshBody& body, std::span<const uint32_t> facets, const PkGePoint3d& point,
                               double distance);
VYxMeshEDGE find_near_edge(const VYxMeshBody& body, std::span<const uint32_t> facets, const PkGePoint3d& point,
                           double distance);
// Those that come as near to the point, in their order.
std::vector<uint32_t> find_near_facets(const VYxMeshBody& body, const PkGePoint3d& point, double distance);
} // namespace vyx
