/*
 * Keeps track of what the stored ids of cut faces mean after the model has changed. Note records a
 * box and a step count for a piece when something is kept for it, Follow brings these and the
 * present name up to date, and Find uses them to choose the stored id that means a given face.
 * FindMissing catches up on painted faces that have no box yet, and ends with Follow.
 */
#include "ky/Part/FaceMap.h"

#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Appearances.h"
#include "ky/Part/Part.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxPiecePlaces, TQuIDed)

KYxPiecePlaces::KYxPiecePlaces() = default;

// The pieces are cached by whole face for as long as the part has the same bodies. A call that
// finds other bodies clears the map, and with it goes whatever an earlier returned reference
// pointed to.
const KYxPieces& KYxPiecePlaces::GetPieces(const _GeomId& whole)
{
    const TQuRef<KYxPart> part = KYxPart::Of(*GetSegment()->GetDatabase());
    const std::vector<VYxBODY> bodies = part ? part->GetSolidModelerBodies() : std::vector<VYxBODY>();
    if (bodies != m_bodies) {
        m_bodies = bodies;
        m_pieces.clear();
    }
    const auto known = m_pieces.find(whole);
    if (known != m_pieces.end())
        return known->second;
    std::vector<VYxENTITY> pieces;
    for (const VYxBODY& body : bodies)
        std::ranges::copy(vyx::find_pieces(body, whole), std::back_inserter(pieces));
    return m_pieces.emplace(whole, pieces).first->second;
}

// The name must have an entry in m_places, as that is dereferenced unchecked. Callers look for one
// first, or set it.
std::vector<VYxENTITY> KYxPiecePlaces::FindPresent(const _GeomId& name)
{
    const _GeomId* present = m_names.Find(name);
    return GetPieces(vyx::get_whole(name)).Find(present ? *present : name, *m_places.Find(name));
}

std::vector<_GeomId> KYxPiecePlaces::Note(TQuDatabase& database, const _GeomId& face)
{
    const TQuRef<KYxPart> part = KYxPart::Of(database);
    const VYxENTITY piece = part ? vyx::find_entity(part->GetSolidModelerBodies(), face) : VYxENTITY();
    // Only a face that exists now under exactly this id is noted.
    if (piece.GetId() != face)
        return {};
    std::vector<_GeomId> names = YIxNameUtil::GetIds(VYxFACE(piece));
    names.erase(names.begin());
    const _GeomId whole = vyx::get_whole(face);
    TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    // A whole face needs no place, so no helper is made for its sake. Further down, face != whole
    // therefore implies that there is one.
    if (!all && face != whole) {
        const TQuUnrecorded unrecorded; // undo takes away what is in it, and leaves the empty list
        all = TQuNew<KYxPiecePlaces>(database.MainSegment());
    }
    // Names noted earlier join in when this piece is all that they mean now; one that still means
    // a second piece stays out.
    if (all)
        for (const auto& [name, place] : all->m_places)
            if (vyx::get_whole(name) == whole && all->FindPresent(name) == std::vector{piece})
                names.push_back(name);
    if (face != whole) {
        _GeomId name = face;
        BBox place;
        uint32_t steps = 0;
        all->GetPieces(whole).Follow(name, place, steps);
        all->m_places.Set(face, place);
        all->m_steps.Set(face, steps);
        // The id now means the face that bears it, so an older present name would lead elsewhere.
        all->m_names.Erase(face);
    }
    return names;
}

void KYxPiecePlaces::Follow(TQuDatabase& database)
{
    const TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    // Runs over a copy, because Set changes m_places meanwhile. Values are written only when they
    // differ, but a step count that is missing is written even if it is 0.
    for (const auto& [key, known] : all ? std::map(all->m_places.Get()) : std::map<_GeomId, BBox>()) {
        const _GeomId* present = all->m_names.Find(key);
        const _GeomId called = present ? *present : key;
        _GeomId name = called;
        const uint32_t* before = all->m_steps.Find(key);
        uint32_t steps = before ? *before : 0;
        BBox place = known;
        all->GetPieces(vyx::get_whole(key)).Follow(name, place, steps);
        if (place != known)
            all->m_places.Set(key, place);
        if (!before || steps != *before)
            all->m_steps.Set(key, steps);
        if (name != called)
            all->m_names.Set(key, name);
    }
}

void KYxPiecePlaces::FindMissing(TQuDatabase& database)
{
    const TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    const TQuRef<KYxPart> part = KYxPart::Of(database);
    // Without bodies nothing can be located, so the old points are kept for a later call.
    if (!part || part->GetBodies().empty())
        return;
    for (const KYxPaintTarget& painted : KYxAppearances::GetPainted(database)) {
        const _GeomId& face = painted.face;
        if (face.IsEmpty() || (all && all->m_places.Find(face)))
            continue;
        Note(database, face);
        const PkGePoint3d* point = all ? all->m_points.Find(face) : nullptr;
        if (!point || all->m_places.Find(face))
            continue;
        // FindPresent needs an entry, so an empty box is set until Follow at the end takes it up.
        all->m_places.Set(face, {});
        const std::vector<VYxENTITY> pieces = all->FindPresent(face);
        if (!pieces.empty() && vyx::is_piece_of(pieces.front().GetId(), face))
            continue;
        // The id leads to no piece of this face, so the old point, relative to the face, has to
        // tell which piece is meant. Only the first body is searched.
        const KYxBody& body = *part->GetBodies().front();
        KYxPlaceOnFace::Place place = KYxPlaceOnFace(body, face).GetPlace({});
        place.relative = *point;
        if (const VYxENTITY piece = KYxPlaceOnFace::FindPiece(body, face, place.GetPoint()))
            all->m_names.Set(face, piece.GetId());
    }
    if (all)
        all->m_points.clear();
    Follow(database);
}

const _GeomId* KYxPiecePlaces::Find(const TQuDatabase& database, const std::vector<_GeomId>& names, const _GeomId& face)
{
    const TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    const auto isMeant = [&](const _GeomId& name) {
        // An id without a place can mean only the face that has this very id.
        if (!all || !all->m_places.Find(name))
            return name == face;
        const std::vector<VYxENTITY> pieces = all->FindPresent(name);
        const auto piece = std::ranges::find(pieces, face, &VYxENTITY::GetId);
        // What has become a part of it doesn't count: it has that of the first.
        return piece != pieces.end() &&
               (name == face || !std::ranges::count(YIxNameUtil::GetIds(VYxFACE(*piece)), name));
    };
    const _GeomId* found = nullptr;
    // The exact id beats all others. Among the rest a name replaces the one found so far only if
    // it is a piece of that one, so the closer one counts.
    for (const _GeomId& name : names) // of a piece of a piece it comes later
        if (isMeant(name) && (!found || name == face || (*found != face && vyx::is_piece_of(name, *found))))
            found = &name;
    // A whole face takes the first name when none is meant, so names must not be empty. For a
    // piece, null lets kyx::FindOfFace fall back to the entry of the whole face. The result points
    // into names, which must outlive it.
    const bool isWhole = face.text.find('~') == std::string::npos;
    return found ? found : isWhole ? &names.front() : nullptr;
}
