// The base of the manipulators that a picked dimension has: its text is dragged over a plane, and a double click opens
// its value.
#pragma once

#include "Scene/Edit/PreviewManipulator.h"

#include <optional>

class QVxDimensionStateBase;

class DimensionManipulator : public QVxPreviewManipulator
{
public:
    explicit DimensionManipulator(VOxSelection* selection);
    ~DimensionManipulator() override;

    bool StartDialog(VOxGraphicsContext* context, PkGePoint3d* point) override;

protected:
    bool MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context) override;
    // A step that misses the plane leaves the text where it was.
    void MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to) override;
    std::optional<PkGePlane> FindPlaneOfDrag() const override;

    virtual const QVxDimensionStateBase* FindDimensionState() const = 0; // of the dimension, or null: nothing moves
    virtual PkGePlane GetDragPlane(const PkGeMatrix3d& frame) const;     // in the node; that of the dimension

    bool HasMovingText() const { return m_moved != nullptr; }
    const std::optional<PkGePoint3d>& GetTextPoint() const { return m_textPoint; } // in the node, once it has moved

private:
    std::unique_ptr<QVxDimensionStateBase> m_moved;
    std::optional<PkGePoint3d> m_textPoint;
};

// Opens the value of the selected dimension.
bool EditSelectedDimension();
