// What lasts of the names of entities when a body is computed anew.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <functional>
#include <vector>

class YIxNameUtil
{
public:
    // A face has one list: the feature that made it and, when that copied it, the number of the copy. An edge has those
    // of its faces.
    static std::vector<std::vector<int>> GetPersistentIDs(const VYxENTITY& entity);
    // Its own, and after that those of the faces that have become a part of it.
    static std::vector<_GeomId> GetIds(const VYxFACE& face);
    // Of an edge or a vertex, which is called after the faces around it, when these are called so. Unless that is
    // another one.
    static _GeomId GetId(const VYxENTITY& entity, const std::function<_GeomId(const VYxFACE&)>& getIdOfFace);
    // The numbers of all that made the faces by which an id names something: features, what these have copied, and the
    // curves that they follow.
    static std::vector<uint32_t> GetMakers(const _GeomId& id);
};
