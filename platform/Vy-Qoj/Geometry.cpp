/*
 * Answers questions about the shape of faces, edges and vertices by handing the kernel shape
 * behind a handle to Open CASCADE and turning the results into the library's own points, vectors
 * and boxes. Most tests of kind and the definitions of cones, rings and balls rest on one
 * translation, EquationOf, which does not look at the orientation of the face; whoever needs the
 * outside turns the normal as well. Boxes come before measuring, since the sums over a surface
 * take the centre and diagonal of the box as reference point and scale. The box and the mass
 * properties of a body are kept in its data once found, while those of smaller entities are worked
 * out at each call.
 */
#include "Vy-Qoj/Geometry.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/SurfaceSums.h"
#include "Vy-Qoj/Topology.h"

#include <BRepAdaptor_Curve.hxx>
#include <BRepAdaptor_Surface.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_MakeEdge.hxx>
#include <BRepBuilderAPI_MakeVertex.hxx>
#include <BRepExtrema_DistShapeShape.hxx>
#include <BRepTopAdaptor_FClass2d.hxx>
#include <BRep_Tool.hxx>
#include <Bnd_Box.hxx>
#include <GCPnts_AbscissaPoint.hxx>
#include <GeomAPI_ProjectPointOnCurve.hxx>
#include <GeomAPI_ProjectPointOnSurf.hxx>
#include <GeomLProp_SLProps.hxx>
#include <IntCurvesFace_ShapeIntersector.hxx>
#include <gp_Cone.hxx>
#include <gp_Cylinder.hxx>
#include <gp_Elips.hxx>
#include <gp_Lin.hxx>
#include <gp_Pln.hxx>
#include <gp_Sphere.hxx>
#include <gp_Torus.hxx>

#include <numbers>

namespace {

using vyx::CurveEquation;
using vyx::Point;
using vyx::SurfaceEquation;
using vyx::Vector;

// In radians, about 0.057 degrees.
constexpr double kSmoothAngle = 1e-3; // between the normals of faces, or the directions of edges, that meet smoothly

PkGePoint3d Placed(const gp_Pnt& point, const PkGeMatrix3d* transform)
{
    return transform ? *transform * Point(point) : Point(point);
}

// The normal towards the outside, of unit length, or a zero vector where the surface has none, as
// at the tip of a cone. Callers have to tell the two apart by the length.
gp_Vec NormalAt(const TopoDS_Face& face, double u, double v)
{
    GeomLProp_SLProps surface(BRep_Tool::Surface(face), u, v, 1, 1e-7);
    if (!surface.IsNormalDefined())
        return {0, 0, 0};
    const gp_Vec normal = surface.Normal();
    // The surface knows nothing of the face that uses it, so the orientation of the face decides
    // whether its normal points out of the body.
    return face.Orientation() == TopAbs_REVERSED ? -normal : normal;
}

// The parameter is a fraction, 0 to 1, of the edge's range. It goes through the curve that the
// edge has in the parameters of this face, so no point has to be projected onto the surface.
gp_Vec NormalOnEdge(const TopoDS_Face& face, const TopoDS_Edge& edge, double parameter)
{
    double first, last;
    const opencascade::handle<Geom2d_Curve> curve = BRep_Tool::CurveOnSurface(edge, face, first, last);
    // The zero vector makes IsSmooth answer no.
    if (curve.IsNull())
        return {0, 0, 0};
    const gp_Pnt2d uv = curve->Value(first + parameter * (last - first));
    return NormalAt(face, uv.X(), uv.Y());
}

bool IsSmooth(const VYxEDGE& edge)
{
    const std::vector<VYxFACE> faces = vyx::get_all_faces(edge);
    // At an edge with one face there is nothing to compare, and with three or more no single pair
    // to choose.
    if (faces.size() != 2)
        return false;
    const TopoDS_Edge& shape = vyx::KernelEdge(edge);
    // Faces may touch smoothly at one spot and part elsewhere, hence three samples. They keep away
    // from the ends, where a normal may be undefined.
    for (const double parameter : {0.1, 0.5, 0.9}) {
        const gp_Vec one = NormalOnEdge(vyx::KernelFace(faces[0]), shape, parameter);
        const gp_Vec other = NormalOnEdge(vyx::KernelFace(faces[1]), shape, parameter);
        // Normals have length 1 or 0, so 0.5 separates them. The lengths must be tested first,
        // because Angle raises an exception for a zero vector.
        if (one.Magnitude() < 0.5 || other.Magnitude() < 0.5 || one.Angle(other) > kSmoothAngle)
            return false;
    }
    return true;
}

// Unit direction at an end, leaving the edge there.
gp_Vec DirectionAway(const VYxEDGE& edge, bool atEnd)
{
    const BRepAdaptor_Curve curve(vyx::KernelEdge(edge));
    gp_Pnt point;
    gp_Vec direction;
    curve.D1(atEnd ? curve.LastParameter() : curve.FirstParameter(), point, direction);
    // The derivative points towards rising parameters, which leaves the edge at its end but enters
    // it at its start, so there it is turned. An edge from x = 0 to x = 5 gives +x at the end and
    // −x at the start. A vanishing derivative gives a zero vector, as it can't be normalized.
    return direction.Magnitude() < 1e-12 ? gp_Vec() : (atEnd ? direction : -direction).Normalized();
}

// Follows the edge over one of its ends; adds what continues it.
void FollowSmoothly(VYxEDGE edge, bool atEnd, bool boundaryOnly, std::vector<VYxEDGE>& chain)
{
    // Each turn crosses one vertex and takes the edge there that bends least, then goes on from
    // the far end of that edge.
    for (;;) {
        const VYxVERTEX vertex = atEnd ? vyx::get_end_vertex(edge) : vyx::get_start_vertex(edge);
        const gp_Vec direction = DirectionAway(edge, atEnd);
        VYxEDGE best;
        bool leavesAtEnd = false;
        double smallest = kSmoothAngle;
        for (const VYxEDGE& next : vyx::get_all_edges(vertex)) {
            // The flag chooses between two kinds: true follows boundary edges alone, and false
            // leaves them out rather than admitting both. The edge that the search starts from is
            // not tested.
            if (next == edge || vyx::is_boundary_edge(next) != boundaryOnly)
                continue;
            const bool startsHere = vyx::get_start_vertex(next) == vertex;
            // DirectionAway points out of the next edge at the shared vertex; turned round, it
            // tells how one enters that edge. If it runs from x = 5 to x = 9 and is met at 5, the
            // direction away is −x and onwards is +x, at angle 0 to an edge that arrives along +x.
            const gp_Vec onwards = -DirectionAway(next, !startsHere);
            // The bound starts at kSmoothAngle and shrinks with each better edge. Zero vectors
            // must be sorted out before Angle is called.
            if (onwards.Magnitude() < 0.5 || direction.Magnitude() < 0.5 || direction.Angle(onwards) > smallest)
                continue;
            best = next;
            // An edge entered at its start is left at its end, and the other way round, so the
            // walk can go through edges that run against each other.
            leavesAtEnd = startsHere;
            smallest = direction.Angle(onwards);
        }
        // An edge already in the chain means that the ring has closed; without this test the walk
        // would go round forever.
        if (!best || std::ranges::count(chain, best))
            return;
        chain.push_back(best);
        edge = best;
        atEnd = leavesAtEnd;
    }
}

std::vector<VYxEDGE> SmoothSequence(const VYxEDGE& edge, bool boundaryOnly)
{
    if (!edge)
        return {};
    // Walking back from the start collects the edges in the wrong order, so they are reversed
    // before the walk forwards appends the rest. For c in a row a, b, c, d the chain is c b a,
    // then a b c, then a b c d. In a closed ring the first walk finds all the edges and the second
    // adds none.
    std::vector<VYxEDGE> chain{edge};
    FollowSmoothly(edge, false, boundaryOnly, chain);
    std::reverse(chain.begin(), chain.end());
    FollowSmoothly(edge, true, boundaryOnly, chain);
    return chain;
}

BBox BoxOf(const Bnd_Box& box)
{
    // Get raises an exception for a void box.
    if (box.IsVoid())
        return {};
    double x0, y0, z0, x1, y1, z1;
    box.Get(x0, y0, z0, x1, y1, z1);
    return {{x0, y0, z0}, {x1, y1, z1}};
}

bool FindMiddle(const VYxFACE& face, PkGePoint3d& middle) // of its mass; false when it has no area
{
    const BBox box = vyx::get_entity_box(face);
    const vyx::SurfaceSums sums = vyx::SumSurface(vyx::KernelFace(face), Point(box.Center()), box.Diagonal());
    if (sums.area <= 0)
        return false;
    // The moment is taken about the centre of the box, so divided by the area it is an offset from
    // there and not a position.
    middle = box.Center() + Vector(gp_XYZ(sums.areaMoment / sums.area));
    return true;
}

// The middle of a face may lie in a hole or, on a curved one, beside it.
PkGePoint3d MiddleOfFace(const VYxFACE& face)
{
    const TopoDS_Face& shape = vyx::KernelFace(face);
    PkGePoint3d center;
    FindMiddle(face, center);
    double u, v;
    // The centre of mass of a curved face lies off its surface. For half a cylinder of radius 10
    // it is about 6.4 from the axis, and the projection brings it out to 10.
    const gp_Pnt middle = vyx::ClosestOnFace(shape, Point(center), u, v);
    const BRepTopAdaptor_FClass2d inside(shape, 1e-9);
    // A point on the border is not enough here; it has to be truly inside.
    if (inside.Perform({u, v}) == TopAbs_IN)
        return Point(middle);

    // The point of a grid over the face's range that is nearest to the middle and on the face.
    const BRepAdaptor_Surface surface(shape);
    // Steps 1 to 16 of 17 leave out the limits of the range, where the border often runs, and give
    // 256 candidates. The adaptor is limited to the face, so the grid covers the face's own range
    // even on an endless cylinder.
    constexpr int kSteps = 17;
    double smallest = std::numeric_limits<double>::max();
    // Remains the answer when the face is so narrow that no point of the grid falls inside it.
    PkGePoint3d best = Point(middle);
    for (int i = 1; i < kSteps; ++i)
        for (int j = 1; j < kSteps; ++j) {
            const double gridU = std::lerp(surface.FirstUParameter(), surface.LastUParameter(), i / double(kSteps));
            const double gridV = std::lerp(surface.FirstVParameter(), surface.LastVParameter(), j / double(kSteps));
            const gp_Pnt candidate = surface.Value(gridU, gridV);
            // The distance is compared first, so that only candidates that would win are
            // classified.
            if (candidate.Distance(middle) < smallest && inside.Perform({gridU, gridV}) == TopAbs_IN) {
                smallest = candidate.Distance(middle);
                best = Point(candidate);
            }
        }
    return best;
}

BBox BoxOfShape(const TopoDS_Shape& shape)
{
    Bnd_Box found;
    // The two flags ask for the exact geometry: no triangulation, and no widening by the
    // tolerances of the shape.
    BRepBndLib::AddOptimal(shape, found, false, false);
    return BoxOf(found);
}

// The points of a ball or a ring that are farthest along each axis, there and back.
std::vector<gp_Pnt> FindOutermost(const BRepAdaptor_Surface& surface)
{
    std::vector<gp_Pnt> points;
    for (const gp_Dir& way : {gp::DX(), gp::DY(), gp::DZ()})
        for (const double side : {-1., 1.}) {
            if (surface.GetType() == GeomAbs_Sphere) {
                const gp_Sphere ball = surface.Sphere();
                points.push_back(ball.Location().Translated(side * ball.Radius() * gp_Vec(way)));
                continue;
            }
            const gp_Torus ring = surface.Torus();
            const gp_Dir axis = ring.Axis().Direction();
            // The double cross product leaves the part of the way that lies in the plane of the
            // ring. It would be zero when the way runs along the axis; then the whole top circle
            // is equally far, and the direction of the X axis serves as well as another.
            const gp_Dir across = axis.IsParallel(way, 1e-9) ? ring.XAxis().Direction() : axis.CrossCrossed(way, axis);
            // For a ring about z with radii 10 and 2, the way +x gives x = 12 on the outer side
            // and x = −8 on the inner one. The inner point matters when the outer half of the ring
            // is cut away.
            for (const double half : {-1., 1.})
                points.push_back(ring.Location().Translated(half * ring.MajorRadius() * gp_Vec(across) +
                                                            side * ring.MinorRadius() * gp_Vec(way)));
        }
    return points;
}

// What of the face may lie farther out than its edges. The kernel's own box of a ball or a ring is wrong once
// something was cut off.
BBox BoxInside(const TopoDS_Face& face)
{
    const BRepAdaptor_Surface surface(face);
    BBox box;
    switch (surface.GetType()) {
    case GeomAbs_Plane:
    case GeomAbs_Cylinder:
    case GeomAbs_Cone:
    case GeomAbs_SurfaceOfExtrusion:
        // Through each point of these surfaces runs a straight line, along which a coordinate is
        // largest or smallest at the border. The edges therefore tell the whole box, and nothing
        // is added here.
        return box;
    case GeomAbs_Sphere:
    case GeomAbs_Torus:
        break;
    default:
        return BoxOfShape(face);
    }
    const BRepTopAdaptor_FClass2d inside(face, 1e-9);
    for (const gp_Pnt& point : FindOutermost(surface)) {
        double u, v;
        vyx::ClosestOnFace(face, point, u, v);
        // Points on the border count, since the poles of a ball and the points on a seam lie at
        // the limits of the parameters. Of a ball of radius 5 cut off below z = 0, the point at z
        // = −5 is outside and left out, while that at z = 5 stays.
        if (inside.Perform({u, v}) != TopAbs_OUT)
            box.Extend(Point(point));
    }
    return box;
}

BBox FindBox(const VYxENTITY& entity)
{
    if (!entity)
        return {};
    // For an edge or vertex the call would give the faces that meet there, whose extent is not its
    // own.
    const std::vector<VYxFACE> faces =
        vyx::is_BODY(entity) || vyx::is_FACE(entity) ? vyx::get_all_faces(entity) : std::vector<VYxFACE>();
    const std::vector<VYxEDGE> edges = vyx::get_all_edges(entity);

    // Where everything is flat, the corners tell; the kernel's search is a thousand times slower.
    BBox box;
    // A vertex is taken before the tests, as the edges found for it are its neighbours. For a
    // straight edge the list of faces is empty and passes. The edges must be tested too: a flat
    // disc has a round border that goes beyond its vertices.
    if (vyx::is_VERTEX(entity) ||
        (std::ranges::all_of(faces, vyx::is_PlanarFace) && std::ranges::all_of(edges, vyx::is_LinearEdge))) {
        for (const VYxVERTEX& vertex : vyx::get_all_vertices(entity))
            box.Extend(vyx::get_position(vertex));
        return box;
    }
    // The edges give the border and BoxInside what bulges beyond it. A degenerated edge, such as
    // the tip of a cone, has no curve in space, so its vertex stands in for it. The kernel's maps
    // count from 1.
    return vyx::Try([&] {
        TopTools_IndexedMapOfShape borders;
        TopExp::MapShapes(vyx::KernelShape(entity), TopAbs_EDGE, borders);
        for (int i = 1; i <= borders.Extent(); ++i)
            if (const TopoDS_Edge& edge = TopoDS::Edge(borders(i)); BRep_Tool::Degenerated(edge))
                box.Extend(Point(BRep_Tool::Pnt(TopExp::FirstVertex(edge))));
            else
                box.Extend(BoxOfShape(edge));
        for (const VYxFACE& face : faces)
            box.Extend(BoxInside(vyx::KernelFace(face)));
        return box;
    });
}

} // namespace

CurveEquation vyx::get_curve_equation(const VYxEDGE& edge)
{
    if (!edge)
        return {};
    const BRepAdaptor_Curve curve(KernelEdge(edge));
    CurveEquation result;
    result.start = curve.FirstParameter();
    result.end = curve.LastParameter();
    switch (curve.GetType()) {
    case GeomAbs_Line:
        result.kind = CurveEquation::Kind::Line;
        // The kernel may have put the origin of its line anywhere. Moving it to the start of the
        // edge turns parameters 3 to 8 into 0 to 5, the length. The end has to be reduced before
        // the start is set to 0.
        result.origin = Point(curve.Value(result.start));
        result.axis = Vector(curve.Line().Direction());
        result.end -= result.start;
        result.start = 0;
        break;
    case GeomAbs_Circle: {
        const gp_Circ circle = curve.Circle();
        result.kind = CurveEquation::Kind::Circle;
        result.origin = Point(circle.Location());
        result.axis = Vector(circle.Axis().Direction());
        result.major = Vector(circle.XAxis().Direction());
        result.radius = result.minorRadius = circle.Radius();
        break;
    }
    case GeomAbs_Ellipse: {
        const gp_Elips ellipse = curve.Ellipse();
        result.kind = CurveEquation::Kind::Ellipse;
        result.origin = Point(ellipse.Location());
        result.axis = Vector(ellipse.Axis().Direction());
        result.major = Vector(ellipse.XAxis().Direction());
        result.radius = ellipse.MajorRadius();
        result.minorRadius = ellipse.MinorRadius();
        break;
    }
    // For other curves only the kind and the range of parameters are filled in.
    default:
        result.kind = CurveEquation::Kind::Other;
    }
    return result;
}

SurfaceEquation vyx::get_surface_equation(const VYxFACE& face)
{
    // The false keeps the kernel from working out the range of the face, which the equation
    // doesn't need.
    return face ? EquationOf(BRepAdaptor_Surface(KernelFace(face), false)) : SurfaceEquation();
}

double SurfaceEquation::GetAngle(const PkGePoint3d& point) const
{
    // The axis, `major` and this third direction form a right-handed system. With the axis z and
    // `major` x, the point (0, −3, 7) gives −3 aside and 0 along `major`: the angle −π/2, returned
    // as 3π/2. The height along the axis plays no part.
    const PkGeVector3d way = point - origin, aside = axis.crossProduct(major);
    const double angle = std::atan2(way.dotProduct(aside), way.dotProduct(major));
    return angle < 0 ? angle + 2 * std::numbers::pi : angle;
}

// The inverse of GetAngle: 3π/2 in the same system gives (0, −1, 0).
PkGeVector3d SurfaceEquation::GetDirection(double angle) const
{
    return major * std::cos(angle) + axis.crossProduct(major) * std::sin(angle);
}

SurfaceEquation vyx::EquationOf(const Adaptor3d_Surface& surface)
{
    SurfaceEquation result;
    const auto place = [&result](SurfaceEquation::Kind kind, const gp_Ax3& axes) {
        result.kind = kind;
        result.origin = Point(axes.Location());
        result.axis = Vector(axes.Direction());
        result.major = Vector(axes.XDirection());
    };
    switch (surface.GetType()) {
    case GeomAbs_Plane:
        place(SurfaceEquation::Kind::Plane, surface.Plane().Position());
        // In a left-handed system the normal of the plane runs against the main direction. Turning
        // the axis makes it the normal of the surface, on which plane_normal relies.
        if (!surface.Plane().Direct())
            result.axis = -result.axis;
        break;
    case GeomAbs_Cylinder:
        place(SurfaceEquation::Kind::Cylinder, surface.Cylinder().Position());
        result.radius = surface.Cylinder().Radius();
        break;
    case GeomAbs_Cone: {
        const gp_Cone cone = surface.Cone();
        place(SurfaceEquation::Kind::Cone, cone.Position());
        result.radius = cone.RefRadius();
        result.halfAngle = cone.SemiAngle();
        // A negative angle means that the cone narrows along its axis. Turning both the angle and
        // the axis describes the same surface: −30° about z becomes 30° about −z, with the radius
        // at the origin unchanged. Angles about the axis then count the other way round than in
        // the kernel.
        if (result.halfAngle < 0) {
            result.halfAngle = -result.halfAngle;
            result.axis = -result.axis;
        }
        break;
    }
    case GeomAbs_Sphere:
        place(SurfaceEquation::Kind::Sphere, surface.Sphere().Position());
        result.radius = surface.Sphere().Radius();
        break;
    case GeomAbs_Torus:
        place(SurfaceEquation::Kind::Torus, surface.Torus().Position());
        result.radius = surface.Torus().MajorRadius();
        result.minorRadius = surface.Torus().MinorRadius();
        break;
    default:
        result.kind = SurfaceEquation::Kind::Other;
    }
    return result;
}

// An empty handle has the kind None, so this test and those that follow answer false for it. Each
// call builds the equation anew; code that also needs the data does better to ask for the equation
// once.
bool vyx::is_LinearEdge(const VYxEDGE& edge)
{
    return get_curve_equation(edge).kind == CurveEquation::Kind::Line;
}
bool vyx::is_CircularEdge(const VYxEDGE& edge)
{
    return get_curve_equation(edge).kind == CurveEquation::Kind::Circle;
}
bool vyx::is_EllipticalEdge(const VYxEDGE& edge)
{
    return get_curve_equation(edge).kind == CurveEquation::Kind::Ellipse;
}
bool vyx::is_PlanarFace(const VYxFACE& face)
{
    return is_plane(get_surface_equation(face));
}
bool vyx::is_CylindricalFace(const VYxFACE& face)
{
    return get_surface_equation(face).kind == SurfaceEquation::Kind::Cylinder;
}
bool vyx::is_ConicalFace(const VYxFACE& face)
{
    return get_surface_equation(face).kind == SurfaceEquation::Kind::Cone;
}
bool vyx::is_SphericalFace(const VYxFACE& face)
{
    return get_surface_equation(face).kind == SurfaceEquation::Kind::Sphere;
}
bool vyx::is_ToroidalFace(const VYxFACE& face)
{
    return get_surface_equation(face).kind == SurfaceEquation::Kind::Torus;
}

bool vyx::get_def_cone_signed(const VYxFACE& face, PkGePoint3d& base, PkGeVector3d& axis, double& sine, double& cosine,
                              PkGeVector3d& radius)
{
    const SurfaceEquation surface = get_surface_equation(face);
    if (surface.kind != SurfaceEquation::Kind::Cylinder && surface.kind != SurfaceEquation::Kind::Cone)
        return false;
    base = surface.origin;
    axis = surface.axis;
    // The angle of a cylinder is 0, which gives sine 0 and cosine 1. For a cone EquationOf has
    // made the angle positive, so the sign lies in the direction of the axis and not in the sine.
    sine = std::sin(surface.halfAngle);
    cosine = std::cos(surface.halfAngle);
    radius = surface.major * surface.radius;
    return true;
}

bool vyx::get_def_torus(const VYxFACE& face, PkGePoint3d& center, PkGeVector3d& axis, double& major, double& minor)
{
    const SurfaceEquation surface = get_surface_equation(face);
    if (surface.kind != SurfaceEquation::Kind::Torus)
        return false;
    center = surface.origin;
    axis = surface.axis;
    major = surface.radius;
    minor = surface.minorRadius;
    return true;
}

bool vyx::get_def_sphere(const VYxFACE& face, PkGePoint3d& center, double& radius)
{
    const SurfaceEquation surface = get_surface_equation(face);
    if (surface.kind != SurfaceEquation::Kind::Sphere)
        return false;
    center = surface.origin;
    radius = surface.radius;
    return true;
}

bool vyx::get_face_axis(const VYxFACE& face, PkGePoint3d& point, PkGeVector3d& direction)
{
    const SurfaceEquation surface = get_surface_equation(face);
    // A ball is refused although its equation has an axis too: that one comes only from how the
    // surface was set up, not from its shape.
    if (surface.kind != SurfaceEquation::Kind::Cylinder && surface.kind != SurfaceEquation::Kind::Cone &&
        surface.kind != SurfaceEquation::Kind::Torus)
        return false;
    point = surface.origin;
    direction = surface.axis;
    return true;
}

PkGePoint3d vyx::get_position(const VYxVERTEX& vertex)
{
    return vertex ? Point(BRep_Tool::Pnt(vertex.GetData()->vertices[vertex.GetIndex()])) : PkGePoint3d();
}

PkGePoint3d vyx::edge_start_position(const VYxEDGE& edge, const PkGeMatrix3d* transform)
{
    return edge_rel_param_position(edge, 0, transform);
}

PkGePoint3d vyx::edge_end_position(const VYxEDGE& edge, const PkGeMatrix3d* transform)
{
    return edge_rel_param_position(edge, 1, transform);
}

PkGePoint3d vyx::edge_mid_position(const VYxEDGE& edge, const PkGeMatrix3d* transform)
{
    return edge_rel_param_position(edge, 0.5, transform);
}

// The parameter is a fraction of the edge's range, 0 at the start and 1 at the end. On an ellipse
// equal fractions are not equal lengths.
PkGePoint3d vyx::edge_rel_param_position(const VYxEDGE& edge, double parameter, const PkGeMatrix3d* transform)
{
    if (!edge)
        return {};
    const BRepAdaptor_Curve curve(KernelEdge(edge));
    return Placed(curve.Value(std::lerp(curve.FirstParameter(), curve.LastParameter(), parameter)), transform);
}

PkGePoint3d vyx::edge_mid_len_position(const VYxEDGE& edge, const PkGeMatrix3d* transform)
{
    if (!edge)
        return {};
    const BRepAdaptor_Curve curve(KernelEdge(edge));
    // On these curves the point moves at constant speed, so half the parameter is half the length.
    // On a quarter of an ellipse with radii 10 and 1 the two differ: half the parameter is at x =
    // 7.1, half the length near x = 5.
    if (curve.GetType() == GeomAbs_Line || curve.GetType() == GeomAbs_Circle)
        return edge_mid_position(edge, transform);
    const GCPnts_AbscissaPoint middle(get_resabs(), curve, LengthOf(curve) / 2, curve.FirstParameter());
    return middle.IsDone() ? Placed(curve.Value(middle.Parameter()), transform) : edge_mid_position(edge, transform);
}

double vyx::edge_length(const VYxEDGE& edge)
{
    return edge ? Try([&] { return LengthOf(BRepAdaptor_Curve(KernelEdge(edge))); }) : 0;
}

double vyx::LengthOf(const BRepAdaptor_Curve& curve)
{
    constexpr double kAccuracy = 1e-9; // without one the kernel takes a few places, too few for an ellipse
    return GCPnts_AbscissaPoint::Length(curve, kAccuracy);
}

bool vyx::is_point_on_edge(const PkGePoint3d& point, const VYxEDGE& edge, const PkGeTol& tol)
{
    if (!edge)
        return false;
    // Away from the ends the nearest point is a foot of the perpendicular.
    if (point.distanceTo(edge_start_position(edge)) <= tol.equalPoint() ||
        point.distanceTo(edge_end_position(edge)) <= tol.equalPoint())
        return true;
    return Try([&] {
        double first, last;
        const opencascade::handle<Geom_Curve> curve = BRep_Tool::Curve(KernelEdge(edge), first, last);
        const GeomAPI_ProjectPointOnCurve foot(Point(point), curve, first, last);
        // When no perpendicular falls within the range there are no points, and asking for the
        // distance would raise an exception.
        return foot.NbPoints() > 0 && foot.LowerDistance() <= tol.equalPoint();
    });
}

bool vyx::is_point_on_face(const PkGePoint3d& point, const VYxFACE& face, const PkGeTol& tol)
{
    if (!face)
        return false;
    double u, v;
    const gp_Pnt foot = ClosestOnFace(KernelFace(face), Point(point), u, v);
    // Being near the surface is not enough, since the surface goes on through holes and past the
    // border. The parameters of the foot settle that; a foot on the border counts as on the face.
    return foot.Distance(Point(point)) <= tol.equalPoint() &&
           BRepTopAdaptor_FClass2d(KernelFace(face), tol.equalPoint()).Perform({u, v}) != TopAbs_OUT;
}

bool vyx::is_ReverseFace(const VYxFACE& face)
{
    return face && KernelFace(face).Orientation() == TopAbs_REVERSED;
}

PkGeVector3d vyx::plane_normal(const VYxFACE& face)
{
    const SurfaceEquation surface = get_surface_equation(face);
    if (!is_plane(surface))
        return {};
    return is_ReverseFace(face) ? -surface.axis : surface.axis;
}

PkGePoint3d vyx::plane_point(const VYxFACE& face)
{
    return is_PlanarFace(face) ? get_surface_equation(face).origin : PkGePoint3d();
}

void vyx::FindFeet(const gp_Pnt& point, const opencascade::handle<Geom_Surface>& surface,
                   GeomAPI_ProjectPointOnSurf& feet)
{
    feet.Init(point, surface);
    // On an axis or in a centre every direction is as near: a point beside it chooses one.
    if (feet.NbPoints() == 0)
        feet.Init(point.Translated(gp_Vec(3, 2, 1) * get_resabs()), surface);
}

// Looks at the whole surface, so the foot may lie in a hole or beyond the border; where that
// matters, callers classify u and v. Without a foot the point itself comes back, with u and v at
// 0.
gp_Pnt vyx::ClosestOnFace(const TopoDS_Face& face, const gp_Pnt& point, double& u, double& v)
{
    u = v = 0;
    return Try(
        [&] {
            GeomAPI_ProjectPointOnSurf projection;
            FindFeet(point, BRep_Tool::Surface(face), projection);
            if (projection.NbPoints() == 0)
                return point;
            projection.LowerDistanceParameters(u, v);
            return projection.NearestPoint();
        },
        point);
}

// Moves the parameters a thousandth of the way to the middle of the face's range: in a range of 0
// to 10, v = 0 becomes 0.005.
gp_Pnt2d vyx::BesideOnFace(const TopoDS_Face& face, double u, double v)
{
    const BRepAdaptor_Surface range(face);
    constexpr double kBeside = 1e-3;
    return {std::lerp(u, (range.FirstUParameter() + range.LastUParameter()) / 2, kBeside),
            std::lerp(v, (range.FirstVParameter() + range.LastVParameter()) / 2, kBeside)};
}

PkGeVector3d vyx::face_normal(const VYxFACE& face, const PkGePoint3d& point)
{
    if (!face)
        return {};
    double u, v;
    ClosestOnFace(KernelFace(face), Point(point), u, v);
    return Vector(NormalAt(KernelFace(face), u, v));
}

PkGePoint3d vyx::average_point(const VYxENTITY& entity)
{
    // Should the search on the face fail, the middle of its box is taken. For a body that is the
    // answer anyway, and it need not lie on the body.
    if (is_FACE(entity))
        return Try([&] { return MiddleOfFace(VYxFACE(entity)); }, get_centroid_box(entity));
    if (is_EDGE(entity))
        return edge_mid_len_position(VYxEDGE(entity));
    if (is_VERTEX(entity))
        return get_position(VYxVERTEX(entity));
    return get_centroid_box(entity);
}

// This is the true centre of the area, which lies in the hole of a ring-shaped face; average_point
// is the one that stays on the face.
bool vyx::planar_face_property(const VYxFACE& face, PkGePoint3d& centroid)
{
    if (!is_PlanarFace(face))
        return false;
    return Try([&] { return FindMiddle(face, centroid); });
}

PkGePoint3d vyx::get_centroid_box(const VYxENTITY& entity)
{
    const BBox box = get_entity_box(entity);
    return box.IsEmpty() ? PkGePoint3d() : box.Center();
}

BBox vyx::get_entity_box(const VYxENTITY& entity)
{
    if (!is_BODY(entity))
        return FindBox(entity);
    // Belongs to the data of the body, not to the handle, and is handed out again without a check,
    // so it holds only as long as the shape stays the same.
    std::optional<BBox>& known = entity.GetData()->box;
    if (!known)
        known = FindBox(entity);
    return *known;
}

bool vyx::ray_test_entity(const PkGePoint3d& start, const PkGeVector3d& direction, double radius,
                          const VYxENTITY& entity, double& parameter, VYxENTITY& hit)
{
    if (!entity || direction.isZeroLength())
        return false;
    // The kernel normalizes the direction, which fails for a zero vector, hence the test above.
    // Along the ray it then counts true lengths.
    const gp_Lin ray(Point(start), gp_Dir(direction.x, direction.y, direction.z));
    const double length = direction.length();

    double nearest = std::numeric_limits<double>::max();
    const auto findNearest = [&] {
        if (is_BODY(entity) || is_FACE(entity)) {
            for (const VYxFACE& face : get_all_faces(entity)) {
                // Each face is met on its own, so that the hit names the face even when a body was
                // asked for. The range starts at 0, which leaves out what lies behind; the radius
                // plays no part here.
                IntCurvesFace_ShapeIntersector meet;
                meet.Load(KernelFace(face), get_resabs());
                meet.PerformNearest(ray, 0, 1e10);
                if (meet.IsDone() && meet.NbPnt() > 0 && meet.WParameter(1) < nearest) {
                    nearest = meet.WParameter(1);
                    hit = face;
                }
            }
        } else {
            // An edge or vertex is hardly ever met exactly, so its distance from a long segment
            // along the ray is compared with the radius. The place reported is the point on the
            // ray, not the one on the entity.
            const gp_Pnt far(ray.Location().XYZ() + 1e6 * ray.Direction().XYZ());
            const BRepExtrema_DistShapeShape distance(KernelShape(entity),
                                                      BRepBuilderAPI_MakeEdge(ray.Location(), far).Edge());
            if (distance.IsDone() && distance.Value() <= radius) {
                nearest = ray.Location().Distance(distance.PointOnShape2(1));
                hit = entity;
            }
        }
        return true;
    };
    if (!Try(findNearest) || nearest == std::numeric_limits<double>::max())
        return false;
    // Back to lengths of the given direction: with (0, 0, 2), a hit 10 away gives 5.
    parameter = nearest / length;
    return true;
}

std::vector<VYxFACE> vyx::find_tangent_faces(const VYxFACE& face, bool withItself, int levels)
{
    std::vector<VYxFACE> found{face};
    std::unordered_set<uint32_t> seen{face.GetIndex()};
    size_t next = 0;
    // Goes outwards level by level. The end is fixed before a level begins, so faces found during
    // it wait for the next one: with A, B and C in a row, one level from A reaches B but not C.
    // Counting up from 0 does not meet −1, so then the search ends when no new faces turn up.
    for (int level = 0; level != levels && next < found.size(); ++level)
        for (const size_t end = found.size(); next < end; ++next)
            for (const VYxEDGE& edge : get_all_edges(VYxENTITY(found[next])))
                if (IsSmooth(edge))
                    for (const VYxFACE& neighbour : get_all_faces(edge))
                        if (seen.insert(neighbour.GetIndex()).second)
                            found.push_back(neighbour);
    if (!withItself)
        found.erase(found.begin());
    return found;
}

std::vector<VYxEDGE> vyx::find_smooth_edge_seq(const VYxEDGE& edge)
{
    return SmoothSequence(edge, false);
}
std::vector<VYxEDGE> vyx::find_smooth_boundary_edge_seq(const VYxEDGE& edge)
{
    return SmoothSequence(edge, true);
}

double vyx::min_distance(const VYxENTITY& first, const VYxENTITY& second, PkGePoint3d* onFirst, PkGePoint3d* onSecond)
{
    // Stands for a failed search, in which case the two points are not set.
    constexpr double kUnknown = std::numeric_limits<double>::infinity();
    return Try(
        [&] {
            const BRepExtrema_DistShapeShape distance(KernelShape(first), KernelShape(second));
            if (!distance.IsDone())
                return kUnknown;
            if (onFirst)
                *onFirst = Point(distance.PointOnShape1(1));
            if (onSecond)
                *onSecond = Point(distance.PointOnShape2(1));
            return distance.Value();
        },
        kUnknown);
}

// Unlike ClosestOnFace this keeps to the borders of the entity. If the search fails, the given
// point comes back.
PkGePoint3d vyx::closest_point(const VYxENTITY& entity, const PkGePoint3d& point)
{
    return Try(
        [&] {
            const BRepExtrema_DistShapeShape distance(KernelShape(entity),
                                                      BRepBuilderAPI_MakeVertex(Point(point)).Shape());
            return distance.IsDone() ? Point(distance.PointOnShape1(1)) : point;
        },
        point);
}

vyx::MassProperties vyx::get_mass_properties(const VYxBODY& body)
{
    if (!body)
        return {};
    std::optional<MassProperties>& known = body.GetData()->massProperties;
    // The box is needed first, as its centre and diagonal go into the sums.
    if (!known)
        known = Try([&] { return Measure(body.GetData()->shape, get_entity_box(body)); });
    return *known;
}

vyx::MassProperties vyx::Measure(const TopoDS_Shape& shape, const BBox& near)
{
    const SurfaceSums sums = SumSurface(shape, Point(near.Center()), near.Diagonal());
    const auto relative = [](double error, double value) { return value == 0 ? 0 : error / std::abs(value); };
    MassProperties result;
    result.volume = sums.volume;
    result.area = sums.area;
    result.volumeError = relative(sums.volumeError, sums.volume);
    result.areaError = relative(sums.areaError, sums.area);
    // Relative to the centre of the box. Without a volume there is nothing to divide by, and the
    // centre of the box is the result.
    const gp_XYZ center = sums.volume == 0 ? gp_XYZ() : sums.volumeMoment / sums.volume;
    result.center = near.Center() + Vector(center);
    double squares = 0; // of the distances from the centre
    // Subtracting volume times offset squared moves the second moments from the centre of the box
    // to the centre of mass.
    for (int axis = 1; axis <= 3; ++axis)
        squares += sums.volumeSquares(axis, axis) - sums.volume * center.Coord(axis) * center.Coord(axis);
    for (int row = 1; row <= 3; ++row)
        for (int column = 1; column <= 3; ++column)
            result.inertia[row - 1][column - 1] = (row == column ? squares : 0) - sums.volumeSquares(row, column) +
                                                  sums.volume * center.Coord(row) * center.Coord(column);
    return result;
}
