// Drags an end of the segment as which a work axis is shown.
#pragma once

#include "Scene/Work/DragPreview.h"
#include "VO/Manipulator.h"
#include "pkge232/Curves3d.h"

class QVxWorkaxisStretcher : public VOxManipulator
{
public:
    enum EEnd : uint32_t
    {
        Start = 0,
        End = 1,
    };

    QVxWorkaxisStretcher(VOxSelection* selection, uint32_t end)
        : VOxManipulator(VOxSelection::Point, selection), m_end(end)
    {
    }

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

private:
    uint32_t m_end;
    PkGePoint3d m_ends[2];                     // on the X axis of the node's coordinates
    PkGeMatrix3d m_toAxis;                     // from the scene
    std::unique_ptr<QVxDragPreview> m_preview; // only during a drag
};
