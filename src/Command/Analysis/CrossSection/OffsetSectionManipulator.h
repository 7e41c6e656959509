// Lets the user drag the section of a simple analysis away from the picked face or work plane. The preview of the
// dialog shows where it comes to.
#pragma once

#include "Scene/Work/PlaneOffsetManipulator.h"

class QVxATCSSelState;

class QVxOffsetSectionPlnManipulator : public QVxPlaneOffsetManipulator
{
public:
    QVxOffsetSectionPlnManipulator(VOxSelection* selection, QVxATCSSelState& picking)
        : QVxPlaneOffsetManipulator(selection), m_picking(picking)
    {
    }

    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    using VOxManipulator::Drag;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;

private:
    QVxATCSSelState& m_picking;
    std::wstring m_textBefore; // may be an expression
};
