/*
 * Walks down the tree of instances from a document's assembly and notes the place of each one
 * under its passive path.
 */
#include "QvSrv/Assembly/CacheAccessor.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

static void AddPlaces(const KYxAssembly& assembly, const KYxOccurrencePath& above, CacheAccessor::Map& places)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly.GetInstances()) {
        // Skips everything below a suppressed instance too.
        if (instance->IsSuppressed())
            continue;
        KYxOccurrencePath path = above;
        path.Push(instance);
        places[path.MakePassiveOccPath()] =
            std::make_shared<HLx::CacheMetaDatum>(HLx::ComponentInstance, path.EffectiveTransform());
        // A component that isn't loaded gives null here: its own place is noted, but none below
        // it.
        if (const auto below = TQuRefCast<KYxAssembly>(instance->GetComponent()))
            AddPlaces(*below, path, places);
    }
}

void CacheAccessor::Load(const ZOxSceneDoc& document)
{
    // Cleared first, so a document that is no assembly leaves the map empty.
    m_metaMap.clear();
    if (const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb())))
        AddPlaces(*assembly, {}, m_metaMap);
}
