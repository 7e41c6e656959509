// A place at which something in a display list can be grabbed. It is only seen when it is highlighted.
#pragma once

#include "VOData/DisplayListItems.h"

class ZExDisplayListHotPoint : public VOxDisplayListPoint
{
    TQU_META(ZExDisplayListHotPoint)

public:
    ZExDisplayListHotPoint(const PkGePoint3d& point, uint32_t index) : VOxDisplayListPoint(point), m_index(index) {}

    uint32_t GetIndex() const { return m_index; } // among the hot points of the same object

protected:
    void OnDraw(VOxGraphicsContext*, VOxPrimAttrCtx*) override {}

private:
    uint32_t m_index;
};
