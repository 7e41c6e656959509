/*
 * Sets up the lighting style class through a static object, and finds the style that lights a
 * document, which is the default one of its lighting collection.
 */
#include "KU/LightingStyle.h"

#include "KU/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZOxLightingStyle, ZOxStyle)

static const KUxStyleClassFor<ZOxLightingStyle> s_lightingStyle(MSG_KU_LIGHTING);

ZOxLightingStyle::ZOxLightingStyle() = default;

ZOxLightingStyle::~ZOxLightingStyle() = default;

TQuRef<ZOxLightingStyle> ZOxLightingStyle::GetActive(const TQuDatabase& database)
{
    const KUxStylesManager* manager = KUxStylesManager::Find(database);
    // Only looks: asking for the active style doesn't make a collection.
    const TQuRef<ZOxStylesCollection> collection =
        manager ? manager->FindStylesCollection(KUxStylesManager::c_LightingCollection) : nullptr;
    return collection ? TQuRefCast<ZOxLightingStyle>(collection->GetDefaultStyle()) : nullptr;
}
