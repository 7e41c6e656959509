// Finds the model point that the navigation tool turns about or zooms to.
#pragma once

#include "pkge232/Geometry3d.h"

class VOxSceneView;

class VOxZorloNavToolSelector
{
public:
    virtual ~VOxZorloNavToolSelector() = default;

    // The nearest point on the ray; false, and the point is left alone, when there is none.
    virtual bool Select(VOxSceneView* view, const PkGePoint3d& start, const PkGeVector3d& direction,
                        PkGePoint3d& found) = 0;
    virtual void InitFilters() = 0;
};
