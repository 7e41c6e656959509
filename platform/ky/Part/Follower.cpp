/*
 * Describes a follower and, once it is loaded, enters it in the followers of its component, if one
 * is found.
 */
#include "ky/Part/Follower.h"

#include "ky/Component/Component.h"
#include "ky/Description.h"

TQU_META_IMPL(KYxFollower, KYxNode)

KYxFollower::KYxFollower() = default;

std::wstring KYxFollower::Describe() const
{
    return KYxDescription(L"follower", GetName());
}

void KYxFollower::OnLoaded()
{
    if (const TQuRef<KYxComponent> component = KYxComponent::Of(*this))
        component->m_followers.insert(TQuRef<KYxFollower>(this));
}
