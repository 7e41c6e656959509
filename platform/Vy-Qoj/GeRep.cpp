/*
 * Carries geometry between the kernel's edges, loops and faces and the PkGe classes. Lines,
 * circles, ellipses and planes become PkGe's own types, while other curves are wrapped in
 * KernelCurve and other faces in VYxSurface, which pass each question on to the Geom object they
 * hold. Whoever holds such a wrapped curve gets the kernel's handle back through KernelCurveOf. A
 * surface can also be written as text and read again, and a face can be covered with lines that
 * are cut at its borders.
 */
#include "Vy-Qoj/GeRep.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

#include <BRepTools.hxx>
#include <BRepTopAdaptor_FClass2d.hxx>
#include <BRep_Tool.hxx>
#include <GCPnts_QuasiUniformDeflection.hxx>
#include <GeomAPI_IntCS.hxx>
#include <GeomAPI_ProjectPointOnCurve.hxx>
#include <GeomAPI_ProjectPointOnSurf.hxx>
#include <GeomAdaptor_Curve.hxx>
#include <GeomAdaptor_Surface.hxx>
#include <GeomConvert_CompCurveToBSplineCurve.hxx>
#include <GeomLProp_SLProps.hxx>
#include <GeomProjLib.hxx>
#include <GeomTools_SurfaceSet.hxx>
#include <Geom_BSplineCurve.hxx>
#include <Geom_Line.hxx>
#include <Geom_Plane.hxx>
#include <Geom_TrimmedCurve.hxx>
#include <limits>
#include <sstream>

namespace {
using vyx::Point;
using vyx::Vector;

// Copies share one Geom_Curve through the handle. That works because transformBy puts a
// transformed copy in its own handle and leaves the shared curve as it was.
class KernelCurve : public PkGeCurve3d
{
public:
    explicit KernelCurve(const opencascade::handle<Geom_Curve>& curve) : m_curve(curve) {}

    EntityType type() const override { return kOtherCurve; }
    std::unique_ptr<PkGeEntity3d> copy() const override { return std::make_unique<KernelCurve>(*this); }
    KernelCurve& transformBy(const PkGeMatrix3d& matrix) override
    {
        m_curve = opencascade::handle<Geom_Curve>::DownCast(m_curve->Transformed(vyx::Transform(matrix)));
        return *this;
    }

    bool isClosed() const override { return m_curve->IsClosed(); }
    void getInterval(double& start, double& end) const override
    {
        start = m_curve->FirstParameter();
        end = m_curve->LastParameter();
    }
    PkGePoint3d evalPoint(double parameter) const override { return Point(m_curve->Value(parameter)); }
    PkGeVector3d evalDerivative(double parameter) const override { return Vector(m_curve->DN(parameter, 1)); }
    // Starts with the nearer of the two ends, then lets a perpendicular foot win only if it is
    // strictly nearer. On a straight piece with parameters 0 to 10, a point beyond the end at 12
    // has no foot, so the answer is 10. Where both ends are equally near, as on a closed curve,
    // the start is taken.
    double paramOf(const PkGePoint3d& point) const override
    {
        // Away from the ends the nearest point is a foot of a perpendicular.
        double start, end;
        getInterval(start, end);
        double best = evalPoint(start).distanceTo(point) <= evalPoint(end).distanceTo(point) ? start : end;
        return vyx::Try(
            [&] {
                // The count is tested first because LowerDistance raises an error when there are
                // no feet.
                const GeomAPI_ProjectPointOnCurve feet(Point(point), m_curve);
                const bool isNearer = feet.NbPoints() > 0 && feet.LowerDistance() < evalPoint(best).distanceTo(point);
                return isNearer ? feet.LowerDistanceParameter() : best;
            },
            best);
    }

    std::unique_ptr<PkGeCurve3d> orthoProject(const PkGePlane& plane) const override
    {
        const PkGeVector3d normal = plane.normal();
        const gp_Dir direction(normal.x, normal.y, normal.z);
        // The last argument keeps the parametrization, so that a parameter of this curve means the
        // matching point on its projection.
        return std::make_unique<KernelCurve>(GeomProjLib::ProjectOnPlane(
            m_curve, new Geom_Plane(Point(plane.pointOnPlane()), direction), direction, true));
    }
    const opencascade::handle<Geom_Curve>& GetKernelCurve() const { return m_curve; }
    std::vector<PkGePoint3d> getSamplePoints(double deviation) const override
    {
        return vyx::Try([&] {
            const GCPnts_QuasiUniformDeflection samples(GeomAdaptor_Curve(m_curve), deviation);
            std::vector<PkGePoint3d> points;
            // The kernel counts points from 1, and the number may be asked for only once IsDone
            // holds. A failed sampling therefore gives an empty list.
            for (int i = 1; samples.IsDone() && i <= samples.NbPoints(); ++i)
                points.push_back(Point(samples.Value(i)));
            return points;
        });
    }

private:
    opencascade::handle<Geom_Curve> m_curve;
};

// Null for an edge without a curve in space, such as the degenerate one at the tip of a cone. The
// piece runs in the curve's own sense, whichever way the edge is oriented.
opencascade::handle<Geom_TrimmedCurve> CurveOf(const VYxEDGE& edge)
{
    double first, last;
    const opencascade::handle<Geom_Curve> curve = BRep_Tool::Curve(vyx::KernelEdge(edge), first, last);
    return curve.IsNull() ? nullptr : new Geom_TrimmedCurve(curve, first, last);
}

} // namespace

// Reached through a shared pointer and left unchanged once made, so several surfaces can hold the
// same one.
struct VYxSurface::Kernel
{
    opencascade::handle<Geom_Surface> surface;
    bool isReversed; // the outside is against the surface's own normal
};

VYxSurface::VYxSurface(const VYxFACE& face)
    : m_kernel(new Kernel{BRep_Tool::Surface(vyx::KernelFace(face)), vyx::is_ReverseFace(face)})
{
}

std::string VYxSurface::Write() const
{
    std::ostringstream text;
    // With this many digits each double reads back as exactly the same value.
    text.precision(std::numeric_limits<double>::max_digits10);
    text << m_kernel->isReversed << ' ';
    GeomTools_SurfaceSet::PrintSurface(m_kernel->surface, text, true); // as it can be read
    return text.str();
}

// Expects the order that Write uses: first the flag, then the surface. Gives null when either
// cannot be read; merely reaching the end of the text does not count as a failure.
std::unique_ptr<VYxSurface> VYxSurface::Read(const std::string& text)
{
    std::istringstream stream(text);
    Kernel kernel{};
    stream >> kernel.isReversed;
    kernel.surface = vyx::Try([&] { return GeomTools_SurfaceSet::ReadSurface(stream); });
    if (!stream || kernel.surface.IsNull())
        return nullptr;
    return std::unique_ptr<VYxSurface>(new VYxSurface(std::make_shared<const Kernel>(kernel)));
}

vyx::SurfaceEquation VYxSurface::GetEquation() const
{
    return vyx::EquationOf(GeomAdaptor_Surface(m_kernel->surface));
}

PkGeVector3d VYxSurface::GetAxis() const
{
    const GeomAdaptor_Surface surface(m_kernel->surface);
    return surface.GetType() == GeomAbs_Cone ? Vector(surface.Cone().Position().Direction()) : GetEquation().axis;
}

// Takes the line as endless both ways and the surface without the borders of its face, so points
// beyond a segment's ends are returned too. They come in order along the line's direction.
std::vector<PkGePoint3d> VYxSurface::intersectWith(const PkGeLinearEnt3d& line) const
{
    const PkGeVector3d direction = line.direction();
    // gp_Dir raises an error for a vector without length.
    if (direction.isZeroLength())
        return {};
    const opencascade::handle<Geom_Curve> curve =
        new Geom_Line(Point(line.pointOnLine()), gp_Dir(direction.x, direction.y, direction.z));
    std::vector<PkGePoint3d> points = vyx::Try([&] {
        const GeomAPI_IntCS meeting(curve, m_kernel->surface);
        std::vector<PkGePoint3d> found;
        for (int i = 1; meeting.IsDone() && i <= meeting.NbPoints(); ++i)
            found.push_back(Point(meeting.Point(i)));
        return found;
    });
    // Sorting must come before the removal below, which compares only neighbours. The direction
    // need not have unit length: for (0, 0, 2), points 5 above and 5 below the line's point get 10
    // and -10, and the lower one comes first.
    std::ranges::sort(points, {},
                      [&](const PkGePoint3d& each) { return (each - line.pointOnLine()).dotProduct(direction); });
    // A line that only touches the surface is found twice.
    const auto twice = std::ranges::unique(
        points, [](const PkGePoint3d& a, const PkGePoint3d& b) { return a.distanceTo(b) <= vyx::get_resabs(); });
    points.erase(twice.begin(), twice.end());
    return points;
}

VYxSurface& VYxSurface::transformBy(const PkGeMatrix3d& matrix)
{
    const auto moved =
        opencascade::handle<Geom_Surface>::DownCast(m_kernel->surface->Transformed(vyx::Transform(matrix)));
    // A new Kernel takes the place of the old, which stays as it was for other holders.
    m_kernel.reset(new Kernel{moved, m_kernel->isReversed});
    return *this;
}

// Gives back the point itself when no foot is found, so the result alone does not tell that case
// from a point already on the surface.
PkGePoint3d VYxSurface::closestPointTo(const PkGePoint3d& point) const
{
    return vyx::Try(
        [&] {
            GeomAPI_ProjectPointOnSurf feet;
            vyx::FindFeet(Point(point), m_kernel->surface, feet);
            return feet.NbPoints() > 0 ? Point(feet.NearestPoint()) : point;
        },
        point);
}

// Taken at the foot nearest to the point, which therefore need not lie on the surface, and turned
// to the outside of the face. A zero vector means that there is no foot or no normal there, as at
// the tip of a cone.
PkGeVector3d VYxSurface::normalAt(const PkGePoint3d& point) const
{
    return vyx::Try([&]() -> PkGeVector3d {
        GeomAPI_ProjectPointOnSurf feet;
        vyx::FindFeet(Point(point), m_kernel->surface, feet);
        if (feet.NbPoints() == 0)
            return {};
        double u, v;
        feet.LowerDistanceParameters(u, v);
        GeomLProp_SLProps properties(m_kernel->surface, u, v, 1, 1e-7);
        if (!properties.IsNormalDefined())
            return {};
        const PkGeVector3d normal = Vector(properties.Normal());
        return m_kernel->isReversed ? -normal : normal;
    });
}

// Null for PkGe's own lines and arcs, which hold no kernel curve.
opencascade::handle<Geom_Curve> vyx::KernelCurveOf(const PkGeCurve3d& curve)
{
    const auto* known = dynamic_cast<const KernelCurve*>(&curve);
    return known ? known->GetKernelCurve() : nullptr;
}

std::unique_ptr<PkGeCurve3d> vyx::make_curve3d(const VYxEDGE& edge)
{
    const CurveEquation curve = get_curve_equation(edge);
    switch (curve.kind) {
    case CurveEquation::Kind::None:
        return nullptr;
    case CurveEquation::Kind::Line:
        return std::make_unique<PkGeLineSeg3d>(edge_start_position(edge), edge_end_position(edge));
    case CurveEquation::Kind::Circle:
        return std::make_unique<PkGeCircArc3d>(curve.origin, curve.axis, curve.major, curve.radius, curve.start,
                                               curve.end);
    case CurveEquation::Kind::Ellipse:
        // The two vectors carry the radii in their lengths. With axis Z, major X and radii 5 and 3
        // they are (5, 0, 0) and (0, 3, 0).
        return std::make_unique<PkGeEllipArc3d>(curve.origin, curve.major * curve.radius,
                                                curve.axis.crossProduct(curve.major) * curve.minorRadius, curve.start,
                                                curve.end);
    case CurveEquation::Kind::Other:
        break;
    }
    const auto kernelCurve = CurveOf(edge);
    return kernelCurve.IsNull() ? nullptr : std::make_unique<KernelCurve>(kernelCurve);
}

// A single edge keeps its simple type, while several are joined into one B-spline. Null if there
// are no edges, if one has no curve, or if one does not meet the chain built so far within 1e-6;
// hence the order of the edges matters.
std::unique_ptr<PkGeCurve3d> vyx::make_curve3d(const VYxLOOP& loop)
{
    const std::vector<VYxEDGE> edges = get_all_edges(loop);
    if (edges.size() == 1)
        return make_curve3d(edges[0]);
    return Try([&]() -> std::unique_ptr<PkGeCurve3d> {
        GeomConvert_CompCurveToBSplineCurve joined;
        for (const VYxEDGE& edge : edges)
            if (const auto curve = CurveOf(edge); curve.IsNull() || !joined.Add(curve, 1e-6))
                return nullptr;
        return edges.empty() ? nullptr : std::make_unique<KernelCurve>(joined.BSplineCurve());
    });
}

std::unique_ptr<PkGeSurface> vyx::make_surface(const VYxFACE& face)
{
    if (!face)
        return nullptr;
    if (!is_PlanarFace(face))
        return std::make_unique<VYxSurface>(face);
    // The plane's point is moved to the foot of the centre of the face's box, so that it lies near
    // the face. A centre at (100, 50, 3) over the plane Z = 0 gives (100, 50, 0).
    const PkGePlane plane(plane_point(face), plane_normal(face));
    return std::make_unique<PkGePlane>(plane.closestPointTo(get_centroid_box(face)), plane.normal());
}

// The list may hold null entries, since an edge without a curve still adds one. Kinds not handled
// here give an empty list.
std::vector<std::unique_ptr<PkGeEntity3d>> vyx::make_entities(const VYxENTITY& entity)
{
    std::vector<std::unique_ptr<PkGeEntity3d>> entities;
    if (is_FACE(entity))
        entities.push_back(make_surface(VYxFACE(entity)));
    if (is_EDGE(entity))
        entities.push_back(make_curve3d(VYxEDGE(entity)));
    if (is_VERTEX(entity))
        entities.push_back(std::make_unique<PkGePosition3d>(get_position(VYxVERTEX(entity))));
    if (entity.GetKind() == VYxENTITY::Kind::Loop)
        for (const VYxEDGE& edge : get_all_edges(entity))
            entities.push_back(make_curve3d(edge));
    return entities;
}

namespace {
// The parts of a line of the surface that lie on the face.
class LineAlongFace
{
public:
    LineAlongFace(const TopoDS_Face& face, bool isAlongU) : m_face(face, kTolerance), m_isAlongU(isAlongU) {}

    // Steps along the line and refines each change between inside and outside. From 0 to 64 the
    // step is 1; a face from 10.3 to 20.7 changes between 10 and 11 and between 20 and 21, which
    // gives the part (10.3, 20.7). A part or gap that falls wholly between two samples goes
    // unnoticed.
    std::vector<std::pair<double, double>> FindParts(double start, double end, double across)
    {
        constexpr int kSamples = 64;
        std::vector<std::pair<double, double>> parts;
        double last = start;
        bool wasInside = IsInside(start, across);
        double entry = start;
        for (int i = 1; i <= kSamples; ++i) {
            const double here = std::lerp(start, end, double(i) / kSamples);
            const bool isInside = IsInside(here, across);
            if (isInside != wasInside) {
                const double border = FindBorder(last, here, across, wasInside);
                if (isInside)
                    entry = border;
                else
                    parts.emplace_back(entry, border);
            }
            last = here;
            wasInside = isInside;
        }
        // The line ends inside the face, so no border has closed the last part.
        if (wasInside)
            parts.emplace_back(entry, end);
        // Drops slivers, such as those where the line only touches a border. Over a range of 64
        // the limit is 0.000064.
        std::erase_if(parts, [&](const auto& part) { return part.second - part.first <= 1e-6 * (end - start); });
        return parts;
    }

private:
    static constexpr double kTolerance = 1e-7;

    bool IsInside(double along, double across)
    {
        // Points on the border count as inside. The false keeps the classifier from shifting the
        // point by a period on closed surfaces.
        return m_face.Perform(m_isAlongU ? gp_Pnt2d(along, across) : gp_Pnt2d(across, along), false) != TopAbs_OUT;
    }

    // Halves the interval while "from" keeps its state and "to" the opposite one. Thirty halvings
    // shrink a step of 1 to about 1e-9. The result is on the side of "from": just inside when
    // leaving the face, just outside when entering it.
    double FindBorder(double from, double to, double across, bool isFromInside)
    {
        for (int i = 0; i < 30; ++i) {
            const double middle = (from + to) / 2;
            (IsInside(middle, across) == isFromInside ? from : to) = middle;
        }
        return from;
    }

    BRepTopAdaptor_FClass2d m_face;
    bool m_isAlongU;
};
} // namespace

// Each line runs in the middle of its own strip: 4 lines across 0 to 8 lie at 1, 3, 5 and 7, and
// none falls on the outer bounds. Holes and notches can split a line, so there may be more curves
// than count.
std::vector<std::unique_ptr<PkGeCurve3d>> vyx::make_lines_along(const VYxFACE& face, int count, bool isFirstDirection)
{
    if (!face)
        return {};
    return Try([&] {
        const TopoDS_Face& shape = KernelFace(face);
        const opencascade::handle<Geom_Surface> surface = BRep_Tool::Surface(shape);
        double fromU, toU, fromV, toV;
        BRepTools::UVBounds(shape, fromU, toU, fromV, toV);
        LineAlongFace line(shape, isFirstDirection);
        std::vector<std::unique_ptr<PkGeCurve3d>> lines;
        for (int i = 0; i < count; ++i) {
            const double place = (i + 0.5) / count;
            const double across = isFirstDirection ? std::lerp(fromV, toV, place) : std::lerp(fromU, toU, place);
            // A line along U has a constant V, hence VIso for the first direction.
            const opencascade::handle<Geom_Curve> whole =
                isFirstDirection ? surface->VIso(across) : surface->UIso(across);
            for (const auto& [start, end] :
                 isFirstDirection ? line.FindParts(fromU, toU, across) : line.FindParts(fromV, toV, across))
                lines.push_back(std::make_unique<KernelCurve>(new Geom_TrimmedCurve(whole, start, end)));
        }
        return lines;
    });
}
