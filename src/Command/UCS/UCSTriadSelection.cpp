#include "Command/UCS/UCSTriadSelection.h"

#include "Command/Triad/Resources.h"
#include "Command/UCS/Triad/Resources.h"
#include "KU/SelectionFilter.h"
#include "VO/GraphicsContext.h"

using Node = CGUCSTriadNode;

constinit const VOxSelectionRecord CGUCSTriadSelection::kRecord{
    .type = 175, .name = MSG_UCS_TRIAD, .word = L"triad", .rank = Point};

Node::EHotZone CGUCSTriadSelection::HotZone() const
{
    return m_item ? Node::EHotZone(m_item->GetId()) : Node::None;
}

bool CGUCSTriadSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* part = dynamic_cast<const CGUCSTriadSelection*>(other.get());
    return part && part->m_item == m_item && VOxSelection::IsEqual(other);
}

void CGUCSTriadSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_item)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    m_item->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox CGUCSTriadSelection::BoundingBox() const
{
    return m_item ? m_item->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

// --- Picking ---------------------------------------------------------------------------------------------------------

bool CGUCSTriadSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    return filter->PreQualify(typeid(CGUCSTriadSelection));
}

bool CGUCSTriadSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                                     ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    const auto part = MakeCounted<CGUCSTriadSelection>(path, point, TQuRef<VOxDisplayListItem>(item));
    *selection = filter->Qualify(part) ? part : nullptr;
    return *selection != nullptr;
}

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{
    MSG_TRIAD_PARTS,
    {MSG_TRIAD_ORIGIN, MSG_TRIAD_AXIAL_DRAGS, MSG_TRIAD_ROTATIONS, MSG_TRIAD_PLANES, MSG_UCS_TRIAD_POINTS}};
} // namespace

CGUCSTriadFilter::CGUCSTriadFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

bool CGUCSTriadFilter::Admits(const CGUCSTriadSelection& part)
{
    switch (Node::GetKind(part.HotZone())) {
    case Node::OriginKind:
        return IsSelectable(Origin);
    case Node::AxisKind:
        return IsSelectable(Axes);
    case Node::RotationKind:
        return IsSelectable(Rotations);
    case Node::PlaneKind:
        return IsSelectable(Planes);
    case Node::PointKind:
        return IsSelectable(DirectionPoints);
    default:
        return false; // labels
    }
}
