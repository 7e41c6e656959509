/*
 * Sets up what a document's component needs: the fragment with its units, the settings, and the
 * interface through which the document leads to it. Create does this for a new component, OnLoaded
 * for one read from a file.
 */
#include "ky/Component.h"

#include "ky/DimensionSettings.h"
#include "ky/ModelingSettings.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxComponent, TQuIDed)

class KYxComponent::Interface : public QOxComponent, public TQuInterface
{
public:
    // Needs the component's segment and database, so the component must already stand in them.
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

namespace {
void NeedSettings(TQuDatabase& database)
{
    KYxModelingSettings::Need(database);
    KYxDimensionSettings::Need(database);
}
} // namespace

void KYxComponent::Create()
{
    TQuSegment& segment = *GetSegment();
    const auto units = TQuNew<KYxUnitManager>(segment);
    m_fragment = TQuNew<KYxFragment>(segment, TQuRef<TQuIDed>(this), units);
    NeedSettings(*segment.GetDatabase());
    m_interface = std::make_unique<Interface>(*this);
}

void KYxComponent::OnLoaded()
{
    NeedSettings(*GetSegment()->GetDatabase()); // older files have fewer
    // The interface is a plain member that isn't stored, so loading has to make it anew.
    m_interface = std::make_unique<Interface>(*this);
}
