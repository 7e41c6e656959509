/*
 * Gives features their common behaviour: questions about part, predecessor and change go to the
 * owning component, while bodies and dimensions are empty lists here. GetOutputBody and
 * IsSurfaceFeature derive their answers from GetOutputBodies and GetResult.
 */
#include "ky/Feature.h"

#include "Vy-Qoj/Topology.h"
#include "ky/Body.h"
#include "ky/Description.h"
#include "ky/FeatureDimInfo.h"
#include "ky/Part.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxFeature, KYxNode)
TQU_META_IMPL(KYxDirectFeatureChildAttr, KYxAttribute)

KYxFeature::KYxFeature() = default;
KYxDirectFeatureChildAttr::KYxDirectFeatureChildAttr() = default;

TQuRef<KYxPart> KYxFeature::GetPart() const
{
    return TQuRefCast<KYxPart>(KYxComponent::Of(*this));
}

TQuRef<KYxFeature> KYxFeature::GetPrevious() const
{
    // The feature must belong to a component by now, as the owner is used at once.
    return KYxComponent::Of(*this)->GetPrevious(*this);
}

std::vector<TQuRef<KYxBody>> KYxFeature::GetOutputBodies() const
{
    return {};
}

TQuRef<KYxBody> KYxFeature::GetOutputBody() const
{
    const std::vector<TQuRef<KYxBody>> bodies = GetOutputBodies();
    // Of several bodies the last one counts; without any it is null.
    return bodies.empty() ? nullptr : bodies.back();
}

bool KYxFeature::IsSurfaceFeature() const
{
    const VYxBODY result = GetResult();
    // The body type is asked only of a result that exists.
    return result && vyx::GetBodyType(result) == KUx::SurfaceBody;
}

std::vector<KYxFeatureDimInfo> KYxFeature::GetDimensions() const
{
    return {};
}

std::wstring KYxFeature::Describe() const
{
    return KYxDescription(L"feature", GetName());
}

void KYxFeature::OnDependencyChanged()
{
    KYxComponent::Of(*this)->MarkChanged(*this);
}
