// Several change requests that succeed or fail together and are one undo step.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <vector>

class ZOxCompositChangeRequest : public ZOxChangeRequest
{
    DECLARE_DYNAMIC(ZOxCompositChangeRequest)

public:
    using ZOxChangeRequest::ZOxChangeRequest;

    void AddRequest(SmartPtr<ZOxChangeRequest> request);
    bool IsEmpty() const { return m_requests.empty(); }

    JAxStringResource GetRequestIdentity() const override; // the first request's
    JAxResult Script(ZOxSceneDoc* document) override;      // a group of lines that replay executes together
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    std::vector<SmartPtr<ZOxChangeRequest>> m_requests;
};

// A composite with a name of its own.
class ZOxGenericCompositeRequest : public ZOxCompositChangeRequest
{
    DECLARE_DYNAMIC(ZOxGenericCompositeRequest)

public:
    ZOxGenericCompositeRequest(JAxStringResource identity, uint32_t classification);

    JAxStringResource GetRequestIdentity() const override { return m_identity; }

private:
    JAxStringResource m_identity;
};
