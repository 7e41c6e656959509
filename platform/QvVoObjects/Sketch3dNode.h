// Shows a space sketch in the scene, in the coordinates of the part.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/Sketch3d.h"

#include <unordered_map>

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

class J4xSketch3dNode : public VOxDisplayListNode
{
    TQU_META(J4xSketch3dNode)

public:
    explicit J4xSketch3dNode(const TQuRef<KYxSketch3d>& sketch) : m_sketch(sketch) {}

    const TQuRef<KYxSketch3d>& GetSketch() const { return m_sketch; }
    void Update(); // shows the sketch as it is now

    // Adds what shows an object of the sketch to the display list, until the next update. An item without a model proxy
    // of its own can't be picked, unless it is a list of those that can.
    void Show(const TQuRef<KYxNode>& object, const TQuRef<VOxDisplayListItem>& item);
    TQuRef<VOxDisplayListItem> LookUp(const TQuRef<KYxNode>& object); // that shows it; empty when none does

    // The handles of a spline show only when they are asked for.
    void AddSplineHandlesToDisplayList(const TQuRef<KYxSpline3>& spline);
    void RemoveSplineHandlesFromDisplayList();

private:
    void ShowGeometry(const TQuRef<KYxGeometry3>& geometry);
    bool HidesAsHandle(const KYxGeometry3& geometry) const;

    TQuRef<KYxSketch3d> m_sketch;
    std::unordered_map<TQuRef<KYxNode>, uint32_t> m_items; // the number of the first that shows an object
    uint32_t m_lastItem = 0;
    std::vector<TQuRef<KYxSpline3>> m_withHandles;
};
