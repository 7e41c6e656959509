/*
 * Measures the selected solids one after the other and lets the base add the results up in
 * m_state. Availability follows the same selection, except that a placeholder component is asked
 * as an occurrence of its own.
 */
#include "Command/MassProperties/ComponentMassPropPage.h"

#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/PlaceholderComponent.h"

using State = VYxMassPropState;
using Requestor = VYxMassPropRequestor;

QVxComponentMassPropPage::QVxComponentMassPropPage(ZOxSceneDoc* document, const PkGeMatrix3d& transform,
                                                   bool isMaterialEditable, ZOxExtendPropSheet* sheet,
                                                   bool areOverridesAllowed)
    : QVxMassPropPage(document, isMaterialEditable, areOverridesAllowed)
{
    m_transform = transform;
    m_sheet = sheet;
}

JAxResult QVxComponentMassPropPage::GetMassProps(const Requestor& requestor, bool accumulates)
{
    // The sum has to start from nothing, since each accumulating request adds to m_state.
    m_state.Invalidate();
    JAxResult result;
    for (const uint32_t solid : m_selection) {
        result = GetMassProps(MakeCounted<QVxMassPropsRequest>(GetDoc(), GetOverridePath(), &requestor, solid),
                              requestor, accumulates);
        // The first failure ends the loop and is what the caller gets. An empty selection sends no
        // request and returns the default result.
        if (result.IsError())
            break;
    }
    return result;
}

bool QVxComponentMassPropPage::IsMassPropAvailable(const Requestor& requestor) const
{
    if (KYxPlaceholderComponent::Of(m_component))
        return KYxOccurrenceMassProps::IsMassPropertiesAvailable(KYxOccurrencePath({m_component}), requestor);
    const ZOxSceneDoc* const document = GetDoc();
    const auto* massProp =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxMassProp>(JAxGuidForQOxMassProp) : nullptr;
    // all_of is true for an empty range, so an empty selection has to be ruled out separately.
    return massProp && !m_selection.empty() &&
           std::ranges::all_of(m_selection, [&](uint32_t solid) { return massProp->IsAvailable(requestor, solid); });
}

uint8_t QVxComponentMassPropPage::GetMassVolumeOverrides() const
{
    // Overrides are reported for a single entry only, not for a sum of several.
    if (m_selection.size() != 1)
        return 0;
    // Mass and volume are asked separately, so either may be there alone: with just a mass, the
    // result is State::Mass.
    const bool hasMass = IsMassPropAvailable({.massMode = Requestor::Tried, .properties = State::Mass}),
               hasVolume = IsMassPropAvailable({.volumeMode = Requestor::Tried, .properties = State::Volume});
    return uint8_t((hasMass ? State::Mass : 0) | (hasVolume ? State::Volume : 0));
}
