// What lasts of the names of entities when a body is computed anew.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <vector>

class YIxNameUtil
{
public:
    // A face has one list: the feature that made it and, when that copied it, the number of the copy. An edge has those
    // of its faces.
    static std::vector<std::vector<int>> GetPersistentIDs(const VYxENTITY& entity);
    // Its own, and after that those of the faces that have become a part of it.
    static std::vector<_GeomId> GetIds(const VYxFACE& face);
};
