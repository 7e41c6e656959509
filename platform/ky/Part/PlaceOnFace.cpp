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

PkGePoint3d KYxPlaceOnFace::Place::GetPoint() const
{
    PkGePoint3d point;
    for (int axis = 0; axis < 3; ++axis)
        point[axis] = face.Min()[axis] + relative[axis] * (face.Max()[axis] - face.Min()[axis]);
    return point;
}

KYxPlaceOnFace::Place KYxPlaceOnFace::GetPlace(const PkGePoint3d& point) const
{
    Place place{.face = m_box, .tools = m_tools};
    for (int axis = 0; axis < 3; ++axis)
        if (const double size = m_box.Max()[axis] - m_box.Min()[axis]; size > kFlat)
            place.relative[axis] = (point[axis] - m_box.Min()[axis]) / size;
    return place;
}

KYxPlaceOnFace::Place KYxPlaceOnFace::Follow(const Place& place) const
{
    if (m_box.IsEmpty())
        return place;
    Place now{place.relative, m_box, m_tools};
    if (m_tools.IsEmpty())
        return now;
    for (int axis = 0; axis < 3; ++axis) {
        const auto getWays = [axis](const BBox& from, const BBox& to) {
            return std::pair(to.Min()[axis] - from.Min()[axis], to.Max()[axis] - from.Max()[axis]);
        };
        const auto [toolStart, toolEnd] = getWays(place.tools, m_tools);
        const auto [start, end] = getWays(place.face, m_box);
        const double before = place.face.Max()[axis] - place.face.Min()[axis], size = before + end - start;
        const bool isSameStep = std::max(std::abs(toolStart), std::abs(toolEnd)) < kFlat;
        if (!isSameStep || std::max(std::abs(start), std::abs(end)) < kFlat || std::min(before, size) < kFlat)
            continue;
        // It has moved as a whole, or others cover more or less of it.
        const double way = start * end < 0 ? 0 : std::abs(start) < std::abs(end) ? start : end;
        now.relative[axis] = (place.relative[axis] * before + way - start) / size;
    }
    return now;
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

BBox kyx::GetPlace(const VYxENTITY& piece, const std::vector<VYxENTITY>& all)
{
    BBox whole;
    for (const VYxENTITY& each : all)
        whole.Extend(vyx::get_entity_box(each));
    const BBox box = vyx::get_entity_box(piece);
    PkGePoint3d from = box.Min(), to = box.Max();
    for (int axis = 0; axis < 3; ++axis) {
        if (from[axis] < whole.Min()[axis] + kFlat)
            from[axis] = -std::numeric_limits<double>::max();
        if (to[axis] > whole.Max()[axis] - kFlat)
            to[axis] = std::numeric_limits<double>::max();
    }
    return {from, to};
}

std::vector<VYxENTITY> kyx::FindAt(const BBox& place, const std::vector<VYxENTITY>& all)
{
    std::vector<VYxENTITY> found;
    std::ranges::copy_if(all, std::back_inserter(found),
                         [&](const VYxENTITY& piece) { return place.Contains(vyx::average_point(piece)); });
    if (found.empty() && !all.empty())
        found.push_back(*std::ranges::min_element(all, {}, [&](const VYxENTITY& piece) {
            const PkGePoint3d middle = vyx::average_point(piece);
            return std::pair(vyx::AreApart(place, vyx::get_entity_box(piece)),
                             ClosestInBox(place, middle).distanceTo(middle));
        }));
    return found;
}
