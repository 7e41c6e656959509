/*
 * Keeps the states of an instance by index. Reading beyond the end gives null; writing there first
 * fills the gap with empty ones.
 */
#include "ky/Instance.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxInstance, KYxNode)

KYxInstance::KYxInstance() = default;

TQuRef<KYxNode> KYxInstance::GetState(size_t index) const
{
    return index < m_states.size() ? m_states[index] : nullptr;
}

void KYxInstance::SetState(size_t index, const TQuRef<KYxNode>& state)
{
    while (m_states.size() <= index)
        m_states.push_back({});
    // Setting the same state again writes nothing.
    if (m_states[index] != state)
        m_states.Set(index, state);
}
