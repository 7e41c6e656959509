/*
 * Turns a hit on the preview of a sketch's axes into a selection that knows its part, and draws
 * that part highlighted. The selector first lets the filter judge by type, then finds the part
 * from the id of the list that owns the hit item. The selection keeps this list and draws and
 * measures it by itself, which works because the list carries its own attributes.
 */
#include "Scene/Sketch3D/SketchCSPreviewSelection.h"

#include "KU/SelectionFilter.h"
#include "Scene/Sketch3D/Resources.h"
#include "Scene/Sketch3D/SketchCSPreviewNode.h"
#include "VO/GraphicsContext.h"

constinit const VOxSelectionRecord QVxSketchCSPreviewSelection::kRecord{
    .type = 630, .name = MSG_SKETCH_AXES, .rank = Curve};

bool QVxSketchCSPreviewSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* axes = dynamic_cast<const QVxSketchCSPreviewSelection*>(other.get());
    // Two lost lists would compare equal as empty references, so a selection without its list
    // equals nothing, not even itself.
    return axes && m_list && m_list == axes->m_list && VOxSelection::IsEqual(other);
}

void QVxSketchCSPreviewSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_list)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    m_list->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxSketchCSPreviewSelection::BoundingBox() const
{
    return m_list ? m_list->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

bool QVxSketchCSPreviewSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    return filter->PreQualify(typeid(QVxSketchCSPreviewSelection));
}

bool QVxSketchCSPreviewSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                             VOxScenePath& path, ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    using Selection = QVxSketchCSPreviewSelection;
    // The two enumerations number the parts differently: the X axis is 1 in the node but 2 in the
    // selection, where 1 means the origin. A plain cast would therefore give the wrong part.
    static constexpr std::pair<uint32_t, Selection::EPart> kParts[] = {
        {QVxSketchCSPreviewNode::AxisX, Selection::AxisX},
        {QVxSketchCSPreviewNode::AxisY, Selection::AxisY},
        {QVxSketchCSPreviewNode::Origin, Selection::Origin},
    };
    *selection = nullptr;
    const TQuRef<VOxDisplayList> list = item->GetOwner();
    if (!list)
        return false;
    // The ids differ, so at most one entry matches. With an unknown id or a filter that refuses,
    // the selection stays null.
    for (const auto& [id, part] : kParts)
        if (id == list->GetId())
            if (const auto made = MakeCounted<Selection>(path, point, list, part);
                filter->Qualify(SmartPtr<VOxSelection>(made)))
                *selection = made;
    return bool(*selection);
}

// Nobody asks for its name.
static constexpr QVxNamedFilterItem::Texts kTexts{L"Excuse me.\n", {}};

QVxSketchCSPreviewSelectFilterItem::QVxSketchCSPreviewSelectFilterItem() : QVxFilterItemFor(kTexts, 0) {}
