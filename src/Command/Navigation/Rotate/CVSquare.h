// The square in the middle of a view that holds the glass cube.
#pragma once

#include "MFC/Rect.h"
#include "pkge232/Geometry3d.h"

class JOxDrawTarget;
class VOxGraphicsContext;

// While it exists, the draw target shows what the view's camera sees in the square.
class QVxCVSquare
{
public:
    static CRect GetRect(const JOxDrawTarget& target); // in pixels of the view

    explicit QVxCVSquare(VOxGraphicsContext& context);
    QVxCVSquare(const QVxCVSquare&) = delete;
    ~QVxCVSquare();

    PkGeMatrix3d GetPlacement() const { return m_placement; } // of a cube whose edge is 1

private:
    JOxDrawTarget& m_target;
    PkGeMatrix3d m_placement;
};
