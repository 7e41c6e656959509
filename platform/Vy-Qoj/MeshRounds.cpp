/*
 * Recognises circles and cylinders in a triangle mesh and gives smooth normals to what is bent.
 * One search serves both shapes: RoundFinder walks from joint to joint while the sides bend alike,
 * and takes the neighbours from a function, so it can follow edges from vertex to vertex or cross
 * strips from edge to edge. FitCircle then turns the chain into an exact circle or refuses it.
 * RoundsOfMesh supplies the neighbours from the topology of the body and collects the edges or
 * faces that belong to the result. The free functions make such an object for a single call and
 * keep nothing afterwards.
 */
#include "Vy-Qoj/MeshRounds.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Groups.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

#include <Eigen/Dense>

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>

namespace {
// A chain needs more joints than this, so at least five, which bound four sides. A quarter of a
// circle in three steps of 30° has four joints and is left alone.
constexpr size_t kFewestSides = 4;                    // as of a rounded corner
// Twelve equal sides turn by 30° and still pass as a circle, while a hexagon turns by 60° and
// stays a hexagon.
constexpr double kLargestTurn = std::numbers::pi / 6; // from one side to the next
constexpr double kUneven = 0.2;                       // by how much of it a bend differs from the others
constexpr double kFlat = 1.7;                         // times as long as the others is what was cut off
// This leaves about 0.08° between the two directions.
constexpr double kAlong = 1 - 1e-6;                   // the cosine between parallel edges

// Where two sides meet: a vertex between edges, or an edge between the strips of a cylinder.
struct Joint
{
    // Tells whether two joints are the same one; their places aren't compared for that.
    uint32_t number;
    uint32_t way; // the edge that led there, or the strip to which it leads
    PkGePoint3d place;
};
using Chain = std::vector<Joint>; // the last one is the first one again when it closes

// The size has to be tested first: Find asks this of an empty chain, which has no front, and a
// single joint would be equal to itself.
bool IsClosed(const Chain& chain)
{
    return chain.size() > 2 && chain.front().number == chain.back().number;
}

// Follows sides as long as they bend like those of a circle.
class RoundFinder
{
public:
    using Next = std::function<std::vector<Joint>(const Joint&)>;
    explicit RoundFinder(Next next) : m_next(std::move(next)) {}

    // The sides to which that between these joints belongs; empty when it is no part of a circle.
    Chain Find(const Joint& one, const Joint& other)
    {
        // The first two sides fix the bend for a whole walk, so the given side is tried in both
        // directions with each neighbour at its end. The longest chain wins, and once one closes
        // no other is begun.
        Chain longest;
        for (const auto& [start, end] : {std::pair(one, other), std::pair(other, one)})
            for (const Joint& next : GetNext(end))
                if (!IsClosed(longest) && Begin(end.place - start.place, next.place - end.place))
                    if (Chain chain = Follow({start, end}); chain.size() > longest.size())
                        longest = std::move(chain);
        if (longest.size() <= kFewestSides)
            return {};
        // A long chord passes the test of the bend, as its larger turn is divided by its larger
        // length, so its length is tested here against the mean, in which long sides weigh more.
        // Ten sides of 1 and the given one of 2 make 14 / 12 = 1.17, times 1.7 is 1.98, and the 2
        // is refused. The short sides of the same chain still get their circle when they are asked
        // for.
        double length = 0, squares = 0;
        for (size_t i = 1; i < longest.size(); ++i) {
            const double each = longest[i].place.distanceTo(longest[i - 1].place);
            length += each;
            squares += each * each;
        }
        return one.place.distanceTo(other.place) > kFlat * squares / length ? Chain() : longest;
    }

private:
    // At the tip of a cone each pair of its many edges asks anew.
    const std::vector<Joint>& GetNext(const Joint& joint)
    {
        // The place isn't part of the key: within one search it follows from the number.
        const auto [known, isNew] = m_known.try_emplace({joint.number, joint.way});
        if (isNew)
            known->second = m_next(joint);
        // A map doesn't move its entries, so the list that Find is walking through stays valid
        // while Follow adds others.
        return known->second;
    }

    // About the axis of the circle, and as large as one over its radius. Zero where the way goes straight on.
    static PkGeVector3d GetBend(const PkGeVector3d& before, const PkGeVector3d& after)
    {
        // The cross product of the two directions is as long as the sine of the turn, and is
        // divided by the mean length. Twelve sides of 1 give 0.5, near to one over their radius of
        // 1.93, which is 0.52.
        return before.normal().crossProduct(after.normal()) * (2 / (before.length() + after.length()));
    }

    // With two sides, to which the others are compared.
    bool Begin(const PkGeVector3d& before, const PkGeVector3d& after)
    {
        // IsShort and GoesOn read this bend, so it is set before they are asked. A zero bend must
        // be refused: any length would count as short, and GoOn divides by it.
        m_bend = GetBend(before, after);
        return !m_bend.isZeroLength() && IsShort(before) && GoesOn(before, after);
    }

    bool IsShort(const PkGeVector3d& side) const
    {
        // For equal sides the product is the sine of the turn: 0.5 with twelve of them, below the
        // limit of 0.518, but 0.54 with eleven. The last factor leaves room for rounded
        // coordinates.
        return side.length() * m_bend.length() <= 2 * std::sin(kLargestTurn / 2) * (1 + 1e-3);
    }

    bool GoesOn(const PkGeVector3d& before, const PkGeVector3d& after) const
    {
        // Beyond 90° the sine gets smaller again, so the dot product has to refuse such turns.
        // Bends are compared as vectors, which refuses a way that curves back or tilts far out of
        // the plane, not just one with another radius.
        return IsShort(after) && before.dotProduct(after) > 0 &&
               (GetBend(before, after) - m_bend).length() <= kUneven * m_bend.length();
    }

    Chain Follow(Chain chain)
    {
        // Grows the chain at its end, then turns it round to grow it at its start. Walking
        // backwards changes the sign of the cross product, so the bend must be turned together
        // with the chain, or nothing would go on from there.
        GoOn(chain);
        if (IsClosed(chain))
            return chain;
        std::ranges::reverse(chain);
        m_bend = -m_bend;
        GoOn(chain);
        return chain;
    }

    void GoOn(Chain& chain)
    {
        // With a bend of 1/10 this is 78.5, a quarter more than the circumference of 62.8, because
        // sides that bend 20 % less still pass and may belong to a larger circle.
        const double longest = 2 * std::numbers::pi / ((1 - kUneven) * m_bend.length()); // a spring goes on and on
        for (double length = 0; !IsClosed(chain) && length < longest;) {
            const PkGePoint3d last = chain.back().place;
            const PkGeVector3d before = last - chain[chain.size() - 2].place;
            const std::vector<Joint>& all = GetNext(chain.back());
            const auto next = std::ranges::find_if(all, [&](const Joint& each) {
                // The first joint is left out here, so that the chain may come back to it and
                // close. A way to one of the others is refused.
                return std::ranges::none_of(chain.begin() + 1, chain.end(),
                                            [&](const Joint& known) { return known.number == each.number; }) &&
                       GoesOn(before, each.place - last);
            });
            if (next == all.end())
                return;
            chain.push_back(*next);
            length += next->place.distanceTo(last);
        }
    }

    const Next m_next;
    std::map<std::pair<uint32_t, uint32_t>, std::vector<Joint>> m_known; // by number and way
    PkGeVector3d m_bend;
};

// Through all joints; none when one of them lies beside the circle, by what can be seen of the sides.
std::optional<PkGeCircArc3d> FitCircle(Chain chain, double exactness)
{
    // A closed chain names its first joint twice, which would give that corner double weight in
    // the middle and in the fit.
    const size_t count = chain.size() - IsClosed(chain);
    PkGeVector3d sum, normal;
    for (size_t i = 0; i < count; ++i)
        sum = sum + chain[i].place.asVector();
    const PkGePoint3d middle = PkGePoint3d::kOrigin + sum / double(count);
    double length = 0;
    for (size_t i = 1; i < chain.size(); ++i) {
        // Each product is twice the area of the triangle with the middle, so short sides with much
        // noise hardly tilt the sum.
        normal = normal + (chain[i - 1].place - middle).crossProduct(chain[i].place - middle);
        length += chain[i].place.distanceTo(chain[i - 1].place);
    }
    normal = normal.normal();
    // Upwards, as on most solids: the order of the facets tells nothing, and all holes of a flange look the same way.
    constexpr double kLevel = 1e-3;
    // The first part that isn't close to zero decides, in the order z, y, x: (0, -1, 0) becomes
    // (0, 1, 0). The chain is turned as well, so that it still goes counterclockwise about the
    // normal. It is a copy, and the caller's order stays.
    const double up = std::abs(normal.z) > kLevel ? normal.z : std::abs(normal.y) > kLevel ? normal.y : normal.x;
    if (up < 0) {
        normal = -normal;
        std::ranges::reverse(chain);
    }

    // x² + y² = 2 a x + 2 b y + c about the middle.
    const PkGeVector3d x = normal.perpVector().normal(), y = normal.crossProduct(x);
    // One row for each corner and three unknowns. There are more corners than that, so the
    // solution is the one with the least squares.
    Eigen::MatrixX3d factors(count, 3);
    Eigen::VectorXd squares(count);
    for (size_t i = 0; i < count; ++i) {
        const PkGeVector3d way = chain[i].place - middle;
        const double alongX = way.dotProduct(x), alongY = way.dotProduct(y);
        factors.row(Eigen::Index(i)) << 2 * alongX, 2 * alongY, 1;
        squares[Eigen::Index(i)] = alongX * alongX + alongY * alongY;
    }
    const Eigen::Vector3d found = factors.colPivHouseholderQr().solve(squares);
    PkGePoint3d center = middle + x * found[0] + y * found[1];
    // The third unknown is r² - a² - b², from which the radius comes back: a = 3, b = 4 and c = 0
    // give 5.
    double radius = std::sqrt(found[2] + found[0] * found[0] + found[1] * found[1]);
    // No more digits than the file has: who takes over a diameter wants 8 mm, not 8.00000037 mm.
    const double digits = std::pow(10, std::ceil(1 - std::log10(exactness)));
    // An exactness of 0.001 makes the factor 10000, so the steps are 0.0001, a tenth of what the
    // corners are later allowed to be off.
    for (double* each : {&center.x, &center.y, &center.z, &radius})
        *each = std::round(*each * digits) / digits;

    const double side = length / double(chain.size() - 1);
    // A side of 2 on a radius of 10 is 4 / 80 = 0.05 away from the circle at its middle. Corners
    // may be off by a tenth of that, 0.005, if the flatness of the mesh doesn't allow more.
    const double rise = side * side / (8 * radius); // of the circle over a side
    exactness = std::max(exactness, rise / 10);
    double angle = 0;
    for (size_t i = 0; i < count; ++i) {
        const PkGeVector3d way = chain[i].place - center;
        // Written with a negation so that a radius that isn't a number, from the root of something
        // negative, is refused too. The second test finds corners outside the plane.
        if (!(std::abs(way.length() - radius) <= exactness) || std::abs(way.dotProduct(normal)) > exactness)
            return {};
        if (i > 0)
            angle += way.angleTo(chain[i - 1].place - center);
    }
    return IsClosed(chain) ? PkGeCircArc3d(center, normal, radius)
                           : PkGeCircArc3d(center, normal, (chain.front().place - center).normal(), radius, 0, angle);
}

// Keeps references to the body and its topology, so the body has to outlive it.
class RoundsOfMesh
{
public:
    explicit RoundsOfMesh(const VYxMeshBody& body) : m_body(body), m_topology(body.GetTopology()) {}

    std::optional<VYxMeshArc> FindArc(uint32_t edge) const
    {
        const Chain chain = FollowEdges(edge);
        if (chain.empty() || IsWithinRound(edge, chain))
            return {};
        const std::optional<PkGeCircArc3d> circle = FitCircle(chain, m_body.GetFlatness());
        if (!circle)
            return {};
        VYxMeshArc arc{*circle, {}, {}};
        // Both joints of the given edge carry its number, so it comes twice until SortOnce. Sorted
        // lists also make arcs equal that were found from different edges of the same chain.
        for (const Joint& each : chain)
            arc.edges.push_back(each.way);
        SortOnce(arc.edges);
        // A closed chain of 13 joints has 12 inner vertices, an open one of 5 has 3, as its two
        // ends don't count.
        for (size_t i = IsClosed(chain) ? 0 : 1; i + 1 < chain.size(); ++i)
            arc.inner.push_back(chain[i].number);
        return arc;
    }

    std::optional<VYxMeshCylinder> FindCylinder(uint32_t face) const
    {
        for (const uint32_t edge : m_topology.faces[face].edges) {
            if (!IsBlunt(edge) || !FollowEdges(edge).empty()) // such as on a ball
                continue;
            // A plane at right angles to the edge cuts the strips in a polygon, whose corners lie
            // on the edges between them. That polygon is what has to be round.
            const PkGePlane across(vyx::edge_mid_len_position({m_body, edge}), WayOf(edge));
            const auto next = [&](const Joint& joint) { return GoThrough(joint, across); };
            // The first step goes through the face itself. The joint on the given edge then has to
            // lead to the strip beyond, because Find also goes on from there in the other
            // direction.
            const std::vector<Joint> other = next({edge, face, across.pointOnPlane()});
            const Chain chain =
                other.empty() ? Chain()
                              : RoundFinder(next).Find({edge, GetBeyond(edge, face), across.pointOnPlane()}, other[0]);
            if (chain.empty())
                continue;
            if (const std::optional<PkGeCircArc3d> circle = FitCircle(chain, m_body.GetFlatness()))
                return Collect(face, *circle);
        }
        return {};
    }

    bool IsBlunt(uint32_t edge) const
    {
        const auto [one, other] = m_topology.edgeFaces[edge];
        // An edge with the same face on both sides counts as sharp. The factor lets a cylinder of
        // twelve strips pass, whose normals are exactly 30° apart.
        return one != other &&
               m_topology.faces[one].normal.angleTo(m_topology.faces[other].normal) < kLargestTurn * (1 + 1e-3);
    }

private:
    static void SortOnce(std::vector<uint32_t>& numbers)
    {
        std::ranges::sort(numbers);
        numbers.erase(std::ranges::unique(numbers).begin(), numbers.end());
    }

    PkGePoint3d At(uint32_t vertex) const { return m_body.GetPoints()[m_topology.vertices[vertex]]; }
    PkGeVector3d WayOf(uint32_t edge) const
    {
        return (At(m_topology.edges[edge][1]) - At(m_topology.edges[edge][0])).normal();
    }
    uint32_t GetBeyond(uint32_t edge, uint32_t face) const
    {
        const std::array<uint32_t, 2>& faces = m_topology.edgeFaces[edge];
        // The comparison serves as the index: of {7, 9} it takes the second for face 7 and the
        // first for face 9.
        return faces[faces[0] == face];
    }

    // --- Along edges

    // Around the vertex, from face to face. The first is the given one.
    std::vector<uint32_t> FindEdgesAt(uint32_t vertex, uint32_t edge) const
    {
        // The list grows while it is walked through, hence the index instead of iterators.
        std::vector<uint32_t> found{edge};
        for (size_t i = 0; i < found.size(); ++i)
            for (const uint32_t face : m_topology.edgeFaces[found[i]])
                for (const uint32_t each : m_topology.faces[face].edges)
                    if (std::ranges::count(m_topology.edges[each], vertex) && !std::ranges::count(found, each))
                        found.push_back(each);
        return found;
    }

    Chain FollowEdges(uint32_t edge) const
    {
        const auto next = [&](const Joint& joint) {
            std::vector<Joint> joints;
            for (const uint32_t each : FindEdgesAt(joint.number, joint.way))
                if (each != joint.way) {
                    const std::array<uint32_t, 2>& ends = m_topology.edges[each];
                    const uint32_t other = ends[ends[0] == joint.number];
                    joints.push_back({other, each, At(other)});
                }
            return joints;
        };
        const auto [start, end] = m_topology.edges[edge];
        return RoundFinder(next).Find({start, edge, At(start)}, {end, edge, At(end)});
    }

    // Such as on a ball, whose size it doesn't tell: other circles cross it.
    bool IsWithinRound(uint32_t edge, const Chain& chain) const
    {
        // A sharp edge, such as the rim of a hole, may keep its circle whatever else meets it.
        if (!IsBlunt(edge))
            return false;
        for (const uint32_t end : m_topology.edges[edge])
            for (const uint32_t each : FindEdgesAt(end, edge)) {
                if (std::ranges::count(chain, each, &Joint::way))
                    continue;
                const Chain across = FollowEdges(each);
                // An open chain that merely ends at this vertex doesn't count; it has to go on
                // through it.
                if (!across.empty() &&
                    (IsClosed(across) || (across.front().number != end && across.back().number != end)))
                    return true;
            }
        return false;
    }

    // --- Across strips

    // To where the plane leaves the strip; nowhere when that isn't along the axis.
    std::vector<Joint> GoThrough(const Joint& entry, const PkGePlane& across) const
    {
        std::vector<Joint> found;
        for (const uint32_t edge : m_topology.faces[entry.way].edges) {
            const PkGePoint3d start = At(m_topology.edges[edge][0]), end = At(m_topology.edges[edge][1]);
            const double before = across.signedDistanceTo(start), after = across.signedDistanceTo(end);
            // An end right on the plane counts as above it. The signs differ after this test, so
            // the division below can't be by zero.
            if (edge == entry.number || (before < 0) == (after < 0))
                continue;
            // With -1 before and 3 after, the place is a quarter of the way along the edge.
            const PkGePoint3d place = start + (end - start) * (before / (before - after));
            // The nearest crossing wins, since a strip with a hole or a notch is crossed more than
            // twice.
            if (found.empty() || place.distanceTo(entry.place) < found[0].place.distanceTo(entry.place))
                found = {{edge, GetBeyond(edge, entry.way), place}};
        }
        const bool isAlong = !found.empty() && std::abs(WayOf(found[0].number).dotProduct(across.normal())) > kAlong;
        return isAlong ? found : std::vector<Joint>();
    }

    // With all strips that hang together, also beside and behind a hole in it.
    VYxMeshCylinder Collect(uint32_t face, const PkGeCircArc3d& circle) const
    {
        VYxMeshCylinder cylinder{{circle.center(), circle.normal()}, circle.radius(), {face}};
        // The list grows as strips are found, so the search spreads from the first face until no
        // neighbour fits.
        for (size_t i = 0; i < cylinder.faces.size(); ++i)
            for (const uint32_t edge : m_topology.faces[cylinder.faces[i]].edges) {
                const uint32_t beyond = GetBeyond(edge, cylinder.faces[i]);
                if (!std::ranges::count(cylinder.faces, beyond) && IsStrip(beyond, cylinder))
                    cylinder.faces.push_back(beyond);
            }
        std::ranges::sort(cylinder.faces);
        return cylinder;
    }

    bool IsStrip(uint32_t face, const VYxMeshCylinder& cylinder) const
    {
        const PkGeVector3d& normal = m_topology.faces[face].normal;
        const auto isOnCylinder = [&](uint32_t vertex) {
            const PkGeVector3d out = At(vertex) - cylinder.axis.closestPointTo(At(vertex));
            // With twelve strips the way out to a corner is 15° off the normal, which is the
            // limit. A wider flat has its corners on the cylinder too, but fails by this angle.
            // The absolute value admits holes as well as shafts.
            return std::abs(out.length() - cylinder.radius) <= 0.01 * cylinder.radius &&
                   std::abs(out.normal().dotProduct(normal)) >= std::cos(kLargestTurn / 2) * (1 - 1e-3);
        };
        return std::abs(normal.dotProduct(cylinder.axis.direction())) < 1e-3 &&
               std::ranges::all_of(
                   m_topology.faces[face].edges,
                   [&](uint32_t edge) { return std::ranges::all_of(m_topology.edges[edge], isOnCylinder); });
    }

    const VYxMeshBody& m_body;
    const VYxMeshTopology& m_topology;
};
} // namespace

std::optional<VYxMeshArc> vyx::find_arc(const VYxMeshEDGE& edge)
{
    return edge ? RoundsOfMesh(edge.body).FindArc(edge.index) : std::nullopt;
}

std::optional<VYxMeshCylinder> vyx::find_cylinder(const VYxMeshFACE& face)
{
    return face ? RoundsOfMesh(face.body).FindCylinder(face.index) : std::nullopt;
}

std::unique_ptr<PkGeEntity3d> vyx::make_surface(const VYxMeshCylinder& cylinder)
{
    // The radius also serves as the height, so both pass the test of sizes together.
    const VYxBODY body =
        vyx::create_cylinder(cylinder.axis.pointOnLine(), cylinder.axis.direction(), cylinder.radius, cylinder.radius);
    const std::vector<VYxFACE> faces = vyx::get_all_faces(body);
    const auto side = std::ranges::find_if(faces, &vyx::is_CylindricalFace);
    return side == faces.end() ? nullptr : vyx::make_surface(*side);
}

bool vyx::is_sharp(const VYxMeshEDGE& edge)
{
    return edge && !RoundsOfMesh(edge.body).IsBlunt(edge.index);
}

std::vector<std::array<PkGePoint3d, 2>> vyx::get_sharp_edges(const VYxMeshBody& body)
{
    const RoundsOfMesh rounds(body);
    std::vector<std::array<PkGePoint3d, 2>> sharp;
    for (uint32_t edge = 0; edge < body.GetTopology().edges.size(); ++edge)
        if (!rounds.IsBlunt(edge))
            sharp.push_back({get_position(get_start_vertex({body, edge})), get_position(get_end_vertex({body, edge}))});
    return sharp;
}

VYxSmoothFacets vyx::get_smooth_facets(const VYxMeshBody& body)
{
    const RoundsOfMesh rounds(body);
    const VYxMeshTopology& topology = body.GetTopology();
    // Faces joined over blunt edges form a group, also when their first and last are far from
    // parallel.
    VYxGroups bent(topology.faces.size()); // those that go over into each other
    for (uint32_t edge = 0; edge < topology.edges.size(); ++edge)
        if (rounds.IsBlunt(edge))
            bent.Join(topology.edgeFaces[edge][0], topology.edgeFaces[edge][1]);

    VYxSmoothFacets smooth;
    std::map<std::pair<uint32_t, uint32_t>, uint32_t> known;
    for (uint32_t i = 0; i < 3 * body.CountFacets(); ++i) {
        const std::array<PkGePoint3d, 3> facet = body.GetFacet(i / 3);
        const PkGePoint3d &here = facet[i % 3], &next = facet[(i + 1) % 3], &last = facet[(i + 2) % 3];
        const uint32_t face = topology.facetFaces[i / 3];
        const auto number = static_cast<uint32_t>(smooth.points.size());
        // A corner gets one point for each group that meets there. On a cube that makes 8 times 3,
        // or 24 points, and keeps its edges sharp.
        const auto [point, isNew] = known.try_emplace({body.GetCorners()[i], bent.Find(face)}, number);
        if (isNew) {
            smooth.points.push_back(here);
            smooth.normals.emplace_back();
        }
        PkGeVector3d& normal = smooth.normals[point->second];
        // Weighted by the angle at the corner, so it doesn't matter how a face is divided: two
        // facets with 45° there count as much as one with 90°.
        normal = normal + topology.faces[face].normal * (next - here).angleTo(last - here);
        smooth.corners.push_back(point->second);
    }
    return smooth;
}

namespace {
constexpr std::string_view kWholeRound = "round";
}

_GeomId vyx::get_round_id(const VYxMeshENTITY& piece)
{
    return {piece.GetId().text.append(kWholeRound)};
}

bool vyx::is_round_id(const _GeomId& id)
{
    return id.text.ends_with(kWholeRound);
}

std::unique_ptr<PkGeEntity3d> vyx::make_round(const VYxMeshENTITY& piece)
{
    // Asked as an edge first, and as a face when that gives no arc.
    if (const std::optional<VYxMeshArc> arc = find_arc(VYxMeshEDGE(piece)))
        return arc->curve.copy();
    const std::optional<VYxMeshCylinder> cylinder = find_cylinder(VYxMeshFACE(piece));
    return cylinder ? make_surface(*cylinder) : nullptr;
}
