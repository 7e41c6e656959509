/*
 * Turns a display mesh into a node with faces, edges and colours, and shares one such node among
 * those who ask for the same mesh in the same segment. The look is chosen anew for each place
 * where the node is rendered.
 */
#include "QvVoObjects/DisplayMeshNode.h"

#include "VOData/RenderContext.h"
#include "tqu/Database.h"

#include <map>

TQU_TRANSIENT_META_IMPL(QVxDisplayMeshNode, VOxBodyDLNode)

QVxDisplayMeshNode::QVxDisplayMeshNode(const std::shared_ptr<const KYxDisplayMesh>& mesh)
{
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(mesh);
    std::vector<SmartPtr<VOxColorMaterialPrimAttr>> looks;
    for (const KYxDisplayMesh::Look& look : mesh->looks)
        looks.push_back(MakeCounted<VOxColorMaterialPrimAttr>(look.color));
    if (!looks.empty())
        m_material = looks.front()->GetMaterial();
    for (const KYxDisplayMesh::Face& face : mesh->faces) {
        VOxBodyDLEntity& item = list.AddFace(VOxBodyDLEntity::Undetermined, {face.points, face.normals, face.corners});
        // Look 0 sets nothing on the face, which leaves it to the material of the node, taken from
        // the first look. A face with look 2 gets the third one.
        if (face.look)
            item.PushAttribute(looks[face.look]);
    }
    for (const std::vector<PkGePoint3d>& edge : mesh->edges)
        list.AddEdge(VOxBodyDLEntity::Undetermined, edge);
}

QVxDisplayMeshNode::Shared QVxDisplayMeshNode::Get(TQuSegment& segment,
                                                   const std::shared_ptr<const KYxDisplayMesh>& mesh)
{
    static std::map<std::pair<const TQuSegment*, const KYxDisplayMesh*>, std::weak_ptr<TQuOwned<QVxDisplayMeshNode>>>
        all;
    // The map holds its nodes weakly, so they go with their last user. Dropping expired entries
    // here keeps it from growing.
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    std::weak_ptr<TQuOwned<QVxDisplayMeshNode>>& known = all[{&segment, mesh.get()}];
    Shared node = known.lock();
    if (!node)
        known = node = std::make_shared<TQuOwned<QVxDisplayMeshNode>>(TQuNew<QVxDisplayMeshNode>(segment, mesh));
    return node;
}

void QVxDisplayMeshNode::Render(VOxRenderContext* context)
{
    const QVxSurfaceLook::Scope look(GetBodyDisplayList().GetAttributes(1, true),
                                     m_look.Find(context->Path(), [this](const KYxOccurrencePath& place) {
                                         // Only an appearance that comes from a component replaces
                                         // the material of the mesh.
                                         const KYxShownAppearance shown = KYxShownAppearance::Of(nullptr, place);
                                         return shown.source == KYxShownAppearance::Component ? shown.GetMaterial()
                                                                                              : m_material;
                                     }));
    VOxBodyDLNode::Render(context);
}
