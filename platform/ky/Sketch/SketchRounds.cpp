/*
 * Works out from the joints of a sketch's outline which arcs are fillets, ends of slots or eyes,
 * and from where to where a side is measured. The constructor pairs the curves that meet at a
 * joint, judges whether they are tangent and then gathers arcs of one circle; the queries walk
 * these tables from curve to curve. The tables are keyed by the address of each SketchWay, so the
 * vector given to the constructor must outlive the object, and a copy of a way, such as a span,
 * has no neighbours.
 */
#include "ky/Sketch/SketchRounds.h"

#include "ky/Sketch/ByEye.h"
#include "pkge232/BBox.h"

#include <algorithm>
#include <numbers>

namespace {
using kyx::SketchWay;
using kyx::byEye::kTurnsBack;
using Variable = kyx::EquationSolver::Variable;

constexpr double kParallel = 1e-4; // the sine

// Of a line 0.
double GetTurn(const SketchWay& way)
{
    if (way.kind != SketchWay::Kind::Arc)
        return 0;
    const PkGeVector3d start = way.start - way.middle, end = way.end - way.middle;
    // Arcs are taken to run counterclockwise. atan2 gives at most half a turn either way, so what
    // isn't positive gets a full turn added: an arc from 0 to 270 degrees first comes out as -90.
    const double turn = std::atan2(start.crossProduct(end).z, start.dotProduct(end));
    return turn > 0 ? turn : turn + 2 * std::numbers::pi;
}

// From that end along the curve.
PkGeVector3d FindDirection(const SketchWay& way, bool atEnd)
{
    const double side = atEnd ? -1 : 1;
    if (way.kind == SketchWay::Kind::Line)
        return way.GetDirection() * side;
    const PkGeVector3d out = ((atEnd ? way.end : way.start) - way.middle).normal();
    return PkGeVector3d(-out.y, out.x, 0) * side;
}

using Ends = std::vector<std::pair<const SketchWay*, bool>>; // of curves, at their end or start

// The sine by which two curves that meet aren't tangent.
double GetKink(const Ends& ends)
{
    // A joint with any other number of ends counts as smooth, so an arc's loose end doesn't keep
    // it from being a fillet.
    if (ends.size() != 2)
        return 0;
    const PkGeVector3d in = FindDirection(*ends[0].first, ends[0].second),
                       out = FindDirection(*ends[1].first, ends[1].second);
    // Both directions lead away from the joint, so they are opposite where the curves are tangent.
    // Curves that fold back on each other would also have a sine of 0 and are given 1 instead.
    return in.dotProduct(out) < 0 ? std::abs(in.crossProduct(out).z) : 1;
}

// The ends of the line, or the other centre, and then the arc's centre and the joint.
double MeasureLine(const double* v)
{
    // The part of the radius to the joint that runs along the line, 0 when they are tangent. For a
    // line from (0, 0) to (10, 0), a centre at (9, 5) and the joint at (10, 0) it is (1 * 10 + -5
    // * 0) / 10 = 1.
    const double x = v[2] - v[0], y = v[3] - v[1];
    return ((v[6] - v[4]) * x + (v[7] - v[5]) * y) / std::hypot(x, y);
}

double MeasureArc(const double* v)
{
    // The cross product of both radii to the joint, divided by the longer, is the shorter one
    // times the sine between them. It is 0 when both centres and the joint lie on one line.
    const double x = v[4] - v[0], y = v[5] - v[1], ownX = v[4] - v[2], ownY = v[5] - v[3];
    return (x * ownY - y * ownX) / std::max(std::hypot(x, y), std::hypot(ownX, ownY));
}
} // namespace

bool kyx::SketchBend::LeavesSide(const double* v) const
{
    constexpr double kLeast = 1e-4;
    if (other->kind != SketchWay::Kind::Line)
        return true;
    // MeasureLine is 0 whichever way the line leaves the joint, so the sign as drawn is compared
    // with that of the given values. A line that has shrunk to almost nothing fails too, since its
    // length isn't divided out.
    const PkGeVector3d drawn = (joint == arc->StartsAt() ? arc->start : arc->end) - arc->middle;
    const double way = drawn.crossProduct(other->GetWay()).z < 0 ? -1 : 1;
    const PkGeVector3d out(v[6] - v[4], v[7] - v[5], 0), side(v[2] - v[0], v[3] - v[1], 0);
    return way * out.normal().crossProduct(side).z > kLeast;
}

bool kyx::SketchBend::IsSlanted() const
{
    return other->kind == SketchWay::Kind::Arc || !RunsAlongAxis(*other);
}

kyx::SketchRounds::SketchRounds(const std::vector<SketchWay>& ways)
{
    std::map<Variable, Ends> ending; // by the point where they do
    // Curves meet where they share the variable of an end point; equal coordinates aren't enough.
    for (const SketchWay& way : ways)
        if ((way.kind == SketchWay::Kind::Line || way.kind == SketchWay::Kind::Arc) &&
            way.GetLength() > PkGeContext::gTol.equalPoint())
            for (const bool atEnd : {false, true})
                ending[way.ends[atEnd ? 3 : 0]].emplace_back(&way, atEnd);
    BBox drawn;
    for (const SketchWay& way : ways)
        if (way.kind != SketchWay::Kind::Other)
            for (const PkGePoint3d& point : {way.start, way.end})
                drawn.Extend(point);
    // Nearly tangent at both ends, as the end of a curved slot is, too.
    const auto isFillet = [&, largest = kyx::byEye::kFillet * drawn.Diagonal()](const SketchWay& way) {
        return way.kind == SketchWay::Kind::Arc && way.GetRadius() < largest &&
               std::ranges::all_of(
                   std::array{way.ends[0], way.ends[3]},
                   [&](Variable end) { return GetKink(ending.at(end)) < kyx::byEye::kFilletTangent; });
    };
    const auto areTangent = [&](const SketchWay& arc, const SketchWay& other, double kink) {
        // Next to a line, an arc that turns by kTurnsBack or more can't pass as a fillet and must
        // keep within kTangent.
        const bool mayBeFillet = other.kind == SketchWay::Kind::Arc || GetTurn(arc) < kTurnsBack;
        return kink < kyx::byEye::kTangent || (mayBeFillet && (isFillet(arc) || isFillet(other)));
    };
    for (const auto& [joint, ends] : ending) {
        if (ends.size() != 2)
            continue;
        auto [one, oneAtEnd] = ends[0];
        auto [other, otherAtEnd] = ends[1];
        // If either curve is an arc, it comes first from here on. Two lines are only noted as
        // joined, and arcs with the same centre get no bend either.
        if (one->kind != SketchWay::Kind::Arc)
            std::swap(one, other), std::swap(oneAtEnd, otherAtEnd);
        const bool isTangent = one->kind == SketchWay::Kind::Arc && one->center != other->center &&
                               areTangent(*one, *other, GetKink(ends));
        m_joined[{one, joint}] = {other, isTangent};
        m_joined[{other, joint}] = {one, isTangent};
        if (one->kind != SketchWay::Kind::Arc || one->center == other->center)
            continue;
        const PkGePoint3d place = oneAtEnd ? one->end : one->start;
        SketchBend bend{one, other, joint, {}, {}, 0};
        std::vector<double> values;
        const auto add = [&](Variable x, Variable y, const PkGePoint3d& point) {
            bend.variables.insert(bend.variables.end(), {x, y});
            values.insert(values.end(), {point.x, point.y});
        };
        // The order of these calls must match the indexes in MeasureLine, MeasureArc and
        // LeavesSide: the other curve, this arc's centre, the joint.
        if (other->kind == SketchWay::Kind::Line) {
            add(other->ends[0], other->ends[1], other->start);
            add(other->ends[3], other->ends[4], other->end);
            bend.off = MeasureLine;
        } else {
            add(other->center[0], other->center[1], other->middle);
            bend.off = MeasureArc;
        }
        add(one->center[0], one->center[1], one->middle);
        // The y variable of a point is taken to follow its x variable.
        add(joint, joint + 1, place);
        bend.drawn = bend.off(values.data());
        (isTangent ? m_bends : m_corners).push_back(std::move(bend));
    }
    // Needs m_joined complete, since AddCircle walks it. Arcs gathered by an earlier walk are
    // skipped.
    for (const SketchWay& way : ways)
        if (way.kind == SketchWay::Kind::Arc && !IsRounded(way) && !m_circles.contains(&way))
            AddCircle(way);
}

kyx::SketchRounds::Joined kyx::SketchRounds::FindJoined(const SketchWay& way, bool atEnd) const
{
    const auto joined = m_joined.find({&way, way.ends[atEnd ? 3 : 0]});
    return joined == m_joined.end() ? Joined() : joined->second;
}

const SketchWay* kyx::SketchRounds::Next(const SketchWay& way, bool atEnd) const
{
    const auto [next, isTangent] = FindJoined(way, atEnd);
    return isTangent ? next : nullptr;
}

// Puts the line between the centres of both neighbouring arcs in place of the way. For a line that
// touches circles of radius 5 and 3 on the same side, with centres 20 apart, the sine between the
// two is (5 - 3) / 20 = 0.1, enough for a span; with equal radii it is 0 and there is none.
std::optional<SketchWay> kyx::SketchRounds::FindSpan(const SketchWay& way) const
{
    const SketchWay *first = FindJoined(way, false).way, *last = FindJoined(way, true).way;
    if (!first || !last || first->kind != SketchWay::Kind::Arc || last->kind != SketchWay::Kind::Arc ||
        FindFlattened(way))
        return {};
    const double turn = GetTurn(way), most = std::max(GetTurn(*first), GetTurn(*last));
    const PkGeVector3d own = way.GetDirection();
    const auto isCorner = [&](const SketchWay& arc, Variable joint) {
        const SketchWay* beyond = FindJoined(arc, arc.StartsAt() == joint).way;
        return GetTurn(arc) < kTurnsBack && beyond && beyond->kind == SketchWay::Kind::Line;
    };
    // An arc that the outline follows forwards bends left, one followed backwards bends right. If
    // just one of them goes along with the way, the outline bends like an S.
    const bool bendsBack = (first->EndsAt() == way.StartsAt()) != (last->StartsAt() == way.EndsAt());
    if (bendsBack && turn == 0 && (isCorner(*first, way.StartsAt()) || isCorner(*last, way.EndsAt())))
        return {}; // as between the arms of a bell crank
    if (most < kTurnsBack || (turn == 0 && std::min(std::abs(own.x), std::abs(own.y)) < kParallel))
        return {};
    SketchWay span = way;
    span.kind = SketchWay::Kind::Line;
    std::ranges::copy(first->center, span.ends.begin());
    std::ranges::copy(last->center, span.ends.begin() + 3);
    span.start = first->middle;
    span.end = last->middle;
    const bool isLevel = turn == 0 && RunsAlongAxis(way) && !RunsAlongAxis(span); // by eye, as the shank of a hook
    return isLevel || std::abs(own.crossProduct(span.GetDirection()).z) < kParallel ? std::nullopt
                                                                                    : std::optional(span);
}

bool kyx::SketchRounds::JoinsSpan(const SketchWay& arc) const
{
    return std::ranges::any_of(std::array{FindJoined(arc, false).way, FindJoined(arc, true).way},
                               [&](const SketchWay* next) { return next && FindSpan(*next); });
}

SketchWay kyx::SketchRounds::FindRadius(const SketchWay& arc) const
{
    const SketchWay *first = Next(arc, false), *last = Next(arc, true);
    const auto isEnd = [&](const SketchWay* next) {
        return next && next->kind == SketchWay::Kind::Arc && GetTurn(*next) > std::max(GetTurn(arc), kTurnsBack);
    };
    // Between two end arcs the radius goes to the centre of the first: sides of radius 8 and 12
    // with ends centred at 10 both give 10.
    const bool isSlot = isEnd(first) && isEnd(last) && !FindSpan(arc);
    SketchWay radius = arc;
    radius.kind = SketchWay::Kind::Other;
    radius.start = arc.middle;
    radius.end = isSlot ? first->middle : arc.start;
    std::ranges::copy(arc.center, radius.ends.begin());
    std::copy_n(isSlot ? first->center.begin() : arc.ends.begin(), 2, radius.ends.begin() + 3);
    return radius;
}

bool kyx::SketchRounds::RoundsOff(const SketchWay& arc) const
{
    const SketchWay *first = Next(arc, false), *last = Next(arc, true);
    const auto isSide = [&](const SketchWay* way) { return way->kind == SketchWay::Kind::Line && !FindSpan(*way); };
    if (arc.kind != SketchWay::Kind::Arc || !first || !last || (!isSide(first) && !isSide(last)))
        return false;
    // An arc that turns further is an end in its own right, even between straight sides.
    return GetTurn(arc) < kTurnsBack;
}

bool kyx::SketchRounds::HasPlaceFromOthers(const SketchWay& arc) const
{
    const auto leadsOn = [&](const SketchWay* next) {
        return next && next->kind == SketchWay::Kind::Arc && !RoundsOff(*next);
    };
    return leadsOn(Next(arc, false)) || leadsOn(Next(arc, true)) || RoundsOff(arc);
}

bool kyx::SketchRounds::IsEndAround(const SketchWay& bore, const SketchWay& arc) const
{
    return bore.IsInMiddleOf(arc) && !RoundsOff(arc);
}

bool kyx::SketchRounds::IsAround(const SketchWay& hole, const SketchWay& side) const
{
    return std::ranges::any_of(std::array{FindJoined(side, false).way, FindJoined(side, true).way},
                               [&](const SketchWay* next) { return next && IsEndAround(hole, *next); });
}

std::vector<std::pair<const SketchWay*, const SketchWay*>> kyx::SketchRounds::FindSlots(double nearly) const
{
    std::vector<std::pair<const SketchWay*, const SketchWay*>> slots;
    for (const SketchBend& bend : m_bends) {
        const SketchWay& side = *bend.other;
        // Both ends of a side can have a bend, so it is taken only from its start. A slot can
        // still appear once for each of its sides.
        if (side.kind != SketchWay::Kind::Line || !bend.IsSlanted() || bend.joint != side.ends[0] || !Next(side, true))
            continue;
        const SketchWay* far = Next(side, true);
        const double radius = bend.arc->GetRadius(), other = far->GetRadius();
        if (std::abs(radius - other) < nearly * std::max(radius, other))
            slots.emplace_back(bend.arc, far);
    }
    return slots;
}

std::optional<std::pair<const SketchWay*, const SketchWay*>>
kyx::SketchRounds::FindFlattened(const SketchWay& line) const
{
    const SketchWay *first = FindJoined(line, false).way, *last = FindJoined(line, true).way;
    const auto isArc = [](const SketchWay* way) { return way && way->kind == SketchWay::Kind::Arc; };
    // Arcs with one centre on both sides make the line a flat on a circle. FindSpan leaves these
    // out, as a line from a centre to itself has no direction.
    if (line.kind != SketchWay::Kind::Line || !isArc(first) || !isArc(last) || !first->HasCenterOf(*last))
        return {};
    return std::pair(first, last);
}

bool kyx::SketchRounds::HasFlat(const SketchWay& arc) const
{
    return std::ranges::any_of(std::array{FindJoined(arc, false).way, FindJoined(arc, true).way},
                               [&](const SketchWay* next) { return next && FindFlattened(*next); });
}

bool kyx::SketchRounds::GoesOnAround(const SketchWay& arc) const
{
    return std::ranges::any_of(std::array{false, true}, [&](bool atEnd) {
        const SketchWay* next = FindJoined(arc, atEnd).way;
        const SketchWay* other = next ? FindJoined(*next, next->StartsAt() == arc.ends[atEnd ? 3 : 0]).way : nullptr;
        return other && other->kind == SketchWay::Kind::Arc && other->HasCenterOf(arc);
    });
}

void kyx::SketchRounds::AddCircle(const SketchWay& arc)
{
    std::vector<const SketchWay*> parts{&arc};
    Variable joint = arc.EndsAt();
    // Each recorded joint has just two ends, so the walk stops at a loose end or comes back to
    // where it began. A curve may be passed against its own direction, so the joint tells by which
    // end to leave it.
    for (const SketchWay* next = FindJoined(arc, true).way; next && next != &arc;) {
        if (next->GoesOnRound(arc))
            parts.push_back(next);
        const bool atEnd = next->StartsAt() == joint;
        joint = next->ends[atEnd ? 3 : 0];
        next = FindJoined(*next, atEnd).way;
    }
    Circle circle{&arc, 0};
    for (const SketchWay* part : parts)
        circle.turn += GetTurn(*part);
    // All parts get the same sum: arcs of 2 and 1.5 radians, cut apart by a notch, both count as
    // 3.5.
    for (const SketchWay* part : parts)
        m_circles.emplace(part, circle);
}

kyx::SketchRounds::Circle kyx::SketchRounds::FindCircle(const SketchWay& arc) const
{
    const auto circle = m_circles.find(&arc);
    return circle == m_circles.end() ? Circle{&arc, GetTurn(arc)} : circle->second;
}

// As the side of a notch.
static bool LeadsInto(const SketchWay& eye, const SketchWay& line, bool atEnd)
{
    const double start = eye.middle.distanceTo(line.start), end = eye.middle.distanceTo(line.end);
    // True when the line's far end is nearer to the eye's centre than the end at which they meet.
    return atEnd ? start < end : end < start;
}

bool kyx::SketchRounds::HasNotch(const SketchWay& arc) const
{
    return IsEye(arc) && std::ranges::any_of(std::array{false, true}, [&](bool atEnd) {
               const SketchWay* next = FindJoined(arc, atEnd).way;
               return next && next->kind == SketchWay::Kind::Line &&
                      LeadsInto(arc, *next, next->EndsAt() == arc.ends[atEnd ? 3 : 0]);
           });
}

bool kyx::SketchRounds::IsArch(const SketchWay& arc) const
{
    // kParallel serves as slack in radians, so that an exact half circle still counts.
    return !IsRounded(arc, false) && !IsRounded(arc, true) && FindCircle(arc).turn < std::numbers::pi + kParallel;
}

bool kyx::SketchRounds::IsEye(const SketchWay& arc) const
{
    return FindCircle(arc).turn > kTurnsBack && !GoesOnAround(arc);
}

const SketchWay* kyx::SketchRounds::FindEye(const SketchWay& line, bool atEnd) const
{
    const SketchWay* arc = line.kind == SketchWay::Kind::Line ? FindJoined(line, atEnd).way : nullptr;
    // A fillet between the line and the eye is stepped over, but only one.
    if (arc && RoundsOff(*arc))
        arc = FindJoined(*arc, arc->StartsAt() == line.ends[atEnd ? 3 : 0]).way;
    return arc && IsEye(*arc) ? arc : nullptr;
}

std::optional<SketchWay> kyx::SketchRounds::FindArm(const SketchWay& line) const
{
    const SketchWay *first = FindEye(line, false), *last = FindEye(line, true);
    // Just one end may lie at an eye; a line with none or two has no arm.
    if (bool(first) == bool(last) || FindSpan(line))
        return {};
    const SketchWay& eye = first ? *first : *last;
    const SketchWay* other = FindJoined(eye, eye.StartsAt() == line.ends[first ? 0 : 3]).way;
    return other ? FindSpan(*other) : std::nullopt;
}

kyx::SketchRounds::Beyond kyx::SketchRounds::FindBeyond(const SketchWay& way, bool atEnd) const
{
    if (const SketchWay* eye = FindEye(way, atEnd))
        return LeadsInto(*eye, way, atEnd) ? Beyond{} : Beyond{eye, 0}; // a notch has its depth from where it begins
    // Radii of 0 mean up to the eye's centre. For a fillet the corner lies tan(turn / 2) radii
    // past the joint: one of 90 degrees and radius 5 reaches 1 * 5 further. No tangent neighbour
    // counts as kTurnsBack and so adds nothing.
    const SketchWay* next = way.kind == SketchWay::Kind::Line ? Next(way, atEnd) : nullptr;
    const double turn = next ? GetTurn(*next) : kTurnsBack;
    return turn < kTurnsBack ? Beyond{next, std::tan(turn / 2)} : Beyond{};
}

std::pair<PkGePoint3d, PkGePoint3d> kyx::SketchRounds::FindCorners(const SketchWay& line) const
{
    const PkGeVector3d along = line.GetDirection();
    const auto getBeyond = [&](bool atEnd) {
        const auto [arc, radii] = FindBeyond(line, atEnd);
        // Towards an eye it goes as far as the centre's projection on the line: an end at (10, 0),
        // running along x, with a centre at (14, 3) gives 4.
        return !arc        ? 0
               : radii > 0 ? radii * arc->GetRadius()
               : atEnd     ? (arc->middle - line.end).dotProduct(along)
                           : (line.start - arc->middle).dotProduct(along);
    };
    return {line.start - along * getBeyond(false), line.end + along * getBeyond(true)};
}

kyx::SketchRounds::Length kyx::SketchRounds::FindLength(const SketchWay& way) const
{
    const std::array<Beyond, 2> beyond{FindBeyond(way, false), FindBeyond(way, true)};
    const auto [start, end] = FindCorners(way);
    Length length{{way.ends.begin(), way.ends.end()}, {}, start.distanceTo(end)};
    // Indexes 6 and 7 hold the centre at the start, 8 and 9 that at the end. Without an arc the
    // way's own start fills the place, so the indexes stay fixed; its value isn't used.
    for (const Beyond& each : beyond) {
        const auto center = each.arc ? each.arc->center : std::array{way.ends[0], way.ends[1]};
        length.variables.insert(length.variables.end(), center.begin(), center.end());
    }
    // The radius is the distance from centre to joint in the given values, so it changes with
    // them. A line of 20 between two right-angled fillets of radius 5 measures 5 + 20 + 5 = 30.
    // The measure outlives this call and therefore holds beyond by value.
    length.measure = [beyond](const double* v) {
        const PkGeVector3d along(v[3] - v[0], v[4] - v[1], v[5] - v[2]);
        const PkGeVector3d before(v[0] - v[6], v[1] - v[7], 0), behind(v[8] - v[3], v[9] - v[4], 0);
        const auto get = [&](const Beyond& each, const PkGeVector3d& way) {
            return !each.arc ? 0 : each.radii > 0 ? each.radii * way.length() : way.dotProduct(along) / along.length();
        };
        return along.length() + get(beyond[0], before) + get(beyond[1], behind);
    };
    return length;
}
