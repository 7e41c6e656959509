/*
 * Draws a cross as two lines around the origin of the placement, replacing the former cross on
 * each call.
 */
#include "VOData/IndicatorNode.h"

#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"

TQU_TRANSIENT_META_IMPL(VOx3DIndicatorNode, VOxDisplayListNode)

VOx3DIndicatorNode::VOx3DIndicatorNode(double pixels) : m_pixels(pixels) {}

void VOx3DIndicatorNode::SetPlacement(const PkGeMatrix3d& placement)
{
    ClearDisplayList();
    const PkGePoint3d place = placement * PkGePoint3d::kOrigin;
    const auto onScreen = MakeCounted<VOxNonScalablePrimAttr>(m_pixels, place, 1.0);
    for (const PkGeVector3d& axis : {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis}) {
        // Subtracting the mapped origin removes the translation, and normal() the scale: an axis
        // mapped to (5, 0, 0) gives (0.5, 0, 0), so the line has length 1.
        const PkGeVector3d half = (placement * (PkGePoint3d::kOrigin + axis) - place).normal() / 2;
        const TQuRef<VOxDisplayListItem> line(new VOxDisplayListLine(place - half, place + half));
        line->PushAttribute(onScreen);
        GetDisplayList()->Add(line);
    }
}
