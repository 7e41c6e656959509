// Several change requests that succeed or fail together and are one undo step.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <vector>

class ZOxCompositChangeRequest : public ZOxChangeRequest
{
public:
    using ZOxChangeRequest::ZOxChangeRequest;
    explicit ZOxCompositChangeRequest(uint32_t classification);

    void AddRequest(SmartPtr<ZOxChangeRequest> request);
    const std::vector<SmartPtr<ZOxChangeRequest>>& GetChangeRequestPtrs() const { return m_requests; }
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
public:
    ZOxGenericCompositeRequest(JAxStringResource identity, uint32_t classification)
        : ZOxCompositChangeRequest(identity, classification)
    {
    }

    JAxStringResource GetRequestIdentity() const override { return ZOxChangeRequest::GetRequestIdentity(); }
};
