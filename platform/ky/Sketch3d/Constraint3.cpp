/*
 * Turns the constraints and dimensions of a sketch in space into equations for its solver. A
 * reader gives the geometry of a constraint by place and type; from it AddConstraint adds
 * equations directly, while FindMeasurement gives a value that a dimension compares with its
 * parameter. Both gather coordinates into one flat list, and the equations read them by offset, so
 * the order in Join and the offsets have to match. Several equations take their side or direction
 * from the values at the time they are added. So starting values have to be set before, as the
 * bend does with its arc.
 */
#include "ky/Sketch3d/Constraint3.h"

#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/ConstraintBaseImpl.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "ky/Sketch3d/SketchUtil3d.h"

#include <map>

TQU_META_IMPL(KYxConstraint3, KYxNode)
TQU_META_IMPL(KYxCoincident3, KYxConstraint3)
TQU_META_IMPL(KYxMidPoint3, KYxConstraint3)
TQU_META_IMPL(KYxHelixConstraint3, KYxConstraint3)
TQU_META_IMPL(KYxDimensionConstraint3, KYxConstraint3)
TQU_META_IMPL(KYxDistanceDimension3, KYxDimensionConstraint3)
TQU_META_IMPL(KYxAngleDimension3, KYxDimensionConstraint3)
TQU_META_IMPL(KYxRadiusDimension3, KYxDimensionConstraint3)
TQU_META_IMPL(KYxSplineLengthDimension3, KYxDimensionConstraint3)
TQU_META_IMPL(KYxBendConstraint, KYxDimensionConstraint3)

KYxConstraint3::KYxConstraint3() = default;
KYxCoincident3::KYxCoincident3() = default;
KYxMidPoint3::KYxMidPoint3() = default;
KYxHelixConstraint3::KYxHelixConstraint3() = default;
KYxDimensionConstraint3::KYxDimensionConstraint3() = default;
KYxDistanceDimension3::KYxDistanceDimension3() = default;
KYxAngleDimension3::KYxAngleDimension3() = default;
KYxRadiusDimension3::KYxRadiusDimension3() = default;
KYxSplineLengthDimension3::KYxSplineLengthDimension3() = default;
KYxBendConstraint::KYxBendConstraint() = default;

// --- Equations -------------------------------------------------------------------------------------------------------

namespace {
using kyx::FindTurn;
using kyx::Measurement;
using kyx::SketchSystem;
using Type = KYxConstraint3Type::Constraint3Type;
using Reader = kyx::GeometryReader<KYxGeometry3>;
using Variables = std::vector<SketchSystem::Variable>;

PkGePoint3d At(const double* v)
{
    // Reads three numbers from there on, so v has to point to the first coordinate of a point.
    return {v[0], v[1], v[2]};
}

PkGeVector3d Way(const double* from, const double* to)
{
    return At(to) - At(from);
}

// Of a point from an endless line; at right angles to both the line and the way to it.
PkGeVector3d OffLine(const double* line, const double* point)
{
    // The direction has length 1, so the length of the result is the distance. For a line along x
    // from the origin and the point (5, 3, 0) it is (0, 0, 3), thus 3.
    return Way(line, line + 3).normal().crossProduct(Way(line, point));
}

Variables Join(std::initializer_list<SketchSystem::SpacePoint> points)
{
    // Each point takes three places in the order given: the first is read at v, the second at v +
    // 3, the third at v + 6. Who changes an order has to change these offsets in the equation,
    // too.
    Variables variables;
    for (const SketchSystem::SpacePoint& point : points)
        variables.insert(variables.end(), point.begin(), point.end());
    return variables;
}

// Satisfied when the whole vector vanishes.
void AddVector(SketchSystem& system, const Variables& variables,
               const std::function<PkGeVector3d(const double* v)>& missing)
{
    system.AddEquation(variables, [missing](const double* v) { return missing(v).x; });
    system.AddEquation(variables, [missing](const double* v) { return missing(v).y; });
    system.AddEquation(variables, [missing](const double* v) { return missing(v).z; });
}

// The same for a vector that is always at a right angle to an axis: two equations are enough, and one too many misleads
// the solver. They go with the axis when that turns, or they would also hold for a vector that isn't at a right angle
// to where it was.
void AddAcross(SketchSystem& system, const Variables& variables,
               const std::function<PkGeVector3d(const double* v)>& axis,
               const std::function<PkGeVector3d(const double* v)>& missing)
{
    // The axis as it is now, and two directions square to it and to each other. They stay as they
    // are for the whole solution; only the axis in the equation moves.
    const PkGeVector3d first = axis(system.GetValues(variables).data()), across = first.perpVector().normal();
    for (const PkGeVector3d& each : {across, first.crossProduct(across).normal()})
        system.AddEquation(variables, [=](const double* v) {
            const PkGeVector3d now = axis(v), vector = missing(v);
            // This turns the vector along with the axis, back to where that was at first, and
            // takes its part along each direction. As long as the axis hasn't turned, now is
            // square to each and the second term is 0. The divisor would vanish only if the axis
            // came to point the opposite way.
            return vector.dotProduct(each) -
                   vector.dotProduct(first) * now.dotProduct(each) / (1 + now.dotProduct(first));
        });
}

// One line against the direction of the other with -1.
void AddParallel(SketchSystem& system, const Variables& lines, double way)
{
    // Of two directions of length 1, sum and difference are at a right angle: (a + b)(a - b) = 1 -
    // 1 = 0. So the sum can be the axis for the difference, which vanishes when the lines run
    // alike. For that, way has to be 1 or -1.
    AddAcross(
        system, lines,
        [way](const double* v) { return (Way(v, v + 3).normal() + Way(v + 6, v + 9).normal() * way).normal(); },
        [way](const double* v) { return Way(v, v + 3).normal() - Way(v + 6, v + 9).normal() * way; });
}

// They come to run the way that they nearly run already, which works from a right angle too.
void AddParallel(SketchSystem& system, const Variables& lines)
{
    const std::vector<double> values = system.GetValues(lines);
    // At 120 degrees the product of the directions is negative, so way is -1 and the lines come to
    // run against each other, a turn of 60 degrees instead of 120. At exactly 90 it is 0, which
    // gives 1.
    AddParallel(system, lines, Way(&values[0], &values[3]).dotProduct(Way(&values[6], &values[9])) < 0 ? -1 : 1);
}

// The second turns away from the first to the side where it is already, or to any when they are parallel.
void AddPerpendicular(SketchSystem& system, const Variables& lines)
{
    const std::vector<double> values = system.GetValues(lines);
    const PkGeVector3d a = Way(&values[0], &values[3]).normal(), b = Way(&values[6], &values[9]).normal();
    // What is left of b without its part along a. For a = (1, 0, 0) and b = (0.6, 0.8, 0) it is
    // (0, 0.8, 0), so the side becomes (0, 1, 0).
    const PkGeVector3d off = b - a * a.dotProduct(b);
    const PkGeVector3d side = (off.length() > PkGeContext::gTol.equalVector() ? off : a.perpVector()).normal();
    system.AddEquation(lines, [side](const double* v) {
        const PkGeVector3d second = Way(v + 6, v + 9);
        // The angle that the second line lacks to a right one, whatever its length: atan2(0.6,
        // 0.8) is about 37 degrees for the lines above. On the opposite side it would be 180
        // degrees and not 0, so the line doesn't flip over.
        return std::atan2(Way(v, v + 3).normal().dotProduct(second), side.dotProduct(second));
    });
}

// The variables are those of the line, then the point.
void AddOnLine(SketchSystem& system, const Variables& variables)
{
    AddAcross(
        system, variables, [](const double* v) { return Way(v, v + 3).normal(); },
        [](const double* v) {
            const PkGeVector3d along = Way(v, v + 3).normal(), way = Way(v, v + 6);
            // The way to the point without its part along the line, hence square to it, as
            // AddAcross needs. The point may lie anywhere along the line, also beyond its ends.
            return way - along * along.dotProduct(way);
        });
}

// A circle or arc among the variables of an equation.
struct Round
{
    // A closed circle brings four variables, its centre and radius; an arc brings nine, its
    // centre, start and end. The readers below tell them apart by isClosed.
    Round(SketchSystem& system, const KYxCircle3& circle) : isClosed(circle.IsClosed()), normal(circle.GetNormal())
    {
        variables = Join({system.Of(*circle.GetCenter())});
        if (isClosed)
            variables.push_back(system.RadiusOf(circle));
        else
            variables = Join(
                {system.Of(*circle.GetCenter()), system.Of(*circle.GetStartPoint()), system.Of(*circle.GetEndPoint())});
    }

    // For an arc this is the distance of its start from the centre. It has no radius among its
    // variables.
    double Radius(const double* v) const { return isClosed ? v[3] : Way(v, v + 3).length(); }
    PkGeVector3d Normal(const double* v) const
    {
        // A closed circle keeps the normal that it had when the equations were made. That of an
        // arc follows its points while they move.
        return isClosed ? normal : Way(v, v + 3).crossProduct(Way(v, v + 6)).normal();
    }
    double OffPlane(const double* v, const double* point) const { return Normal(v).dotProduct(Way(v, point)); }

    // Before those of the points that the equation needs besides.
    Variables With(std::initializer_list<SketchSystem::SpacePoint> points) const
    {
        // The added points begin at variables.size(), so at 4 after a closed circle and at 9 after
        // an arc. Callers keep that number as their offset.
        Variables all = variables;
        const Variables others = Join(points);
        all.insert(all.end(), others.begin(), others.end());
        return all;
    }

    bool isClosed;
    PkGeVector3d normal;
    Variables variables;
};

bool AddTangent(const Reader& in)
{
    const auto* line = in.Get<KYxLine3>(0);
    if (!line)
        line = in.Get<KYxLine3>(1);
    // Line and circle may come in either order, so the circle is looked for at the place that the
    // line leaves.
    const auto* circle = in.Get<KYxCircle3>(in.Get<KYxLine3>(0) ? 1 : 0);
    if (!in.AreAll({line, circle}) || !line->IsSketched())
        return false;
    const Round round(in.system, *circle);
    const size_t more = round.variables.size(); // where the line begins
    const Variables variables = round.With({in.Start(line), in.End(line)});
    // Both ends have to be in the plane of the circle, or the line could touch it only in a view
    // from above.
    for (const size_t end : {more, more + 3})
        in.system.AddEquation(variables, [=](const double* v) { return round.OffPlane(v, v + end); });
    // A line that goes on where an arc ends is as far from the centre as it can be, which says nothing about how to
    // turn it.
    for (const TQuRef<KYxPoint3>& end : {circle->GetStartPoint(), circle->GetEndPoint()})
        if (end && std::ranges::count(line->GetPoints(), end)) {
            // Where the line shares an end of the arc, it has to be square to the radius there.
            // This takes the place of the equation for the distance below, and one shared end is
            // enough.
            in.system.AddEquation(
                Join({in.Start(line), in.End(line), in.system.Of(*circle->GetCenter()), in.system.Of(*end)}),
                [](const double* v) { return Way(v, v + 3).normal().dotProduct(Way(v + 6, v + 9)); });
            return true;
        }
    // Else the distance of the centre from the endless line has to be the radius. With a radius of
    // 5 and a line that passes at 7 the equation gives 2. The centre is read at v, since it comes
    // first in Round.
    in.system.AddEquation(variables, [=](const double* v) { return OffLine(v + more, v).length() - round.Radius(v); });
    return true;
}

Measurement FindRadius(SketchSystem& system, const KYxCircle3& circle)
{
    const Round round(system, circle);
    // The function holds its own copy of the round, as it is called long after this one has
    // returned.
    return {round.variables, [round](const double* v) { return round.Radius(v); }};
}

bool AddEqual(const Reader& in)
{
    const auto *a = in.Get<KYxLine3>(0), *b = in.Get<KYxLine3>(1);
    if (in.AreAll({a, b})) {
        // Compares lengths only; the directions of the two lines are left free.
        in.system.AddEquation(Join({in.Start(a), in.End(a), in.Start(b), in.End(b)}),
                              [](const double* v) { return Way(v, v + 3).length() - Way(v + 6, v + 9).length(); });
        return true;
    }
    const auto *circle = in.Get<KYxCircle3>(0), *other = in.Get<KYxCircle3>(1);
    if (!in.AreAll({circle, other}))
        return false;
    const Measurement radius = FindRadius(in.system, *circle), second = FindRadius(in.system, *other);
    Variables variables = radius.variables;
    variables.insert(variables.end(), second.variables.begin(), second.variables.end());
    // The second measurement expects its variables from 0 on, so it gets v moved by those of the
    // first: by 4 when that is a closed circle, by 9 when it is an arc.
    in.system.AddEquation(variables, [=, offset = radius.variables.size()](const double* v) {
        return radius.value(v) - second.value(v + offset);
    });
    return true;
}

bool AddOnCurve(const Reader& in)
{
    const auto* point = in.Get<KYxPoint3>(0);
    if (const auto* line = in.Get<KYxLine3>(1); in.AreAll({point, line})) {
        // The line comes before the point here, though the point is first in the constraint,
        // because AddOnLine reads them so.
        AddOnLine(in.system, Join({in.Start(line), in.End(line), in.system.Of(*point)}));
        return true;
    }
    const auto* circle = in.Get<KYxCircle3>(1);
    if (!in.AreAll({point, circle}))
        return false;
    const Round round(in.system, *circle);
    const Variables variables = round.With({in.system.Of(*point)});
    const size_t place = round.variables.size();
    // A point on a circle needs two equations, its plane and its distance from the centre. With
    // the second alone it could be anywhere on a sphere. An arc counts as its whole circle.
    in.system.AddEquation(variables, [=](const double* v) { return round.OffPlane(v, v + place); });
    in.system.AddEquation(variables, [=](const double* v) { return Way(v, v + place).length() - round.Radius(v); });
    return true;
}

bool AddFixed(const Reader& in)
{
    for (const TQuRef<KYxGeometry3>& geometry : in.geometries) {
        std::vector<TQuRef<KYxPoint3>> points;
        if (const auto curve = TQuRefCast<KYxCurve3>(geometry))
            points = curve->GetPoints();
        else if (const auto point = TQuRefCast<KYxPoint3>(geometry))
            points.push_back(point);
        // Curves are held by their points. The radius of a closed circle is a variable of its own
        // and has to be held besides; that of an arc follows from its points.
        for (const TQuRef<KYxPoint3>& point : points)
            for (const SketchSystem::Variable variable : in.system.Of(*point))
                in.system.Fix(variable);
        if (const auto circle = TQuRefCast<KYxCircle3>(geometry); circle && circle->IsClosed())
            in.system.Fix(in.system.RadiusOf(*circle));
    }
    return !in.geometries.empty();
}

bool AddAlong(const Reader& in, int axis)
{
    const auto* line = in.Get<KYxLine3>(0);
    if (!in.AreAll({line}))
        return false;
    const SketchSystem::SpacePoint from = in.Start(line), to = in.End(line);
    // The two axes that have to show no difference: for y, which is 1, these are 2 and 0.
    const int next = (axis + 1) % 3, last = (axis + 2) % 3;
    const auto between = [&](int each) { return in.system.GetValue(to[each]) - in.system.GetValue(from[each]); };
    // Chosen once, by how the line lies now. If it can turn, the equations speak of its angle,
    // else of its coordinates.
    const bool canTurn = kyx::CanTurn(std::hypot(between(next), between(last)), between(axis));
    for (const int other : {next, last})
        if (canTurn)
            in.system.AddEquation(Join({from, to}), [=](const double* v) {
                const auto way = [v](int each) { return v[each + 3] - v[each]; };
                const double off = std::hypot(way(next), way(last));
                // The turn is shared out between both axes by their part in the deviation: parts
                // of 3 and 4 give an off of 5 and shares of 0.6 and 0.8. A line that runs exactly
                // along the axis has an off of 0, which must not divide.
                return off > 0 ? way(other) / off * FindTurn(off, way(axis)) : 0;
            });
        else
            in.system.AddEquation({from[other], to[other]}, [](const double* v) { return v[1] - v[0]; });
    // Both ways give two equations, one for each of the other axes.
    return true;
}

// False when the geometry isn't such as the type needs.
bool AddConstraint(const Reader& in, Type type)
{
    SketchSystem& system = in.system;
    const auto *a = in.Get<KYxLine3>(0), *b = in.Get<KYxLine3>(1);
    const auto *p = in.Get<KYxPoint3>(0), *q = in.Get<KYxPoint3>(1);
    const auto joinLines = [&] { return Join({in.Start(a), in.End(a), in.Start(b), in.End(b)}); };
    // The types that are measured instead, such as Distance or Angle, end in the default. A case
    // that doesn't fit returns before it has added an equation, so callers can try one type after
    // the other.
    switch (type) {
    case Type::Parallel:
        if (!in.AreAll({a, b}))
            return false;
        AddParallel(system, joinLines());
        return true;
    case Type::Perpendicular:
        if (!in.AreAll({a, b}))
            return false;
        AddPerpendicular(system, joinLines());
        return true;
    case Type::Collinear:
        if (!in.AreAll({a, b}))
            return false;
        // One point of the second line on the first gives two equations and the direction two
        // more. These four settle an endless line in space; its place along the first stays free.
        AddOnLine(system, Join({in.Start(a), in.End(a), in.Start(b)}));
        AddParallel(system, joinLines());
        return true;
    case Type::ParallelToX:
        return AddAlong(in, 0);
    case Type::ParallelToY:
        return AddAlong(in, 1);
    case Type::ParallelToZ:
        return AddAlong(in, 2);
    case Type::Tangent:
        return AddTangent(in);
    case Type::Equal:
        return AddEqual(in);
    case Type::Fixed:
        return AddFixed(in);
    case Type::PointOnCurve:
        return AddOnCurve(in);
    case Type::PointOnPoint:
        if (!in.AreAll({p, q}))
            return false;
        AddVector(system, Join({system.Of(*p), system.Of(*q)}), [](const double* v) { return Way(v, v + 3); });
        return true;
    case Type::MidPoint:
        if (!in.AreAll({p, b}))
            return false;
        // Half the sum of the ways from the point to both ends. With ends at 2 and 6 and the point
        // at 3 it is (-1 + 3) / 2 = 1, and it vanishes at 4.
        AddVector(system, Join({system.Of(*p), in.Start(b), in.End(b)}),
                  [](const double* v) { return (Way(v, v + 3) + Way(v, v + 6)) * 0.5; });
        return true;
    case Type::Helix: // the spline keeps its course anyway
        return in.AreAll({in.Get<KYxRefSpline3>(0)});
    default:
        return false;
    }
}

Measurement FindDistance(const Reader& in, const PkGeVector3d& side)
{
    const auto *a = in.Get<KYxLine3>(0), *b = in.Get<KYxLine3>(1);
    const auto *p = in.Get<KYxPoint3>(0), *q = in.Get<KYxPoint3>(1);
    // A single line is measured from end to end, just as two points are.
    if (in.AreAll({a}) || in.AreAll({p, q}))
        return MeasureBetween(
            in.system, a ? Join({in.Start(a), in.End(a)}) : Join({in.system.Of(*p), in.system.Of(*q)}),
            [](const double* v) { return Way(v, v + 3); }, side);
    if (in.AreAll({p, b}))
        return MeasureBetween(
            in.system, Join({in.Start(b), in.End(b), in.system.Of(*p)}),
            [](const double* v) { return OffLine(v, v + 6); }, side);
    return {};
}

double FindLength(const PkGeSpline3d& spline)
{
    // Simpson's rule: always in the same places, so that the length changes smoothly with the points.
    constexpr int kParts = 16;
    double length = 0;
    for (size_t i = 1; i < spline.GetFitPointCount(); ++i) {
        const double start = spline.GetKnot(i - 1), step = (spline.GetKnot(i) - start) / kParts;
        for (int part = 0; part <= kParts; ++part) {
            // The weights run 1, 4, 2, 4 and so on to 4, 1, which needs an even number of parts.
            // For 16 they add up to 48, so at an even speed of 1 the length is 48 * step / 3 = 16
            // steps, the whole span between two knots.
            const double weight = part == 0 || part == kParts ? 1 : part % 2 ? 4 : 2;
            length += weight * spline.evalDerivative(start + step * part).length() * step / 3;
        }
    }
    return length;
}

Measurement FindSplineLength(const Reader& in)
{
    const auto* spline = in.Get<KYxSpline3>(0);
    if (!in.AreAll({spline}))
        return {};
    // The ends of the handles count as well, since they bend the spline and so change its length.
    // Their fit points are among those of the spline already.
    std::vector<TQuRef<KYxPoint3>> points = spline->GetPoints();
    for (const TQuRef<KYxHandle3>& handle : spline->GetHandles())
        points.insert(points.end(), {handle->GetStartPoint(), handle->GetEndPoint()});
    Variables variables;
    for (const TQuRef<KYxPoint3>& point : points)
        for (const SketchSystem::Variable variable : in.system.Of(*point))
            variables.push_back(variable);
    return {variables, [=](const double* v) {
                return FindLength(spline->GetSpline3([&](const KYxPoint3& point) {
                    // Each point has three numbers in the order of the list, so the one at index 2
                    // is read from v + 6. One that is listed twice is read at its first place.
                    return At(v + 3 * (std::ranges::find(points, &point, &TQuRef<KYxPoint3>::get) - points.begin()));
                }));
            }};
}

Measurement FindMeasurement(const Reader& in, Type type, PkGeVector3d side = {})
{
    const auto *a = in.Get<KYxLine3>(0), *b = in.Get<KYxLine3>(1);
    // No side was given, as when Create only tries whether something can be measured. Then one
    // square to the first line is taken, or the x axis where there is none.
    if (side == PkGeVector3d()) // any will do
        side = a || b ? (a ? a : b)->GetDirection().perpVector() : PkGeVector3d::kXAxis;
    const auto* circle = in.Get<KYxCircle3>(0);
    switch (type) {
    case Type::Distance:
        return FindDistance(in, side);
    case Type::Angle:
        if (!in.AreAll({a, b}))
            return {};
        // The cross product has the sine of the angle as its length, and the second function gives
        // the cosine. Both directions are brought to length 1 before.
        return MeasureBetween(
            in.system, Join({in.Start(a), in.End(a), in.Start(b), in.End(b)}),
            [](const double* v) { return Way(v, v + 3).normal().crossProduct(Way(v + 6, v + 9).normal()); }, side,
            [](const double* v) { return Way(v, v + 3).normal().dotProduct(Way(v + 6, v + 9).normal()); });
    case Type::Radius:
        return in.AreAll({circle}) ? FindRadius(in.system, *circle) : Measurement();
    case Type::SplineLength:
        return FindSplineLength(in);
    case Type::Bend:
        // What a bend measures is the radius of its arc. The two lines only have to be there, and
        // a closed circle won't do, as it has no ends to leave them.
        return in.AreAll({circle, b, in.Get<KYxLine3>(2)}) && !circle->IsClosed() ? FindRadius(in.system, *circle)
                                                                                  : Measurement();
    default:
        return {};
    }
}

// The same without equations, for what a file holds.
bool CanBind(Type type, const std::vector<TQuRef<KYxGeometry3>>& geometries)
{
    using enum KYxConstraint3Type::Constraint3Type;
    // The order of the geometry counts: a point comes before the line or circle that it belongs
    // to, and a bend begins with its arc. Of pairs of different types only Tangent is listed both
    // ways round. A new type needs its entry here, or Create refuses it.
    const TQuMetaType *point = KYxPoint3::_GetMeta(), *line = KYxLine3::_GetMeta(), *circle = KYxCircle3::_GetMeta();
    static const std::vector<kyx::Binding<Type>> bindings = {
        {Parallel, {line, line}},
        {Perpendicular, {line, line}},
        {Collinear, {line, line}},
        {ParallelToX, {line}},
        {ParallelToY, {line}},
        {ParallelToZ, {line}},
        {Tangent, {line, circle}},
        {Tangent, {circle, line}},
        {Equal, {line, line}},
        {Equal, {circle, circle}},
        {PointOnCurve, {point, line}},
        {PointOnCurve, {point, circle}},
        {PointOnPoint, {point, point}},
        {MidPoint, {point, line}},
        {Helix, {KYxRefSpline3::_GetMeta()}},
        {Distance, {line}},
        {Distance, {point, point}},
        {Distance, {point, line}},
        {Angle, {line, line}},
        {Radius, {circle}},
        {SplineLength, {KYxSpline3::_GetMeta()}},
        {Bend, {circle, line, line}},
    };
    return type == Fixed || kyx::IsAmong(bindings, type, geometries);
}

// The solver begins with an arc that fits between the lines as they are, and has no reason to move them.
void FitArc(SketchSystem& system, const KYxBendConstraint& bend)
{
    const TQuRef<KYxCircle3> arc = bend.GetArc();
    const KYxLine3 &line = bend.GetLine(0), &other = bend.GetLine(1);
    const TQuRef<KYxPoint3> corner = bend.GetCorner();
    const std::vector<TQuRef<KYxPoint3>> points = arc->GetPoints(); // the centre and the ends
    const auto isFree = [&](const KYxGeometry3& each) {
        return KYxSketchUtil3d::IsGeometryUserMovable(bend.GetSketch3d(), each);
    };
    // Without a common corner there is nothing to fit to. And the arc with all its points has to
    // be free, or values would be changed that have to stay.
    if (!corner || !isFree(*arc) || !std::ranges::all_of(points, [&](const auto& each) { return isFree(*each); }))
        return;
    const auto at = [&](const KYxPoint3& point) {
        const auto [x, y, z] = system.Of(point);
        return PkGePoint3d(system.GetValue(x), system.GetValue(y), system.GetValue(z));
    };
    const double radius = bend.GetParameter()->GetValue();
    // An arc that has its radius already stays where it is.
    if (std::abs(at(*arc->GetCenter()).distanceTo(at(*arc->GetStartPoint())) - radius) < PkGeContext::gTol.equalPoint())
        return;
    const PkGePoint3d place = at(*corner);
    const auto wayAlong = [&](const KYxLine3& each) {
        // Both ways lead away from the corner, whichever end of the line is there. Otherwise the
        // angle between them could be the one beside.
        return (at(*(each.GetStartPoint() == corner ? each.GetEndPoint() : each.GetStartPoint())) - place).normal();
    };
    const PkGeVector3d way = wayAlong(line), otherWay = wayAlong(other);
    // Lines in one direction or against each other leave no corner to round, and the tangent or
    // sine below could be 0.
    if (way.isParallelTo(otherWay))
        return;
    // The arc touches each line at radius / tan(half) from the corner, and its centre is at radius
    // / sin(half) on the line that halves the angle. At 60 degrees and a radius of 5, half is 30,
    // so these are about 8.66 and 10.
    const double half = way.angleTo(otherWay) / 2, reach = radius / std::tan(half);
    const auto put = [&](const KYxPoint3& point, const PkGePoint3d& to) {
        const auto [x, y, z] = system.Of(point);
        system.SetValue(x, to.x);
        system.SetValue(y, to.y);
        system.SetValue(z, to.z);
    };
    put(*arc->GetCenter(), place + (way + otherWay).normal() * (radius / std::sin(half)));
    // The start goes onto the first line and the end onto the second, as in GetEndOn. These are
    // only values to begin with; the equations come in AddTo.
    put(*arc->GetStartPoint(), place + way * reach);
    put(*arc->GetEndPoint(), place + otherWay * reach);
}
} // namespace

// --- Constraints -----------------------------------------------------------------------------------------------------

TQuRef<KYxConstraint3> KYxConstraint3::Create(KYxSketch3d& sketch, Constraint3Type type,
                                              const std::vector<TQuRef<KYxGeometry3>>& geometries)
{
    return kyx::CreateFitting<KYxConstraint3>(sketch, type, geometries, [type](const Reader& reader) {
        // The types are checked first. Then it is enough that the type either adds equations or
        // has something to measure; without that the function in the measurement is empty.
        return CanBind(type, reader.geometries) && (AddConstraint(reader, type) || FindMeasurement(reader, type).value);
    });
}

TQuRef<KYxConstraint3> KYxConstraint3::New(KYxFragment& fragment, Constraint3Type type)
{
    // Types with a class of their own are named here. The rest are told apart by their type alone
    // and share the plain class.
    switch (type) {
    case PointOnCurve:
    case PointOnPoint:
        return fragment.New<KYxCoincident3>();
    case MidPoint:
        return fragment.New<KYxMidPoint3>();
    case Helix:
        return fragment.New<KYxHelixConstraint3>();
    case Distance:
        return fragment.New<KYxDistanceDimension3>();
    case Angle:
        return fragment.New<KYxAngleDimension3>();
    case Radius:
        return fragment.New<KYxRadiusDimension3>();
    case SplineLength:
        return fragment.New<KYxSplineLengthDimension3>();
    case Bend:
        return fragment.New<KYxBendConstraint>();
    default:
        return fragment.New<KYxConstraint3>();
    }
}

TQuRef<KYxSketch3d> KYxConstraint3::GetSketch3d() const
{
    return TQuRefCast<KYxSketch3d>(GetSketch());
}

void KYxConstraint3::OnDependencyChanged()
{
    // A constraint may be without a sketch, and then there is nothing to mark.
    if (const TQuRef<KYxSketch3d> sketch = GetSketch3d())
        sketch->MarkChanged();
}

static const std::map<KYxConstraint3::Type, const wchar_t*>& GetTypeNames()
{
    using enum KYxConstraint3Type::Constraint3Type;
    // Describe looks a type up with at, which throws for one that has no name here. Both kinds of
    // coincidence share one.
    static const std::map<KYxConstraint3::Type, const wchar_t*> names = {
        {Parallel, L"parallel"},   {PointOnPoint, L"coincident"}, {Perpendicular, L"perpendicular"},
        {Collinear, L"collinear"}, {Tangent, L"tangent"},         {Equal, L"equal"},
        {Fixed, L"fixed"},         {ParallelToX, L"along x"},     {ParallelToY, L"along y"},
        {ParallelToZ, L"along z"}, {PointOnCurve, L"coincident"}, {MidPoint, L"midpoint"},
        {Helix, L"helix"},         {Distance, L"distance"},       {Angle, L"angle"},
        {Radius, L"radius"},       {SplineLength, L"length"},     {Bend, L"bend"},
    };
    return names;
}

bool KYxConstraint3::IsWhole() const
{
    // Besides what the base asks for, the geometry still has to be of the types that the
    // constraint binds.
    return ConstraintBase::IsWhole() && CanBind(GetType(), GetGeometries());
}

std::wstring KYxConstraint3::Describe() const
{
    return DescribeAs(GetTypeNames().at(GetType()));
}

void KYxConstraint3::AddTo(SketchSystem& system) const
{
    AddConstraint({system, GetGeometries()}, GetType());
}

// --- Dimensions ------------------------------------------------------------------------------------------------------

template class kyx::DimensionBase<KYxConstraint3, PkGePoint3d>;

Measurement KYxDimensionConstraint3::Find(SketchSystem& system) const
{
    Measurement measurement = FindMeasurement({system, GetGeometries()}, GetType(), GetSide());
    // For the angle beside, the value is what is left to a half turn: 60 degrees between the lines
    // are read as 120. The function is moved into the new one, which then takes its place.
    if (kyx::IsAngleBeside(*this))
        measurement.value = [between = std::move(measurement.value)](const double* v) {
            return std::numbers::pi - between(v);
        };
    return measurement;
}

// Where geometry is to come together, its distance or angle alone wouldn't tell the solver where to go.
void KYxDimensionConstraint3::AddTo(SketchSystem& system) const
{
    const Reader in{system, GetGeometries()};
    const bool isFlat = !IsReference() && IsFlat();
    // The points themselves are brought together, or the point onto the line. AddConstraint
    // returns false without adding anything when the geometry doesn't fit, so the second is tried
    // only after the first. The length of a single line fits neither and goes the usual way below.
    if (isFlat && GetType() == Distance && (AddConstraint(in, PointOnPoint) || AddConstraint(in, PointOnCurve)))
        return;
    if (isFlat && GetType() == Angle)
        AddParallel(system, Find(system).variables,
                    std::cos(GetParameter()->GetValue()) * (kyx::IsAngleBeside(*this) ? -1 : 1));
    else
        DimensionBase::AddTo(system);
}

TQuRef<KYxPoint3> KYxBendConstraint::GetCorner() const
{
    // This can be null, when the lines share no point; FitArc checks for it.
    return KYxSketchUtil3d::FindCorner(GetLine(0), GetLine(1));
}

TQuRef<KYxPoint3> KYxBendConstraint::GetEndOn(const KYxLine3& line) const
{
    // Compares the object itself, not its place. The line has to be one of the two of this bend,
    // as any other is taken for the second.
    return &GetLine(0) == &line ? GetArc()->GetStartPoint() : GetArc()->GetEndPoint();
}

// The arc leaves the line between the line's ends, and before any other that rounds its other end.
void KYxBendConstraint::StayOn(const KYxLine3& line, SketchSystem& system) const
{
    const SketchSystem::SpacePoint start = system.Of(*line.GetStartPoint()), end = system.Of(*line.GetEndPoint()),
                                   leaving = system.Of(*GetEndOn(line));
    const auto follow = [&](const SketchSystem::SpacePoint& first, const SketchSystem::SpacePoint& second) {
        // The way from first to second, measured along the line, is what the limit holds. On a
        // line from 0 to 10 with the arc leaving at 7 the two ways are 7 and 3; at 12 the second
        // would be -2.
        system.AddLimit(Join({start, end, first, second}),
                        [](const double* v) { return Way(v, v + 3).normal().dotProduct(Way(v + 6, v + 9)); });
    };
    follow(start, leaving);
    follow(leaving, end);
    // Only the bend at the start of the line goes on to look for one at its end. So two bends on
    // one line are put in order once, and not again from the other side.
    if (GetCorner() != line.GetStartPoint())
        return;
    for (const TQuRef<KYxNode>& dependent : line.GetDependents())
        if (const auto other = TQuRefCast<KYxBendConstraint>(dependent);
            other && other->IsIntact() && other->GetCorner() == line.GetEndPoint())
            follow(leaving, system.Of(*other->GetEndOn(line)));
}

void KYxBendConstraint::AddTo(SketchSystem& system) const
{
    // The arc is put in place first, because the equations added after this read the values as
    // they are now to choose their directions. A bend that is only a reference leaves the arc
    // where it is, but still gets the equations below.
    if (!IsReference())
        FitArc(system, *this);
    KYxDimensionConstraint3::AddTo(system);
    const Reader in{system, GetGeometries()};
    const TQuRef<KYxCircle3> arc = GetArc();
    const auto *line = in.Get<KYxLine3>(1), *other = in.Get<KYxLine3>(2);
    const SketchSystem::SpacePoint center = system.Of(*arc->GetCenter());
    // The start of the arc belongs to the first line and its end to the second, the same pairing
    // as in FitArc and GetEndOn.
    for (const auto& [each, end] : {std::pair(line, arc->GetStartPoint()), std::pair(other, arc->GetEndPoint())}) {
        const Variables variables = Join({in.Start(each), in.End(each), system.Of(*end), center});
        // The end of the arc is on the line, and the next equation makes the radius there square
        // to it. Together they let the arc run smoothly into the line.
        AddOnLine(system, Join({in.Start(each), in.End(each), system.Of(*end)}));
        // The variables are the line, the end of the arc at 6 and the centre at 9, so this takes
        // the way from that end to the centre along the line, which has to be 0.
        system.AddEquation(variables,
                           [](const double* v) { return Way(v, v + 3).normal().dotProduct(Way(v + 6, v + 9)); });
        StayOn(*each, system);
    }
    system.AddEquation(Join({in.Start(line), in.End(line), in.Start(other), in.End(other), center}),
                       [](const double* v) {
                           // The centre has to be in the plane of both lines. The cross product is
                           // square to that plane, and the way from the start of the first line to
                           // the centre, at 12 after the four line ends, may have no part along
                           // it. Otherwise the arc could tilt out of the plane about its two ends.
                           return Way(v, v + 3).crossProduct(Way(v + 6, v + 9)).normal().dotProduct(Way(v, v + 12));
                       });
}
