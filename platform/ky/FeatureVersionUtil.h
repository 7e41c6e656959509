// Behavioural versions of features. One that was made by an older release is computed as that release did it, until its
// birthday is changed.
#pragma once

#include <cstdint>

class KYxFeatureVersionUtil
{
public:
    // Of this release. It counts up when a kind of feature is to be computed in another way than before.
    static int32_t GetFeatureBehavioralVersion() { return 1; }
};
