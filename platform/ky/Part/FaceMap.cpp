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

// On the whole face; nothing without a part.
std::optional<KYxPlaceOnFace> FindFrame(const TQuDatabase& database, const _GeomId& face)
{
    const TQuRef<KYxPart> part = KYxPart::Of(database);
    return part && !part->GetBodies().empty() ? std::optional(KYxPlaceOnFace(*part->GetBodies().front(), face))
                                              : std::nullopt;
}
} // namespace

std::vector<_GeomId> KYxPiecePlaces::Note(TQuDatabase& database, const _GeomId& face)
{
    const std::vector<VYxENTITY> pieces = FindPieces(database, face);
    const auto piece = std::ranges::find(pieces, face, &VYxENTITY::GetId);
    if (piece == pieces.end())
        return {};
    if (pieces.size() > 1) {
        TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
        if (!all) {
            const TQuUnrecorded unrecorded; // undo takes away what is in it, and leaves the empty list
            all = TQuNew<KYxPiecePlaces>(database.MainSegment());
        }
        all->m_places.Set(face, FindFrame(database, face)->GetPlace(vyx::average_point(*piece)));
    }
    std::vector<_GeomId> names = YIxNameUtil::GetIds(VYxFACE(*piece));
    names.erase(names.begin());
    return names;
}

const _GeomId* KYxPiecePlaces::Find(const TQuDatabase& database, const std::vector<_GeomId>& names, const _GeomId& face)
{
    const TQuRef<KYxPiecePlaces> all = database.MainSegment().FindHelper<KYxPiecePlaces>();
    const std::vector<VYxENTITY> pieces = FindPieces(database, face);
    const std::optional<KYxPlaceOnFace> frame = FindFrame(database, face);
    const auto findAt = [&](const PkGePoint3d* place) {
        const auto piece =
            place && frame
                ? std::ranges::find_if(pieces,
                                       [&](const VYxENTITY& each) {
                                           return vyx::is_point_on_face(frame->GetPoint(*place), VYxFACE(each));
                                       })
                : pieces.end();
        return piece == pieces.end() ? _GeomId() : piece->GetId();
    };
    const auto own = std::ranges::find(pieces, face, &VYxENTITY::GetId);
    const std::vector<_GeomId> parts =
        own == pieces.end() ? std::vector<_GeomId>() : YIxNameUtil::GetIds(VYxFACE(*own)); // it has that of the first
    const _GeomId *named = nullptr, *placed = nullptr;
    for (const _GeomId& name : names) { // of a piece of a piece it comes later
        const _GeomId there = findAt(all ? all->m_places.Find(name) : nullptr);
        if (vyx::is_piece_of(face, name) && (there.IsEmpty() || vyx::is_piece_of(there, name)))
            named = &name;
        else if (there == face && !placed && !std::ranges::count(parts, name))
            placed = &name;
    }
    const bool isWhole = face.text.find('~') == std::string::npos;
    return named ? named : placed ? placed : isWhole ? &names.front() : nullptr;
}
