/*
 * Turns loose triangles into a body whose facets never change, and finds flat faces, straight
 * edges and vertices on it. The constructor drops triangles that can't be used, joins equal points
 * and settles the flatness that later decides which facets share a face. Copies of a body share
 * one block of data. Its topology, sides and mass properties are worked out on first request and
 * kept there, so const methods write to it too. Entities are a body, a kind and an index into its
 * topology, and the free functions at the end read geometry through these or search for them. Ids
 * use facet and point numbers instead, which don't depend on how the topology is numbered.
 */
#include "Vy-Qoj/MeshBody.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshMass.h"

#include <algorithm>
#include <cinttypes>
#include <cmath>
#include <cstdio>
#include <numeric>

struct VYxMeshBody::Data
{
    std::vector<PkGePoint3d> points;
    std::vector<uint32_t> corners, seams;
    BBox box{};
    double flatness = 0;
    mutable std::optional<vyx::MeshSides> sides{};
    mutable std::unique_ptr<const VYxMeshTopology> topology{};
    // The outer optional tells whether measuring was tried, the inner one whether it gave a
    // result. So a mesh that can't be measured isn't measured again at each request.
    mutable std::optional<std::optional<vyx::MassProperties>> massProperties{};
    mutable std::shared_ptr<const Data> withFlatness{}; // that was asked for last
};

namespace {

// Marks a slot that isn't filled yet: a facet without a face, a side without a neighbour, a point
// without a vertex, or a number that an id didn't contain.
constexpr uint32_t kNone = static_cast<uint32_t>(-1);

bool IsFinite(const PkGePoint3d& point)
{
    return std::isfinite(point.x) && std::isfinite(point.y) && std::isfinite(point.z);
}

// Many files give each facet points of its own. Here facets that touch have the same ones.
void JoinPoints(const std::vector<PkGePoint3d>& points, std::vector<uint32_t>& corners)
{
    std::vector<uint32_t> order(points.size()), first(points.size());
    std::iota(order.begin(), order.end(), 0);
    const auto key = [&](uint32_t point) { return std::tie(points[point].x, points[point].y, points[point].z); };
    std::stable_sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return key(a) < key(b); });
    // Equal points now stand side by side, and the stable sort puts the smallest number first,
    // which is handed on along the run. With points 0 and 2 both at (0,0,0) and 1 at (1,0,0) the
    // order is 0, 2, 1, so corners that say 2 become 0. The points stay in their list, so no
    // number shifts.
    for (size_t i = 0; i < order.size(); ++i)
        first[order[i]] = i > 0 && key(order[i]) == key(order[i - 1]) ? first[order[i - 1]] : order[i];
    for (uint32_t& corner : corners)
        corner = first[corner];
}

// Swapping two corners turns the result round. (0,0,0), (1,0,0), (0,1,0) gives (0,0,1): length 1
// for an area of 0.5.
PkGeVector3d AreaOf(const std::array<PkGePoint3d, 3>& facet) // twice, along the normal
{
    return (facet[1] - facet[0]).crossProduct(facet[2] - facet[0]);
}

BBox BoxOf(const std::vector<PkGePoint3d>& points, std::span<const uint32_t> numbers)
{
    BBox box;
    for (const uint32_t number : numbers)
        box.Extend(points[number]);
    return box;
}

PkGePoint3d ClosestOnSegment(const PkGePoint3d& start, const PkGePoint3d& end, const PkGePoint3d& point)
{
    const PkGeVector3d way = end - start;
    // This is the square of the length, which makes the quotient below a share of the way. From
    // (0,0,0) to (4,0,0) with the point (6,3,0) it is 24 / 16 = 1.5, clamped to 1, so the end is
    // closest. A segment without length gives its start instead of a division by zero.
    const double length = way.dotProduct(way);
    return length > 0 ? start + way * std::clamp(way.dotProduct(point - start) / length, 0., 1.) : start;
}

double DistanceTo(const std::array<PkGePoint3d, 3>& facet, const PkGePoint3d& point)
{
    const PkGeVector3d normal = AreaOf(facet).normal();
    double distance = std::abs(normal.dotProduct(point - facet[0]));
    // Stays true while the point, seen along the normal, is on the inner side of all three sides;
    // then the distance to the plane counts, otherwise that to the nearest side. For the facet
    // (0,0,0), (1,0,0), (0,1,0), the point (0.2,0.2,3) gives 3, while (2,0,0) lies in the plane
    // but outside and gives 1. The order of the corners doesn't matter, as it turns the normal and
    // the cross products together.
    bool isAbove = true;
    double toSides = std::numeric_limits<double>::max();
    for (int i = 0; i < 3; ++i) {
        const PkGePoint3d &start = facet[i], &end = facet[(i + 1) % 3];
        isAbove = isAbove && normal.dotProduct((end - start).crossProduct(point - start)) >= 0;
        toSides = std::min(toSides, ClosestOnSegment(start, end, point).distanceTo(point));
    }
    return isAbove ? distance : toSides;
}

// Works out the faces, edges and vertices.
class Topologist
{
public:
    Topologist(const VYxMeshBody& body, double flatness)
        : m_body(body), m_corners(body.GetCorners()), m_points(body.GetPoints()), m_flatness(flatness)
    {
    }

    // Each step needs what the one before left: faces spread over the sorted sides, borders
    // compare the faces of facets, and edges are chained from borders. It can run once, since the
    // result is moved out and the lists aren't cleared.
    VYxMeshTopology Run()
    {
        CollectSides();
        MakeFaces();
        CollectBorders();
        MakeEdges();
        return std::move(m_result);
    }

private:
    // Two neighbouring facets usually run along their common side in opposite directions. Ordering
    // the ends by number makes both entries equal, so that sorting brings them together.
    struct Side // of a facet
    {
        uint32_t from, to; // the smaller number first
        uint32_t facet;

        bool IsAt(const Side& other) const { return from == other.from && to == other.to; }
    };
    struct Border // a side between faces
    {
        std::array<uint32_t, 2> ends;
        uint32_t firstFace, faceCount; // in m_borderFaces
        bool isTaken = false;

        // The comparison serves as an index: with ends {3, 7}, asking for 3 gives ends[1], which
        // is 7, and asking for 7 gives ends[0]. The point has to be one of the two.
        uint32_t GetOther(uint32_t point) const { return ends[ends[0] == point]; }
    };

    uint32_t CountFacets() const { return m_body.CountFacets(); }

    // Relies on m_sides being sorted, so that equal sides form one run. The span points into
    // m_sides, so a visitor must not change that list.
    template <class Visit> void ForEachSide(Visit visit) // with all facets that meet at it
    {
        for (size_t first = 0, last; first < m_sides.size(); first = last) {
            for (last = first + 1; last < m_sides.size() && m_sides[last].IsAt(m_sides[first]);)
                ++last;
            visit(std::span<const Side>(&m_sides[first], last - first));
        }
    }

    void CollectSides()
    {
        for (uint32_t facet = 0; facet < CountFacets(); ++facet)
            for (uint32_t i = 0; i < 3; ++i) {
                const auto [from, to] = std::minmax(m_corners[3 * facet + i], m_corners[3 * facet + (i + 1) % 3]);
                m_sides.push_back({from, to, facet});
            }
        std::sort(m_sides.begin(), m_sides.end(), [](const Side& a, const Side& b) {
            return std::tie(a.from, a.to, a.facet) < std::tie(b.from, b.to, b.facet);
        });
    }

    void MakeFaces()
    {
        // Three slots are enough, because each of a facet's three sides adds at most one
        // neighbour. The search for a free slot in join therefore finds one.
        std::vector<std::array<uint32_t, 3>> neighbours(CountFacets(), {kNone, kNone, kNone});
        const auto join = [&](uint32_t facet, uint32_t neighbour) {
            *std::ranges::find(neighbours[facet], kNone) = neighbour;
        };
        ForEachSide([&](std::span<const Side> around) {
            // A side with one facet is open, and where three or more meet it isn't clear which
            // continues which. Faces don't spread across either.
            if (around.size() == 2) {
                join(around[0].facet, around[1].facet);
                join(around[1].facet, around[0].facet);
            }
        });

        // From the largest facets on, whose planes are known best.
        std::vector<double> areas;
        for (uint32_t facet = 0; facet < CountFacets(); ++facet)
            areas.push_back(AreaOf(m_body.GetFacet(facet)).length());
        std::vector<uint32_t> order(CountFacets());
        std::iota(order.begin(), order.end(), 0);
        // Stable, so that facets of equal area keep their order and the same mesh gives the same
        // faces each time.
        std::stable_sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return areas[a] > areas[b]; });

        m_result.facetFaces.assign(CountFacets(), kNone);
        for (const uint32_t seed : order) {
            if (m_result.facetFaces[seed] != kNone)
                continue;
            const auto number = static_cast<uint32_t>(m_result.faces.size());
            const auto corners = m_body.GetFacet(seed);
            const PkGeVector3d normal = AreaOf(corners).normal();
            // This list is the queue of the spreading and its result at once. It grows while it is
            // walked, hence the loop by index. Neighbours are measured against the plane of the
            // seed, not of the facet they were reached from, so a gently bent strip can't creep
            // into one face step by step.
            std::vector<uint32_t> facets{seed};
            m_result.facetFaces[seed] = number;
            for (size_t i = 0; i < facets.size(); ++i)
                for (const uint32_t next : neighbours[facets[i]])
                    if (next != kNone && m_result.facetFaces[next] == kNone && IsInPlane(next, corners[0], normal)) {
                        m_result.facetFaces[next] = number;
                        facets.push_back(next);
                    }
            // Others count on the first facet being the one with the smallest number: ids are made
            // from it, and the normal is turned by its side.
            std::sort(facets.begin(), facets.end());
            m_result.faces.push_back({normal, std::move(facets), {}});
        }
    }

    bool IsInPlane(uint32_t facet, const PkGePoint3d& origin, const PkGeVector3d& normal) const
    {
        const auto corners = m_body.GetFacet(facet);
        // The sign test keeps out a neighbour that is folded back onto the face: it lies in the
        // same plane but looks the other way. Thus all facets of a face have their corners in the
        // same turning sense.
        return AreaOf(corners).dotProduct(normal) > 0 && std::ranges::all_of(corners, [&](const PkGePoint3d& corner) {
                   return std::abs(normal.dotProduct(corner - origin)) <= m_flatness;
               });
    }

    void CollectBorders()
    {
        std::vector<uint32_t> faces;
        ForEachSide([&](std::span<const Side> around) {
            faces.clear();
            for (const Side& side : around)
                faces.push_back(m_result.facetFaces[side.facet]);
            std::sort(faces.begin(), faces.end());
            // Two facets of one face make an inner side, which is no border. A single facet at an
            // open side still gives a border with one face, and so do three facets of the same
            // face. Faces 2, 2, 5 give a border between 2 and 5.
            if (faces.size() == 2 && faces[0] == faces[1])
                return;
            faces.erase(std::unique(faces.begin(), faces.end()), faces.end());
            const auto number = static_cast<uint32_t>(m_borders.size());
            m_borders.push_back({{around[0].from, around[0].to},
                                 static_cast<uint32_t>(m_borderFaces.size()),
                                 static_cast<uint32_t>(faces.size())});
            m_borderFaces.insert(m_borderFaces.end(), faces.begin(), faces.end());
            m_bordersAt.emplace_back(around[0].from, number);
            m_bordersAt.emplace_back(around[0].to, number);
        });
        // Each border is listed under both its ends. BordersAt searches this list by halves, so it
        // has to be sorted before edges are made.
        std::sort(m_bordersAt.begin(), m_bordersAt.end());
    }

    std::span<const uint32_t> FacesOf(const Border& border) const
    {
        return {m_borderFaces.data() + border.firstFace, border.faceCount};
    }

    std::span<const std::pair<uint32_t, uint32_t>> BordersAt(uint32_t point) const
    {
        // Compares only the point of each pair. A point that no border touches, such as one inside
        // a face, gives an empty range.
        const auto range = std::ranges::equal_range(m_bordersAt, point, {}, &std::pair<uint32_t, uint32_t>::first);
        return {range.begin(), range.end()};
    }

    // Whether a border ends at the point. Otherwise the next one goes straight on between the same faces.
    bool IsCorner(uint32_t point) const
    {
        const auto around = BordersAt(point);
        if (around.size() != 2)
            return true;
        const Border &first = m_borders[around[0].second], &second = m_borders[around[1].second];
        const PkGePoint3d &before = m_points[first.GetOther(point)], &after = m_points[second.GetOther(point)];
        // Measuring to the segment rather than to the endless line also catches a border that
        // doubles back. With neighbours at (1,0,0) and (2,0,0) and the point at (0,0,0), all are
        // in line, yet the closest place is 1 away, so it is a corner.
        return !std::ranges::equal(FacesOf(first), FacesOf(second)) ||
               ClosestOnSegment(before, after, m_points[point]).distanceTo(m_points[point]) > m_flatness;
    }

    void MakeEdges()
    {
        m_vertexOf.assign(m_points.size(), kNone);
        // Chains have to begin at corners. One begun in the middle of a straight piece would be
        // followed in one direction only and cut that piece in two.
        for (const auto& [point, border] : m_bordersAt)
            if (!m_borders[border].isTaken && IsCorner(point))
                MakeEdge(point, border);
        for (const auto& [point, border] : m_bordersAt) // those that close without a corner
            if (!m_borders[border].isTaken)
                MakeEdge(point, border);
    }

    void MakeEdge(uint32_t start, uint32_t border)
    {
        const auto number = static_cast<uint32_t>(m_result.edges.size());
        for (const uint32_t face : FacesOf(m_borders[border]))
            m_result.faces[face].edges.push_back(number);
        // The faces of a border are sorted and unique, so a single one is entered twice. Where
        // three or more meet, the lowest and the highest number are entered here, though the edge
        // was added to each of these faces above.
        m_result.edgeFaces.push_back({FacesOf(m_borders[border]).front(), FacesOf(m_borders[border]).back()});
        uint32_t end = start;
        for (;;) {
            m_borders[border].isTaken = true;
            end = m_borders[border].GetOther(end);
            // Coming back to the start ends a ring without corners, which would otherwise be
            // followed forever.
            if (end == start || IsCorner(end))
                break;
            const auto around = BordersAt(end);
            // Exactly two borders meet here, or IsCorner would have stopped the walk. The
            // comparison picks the one that isn't the current one: index 1 if the current one
            // comes first, else 0.
            border = around[around[0].second == border].second;
        }
        const uint32_t first = VertexAt(start);
        m_result.edges.push_back({first, VertexAt(end)});
    }

    uint32_t VertexAt(uint32_t point)
    {
        // A point becomes a vertex when the first edge ends there, and later edges get the same
        // number. Points passed in the middle of an edge get none.
        if (m_vertexOf[point] == kNone) {
            m_vertexOf[point] = static_cast<uint32_t>(m_result.vertices.size());
            m_result.vertices.push_back(point);
        }
        return m_vertexOf[point];
    }

    const VYxMeshBody& m_body;
    const std::vector<uint32_t>& m_corners;
    const std::vector<PkGePoint3d>& m_points;
    const double m_flatness;
    std::vector<Side> m_sides;
    std::vector<Border> m_borders;
    std::vector<uint32_t> m_borderFaces;                    // of one border after the other
    std::vector<std::pair<uint32_t, uint32_t>> m_bordersAt; // point and border
    std::vector<uint32_t> m_vertexOf;                       // each point
    VYxMeshTopology m_result;
};

// The faces to which the facets belong, each once.
std::vector<uint32_t> FacesOf(const VYxMeshTopology& topology, std::span<const uint32_t> facets)
{
    // Facet numbers beyond the topology are skipped, which also covers an empty body. Facets of
    // faces 2, 2 and 0 give {2, 0}, in the order they are met.
    std::vector<uint32_t> faces;
    for (const uint32_t facet : facets)
        if (facet < topology.facetFaces.size() && !std::ranges::count(faces, topology.facetFaces[facet]))
            faces.push_back(topology.facetFaces[facet]);
    return faces;
}

} // namespace

// --- The body --------------------------------------------------------------------------------------------------------

VYxMeshBody::VYxMeshBody(std::vector<PkGePoint3d> points, std::vector<uint32_t> corners)
{
    const auto isCorner = [&](uint32_t corner) { return corner < points.size() && IsFinite(points[corner]); };
    // Moves the kept facets to the front in place. If the second of three is dropped, corners 6 to
    // 8 move to 3 to 5 and six remain. One or two corners left over at the end make no facet and
    // are cut off.
    const auto keep = [&](const auto& isKept) {
        size_t count = 0;
        for (size_t i = 0; i + 3 <= corners.size(); i += 3)
            if (isKept(&corners[i])) {
                std::copy_n(&corners[i], 3, &corners[count]);
                count += 3;
            }
        corners.resize(count);
    };
    // Has to come first: joining points and measuring areas both use the corners as indices
    // without a check.
    keep([&](const uint32_t* facet) { return std::all_of(facet, facet + 3, isCorner); });
    JoinPoints(points, corners);
    std::vector<uint32_t> seams;
    // Facets without area have no normal, so they can't belong to a face. They are set aside
    // rather than lost, because FindSides may need them to close gaps.
    keep([&](const uint32_t* facet) {
        const bool hasArea = !AreaOf({points[facet[0]], points[facet[1]], points[facet[2]]}).isZeroLength();
        if (!hasArea)
            seams.insert(seams.end(), facet, facet + 3);
        return hasArea;
    });
    // Without data the body counts as empty and converts to false.
    if (corners.empty())
        return;
    const BBox box = BoxOf(points, corners);
    BBox reach = box; // by which their numbers are rounded
    // Coordinates far from the origin are rounded more coarsely, so the distance counts as well as
    // the size. A cube of size 1 that starts at (1000,0,0) reaches about 1001, which gives a
    // flatness of about 0.001 unless get_resabs() is larger. Its own diagonal would give only
    // 0.0000017.
    reach.Extend(PkGePoint3d::kOrigin);
    const double flatness = std::max(vyx::get_resabs(), 1e-6 * reach.Diagonal());
    m_data = std::make_shared<const Data>(Data{std::move(points), std::move(corners), std::move(seams), box, flatness});
}

VYxMeshBody VYxMeshBody::WithFlatness(double flatness) const
{
    if (!m_data || m_data->flatness == flatness)
        return *this;
    // Keeping the last variant means that asking again gives the same data: the bodies compare
    // equal and the topology isn't worked out anew. A different flatness replaces it, while bodies
    // already handed out keep theirs alive. Facet numbers stay the same, but indices of faces,
    // edges and vertices may differ, so entities must stay with their own body.
    if (!m_data->withFlatness || m_data->withFlatness->flatness != flatness)
        m_data->withFlatness =
            std::make_shared<const Data>(Data{m_data->points, m_data->corners, m_data->seams, m_data->box, flatness});
    VYxMeshBody body;
    body.m_data = m_data->withFlatness;
    return body;
}

const std::vector<PkGePoint3d>& VYxMeshBody::GetPoints() const
{
    static const std::vector<PkGePoint3d> none;
    return m_data ? m_data->points : none;
}

const std::vector<uint32_t>& VYxMeshBody::GetCorners() const
{
    static const std::vector<uint32_t> none;
    return m_data ? m_data->corners : none;
}

std::vector<uint32_t> VYxMeshBody::GetAllCorners() const
{
    // The facets without area come last, so the numbers of the others still hold in this list.
    std::vector<uint32_t> all = GetCorners();
    if (m_data)
        all.insert(all.end(), m_data->seams.begin(), m_data->seams.end());
    return all;
}

std::array<PkGePoint3d, 3> VYxMeshBody::GetFacet(uint32_t facet) const
{
    // There is no check here: the body must not be empty, and the facet must be less than
    // CountFacets().
    const uint32_t* corners = &m_data->corners[3 * facet];
    return {m_data->points[corners[0]], m_data->points[corners[1]], m_data->points[corners[2]]};
}

const BBox& VYxMeshBody::GetBox() const
{
    static const BBox none;
    return m_data ? m_data->box : none;
}

double VYxMeshBody::GetFlatness() const
{
    return m_data ? m_data->flatness : 0;
}

const std::vector<int>& VYxMeshBody::GetSides() const
{
    static const std::vector<int> none;
    if (!m_data)
        return none;
    // An empty result is kept as well, so a mesh whose sides can't be told isn't tried again.
    // FindSides must not ask for sides or topology, since both lead back here.
    if (!m_data->sides)
        m_data->sides.emplace(vyx::FindSides(*this));
    return m_data->sides->facets;
}

const VYxMeshTopology& VYxMeshBody::GetTopology() const
{
    static const VYxMeshTopology none;
    if (!m_data)
        return none;
    if (!m_data->topology) {
        VYxMeshTopology topology = Topologist(*this, m_data->flatness).Run();
        // One factor of 1 or -1 is enough for a whole face, as its facets all turn the same way.
        // With -1 the normal (0,0,1) becomes (0,0,-1), while the corners keep their order. Without
        // sides the normals stay as the corners give them.
        const std::vector<int>& sides = GetSides();
        // Only old files have mixed ones. What they have placed by them would turn over.
        if (!sides.empty() && !m_data->sides->areMixed)
            for (VYxMeshTopology::Face& face : topology.faces)
                face.normal = face.normal * sides[face.facets.front()];
        m_data->topology = std::make_unique<const VYxMeshTopology>(std::move(topology));
    }
    return *m_data->topology;
}

const std::optional<vyx::MassProperties>& VYxMeshBody::GetMassProperties() const
{
    static const std::optional<vyx::MassProperties> none;
    if (!m_data)
        return none;
    if (!m_data->massProperties)
        m_data->massProperties = vyx::Measure(*this);
    return *m_data->massProperties;
}

// --- What is found on it ---------------------------------------------------------------------------------------------

_GeomId VYxMeshENTITY::GetId() const
{
    // A face with the facets 4 and 7 gives F4, and an edge from point 3 to point 9 gives E3-9. For
    // vertices and edges these are numbers of points, not indices of vertices.
    const VYxMeshTopology& topology = body.GetTopology();
    switch (kind) {
    case Kind::Face:
        return {"F" + std::to_string(topology.faces[index].facets.front())};
    case Kind::Edge:
        return {"E" + std::to_string(topology.vertices[topology.edges[index][0]]) + "-" +
                std::to_string(topology.vertices[topology.edges[index][1]])};
    case Kind::Vertex:
        return {"V" + std::to_string(topology.vertices[index])};
    case Kind::None:
        break;
    }
    return {};
}

std::unique_ptr<PkGeEntity3d> VYxMeshENTITY::GetGeometry() const
{
    switch (kind) {
    case Kind::Face: {
        const VYxMeshTopology::Face& face = body.GetTopology().faces[index];
        const PkGePlane plane(body.GetFacet(face.facets.front())[0], face.normal);
        // The first corner would do to define the plane, but the middle of the face's box, dropped
        // onto it, puts the origin near the face's centre.
        return std::make_unique<PkGePlane>(plane.closestPointTo(vyx::get_entity_box(*this).Center()), face.normal);
    }
    case Kind::Edge: {
        const VYxMeshEDGE edge(*this);
        return std::make_unique<PkGeLineSeg3d>(vyx::get_position(vyx::get_start_vertex(edge)),
                                               vyx::get_position(vyx::get_end_vertex(edge)));
    }
    case Kind::Vertex:
        return std::make_unique<PkGePosition3d>(vyx::get_position(VYxMeshVERTEX(*this)));
    case Kind::None:
        break;
    }
    return nullptr;
}

bool vyx::does_vertex_have_geometry(const VYxMeshVERTEX& vertex)
{
    return static_cast<bool>(vertex);
}

PkGePoint3d vyx::get_position(const VYxMeshVERTEX& vertex)
{
    // Takes two steps: the index leads to the number of a point, and that to the point. An empty
    // vertex gives a default point, which can't be told from a real position.
    return vertex ? vertex.body.GetPoints()[vertex.body.GetTopology().vertices[vertex.index]] : PkGePoint3d();
}

VYxMeshVERTEX vyx::get_start_vertex(const VYxMeshEDGE& edge)
{
    return edge ? VYxMeshVERTEX(edge.body, edge.body.GetTopology().edges[edge.index][0]) : VYxMeshVERTEX();
}

VYxMeshVERTEX vyx::get_end_vertex(const VYxMeshEDGE& edge)
{
    return edge ? VYxMeshVERTEX(edge.body, edge.body.GetTopology().edges[edge.index][1]) : VYxMeshVERTEX();
}

PkGePoint3d vyx::edge_mid_len_position(const VYxMeshEDGE& edge)
{
    const PkGePoint3d start = get_position(get_start_vertex(edge));
    // Edges are straight to within the flatness, so halfway between the ends will do. An edge that
    // closes gives its only vertex.
    return start + (get_position(get_end_vertex(edge)) - start) * 0.5;
}

PkGeVector3d vyx::plane_normal(const VYxMeshFACE& face)
{
    return face ? face.body.GetTopology().faces[face.index].normal : PkGeVector3d();
}

std::vector<uint32_t> vyx::get_corners(const VYxMeshFACE& face)
{
    std::vector<uint32_t> corners;
    // Points shared by facets appear once for each. The facets 2 and 5 give the corners 6 to 8 and
    // 15 to 17, three in a row per facet.
    if (face)
        for (const uint32_t facet : face.body.GetTopology().faces[face.index].facets)
            corners.insert(corners.end(), &face.body.GetCorners()[3 * facet], &face.body.GetCorners()[3 * facet] + 3);
    return corners;
}

BBox vyx::get_entity_box(const VYxMeshENTITY& entity)
{
    if (entity.kind == VYxMeshENTITY::Kind::Face)
        return BoxOf(entity.body.GetPoints(), get_corners(VYxMeshFACE(entity)));
    BBox box;
    // The conversion gives an empty edge for an entity of another kind, which then is tried as a
    // vertex. No entity at all leaves the box as it was constructed.
    if (const VYxMeshEDGE edge(entity); edge) {
        box.Extend(get_position(get_start_vertex(edge)));
        box.Extend(get_position(get_end_vertex(edge)));
    } else if (const VYxMeshVERTEX vertex(entity); vertex)
        box.Extend(get_position(vertex));
    return box;
}

VYxMeshENTITY vyx::find_entity(const VYxMeshBody& body, const _GeomId& id)
{
    const VYxMeshTopology& topology = body.GetTopology();
    uint32_t first = kNone, second = kNone;
    char kind = 0;
    // F4 fills two fields and E3-9 three; anything less, such as an empty text, finds nothing.
    if (std::sscanf(id.text.c_str(), "%c%" SCNu32 "-%" SCNu32, &kind, &first, &second) < 2)
        return {};
    // An id made with a finer flatness can therefore still be found: if facet 4 now belongs to a
    // face that starts with facet 1, F4 leads there, though GetId() then says F1.
    if (kind == 'F') // any of its facets leads to the face
        return first < topology.facetFaces.size() ? VYxMeshFACE(body, topology.facetFaces[first]) : VYxMeshENTITY();

    const auto place = [](const auto& all, const auto& found) { return static_cast<uint32_t>(found - all.begin()); };
    if (kind == 'V') {
        const auto vertex = std::ranges::find(topology.vertices, first);
        return vertex != topology.vertices.end() ? VYxMeshVERTEX(body, place(topology.vertices, vertex))
                                                 : VYxMeshENTITY();
    }
    // The ends have to come in the order in which GetId() wrote them, so E9-3 doesn't find the
    // edge E3-9.
    const auto edge = std::ranges::find_if(topology.edges, [&](const std::array<uint32_t, 2>& ends) {
        return topology.vertices[ends[0]] == first && topology.vertices[ends[1]] == second;
    });
    return kind == 'E' && edge != topology.edges.end() ? VYxMeshEDGE(body, place(topology.edges, edge))
                                                       : VYxMeshENTITY();
}

VYxMeshVERTEX vyx::find_near_vertex(const VYxMeshBody& body, std::span<const uint32_t> facets, const PkGePoint3d& point,
                                    double distance)
{
    const VYxMeshTopology& topology = body.GetTopology();
    VYxMeshVERTEX nearest;
    for (const uint32_t face : FacesOf(topology, facets))
        for (const uint32_t edge : topology.faces[face].edges)
            for (const uint32_t end : topology.edges[edge]) {
                const VYxMeshVERTEX vertex(body, end);
                // Each hit narrows the distance for the rest: with a limit of 5, a vertex at 3 is
                // taken and a later one at 4 is not. One exactly at the limit counts, and of
                // equally near ones the last wins.
                if (const double found = get_position(vertex).distanceTo(point); found <= distance) {
                    distance = found;
                    nearest = vertex;
                }
            }
    return nearest;
}

VYxMeshEDGE vyx::find_near_edge(const VYxMeshBody& body, std::span<const uint32_t> facets, const PkGePoint3d& point,
                                double distance)
{
    const VYxMeshTopology& topology = body.GetTopology();
    VYxMeshEDGE nearest;
    for (const uint32_t face : FacesOf(topology, facets))
        for (const uint32_t each : topology.faces[face].edges) {
            const VYxMeshEDGE edge(body, each);
            // Measures to the straight line between the two vertices, not to the points that the
            // edge passes on its way.
            const PkGePoint3d closest =
                ClosestOnSegment(get_position(get_start_vertex(edge)), get_position(get_end_vertex(edge)), point);
            if (const double found = closest.distanceTo(point); found <= distance) {
                distance = found;
                nearest = edge;
            }
        }
    return nearest;
}

std::vector<uint32_t> vyx::find_near_facets(const VYxMeshBody& body, const PkGePoint3d& point, double distance)
{
    std::vector<uint32_t> facets;
    // Tries each facet in turn, so the time grows with the mesh. The numbers come out ascending
    // and can be passed on to find_near_vertex and find_near_edge.
    for (uint32_t facet = 0; facet < body.CountFacets(); ++facet)
        if (DistanceTo(body.GetFacet(facet), point) <= distance)
            facets.push_back(facet);
    return facets;
}
