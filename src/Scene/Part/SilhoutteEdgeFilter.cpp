#include "Scene/Part/SilhoutteEdgeFilter.h"

#include "QvSrv/Selection/SilhoutteEdgeSelection.h"
#include "Scene/Part/Resources.h"

namespace {
constexpr QIxBodyEntityFilter::Texts kTexts{
    MSG_SILHOUETTES,
    {MSG_LINEAR_EDGES, MSG_CIRCULAR_EDGES, MSG_EDGES_OF_SOLIDS, MSG_EDGES_OF_SURFACES, MSG_EDGES_OF_OTHER_BODIES}};
} // namespace

QIxSilhoutteEdgeFilter::QIxSilhoutteEdgeFilter(uint32_t subtypes)
    : QIxBodyEntityFilter(kTexts, typeid(QIxSilhoutteEdgeSelection), subtypes)
{
}

bool QIxSilhoutteEdgeFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && selection->IsKindOf(QIxSilhoutteEdgeSelection::SelectionTypeID()) &&
           AdmitsBodyOnFaces(static_cast<const QIxSilhoutteEdgeSelection&>(*selection), ExceptSolidBodies) &&
           IsSelectable(AnyCurve);
}
