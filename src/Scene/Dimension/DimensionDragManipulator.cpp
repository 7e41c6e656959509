/*
 * Supplies DimensionManipulator with the state of a sketch's dimension and turns the place its
 * text was dragged to into a request. If the pick was not on the text, no state is found, so the
 * base has nothing to move and no request arises.
 */
#include "Scene/Dimension/DimensionDragManipulator.h"

#include "QvSrv/Dimension/MoveDimensionRequests.h"
#include "QvVoObjects/DimensionStateAttr.h"
#include "Scene/Feature/Resources.h"
#include "Scene/Selector/Resources.h"

QVxDimensionDragManipulator::QVxDimensionDragManipulator(VOxSelection* selection,
                                                         const TQuRef<KYxDimensionConstraint2>& dimension,
                                                         bool isOnText)
    : DimensionManipulator(selection), m_dimension(dimension), m_isOnText(isOnText)
{
}

const QVxDimensionStateBase* QVxDimensionDragManipulator::FindDimensionState() const
{
    const auto attribute =
        m_isOnText && m_dimension ? TQu::FindAttribute<QVxDimensionStateAttr>(*m_dimension) : nullptr;
    return attribute ? attribute->GetDimensionState().get() : nullptr;
}

SmartPtr<ZOxChangeRequest> QVxDimensionDragManipulator::MakeRequest() const
{
    // Empty until a step of the drag has met the plane, so a mere click changes nothing. Only x
    // and y are passed on, as the text stays in the plane of the sketch.
    const std::optional<PkGePoint3d>& place = GetTextPoint();
    return place ? MakeCounted<QVxBaseDimensionRequest>(m_dimension, PkGePoint2d(place->x, place->y)) : nullptr;
}

uint32_t QVxDimensionDragManipulator::GetPromptCursor()
{
    return m_isOnText ? UINT(IDC_MOVE_ANNOTATION) : UINT(IDC_SELECT_CURSOR);
}

JAxStringResource QVxDimensionDragManipulator::GetPromptText()
{
    // Unlike the cursor, which goes by the pick alone, this needs a state that MakePreview has
    // found.
    return HasMovingText() ? JAxStringResource(MSG_MOVE_ANNOTATION) : JAxStringResource();
}
