// Steps of the history that are nothing more special.
#include "QvSrv/Selection/FeatureSelection.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
SmartPtr<ZOxSelection> SelectFeature(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return MakeCounted<QIxFeatureSelection>(TQuRefCast<KYxFeature>(object), component, PkGePoint3d());
}

const QVxKindOf<KYxFeature> s_features({.select = &SelectFeature});
} // namespace
