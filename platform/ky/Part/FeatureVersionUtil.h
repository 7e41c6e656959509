// Behavioural versions of features. One that was made by an older release is computed as that release did it, until its
// birthday is changed.
#pragma once

#include "ky/Part/Feature.h"

class KYxFeatureVersionUtil
{
public:
    // Of this release. It counts up when a kind of feature is to be computed in another way than before.
    static int32_t GetFeatureBehavioralVersion() { return 1; }

    // The version in which a feature was made. The first one isn't kept with it.
    static int32_t GetBirthday(const KYxFeature& feature);
    static void SetBirthday(KYxFeature& feature, int32_t version);
};
