#include "Fusari/WeldGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Loft.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {
constexpr double kSamePlace = 1e-6, kBeside = 1e-4, kFullTurn = 2 * M_PI;

bool AreSame(const PkGePoint3d& one, const PkGePoint3d& other)
{
    return one.distanceTo(other) <= kSamePlace;
}

// About the axis, from the major direction on: 0 to a full turn.
double GetAngle(const vyx::SurfaceEquation& cylinder, const PkGePoint3d& point)
{
    const PkGeVector3d way = point - cylinder.origin, aside = cylinder.axis.crossProduct(cylinder.major);
    const double angle = std::atan2(way.dotProduct(aside), way.dotProduct(cylinder.major));
    return angle < 0 ? angle + kFullTurn : angle;
}

PkGeVector3d GetDirection(const vyx::SurfaceEquation& cylinder, double angle)
{
    return cylinder.major * std::cos(angle) + cylinder.axis.crossProduct(cylinder.major) * std::sin(angle);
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

vyx::SurfaceEquation KYxWeldFace::GetCylinder() const
{
    vyx::SurfaceEquation cylinder = vyx::get_surface_equation(face);
    cylinder.origin = place * cylinder.origin;
    cylinder.axis = (place * cylinder.axis).normal();
    cylinder.major = (place * cylinder.major).normal();
    return cylinder;
}

bool KYxWeldFace::IsBore() const
{
    const vyx::SurfaceEquation cylinder = vyx::get_surface_equation(face);
    const PkGePoint3d point = vyx::average_point(face);
    return vyx::face_normal(face, point).dotProduct(point - cylinder.origin) < 0;
}

bool KYxWeldFace::Has(const PkGePoint3d& point) const
{
    return vyx::is_point_on_face(place.inverse() * point, face);
}

// --- Pieces of seams -------------------------------------------------------------------------------------------------

double KYxSeamPiece::GetLength() const
{
    return angle == 0 ? start.distanceTo(end) : angle * start.distanceTo(center);
}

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
    const PkGeMatrix3d turn = PkGeMatrix3d().setToRotation(angle, axis);
    if (angle != 0) {
        turned.firstLeg = turn * firstLeg;
        turned.secondLeg = turn * secondLeg;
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
    for (const VYxEDGE& edge : vyx::get_all_edges(face.face)) {
        const auto getPoint = [&](double parameter) {
            return vyx::edge_rel_param_position(edge, parameter, &face.place);
        };
        const int steps = vyx::is_LinearEdge(edge) ? 1 : 64;
        std::vector<double> samples;
        for (int i = 0; i <= steps; ++i)
            samples.push_back(double(i) / steps);
        if (const std::unique_ptr<PkGeCurve3d> curve = middle ? vyx::make_curve3d(edge) : nullptr) {
            double start = 0, end = 1;
            curve->getInterval(start, end);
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
            if (i + 1 == samples.size() || before * getOffset(getPoint(samples[i + 1])) >= 0)
                continue;
            double to = samples[i + 1];
            constexpr int kHalvings = 50;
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
        const PkGeVector3d aside = face->GetNormal().crossProduct(along);
        CollectMeetings(
            *face, [&](const PkGePoint3d& point) { return (point - origin).dotProduct(aside); },
            [&](const PkGePoint3d& point) { return (point - origin).dotProduct(along); }, {}, places);
    }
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
    if (!circle.axis.isParallelTo(up))
        return;
    const PkGePlane plane(flat.GetPoint(), up);
    circle.axis = up;
    circle.origin = plane.closestPointTo(circle.origin);

    const auto getPlace = [&](const PkGePoint3d& point) { return GetAngle(circle, point); };
    std::vector<double> places;
    CollectMeetings(
        flat, [&](const PkGePoint3d& point) { return point.distanceTo(circle.origin) - circle.radius; }, getPlace,
        circle.origin, places);
    CollectMeetings(
        round, [&](const PkGePoint3d& point) { return plane.signedDistanceTo(point); }, getPlace, {}, places);
    const double start = places.empty() ? 0 : std::ranges::min(places);
    places.insert(places.end(), {start, start + kFullTurn});
    const double outwards = round.IsBore() ? -1 : 1;
    std::vector<Span> stretches = FindStretches(places, kSamePlace / circle.radius, [&](double place) {
        const PkGeVector3d way = GetDirection(circle, place);
        const PkGePoint3d point = circle.origin + way * circle.radius;
        return flat.Has(point + way * (outwards * kBeside)) && round.Has(point + up * kBeside);
    });
    if (stretches.size() > 1 && stretches.front().first == start && stretches.back().second == start + kFullTurn) {
        stretches.front().first = stretches.back().first - kFullTurn; // it goes on there
        stretches.pop_back();
    }
    for (const auto& [from, to] : stretches) {
        const PkGeVector3d way = GetDirection(circle, from), leg = way * outwards;
        m_pieces.push_back({.start = circle.origin + way * circle.radius,
                            .end = circle.origin + GetDirection(circle, to) * circle.radius,
                            .firstLeg = isFlatFirst ? leg : up,
                            .secondLeg = isFlatFirst ? up : leg,
                            .center = circle.origin,
                            .axis = up,
                            .angle = to - from});
    }
}

void KYxSeam::Add(const PkGeCurve3d& curve)
{
    constexpr double kDeviation = 1e-5;
    const std::vector<PkGePoint3d> points = curve.getSamplePoints(kDeviation);
    for (size_t i = 1; i < points.size(); ++i)
        m_pieces.push_back({.start = points[i - 1], .end = points[i]});
}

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
        if (!isMet || AreSame(piece.start, m_pieces.back().end))
            m_pieces.push_back(piece);
        else if (AreSame(piece.end, m_pieces.back().end))
            m_pieces.push_back(piece.Turned());
        else
            m_pieces.insert(m_pieces.begin(), AreSame(piece.end, m_pieces.front().start) ? piece : piece.Turned());
    }
    if (!isFlipped)
        return;
    std::ranges::reverse(m_pieces);
    std::ranges::transform(m_pieces, m_pieces.begin(), &KYxSeamPiece::Turned);
}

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

std::optional<double> KYxSeam::FindCrossing(const PkGePlane& plane) const
{
    double passed = 0;
    for (const KYxSeamPiece& piece : m_pieces) {
        const double length = piece.GetLength();
        std::vector<double> places;
        if (piece.angle == 0) {
            const double start = plane.signedDistanceTo(piece.start), end = plane.signedDistanceTo(piece.end);
            if (std::abs(start - end) > kSamePlace)
                places.push_back(length * start / (start - end));
        } else {
            const PkGeVector3d radius = piece.start - piece.center;
            const double ahead = radius.dotProduct(plane.normal()),
                         aside = piece.axis.crossProduct(radius).dotProduct(plane.normal()),
                         reach = std::hypot(ahead, aside), cosine = -plane.signedDistanceTo(piece.center) / reach;
            for (const double way : {-1, 1})
                if (reach > kSamePlace && std::abs(cosine) <= 1) {
                    const double angle =
                        std::fmod(std::atan2(aside, ahead) + way * std::acos(cosine) + 2 * kFullTurn, kFullTurn);
                    places.push_back(angle * radius.length());
                }
            std::ranges::sort(places);
        }
        for (const double place : places)
            if (place >= -kSamePlace && place <= length + kSamePlace)
                return passed + place;
        passed += length;
    }
    return std::nullopt;
}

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

// --- Beads -----------------------------------------------------------------------------------------------------------

namespace {
double GetHalfWidth(const KYxWeldGeometry::Bead& bead, double angle) // of the face between the ends of the legs
{
    const auto& [first, second, bulge] = bead;
    return std::sqrt(first * first + second * second - 2 * first * second * std::cos(angle)) / 2;
}
} // namespace

double KYxWeldGeometry::Bead::GetArea(double angle) const
{
    const double triangle = firstLeg * secondLeg * std::sin(angle) / 2;
    if (bulge == 0)
        return triangle;
    const double half = GetHalfWidth(*this, angle), height = std::abs(bulge),
                 radius = (half * half + height * height) / (2 * height), turn = 4 * std::atan(height / half);
    return triangle + std::copysign(radius * radius * (turn - std::sin(turn)) / 2, bulge);
}

double KYxWeldGeometry::Bead::GetLargestBulge(double angle) const
{
    const double half = GetHalfWidth(*this, angle);
    const auto getCorner = [&](double leg, double other) { // between a leg and the face
        return std::acos((leg * leg + 4 * half * half - other * other) / (4 * leg * half));
    };
    const double first = getCorner(firstLeg, secondLeg), second = getCorner(secondLeg, firstLeg);
    return half * std::tan((bulge < 0 ? std::min(first, second) : M_PI - std::max(first, second)) / 2);
}

VYxBODY KYxWeldGeometry::Fill(const KYxSeamPiece& piece, const Bead& bead, const VYxMaker& maker)
{
    const PkGePoint3d corners[] = {piece.start, piece.start + piece.firstLeg * bead.firstLeg,
                                   piece.start + piece.secondLeg * bead.secondLeg};
    if (piece.angle == 0 && bead.bulge == 0)
        return vyx::create_prism(corners, piece.end - piece.start, maker);

    std::shared_ptr<const PkGeCurve3d> face = std::make_shared<PkGeLineSeg3d>(corners[1], corners[2]);
    if (bead.bulge != 0) {
        const PkGePoint3d middle = corners[1] + (corners[2] - corners[1]) / 2;
        const PkGeVector3d width = corners[2] - corners[1], normal = piece.firstLeg.crossProduct(piece.secondLeg),
                           outwards = width.crossProduct(normal).normal();
        const double half = width.length() / 2, radius = (half * half + bead.bulge * bead.bulge) / (2 * bead.bulge);
        const PkGePoint3d center = middle + outwards * (bead.bulge - radius);
        face = std::make_shared<PkGeCircArc3d>(center, normal * (bead.bulge > 0 ? 1 : -1), corners[1] - center,
                                               std::abs(radius), 0, 4 * std::atan(std::abs(bead.bulge) / half));
    }
    const std::vector<vyx::OutlineCurve> outline{{std::make_shared<PkGeLineSeg3d>(corners[0], corners[1]), "side1"},
                                                 {face, "side2"},
                                                 {std::make_shared<PkGeLineSeg3d>(corners[2], corners[0]), "side3"}};
    if (piece.angle == 0)
        return vyx::create_extrusion({&outline, 1}, piece.end - piece.start, maker);
    constexpr double kDeviation = 1e-3;
    const PkGeVector3d radius = piece.start - piece.center;
    for (const PkGePoint3d& point : face->getSamplePoints(kDeviation))
        if ((point - piece.center).dotProduct(radius) <= 0)
            return {}; // a bore has no room for it
    return vyx::create_revolution(outline, piece.center, piece.axis, piece.angle, maker);
}

// --- Fillings --------------------------------------------------------------------------------------------------------

namespace {
using Outline = std::vector<vyx::OutlineCurve>;

Outline MakeOutline(const VYxLOOP& loop, const PkGeMatrix3d& place, const char* side)
{
    Outline outline;
    for (const VYxEDGE& edge : vyx::get_all_edges(loop)) {
        std::shared_ptr<PkGeCurve3d> curve = vyx::make_curve3d(edge);
        if (!curve)
            return {};
        curve->transformBy(place);
        outline.push_back({std::move(curve), side + std::to_string(outline.size() + 1)});
    }
    return outline;
}

// The one around the face comes first.
std::vector<Outline> MakeOutlines(const KYxWeldFace& face)
{
    std::vector<VYxLOOP> loops = vyx::get_all_loops(face.face);
    std::ranges::stable_sort(loops, std::greater(), [](const VYxLOOP& loop) {
        const BBox box = vyx::get_entity_box(loop);
        return (box.Max() - box.Min()).length();
    });
    std::vector<Outline> outlines;
    for (const VYxLOOP& loop : loops)
        outlines.push_back(MakeOutline(loop, face.place, outlines.empty() ? "side" : "hole"));
    return outlines;
}

// The face that the solid has in the plane of the other; of several the largest one.
KYxWeldFace FindFaceIn(const VYxBODY& solid, const KYxWeldFace& plane)
{
    KYxWeldFace found;
    double size = 0;
    const PkGePlane there(plane.GetPoint(), plane.GetNormal());
    for (const VYxFACE& face : vyx::get_all_faces(solid)) {
        const BBox box = vyx::get_entity_box(face);
        if (vyx::is_PlanarFace(face) && vyx::plane_normal(face).isParallelTo(there.normal()) &&
            std::abs(there.signedDistanceTo(vyx::plane_point(face))) <= kSamePlace &&
            (box.Max() - box.Min()).length() > size) {
            found.face = face;
            size = (box.Max() - box.Min()).length();
        }
    }
    return found;
}
} // namespace

VYxBODY KYxWeldGeometry::Fill(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap,
                              const VYxMaker& maker)
{
    const PkGeVector3d normal = first.GetNormal();
    const double width = (second.GetPoint() - first.GetPoint()).dotProduct(normal);
    const PkGeVector3d direction = gap.direction.isZeroLength() ? normal : gap.direction;
    const double slope = direction.dotProduct(normal);
    if (width <= kSamePlace || !second.GetNormal().isEqualTo(-normal) || std::abs(slope) <= kSamePlace)
        return {};

    std::vector<Outline> here = MakeOutlines(first), there = MakeOutlines(second);
    const auto keepOuter = [](std::vector<Outline>& outlines) {
        outlines.resize(std::min(outlines.size(), size_t(1)));
    };
    if (gap.ignoresInternalLoops) {
        keepOuter(here);
        keepOuter(there);
    }
    if (here.empty() || there.empty())
        return {};
    // What is seen of both faces, looking along the direction.
    const PkGeVector3d across = direction * (width / slope);
    const auto seeBoth = [&] {
        const VYxBODY before = vyx::create_extrusion(here, across, maker),
                      behind = vyx::create_extrusion(there, -across, maker);
        return vyx::combine(before, behind, vyx::BooleanOp::Intersect);
    };
    if (!gap.isFullFirst && !gap.isFullSecond)
        return seeBoth();

    const std::vector<Outline> holesHere(here.begin() + 1, here.end()), holesThere(there.begin() + 1, there.end());
    const bool areBothFull = gap.isFullFirst && gap.isFullSecond;
    if (!areBothFull) { // one end is as far as both are seen
        const KYxWeldFace end = FindFaceIn(seeBoth(), gap.isFullFirst ? second : first);
        if (!end.face)
            return {};
        (gap.isFullFirst ? there : here) = MakeOutlines(end);
    }
    VYxBODY filling = vyx::create_loft(here.front(), there.front(), maker);
    const PkGeVector3d shift =
        areBothFull ? second.place * vyx::average_point(second.face) - first.place * vyx::average_point(first.face)
                    : across;
    const auto drill = [&](const Outline& hole, const PkGeVector3d& way) {
        const std::vector<Outline> outline{hole};
        if (filling)
            filling = vyx::combine(filling, vyx::create_extrusion(outline, way, maker), vyx::BooleanOp::Subtract);
    };
    for (const Outline& hole : holesHere)
        drill(hole, shift);
    for (const Outline& hole : holesThere)
        drill(hole, -shift);
    return filling;
}

KYxSeamPiece KYxWeldGeometry::FindLongestEdge(const VYxBODY& filling, const KYxWeldFace& face)
{
    const PkGePlane plane(face.GetPoint(), face.GetNormal());
    KYxSeamPiece longest;
    const auto getRank = [](const KYxSeamPiece& piece) {
        return std::pair(std::round(piece.GetLength() / kSamePlace), piece.start.z + piece.end.z);
    };
    for (const VYxEDGE& edge : vyx::get_all_edges(filling)) {
        const KYxSeamPiece piece{vyx::edge_start_position(edge), vyx::edge_end_position(edge)};
        if (vyx::is_LinearEdge(edge) && plane.isOn(piece.start) && plane.isOn(piece.end) &&
            getRank(piece) > getRank(longest))
            longest = piece;
    }
    return longest;
}

// --- Rings -----------------------------------------------------------------------------------------------------------

namespace {
// How far a round face goes, when it has no other edges than circles and lines along its axis.
struct RoundOutline
{
    double bottom = std::numeric_limits<double>::max(), top = -bottom; // along the axis
    double start = 0, turn = 0;                                        // about it
};

std::optional<RoundOutline> MeasureRound(const KYxWeldFace& face, const vyx::SurfaceEquation& cylinder,
                                         bool ignoresInternalLoops)
{
    std::vector<RoundOutline> loops;
    for (const VYxLOOP& each : vyx::get_all_loops(face.face)) {
        RoundOutline loop;
        bool isRegular = true;
        for (const VYxEDGE& edge : vyx::get_all_edges(each)) {
            const PkGePoint3d points[] = {vyx::edge_start_position(edge, &face.place),
                                          vyx::edge_mid_position(edge, &face.place),
                                          vyx::edge_end_position(edge, &face.place)};
            const auto getHeight = [&](int i) { return (points[i] - cylinder.origin).dotProduct(cylinder.axis); };
            for (const int i : {0, 1, 2}) {
                loop.bottom = std::min(loop.bottom, getHeight(i));
                loop.top = std::max(loop.top, getHeight(i));
            }
            const bool isAcross = std::abs(getHeight(0) - getHeight(1)) <= kSamePlace &&
                                  std::abs(getHeight(0) - getHeight(2)) <= kSamePlace;
            isRegular = isRegular && (vyx::is_LinearEdge(edge) || (vyx::is_CircularEdge(edge) && isAcross));
            if (!isAcross)
                continue;
            const auto getTurn = [&](int from, int to) {
                return std::fmod(GetAngle(cylinder, points[to]) - GetAngle(cylinder, points[from]) + kFullTurn,
                                 kFullTurn);
            };
            const bool isClosed = AreSame(points[0], points[2]), isAhead = getTurn(0, 1) < getTurn(0, 2);
            const double turn = isClosed ? kFullTurn : isAhead ? getTurn(0, 2) : getTurn(2, 0);
            if (turn > loop.turn) {
                loop.turn = turn;
                loop.start = GetAngle(cylinder, points[isClosed || isAhead ? 0 : 2]);
            }
        }
        if (isRegular)
            loops.push_back(loop);
        else if (!ignoresInternalLoops)
            return {};
    }
    RoundOutline outline;
    for (const RoundOutline& loop : loops) {
        outline.bottom = std::min(outline.bottom, loop.bottom);
        outline.top = std::max(outline.top, loop.top);
        if (loop.turn > outline.turn) {
            outline.turn = loop.turn;
            outline.start = loop.start;
        }
    }
    const bool hasHole = std::ranges::any_of(loops, [&](const RoundOutline& loop) {
        return loop.bottom > outline.bottom + kSamePlace && loop.top < outline.top - kSamePlace;
    });
    return outline.top - outline.bottom <= kSamePlace || (hasHole && !ignoresInternalLoops) ? std::nullopt
                                                                                            : std::optional(outline);
}
} // namespace

auto KYxWeldGeometry::FillRing(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap,
                               const VYxMaker& maker) -> Ring
{
    vyx::SurfaceEquation here = first.GetCylinder();
    const vyx::SurfaceEquation there = second.GetCylinder();
    if (here.axis.z < 0)
        here.axis.negate();
    const bool isFirstInside = here.radius < there.radius;
    const PkGeVector3d shift = there.origin - here.origin;
    if (!there.axis.isParallelTo(here.axis) || shift.crossProduct(here.axis).length() > kSamePlace ||
        std::abs(here.radius - there.radius) <= kSamePlace || first.IsBore() == isFirstInside ||
        second.IsBore() != isFirstInside)
        return {};
    const auto one = MeasureRound(first, here, gap.ignoresInternalLoops),
               other = MeasureRound(second, here, gap.ignoresInternalLoops);
    if (!one || !other)
        return {};

    const double bottom = std::max(one->bottom, other->bottom), top = std::min(one->top, other->top);
    const double ahead = std::fmod(other->start - one->start + kFullTurn, kFullTurn);
    const bool isOtherAhead = one->turn >= kFullTurn || (other->turn < kFullTurn && ahead < one->turn);
    const double start = isOtherAhead ? other->start : one->start;
    const auto getRest = [&](const RoundOutline& outline) { // of its turn, from there on
        return outline.turn >= kFullTurn ? kFullTurn
                                         : outline.turn - std::fmod(start - outline.start + kFullTurn, kFullTurn);
    };
    const double turn = std::min(getRest(*one), getRest(*other));
    if (top - bottom <= kSamePlace || turn <= kSamePlace)
        return {};

    const PkGeVector3d way = GetDirection(here, start);
    const auto getPoint = [&](double radius, double height) { return here.origin + way * radius + here.axis * height; };
    const double firstBottom = gap.isFullFirst ? one->bottom : bottom, firstTop = gap.isFullFirst ? one->top : top,
                 secondBottom = gap.isFullSecond ? other->bottom : bottom,
                 secondTop = gap.isFullSecond ? other->top : top;
    const PkGePoint3d corners[] = {getPoint(here.radius, firstBottom), getPoint(here.radius, firstTop),
                                   getPoint(there.radius, secondTop), getPoint(there.radius, secondBottom)};
    std::vector<vyx::OutlineCurve> outline;
    for (size_t i = 0; i < std::size(corners); ++i)
        outline.push_back({std::make_shared<PkGeLineSeg3d>(corners[i], corners[(i + 1) % std::size(corners)]),
                           "side" + std::to_string(i + 1)});
    const PkGePoint3d center = here.origin + here.axis * firstTop;
    return {.filling = vyx::create_revolution(outline, here.origin, here.axis, turn, maker),
            .edge = {.start = corners[1],
                     .end = center + GetDirection(here, start + turn) * here.radius,
                     .center = center,
                     .axis = here.axis,
                     .angle = turn},
            .area = std::abs(here.radius - there.radius) * (firstTop - firstBottom + secondTop - secondBottom) / 2};
}
