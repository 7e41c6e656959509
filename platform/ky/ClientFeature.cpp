/*
 * Groups nodes of one component under a client feature by making them its dependencies. Ownership
 * is stored nowhere else: an element finds its owner among its dependents, and the feature reads
 * its elements back from its dependencies.
 */
#include "ky/ClientFeature.h"

#include "ky/Assembly.h"
#include "ky/Description.h"
#include "ky/Resources.h"

TQU_META_IMPL(KYxClientFeature, KYxFeature)

KYxClientFeature::KYxClientFeature() = default;

JAxResult KYxClientFeature::Create(const TQuRef<KYxComponent>& component, const std::vector<TQuRef<KYxNode>>& elements,
                                   TQuRef<KYxClientFeature>* created)
{
    // Everything is checked before the feature is made, so a refusal leaves the component
    // unchanged. An empty element is reported with an empty name.
    for (const TQuRef<KYxNode>& element : elements)
        if (!element || KYxComponent::Of(*element) != component || GetOwner(*element))
            return JAxResult(MSG_KY_NO_CLIENT_ELEMENT, {element ? element->GetName() : std::wstring()});
    const auto feature = component->NewFeature<KYxClientFeature>(L"Client Feature");
    feature->SetDependencies(elements);
    if (created)
        *created = feature;
    return {};
}

TQuRef<KYxClientFeature> KYxClientFeature::GetOwner(const KYxNode& element)
{
    for (const TQuRef<KYxNode>& dependent : element.GetDependents())
        if (const auto owner = TQuRefCast<KYxClientFeature>(dependent))
            return owner;
    return {};
}

std::vector<TQuRef<KYxNode>> KYxClientFeature::GetElements() const
{
    std::vector<TQuRef<KYxNode>> elements = GetDependencies();
    // Dependencies can hold empty references; without this, Describe would dereference them.
    std::erase(elements, nullptr);
    return elements;
}

std::wstring KYxClientFeature::Describe() const
{
    KYxDescription description(L"client feature", GetName());
    for (const TQuRef<KYxNode>& element : GetElements())
        description.AddText(L"element", element->GetName());
    return description;
}

TQuRef<KYxClientFeature> KYxClientFeatureInterface::GetOwner(const TQuRef<KYxFeature>& element) const
{
    return element ? KYxClientFeature::GetOwner(*element) : nullptr;
}

bool KYxClientFeatureInterface::IsAssemblyFeature(const TQuRef<KYxFeature>& clientFeature) const
{
    // The cast gives an empty reference for a part, and so false.
    return clientFeature && TQuRefCast<KYxAssembly>(KYxComponent::Of(*clientFeature));
}
