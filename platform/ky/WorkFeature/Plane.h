// A work plane. It has no end, but is shown as a rectangle.
#pragma once

#include "ky/Sketch3d/Geometry3.h"
#include "pkge232/BBox.h"

class KYxPlane : public KYxGeometry3
{
    TQU_META(KYxPlane)

public:
    KYxPlane();

    PkGePlane GetPlane() const;
    std::unique_ptr<PkGeEntity3d> GetGeometry() const override;
    std::wstring Describe() const override;

    void Flip();             // to the other side
    bool IsReversed() const; // by that, or because the plane from which it has its distance is

    // The rectangle, in the plane's own coordinates: as the user left it, otherwise around the part.
    void GetExtent(PkGePoint3d& lowerLeft, PkGePoint3d& upperRight) const;
    void SetExtent(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight);
    BBox GetBoundingBox() const; // of the rectangle, in the part

    // Opposite corners of the rectangle that a box covers on a plane, in the plane's coordinates. The margin is a part
    // of the rectangle's size, added on each side. An empty box counts as one of 2 cm about the plane's origin.
    static void Fit(const BBox& box, const PkGePlane& plane, double margin, PkGePoint3d& lowerLeft,
                    PkGePoint3d& upperRight);

protected:
    bool SetGeometry(const PkGeEntity3d& geometry) override;

private:
    TQuValue<PkGePoint3d> m_origin{this, {}, "origin"};
    TQuValue<PkGeVector3d> m_normal{this, {0, 0, 1}, "normal"};
    TQuValue<bool> m_isFlipped{this, false, "isFlipped"};
    TQuValue<PkGePoint3d> m_lowerLeft{this, {}, "lowerLeft"};
    TQuValue<PkGePoint3d> m_upperRight{this, {}, "upperRight"};
};
