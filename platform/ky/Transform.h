// Where something stands on a plane of the model: its origin there, and how far it is turned.
#pragma once

#include "WyKernel/Node.h"
#include "pkge232/Curves3d.h"

class KYxTransform : public KYxNode
{
    TQU_META(KYxTransform)

public:
    KYxTransform();

    // In the coordinates of the plane, whose own origin is that of the component.
    const PkGePoint2d& GetOrigin() const { return m_origin; }
    double GetAngle() const { return m_angle; }
    void SetPlace(const PkGePoint2d& origin, double angle); // what stands there follows with the next update

    // The plane has moved, or is another one.
    void Follow(const PkGePlane& plane);
    PkGePlane GetPlane() const { return {m_base, m_x, m_y}; }

    // From the coordinates of what stands there to those of the component, or the other way.
    PkGeMatrix3d GetTransform(bool isInverted = false) const;

private:
    TQuValue<PkGePoint2d> m_origin{this, {}, "origin"};
    TQuValue<double> m_angle{this, 0, "angle"};
    TQuValue<PkGePoint3d> m_base{this, {}, "base"};
    TQuValue<PkGeVector3d> m_x{this, PkGeVector3d::kXAxis, "x"};
    TQuValue<PkGeVector3d> m_y{this, PkGeVector3d::kYAxis, "y"};
};
