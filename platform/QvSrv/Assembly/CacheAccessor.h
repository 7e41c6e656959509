// Where the components of an assembly stand, as its graphics cache knows it: by the paths to them, so that nobody has
// to load them.
#pragma once

#include "pkge232/Geometry3d.h"
#include "tqu/PassiveOccPath.h"

#include <map>
#include <memory>

class ZOxSceneDoc;

namespace HLx {
enum EInstanceType : int
{
    UnknownInstance = 0,
    ComponentInstance = 1,
    PatternInstance = 4,
    WeldInstance = 8,
};

class CacheMetaDatum
{
public:
    CacheMetaDatum(EInstanceType flags, const PkGeMatrix3d& transform) : m_flags(flags), m_transform(transform) {}

    EInstanceType GetFlags() const { return m_flags; }
    const PkGeMatrix3d& GetTransform() const { return m_transform; } // to the coordinates of the assembly

private:
    EInstanceType m_flags;
    PkGeMatrix3d m_transform;
};
} // namespace HLx

class CacheAccessor
{
public:
    struct Before
    {
        bool operator()(const YAZxPassiveOccPath& a, const YAZxPassiveOccPath& b) const
        {
            return a.GetInstanceIds() < b.GetInstanceIds();
        }
    };
    using Map = std::map<YAZxPassiveOccPath, std::shared_ptr<const HLx::CacheMetaDatum>, Before>;

    const Map& MetaMap() const { return m_metaMap; }
    void Load(const ZOxSceneDoc& document); // as far as the places are known without loading any component

private:
    Map m_metaMap;
};
