#include "ky/Part/FaceMap.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"
#include "ky/Part/PlaceOnFace.h"
#include "tqu/Unrecorded.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxPiecePlaces, TQuIDed)

KYxPiecePlaces::KYxPiecePlaces() = default;

namespace {
std::vector<VYxENTITY> FindPieces(const TQuDatabase& database, const _GeomId& face)
{
    std::vector<VYxENTITY> pieces;
    const TQuRef<KYxPart> part = KYxPart::Of(database);
    for (const TQuRef<KYxBody>& body : part ? part->GetBodies() : std::vector<TQuRef<KYxBody>>())
        std::ranges::copy(vyx::find_pieces(body->GetGeometry(), vyx::get_whole(face)), std::back_inserter(pieces));
    return pieces;
}
} // namespace

std::vector<_GeomId> KYxPiecePlaces::Note(TQuDatabase& database, const _GeomId& face)
{
    const std::vector<VYxENTITY> pieces = FindPieces(database, face);
    const auto piece = std::ranges::find(pieces, face, &VYxENTITY::GetId);
    if (piece == pieces.end())
        return {};
    std::vector<_GeomId> names = YIxNameUtil::GetIds(VYxFACE(*piece));
    names.erase(names.begin());
    TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    if (all)
        for (const auto& [name, place] : all->m_places)
            if (vyx::get_whole(name) == vyx::get_whole(face) && !std::ranges::count(pieces, name, &VYxENTITY::GetId) &&
                kyx::FindAt(place, pieces) == std::vector{*piece})
                names.push_back(name);
    if (pieces.size() > 1) {
        if (!all) {
            const TQuUnrecorded unrecorded; // undo takes away what is in it, and leaves the empty list
            all = TQuNew<KYxPiecePlaces>(database.MainSegment());
        }
        all->m_places.Set(face, kyx::GetPlace(*piece, pieces));
    }
    return names;
}

const _GeomId* KYxPiecePlaces::Find(const TQuDatabase& database, const std::vector<_GeomId>& names, const _GeomId& face)
{
    const TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    const std::vector<VYxENTITY> pieces = FindPieces(database, face);
    const auto own = std::ranges::find(pieces, face, &VYxENTITY::GetId);
    const std::vector<_GeomId> parts =
        own == pieces.end() ? std::vector<_GeomId>() : YIxNameUtil::GetIds(VYxFACE(*own)); // it has that of the first
    const _GeomId* found = nullptr;
    for (const _GeomId& name : names) { // of a piece of a piece it comes later
        if (name == face)
            return &name;
        const BBox* place = all ? all->m_places.Find(name) : nullptr;
        const bool isElsewhere = std::ranges::count(pieces, name, &VYxENTITY::GetId) > 0;
        if (place && !isElsewhere && !std::ranges::count(parts, name) &&
            std::ranges::count(kyx::FindAt(*place, pieces), face, &VYxENTITY::GetId) &&
            (!found || vyx::is_piece_of(name, *found)))
            found = &name;
    }
    const bool isWhole = face.text.find('~') == std::string::npos;
    return found ? found : isWhole ? &names.front() : nullptr;
}
