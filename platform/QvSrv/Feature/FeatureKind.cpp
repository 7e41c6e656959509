// Steps of the history that are nothing more special.
#include "QvQeObjects/Resources.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "ky/Part/BodyFeature.h"

namespace {
// The object must be a KYxFeature, the kind for which this is registered.
SmartPtr<ZOxSelection> SelectFeature(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return MakeCounted<QIxFeatureSelection>(TQuRefCast<KYxFeature>(object), component, PkGePoint3d());
}

// Body features are a kind of their own that sets only a filter; how to select is given here, for
// KYxFeature.
const QVxKindOf<KYxFeature> s_features({.select = &SelectFeature});
const QVxKindOf<KYxBodyFeature> s_bodyFeatures({.filter = MSG_QV_FILTER_PART_FEATURES});
} // namespace
