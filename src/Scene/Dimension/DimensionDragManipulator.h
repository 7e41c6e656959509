// Drags the text of a sketch's dimension over the plane of the sketch.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"
#include "ky/Constraint2.h"

#include <optional>

class QVxDimensionStateBase;

class QVxDimensionDragManipulator : public QVxPreviewManipulator
{
public:
    // Of a dimension that was picked elsewhere than on its text nothing is dragged.
    QVxDimensionDragManipulator(VOxSelection* selection, const TQuRef<KYxDimensionConstraint2>& dimension,
                                bool isOnText);
    ~QVxDimensionDragManipulator() override;

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    TQuRef<KYxDimensionConstraint2> m_dimension;
    bool m_isOnText;
    std::unique_ptr<QVxDimensionStateBase> m_moved;
    std::optional<PkGePoint2d> m_textPoint; // once the text has been moved
};
