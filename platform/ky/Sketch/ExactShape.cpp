#include "ky/Sketch/ExactShape.h"

#include "ky/Groups.h"
#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/Constraint2.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchRounds.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <set>

namespace {
namespace byEye = kyx::byEye;
using kyx::SketchSystem;
using Variable = SketchSystem::Variable;
using Point = SketchSystem::Point;

using Place = std::array<double, 2>;

Place GetWay(const Place& from, const Place& to)
{
    return {to[0] - from[0], to[1] - from[1]};
}

struct Round
{
    const KYxPoint2* center;
    Place place;
    double radius;
    bool isCircle;
    bool isInRow; // or it has its place from what it joins
};

class RowFinder
{
public:
    // Of two points that are equal along the axis. Holes nearly are, and all others when it looks by eye.
    using Visit = std::function<void(const KYxPoint2&, const KYxPoint2&, int axis)>;
    RowFinder(SketchSystem& system, bool isByEye, Visit visit)
        : m_system(system), m_isByEye(isByEye), m_visit(std::move(visit))
    {
    }

    void VisitNear(const KYxPoint2& one, const KYxPoint2& other, double nearby) const;
    void VisitRounds(const std::vector<Round>& rounds) const;
    bool IsByEye() const { return m_isByEye; }
    Place GetPlace(const KYxPoint2& point) const
    {
        const auto [x, y] = m_system.Of(point);
        return {m_system.GetValueAtRest(x), m_system.GetValueAtRest(y)};
    }

private:
    double GetNearness(double byEye) const { return m_isByEye ? byEye : PkGeContext::gTol.equalPoint(); }

    SketchSystem& m_system;
    bool m_isByEye;
    Visit m_visit;
};

void RowFinder::VisitNear(const KYxPoint2& one, const KYxPoint2& other, double nearby) const
{
    const Place way = GetWay(GetPlace(one), GetPlace(other));
    for (const int axis : {0, 1})
        if (std::abs(way[axis]) <= GetNearness(nearby))
            m_visit(one, other, axis);
}

// Those about the same centre, and each with the next one of its row. Slots beside each other only stay there as a
// whole (ky/Sketch/OpeningRows.h): or one would get longer with another one.
void RowFinder::VisitRounds(const std::vector<Round>& rounds) const
{
    for (const Round& round : rounds) {
        std::array<const Round*, 2> next{};
        for (const Round& other : rounds) {
            const Place way = GetWay(round.place, other.place);
            const bool hasHole = round.isCircle || other.isCircle;
            const double nearby = (round.isCircle && other.isCircle ? byEye::kHoleCenter : byEye::kRoundCenter) *
                                  std::max(round.radius, other.radius);
            if (std::hypot(way[0], way[1]) <= (hasHole ? nearby : GetNearness(nearby))) {
                for (const int axis : {0, 1})
                    if (&other > &round)
                        m_visit(*round.center, *other.center, axis);
                continue;
            }
            for (const int axis : {0, 1})
                if (round.isInRow && other.isInRow && (m_isByEye || hasHole) && way[axis] > 0 &&
                    std::abs(way[1 - axis]) <= byEye::kRow * way[axis] &&
                    (!next[axis] || other.place[axis] < next[axis]->place[axis]))
                    next[axis] = &other;
        }
        for (const int axis : {0, 1})
            if (next[axis])
                m_visit(*round.center, *next[axis]->center, 1 - axis);
    }
}

// Sides between corners keep their direction, whatever it is. A hair of that would bend the round end of a slot.
void VisitRows(const RowFinder& finder, SketchSystem& system, const KYxPlanarSketch& sketch)
{
    std::vector<Round> rounds;
    std::set<const KYxPoint2*> roundEnds;
    const kyx::SketchRounds bends(system.GetWays());
    const auto visitEnd = [&](const KYxPoint2& center, const KYxPoint2& end, double radius) {
        const Variable joint = system.Of(end)[0];
        const auto bend = std::ranges::find(bends.GetBends(), joint, &kyx::SketchBend::joint);
        const bool isTangent = bend != bends.GetBends().end();
        const auto goesOn = [&](const kyx::SketchWay& way) { // beyond a notch, which would have no width then
            return way.kind == kyx::SketchWay::Kind::Arc && (way.StartsAt() == joint || way.EndsAt() == joint) &&
                   std::ranges::any_of(system.GetWays(), [&](const auto& other) { return other.GoesOnRound(way); });
        };
        if (isTangent ? !bend->IsSlanted() // or the centre has another place than beside that end
                      : std::ranges::none_of(system.GetWays(), goesOn))
            finder.VisitNear(center, end, (isTangent ? byEye::kFilletTangent : byEye::kRoundCenter) * radius);
    };
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto* arc = dynamic_cast<const KYxArc2*>(geometry.get())) {
            const double radius = system.GetValueAtRest(system.RadiusOf(*arc));
            const bool isInRow = std::ranges::none_of(system.GetWays(), [&](const kyx::SketchWay& way) {
                return way.kind == kyx::SketchWay::Kind::Arc && way.center == system.Of(*arc->GetCenter()) &&
                       bends.HasPlaceFromOthers(way);
            });
            rounds.push_back(
                {arc->GetCenter().get(), finder.GetPlace(*arc->GetCenter()), radius, arc->IsCircle(), isInRow});
            if (!arc->IsCircle())
                for (const TQuRef<KYxPoint2>& end : {arc->GetStartPoint(), arc->GetEndPoint()}) {
                    visitEnd(*arc->GetCenter(), *end, radius);
                    roundEnds.insert(end.get());
                }
        }
    finder.VisitRounds(rounds);
    for (const TQuRef<KYxGeometry2>& geometry : sketch.GetGeometries())
        if (const auto* line = dynamic_cast<const KYxLine2*>(geometry.get()); line && finder.IsByEye()) {
            const KYxPoint2 &start = *line->GetStartPoint(), &end = *line->GetEndPoint();
            const Place way = GetWay(finder.GetPlace(start), finder.GetPlace(end));
            const auto isTangent = [&](const kyx::SketchBend& bend) {
                return bend.joint == system.Of(start)[0] || bend.joint == system.Of(end)[0];
            };
            // Or the centre of its arc would be level with the one end, and the other end not.
            const double most = std::ranges::any_of(bends.GetBends(), isTangent) ? byEye::kAlike : byEye::kRoundSide;
            if (roundEnds.contains(&start) || roundEnds.contains(&end))
                finder.VisitNear(start, end, most * std::hypot(way[0], way[1]));
        }
}

// Or imported: what no hand has drawn is meant as it is.
void FixTyped(SketchSystem& system, const KYxPlanarSketch& sketch)
{
    for (const TQuRef<KYxGeometry2>& each : sketch.GetGeometries())
        if (each->IsGeomFlagOn(KYxGeometry2::DrawnByEye))
            continue;
        else if (const auto* point = dynamic_cast<const KYxPoint2*>(each.get()))
            std::ranges::for_each(system.Of(*point), [&](Variable coordinate) { system.Fix(coordinate); });
        else if (const auto* arc = dynamic_cast<const KYxArc2*>(each.get()))
            system.Fix(system.RadiusOf(*arc));
}

// Unless nothing of it can move.
void AddEquation(SketchSystem& system, const std::vector<Variable>& variables, SketchSystem::Equation off)
{
    if (!std::ranges::all_of(variables, [&](Variable each) { return system.IsFixed(each); }))
        system.AddEquation(variables, std::move(off));
}

using Pair = std::pair<Variable, Variable>;

// Along which a dimension between points measures when they lie so.
int FindAxis(const KYxConstraint2& dimension, const PkGeVector2d& way)
{
    switch (dimension.GetType()) {
    case KYxConstraint2::HorizontalDistance:
        return 0;
    case KYxConstraint2::VerticalDistance:
        return 1;
    default:
        return std::abs(way.y) > std::abs(way.x);
    }
}

// What a dimension tells isn't by eye. A centre that has its distance from one end of an arc has it from both.
std::set<Pair> FindMeasured(SketchSystem& system, const KYxPlanarSketch& sketch)
{
    std::set<Pair> measured;
    const auto add = [&](const KYxPoint2& point, const std::vector<TQuRef<KYxPoint2>>& others, int axis) {
        std::vector<TQuRef<KYxPoint2>> all = others;
        for (const TQuRef<KYxCurve2>& curve : point.GetCurveUses())
            if (std::ranges::find_first_of(curve->GetPoints(), others) != curve->GetPoints().end())
                std::ranges::copy(curve->GetPoints(), std::back_inserter(all));
        for (const TQuRef<KYxPoint2>& each : all)
            measured.insert(std::minmax(system.Of(point)[axis], system.Of(*each)[axis]));
    };
    for (const TQuRef<KYxConstraint2>& constraint : sketch.GetConstraints()) {
        const std::vector<TQuRef<KYxGeometry2>>& geometries = constraint->GetGeometries();
        if (constraint->GetType() < KYxConstraint2::Distance || geometries.size() != 2)
            continue;
        const auto one = TQuRefCast<KYxPoint2>(geometries[0]), other = TQuRefCast<KYxPoint2>(geometries[1]);
        const auto line = TQuRefCast<KYxLine2>(geometries[1]);
        if (one && other) {
            const int axis = FindAxis(*constraint, other->GetPosition() - one->GetPosition());
            add(*one, {other}, axis);
            add(*other, {one}, axis);
        } else if (one && line) {
            const PkGeVector2d along = line->GetEndPoint()->GetPosition() - line->GetStartPoint()->GetPosition();
            add(*one, line->GetPoints(), FindAxis(*constraint, {-along.y, along.x}));
        }
    }
    return measured;
}

// They begin so, or equations that then say the same would throw each other about. What was there before stays: the
// others come to the oldest one.
void MakeEqual(SketchSystem& system, const std::vector<Variable>& all)
{
    const auto isPutThere = [&](Variable each) { // as what lies on an axis
        return system.IsFixed(each) || std::abs(system.GetValue(each)) < PkGeContext::gTol.equalPoint();
    };
    const auto held = std::ranges::find_if(all, isPutThere);
    const double place = system.GetValue(held != all.end() ? *held : all[0]);
    for (const Variable each : all) {
        if (system.IsFixed(each))
            continue;
        system.SetValue(each, place);
        if (held != all.end())
            system.Fix(each);
        else if (each != all[0])
            system.AddEquation({all[0], each}, [](const double* v) { return v[1] - v[0]; });
    }
}

// What was drawn nearly tangent. The sides of a slot that stands on the slant get parallel by the radii of its ends.
void MakeTangent(SketchSystem& system)
{
    const kyx::SketchRounds rounds(system.GetWays());
    const auto hold = [&](Variable each) { // it moves last, and not at all from an axis
        if (std::abs(system.GetValue(each)) < PkGeContext::gTol.equalPoint())
            system.Fix(each);
        else
            system.EquationSolver::Pull(each, system.GetValue(each));
    };
    for (const kyx::SketchBend& bend : rounds.GetBends()) {
        if (!bend.IsSlanted()) {
            const PkGeVector3d along = bend.other->end - bend.other->start;
            const int across = std::abs(along.x) > std::abs(along.y);
            if (rounds.RoundsOff(*bend.arc)) // which goes along its side
                std::ranges::for_each(std::array{bend.other->ends[across], bend.other->ends[3 + across]}, hold);
            continue;
        }
        AddEquation(system, bend.variables, bend.off);
        for (const kyx::SketchWay* way : {bend.arc, bend.other})
            if (way->kind == kyx::SketchWay::Kind::Arc && rounds.HasPlace(*way))
                std::ranges::for_each(way->center, hold);
    }
    for (const auto& [start, end] : kyx::FindLevelSides(system.GetWays())) // what joins them stays so
        AddEquation(system, {start, end}, [](const double* v) { return v[1] - v[0]; });
    for (const auto& [one, other] : rounds.FindSlots(byEye::kRoundCenter))
        AddEquation(system,
                    {one->center[0], one->center[1], one->ends[0], one->ends[1], other->center[0], other->center[1],
                     other->ends[0], other->ends[1]},
                    [](const double* v) {
                        return std::hypot(v[2] - v[0], v[3] - v[1]) - std::hypot(v[6] - v[4], v[7] - v[5]);
                    });
}
} // namespace

void kyx::MakeExact(SketchSystem& system, const KYxPlanarSketch& sketch)
{
    FixTyped(system, sketch);
    const std::set<Pair> measured = FindMeasured(system, sketch);
    Groups equal(system.CountVariables());
    const auto join = [&](const KYxPoint2& from, const KYxPoint2& to, int axis) {
        const Variable one = system.Of(from)[axis], other = system.Of(to)[axis];
        const bool canMove = !system.IsFixed(one) || !system.IsFixed(other);
        if (canMove && !measured.contains(std::minmax(one, other)))
            equal.Join(one, other);
    };
    VisitRows(RowFinder(system, true, join), system, sketch);
    for (const std::vector<Variable>& all : equal.GetAll<Variable>())
        MakeEqual(system, all);
    MakeTangent(system);
}

void kyx::KeepExact(SketchSystem& system, const KYxPlanarSketch& sketch)
{
    const auto keep = [&](const KYxPoint2& one, const KYxPoint2& other, int axis) {
        const Variable from = system.Of(one)[axis], to = system.Of(other)[axis];
        if (std::abs(system.GetValueAtRest(to) - system.GetValueAtRest(from)) <= PkGeContext::gTol.equalPoint())
            system.KeepLevel(from, to);
        else
            system.KeepWay(one, other, axis);
    };
    VisitRows(RowFinder(system, false, keep), system, sketch);
}
