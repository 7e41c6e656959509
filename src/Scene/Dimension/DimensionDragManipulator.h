// Drags the text of a sketch's dimension over the plane of the sketch.
#pragma once

#include "Scene/Dimension/DimensionManipulator.h"
#include "ky/Sketch/Constraint2.h"

class QVxDimensionDragManipulator : public DimensionManipulator
{
public:
    // Of a dimension that was picked elsewhere than on its text nothing is dragged.
    QVxDimensionDragManipulator(VOxSelection* selection, const TQuRef<KYxDimensionConstraint2>& dimension,
                                bool isOnText);

    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    const QVxDimensionStateBase* FindDimensionState() const override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    TQuRef<KYxDimensionConstraint2> m_dimension;
    bool m_isOnText;
};
