/*
 * Places a component in an assembly, and tells whatever depends on the instance when its
 * component, position or suppression changes.
 */
#include "ky/ComponentInstance.h"

#include "ky/Assembly.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxComponentInstance, KYxNode)

KYxComponentInstance::KYxComponentInstance() = default;

TQuRef<KYxAssembly> KYxComponentInstance::GetOwner() const
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    return fragment ? TQuRefCast<KYxAssembly>(fragment->GetOwner()) : nullptr;
}

void KYxComponentInstance::Resolve(const TQuRef<KYxComponent>& component, std::shared_ptr<const void> keepsOpen)
{
    m_component = component;
    m_keepsOpen = keepsOpen;
    // Told even if the component is the same as before; the two setters below keep silent then.
    TellDependents();
}

void KYxComponentInstance::SetPosition(const PkGeMatrix3d& position)
{
    if (m_position == position)
        return;
    m_position = position;
    TellDependents();
}

void KYxComponentInstance::Suppress(bool isSuppressed)
{
    if (m_isSuppressed == isSuppressed)
        return;
    m_isSuppressed = isSuppressed;
    TellDependents();
}

BBox KYxComponentInstance::GetBounds() const
{
    // Empty while there is no component or it is suppressed.
    return m_component && !m_isSuppressed ? m_component->GetBoundingBox().TransformedBy(m_position) : BBox();
}
