/*
 * Translates the constraints and dimensions of a planar sketch into equations over the solver's
 * variables. AddConstraint and Find pick their operands from the geometry list by position and
 * kind: the first adds equations that are zero when the constraint holds, the second returns what
 * a dimension measures. CanBind tells from a table whether a type and its geometries fit. Create
 * asks that table first and then tries the other two, New picks the class for a type, and AddTo
 * builds the equations anew in the system it is given.
 */
#include "ky/Sketch/Constraint2.h"

#include "ky/Sketch/AngleSide.h"
#include "ky/Sketch/ConstraintBaseImpl.h"
#include "ky/Sketch/PlanarSketch.h"

TQU_META_IMPL(KYxConstraint2, KYxNode)
TQU_META_IMPL(KYxCoincident2, KYxConstraint2)
TQU_META_IMPL(KYxMidPoint2, KYxConstraint2)
TQU_META_IMPL(KYxDimensionConstraint2, KYxConstraint2)
TQU_META_IMPL(KYxDistanceDimension2, KYxDimensionConstraint2)
TQU_META_IMPL(KYxDirectedDistance2, KYxDimensionConstraint2)
TQU_META_IMPL(KYxRadius2, KYxDimensionConstraint2)
TQU_META_IMPL(KYxDiameter2, KYxDimensionConstraint2)
TQU_META_IMPL(KYxAngle2, KYxDimensionConstraint2)
TQU_META_IMPL(KYxAngle3Points2, KYxDimensionConstraint2)

KYxConstraint2::KYxConstraint2() = default;
KYxCoincident2::KYxCoincident2() = default;
KYxMidPoint2::KYxMidPoint2() = default;
KYxDimensionConstraint2::KYxDimensionConstraint2() = default;
KYxDistanceDimension2::KYxDistanceDimension2() = default;
KYxDirectedDistance2::KYxDirectedDistance2() = default;
KYxRadius2::KYxRadius2() = default;
KYxDiameter2::KYxDiameter2() = default;
KYxAngle2::KYxAngle2() = default;
KYxAngle3Points2::KYxAngle3Points2() = default;

// --- Equations -------------------------------------------------------------------------------------------------------

namespace {
using kyx::FindTurn;
using kyx::Measurement;
using kyx::SketchSystem;
using Type = KYxConstraint2Type::Constraint2Type;
using Reader = kyx::GeometryReader<KYxGeometry2>;

// The equations read a flat array: x and y of each point in the order in which the points were
// joined, so v + 4 is the third point, and a radius follows behind the points.
PkGeVector2d Way(const double* from, const double* to)
{
    return {to[0] - from[0], to[1] - from[1]};
}

double Cross(const PkGeVector2d& a, const PkGeVector2d& b)
{
    return a.x * b.y - a.y * b.x;
}

PkGeVector2d WayOf(const KYxLine2& line)
{
    return line.GetEndPoint()->GetPosition() - line.GetStartPoint()->GetPosition();
}

// From the endless line, positive on its left.
double SideOf(const double* line, const double* point)
{
    // Dividing by the length makes the result a distance: for a line from (0, 0) to (2, 0) and a
    // point at (5, 3) it is 6 / 2 = 3. The line must therefore have a length.
    const PkGeVector2d direction = Way(line, line + 2);
    return Cross(direction, Way(line, point)) / direction.length();
}

// Its ends, what is bound to it, and what coincides with these.
std::vector<const KYxPoint2*> GetPointsOn(const KYxCurve2& curve)
{
    std::vector<const KYxPoint2*> points;
    // Collects the points of those constraints of one type that depend on the geometry. For
    // PointOnPoint that includes the point asked about, so the result can hold a point more than
    // once.
    const auto addBound = [&](const KYxGeometry2& geometry, Type type) {
        for (const TQuRef<KYxNode>& dependent : geometry.GetDependents())
            if (const auto constraint = TQuRefCast<KYxConstraint2>(dependent);
                constraint && constraint->GetType() == type)
                for (const TQuRef<KYxGeometry2>& bound : constraint->GetGeometries())
                    if (const auto point = TQuRefCast<KYxPoint2>(bound))
                        points.push_back(point.get());
    };
    for (const TQuRef<KYxPoint2>& end : {curve.GetStartPoint(), curve.GetEndPoint()})
        if (end)
            points.push_back(end.get());
    addBound(curve, Type::PointOnCurve);
    addBound(curve, Type::MidPoint);
    // Runs over a copy, since addBound appends to the vector and would invalidate the iteration.
    // Coincidence is followed for one step: what is bound to the points found here isn't searched.
    for (const KYxPoint2* point : std::vector(points))
        addBound(*point, Type::PointOnPoint);
    return points;
}

const KYxLine2* FindLineBetween(const KYxPoint2& a, const KYxPoint2& b)
{
    for (const TQuRef<KYxCurve2>& curve : a.GetCurveUses())
        if (const auto line = TQuRefCast<KYxLine2>(curve); line && std::ranges::count(b.GetCurveUses(), curve))
            return line.get();
    return nullptr;
}

// Where curves are tangent that have a point in common. Their distance says nothing there about how to turn them: it is
// as large, or as small, as it can be.
const KYxPoint2* FindJoint(const KYxCurve2& curve, const KYxCurve2& other)
{
    const std::vector<const KYxPoint2*> points = GetPointsOn(curve), others = GetPointsOn(other);
    // Compares points by identity, not by place: ends that merely lie on each other, without a
    // constraint to join them, give no joint.
    const auto joint = std::ranges::find_first_of(points, others);
    return joint == points.end() ? nullptr : *joint;
}

bool AddTangent(const Reader& in)
{
    SketchSystem& system = in.system;
    const auto* line = in.Get<KYxLine2>(0);
    const auto *arc = in.Get<KYxArc2>(line ? 1 : 0), *second = in.Get<KYxArc2>(1);
    if (in.AreAll({line, arc})) {
        if (const KYxPoint2* joint = FindJoint(*arc, *line)) {
            const std::vector<SketchSystem::Variable> variables =
                SketchSystem::Join({in.Start(line), in.End(line), system.Of(*arc->GetCenter()), system.Of(*joint)});
            // At the joint the radius must stand square to the line, so its share along the line
            // has to vanish: with a line along x, the centre at (0, 5) and the joint at (1, 0)
            // that share is 1.
            system.AddEquation(variables, [](const double* v) {
                const PkGeVector2d direction = Way(v, v + 2);
                return direction.dotProduct(Way(v + 4, v + 6)) / direction.length();
            });
            // That doesn't say either that a line may not vanish and come out reversed, back along the arc.
            const auto findSide = [](const double* v) { return Cross(Way(v, v + 2), Way(v + 4, v + 6)); };
            const double side = findSide(system.GetValues(variables).data());
            // The product starts as the square of side and turns negative once the line has
            // reversed against the radius.
            system.AddLimit(variables, [=](const double* v) { return findSide(v) * side; });
            return true;
        }
        const PkGeVector2d toCenter = arc->GetCenter()->GetPosition() - line->GetStartPoint()->GetPosition();
        // The sign makes the distance below positive before the radius, v[6], is taken off.
        // Without it a centre on the right, at -5 with a radius of 5, would miss by -10 and be
        // sent across the line.
        const double side = Cross(WayOf(*line), toCenter) < 0 ? -1 : 1; // on which the arc stays
        system.Add({in.Start(line), in.End(line), system.Of(*arc->GetCenter())}, system.RadiusOf(*arc),
                   [side](const double* v) { return SideOf(v, v + 4) * side - v[6]; });
        return true;
    }
    if (!in.AreAll({arc, second}))
        return false;
    const double distance = arc->GetCenter()->GetPosition().distanceTo(second->GetCenter()->GetPosition());
    // How the arcs are drawn decides whether they touch from inside or outside: radii 5 and 2 with
    // centres 3.2 apart count as inside and without a joint are brought to 5 - 2 = 3, with centres
    // 6 apart to 5 + 2 = 7.
    const bool isInside = distance < std::max(arc->GetRadius(), second->GetRadius());
    const SketchSystem::Point a = system.Of(*arc->GetCenter()), b = system.Of(*second->GetCenter());
    if (const KYxPoint2* joint = FindJoint(*arc, *second)) {
        // Seen from the joint, both centres lie in one direction when one arc is inside the other,
        // and in opposite ones when not. Reversing the second for the latter makes the wanted
        // angle 0 in both cases.
        system.Add({a, b, system.Of(*joint)}, [way = isInside ? 1 : -1](const double* v) {
            const PkGeVector2d first = Way(v + 4, v), other = Way(v + 4, v + 2) * way;
            return std::atan2(Cross(first, other), first.dotProduct(other));
        });
        return true;
    }
    system.AddEquation({a[0], a[1], b[0], b[1], system.RadiusOf(*arc), system.RadiusOf(*second)},
                       [isInside](const double* v) {
                           return Way(v, v + 2).length() - (isInside ? std::abs(v[4] - v[5]) : v[4] + v[5]);
                       });
    return true;
}

bool AddEqual(const Reader& in)
{
    const auto *a = in.Get<KYxLine2>(0), *b = in.Get<KYxLine2>(1);
    if (in.AreAll({a, b})) {
        in.system.Add({in.Start(a), in.End(a), in.Start(b), in.End(b)},
                      [](const double* v) { return Way(v, v + 2).length() - Way(v + 4, v + 6).length(); });
        return true;
    }
    const auto *first = in.Get<KYxArc2>(0), *second = in.Get<KYxArc2>(1);
    if (!in.AreAll({first, second}))
        return false;
    in.system.AddEquation({in.system.RadiusOf(*first), in.system.RadiusOf(*second)},
                          [](const double* v) { return v[0] - v[1]; });
    return true;
}

void AddSame(SketchSystem& system, const SketchSystem::Point& a, const SketchSystem::Point& b)
{
    for (const int axis : {0, 1})
        system.AddEquation({a[axis], b[axis]}, [](const double* v) { return v[0] - v[1]; });
}

bool AddOnCurve(const Reader& in)
{
    const auto* point = in.Get<KYxPoint2>(0);
    const auto* line = in.Get<KYxLine2>(1);
    if (in.AreAll({point, line})) {
        // The line counts as endless here, and the arc below as a full circle, so a point beyond
        // their ends satisfies the constraint.
        in.system.Add({in.Start(line), in.End(line), in.system.Of(*point)},
                      [](const double* v) { return SideOf(v, v + 4); });
        return true;
    }
    const auto* arc = in.Get<KYxArc2>(1);
    if (!in.AreAll({point, arc}))
        return false;
    in.system.Add({in.system.Of(*arc->GetCenter()), in.system.Of(*point)}, in.system.RadiusOf(*arc),
                  [](const double* v) { return Way(v, v + 2).length() - v[4]; });
    return true;
}

bool AddFixed(const Reader& in)
{
    for (const TQuRef<KYxGeometry2>& geometry : in.geometries) {
        std::vector<TQuRef<KYxPoint2>> points;
        if (const auto curve = TQuRefCast<KYxCurve2>(geometry))
            points = curve->GetPoints();
        else if (const auto point = TQuRefCast<KYxPoint2>(geometry))
            points.push_back(point);
        else
            return false;
        for (const TQuRef<KYxPoint2>& point : points)
            for (const SketchSystem::Variable variable : in.system.Of(*point))
                in.system.Fix(variable);
        if (const auto arc = TQuRefCast<KYxArc2>(geometry))
            in.system.Fix(in.system.RadiusOf(*arc));
    }
    return !in.geometries.empty();
}

// False when the geometry isn't such as the type needs.
bool AddConstraint(const Reader& in, Type type)
{
    SketchSystem& system = in.system;
    const auto *a = in.Get<KYxLine2>(0), *b = in.Get<KYxLine2>(1);
    const auto *p = in.Get<KYxPoint2>(0), *q = in.Get<KYxPoint2>(1);
    const auto addToLines = [&](SketchSystem::Equation missing) {
        if (!in.AreAll({a, b}))
            return false;
        system.Add({in.Start(a), in.End(a), in.Start(b), in.End(b)}, std::move(missing));
        return true;
    };
    switch (type) {
    case Type::Horizontal:
    case Type::Vertical: {
        const int axis = type == Type::Horizontal ? 1 : 0;
        const bool arePoints = in.AreAll({p, q});
        if (!arePoints && !in.AreAll({a}))
            return false;
        const SketchSystem::Point from = a ? in.Start(a) : system.Of(*p), to = a ? in.End(a) : system.Of(*q);
        const auto between = [&](int each) { return system.GetValue(to[each]) - system.GetValue(from[each]); };
        // Where a line joins the two points, the equation measures how far it has to turn,
        // provided that CanTurn admits it. Loose points get a plain difference of the one
        // coordinate.
        if ((a || FindLineBetween(*p, *q)) && kyx::CanTurn(between(axis), between(1 - axis)))
            system.Add({from, to}, [axis](const double* v) {
                const double way[] = {v[2] - v[0], v[3] - v[1]};
                return FindTurn(way[axis], way[1 - axis]);
            });
        else
            system.AddEquation({from[axis], to[axis]}, [](const double* v) { return v[1] - v[0]; });
        return true;
    }
    // Lines turn the shorter way. The angle between them tells it from every place, its sine or cosine doesn't. One
    // that vanishes on the way may come out the other way round.
    case Type::Parallel:
    case Type::Collinear: {
        // Lines drawn 170 degrees apart are compared with the second one reversed, so that 10
        // degrees are left to turn instead of 170. The sign is chosen once, from the places at
        // this moment, and stays the same while the solver moves the lines.
        const double way = in.AreAll({a, b}) && WayOf(*a).dotProduct(WayOf(*b)) < 0 ? -1 : 1;
        const bool isParallel = addToLines([way](const double* v) {
            const PkGeVector2d first = Way(v, v + 2), second = Way(v + 4, v + 6) * way;
            return FindTurn(Cross(first, second), first.dotProduct(second));
        });
        // Parallel lines are collinear once the start of the second one, at v + 4, lies on the
        // first.
        return isParallel && (type == Type::Parallel || addToLines([](const double* v) { return SideOf(v, v + 4); }));
    }
    case Type::Perpendicular: {
        // Keeps the side on which the second line stands: one at -80 degrees to the first is
        // treated as one at 100 and goes to -90, not to 90.
        const double way = in.AreAll({a, b}) && Cross(WayOf(*a), WayOf(*b)) < 0 ? -1 : 1;
        return addToLines([way](const double* v) {
            const PkGeVector2d first = Way(v, v + 2), second = Way(v + 4, v + 6) * way;
            return FindTurn(first.dotProduct(second), Cross(first, second));
        });
    }
    case Type::Concentric: {
        const auto *arc = in.Get<KYxArc2>(0), *other = in.Get<KYxArc2>(1);
        if (!in.AreAll({arc, other}))
            return false;
        AddSame(system, system.Of(*arc->GetCenter()), system.Of(*other->GetCenter()));
        return true;
    }
    case Type::Equal:
        return AddEqual(in);
    case Type::Tangent:
        return AddTangent(in);
    case Type::Symmetric: {
        const auto* axis = in.Get<KYxLine2>(2);
        if (!in.AreAll({p, q, axis}))
            return false;
        const std::initializer_list<SketchSystem::Point> points = {in.Start(axis), in.End(axis), system.Of(*p),
                                                                   system.Of(*q)};
        // The sum is 0 when both points are equally far from the axis on opposite sides, such as 3
        // and -3. The second equation keeps the way between them square to the axis; without it
        // they could slide along it against each other.
        system.Add(points, [](const double* v) { return SideOf(v, v + 4) + SideOf(v, v + 6); });
        system.Add(points, [](const double* v) {
            const PkGeVector2d direction = Way(v, v + 2);
            return direction.dotProduct(Way(v + 4, v + 6)) / direction.length();
        });
        return true;
    }
    case Type::Fixed:
        return AddFixed(in);
    case Type::MidPoint:
        if (!in.AreAll({p, b}))
            return false;
        for (const int axis : {0, 1})
            system.AddEquation({system.Of(*p)[axis], in.Start(b)[axis], in.End(b)[axis]},
                               [](const double* v) { return v[0] - (v[1] + v[2]) / 2; });
        return true;
    case Type::PointOnCurve:
        return AddOnCurve(in);
    case Type::PointOnPoint:
        if (!in.AreAll({p, q}))
            return false;
        AddSame(system, system.Of(*p), system.Of(*q));
        return true;
    // Types of dimensions end up here too, which sends Create on to Find.
    default:
        return false;
    }
}

Measurement FindDistance(const Reader& in, Type type, const PkGeVector3d& side)
{
    const auto *a = in.Get<KYxLine2>(0), *b = in.Get<KYxLine2>(1);
    const auto *p = in.Get<KYxPoint2>(0), *q = in.Get<KYxPoint2>(1);
    if (in.AreAll({a}) || in.AreAll({p, q})) {
        const SketchSystem::Point from = a ? in.Start(a) : in.system.Of(*p), to = a ? in.End(a) : in.system.Of(*q);
        if (type != Type::Distance) {
            const int axis = type == Type::HorizontalDistance ? 0 : 1;
            return MeasureAlong(in.system, {from[axis], to[axis]}, [](const double* v) { return v[1] - v[0]; }, side);
        }
        const auto between = [](const double* v) { return PkGeVector3d(v[2] - v[0], v[3] - v[1], 0); };
        return MeasureBetween(in.system, SketchSystem::Join({from, to}), between, side);
    }
    const auto toLine = [](const double* v) { return SideOf(v, v + 4); };
    // Directed distances exist for a line or two points. With other geometry the measurement stays
    // empty, which Create takes as unfit.
    if (type != Type::Distance)
        return {};
    if (in.AreAll({p, b}))
        return MeasureAlong(in.system, SketchSystem::Join({in.Start(b), in.End(b), in.system.Of(*p)}), toLine, side);
    // Measures to the start of the second line, which stands for the whole of it as long as both
    // are parallel; for that KYxDimensionConstraint2::AddTo adds an equation unless the dimension
    // is a reference.
    if (in.AreAll({a, b}))
        return MeasureAlong(in.system, SketchSystem::Join({in.Start(a), in.End(a), in.Start(b)}), toLine, side);
    return {};
}

// Between the ways from the first point to the second and from the third to the fourth.
Measurement FindAngle(const Reader& in, std::initializer_list<SketchSystem::Point> points, const PkGeVector3d& side)
{
    const auto lengths = [](const double* v) { return Way(v, v + 2).length() * Way(v + 4, v + 6).length(); };
    // Passes on the sine and then the cosine, both freed of the lengths: the ways (2, 0) and (0,
    // 3) give 6 / 6 = 1 and 0 / 6 = 0. Neither way may have a length of zero.
    return MeasureAlong(
        in.system, SketchSystem::Join(points),
        [lengths](const double* v) { return Cross(Way(v, v + 2), Way(v + 4, v + 6)) / lengths(v); }, side,
        [lengths](const double* v) { return Way(v, v + 2).dotProduct(Way(v + 4, v + 6)) / lengths(v); });
}

// On which the first value of what lay together puts it: of a line its left, and of an angle counterclockwise. But a
// round end gets shorter than half a circle, as in a clamp that comes off its pipe.
PkGeVector3d FindFirstSide(const Reader& in)
{
    const auto* center = in.Get<KYxPoint2>(0);
    const auto* line = in.Get<KYxLine2>(1);
    if (in.AreAll({center, line}))
        for (const TQuRef<KYxCurve2>& curve : center->GetCurveUses())
            if (const auto arc = TQuRefCast<KYxArc2>(curve);
                arc && !arc->IsCircle() && arc->GetCenter().get() == center) {
                const PkGeVector2d chord = arc->GetEndPoint()->GetPosition() - arc->GetStartPoint()->GetPosition();
                // With a line along +x and a chord of (-2, 0) the product is negative, which puts
                // the centre on the right of the line; otherwise it goes to the left. The first
                // arc about this centre decides, and circles are passed over.
                return PkGeVector3d::kXAxis * (WayOf(*line).dotProduct(chord) < 0 ? -1 : 1);
            }
    return PkGeVector3d::kXAxis;
}

Measurement Find(const Reader& in, Type type, PkGeVector3d side = {})
{
    // A zero vector means that no side is known yet, as in Create, which passes none.
    if (side == PkGeVector3d())
        side = FindFirstSide(in);
    const auto *a = in.Get<KYxLine2>(0), *b = in.Get<KYxLine2>(1);
    const auto* arc = in.Get<KYxArc2>(0);
    switch (type) {
    case Type::Distance:
    case Type::HorizontalDistance:
    case Type::VerticalDistance:
        return FindDistance(in, type, side);
    case Type::Radius:
    case Type::Diameter:
        if (!in.AreAll({arc}))
            return {};
        return {{in.system.RadiusOf(*arc)},
                [factor = type == Type::Diameter ? 2 : 1](const double* v) { return v[0] * factor; }};
    case Type::Angle:
        return in.AreAll({a, b}) ? FindAngle(in, {in.Start(a), in.End(a), in.Start(b), in.End(b)}, side)
                                 : Measurement();
    case Type::AngleOfPoints: {
        const auto *first = in.Get<KYxPoint2>(0), *corner = in.Get<KYxPoint2>(1), *last = in.Get<KYxPoint2>(2);
        if (!in.AreAll({first, corner, last}))
            return {};
        const SketchSystem::Point middle = in.system.Of(*corner);
        // The corner is listed twice so that both ways start from it and the array holds four
        // points, as it does for two lines.
        return FindAngle(in, {middle, in.system.Of(*first), middle, in.system.Of(*last)}, side);
    }
    default:
        return {};
    }
}

// The same without equations, for what a file holds.
bool CanBind(Type type, const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    using enum KYxConstraint2Type::Constraint2Type;
    const TQuMetaType *point = KYxPoint2::_GetMeta(), *line = KYxLine2::_GetMeta(), *arc = KYxArc2::_GetMeta();
    // Each row lists the operands in the order in which AddConstraint and Find read them. A new
    // combination needs a row here as well as its equations there, because Create and IsWhole both
    // ask this table.
    static const std::vector<kyx::Binding<Type>> bindings = {
        {Horizontal, {line}},
        {Horizontal, {point, point}},
        {Vertical, {line}},
        {Vertical, {point, point}},
        {Parallel, {line, line}},
        {Perpendicular, {line, line}},
        {Collinear, {line, line}},
        {Concentric, {arc, arc}},
        {Equal, {line, line}},
        {Equal, {arc, arc}},
        {Tangent, {line, arc}},
        {Tangent, {arc, arc}},
        {Symmetric, {point, point, line}},
        {MidPoint, {point, line}},
        {PointOnCurve, {point, line}},
        {PointOnCurve, {point, arc}},
        {PointOnPoint, {point, point}},
        {Distance, {line}},
        {Distance, {point, point}},
        {Distance, {point, line}},
        {Distance, {line, line}},
        {HorizontalDistance, {line}},
        {HorizontalDistance, {point, point}},
        {VerticalDistance, {line}},
        {VerticalDistance, {point, point}},
        {Radius, {arc}},
        {Diameter, {arc}},
        {Angle, {line, line}},
        {AngleOfPoints, {point, point, point}},
    };
    // Fixed has no row, as it takes any number of geometries; AddFixed tests their kinds itself
    // when Create runs.
    return type == Fixed || kyx::IsAmong(bindings, type, geometries);
}

} // namespace

// --- Constraints -----------------------------------------------------------------------------------------------------

TQuRef<KYxConstraint2> KYxConstraint2::Create(KYxPlanarSketch& sketch, Constraint2Type type,
                                              const std::vector<TQuRef<KYxGeometry2>>& geometries)
{
    return kyx::CreateFitting<KYxConstraint2>(sketch, type, geometries, [type](const Reader& reader) {
        // The order matters: the table keeps out unfit geometry, AddConstraint then takes the
        // types that are no dimensions, and for the rest Find decides by whether the measurement
        // has a value.
        return CanBind(type, reader.geometries) && (AddConstraint(reader, type) || Find(reader, type).value);
    });
}

TQuRef<KYxConstraint2> KYxConstraint2::New(KYxFragment& fragment, Constraint2Type type)
{
    switch (type) {
    case PointOnCurve:
    case PointOnPoint:
        return fragment.New<KYxCoincident2>();
    case MidPoint:
        return fragment.New<KYxMidPoint2>();
    case Distance:
        return fragment.New<KYxDistanceDimension2>();
    case HorizontalDistance:
    case VerticalDistance:
        return fragment.New<KYxDirectedDistance2>();
    case Radius:
        return fragment.New<KYxRadius2>();
    case Diameter:
        return fragment.New<KYxDiameter2>();
    case Angle:
        return fragment.New<KYxAngle2>();
    case AngleOfPoints:
        return fragment.New<KYxAngle3Points2>();
    case TextAtPoint:
    case PictureFrame:
    case PatternStep:
        return {};
    default:
        return fragment.New<KYxConstraint2>();
    }
}

TQuRef<KYxPlanarSketch> KYxConstraint2::GetPlanarSketch() const
{
    return TQuRefCast<KYxPlanarSketch>(GetSketch());
}

void KYxConstraint2::OnDependencyChanged()
{
    if (const TQuRef<KYxPlanarSketch> sketch = GetPlanarSketch())
        sketch->MarkChanged();
}

static const std::map<KYxConstraint2::Type, const wchar_t*>& GetTypeNames()
{
    using enum KYxConstraint2Type::Constraint2Type;
    // Describe looks types up with at(), which throws for a missing one, so a type that New makes
    // an object for needs an entry here.
    static const std::map<KYxConstraint2::Type, const wchar_t*> names = {
        {Horizontal, L"horizontal"},
        {Vertical, L"vertical"},
        {Parallel, L"parallel"},
        {Perpendicular, L"perpendicular"},
        {Collinear, L"collinear"},
        {Concentric, L"concentric"},
        {Equal, L"equal"},
        {Tangent, L"tangent"},
        {Symmetric, L"symmetric"},
        {Fixed, L"fixed"},
        {MidPoint, L"midpoint"},
        {PointOnCurve, L"coincident"},
        {PointOnPoint, L"coincident"},
        {Distance, L"distance"},
        {HorizontalDistance, L"horizontal distance"},
        {VerticalDistance, L"vertical distance"},
        {Radius, L"radius"},
        {Diameter, L"diameter"},
        {Angle, L"angle"},
        {AngleOfPoints, L"angle"},
    };
    return names;
}

bool KYxConstraint2::IsWhole() const
{
    return ConstraintBase::IsWhole() && CanBind(GetType(), GetGeometries());
}

std::wstring KYxConstraint2::Describe() const
{
    return DescribeAs(GetTypeNames().at(GetType()));
}

void KYxConstraint2::AddTo(SketchSystem& system) const
{
    // Signs, such as the side on which a tangent arc stays, come from where the geometry is now,
    // so the same constraint can add other equations after its lines have moved.
    AddConstraint({system, GetGeometries()}, GetType());
}

// --- Dimensions ------------------------------------------------------------------------------------------------------

template class kyx::DimensionBase<KYxConstraint2, PkGePoint2d>;

Measurement KYxDimensionConstraint2::Find(SketchSystem& system) const
{
    // The clockwise mark counts as long as no side is stored; once GetSide returns one, that
    // decides.
    const bool isClockwise = GetSide() == PkGeVector3d() && kyx::IsAngleClockwise(*this);
    Measurement measurement =
        ::Find({system, GetGeometries()}, GetType(), isClockwise ? -PkGeVector3d::kXAxis : GetSide());
    // Replaces the measured angle by its supplement, in radians: 60 degrees become 120. The old
    // function is moved into the new one, which owns it from then on.
    if (kyx::IsAngleBeside(*this))
        measurement.value = [between = std::move(measurement.value)](const double* v) {
            return std::numbers::pi - between(v);
        };
    return measurement;
}

void KYxDimensionConstraint2::AddTo(SketchSystem& system) const
{
    const Reader reader{system, GetGeometries()};
    // AddConstraint stands last in the condition because it already adds equations: two points
    // then get equal x and y, and nothing more is needed. With other geometry it returns false
    // without adding any, and the distance is treated as usual.
    if (!IsReference() && GetType() == Distance && IsFlat() && AddConstraint(reader, PointOnPoint))
        return; // the length alone wouldn't tell the solver where to go
    DimensionBase::AddTo(system);
    // The measurement sees just the start of the second line, so without this equation that line
    // could turn about it.
    if (!IsReference() && GetType() == Distance && reader.Get<KYxLine2>(0) && reader.Get<KYxLine2>(1))
        AddConstraint(reader, Parallel); // or they have no distance
    const auto *from = reader.Get<KYxPoint2>(0), *to = reader.Get<KYxPoint2>(1);
    // Applies to reference dimensions as well, unlike the two special cases above. A directed
    // distance of a single line has no points as operands and is left out.
    if (from && to && (GetType() == HorizontalDistance || GetType() == VerticalDistance))
        system.KeepWay(*from, *to, GetType() == HorizontalDistance ? 1 : 0); // across what is measured
}
