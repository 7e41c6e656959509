// Selections of what space sketches hold.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"

class J4xSketch3dSelection : public QVxSketchSelectionBase
{
    DECLARE_SELECTION(QVxSketchSelectionBase)

public:
    const TQuRef<KYxSketch3d>& GetSketch3d() const { return m_sketch; }
    bool IsOnActiveSketch() const; // it is being edited

protected:
    // The path ends with the node of the sketch.
    J4xSketch3dSelection(const TQuRef<KYxSketch3d>& sketch, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxSketchSelectionBase(path, point), m_sketch(sketch)
    {
    }

private:
    // May be null, for example when a cached item has no sketch node as its source.
    TQuRef<KYxSketch3d> m_sketch;
};

// A whole sketch.
class J4xSketch3dObjectSelection : public J4xSketch3dSelection
{
    DECLARE_SELECTION(J4xSketch3dSelection)

public:
    J4xSketch3dObjectSelection(const TQuRef<KYxSketch3d>& sketch, const VOxScenePath& path, const PkGePoint3d& point,
                               bool isInEditOnly = false)
        : J4xSketch3dSelection(sketch, path, point), m_isInEditOnly(isInEditOnly)
    {
    }

    // This class only stores the answer given at construction; whoever selects has to ask for it.
    bool IsInEditOnly() const { return m_isInEditOnly; } // it can be selected only while it is edited

    TQuRef<KYxNode> GetNode() const override { return GetSketch3d(); }
    // A sketch can't be deleted from under its own editing. Its points and curves follow the
    // opposite rule and need the sketch to be edited.
    bool CanDelete() const override { return !IsOnActiveSketch() && J4xSketch3dSelection::CanDelete(); }

protected:
    bool IsWholeStep() const override { return true; }

private:
    bool m_isInEditOnly;
};

// Points and curves.
class J4xSketch3dGeomSelection : public J4xSketch3dSelection
{
    DECLARE_SELECTION(J4xSketch3dSelection)

public:
    const TQuRef<KYxGeometry3>& GetGeometry() const { return m_geometry; }

    // Null when there is no geometry, as for the middle of a curve picked in stored graphics.
    TQuRef<KYxNode> GetNode() const override { return m_geometry; }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;
    bool CanDelete() const override // while the sketch is edited
    {
        // The null test has to stay first, since the later terms use the geometry. Being edited
        // isn't enough: geometry that the user may not delete, or that is flagged as Kept, is
        // refused too.
        return m_geometry && IsOnActiveSketch() && !m_geometry->IsNonUserDeletable() &&
               !m_geometry->IsGeomFlagOn(KYxGeometry3::Kept);
    }

protected:
    J4xSketch3dGeomSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<KYxGeometry3>& geometry,
                             const VOxScenePath& path, const PkGePoint3d& point)
        : J4xSketch3dSelection(sketch, path, point), m_geometry(geometry)
    {
    }

private:
    // For places on a curve this is the curve itself, not the place, which has no object of its
    // own.
    TQuRef<KYxGeometry3> m_geometry;
};

class J4xPointSelection : public J4xSketch3dGeomSelection
{
    DECLARE_SELECTION(J4xSketch3dGeomSelection)

public:
    // The point is the sketch's object, while the place is where it was picked; the two needn't
    // coincide.
    J4xPointSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<KYxPoint3>& point, const VOxScenePath& path,
                      const PkGePoint3d& place)
        : J4xSketch3dGeomSelection(sketch, point, path, place)
    {
    }

    // Null when no point was given; callers such as the cached selections use that to tell a
    // midpoint from a real point.
    TQuRef<KYxPoint3> GetPoint() const { return TQuRefCast<KYxPoint3>(GetGeometry()); }
};

class J4xCurveSelection : public J4xSketch3dGeomSelection
{
    DECLARE_SELECTION(J4xSketch3dGeomSelection)

public:
    J4xCurveSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<KYxCurve3>& curve, const VOxScenePath& path,
                      const PkGePoint3d& point)
        : J4xSketch3dGeomSelection(sketch, curve, path, point)
    {
    }

    // Null when the curve isn't known, as when a cached selection is made from a type alone.
    TQuRef<KYxCurve3> GetCurve() const { return TQuRefCast<KYxCurve3>(GetGeometry()); }
};

// The place on the curve where it was picked.
class J4xCurvePointSelection : public J4xSketch3dGeomSelection
{
    DECLARE_SELECTION(J4xSketch3dGeomSelection)

public:
    J4xCurvePointSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<KYxCurve3>& curve, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : J4xSketch3dGeomSelection(sketch, curve, path, point)
    {
    }

    TQuRef<KYxCurve3> GetCurve() const { return TQuRefCast<KYxCurve3>(GetGeometry()); }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the place
    // The geometry held is the whole curve, so the inherited rule could allow that curve to be
    // deleted when only a place on it is selected.
    bool CanDelete() const override { return false; }
};

// Holds the curve and finds the middle when it is needed. GetNode therefore gives the curve, and
// the point passed in is only where the pick was, which needn't be the middle.
class J4xMidPointSelection : public J4xSketch3dGeomSelection
{
    DECLARE_SELECTION(J4xSketch3dGeomSelection)

public:
    J4xMidPointSelection(const TQuRef<KYxSketch3d>& sketch, const TQuRef<KYxCurve3>& curve, const VOxScenePath& path,
                         const PkGePoint3d& point)
        : J4xSketch3dGeomSelection(sketch, curve, path, point)
    {
    }

    TQuRef<KYxCurve3> GetCurve() const { return TQuRefCast<KYxCurve3>(GetGeometry()); }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the middle of the curve
    // Refused for the same reason as for a place on a curve: deleting would concern the curve.
    bool CanDelete() const override { return false; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};
