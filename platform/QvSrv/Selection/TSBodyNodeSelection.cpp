/*
 * Compares, draws and measures picked faces, edges and vertices of freeform bodies. One entity of
 * body, type and index stands for all three kinds. Draw looks for the entity's display item in the
 * node, while BoundingBox reads the mesh and needs no node. Both apply NetXform to the body's
 * coordinates.
 */
#include "QvSrv/Selection/TSBodyNodeSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VO/GraphicsContext.h"

// The records are explicit specializations of a static member, one for each entity type, and match
// the declarations at the end of the header.
template <>
constinit const VOxSelectionRecord QVxTSFaceSelection::kRecord{
    .type = 643, .name = MSG_QV_FACE, .rank = VOxSelection::Face};
template <>
constinit const VOxSelectionRecord QVxTSEdgeSelection::kRecord{
    .type = 641, .name = MSG_QV_EDGE, .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord QVxTSVertexSelection::kRecord{
    .type = 645, .name = MSG_QV_VERTEX, .rank = VOxSelection::Point};

bool QVxTSBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxTSBodyNodeSelection>(other);
    return same && same->m_entity == m_entity && VOxSelection::IsEqual(other);
}

void QVxTSBodyNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_node)
        return;
    constexpr double kMarker = 9; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    const TQuRef<VOxBodyDLEntity> item = m_node->GetItem(m_entity);
    // An entity without a display item is drawn as a vertex, so its index has to be a valid place
    // in the mesh's points.
    if (!item)
        target->DrawMarker(m_entity.body.GetMesh()->points[m_entity.index], kMarker);
    else if (item->IsFace())
        m_node->GetBodyDisplayList().DrawFace(*item, context, context->GetPrimAttrCtx());
    else
        m_node->GetBodyDisplayList().DrawEdge(*item, context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxTSBodyNodeSelection::BoundingBox() const
{
    const KOxMesh& mesh = *m_entity.body.GetMesh();
    BBox box;
    // Faces and edges list indices of points: a face of 4, 5 and 9 extends the box by those three
    // points. A vertex's index is itself that of its point.
    if (m_entity.type == KOxENTITY::Face)
        for (const uint32_t point : mesh.faces[m_entity.index])
            box.Extend(mesh.points[point]);
    else if (m_entity.type == KOxENTITY::Edge)
        for (const uint32_t point : mesh.edges[m_entity.index])
            box.Extend(mesh.points[point]);
    else
        box.Extend(mesh.points[m_entity.index]);
    return box.TransformedBy(NetXform());
}
