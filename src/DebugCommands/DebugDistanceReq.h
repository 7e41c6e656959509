// Makes a length parameter of a typed distance, with the tolerance that the user has given it, as one step.
#pragma once

#include "QvSrv/Dimension/ModifyToleranceReq.h"

class QVxDebugDistanceReq : public RVECModifyToleranceReq
{
    DECLARE_DYNCREATE(QVxDebugDistanceReq)

public:
    void SetDistance(std::wstring text) { m_distance = std::move(text); }

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_distance;
};
