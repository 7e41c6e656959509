#include "ky/Part/PlaceOnFace.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/NameUtil.h"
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

VYxENTITY FindNearestOf(const std::vector<VYxENTITY>& pieces, const PkGePoint3d& point)
{
    VYxENTITY found;
    double nearest = std::numeric_limits<double>::infinity();
    for (const VYxENTITY& piece : pieces) {
        if (vyx::is_point_on_face(point, VYxFACE(piece)) || vyx::is_point_on_edge(point, VYxEDGE(piece)))
            return piece;
        if (ClosestInBox(vyx::get_entity_box(piece), point).distanceTo(point) >= nearest)
            continue;
        if (const double distance = vyx::closest_point(piece, point).distanceTo(point); distance < nearest) {
            nearest = distance;
            found = piece;
        }
    }
    return found;
}

// Without end where the face or edge runs into what other steps have made: these may cover more of it another time.
BBox GetOpenBox(const VYxENTITY& piece, const std::vector<uint32_t>& makers)
{
    const auto isOwn = [&](const VYxFACE& face) {
        return std::ranges::any_of(YIxNameUtil::GetIds(face), [&](const _GeomId& id) {
            return std::ranges::count(makers, vyx::get_features(id).front()) > 0;
        });
    };
    std::vector<VYxENTITY> ends;
    if (vyx::is_FACE(piece))
        std::ranges::copy(vyx::get_all_edges(piece), std::back_inserter(ends));
    else
        std::ranges::copy(vyx::get_all_vertices(piece), std::back_inserter(ends));
    const BBox box = vyx::get_entity_box(piece);
    PkGePoint3d from = box.Min(), to = box.Max();
    for (const VYxENTITY& end : ends) {
        if (std::ranges::all_of(vyx::get_all_faces(end), isOwn))
            continue;
        const BBox side = vyx::get_entity_box(end);
        for (int axis = 0; axis < 3; ++axis) {
            if (to[axis] - from[axis] < kFlat || side.Max()[axis] - side.Min()[axis] > kFlat)
                continue;
            if (side.Min()[axis] < box.Min()[axis] + kFlat)
                from[axis] = -std::numeric_limits<double>::max();
            if (side.Max()[axis] > box.Max()[axis] - kFlat)
                to[axis] = std::numeric_limits<double>::max();
        }
    }
    return {from, to};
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
        return;
    }
    const VYxENTITY made = body.FindAsMade(whole);
    const VYxBODY shape = vyx::find_owning_entity(made ? made : body.FindEntity(whole));
    const bool hasTools = !makers.empty() &&
                          std::ranges::all_of(makers, [](const auto& step) { return step->GetReach().Diagonal() > 0; });
    for (const VYxENTITY& piece : vyx::find_pieces(shape, whole)) {
        m_left.Extend(vyx::get_entity_box(piece));
        m_box.Extend(hasTools ? GetOpenBox(piece, vyx::get_features(whole)) : vyx::get_entity_box(piece));
    }
    // Where the face is level with others, so that they have become one, it ends where the tools of its step do.
    for (const TQuRef<KYxBodyFeature>& step : makers)
        if (const BBox reach = step->GetReach(); reach.Diagonal() > 0 && !m_box.IsEmpty())
            for (BBox* box : {&m_box, &m_left})
                *box = {ClosestInBox(reach, box->Min()), ClosestInBox(reach, box->Max())};
}

PkGePoint3d KYxPlaceOnFace::GetPlace(const PkGePoint3d& point) const
{
    PkGePoint3d place;
    for (int axis = 0; axis < 3; ++axis)
        if (const double size = m_box.Max()[axis] - m_box.Min()[axis]; size > kFlat)
            place[axis] = (point[axis] - m_box.Min()[axis]) / size;
    return place;
}

PkGePoint3d KYxPlaceOnFace::GetPoint(const PkGePoint3d& place) const
{
    PkGePoint3d point;
    for (int axis = 0; axis < 3; ++axis)
        point[axis] = m_box.Min()[axis] + place[axis] * (m_box.Max()[axis] - m_box.Min()[axis]);
    return point;
}

PkGePoint3d KYxPlaceOnFace::GetNearest(const PkGePoint3d& point) const
{
    return m_left.IsEmpty() ? point : ClosestInBox(m_left, point);
}

std::vector<PkGePoint3d> KYxPlaceOnFace::GetCorners(const VYxENTITY& piece) const
{
    const BBox box = vyx::get_entity_box(piece);
    return {GetPlace(box.Min()), GetPlace(box.Max())};
}

bool KYxPlaceOnFace::IsWithin(const std::vector<PkGePoint3d>& corners, const VYxENTITY& piece) const
{
    return BBox(GetPoint(corners.front()), GetPoint(corners.back())).Contains(vyx::average_point(piece));
}

std::vector<VYxENTITY> KYxPlaceOnFace::FindWithin(const std::vector<PkGePoint3d>& corners,
                                                  const std::vector<VYxENTITY>& pieces) const
{
    std::vector<VYxENTITY> found;
    std::ranges::copy_if(pieces, std::back_inserter(found),
                         [&](const VYxENTITY& piece) { return IsWithin(corners, piece); });
    if (found.empty() && !pieces.empty())
        found.push_back(FindNearestOf(pieces, BBox(GetPoint(corners.front()), GetPoint(corners.back())).Center()));
    return found;
}

VYxENTITY KYxPlaceOnFace::FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point)
{
    const VYxENTITY found = body.FindEntity(name);
    const std::vector<VYxENTITY> pieces = vyx::find_pieces(vyx::find_owning_entity(found), vyx::get_whole(name));
    return pieces.size() > 1 ? FindNearestOf(pieces, point) : found;
}
