// Lets the user drag a new work plane away from a picked face or plane.
#pragma once

#include "Scene/Work/PlaneOffsetManipulator.h"

class QVxCGTool;

class QVxOffsetWorkplaneManipulator : public QVxPlaneOffsetManipulator
{
public:
    QVxOffsetWorkplaneManipulator(VOxSelection* selection, QVxCGTool* tool, bool dragWithoutCtrl)
        : QVxPlaneOffsetManipulator(selection), m_tool(tool), m_dragWithoutCtrl(dragWithoutCtrl)
    {
    }

    bool WasDragged() const { return m_wasDragged; }

    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    using VOxManipulator::Drag;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;

private:
    QVxCGTool* m_tool;
    bool m_dragWithoutCtrl; // otherwise the key has to be held
    bool m_wasDragged = false;
    double m_startOffset = 0;
};
