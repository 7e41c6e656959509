// Where faces of a body meet: at a straight edge or in a corner. It tells on which side the body is.
#pragma once

#include "pkge232/Geometry3d.h"

#include <vector>

struct KYxWorkReference;

struct QVxBodyCorner
{
    std::vector<PkGeVector3d> normals{}; // of these faces; none for what is no edge or corner
    bool isHollow = false;               // the body is all around but for what is between the faces

    // At that point of the edge, or at the corner itself.
    static QVxBodyCorner Find(const KYxWorkReference& reference, const PkGePoint3d& point);
    QVxBodyCorner TransformedBy(const PkGeMatrix3d& matrix) const;
    // Whether one of two bodies lies in the other one when both have their corner at the same place.
    bool Overlaps(const QVxBodyCorner& other) const;

private:
    PkGeVector3d GetMiddle() const; // of the body, seen from here
    bool HasBodyAt(const PkGeVector3d& way) const;
};
