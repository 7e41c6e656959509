/*
 * Decides whether a hit on the triad becomes a selection, and which selections a filter lets
 * through. A hit is traced from the picked item up to its hot zone, checked with the node and
 * added directly to the selections of the scene. The filter then judges by the action of the zone,
 * not by the item.
 */
#include "Command/Triad/TriadSelector.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "JAxShared/Util.h"
#include "VOData/DLSelectionContext.h"

using T = WAxTriadTypes;

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{
    MSG_TRIAD_PARTS, {MSG_TRIAD_PARTS, MSG_TRIAD_AXIAL_DRAGS, MSG_TRIAD_ROTATIONS, MSG_TRIAD_PLANES, MSG_TRIAD_ORIGIN}};
} // namespace

bool QVxTriadSelector::OnSelectFilterTest(ZOxSelectionFilter*, VOxScenePath&)
{
    // With Ctrl or Shift held down the triad can't be picked.
    return !JAxSharedUtil::IsKeyPressed(VK_CONTROL) && !JAxSharedUtil::IsKeyPressed(VK_SHIFT);
}

bool QVxTriadSelector::OnSelection(SmartPtr<VOxSelection>*, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                                   PkGePoint3d& point)
{
    if (!context || m_node->TriadModifierImpl()->Inert())
        return false;

    // What was hit lies in the list of its hot zone; ticks are part of the hot zone that they measure.
    const TQuRef<VOxDisplayListItem> picked(item);
    TQuRef<VOxDisplayListItem> owner = picked;
    while (owner && owner->GetId() & T::kTicks)
        owner = owner->GetOwner();
    const auto zone = owner ? T::EHotZone(owner->GetId()) : T::None;
    // Labels are refused here as well, even if their segment is selectable.
    if (!m_node->IsSelectable(zone))
        return false;
    VOxSelectionContextBase& scene = *context->GetSceneContext();
    // The picked item goes along with the zone, since only it tells later which tick was hit.
    scene.AddSelection(MakeCounted<QVxTriadSelection>(TQuRef<QVxTriadNode>(m_node), scene.Path(), point, zone, picked));
    return false; // it is in the set already
}

QVxTriadFilter::QVxTriadFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

bool QVxTriadFilter::Admits(const QVxTriadSelection& triad)
{
    switch (triad.HotZone().action) {
    case T::FreeDrag:
        return IsSelectable(Spheres);
    case T::AxialDrag:
        return IsSelectable(AxialDrags);
    case T::AxialRotate:
        return IsSelectable(AxialRotations);
    case T::PlanarDrag:
        return IsSelectable(Planes);
    // Zones without an action are refused even with AnyPart, whereas actions not listed here fall
    // under Others.
    case T::NoAction:
        return false;
    default:
        return IsSelectable(Others);
    }
}
