// Features of an assembly. What they do is seen on its components (WOxCutBodyNode).
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
SmartPtr<ZOxSelection> SelectAssemblyFeature(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(TQuRefCast<KYxAssemblyFeature>(object),
                                                                          component);
}

const QVxKindOf<KYxAssemblyFeature> s_assemblyFeatures({.select = &SelectAssemblyFeature});
} // namespace
