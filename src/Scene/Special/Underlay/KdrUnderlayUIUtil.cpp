/*
 * Finds the last underlay generator that the query lists for the document's component. The result
 * is cleared first, so a caller's earlier value does not survive when there is none.
 */
#include "Scene/Special/Underlay/KdrUnderlayUIUtil.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

void QVxKdrUnderlayUIUtil::GetLastKdrUnderlayGenerator(const ZOxSceneDoc* document,
                                                       TQuRef<KYxKdrUnderlayGenerator>& generator)
{
    generator = nullptr;
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!component)
        return;
    std::vector<TQuRef<KYxKdrUnderlayGenerator>> all;
    KYxKdrUnderlayUtil::GetKdrUnderlayGenerators(component->GetFragment(), {}, all);
    if (!all.empty())
        generator = all.back();
}
