// The change requests that move sketches on their planes, and make solids of what they bound.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Extrusion.h"

class QVxExtrudeReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxExtrudeReq)

public:
    explicit QVxExtrudeReq(KYxExtrusion::Definition definition = {}); // without a body: the one that it meets

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxExtrusion::Definition m_definition;
};

// The place is in the coordinates that the sketch has when it was never moved.
class QVxPlaceSketchReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxPlaceSketchReq)

public:
    explicit QVxPlaceSketchReq(const TQuRef<KYxPlanarSketch>& sketch = {}, const PkGePoint2d& origin = {},
                               double angle = 0);

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxPlanarSketch> m_sketch;
    PkGePoint2d m_origin;
    double m_angle;
};
