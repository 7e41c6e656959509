#include "Vy-Qoj/NameUtil.h"

#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Topology.h"

std::vector<std::vector<int>> YIxNameUtil::GetPersistentIDs(const VYxENTITY& entity)
{
    if (!vyx::is_FACE(entity) && !vyx::is_EDGE(entity))
        return {};
    std::vector<std::vector<int>> ids;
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
    for (const std::string& joined : face.GetData()->joinedNames[face.GetIndex()])
        ids.push_back({ids.front().text.front() + joined});
    return ids;
}
