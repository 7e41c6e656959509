// Shows a plane sketch in the scene. The node's matrix places the sketch's coordinates in the part.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/PlanarSketch.h"

// Lead from what is drawn to the object of the sketch.
class QVxPoint2ModelProxy : public VOxModelProxy
{
public:
    explicit QVxPoint2ModelProxy(const TQuRef<KYxPoint2>& point) : m_point(point) {}

    const TQuRef<KYxPoint2>& GetPoint() const { return m_point; }

private:
    TQuRef<KYxPoint2> m_point;
};

class QVxCurve2ModelProxy : public VOxModelProxy
{
public:
    explicit QVxCurve2ModelProxy(const TQuRef<KYxCurve2>& curve) : m_curve(curve) {}

    const TQuRef<KYxCurve2>& GetCurve() const { return m_curve; }

private:
    TQuRef<KYxCurve2> m_curve;
};

class WUxSketchNode : public VOxDisplayListNode
{
    TQU_META(WUxSketchNode)

public:
    explicit WUxSketchNode(const TQuRef<KYxPlanarSketch>& sketch) : m_sketch(sketch) {}

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }
    void Update(); // shows the sketch as it is now

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};
