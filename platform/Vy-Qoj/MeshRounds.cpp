#include "Vy-Qoj/MeshRounds.h"

#include <Eigen/Dense>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr size_t kFewestSides = 6;
constexpr double kLargestTurn = std::numbers::pi / 6; // from one side to the next
constexpr double kUneven = 0.2;                       // by how much of it a length or a bend differs from the others

class ArcFinder
{
public:
    explicit ArcFinder(const VYxMeshBody& body) : m_body(body), m_topology(body.GetTopology()) {}

    std::optional<VYxMeshArc> Find(uint32_t edge)
    {
        Chain longest;
        for (const uint32_t end : m_topology.edges[edge])
            for (const uint32_t next : FindEdgesAt(end, edge))
                if (next != edge && Begin(edge, end, next))
                    if (Chain chain = Follow(edge); chain.edges.size() > longest.edges.size())
                        longest = std::move(chain);
        return longest.edges.size() >= kFewestSides ? Fit(longest) : std::nullopt;
    }

private:
    struct Chain
    {
        std::vector<uint32_t> edges{}, vertices{}; // one more than edges, also when it closes
        bool IsClosed() const { return vertices.size() > 1 && vertices.front() == vertices.back(); }
    };

    uint32_t GetOther(uint32_t edge, uint32_t vertex) const
    {
        const std::array<uint32_t, 2>& ends = m_topology.edges[edge];
        return ends[ends[0] == vertex];
    }
    PkGePoint3d At(uint32_t vertex) const { return m_body.GetPoints()[m_topology.vertices[vertex]]; }
    PkGeVector3d WayOf(uint32_t edge, uint32_t from) const { return At(GetOther(edge, from)) - At(from); }

    // Around the vertex, from face to face. The first is the given one.
    std::vector<uint32_t> FindEdgesAt(uint32_t vertex, uint32_t edge) const
    {
        std::vector<uint32_t> found{edge};
        for (size_t i = 0; i < found.size(); ++i)
            for (const uint32_t face : m_topology.edgeFaces[found[i]])
                for (const uint32_t each : m_topology.faces[face].edges)
                    if (std::ranges::count(m_topology.edges[each], vertex) && !std::ranges::count(found, each))
                        found.push_back(each);
        return found;
    }

    // As on a circle: about its axis, and as large as one over its radius. Zero where the way goes straight on.
    static PkGeVector3d GetBend(const PkGeVector3d& before, const PkGeVector3d& after)
    {
        return before.normal().crossProduct(after.normal()) * (2 / (before.length() + after.length()));
    }

    // With two edges, to which the others are compared. False when they don't meet as on a circle.
    bool Begin(uint32_t edge, uint32_t corner, uint32_t next)
    {
        const PkGeVector3d before = -WayOf(edge, corner), after = WayOf(next, corner);
        m_length = before.length();
        m_bend = GetBend(before, after);
        m_start = GetOther(edge, corner);
        const double turn = before.angleTo(after);
        return turn > 0 && turn < kLargestTurn * (1 + 1e-3) && IsLikeFirst(before, after);
    }

    bool IsLikeFirst(const PkGeVector3d& before, const PkGeVector3d& after) const
    {
        return std::abs(after.length() - m_length) <= kUneven * m_length && before.dotProduct(after) > 0 &&
               (GetBend(before, after) - m_bend).length() <= kUneven * m_bend.length();
    }

    Chain Follow(uint32_t edge)
    {
        Chain chain{{edge}, {m_start, GetOther(edge, m_start)}};
        GoOn(chain);
        if (chain.IsClosed())
            return chain;
        std::ranges::reverse(chain.edges);
        std::ranges::reverse(chain.vertices);
        m_bend = -m_bend;
        GoOn(chain);
        return chain;
    }

    void GoOn(Chain& chain) const
    {
        while (!chain.IsClosed()) {
            const uint32_t last = chain.edges.back(), corner = chain.vertices.back();
            const PkGeVector3d before = -WayOf(last, corner);
            const std::vector<uint32_t> around = FindEdgesAt(corner, last);
            const auto next = std::find_if(around.begin() + 1, around.end(), [&](uint32_t each) {
                return !std::ranges::count(chain.edges, each) && IsLikeFirst(before, WayOf(each, corner));
            });
            if (next == around.end())
                return;
            chain.edges.push_back(*next);
            chain.vertices.push_back(GetOther(*next, corner));
        }
    }

    // Through all corners; none when one of them lies beside the circle, by what can be seen of the sides.
    std::optional<VYxMeshArc> Fit(const Chain& chain) const
    {
        const size_t count = chain.edges.size() + !chain.IsClosed();
        PkGeVector3d sum, normal;
        for (size_t i = 0; i < count; ++i)
            sum = sum + At(chain.vertices[i]).asVector();
        const PkGePoint3d middle = PkGePoint3d::kOrigin + sum / double(count);
        for (size_t i = 0; i < chain.edges.size(); ++i)
            normal = normal + (At(chain.vertices[i]) - middle).crossProduct(At(chain.vertices[i + 1]) - middle);
        normal = normal.normal();

        // x² + y² = 2 a x + 2 b y + c about the middle.
        const PkGeVector3d x = normal.perpVector().normal(), y = normal.crossProduct(x);
        Eigen::MatrixX3d factors(count, 3);
        Eigen::VectorXd squares(count);
        for (size_t i = 0; i < count; ++i) {
            const PkGeVector3d way = At(chain.vertices[i]) - middle;
            const double alongX = way.dotProduct(x), alongY = way.dotProduct(y);
            factors.row(Eigen::Index(i)) << 2 * alongX, 2 * alongY, 1;
            squares[Eigen::Index(i)] = alongX * alongX + alongY * alongY;
        }
        const Eigen::Vector3d found = factors.colPivHouseholderQr().solve(squares);
        const PkGePoint3d center = middle + x * found[0] + y * found[1];
        const double radius = std::sqrt(found[2] + found[0] * found[0] + found[1] * found[1]);

        const double rise = m_length * m_length / (8 * radius); // of the circle over a side
        const double exactness = std::max(rise / 10, 1e-6 * m_body.GetBox().Diagonal());
        double angle = 0;
        for (size_t i = 0; i < count; ++i) {
            const PkGeVector3d way = At(chain.vertices[i]) - center;
            if (!(std::abs(way.length() - radius) <= exactness) || std::abs(way.dotProduct(normal)) > exactness)
                return {};
            if (i > 0)
                angle += way.angleTo(At(chain.vertices[i - 1]) - center);
        }
        const PkGeVector3d start = (At(chain.vertices.front()) - center).normal();
        VYxMeshArc arc{chain.IsClosed() ? PkGeCircArc3d(center, normal, radius)
                                        : PkGeCircArc3d(center, normal, start, radius, 0, angle),
                       chain.edges,
                       {chain.vertices.begin() + !chain.IsClosed(), chain.vertices.end() - 1}};
        std::ranges::sort(arc.edges);
        return arc;
    }

    const VYxMeshBody& m_body;
    const VYxMeshTopology& m_topology;
    double m_length = 0; // of the edge with which the search begins
    PkGeVector3d m_bend; // where it meets the next one
    uint32_t m_start = 0;
};
} // namespace

std::optional<VYxMeshArc> vyx::find_arc(const VYxMeshEDGE& edge)
{
    if (!edge)
        return {};
    const VYxMeshTopology& topology = edge.body.GetTopology();
    const auto [one, other] = topology.edgeFaces[edge.index];
    if (one != other && topology.faces[one].normal.angleTo(topology.faces[other].normal) < kLargestTurn)
        return {}; // within something round, such as a ball, whose size it doesn't tell
    return ArcFinder(edge.body).Find(edge.index);
}

std::optional<VYxMeshCylinder> vyx::find_cylinder(const VYxMeshFACE& face)
{
    constexpr size_t kMostEdges = 32; // a strip has few, and the search takes long for each
    if (!face)
        return {};
    const VYxMeshTopology& topology = face.body.GetTopology();
    const std::vector<uint32_t>& edges = topology.faces[face.index].edges;
    for (size_t i = 0; i < edges.size() && edges.size() <= kMostEdges; ++i) {
        const std::optional<VYxMeshArc> arc = find_arc({face.body, edges[i]});
        const auto isStrip = [&](uint32_t each) {
            return std::abs(topology.faces[each].normal.dotProduct(arc->curve.normal())) < 1e-3;
        };
        if (!arc || !isStrip(face.index))
            continue;
        VYxMeshCylinder cylinder{{arc->curve.center(), arc->curve.normal()}, arc->curve.radius(), {}};
        for (const uint32_t edge : arc->edges)
            std::ranges::copy_if(topology.edgeFaces[edge], std::back_inserter(cylinder.faces), isStrip);
        std::ranges::sort(cylinder.faces);
        cylinder.faces.erase(std::ranges::unique(cylinder.faces).begin(), cylinder.faces.end());
        return cylinder;
    }
    return {};
}
