#include "QvVoObjects/DisplayMeshNode.h"

#include "tqu/Database.h"

#include <map>

TQU_TRANSIENT_META_IMPL(QVxDisplayMeshNode, VOxBodyDLNode)

QVxDisplayMeshNode::QVxDisplayMeshNode(const std::shared_ptr<const KYxDisplayMesh>& mesh)
{
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(mesh);
    for (const KYxDisplayMesh::Face& face : mesh->faces)
        list.AddFace(VOxBodyDLEntity::Undetermined, {face.points, face.normals, face.corners});
    for (const std::vector<PkGePoint3d>& edge : mesh->edges)
        list.AddEdge(VOxBodyDLEntity::Undetermined, edge);
}

QVxDisplayMeshNode::Shared QVxDisplayMeshNode::Get(TQuSegment& segment,
                                                   const std::shared_ptr<const KYxDisplayMesh>& mesh)
{
    static std::map<std::pair<const TQuSegment*, const KYxDisplayMesh*>, std::weak_ptr<TQuOwned<QVxDisplayMeshNode>>>
        all;
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    std::weak_ptr<TQuOwned<QVxDisplayMeshNode>>& known = all[{&segment, mesh.get()}];
    Shared node = known.lock();
    if (!node)
        known = node = std::make_shared<TQuOwned<QVxDisplayMeshNode>>(TQuNew<QVxDisplayMeshNode>(segment, mesh));
    return node;
}
