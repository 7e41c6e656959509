// Makes a parameter of the user's.
#pragma once

#include "QvSrv/Parameter/ParamData.h"
#include "WyKernel/Real.h"
#include "ZOSrv/ChangeRequest.h"

// Keeps the fragment and the data until _Execute makes the parameter from them.
class QVxCreateParamEqnReq : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxCreateParamEqnReq)

public:
    // Both arguments have defaults because dynamic creation needs a constructor that can be called
    // without any.
    explicit QVxCreateParamEqnReq(const TQuRef<KYxFragment>& fragment = {}, const ParamData& data = {});

    const TQuRef<KYxScalar>& GetParameter() const { return m_parameter; } // once it is executed

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxFragment> m_fragment;
    ParamData m_data;
    TQuRef<KYxScalar> m_parameter;
};
