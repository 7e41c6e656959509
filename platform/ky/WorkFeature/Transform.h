// Where something stands on a plane of the model: its origin there, and how far it is turned.
#pragma once

#include "ky/WorkFeature/WorkReference.h"
#include "pkge232/Geometry2d.h"

class KYxTransform : public KYxNode
{
    TQU_META(KYxTransform)

public:
    KYxTransform();

    // In the coordinates of the plane. Their origin is that of the component, or of the sketch beside which it stands.
    const PkGePoint2d& GetOrigin() const { return m_origin; }
    double GetAngle() const { return m_angle; }
    void SetPlace(const PkGePoint2d& origin, double angle); // what stands there follows with the next update

    // What stands on a solid that was made from a sketch goes with that. Empty: it goes with nothing.
    TQuRef<KYxNode> GetNeighbour() const { return m_neighbour; }
    void SetNeighbour(const TQuRef<KYxNode>& sketch);
    void OnNeighbourMoved() { TellDependents(); }
    // It goes with the point, which is brought onto the plane.
    const KYxWorkReference& GetPoint() const { return m_point; }
    void SetPoint(const KYxWorkReference& point);

    // The plane has moved, or is another one. What stands there says which geometry comes before it.
    void Follow(const PkGePlane& plane, const KYxFeature* before = nullptr);
    PkGePlane GetPlane() const { return {m_base, m_x, m_y}; }

    // From the coordinates of what stands there to those of the component, or the other way.
    PkGeMatrix3d GetTransform(bool isInverted = false) const;

private:
    void OnDependencyChanged() override { TellDependents(); }

    TQuValue<PkGePoint2d> m_origin{this, {}, "origin"};
    TQuValue<double> m_angle{this, 0, "angle"};
    TQuValue<TQuRef<KYxNode>> m_neighbour{this, {}, "neighbour"};
    TQuValue<KYxWorkReference> m_point{this, {}, "point"};
    TQuValue<PkGePoint3d> m_base{this, {}, "base"};
    TQuValue<PkGeVector3d> m_x{this, PkGeVector3d::kXAxis, "x"};
    TQuValue<PkGeVector3d> m_y{this, PkGeVector3d::kYAxis, "y"};
};
