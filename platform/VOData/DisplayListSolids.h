// Small round solids: grips, arrowheads and axes.
#pragma once

#include "VOData/DisplayListItems.h"

class VOxDisplayListSphere : public VOxDisplayListMesh
{
    TQU_META(VOxDisplayListSphere)

public:
    VOxDisplayListSphere(const PkGePoint3d& center, double radius, int level = 4); // higher levels are rounder
};

// A cone around an axis: tip and base lie so far from the origin along it.
class VOxDisplayListCone : public VOxDisplayListMesh
{
    TQU_META(VOxDisplayListCone)

public:
    VOxDisplayListCone(const PkGePoint3d& origin, const PkGeVector3d& axis, double tip, double base, double radius)
        : VOxDisplayListCone(origin, axis, tip, base, radius, 24)
    {
    }

protected:
    VOxDisplayListCone(const PkGePoint3d& origin, const PkGeVector3d& axis, double tip, double base, double radius,
                       int segments);
};

class VOxDisplayListRefinedCone : public VOxDisplayListCone
{
    TQU_META(VOxDisplayListRefinedCone)

public:
    VOxDisplayListRefinedCone(const PkGePoint3d& origin, const PkGeVector3d& axis, double tip, double base,
                              double radius, int segments)
        : VOxDisplayListCone(origin, axis, tip, base, radius, segments)
    {
    }
};

class VOxDisplayListCylinder : public VOxDisplayListMesh
{
    TQU_META(VOxDisplayListCylinder)

public:
    VOxDisplayListCylinder(const PkGePoint3d& origin, const PkGeVector3d& axis, double start, double end, double radius,
                           int segments = 24);
};
