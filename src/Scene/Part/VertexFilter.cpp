/*
 * Admits a vertex if both its class and the body it belongs to pass; the two filter items differ
 * in the class they register.
 */
#include "Scene/Part/VertexFilter.h"

#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/Resources.h"

namespace {
// Three texts for the bits 0x1, 0x2 and 0x4; SurfaceBodiesAmongOthers, 0x8, has none.
constexpr QVxNamedFilterItem::Texts kVertexTexts{
    MSG_VERTICES, {MSG_VERTICES_OF_SOLIDS, MSG_VERTICES_OF_SURFACES, MSG_POINTS_OF_OTHER_BODIES}};
} // namespace

QIxVertexFilter::QIxVertexFilter(uint32_t subtypes) : QVxFilterItemFor(kVertexTexts, subtypes)
{
    AddPreQualifyTypeInfo(typeid(QIxCacheVertexSelection));
}

bool QIxVertexFilter::Admits(const QIxVertexSelection& vertex)
{
    return PreQualify(typeid(vertex)) && AdmitsBodyOnEdges(vertex, ExceptSolidBodies);
}

QIxViewTypeVertexFilter::QIxViewTypeVertexFilter(uint32_t subtypes) : QIxVertexFilter(subtypes)
{
    // The base constructor has already registered QIxCacheVertexSelection, which must not stay
    // beside the view type.
    ClearPreQualifyTypeInfo();
    AddPreQualifyTypeInfo(typeid(QIxViewTypeVertexSelection));
}
