#include "ky/Part/BodyFeature.h"

#include "ky/Part/Part.h"
#include "ky/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBodyFeature, KYxFeature)

KYxBodyFeature::KYxBodyFeature() = default;

void KYxBodyFeature::WorkOn(const TQuRef<KYxBody>& body)
{
    m_body = body;
    body->m_modifiers.push_back(TQuRef<KYxFeature>(this));
}

bool KYxBodyFeature::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return m_body && m_body->IsLostWithout(gone);
}

void KYxBodyFeature::FollowHistory()
{
    const TQuRef<KYxFeature> last = m_body ? m_body->GetLastModifierBefore(*this) : nullptr;
    std::vector<TQuRef<KYxNode>> dependencies = GetDependencies();
    std::erase_if(dependencies, [&](const TQuRef<KYxNode>& each) {
        const auto other = TQuRefCast<KYxBodyFeature>(each);
        return other && other != last && other->m_body == m_body && !Uses(*other);
    });
    if (last && std::ranges::find(dependencies, last) == dependencies.end())
        dependencies.push_back(last);
    SetDependencies(dependencies);
}

VYxBODY KYxBodyFeature::GetTarget() const
{
    return m_body ? m_body->GetGeometryBefore(*this) : VYxBODY();
}

JAxResult KYxBodyFeature::Combine(VYxBODY& target, std::span<const VYxBODY> tools, vyx::BooleanOp operation) const
{
    if (!target)
        return JAxResult(MSG_KY_NO_TARGET_BODY);
    vyx::BooleanFault fault;
    target = vyx::combine(target, tools, operation, &fault);
    if (target)
        return {};
    return JAxResult(fault == vyx::BooleanFault::Interrupted   ? MSG_KY_INTERRUPTED
                     : fault == vyx::BooleanFault::NothingLeft ? MSG_KY_NOTHING_LEFT
                                                               : MSG_KY_NOT_SOLID,
                     {GetName()});
}

void KYxBodyFeature::SetResult(const VYxBODY& result)
{
    m_result = result.GetData();
    TellDependents();
}
