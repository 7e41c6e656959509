#include "ky/Part/PlaceOnFace.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <limits>

namespace {
constexpr double kFlat = 1e-6;

PkGePoint3d ClosestInBox(const BBox& box, const PkGePoint3d& point)
{
    PkGePoint3d closest;
    for (int axis = 0; axis < 3; ++axis)
        closest[axis] = std::clamp(point[axis], box.Min()[axis], box.Max()[axis]);
    return closest;
}

// A flat box says nothing of where the point is across it: another size may have moved the face.
bool LiesOver(const BBox& box, const PkGePoint3d& point)
{
    const PkGeVector3d size = box.Max() - box.Min(), beside = point - ClosestInBox(box, point);
    return (size.x < kFlat || std::abs(beside.x) < kFlat) && (size.y < kFlat || std::abs(beside.y) < kFlat) &&
           (size.z < kFlat || std::abs(beside.z) < kFlat);
}

VYxENTITY FindNearest(const std::vector<VYxENTITY>& pieces, const PkGePoint3d& point)
{
    VYxENTITY found;
    double nearest = std::numeric_limits<double>::infinity();
    for (const VYxENTITY& piece : pieces) {
        if (ClosestInBox(vyx::get_entity_box(piece), point).distanceTo(point) >= nearest)
            continue;
        if (vyx::is_point_on_face(point, VYxFACE(piece)) || vyx::is_point_on_edge(point, VYxEDGE(piece)))
            return piece;
        if (const double distance = vyx::closest_point(piece, point).distanceTo(point); distance < nearest) {
            nearest = distance;
            found = piece;
        }
    }
    return found;
}
} // namespace

KYxPlaceOnFace::KYxPlaceOnFace(const KYxBody& body, const _GeomId& name)
{
    const _GeomId whole = vyx::get_whole(name);
    std::vector<TQuRef<KYxBodyFeature>> makers;
    for (const uint32_t maker : vyx::get_features(whole))
        if (const auto step = TQuRefCast<KYxBodyFeature>(body.GetPart()->GetFeature(maker)))
            makers.push_back(step);
    // Of a body that was taken over nobody knows what has made its faces, and what has cut them.
    if (!makers.empty() &&
        std::ranges::all_of(makers, [](const auto& step) { return bool(TQuRefCast<KYxBaseSolidFeature>(step)); })) {
        m_box = {{0, 0, 0}, {1, 1, 1}};
        m_isKnown = false;
        return;
    }
    const VYxENTITY made = body.FindAsMade(whole);
    const VYxBODY shape = vyx::find_owning_entity(made ? made : body.FindEntity(whole));
    for (const VYxENTITY& piece : vyx::find_pieces(shape, whole))
        m_box.Extend(vyx::get_entity_box(piece));
    // Where the face is level with others, so that they have become one, it ends where the tools of its step do.
    bool haveTools = true;
    for (const TQuRef<KYxBodyFeature>& step : makers) {
        const BBox reach = step->GetReach();
        haveTools = haveTools && reach.Diagonal() > 0;
        m_tools.Extend(reach);
        if (reach.Diagonal() > 0 && !m_box.IsEmpty())
            m_box = {ClosestInBox(reach, m_box.Min()), ClosestInBox(reach, m_box.Max())};
    }
    if (!haveTools)
        m_tools = {};
}

KYxPlaceOnFace::Place KYxPlaceOnFace::Follow(const Place& place) const
{
    if (m_box.IsEmpty() || place.face.IsEmpty())
        return place;
    PkGePoint3d point = place.point;
    for (int axis = 0; axis < 3; ++axis) {
        const auto getWays = [axis](const BBox& from, const BBox& to) {
            return std::pair(to.Min()[axis] - from.Min()[axis], to.Max()[axis] - from.Max()[axis]);
        };
        const auto [start, end] = getWays(place.face, m_box);
        const auto [toolStart, toolEnd] = getWays(place.tools, m_tools);
        const double size = place.face.Max()[axis] - place.face.Min()[axis];
        // With the same tools it has moved as a whole, or others cover more or less of it.
        if (!m_tools.IsEmpty() && std::max(std::abs(toolStart), std::abs(toolEnd)) < kFlat)
            point[axis] += start * end <= 0 ? 0 : std::abs(start) < std::abs(end) ? start : end;
        else
            point[axis] += start + (size > kFlat ? (point[axis] - place.face.Min()[axis]) / size : 0) * (end - start);
    }
    return GetPlace(point);
}

PkGePoint3d KYxPlaceOnFace::GetNearest(const PkGePoint3d& point) const
{
    return m_isKnown && !m_box.IsEmpty() ? ClosestInBox(m_box, point) : point;
}

VYxENTITY KYxPlaceOnFace::FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point)
{
    const VYxENTITY found = body.FindEntity(name);
    const std::vector<VYxENTITY> pieces = vyx::find_pieces(vyx::find_owning_entity(found), vyx::get_whole(name));
    return pieces.size() > 1 ? FindNearest(pieces, point) : found;
}

std::vector<VYxENTITY> kyx::FindWithin(const BBox& place, const std::vector<VYxENTITY>& pieces)
{
    std::vector<VYxENTITY> found;
    std::ranges::copy_if(pieces, std::back_inserter(found),
                         [&](const VYxENTITY& piece) { return LiesOver(place, vyx::average_point(piece)); });
    return found.empty() && !pieces.empty() ? std::vector{FindNearest(pieces, place.Center())} : found;
}
