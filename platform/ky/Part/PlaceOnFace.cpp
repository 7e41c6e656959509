/*
 * Finds a point on a face, or the pieces of a face, again after the model has changed.
 * KYxPlaceOnFace takes the box of a face and that of the tools that made it; GetPlace stores a
 * point as fractions of the face box, and Follow corrects the fractions when that box is another
 * one. KYxPieces looks at many pieces together: Find picks those that a stored name and place
 * mean, and its Follow updates name, place and steps. The checksum from GetSteps tells both
 * classes whether the list of steps is another one than before.
 */
#include "ky/Part/PlaceOnFace.h"

#include "JAx/Checksum.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/FFColorUtil.h"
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

// Tells which steps a part has and in which order, whether or not they are computed now.
uint32_t GetSteps(const KYxBody& body, uint32_t firstLater = 0)
{
    const TQuRef<KYxPart> part = body.GetPart();
    // The blank keeps the ids 1 and 23 apart from 12 and 3. With firstLater set, steps whose id is
    // that or higher do not count.
    std::string steps;
    for (const TQuRef<KYxFeature>& each : part ? part->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
        if (TQuRefCast<KYxBodyFeature>(each) && (!firstLater || each->GetNodeId() < firstLater))
            steps += std::to_string(each->GetNodeId()) + ' ';
    return uint32_t(JAx::Checksum(steps));
}

VYxENTITY FindNearest(const std::vector<VYxENTITY>& pieces, const PkGePoint3d& point)
{
    VYxENTITY found;
    double nearest = std::numeric_limits<double>::infinity();
    for (const VYxENTITY& piece : pieces) {
        // The box is never farther away than the piece in it, so a piece is measured only if it
        // could still be nearer. Among equals the first one stays.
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

KYxPlaceOnFace::KYxPlaceOnFace(const KYxBody& body, const _GeomId& name) : m_body(&body), m_name(name)
{
    const _GeomId whole = vyx::get_whole(name);
    std::vector<TQuRef<KYxBodyFeature>> makers;
    for (const uint32_t maker : vyx::get_features(whole))
        if (const auto step = TQuRefCast<KYxBodyFeature>(body.GetPart()->GetFeature(maker)))
            makers.push_back(step);
    // Of a body that was taken over nobody knows what has made its faces, and what has cut them.
    if (!makers.empty() &&
        std::ranges::all_of(makers, [](const auto& step) { return bool(TQuRefCast<KYxBaseSolidFeature>(step)); })) {
        // With this box a place holds plain coordinates: 7.5 becomes (7.5 - 0) / 1, and GetPoint
        // gives 7.5 back. As long as the box is the same, Follow leaves the point where it is, and
        // GetNearest does not clamp it.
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
    // A face that runs from 0 to 30 together with its neighbours, but was made by a tool from 0 to
    // 10, is brought down to 0 to 10. One step without a reach makes the box of the tools
    // incomplete, and it is then given up as a whole.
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
    // A point at 15 on a face from 10 to 30 gets 0.25. A flat axis is passed over because it has
    // no size to divide by.
    for (int axis = 0; axis < 3; ++axis)
        if (const double size = m_box.Max()[axis] - m_box.Min()[axis]; size > kFlat)
            place.relative[axis] = (point[axis] - m_box.Min()[axis]) / size;
    return place;
}

BBox KYxPlaceOnFace::FindPickedPiece(const PkGePoint3d& point) const
{
    if (m_name == vyx::get_whole(m_name))
        return m_box;
    BBox box;
    for (const VYxENTITY& piece : vyx::find_pieces(vyx::find_owning_entity(m_body->FindEntity(m_name)), m_name))
        if (vyx::is_piece_of(piece.GetId(), m_name))
            box.Extend(vyx::get_entity_box(piece));
    return box.IsEmpty() ? vyx::get_entity_box(FindPiece(*m_body, m_name, point)) : box;
}

KYxPlaceOnFace::Place KYxPlaceOnFace::Follow(const Place& place, Put& put) const
{
    // While the steps are the same, the place that was handed in is not used: the call starts from
    // the one kept in put and not from the last result. So a face that shrinks and grows back
    // returns the point to where it was.
    if (const uint32_t steps = GetSteps(*m_body); put.steps != steps)
        put = {place, FindPickedPiece(place.GetPoint()), steps};
    return Follow(put);
}

KYxPlaceOnFace::Place KYxPlaceOnFace::Follow(const Put& put) const
{
    const Place& place = put.place;
    if (m_box.IsEmpty())
        return place;
    Place now{place.relative, m_box, m_tools};
    if (m_box == place.face)
        return now;
    const PkGePoint3d point = place.GetPoint();
    const BBox piece = FindPickedPiece(point);
    for (int axis = 0; axis < 3; ++axis) {
        const auto getWays = [axis](const BBox& from, const BBox& to) {
            return std::pair(to.Min()[axis] - from.Min()[axis], to.Max()[axis] - from.Max()[axis]);
        };
        // Both ends moving by 5 give a way of 5. If just one end moves, the other gives 0, and
        // ends that move in opposite directions give 0 too: the point then keeps still.
        const auto [start, end] = getWays(place.face, m_box);
        const double before = place.face.Max()[axis] - place.face.Min()[axis], size = before + end - start;
        // It has moved as a whole, or others cover more or less of it.
        const double way = start * end < 0 ? 0 : std::abs(start) < std::abs(end) ? start : end;
        // An end has moved by itself when that end of the tools has moved, and the face ended with
        // them before or ends with them now.
        const auto hasMovedItself = [&](const PkGePoint3d& (BBox::*end)() const) {
            const auto isSame = [&](const BBox& one, const BBox& other) {
                return std::abs((one.*end)()[axis] - (other.*end)()[axis]) < kFlat;
            };
            return !isSame(place.tools, m_tools) && (isSame(place.face, place.tools) || isSame(m_box, m_tools));
        };
        const bool isByOthers =
            !place.tools.IsEmpty() && !m_tools.IsEmpty() && !hasMovedItself(&BBox::Min) && !hasMovedItself(&BBox::Max);
        // Between two cuts it is no matter where the face ends, or did before, nor whether they reach through now.
        const double from = piece.Min()[axis], to = piece.Max()[axis], present = point[axis] + way;
        const bool isBetweenCuts = from > std::max(m_box.Min()[axis], place.face.Min()[axis] + way) + kFlat &&
                                   to < std::min(m_box.Max()[axis], place.face.Max()[axis] + way) - kFlat;
        const bool wasBetweenCuts = put.piece.Min()[axis] > place.face.Min()[axis] + kFlat &&
                                    put.piece.Max()[axis] < place.face.Max()[axis] - kFlat;
        const bool isOnPiece = present > from - kFlat && present < to + kFlat;
        if (!(isByOthers || (isOnPiece && (isBetweenCuts || wasBetweenCuts))) ||
            std::max(std::abs(start), std::abs(end)) < kFlat || std::min(before, size) < kFlat)
            continue;
        // Keeps the position instead of the proportion. A point at 15 on 0 to 20 has 0.75; if
        // others cut the face to 10 to 20, start is 10 and way is 0, so (0.75 * 20 + 0 - 10) / 10
        // gives 0.5, which is 15 again.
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

namespace {
BBox GetPlace(const BBox& box, const BBox& whole, bool isCut)
{
    // Ends that no cut has made are left open, so the place still holds when the face grows. With
    // a slot from 10 to 20 in a whole from 0 to 30, the pieces get -max to 10 and 20 to max. An
    // uncut face keeps its own ends, except along flat axes.
    PkGePoint3d from = box.Min(), to = box.Max();
    for (int axis = 0; axis < 3; ++axis) {
        const bool isFlat = whole.Max()[axis] - whole.Min()[axis] < kFlat;
        if (isFlat || (isCut && from[axis] < whole.Min()[axis] + kFlat))
            from[axis] = -std::numeric_limits<double>::max();
        if (isFlat || (isCut && to[axis] > whole.Max()[axis] - kFlat))
            to[axis] = std::numeric_limits<double>::max();
    }
    return {from, to};
}

bool IsWithin(const BBox& one, const BBox& other)
{
    for (int axis = 0; axis < 3; ++axis)
        if (one.Min()[axis] < other.Min()[axis] - kFlat || one.Max()[axis] > other.Max()[axis] + kFlat)
            return false;
    return true;
}

bool IsSame(const BBox& one, const BBox& other)
{
    return IsWithin(one, other) && IsWithin(other, one);
}

// Along each axis the one has its middle in the other: they were cut, or have become one with others.
bool IsMostlyCommon(const BBox& one, const BBox& other)
{
    const auto hasMiddleIn = [](const BBox& each, const BBox& larger, int axis) {
        const double middle = each.Center()[axis];
        return middle > larger.Min()[axis] - kFlat && middle < larger.Max()[axis] + kFlat;
    };
    for (int axis = 0; axis < 3; ++axis)
        if (!hasMiddleIn(one, other, axis) && !hasMiddleIn(other, one, axis))
            return false;
    return true;
}
} // namespace

KYxPieces::KYxPieces(const std::vector<VYxENTITY>& all)
{
    for (const VYxENTITY& each : all) {
        m_all.push_back({each, each.GetId(), vyx::get_entity_box(each), {}});
        m_whole.Extend(m_all.back().box);
    }
    // Has to wait until m_whole covers all pieces, because a place depends on which ends are the
    // outermost.
    for (Piece& each : m_all)
        each.place = GetPlace(each.box, m_whole, m_all.size() > 1);
}

// Tries the full name first, then an unchanged place, then pieces of the name, and the position
// last. canBeCut says that the steps may have changed since the place was stored; when it is
// false, the pieces that match by name are taken as complete.
std::vector<VYxENTITY> KYxPieces::Find(const _GeomId& name, const BBox& place, bool canBeCut) const
{
    const auto find = [&](const auto& isMeant) {
        std::vector<VYxENTITY> found;
        for (const Piece& each : m_all)
            if (isMeant(each))
                found.push_back(each.entity);
        return found;
    };
    const auto getPlaceOf = [&](const auto& isMeant) {
        BBox box;
        bool areAll = true;
        for (const Piece& each : m_all)
            if (isMeant(each))
                box.Extend(each.box);
            else
                areAll = false;
        return box.IsEmpty() ? box : GetPlace(box, m_whole, !areAll);
    };
    // When it was cut, or the slot beside it is gone, only some of its pieces may be called so. The others lie beside
    // them in its place. But others come there too when cuts move.
    const auto findCalled = [&](const auto& isCalled) {
        const BBox present = getPlaceOf(isCalled);
        const auto isPart = [&](const Piece& each) {
            return isCalled(each) ||
                   (IsWithin(each.place, place) && std::ranges::none_of(m_all, [&](const Piece& other) {
                        return isCalled(other) && !vyx::AreApart(each.box, other.box);
                    }));
        };
        // Say a land from 20 to the open end is cut by a slot from 24 to 26, and only 20 to 24 has
        // the name. That lies within the old place and is smaller, so the piece from 26 on is
        // added, as it lies apart from the named one.
        const bool haveOthers = canBeCut && !present.IsEmpty() && IsWithin(present, place) && !IsSame(present, place);
        return haveOthers ? find(isPart) : find(isCalled);
    };
    if (auto called = findCalled([&](const Piece& each) { return each.id == name; }); !called.empty())
        return called;
    const auto isUnmoved = [&](const Piece& each) { return canBeCut && IsSame(each.place, place); };
    if (auto unmoved = find(isUnmoved); !unmoved.empty())
        return unmoved;
    // Once the slot beside it is gone, another land may have the beginning of its name, too.
    const auto isThere = [&](const Piece& each) {
        return vyx::is_piece_of(each.id, name) && !vyx::AreApart(each.box, place);
    };
    const bool isAnyThere = canBeCut && std::ranges::any_of(m_all, isThere);
    const auto isCalledSo = [&](const Piece& each) {
        return isAnyThere ? isThere(each) : vyx::is_piece_of(each.id, name);
    };
    if (auto pieces = findCalled(isCalledSo); !pieces.empty())
        return pieces;
    if (place.IsEmpty())
        return find([](const Piece&) { return true; });
    // It has become one with others, or was cut anew since.
    PkGePoint3d from = place.Min(), to = place.Max();
    // Open ends are brought back to the whole, because the test that follows needs a middle that
    // means something.
    for (int axis = 0; axis < 3; ++axis) {
        from[axis] = std::max(from[axis], m_whole.Min()[axis]);
        to[axis] = std::min(to[axis], m_whole.Max()[axis]);
    }
    const BBox present(from, to);
    if (auto there = find([&](const Piece& each) { return IsMostlyCommon(each.box, present); }); !there.empty())
        return there;
    return find([&](const Piece& each) { return !vyx::AreApart(each.box, present); });
}

void KYxPieces::Follow(_GeomId& name, BBox& place, uint32_t& steps, uint32_t firstLater) const
{
    const TQuRef<KYxBody> body = m_all.empty() ? nullptr : YIxFFColorUtil::GetBody(m_all.front().entity);
    const uint32_t present = body ? GetSteps(*body, firstLater) : 0;
    const bool haveOthers = !place.IsEmpty() && steps != present;
    const std::vector<VYxENTITY> found = Find(name, place, haveOthers);
    BBox box;
    for (const VYxENTITY& each : found)
        box.Extend(vyx::get_entity_box(each));
    const BBox now = GetPlace(box, m_whole, m_all.size() > found.size());
    const auto isCalledSo = [&](const VYxENTITY& each) { return vyx::is_piece_of(each.GetId(), name); };
    // After the steps have changed, the old place must be met again within kFlat; otherwise name,
    // place and steps stay as they were, for a later call to try again. With the same steps the
    // place may move, provided that a piece found still has the name.
    const bool isThere = haveOthers ? IsSame(now, place) : place.IsEmpty() || std::ranges::any_of(found, isCalledSo);
    if (found.empty() || !isThere)
        return;
    // Renamed only for a single piece of the same face, since one name is all that can be stored.
    if (haveOthers && found.size() == 1 && vyx::get_whole(found.front().GetId()) == vyx::get_whole(name))
        name = found.front().GetId();
    place = now;
    // A stored 0 makes the steps look changed at the next call, so that the place is consulted
    // again.
    steps = Find(name, place, false) == found ? present : 0; // their name alone may not tell all of them
}
