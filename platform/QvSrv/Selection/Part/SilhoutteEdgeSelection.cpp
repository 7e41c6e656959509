/*
 * Selects an outline of a curved face, adding a helper to the node, face and path that the body
 * node selection takes. The helper supplies the curve to draw, the box, and the type and direction
 * that tell one outline from another.
 */
#include "QvSrv/Selection/Part/SilhoutteEdgeSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QIxSilhoutteEdgeSelection::kRecord{
    .type = 385, .name = MSG_QV_SILHOUETTE, .word = L"silhouette", .rank = Curve};

QIxSilhoutteEdgeSelection::QIxSilhoutteEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face,
                                                     const VOxScenePath& path, const PkGePoint3d& point,
                                                     const SmartPtr<KYxSilhoutteEdgeHelper>& helper)
    : QIxBodyNodeSelection(node, face, path, point), m_helper(helper)
{
}

bool QIxSilhoutteEdgeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    if (!QIxBodyNodeSelection::IsEqual(other))
        return false;
    // This must follow the base comparison: the cast is unchecked and relies on that call to turn
    // away selections of other classes.
    const KYxSilhoutteEdgeHelper& theirs = *static_cast<const QIxSilhoutteEdgeSelection&>(*other).m_helper;
    return m_helper->GetType() == theirs.GetType() && m_helper->GetDirection().isEqualTo(theirs.GetDirection());
}

void QIxSilhoutteEdgeSelection::Draw(VOxGraphicsContext* context, bool)
{
    Drawing(*this, context).Curve(m_helper->GetCurve());
}

BBox QIxSilhoutteEdgeSelection::BoundingBox() const
{
    // The helper's box is not yet transformed, so it needs NetXform here.
    return m_helper->GetBox().TransformedBy(NetXform());
}
