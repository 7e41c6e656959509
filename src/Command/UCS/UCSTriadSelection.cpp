/*
 * Describes the selection of a triad part and decides which parts a filter lets through, by the
 * kind of their hot zone.
 */
#include "Command/UCS/UCSTriadSelection.h"

#include "Command/Triad/Resources.h"
#include "Command/UCS/Triad/Resources.h"

using Node = CGUCSTriadNode;

constinit const VOxSelectionRecord CGUCSTriadSelection::kRecord{
    .type = 175, .name = MSG_UCS_TRIAD, .word = L"triad", .rank = Point};

namespace {
// The five texts stand in the order of the bits in ESubType, from Origin = 1 to DirectionPoints =
// 16, and have to be kept in step with them.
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
