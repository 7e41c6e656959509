/*
 * Draws a component from its display mesh alone, without its bodies. The constructor turns the
 * faces and edges of the mesh into list items, and Get hands out one node for each pair of segment
 * and mesh. As all places share that node, Render repaints the faces of bodies for the path it is
 * drawing, sets the look for the list as a whole, and then draws. Mesh edges come last, in a list
 * of their own.
 */
#include "QvVoObjects/Assembly/DisplayMeshNode.h"

#include "QvVoObjects/Mesh/MeshNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"
#include "VOData/ScopedRenderStyle.h"
#include "tqu/Database.h"

#include <map>

TQU_TRANSIENT_META_IMPL(QVxDisplayMeshNode, VOxBodyDLNode)

namespace {
void Push(VOxBodyDLEntity& item, const QVxSurfaceLook::Attributes& look)
{
    for (const SmartPtr<VOxPrimitiveAttr>& attribute : {look.color, look.picture})
        if (attribute)
            item.PushAttribute(attribute);
}
} // namespace

QVxDisplayMeshNode::QVxDisplayMeshNode(const std::shared_ptr<const KYxDisplayMesh>& mesh) : m_mesh(mesh)
{
    VOxBodyDisplayList& list = GetBodyDisplayList();
    list.SetGeometry(mesh);
    std::vector<QVxSurfaceLook::Attributes> looks;
    for (const KYxLook& look : mesh->looks)
        looks.push_back(QVxSurfaceLook::Make(look));
    std::vector<SmartPtr<VOxPrimitiveAttr>> mappings;
    for (const KYxDisplayMesh::Mapping& each : mesh->mappings)
        mappings.push_back(QVxSurfaceLook::MakeMapping(each.mapping, each.body));
    // The first look is that of the part. Render applies it where no assembly has painted the
    // component.
    if (!mesh->looks.empty())
        m_ofPart = mesh->looks.front();
    for (const KYxDisplayMesh::Face& face : mesh->faces) {
        VOxBodyDLEntity& item = list.AddFace(QIxGetGeomType(face.surface), {face.points, face.normals, face.corners});
        // Look 0 is the part's, which is set for the list as a whole, so such a face gets nothing
        // of its own; a face with look 2 gets looks[2].
        const QVxSurfaceLook::Attributes own = face.look ? looks[face.look] : QVxSurfaceLook::Attributes();
        // Faces of a body are remembered, as Show exchanges their attributes later. It does so
        // through pointers to the items, so the list mustn't be cleared or rebuilt after this.
        if (face.body)
            m_bodies[face.body].faces.push_back({&item, own, {}});
        else
            Push(item, own);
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
    // The map holds its nodes weakly and would otherwise keep an entry for each mesh that was ever
    // shown. Its keys are bare addresses, but a living node holds its mesh, so no other mesh can
    // have that address meanwhile.
    std::erase_if(all, [](const auto& each) { return each.second.expired(); });
    std::weak_ptr<TQuOwned<QVxDisplayMeshNode>>& known = all[{&segment, mesh.get()}];
    Shared node = known.lock();
    if (!node)
        known = node = std::make_shared<TQuOwned<QVxDisplayMeshNode>>(TQuNew<QVxDisplayMeshNode>(segment, mesh));
    return node;
}

// All places of the component share this node, and in each of them it may be painted in another way.
void QVxDisplayMeshNode::Show(Body& body, const KYxShownAppearance& placed)
{
    // Called for each body at each rendering, so the attributes are touched just when the paint
    // differs from that of the last place drawn. The first call finds no value and goes on.
    const std::pair now(placed.source, placed.GetLook());
    if (body.placed == now)
        return;
    body.placed = now;
    const bool isPainted = placed.source == KYxShownAppearance::BodyInAssembly;
    const QVxSurfaceLook::Attributes ofBody =
        isPainted ? QVxSurfaceLook::Make(placed.GetLook()) : QVxSurfaceLook::Attributes();
    for (Body::Face& face : body.faces) {
        // What was pushed last time has to go first, or the looks of several places would pile up
        // on the item.
        for (const SmartPtr<VOxPrimitiveAttr>& attribute : {face.shown.color, face.shown.picture})
            if (attribute)
                face.item->GetAttributes(true)->Remove(attribute);
        // Three cases: unpainted faces get their own look back, a painted body gives its look to
        // all of its faces, and with any other source they get none, which leaves them to the look
        // of the whole list.
        face.shown = placed.source == KYxShownAppearance::Nothing ? face.own : ofBody;
        Push(*face.item, face.shown);
    }
}

void QVxDisplayMeshNode::Render(VOxRenderContext* context)
{
    const KYxOccurrencePath painted = QVxSurfaceLook::FindPaintedPlace(context->Path());
    for (auto& [id, body] : m_bodies)
        Show(body, KYxShownAppearance::InAssembly(painted, id));
    const QVxSurfaceLook::Scope look(GetBodyDisplayList().GetAttributes(1, true),
                                     m_look.Find(context->Path(), [this](const KYxOccurrencePath& place) {
                                         const KYxShownAppearance placed = KYxShownAppearance::InAssembly(place);
                                         return placed.source == KYxShownAppearance::Nothing ? m_ofPart
                                                                                             : placed.GetLook();
                                     }));
    VOxBodyDLNode::Render(context);
    VOxGraphicsContext* graphics = context->GetGraphicsContext();
    if (!QVxMeshEdges::AreShown(*graphics))
        return;
    // Built once, as the mesh doesn't change. Just faces without a surface equation add their
    // edges.
    if (!m_meshEdges) {
        m_meshEdges = TQuOwned(new VOxBodyDisplayList);
        for (const KYxDisplayMesh::Face& face : m_mesh->faces)
            if (face.surface == vyx::SurfaceEquation::Kind::None)
                QVxMeshEdges::AddTo(*m_meshEdges, {face.points, face.corners});
    }
    const VOxScopedRenderStyle withoutFaces(*graphics, VOxGraphicsContext::Faces, false); // they are there already
    m_meshEdges->Draw(graphics, graphics->GetPrimAttrCtx());
}
