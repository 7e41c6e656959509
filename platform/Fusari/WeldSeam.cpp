/*
 * Finds where two faces meet in a corner and keeps the seam as a chain of straight pieces and
 * arcs. The outlines of both faces are cut with the common line or circle, the cuts are sorted,
 * and a probe between neighbouring cuts tells which stretches belong to the seam. The pieces pile
 * up in the order in which they are added; unless that is already the order along the seam, Join
 * must run before IsClosed, FindCrossings or GetPieces with a span, which count on it. Faces are
 * stored in their own coordinates, and their place takes them to those that seams use.
 */
#include "Fusari/WeldSeam.h"

#include "Vy-Qoj/GeRep.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
// kBeside must stay well above kSamePlace: a probe that close to the seam would still count as on
// it, and not as beside it.
constexpr double kSamePlace = vyx::get_resabs(), kBeside = 1e-4, kFullTurn = 2 * std::numbers::pi;

bool AreSame(const PkGePoint3d& one, const PkGePoint3d& other)
{
    return one.distanceTo(other) <= kSamePlace;
}
} // namespace

PkGeVector3d KYxWeldFace::GetNormal() const
{
    return (place * vyx::plane_normal(face)).normal();
}

PkGePoint3d KYxWeldFace::GetPoint() const
{
    return place * vyx::plane_point(face);
}

// The radius is left as it is, so the place may turn and move the face but not scale it.
vyx::SurfaceEquation KYxWeldFace::GetCylinder() const
{
    vyx::SurfaceEquation cylinder = vyx::get_surface_equation(face);
    cylinder.origin = place * cylinder.origin;
    cylinder.axis = (place * cylinder.axis).normal();
    cylinder.major = (place * cylinder.major).normal();
    return cylinder;
}

// Works in the face's own coordinates, since turning and moving don't change which way it looks. A
// negative product means that the normal points back to the axis.
bool KYxWeldFace::IsBore() const
{
    const vyx::SurfaceEquation cylinder = vyx::get_surface_equation(face);
    const PkGePoint3d point = vyx::average_point(face);
    return vyx::face_normal(face, point).dotProduct(point - cylinder.origin) < 0;
}

// The point comes in the coordinates of the seam and is taken back into those of the face.
bool KYxWeldFace::Has(const PkGePoint3d& point) const
{
    return vyx::is_point_on_face(place.inverse() * point, face);
}

// --- Pieces of seams -------------------------------------------------------------------------------------------------

double KYxSeamPiece::GetLength() const
{
    return angle == 0 ? start.distanceTo(end) : angle * start.distanceTo(center);
}

// The axis crossed with the radius gives the tangent in the sense of a positive turn, which is how
// the angle counts.
PkGeVector3d KYxSeamPiece::GetWay() const
{
    return (angle == 0 ? end - start : axis.crossProduct(start - center)).normal();
}

// Both bounds are lengths from the start and are not checked here; a straight piece must not be of
// length 0, as it is divided by it. On an arc they become angles: with radius 2, from 1 to 3 turns
// the start by 0.5 and leaves an angle of 1.
KYxSeamPiece KYxSeamPiece::GetPart(double from, double to) const
{
    KYxSeamPiece part = *this;
    if (angle == 0) {
        const PkGeVector3d along = (end - start) / GetLength();
        part.start = start + along * from;
        part.end = start + along * to;
        return part;
    }
    const double radius = start.distanceTo(center);
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(from / radius, axis, center);
    part.start = turn * start;
    // The legs belong to the start, so they turn along with it.
    part.firstLeg = turn * firstLeg;
    part.secondLeg = turn * secondLeg;
    part.angle = (to - from) / radius;
    part.end = PkGeMatrix3d().setToRotation(part.angle, axis, center) * part.start;
    return part;
}

KYxSeamPiece KYxSeamPiece::Turned() const
{
    KYxSeamPiece turned = *this;
    std::swap(turned.start, turned.end);
    // Legs are directions, so this turn needs no center. It takes them to the old end, which is
    // the new start.
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(angle, axis);
    if (angle != 0) {
        turned.firstLeg = turn * firstLeg;
        turned.secondLeg = turn * secondLeg;
        // With the axis reversed the angle can stay positive, and GetLength and GetPart work
        // unchanged.
        turned.axis.negate();
    }
    return turned;
}

std::vector<PkGePoint3d> KYxSeamPiece::GetPoints() const
{
    if (angle == 0)
        return {start, end};
    constexpr double kDeviation = 1e-5;
    const PkGeVector3d radius = start - center;
    return PkGeCircArc3d(center, axis, radius, radius.length(), 0, angle).getSamplePoints(kDeviation);
}

// --- Seams -----------------------------------------------------------------------------------------------------------

namespace {
// Where the outline of a face crosses a seam. How far a point is off the seam changes its sign there, or is 0. Beside
// the point that is given, if any, an edge may cross it twice.
template <class Offset, class Place>
void CollectMeetings(const KYxWeldFace& face, const Offset& getOffset, const Place& getPlace,
                     std::optional<PkGePoint3d> middle, std::vector<double>& places)
{
    // Places may come twice, as when two edges share a corner on the seam. FindStretches passes
    // over such repeats.
    for (const VYxEDGE& edge : vyx::get_all_edges(face.face)) {
        const auto getPoint = [&](double parameter) {
            return vyx::edge_rel_param_position(edge, parameter, &face.place);
        };
        // On a straight edge the ends are enough for the distance to a plane, which changes
        // evenly; a curve could cross and come back between them, hence the finer steps.
        const int steps = vyx::is_LinearEdge(edge) ? 1 : 64;
        std::vector<double> samples;
        for (int i = 0; i <= steps; ++i)
            samples.push_back(double(i) / steps);
        // A straight edge can cut a circle while both its ends lie outside. For radius 5 and an
        // edge 3 off the center, from -10 to 10, the ends are about 5.4 outside, but the nearest
        // point is 2 inside, so the crossings at -4 and 4 both show as changes of sign.
        if (const std::unique_ptr<PkGeCurve3d> curve = middle ? vyx::make_curve3d(edge) : nullptr) {
            double start = 0, end = 1;
            curve->getInterval(start, end);
            // The curve is that of the face itself, so the center goes back through the place; the
            // result is scaled to 0 to 1 like the other samples.
            const double nearest = (curve->paramOf(face.place.inverse() * *middle) - start) / (end - start);
            samples.insert(std::ranges::lower_bound(samples, std::clamp(nearest, 0., 1.)), std::clamp(nearest, 0., 1.));
        }
        for (size_t i = 0; i < samples.size(); ++i) {
            double from = samples[i];
            const PkGePoint3d point = getPoint(from);
            const double before = getOffset(point);
            if (std::abs(before) <= kSamePlace) {
                places.push_back(getPlace(point));
                continue;
            }
            // The last sample has no successor and counts only if it lies on the seam itself. A
            // product of 0 is left to the next sample, which is then on the seam.
            if (i + 1 == samples.size() || before * getOffset(getPoint(samples[i + 1])) >= 0)
                continue;
            double to = samples[i + 1];
            constexpr int kHalvings = 50;
            // Keeps the change of sign between from and to; from stays on the side on which the
            // sample was.
            for (int halving = 0; halving < kHalvings; ++halving) {
                const double half = (from + to) / 2;
                (before * getOffset(getPoint(half)) > 0 ? from : to) = half;
            }
            places.push_back(getPlace(getPoint(from)));
        }
    }
}

// The stretches between the places on which both faces reach into the corner.
template <class Test>
std::vector<KYxSeam::Span> FindStretches(std::vector<double>& places, double least, const Test& isInCorner)
{
    // Outlines cross the seam only at these places, so one probe in the middle speaks for the
    // whole interval. With places 0, 3, 5 and 9, and probes that hold at 1.5 and 4 but not at 7,
    // the result is one stretch from 0 to 5.
    std::ranges::sort(places);
    std::vector<KYxSeam::Span> stretches;
    bool goesOn = false;
    for (size_t i = 1; i < places.size(); ++i) {
        if (places[i] - places[i - 1] <= least)
            continue;
        const bool isIn = isInCorner((places[i] + places[i - 1]) / 2);
        if (isIn && goesOn)
            stretches.back().second = places[i];
        else if (isIn)
            stretches.emplace_back(places[i - 1], places[i]);
        goesOn = isIn;
    }
    return stretches;
}
} // namespace

// Two faces that are both round add nothing. The legs keep the order of the arguments, even though
// AddRound wants the flat face first.
void KYxSeam::Add(const KYxWeldFace& first, const KYxWeldFace& second)
{
    if (first.IsFlat() && second.IsFlat())
        AddStraight(first, second);
    else if (first.IsFlat())
        AddRound(first, second, true);
    else if (second.IsFlat())
        AddRound(second, first, false);
}

void KYxSeam::AddStraight(const KYxWeldFace& first, const KYxWeldFace& second)
{
    const PkGeVector3d firstNormal = first.GetNormal(), secondNormal = second.GetNormal();
    PkGeLine3d line;
    // Parallel planes have no line in common, and the seam stays as it was.
    if (!PkGePlane(first.GetPoint(), firstNormal).intersectWith(PkGePlane(second.GetPoint(), secondNormal), line))
        return;
    const PkGePoint3d origin = line.pointOnLine();
    const PkGeVector3d along = firstNormal.crossProduct(secondNormal).normal();
    // Each leg goes to where the other face looks.
    KYxSeamPiece piece{.firstLeg = along.crossProduct(firstNormal), .secondLeg = along.crossProduct(secondNormal)};
    if (piece.firstLeg.dotProduct(secondNormal) < 0)
        piece.firstLeg.negate();
    if (piece.secondLeg.dotProduct(firstNormal) < 0)
        piece.secondLeg.negate();

    std::vector<double> places;
    for (const KYxWeldFace* face : {&first, &second}) {
        // Lies in the face and at right angles to the line, so the offset along it is 0 just where
        // the outline meets the line.
        const PkGeVector3d aside = face->GetNormal().crossProduct(along);
        CollectMeetings(
            *face, [&](const PkGePoint3d& point) { return (point - origin).dotProduct(aside); },
            [&](const PkGePoint3d& point) { return (point - origin).dotProduct(along); }, {}, places);
    }
    // Probes a little inside each face, because the seam itself may be the border of one. Both
    // must have material there.
    const auto isInCorner = [&](double place) {
        const PkGePoint3d point = origin + along * place;
        return first.Has(point + piece.firstLeg * kBeside) && second.Has(point + piece.secondLeg * kBeside);
    };
    for (const auto& [from, to] : FindStretches(places, kSamePlace, isInCorner)) {
        piece.start = origin + along * from;
        piece.end = origin + along * to;
        m_pieces.push_back(piece);
    }
}

// The circle in which a shaft stands on a flat face, or in which that closes a bore.
void KYxSeam::AddRound(const KYxWeldFace& flat, const KYxWeldFace& round, bool isFlatFirst)
{
    vyx::SurfaceEquation circle = round.GetCylinder();
    const PkGeVector3d up = flat.GetNormal();
    // Only an axis at right angles to the flat face gives a circle.
    if (!circle.axis.isParallelTo(up))
        return;
    const PkGePlane plane(flat.GetPoint(), up);
    // From here on angles count about the normal of the flat face, as the pieces do with their
    // axis.
    circle.axis = up;
    circle.origin = plane.closestPointTo(circle.origin);

    const auto getPlace = [&](const PkGePoint3d& point) { return circle.GetAngle(point); };
    std::vector<double> places;
    CollectMeetings(
        flat, [&](const PkGePoint3d& point) { return point.distanceTo(circle.origin) - circle.radius; }, getPlace,
        circle.origin, places);
    CollectMeetings(
        round, [&](const PkGePoint3d& point) { return plane.signedDistanceTo(point); }, getPlace, {}, places);
    const double start = places.empty() ? 0 : std::ranges::min(places);
    // Closes the round, so that a circle without any crossing is still probed, as one interval
    // from 0 to a full turn.
    places.insert(places.end(), {start, start + kFullTurn});
    // The flat face lies around a shaft but inside the mouth of a bore, so there the leg goes
    // towards the axis.
    const double outwards = round.IsBore() ? -1 : 1;
    // Places are angles here, so the tolerance is divided by the radius.
    std::vector<Span> stretches = FindStretches(places, kSamePlace / circle.radius, [&](double place) {
        const PkGeVector3d way = circle.GetDirection(place);
        const PkGePoint3d point = circle.origin + way * circle.radius;
        return flat.Has(point + way * (outwards * kBeside)) && round.Has(point + up * kBeside);
    });
    // The cut at the start is arbitrary when the seam runs across it. Stretches from 1 to 2 and
    // from 5 to 7.28 become one from -1.28 to 2. A full circle is a single stretch and stays
    // whole.
    if (stretches.size() > 1 && stretches.front().first == start && stretches.back().second == start + kFullTurn) {
        stretches.front().first = stretches.back().first - kFullTurn; // it goes on there
        stretches.pop_back();
    }
    for (const auto& [from, to] : stretches) {
        const PkGeVector3d way = circle.GetDirection(from), leg = way * outwards;
        m_pieces.push_back({.start = circle.origin + way * circle.radius,
                            .end = circle.origin + circle.GetDirection(to) * circle.radius,
                            .firstLeg = isFlatFirst ? leg : up,
                            .secondLeg = isFlatFirst ? up : leg,
                            .center = circle.origin,
                            .axis = up,
                            .angle = to - from});
    }
}

// Arcs of the curve become chords too, and the pieces have no legs.
void KYxSeam::Add(const PkGeCurve3d& curve)
{
    constexpr double kDeviation = 1e-5;
    const std::vector<PkGePoint3d> points = curve.getSamplePoints(kDeviation);
    for (size_t i = 1; i < points.size(); ++i)
        m_pieces.push_back({.start = points[i - 1], .end = points[i]});
}

// Grows a chain at both its ends. When nothing meets it, the next loose piece is put at the back
// and leaves a gap there.
void KYxSeam::Join(bool isFlipped)
{
    std::vector<KYxSeamPiece> loose = std::exchange(m_pieces, {});
    while (!loose.empty()) {
        // What goes on where the others end, or before they begin; or else what comes next.
        const auto meets = [&](const KYxSeamPiece& each) {
            return !m_pieces.empty() &&
                   (AreSame(each.start, m_pieces.back().end) || AreSame(each.end, m_pieces.back().end) ||
                    AreSame(each.start, m_pieces.front().start) || AreSame(each.end, m_pieces.front().start));
        };
        const auto found = std::ranges::find_if(loose, meets);
        const bool isMet = found != loose.end();
        const auto next = isMet ? found : loose.begin();
        const KYxSeamPiece piece = *next;
        loose.erase(next);
        // isMet comes first because the chain is still empty for the first piece.
        if (!isMet || AreSame(piece.start, m_pieces.back().end))
            m_pieces.push_back(piece);
        else if (AreSame(piece.end, m_pieces.back().end))
            m_pieces.push_back(piece.Turned());
        else
            m_pieces.insert(m_pieces.begin(), AreSame(piece.end, m_pieces.front().start) ? piece : piece.Turned());
    }
    if (!isFlipped)
        return;
    // Order and direction must both change, or the ends would no longer meet.
    std::ranges::reverse(m_pieces);
    std::ranges::transform(m_pieces, m_pieces.begin(), &KYxSeamPiece::Turned);
}

// Compares just the two outer ends; gaps in between go unnoticed.
bool KYxSeam::IsClosed() const
{
    return !m_pieces.empty() && AreSame(m_pieces.front().start, m_pieces.back().end);
}

double KYxSeam::GetLength() const
{
    double length = 0;
    for (const KYxSeamPiece& piece : m_pieces)
        length += piece.GetLength();
    return length;
}

// A plane through the joint of two pieces is reported by both, and one that touches an arc gives
// the same place twice.
std::vector<double> KYxSeam::FindCrossings(const PkGePlane& plane) const
{
    std::vector<double> crossings;
    double passed = 0;
    for (const KYxSeamPiece& piece : m_pieces) {
        const double length = piece.GetLength();
        std::vector<double> places;
        if (piece.angle == 0) {
            const double start = plane.signedDistanceTo(piece.start), end = plane.signedDistanceTo(piece.end);
            // The distance changes evenly along the piece: with length 10 and distances 2 and -3
            // the place is 10 * 2 / 5 = 4. A piece parallel to the plane has none.
            if (std::abs(start - end) > kSamePlace)
                places.push_back(length * start / (start - end));
        } else {
            const PkGeVector3d radius = piece.start - piece.center;
            // At an angle t the distance to the plane is that of the center plus ahead * cos t +
            // aside * sin t, which is one cosine of height reach. With the center at -1, ahead 2
            // and aside 0, the cosine is 0.5, and the crossings are at 60 and 300 degrees.
            const double ahead = radius.dotProduct(plane.normal()),
                         aside = piece.axis.crossProduct(radius).dotProduct(plane.normal()),
                         reach = std::hypot(ahead, aside), cosine = -plane.signedDistanceTo(piece.center) / reach;
            for (const double way : {-1, 1})
                if (reach > kSamePlace && std::abs(cosine) <= 1) {
                    // The sum can be as low as minus one turn; the two turns added keep it
                    // positive, since fmod would keep a minus sign.
                    const double angle =
                        std::fmod(std::atan2(aside, ahead) + way * std::acos(cosine) + 2 * kFullTurn, kFullTurn);
                    places.push_back(angle * radius.length());
                }
            std::ranges::sort(places);
        }
        for (const double place : places)
            if (place >= -kSamePlace && place <= length + kSamePlace)
                crossings.push_back(passed + place);
        passed += length;
    }
    return crossings;
}

// Each piece is clipped in its own lengths: of two pieces of 10, the span from 8 to 15 takes 8 to
// 10 of the first and 0 to 5 of the second. What reaches beyond the seam is cut off, and slivers
// are dropped.
std::vector<KYxSeamPiece> KYxSeam::GetPieces(const Span& span) const
{
    std::vector<KYxSeamPiece> pieces;
    double passed = 0;
    for (const KYxSeamPiece& piece : m_pieces) {
        const double length = piece.GetLength(), from = std::max(span.first - passed, 0.),
                     to = std::min(span.second - passed, length);
        passed += length;
        if (to - from > kSamePlace)
            pieces.push_back(piece.GetPart(from, to));
    }
    return pieces;
}
