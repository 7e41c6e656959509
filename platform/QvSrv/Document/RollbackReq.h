// Takes the document's part back to what it was before a feature, so that a command can work there.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Part/Feature.h"

class RollbackReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(RollbackReq)

public:
    explicit RollbackReq(const TQuRef<KYxFeature>& feature = {}); // empty: it stays as it is

    JAxResult ValidateInputs(ZOxSceneDoc* document) override;
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFeature> m_feature;
};
