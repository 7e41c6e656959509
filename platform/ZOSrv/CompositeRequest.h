// Several change requests that succeed or fail together and are one undo step.
#pragma once

#include "ZOSrv/ChangeRequest.h"

#include <vector>

class ZOxCompositChangeRequest : public ZOxChangeRequest
{
public:
    // What becomes of the others when one of them fails.
    enum EErrorHandlingBehavior : int
    {
        TakeAllBack = 0,
        LeaveOut = 2, // they stay. Only when all have failed, the composite fails
    };

    using ZOxChangeRequest::ZOxChangeRequest;
    explicit ZOxCompositChangeRequest(uint32_t classification);

    // One with a document changes that one, which has to be open when the composite is executed.
    void AddRequest(SmartPtr<ZOxChangeRequest> request, ZOxSceneDoc* document = nullptr);
    const std::vector<SmartPtr<ZOxChangeRequest>>& GetChangeRequestPtrs() const { return m_requests; }
    bool IsEmpty() const { return m_requests.empty(); }
    void RemoveAllRequests();
    void SetErrorHandlingBehavior(int behavior) { m_errorHandling = behavior; }
    // Of the first request that was left out; the list of requests doesn't have it any more.
    const JAxResult& GetFirstError() const { return m_firstError; }

    JAxStringResource GetRequestIdentity() const override; // the first request's
    JAxResult Script(ZOxSceneDoc* document) override;      // a group of lines that replay executes together
    JAxResult _Execute(ZOxSceneDoc* document) override;

private:
    ZOxSceneDoc* DocumentOf(size_t index, ZOxSceneDoc* document) const;

    std::vector<SmartPtr<ZOxChangeRequest>> m_requests;
    std::vector<ZOxSceneDoc*> m_documents; // of each request; null: that of the composite
    int m_errorHandling = TakeAllBack;
    JAxResult m_firstError;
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

// Requests that change no document, executed with ZOxSceneDoc::ProcessNoTxnRequest.
class ZOxCompositNoTxnRequest : public ZOxCompositChangeRequest
{
public:
    using ZOxCompositChangeRequest::ZOxCompositChangeRequest;
};
