/*
 * Names and marks a picked vertex of a part and gives its position. Draw and AllocPkGeRep ask the
 * vertex itself, so the result doesn't depend on the point where it was hit.
 */
#include "QvSrv/Selection/VertexSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "Vy-Qoj/Geometry.h"

// The base keeps the vertex as its entity, and Vertex() turns that back.
QIxVertexSelection::QIxVertexSelection(const TQuRef<QIxBodyNode>& node, const VYxVERTEX& vertex,
                                       const VOxScenePath& path, const PkGePoint3d& point)
    : QIxEdgeSelectionBase(node, vertex, path, point)
{
}

std::wstring QIxVertexSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_VERTEX);
}

void QIxVertexSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Marker(vyx::get_position(Vertex()), VOxMarkerStyle::Vertex);
}

std::unique_ptr<PkGeEntity3d> QIxVertexSelection::AllocPkGeRep() const
{
    return std::make_unique<PkGePosition3d>(vyx::get_position(Vertex()));
}
