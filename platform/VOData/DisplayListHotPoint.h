// A point that can be picked, but is only seen when it is highlighted.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListHotPoint : public VOxDisplayListPoint
{
    TQU_META(VOxDisplayListHotPoint)

public:
    using VOxDisplayListPoint::VOxDisplayListPoint;

protected:
    void OnDraw(VOxGraphicsContext*, VOxPrimAttrCtx*) override {}
};
