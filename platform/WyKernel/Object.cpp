/*
 * Keeps an object's state bits in two members, and SetFlag splits a change between them by
 * GetPassingFlags.
 */
#include "WyKernel/Object.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxObject, TQuIDed)
TQU_META_IMPL(KYxAttribute, KYxObject)

KYxObject::KYxObject() = default;
KYxAttribute::KYxAttribute() = default;

void KYxObject::SetFlag(uint32_t bits, bool isOn)
{
    const auto set = [isOn](uint32_t state, uint32_t changed) { return isOn ? state | changed : state & ~changed; };
    const uint32_t passing = bits & GetPassingFlags();
    // The exchange gives the old bits, so setting what is already set tells nobody.
    if (const uint32_t state = set(m_passingState, passing); std::exchange(m_passingState, state) != state)
        OnMemberChanged();
    if (bits != passing)
        m_modelState = set(m_modelState, bits & ~passing);
}
