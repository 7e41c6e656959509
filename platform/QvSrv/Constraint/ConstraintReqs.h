// The change requests behind the glyphs that sketches show of their constraints.
#pragma once

#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/PlanarSketch.h"

class QVxDeleteConstraintRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteConstraintRequest)

public:
    QVxDeleteConstraintRequest() : QVxDeleteConstraintRequest({}, {}, {}) {}
    // The geometry from which it is taken, if any, loses its bar when no other glyph stands in it.
    QVxDeleteConstraintRequest(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxConstraint2>& constraint,
                               const TQuRef<KYxGeometry2>& geometry);

    const TQuRef<KYxGeometry2>& GetGeometry() const { return m_geometry; }
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlanarSketch> m_sketch;
    TQuRef<KYxConstraint2> m_constraint;
    TQuRef<KYxGeometry2> m_geometry;
};

// Projected geometry stays as it is from now on, whatever becomes of the bodies.
class QVxBreakLinkRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxBreakLinkRequest)

public:
    QVxBreakLinkRequest() : QVxBreakLinkRequest({}, {}) {}
    QVxBreakLinkRequest(const std::vector<TQuRef<KYxGeometry2>>& geometries,
                        const std::vector<TQuRef<KYxProjectCutEdges>>& projections);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxGeometry2>> m_geometries;
    std::vector<TQuRef<KYxProjectCutEdges>> m_projections; // that made them, and go
};

// The same for geometry that was projected on its own.
class QVxNormalLoopReqEx : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxNormalLoopReqEx)

public:
    explicit QVxNormalLoopReqEx(const TQuRef<KYxGeometry2>& geometry = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxGeometry2> m_geometry;
};

// Closes the bars of geometry, or of constraints whose curves meet. What is shown of constraints is no part of the
// model, so closing it is never recorded.
class QVxCloseConstraintBarReq : public ZOxNoTxnRequest
{
    DECLARE_DYNAMIC(QVxCloseConstraintBarReq)

public:
    QVxCloseConstraintBarReq(const std::vector<TQuRef<KYxNode>>& objects, const TQuRef<KYxNode>& sketch);

    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::vector<TQuRef<KYxNode>> m_objects;
    TQuRef<KYxNode> m_sketch; // in the plane or in space
};
using QVxCloseIntersectionConstraintBarReq = QVxCloseConstraintBarReq;
using QVxCloseConstraint3BarReq = QVxCloseConstraintBarReq;
using QVxCloseIntersectionConstraint3BarReq = QVxCloseConstraintBarReq;
