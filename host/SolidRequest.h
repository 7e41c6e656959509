// The change request with which scenarios make their solids.
#pragma once

#include "ZOSrv/ScriptedRequest.h"
#include "ky/Body.h"
#include "ky/Part.h"
#include "ky/SolidFeature.h"

class SolidRequest : public ZOxScriptedRequest
{
    DECLARE_DYNCREATE(SolidRequest)

public:
    // DECLARE_DYNCREATE needs a constructor without arguments. It also sets the flag for a change
    // of the model, and the constructor below delegates to it so that a request with a definition
    // carries the same flag.
    SolidRequest() : ZOxScriptedRequest(TQU_CHANGES_MODEL) {}
    explicit SolidRequest(KYxSolidFeature::Definition definition) : SolidRequest()
    {
        m_definition = std::move(definition);
    }

    JAxStringResource GetRequestIdentity() const override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    KYxSolidFeature::Definition m_definition;
};
