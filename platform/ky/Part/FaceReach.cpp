#include "ky/Part/FaceReach.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Structure.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Sketch/ByEye.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {
// Of which the face is a piece, or which it is. None: it isn't among them.
VYxFACE FindWhole(const std::vector<VYxFACE>& made, const _GeomId& face)
{
    const auto whole =
        std::ranges::find_if(made, [&](const VYxFACE& each) { return vyx::is_piece_of(face, each.GetId()); });
    return whole == made.end() ? VYxFACE() : *whole;
}

// Where a side would meet what lies beyond the fillet at its end. None when that edge isn't the arc of one.
std::optional<PkGePoint3d> FindCorner(const VYxFACE& side, const VYxVERTEX& end, const VYxEDGE& fillet)
{
    constexpr double kFarthest = 1.5; // of the fillet's width: the sides of a round end meet farther away, or nowhere
    const std::vector<VYxFACE> around = vyx::get_all_faces(fillet);
    if (!vyx::is_PlanarFace(side) || !vyx::is_CircularEdge(fillet) || std::ranges::count(around, side))
        return {};
    const VYxVERTEX start = vyx::get_start_vertex(fillet), other = start == end ? vyx::get_end_vertex(fillet) : start;
    const PkGePoint3d from = vyx::get_position(end);
    const PkGeLine3d onward(from, vyx::plane_normal(side).crossProduct(vyx::get_curve_equation(fillet).axis));
    for (const VYxFACE& beyond : vyx::get_all_faces(other))
        if (!std::ranges::count(around, beyond))
            for (const PkGePoint3d& corner : VYxSurface(beyond).intersectWith(onward))
                if (corner.distanceTo(from) < kFarthest * vyx::get_position(other).distanceTo(from))
                    return corner;
    return {};
}

// Its corners and the middles of its round edges: so a pin that only gets thicker hasn't gone elsewhere. A side goes on
// below its fillets, which may get another radius.
std::vector<PkGePoint3d> FindPlaces(const VYxFACE& face)
{
    std::vector<PkGePoint3d> places;
    for (const VYxVERTEX& end : vyx::get_all_vertices(face))
        for (const VYxEDGE& edge : vyx::get_all_edges(end))
            if (const std::optional<PkGePoint3d> corner = FindCorner(face, end, edge))
                places.push_back(*corner);
    for (const VYxEDGE& edge : vyx::get_all_edges(face)) {
        const PkGePoint3d start = vyx::edge_start_position(edge);
        if (vyx::get_start_vertex(edge) == vyx::get_end_vertex(edge))
            places.push_back(start + (vyx::edge_mid_position(edge) - start) / 2);
        else
            places.insert(places.end(), {start, vyx::edge_end_position(edge)});
    }
    return places;
}

// A wall that stands on the face may lean, and then reaches farther the higher it is: only its foot counts.
bool StandsBefore(const VYxFACE& face, const PkGePoint3d& place)
{
    return vyx::is_PlanarFace(face) &&
           (place - vyx::plane_point(face)).dotProduct(vyx::plane_normal(face)) > PkGeContext::gTol.equalPoint();
}

// From where it begins, going around the solid.
std::pair<PkGePoint3d, PkGePoint3d> FindEnds(const kyx::FaceSide& side, const PkGeVector3d& along)
{
    PkGePoint3d start = side.reach.from, end = side.reach.to;
    if (along.x < 0)
        std::swap(start.x, end.x);
    if (along.y < 0)
        std::swap(start.y, end.y);
    end.z = start.z;
    return {start, end};
}

// The edges along which a side meets the next ones around the solid.
std::vector<VYxEDGE> FindUprights(const VYxFACE& side, const PkGeVector3d& up)
{
    std::vector<VYxEDGE> edges = vyx::get_all_edges(side);
    std::erase_if(edges, [&](const VYxEDGE& edge) {
        const PkGeVector3d way = vyx::edge_end_position(edge) - vyx::edge_start_position(edge);
        return !vyx::is_LinearEdge(edge) || way.crossProduct(up).length() > PkGeContext::gTol.equalPoint();
    });
    return edges;
}

// Whether an arm ends there: soon the outline comes back behind the side, whatever shape the end has. It also comes
// back from a foot, but that reaches out much farther than the arm is thick.
bool IsFree(const VYxFACE& side, const VYxEDGE& end, const PkGeVector3d& up, double length)
{
    constexpr double kThickest = 1. / 3; // of its length: otherwise it is a plate
    constexpr double kLongest = 5;       // times the thickness: an eye, or a hook
    constexpr double kOpposite = -0.99;
    const PkGeVector3d normal = vyx::plane_normal(side);
    VYxFACE face = side;
    VYxEDGE edge = end;
    PkGeVector3d way;
    double farthest = 0;
    while (farthest < kThickest * length) {
        const std::vector<VYxFACE> around = vyx::get_all_faces(edge);
        face = around.front() == face ? around.back() : around.front();
        if (way.dotProduct(normal) < 0 && vyx::is_PlanarFace(face) &&
            vyx::plane_normal(face).dotProduct(normal) < kOpposite)
            return farthest < -kLongest * way.dotProduct(normal);
        const std::vector<VYxEDGE> uprights = FindUprights(face, up);
        if (uprights.size() != 2)
            return false;
        edge = uprights.front() == edge ? uprights.back() : uprights.front();
        way = vyx::edge_mid_position(edge) - vyx::edge_mid_position(end);
        farthest = std::max(farthest, way.length());
    }
    return false;
}

// See FaceSide::bend.
std::optional<double> FindBend(const VYxFACE& side, const PkGeVector3d& up)
{
    std::vector<VYxEDGE> ends = FindUprights(side, up);
    if (!vyx::is_PlanarFace(side) || ends.size() != 2)
        return {};
    const PkGeVector3d along = up.crossProduct(vyx::plane_normal(side));
    std::ranges::sort(ends, {},
                      [&](const VYxEDGE& end) { return vyx::edge_mid_position(end).asVector().dotProduct(along); });
    const double length = vyx::edge_mid_position(ends[0]).distanceTo(vyx::edge_mid_position(ends[1]));
    const bool startsFree = IsFree(side, ends[0], up, length), endsFree = IsFree(side, ends[1], up, length);
    return startsFree == endsFree ? std::nullopt : std::optional<double>(startsFree ? 1 : 0);
}

// Without turning.
PkGeVector3d FindWay(const kyx::FaceReach& before, const kyx::FaceReach& now)
{
    constexpr double kWall = 0.25; // of the face: a thinner one at its end counts to it, and may get thicker
    const auto findLesser = [](double one, double other) { return std::abs(one) < std::abs(other) ? one : other; };
    PkGePoint3d way;
    for (int axis = 0; axis < 3; ++axis) {
        const double wall = kWall * (before.to[axis] - before.from[axis]);
        double start = now.from[axis] - before.from[axis], end = now.to[axis] - before.to[axis];
        if (before.from[axis] - before.solidFrom[axis] < wall)
            start = findLesser(start, now.solidFrom[axis] - before.solidFrom[axis]);
        if (before.solidTo[axis] - before.to[axis] < wall)
            end = findLesser(end, now.solidTo[axis] - before.solidTo[axis]);
        const double lesser = findLesser(start, end);
        way[axis] = start * end < 0 || std::abs(lesser) < PkGeContext::gTol.equalPoint() ? 0 : lesser;
    }
    return way.asVector();
}

// About which point between the ends a side has turned: 0 for its start, 1 for its end, and the nearer to one the less
// that has moved by itself. What moves the whole face takes that end straight along an axis, and turning takes the
// other aslant. Where both have gone straight, what they have in common doesn't count.
double FindPivot(const PkGeVector3d& startWay, const PkGeVector3d& endWay, const PkGeVector3d& common)
{
    constexpr double kStraight = 1e-6; // so little that counts beside an end that has gone aslant
    const auto measure = [&](const PkGeVector3d& way) {
        return std::min(std::abs(way.x), std::abs(way.y)) + kStraight * (way - common).length();
    };
    const double start = measure(startWay), end = measure(endWay);
    return start + end > 0 ? start / (start + end) : 0.5;
}
} // namespace

kyx::FaceSide kyx::FindSide(const VYxBODY& made, const _GeomId& face, const PkGeMatrix3d& toGround)
{
    for (const VYxLump& lump : vyx::get_lumps(made)) {
        const std::vector<VYxFACE>& faces = lump.shells[0].faces;
        const VYxFACE own = FindWhole(faces, face);
        if (!own)
            continue;
        BBox reach, solid;
        for (const PkGePoint3d& place : FindPlaces(own))
            reach.Extend(toGround * place);
        for (const VYxFACE& each : faces)
            for (const PkGePoint3d& place : FindPlaces(each))
                if (!StandsBefore(own, place))
                    solid.Extend(toGround * place);
        return {{reach.Min(), reach.Max(), solid.Min(), solid.Max()},
                vyx::is_PlanarFace(own) ? toGround * vyx::plane_normal(own) : PkGeVector3d(),
                FindBend(own, toGround.inverse() * PkGeVector3d::kZAxis)};
    }
    return {};
}

std::vector<kyx::RoundWall> kyx::FindRoundWalls(const VYxBODY& body, const _GeomId& face)
{
    std::vector<RoundWall> walls;
    for (const VYxENTITY& piece : vyx::find_pieces(body, face))
        for (const VYxEDGE& edge : vyx::get_all_edges(piece)) {
            if (!vyx::is_CircularEdge(edge))
                continue;
            const vyx::CurveEquation rim = vyx::get_curve_equation(edge);
            const std::vector<VYxFACE> around = vyx::get_all_faces(edge);
            const VYxFACE& wall = around.front() == piece ? around.back() : around.front();
            const PkGePoint3d place = vyx::edge_mid_position(edge);
            const bool isHollow = vyx::face_normal(wall, place).dotProduct(place - rim.origin) < 0;
            const bool isWhole = vyx::get_start_vertex(edge) == vyx::get_end_vertex(edge);
            if (isHollow ? isWhole : !isWhole && std::abs(rim.end - rim.start) > byEye::kTurnsBack)
                walls.push_back({rim.origin, rim.radius, wall.GetId()});
        }
    return walls;
}

kyx::FaceSide kyx::FindAxis(const VYxBODY& made, const _GeomId& wall, const PkGeMatrix3d& toGround)
{
    const VYxFACE whole = FindWhole(vyx::get_all_faces(made), wall);
    if (!whole || vyx::is_PlanarFace(whole))
        return {};
    const PkGePoint3d axis = toGround * vyx::get_surface_equation(whole).origin;
    return {{axis, axis, axis, axis}, {}, {}};
}

PkGeVector3d kyx::FindWay(const FaceSide& before, const FaceSide& now, const PkGePoint3d& place)
{
    const PkGeVector3d way = ::FindWay(before.reach, now.reach), up = PkGeVector3d::kZAxis;
    const PkGeVector3d along = up.crossProduct(before.normal), alongNow = up.crossProduct(now.normal);
    constexpr double kUpright = 1 - 1e-9;
    if (std::min(along.length(), alongNow.length()) < kUpright)
        return way;
    const auto [start, end] = FindEnds(before, along);
    const auto [startNow, endNow] = FindEnds(now, alongNow);
    const PkGeVector3d startWay = startNow - start, endWay = endNow - end;
    constexpr double kHair = 0.01; // of a length or an angle: a hand has drawn it level, or in the middle
    const bool isSlanted = std::min(std::abs(along.x), std::abs(along.y)) > kHair;
    const double beside = (place - start - (end - start) / 2).dotProduct(along);
    const bool isInMiddle = isSlanted && std::abs(beside) < kHair * start.distanceTo(end);
    const bool hasTurned = (alongNow - along).length() >= kHair;
    // Otherwise it has only got longer at one end, or its wall thinner.
    const bool hasGoneAlong =
        isSlanted && std::min(std::abs(startWay.dotProduct(along)), std::abs(endWay.dotProduct(along))) >
                         PkGeContext::gTol.equalPoint();
    const bool isInArm = isSlanted && now.bend;
    if (!isInMiddle && !hasTurned && !hasGoneAlong && !isInArm)
        return way;
    const double part = isInMiddle ? 0.5 : now.bend.value_or(FindPivot(startWay, endWay, way));
    const PkGePoint3d from = start + (end - start) * part, fromNow = startNow + (endNow - startNow) * part;
    const PkGePoint3d there = fromNow + alongNow * (place - from).dotProduct(along);
    return {there.x - place.x, there.y - place.y, way.z};
}
