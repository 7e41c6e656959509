/*
 * Gathers facts about a document's scene and its components' display meshes for developer tools.
 * One list is made from the meshes of the assembly's instances, the other from a walk through the
 * compiled scene. Both append to the caller's list without clearing it, and add nothing for a
 * document that has no assembly.
 */
#include "QvVoObjects/Assembly/CachedGraphicsDebug.h"

#include "VOData/SceneNodeUtil.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/DisplayMesh.h"

std::unique_ptr<VOxCompiledOccurrence> QVxCachedGraphicsDebug::CompileOccurrences(const ZOxSceneDoc& document)
{
    const TQuRef<VOxGroupNode>& root = document.GetSceneRoot();
    return root && KYxAssembly::Of(document.GetTQuDb()) ? VOxCompiledOccurrence::Compile(*root) : nullptr;
}

int QVxCachedGraphicsDebug::GetGraphicsCacheRevision(const ZOxSceneDoc& document)
{
    constexpr int kRevision = 1; // there has only been one form
    // This is judged from the open document alone; no file is read. A document without a path name
    // gets -1 even if it has a component.
    return KYxComponent::Of(document.GetTQuDb()) && !document.GetPathName().empty() ? kRevision : -1;
}

void QVxCachedGraphicsDebug::GetCachedGraphicsDebugInfo(const ZOxSceneDoc& document, VOxCacheDebugNode::List& nodes)
{
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Of(document.GetTQuDb());
    if (!assembly)
        return;
    std::set<const KYxDisplayMesh*> known; // a component can stand in many places
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances()) {
        // Meshes are told apart by address, so instances that share one give a single node, named
        // after the file of the first.
        const KYxDisplayMesh* mesh = instance->GetDisplayMesh().get();
        if (!mesh || !known.insert(mesh).second)
            continue;
        auto node = std::make_unique<VOxCacheDebugNode>(FromPath(ToPath(instance->GetFile()).filename()));
        size_t triangles = 0;
        // Three corners make a triangle: six faces with 6 corners each add up to 12.
        for (const KYxDisplayMesh::Face& face : mesh->faces)
            triangles += face.corners.size() / 3;
        node->SetProperty(L"Faces", std::to_wstring(mesh->faces.size()));
        node->SetProperty(L"Triangles", std::to_wstring(triangles));
        node->SetProperty(L"Edges", std::to_wstring(mesh->edges.size()));
        nodes.push_back(std::move(node));
    }
}

static void AddVisibleLeaves(const VOxCompiledOccurrence& place, VOxCacheDebugNode::List& nodes)
{
    // A hidden list ends the walk here, so leaves below it are left out even if they are visible
    // themselves.
    if (!place.IsVisible() || !place.GetSource())
        return;
    // Lists get no node of their own, which makes the result flat: only the leaves appear, in the
    // order of the walk.
    if (const auto* list = dynamic_cast<const VOxCompiledNodeList*>(&place)) {
        for (const auto& each : list->Nodes())
            AddVisibleLeaves(*each, nodes);
        return;
    }
    const VOxSceneNode& source = *place.GetSource();
    auto node = std::make_unique<VOxCacheDebugNode>(FormatText(
        L"%08x - %s", {VOxSceneNodeUtil::GetAddress(source), VOxSceneNodeUtil::GetPointerClassName(source)}));
    std::vector<std::pair<std::wstring, std::wstring>> values;
    place.AddToDump(values);
    for (auto& [name, value] : values)
        node->SetProperty(std::move(name), std::move(value));
    nodes.push_back(std::move(node));
}

void QVxCachedGraphicsDebug::GetWorldDebugInfo(const ZOxSceneDoc& document, VOxCacheDebugNode::List& nodes)
{
    if (const auto root = CompileOccurrences(document))
        AddVisibleLeaves(*root, nodes);
}
