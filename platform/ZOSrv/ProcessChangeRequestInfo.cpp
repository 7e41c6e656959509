/*
 * Passes the request to its document; without either, the result is Ok.
 */
#include "ZOSrv/ProcessChangeRequestInfo.h"

#include "ZOSrv/SceneDoc.h"

JAxResult ZOxProcessChangeRequestInfo::ProcessChangeRequest() const
{
    return m_request && m_document ? m_document->ProcessChangeRequest(*m_request) : JAxResult::Ok();
}
