/*
 * Lets debug geometry be picked, highlighted and measured. A node that has no selector yet gets
 * one that takes part just when the filter names debug geometry or measurable things, and that
 * turns the item hit into a selection. The selection offers a point or a curve made from its item,
 * in the node's coordinates or, by default, moved on by the transform of the scene path.
 */
#include "DebugCommands/Model/DebugGeomSelection.h"

#include "DebugCommands/Model/Resources.h"
#include "KU/SelectionFilter.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Shape.h"

constinit const VOxSelectionRecord QVxDebugGeomSelection::kRecord{
    .type = 568, .name = MSG_DEBUG_GEOMETRY, .word = L"debug geometry"};

// Compares the item alone, so two picks of one item are equal wherever they hit it.
bool QVxDebugGeomSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto geometry = DynamicCast<QVxDebugGeomSelection>(other);
    return geometry && geometry->m_item == m_item;
}

uint32_t QVxDebugGeomSelection::HashKey() const
{
    // Built from the item alone, as is IsEqual, so equal selections have equal keys. The lowest
    // bit is set, which keeps the key from being 0: serial 5 gives 11.
    return uint32_t(m_item.GetSerial() * 2) | 1;
}

void QVxDebugGeomSelection::SetTypes()
{
    if (TQuRefCast<VOxDisplayListPoint>(m_item))
        return QVxMeasureableSelection::SetTypes(MeasuredPoint, OtherPoint, PointGeom);
    // Whatever isn't a point is typed as a curve, even an item for which MakeCurve returns null;
    // MakeValue then gives 0.
    const bool isLine = bool(TQuRefCast<VOxDisplayListLine>(m_item));
    QVxMeasureableSelection::SetTypes(MeasuredCurve, 0, isLine ? LineGeom : OtherGeom);
}

PkGeMatrix3d QVxDebugGeomSelection::GetItemXform(bool inNode) const
{
    PkGeMatrix3d toNode;
    m_item->GetNetXform(toNode);
    // The matrix on the right acts first: from the item to its node, and then along the scene
    // path.
    return inNode ? toNode : NetXform() * toNode;
}

PkGePoint3d QVxDebugGeomSelection::MakePoint(bool inNode) const
{
    const auto point = TQuRefCast<VOxDisplayListPoint>(m_item);
    // An item that isn't a point gives the origin, so the result means something for points only.
    return point ? GetItemXform(inNode) * point->GetPoint() : PkGePoint3d();
}

std::unique_ptr<PkGeCurve3d> QVxDebugGeomSelection::MakeCurve(int, bool inNode) const
{
    std::unique_ptr<PkGeEntity3d> curve;
    if (const auto line = TQuRefCast<VOxDisplayListLine>(m_item))
        curve = std::make_unique<PkGeLineSeg3d>(line->GetStart(), line->GetEnd());
    else if (const auto arc = TQuRefCast<VOxDisplayListArc>(m_item))
        curve = arc->GetArc().copy();
    else if (const auto ellipse = TQuRefCast<VOxDisplayListEllipArc>(m_item))
        curve = ellipse->GetArc().copy();
    if (!curve)
        return nullptr;
    curve->transformBy(GetItemXform(inNode));
    // The cast holds because each branch above makes a curve; one added later must do so too.
    return std::unique_ptr<PkGeCurve3d>(static_cast<PkGeCurve3d*>(curve.release()));
}

double QVxDebugGeomSelection::MakeValue() const
{
    const std::unique_ptr<PkGeCurve3d> curve = MakeCurve(MeasuredCurve, true);
    return curve ? VYxShape(*curve).GetLength() : 0;
}

bool QVxDebugGeomSelection::CanMeasureAgainst(const SmartPtr<VOxSelection>& other) const
{
    return bool(DynamicCast<QVxMeasureableSelection>(other));
}

void QVxDebugGeomSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    // The check for an empty item comes before this, so that each Push meets its Pop.
    target->Push(0, 0);
    target->SetModelingMatrix(m_item->GetXformInView(*context, NetXform()));
    m_item->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxDebugGeomSelection::BoundingBox() const
{
    return m_item ? m_item->BoundingBoxInWorld(nullptr).TransformedBy(NetXform()) : BBox();
}

// A filter that names no kinds accepts everything, but only who names debug geometry means it, or whatever can be
// measured.
bool QVxDebugGeomNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->GetTypeCount() > 0 &&
           (filter->PreQualify(typeid(QVxDebugGeomSelection)) || filter->PreQualify(typeid(QVxMeasureableSelection))) &&
           VOxDisplayListSelector::OnSelectFilterTest(filter, path);
}

bool QVxDebugGeomNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                           VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    PkGeMatrix3d toNode;
    // The selection wants the point in the node's coordinates. If the item reports no transform,
    // the point is used as it came.
    const PkGePoint3d inNode = item->GetNetXform(toNode) ? toNode * point : point;
    *selection = MakeCounted<QVxDebugGeomSelection>(TQuRef<VOxDisplayListItem>(item), path, inNode);
    // The selection has been filled in by now even if the filter refuses it, so the caller must go
    // by the result.
    return !filter || filter->Qualify(*selection);
}

void QVxDebugGeomNodeEx::SetSelector(VOxDisplayListNode& node)
{
    // A selector that the node already has is kept.
    if (!node.GetSelector())
        node.SetSelector(std::make_unique<QVxDebugGeomNodeSelector>());
}

static const QVxDebugGeomNodeEx s_debugGeometryNodes;
