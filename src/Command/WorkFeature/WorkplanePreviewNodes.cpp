/*
 * Fills the display lists of the two preview nodes. The offset node is built once and afterwards
 * only moved, by a transform on its list; the angle node is cleared and filled again through the
 * tool selector, since a new angle gives another plane.
 */
#include "Command/WorkFeature/WorkplanePreviewNodes.h"

#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/OffsetWorkplanePreviewSelector.h"
#include "Command/WorkFeature/SelectionPreview.h"
#include "VOData/PrimAttr.h"

TQU_META_IMPL(OffsetWorkplanePreviewNode, VOxDisplayListNode)
TQU_META_IMPL(AngleWorkplanePreviewNode, VOxDisplayListNode)

namespace {
SmartPtr<VOxPrimitiveAttr> MakePreviewColor()
{
    constexpr int kPriority = 3; // over what the items bring along
    return MakeCounted<VOxColorMaterialPrimAttr>(JOxColor{100 / 255.f, 100 / 255.f, 0, 1}, kPriority);
}
} // namespace

void OffsetWorkplanePreviewNode::BuildGraphics(const SmartPtr<VOxSelection>& plane, double margin)
{
    // Only this overload sets the selector that makes the preview pickable. The one that takes a
    // plane and a box does not.
    SetSelector(std::make_unique<OffsetWorkplanePreviewSelector>());
    GetDisplayList()->PushAttribute(MakePreviewColor());
    AddSelectionPreviewGraphics(plane, GetDisplayList(), margin);
}

void OffsetWorkplanePreviewNode::BuildGraphics(const PkGePlane& plane, const BBox& box, double margin)
{
    GetDisplayList()->PushAttribute(MakePreviewColor());
    AddPlanePreview(GetDisplayList(), plane, box, margin);
}

void OffsetWorkplanePreviewNode::SetPreviewOffset(double offset)
{
    // The offset counts from the picked plane and not from the last position. The constructor made
    // the direction a unit vector, so (0, 0, 2) and an offset of 5 give a shift of (0, 0, 5).
    SetPreviewTransform(PkGeMatrix3d().setToTranslation(m_direction * offset));
}

void OffsetWorkplanePreviewNode::SetPreviewTransform(const PkGeMatrix3d& offset)
{
    GetDisplayList()->SetTransform(offset);
}

void AngleWorkplanePreviewNode::BuildGraphics()
{
    GetDisplayList()->PushAttribute(MakePreviewColor());
    m_selector->ShowSelectionPreviews(m_selections, GetDisplayList());
}

void AngleWorkplanePreviewNode::RebuildGraphics()
{
    ClearDisplayList();
    m_selector->RefreshResultPreview(m_selections, GetDisplayList());
}
