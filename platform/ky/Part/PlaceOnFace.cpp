#include "ky/Part/PlaceOnFace.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"

#include <algorithm>
#include <limits>

namespace {
PkGePoint3d ClosestInBox(const BBox& box, const PkGePoint3d& point)
{
    PkGePoint3d closest;
    for (int axis = 0; axis < 3; ++axis)
        closest[axis] = std::clamp(point[axis], box.Min()[axis], box.Max()[axis]);
    return closest;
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
    for (const TQuRef<KYxBodyFeature>& step : makers)
        if (const BBox reach = step->GetReach(); reach.Diagonal() > 0 && !m_box.IsEmpty())
            m_box = {ClosestInBox(reach, m_box.Min()), ClosestInBox(reach, m_box.Max())};
}

PkGePoint3d KYxPlaceOnFace::GetPlace(const PkGePoint3d& point) const
{
    constexpr double kFlat = 1e-6;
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
    return m_isKnown && !m_box.IsEmpty() ? ClosestInBox(m_box, point) : point;
}

VYxENTITY KYxPlaceOnFace::FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point)
{
    VYxENTITY found = body.FindEntity(name);
    if (!vyx::is_FACE(found) && !vyx::is_EDGE(found))
        return found;
    const std::vector<VYxENTITY> pieces = vyx::find_pieces(vyx::find_owning_entity(found), vyx::get_whole(name));
    double nearest = std::numeric_limits<double>::infinity();
    for (const VYxENTITY& piece : pieces.size() > 1 ? pieces : std::vector<VYxENTITY>()) {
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
