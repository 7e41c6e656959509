/*
 * Turns a hit on the preview plane into a selection that can compare, draw and measure itself. The
 * filter has two says: OnSelectFilterTest asks it about the path and the type while there is no
 * selection yet, and OnSelection builds the selection and has the finished object judged. The
 * selection keeps the display list of the item that was hit, and both its drawing and its box are
 * placed by NetXform.
 */
#include "Command/WorkFeature/OffsetWorkplanePreviewSelector.h"

#include "Jo/DrawTarget.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord OffsetWorkplanePreviewSelection::kRecord{
    .type = 335, .name = MSG_QV_WORK_PLANE, .rank = Face};

bool OffsetWorkplanePreviewSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // A selection of another class is unequal, whatever the base comparison would say. The display
    // lists are not compared.
    return DynamicCast<OffsetWorkplanePreviewSelection>(other) && VOxSelection::IsEqual(other);
}

void OffsetWorkplanePreviewSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_preview)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    m_preview->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox OffsetWorkplanePreviewSelection::BoundingBox() const
{
    return m_preview ? m_preview->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

bool OffsetWorkplanePreviewSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    return filter->PreQualify(path) && filter->PreQualify(typeid(OffsetWorkplanePreviewSelection));
}

bool OffsetWorkplanePreviewSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                                 VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    // If the filter refuses, the caller's pointer becomes null, so no earlier selection stays in
    // it.
    const auto made = MakeCounted<OffsetWorkplanePreviewSelection>(path, point, item->GetOwner());
    *selection = filter->Qualify(SmartPtr<VOxSelection>(made)) ? made : nullptr;
    return bool(*selection);
}
