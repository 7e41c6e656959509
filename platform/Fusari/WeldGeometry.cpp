#include "Fusari/WeldGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Loft.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {
constexpr double kNothing = vyx::get_resabs(), kAllAround = 2 * std::numbers::pi;
} // namespace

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

namespace {
PkGeVector3d GetWay(const KYxSeamPiece& piece)
{
    return (piece.end - piece.start).normal();
}

// Empty when the bead is shorter than its corners need.
VYxBODY FillToCorners(const KYxSeamPiece& piece, std::span<const PkGePoint3d> corners, const VYxMaker& maker,
                      const KYxSeamPiece* before, const KYxSeamPiece* next)
{
    const PkGeVector3d way = GetWay(piece), length = piece.end - piece.start;
    const auto getShift = [&](const PkGePoint3d& corner, const KYxSeamPiece* neighbour) { // into the halving plane
        PkGeVector3d normal = neighbour ? way + GetWay(*neighbour) : way;
        if (way.dotProduct(normal) <= kNothing) // back again
            normal = way;
        return way * -((corner - piece.start).dotProduct(normal) / way.dotProduct(normal));
    };
    std::vector<PkGePoint3d> from, to;
    for (const PkGePoint3d& corner : corners) {
        from.push_back(corner + getShift(corner, before));
        to.push_back(corner + length + getShift(corner, next));
        if ((to.back() - from.back()).dotProduct(way) <= kNothing)
            return {};
    }
    std::vector<vyx::OutlineCurve> outlines[2];
    for (size_t i = 0; i < from.size(); ++i) {
        const size_t other = (i + 1) % from.size();
        const std::string side = "side" + std::to_string(i + 1);
        outlines[0].push_back({std::make_shared<PkGeLineSeg3d>(from[i], from[other]), side});
        outlines[1].push_back({std::make_shared<PkGeLineSeg3d>(to[i], to[other]), side});
    }
    return vyx::create_loft(outlines[0], outlines[1], maker, true);
}
} // namespace

VYxBODY KYxWeldGeometry::Fill(const KYxSeamPiece& piece, const Bead& bead, const VYxMaker& maker,
                              const KYxSeamPiece* before, const KYxSeamPiece* next)
{
    const PkGePoint3d corners[] = {piece.start, piece.start + piece.firstLeg * bead.firstLeg,
                                   piece.start + piece.secondLeg * bead.secondLeg};
    if (piece.angle == 0 && bead.bulge == 0 && (before || next))
        if (const VYxBODY body = FillToCorners(piece, corners, maker, before, next))
            return body;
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
            std::abs(there.signedDistanceTo(vyx::plane_point(face))) <= kNothing &&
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
    if (width <= kNothing || !second.GetNormal().isEqualTo(-normal) || std::abs(slope) <= kNothing)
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
        return std::pair(std::round(piece.GetLength() / kNothing), piece.start.z + piece.end.z);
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
            const bool isAcross =
                std::abs(getHeight(0) - getHeight(1)) <= kNothing && std::abs(getHeight(0) - getHeight(2)) <= kNothing;
            isRegular = isRegular && (vyx::is_LinearEdge(edge) || (vyx::is_CircularEdge(edge) && isAcross));
            if (!isAcross)
                continue;
            const auto getTurn = [&](int from, int to) {
                return std::fmod(cylinder.GetAngle(points[to]) - cylinder.GetAngle(points[from]) + kAllAround,
                                 kAllAround);
            };
            const bool isClosed = points[0].distanceTo(points[2]) <= kNothing, isAhead = getTurn(0, 1) < getTurn(0, 2);
            const double turn = isClosed ? kAllAround : isAhead ? getTurn(0, 2) : getTurn(2, 0);
            if (turn > loop.turn) {
                loop.turn = turn;
                loop.start = cylinder.GetAngle(points[isClosed || isAhead ? 0 : 2]);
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
        return loop.bottom > outline.bottom + kNothing && loop.top < outline.top - kNothing;
    });
    return outline.top - outline.bottom <= kNothing || (hasHole && !ignoresInternalLoops) ? std::nullopt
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
    if (!there.axis.isParallelTo(here.axis) || shift.crossProduct(here.axis).length() > kNothing ||
        std::abs(here.radius - there.radius) <= kNothing || first.IsBore() == isFirstInside ||
        second.IsBore() != isFirstInside)
        return {};
    const auto one = MeasureRound(first, here, gap.ignoresInternalLoops),
               other = MeasureRound(second, here, gap.ignoresInternalLoops);
    if (!one || !other)
        return {};

    const double bottom = std::max(one->bottom, other->bottom), top = std::min(one->top, other->top);
    const double ahead = std::fmod(other->start - one->start + kAllAround, kAllAround);
    const bool isOtherAhead = one->turn >= kAllAround || (other->turn < kAllAround && ahead < one->turn);
    const double start = isOtherAhead ? other->start : one->start;
    const auto getRest = [&](const RoundOutline& outline) { // of its turn, from there on
        return outline.turn >= kAllAround ? kAllAround
                                          : outline.turn - std::fmod(start - outline.start + kAllAround, kAllAround);
    };
    const double turn = std::min(getRest(*one), getRest(*other));
    if (top - bottom <= kNothing || turn <= kNothing)
        return {};

    const PkGeVector3d way = here.GetDirection(start);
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
                     .end = center + here.GetDirection(start + turn) * here.radius,
                     .center = center,
                     .axis = here.axis,
                     .angle = turn},
            .area = std::abs(here.radius - there.radius) * (firstTop - firstBottom + secondTop - secondBottom) / 2};
}
