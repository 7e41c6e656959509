// Move the texts of dimensions.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/PlanarSketch.h"

class QVxBaseDimensionRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxBaseDimensionRequest)

public:
    explicit QVxBaseDimensionRequest(const TQuRef<KYxDimensionConstraint2>& dimension = {},
                                     const PkGePoint2d& textPoint = {}); // in the sketch

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxDimensionConstraint2> m_dimension;
    PkGePoint3d m_textPoint;
};
