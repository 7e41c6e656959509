/*
 * Drags the text of a dimension by way of an editable state, from which the preview is drawn.
 * MakePreview has to run first: it fetches that state through FindDimensionState. Each MovePreview
 * then places the text and notes the point, from which derived classes make their request.
 */
#include "Scene/Dimension/DimensionManipulator.h"

#include "QvVoObjects/DimensionItem.h"
#include "Scene/Dimension/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

DimensionManipulator::DimensionManipulator(VOxSelection* selection) : QVxPreviewManipulator(selection) {}

DimensionManipulator::~DimensionManipulator() = default;

bool DimensionManipulator::MakePreview(VOxDisplayList&, const VOxGraphicsContext*)
{
    // Otherwise a drag that never moves would still yield the place of the one before.
    m_textPoint.reset();
    const QVxDimensionStateBase* state = FindDimensionState();
    m_moved = state ? state->GetEditableState() : nullptr;
    return true;
}

PkGePlane DimensionManipulator::GetDragPlane(const PkGeMatrix3d& frame) const
{
    PkGePlane plane;
    plane.transformBy(frame);
    return plane;
}

std::optional<PkGePlane> DimensionManipulator::FindPlaneOfDrag() const
{
    return m_moved ? std::optional(GetDragPlane(m_moved->GetFrame())) : std::nullopt;
}

void DimensionManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d&, const PkGeLine3d& to)
{
    PkGePoint3d place;
    if (!m_moved || !to.intersectWith(GetDragPlane(m_moved->GetFrame()), place))
        return;
    m_textPoint = place;
    // The state counts from its own frame, m_textPoint from the node. With a frame shifted by (10,
    // 0, 0), a place of (12, 3, 0) is kept as such but handed to the state as (2, 3, 0).
    m_moved->SetTextPoint(m_moved->GetFrame().inverse() * place);
    const TQuRef<QVxBaseStateDimensionItem> item(
        new QVxBaseStateDimensionItem(TQuRef<QVxDimensionStateBase>(m_moved.get())));
    item->BuildDisplayList();
    // The item is built anew at each step, so the last one has to go or the texts would pile up.
    preview.RemoveAll();
    preview.Add(item);
}

bool DimensionManipulator::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    return EditSelectedDimension();
}

bool EditSelectedDimension()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    return document && document->UI()->PermittedCommand(1) && ZOxUtil::InvokeCommand(ID_EDIT_DIMENSION, nullptr, true);
}
