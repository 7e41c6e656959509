/*
 * Lets the user pick the handle that a spline shows before it is bent at a point. The selector
 * first asks the filter about the type of selection, then turns the display list item that was hit
 * into a selection and attaches a manipulator that supplies the prompt. The selection keeps the
 * handle's display list for drawing and measuring, but finds the spline and its point through the
 * node at the end of its path.
 */
#include "Scene/Sketch/InactiveSplineHandle.h"

#include "KU/SelectionFilter.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "Scene/Sketch/Resources.h"
#include "VOData/DLSelection.h"
#include "VOData/GraphicsContext.h"
#include "VOData/NodeExtension.h"

TQU_TRANSIENT_META_IMPL(WUxInactiveSplineHandle, VOxDisplayListNode)

constinit const VOxSelectionRecord WUxInactiveSplineHandleSelection::kRecord{
    .type = 445, .name = MSG_INACTIVE_HANDLE, .word = L"inactive spline handle", .rank = Curve};

TQuRef<KYxPoint2> WUxInactiveSplineHandleSelection::GetPoint() const
{
    const auto node = TQuRefCast<WUxInactiveSplineHandle>(GetPath().Top());
    return node ? node->GetPoint() : nullptr;
}

TQuRef<KYxSpline2> WUxInactiveSplineHandleSelection::GetSpline() const
{
    const auto node = TQuRefCast<WUxInactiveSplineHandle>(GetPath().Top());
    return node ? node->GetSpline() : nullptr;
}

bool WUxInactiveSplineHandleSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // Whether the line or one of the ends was hit isn't compared here.
    return dynamic_cast<const WUxInactiveSplineHandleSelection*>(other.get()) && VOxSelection::IsEqual(other);
}

void WUxInactiveSplineHandleSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_list)
        return;
    DrawSelected(*context, NetXform(), *m_list);
}

BBox WUxInactiveSplineHandleSelection::BoundingBox() const
{
    return m_list ? m_list->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

uint32_t WUxInactiveHandleManipulator::GetPromptCursor()
{
    return IDC_SELECT_CURSOR;
}

JAxStringResource WUxInactiveHandleManipulator::GetPromptText()
{
    return MSG_PICK_INACTIVE_HANDLE;
}

bool WUxInactiveSplineHandleSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    // Asking by type alone spares the work of making selections that the filter wouldn't take
    // anyway.
    return filter->PreQualify(typeid(WUxInactiveSplineHandleSelection));
}

bool WUxInactiveSplineHandleSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                                  VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    if (!item || !filter)
        return false;
    const TQuRef<VOxDisplayList> list = item->GetOwner();
    // Only a list with exactly three items has the expected order: the line at 0, the start at 1,
    // the end at 2. With another count, no hit is taken for an end.
    const bool isWhole = list && list->GetCount() == 3;
    const auto isAt = [&](size_t index) { return isWhole && list->GetItemAt(index).get() == item; };
    // A hit on item 1 gives a start point, on item 2 an end point, and on item 0 neither, so
    // IsPoint() is false for the line.
    const auto handle = MakeCounted<WUxInactiveSplineHandleSelection>(path, point, list, isAt(1), isAt(2));
    handle->SetManipulator(std::make_unique<WUxInactiveHandleManipulator>(handle.get()));
    *selection = nullptr;
    // The manipulator is already attached when the filter sees the handle. After a refusal the
    // caller gets a null selection and false.
    if (filter->Qualify(handle))
        *selection = handle;
    return bool(*selection);
}

static const QVxSelectorNodeUIEx<WUxInactiveSplineHandle, WUxInactiveSplineHandleSelector> s_inactiveHandles;
