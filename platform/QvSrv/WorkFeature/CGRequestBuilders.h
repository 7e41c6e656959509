// The builders for all ways of making a work feature from the geometry of parts and from other work features.
#pragma once

#include "QvSrv/WorkFeature/CGRequestBuilder.h"

// Picks one geometry for each input of a method, in any order.
class QVxCGMethodReqBuilder : public QVxCGRequestBuilder
{
    DECLARE_DYNAMIC(QVxCGMethodReqBuilder)

public:
    std::wstring GetWorkFeatureName() const override;
    SelectionUsability CanUseSelection(const SmartPtr<ZOxSelection>& selection, const SmartPtr<ZOxSelectionSet>& picks,
                                       const Geometry& geometry) const override;
    std::unique_ptr<QVxCGRequestPackage> BuildRequest(const SmartPtr<ZOxSelectionSet>& picks) const override;
    std::unique_ptr<QVxCGRequestPackage> BuildEditRequest(const TQuRef<KYxNode>& workFeature,
                                                          const TQuRef<KYxFeature>& rolledTo,
                                                          const SmartPtr<ZOxSelectionSet>& picks) const override;
    std::unique_ptr<PkGeEntity3d> BuildRep(const SmartPtr<ZOxSelectionSet>& picks) const override;
    BBox BuildRepBBox(const SmartPtr<ZOxSelectionSet>& picks) const override;
    uint32_t FindSolution(const SmartPtr<ZOxSelectionSet>& picks) const override;

protected:
    explicit QVxCGMethodReqBuilder(KYxWorkMethod method) : m_method(method) {}

    struct Pick
    {
        SmartPtr<ZOxSelection> selection;
        QVxCGInputPlace place;
        Geometry geometry; // one entity, and of a loop all its curves; in the coordinates of the edited component
    };

    virtual bool IsInput(const SmartPtr<ZOxSelection>& selection) const;
    virtual double GetValue() const { return 0; } // the distance or angle of the preview
    virtual std::wstring GetValueText() const { return {}; }
    // Which of the method's results is meant: the one next to where a curved thing was picked.
    virtual uint32_t ChooseSolution(const std::vector<Pick>& picks, const Geometry& results) const;

    // Empty when one is no input. The geometry of the first ones may be known already.
    std::vector<Pick> GetPicks(const SmartPtr<ZOxSelectionSet>& selections, const Geometry& known = {}) const;

private:
    std::unique_ptr<PkGeEntity3d> Solve(const std::vector<Pick>& picks, uint32_t& solution) const;

    KYxWorkMethod m_method;
};

#define QVX_CG_BUILDER(Class, method)                                                                                  \
    class Class : public QVxCGMethodReqBuilder                                                                         \
    {                                                                                                                  \
        DECLARE_DYNCREATE(Class)                                                                                       \
    public:                                                                                                            \
        Class() : QVxCGMethodReqBuilder(KYxWorkMethod::method) {}                                                      \
    }

// Takes only some kinds of selections.
#define QVX_CG_PICK_BUILDER(Class, method)                                                                             \
    class Class : public QVxCGMethodReqBuilder                                                                         \
    {                                                                                                                  \
        DECLARE_DYNCREATE(Class)                                                                                       \
    public:                                                                                                            \
        Class() : QVxCGMethodReqBuilder(KYxWorkMethod::method) {}                                                      \
                                                                                                                       \
    protected:                                                                                                         \
        bool IsInput(const SmartPtr<ZOxSelection>& selection) const override;                                          \
    }

// --- Axes
QVX_CG_BUILDER(TwoPointAxisReqBuilder, AxisThroughPoints);
QVX_CG_BUILDER(TwoPlaneAxisReqBuilder, AxisOfPlanes);
QVX_CG_BUILDER(RevolvedFaceAxisReqBuilder, AxisOfSurface);
QVX_CG_BUILDER(PointPlaneAxisReqBuilder, AxisNormalToPlane);
QVX_CG_BUILDER(PointSurfaceAxisReqBuilder, AxisNormalToSurface);
QVX_CG_BUILDER(LinePlaneAxisReqBuilder, AxisProjected);
QVX_CG_BUILDER(LoopCenterAxisReqBuilder, AxisOfCurve);
QVX_CG_BUILDER(PointLineAxisReqBuilder, AxisParallelThrough);

QVX_CG_PICK_BUILDER(LinearEdgeAxisReqBuilder, AxisOnLine);
QVX_CG_PICK_BUILDER(LinearCurveAxisReqBuilder, AxisOnLine);   // of a plane sketch
QVX_CG_PICK_BUILDER(LinearCurve3dAxisReqBuilder, AxisOnLine); // of a space sketch

// --- Planes
QVX_CG_BUILDER(ThreePointPlaneReqBuilder, PlaneThroughPoints);
QVX_CG_BUILDER(TwoLinePlaneReqBuilder, PlaneThroughLines);
QVX_CG_BUILDER(PointLinePlaneReqBuilder, PlaneNormalToLine);
QVX_CG_BUILDER(PointPlanePlaneReqBuilder, PlaneParallelThrough);
QVX_CG_BUILDER(PlaneSurfacePlaneReqBuilder, PlaneTangentParallel);
QVX_CG_BUILDER(LineSurfacePlaneReqBuilder, PlaneTangentThroughLine);
QVX_CG_BUILDER(PointCurvePlaneReqBuilder, PlaneNormalToCurve);
QVX_CG_BUILDER(PointSurfacePlaneReqBuilder, PlaneTangentThroughPoint);
QVX_CG_BUILDER(TorusMidPlaneReqBuilder, PlaneOfTorus);

class TwoPlanePlaneReqBuilder : public QVxCGMethodReqBuilder
{
    DECLARE_DYNCREATE(TwoPlanePlaneReqBuilder)

public:
    TwoPlanePlaneReqBuilder() : QVxCGMethodReqBuilder(KYxWorkMethod::PlaneMidway) {}

protected:
    uint32_t ChooseSolution(const std::vector<Pick>& picks, const Geometry& results) const override;
};

// Takes a face or work plane. The distance is typed or dragged then, and the request is one of those with a distance;
// what this builder makes itself lies on the picked plane.
class PlanarFacePlaneReqBuilder : public QVxCGMethodReqBuilder
{
    DECLARE_DYNCREATE(PlanarFacePlaneReqBuilder)

public:
    PlanarFacePlaneReqBuilder() : QVxCGMethodReqBuilder(KYxWorkMethod::PlaneOffset) {}

protected:
    std::wstring GetValueText() const override { return L"0"; }
};

QVX_CG_PICK_BUILDER(PointCloudPlaneReqBuilder, PlaneOnPlane);

class LinePlanePlaneReqBuilder : public QVxCGMethodReqBuilder
{
    DECLARE_DYNCREATE(LinePlanePlaneReqBuilder)

public:
    LinePlanePlaneReqBuilder() : QVxCGMethodReqBuilder(KYxWorkMethod::PlaneAtAngle) {}

    void SetAngleStr(const std::wstring& text) { m_angleText = text; } // of the request
    void SetAngle(double angle) { m_angle = angle; }                   // of the preview
    // To which side the picked plane looks; the preview then looks to the same one. The null vector: as it was picked.
    void SetReferenceNormal(const PkGeVector3d& normal) { m_referenceNormal = normal; }
    void SetReversed(bool isReversed) { m_isReversed = isReversed; } // turns the other way

    std::unique_ptr<PkGeEntity3d> BuildRep(const SmartPtr<ZOxSelectionSet>& picks) const override;

    // --- For other modules
    double GetAngle() const { return m_angle; }

protected:
    double GetValue() const override { return m_angle; }
    std::wstring GetValueText() const override;
    uint32_t ChooseSolution(const std::vector<Pick>& picks, const Geometry& results) const override;

private:
    std::wstring m_angleText;
    double m_angle = 1.5707963267948966;
    PkGeVector3d m_referenceNormal;
    bool m_isReversed = false;
};

// --- Points
QVX_CG_BUILDER(ThreePlanePointReqBuilder, PointOfPlanes);
QVX_CG_BUILDER(LineSurfacePointReqBuilder, PointOnSurface);
QVX_CG_BUILDER(TwoLinePointReqBuilder, PointOfLines);
QVX_CG_BUILDER(CurvePlanePointReqBuilder, PointOfCurveAndPlane);
QVX_CG_BUILDER(TorusCenterPointReqBuilder, PointOfTorus);
QVX_CG_BUILDER(SphereCenterPointReqBuilder, PointOfSphere);

QVX_CG_PICK_BUILDER(VertexPointReqBuilder, PointOnPoint);
QVX_CG_PICK_BUILDER(EdgeMidpointPointReqBuilder, PointOnPoint);
QVX_CG_PICK_BUILDER(SketchCGPointReqBuilder, PointOnPoint);   // of a plane sketch
QVX_CG_PICK_BUILDER(Sketch3dCGPointReqBuilder, PointOnPoint); // of a space sketch
QVX_CG_PICK_BUILDER(PointCloudPointReqBuilder, PointOnPoint);

// Takes a loop, a closed edge, or the edges of a closed chain.
QVX_CG_PICK_BUILDER(LoopCenterPointReqBuilder, PointOfLoop);
