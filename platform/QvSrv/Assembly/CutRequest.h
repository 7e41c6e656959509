// The change request that cuts the components of an assembly where they stand.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Assembly/AssemblyFeature.h"

class QVxCutComponentsReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCutComponentsReq)

public:
    explicit QVxCutComponentsReq(KYxAssemblyFeatureExtrusion::Definition definition = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxAssemblyFeatureExtrusion::Definition m_definition;
};
