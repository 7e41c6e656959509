/*
 * Measures shapes: their box, length and area, and the smallest and largest distance between two
 * of them, with the points where it occurs. A shape holds either a shared Kernel of boundary
 * pieces and placed meshes, or an endless line or plane in m_endless. The constructors turn
 * entities, mesh faces, whole meshes and geometry into one of these, and Add merges kernels. For
 * the smallest distance, an endless shape is first cut to the other's box, then elements are
 * compared by their boxes, and at last one shape is sought inside the other. The largest distance
 * starts from samples and climbs from there.
 */
#include "Vy-Qoj/Shape.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Facets.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Groups.h"
#include "Vy-Qoj/MeshMass.h"
#include "Vy-Qoj/SurfaceSums.h"
#include "Vy-Qoj/UserInterrupter.h"
#include "pkge232/Spline3d.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepAdaptor_Surface.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_MakeEdge.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepBuilderAPI_MakePolygon.hxx>
#include <BRepBuilderAPI_MakeVertex.hxx>
#include <BRepBuilderAPI_Sewing.hxx>
#include <BRepClass3d_SolidClassifier.hxx>
#include <BRepExtrema_DistanceSS.hxx>
#include <BRepTools.hxx>
#include <BRepTopAdaptor_FClass2d.hxx>
#include <BRep_Tool.hxx>
#include <Bnd_Box.hxx>
#include <ElSLib.hxx>
#include <Extrema_ExtPC.hxx>
#include <Extrema_ExtPS.hxx>
#include <Geom_BSplineCurve.hxx>
#include <Precision.hxx>
#include <ShapeUpgrade_UnifySameDomain.hxx>
#include <TColStd_Array1OfInteger.hxx>
#include <TColStd_Array1OfReal.hxx>
#include <TColgp_Array1OfPnt.hxx>
#include <TopExp_Explorer.hxx>
#include <TopoDS_Iterator.hxx>
#include <gp_Circ.hxx>
#include <gp_Elips.hxx>
#include <gp_Pln.hxx>
#include <gp_Sphere.hxx>

#include <numbers>
#include <ranges>
#include <set>

// Shapes may share one of these through m_kernel, so it is changed in place only by a sole owner;
// see Add.
struct VYxShape::Kernel
{
    std::vector<TopoDS_Shape> pieces; // solids, faces, edges or vertices
    std::vector<VYxPlaced> meshes{};  // whole ones: the kernel takes minutes for what these have

    // Brings both kinds into one list, meshes first. Boxes of the pieces are computed anew at each
    // call, so callers that need the list twice should keep it.
    std::vector<VYxPlaced> GetAll() const;
};

namespace {
// Opens compounds and compsolids recursively, so the list gets neither. A shell stays whole, which
// GetLength relies on to tell inner edges from the outline.
void CollectPieces(const TopoDS_Shape& shape, std::vector<TopoDS_Shape>& pieces)
{
    // A null shape adds nothing; the constructor from mesh faces then finds its list empty and
    // leaves m_kernel null.
    if (shape.IsNull())
        return;
    if (shape.ShapeType() != TopAbs_COMPOUND && shape.ShapeType() != TopAbs_COMPSOLID) {
        pieces.push_back(shape);
        return;
    }
    // The iterator applies the location and orientation of the whole to its parts, so a piece
    // keeps its place without its parent.
    for (TopoDS_Iterator part(shape); part.More(); part.Next())
        CollectPieces(part.Value(), pieces);
}

// --- Curves of no body -----------------------------------------------------------------------------------------------

// Cubic pieces between these parameters, each with the curve's own points and directions at its ends.
opencascade::handle<Geom_Curve> MakePieces(const PkGeCurve3d& curve, const std::vector<double>& parameters)
{
    // Needs two or more rising parameters. With 3 of them there are 2 pieces and 6 poles; the
    // multiplicities 4, 2, 4 add up to 10, which is the poles plus the degree plus one, as the
    // kernel demands.
    const int count = static_cast<int>(parameters.size()) - 1;
    TColgp_Array1OfPnt poles(1, 2 * count + 2);
    TColStd_Array1OfReal knots(1, count + 1);
    TColStd_Array1OfInteger multiplicities(1, count + 1);
    poles.SetValue(1, vyx::Point(curve.evalPoint(parameters.front())));
    poles.SetValue(2 * count + 2, vyx::Point(curve.evalPoint(parameters.back())));
    for (int i = 0; i <= count; ++i) {
        knots.SetValue(i + 1, parameters[i]);
        // Four at the ends makes the curve begin and end at its outer poles. Two within keeps the
        // direction continuous from piece to piece, while the curvature may jump.
        multiplicities.SetValue(i + 1, i == 0 || i == count ? 4 : 2);
        if (i == count)
            break;
        // The inner poles of a cubic lie a third of the interval along the derivatives at its
        // ends. From parameter 0 to 3 with the derivative (1, 0, 0) at 0, the first one lies at
        // (1, 0, 0) from the start. The points at inner knots need no poles, since they follow
        // from the neighbours.
        const double third = (parameters[i + 1] - parameters[i]) / 3;
        poles.SetValue(2 * i + 2,
                       vyx::Point(curve.evalPoint(parameters[i]) + curve.evalDerivative(parameters[i]) * third));
        poles.SetValue(2 * i + 3, vyx::Point(curve.evalPoint(parameters[i + 1]) -
                                             curve.evalDerivative(parameters[i + 1]) * third));
    }
    return new Geom_BSplineCurve(poles, knots, multiplicities, 3);
}

// The kernel's has its longer half axis first, and both at right angles; null for another.
TopoDS_Shape MakeEllipse(const PkGeEllipArc3d& arc)
{
    constexpr double kQuarter = std::numbers::pi / 2;
    // The half axes are taken from points of the curve at 0 and 90 degrees, which also shows
    // whether they are still at right angles.
    const PkGeVector3d first = arc.evalPoint(0) - arc.center(), second = arc.evalPoint(kQuarter) - arc.center();
    const double one = first.length(), other = second.length();
    // A null result sends the caller on to the approximation by cubic pieces. The bound for the
    // right angle is relative to both lengths, so it doesn't depend on the size.
    if (std::min(one, other) <= vyx::get_resabs() || std::abs(first.dotProduct(second)) > 1e-12 * one * other)
        return {};
    const bool isFirstLonger = one >= other;
    const PkGeVector3d &longer = isFirstLonger ? first : second, normal = arc.normal();
    const gp_Ax2 axes(vyx::Point(arc.center()), gp_Dir(normal.x, normal.y, normal.z),
                      gp_Dir(longer.x, longer.y, longer.z));
    // Where the second axis is longer, the kernel counts angles from there, a quarter turn later
    // than the arc does: an arc from 90 to 180 degrees becomes one from 0 to 90.
    const double turn = isFirstLonger ? 0 : kQuarter, start = arc.startAng() - turn, end = arc.endAng() - turn;
    if (std::abs(one - other) <= vyx::get_resabs()) // it computes wrongly with round ellipses
        return BRepBuilderAPI_MakeEdge(gp_Circ(axes, one), start, end).Edge();
    return BRepBuilderAPI_MakeEdge(gp_Elips(axes, std::max(one, other), std::min(one, other)), start, end).Edge();
}

// Tries an exact counterpart first, then the spline's own knots, and only then equal steps over
// the interval. The last way needs a curve with finite ends.
opencascade::handle<Geom_Curve> MakeKernelCurve(const PkGeCurve3d& curve)
{
    if (const opencascade::handle<Geom_Curve> known = vyx::KernelCurveOf(curve); !known.IsNull())
        return known;
    // MakePieces uses these as knots, so the edge keeps the parameters of the original curve.
    std::vector<double> parameters;
    if (const auto* spline = dynamic_cast<const PkGeSpline3d*>(&curve)) { // is made of such pieces
        for (size_t i = 0; i < spline->GetFitPointCount(); ++i)
            parameters.push_back(spline->GetKnot(i));
        return MakePieces(curve, parameters);
    }
    constexpr int kPieces = 200; // of a slanted ellipse, which they then leave by less than the resolution
    double start, end;
    curve.getInterval(start, end);
    for (int i = 0; i <= kPieces; ++i)
        parameters.push_back(std::lerp(start, end, i / double(kPieces)));
    return MakePieces(curve, parameters);
}

} // namespace

// Gives a vertex or an edge, or a null shape for what is neither a point nor a curve, such as a
// plane. The special kinds come before the general curve, so that lines, circles and ellipses stay
// exact. The kernel may throw here; the constructor from geometry therefore calls it within Try.
TopoDS_Shape vyx::MakeKernelShape(const PkGeEntity3d& geometry)
{
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&geometry))
        return BRepBuilderAPI_MakeVertex(vyx::Point(point->point3d())).Vertex();
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(&geometry);
    if (!curve)
        return {};
    const gp_Pnt start = vyx::Point(curve->startPoint()), end = vyx::Point(curve->endPoint());
    if (curve->isKindOf(PkGeEntity3d::kLineSeg)) {
        // The kernel refuses an edge between coinciding points, so such a segment is measured as a
        // point.
        if (start.Distance(end) <= vyx::get_resabs())
            return BRepBuilderAPI_MakeVertex(start).Vertex();
        return BRepBuilderAPI_MakeEdge(start, end).Edge();
    }
    if (const auto* arc = dynamic_cast<const PkGeCircArc3d*>(curve)) {
        // The reference vector becomes the circle's X direction, so the arc's own angles can be
        // passed on unchanged.
        const PkGeVector3d normal = arc->normal(), reference = arc->refVec();
        const gp_Ax2 axes(vyx::Point(arc->center()), gp_Dir(normal.x, normal.y, normal.z),
                          gp_Dir(reference.x, reference.y, reference.z));
        const gp_Circ circle(axes, arc->radius());
        // A whole one begins where all do: what begins at a corner of something else the kernel doesn't always join.
        const bool isWhole = arc->endAng() - arc->startAng() >= 2 * std::numbers::pi - 1e-12;
        return (isWhole ? BRepBuilderAPI_MakeEdge(circle)
                        : BRepBuilderAPI_MakeEdge(circle, arc->startAng(), arc->endAng()))
            .Edge();
    }
    if (const auto* arc = dynamic_cast<const PkGeEllipArc3d*>(curve))
        if (const TopoDS_Shape ellipse = MakeEllipse(*arc); !ellipse.IsNull())
            return ellipse;
    // Slanted ellipses that MakeEllipse turned down arrive here as well.
    return BRepBuilderAPI_MakeEdge(MakeKernelCurve(*curve)).Edge();
}

namespace {

// --- Without ends ----------------------------------------------------------------------------------------------------

VYxShape::Distance Reversed(const VYxShape::Distance& distance)
{
    // Needed wherever a search was run with its arguments swapped: here must lie on the shape
    // asked, there on the other.
    return {distance.value, distance.there, distance.here};
}

// The value is computed from the two points, so that they agree.
VYxShape::Distance Between(const PkGePoint3d& here, const PkGePoint3d& there)
{
    return {here.distanceTo(there), here, there};
}

// A line that doesn't meet the plane is parallel to it, so the distance from one of its points
// holds for the others too.
VYxShape::Distance BetweenLineAndPlane(const PkGeLinearEnt3d& line, const PkGePlane& plane)
{
    PkGePoint3d meeting;
    if (line.intersectWith(plane, meeting))
        return {0, meeting, meeting};
    return Between(line.pointOnLine(), plane.closestPointTo(line.pointOnLine()));
}

// Each argument must be a line or a plane, which is all that the constructor puts into m_endless.
// The casts below are followed without a check on that ground.
VYxShape::Distance BetweenEndless(const PkGeEntity3d& one, const PkGeEntity3d& other)
{
    const auto *line = dynamic_cast<const PkGeLinearEnt3d*>(&one),
               *otherLine = dynamic_cast<const PkGeLinearEnt3d*>(&other);
    const auto *plane = dynamic_cast<const PkGePlane*>(&one), *otherPlane = dynamic_cast<const PkGePlane*>(&other);
    if (line && otherLine) {
        PkGePoint3d here, there;
        // Parallel lines have no single closest pair, so a point of the first one and its foot on
        // the other serve instead.
        if (line->closestPoints(*otherLine, here, there))
            return Between(here, there);
        return Between(line->pointOnLine(), otherLine->closestPointTo(line->pointOnLine()));
    }
    if (line)
        return BetweenLineAndPlane(*line, *otherPlane);
    if (otherLine)
        return Reversed(BetweenLineAndPlane(*otherLine, *plane));
    PkGeLine3d meeting;
    // Planes that meet do so along a whole line. Of its points, the one nearest to the first
    // plane's own point is reported.
    if (plane->intersectWith(*otherPlane, meeting)) {
        const PkGePoint3d point = meeting.closestPointTo(plane->pointOnPlane());
        return {0, point, point};
    }
    return Between(plane->pointOnPlane(), otherPlane->closestPointTo(plane->pointOnPlane()));
}

// --- The largest distance --------------------------------------------------------------------------------------------

// Finds the point of a shape that is farthest from another: on an edge, or within a curved face.
class FarthestPoint
{
public:
    // The map holds each vertex, edge and face once, so an edge between two faces is sampled a
    // single time.
    explicit FarthestPoint(const std::vector<TopoDS_Shape>& pieces)
    {
        TopTools_IndexedMapOfShape known;
        for (const TopoDS_Shape& piece : pieces) {
            TopExp::MapShapes(piece, TopAbs_VERTEX, known);
            TopExp::MapShapes(piece, TopAbs_EDGE, known);
            TopExp::MapShapes(piece, TopAbs_FACE, known);
        }
        for (int i = 1; i <= known.Extent(); ++i)
            Sample(known(i));
    }

    // Empty when the pieces have nothing to sample. From and FindFarPair need at least one, so
    // their callers check this first.
    const std::vector<gp_Pnt>& GetSamples() const { return m_samples; }

    // Works in two passes: the farthest sample gives a lower bound, then the curved shapes that
    // might exceed it are searched exactly.
    gp_Pnt From(const gp_Pnt& point) const
    {
        gp_Pnt best = m_samples.front();
        // Below zero, so that a sample at the very point asked for is taken too.
        double largest = -1;
        const auto take = [&](const gp_Pnt& candidate) {
            if (const double distance = candidate.Distance(point); distance > largest) {
                largest = distance;
                best = candidate;
            }
        };
        for (const gp_Pnt& sample : m_samples)
            take(sample);
        // Only what may reach beyond the farthest sample is looked at more closely.
        for (const Curved& each : m_curved) {
            // The farthest sample of this shape plus its reach estimates how far it can get. With
            // 10 and a reach of 2 it is searched while the best is 11.5, and skipped once that is
            // 12.5.
            double farthest = 0;
            for (size_t i = each.first; i < each.end; ++i)
                farthest = std::max(farthest, m_samples[i].Distance(point));
            if (farthest + each.reach > largest)
                vyx::Try([&] {
                    each.shape.ShapeType() == TopAbs_EDGE ? SearchEdge(TopoDS::Edge(each.shape), point, take)
                                                          : SearchFace(TopoDS::Face(each.shape), point, take);
                    return true;
                });
        }
        return best;
    }

private:
    // Refers to its samples by number, since m_samples still grows while these are made.
    struct Curved
    {
        TopoDS_Shape shape;
        size_t first, end; // of its samples
        double reach;      // so far it may lie from the next one
    };

    // Gives 9 samples on a curved edge and up to 81 on a curved face.
    static constexpr int kSteps = 8;

    // Distance from a point has its largest value over a straight edge at an end, and over a flat
    // face on its outline. These therefore add nothing, and their vertices and curved edges stand
    // for them.
    void Sample(const TopoDS_Shape& shape)
    {
        const size_t first = m_samples.size();
        if (shape.ShapeType() == TopAbs_VERTEX) {
            m_samples.push_back(BRep_Tool::Pnt(TopoDS::Vertex(shape)));
            return;
        }
        if (shape.ShapeType() == TopAbs_EDGE) {
            // Such an edge is a single point, as at the tip of a cone, and has no curve in space
            // to evaluate.
            if (BRep_Tool::Degenerated(TopoDS::Edge(shape)))
                return;
            const BRepAdaptor_Curve curve(TopoDS::Edge(shape));
            if (curve.GetType() == GeomAbs_Line)
                return; // its vertices are enough
            for (int i = 0; i <= kSteps; ++i)
                m_samples.push_back(
                    curve.Value(std::lerp(curve.FirstParameter(), curve.LastParameter(), i / double(kSteps))));
        } else {
            const BRepAdaptor_Surface surface(TopoDS::Face(shape));
            if (surface.GetType() == GeomAbs_Plane)
                return;
            // The grid covers the rectangle of parameters around the face. Points in holes or
            // beyond the outline are dropped, those on the outline kept.
            BRepTopAdaptor_FClass2d inside(TopoDS::Face(shape), vyx::get_resabs());
            for (int i = 0; i <= kSteps; ++i)
                for (int j = 0; j <= kSteps; ++j) {
                    const double u = std::lerp(surface.FirstUParameter(), surface.LastUParameter(), i / double(kSteps));
                    const double v = std::lerp(surface.FirstVParameter(), surface.LastVParameter(), j / double(kSteps));
                    if (inside.Perform({u, v}) != TopAbs_OUT)
                        m_samples.push_back(surface.Value(u, v));
                }
        }
        // The largest step between samples that follow each other. On a whole circle of radius 10
        // it is about 7.65. On a face it includes the jumps from one row of the grid to the next,
        // which only makes it more generous.
        double reach = 0;
        for (size_t i = first; i + 1 < m_samples.size(); ++i)
            reach = std::max(reach, m_samples[i].Distance(m_samples[i + 1]));
        m_curved.push_back({shape, first, m_samples.size(), reach});
    }

    // Finds where the line to the point meets the curve at right angles. That includes near points
    // as well as far ones; take keeps a candidate only if it is farther. The ends need no look,
    // being samples already.
    template <class Take> static void SearchEdge(const TopoDS_Edge& edge, const gp_Pnt& point, const Take& take)
    {
        const BRepAdaptor_Curve curve(edge);
        const Extrema_ExtPC feet(point, curve);
        for (int i = 1; feet.IsDone() && i <= feet.NbExt(); ++i)
            take(feet.Point(i).Value());
    }

    // Like SearchEdge, but the feet are found on the surface beneath, so those outside the face's
    // outline must be sorted out.
    template <class Take> static void SearchFace(const TopoDS_Face& face, const gp_Pnt& point, const Take& take)
    {
        const BRepAdaptor_Surface surface(face);
        const Extrema_ExtPS feet(point, surface, vyx::get_resabs(), vyx::get_resabs());
        BRepTopAdaptor_FClass2d inside(face, vyx::get_resabs());
        for (int i = 1; feet.IsDone() && i <= feet.NbExt(); ++i) {
            double u, v;
            feet.Point(i).Parameter(u, v);
            if (inside.Perform({u, v}) != TopAbs_OUT)
                take(feet.Point(i).Value());
        }
    }

    // Samples of one shape stand next to each other, which the ranges in m_curved depend on.
    std::vector<gp_Pnt> m_samples;
    std::vector<Curved> m_curved;
};

// The farthest pair lies opposite in some direction: the best of many is the start.
std::pair<gp_Pnt, gp_Pnt> FindFarPair(const std::vector<gp_Pnt>& some, const std::vector<gp_Pnt>& others)
{
    // Spreads the directions evenly over a sphere: z falls from 0.995 to -0.995 in steps of 0.01,
    // while each turns on by the golden angle of about 137.5 degrees. This takes 200 passes over
    // both lists instead of comparing each point with each. Neither list may be empty.
    constexpr int kDirections = 200;
    const double golden = std::numbers::pi * (3 - std::sqrt(5.0));
    std::pair<gp_Pnt, gp_Pnt> best{some.front(), others.front()};
    for (int i = 0; i < kDirections; ++i) {
        const double z = 1 - 2 * (i + 0.5) / kDirections, radius = std::sqrt(1 - z * z);
        const gp_XYZ direction(radius * std::cos(golden * i), radius * std::sin(golden * i), z);
        const auto along = [&](const gp_Pnt& point) { return point.XYZ().Dot(direction); };
        // One end is the farthest along the direction, the other the farthest against it. The
        // opposite case needs no extra code, since the directions go all around.
        const gp_Pnt one = *std::ranges::max_element(some, {}, along),
                     other = *std::ranges::min_element(others, {}, along);
        if (one.Distance(other) > best.first.Distance(best.second))
            best = {one, other};
    }
    return best;
}
} // namespace

// A null entity leaves the shape without a kernel.
VYxShape::VYxShape(const VYxENTITY& entity, const PkGeMatrix3d& place)
{
    if (!entity)
        return;
    auto kernel = std::make_shared<Kernel>();
    // With false the kernel accepts a place that scales or mirrors, where it would otherwise
    // throw.
    CollectPieces(vyx::KernelShape(entity).Moved(TopLoc_Location(vyx::Transform(place)), false), kernel->pieces);
    m_kernel = std::move(kernel);
}

// A null face passes no numbers on, and the constructor below then leaves the shape without a
// kernel.
VYxShape::VYxShape(const VYxMeshFACE& face, const PkGeMatrix3d& place)
    : VYxShape(face.body, face ? std::vector{face.index} : std::vector<uint32_t>(), place)
{
}

// Turns chosen faces of a mesh into boundary pieces, so that they are measured like faces of a
// solid.
VYxShape::VYxShape(const VYxMeshBody& mesh, const std::vector<uint32_t>& faces, const PkGeMatrix3d& place)
{
    if (faces.empty())
        return;
    const std::vector<PkGePoint3d>& points = mesh.GetPoints();
    // Three numbers of points for each triangle, of all chosen faces in a row.
    std::vector<uint32_t> corners;
    for (const uint32_t face : faces)
        std::ranges::copy(vyx::get_corners({mesh, face}), std::back_inserter(corners));
    const TopoDS_Shape shape = vyx::Try([&] {
        // Every triangle is made as a face of its own. Sewing gives neighbours common edges,
        // without which the next step couldn't merge them.
        BRepBuilderAPI_Sewing facets;
        for (size_t i = 0; i + 2 < corners.size(); i += 3) {
            const auto at = [&](size_t corner) { return vyx::Point(place * points[corners[i + corner]]); };
            BRepBuilderAPI_MakePolygon outline(at(0), at(1), at(2), true);
            facets.Add(BRepBuilderAPI_MakeFace(outline.Wire(), true).Face());
        }
        facets.Perform();
        ShapeUpgrade_UnifySameDomain whole(facets.SewedShape()); // so that it has only its own outline
        whole.Build();
        return whole.Shape();
    });
    auto kernel = std::make_shared<Kernel>();
    CollectPieces(shape, kernel->pieces);
    if (!kernel->pieces.empty())
        m_kernel = std::move(kernel);
}

// The mesh is kept as it is, with its place beside it; the points aren't moved. A null mesh leaves
// the shape without a kernel.
VYxShape::VYxShape(const VYxMeshBody& mesh, const PkGeMatrix3d& place)
{
    if (mesh)
        m_kernel = std::make_shared<Kernel>(Kernel{{}, {{mesh.GetBox().TransformedBy(place), mesh, place}}});
}

// Lines and planes without ends are kept as a copy and have no kernel. Other geometry becomes a
// single piece, if the kernel can make one.
VYxShape::VYxShape(const PkGeEntity3d& geometry)
{
    if (geometry.isKindOf(PkGeEntity3d::kPlane) || geometry.isKindOf(PkGeEntity3d::kLine)) {
        m_endless = geometry.copy();
        return;
    }
    const TopoDS_Shape shape = vyx::Try([&] { return vyx::MakeKernelShape(geometry); });
    if (!shape.IsNull())
        m_kernel = std::make_shared<Kernel>(Kernel{{shape}});
}

// An endless shape has no kernel, so adding one changes nothing.
void VYxShape::Add(const VYxShape& other)
{
    if (!other.m_kernel)
        return;
    // A kernel that copies of this shape also hold must not change under them, so it is copied
    // first. Adding a shape to itself takes a copy too, since a vector can't insert a range of its
    // own elements.
    const bool isOwn = m_kernel.use_count() == 1 && this != &other; // it grows: scans are large, and there may be many
    auto all =
        isOwn ? std::const_pointer_cast<Kernel>(m_kernel) : std::make_shared<Kernel>(m_kernel ? *m_kernel : Kernel());
    all->pieces.insert(all->pieces.end(), other.m_kernel->pieces.begin(), other.m_kernel->pieces.end());
    all->meshes.insert(all->meshes.end(), other.m_kernel->meshes.begin(), other.m_kernel->meshes.end());
    m_kernel = std::move(all);
}

namespace {
// With false the box comes from the exact geometry, not from triangles that may be stored with it.
// The kernel widens it by tolerances, which FindNearest allows for. Without content the result is
// an empty box.
BBox BoxAround(const TopoDS_Shape& shape)
{
    return vyx::Try([&] {
        Bnd_Box box;
        BRepBndLib::Add(shape, box, false);
        if (box.IsVoid())
            return BBox();
        return BBox(vyx::Point(box.CornerMin()), vyx::Point(box.CornerMax()));
    });
}
} // namespace

// Nothing within the boxes can be nearer than this, which makes it a lower bound for sorting out
// pairs. Gaps of 3 along x and 4 along y with an overlap along z give 5; boxes that overlap or
// touch give 0.
double vyx::DistanceBetween(const BBox& one, const BBox& other)
{
    PkGeVector3d gap;
    const auto along = [&](double PkGePoint3d::* axis) {
        return std::max({0.0, one.Min().*axis - other.Max().*axis, other.Min().*axis - one.Max().*axis});
    };
    gap = {along(&PkGePoint3d::x), along(&PkGePoint3d::y), along(&PkGePoint3d::z)};
    return gap.length();
}

namespace {
// The faces, edges and vertices of shapes, each with its box.
struct Elements
{
    // The box is held twice, as the kernel wants it and as DistanceBetween does.
    struct Element
    {
        TopoDS_Shape shape;
        Bnd_Box bounds;
        BBox box;
    };

    // Elements that several pieces share are taken once. Those without a box are left out, as
    // there is nothing to measure on them.
    explicit Elements(const std::vector<TopoDS_Shape>& pieces)
    {
        TopTools_IndexedMapOfShape known;
        for (const TopoDS_Shape& piece : pieces)
            for (const TopAbs_ShapeEnum type : {TopAbs_VERTEX, TopAbs_EDGE, TopAbs_FACE})
                TopExp::MapShapes(piece, type, known);
        for (int i = 1; i <= known.Extent(); ++i) {
            if (known(i).ShapeType() == TopAbs_EDGE && BRep_Tool::Degenerated(TopoDS::Edge(known(i))))
                continue;
            Element element{known(i), {}, BoxAround(known(i))};
            if (element.box.IsEmpty())
                continue;
            element.bounds.Add(vyx::Point(element.box.Min()));
            element.bounds.Add(vyx::Point(element.box.Max()));
            all.push_back(std::move(element));
            // Reads the box from the list, since element was moved away just before.
            box.Extend(all.back().box);
        }
        // These are real points of the shapes, so the distance between two of them is an upper
        // bound for the smallest distance.
        points = FarthestPoint(pieces).GetSamples();
    }

    // There must be at least one point; FindNearest checks that beforehand.
    const gp_Pnt& NearestTo(const gp_Pnt& point) const
    {
        return *std::ranges::min_element(points, {}, [&](const gp_Pnt& each) { return each.SquareDistance(point); });
    }

    std::vector<Element> all;
    std::vector<gp_Pnt> points; // on them
    BBox box;
};

// What the kernel finds between two elements; nothing unless that is nearer than the limit.
std::optional<VYxShape::Distance> MeasureElements(const Elements::Element& one, const Elements::Element& other,
                                                  double limit)
{
    // The limit lets the kernel drop what is no nearer, and its list of solutions may then be
    // empty. Of several equally near solutions the first is used.
    const BRepExtrema_DistanceSS distance(one.shape, other.shape, one.bounds, other.bounds, limit);
    if (!distance.IsDone() || distance.Seq1Value().IsEmpty() || distance.DistValue() >= limit)
        return {};
    return VYxShape::Distance{distance.DistValue(), vyx::Point(distance.Seq1Value().First().Point()),
                              vyx::Point(distance.Seq2Value().First().Point())};
}

// The kernel finds the nearest point of a ball only nearly, since the distance hardly changes beside it, and sometimes
// none. What is nearest to the ball's middle tells exactly.
std::optional<VYxShape::Distance> MeasureFromMiddle(const Elements::Element& ball, const Elements::Element& other,
                                                    double limit)
{
    if (ball.shape.ShapeType() != TopAbs_FACE)
        return {};
    // With false the surface isn't narrowed to the face, as only the ball's middle and radius are
    // wanted. Whether the face covers the point found is asked at the end.
    const BRepAdaptor_Surface surface(TopoDS::Face(ball.shape), false);
    if (surface.GetType() != GeomAbs_Sphere)
        return {};
    const gp_Pnt middle = surface.Sphere().Location();
    const double radius = surface.Sphere().Radius();
    // The box's middle and half its diagonal enclose the other element. With radius 10, a middle 3
    // away and a diagonal of 8, it reaches to 7 and lies within.
    if (other.box.Center().distanceTo(vyx::Point(middle)) + other.box.Diagonal() / 2 < radius)
        return {}; // in the ball, what is farthest from its middle is nearest
    // Distances from the middle are longer by the radius, and so must the limit be: for a limit of
    // 2 and a radius of 10, elements within 12 matter.
    auto nearest = MeasureElements({BRepBuilderAPI_MakeVertex(middle).Vertex(), Bnd_Box(middle, middle), {}}, other,
                                   limit + radius);
    // At the middle itself there is no direction to go, and the kernel throws when asked for one.
    if (!nearest || nearest->value < vyx::get_resabs())
        return {};
    const gp_Dir way(gp_Vec(middle, vyx::Point(nearest->there)));
    // From the middle, go as far as the radius towards the other point. If that is 12 away and the
    // radius 10, the distance is 2.
    nearest->here = vyx::Point(middle.Translated(gp_Vec(way) * radius));
    nearest->value -= radius;
    if (nearest->value < -vyx::get_resabs()) { // a face that comes out of the ball again crosses this circle around it
        // The circle's axis is at right angles to the way, so it is a great circle through the
        // point just found. What is measured from it lies on the ball.
        const gp_Circ circle(gp_Ax2(middle, gp_Ax2(middle, way).XDirection()), radius);
        nearest = MeasureElements({BRepBuilderAPI_MakeEdge(circle).Edge(), ball.bounds, {}}, other, limit);
    }
    if (!nearest)
        return {};
    double u, v;
    // The point must also belong to the face, which may cover only part of the ball. It is tested
    // by its angles on the sphere.
    ElSLib::Parameters(surface.Sphere(), vyx::Point(nearest->here), u, v);
    if (BRepTopAdaptor_FClass2d(TopoDS::Face(ball.shape), vyx::get_resabs()).Perform({u, v}) == TopAbs_OUT)
        return {}; // that part of the ball isn't there
    // A ball that dips in by less than the resolution counts as touching.
    nearest->value = std::max(nearest->value, 0.0);
    return nearest;
}

// The kernel's own search would look at every pair that is as near as the nearest: all holes of a plate, for its two
// sides.
std::optional<VYxShape::Distance> FindNearest(const Elements& mine, const Elements& theirs)
{
    // Also ends here for shapes that consist of meshes alone; the other FindNearest handles those.
    if (mine.points.empty() || theirs.points.empty())
        return {};
    // No pair of elements that are farther apart than these points is worth a look.
    gp_Pnt here = mine.NearestTo(vyx::Point(theirs.box.Center())), there = theirs.NearestTo(here);
    double enough = here.Distance(there);
    // Each side moves in turn to its sample nearest to the other's. The distance must shrink in
    // each round for this to go on, and the samples are finite, so it ends.
    for (;;) {
        here = mine.NearestTo(there);
        there = theirs.NearestTo(here);
        if (here.Distance(there) >= enough)
            break;
        enough = here.Distance(there);
    }
    enough += 2 * vyx::get_resabs(); // boxes are a little too large

    // The elements belong to the two lists passed in, which outlive the pairs.
    struct Pair
    {
        double atLeast;
        const Elements::Element *here, *there;
    };
    // Comparing with the other's whole box first keeps elements on far sides out of the loop over
    // pairs.
    std::vector<const Elements::Element*> near;
    for (const Elements::Element& element : theirs.all)
        if (vyx::DistanceBetween(element.box, mine.box) <= enough)
            near.push_back(&element);
    std::vector<Pair> pairs;
    for (const Elements::Element& element : mine.all) {
        if (vyx::DistanceBetween(element.box, theirs.box) > enough)
            continue;
        for (const Elements::Element* other : near)
            if (const double atLeast = vyx::DistanceBetween(element.box, other->box); atLeast <= enough)
                pairs.push_back({atLeast, &element, other});
    }
    // With the smallest lower bound first, the search can stop at the first pair that can't
    // improve the result.
    std::ranges::stable_sort(pairs, {}, &Pair::atLeast);

    VYxShape::Distance best{Precision::Infinite(), {}, {}};
    for (const Pair& pair : pairs) {
        // Gains below the resolution aren't pursued. If the user interrupts, what was found so far
        // is returned, or nothing if no pair was measured yet.
        if (pair.atLeast >= best.value - vyx::get_resabs() || vyx::InterruptibleOperation::AskUser())
            break;
        // Each search gets the best value so far as its limit, so a result can only replace a
        // larger one. The ball may be on either side, hence the last call with both swapped.
        vyx::Try([&] {
            if (const auto found = MeasureElements(*pair.here, *pair.there, best.value))
                best = *found;
            if (const auto found = MeasureFromMiddle(*pair.here, *pair.there, best.value))
                best = *found;
            if (const auto found = MeasureFromMiddle(*pair.there, *pair.here, best.value))
                best = Reversed(*found);
            return true;
        });
    }
    if (best.value == Precision::Infinite())
        return {};
    return best;
}

// The same where one of them has meshes.
std::optional<VYxShape::Distance> FindNearest(const std::vector<VYxPlaced>& mine, const std::vector<VYxPlaced>& theirs)
{
    const std::optional<VYxNearest> nearest = VYxFindNearest(mine, theirs);
    if (!nearest)
        return {};
    // Where the search names the two kernel shapes, they are measured again by themselves. That
    // result is used only if it agrees to a tenth of the resolution; otherwise the first one
    // stands.
    if (!nearest->here.IsNull())
        if (const auto exact = FindNearest(Elements({nearest->here}), Elements({nearest->there}));
            exact && std::abs(exact->value - nearest->distance.value) < vyx::get_resabs() / 10)
            return exact;
    return nearest->distance;
}

// Of all that hangs together one point would do: it lies on one side of what it doesn't meet. So does what is nearer to
// it than that, as the facets of files that give each one corners of its own. Solids that cross are told by a corner of
// one within the other.
std::vector<PkGePoint3d> ChoosePoints(const std::vector<VYxPlaced>& all, bool hasMeshes, double distance)
{
    std::vector<PkGePoint3d> points;
    for (const VYxPlaced& each : all) {
        TopTools_IndexedMapOfShape vertices;
        TopExp::MapShapes(each.piece, TopAbs_VERTEX, vertices);
        // With meshes one vertex stands for the whole piece. Without them all are taken, because
        // crossing solids are to be noticed as well.
        for (int i = 1; i <= (hasMeshes ? std::min(vertices.Extent(), 1) : vertices.Extent()); ++i)
            points.push_back(vyx::Point(BRep_Tool::Pnt(TopoDS::Vertex(vertices(i)))));
        const std::vector<uint32_t>& corners = each.mesh.GetCorners();
        VYxGroups shells(each.mesh.GetPoints().size());
        // The distance must be above zero, as it divides the coordinates. At 0.5, corners with x
        // at 1.2 and 1.4 both fall into cell 2 along x.
        std::map<std::array<double, 3>, uint32_t> cells; // as wide as the distance, with a corner in each
        for (size_t i = 0; i < corners.size(); ++i) {
            const PkGePoint3d& point = each.mesh.GetPoints()[corners[i]];
            const std::array cell{std::floor(point.x / distance), std::floor(point.y / distance),
                                  std::floor(point.z / distance)};
            // Joins a corner with the first of its triangle: number 7 belongs to the triangle that
            // begins at 6.
            shells.Join(corners[i], corners[i - i % 3]);
            // A cell keeps the first corner that came into it, and later ones are joined with
            // that.
            shells.Join(corners[i], cells.emplace(cell, corners[i]).first->second);
        }
        std::set<uint32_t> known;
        // Takes the first corner met of each group, moved to where the mesh is placed.
        for (const uint32_t corner : corners)
            if (known.insert(shells.Find(corner)).second)
                points.push_back(each.place * each.mesh.GetPoints()[corner]);
    }
    return points;
}

// Returns the first point found within a mesh or a solid. Faces, edges and vertices have no inside
// and are passed over.
std::optional<PkGePoint3d> FindInside(const std::vector<VYxPlaced>& all, const std::vector<PkGePoint3d>& points)
{
    for (const VYxPlaced& each : all) {
        // A point outside the box can't be inside, and this test costs far less than the exact
        // one.
        std::vector<PkGePoint3d> near;
        std::ranges::copy_if(points, std::back_inserter(near),
                             [&](const PkGePoint3d& point) { return each.box.Contains(point); });
        if (near.empty())
            continue;
        std::optional<PkGePoint3d> inside;
        if (each.mesh)
            inside = vyx::FindEnclosed(each.mesh, each.place, near);
        else if (each.piece.ShapeType() == TopAbs_SOLID)
            vyx::Try([&] {
                // Made once for all points of a solid, since preparing it is costly.
                BRepClass3d_SolidClassifier solid(each.piece);
                const auto found = std::ranges::find_if(near, [&](const PkGePoint3d& point) {
                    // After an interruption the remaining points are passed over without being
                    // classified.
                    if (vyx::InterruptibleOperation::AskUser())
                        return false;
                    solid.Perform(vyx::Point(point), vyx::get_resabs());
                    // Points on the boundary don't count as inside.
                    return solid.State() == TopAbs_IN;
                });
                if (found != near.end())
                    inside = *found;
                return true;
            });
        if (inside)
            return inside;
    }
    return {};
}
} // namespace

// A piece gets an empty mesh and a mesh a null piece, by which the users of the list tell them
// apart.
std::vector<VYxPlaced> VYxShape::Kernel::GetAll() const
{
    std::vector<VYxPlaced> all = meshes;
    for (const TopoDS_Shape& piece : pieces)
        all.push_back({BoxAround(piece), {}, vyx::Matrix(piece.Location().Transformation()), piece});
    return all;
}

// Empty for a shape without a kernel, thus for endless ones too; GetMinDistance asks for it only
// from the bounded side.
BBox VYxShape::GetBox() const
{
    BBox box;
    if (m_kernel)
        for (const VYxPlaced& each : m_kernel->GetAll())
            box.Extend(each.box);
    return box;
}

// Adds up the edges of the pieces, each once per piece; meshes contribute nothing. Edges that
// belong to no face are in the map as well, so loose curves count.
double VYxShape::GetLength() const
{
    double length = 0;
    if (!m_kernel)
        return 0;
    for (const TopoDS_Shape& piece : m_kernel->pieces) {
        TopTools_IndexedDataMapOfShapeListOfShape edges;
        TopExp::MapShapesAndAncestors(piece, TopAbs_EDGE, TopAbs_FACE, edges);
        for (int i = 1; i <= edges.Extent(); ++i) {
            // In a shell, an edge with two faces is inside, so only the outline is counted.
            if (piece.ShapeType() == TopAbs_SHELL && edges(i).Extent() > 1)
                continue; // between facets
            const TopoDS_Edge& edge = TopoDS::Edge(edges.FindKey(i));
            // A full cylinder is closed by an edge that isn't seen.
            const bool isSeam =
                piece.ShapeType() == TopAbs_FACE && BRepTools::IsReallyClosed(edge, TopoDS::Face(piece));
            if (!BRep_Tool::Degenerated(edge) && !isSeam)
                length += vyx::Try([&] { return vyx::LengthOf(BRepAdaptor_Curve(edge)); });
        }
    }
    return length;
}

// Surfaces of pieces are integrated about the middle of their box, while meshes are summed by
// facets.
double VYxShape::GetArea() const
{
    double area = 0;
    if (m_kernel)
        for (const TopoDS_Shape& piece : m_kernel->pieces)
            area += vyx::Try([&] {
                const BBox box = BoxAround(piece);
                return vyx::SumSurface(piece, vyx::Point(box.Center()), box.Diagonal()).area;
            });
    if (m_kernel)
        for (const VYxPlaced& each : m_kernel->meshes)
            for (uint32_t facet = 0; facet < each.mesh.CountFacets(); ++facet) {
                const std::array<PkGePoint3d, 3> corners = each.mesh.GetFacet(facet);
                // The cross product is twice the triangle's area: sides of 3 and 4 at right angles
                // give 12, hence 6. Its length doesn't depend on the order of the corners.
                area += (corners[1] - corners[0]).crossProduct(corners[2] - corners[0]).length() / 2;
            }
    return area;
}

// Gives the part of an endless line or plane that lies opposite the box. The nearest point to
// something in the box is its foot, and the feet of a box lie between those of its corners, so the
// smallest distance stays the same. Only for shapes with m_endless set.
VYxShape VYxShape::Cut(const BBox& box) const
{
    constexpr double kMargin = 0.1; // so that there is something left of it over a point
    // The bits of the number choose the side for x, y and z: 5 takes the greater x, the smaller y
    // and the greater z.
    std::vector<PkGePoint3d> corners;
    for (int i = 0; i < 8; ++i)
        corners.push_back(
            {i & 1 ? box.Max().x : box.Min().x, i & 2 ? box.Max().y : box.Min().y, i & 4 ? box.Max().z : box.Min().z});
    // Corners with parameters from 2 to 5 give a range from 1.9 to 5.1.
    const auto rangeOf = [&](const auto& parameterOf) {
        const auto [low, high] = std::ranges::minmax(corners | std::views::transform(parameterOf));
        return std::pair(low - kMargin, high + kMargin);
    };
    if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(m_endless.get())) {
        const PkGeLine3d even(line->pointOnLine(), line->direction());
        const auto [start, end] = rangeOf([&](const PkGePoint3d& corner) { return even.paramOf(corner); });
        return VYxShape(PkGeLineSeg3d(even.evalPoint(start), even.evalPoint(end)));
    }
    // What isn't a line must be a plane here, as the constructor stores nothing else.
    const PkGePlane& plane = static_cast<const PkGePlane&>(*m_endless);
    const PkGeVector3d normal = plane.normal(), u = normal.perpVector(), v = normal.crossProduct(u);
    const auto along = [&](const PkGeVector3d& axis) {
        return rangeOf([&](const PkGePoint3d& corner) { return (corner - plane.pointOnPlane()).dotProduct(axis); });
    };
    const auto [uStart, uEnd] = along(u);
    const auto [vStart, vEnd] = along(v);
    // The kernel derives its second axis as normal times u, which is v, so the ranges measured
    // along u and v fit its parameters.
    const gp_Ax3 axes(vyx::Point(plane.pointOnPlane()), gp_Dir(normal.x, normal.y, normal.z), gp_Dir(u.x, u.y, u.z));
    // The face goes directly into the kernel, as the constructor from geometry would keep a plane
    // endless.
    VYxShape piece;
    piece.m_kernel =
        std::make_shared<Kernel>(Kernel{{BRepBuilderAPI_MakeFace(gp_Pln(axes), uStart, uEnd, vStart, vEnd).Face()}});
    return piece;
}

// Null when a shape is empty or nothing was found. Solids count as full, so one inside the other
// has distance 0.
std::optional<VYxShape::Distance> VYxShape::GetMinDistance(const VYxShape& other) const
{
    if (IsEmpty() || other.IsEmpty())
        return {};
    if (IsEndless() && other.IsEndless())
        return BetweenEndless(*m_endless, *other.m_endless);
    // The cut piece is bounded, so this calls itself only once more for it. The order of the two
    // shapes is kept, and with it the meaning of here and there.
    if (IsEndless())
        return Cut(other.GetBox()).GetMinDistance(other);
    if (other.IsEndless())
        return GetMinDistance(other.Cut(GetBox()));

    std::optional<Distance> nearest = FindNearest(Elements(m_kernel->pieces), Elements(other.m_kernel->pieces));
    const std::vector<VYxPlaced> mine = m_kernel->GetAll(), theirs = other.m_kernel->GetAll();
    // The second search covers meshes too. It must be strictly nearer to win, so the kernel's
    // exact pair stays when both agree.
    if (const auto near = FindNearest(mine, theirs); near && (!nearest || near->value < nearest->value))
        nearest = near;
    // A ball 2 away from the walls of a block around it is first measured as 2. A corner of it
    // then proves to be inside, and the answer becomes 0 at that point. This is tried both ways
    // round, and only where the boxes meet.
    const bool hasMeshes = !m_kernel->meshes.empty() || !other.m_kernel->meshes.empty();
    // Nothing of one meets the other, but all of it may lie inside.
    if (nearest && nearest->value > 0 && !vyx::InterruptibleOperation::IsInterrupted() &&
        vyx::DistanceBetween(GetBox(), other.GetBox()) == 0)
        for (const auto& [outer, inner] : {std::pair(&mine, &theirs), std::pair(&theirs, &mine)})
            if (const std::optional<PkGePoint3d> point =
                    FindInside(*outer, ChoosePoints(*inner, hasMeshes, nearest->value)))
                return Between(*point, *point);
    return nearest;
}

// Looks at the boundary pieces alone. An endless shape has no kernel and gives null, as it has no
// farthest point.
std::optional<VYxShape::Distance> VYxShape::GetMaxDistance(const VYxShape& other) const
{
    if (!m_kernel || !other.m_kernel)
        return {};
    return vyx::Try([&]() -> std::optional<Distance> {
        const FarthestPoint mine(m_kernel->pieces), theirs(other.m_kernel->pieces);
        if (mine.GetSamples().empty() || theirs.GetSamples().empty())
            return {};
        // Going to the farthest point from each other in turn, both come to where neither can get farther away.
        auto [here, there] = FindFarPair(mine.GetSamples(), theirs.GetSamples());
        // Bounds the climb in case it creeps; usually the gain falls below the threshold much
        // sooner.
        constexpr int kMost = 100;
        for (int i = 0; i < kMost; ++i) {
            const double before = here.Distance(there);
            there = theirs.From(here);
            here = mine.From(there);
            if (here.Distance(there) - before < 1e-10)
                break;
        }
        return Between(vyx::Point(here), vyx::Point(there));
    });
}
