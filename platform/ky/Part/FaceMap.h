// Finds what a face has in a map by the ids of faces, also after it was cut or became one again.
#pragma once

#include "ky/Part/PlaceOnFace.h"
#include "tqu/Database.h"
#include "tqu/Value.h"

#include <functional>
#include <map>
#include <vector>

// Where the pieces of faces lie for which something was ever kept, and how they are called now.
class KYxPiecePlaces : public TQuIDed
{
    TQU_META(KYxPiecePlaces)

public:
    KYxPiecePlaces();

    // To be called when something is kept for a face. Gives the names of others that are parts of it now, and keep the
    // same when they are none any more.
    static std::vector<_GeomId> Note(TQuDatabase& database, const _GeomId& face);
    static void Follow(TQuDatabase& database);      // the model has changed
    static void FindMissing(TQuDatabase& database); // of colours in older files, which have none, or other ones
    // Of the names by which something is kept for pieces of a face that which means this one now; null: none does.
    static const _GeomId* Find(const TQuDatabase& database, const std::vector<_GeomId>& names, const _GeomId& face);

private:
    const KYxPieces& GetPieces(const _GeomId& whole);
    std::vector<VYxENTITY> FindPresent(const _GeomId& name); // what is meant by it now

    TQuOrderedMap<_GeomId, BBox> m_places{this, "boxes"}; // see KYxPieces
    TQuOrderedMap<_GeomId, uint32_t> m_steps{this, "steps"};
    TQuOrderedMap<_GeomId, _GeomId> m_names{this, "names"};       // of those that are called otherwise now
    TQuOrderedMap<_GeomId, PkGePoint3d> m_points{this, "places"}; // of older files, relative to the whole face
    std::vector<VYxBODY> m_bodies;
    std::map<_GeomId, KYxPieces> m_pieces; // of these bodies, by the whole face
};

namespace kyx {
// When a face has been cut into pieces they keep what the whole one had; when they are one again, it has that of the
// first. Null when there is nothing. `idOf` and `keyOf` make the id of a face from the key of a map and back.
template <class Map, class IdOf, class KeyOf>
const typename Map::mapped_type* FindOfFace(const TQuDatabase& database, const Map& map, const _GeomId& face,
                                            const IdOf& idOf, const KeyOf& keyOf)
{
    constexpr char kPiece = '~';
    const size_t end = face.text.find(kPiece);
    const _GeomId whole{face.text.substr(0, end)};
    const auto ofWhole = map.find(keyOf(whole));
    if (end == std::string::npos && ofWhole != map.end())
        return &ofWhole->second;
    std::vector<_GeomId> names;
    const auto last = map.lower_bound(keyOf(_GeomId{whole.text + char(kPiece + 1)}));
    for (auto each = map.lower_bound(keyOf(_GeomId{whole.text + kPiece})); each != last; ++each)
        names.push_back(idOf(each->first));
    if (const _GeomId* name = names.empty() ? nullptr : KYxPiecePlaces::Find(database, names, face))
        return &map.find(keyOf(*name))->second;
    return ofWhole == map.end() ? nullptr : &ofWhole->second;
}
} // namespace kyx
