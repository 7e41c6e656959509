// Shows a plane sketch in the scene. The node's matrix places the sketch's coordinates in the part.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/SketchOccGeom.h"
#include "ky/Spline2.h"

#include <unordered_map>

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
    bool IsEllipticalArc() const { return m_curve && m_curve->GetGeometryType() == KYxCurve2::EllipticArc; }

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

    // Adds what shows an object of the sketch to the display list, until the next update. An item without a model proxy
    // of its own can't be picked, unless it is a list of those that can.
    void Show(const TQuRef<KYxNode>& object, const TQuRef<VOxDisplayListItem>& item);
    std::vector<TQuRef<VOxDisplayListItem>> GetItems(const TQuRef<KYxNode>& object); // that show it

    // The handles of a spline show only when they are asked for.
    void AddSplineHandlesToDisplayList(const TQuRef<KYxSpline2>& spline);
    void RemoveSplineHandlesFromDisplayList();

private:
    void ShowGeometry(const TQuRef<KYxGeometry2>& geometry);
    bool HidesAsHandle(const KYxGeometry2& geometry) const;

    TQuRef<KYxPlanarSketch> m_sketch;
    std::unordered_map<TQuRef<KYxNode>, std::vector<uint32_t>> m_items; // the numbers of those that show an object
    uint32_t m_lastItem = 0;
    std::vector<TQuRef<KYxSpline2>> m_withHandles;
};

// Shows an instance of a sketch inside the sketch around it.
class WUxSketchInstanceNode : public VOxGroupNode
{
    TQU_META(WUxSketchInstanceNode)

public:
    virtual TQuRef<KYxSketchInstance2> GetLogical() const = 0;
};
