// A change request that somebody else will execute, and in which document.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class ZOxProcessChangeRequestInfo
{
public:
    ZOxProcessChangeRequestInfo() = default;
    ZOxProcessChangeRequestInfo(SmartPtr<ZOxChangeRequest> request, ZOxSceneDoc* document)
        : m_request(std::move(request)), m_document(document)
    {
    }

    const SmartPtr<ZOxChangeRequest>& GetRequest() const { return m_request; } // null: there is nothing to do
    ZOxSceneDoc* GetDocument() const { return m_document; }

    JAxResult ProcessChangeRequest() const;

private:
    SmartPtr<ZOxChangeRequest> m_request;
    ZOxSceneDoc* m_document = nullptr;
};
