/*
 * Turns a kernel shape into numbered tables of faces, loops, edges and vertices, gives each of
 * them a name, and answers questions about what lies next to what. The constructor runs AddFace
 * for each face, then LinkEdges, and then settles the face names; the names of loops, edges and
 * vertices are built from those when first asked for. An entity is a reference to the shared body
 * data with a kind and an index into these tables. As indices change when a body is computed
 * again, entities are compared across versions, and found again from an id, by name.
 */
#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Owner.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"

#include <BRepCheck_Analyzer.hxx>
#include <BRepTools.hxx>
#include <BRepTools_WireExplorer.hxx>
#include <BRep_Builder.hxx>
#include <BRep_Tool.hxx>
#include <TopExp_Explorer.hxx>
#include <TopoDS_Iterator.hxx>

namespace {

using Names = std::vector<std::string>;

// Edges of a face boundary that follow one another.
struct Chain
{
    // Both follow the direction of the wire, not that of the single edges.
    TopoDS_Vertex start, end;
    std::vector<uint32_t> edges;

    // A single edge that returns to its own vertex, such as a full circle, is closed as well.
    bool IsClosed() const { return start.IsSame(end); }
};

// Degenerated edges have no length, and a seam lies twice on the same face; neither bounds the
// face for a modeler, so they get no index and appear in no loop.
bool IsModelEdge(const TopoDS_Edge& edge, const TopoDS_Face& face)
{
    return !BRep_Tool::Degenerated(edge) && !BRepTools::IsReallyClosed(edge, face);
}

// A seam joins what are separate loops to a modeler, and cuts others in two.
std::vector<Chain> JoinChains(std::vector<Chain> chains)
{
    // Only a chain that is still open takes up others, so a finished loop doesn't swallow another
    // one that touches it at a vertex.
    for (size_t i = 0; i < chains.size(); ++i)
        for (size_t next = i + 1; next < chains.size() && !chains[i].IsClosed();) {
            if (!chains[next].start.IsSame(chains[i].end)) {
                ++next;
                continue;
            }
            chains[i].end = chains[next].end;
            chains[i].edges.insert(chains[i].edges.end(), chains[next].edges.begin(), chains[next].edges.end());
            chains.erase(chains.begin() + next);
            // The new end may fit a chain that was passed over before. With A-B, C-D, B-C the
            // first becomes A-C in the second place tried, and only the new start finds C-D.
            next = i + 1;
        }
    return chains;
}

// The order is kept, so callers must pass sorted names where the result has to be independent of
// the order of faces.
std::string Join(const Names& names)
{
    std::string joined;
    for (const std::string& name : names)
        joined.append(joined.empty() ? "" : "|").append(name);
    return joined;
}

// What TellTwinsApart has to know of an entity. A neighbour must not be listed twice, since it is
// counted to find out how many twins have it.
struct Twin
{
    Names neighbours; // sorted
    gp_Pnt position;
};

// Several entities can have the same name at first: the pieces of a face that was cut through, two edges between the
// same faces. Each then gets the name of a neighbour that the others lack, or else its place among them. What follows
// a "~" in a name only tells such twins apart.
template <class Describe> void TellTwinsApart(Names& names, const Describe& describe)
{
    // Sorts indices rather than the names, because the position of a name is the index of its
    // entity.
    std::vector<uint32_t> order(names.size());
    for (uint32_t i = 0; i < order.size(); ++i)
        order[i] = i;
    std::stable_sort(order.begin(), order.end(), [&](uint32_t a, uint32_t b) { return names[a] < names[b]; });

    // Each round handles one run of equal names, from first up to but without last. Only names
    // within the run change, so the runs still to come stay together.
    for (size_t first = 0, last; first < order.size(); first = last) {
        for (last = first + 1; last < order.size() && names[order[last]] == names[order[first]];)
            ++last;
        if (last - first == 1)
            continue;

        std::vector<std::pair<uint32_t, Twin>> twins;
        // How many of these twins have each neighbour; a count of 1 marks one that can identify
        // its twin.
        std::map<std::string, int> count;
        for (size_t i = first; i < last; ++i) {
            twins.emplace_back(order[i], describe(order[i]));
            for (const std::string& neighbour : twins.back().second.neighbours)
                ++count[neighbour];
        }
        // By x, then y, then z. Coordinates within 1e-6 count as equal, so that rounding noise in
        // x doesn't outweigh a real difference in y.
        std::stable_sort(twins.begin(), twins.end(), [](const auto& a, const auto& b) {
            const gp_Pnt &p = a.second.position, &q = b.second.position;
            for (int axis = 1; axis <= 3; ++axis)
                if (std::abs(p.Coord(axis) - q.Coord(axis)) > 1e-6)
                    return p.Coord(axis) < q.Coord(axis);
            return false;
        });
        int place = 0;
        for (const auto& [index, twin] : twins) {
            ++place;
            // The first such neighbour in alphabetical order is taken. Three twins called 5.side
            // with the neighbours {A, B}, {A, C} and {A}, in this order of position, become
            // 5.side~B, 5.side~C and 5.side~3: the place also counts twins that didn't need it.
            const auto own = std::find_if(twin.neighbours.begin(), twin.neighbours.end(),
                                          [&](const std::string& neighbour) { return count[neighbour] == 1; });
            names[index] += "~" + (own == twin.neighbours.end() ? std::to_string(place) : *own);
        }
    }
}

// A name without what tells twins apart.
std::string CommonName(std::string_view name)
{
    // Skipping begins at "~" and ends at the next "|" or "/", which is kept: 3.a~4.b|5.c~2 becomes
    // 3.a|5.c.
    std::string common;
    bool skips = false;
    for (const char c : name) {
        skips = c != '|' && c != '/' && (skips || c == '~');
        if (!skips)
            common += c;
    }
    return common;
}

// A face remembers no more pieces that have become parts of it: each time it parts and becomes one again they double.
constexpr size_t kMostPieces = 32;

// The mean of the chosen vertices, each counted once thanks to the set. Without any, as for a face
// with no model edges, it is the origin.
gp_Pnt MiddleOf(const std::vector<TopoDS_Vertex>& vertices, const std::set<uint32_t>& chosen)
{
    gp_XYZ sum;
    for (const uint32_t vertex : chosen)
        sum += BRep_Tool::Pnt(vertices[vertex]).XYZ();
    return chosen.empty() ? gp_Pnt() : gp_Pnt(sum / double(chosen.size()));
}

// Indexed by the value of Kind, and GetKind turns a position back into a Kind, so the order here
// must match that of the enumeration. The letters are also the first characters of ids.
constexpr char kLetters[] = {'?', 'B', 'F', 'E', 'L', 'V'};

// The results share the body data of the entity; the items are indices into the table of the given
// kind.
template <class T> std::vector<T> Select(const VYxENTITY& entity, VYxENTITY::Kind kind, std::span<const uint32_t> items)
{
    std::vector<T> found;
    found.reserve(items.size());
    for (const uint32_t item : items)
        found.emplace_back(VYxENTITY(entity.GetData(), kind, item));
    return found;
}

template <class T> std::vector<T> SelectAll(const VYxENTITY& entity, VYxENTITY::Kind kind, size_t count)
{
    std::vector<T> found;
    found.reserve(count);
    for (uint32_t item = 0; item < count; ++item)
        found.emplace_back(VYxENTITY(entity.GetData(), kind, item));
    return found;
}

// The items of several lists, each once, in the order in which they first appear.
class Union
{
public:
    // The insertion tells whether the item is new, so a repeated one neither appears again nor
    // moves.
    void Add(std::span<const uint32_t> items)
    {
        for (const uint32_t item : items)
            if (m_seen.insert(item).second)
                m_items.push_back(item);
    }
    const std::vector<uint32_t>& Items() const { return m_items; }

private:
    std::vector<uint32_t> m_items;
    std::unordered_set<uint32_t> m_seen;
};

// Plain pointers that keep no body alive: the constructor of the body data enters itself and the
// destructor takes itself out.
std::set<const VYxBodyData*>& LiveBodies()
{
    static auto& bodies = *new std::set<const VYxBodyData*>; // outlives static references
    return bodies;
}

// What a name can mean, and how that is called when each face around it has that of its names which occurs there: its
// own, or that of another one that has become a part of it.
struct Called
{
    VYxENTITY entity;
    // Without the letter that an id begins with.
    std::string name;
    size_t joined = 0; // so many of the faces are called after such a part
};

VYxENTITY::Kind GetKind(const _GeomId& id)
{
    // The length is passed because the array has no terminating zero. An unknown letter gives
    // None.
    const size_t kind = id.IsEmpty() ? 0 : std::string_view(kLetters, sizeof kLetters).find(id.text[0]);
    return kind == std::string_view::npos ? VYxENTITY::Kind::None : VYxENTITY::Kind(kind);
}

// Finds what an id could mean when no name matches it literally. It first collects, for each face,
// the names that occur in the id, then tries for each entity all combinations of one such name per
// surrounding face, and keeps those that agree with the id apart from the twin parts.
std::vector<Called> FindCalled(const VYxBODY& body, const _GeomId& id)
{
    const VYxENTITY::Kind kind = GetKind(id);
    if (!body || kind == VYxENTITY::Kind::None)
        return {};
    const VYxBodyData& data = *body.GetData();
    const std::string common = CommonName(id.text.substr(1));
    std::vector<Names> occurring(data.faces.size());
    for (size_t face = 0; face < data.faces.size(); ++face) {
        std::set<std::string> known; // of many pieces that have become one again the first will do
        const auto add = [&](const std::string& name) {
            const std::string whole = CommonName(name);
            // This is only a coarse filter, as 3.a also occurs in 13.a; the comparison of the
            // whole name below decides. A second name with the same common part is kept only if
            // the id spells it out.
            if (common.find(whole) != std::string::npos &&
                (known.insert(whole).second || id.text.find(name) != std::string::npos))
                occurring[face].push_back(name);
        };
        // The face's own name comes first, so that it is the one kept when a joined name has the
        // same common part.
        add(data.faceNames[face]);
        std::ranges::for_each(data.joinedNames[face], add);
    }
    std::vector<Called> found;
    const Names& all = data.Names(kind);
    for (uint32_t i = 0; i < all.size(); ++i) {
        const VYxENTITY entity(body.GetData(), kind, i);
        const std::vector<VYxFACE> faces = vyx::get_all_faces(entity);
        // A face with no name in the id rules the entity out, and spares building the
        // combinations.
        if (std::ranges::any_of(faces, [&](const VYxFACE& face) { return occurring[face.GetIndex()].empty(); }))
            continue;
        // Begins with one empty way, which each face extends by each of its names: two faces with
        // 2 and 3 names give 6 ways.
        std::vector<Names> ways(1);
        Names own;
        for (const VYxFACE& face : faces) {
            own.push_back(data.faceNames[face.GetIndex()]);
            std::vector<Names> longer;
            for (const Names& way : ways)
                for (const std::string& name : occurring[face.GetIndex()])
                    longer.emplace_back(way).push_back(name);
            ways = std::move(longer);
        }
        // The entity's name begins with the joined names of its faces. What follows this length is
        // the "/" of a loop and the twin part, which are carried over to each way. The order of
        // the names doesn't matter for the length.
        const size_t length = Join(own).size();
        for (Names& way : ways) {
            const size_t joined =
                std::ranges::count_if(way, [&](const auto& name) { return !std::ranges::count(own, name); });
            // Names of edges and vertices are joined in sorted order, so a way must be sorted
            // before it can equal one.
            std::ranges::sort(way);
            const std::string name = Join(way) + all[i].substr(length); // it may have a twin
            if (CommonName(name) == common)
                found.push_back({entity, name, joined});
        }
    }
    // Those that borrow the fewest names from joined parts come first; equals stay in the order of
    // their index.
    std::ranges::stable_sort(found, {}, &Called::joined);
    return found;
}

} // namespace

const std::set<const VYxBodyData*>& vyx::GetLiveBodies()
{
    return LiveBodies();
}

// The names must be in the order in which MapShapes finds the faces. The steps depend on one
// another: edges get their indices from AddFace, LinkEdges needs the finished map, and telling
// faces apart needs the edges around them.
VYxBodyData::VYxBodyData(const TopoDS_Shape& bodyShape, ::Names names, uint64_t bodyOwner)
    : shape(bodyShape), owner(bodyOwner), faceNames(std::move(names))
{
    TopTools_IndexedMapOfShape faceMap, edgeMap;
    TopExp::MapShapes(shape, TopAbs_FACE, faceMap);
    faces.reserve(faceMap.Extent());
    for (int i = 1; i <= faceMap.Extent(); ++i)
        AddFace(TopoDS::Face(faceMap(i)), edgeMap);
    // Edges that belong to no face. They come after those of the faces and get an empty list of
    // faces in LinkEdges.
    for (TopExp_Explorer free(shape, TopAbs_EDGE, TopAbs_FACE); free.More(); free.Next())
        edgeMap.Add(free.Current());
    LinkEdges(edgeMap);

    // Surplus names are dropped, and faces without one get the same name, to be told apart below.
    faceNames.resize(faces.size(), "0.face");
    joinedNames.resize(faces.size());
    std::map<std::string, int> count;
    for (size_t face = 0; face < faces.size(); ++face) {
        if (faceNames[face].find(kAndJoined) == std::string::npos)
            continue;
        std::istringstream all(faceNames[face]);
        // The first part is the face's own name; the others belong to faces that have become a
        // part of it.
        std::getline(all, faceNames[face], kAndJoined);
        std::set<std::string> known{faceNames[face]}, whole{CommonName(faceNames[face])};
        for (std::string joined; std::getline(all, joined, kAndJoined);) {
            // The limit holds only for a further piece of something already known. The first name
            // with a new common part is taken in even when the list is full.
            const bool isPiece = !whole.insert(CommonName(joined)).second;
            if ((isPiece && joinedNames[face].size() >= kMostPieces) || !known.insert(joined).second)
                continue;
            joinedNames[face].push_back(joined);
            // As a face lists a joined name once, this is the number of faces that have it.
            ++count[joined];
        }
    }
    // TellTwinsApart changes faceNames run by run. Neighbours are described by this copy, or else
    // the result would depend on which names had been changed already.
    const ::Names given = faceNames;
    TellTwinsApart(faceNames, [&](uint32_t face) {
        Twin twin;
        std::set<std::string> neighbours;
        std::set<uint32_t> corners;
        for (const uint32_t loop : faceLoops[face])
            for (const uint32_t edge : loopEdges[loop]) {
                for (const uint32_t other : edgeFaces[edge])
                    if (given[other] != given[face])
                        neighbours.insert(given[other]);
                corners.insert(edgeEnds[edge].begin(), edgeEnds[edge].end());
            }
        twin.neighbours.assign(neighbours.begin(), neighbours.end());
        twin.position = MiddleOf(vertices, corners);
        return twin;
    });
    // If 5.a became 5.a~7.b, a joined 4.c that other faces have too becomes 4.c~7.b. A face that
    // had no twin adds nothing.
    for (size_t face = 0; face < faces.size(); ++face) // what has become a part of twins is told apart as they are
        for (std::string& joined : joinedNames[face])
            if (count[joined] > 1)
                joined += faceNames[face].substr(given[face].size());
    // Done last: if something above throws, the destructor doesn't run, and the pointer would stay
    // in the set.
    LiveBodies().insert(this);
}

VYxBodyData::~VYxBodyData()
{
    LiveBodies().erase(this);
}

// Adds the loops of one face and the edges not yet in the map. The face itself is added at the
// end, so until then faces.size() is its index.
void VYxBodyData::AddFace(const TopoDS_Face& face, TopTools_IndexedMapOfShape& edgeMap)
{
    std::vector<TopoDS_Wire> wires;
    const TopoDS_Wire outer = BRepTools::OuterWire(face);
    for (TopoDS_Iterator each(face); each.More(); each.Next())
        if (each.Value().ShapeType() == TopAbs_WIRE)
            wires.insert(each.Value().IsSame(outer) ? wires.begin() : wires.end(), TopoDS::Wire(each.Value()));

    for (const TopoDS_Wire& wire : wires) {
        // One wire can give several loops. The side of a cylinder has a wire of circle, seam,
        // circle, seam; without the seam, each circle forms a closed chain and becomes a loop.
        std::vector<Chain> chains;
        for (BRepTools_WireExplorer each(wire, face); each.More(); each.Next()) {
            const TopoDS_Edge& edge = each.Current();
            if (!IsModelEdge(edge, face))
                continue;
            // The flag makes the vertices follow the edge's orientation in the wire, without which
            // consecutive edges wouldn't meet.
            const TopoDS_Vertex start = TopExp::FirstVertex(edge, true), end = TopExp::LastVertex(edge, true);
            // A new chain begins after a closed one, and where a skipped edge has left a gap.
            if (chains.empty() || chains.back().IsClosed() || !chains.back().end.IsSame(start))
                chains.push_back({start, start, {}});
            chains.back().end = end;
            // The map returns the existing number for an edge that another face has brought in,
            // which is how faces come to share edges. Its numbers begin at 1, those of the tables
            // at 0. Storing the edge forward makes it independent of the face that was first.
            chains.back().edges.push_back(edgeMap.Add(edge.Oriented(TopAbs_FORWARD)) - 1);
        }
        for (const Chain& chain : JoinChains(std::move(chains))) {
            faceLoops.Add(static_cast<uint32_t>(loopFace.size()));
            loopFace.push_back(static_cast<uint32_t>(faces.size()));
            for (const uint32_t edge : chain.edges)
                loopEdges.Add(edge);
            loopEdges.Next();
        }
    }
    // Called for a face without loops too, since the lists are found by the index of the face.
    faceLoops.Next();
    faces.push_back(face);
}

// Fills the tables that lead from edges to faces and vertices and from vertices back to edges. It
// reads loopFace and loopEdges, so all faces must have been added.
void VYxBodyData::LinkEdges(const TopTools_IndexedMapOfShape& edgeMap)
{
    std::vector<std::vector<uint32_t>> facesOf(edgeMap.Extent());
    for (uint32_t loop = 0; loop < loopFace.size(); ++loop)
        for (const uint32_t edge : loopEdges[loop])
            if (facesOf[edge].empty() || facesOf[edge].back() != loopFace[loop])
                facesOf[edge].push_back(loopFace[loop]);

    TopTools_IndexedMapOfShape vertexMap;
    std::vector<std::vector<uint32_t>> edgesOf;
    for (int i = 1; i <= edgeMap.Extent(); ++i) {
        const uint32_t index = i - 1;
        edges.push_back(TopoDS::Edge(edgeMap(i)));
        for (const uint32_t face : facesOf[index])
            edgeFaces.Add(face);
        edgeFaces.Next();

        // Here the edge's own direction counts, as the same edge runs opposite ways in two
        // adjoining faces.
        const TopoDS_Vertex ends[] = {TopExp::FirstVertex(edges.back()), TopExp::LastVertex(edges.back())};
        for (int end = 0; end < 2; ++end) {
            const uint32_t vertex = vertexMap.Add(ends[end]) - 1;
            // The map gives a number just past the end only to a vertex it hasn't seen, so
            // vertices and edgesOf grow in step with it.
            if (vertex == vertices.size()) {
                vertices.push_back(ends[end]);
                edgesOf.emplace_back();
            }
            // A closed edge has the same vertex at both ends but is listed there once.
            if (edgesOf[vertex].empty() || edgesOf[vertex].back() != index)
                edgesOf[vertex].push_back(index);
            if (end == 0)
                edgeEnds.emplace_back();
            edgeEnds.back()[end] = vertex;
        }
    }
    for (const std::vector<uint32_t>& around : edgesOf) {
        for (const uint32_t edge : around)
            vertexEdges.Add(edge);
        vertexEdges.Next();
    }
}

::Names VYxBodyData::FacesAt(std::span<const uint32_t> around) const
{
    // The set leaves out repetitions and sorts, which the set_difference in Names needs and which
    // makes a joined name independent of the order of faces.
    std::set<std::string> found;
    for (const uint32_t edge : around)
        for (const uint32_t face : edgeFaces[edge])
            found.insert(faceNames[face]);
    return {found.begin(), found.end()};
}

const ::Names& VYxBodyData::Names(VYxENTITY::Kind kind) const
{
    using enum VYxENTITY::Kind;
    // Built at the first request and kept. The face names must be final by then, since later
    // changes to them wouldn't show here.
    if (kind == Edge && m_edgeNames.empty()) {
        for (uint32_t edge = 0; edge < edges.size(); ++edge)
            m_edgeNames.push_back(Join(FacesAt({&edge, 1})));
        TellTwinsApart(m_edgeNames, [this](uint32_t edge) {
            Twin twin;
            // Neighbours of an edge are the faces that touch its ends but not the edge. On a box,
            // the edge between top and front has the left and right faces as neighbours.
            Union around;
            for (const uint32_t end : edgeEnds[edge])
                around.Add(vertexEdges[end]);
            const auto own = FacesAt({&edge, 1}), all = FacesAt(around.Items());
            std::set_difference(all.begin(), all.end(), own.begin(), own.end(), std::back_inserter(twin.neighbours));
            // The middle between the ends, not on the curve; for a closed edge it is its one
            // vertex.
            twin.position = MiddleOf(vertices, {edgeEnds[edge].begin(), edgeEnds[edge].end()});
            return twin;
        });
    }
    if (kind == Vertex && m_vertexNames.empty()) {
        for (uint32_t vertex = 0; vertex < vertices.size(); ++vertex)
            m_vertexNames.push_back(Join(FacesAt(vertexEdges[vertex])));
        // Without neighbours, vertices between the same faces are numbered by position alone.
        TellTwinsApart(m_vertexNames, [this](uint32_t vertex) { return Twin{{}, BRep_Tool::Pnt(vertices[vertex])}; });
    }
    if (kind == Loop && m_loopNames.empty()) {
        for (uint32_t loop = 0; loop < loopFace.size(); ++loop)
            m_loopNames.push_back(faceNames[loopFace[loop]] + "/");
        TellTwinsApart(m_loopNames, [this](uint32_t loop) {
            std::set<uint32_t> corners;
            for (const uint32_t edge : loopEdges[loop])
                corners.insert(edgeEnds[edge].begin(), edgeEnds[edge].end());
            // The loop's own face is among these names, but as the twins here are loops of the
            // same face they all have it, and it isn't chosen.
            return Twin{FacesAt(loopEdges[loop]), MiddleOf(vertices, corners)};
        });
    }
    static const std::vector<std::string> whole{""};
    return kind == Edge     ? m_edgeNames
           : kind == Vertex ? m_vertexNames
           : kind == Loop   ? m_loopNames
           : kind == Face   ? faceNames
                            : whole;
}

// For example, the edge between the faces 3.a and 5.b has the id E3.a|5.b.
_GeomId VYxENTITY::GetId() const
{
    return m_data ? _GeomId{kLetters[size_t(m_kind)] + m_data->Names(m_kind)[m_index]} : _GeomId{};
}

// Within the same data the index decides. Across two versions of a body the name does, provided
// both have the same owner and it isn't 0. Bodies are equal only if they share their data.
bool VYxENTITY::operator==(const VYxENTITY& other) const
{
    if (m_kind != other.m_kind)
        return false;
    if (m_data == other.m_data)
        return m_index == other.m_index;
    return m_kind != Kind::Body && m_data->owner && m_data->owner == other.m_data->owner &&
           m_data->Names(m_kind)[m_index] == other.m_data->Names(m_kind)[other.m_index];
}

// From the names of the faces around, which are there without work and the same in all versions of the body.
size_t VYxENTITY::Hash() const
{
    if (!m_data)
        return 0;
    // In these cases entities with different data are unequal, so the address may enter the hash.
    if (m_kind == Kind::Body || !m_data->owner)
        return std::hash<const void*>()(m_data.get()) + m_index;
    size_t sum = m_data->owner + size_t(m_kind);
    // A sum, because the faces can be in another order in another version and equal entities must
    // have equal hashes. Edges between the same faces collide here, and the comparison separates
    // them.
    for (const VYxFACE& face : vyx::get_all_faces(*this))
        sum += std::hash<std::string>()(m_data->faceNames[face.GetIndex()]);
    return sum * 0x9e3779b97f4a7c15u;
}

TopoDS_Shape vyx::KernelShape(const VYxENTITY& entity)
{
    const auto& data = entity.GetData();
    switch (entity.GetKind()) {
    case VYxENTITY::Kind::Body:
        return data->shape;
    case VYxENTITY::Kind::Face:
        return data->faces[entity.GetIndex()];
    case VYxENTITY::Kind::Edge:
        return data->edges[entity.GetIndex()];
    case VYxENTITY::Kind::Vertex:
        return data->vertices[entity.GetIndex()];
    case VYxENTITY::Kind::Loop: {
        // Loops are made by JoinChains and needn't match a wire of the kernel, so the edges are
        // handed out in a compound.
        TopoDS_Compound edges;
        const BRep_Builder builder;
        builder.MakeCompound(edges);
        for (const uint32_t edge : data->loopEdges[entity.GetIndex()])
            builder.Add(edges, data->edges[edge]);
        return edges;
    }
    case VYxENTITY::Kind::None:
        break;
    }
    return {};
}

std::vector<VYxFACE> vyx::get_all_faces(const VYxENTITY& entity)
{
    const auto& data = entity.GetData();
    using enum VYxENTITY::Kind;
    switch (entity.GetKind()) {
    case Body:
        return SelectAll<VYxFACE>(entity, Face, data->faces.size());
    case Face:
        return {VYxFACE(entity)};
    case Edge:
        return Select<VYxFACE>(entity, Face, data->edgeFaces[entity.GetIndex()]);
    case Loop:
        return Select<VYxFACE>(entity, Face, {&data->loopFace[entity.GetIndex()], 1});
    case Vertex: {
        // Edges that meet at a vertex share faces, hence the union.
        Union faces;
        for (const uint32_t edge : data->vertexEdges[entity.GetIndex()])
            faces.Add(data->edgeFaces[edge]);
        return Select<VYxFACE>(entity, Face, faces.Items());
    }
    case None:
        break;
    }
    return {};
}

std::vector<VYxEDGE> vyx::get_all_edges(const VYxENTITY& entity)
{
    const auto& data = entity.GetData();
    using enum VYxENTITY::Kind;
    switch (entity.GetKind()) {
    case Body:
        return SelectAll<VYxEDGE>(entity, Edge, data->edges.size());
    case Face: {
        Union edges;
        for (const uint32_t loop : data->faceLoops[entity.GetIndex()])
            edges.Add(data->loopEdges[loop]);
        return Select<VYxEDGE>(entity, Edge, edges.Items());
    }
    case Edge:
        return {VYxEDGE(entity)};
    case Loop:
        return Select<VYxEDGE>(entity, Edge, data->loopEdges[entity.GetIndex()]);
    case Vertex:
        return Select<VYxEDGE>(entity, Edge, data->vertexEdges[entity.GetIndex()]);
    case None:
        break;
    }
    return {};
}

std::vector<VYxLOOP> vyx::get_all_loops(const VYxENTITY& entity)
{
    if (is_BODY(entity))
        return SelectAll<VYxLOOP>(entity, VYxENTITY::Kind::Loop, entity.GetData()->loopFace.size());
    if (entity.GetKind() == VYxENTITY::Kind::Loop)
        return {VYxLOOP(entity)};

    // Goes through the loops of all faces around the entity and keeps those that contain it. For a
    // vertex on the rim of a hole, the face with the hole gives the loop of the hole but not its
    // outer one.
    std::vector<VYxLOOP> loops;
    for (const VYxFACE& face : get_all_faces(entity))
        for (const VYxLOOP& loop :
             Select<VYxLOOP>(face, VYxENTITY::Kind::Loop, entity.GetData()->faceLoops[face.GetIndex()])) {
            const auto around = entity.GetData()->loopEdges[loop.GetIndex()];
            const auto touches = [&](uint32_t edge) {
                return is_EDGE(entity) ? edge == entity.GetIndex()
                                       : std::ranges::count(entity.GetData()->edgeEnds[edge], entity.GetIndex()) > 0;
            };
            if (is_FACE(entity) || std::any_of(around.begin(), around.end(), touches))
                loops.push_back(loop);
        }
    return loops;
}

std::vector<VYxVERTEX> vyx::get_all_vertices(const VYxENTITY& entity)
{
    if (is_BODY(entity))
        return SelectAll<VYxVERTEX>(entity, VYxENTITY::Kind::Vertex, entity.GetData()->vertices.size());
    if (is_VERTEX(entity))
        return {VYxVERTEX(entity)};
    // In the order in which the edges reach them; a vertex shared by several edges appears once.
    Union vertices;
    for (const VYxEDGE& edge : get_all_edges(entity))
        vertices.Add(entity.GetData()->edgeEnds[edge.GetIndex()]);
    return Select<VYxVERTEX>(entity, VYxENTITY::Kind::Vertex, vertices.Items());
}

// The index isn't checked and must be smaller than the number of faces.
VYxFACE vyx::get_face_at(const VYxBODY& body, size_t index)
{
    return VYxFACE(VYxENTITY(body.GetData(), VYxENTITY::Kind::Face, static_cast<uint32_t>(index)));
}

VYxEDGE vyx::get_edge_at(const VYxBODY& body, size_t index)
{
    return VYxEDGE(VYxENTITY(body.GetData(), VYxENTITY::Kind::Edge, static_cast<uint32_t>(index)));
}

VYxBODY vyx::find_owning_entity(const VYxENTITY& entity)
{
    return entity ? VYxBODY(entity.GetData()) : VYxBODY();
}

VYxFACE vyx::get_face(const VYxLOOP& loop)
{
    return loop ? get_face_at(find_owning_entity(loop), loop.GetData()->loopFace[loop.GetIndex()]) : VYxFACE();
}

VYxVERTEX vyx::get_start_vertex(const VYxEDGE& edge)
{
    // An edge has two entries here, first its start and then its end; they are the same for a
    // closed edge.
    return edge ? Select<VYxVERTEX>(edge, VYxENTITY::Kind::Vertex, edge.GetData()->edgeEnds[edge.GetIndex()]).front()
                : VYxVERTEX();
}

VYxVERTEX vyx::get_end_vertex(const VYxEDGE& edge)
{
    return edge ? Select<VYxVERTEX>(edge, VYxENTITY::Kind::Vertex, edge.GetData()->edgeEnds[edge.GetIndex()]).back()
                : VYxVERTEX();
}

// What is neither solid nor without faces counts as a surface, and so does a null body.
KUx::BodyType vyx::GetBodyType(const VYxBODY& body)
{
    return is_SolidBody(body) ? KUx::SolidBody : is_WireBody(body) ? KUx::WireBody : KUx::SurfaceBody;
}

bool vyx::is_SolidBody(const VYxBODY& body)
{
    // One solid anywhere in the shape is enough, even beside loose faces.
    return body && TopExp_Explorer(body.GetData()->shape, TopAbs_SOLID).More();
}
bool vyx::is_valid_body(const VYxBODY& body)
{
    return body && BRepCheck_Analyzer(body.GetData()->shape).IsValid();
}
// A shape without shells counts as closed.
bool vyx::IsClosed(const TopoDS_Shape& shape)
{
    for (TopExp_Explorer shell(shape, TopAbs_SHELL); shell.More(); shell.Next())
        if (!BRep_Tool::IsClosed(shell.Current()))
            return false;
    return true;
}
bool vyx::is_WireBody(const VYxBODY& body)
{
    return body && body.GetData()->faces.empty();
}

// Free edges have no face and don't count. LinkEdges lists a face once per edge, so this is about
// different faces.
bool vyx::is_boundary_edge(const VYxEDGE& edge)
{
    return edge && edge.GetData()->edgeFaces[edge.GetIndex()].size() == 1;
}

// Tells whether the edge is reversed in the first of its faces; without a face it is false.
bool vyx::runs_against_face(const VYxEDGE& edge)
{
    const std::vector<VYxFACE> faces = get_all_faces(edge);
    if (faces.empty())
        return false;
    // The stored edge has lost its orientation, so it is looked up in the face again. IsSame
    // ignores orientation and finds it either way round.
    for (TopExp_Explorer each(KernelFace(faces.front()), TopAbs_EDGE); each.More(); each.Next())
        if (each.Current().IsSame(KernelEdge(edge)))
            return each.Current().Orientation() == TopAbs_REVERSED;
    return false;
}

// A literal match in one of the bodies wins over anything that FindCalled could offer, so all
// bodies are searched for it first.
VYxENTITY vyx::find_entity(std::span<const VYxBODY> bodies, const _GeomId& id)
{
    const VYxENTITY::Kind kind = GetKind(id);
    if (kind == VYxENTITY::Kind::None)
        return {};
    const std::string name = id.text.substr(1);
    for (const VYxBODY& body : bodies) {
        if (!body)
            continue;
        const Names& all = body.GetData()->Names(kind);
        if (const auto found = std::ranges::find(all, name); found != all.end())
            return {body.GetData(), kind, static_cast<uint32_t>(found - all.begin())};
    }
    std::vector<Called> others;
    for (const VYxBODY& body : bodies)
        std::ranges::move(FindCalled(body, id), std::back_inserter(others));
    // Pairs compare their first part first, and false is less than true: a way that spells the
    // exact name is best, then the one with the fewest joined names. Among equals the earlier body
    // wins.
    const auto best = std::ranges::min_element(
        others, {}, [&](const Called& each) { return std::pair(each.name != name, each.joined); });
    return best == others.end() ? VYxENTITY() : best->entity;
}

std::vector<VYxENTITY> vyx::find_pieces(const VYxBODY& body, const _GeomId& id)
{
    // The first list takes all that the id may mean, the second only what also respects its twin
    // parts. The wider one is returned only when the narrower is empty.
    std::vector<VYxENTITY> pieces, named;
    for (const auto& [entity, name, joined] : FindCalled(body, id))
        for (std::vector<VYxENTITY>* found : {&pieces, &named})
            if ((found == &pieces || is_piece_of({id.text.front() + name}, id)) &&
                (found->empty() || found->back() != entity))
                found->push_back(entity);
    return named.empty() ? pieces : named;
}

_GeomId vyx::get_whole(const _GeomId& id)
{
    return {CommonName(id.text)};
}

// True if the piece has the same faces as the larger one and differs only by additional twin
// parts. E3.a~7.b|5.c is a piece of E3.a|5.c, but not the other way round. An id is a piece of
// itself.
bool vyx::is_piece_of(const _GeomId& piece, const _GeomId& larger)
{
    const std::string& text = piece.text;
    constexpr const char* kNext = "|/"; // where the name of the next face begins
    size_t at = 0;
    for (const char c : larger.text) {
        // The larger name goes on to its next face while the piece still has a twin part, which is
        // skipped up to the separator.
        if (std::strchr(kNext, c) && at < text.size() && text[at] == '~')
            at = std::min(text.find_first_of(kNext, at), text.size());
        if (at >= text.size() || text[at++] != c)
            return false;
    }
    // What is left over may be one twin part; a separator in it would mean a further face.
    return at == text.size() || (text[at] == '~' && text.find_first_of(kNext, at) == std::string::npos);
}

uint64_t vyx::get_owner(const VYxENTITY& entity)
{
    return entity ? entity.GetData()->owner : 0;
}

// The number at the start of the face's name, 12 for 12.side. It is 0 where there are no digits.
uint32_t vyx::get_feature(const VYxFACE& face)
{
    return face ? static_cast<uint32_t>(std::strtoul(face.GetData()->faceNames[face.GetIndex()].c_str(), nullptr, 10))
                : 0;
}

std::vector<uint32_t> vyx::get_features(const _GeomId& id)
{
    std::vector<uint32_t> features;
    // At the start the added 1 skips the letter of the id, later the separator. E3.a|5.b~7.c gives
    // 3 and 5: numbers in twin parts don't count, while repeated ones stay in.
    for (size_t start = 0; start != std::string::npos && start < id.text.size(); start = id.text.find('|', start + 1))
        features.push_back(static_cast<uint32_t>(std::strtoul(id.text.c_str() + start + 1, nullptr, 10)));
    return features;
}

uint32_t vyx::get_copy(const VYxFACE& face)
{
    if (!face)
        return 0;
    const char* name = face.GetData()->faceNames[face.GetIndex()].c_str();
    char* end = nullptr;
    std::strtoul(name, &end, 10);
    if (*end != '.')
        return 0;
    // Only a number between the dot and a colon is a copy: 12.3:side gives 3. For 12.side no
    // digits are read, end stays on the "s", and the result is 0.
    const unsigned long copy = std::strtoul(end + 1, &end, 10);
    return *end == ':' ? static_cast<uint32_t>(copy) : 0;
}

bool vyx::is_unfolded_bend_face_entity(const VYxFACE& face)
{
    return face && face.GetData()->faceNames[face.GetIndex()].find(".unfoldedBend") != std::string::npos;
}
