/*
 * Joins the sides of a sketch into closed outlines, finds which of them lie in others, and tells
 * whether a change has taken an opening out of its place. FindRings links ways by the variables of
 * their ends, FindHoles pairs the outlines that come out, and DrawnHole and HasLostHoles work on
 * those pairs. Shapes are read in two ways: from the points stored in the ways, or through a
 * SketchValues function, so that one outline can be measured as drawn and as it is now. Outlines
 * point to ways and holes point to outlines, so the vectors passed in must outlive the results and
 * must not be resized meanwhile.
 */
#include "ky/Sketch/SketchHoles.h"

#include "ky/Sketch/ByEye.h"
#include "ky/Sketch/Crossings.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <ranges>
#include <set>

namespace {
using kyx::SketchHole;
using kyx::SketchOutline;
using kyx::SketchValues;

// Expects x to point at two variables in a row. In SketchWay::ends the start begins at index 0 and
// the end at index 3, hence the callers' &ends[3].
PkGePoint3d GetPointNow(const SketchValues& get, const kyx::EquationSolver::Variable* x)
{
    return {get(x[0]), get(x[1]), 0};
}

std::unique_ptr<PkGeCurve3d> MakeCurve(const kyx::SketchWay& side, const SketchValues& get)
{
    const PkGePoint3d start = GetPointNow(get, &side.ends[0]), end = GetPointNow(get, &side.ends[3]);
    const PkGePoint3d center = GetPointNow(get, side.center.data());
    if (side.kind == kyx::SketchWay::Kind::Circle)
        return std::make_unique<PkGeCircArc3d>(center, PkGeVector3d::kZAxis, get(side.RadiusOfCircle()));
    if (side.kind == kyx::SketchWay::Kind::Arc)
        return kyx::MakeArc(center, start, end);
    // Whatever is neither circle nor arc becomes a straight segment. That suits outlines from
    // FindRings, which leaves out Kind::Other.
    return std::make_unique<PkGeLineSeg3d>(start, end);
}

// An arc may reach farther than its ends.
void ExtendToArc(kyx::Range& range, const kyx::SketchWay& arc, size_t axis, const SketchValues& get)
{
    const PkGePoint3d start = GetPointNow(get, &arc.ends[0]), end = GetPointNow(get, &arc.ends[3]);
    const PkGePoint3d center = GetPointNow(get, arc.center.data());
    // With centre (0, 0) and ends (3, 4) and (-3, 4), the candidates along y are 5 and -5. An arc
    // over the top takes in the first alone, so its range grows from 4..4 to 4..5.
    for (const int sign : {-1, 1}) {
        PkGePoint3d farthest = center;
        farthest[axis] += sign * center.distanceTo(start);
        if (kyx::IsOnArcSide(start, end, farthest))
            range = {std::min(range.from, farthest[axis]), std::max(range.to, farthest[axis])};
    }
}

// Whether the opening begins in its outline.
bool BeginsWithin(const SketchHole& hole, const SketchValues& get)
{
    // IsWithin takes ways but no SketchValues, so the sides are copied and their stored points
    // replaced by the values asked for.
    std::vector<kyx::SketchWay> sides;
    std::vector<const kyx::SketchWay*> pointers;
    for (const kyx::SketchWay* each : hole.around->sides) {
        sides.push_back(*each);
        const PkGePoint3d center = GetPointNow(get, each->center.data());
        const bool isCircle = each->kind == kyx::SketchWay::Kind::Circle;
        sides.back().start = isCircle ? center : GetPointNow(get, &each->ends[0]);
        sides.back().end =
            isCircle ? center + PkGeVector3d::kXAxis * get(each->RadiusOfCircle()) : GetPointNow(get, &each->ends[3]);
        sides.back().middle = center;
    }
    // The pointers are taken after the last push_back, since a growing vector would move the
    // copies and leave earlier pointers dangling.
    for (const kyx::SketchWay& each : sides)
        pointers.push_back(&each);
    // One point stands for the whole opening: the centre of a circle, otherwise the start of its
    // first side. Whether the rest sticks out must be asked with Crosses.
    const kyx::SketchWay& first = *hole.outline->sides[0];
    return kyx::IsWithin(pointers, GetPointNow(get, hole.outline->IsCircle() ? first.center.data() : &first.ends[0]));
}

// Strict on both ends: 0..5 is not within 0..10. So no outline is within itself, and FindHoles
// need not compare the indices.
bool IsBoxWithin(const SketchOutline::Box& inner, const SketchOutline::Box& outer)
{
    return std::ranges::equal(inner, outer, [](const kyx::Range& own, const kyx::Range& room) {
        return room.from < own.from && own.to < room.to;
    });
}
} // namespace

// All sides are equal, and all corners as far from the middle.
bool kyx::SketchOutline::IsRegular() const
{
    if (sides.size() < 5 || std::ranges::any_of(sides, [](auto* side) { return side->kind != SketchWay::Kind::Line; }))
        return false;
    const PkGePoint3d middle = GetMiddle();
    double length = 0;
    for (const SketchWay* side : sides)
        length += side->GetLength() / sides.size();
    // The radius through the corners of a regular polygon with sides of the mean length: six sides
    // of 10 give 10 / 2 / sin(30°) = 10. Both tolerances below are measured against it.
    const double radius = length / 2 / std::sin(std::numbers::pi / sides.size());
    return std::ranges::all_of(sides, [&](const SketchWay* side) {
        const auto isFar = [&](const PkGePoint3d& corner) {
            return std::abs(corner.distanceTo(middle) - radius) < byEye::kSameSize * radius;
        };
        return std::abs(side->GetLength() - length) < byEye::kSameSize * radius && isFar(side->start) &&
               isFar(side->end);
    });
}

// All arcs lie about one point in it, more than half around.
const kyx::SketchWay* kyx::SketchOutline::FindBore() const
{
    if (IsCircle())
        return sides[0];
    std::vector<const SketchWay*> arcs;
    std::ranges::copy_if(sides, std::back_inserter(arcs),
                         [](auto* side) { return side->kind == SketchWay::Kind::Arc; });
    const auto isAround = [&](const SketchWay* arc) { return arc->HasCenterOf(*arcs[0]); };
    const auto isMore = [](const SketchWay* arc) {
        return !arc->IsHalfRoundByEye() && IsOnArcSide(arc->start, arc->end, arc->middle);
    };
    // The check for empty must come first, since the later ones read arcs[0]. A single arc has to
    // be more than half round, with its centre on its own side of the chord; several arcs about
    // one centre need only have that centre within the outline.
    const bool isBore = !arcs.empty() && std::ranges::all_of(arcs, isAround) && kyx::IsWithin(sides, arcs[0]->middle) &&
                        (arcs.size() > 1 || isMore(arcs[0]));
    return isBore ? arcs[0] : nullptr;
}

// Takes the first side that fits, at least about half round and with its centre near the given
// point compared with its radius. Null when there is none.
const kyx::SketchWay* kyx::SketchOutline::FindHub(const PkGePoint3d& middle) const
{
    const auto hub = std::ranges::find_if(sides, [&](const SketchWay* side) {
        return (side->IsHalfRoundByEye() ||
                (side->kind == SketchWay::Kind::Arc && IsOnArcSide(side->start, side->end, side->middle))) &&
               side->middle.distanceTo(middle) < byEye::kRoundCenter * side->GetRadius();
    });
    return hub == sides.end() ? nullptr : *hub;
}

PkGePoint3d kyx::SketchOutline::GetMiddle() const
{
    PkGePoint3d middle;
    // In a ring each corner is the end of two sides and is added twice, hence the division by
    // twice the number of sides.
    for (const SketchWay* side : sides)
        middle += (side->start.asVector() + side->end.asVector()) / (2.0 * sides.size());
    return middle;
}

std::vector<kyx::EquationSolver::Variable> kyx::SketchOutline::GetCoordinates(size_t axis) const
{
    if (IsCircle())
        return {sides[0]->center[axis]};
    std::vector<Variable> coordinates;
    for (const SketchWay* side : sides)
        coordinates.insert(coordinates.end(), {side->ends[axis], side->ends[3 + axis]});
    // Neighbouring sides share the variables of their corner, so four sides put in eight entries,
    // half of them doubles. Sorting brings these together for unique; the result is in the order
    // of the variables, not around the outline.
    std::ranges::sort(coordinates);
    coordinates.erase(std::ranges::unique(coordinates).begin(), coordinates.end());
    return coordinates;
}

std::vector<kyx::EquationSolver::Variable> kyx::SketchOutline::GetPlaces(size_t axis) const
{
    std::vector<Variable> places = GetCoordinates(axis);
    // Centres are added after the doubles went, so one that several arcs share comes more than
    // once. A circle already has its centre from GetCoordinates.
    for (const SketchWay* side : sides)
        if (side->kind == SketchWay::Kind::Arc)
            places.push_back(side->center[axis]);
    return places;
}

std::vector<kyx::EquationSolver::Variable> kyx::SketchOutline::FindMiddle(size_t axis) const
{
    if (const SketchWay* bore = FindBore())
        return {bore->center[axis]};
    return IsRegular() ? GetCoordinates(axis) : std::vector<Variable>();
}

double kyx::SketchOutline::GetRadius(const SketchValues& get) const
{
    if (IsCircle())
        return get(sides[0]->RadiusOfCircle());
    // Which side is a round end is judged by eye, but its radius is measured from centre to start
    // with the values given. Zero means that there is no such end.
    const auto end = std::ranges::find_if(sides, [](auto* side) { return side->IsHalfRoundByEye(); });
    return end == sides.end() ? 0
                              : std::hypot(get((*end)->center[0]) - get((*end)->ends[0]),
                                           get((*end)->center[1]) - get((*end)->ends[1]));
}

kyx::Range kyx::SketchOutline::GetRange(size_t axis, const SketchValues& get) const
{
    const std::vector<Variable> coordinates = GetCoordinates(axis);
    const auto [least, most] = std::ranges::minmax(coordinates | std::views::transform(get));
    // A circle has its centre as sole coordinate, so the radius widens an empty range: centre 10
    // and radius 3 give 7..13.
    const double radius = IsCircle() ? get(sides[0]->RadiusOfCircle()) : 0;
    Range range{least - radius, most + radius};
    for (const SketchWay* side : sides)
        if (side->kind == SketchWay::Kind::Arc)
            ExtendToArc(range, *side, axis, get);
    return range;
}

// Gives an equation instead of a number, so that the end can follow its variables. Which corner or
// arc makes the end is chosen once, from the shape as drawn.
kyx::SketchEnd kyx::SketchOutline::FindEnd(size_t axis, int sign, const SketchValues& drawn) const
{
    if (IsCircle())
        return {{sides[0]->center[axis], sides[0]->RadiusOfCircle()},
                [sign](const double* v) { return v[0] + sign * v[1]; }};
    const Range range = GetRange(axis, drawn);
    const auto getMissing = [&](double place) { return std::abs(place - (sign < 0 ? range.from : range.to)); };
    for (const Variable each : GetCoordinates(axis))
        if (getMissing(drawn(each)) < PkGeContext::gTol.equalPoint())
            return {{each}, [](const double* v) { return v[0]; }};
    // No corner lies at the end, so an arc must bulge there. False sorts before true in the pair,
    // which puts arcs ahead of lines, and among arcs the one that comes nearest to the end wins.
    const SketchWay& arc = **std::ranges::min_element(sides, {}, [&](const SketchWay* side) {
        const double farthest = side->middle[axis] + sign * side->GetRadius();
        return std::pair(side->kind != SketchWay::Kind::Arc, getMissing(farthest));
    });
    // The order of the variables matters: v[0] and v[1] are the centre, so v[axis] picks its
    // coordinate, and v[2] and v[3] are a point on the arc, which gives the radius.
    return {{arc.center[0], arc.center[1], arc.ends[0], arc.ends[1]},
            [axis, sign](const double* v) { return v[axis] + sign * std::hypot(v[2] - v[0], v[3] - v[1]); }};
}

// Each outline has its own values, so one can be taken as it is now and the other as drawn. An
// outline that lies wholly within the other doesn't cross it.
bool kyx::SketchOutline::Crosses(const SketchOutline& other, const SketchValues& get,
                                 const SketchValues& getOther) const
{
    std::vector<std::unique_ptr<PkGeCurve3d>> its;
    for (const SketchWay* side : other.sides)
        its.push_back(MakeCurve(*side, getOther));
    return std::ranges::any_of(sides, [&](const SketchWay* side) {
        const std::unique_ptr<PkGeCurve3d> own = MakeCurve(*side, get);
        return std::ranges::any_of(its, [&](const auto& each) { return !FindCrossings(*own, *each).empty(); });
    });
}

std::vector<kyx::SketchOutline> kyx::FindRings(const std::vector<SketchWay>& ways)
{
    std::vector<SketchOutline> outlines;
    // Ways hang together when they share the variable, not when their ends merely lie at the same
    // place.
    std::map<EquationSolver::Variable, std::vector<const SketchWay*>> ending; // by the point where they do
    for (const SketchWay& way : ways)
        if (way.kind == SketchWay::Kind::Circle)
            outlines.push_back({{&way}});
        else if (way.kind != SketchWay::Kind::Other)
            for (const EquationSolver::Variable end : {way.StartsAt(), way.EndsAt()})
                ending[end].push_back(&way);
    std::set<const SketchWay*> known;
    for (const auto& [start, sides] : ending) {
        SketchOutline outline;
        EquationSolver::Variable point = start;
        // Walks from way to way until it meets one that was walked before, which also ends a
        // closed ring at its first side.
        for (const SketchWay* side = sides[0]; side && known.insert(side).second;) {
            outline.sides.push_back(side);
            point = side->StartsAt() == point ? side->EndsAt() : side->StartsAt();
            const std::vector<const SketchWay*>& next = ending[point];
            // Goes on only where exactly two ways meet. The comparison serves as index: it is 1
            // when the first is the side just walked, and so picks the other.
            side = next.size() == 2 ? next[next[0] == side] : nullptr;
        }
        if (outline.sides.size() > 1 && point == start)
            outlines.push_back(std::move(outline));
    }
    return outlines;
}

// Compares boxes alone, without the look at the outline itself that FindHoles adds. Around must
// not be null here.
bool kyx::SketchHole::IsWithin(const SketchValues& get) const
{
    return IsBoxWithin(outline->GetBox(get), around->GetBox(get));
}

std::vector<kyx::SketchHole> kyx::FindHoles(const std::vector<SketchOutline>& outlines, const SketchValues& drawn,
                                            bool alsoInCircles)
{
    std::vector<SketchOutline::Box> boxes;
    for (const SketchOutline& each : outlines)
        boxes.push_back(each.GetBox(drawn));
    std::vector<SketchHole> holes;
    // Pairs are made at every depth: with C in B and B in A, the result has B in A, C in A and C
    // in B.
    for (size_t outer = 0; outer < outlines.size(); ++outer)
        for (size_t inner = 0; inner < outlines.size(); ++inner)
            if ((alsoInCircles || !outlines[outer].IsCircle()) && IsBoxWithin(boxes[inner], boxes[outer]) &&
                IsWithin(outlines[outer].sides, outlines[inner].sides[0]->start))
                holes.push_back({&outlines[inner], &outlines[outer]});
    return holes;
}

kyx::DrawnHole::DrawnHole(const SketchOutline& outline, const std::vector<SketchHole>& holes, const SketchValues& drawn)
    : outline(&outline)
{
    // Compares addresses, so the outline must be an element of the vector from which the holes
    // were found. When several lie around it, the first in the list counts.
    if (const auto hole = std::ranges::find(holes, &outline, &SketchHole::outline); hole != holes.end())
        around = hole->around;
    const SketchOutline::Box box = outline.GetBox(drawn);
    middle = {box[0].GetMiddle(), box[1].GetMiddle(), 0};
    size = {box[0].GetSize(), box[1].GetSize(), 0};
    // A keyway would shift the box: a bore of radius 10 with a keyway up to 12 spans -10..12, with
    // its middle at 1. The bore's own centre and diameter replace that, so that bores with and
    // without a keyway compare alike.
    if (const SketchWay* bore = outline.FindBore()) {
        middle = {drawn(bore->center[0]), drawn(bore->center[1]), 0};
        size = PkGeVector3d(1, 1, 0) * (2 * bore->GetRadius());
    }
}

bool kyx::DrawnHole::IsInRoundEnd() const
{
    return around && outline->IsCircle() && std::ranges::any_of(around->sides, [&](const SketchWay* side) {
               return side->kind == SketchWay::Kind::Arc &&
                      side->middle.distanceTo(middle) < byEye::kRoundCenter * side->GetRadius();
           });
}

bool kyx::DrawnHole::IsLike(const DrawnHole& other) const
{
    // Width and height are compared separately: slots of 20 by 10 and 10 by 20 differ by (10,
    // -10), a length of 14.1 against 22.4.
    return around == other.around && IsInRoundEnd() == other.IsInRoundEnd() &&
           (size - other.size).length() < byEye::kSameSize * size.length();
}

// A circle that grows or goes across an edge is meant as a notch, and one across an opening makes a keyhole, unless
// nothing is left of one of them. A circle in another outline is the rim of a step, which may well run through
// openings.
bool kyx::HasLostHoles(const std::vector<SketchWay>& ways, const SketchValues& drawn, const SketchValues& now)
{
    // For a circle, the test takes it as it is now against the other as drawn, to tell which of
    // them moved. With centre 10, radius 3 and an edge at 5, growing to radius 6 crosses the edge
    // in both tests and is a notch. When the edge comes to 8 instead, the circle crosses it there
    // but not at 5, and counts as lost.
    const auto comesAcross = [&](const SketchOutline& one, const SketchOutline& other) {
        return one.Crosses(other, now, now) && !one.Crosses(other, one.IsCircle() ? now : drawn, drawn);
    };
    std::vector<SketchOutline> outlines = FindRings(ways);
    // Must come before FindHoles, since erasing moves the outlines to which the holes point.
    std::erase_if(outlines, [](const SketchOutline& each) { return each.sides[0]->isConstruction; });
    const std::vector<SketchHole> all = FindHoles(outlines, drawn, true);
    // The full list stays beside the shortened one, since a step is recognised by its rim being a
    // hole itself.
    std::vector<SketchHole> holes = all;
    std::erase_if(holes, [&](const SketchHole& hole) {
        const bool isStep =
            hole.around->IsCircle() && std::ranges::find(all, hole.around, &SketchHole::outline) != all.end();
        return isStep || hole.outline->Crosses(*hole.around, drawn, drawn); // which was drawn open
    });
    return std::ranges::any_of(holes, [&](const SketchHole& hole) {
        const auto isInWay = [&](const SketchHole& other) {
            // Comparing the addresses lets each pair of openings be tested once.
            return other.around == hole.around && other.outline < hole.outline && !hole.outline->IsCircle() &&
                   !other.outline->IsCircle() && comesAcross(*hole.outline, *other.outline);
        };
        // Within the other now, though not as drawn, and crossing it nowhere: nothing of this
        // opening is left to see.
        const auto isSwallowed = [&](const SketchHole& other) {
            const SketchHole within{hole.outline, other.outline};
            return other.around == hole.around && other.outline != hole.outline && !BeginsWithin(within, drawn) &&
                   BeginsWithin(within, now) && !hole.outline->Crosses(*other.outline, now, now);
        };
        // The first test finds openings that went outside altogether, where no curves cross any
        // more. For a circle it asks for the centre, so a notch is accepted only while that stays
        // inside.
        return !BeginsWithin(hole, now) || comesAcross(*hole.outline, *hole.around) ||
               std::ranges::any_of(holes, isInWay) || std::ranges::any_of(holes, isSwallowed);
    });
}
