/*
 * Compares, draws and measures selections on freeform bodies, and the line of a shortest distance.
 * Mesh points and picked points stay in the coordinates of the node; drawing sets the matrix of
 * the path once through InNode, and each bounding box is built first and transformed last.
 * Entities take their shape from the mesh of their body, while drawing goes through the display
 * list of the node. Selections that need a node draw nothing without one.
 */
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"

// Only a number is given, since this class serves as a base; the names, words and ranks are in the
// records of the classes built on it.
constinit const VOxSelectionRecord QVxTSBodyNodeSelection::kRecord{.type = 644};
template <>
constinit const VOxSelectionRecord QVxTSFaceSelection::kRecord{
    .type = 643, .name = MSG_QV_FACE, .word = L"freeform face", .rank = VOxSelection::Face};
template <>
constinit const VOxSelectionRecord QVxTSEdgeSelection::kRecord{
    .type = 641, .name = MSG_QV_EDGE, .word = L"freeform edge", .rank = VOxSelection::Curve};
template <>
constinit const VOxSelectionRecord QVxTSVertexSelection::kRecord{
    .type = 645, .name = MSG_QV_FREEFORM_VERTEX, .word = L"freeform vertex", .rank = VOxSelection::Point};
constinit const VOxSelectionRecord QVxTSEdgePointSelection::kRecord{
    .type = 642, .name = MSG_QV_EDGE_POINT, .word = L"freeform edge point", .rank = Point};
constinit const VOxSelectionRecord QVxTSBodySelection::kRecord{
    .type = 640, .name = MSG_QV_FREEFORM_BODY, .word = L"freeform body", .rank = Body};
constinit const VOxSelectionRecord KOxMiniDistanceSelection::kRecord{
    .type = 646, .name = MSG_QV_SHORTEST_DISTANCE, .word = L"shortest distance", .rank = Curve};

namespace {

// Draws in the coordinates at the end of the selection's path.
class InNode
{
public:
    InNode(const VOxSelection& selection, VOxGraphicsContext* context) : m_context(context)
    {
        // The push is matched by the pop in the destructor, so an InNode must be a named local
        // that lives until the last drawing call. The matrix is set after the push so that it goes
        // with the pushed state.
        Target().Push(0, 0);
        Target().SetModelingMatrix(selection.NetXform());
    }
    // A copy would pop a second time for a single push.
    InNode(const InNode&) = delete;
    InNode& operator=(const InNode&) = delete;
    ~InNode() { Target().Pop(0); }

    JOxDrawTarget& Target() const { return *m_context->GetDrawTarget(); }

    void Marker(const PkGePoint3d& point, VOxMarkerStyle::EMarkerStyle style) const
    {
        constexpr double kFreeform = 11, kOther = 9; // pixels
        Target().DrawMarker(point, style == VOxMarkerStyle::Freeform ? kFreeform : kOther);
    }
    void Entity(VOxTSBodyDLNode& node, const KOxENTITY& entity, VOxMarkerStyle::EMarkerStyle style) const
    {
        const TQuRef<VOxBodyDLEntity> item = node.GetItem(entity);
        // An entity without a display item becomes a marker, and its index is read as a point
        // number: vertex 7 is drawn at points[7].
        if (!item)
            Marker(entity.body.GetMesh()->points[entity.index], style);
        else if (item->IsFace())
            node.GetBodyDisplayList().DrawFace(*item, m_context, m_context->GetPrimAttrCtx());
        else
            node.GetBodyDisplayList().DrawEdge(*item, m_context, m_context->GetPrimAttrCtx());
    }

private:
    VOxGraphicsContext* m_context;
};

} // namespace

bool QVxTSBodyNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxTSBodyNodeSelection>(other);
    // Cross highlights and marker style are left out, so changing them doesn't make it a different
    // selection.
    return same && same->m_entity == m_entity && QVxMeasureableSelection::IsEqual(other);
}

void QVxTSBodyNodeSelection::SetTypes()
{
    if (m_entity.type == KOxENTITY::Vertex)
        QVxMeasureableSelection::SetTypes(MeasuredPoint, VertexPoint, VertexGeom);
}

PkGePoint3d QVxTSBodyNodeSelection::MakePoint(bool inNode) const
{
    // Faces and edges have no single point, so they give a default one. Callers can't tell it from
    // a real point by its value.
    if (m_entity.type != KOxENTITY::Vertex)
        return {};
    const PkGePoint3d& point = m_entity.body.GetMesh()->points[m_entity.index];
    return inNode ? point : NetXform() * point;
}

void QVxTSBodyNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_node)
        return;
    const InNode drawing(*this, context);
    drawing.Entity(*m_node, m_entity, m_style);
    // Entities of other bodies are passed over, because the display list and the matrix in use
    // here belong to this node alone.
    for (const KOxENTITY& entity : m_crossHighlighted)
        if (entity.body == m_node->GetBody())
            drawing.Entity(*m_node, entity, m_style);
}

BBox QVxTSBodyNodeSelection::BoundingBox() const
{
    // Faces and edges list point numbers, not points: a face of 0, 1 and 5 extends the box by
    // points[0], points[1] and points[5]. A vertex gives a box of no size.
    const KOxMesh& mesh = *m_entity.body.GetMesh();
    BBox box;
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

bool QVxTSEdgePointSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxTSEdgePointSelection>(other);
    // The place counts as well as the edge, so two picks at different places on one edge are two
    // selections.
    return same && same->m_edge == m_edge && same->ClosestPoint().isEqualTo(ClosestPoint()) &&
           VOxSelection::IsEqual(other);
}

void QVxTSEdgePointSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_node)
        return;
    const InNode drawing(*this, context);
    if (m_showsEdge)
        drawing.Entity(*m_node, m_edge, m_style);
    // The marker is drawn even when the edge is hidden. The point needs no transform of its own,
    // as InNode has set the matrix.
    drawing.Marker(ClosestPoint(), m_style);
}

BBox QVxTSEdgePointSelection::BoundingBox() const
{
    return BBox(ClosestPoint(), ClosestPoint()).TransformedBy(NetXform());
}

bool QVxTSBodySelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<QVxTSBodySelection>(other);
    return same && same->m_node == m_node && VOxSelection::IsEqual(other);
}

void QVxTSBodySelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_node)
        return;
    const InNode drawing(*this, context);
    m_node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
}

BBox QVxTSBodySelection::BoundingBox() const
{
    // Without a node the result is a default box, and NetXform isn't applied.
    return m_node ? m_node->GetDisplayList()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

bool KOxMiniDistanceSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto same = DynamicCast<KOxMiniDistanceSelection>(other);
    // Ends are compared in order, so a line from A to B doesn't equal the one from B to A.
    return same && same->m_line.startPoint().isEqualTo(m_line.startPoint()) &&
           same->m_line.endPoint().isEqualTo(m_line.endPoint()) && VOxSelection::IsEqual(other);
}

void KOxMiniDistanceSelection::Draw(VOxGraphicsContext* context, bool)
{
    // No node is needed, because the line carries its own points; the path alone gives the matrix.
    const InNode drawing(*this, context);
    drawing.Target().DrawLine(m_line.startPoint(), m_line.endPoint());
}

BBox KOxMiniDistanceSelection::BoundingBox() const
{
    BBox box(m_line.startPoint(), m_line.startPoint());
    box.Extend(m_line.endPoint());
    return box.TransformedBy(NetXform());
}
