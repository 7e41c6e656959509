#include "Scene/Part/VertexFilter.h"

#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{
    MSG_VERTICES, {MSG_VERTICES_OF_SOLIDS, MSG_VERTICES_OF_SURFACES, MSG_POINTS_OF_OTHER_BODIES}};
} // namespace

QIxVertexFilter::QIxVertexFilter(uint32_t subtypes) : QIxBodyEntityFilter(kTexts, subtypes) {}

bool QIxVertexFilter::PreQualify(const std::type_info& type)
{
    return IsActive() && (type == typeid(QIxVertexSelection) || type == typeid(QIxCacheVertexSelection));
}

bool QIxVertexFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && PreQualify(typeid(*selection)) &&
           selection->IsKindOf(QIxVertexSelection::SelectionTypeID()) &&
           AdmitsBodyOnEdges(static_cast<const QIxVertexSelection&>(*selection), ExceptSolidBodies);
}

QIxViewTypeVertexFilter::QIxViewTypeVertexFilter(uint32_t subtypes) : QIxVertexFilter(subtypes) {}

bool QIxViewTypeVertexFilter::PreQualify(const std::type_info& type)
{
    return IsActive() && type == typeid(QIxViewTypeVertexSelection);
}
