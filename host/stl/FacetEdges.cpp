/*
 * Draws a closed outline around each triangle of a mesh, and computes the box around its points
 * once, when it is made.
 */
#include "FacetEdges.h"

#include "Jo/DrawTarget.h"
#include "VOData/GraphicsContext.h"

TQU_TRANSIENT_META_IMPL(FacetEdges, VOxDisplayListItem)

FacetEdges::FacetEdges(QVxDataManager::Facets facets) : m_facets(std::move(facets))
{
    for (const PkGePoint3d& point : m_facets.points)
        m_box.Extend(point);
}

void FacetEdges::OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx*)
{
    const auto& [points, corners] = m_facets;
    // Three corners make a facet; the first is repeated to close the line. An incomplete last
    // triple is skipped.
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
        graphics->GetDrawTarget()->DrawPolyline(
            std::array{points[corners[i]], points[corners[i + 1]], points[corners[i + 2]], points[corners[i]]});
}
