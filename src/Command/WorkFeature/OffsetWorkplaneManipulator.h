// Lets the user drag a new work plane away from a picked face or plane.
#pragma once

#include "QvSrv/Drag/Dragger.h"
#include "VO/Manipulator.h"

class QVxCGTool;

class QVxOffsetWorkplaneManipulator : public VOxManipulator
{
public:
    QVxOffsetWorkplaneManipulator(VOxSelection* selection, QVxCGTool* tool, bool dragWithoutCtrl)
        : VOxManipulator(VOxSelection::Point, selection), m_tool(tool), m_dragWithoutCtrl(dragWithoutCtrl)
    {
    }

    bool WasDragged() const { return m_wasDragged; }

    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    using VOxManipulator::Drag;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

private:
    QVxCGTool* m_tool;
    bool m_dragWithoutCtrl; // otherwise the key has to be held
    bool m_wasDragged = false;
    double m_startOffset = 0;
    std::unique_ptr<QVxAxialMoveDragger> m_dragger; // while the user drags
};
