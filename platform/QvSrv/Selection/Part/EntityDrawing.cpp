/*
 * Draws highlights of faces, edges, outlines, curves and markers on the context's target. The
 * constructor pushes a state and sets the matrix, the methods then take model coordinates, and the
 * destructor pops the state; the context must outlive the object.
 */
#include "QvSrv/Selection/Part/EntityDrawing.h"

#include "Jo/Outline.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

QVxEntityDrawing::QVxEntityDrawing(QIxGeometryNode* node, const PkGeMatrix3d& toScene, VOxGraphicsContext* context)
    : m_node(node), m_context(context)
{
    m_context->GetDrawTarget()->Push(0, 0);
    // Set after the push, so that the matrix of the caller comes back with the pop.
    m_context->GetDrawTarget()->SetModelingMatrix(toScene);
}

QVxEntityDrawing::~QVxEntityDrawing()
{
    m_context->GetDrawTarget()->Pop(0);
}

void QVxEntityDrawing::Face(const VYxFACE& face)
{
    // Without filled highlights the face is shown by its edges, each looked up in the display list
    // on its own.
    if (!m_context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights)) {
        for (const VYxEDGE& edge : vyx::get_all_edges(face))
            Edge(edge);
        return;
    }
    if (const TQuRef<VOxBodyDLEntity> item = m_node ? m_node->GetItem(face) : nullptr)
        m_node->GetBodyDisplayList().DrawFace(*item, m_context, m_context->GetPrimAttrCtx());
}

void QVxEntityDrawing::Edge(const VYxEDGE& edge)
{
    if (const TQuRef<VOxBodyDLEntity> item = m_node ? m_node->GetItem(edge) : nullptr)
        m_node->GetBodyDisplayList().DrawEdge(*item, m_context, m_context->GetPrimAttrCtx());
}

void QVxEntityDrawing::Silhouette(const VYxFACE& face)
{
    // A planar face is left out: its outline is just its edges.
    const TQuRef<VOxBodyDLEntity> item = m_node ? m_node->GetItem(face) : nullptr;
    if (!item || vyx::is_PlanarFace(face))
        return;
    JOxDrawTarget* target = m_context->GetDrawTarget();
    const VOxBodyDLEntity::FaceMesh mesh = item->GetMesh();
    // Pixel positions by the index of the mesh point, so that the outline's index pairs fit both
    // lists.
    std::vector<std::array<float, 2>> places;
    for (const PkGePoint3d& point : mesh.points) {
        const PkGePoint3d pixel = target->ModelToDevice(point);
        places.push_back({float(pixel.x), float(pixel.y)});
    }
    const JOxTriangles triangles{mesh.points, mesh.normals, mesh.triangles};
    for (const auto& [start, end] :
         JOxFindOutline(triangles, places, target->GetModelingMatrix(), target->GetViewTransform()))
        target->DrawLine(mesh.points[start], mesh.points[end]);
}

void QVxEntityDrawing::Curve(const PkGeCurve3d& curve)
{
    // Sampled four times finer than the model tolerance: 0.01 gives 0.0025.
    if (m_node)
        m_context->GetDrawTarget()->DrawPolyline(curve.getSamplePoints(m_context->GetModelTolerance() / 4));
}

void QVxEntityDrawing::Marker(const PkGePoint3d& point, VOxMarkerStyle::EMarkerStyle style)
{
    if (!m_node)
        return;
    constexpr double kModelPoint = 9, kFreePoint = 7; // pixels
    constexpr int kLift = 1000; // markers are turned to the viewer: half of one would sink into a slanting face
    JOxDrawTarget* target = m_context->GetDrawTarget();
    // A second state, so that the raised depth priority ends with the marker and doesn't reach
    // what is drawn next.
    target->Push(0, 0);
    target->SetDepthPriority(kLift);
    target->DrawMarker(point, style == VOxMarkerStyle::Free ? kFreePoint : kModelPoint);
    target->Pop(0);
}
