/*
 * Holds the drawn entities of an underlay with an optional crop rectangle, describes both, and
 * gathers the underlays of a component. Cropping only records two corners and leaves the entities
 * whole, so the description also counts those outside the rectangle.
 */
#include "ky/Sketch/KdrUnderlayGenerator.h"

#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxKdrUnderlayGenerator, KYxFeature)

KYxKdrUnderlayGenerator::KYxKdrUnderlayGenerator() = default;

void KYxKdrUnderlayGenerator::Crop(const PkGePoint3d& minimum, const PkGePoint3d& maximum)
{
    m_isCropped = true;
    m_cropMinimum = minimum;
    m_cropMaximum = maximum;
}

std::wstring KYxKdrUnderlayGenerator::Describe() const
{
    KYxDescription description(L"underlay", GetName());
    description.Add(L"entities", double(GetEntities().size()));
    if (IsCropped())
        description.Add(L"from", GetCropMinimum()).Add(L"to", GetCropMaximum());
    return description;
}

void KYxKdrUnderlayUtil::GetKdrUnderlayGenerators(const TQuRef<KYxFragment>& fragment, std::optional<uint32_t> sourceId,
                                                  std::vector<TQuRef<KYxKdrUnderlayGenerator>>& generators)
{
    // Without a fragment, or when its owner is no component, the loop runs over an empty list and
    // adds nothing. What the vector held before stays in front.
    const auto component = fragment ? TQuRefCast<KYxComponent>(fragment->GetOwner()) : nullptr;
    for (const TQuRef<KYxFeature>& feature :
         component ? component->GetAllFeatures() : std::vector<TQuRef<KYxFeature>>())
        if (const auto underlay = TQuRefCast<KYxKdrUnderlayGenerator>(feature);
            underlay && (!sourceId || underlay->GetSourceId() == *sourceId))
            generators.push_back(underlay);
}
