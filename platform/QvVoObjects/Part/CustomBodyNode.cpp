/*
 * Fills a display list with the faces and edges of a body, adds a point for each vertex if wanted,
 * and translates between these items and the body's own entities by index.
 */
#include "QvVoObjects/Part/CustomBodyNode.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

TQU_TRANSIENT_META_IMPL(VOxCustomBodyNode, VOxBodyDLNode)

VOxCustomBodyNode::VOxCustomBodyNode(const VYxBODY& body, bool showsVertices, bool isNonTransacted)
    : m_body(body), m_isNonTransacted(isNonTransacted)
{
    QIxFillDisplayList(GetBodyDisplayList(), body);
    if (!showsVertices)
        return;
    for (const VYxVERTEX& vertex : vyx::get_all_vertices(body)) {
        m_vertices.emplace_back(new VOxDisplayListPoint(vyx::get_position(vertex)));
        GetDisplayList()->Add(m_vertices.back());
    }
}

VYxENTITY VOxCustomBodyNode::GetEntity(const VOxBodyDLEntity& item) const
{
    return {m_body.GetData(), item.IsFace() ? VYxENTITY::Kind::Face : VYxENTITY::Kind::Edge, item.GetIndex()};
}

TQuRef<VOxDisplayListItem> VOxCustomBodyNode::GetItem(const VYxVERTEX& vertex) const
{
    // This needs get_all_vertices to give the vertices in the order of their indices. When none
    // are shown the vector is empty, so the range check yields null.
    return vertex && vertex.GetIndex() < m_vertices.size() ? m_vertices[vertex.GetIndex()] : nullptr;
}

void VOxCustomBodyNode::SetChildSelectable(const VOxDisplayListItem& child, bool selectable)
{
    if (selectable)
        m_unselectable.erase(&child);
    else
        m_unselectable.insert(&child);
}
