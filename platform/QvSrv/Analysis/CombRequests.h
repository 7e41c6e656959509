// Show, hide and change the curvature combs of what is drawn in sketches.
#pragma once

#include "QvSrv/Style/LinePropertiesReq.h"
#include "ky/Sketch/CurvatureComb.h"

class QVxCombRequest : public ZOxChangeRequest
{
public:
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

protected:
    QVxCombRequest(uint32_t name, KYxGeometries curves, long density, float scale);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;

    KYxGeometries m_curves;
    KYxCombValues m_values;
};

// Shows the combs of the curves, or hides them if all have one.
class QVxDispCurvatureRequest : public QVxCombRequest
{
    DECLARE_DYNCREATE(QVxDispCurvatureRequest)

public:
    explicit QVxDispCurvatureRequest(KYxGeometries curves = {}, long density = 10, float scale = 0.5F);

    JAxResult _Execute(ZOxSceneDoc* document) override;
};

// Of the curves that have a comb.
class QVxModifyCurvatureRequest : public QVxCombRequest
{
    DECLARE_DYNCREATE(QVxModifyCurvatureRequest)

public:
    explicit QVxModifyCurvatureRequest(KYxGeometries curves = {}, long density = 10, float scale = 0.5F);

    JAxResult _Execute(ZOxSceneDoc* document) override;
};
