/*
 * Sorts hot zones into kinds and axes with the rules of the common triad, and keeps the look that
 * the display list was made with. The constructor builds the items; after that UpdateDisplayList
 * only recolours and moves them, while SetIsPreview merely marks the node, whose owner has to
 * check Dirty() and make a new one.
 */
#include "Command/UCS/UCSTriadNode.h"

#include "Command/UCS/UCSTriadDisplayList.h"
#include "Command/UCS/UCSTriadSelection.h"

TQU_TRANSIENT_META_IMPL(CGUCSTriadNode, VOxDisplayListNode)

using T = WAxTriadTypes;

namespace {
constexpr uint32_t kPoints = CGUCSTriadNode::PointX | CGUCSTriadNode::PointY | CGUCSTriadNode::PointZ;
constexpr uint32_t kCommonZones = T::OriginSphere | T::kAxialDrags | T::kAxialRotations | T::kPlanes;

// The same hot zone of any triad.
T::EHotZone ToCommon(CGUCSTriadNode::EHotZone zone)
{
    // Points and labels lose their bit here and become 0, so PointX reaches the default branch of
    // GetKind, which tests the unmasked zone.
    return T::EHotZone(zone & kCommonZones);
}
} // namespace

CGUCSTriadNode::EKind CGUCSTriadNode::GetKind(EHotZone zone)
{
    switch (T::GetActionType(ToCommon(zone))) {
    case T::FreeDrag:
        return OriginKind;
    case T::AxialDrag:
        return AxisKind;
    case T::AxialRotate:
        return RotationKind;
    case T::PlanarDrag:
        return PlaneKind;
    default:
        return zone & kPoints ? PointKind : NoKind;
    }
}

CGUCSTriadNode::EAxisType CGUCSTriadNode::GetAxis(EHotZone zone)
{
    return T::GetAxisType(ToCommon(zone));
}

CGUCSTriadNode::CGUCSTriadNode(const Look& look) : m_look(look)
{
    BuildUCSTriadDisplayList(*GetDisplayList(), m_look);
    SetSelector(std::make_unique<CGUCSTriadSelector>());
}

void CGUCSTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix, uint32_t associated)
{
    // The new bits are stored and compared with the old ones in one step; items are recoloured
    // only on a difference, but the matrix is set on each call.
    if (std::exchange(m_look.associated, associated) != associated)
        UpdateUCSTriadColors(*GetDisplayList(), m_look);
    SetMatrix(matrix);
}

void CGUCSTriadNode::SetIsPreview(bool isPreview)
{
    if (std::exchange(m_look.isPreview, isPreview) != isPreview)
        m_isDirty = true;
}
