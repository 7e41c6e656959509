#include "Fusari/WeldGeometry.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Loft.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double kSamePlace = 1e-6;
} // namespace

PkGeVector3d KYxWeldFace::GetNormal() const
{
    return (place * vyx::plane_normal(face)).normal();
}

PkGePoint3d KYxWeldFace::GetPoint() const
{
    return place * vyx::plane_point(face);
}

bool KYxWeldFace::Has(const PkGePoint3d& point) const
{
    return vyx::is_point_on_face(place.inverse() * point, face);
}

// --- Seams -----------------------------------------------------------------------------------------------------------

namespace {
// Where the outline of a face meets a line of its plane, as lengths on the line.
void CollectMeetings(const KYxWeldFace& face, const PkGeLine3d& line, std::vector<double>& places)
{
    const PkGePoint3d origin = line.pointOnLine();
    const PkGeVector3d along = line.direction(), aside = face.GetNormal().crossProduct(along);
    const auto getOffset = [&](const PkGePoint3d& point) { return (point - origin).dotProduct(aside); };
    for (const VYxEDGE& edge : vyx::get_all_edges(face.face)) {
        const auto getPoint = [&](double parameter) {
            return vyx::edge_rel_param_position(edge, parameter, &face.place);
        };
        const int steps = vyx::is_LinearEdge(edge) ? 1 : 64;
        for (int i = 0; i <= steps; ++i) {
            double from = double(i) / steps, to = double(i + 1) / steps;
            const PkGePoint3d point = getPoint(from);
            const double before = getOffset(point);
            if (std::abs(before) <= kSamePlace) {
                places.push_back((point - origin).dotProduct(along));
                continue;
            }
            if (i == steps || before * getOffset(getPoint(to)) >= 0)
                continue;
            constexpr int kHalvings = 50;
            for (int halving = 0; halving < kHalvings; ++halving) {
                const double middle = (from + to) / 2;
                (before * getOffset(getPoint(middle)) > 0 ? from : to) = middle;
            }
            places.push_back((getPoint(from) - origin).dotProduct(along));
        }
    }
}

KYxSeamPiece Turned(const KYxSeamPiece& piece)
{
    return {piece.end, piece.start, piece.firstLeg, piece.secondLeg};
}
} // namespace

void KYxSeam::Add(const KYxWeldFace& first, const KYxWeldFace& second)
{
    const PkGeVector3d firstNormal = first.GetNormal(), secondNormal = second.GetNormal();
    PkGeLine3d line;
    if (!PkGePlane(first.GetPoint(), firstNormal).intersectWith(PkGePlane(second.GetPoint(), secondNormal), line))
        return;
    line = PkGeLine3d(line.pointOnLine(), firstNormal.crossProduct(secondNormal).normal());
    const PkGeVector3d along = line.direction();
    // Each leg goes to where the other face looks.
    KYxSeamPiece piece{.firstLeg = along.crossProduct(firstNormal), .secondLeg = along.crossProduct(secondNormal)};
    if (piece.firstLeg.dotProduct(secondNormal) < 0)
        piece.firstLeg.negate();
    if (piece.secondLeg.dotProduct(firstNormal) < 0)
        piece.secondLeg.negate();

    std::vector<double> places;
    CollectMeetings(first, line, places);
    CollectMeetings(second, line, places);
    std::ranges::sort(places);
    bool goesOn = false;
    for (size_t i = 1; i < places.size(); ++i) {
        if (places[i] - places[i - 1] <= kSamePlace)
            continue;
        constexpr double kBeside = 1e-4; // the faces have to reach into the corner
        const PkGePoint3d middle = line.pointOnLine() + along * ((places[i] + places[i - 1]) / 2);
        if (!first.Has(middle + piece.firstLeg * kBeside) || !second.Has(middle + piece.secondLeg * kBeside)) {
            goesOn = false;
            continue;
        }
        piece.start = line.pointOnLine() + along * places[i - 1];
        piece.end = line.pointOnLine() + along * places[i];
        if (goesOn)
            m_pieces.back().end = piece.end;
        else
            m_pieces.push_back(piece);
        goesOn = true;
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
    const auto areSame = [](const PkGePoint3d& one, const PkGePoint3d& other) {
        return one.distanceTo(other) <= kSamePlace;
    };
    while (!loose.empty()) {
        // What goes on where the others end, or before they begin; or else what comes next.
        const auto meets = [&](const KYxSeamPiece& each) {
            return !m_pieces.empty() &&
                   (areSame(each.start, m_pieces.back().end) || areSame(each.end, m_pieces.back().end) ||
                    areSame(each.start, m_pieces.front().start) || areSame(each.end, m_pieces.front().start));
        };
        const auto found = std::ranges::find_if(loose, meets);
        const bool isMet = found != loose.end();
        const auto next = isMet ? found : loose.begin();
        const KYxSeamPiece piece = *next;
        loose.erase(next);
        if (!isMet || areSame(piece.start, m_pieces.back().end))
            m_pieces.push_back(piece);
        else if (areSame(piece.end, m_pieces.back().end))
            m_pieces.push_back(Turned(piece));
        else
            m_pieces.insert(m_pieces.begin(), areSame(piece.end, m_pieces.front().start) ? piece : Turned(piece));
    }
    if (!isFlipped)
        return;
    std::ranges::reverse(m_pieces);
    std::ranges::transform(m_pieces, m_pieces.begin(), &Turned);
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
        const double length = piece.GetLength(), start = plane.signedDistanceTo(piece.start),
                     end = plane.signedDistanceTo(piece.end);
        if (std::abs(start - end) > kSamePlace) {
            const double place = length * start / (start - end);
            if (place >= -kSamePlace && place <= length + kSamePlace)
                return passed + place;
        }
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
        if (to - from <= kSamePlace)
            continue;
        const PkGeVector3d along = (piece.end - piece.start) / length;
        pieces.push_back({piece.start + along * from, piece.start + along * to, piece.firstLeg, piece.secondLeg});
    }
    return pieces;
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
    if (!gap.isFullFirst || !gap.isFullSecond) { // one end is as far as both are seen
        const KYxWeldFace end = FindFaceIn(seeBoth(), gap.isFullFirst ? second : first);
        if (!end.face)
            return {};
        (gap.isFullFirst ? there : here) = MakeOutlines(end);
    }
    VYxBODY filling = vyx::create_loft(here.front(), there.front(), maker);
    const PkGeVector3d shift =
        second.place * vyx::average_point(second.face) - first.place * vyx::average_point(first.face);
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
