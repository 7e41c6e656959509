// Shows where the axes of a sketch would lie, always of the same size on the screen and in front of the model. The user
// can pick them.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListNode.h"

class QVxSketchCSPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxSketchCSPreviewNode)

public:
    enum EPart : uint32_t // the lists in its display list
    {
        AxisX = 1,
        AxisY = 2,
        Origin = 3,
    };

    // Places the preview. It has a ball at its origin.
    explicit QVxSketchCSPreviewNode(const PkGeMatrix3d& matrix);
    // Without the ball, and with the axes in one colour. They start at the given point, and end in the sketch's plane.
    QVxSketchCSPreviewNode(const PkGeMatrix3d& matrix, const PkGePoint3d& origin, bool isSelectable);

    bool IsSelectable() const { return m_isSelectable; }

    void UpdateCSDisplayList(const PkGeMatrix3d& matrix); // moves it

    BBox BoundingBox(VOxSceneContext* context) override { return BoundingBoxViewDependent(context); }
    BBox BoundingBoxViewDependent(VOxSceneContext* context) override;

private:
    void AddPart(EPart part, const JOxColor& color, const PkGePoint3d& origin,
                 std::initializer_list<VOxDisplayListItem*> items);
    void AddAxis(EPart part, const JOxColor& color, const PkGePoint3d& origin, const PkGePoint3d& start,
                 const PkGePoint3d& end, const PkGePoint3d& label);

    bool m_isSelectable;
};
