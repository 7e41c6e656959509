/*
 * Finds the finish through the fragment's owner, on which it hangs as an attribute; a fragment
 * without an owner has none.
 */
#include "ky/Component/FinishSinkerConstraint.h"

#include "WyKernel/Fragment.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(JUxFinishSinkerConstraint, KYxAttribute)

JUxFinishSinkerConstraint::JUxFinishSinkerConstraint() = default;

TQuRef<JUxFinishSinkerConstraint> JUxFinishSinkerConstraint::GetFinishSinker(const KYxFragment& fragment)
{
    const TQuRef<TQuIDed> owner = fragment.GetOwner();
    return owner ? TQu::FindAttribute<JUxFinishSinkerConstraint>(*owner) : nullptr;
}
