#include "ky/Component.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxComponent, TQuIDed)

KYxComponent::KYxComponent() = default;

TQuRef<KYxComponent> KYxComponent::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxComponent>();
}

void KYxComponent::Create()
{
    TQuSegment& segment = *GetSegment();
    const auto units = TQuNew<KYxUnitManager>(segment);
    m_fragment = TQuNew<KYxFragment>(segment, TQuRef<TQuIDed>(this), units);
}
