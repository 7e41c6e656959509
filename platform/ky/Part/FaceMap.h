// Finds what a face has in a map by the ids of faces, also after it was cut or became one again.
#pragma once

#include "Vy-Qoj/Entity.h"

namespace kyx {
// When a face has been cut into pieces they keep what the whole one had; when they are one again, it has that of the
// first. Null when there is nothing. `keyOf` makes the key of a map from the id of a face.
template <class Map, class KeyOf>
const typename Map::mapped_type* FindOfFace(const Map& map, const _GeomId& face, const KeyOf& keyOf)
{
    const auto find = [&](const std::string& text) {
        const auto found = map.find(keyOf(_GeomId{text}));
        return found == map.end() ? nullptr : &found->second;
    };
    if (const auto* own = find(face.text))
        return own;
    constexpr char kPiece = '~';
    if (face.text.find(kPiece) != std::string::npos) {
        for (size_t end = face.text.rfind(kPiece); end != std::string::npos; end = face.text.rfind(kPiece, end - 1))
            if (const auto* larger = find(face.text.substr(0, end))) // of which it is a piece
                return larger;
        return nullptr;
    }
    const auto piece = map.upper_bound(keyOf(_GeomId{face.text + kPiece}));
    return piece != map.end() && piece->first < keyOf(_GeomId{face.text + char(kPiece + 1)}) ? &piece->second : nullptr;
}
} // namespace kyx
