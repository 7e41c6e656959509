#include "ky/Component.h"

#include "ky/ModelingSettings.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxComponent, TQuIDed)

class KYxComponent::Interface : public QOxComponent, public TQuInterface
{
public:
    explicit Interface(KYxComponent& component)
        : TQuInterface(*component.GetSegment()->GetDatabase(), JAxGuidForQOxComponent), m_component(&component)
    {
    }

    TQuRef<KYxComponent> GetComponent() const override { return m_component; }

private:
    TQuRef<KYxComponent> m_component;
};

KYxComponent::KYxComponent() = default;
KYxComponent::~KYxComponent() = default;

TQuRef<KYxComponent> KYxComponent::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxComponent>();
}

void KYxComponent::Create()
{
    TQuSegment& segment = *GetSegment();
    const auto units = TQuNew<KYxUnitManager>(segment);
    m_fragment = TQuNew<KYxFragment>(segment, TQuRef<TQuIDed>(this), units);
    KYxModelingSettings::Need(*segment.GetDatabase());
    m_interface = std::make_unique<Interface>(*this);
}

void KYxComponent::OnLoaded()
{
    KYxModelingSettings::Need(*GetSegment()->GetDatabase()); // older files have none
    m_interface = std::make_unique<Interface>(*this);
}
