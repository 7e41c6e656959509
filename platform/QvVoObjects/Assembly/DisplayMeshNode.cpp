#include "QvVoObjects/Assembly/DisplayMeshNode.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/RenderContext.h"
#include "tqu/Database.h"

#include <map>

TQU_TRANSIENT_META_IMPL(QVxDisplayMeshNode, VOxBodyDLNode)

QVxDisplayMeshNode::QVxDisplayMeshNode(const std::shared_ptr<const KYxDisplayMesh>& mesh)
{
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(mesh);
    std::vector<QVxSurfaceLook::Attributes> looks;
    for (const KYxLook& look : mesh->looks)
        looks.push_back(QVxSurfaceLook::Make(look));
    std::vector<SmartPtr<VOxPrimitiveAttr>> mappings;
    for (const KYxDisplayMesh::Mapping& each : mesh->mappings)
        mappings.push_back(QVxSurfaceLook::MakeMapping(each.mapping, each.body));
    if (!mesh->looks.empty())
        m_ofPart = mesh->looks.front();
    for (const KYxDisplayMesh::Face& face : mesh->faces) {
        VOxBodyDLEntity& item = list.AddFace(QIxGetGeomType(face.surface), {face.points, face.normals, face.corners});
        if (face.look) {
            item.PushAttribute(looks[face.look].color);
            item.PushAttribute(looks[face.look].picture);
        }
        if (mappings[face.mapping])
            item.PushAttribute(mappings[face.mapping]);
    }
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

void QVxDisplayMeshNode::Render(VOxRenderContext* context)
{
    const QVxSurfaceLook::Scope look(GetBodyDisplayList().GetAttributes(1, true),
                                     m_look.Find(context->Path(), [this](const KYxOccurrencePath& place) {
                                         const KYxShownAppearance shown = KYxShownAppearance::Of(nullptr, place);
                                         return shown.source == KYxShownAppearance::Component ? shown.GetLook()
                                                                                              : m_ofPart;
                                     }));
    VOxBodyDLNode::Render(context);
}
