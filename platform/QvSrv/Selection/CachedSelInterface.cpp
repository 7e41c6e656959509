/*
 * Takes the pick line into the item's own coordinates once, when the context is made, but looks up
 * the item's curve anew at each request.
 */
#include "QvSrv/Selection/CachedSelInterface.h"

#include "VOData/SelectionContext.h"

QIxCacheSelectionContext::QIxCacheSelectionContext(const VOxSelectionContextBase& context,
                                                   const PkGeMatrix3d& itemNetXform)
    : m_line(context.GetPickLine().Inside(itemNetXform))
{
}

std::unique_ptr<PkGeCurve3d> QVxCachedSelInterface::GetOccTreeCurve() const
{
    return m_item ? QVxCachedGraphicsIndex().GetCurve(*m_item) : nullptr;
}
