/*
 * Selects a body as a whole through the node that shows it. Name and selection object come from
 * the node's body, drawing and box from its display list, and the shape from its modeler body.
 * What is placed in the scene goes through NetXform(), and without a node the results are empty.
 */
#include "QvSrv/Selection/Part/BodySelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Shape.h"

constinit const VOxSelectionRecord QIxBodySelection::kRecord{
    .type = 341, .name = MSG_QV_BODY, .word = L"body", .rank = Body};

QIxBodySelection::QIxBodySelection(const TQuRef<QIxBodyNode>& node, const VOxScenePath& path, const PkGePoint3d& point)
    : QIxPartSelectionBase(path, point), m_node(node)
{
}

TQuRef<TQuIDed> QIxBodySelection::GetSelectionObject() const
{
    return m_node ? m_node->GetBody() : nullptr;
}

std::wstring QIxBodySelection::GetNameInModel() const
{
    const TQuRef<KYxBody> body = m_node ? m_node->GetBody() : nullptr;
    return body ? body->GetName() : std::wstring();
}

bool QIxBodySelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The kind is tested before the cast, which would be invalid for another class of selection.
    return other && other->IsKindOf(SelectionTypeID()) &&
           m_node == static_cast<const QIxBodySelection&>(*other).m_node && QIxPartSelectionBase::IsEqual(other);
}

void QIxBodySelection::Draw(VOxGraphicsContext* context, bool)
{
    // This return has to stay ahead of Push, or the target would keep a state that nobody pops.
    if (!m_node)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    m_node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QIxBodySelection::BoundingBox() const
{
    return m_node ? m_node->GetDisplayList()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

VYxShape QIxBodySelection::MakeShape() const
{
    return m_node ? VYxShape(m_node->GetModelerBody(), NetXform()) : VYxShape();
}
