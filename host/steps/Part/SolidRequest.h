// The change request with which scenarios make their solids.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

class SolidRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SolidRequest)

public:
    // The default argument also makes this the constructor without arguments that dynamic creation
    // needs; ExchangeArguments can then fill the definition.
    explicit SolidRequest(KYxSolidFeature::Definition definition = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    // Not const, as _Execute and ExchangeArguments both write to it.
    KYxSolidFeature::Definition m_definition;
};
