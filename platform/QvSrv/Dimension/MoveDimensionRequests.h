// Move the texts of dimensions.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Constraint3.h"

// Holds a dimension and the new place of its text, which _Execute passes on. The constructor is
// protected, so requests are made through the derived classes, one for plane sketches and one for
// space.
template <class Dimension> class MoveDimensionRequest : public ZOxChangeRequest
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    MoveDimensionRequest(const TQuRef<Dimension>& dimension, const PkGePoint3d& textPoint);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<Dimension> m_dimension;
    PkGePoint3d m_textPoint;
};

class QVxBaseDimensionRequest : public MoveDimensionRequest<KYxDimensionConstraint2>
{
    DECLARE_DYNCREATE(QVxBaseDimensionRequest)

public:
    // Without arguments there is no dimension, and _Execute fails until ExchangeArguments has
    // brought one.
    explicit QVxBaseDimensionRequest(const TQuRef<KYxDimensionConstraint2>& dimension = {},
                                     const PkGePoint2d& textPoint = {}); // in the sketch
};

class QVxConstraint3DimensionRequest : public MoveDimensionRequest<KYxDimensionConstraint3>
{
    DECLARE_DYNCREATE(QVxConstraint3DimensionRequest)

public:
    explicit QVxConstraint3DimensionRequest(const TQuRef<KYxDimensionConstraint3>& dimension = {},
                                            const PkGePoint3d& textPoint = {}); // in the part
};
