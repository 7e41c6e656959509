// An arrowhead as it is drawn.
#pragma once

#include "Ze/ArrowHeadUtil.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Database.h"

class VOxDisplayListItem;

class ZExArrowHeadState : public TQuIDed
{
    TQU_META(ZExArrowHeadState)

public:
    // Keeps its size on the screen.
    explicit ZExArrowHeadState(ZExArrowHeadUtil::ArrowType type = ZExArrowHeadUtil::Filled, double pixels = 12)
        : m_type(type), m_length(pixels), m_height(0.32 * pixels), m_isInModel(false)
    {
    }
    // Becomes larger with the model.
    ZExArrowHeadState(ZExArrowHeadUtil::ArrowType type, double length, double height)
        : m_type(type), m_length(length), m_height(height), m_isInModel(true)
    {
    }

    ZExArrowHeadUtil::ArrowType GetType() const { return m_type; }
    struct Size
    {
        double length = 0;
        double hollow = 0;       // so far from the tip ends the line, or it would be seen in an outline; in the model
        bool isInPixels = false; // the length

        double GetLength(double pixel) const { return isInPixels ? length * pixel : length; } // in the model
    };
    Size GetSize() const;
    double GetHollow() const { return GetSize().hollow; }

    // In the XY plane; empty when there is none.
    TQuRef<VOxDisplayListItem> MakeItem(const PkGePoint3d& tip, const PkGeVector3d& direction) const;

private:
    ZExArrowHeadUtil::ArrowType m_type;
    double m_length, m_height;
    bool m_isInModel;
};
