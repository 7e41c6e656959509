/*
 * Takes apart and puts together the ids of faces, edges and vertices. An id is one leading
 * character and then the names of the faces, with a bar between them where there are several. The
 * functions keep no state, and each reads only the entity or id that it is given.
 */
#include "Vy-Qoj/NameUtil.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Topology.h"

#include <algorithm>
#include <cstdlib>
#include <set>

std::vector<std::vector<int>> YIxNameUtil::GetPersistentIDs(const VYxENTITY& entity)
{
    if (!vyx::is_FACE(entity) && !vyx::is_EDGE(entity))
        return {};
    std::vector<std::vector<int>> ids;
    // A face without a feature number gets no list, so an edge may have fewer lists than faces.
    for (const VYxFACE& face : vyx::is_FACE(entity) ? std::vector{VYxFACE(entity)} : vyx::get_all_faces(entity))
        if (const uint32_t feature = vyx::get_feature(face)) {
            ids.push_back({int(feature)});
            if (const uint32_t copy = vyx::get_copy(face))
                ids.back().push_back(int(copy));
        }
    return ids;
}

std::vector<_GeomId> YIxNameUtil::GetIds(const VYxFACE& face)
{
    if (!face)
        return {};
    std::vector<_GeomId> ids{face.GetId()};
    // The joined names lack the leading character, so that of the face's own id goes before them.
    for (const std::string& joined : face.GetData()->joinedNames[face.GetIndex()])
        ids.push_back({ids.front().text.front() + joined});
    return ids;
}

_GeomId YIxNameUtil::GetId(const VYxENTITY& entity, const std::function<_GeomId(const VYxFACE&)>& getIdOfFace)
{
    const _GeomId id = entity.GetId();
    std::set<std::string> names;
    size_t length = 0; // of the faces' names in its own
    for (const VYxFACE& face : vyx::get_all_faces(entity)) {
        names.insert(getIdOfFace(face).text.substr(1));
        // With face ids of 6 and 8 characters, the leading character, 5 + 7 of names and the bar
        // make 14 too, so what tells a twin apart starts there.
        length += face.GetId().text.size();
    }
    _GeomId other;
    for (const std::string& name : names)
        other.text += (other.IsEmpty() ? id.text.front() : '|') + name;
    other.text += id.text.substr(std::min(length, id.text.size())); // it may have a twin
    const VYxBODY body = vyx::find_owning_entity(entity);
    // The new id must lead back to this entity in its own body.
    return other != id && vyx::find_entity({&body, 1}, other) == entity ? other : id;
}

std::vector<uint32_t> YIxNameUtil::GetMakers(const _GeomId& id)
{
    constexpr const char* kDigits = "0123456789";
    const std::string& text = id.text;
    std::vector<uint32_t> makers;
    for (size_t start = 0, end; start < text.size(); start = end + 1) {
        end = std::min(text.find_first_of("|/", start), text.size());
        // What follows these only tells pieces of a face apart, or faces of one feature.
        const std::string face = text.substr(start, std::min(text.find_first_of("~+", start), end) - start);
        for (size_t at = face.find_first_of(kDigits); at != std::string::npos;) {
            const size_t behind = std::min(face.find_first_not_of(kDigits, at), face.size());
            const auto number = static_cast<uint32_t>(std::strtoul(face.c_str() + at, nullptr, 10));
            // "5.2:3:top" gives 5 and 3, without the copy's number 2; "5.0:3:top" gives only 5.
            const bool isCopy = at > 0 && face[at - 1] == '.' && face[behind] == ':';
            if (isCopy && number == 0)
                break; // it was taken over, and what follows are numbers of another file
            if (!isCopy)
                makers.push_back(number);
            at = face.find_first_of(kDigits, behind);
        }
    }
    return makers;
}
