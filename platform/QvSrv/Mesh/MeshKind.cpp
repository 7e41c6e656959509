// Meshes that were brought into a part.
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvVoObjects/Mesh/MeshNode.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"

namespace {
TQuRef<VOxSceneNode> NewMeshNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return VOxMeshFeatureNode::Create(segment, TQuRefCast<KYxMeshFeature>(object));
}

// The path is taken by value, so the caller's stays as it was. The selection gets the one that
// went through PushNodeOf, or there is none if that finds no node.
SmartPtr<ZOxSelection> SelectMesh(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    const auto shown = QVxPathUtil::PushNodeOf<VOxMeshFeatureNode>(object, path);
    return shown ? MakeCounted<QVxMeshFeatureSelection>(shown->GetFeature(), path, PkGePoint3d()) : nullptr;
}

// Both functions above are reached only through these pointers.
const QVxKindOf<KYxMeshFeature> s_meshes({.newSceneNode = &NewMeshNode, .select = &SelectMesh});
} // namespace
