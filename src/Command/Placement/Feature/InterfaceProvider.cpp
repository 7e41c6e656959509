/*
 * Builds the list of providers for a placement and looks providers up in it. PopulateProvider
 * takes each element's kind as an index into a table of makers, and Add sorts the new provider in
 * by the order key of its machinery. The lookups walk the list from the front, so among several
 * matches the one that is asked for first is found. Providers keep plain pointers to the
 * coordinator and their element, so both have to outlive the list.
 */
#include "Command/Placement/Feature/InterfaceProvider.h"

#include "Command/Placement/Feature/GeometryProviders.h"
#include "Command/Placement/Feature/ProviderCoordinator.h"
#include "Command/Placement/Feature/PunchToolProvider.h"
#include "Command/Placement/Feature/RealProvider.h"
#include "Command/Placement/Feature/SimpleProviders.h"
#include "Command/Placement/Feature/SketchPlaneProvider.h"

QVxInterfaceProvider::QVxInterfaceProvider(QVxProviderCoordinator* coordinator,
                                           QVxPlacementInterfaceElementCtx* element)
    : m_coordinator(coordinator), m_element(element), m_machinery(element->GetElementMachinery())
{
}

bool QVxInterfaceProvider::IsShownIn(bool isInPlacement) const
{
    // Compares two truth values, so for a given command exactly one of the two lists passes: the
    // one in the placement while a placed feature is edited, otherwise the one that moves with the
    // feature.
    return (m_coordinator->PreviewEngine()->GetCommandType() == QVX_EDIT_PLACED) == isInPlacement;
}

// --- The list --------------------------------------------------------------------------------------------------------

namespace {
template <class Provider>
std::shared_ptr<QVxInterfaceProvider> MakeProvider(QVxProviderCoordinator* coordinator,
                                                   QVxPlacementInterfaceElementCtx* element)
{
    return std::make_shared<Provider>(coordinator, element);
}

using ProviderMaker = std::shared_ptr<QVxInterfaceProvider> (*)(QVxProviderCoordinator*,
                                                                QVxPlacementInterfaceElementCtx*);
// The position in the table is the number of the kind, so the order has to match the enum. All
// makers have the same type, so a swapped pair would still compile and build the wrong provider.
constexpr ProviderMaker kProviderMakers[] = {
    // by KYxTemplateArg::EKind
    MakeProvider<QVxVertexProvider>,
    MakeProvider<QVxSketchPlaneProvider>,
    MakeProvider<QVxSurfaceProvider>,
    MakeProvider<QVxRealProvider>,
    MakeProvider<QVxPunchToolProvider>,
    MakeProvider<QVxPlaneProvider>,
    MakeProvider<QVxMatchedFaceProvider>,
    MakeProvider<QVxMatchedEdgeProvider>,
    MakeProvider<QVxCurveProvider>,
    MakeProvider<QVxWireProvider>,
    MakeProvider<QVxTransformProvider>,
    MakeProvider<QVxThreadProvider>,
    MakeProvider<QVxTerminationEnumProvider>,
    MakeProvider<QVxSolvedSubstMapProvider>,
    MakeProvider<QVxSolvedSketchProvider>,
    MakeProvider<QVxDimInfoProvider>,
    MakeProvider<QVxBodyProvider>,
    MakeProvider<QVxBoolProvider>,
    MakeProvider<QVxUnknownProvider>,
    MakeProvider<QVxTableProvider>,
    MakeProvider<QVxIntProvider>,
};
} // namespace

int QVxInterfaceProviderCtx::Add(std::shared_ptr<QVxInterfaceProvider> provider)
{
    const int32_t key = provider->GetElementMachinery()->GetOrderKey();
    // The first provider whose key isn't smaller marks the place. With keys 10, 20, 20 a new 20
    // goes in after the 10, so equal keys end up in the reverse order of adding.
    const auto place = std::find_if(m_providers.begin(), m_providers.end(), [&](const auto& other) {
        return other->GetElementMachinery()->GetOrderKey() >= key;
    });
    m_providers.insert(place, std::move(provider));
    return 1;
}

void QVxInterfaceProviderCtx::PopulateProvider(QVxPlacementInterfaceCtx* placement, QVxProviderCoordinator* coordinator)
{
    if (!placement || !coordinator)
        return;
    m_providers.clear();
    for (const auto& element : placement->Elements()) {
        const QVxInterfaceElementMachinery* machinery = element ? element->GetElementMachinery() : nullptr;
        // An element without machinery gets -1, which the range test below drops. The table's size
        // is cast to a signed type so that the comparison stays a signed one.
        const int32_t kind = machinery ? machinery->GetKind() : -1;
        if (kind >= 0 && kind < int32_t(std::size(kProviderMakers)))
            Add(kProviderMakers[kind](coordinator, element.get()));
    }
}

QVxInterfaceProvider* QVxInterfaceProviderCtx::GetProvider(const TQuRef<KYxTemplateArg>& argument) const
{
    for (const auto& provider : m_providers)
        if (provider->GetElementCtx()->GetTemplateArg() == argument)
            return provider.get();
    return nullptr;
}

// Stops at the first provider for a body; the caller has to set the pointer beforehand to tell
// whether there was one.
void QVxInterfaceProviderCtx::FindProviderForBody(QVxInterfaceProvider*& found) const
{
    for (const auto& provider : m_providers)
        if (provider->GetElementMachinery()->GetKind() == KYxTemplateArg::Body) {
            found = provider.get();
            return;
        }
}
