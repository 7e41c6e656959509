/*
 * Keeps the version of a feature in an attribute on it, and reads a feature without that attribute
 * as the first version.
 */
#include "ky/Part/FeatureVersionUtil.h"

#include "tqu/ValueImpl.h"

namespace {
constexpr int32_t kFirstVersion = 1;

class KYxBirthdayAttribute : public KYxAttribute
{
    TQU_META(KYxBirthdayAttribute)

public:
    KYxBirthdayAttribute() = default;

    TQuValue<int32_t> version{this, kFirstVersion, "version"};
};

TQU_META_IMPL(KYxBirthdayAttribute, KYxAttribute)
} // namespace

int32_t KYxFeatureVersionUtil::GetBirthday(const KYxFeature& feature)
{
    const auto birthday = TQu::FindAttribute<KYxBirthdayAttribute>(feature);
    return birthday ? birthday->version : kFirstVersion;
}

void KYxFeatureVersionUtil::SetBirthday(KYxFeature& feature, int32_t version)
{
    auto birthday = TQu::FindAttribute<KYxBirthdayAttribute>(feature);
    // Only a missing attribute can stand for the first version. One that exists is overwritten,
    // even with 1.
    if (!birthday && version == kFirstVersion)
        return;
    if (!birthday)
        birthday = KYxNewAttribute<KYxBirthdayAttribute>(feature, *feature.GetSegment());
    birthday->version = version;
}
