#include "ky/AssyConstraint.h"

#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxAssyConstraint, KYxNode)

KYxAssyConstraint::KYxAssyConstraint(EType type, const std::vector<KYxAssyConstraintModifier>& modifiers,
                                     uint32_t flags)
{
    m_type = type;
    m_modifiers = modifiers;
    m_flags = flags;
}

std::vector<KYxAssyConstraintModifier>
KYxAssyConstraint::GetModifiers(KYxAssyConstraintModifier::ESpecificType type,
                                KYxAssyConstraintModifier::ESubType subType) const
{
    std::vector<KYxAssyConstraintModifier> found = m_modifiers.Get();
    std::erase_if(found, [&](const KYxAssyConstraintModifier& each) {
        return each.GetSpecificType() != type || each.GetSubType() != subType;
    });
    return found;
}
