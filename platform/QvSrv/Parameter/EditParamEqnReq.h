// Gives a parameter other data.
#pragma once

#include "QvSrv/Parameter/ParamData.h"
#include "WyKernel/Real.h"
#include "ZOSrv/ChangeRequest.h"

// Keeps the parameter and its new data until _Execute.
class QVxEditParamEqnReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxEditParamEqnReq)

public:
    // Can be called without arguments, as dynamic creation requires; the parameter is null then.
    explicit QVxEditParamEqnReq(const TQuRef<KYxScalar>& parameter = {}, const ParamData& data = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxScalar> m_parameter;
    ParamData m_data;
};
