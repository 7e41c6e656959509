/*
 * Works out once, when a body is made, how the quads of a control mesh connect, and then answers
 * questions about lumps, neighbours, mirror partners, curvatures and straight lines. The
 * constructor fills a KOxMesh that handles share as const, so an entity is just a body, a type and
 * an index. Walk follows a line by a rule for the next member, which FaceLine and EdgeLine supply;
 * VertexLine turns an edge line into vertices. Modify replaces a selection by stretches of such
 * lines. Except for GetCurvatures, the functions expect a body that has a mesh.
 */
#include "Vy-Qoj/TSpline.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <map>
#include <numeric>

namespace {

using Twins = std::vector<std::optional<uint32_t>>;

// For each point the one in its mirror place.
Twins MirrorPoints(const std::vector<PkGePoint3d>& points, const PkGePlane& mirror)
{
    // Sorting by x limits each search to a thin slab, from place.x - tolerance to place.x +
    // tolerance, where the scan gives up. Of several points within reach the first in this order
    // wins.
    const double tolerance = PkGeContext::gTol.equalPoint();
    std::vector<uint32_t> order(points.size());
    std::iota(order.begin(), order.end(), 0);
    const auto xOf = [&](uint32_t point) { return points[point].x; };
    std::ranges::sort(order, {}, xOf);
    Twins twins;
    for (const PkGePoint3d& point : points) {
        // With the plane x = 0 and its normal along x, a point at x = 3 has the distance 3 and
        // goes to 3 - 2 * 3 = -3.
        const PkGePoint3d place = point - mirror.normal() * (2 * mirror.signedDistanceTo(point));
        auto near = std::ranges::lower_bound(order, place.x - tolerance, {}, xOf);
        while (near != order.end() && points[*near].distanceTo(place) > tolerance)
            near = points[*near].x > place.x + tolerance ? order.end() : std::next(near);
        twins.push_back(near == order.end() ? std::nullopt : std::optional(*near));
    }
    return twins;
}

// The same for edges or faces, which are known by their points.
template <class Corners> Twins MirrorAll(const std::vector<Corners>& entities, const Twins& points)
{
    // Sorted corners are the key, so it doesn't matter where a face starts or which way it runs.
    // Of entities with the same corners the first one counts, as emplace doesn't overwrite.
    std::map<Corners, uint32_t> numbers;
    for (uint32_t i = 0; i < entities.size(); ++i) {
        Corners corners = entities[i];
        std::ranges::sort(corners);
        numbers.emplace(corners, i);
    }
    Twins twins;
    for (Corners corners : entities) {
        // One corner without a twin leaves the whole entity without one. The 0 from value_or is
        // then a mere filler, as the lookup is skipped.
        const bool isMirrored = std::ranges::all_of(corners, [&](uint32_t point) { return points[point].has_value(); });
        std::ranges::transform(corners, corners.begin(), [&](uint32_t point) { return points[point].value_or(0); });
        std::ranges::sort(corners);
        const auto found = isMirrored ? numbers.find(corners) : numbers.end();
        twins.push_back(found == numbers.end() ? std::nullopt : std::optional(found->second));
    }
    return twins;
}

} // namespace

bool KOxENTITY::has_symmetric_entity(std::vector<KOxENTITY>& partners) const
{
    partners.clear();
    // The type is the index here; slot 0 stays empty, as types start at 1. Without a mirror plane
    // the list itself is empty, so that is tested before it is indexed.
    const Twins& twins = body.GetMesh()->twins[type];
    if (!twins.empty() && twins[index] && *twins[index] != index)
        partners.push_back({body, *twins[index], type});
    return !partners.empty();
}

KOxBODY::KOxBODY(std::vector<PkGePoint3d> points, std::vector<Quad> faces, const PkGePlane* mirror)
{
    auto mesh = std::make_shared<KOxMesh>();
    mesh->points = std::move(points);
    mesh->faces = std::move(faces);
    mesh->vertexEdges.resize(mesh->points.size());
    std::map<std::array<uint32_t, 2>, uint32_t> numbers;
    for (uint32_t face = 0; face < mesh->faces.size(); ++face) {
        Quad& edges = mesh->faceEdges.emplace_back();
        for (int i = 0; i < 4; ++i) {
            std::array<uint32_t, 2> ends{mesh->faces[face][i], mesh->faces[face][(i + 1) % 4]};
            // Two faces may run along their common edge in opposite directions, as {5, 2} and {2,
            // 5}. Sorting gives both the same key and thus one edge number.
            std::ranges::sort(ends);
            // The next free number is offered and used only if the ends are new; edges and
            // edgeFaces then grow together, so one number fits both.
            const auto [found, isNew] = numbers.try_emplace(ends, uint32_t(mesh->edges.size()));
            if (isNew) {
                mesh->edges.push_back(ends);
                mesh->edgeFaces.emplace_back();
                for (const uint32_t end : ends)
                    mesh->vertexEdges[end].push_back(found->second);
            }
            edges[i] = found->second;
            mesh->edgeFaces[found->second].push_back(face);
        }
    }

    if (mirror) {
        // Vertices come first, because edges and faces are matched through the twins of their
        // corners.
        mesh->twins[KOxENTITY::Vertex] = MirrorPoints(mesh->points, *mirror);
        mesh->twins[KOxENTITY::Edge] = MirrorAll(mesh->edges, mesh->twins[KOxENTITY::Vertex]);
        mesh->twins[KOxENTITY::Face] = MirrorAll(mesh->faces, mesh->twins[KOxENTITY::Vertex]);
    }

    // A flood fill over the edges, where -1 marks what wasn't reached yet. A vertex gets its
    // number before it goes on the stack, so it gets there only once. A point without edges is a
    // lump of its own.
    mesh->lumps.assign(mesh->points.size(), -1);
    int lump = 0;
    for (uint32_t start = 0; start < mesh->points.size(); ++start) {
        if (mesh->lumps[start] >= 0)
            continue;
        mesh->lumps[start] = lump++;
        for (std::vector<uint32_t> open{start}; !open.empty();) {
            const uint32_t vertex = open.back();
            open.pop_back();
            for (const uint32_t edge : mesh->vertexEdges[vertex])
                for (const uint32_t end : mesh->edges[edge])
                    if (mesh->lumps[end] < 0) {
                        mesh->lumps[end] = mesh->lumps[start];
                        open.push_back(end);
                    }
        }
    }
    m_mesh = std::move(mesh);
}

namespace {

// Entities one after the other, by their index. A closed line goes on with its first one.
struct Line
{
    std::deque<uint32_t> members;
    bool isClosed = false;
};

// Walks from the start to both sides. `next` answers what follows a member when one comes from the previous one, which
// is what lies on the other side of the start at first.
using Step = std::function<std::optional<uint32_t>(uint32_t member, uint32_t& way)>;

Line Walk(uint32_t start, uint32_t forward, uint32_t backward, const Step& next)
{
    // The way forward appends until `next` has no answer, the start comes again or the line meets
    // itself. Unless it closed, the way backward then adds in front, so the members run from one
    // end to the other. Each direction has its own copy of `way`, which `next` moves on at every
    // step.
    Line line{{start}};
    const auto go = [&](uint32_t way, bool atEnd) {
        std::optional<uint32_t> member = next(start, way);
        for (; member && *member != start; member = next(*member, way))
            if (std::ranges::find(line.members, *member) != line.members.end())
                return; // the line crosses itself
            else if (atEnd)
                line.members.push_back(*member);
            else
                line.members.push_front(*member);
        line.isClosed = member.has_value();
    };
    go(forward, true);
    if (!line.isClosed)
        go(backward, false);
    return line;
}

// Over the edge `way`, and from there towards the edge on the opposite side.
Line FaceLine(const KOxMesh& mesh, uint32_t face, uint32_t edge)
{
    const auto opposite = [&](uint32_t of, uint32_t way) {
        const KOxBODY::Quad& edges = mesh.faceEdges[of];
        // Two further around the four edges: from position 3 that is (3 + 2) % 4 = 1.
        return edges[(std::ranges::find(edges, way) - edges.begin() + 2) % 4];
    };
    const Step next = [&](uint32_t from, uint32_t& way) -> std::optional<uint32_t> {
        for (const uint32_t neighbor : mesh.edgeFaces[way])
            if (neighbor != from) {
                way = opposite(neighbor, way);
                return neighbor;
            }
        return std::nullopt;
    };
    return Walk(face, edge, opposite(face, edge), next);
}

// Over the vertex `way` to the one edge there that has no face in common with the last.
Line EdgeLine(const KOxMesh& mesh, uint32_t edge)
{
    // Where four edges and four faces meet, the last edge and its two side neighbours have a face
    // in common with it, so one edge is left. With three edges around an inner vertex none is
    // left, with five there are two, and the line ends. On a border with three edges, the inner
    // one drops out and the line follows the border.
    const Step next = [&](uint32_t from, uint32_t& way) -> std::optional<uint32_t> {
        const auto sharesFace = [&](uint32_t other) {
            return std::ranges::any_of(mesh.edgeFaces[other], [&](uint32_t face) {
                return std::ranges::find(mesh.edgeFaces[from], face) != mesh.edgeFaces[from].end();
            });
        };
        std::optional<uint32_t> found;
        for (const uint32_t other : mesh.vertexEdges[way]) {
            if (sharesFace(other))
                continue;
            if (found)
                return std::nullopt; // it isn't clear where straight on is
            found = other;
        }
        // The comparison serves as the index of the other end: for the edge {3, 8} and way 3 it is
        // true, so 1, which gives 8.
        if (found)
            way = mesh.edges[*found][mesh.edges[*found][0] == way];
        return found;
    };
    return Walk(edge, mesh.edges[edge][1], mesh.edges[edge][0], next);
}

// The vertices of the line that an edge is on.
Line VertexLine(const KOxMesh& mesh, uint32_t edge)
{
    const Line edges = EdgeLine(mesh, edge);
    Line line{{}, edges.isClosed};
    const auto ends = [&](size_t i) -> const std::array<uint32_t, 2>& { return mesh.edges[edges.members[i]]; };
    // Each edge adds the vertex by which it doesn't hang on the edge before.
    uint32_t last = ends(0)[0];
    if (edges.members.size() > 1 && std::ranges::find(ends(1), last) != ends(1).end())
        last = ends(0)[1];
    line.members.push_back(last);
    for (size_t i = 0; i < edges.members.size(); ++i) {
        last = ends(i)[ends(i)[0] == last];
        if (last != line.members.front())
            line.members.push_back(last);
    }
    return line;
}

// The shorter way from one member to another, both included.
std::optional<std::vector<uint32_t>> Stretch(const Line& line, uint32_t from, uint32_t to)
{
    const auto first = std::ranges::find(line.members, from), last = std::ranges::find(line.members, to);
    if (first == line.members.end() || last == line.members.end())
        return std::nullopt;
    const int count = int(line.members.size());
    const int start = int(first - line.members.begin()), way = int(last - line.members.begin()) - start;
    int step = way < 0 ? -1 : 1, length = std::abs(way);
    // On a closed line of 10, positions 1 and 8 are 7 apart, so it goes the other way in 3 steps:
    // 1, 0, 9, 8. Adding count below keeps the index from going negative.
    if (line.isClosed && 2 * length > count) {
        step = -step;
        length = count - length;
    }
    std::vector<uint32_t> members;
    for (int i = 0; i <= length; ++i)
        members.push_back(line.members[(start + step * i + count) % count]);
    return members;
}

// `linesOf` answers all lines through an entity.
template <class Entity>
bool Modify(std::vector<Entity>& entities, kox::EModifyType type,
            const std::function<std::vector<Line>(const KOxMesh&, uint32_t)>& linesOf)
{
    if (entities.size() < 2)
        return false;
    // A copy, because clearing the entities below destroys the handles in them. Only indices are
    // compared from here on, so all entities have to be of this body.
    const KOxBODY body = entities.front().body;
    const std::vector<Line> lines = linesOf(*body.GetMesh(), entities.front().index);
    std::vector<uint32_t> found;
    const auto add = [&](const auto& members) {
        for (const uint32_t member : members)
            if (std::ranges::find(found, member) == found.end())
                found.push_back(member);
    };
    // Only the first two entities count here. Of several lines through both, the one with the
    // shortest stretch wins, and the earlier one on a tie.
    if (type == kox::Between) {
        std::optional<std::vector<uint32_t>> best;
        for (const Line& line : lines)
            if (const auto stretch = Stretch(line, entities[0].index, entities[1].index);
                stretch && (!best || stretch->size() < best->size()))
                best = stretch;
        if (best)
            add(*best);
    } else
        for (const Line& line : lines)
            if (std::any_of(entities.begin() + 1, entities.end(), [&](const Entity& entity) {
                    return std::ranges::find(line.members, entity.index) != line.members.end();
                }))
                add(line.members);
    if (found.empty())
        return false;
    entities.clear();
    for (const uint32_t member : found)
        entities.emplace_back(body, member);
    return true;
}

} // namespace

int kox::GetLumpId(const KOxBODY& body, const KOxENTITY& entity)
{
    // One corner is enough, as an edge or face puts all its corners into the same lump.
    const KOxMesh& mesh = *body.GetMesh();
    const uint32_t vertex = entity.type == KOxENTITY::Face   ? mesh.faces[entity.index][0]
                            : entity.type == KOxENTITY::Edge ? mesh.edges[entity.index][0]
                                                             : entity.index;
    return mesh.lumps[vertex];
}

void kox::PropagateToLumpFaces(const KOxBODY& body, const KOxFACE& face, size_t& index,
                               std::vector<std::vector<KOxFACE>>& lumps)
{
    lumps.clear();
    std::map<int, size_t> places; // by lump; points without a face have lumps too
    for (uint32_t i = 0; i < body.GetMesh()->faces.size(); ++i) {
        const KOxFACE each(body, i);
        // A lump met for the first time gets the place lumps.size(), which is how the next line
        // knows that its list is still to be added. If lump 1 is a lone point, lumps 0 and 2 get
        // the places 0 and 1.
        const size_t place = places.try_emplace(GetLumpId(body, each), lumps.size()).first->second;
        if (place == lumps.size())
            lumps.emplace_back();
        lumps[place].push_back(each);
    }
    index = places.at(GetLumpId(body, face));
}

void kox::GetEdgeLoop(const KOxBODY& body, const KOxEDGE& edge, std::vector<KOxEDGE>& loop)
{
    // The edge is read after this, so it mustn't be an element of the loop; ModifySelectionEdges
    // passes a copy for that reason.
    loop.clear();
    for (const uint32_t member : EdgeLine(*body.GetMesh(), edge.index).members)
        loop.emplace_back(body, member);
}

void kox::GetNeighborFaces(const KOxFACE& face, std::vector<KOxFACE>& neighbors)
{
    neighbors.clear();
    const KOxMesh& mesh = *face.body.GetMesh();
    for (const uint32_t edge : mesh.faceEdges[face.index])
        for (const uint32_t neighbor : mesh.edgeFaces[edge])
            if (neighbor != face.index)
                neighbors.emplace_back(face.body, neighbor);
}

std::vector<VYxCurvatures> kox::GetCurvatures(const KOxBODY& body)
{
    std::vector<VYxCurvatures> curvatures;
    if (!body)
        return curvatures;
    const KOxMesh& mesh = *body.GetMesh();
    std::vector<PkGeVector3d> normals(mesh.points.size());
    for (const KOxBODY::Quad& face : mesh.faces) {
        // The cross product of the diagonals is twice as long as the area of a flat quad, 2 for a
        // unit square. It is added unscaled, so large faces weigh more in the normal.
        const PkGeVector3d normal =
            (mesh.points[face[2]] - mesh.points[face[0]]).crossProduct(mesh.points[face[3]] - mesh.points[face[1]]);
        for (const uint32_t corner : face)
            normals[corner] = normals[corner] + normal;
    }
    for (uint32_t vertex = 0; vertex < mesh.points.size(); ++vertex) {
        std::vector<double> bends; // of the circles that touch the surface here and go through a neighbour
        for (const uint32_t edge : mesh.vertexEdges[vertex]) {
            const auto& ends = mesh.edges[edge];
            const PkGeVector3d way = mesh.points[ends[ends[0] == vertex]] - mesh.points[vertex];
            // For the normal (0, 0, 1) and the way (3, 0, -1) this is -2 * -1 / 10 = 0.2, a circle
            // of radius 5; a neighbour below the tangent plane counts as positive. Coinciding
            // points would divide by zero, and without a normal there is no tangent plane, so both
            // are left out.
            if (const double square = way.dotProduct(way); square > 0 && normals[vertex].length() > 0)
                bends.push_back(-2 * way.dotProduct(normals[vertex].normal()) / square);
        }
        // minmax needs at least one element. Zeros keep one entry for each point, so that the list
        // can be indexed by vertex.
        const auto [least, greatest] =
            bends.empty() ? std::ranges::min_max_result{0.0, 0.0} : std::ranges::minmax(bends);
        curvatures.push_back({.greatest = greatest, .least = least});
    }
    return curvatures;
}

void kox::GetNeighborVertices(const KOxVERTEX& vertex, std::vector<KOxVERTEX>& neighbors)
{
    neighbors.clear();
    const KOxMesh& mesh = *vertex.body.GetMesh();
    for (const uint32_t edge : mesh.vertexEdges[vertex.index])
        neighbors.emplace_back(vertex.body, mesh.edges[edge][mesh.edges[edge][0] == vertex.index]);
}

bool kox::ModifySelectionFaces(std::vector<KOxFACE>& faces, EModifyType type)
{
    return Modify(faces, type, [](const KOxMesh& mesh, uint32_t face) {
        // Edges 0 and 1 are next to each other, so they give the two directions across the quad; 2
        // and 3 would repeat them.
        const KOxBODY::Quad& edges = mesh.faceEdges[face];
        return std::vector{FaceLine(mesh, face, edges[0]), FaceLine(mesh, face, edges[1])};
    });
}

bool kox::ModifySelectionEdges(std::vector<KOxEDGE>& edges, EModifyType type)
{
    // An edge has a single line, so it needs no second entity to tell which one is meant, as faces
    // and vertices do.
    if (type == WholeLine && edges.size() == 1) {
        const KOxEDGE edge = edges[0];
        GetEdgeLoop(edge.body, edge, edges);
        return true;
    }
    return Modify(edges, type, [](const KOxMesh& mesh, uint32_t edge) { return std::vector{EdgeLine(mesh, edge)}; });
}

bool kox::ModifySelectionVertices(std::vector<KOxVERTEX>& vertices, EModifyType type)
{
    return Modify(vertices, type, [](const KOxMesh& mesh, uint32_t vertex) {
        // A line straight through the vertex turns up twice, once from each of its edges there;
        // Modify takes each member only once.
        std::vector<Line> lines;
        for (const uint32_t edge : mesh.vertexEdges[vertex])
            lines.push_back(VertexLine(mesh, edge));
        return lines;
    });
}
