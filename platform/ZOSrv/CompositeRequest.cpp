#include "ZOSrv/CompositeRequest.h"

#include "ZOSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

ZOxCompositChangeRequest::ZOxCompositChangeRequest(uint32_t classification)
    : ZOxChangeRequest(MSG_ZO_CHANGE, classification)
{
}

void ZOxCompositChangeRequest::AddRequest(SmartPtr<ZOxChangeRequest> request)
{
    if (request)
        m_requests.push_back(std::move(request));
}

JAxStringResource ZOxCompositChangeRequest::GetRequestIdentity() const
{
    return IsEmpty() ? ZOxChangeRequest::GetRequestIdentity() : m_requests.front()->GetRequestIdentity();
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
