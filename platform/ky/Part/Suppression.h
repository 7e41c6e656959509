// Steps of a history that a member of a family, or a model state, goes without.
#pragma once

#include "ky/Component/Component.h"

namespace kyx {
// Bits of the steps' GetModelState
enum ESuppression : uint32_t
{
    Suppressed = 0x20000000,
    SuppressedWithOthers = 0x40000000, // which have made what it works on
};

inline bool IsSuppressed(const KYxFeature& feature)
{
    return feature.HasState(Suppressed | SuppressedWithOthers);
}

// It is neither suppressed nor behind the end marker.
inline bool IsComputed(const KYxFeature& feature)
{
    return !feature.IsTruncated() && !IsSuppressed(feature);
}

// These steps are neither computed nor seen, nor are those that are nothing without them. All others are there.
JAxResult Suppress(KYxComponent& component, const std::set<TQuRef<KYxFeature>>& features);
} // namespace kyx
