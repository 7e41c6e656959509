#include "ZOSrv/CompositeRequest.h"

#include "ZOSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNAMIC(ZOxCompositChangeRequest, ZOxChangeRequest)
IMPLEMENT_DYNAMIC(ZOxGenericCompositeRequest, ZOxCompositChangeRequest)

void ZOxCompositChangeRequest::AddRequest(SmartPtr<ZOxChangeRequest> request)
{
    if (request)
        m_requests.push_back(std::move(request));
}

JAxStringResource ZOxCompositChangeRequest::GetRequestIdentity() const
{
    return IsEmpty() ? JAxStringResource(MSG_ZO_CHANGE) : m_requests.front()->GetRequestIdentity();
}

JAxResult ZOxCompositChangeRequest::Script(ZOxSceneDoc* document)
{
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        for (const auto& request : m_requests)
            if (JAxResult result = request->Script(document); result.IsError())
                return result;
        return JAxResult::Ok();
    });
}

JAxResult ZOxCompositChangeRequest::_Execute(ZOxSceneDoc* document)
{
    for (const auto& request : m_requests)
        if (JAxResult result = request->Execute(document); result.IsError())
            return result;
    return JAxResult::Ok();
}

ZOxGenericCompositeRequest::ZOxGenericCompositeRequest(JAxStringResource identity, uint32_t classification)
    : ZOxCompositChangeRequest(classification), m_identity(identity)
{
}
