/*
 * Turns weld measurements into solids, in three independent ways: beads along a chain of seam
 * pieces, fillings between two flat faces, and rings between a shaft and its bore. A bead's
 * triangular section is extruded or revolved along its piece, then cut at corners and where an
 * earlier bead already lies. A flat filling is either the intersection of both faces extruded
 * towards each other, or a loft between outlines with the holes drilled afterwards. A ring is a
 * four-sided section revolved through the heights and angles that both round faces share. Nothing
 * is kept between calls, and an empty body or ring is the answer when the faces don't fit
 * together.
 */
#include "Fusari/WeldGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Loft.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {
// kNothing is the tolerance for lengths, but it is also compared with angles and with the slope of
// a direction. Angles about an axis are taken modulo kAllAround.
constexpr double kNothing = vyx::get_resabs(), kAllAround = 2 * std::numbers::pi;
} // namespace

// --- Beads -----------------------------------------------------------------------------------------------------------

namespace {
// By the law of cosines: legs of 3 and 4 at a right angle have a face of 5, so this gives 2.5. The
// half is what the formulas for arcs below need.
double GetHalfWidth(const KYxWeldGeometry::Bead& bead, double angle) // of the face between the ends of the legs
{
    const auto& [first, second, bulge] = bead;
    return std::sqrt(first * first + second * second - 2 * first * second * std::cos(angle)) / 2;
}
} // namespace

// The triangle between the legs, plus or minus the circular segment between its face and the arc.
// Legs of 3 and 4 at a right angle give 6; a bulge of 2.5 makes the segment a half disc of radius
// 2.5, so about 15.8 in all.
double KYxWeldGeometry::Bead::GetArea(double angle) const
{
    const double triangle = firstLeg * secondLeg * std::sin(angle) / 2;
    // A flat face has to leave here, as the radius below divides by the bulge.
    if (bulge == 0)
        return triangle;
    // The radius follows from half the chord and the height of the arc over it, and the turn is
    // the whole angle of the arc. With half 2.5 and height 2.5 that is a radius of 2.5 and a turn
    // of pi.
    const double half = GetHalfWidth(*this, angle), height = std::abs(bulge),
                 radius = (half * half + height * height) / (2 * height), turn = 4 * std::atan(height / half);
    // The segment takes the sign of the bulge: a convex face adds it, a hollow one takes it away.
    return triangle + std::copysign(radius * radius * (turn - std::sin(turn)) / 2, bulge);
}

// The height at which the arc would touch the line of a leg, always as a positive number; of the
// bulge itself only the sign matters here. Legs of 10 at a right angle allow about 2.93 for a
// hollow face and 17.07 for a convex one.
double KYxWeldGeometry::Bead::GetLargestBulge(double angle) const
{
    const double half = GetHalfWidth(*this, angle);
    const auto getCorner = [&](double leg, double other) { // between a leg and the face
        return std::acos((leg * leg + 4 * half * half - other * other) / (4 * leg * half));
    };
    // An arc leaves its chord at twice the angle whose tangent is height / half. A hollow one
    // first meets the leg at the smaller corner; a convex one is limited by the larger corner,
    // where the least angle remains outside.
    const double first = getCorner(firstLeg, secondLeg), second = getCorner(secondLeg, firstLeg);
    return half * std::tan((bulge < 0 ? std::min(first, second) : M_PI - std::max(first, second)) / 2);
}

namespace {
using Outline = std::vector<vyx::OutlineCurve>;

// Of a bead at the start of the piece.
Outline MakeSection(const KYxSeamPiece& piece, const KYxWeldGeometry::Bead& bead)
{
    // The root of the seam and the ends of both legs. The leg directions of the piece are taken as
    // they are, so they have to be unit vectors for the legs to get their lengths.
    const PkGePoint3d corners[] = {piece.start, piece.start + piece.firstLeg * bead.firstLeg,
                                   piece.start + piece.secondLeg * bead.secondLeg};
    std::shared_ptr<const PkGeCurve3d> face = std::make_shared<PkGeLineSeg3d>(corners[1], corners[2]);
    if (bead.bulge != 0) {
        const PkGePoint3d middle = corners[1] + (corners[2] - corners[1]) / 2;
        // The order of the factors makes this point away from the root: with legs along x and y
        // the normal is z, and the result points to (1, 1).
        const PkGeVector3d width = corners[2] - corners[1], normal = piece.firstLeg.crossProduct(piece.secondLeg),
                           outwards = width.crossProduct(normal).normal();
        // The radius has the sign of the bulge. So one formula puts the center on the root's side
        // of a convex arc and on the far side of a hollow one.
        const double half = width.length() / 2, radius = (half * half + bead.bulge * bead.bulge) / (2 * bead.bulge);
        const PkGePoint3d center = middle + outwards * (bead.bulge - radius);
        // The normal is turned round for a hollow face, so that the arc still runs from the end of
        // the first leg to that of the second, the short way.
        face = std::make_shared<PkGeCircArc3d>(center, normal * (bead.bulge > 0 ? 1 : -1), corners[1] - center,
                                               std::abs(radius), 0, 4 * std::atan(std::abs(bead.bulge) / half));
    }
    // The curves follow each other around the section, and their names tell which side is which:
    // side1 and side3 lie along the first and the second leg, side2 is the face of the weld.
    return {{std::make_shared<PkGeLineSeg3d>(corners[0], corners[1]), "side1"},
            {face, "side2"},
            {std::make_shared<PkGeLineSeg3d>(corners[2], corners[0]), "side3"}};
}

// Empty when a bore has no room for it.
VYxBODY FillAlong(const KYxSeamPiece& piece, const KYxWeldGeometry::Bead& bead, const VYxMaker& maker)
{
    const Outline section = MakeSection(piece, bead);
    // An angle of 0 marks a straight piece; its center and axis are not used.
    if (piece.angle == 0)
        return vyx::create_extrusion({&section, 1}, piece.end - piece.start, maker);
    constexpr double kDeviation = 1e-3;
    // A section that reaches the axis or crosses it can't be revolved. Each sampled point must
    // stay on the root's side: in a bore of radius 5, a leg of 6 towards the axis ends at -1, and
    // there is no bead. Sampling also catches an arc that reaches further than its ends.
    const PkGeVector3d radius = piece.start - piece.center;
    for (const vyx::OutlineCurve& side : section)
        for (const PkGePoint3d& point : side.curve->getSamplePoints(kDeviation))
            if ((point - piece.center).dotProduct(radius) <= 0)
                return {};
    return vyx::create_revolution(section, piece.center, piece.axis, piece.angle, maker);
}

// Where two pieces meet at an angle, both beads end in the plane that halves it. Around an edge, as that of a post,
// they have to go on for that: a sharp one would draw them out without end, so they are cut off where a right angle
// ends.
class BeadCorner
{
public:
    // Both pieces start there. The bead is that of the first one.
    BeadCorner(const KYxSeamPiece& piece, const KYxSeamPiece& neighbour, const KYxWeldGeometry::Bead& bead)
        : m_extension{.start = piece.start,
                      .end = piece.start,
                      .firstLeg = piece.firstLeg,
                      .secondLeg = piece.secondLeg},
          m_way(-piece.GetWay()), m_next(neighbour.GetWay()),
          m_size(4 * (bead.firstLeg + bead.secondLeg + std::abs(bead.bulge)))
    {
        // Pieces that don't meet, or that go on in the same line, leave both reaches at 0 and the
        // extension without length. The corner then counts as none.
        if (piece.start.distanceTo(neighbour.start) > kNothing || m_way.isParallelTo(m_next))
            return;
        const double bulge = std::max(bead.bulge, 0.); // it may hang over the end of a leg
        for (const auto& [leg, length] :
             {std::pair(piece.firstLeg, bead.firstLeg), std::pair(piece.secondLeg, bead.secondLeg)})
            if (const double side = leg.dotProduct(m_next); std::abs(side) > kNothing) {
                // A leg that points against the way of the neighbour lies outside of the corner,
                // one that points along with it lies inside. A leg square to the neighbour's way
                // has no part in either.
                double& reach = side < 0 ? m_outside : m_inside;
                reach = std::max(reach, length + bulge);
            }
        // The plane that halves the corner is crossed at a slant, so the bead reaches further
        // along it: at a right angle a leg of 10 becomes 14.14. When the seam nearly turns back
        // the divisor approaches 0, hence the limit.
        m_inside = std::min(m_inside * 2 / (m_way + m_next).length(), piece.GetLength() + m_size); // along the plane
        // At a right angle the bead would have to go on by its own reach. Twice that leaves enough
        // for sharper corners, and GetRest cuts off the surplus.
        m_extension.end += m_way * (2 * m_outside);
    }

    explicit operator bool() const { return m_outside > 0 || m_inside > 0; } // there is such a corner
    // Out of the piece; it has no length inside of an edge.
    const KYxSeamPiece& GetExtension() const { return m_extension; }

    VYxBODY GetRest(const VYxMaker& maker) const // what the bead leaves free there
    {
        // The first is the normal of the plane that halves the corner, the second lies in that
        // plane and points out of the corner. The profile is drawn in these two and extended along
        // the third.
        const PkGeVector3d onwards = (m_way + m_next).normal(), outwards = (m_way - m_next).normal(),
                           upwards = onwards.crossProduct(outwards);
        std::vector<PkGePoint3d> profile;
        const auto add = [&](double along, double out) {
            profile.push_back(m_extension.start + onwards * along + outwards * out - upwards * m_size);
        };
        // A little further than the bead reaches inside, so that the cut goes right through it.
        const double inside = -1.1 * m_inside - m_outside;
        add(0, inside);
        add(m_size, inside);
        add(m_size, m_size);
        // Around an edge a strip on the near side of the plane goes too, from sqrt(2) times the
        // reach outwards. That is where the tip of a right-angled corner lies: a reach of 10 gives
        // 14.14, and sharper tips are cut there.
        if (m_outside > 0) {
            add(-m_size, m_size);
            add(-m_size, std::numbers::sqrt2 * m_outside);
        }
        add(0, m_outside > 0 ? std::numbers::sqrt2 * m_outside : m_size);
        // The profile starts m_size below the seam and goes on to m_size above it, so it covers
        // the bead on either side.
        return vyx::create_prism(profile, upwards * (2 * m_size), maker);
    }

private:
    KYxSeamPiece m_extension;
    PkGeVector3d m_way, m_next;         // out of the piece, and on along its neighbour
    double m_size;                      // beyond which there is no bead
    double m_outside = 0, m_inside = 0; // how far it reaches there; 0: it lies at the other side
};
} // namespace

// The beads come in the order of the pieces, one for each, and an empty one keeps its place. The
// order also decides who gets shared room, as each bead is cut by those before it.
std::vector<VYxBODY> KYxWeldGeometry::Fill(std::span<const BeadPiece> pieces)
{
    std::vector<VYxBODY> beads;
    for (size_t i = 0; i < pieces.size(); ++i) {
        const auto& [seam, bead, maker] = pieces[i];
        // The chain is taken as closed, so the last piece is a neighbour of the first. If it is
        // open, its two ends lie apart and BeadCorner finds no corner there.
        const size_t before = (i + pieces.size() - 1) % pieces.size(), next = (i + 1) % pieces.size();
        // BeadCorner wants both pieces to start at the corner. So the one before is turned round
        // for the start, and this one for the end.
        const BeadCorner start(seam, pieces[before].seam.Turned(), bead), end(seam.Turned(), pieces[next].seam, bead);
        KYxSeamPiece longer = seam;
        // A straight piece can simply be made longer at both ends, before the surplus is cut off.
        // Without a corner the extension ends where it starts, and nothing changes.
        if (seam.angle == 0) {
            longer.start = start.GetExtension().end;
            longer.end = end.GetExtension().end;
        }
        VYxBODY body = FillAlong(longer, bead, maker);
        std::vector<VYxBODY> others; // that it leaves free
        for (const BeadCorner* corner : {&start, &end}) {
            if (!body || !*corner)
                continue;
            const VYxBODY rest = corner->GetRest(maker);
            const KYxSeamPiece extension = corner->GetExtension();
            // A round piece can't be lengthened along its own curve. Its straight extension is
            // filled by itself, cut at the plane and then united with the bead; a straight bead,
            // or one without an extension, is cut as a whole.
            if (seam.angle == 0 || extension.GetLength() == 0)
                others.push_back(rest);
            else
                body =
                    vyx::combine(body, vyx::combine(FillAlong(extension, bead, maker), rest, vyx::BooleanOp::Subtract),
                                 vyx::BooleanOp::Unite);
        }
        // Where there is little room others come close too. What two would fill belongs to the first of them.
        for (size_t other = 0; other < i && body; ++other)
            if (!(other == before && start) && !(other == next && end) &&
                !vyx::AreApart(vyx::get_entity_box(body), vyx::get_entity_box(beads[other])))
                others.push_back(beads[other]);
        beads.push_back(others.empty() ? body : vyx::combine(body, others, vyx::BooleanOp::Subtract));
    }
    return beads;
}

// --- Fillings --------------------------------------------------------------------------------------------------------

namespace {
// Curves are moved into the assembly, and their names count from 1. One edge without a curve makes
// the whole outline empty instead of leaving a gap in it.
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
    // The outer loop surrounds the others, so its box has the longest diagonal. The stable sort
    // keeps equal loops in the order of the face.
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
        // The diagonal of the box stands in for the size. The normal may point either way, as only
        // the plane has to agree.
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

using Corners = std::vector<PkGePoint3d>;

// Of an outline of straight lines, anticlockwise about the normal; none of others.
Corners GetCorners(const Outline& outline, const PkGeVector3d& normal)
{
    Corners corners;
    PkGeVector3d area;
    for (size_t i = 0; i < outline.size(); ++i) {
        const PkGeCurve3d &side = *outline[i].curve, &next = *outline[(i + 1) % outline.size()].curve;
        if (side.type() != PkGeEntity3d::kLineSeg)
            return {};
        // An edge may run against the loop, so the corner is whichever end also lies on the next
        // side.
        corners.push_back(next.isOn(side.endPoint()) ? side.endPoint() : side.startPoint());
        // Adds up a fan of triangles from the first corner. The sum points along the normal if the
        // corners go anticlockwise, also when the outline isn't convex.
        if (i > 0)
            area = area + (corners[i - 1] - corners[0]).crossProduct(corners[i] - corners[0]);
    }
    if (area.dotProduct(normal) < 0)
        std::ranges::reverse(corners);
    return corners;
}

// From one corner to another, or all around.
Corners GetStretch(const Corners& corners, size_t from, size_t to)
{
    // The step comes before the test, so equal ends go all around. Of four corners, 3 to 1 gives
    // 3, 0, 1, and 2 to 2 gives 2, 3, 0, 1, 2.
    Corners stretch{corners[from]};
    do {
        from = (from + 1) % corners.size();
        stretch.push_back(corners[from]);
    } while (from != to);
    return stretch;
}

// Sides of 10 and 4 that need four corners become 5, 5 and 4. A side must be longer by more than
// the tolerance to take precedence, so among equal ones the first is halved whatever the rounding.
void AddCorners(Corners& stretch, size_t count) // on its longest sides, until it has so many
{
    while (stretch.size() < count) {
        const auto getLength = [&](size_t side) { return stretch[side].distanceTo(stretch[side + 1]); };
        size_t longest = 0;
        for (size_t side = 1; side + 1 < stretch.size(); ++side)
            if (getLength(side) > getLength(longest) + kNothing)
                longest = side;
        const PkGePoint3d middle = stretch[longest] + (stretch[longest + 1] - stretch[longest]) / 2;
        stretch.insert(stretch.begin() + longest + 1, middle);
    }
}

// Corners that lie opposite each other belong together, and from one such pair to the next both get as many. False when
// there are none, or when these have another order.
bool MatchCorners(Corners& here, Corners& there, const PkGeVector3d& across)
{
    std::vector<std::pair<size_t, size_t>> pairs;
    for (size_t i = 0; i < here.size(); ++i)
        for (size_t j = 0; j < there.size(); ++j)
            if (there[j].distanceTo(here[i] + across) <= kNothing)
                pairs.emplace_back(i, j);
    Corners matched, matchedThere;
    // Steps taken around the other outline. Pairs in the same order go around it exactly once; for
    // four corners met in the order 0, 2, 1 the steps are 2 + 3 + 3 = 8, twice around.
    size_t passed = 0;
    for (size_t i = 0; i < pairs.size(); ++i) {
        const auto [to, toThere] = pairs[(i + 1) % pairs.size()];
        Corners stretch = GetStretch(here, pairs[i].first, to),
                stretchThere = GetStretch(there, pairs[i].second, toThere);
        passed += stretchThere.size() - 1;
        // Only the shorter of the two stretches grows; the other call finds enough corners and
        // does nothing.
        AddCorners(stretch, stretchThere.size());
        AddCorners(stretchThere, stretch.size());
        // The last corner is left out, since the next stretch begins with it.
        matched.insert(matched.end(), stretch.begin(), stretch.end() - 1);
        matchedThere.insert(matchedThere.end(), stretchThere.begin(), stretchThere.end() - 1);
    }
    const bool haveOneOrder = passed == there.size();
    // Both lists are replaced even when the answer is false, so a caller can't go on with them
    // then. JoinOutlines returns to the outlines it was given.
    here = matched;
    there = matchedThere;
    return haveOneOrder;
}

VYxBODY JoinOutlines(const Outline& here, const Outline& there, const PkGeVector3d& across, const VYxMaker& maker)
{
    // Both are ordered about the same vector, although the faces look at each other. Otherwise
    // their corners would run in opposite ways.
    Corners corners = GetCorners(here, across), opposite = GetCorners(there, across);
    if (!MatchCorners(corners, opposite, across))
        return vyx::create_loft(here, there, maker);
    const auto join = [](const Corners& points) {
        Outline outline;
        for (size_t i = 0; i < points.size(); ++i)
            outline.push_back({std::make_shared<PkGeLineSeg3d>(points[i], points[(i + 1) % points.size()]), {}});
        return outline;
    };
    return vyx::create_loft(join(corners), join(opposite), maker, true);
}
} // namespace

VYxBODY KYxWeldGeometry::Fill(const KYxWeldFace& first, const KYxWeldFace& second, const Gap& gap,
                              const VYxMaker& maker)
{
    const PkGeVector3d normal = first.GetNormal();
    const double width = (second.GetPoint() - first.GetPoint()).dotProduct(normal);
    const PkGeVector3d direction = gap.direction.isZeroLength() ? normal : gap.direction;
    const double slope = direction.dotProduct(normal);
    // No filling if the second face isn't in front of the first, if they don't look straight at
    // each other, or if the direction runs along the faces and would never get across.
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
        return vyx::combine(vyx::create_extrusion(here, across, maker), vyx::create_extrusion(there, -across, maker),
                            vyx::BooleanOp::Intersect);
    };
    if (!gap.isFullFirst && !gap.isFullSecond)
        return seeBoth();

    // Copied before the outlines are reduced to the outer ones. They are empty if internal loops
    // are ignored.
    const std::vector<Outline> holesHere(here.begin() + 1, here.end()), holesThere(there.begin() + 1, there.end());
    const bool areBothFull = gap.isFullFirst && gap.isFullSecond;
    keepOuter(here); // holes are drilled afterwards
    keepOuter(there);
    if (!areBothFull) { // one end is as far as both are seen
        // The side that isn't full ends where the outer outlines of both overlap, so that end is
        // read from the common solid, in the plane of that face.
        const KYxWeldFace end = FindFaceIn(seeBoth(), gap.isFullFirst ? second : first);
        if (!end.face)
            return {};
        (gap.isFullFirst ? there : here) = MakeOutlines(end);
    }
    VYxBODY filling = JoinOutlines(here.front(), there.front(), across, maker);
    // Between two full faces the holes run parallel to the line between their average points, as
    // the filling may lean that way. Otherwise they follow the direction of the filling.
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
    // These start at the second face, so they are drilled the opposite way.
    for (const Outline& hole : holesThere)
        drill(hole, -shift);
    return filling;
}

KYxSeamPiece KYxWeldGeometry::FindLongestEdge(const VYxBODY& filling, const KYxWeldFace& face)
{
    const PkGePlane plane(face.GetPoint(), face.GetNormal());
    KYxSeamPiece longest;
    const auto getRank = [](const KYxSeamPiece& piece) {
        // Lengths are rounded to steps of the tolerance, so that noise doesn't decide between
        // equal edges; of those the higher one wins.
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
// How far a round face, or one of its loops, goes. Only those are measured that have no other edges than circles and
// lines along the axis.
struct RoundOutline
{
    // Reversed limits, so that the first height replaces both. If nothing is measured the top
    // stays below the bottom, which MeasureRound takes as no outline.
    double bottom = std::numeric_limits<double>::max(), top = -bottom; // along the axis
    double start = 0, turn = 0;                                        // about it
};

std::optional<RoundOutline> MeasureLoop(const VYxLOOP& loop, const PkGeMatrix3d& place,
                                        const vyx::SurfaceEquation& cylinder)
{
    RoundOutline outline;
    for (const VYxEDGE& edge : vyx::get_all_edges(loop)) {
        const PkGePoint3d points[] = {vyx::edge_start_position(edge, &place), vyx::edge_mid_position(edge, &place),
                                      vyx::edge_end_position(edge, &place)};
        const auto getHeight = [&](int i) { return (points[i] - cylinder.origin).dotProduct(cylinder.axis); };
        for (const int i : {0, 1, 2}) {
            outline.bottom = std::min(outline.bottom, getHeight(i));
            outline.top = std::max(outline.top, getHeight(i));
        }
        const bool isAcross =
            std::abs(getHeight(0) - getHeight(1)) <= kNothing && std::abs(getHeight(0) - getHeight(2)) <= kNothing;
        if (!vyx::is_LinearEdge(edge) && !(vyx::is_CircularEdge(edge) && isAcross))
            return {};
        if (!isAcross)
            continue;
        const auto getTurn = [&](int from, int to) {
            return std::fmod(cylinder.GetAngle(points[to]) - cylinder.GetAngle(points[from]) + kAllAround, kAllAround);
        };
        // The midpoint tells which way an arc runs. From 350 over 20 to 50 degrees it passes 30
        // before 60, so it runs ahead and turns by 60. The same arc drawn backwards is taken from
        // its other end, and gives the same start and turn.
        const bool isClosed = points[0].distanceTo(points[2]) <= kNothing, isAhead = getTurn(0, 1) < getTurn(0, 2);
        const double turn = isClosed ? kAllAround : isAhead ? getTurn(0, 2) : getTurn(2, 0);
        if (turn > outline.turn) {
            outline.turn = turn;
            outline.start = cylinder.GetAngle(points[isClosed || isAhead ? 0 : 2]);
        }
    }
    return outline;
}

std::optional<RoundOutline> MeasureRound(const KYxWeldFace& face, const vyx::SurfaceEquation& cylinder,
                                         bool ignoresInternalLoops)
{
    std::vector<RoundOutline> loops;
    for (const VYxLOOP& each : vyx::get_all_loops(face.face))
        if (const std::optional<RoundOutline> loop = MeasureLoop(each, face.place, cylinder))
            loops.push_back(*loop);
        else if (!ignoresInternalLoops)
            return {};
    RoundOutline outline;
    for (const RoundOutline& loop : loops) {
        outline.bottom = std::min(outline.bottom, loop.bottom);
        outline.top = std::max(outline.top, loop.top);
        if (loop.turn > outline.turn) {
            outline.turn = loop.turn;
            outline.start = loop.start;
        }
    }
    // The loops that bound a round face touch its bottom or top. One that stays clear of both is a
    // hole within it, as that of a cross bore.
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
    // Makes the top the upper end unless the axis is level, however the shaft was modelled. Both
    // faces are measured about this one axis, so that their heights and angles can be compared.
    if (here.axis.z < 0)
        here.axis.negate();
    const bool isFirstInside = here.radius < there.radius;
    const PkGeVector3d shift = there.origin - here.origin;
    // The axes have to coincide, the radii have to differ, and the inner face must be a shaft and
    // the outer one a bore.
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
    // The common part starts where the later of the two begins. From 10 and from 60 degrees, each
    // turning by 90, it starts at 60, and the rests of 40 and 90 leave a turn of 40. Faces that
    // lie apart get a negative rest, and so no ring.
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
    // A full face keeps its own heights while the other side ends where both overlap, so the
    // section can become a trapezium.
    const double firstBottom = gap.isFullFirst ? one->bottom : bottom, firstTop = gap.isFullFirst ? one->top : top,
                 secondBottom = gap.isFullSecond ? other->bottom : bottom,
                 secondTop = gap.isFullSecond ? other->top : top;
    const PkGePoint3d corners[] = {getPoint(here.radius, firstBottom), getPoint(here.radius, firstTop),
                                   getPoint(there.radius, secondTop), getPoint(there.radius, secondBottom)};
    std::vector<vyx::OutlineCurve> outline;
    for (size_t i = 0; i < std::size(corners); ++i)
        outline.push_back({std::make_shared<PkGeLineSeg3d>(corners[i], corners[(i + 1) % std::size(corners)]),
                           "side" + std::to_string(i + 1)});
    // The edge that is returned with the ring is the upper one at the first face. After a full
    // turn its end falls on its start.
    const PkGePoint3d center = here.origin + here.axis * firstTop;
    return {.filling = vyx::create_revolution(outline, here.origin, here.axis, turn, maker),
            .edge = {.start = corners[1],
                     .end = center + here.GetDirection(start + turn) * here.radius,
                     .center = center,
                     .axis = here.axis,
                     .angle = turn},
            .area = std::abs(here.radius - there.radius) * (firstTop - firstBottom + secondTop - secondBottom) / 2};
}
