// Shows a space sketch in the scene, in the coordinates of the part.
#pragma once

#include "QvVoObjects/Sketch/SketchNodeBase.h"
#include "ky/Sketch3d/Sketch3d.h"

// Lead from what is drawn to the object of the sketch.
class J4xPoint3ModelProxy : public VOxModelProxy
{
public:
    explicit J4xPoint3ModelProxy(const TQuRef<KYxPoint3>& point) : m_point(point) {}

    const TQuRef<KYxPoint3>& GetPoint() const { return m_point; }

private:
    TQuRef<KYxPoint3> m_point;
};

class J4xCurve3ModelProxy : public VOxModelProxy
{
public:
    explicit J4xCurve3ModelProxy(const TQuRef<KYxCurve3>& curve) : m_curve(curve) {}

    const TQuRef<KYxCurve3>& GetCurve() const { return m_curve; }

private:
    TQuRef<KYxCurve3> m_curve;
};

class J4xSketch3dNode : public QVxSketchNodeBase
{
    TQU_META(J4xSketch3dNode)

public:
    explicit J4xSketch3dNode(const TQuRef<KYxSketch3d>& sketch) : QVxSketchNodeBase(sketch), m_sketch(sketch) {}

    const TQuRef<KYxSketch3d>& GetSketch() const { return m_sketch; }
    void Update() override;
    bool IsEdited() const override { return m_sketch->HasState(KYxSketch3d::Edited); }

private:
    void ShowGeometry(const TQuRef<KYxGeometry3>& geometry);
    bool HidesAsHandle(const KYxGeometry3& geometry) const;

    TQuRef<KYxSketch3d> m_sketch;
};
