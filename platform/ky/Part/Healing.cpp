/*
 * Adds a healing step to a part and computes its result from the target body.
 */
#include "ky/Part/Healing.h"

#include "Vy-Qoj/Healing.h"
#include "ky/Description.h"
#include "ky/Part/Part.h"
#include "ky/Resources.h"

TQU_META_IMPL(KYxHealing, KYxBodyFeature)

KYxHealing::KYxHealing() = default;

JAxResult KYxHealing::Create(const TQuRef<KYxPart>& part, const TQuRef<KYxBody>& body)
{
    const auto healing = part->NewFeature<KYxHealing>(L"Healing");
    // The step has to be in the history already, as the modifier is sought before its place.
    healing->SetDependencies({body->GetLastModifierBefore(*healing)});
    healing->WorkOn(body);
    return part->Update();
}

JAxResult KYxHealing::Compute()
{
    const VYxBODY target = GetTarget(); // empty when what made the body was deleted
    const VYxBODY healed = vyx::BodyAutoHeal(target);
    // No target gives an empty result without an error.
    if (target && !healed)
        return JAxResult(MSG_KY_NOT_HEALED, {GetName()});
    SetResult(healed);
    return {};
}

std::wstring KYxHealing::Describe() const
{
    return KYxDescription(L"healing", GetName());
}
