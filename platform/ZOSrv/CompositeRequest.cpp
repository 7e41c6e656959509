/*
 * Executes and scripts a list of requests as one, in the order in which they were added. Requests
 * and their documents lie in two parallel vectors, so whatever adds or removes one must change
 * both at the same index. A null document stands for the one that the composite is run on.
 */
#include "ZOSrv/CompositeRequest.h"

#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

ZOxCompositChangeRequest::ZOxCompositChangeRequest(uint32_t classification)
    : ZOxChangeRequest(MSG_ZO_CHANGE, classification)
{
}

void ZOxCompositChangeRequest::AddRequest(SmartPtr<ZOxChangeRequest> request, ZOxSceneDoc* document)
{
    if (!request)
        return;
    m_requests.push_back(std::move(request));
    m_documents.push_back(document);
}

void ZOxCompositChangeRequest::RemoveAllRequests()
{
    m_requests.clear();
    m_documents.clear();
}

ZOxSceneDoc* ZOxCompositChangeRequest::DocumentOf(size_t index, ZOxSceneDoc* document) const
{
    return m_documents[index] ? m_documents[index] : document;
}

JAxStringResource ZOxCompositChangeRequest::GetRequestIdentity() const
{
    return IsEmpty() ? ZOxChangeRequest::GetRequestIdentity() : m_requests.front()->GetRequestIdentity();
}

JAxResult ZOxCompositChangeRequest::Script(ZOxSceneDoc* document)
{
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        for (size_t i = 0; i < m_requests.size(); ++i)
            if (JAxResult result = m_requests[i]->Script(DocumentOf(i, document)); result.IsError())
                return result;
        return JAxResult::Ok();
    });
}

JAxResult ZOxCompositChangeRequest::_Execute(ZOxSceneDoc* document)
{
    // The index grows only after a success: erasing moves the next request to the same place. When
    // the second of three fails, the third is at index 1 and runs next.
    for (size_t i = 0; i < m_requests.size();) {
        ZOxSceneDoc* const target = DocumentOf(i, document);
        // A transaction of its own takes back what a failed one has changed.
        const JAxResult result = m_errorHandling == LeaveOut && TQuTxnMgr::GetCurrentTxn()
                                     ? target->ProcessChangeRequest(*m_requests[i])
                                     : m_requests[i]->Execute(target);
        if (result.IsOk()) {
            ++i;
            continue;
        }
        if (m_errorHandling != LeaveOut)
            return result;
        if (m_firstError.IsOk())
            m_firstError = result;
        m_requests.erase(m_requests.begin() + std::ptrdiff_t(i));
        m_documents.erase(m_documents.begin() + std::ptrdiff_t(i));
    }
    // Empty here means that all were left out, or that there were none; in that case the first
    // error is still the default result.
    return IsEmpty() ? m_firstError : JAxResult::Ok();
}
