// Steps of the history that hold others.
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
// The selection wants the exact type of the object, so the node is cast to Collector first. That
// must be the type for which the function is registered below.
template <class Selection, class Collector>
SmartPtr<ZOxSelection> SelectCollector(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return MakeCounted<Selection>(TQuRefCast<Collector>(object), component, PkGePoint3d());
}

// The same object needs another selection when it is seen in an assembly: the node at the top of
// the path decides, not the object.
SmartPtr<ZOxSelection> SelectClientFeature(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    return TQuRefCast<WOxAssmNode>(component.Top())
               ? SelectCollector<QVxAssemblyClientFeatureSelection, KYxClientFeature>(object, component)
               : SelectCollector<QIxClientFeatureSelection, KYxClientFeature>(object, component);
}

// Only this kind and the next set an entry of their own; composites and client features set
// nothing but how they are selected.
const QVxKindOf<KYxBrowserCollector> s_collectors({
    .newEntry = &QVxNewEntry<QVxBrowserCollectorEntry>,
    .select = &SelectCollector<QIxBrowserCollectorSelection, KYxBrowserCollector>,
});
const QVxKindOf<KYxUserBrowserFolder>
    s_folders({.newEntry = &QVxNewEntry<QVxUserFolderFixedEntry>,
               .select = &SelectCollector<QVxUserBrowserFolderSelection, KYxUserBrowserFolder>});
const QVxKindOf<KYxCompositeFeature>
    s_composites({.select = &SelectCollector<QIxCompositeFeatureSelection, KYxCompositeFeature>});
const QVxKindOf<KYxClientFeature> s_clientFeatures({.select = &SelectClientFeature});
} // namespace
