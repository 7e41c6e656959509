/*
 * Groups nodes of a component under one client feature, and finds the group to which a node
 * belongs by climbing through the collectors that hold it. Create relies on that search to keep an
 * element from getting a second owner.
 */
#include "ky/Part/ClientFeature.h"

#include "ky/Assembly/Assembly.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Resources.h"

TQU_META_IMPL(KYxClientFeature, KYxBrowserCollector)

KYxClientFeature::KYxClientFeature() = default;

JAxResult KYxClientFeature::Create(const TQuRef<KYxComponent>& component, const std::vector<TQuRef<KYxNode>>& elements,
                                   TQuRef<KYxClientFeature>* created)
{
    // All elements are checked before the feature is made, so a refusal leaves the component
    // unchanged and doesn't set the created reference.
    for (const TQuRef<KYxNode>& element : elements)
        if (!element || KYxComponent::Of(*element) != component || GetOwner(*element))
            return JAxResult(MSG_KY_NO_CLIENT_ELEMENT, {element ? element->GetName() : std::wstring()});
    const auto feature = component->NewFeature<KYxClientFeature>(L"Client Feature");
    for (const TQuRef<KYxNode>& element : elements)
        feature->Add(element);
    if (created)
        *created = feature;
    return {};
}

TQuRef<KYxClientFeature> KYxClientFeature::GetOwner(const KYxNode& element)
{
    // The climb starts at the parent, so a client feature isn't its own owner, and the nearest one
    // above wins.
    for (TQuRef<KYxBrowserCollector> holder = KYxBrowserUtil::GetBrowserCollectorParent(element); holder;
         holder = KYxBrowserUtil::GetBrowserCollectorParent(*holder))
        if (const auto owner = TQuRefCast<KYxClientFeature>(holder))
            return owner;
    return {};
}

TQuRef<KYxClientFeature> KYxClientFeatureInterface::GetOwner(const TQuRef<KYxFeature>& element) const
{
    return element ? KYxClientFeature::GetOwner(*element) : nullptr;
}

bool KYxClientFeatureInterface::IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const
{
    return clientFeature && TQuRefCast<KYxAssembly>(KYxComponent::Of(*clientFeature));
}
