/*
 * Works out planes, axes and points from other geometry, by a method that the caller names. A
 * table says which kinds of input each method takes and in which order; Arrange brings the given
 * inputs into that order, whatever order they came in. Fit reports only how well they match, while
 * Solve goes on to compute and returns nothing unless they are complete. Helpers append the
 * solutions to a list, which stays empty when the geometry allows none. The order of solutions
 * matters as much as their values, since files refer to them by number.
 */
#include "ky/WorkFeature/WorkMethod.h"

#include "Vy-Qoj/GeRep.h"

#include <algorithm>
#include <functional>
#include <numbers>

namespace {

using kyx::EWorkFit;
using kyx::EWorkKind;
using kyx::EWorkValue;
using kyx::WorkInput;
using kyx::WorkResult;
using Results = std::vector<WorkResult>;
using SurfaceKind = vyx::SurfaceEquation::Kind;

// --- What methods take -----------------------------------------------------------------------------------------------

enum class EInput : uint8_t
{
    Point,
    Line,
    Plane,
    Surface, // a curved one
    PlaneOrSurface,
    Curve, // not straight
    Ring,  // a closed curve, or an arc of a circle or ellipse
    RevolvedSurface,
    Torus,
    Sphere,
    Loop, // any number of curves that close
};

bool IsLine(const PkGeEntity3d& geometry)
{
    return dynamic_cast<const PkGeLinearEnt3d*>(&geometry) != nullptr;
}

bool IsSurface(const PkGeEntity3d& geometry, std::initializer_list<SurfaceKind> kinds)
{
    // The type has to be tested first: only for this one is the cast to VYxSurface valid.
    return geometry.type() == PkGeEntity3d::kOtherSurface &&
           std::ranges::count(kinds, static_cast<const VYxSurface&>(geometry).GetEquation().kind) > 0;
}

bool IsArc(const PkGeEntity3d& geometry) // of a circle or ellipse
{
    return geometry.isKindOf(PkGeEntity3d::kCircArc) || geometry.isKindOf(PkGeEntity3d::kEllipArc);
}

bool IsClosed(const PkGeEntity3d& geometry)
{
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(&geometry);
    // A curve without ends, such as an infinite line, doesn't count as closed. For the others,
    // ends within the modelling tolerance are one point.
    return curve && curve->hasEnds() && curve->startPoint().distanceTo(curve->endPoint()) <= vyx::get_resabs();
}

bool Is(EInput input, const PkGeEntity3d& geometry)
{
    const PkGeEntity3d::EntityType type = geometry.type();
    switch (input) {
    case EInput::Point:
        return type == PkGeEntity3d::kPoint;
    case EInput::Line:
        return IsLine(geometry);
    case EInput::Plane:
        return type == PkGeEntity3d::kPlane;
    case EInput::Surface:
        return type == PkGeEntity3d::kOtherSurface;
    case EInput::PlaneOrSurface:
        return type == PkGeEntity3d::kPlane || type == PkGeEntity3d::kOtherSurface;
    case EInput::Curve:
        return dynamic_cast<const PkGeCurve3d*>(&geometry) && !IsLine(geometry);
    case EInput::Ring:
        // An arc is taken even when it is open, because its centre and normal are known all the
        // same. Any other curve has to close, or it would enclose nothing.
        return IsArc(geometry) || IsClosed(geometry);
    case EInput::RevolvedSurface:
        return IsSurface(geometry, {SurfaceKind::Cylinder, SurfaceKind::Cone, SurfaceKind::Torus});
    case EInput::Torus:
        return IsSurface(geometry, {SurfaceKind::Torus});
    case EInput::Sphere:
        return IsSurface(geometry, {SurfaceKind::Sphere});
    case EInput::Loop:
        return dynamic_cast<const PkGeCurve3d*>(&geometry) != nullptr;
    }
    return false;
}

// The returned reference stays valid, since the table is static. An empty list means that the
// method is unknown; Arrange and KindOf rely on that.
const std::vector<EInput>& InputsOf(KYxWorkMethod method)
{
    using enum EInput;
    // The order within each list is the order of inputs[0], inputs[1] and so on in Solve, so a
    // change here needs one there. Where two entries are alike, the order in which the caller gave
    // the inputs decides.
    static const std::vector<std::pair<KYxWorkMethod, std::vector<EInput>>> all{
        {KYxWorkMethod::PlaneOffset, {Plane}},
        {KYxWorkMethod::PlaneAtAngle, {Plane, Line}},
        {KYxWorkMethod::PlaneThroughPoints, {Point, Point, Point}},
        {KYxWorkMethod::PlaneThroughLines, {Line, Line}},
        {KYxWorkMethod::PlaneNormalToLine, {Line, Point}},
        {KYxWorkMethod::PlaneParallelThrough, {Plane, Point}},
        {KYxWorkMethod::PlaneMidway, {Plane, Plane}},
        {KYxWorkMethod::PlaneTangentParallel, {Surface, Plane}},
        {KYxWorkMethod::PlaneTangentThroughLine, {Surface, Line}},
        {KYxWorkMethod::PlaneTangentThroughPoint, {Surface, Point}},
        {KYxWorkMethod::PlaneNormalToCurve, {Curve, Point}},
        {KYxWorkMethod::PlaneOfTorus, {Torus}},
        {KYxWorkMethod::PlaneOnPlane, {Plane}},
        {KYxWorkMethod::AxisOnLine, {Line}},
        {KYxWorkMethod::AxisThroughPoints, {Point, Point}},
        {KYxWorkMethod::AxisOfPlanes, {Plane, Plane}},
        {KYxWorkMethod::AxisOfSurface, {RevolvedSurface}},
        {KYxWorkMethod::AxisNormalToPlane, {Plane, Point}},
        {KYxWorkMethod::AxisNormalToSurface, {Surface, Point}},
        {KYxWorkMethod::AxisProjected, {Plane, Line}},
        {KYxWorkMethod::AxisOfCurve, {Ring}},
        {KYxWorkMethod::AxisParallelThrough, {Line, Point}},
        {KYxWorkMethod::PointOnPoint, {Point}},
        {KYxWorkMethod::PointOfPlanes, {Plane, Plane, Plane}},
        {KYxWorkMethod::PointOfLines, {Line, Line}},
        {KYxWorkMethod::PointOnSurface, {PlaneOrSurface, Line}},
        {KYxWorkMethod::PointOfCurveAndPlane, {Plane, Curve}},
        {KYxWorkMethod::PointOfTorus, {Torus}},
        {KYxWorkMethod::PointOfSphere, {Sphere}},
        {KYxWorkMethod::PointOfLoop, {Loop}},
    };
    static const std::vector<EInput> none;
    const auto found = std::ranges::find(all, method, &std::pair<KYxWorkMethod, std::vector<EInput>>::first);
    return found == all.end() ? none : found->second;
}

// This and the next four functions cast without a check. They may be used only on inputs that Is
// has accepted for the matching kind.
const PkGePoint3d& PointOf(WorkInput input)
{
    return static_cast<const PkGePosition3d*>(input)->point3d();
}
// The line of an edge goes on beyond its ends.
PkGeLine3d LineOf(WorkInput input)
{
    const auto& line = static_cast<const PkGeLinearEnt3d&>(*input);
    return {line.pointOnLine(), line.direction()};
}
const PkGePlane& PlaneOf(WorkInput input)
{
    return static_cast<const PkGePlane&>(*input);
}
const VYxSurface& SurfaceOf(WorkInput input)
{
    return static_cast<const VYxSurface&>(*input);
}
const PkGeCurve3d& CurveOf(WorkInput input)
{
    return static_cast<const PkGeCurve3d&>(*input);
}

bool IsNear(const PkGePoint3d& a, const PkGePoint3d& b)
{
    return a.distanceTo(b) <= vyx::get_resabs();
}

// Follows the curves from end to end, in whatever order and direction they come. From 0 to 1, 2 to
// 1 and 2 to 0 make a loop: the second is walked backwards, the third forwards, and the last end
// meets the first start.
bool IsClosedChain(std::span<const WorkInput> curves)
{
    if (curves.empty())
        return false;
    const PkGeCurve3d& first = CurveOf(curves.front());
    // Checked for all of them before any end point is asked for.
    if (!std::ranges::all_of(curves, [](WorkInput curve) { return CurveOf(curve).hasEnds(); }))
        return false;
    std::vector<WorkInput> rest(curves.begin() + 1, curves.end());
    PkGePoint3d end = first.endPoint();
    // Each round uses up one curve, so the loop ends. A single curve skips it and only has to meet
    // its own start.
    while (!rest.empty()) {
        const auto next = std::ranges::find_if(rest, [&](WorkInput curve) {
            return IsNear(CurveOf(curve).startPoint(), end) || IsNear(CurveOf(curve).endPoint(), end);
        });
        if (next == rest.end())
            return false;
        const PkGeCurve3d& curve = CurveOf(*next);
        // The curve touches the chain with one of its ends, and the chain goes on from the other.
        end = IsNear(curve.startPoint(), end) ? curve.endPoint() : curve.startPoint();
        rest.erase(next);
    }
    return IsNear(end, first.startPoint());
}

// Finds a free position for each input; the first ones are tried first.
bool Assign(const std::vector<EInput>& wanted, std::span<const WorkInput> inputs, std::vector<WorkInput>& order)
{
    // All inputs are placed. Positions that are still null are those for which nothing was given
    // yet.
    if (inputs.empty())
        return true;
    for (size_t position = 0; position < wanted.size(); ++position)
        if (!order[position] && Is(wanted[position], *inputs.front())) {
            order[position] = inputs.front();
            if (Assign(wanted, inputs.subspan(1), order))
                return true;
            // The rest didn't fit with the input here. The position is freed again before the next
            // one is tried.
            order[position] = nullptr;
        }
    return false;
}

struct Arrangement
{
    EWorkFit fit = EWorkFit::None;
    std::vector<WorkInput> inputs{}; // in the method's order, when they are complete
};

Arrangement Arrange(KYxWorkMethod method, std::span<const WorkInput> inputs)
{
    const std::vector<EInput>& wanted = InputsOf(method);
    // A null input fits nothing, and it must be caught here, because the tests below dereference
    // each one.
    if (wanted.empty() || std::ranges::count(inputs, nullptr) > 0)
        return {};
    if (wanted.front() == EInput::Loop) {
        if (!std::ranges::all_of(inputs, [](WorkInput input) { return Is(EInput::Loop, *input); }))
            return {};
        // Until the curves close, the fit is partial, also for an empty list: more curves can
        // still complete it.
        return {IsClosedChain(inputs) ? EWorkFit::Complete : EWorkFit::Partial, {inputs.begin(), inputs.end()}};
    }
    // A line and then a plane, given for PlaneAtAngle, come out as plane and line. Too many
    // inputs, or one for which no position is left, are no fit.
    std::vector<WorkInput> order(wanted.size());
    if (inputs.size() > wanted.size() || !Assign(wanted, inputs, order))
        return {};
    // A partial arrangement has nulls in it, so its inputs must not be used before the fit is
    // checked.
    return {inputs.size() == wanted.size() ? EWorkFit::Complete : EWorkFit::Partial, std::move(order)};
}

// --- What methods give -----------------------------------------------------------------------------------------------

void Add(Results& results, const PkGePoint3d& point)
{
    results.push_back(std::make_unique<PkGePosition3d>(point));
}
void Add(Results& results, const PkGePoint3d& start, const PkGePoint3d& end)
{
    // Two points in one place define no axis, so nothing is added.
    if (!IsNear(start, end))
        results.push_back(std::make_unique<PkGeLineSeg3d>(start, end));
}
// An axis is given as a segment of length 1 that starts at the point and runs along the direction.
void AddAxis(Results& results, const PkGePoint3d& point, const PkGeVector3d& direction)
{
    Add(results, point, point + direction.normal());
}
void AddPlane(Results& results, const PkGePoint3d& point, const PkGeVector3d& normal)
{
    // Callers lean on this: a cross product or derivative that vanishes simply gives no plane.
    if (!normal.isZeroLength())
        results.push_back(std::make_unique<PkGePlane>(point, normal));
}

// The axis must have length 1, or the part taken away would have the wrong size.
PkGeVector3d Across(const PkGeVector3d& vector, const PkGeVector3d& axis) // the part at a right angle to the axis
{
    return vector - axis * vector.dotProduct(axis);
}

// The vector is passed by value because rotateBy changes the one on which it is called.
PkGeVector3d Turned(PkGeVector3d vector, double angle, const PkGeVector3d& axis)
{
    return vector.rotateBy(angle, axis);
}

// Where the function is 0, in order.
std::vector<double> FindRoots(double start, double end, const std::function<double(double)>& function)
{
    constexpr int kSteps = 128;
    constexpr double kZero = 1e-9;
    std::vector<double> roots;
    // The range is cut into 128 steps. A change of sign between two neighbouring samples shows a
    // root, which is then narrowed down.
    const double step = (end - start) / kSteps;
    const auto add = [&](double root) {
        // Near a root more than one sample can be as good as zero. Whatever lies within half a
        // step of the last root counts as the same one.
        if (roots.empty() || root - roots.back() > step / 2)
            roots.push_back(root);
    };
    for (int i = 0; i <= kSteps; ++i) {
        double before = start + step * i, after = before + step;
        const double value = function(before);
        // A sample that is itself a root is taken as it is. This also finds a root where the
        // function only touches 0, if a sample falls on it.
        if (std::abs(value) <= kZero) {
            add(before);
            continue;
        }
        // The last sample has no step after it. A zero at the far end of this step is left to the
        // next round, so that it isn't added twice.
        if (i == kSteps || std::abs(function(after)) <= kZero || value * function(after) > 0)
            continue;
        // Halves the step until no number lies between its ends. The lower end keeps the sign of
        // the first sample: with a root at 2.5 between 2 and 3, it climbs towards 2.5 from below.
        for (double middle; middle = (before + after) / 2, before < middle && middle < after;)
            (function(middle) * value > 0 ? before : after) = middle;
        add(before);
    }
    return roots;
}

// The first halves the angle between planes that look away from each other, the second between those that look the same
// way. Parallel planes have one in their middle, which either becomes when they lean.
void AddMidway(Results& results, const PkGePlane& first, const PkGePlane& second)
{
    const PkGeVector3d normal = first.normal(), otherNormal = second.normal();
    const PkGePoint3d& here = first.pointOnPlane();
    PkGeLine3d meeting;
    // intersectWith finds no line only when the planes are parallel, and then the point lies
    // halfway between them: for planes at heights 0 and 4 it is at 2.
    const bool isParallel = !first.intersectWith(second, meeting);
    const PkGePoint3d point = isParallel ? here + (second.closestPointTo(here) - here) * 0.5
                                         : meeting.closestPointTo(here + (second.pointOnPlane() - here) * 0.5);
    // Normals (0, 0, 1) and (1, 0, 0) give (-1, 0, 1) here and (1, 0, 1) below. Parallel planes
    // add the same plane twice, so there are two solutions in either case and their numbers keep
    // their meaning.
    AddPlane(results, point, isParallel ? normal : normal - otherNormal);
    AddPlane(results, point, isParallel ? normal : normal + otherNormal);
}

// How far a tangent plane with that normal lies before the middle of the surface.
double Reach(const vyx::SurfaceEquation& surface, const PkGeVector3d& normal)
{
    // Enough for a sphere, and for a cylinder as long as the normal is at a right angle to its
    // axis. Cones have no such distance and are handled apart.
    if (surface.kind != SurfaceKind::Torus)
        return surface.radius;
    // With radii 5 and 1, a normal along the axis gives 1, the height of the ring, and one across
    // it gives 6, its outer radius.
    return surface.minorRadius + surface.radius * Across(normal, surface.axis).length();
}

PkGePoint3d ApexOf(const vyx::SurfaceEquation& cone)
{
    // The radius is the one at the origin, and the cone widens along its axis. With radius 1 and a
    // half angle of 45 degrees the apex lies 1 behind the origin.
    return cone.origin - cone.axis * (cone.radius / std::tan(cone.halfAngle));
}

void AddTangentParallel(Results& results, const vyx::SurfaceEquation& surface, const PkGePlane& plane)
{
    const PkGeVector3d normal = plane.normal();
    // The cosine of the angle between the plane's normal and the surface's axis.
    const double lean = normal.dotProduct(surface.axis);
    if (surface.kind == SurfaceKind::Cone) {
        // A plane that touches a cone passes through its apex, and its normal leans to the axis by
        // the sine of the half angle: 0.5 for 30 degrees. With any other lean no parallel plane
        // touches.
        if (std::abs(std::abs(lean) - std::sin(surface.halfAngle)) <= vyx::get_resabs())
            AddPlane(results, ApexOf(surface), normal);
        return;
    }
    if (surface.kind == SurfaceKind::Other ||
        (surface.kind == SurfaceKind::Cylinder && std::abs(lean) > vyx::get_resabs()))
        return;
    PkGePoint3d middle = surface.origin;
    // Any point of the axis would give the same planes. The one nearest to the given plane's own
    // point keeps the new plane's point close to it.
    if (surface.kind == SurfaceKind::Cylinder)
        middle = PkGeLine3d(surface.origin, surface.axis).closestPointTo(plane.pointOnPlane());
    // The plane on the side to which the normal points comes first, then the one opposite. Both
    // keep the normal of the given plane.
    for (const double side : {1., -1.})
        AddPlane(results, middle + normal * (side * Reach(surface, normal)), normal);
}

// The planes through a line that touch a round thing. The middle is that of the thing where the line passes it.
void AddTangentsOfCircle(Results& results, const PkGeLine3d& line, const PkGePoint3d& middle, double radius)
{
    const PkGePoint3d nearest = line.closestPointTo(middle);
    const PkGeVector3d way = nearest - middle;
    const double distance = way.length();
    // The line passes through the inside, so each plane that holds it cuts the surface.
    if (distance < radius - vyx::get_resabs())
        return;
    // A normal at angle a from the way to the line leaves the plane distance * cos(a) from the
    // middle, and that has to be the radius. With radius 1 and distance 2 the angle is 60 degrees
    // to either side. The limit of 1 catches a line that lies within the tolerance inside the
    // surface, for which acos has no value.
    const double angle = std::acos(std::min(radius / distance, 1.));
    AddPlane(results, nearest, Turned(way, angle, line.direction()));
    // If the line itself touches the surface, both turns give the same plane and only one is
    // added.
    if (distance > radius + vyx::get_resabs())
        AddPlane(results, nearest, Turned(way, -angle, line.direction()));
}

void AddTangentThroughLine(Results& results, const vyx::SurfaceEquation& surface, const PkGeLine3d& line)
{
    const PkGeVector3d direction = line.direction();
    const PkGePoint3d& point = line.pointOnLine();
    switch (surface.kind) {
    case SurfaceKind::Sphere:
        AddTangentsOfCircle(results, line, surface.origin, surface.radius);
        return;
    case SurfaceKind::Cylinder: {
        const PkGeLine3d axis(surface.origin, surface.axis);
        if (line.isParallelTo(axis)) {
            // Seen along the axis the cylinder is a circle and the line a point, so the method for
            // round things applies, with the axis point beside the line as the middle.
            AddTangentsOfCircle(results, line, axis.closestPointTo(point), surface.radius);
            return;
        }
        // The only plane that can touch it contains its direction too.
        const PkGeVector3d normal = direction.crossProduct(surface.axis).normal();
        // How far the plane through the line that is parallel to the axis lies from that axis. It
        // touches only where this equals the radius.
        const double distance = (point - surface.origin).dotProduct(normal);
        // A negative distance means that the normal looks towards the axis, so it is turned to
        // look outwards.
        if (std::abs(std::abs(distance) - surface.radius) <= vyx::get_resabs())
            AddPlane(results, point, distance < 0 ? -normal : normal);
        return;
    }
    case SurfaceKind::Cone: {
        const PkGePoint3d apex = ApexOf(surface);
        const double sine = std::sin(surface.halfAngle);
        // Since the plane must hold the apex as well, a line that misses the apex leaves only one
        // candidate. It touches if its normal has the right lean.
        if (line.distanceTo(apex) > vyx::get_resabs()) {
            const PkGeVector3d normal = direction.crossProduct(apex - point).normal();
            const double lean = normal.dotProduct(surface.axis);
            // The outward normal of a cone that widens along its axis points against that axis, so
            // a positive lean is turned round.
            if (std::abs(std::abs(lean) - sine) <= vyx::get_resabs())
                AddPlane(results, point, lean > 0 ? -normal : normal);
            return;
        }
        // Here the line goes through the apex, and the plane can still turn about it. The wanted
        // normal is at a right angle to the line and has the product -sine with the axis, which is
        // the product sine with this vector.
        const PkGeVector3d away = -Across(surface.axis, direction);
        // The length is the sine of the angle between line and axis; below that of the half angle
        // no plane through the line can touch.
        if (away.length() < sine - vyx::get_resabs())
            return; // the line runs inside
        // For a half angle of 30 degrees and a line square to the axis the length is 1, and the
        // normals lie 60 degrees to either side.
        const double angle = std::acos(std::min(sine / away.length(), 1.));
        AddPlane(results, apex, Turned(away, angle, direction));
        // A line that lies on the cone itself has one tangent plane, not two.
        if (angle > vyx::get_resabs())
            AddPlane(results, apex, Turned(away, -angle, direction));
        return;
    }
    case SurfaceKind::Torus: {
        const PkGePoint3d nearest = line.closestPointTo(surface.origin);
        const PkGeVector3d way = nearest - surface.origin;
        // A line through the centre gives no direction to start from, and normalizing a zero
        // vector has no meaning, so any perpendicular stands in.
        const PkGeVector3d start = way.isZeroLength() ? direction.perpVector() : way.normal();
        // The reach is positive, so the normal has to look the same way as the line lies from the
        // centre; half a turn about that way covers all candidates. For radii 5 and 1 and a line
        // parallel to the axis at distance 12, 12 * cos(a) = 6 gives 60 degrees to either side.
        for (const double angle : FindRoots(-std::numbers::pi / 2, std::numbers::pi / 2, [&](double each) {
                 const PkGeVector3d normal = Turned(start, each, direction);
                 return way.dotProduct(normal) - Reach(surface, normal);
             }))
            AddPlane(results, nearest, Turned(start, angle, direction));
        return;
    }
    default:
        return;
    }
}

void AddTangentThroughPoint(Results& results, const VYxSurface& surface, const PkGePoint3d& point)
{
    const vyx::SurfaceEquation equation = surface.GetEquation();
    // On the surface itself the tangent plane is unique, and the normal there gives it for
    // surfaces of any kind.
    if (IsNear(surface.closestPointTo(point), point)) {
        AddPlane(results, point, surface.normalAt(point));
        return;
    }
    // Beside it only a cylinder or cone leaves no more than two.
    if (equation.kind == SurfaceKind::Cylinder)
        AddTangentThroughLine(results, equation, {point, equation.axis});
    if (equation.kind == SurfaceKind::Cone) {
        // A tangent plane through the point holds the apex too, so it holds the line from one to
        // the other. For a cylinder the line parallel to the axis plays that part.
        const PkGeVector3d way = (point - ApexOf(equation)).normal();
        AddTangentThroughLine(results, equation, {point, way});
        // Once more, in an order that stays when the cone opens to the other side. Files hold the numbers of both.
        const bool isTurned = equation.axis.dotProduct(surface.GetAxis()) < 0;
        // Turning the line's direction round reverses the sense of the turns and thereby swaps the
        // two planes. A point beside the cone thus gets four solutions: two in the order of the
        // equation's axis and the same two in the order of GetAxis.
        AddTangentThroughLine(results, equation, {point, isTurned ? -way : way});
    }
}

void AddNormalOfSurface(Results& results, const VYxSurface& surface, const PkGePoint3d& point)
{
    const PkGePoint3d foot = surface.closestPointTo(point);
    // The axis starts at the foot on the surface and not at the given point, which may lie off it.
    AddAxis(results, foot, surface.normalAt(foot));
}

void AddLinesPlane(Results& results, const PkGeLine3d& first, const PkGeLine3d& second)
{
    const PkGePoint3d& point = first.pointOnLine();
    PkGePoint3d here, there;
    // Without closest points the lines are parallel and the product of their directions is zero.
    // The way across to the second line then serves as the other direction in the plane; if the
    // lines coincide there is none, and no plane.
    if (!first.closestPoints(second, here, there)) {
        const PkGeVector3d way = second.closestPointTo(point) - point;
        if (way.length() > vyx::get_resabs())
            AddPlane(results, point, first.direction().crossProduct(way));
    } else if (IsNear(here, there)) {
        // Reached only when the lines meet; skew lines lie in no common plane and add nothing.
        AddPlane(results, here, first.direction().crossProduct(second.direction()));
    }
}

void AddPlanesPoint(Results& results, const PkGePlane& first, const PkGePlane& second, const PkGePlane& third)
{
    PkGeLine3d line;
    PkGePoint3d point;
    // Nothing is added when two of the planes are parallel, or when the third is parallel to the
    // line in which the first two meet.
    if (first.intersectWith(second, line) && line.intersectWith(third, point))
        Add(results, point);
}

void AddCrossings(Results& results, const PkGeCurve3d& curve, const PkGePlane& plane)
{
    constexpr double kDeviation = 0.1;
    // A curve within the plane would have a root at each sample of FindRoots, and those points
    // would mean nothing.
    if (std::ranges::all_of(curve.getSamplePoints(kDeviation),
                            [&](const PkGePoint3d& each) { return plane.isOn(each); }))
        return; // it lies in the plane
    double start, end;
    curve.getInterval(start, end);
    std::vector<double> roots =
        FindRoots(start, end, [&](double each) { return plane.signedDistanceTo(curve.evalPoint(each)); });
    // On a closed curve that crosses at its start, the first and the last parameter are the same
    // point.
    if (roots.size() > 1 && IsNear(curve.evalPoint(roots.front()), curve.evalPoint(roots.back())))
        roots.pop_back(); // the curve closes there
    // These come in the order of the curve's parameter. A circle that the plane cuts through has
    // four solutions in the end: 0 and 1 from here, then 2 where it goes to the side of the normal
    // and 3 where it comes back.
    for (const double root : roots)
        Add(results, curve.evalPoint(root));
    // Of a round curve the same two once more: where it goes to the front of the plane, and where it comes back. They
    // keep their places also when one passes the start of the curve. Files hold the numbers of both kinds.
    if (IsArc(curve) && roots.size() == 2)
        for (const double side : {1., -1.})
            for (const double root : roots)
                if (curve.evalDerivative(root).dotProduct(plane.normal()) * side > 0)
                    Add(results, curve.evalPoint(root));
}

// The centre of mass of a wire that follows the curves.
PkGePoint3d CenterOf(std::span<const WorkInput> curves)
{
    // Simpson's rule. The arcs of this many pieces are short enough to be exact to the last digits.
    constexpr int kPieces = 256;
    double length = 0;
    // The sum of the points, each weighted by the length for which it stands. Of two curves with
    // lengths 3 and 1 and centres at 0 and 4, the common centre is at 1.
    PkGeVector3d sum;
    for (const WorkInput each : curves) {
        const PkGeCurve3d& curve = CurveOf(each);
        double start, end;
        curve.getInterval(start, end);
        const double step = (end - start) / kPieces;
        for (int i = 0; i <= kPieces; ++i) {
            // The weights run 1, 4, 2, 4 and so on to 4, 1, which needs an even number of pieces.
            const double weight = (i == 0 || i == kPieces ? 1 : i % 2 ? 4 : 2) * step / 3;
            // The length of the derivative turns a step of the parameter into a length along the
            // curve, so an uneven parameter doesn't pull the centre to one side.
            const double piece = curve.evalDerivative(start + step * i).length() * weight;
            length += piece;
            sum = sum + curve.evalPoint(start + step * i).asVector() * piece;
        }
    }
    // The curves must have some length in total, as it is the divisor.
    return PkGePoint3d::kOrigin + sum / length;
}

// Across the area that the closed curve encloses. Null when it encloses none.
PkGeVector3d NormalOf(const PkGeCurve3d& curve)
{
    constexpr int kPieces = 256;
    double start, end;
    curve.getInterval(start, end);
    // Triangles fan out from this point. The sum of their cross products is a vector along the
    // normal, twice as long as the area: 2 for a unit square.
    const PkGePoint3d origin = curve.evalPoint(start);
    PkGeVector3d sum, before;
    // The point at the end is left out: on a closed curve it is the origin again and would add
    // nothing. The first product is zero too, because the vector before it is.
    for (int i = 1; i < kPieces; ++i) {
        const PkGeVector3d way = curve.evalPoint(start + (end - start) * i / kPieces) - origin;
        sum = sum + before.crossProduct(way);
        before = way;
    }
    return sum;
}

} // namespace

EWorkKind kyx::KindOf(KYxWorkMethod method)
{
    if (InputsOf(method).empty())
        return EWorkKind::None;
    // Depends on the order of the enumerators: planes, then axes from AxisOnLine, then points from
    // PointOnPoint. A new method has to go into the range of its kind.
    return method < KYxWorkMethod::AxisOnLine     ? EWorkKind::Plane
           : method < KYxWorkMethod::PointOnPoint ? EWorkKind::Axis
                                                  : EWorkKind::Point;
}

EWorkValue kyx::ValueOf(KYxWorkMethod method)
{
    return method == KYxWorkMethod::PlaneOffset    ? EWorkValue::Length
           : method == KYxWorkMethod::PlaneAtAngle ? EWorkValue::Angle
                                                   : EWorkValue::None;
}

bool kyx::NeedsOnlyDirection(KYxWorkMethod method)
{
    // Of the line, Solve uses only the direction for these two; the point gives the place.
    return method == KYxWorkMethod::PlaneNormalToLine || method == KYxWorkMethod::AxisParallelThrough;
}

EWorkFit kyx::Fit(KYxWorkMethod method, std::span<const WorkInput> inputs)
{
    return Arrange(method, inputs).fit;
}

std::vector<WorkResult> kyx::Solve(KYxWorkMethod method, std::span<const WorkInput> given, double value)
{
    const Arrangement arrangement = Arrange(method, given);
    // The cases below index the inputs and cast them without a check, which is valid only for a
    // complete arrangement.
    if (arrangement.fit != EWorkFit::Complete)
        return {};
    const std::vector<WorkInput>& inputs = arrangement.inputs;
    Results results;
    switch (method) {
    case KYxWorkMethod::PlaneOffset: {
        const PkGeVector3d normal = PlaneOf(inputs[0]).normal();
        // A negative value puts the plane behind the given one; the normal stays the same either
        // way.
        AddPlane(results, PlaneOf(inputs[0]).pointOnPlane() + normal * value, normal);
        break;
    }
    case KYxWorkMethod::PlaneAtAngle: {
        // At 0 it holds the direction in which the plane leaves the line.
        const PkGePlane& plane = PlaneOf(inputs[0]);
        const PkGeLine3d line = LineOf(inputs[1]);
        const PkGeVector3d normal = Across(plane.normal(), line.direction());
        // A line square to the plane leaves no normal to turn. Otherwise both senses are offered,
        // the given angle first; at 0 they coincide but still count as two.
        if (normal.length() > vyx::get_resabs())
            for (const double angle : {value, -value})
                AddPlane(results, line.closestPointTo(plane.pointOnPlane()), Turned(normal, angle, line.direction()));
        break;
    }
    case KYxWorkMethod::PlaneThroughPoints: {
        const PkGePoint3d& point = PointOf(inputs[0]);
        const PkGeVector3d first = PointOf(inputs[1]) - point, second = PointOf(inputs[2]) - point;
        // Points that coincide or lie on one line leave the plane undetermined. The order of the
        // points decides to which side the normal looks.
        if (!first.isZeroLength() && !second.isZeroLength() && !first.isParallelTo(second))
            AddPlane(results, point, first.crossProduct(second));
        break;
    }
    case KYxWorkMethod::PlaneThroughLines:
        AddLinesPlane(results, LineOf(inputs[0]), LineOf(inputs[1]));
        break;
    case KYxWorkMethod::PlaneNormalToLine:
        AddPlane(results, PointOf(inputs[1]), LineOf(inputs[0]).direction());
        break;
    case KYxWorkMethod::PlaneParallelThrough:
        AddPlane(results, PointOf(inputs[1]), PlaneOf(inputs[0]).normal());
        break;
    case KYxWorkMethod::PlaneMidway:
        AddMidway(results, PlaneOf(inputs[0]), PlaneOf(inputs[1]));
        break;
    case KYxWorkMethod::PlaneTangentParallel:
        AddTangentParallel(results, SurfaceOf(inputs[0]).GetEquation(), PlaneOf(inputs[1]));
        break;
    case KYxWorkMethod::PlaneTangentThroughLine:
        AddTangentThroughLine(results, SurfaceOf(inputs[0]).GetEquation(), LineOf(inputs[1]));
        break;
    case KYxWorkMethod::PlaneTangentThroughPoint:
        AddTangentThroughPoint(results, SurfaceOf(inputs[0]), PointOf(inputs[1]));
        break;
    case KYxWorkMethod::PlaneNormalToCurve: {
        const PkGeCurve3d& curve = CurveOf(inputs[0]);
        // The plane goes through the curve's point at this parameter, which needn't be the given
        // one. Where the derivative vanishes, AddPlane leaves it out.
        const double parameter = curve.paramOf(PointOf(inputs[1]));
        AddPlane(results, curve.evalPoint(parameter), curve.evalDerivative(parameter));
        break;
    }
    case KYxWorkMethod::PlaneOfTorus: {
        const vyx::SurfaceEquation torus = SurfaceOf(inputs[0]).GetEquation();
        AddPlane(results, torus.origin, torus.axis);
        break;
    }
    case KYxWorkMethod::PlaneOnPlane:
        AddPlane(results, PlaneOf(inputs[0]).pointOnPlane(), PlaneOf(inputs[0]).normal());
        break;
    case KYxWorkMethod::AxisOnLine: {
        const auto& line = static_cast<const PkGeLinearEnt3d&>(*inputs[0]);
        // An edge keeps its own start and end; a line without ends is given the length 1.
        if (line.hasEnds())
            Add(results, line.startPoint(), line.endPoint());
        else
            AddAxis(results, line.pointOnLine(), line.direction());
        break;
    }
    case KYxWorkMethod::AxisThroughPoints:
        Add(results, PointOf(inputs[0]), PointOf(inputs[1]));
        break;
    case KYxWorkMethod::AxisOfPlanes: {
        PkGeLine3d line;
        if (PlaneOf(inputs[0]).intersectWith(PlaneOf(inputs[1]), line))
            AddAxis(results, line.pointOnLine(), line.direction());
        break;
    }
    case KYxWorkMethod::AxisOfSurface: {
        const vyx::SurfaceEquation surface = SurfaceOf(inputs[0]).GetEquation();
        AddAxis(results, surface.origin, surface.axis);
        AddAxis(results, surface.origin, SurfaceOf(inputs[0]).GetAxis()); // which stays: see AddTangentThroughPoint
        break;
    }
    case KYxWorkMethod::AxisNormalToPlane:
        AddAxis(results, PointOf(inputs[1]), PlaneOf(inputs[0]).normal());
        break;
    case KYxWorkMethod::AxisNormalToSurface:
        AddNormalOfSurface(results, SurfaceOf(inputs[0]), PointOf(inputs[1]));
        break;
    case KYxWorkMethod::AxisProjected: {
        const PkGePlane& plane = PlaneOf(inputs[0]);
        // This is the sine of the angle between line and normal. A line along the normal projects
        // to a single point, which is no axis.
        if (Across(LineOf(inputs[1]).direction(), plane.normal()).length() > vyx::get_resabs()) {
            const std::unique_ptr<PkGeCurve3d> line = CurveOf(inputs[1]).orthoProject(plane);
            Add(results, line->evalPoint(0), line->evalPoint(1));
        }
        break;
    }
    case KYxWorkMethod::AxisOfCurve: {
        // An arc knows its centre and normal also when it is open. Another closed curve gets the
        // centre of its outline and the normal of its area; if that area cancels out, as in an
        // even figure of eight, there is no axis.
        if (IsArc(*inputs[0])) {
            const auto& arc = static_cast<const PkGeEllipArc3d&>(*inputs[0]);
            AddAxis(results, arc.center(), arc.normal());
        } else if (const PkGeVector3d normal = NormalOf(CurveOf(inputs[0])); !normal.isZeroLength())
            AddAxis(results, CenterOf(inputs), normal);
        break;
    }
    case KYxWorkMethod::AxisParallelThrough:
        AddAxis(results, PointOf(inputs[1]), LineOf(inputs[0]).direction());
        break;
    case KYxWorkMethod::PointOnPoint:
        Add(results, PointOf(inputs[0]));
        break;
    case KYxWorkMethod::PointOfPlanes:
        AddPlanesPoint(results, PlaneOf(inputs[0]), PlaneOf(inputs[1]), PlaneOf(inputs[2]));
        break;
    case KYxWorkMethod::PointOfLines: {
        PkGePoint3d here, there;
        // Skew lines have closest points too, so these must also coincide.
        if (LineOf(inputs[0]).closestPoints(LineOf(inputs[1]), here, there) && IsNear(here, there))
            Add(results, here);
        break;
    }
    case KYxWorkMethod::PointOnSurface: {
        const PkGeLine3d line = LineOf(inputs[1]);
        PkGePoint3d point;
        // A curved surface can be met more than once, and each meeting is a solution of its own,
        // in the order in which the surface returns them. A plane gives one point, or none when
        // the line is parallel to it.
        if (inputs[0]->isKindOf(PkGeEntity3d::kOtherSurface))
            for (const PkGePoint3d& each : SurfaceOf(inputs[0]).intersectWith(line))
                Add(results, each);
        else if (line.intersectWith(PlaneOf(inputs[0]), point))
            Add(results, point);
        break;
    }
    case KYxWorkMethod::PointOfCurveAndPlane:
        AddCrossings(results, CurveOf(inputs[1]), PlaneOf(inputs[0]));
        break;
    case KYxWorkMethod::PointOfTorus:
    case KYxWorkMethod::PointOfSphere:
        Add(results, SurfaceOf(inputs[0]).GetEquation().origin);
        break;
    case KYxWorkMethod::PointOfLoop:
        // A complete fit has made sure that the curves close. The centre is that of their outline,
        // not of the area inside.
        Add(results, CenterOf(inputs));
        break;
    }
    return results;
}
