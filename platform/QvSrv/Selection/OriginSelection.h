// Selections of faces, edges, sketch geometry, work planes and axes that say where something can be placed on them: at
// an origin, which may lie on one of the points that the geometry has.
#pragma once

#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"

// Points and directions are in the coordinates of the picked node.
class QVxOriginSelectionInterface
{
public:
    virtual ~QVxOriginSelectionInterface() = default;

    virtual PkGeMatrix3d NetMatrix() const = 0;                                      // to the coordinates of the scene
    virtual VYxENTITY Entity() const { return {}; }                                  // of a body
    virtual std::unique_ptr<PkGeEntity3d> SketchGeometry() const { return nullptr; } // a point or curve
    virtual bool HasOrigin() const = 0;                                              // false once its geometry is gone
    virtual PkGeVector3d Direction() const = 0; // away from the face, or along the edge or axis
    virtual std::vector<PkGePoint3d> SnapPoints() const { return {}; }

    PkGePoint3d Origin() const { return m_pickPoint.value_or(GetFreePoint()); }
    const std::optional<PkGePoint3d>& PickPoint() const { return m_pickPoint; } // none: it is where the cursor was
    void SetPickPoint(const PkGePoint3d& point) { m_pickPoint = point; }
    void ResetPickPoint() { m_pickPoint.reset(); }

    // What the origin turns about, where that is another point.
    bool HasAxisPoint() const { return m_axisPoint.has_value(); }
    const std::optional<PkGePoint3d>& AxisPoint() const { return m_axisPoint; }
    void SetAxisPoint(const PkGePoint3d& point) { m_axisPoint = point; }

    // What shows of it while it is highlighted or selected.
    void SetDrawGeometry(bool draw) { m_drawsGeometry = draw; }
    void SetDrawSnapPoints(bool draw) { m_drawsSnapPoints = draw; }
    void SetDrawOriginGlyph(bool draw) { m_drawsGlyph = draw; }
    void SetDrawOriginPoint(bool draw) { m_drawsPoint = draw; }
    void SetDrawNothing() { m_drawsGeometry = m_drawsSnapPoints = m_drawsGlyph = m_drawsPoint = false; }

protected:
    virtual PkGePoint3d GetFreePoint() const = 0; // where it was picked

    bool DrawsGeometry() const { return m_drawsGeometry; }
    void DrawOrigin(VOxGraphicsContext* context) const;
    bool HasSameOrigin(const SmartPtr<VOxSelection>& other) const;

private:
    std::optional<PkGePoint3d> m_pickPoint, m_axisPoint;
    bool m_drawsGeometry = true;
    bool m_drawsSnapPoints = false;
    bool m_drawsGlyph = false;
    bool m_drawsPoint = false;
};

class QVxOriginFaceSelectionBase : public QIxFaceSelectionBase, public QVxOriginSelectionInterface
{
    DECLARE_SELECTION(QIxFaceSelectionBase)

public:
    PkGeMatrix3d NetMatrix() const override { return NetXform(); }
    VYxENTITY Entity() const override { return GetEntity(); }
    bool HasOrigin() const override { return GetDLEntity() != nullptr; }
    PkGeVector3d Direction() const override;              // of a face that turns about an axis: along that
    std::vector<PkGePoint3d> SnapPoints() const override; // the middle of the face, and the points of its edges

    using QIxFaceSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

protected:
    using QIxFaceSelectionBase::QIxFaceSelectionBase;
    PkGePoint3d GetFreePoint() const override { return ClosestPoint(); }
};

class QVxOriginFaceSelection : public QVxOriginFaceSelectionBase
{
    DECLARE_SELECTION(QVxOriginFaceSelectionBase)

public:
    QVxOriginFaceSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : QVxOriginFaceSelectionBase(node, face, path, point)
    {
    }
};

class QVxTweakFaceSelection : public QVxOriginFaceSelectionBase
{
    DECLARE_SELECTION(QVxOriginFaceSelectionBase)

public:
    QVxTweakFaceSelection(const TQuRef<QIxBodyNode>& node, const VYxFACE& face, const VOxScenePath& path,
                          const PkGePoint3d& point)
        : QVxOriginFaceSelectionBase(node, face, path, point)
    {
    }
};

class QVxOriginEdgeSelectionBase : public QIxEdgeSelectionBase, public QVxOriginSelectionInterface
{
    DECLARE_SELECTION(QIxEdgeSelectionBase)

public:
    PkGeMatrix3d NetMatrix() const override { return NetXform(); }
    VYxENTITY Entity() const override { return GetEntity(); }
    bool HasOrigin() const override { return GetDLEntity() != nullptr; }
    PkGeVector3d Direction() const override;              // of a round edge: about which it turns
    std::vector<PkGePoint3d> SnapPoints() const override; // its ends and its middle; of a round edge its centre too

    using QIxEdgeSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

protected:
    using QIxEdgeSelectionBase::QIxEdgeSelectionBase;
    PkGePoint3d GetFreePoint() const override { return ClosestPoint(); }
};

class QVxOriginEdgeSelection : public QVxOriginEdgeSelectionBase
{
    DECLARE_SELECTION(QVxOriginEdgeSelectionBase)

public:
    QVxOriginEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                           const PkGePoint3d& point)
        : QVxOriginEdgeSelectionBase(node, edge, path, point)
    {
    }
};

class QVxTweakEdgeSelection : public QVxOriginEdgeSelectionBase
{
    DECLARE_SELECTION(QVxOriginEdgeSelectionBase)

public:
    QVxTweakEdgeSelection(const TQuRef<QIxBodyNode>& node, const VYxEDGE& edge, const VOxScenePath& path,
                          const PkGePoint3d& point)
        : QVxOriginEdgeSelectionBase(node, edge, path, point)
    {
    }
};

// Made by inference engines that know what an origin in a sketch is good for.
class WUxOriginSketchGeomSelectionBase : public WUxSketchGeomSelection, public QVxOriginSelectionInterface
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    WUxOriginSketchGeomSelectionBase(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& geometry,
                                     const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchGeomSelection(sketch, geometry, path, point)
    {
    }

    PkGeMatrix3d NetMatrix() const override { return NetXform(); }
    std::unique_ptr<PkGeEntity3d> SketchGeometry() const override;
    bool HasOrigin() const override { return GetGeometry() != nullptr; }
    PkGeVector3d Direction() const override { return PkGeVector3d::kZAxis; } // of the sketch
    std::vector<PkGePoint3d> SnapPoints() const override;

    using WUxSketchGeomSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

protected:
    PkGePoint3d GetFreePoint() const override { return ClosestPoint(); }
};

// A work plane or axis that gives a direction.
class QVxWorkGeomVectorSelection : public QVxWorkFeatureSelection, public QVxOriginSelectionInterface
{
    DECLARE_SELECTION(QVxWorkFeatureSelection)

public:
    const PkGeVector3d& GetVector() const { return m_vector; } // in the coordinates of the component
    void SetVector(const PkGeVector3d& vector) { m_vector = vector; }

    PkGeMatrix3d NetMatrix() const override { return NetXform(); }
    bool HasOrigin() const override { return GetSceneNode() != nullptr; }
    PkGeVector3d Direction() const override { return NetXform().inverse() * (GetOccNetXForm() * m_vector); }

    using QVxWorkFeatureSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;

protected:
    using QVxWorkFeatureSelection::QVxWorkFeatureSelection;
    PkGePoint3d GetFreePoint() const override { return ClosestPoint(); }

private:
    PkGeVector3d m_vector;
};

class QVxWorkPlaneNormalSelection : public QVxWorkGeomVectorSelection
{
    DECLARE_SELECTION(QVxWorkGeomVectorSelection)

public:
    QVxWorkPlaneNormalSelection(const SmartPtr<QVxWorkplaneProxy>& proxy, const VOxScenePath& path,
                                const PkGePoint3d& point)
        : QVxWorkGeomVectorSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxPlane>& GetWorkplane() const { return m_proxy->GetFeature(); }
    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkplane(); }

private:
    SmartPtr<QVxWorkplaneProxy> m_proxy;
};

class QVxWorkAxisVectorSelection : public QVxWorkGeomVectorSelection
{
    DECLARE_SELECTION(QVxWorkGeomVectorSelection)

public:
    QVxWorkAxisVectorSelection(const SmartPtr<QVxWorkaxisProxy>& proxy, const VOxScenePath& path,
                               const PkGePoint3d& point)
        : QVxWorkGeomVectorSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxLine3>& GetWorkaxis() const { return m_proxy->GetFeature(); }
    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkaxis(); }

private:
    SmartPtr<QVxWorkaxisProxy> m_proxy;
};
