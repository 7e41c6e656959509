/*
 * Turns hits on cached graphics into selections of faces, edges, edge midpoints and vertices. The
 * Create functions test what kind of entity an item stands for, and MakeCached then builds the
 * context and the selection. Constructors trace the item back to its body node and entity, give
 * the ordinary selection base the real path, and pass the cached one to the interface base.
 * InferVertex works without the cache and derives a vertex from an edge that is already selected.
 */
#include "QvSrv/Selection/CacheSelection.h"

#include "VOData/SelectionContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"

namespace {
TQuRef<QIxBodyNode> BodyOf(const VOxCachedRenderItem& item)
{
    // Null when the item was drawn by something other than a body node.
    return TQuRefCast<QIxBodyNode>(item.GetSource());
}

VYxENTITY EntityOf(const VOxCachedRenderItem& item)
{
    const TQuRef<QIxBodyNode> node = BodyOf(item);
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item.GetDisplayListItem().get());
    // Both parts are needed: the node to look in, and the display entity to look for. If either is
    // missing the entity is empty, and the Create functions test for its kind before they build
    // anything.
    return node && entity ? node->GetEntity(*entity) : VYxENTITY();
}

VYxVERTEX EndOf(const VOxCachedRenderItem& item, bool isStart)
{
    // The item must stand for an edge, as the conversion is made without a test. CreateVertex
    // makes sure of that before it calls this.
    const VYxEDGE edge(EntityOf(item));
    return isStart ? vyx::get_start_vertex(edge) : vyx::get_end_vertex(edge);
}

// The extra arguments go in front of the item, as in the constructor of the vertex selection,
// which takes isStart first. The other selections have none.
template <class Selection, class... Arguments>
SmartPtr<QIxBodyNodeSelection> MakeCached(const VOxCachedRenderItem& item, const VOxSelectionContextBase& context,
                                          const Arguments&... arguments)
{
    const auto how = MakeCounted<QIxCacheSelectionContext>(context, item.NetXform());
    return MakeCounted<Selection>(arguments..., item, how, context.Path());
}
} // namespace

using Util = QVxCachedGraphicsUtil;

// Expects an item that CreateFace has found to be a face. The point is where the item was hit.
QIxCacheFaceSelection::QIxCacheFaceSelection(const VOxCachedRenderItem& item,
                                             const SmartPtr<QIxCacheSelectionContext>& context,
                                             const VOxScenePath& cachePath)
    : QIxFaceSelection(BodyOf(item), VYxFACE(EntityOf(item)), Util::CachePathToRealPath(cachePath), item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}

QIxCacheEdgeSelection::QIxCacheEdgeSelection(const VOxCachedRenderItem& item,
                                             const SmartPtr<QIxCacheSelectionContext>& context,
                                             const VOxScenePath& cachePath)
    : QIxEdgeSelection(BodyOf(item), VYxEDGE(EntityOf(item)), Util::CachePathToRealPath(cachePath), item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}

// The point is the middle of the edge by length, not the place of the hit: a straight edge of
// length 10, hit at 2, gives the point at 5.
QIxCacheEdgeMidpointSelection::QIxCacheEdgeMidpointSelection(const VOxCachedRenderItem& item,
                                                             const SmartPtr<QIxCacheSelectionContext>& context,
                                                             const VOxScenePath& cachePath)
    : QIxEdgeMidpointSelection(BodyOf(item), VYxEDGE(EntityOf(item)), Util::CachePathToRealPath(cachePath),
                               vyx::edge_mid_len_position(VYxEDGE(EntityOf(item)))),
      QVxCachedSelInterface(item, context, cachePath)
{
}

// As with midpoints, the point isn't that of the hit but the exact position of the vertex, however
// far along the edge the pick was.
QIxCacheVertexSelection::QIxCacheVertexSelection(bool isStart, const VOxCachedRenderItem& item,
                                                 const SmartPtr<QIxCacheSelectionContext>& context,
                                                 const VOxScenePath& cachePath)
    : QIxVertexSelection(BodyOf(item), EndOf(item, isStart), Util::CachePathToRealPath(cachePath),
                         vyx::get_position(EndOf(item, isStart))),
      QVxCachedSelInterface(item, context, cachePath)
{
}

QVxSelCGFactory::Selection QVxSelCGFactory::CreateFace(const VOxCachedRenderItem& item,
                                                       const VOxSelectionContextBase& context)
{
    // Null tells the caller that the item isn't a face. The other Create functions answer in the
    // same way for items that aren't edges.
    return vyx::is_FACE(EntityOf(item)) ? MakeCached<QIxCacheFaceSelection>(item, context) : nullptr;
}

QVxSelCGFactory::Selection QVxSelCGFactory::CreateEdge(const VOxCachedRenderItem& item,
                                                       const VOxSelectionContextBase& context)
{
    return vyx::is_EDGE(EntityOf(item)) ? MakeCached<QIxCacheEdgeSelection>(item, context) : nullptr;
}

QVxSelCGFactory::Selection QVxSelCGFactory::CreateEdgeMidpoint(const VOxCachedRenderItem& edge,
                                                               const VOxSelectionContextBase& context)
{
    return vyx::is_EDGE(EntityOf(edge)) ? MakeCached<QIxCacheEdgeMidpointSelection>(edge, context) : nullptr;
}

QVxSelCGFactory::Selection QVxSelCGFactory::CreateVertex(bool isStart, const VOxCachedRenderItem& edge,
                                                         const VOxSelectionContextBase& context)
{
    // The order matters, since EndOf treats the item as an edge. An edge without a vertex at the
    // wanted end gives null as well.
    return vyx::is_EDGE(EntityOf(edge)) && EndOf(edge, isStart)
               ? MakeCached<QIxCacheVertexSelection>(edge, context, isStart)
               : nullptr;
}

SmartPtr<QIxBodyNodeSelection> QVxSelFactory::InferVertex() const
{
    // Needs m_edge to be set, as it is used without a test.
    const VYxEDGE edge = m_edge->Edge();
    for (const VYxVERTEX& vertex : {vyx::get_start_vertex(edge), vyx::get_end_vertex(edge)})
        if (vertex && vyx::get_position(vertex).isEqualTo(m_edge->ClosestPoint()))
            return MakeCounted<QIxVertexSelection>(m_edge->GetBodyNode(), vertex, m_edge->GetPath(),
                                                   vyx::get_position(vertex));
    return nullptr;
}
