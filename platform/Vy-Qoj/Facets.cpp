#include "Vy-Qoj/Facets.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Groups.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepAdaptor_Surface.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_Copy.hxx>
#include <BRep_Tool.hxx>
#include <BVH_BoxSet.hxx>
#include <BVH_PairDistance.hxx>
#include <Bnd_Box.hxx>
#include <GCPnts_TangentialDeflection.hxx>
#include <Poly_PolygonOnTriangulation.hxx>
#include <Poly_Triangulation.hxx>
#include <TopExp_Explorer.hxx>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <ranges>
#include <set>

// --- Of what is measured ---------------------------------------------------------------------------------------------

VYxFacets::VYxFacets(const VYxMeshBody& mesh, const PkGeMatrix3d& place)
{
    std::vector<gp_XYZ> points;
    for (const PkGePoint3d& point : mesh.GetPoints())
        points.push_back(vyx::Point(place * point).XYZ());
    const std::vector<uint32_t>& corners = mesh.GetCorners();
    for (size_t i = 0; i < corners.size(); i += 3)
        m_all.push_back({{points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]}, {}});
}

namespace {
// The triangles and lines that stand for pieces of the kernel, each with how far those may lie from it.
class FacetMaker
{
public:
    FacetMaker(std::vector<VYxFacet>& facets, const TopoDS_Shape& piece, bool isFine) : m_facets(facets)
    {
        Bnd_Box box;
        BRepBndLib::Add(piece, box, false);
        // A ball would have so many of the finest that it takes seconds.
        const double fineness = !isFine ? 1e-3 : IsBentTwice(piece) ? 1e-4 : 1e-5; // as a share of the size
        m_fine = std::max(fineness * std::sqrt(box.SquareExtent()), vyx::get_resabs());
        TopTools_IndexedMapOfShape parts;
        TopExp::MapShapes(piece, TopAbs_FACE, parts);
        if (parts.IsEmpty())
            TopExp::MapShapes(piece, TopAbs_EDGE, parts);
        else
            vyx::MeshKernelShape(piece, m_fine, kTurn);
        for (int i = 1; i <= parts.Extent(); ++i)
            if (parts(i).ShapeType() == TopAbs_FACE)
                AddFace(TopoDS::Face(parts(i)));
            else
                AddEdge(TopoDS::Edge(parts(i)), parts(i));
        if (parts.IsEmpty() && piece.ShapeType() == TopAbs_VERTEX) {
            const gp_XYZ point = BRep_Tool::Pnt(TopoDS::Vertex(piece)).XYZ();
            Add({point, point, point}, {}, 0);
        }
    }

private:
    static constexpr double kTurn = 0.2; // from one piece of a curve to the next

    static bool IsBentTwice(const TopoDS_Shape& piece)
    {
        for (TopExp_Explorer face(piece, TopAbs_FACE); face.More(); face.Next()) {
            const GeomAbs_SurfaceType type = BRepAdaptor_Surface(TopoDS::Face(face.Current()), false).GetType();
            if (type != GeomAbs_Plane && type != GeomAbs_Cylinder && type != GeomAbs_Cone)
                return true;
        }
        return false;
    }

    void Add(const std::array<gp_XYZ, 3>& corners, const TopoDS_Shape& surface, double aside)
    {
        const double reach = aside > vyx::get_resabs() / 10 ? 2 * std::min(aside, m_fine) : 0;
        m_facets.push_back({corners, reach > 0 ? surface : TopoDS_Shape(), reach});
    }

    void AddFace(const TopoDS_Face& face)
    {
        TopLoc_Location place;
        const opencascade::handle<Poly_Triangulation> mesh = BRep_Tool::Triangulation(face, place);
        const BRepAdaptor_Surface surface(face, false);
        const bool isFlat = surface.GetType() == GeomAbs_Plane;
        const Rim rim = isFlat && mesh ? FindRim(face, mesh, place) : Rim();
        for (int i = 1; mesh && i <= mesh->NbTriangles(); ++i) {
            std::array<int, 3> nodes;
            mesh->Triangle(i).Get(nodes[0], nodes[1], nodes[2]);
            std::array<gp_XYZ, 3> corners;
            for (int corner = 0; corner < 3; ++corner)
                corners[corner] = mesh->Node(nodes[corner]).Transformed(place).XYZ();
            const bool isAtRim = std::ranges::count_if(nodes, [&](int node) { return rim.nodes.contains(node); }) > 1;
            double aside = !isFlat ? m_fine : isAtRim ? rim.aside : 0;
            if (!isFlat && mesh->HasUVNodes()) {
                const auto at = [&](int corner) { return mesh->UVNode(nodes[corner % 3]).XY(); };
                const auto measure = [&](const gp_XY& where, const gp_XYZ& point) {
                    return (surface.Value(where.X(), where.Y()).XYZ() - point).Modulus();
                };
                aside = measure((at(0) + at(1) + at(2)) / 3, (corners[0] + corners[1] + corners[2]) / 3);
                for (int side = 0; side < 3; ++side)
                    aside = std::max(
                        aside, measure((at(side) + at(side + 1)) / 2, (corners[side] + corners[(side + 1) % 3]) / 2));
            }
            Add(corners, face, aside);
        }
    }

    // Of a flat face: the nodes on edges that aren't straight, and how far those lie beside the triangles.
    struct Rim
    {
        std::set<int> nodes;
        double aside = 0;
    };
    static Rim FindRim(const TopoDS_Face& face, const opencascade::handle<Poly_Triangulation>& mesh,
                       const TopLoc_Location& place)
    {
        Rim rim;
        TopTools_IndexedMapOfShape edges;
        TopExp::MapShapes(face, TopAbs_EDGE, edges);
        for (int i = 1; i <= edges.Extent(); ++i) {
            const BRepAdaptor_Curve curve(TopoDS::Edge(edges(i)));
            const auto line = BRep_Tool::PolygonOnTriangulation(curve.Edge(), mesh, place);
            if (line.IsNull() || !line->HasParameters() || curve.GetType() == GeomAbs_Line)
                continue;
            for (int node = 1; node <= line->NbNodes(); ++node) {
                rim.nodes.insert(line->Node(node));
                if (node > 1)
                    rim.aside = std::max(rim.aside, GetAside(curve, line->Parameter(node - 1), line->Parameter(node)));
            }
        }
        return rim;
    }

    static double GetAside(const BRepAdaptor_Curve& curve, double start, double end) // of a line between both
    {
        return (curve.Value((start + end) / 2).XYZ() - (curve.Value(start).XYZ() + curve.Value(end).XYZ()) / 2)
            .Modulus();
    }

    void AddEdge(const TopoDS_Edge& edge, const TopoDS_Shape& surface)
    {
        if (BRep_Tool::Degenerated(edge))
            return;
        const BRepAdaptor_Curve curve(edge);
        const GCPnts_TangentialDeflection points(curve, kTurn, m_fine);
        for (int i = 1; i < points.NbPoints(); ++i) {
            const gp_XYZ start = points.Value(i).XYZ(), end = points.Value(i + 1).XYZ();
            Add({start, end, end}, surface, GetAside(curve, points.Parameter(i), points.Parameter(i + 1)));
        }
    }

    std::vector<VYxFacet>& m_facets;
    double m_fine; // so near they come
};

void AddPieces(std::vector<VYxFacet>& facets, const std::vector<TopoDS_Shape>& pieces, bool areFine)
{
    for (const TopoDS_Shape& piece : pieces)
        vyx::Try([&] {
            FacetMaker(facets, BRepBuilderAPI_Copy(piece, false).Shape(), areFine); // others keep their triangles
            return true;
        });
}
} // namespace

VYxFacets::VYxFacets(const std::vector<TopoDS_Shape>& pieces)
{
    AddPieces(m_all, pieces, false);
}

VYxFacets VYxFacets::Refine(const std::vector<const VYxFacet*>& facets)
{
    VYxFacets refined;
    TopTools_IndexedMapOfShape surfaces;
    for (const VYxFacet* facet : std::set(facets.begin(), facets.end()))
        if (facet->surface.IsNull())
            refined.m_all.push_back(*facet);
        else
            surfaces.Add(facet->surface);
    AddPieces(refined.m_all, {surfaces.cbegin(), surfaces.cend()}, true);
    return refined;
}

BBox VYxFacets::GetBox() const
{
    BBox box;
    for (const VYxFacet& facet : m_all)
        for (const gp_XYZ& corner : facet.corners)
            box.Extend(vyx::Point(gp_Pnt(corner)));
    return box;
}

std::vector<gp_Pnt> VYxFacets::FindShells() const
{
    constexpr size_t kMost = 100; // in some files no facets hang together
    std::vector<uint32_t> order(3 * m_all.size());
    std::iota(order.begin(), order.end(), 0);
    const auto at = [&](uint32_t corner) { return m_all[corner / 3].corners[corner % 3]; };
    const auto key = [&](uint32_t corner) { return std::array{at(corner).X(), at(corner).Y(), at(corner).Z()}; };
    std::ranges::sort(order, {}, key);
    VYxGroups shells(order.size()); // of corners: those of a facet, and those that are the same point
    for (uint32_t i = 1; i < order.size(); ++i) {
        shells.Join(i, i - i % 3);
        if (key(order[i]) == key(order[i - 1]))
            shells.Join(order[i], order[i - 1]);
    }
    std::vector<gp_Pnt> points;
    for (uint32_t corner = 0; corner < order.size() && points.size() < kMost; ++corner)
        if (shells.Find(corner) == corner)
            points.emplace_back(at(corner));
    return points;
}

bool VYxFacets::Encloses(const gp_Pnt& point) const
{
    double seen = 0; // of all around the point
    for (const VYxFacet& facet : m_all) {
        const gp_XYZ a = facet.corners[0] - point.XYZ(), b = facet.corners[1] - point.XYZ(),
                     c = facet.corners[2] - point.XYZ();
        const double x = a.Modulus(), y = b.Modulus(), z = c.Modulus();
        seen += 2 * std::atan2(a.Dot(b.Crossed(c)), x * y * z + a.Dot(b) * z + b.Dot(c) * x + c.Dot(a) * y);
    }
    return std::abs(seen) > 2 * std::numbers::pi;
}

// --- The nearest pairs -----------------------------------------------------------------------------------------------

namespace {
struct FacetDistance
{
    double value = std::numeric_limits<double>::max();
    gp_XYZ here, there;

    void Take(const gp_XYZ& one, const gp_XYZ& other)
    {
        if (const double distance = (one - other).Modulus(); distance < value)
            *this = {distance, one, other};
    }
};

using Corners = std::array<gp_XYZ, 3>;

void TakeSides(const gp_XYZ& start, const gp_XYZ& end, const gp_XYZ& otherStart, const gp_XYZ& otherEnd,
               FacetDistance& nearest)
{
    const gp_XYZ u = end - start, v = otherEnd - otherStart, w = start - otherStart;
    const double a = u.Dot(u), b = u.Dot(v), c = v.Dot(v), d = u.Dot(w), e = v.Dot(w), across = a * c - b * b;
    const auto within = [](double top, double bottom) { return bottom > 0 ? std::clamp(top / bottom, 0.0, 1.0) : 0; };
    double here = across > 1e-12 * a * c ? within(b * e - c * d, across) : 0;
    const double there = within(b * here + e, c);
    here = within(b * there - d, a);
    nearest.Take(start + u * here, otherStart + v * there);
}

// Where the way between both points meets the facet, and whether it does. It may be a point above it and its foot.
std::optional<gp_XYZ> Pierce(const Corners& facet, const gp_XYZ& normal, const gp_XYZ& start, const gp_XYZ& end)
{
    const double from = normal.Dot(start - facet[0]), to = normal.Dot(end - facet[0]);
    if (from == to || from * to > 0)
        return {};
    const gp_XYZ point = start + (end - start) * (from / (from - to));
    for (int i = 0; i < 3; ++i)
        if (normal.Dot((facet[(i + 1) % 3] - facet[i]).Crossed(point - facet[i])) < 0)
            return {};
    return point;
}

FacetDistance Measure(const Corners& one, const Corners& other)
{
    FacetDistance nearest;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            TakeSides(one[i], one[(i + 1) % 3], other[j], other[(j + 1) % 3], nearest);
    const auto takeCorners = [&](const Corners& facet, const Corners& corners, const auto& take) {
        const gp_XYZ normal = (facet[1] - facet[0]).Crossed(facet[2] - facet[0]);
        const double square = normal.SquareModulus();
        for (int i = 0; square > 0 && i < 3; ++i) {
            const gp_XYZ& corner = corners[i];
            const gp_XYZ foot = corner - normal * (normal.Dot(corner - facet[0]) / square);
            if (const auto met = Pierce(facet, normal, corner, corners[(i + 1) % 3]))
                take(*met, *met);
            if (Pierce(facet, normal, foot + normal, foot - normal))
                take(foot, corner);
        }
    };
    takeCorners(one, other, [&](const gp_XYZ& here, const gp_XYZ& there) { nearest.Take(here, there); });
    takeCorners(other, one, [&](const gp_XYZ& there, const gp_XYZ& here) { nearest.Take(here, there); });
    return nearest;
}

using FacetTree = BVH_BoxSet<double, 3, const VYxFacet*>;

void Fill(FacetTree& tree, const VYxFacets& facets)
{
    tree.SetSize(facets.GetAll().size());
    for (const VYxFacet& facet : facets.GetAll()) {
        BVH_Box<double, 3> box;
        for (const gp_XYZ& corner : facet.corners)
            box.Add(BVH_Vec3d(corner.X(), corner.Y(), corner.Z()));
        tree.Add(&facet, box);
    }
    tree.Build();
}

class NearFacets : public BVH_PairDistance<double, 3, FacetTree>
{
public:
    VYxNearFacets Find(const VYxFacets& mine, const VYxFacets& theirs)
    {
        FacetTree here, there;
        Fill(here, mine);
        Fill(there, theirs);
        for (const VYxFacets* facets : {&mine, &theirs})
            m_reach += std::ranges::max(facets->GetAll() | std::views::transform(&VYxFacet::reach));
        SetBVHSets(&here, &there);
        Select();
        VYxNearFacets result;
        if (m_nearest.value < std::numeric_limits<double>::max())
            result.nearest = {m_nearest.value, vyx::Point(gp_Pnt(m_nearest.here)), vyx::Point(gp_Pnt(m_nearest.there))};
        std::ranges::stable_sort(m_doubtful, {}, &Doubtful::atLeast);
        for (const Doubtful& pair : m_doubtful)
            if (pair.atLeast < m_enough)
                result.doubtful.emplace_back(pair.here, pair.there);
        return result;
    }

    bool RejectNode(const BVH_VecNt& low, const BVH_VecNt& high, const BVH_VecNt& otherLow, const BVH_VecNt& otherHigh,
                    double& metric) const override
    {
        metric = BVH_Tools<double, 3>::BoxBoxSquareDistance(low, high, otherLow, otherHigh);
        return RejectMetric(metric);
    }
    // Many may be as near as the nearest, as between flat faces.
    bool RejectMetric(const double& metric) const override { return std::sqrt(metric) - m_reach >= m_enough; }
    bool Stop() const override { return m_nearest.value == 0; }

    bool Accept(int mine, int theirs) override
    {
        const VYxFacet &here = *myBVHSet1->Element(mine), &there = *myBVHSet2->Element(theirs);
        const double reach = here.reach + there.reach;
        const FacetDistance distance = Measure(here.corners, there.corners);
        if (reach > 0 && distance.value - reach < m_enough)
            m_doubtful.push_back({distance.value - reach, &here, &there});
        else if (reach == 0 && distance.value < m_nearest.value)
            m_nearest = distance;
        m_enough = std::min(m_enough, distance.value + reach);
        return true;
    }

private:
    struct Doubtful
    {
        double atLeast;
        const VYxFacet *here, *there;
    };

    FacetDistance m_nearest;
    std::vector<Doubtful> m_doubtful;
    double m_reach = 0;                                   // of any pair
    double m_enough = std::numeric_limits<double>::max(); // what is farther apart isn't the nearest
};
} // namespace

VYxNearFacets VYxFindNear(const VYxFacets& mine, const VYxFacets& theirs)
{
    return mine.GetAll().empty() || theirs.GetAll().empty() ? VYxNearFacets() : NearFacets().Find(mine, theirs);
}
