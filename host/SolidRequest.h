// The change request with which scenarios make their solids.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Body.h"
#include "ky/Part.h"
#include "ky/SolidFeature.h"

class SolidRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(SolidRequest)

public:
    SolidRequest() : ZOxChangeRequest(TQU_CHANGES_MODEL) {}
    explicit SolidRequest(KYxSolidFeature::Definition definition) : SolidRequest()
    {
        m_definition = std::move(definition);
    }

    JAxStringResource GetRequestIdentity() const override;
    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    KYxSolidFeature::Definition m_definition;
};
