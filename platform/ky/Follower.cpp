/*
 * Enters a follower among those of its component once it is loaded, if it has one.
 */
#include "ky/Follower.h"

#include "ky/Component.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxFollower, KYxNode)

KYxFollower::KYxFollower() = default;

void KYxFollower::OnLoaded()
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(*this))
        component->m_followers.insert(TQuRef<KYxFollower>(this));
}
