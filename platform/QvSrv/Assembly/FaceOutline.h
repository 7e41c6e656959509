// Points around a flat face. They tell whether two faces that lie in one plane meet there.
#pragma once

#include "pkge232/Geometry3d.h"

#include <vector>

struct KYxWorkReference;

struct QVxFaceOutline
{
    std::vector<PkGePoint3d> points{}; // none of a plane without bounds

    // In the coordinates of the component that has the reference.
    static QVxFaceOutline Find(const KYxWorkReference& reference);
    QVxFaceOutline TransformedBy(const PkGeMatrix3d& matrix) const;
    // Seen along the way, a unit vector, one ends before the other begins.
    bool IsApartFrom(const QVxFaceOutline& other, const PkGeVector3d& way) const;
    // How far it has to go that way, or back below 0, until the shorter one lies on the longer one.
    double GetWayOnto(const QVxFaceOutline& other, const PkGeVector3d& way) const;
};
