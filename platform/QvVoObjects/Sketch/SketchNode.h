// Shows a plane sketch in the scene. The node's matrix places the sketch's coordinates in the part.
#pragma once

#include "QvVoObjects/Sketch/SketchNodeBase.h"
#include "VOData/PrimAttr.h"
#include "ky/Sketch/SketchOccGeom.h"
#include "ky/Sketch/Spline2.h"

#include <set>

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

class WUxSketchNode : public QVxSketchNodeBase
{
    TQU_META(WUxSketchNode)

public:
    explicit WUxSketchNode(const TQuRef<KYxPlanarSketch>& sketch) : QVxSketchNodeBase(sketch), m_sketch(sketch) {}

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }
    void Update() override;
    bool IsEdited() const override { return m_sketch->HasState(KYxPlanarSketch::Edited); }
    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

    // Whether a solid stands on the curve or block, and is seen in its place: by all but those who work on the part.
    bool IsSolidInstead(const VOxScenePath& path, const TQuRef<KYxGeometry2>& geometry) const
    {
        return m_outlines.contains(geometry) && IsSolidInstead(path);
    }

private:
    class WithoutOutlines;

    bool IsSolidInstead(const VOxScenePath& path) const;
    void FindOutlines();
    void ShowGeometry(const TQuRef<KYxGeometry2>& geometry);
    bool HidesAsHandle(const KYxGeometry2& geometry) const;

    TQuRef<KYxPlanarSketch> m_sketch;
    std::set<TQuRef<KYxGeometry2>> m_outlines; // of solids, with the points on them and on no line
    const SmartPtr<VOxVisibilityPrimAttr> m_outlineVisibility = MakeCounted<VOxVisibilityPrimAttr>(true);
};

// Shows an instance of a sketch inside the sketch around it.
class WUxSketchInstanceNode : public VOxGroupNode
{
    TQU_META(WUxSketchInstanceNode)

public:
    virtual TQuRef<KYxSketchInstance2> GetLogical() const = 0;
};
