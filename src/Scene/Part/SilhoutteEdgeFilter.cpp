/*
 * Names the silhouette filter and tests a silhouette in two steps: the body it lies on, then the
 * curve subtypes.
 */
#include "Scene/Part/SilhoutteEdgeFilter.h"

#include "Scene/Part/Resources.h"

namespace {
// In the order of the bits: index 3 names SurfaceBodies, 0x8.
constexpr QVxNamedFilterItem::Texts kSilhoutteEdgeTexts{
    MSG_SILHOUETTES,
    {MSG_LINEAR_EDGES, MSG_CIRCULAR_EDGES, MSG_EDGES_OF_SOLIDS, MSG_EDGES_OF_SURFACES, MSG_EDGES_OF_OTHER_BODIES}};
} // namespace

QIxSilhoutteEdgeFilter::QIxSilhoutteEdgeFilter(uint32_t subtypes) : QVxFilterItemFor(kSilhoutteEdgeTexts, subtypes) {}

bool QIxSilhoutteEdgeFilter::Admits(const QIxSilhoutteEdgeSelection& silhouette)
{
    return AdmitsBodyOnFaces(silhouette, ExceptSolidBodies) && IsSelectable(AnyCurve);
}
