// Shows how many nodes a model has. When a transcript is replayed, they must be as many as before.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <optional>

class CountNodesRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(CountNodesRequest)

public:
    CountNodesRequest();

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_count = 0;
    std::optional<uint32_t> m_expected; // when it is replayed
};
