#include "Vy-Qoj/Facets.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/UserInterrupter.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepAdaptor_Surface.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_Copy.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepBuilderAPI_MakePolygon.hxx>
#include <BRep_Tool.hxx>
#include <BVH_BinnedBuilder.hxx>
#include <BVH_BoxSet.hxx>
#include <BVH_PairDistance.hxx>
#include <Bnd_Box.hxx>
#include <GCPnts_TangentialDeflection.hxx>
#include <Poly_PolygonOnTriangulation.hxx>
#include <Poly_Triangulation.hxx>
#include <ShapeAnalysis_Surface.hxx>
#include <gp_Cone.hxx>
#include <gp_Cylinder.hxx>
#include <gp_Lin.hxx>
#include <gp_Sphere.hxx>

#include <algorithm>
#include <cmath>
#include <deque>
#include <map>
#include <ranges>

namespace {
constexpr double kExact = vyx::get_resabs() / 10; // nobody looks for what is nearer by less

using Corners = std::array<gp_XYZ, 3>; // of a line or a point the same ones again

// --- Between two triangles -------------------------------------------------------------------------------------------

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

// Where the way from one point to the other goes through the facet; none where it passes by.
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
            const double height = normal.Dot(corner - facet[0]);
            const gp_XYZ foot = corner - normal * (height / square);
            if (const auto met = Pierce(facet, normal, corner, corners[(i + 1) % 3]))
                take(*met, *met);
            if (height * height < square * nearest.value * nearest.value &&
                Pierce(facet, normal, foot + normal, foot - normal))
                take(foot, corner);
        }
    };
    takeCorners(one, other, [&](const gp_XYZ& here, const gp_XYZ& there) { nearest.Take(here, there); });
    takeCorners(other, one, [&](const gp_XYZ& there, const gp_XYZ& here) { nearest.Take(here, there); });
    return nearest;
}

// --- What stands for the kernel's pieces -----------------------------------------------------------------------------

// A ball, a cylinder or a cone, without its ends.
struct Round
{
    gp_XYZ middle, axis; // that of a ball has no length
    double radius, slope = 0;

    // So far the facet is from it at least: from within as its farthest corner, from outside as any plane that touches
    // it. One below the point that is nearest to the axis tells exactly, and for cones one that is turned like the
    // facet.
    double GetGap(const Corners& facet) const
    {
        std::array<double, 3> along, surface; // beside each corner it is so far from the axis
        double gap = std::numeric_limits<double>::max();
        for (int i = 0; i < 3; ++i) {
            along[i] = (facet[i] - middle).Dot(axis);
            surface[i] = radius + along[i] * slope;
            gap = std::min(gap, surface[i] - (facet[i] - middle - axis * along[i]).Modulus());
        }
        if (gap < 0) {
            const auto [low, high] = std::ranges::minmax(along);
            const gp_XYZ start = middle + axis * low, end = middle + axis * high;
            const FacetDistance near = Measure(facet, {start, end, end});
            for (const gp_XYZ& normal : {near.here - near.there, (facet[1] - facet[0]).Crossed(facet[2] - facet[0])}) {
                const gp_XYZ away = normal - axis * normal.Dot(axis);
                const double length = std::copysign(away.Modulus(), away.Dot(facet[0] - middle));
                if (std::abs(length) <= 1e-6 * normal.Modulus())
                    continue; // along the axis, but for rounding
                const auto above = [&](int i) { return away.Dot(facet[i] - middle) / length - surface[i]; };
                gap = std::max(gap, std::min({above(0), above(1), above(2)}));
            }
        }
        return gap / std::hypot(1, slope);
    }
};

struct Surface // a face or an edge
{
    TopoDS_Shape shape;
    std::unique_ptr<ShapeAnalysis_Surface> bent{}; // null for flat faces and for edges
    std::optional<Round> round{};
    double doubt = 0; // of free shape: so far it may lie from its first facets, wherever their sides are
};

struct FacetSide // of a triangle: on an edge, between these parameters, or else within the face
{
    const BRepAdaptor_Curve* curve = nullptr;
    double start = 0, end = 0;
    gp_Pnt2d place{}; // of its first corner on a bent face
};

// It can be halved until it lies as near to its surface as needed.
struct Facet
{
    struct Bend
    {
        const Surface& surface;
        std::array<FacetSide, 3> sides;
        std::array<gp_XYZ, 3> asides{}; // from the middles of the sides to the surface
        int side = 0;                   // where it is halved,
        gp_XYZ middle{};                // at this point of the surface
        gp_Pnt2d place{};
        std::vector<Facet> halves{};
    };

    explicit Facet(const Corners& corners) : corners(corners) {}
    // Its reach is the least one when it seems to bend by less.
    Facet(const Corners& corners, const Surface& surface, const std::array<FacetSide, 3>& sides, double least)
        : corners(corners)
    {
        const bool isLine = surface.shape.ShapeType() == TopAbs_EDGE;
        if (!surface.bent && std::ranges::none_of(sides, &FacetSide::curve))
            return;
        bend = std::make_unique<Bend>(Bend{surface, sides});
        std::array<gp_XYZ, 3> middles;
        std::array<gp_Pnt2d, 3> places;
        std::array<double, 3> lengths{};
        for (int i = 0; i < (isLine ? 1 : 3); ++i) {
            const gp_XYZ &start = corners[i], &end = corners[(i + 1) % 3], chord = (start + end) / 2;
            const auto& [curve, from, to, place] = sides[i];
            middles[i] = curve ? curve->Value((from + to) / 2).XYZ() : chord;
            if (surface.bent) {
                const gp_XY near = (place.XY() + sides[(i + 1) % 3].place.XY()) / 2;
                places[i] = surface.bent->NextValueOfUV(near, middles[i], kExact / 10);
                middles[i] = surface.bent->Value(places[i]).XYZ(); // an edge may lie a little beside it
            }
            lengths[i] = (end - start).Modulus();
            // No curve turns so much within a side: where it seems to, the edge ends a little beside it.
            if ((middles[i] - chord).Modulus() < lengths[i] / 4)
                bend->asides[i] = middles[i] - chord;
        }
        const auto longest = std::ranges::max_element(lengths);
        const auto widest = std::ranges::max_element(bend->asides, {}, &gp_XYZ::SquareModulus);
        reach = std::max(2 * widest->Modulus(), least);
        const double height = (corners[1] - corners[0]).Crossed(corners[2] - corners[0]).Modulus() / *longest;
        // A curve may cross its chord in the middle, and a triangle that is nearly a line would come back again.
        const bool isPlain = widest->Modulus() > least / 2 && (isLine || height > reach);
        bend->side = static_cast<int>(isPlain ? widest - bend->asides.begin() : longest - lengths.begin());
        bend->middle = middles[bend->side];
        bend->place = places[bend->side];
        if (reach < std::max(kExact / 4, 1e-14 * corners[0].Modulus())) { // far out numbers tell no more
            reach = 0;
            bend = nullptr;
        }
    }

    // Its surface lies within all corners when each is moved by each of these.
    std::array<gp_XYZ, 4> GetBends() const
    {
        if (!bend)
            return {};
        if (bend->surface.doubt > 0)
            return {gp_XYZ(reach, reach, reach), gp_XYZ(-reach, -reach, -reach)};
        return {gp_XYZ(), bend->asides[0] * 2, bend->asides[1] * 2, bend->asides[2] * 2};
    }

    // What is so far from the triangle is at least so far from its surface: only what bends towards it counts.
    double GetLeast(const FacetDistance& found) const
    {
        if (!bend || bend->surface.doubt > 0 || found.value == 0)
            return found.value - reach;
        double most = 0;
        for (const gp_XYZ& aside : bend->asides)
            most = std::max(most, 2 * aside.Dot(found.here - found.there) / found.value);
        return found.value - most;
    }

    // So far the facet is at least, where a formula tells it: from flat faces only within their holes.
    double GetGap(const Corners& facet) const
    {
        if (bend->surface.round)
            return bend->surface.round->GetGap(facet);
        double gap = 0;
        for (int i = 0; !bend->surface.bent && i < 3; ++i)
            if (const BRepAdaptor_Curve* rim = bend->sides[i].curve;
                rim && rim->GetType() == GeomAbs_Circle && bend->asides[i].Dot(corners[(i + 2) % 3] - corners[i]) > 0) {
                const gp_Lin axis(rim->Circle().Axis());
                const auto aside = [&](const gp_XYZ& corner) { return axis.Distance(corner); };
                gap = std::max(gap, rim->Circle().Radius() - std::ranges::max(facet | std::views::transform(aside)));
            }
        return gap;
    }

    // Whether the curve of a hole leaves the triangle: then those beside it reach over the hole.
    bool IsCrossed() const
    {
        const gp_XYZ normal = (corners[1] - corners[0]).Crossed(corners[2] - corners[0]);
        for (int i = 0; bend && i < 3; ++i) {
            const gp_XYZ &start = corners[i], &aside = bend->asides[i];
            const gp_XYZ top = (start + corners[(i + 1) % 3]) / 2 + aside * 2;
            if (aside.Modulus() > kExact && aside.Dot(corners[(i + 2) % 3] - start) > 0 &&
                !Pierce(corners, normal, top + normal, top - normal))
                return true;
        }
        return false;
    }

    const std::vector<Facet>& GetHalves() const
    {
        if (!bend->halves.empty())
            return bend->halves;
        const int next = (bend->side + 1) % 3, last = (bend->side + 2) % 3;
        const gp_XYZ &start = corners[bend->side], &middle = bend->middle, &end = corners[next];
        const bool isLine = bend->surface.shape.ShapeType() == TopAbs_EDGE;
        FacetSide first = bend->sides[bend->side], second = first;
        first.end = second.start = (first.start + first.end) / 2;
        second.place = bend->place;
        const FacetSide there{nullptr, 0, 0, bend->place}, back{nullptr, 0, 0, bend->sides[last].place};
        const double least = reach / 8;
        bend->halves.emplace_back(Corners{start, middle, isLine ? middle : corners[last]}, bend->surface,
                                  std::array{first, there, bend->sides[last]}, least);
        bend->halves.emplace_back(Corners{middle, end, isLine ? end : corners[last]}, bend->surface,
                                  std::array{second, bend->sides[next], back}, least);
        return bend->halves;
    }

    Corners corners;
    double reach = 0; // so far its surface may lie from it
    std::unique_ptr<Bend> bend{};
};

// Takes seconds for a large scan. When the user stops it, the rest stays undivided, and nothing is measured.
class TreeBuilder : public BVH_BinnedBuilder<double, 3, BVH_Constants_NbBinsBest>
{
    BVH_ChildNodes buildNode(BVH_Set<double, 3>* facets, BVH_Tree<double, 3>* tree, const int node) const override
    {
        constexpr int kMany = 100000;
        m_divided += tree->NbPrimitives(node);
        if (m_divided > kMany) {
            if (vyx::InterruptibleOperation::AskUser())
                return {};
            m_divided = 0;
        }
        return BVH_BinnedBuilder::buildNode(facets, tree, node);
    }

    mutable int m_divided = 0; // facets, since the user was asked
};

// A tree over the facets of a mesh, or over those that stand for a piece of the kernel.
class FacetTree : public BVH_BoxSet<double, 3, const Facet*>
{
public:
    explicit FacetTree(const VYxPlaced& placed) : BVH_BoxSet(new TreeBuilder)
    {
        for (uint32_t facet = 0; facet < placed.mesh.CountFacets(); ++facet) {
            const std::array<PkGePoint3d, 3> corners = placed.mesh.GetFacet(facet);
            m_facets.emplace_back(
                Corners{vyx::Point(corners[0]).XYZ(), vyx::Point(corners[1]).XYZ(), vyx::Point(corners[2]).XYZ()});
        }
        if (!placed.piece.IsNull())
            vyx::Try([&] {
                const TopoDS_Shape piece = placed.piece.Located(TopLoc_Location());
                AddPiece(BRepBuilderAPI_Copy(piece, false).Shape()); // others keep their triangles
                return true;
            });
        SetSize(m_facets.size());
        for (const Facet& facet : m_facets) {
            BVH_Box<double, 3> box;
            for (const gp_XYZ& corner : facet.corners)
                for (const gp_XYZ& bend : facet.GetBends())
                    box.Add(BVH_Vec3d(corner.X() + bend.X(), corner.Y() + bend.Y(), corner.Z() + bend.Z()));
            Add(&facet, box);
        }
        Build();
    }

private:
    static constexpr double kTurn = 0.2; // from one piece of a curve to the next

    void AddPiece(const TopoDS_Shape& piece)
    {
        Bnd_Box box;
        BRepBndLib::Add(piece, box, false);
        m_fine = std::max(1e-3 * std::sqrt(box.SquareExtent()), vyx::get_resabs());
        TopTools_IndexedMapOfShape parts;
        TopExp::MapShapes(piece, TopAbs_FACE, parts);
        if (parts.IsEmpty())
            TopExp::MapShapes(piece, TopAbs_EDGE, parts);
        else
            vyx::MeshKernelShape(piece, m_fine, kTurn);
        for (int i = 1; i <= parts.Extent(); ++i) {
            m_surfaces.push_back({parts(i)});
            if (parts(i).ShapeType() == TopAbs_FACE)
                AddFace(m_surfaces.back());
            else if (!BRep_Tool::Degenerated(TopoDS::Edge(parts(i))))
                AddEdge(m_surfaces.back());
        }
        if (parts.IsEmpty() && piece.ShapeType() == TopAbs_VERTEX) {
            const gp_XYZ point = BRep_Tool::Pnt(TopoDS::Vertex(piece)).XYZ();
            m_facets.emplace_back(Corners{point, point, point});
        }
    }

    void AddFace(Surface& surface, double turn = kTurn)
    {
        const TopoDS_Face& face = TopoDS::Face(surface.shape);
        TopLoc_Location place;
        const opencascade::handle<Poly_Triangulation> mesh = BRep_Tool::Triangulation(face, place);
        if (mesh.IsNull())
            return;
        const BRepAdaptor_Surface shape(face, false);
        if (shape.GetType() != GeomAbs_Plane)
            surface.bent = std::make_unique<ShapeAnalysis_Surface>(BRep_Tool::Surface(face));
        if (shape.GetType() > GeomAbs_Torus)
            surface.doubt = m_fine;
        if (shape.GetType() == GeomAbs_Sphere)
            surface.round = {shape.Sphere().Location().XYZ(), {}, shape.Sphere().Radius()};
        else if (shape.GetType() == GeomAbs_Cylinder)
            surface.round = {shape.Cylinder().Location().XYZ(), shape.Cylinder().Axis().Direction().XYZ(),
                             shape.Cylinder().Radius()};
        else if (shape.GetType() == GeomAbs_Cone)
            surface.round = {shape.Cone().Location().XYZ(), shape.Cone().Axis().Direction().XYZ(),
                             shape.Cone().RefRadius(), std::tan(shape.Cone().SemiAngle())};
        const std::map<std::pair<int, int>, FacetSide> rim = FindRim(surface, mesh, place);
        const auto first = static_cast<std::ptrdiff_t>(m_facets.size());
        for (int i = 1; i <= mesh->NbTriangles(); ++i) {
            std::array<int, 3> nodes;
            mesh->Triangle(i).Get(nodes[0], nodes[1], nodes[2]);
            Corners corners;
            std::array<FacetSide, 3> sides;
            for (int corner = 0; corner < 3; ++corner) {
                corners[corner] = mesh->Node(nodes[corner]).Transformed(place).XYZ();
                if (const auto side = rim.find({nodes[corner], nodes[(corner + 1) % 3]}); side != rim.end())
                    sides[corner] = side->second;
                if (surface.bent) {
                    sides[corner].place = mesh->UVNode(nodes[corner]);
                    corners[corner] = surface.bent->Value(sides[corner].place).XYZ();
                }
            }
            m_facets.emplace_back(corners, surface, sides, surface.doubt);
        }
        // Beside the hole of a thin flat face, as at the end of a pipe, the triangles have to be small. A plate with
        // more than 150 holes would need too many: there a gap is told too small by about a thousandth of the hole's
        // radius.
        constexpr int kMost = 20000;
        if (surface.bent || surface.doubt > 0 || turn < kTurn / 1000 || mesh->NbTriangles() > kMost ||
            std::none_of(m_facets.begin() + first, m_facets.end(), std::mem_fn(&Facet::IsCrossed)))
            return;
        m_facets.erase(m_facets.begin() + first, m_facets.end());
        turn /= 2;
        surface.shape = BRepBuilderAPI_Copy(face, false).Shape();
        vyx::MeshKernelShape(surface.shape, std::max(m_fine * std::pow(turn / kTurn, 2), vyx::get_resabs()), turn);
        AddFace(surface, turn);
    }

    // The sides of triangles that lie on curved edges, by their nodes.
    std::map<std::pair<int, int>, FacetSide> FindRim(Surface& face, const opencascade::handle<Poly_Triangulation>& mesh,
                                                     const TopLoc_Location& place)
    {
        std::map<std::pair<int, int>, FacetSide> rim;
        TopTools_IndexedMapOfShape edges;
        TopExp::MapShapes(face.shape, TopAbs_EDGE, edges);
        for (int i = 1; i <= edges.Extent(); ++i) {
            const TopoDS_Edge& edge = TopoDS::Edge(edges(i));
            const auto line = BRep_Tool::PolygonOnTriangulation(edge, mesh, place);
            if (BRep_Tool::Degenerated(edge) || line.IsNull() || !line->HasParameters())
                continue;
            const BRepAdaptor_Curve& curve = m_curves.emplace_back(edge);
            if (curve.GetType() > GeomAbs_Parabola)
                face.doubt = m_fine;
            for (int node = 2; curve.GetType() != GeomAbs_Line && node <= line->NbNodes(); ++node) {
                const int start = line->Node(node - 1), end = line->Node(node);
                const double from = line->Parameter(node - 1), to = line->Parameter(node);
                rim[{start, end}] = {&curve, from, to};
                rim[{end, start}] = {&curve, to, from};
            }
        }
        return rim;
    }

    void AddEdge(Surface& edge)
    {
        const BRepAdaptor_Curve& curve = m_curves.emplace_back(TopoDS::Edge(edge.shape));
        if (curve.GetType() > GeomAbs_Parabola)
            edge.doubt = m_fine;
        const GCPnts_TangentialDeflection points(curve, kTurn, m_fine);
        for (int i = 1; i < points.NbPoints(); ++i) {
            const gp_XYZ start = points.Value(i).XYZ(), end = points.Value(i + 1).XYZ();
            const FacetSide side{curve.GetType() == GeomAbs_Line ? nullptr : &curve, points.Parameter(i),
                                 points.Parameter(i + 1)};
            m_facets.emplace_back(Corners{start, end, end}, edge, std::array{side, FacetSide(), FacetSide()},
                                  edge.doubt);
        }
    }

    std::deque<Facet> m_facets;
    std::deque<Surface> m_surfaces;
    std::deque<BRepAdaptor_Curve> m_curves;
    double m_fine = 0; // so near the first triangles come to their surfaces
};

// --- The nearest pair ------------------------------------------------------------------------------------------------

class NearFacets : public BVH_PairDistance<double, 3, FacetTree>
{
public:
    void Look(const VYxPlaced& here, const VYxPlaced& there)
    {
        m_isTurned = !here.mesh;
        m_mesh = m_isTurned ? &there : &here;
        m_other = m_isTurned ? &here : &there;
        const PkGeMatrix3d way = m_other->place.inverse() * m_mesh->place;
        FacetTree &mesh = GetTree(*m_mesh), &other = GetTree(*m_other);
        if (&mesh == myBVHSet1 && &other == myBVHSet2 && way.isEqualTo(m_way))
            return; // in a pattern many lie alike
        m_way = way;
        SetBVHSets(&mesh, &other);
        Select();
    }

    bool IsFarther(double distance) const { return distance + kExact >= m_nearest.value; }

    std::optional<VYxNearest> GetNearest() const
    {
        const auto& [facet, surface, other, isTurned] = m_pair;
        if (m_nearest.value == FacetDistance().value)
            return {};
        const bool meet = IsFarther(0);
        const PkGePoint3d here = other->place * vyx::Point(gp_Pnt(m_nearest.here)),
                          there = meet ? here : other->place * vyx::Point(gp_Pnt(m_nearest.there));
        VYxNearest nearest{{here.distanceTo(there), here, there}};
        if (surface && !meet) {
            const TopLoc_Location& place = other->piece.Location(); // may mirror
            BRepBuilderAPI_MakePolygon outline(facet[0], facet[1], facet[2], true);
            nearest.here = BRepBuilderAPI_MakeFace(outline.Wire(), true).Face().Moved(place, false);
            nearest.there = surface->shape.Moved(place, false);
        }
        if (isTurned) {
            std::swap(nearest.distance.here, nearest.distance.there);
            std::swap(nearest.here, nearest.there);
        }
        return nearest;
    }

    bool RejectNode(const BVH_VecNt& low, const BVH_VecNt& high, const BVH_VecNt& otherLow, const BVH_VecNt& otherHigh,
                    double& metric) const override
    {
        const auto box = [](const BVH_VecNt& from, const BVH_VecNt& to) {
            return BBox({from.x(), from.y(), from.z()}, {to.x(), to.y(), to.z()});
        };
        metric = vyx::DistanceBetween(box(low, high).TransformedBy(m_way), box(otherLow, otherHigh));
        return RejectMetric(metric);
    }
    bool RejectMetric(const double& metric) const override { return IsFarther(metric); }
    bool Stop() const override { return IsFarther(0) || vyx::InterruptibleOperation::IsInterrupted(); }

    bool Accept(int mine, int theirs) override
    {
        Corners facet = myBVHSet1->Element(mine)->corners;
        for (gp_XYZ& corner : facet)
            corner = vyx::Point(m_way * vyx::Point(gp_Pnt(corner))).XYZ();
        const Facet& other = *myBVHSet2->Element(theirs);
        m_surface = other.bend ? &other.bend->surface : nullptr;
        Compare(facet, other, Measure(facet, other.corners));
        return true;
    }

private:
    FacetTree& GetTree(const VYxPlaced& placed) // one for all places
    {
        const void* key =
            placed.mesh ? static_cast<const void*>(&placed.mesh.GetCorners()) : placed.piece.TShape().get();
        std::unique_ptr<FacetTree>& tree = m_trees[key];
        if (!tree)
            tree = std::make_unique<FacetTree>(placed);
        return *tree;
    }

    void Compare(const Corners& facet, const Facet& other, const FacetDistance& distance)
    {
        if (++m_compared % 1000 == 0)
            vyx::InterruptibleOperation::AskUser();
        if (const double most = distance.value + other.reach; most < m_nearest.value) {
            m_nearest = {most, distance.here, distance.there};
            m_pair = {facet, m_surface, m_other, m_isTurned};
        }
        if (IsFarther(other.GetLeast(distance)))
            return;
        if (IsFarther(other.GetGap(facet)) || Stop())
            return;
        const std::vector<Facet>& halves = other.GetHalves();
        const std::array found{Measure(facet, halves[0].corners), Measure(facet, halves[1].corners)};
        const int nearer = found[0].value <= found[1].value ? 0 : 1;
        Compare(facet, halves[nearer], found[nearer]);
        Compare(facet, halves[1 - nearer], found[1 - nearer]);
    }

    std::map<const void*, std::unique_ptr<FacetTree>> m_trees;
    const VYxPlaced *m_mesh = nullptr, *m_other = nullptr;
    PkGeMatrix3d m_way;      // from the mesh to the other one, where all is measured
    bool m_isTurned = false; // the mesh is one of theirs
    uint32_t m_compared = 0;
    const Surface* m_surface = nullptr; // of the facet that is compared; flat ones have none
    FacetDistance m_nearest;            // its value is what the distance is at most, not that between its points
    // Between which that is.
    std::tuple<Corners, const Surface*, const VYxPlaced*, bool> m_pair;
};
} // namespace

std::optional<VYxNearest> VYxFindNearest(const std::vector<VYxPlaced>& mine, const std::vector<VYxPlaced>& theirs)
{
    struct Pair
    {
        double atLeast;
        const VYxPlaced *here, *there;
    };
    std::vector<Pair> pairs;
    for (const VYxPlaced& here : mine)
        for (const VYxPlaced& there : theirs)
            if (here.mesh || there.mesh)
                pairs.push_back({vyx::DistanceBetween(here.box, there.box), &here, &there});
    std::ranges::stable_sort(pairs, {}, &Pair::atLeast);
    NearFacets near;
    for (const Pair& pair : pairs) {
        if (near.IsFarther(pair.atLeast) || vyx::InterruptibleOperation::IsInterrupted())
            break;
        vyx::Try([&] {
            near.Look(*pair.here, *pair.there);
            return true;
        });
    }
    return near.GetNearest();
}
