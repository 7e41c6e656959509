#include "QvQeObjects/BrowserHelper.h"

#include "QE/Context.h"
#include "QE/ExternalEntry.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/BodySelection.h"
#include "QvSrv/Selection/ClientFeatureSelection.h"
#include "QvSrv/Selection/FeatureSelection.h"
#include "QvSrv/Selection/OccurrenceSelection.h"
#include "QvSrv/Selection/Sketch3dSelection.h"
#include "QvSrv/Selection/SketchSelection.h"
#include "QvVoObjects/AssmNode.h"
#include "QvVoObjects/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DataUtil.h"

namespace {
QVxBrowserHelper::Table& Helpers()
{
    static QVxBrowserHelper::Table helpers;
    return helpers;
}

template <class Selection, class SceneNode, class Node>
SmartPtr<ZOxSelection> SelectSketch(const TQuRef<Node>& sketch, VOxScenePath component)
{
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<SceneNode>(sketch);
    if (!node)
        return nullptr;
    component.Push(node);
    return MakeCounted<Selection>(sketch, component, PkGePoint3d());
}
} // namespace

SmartPtr<ZOxSelection> QVxBrowserHelper::SelectNode(const TQuRef<KYxNode>& node, VOxScenePath component)
{
    if (const auto instance = TQuRefCast<KYxComponentInstance>(node)) {
        const auto assembly = TQuRefCast<WOxAssmNode>(component.Top());
        const auto shown = assembly ? assembly->GetInstanceNode(instance) : nullptr;
        if (!shown)
            return nullptr;
        component.Push(shown);
        return MakeCounted<WOxOccurrenceSelection>(component, PkGePoint3d());
    }
    if (const auto body = TQuRefCast<KYxBody>(node)) {
        const auto part = TQuRefCast<QIxPartNode>(component.Top());
        const auto shown = part ? part->GetBodyNode(body) : nullptr;
        if (!shown)
            return nullptr;
        component.Push(shown);
        return MakeCounted<QIxBodySelection>(shown, component, PkGePoint3d());
    }
    if (const auto sketch = TQuRefCast<KYxPlanarSketch>(node))
        return SelectSketch<WUxSketchObjectSelection, WUxSketchNode>(sketch, component);
    if (const auto sketch = TQuRefCast<KYxSketch3d>(node))
        return SelectSketch<J4xSketch3dObjectSelection, J4xSketch3dNode>(sketch, component);
    if (const auto folder = TQuRefCast<KYxUserBrowserFolder>(node))
        return MakeCounted<QVxUserBrowserFolderSelection>(folder, component, PkGePoint3d());
    if (const auto composite = TQuRefCast<KYxCompositeFeature>(node))
        return MakeCounted<QIxCompositeFeatureSelection>(composite, component, PkGePoint3d());
    if (const auto client = TQuRefCast<KYxClientFeature>(node)) {
        if (TQuRefCast<WOxAssmNode>(component.Top()))
            return MakeCounted<QVxAssemblyClientFeatureSelection>(client, component, PkGePoint3d());
        return MakeCounted<QIxClientFeatureSelection>(client, component, PkGePoint3d());
    }
    if (const auto collector = TQuRefCast<KYxBrowserCollector>(node))
        return MakeCounted<QIxBrowserCollectorSelection>(collector, component, PkGePoint3d());
    if (const auto feature = TQuRefCast<KYxAssemblyFeature>(node))
        return QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(feature, component);
    if (const auto mesh = TQuRefCast<KYxMeshFeature>(node)) {
        const auto shown = VOxDataUtil::GetSceneTagMap().GetScene<VOxMeshFeatureNode>(mesh);
        if (!shown)
            return nullptr;
        component.Push(shown);
        return MakeCounted<QVxMeshFeatureSelection>(mesh, component, PkGePoint3d());
    }
    if (const auto cloud = TQuRefCast<KYxPointCloudHolder>(node)) {
        const auto shown = VOxDataUtil::GetSceneTagMap().GetScene<QVxPointCloudBaseNode>(cloud);
        if (!shown)
            return nullptr;
        component.Push(shown);
        return MakeCounted<QVxPointCloudSelection>(cloud, component, QVxPointCloudBaseNode::NodePoint,
                                                   shown->GetNodePoint());
    }
    if (const auto feature = TQuRefCast<KYxFeature>(node))
        return MakeCounted<QIxFeatureSelection>(feature, component, PkGePoint3d());
    return nullptr;
}

void QVxBrowserHelper::RegisterBrowserHelper(const Table& table)
{
    Helpers().insert(Helpers().end(), table.begin(), table.end());
}

void QVxBrowserHelper::UnregisterBrowserHelper(const Table& table)
{
    for (const Record& record : table)
        std::erase_if(Helpers(), [&](const Record& each) { return each.helper == record.helper; });
}

SmartPtr<ZOxSelection> QVxBrowserHelper::MakeSelection(const QExAbsPath& path)
{
    const TQuRef<QExEntry> entry = path.Entry();
    if (!entry)
        return nullptr;
    QExAbsPath parent = path;
    parent.Pop();
    const auto found = std::ranges::find(Helpers(), entry->GetMeta(), &Record::entryClass);
    if (found != Helpers().end()) {
        SmartPtr<JAxSelection> selection;
        found->helper->BuildSelection(selection, entry, parent); // a folder's helper may make one and yet say no
        return DynamicCast<ZOxSelection>(selection);
    }
    if (TQuRefCast<QExExternalEntry>(entry)) {
        const auto* util = TQu::StaticInterfaceSet().Find<QOxXLayerUIUtil>(JAxGuidForQOxXLayerUIUtil);
        return DynamicCast<ZOxSelection>(
            SmartPtr<JAxSelection>(util ? util->MakeSelection(entry, QExContext(path)) : nullptr));
    }
    const auto node = TQuRefCast<KYxNode>(entry->GetObject());
    VOxScenePath component;
    return node && QVxPathUtil::PathToPath(parent, component) ? SelectNode(node, component) : nullptr;
}
