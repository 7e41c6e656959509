/*
 * Reads a body's geometry off the features that worked on it and stores none of its own. The
 * modifiers stand in the order of the history, so a search from the back meets the latest first,
 * and empty references are passed over. A latest modifier without a result gives an empty body,
 * not the result of an earlier one.
 */
#include "ky/Body.h"

#include "ky/BodyFeature.h"
#include "ky/Part.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxBody, KYxNode)

KYxBody::KYxBody() = default;

TQuRef<KYxPart> KYxBody::GetPart() const
{
    return TQuRefCast<KYxPart>(GetFragment()->GetOwner());
}

VYxBODY KYxBody::GetGeometry() const
{
    for (auto each = m_modifiers.Get().rbegin(); each != m_modifiers.Get().rend(); ++each)
        if (*each)
            return (*each)->GetResult();
    return {};
}

VYxBODY KYxBody::GetGeometryBefore(const KYxFeature& feature) const
{
    const TQuRef<KYxFeature> last = GetLastModifierBefore(feature);
    return last ? last->GetResult() : VYxBODY();
}

TQuRef<KYxFeature> KYxBody::GetLastModifierBefore(const KYxFeature& feature) const
{
    // Strictly less, so the feature never finds itself as its own starting point.
    for (auto each = m_modifiers.Get().rbegin(); each != m_modifiers.Get().rend(); ++each)
        if (*each && (*each)->GetChronoId() < feature.GetChronoId())
            return *each;
    return {};
}

bool KYxBody::IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const
{
    return std::ranges::any_of(gone, [&](const TQuRef<KYxFeature>& feature) {
        const auto maker = TQuRefCast<KYxBodyFeature>(feature);
        return maker && maker->MakesBody() && maker->GetOutputBody().get() == this;
    });
}
