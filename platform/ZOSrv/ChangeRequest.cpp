#include "ZOSrv/ChangeRequest.h"

IMPLEMENT_DYNAMIC(ZOxChangeRequest, CObject)
IMPLEMENT_DYNAMIC(ZOxNoTxnRequest, ZOxChangeRequest)

ZOxChangeRequest::~ZOxChangeRequest()
{
    AbortTxn();
}

std::wstring ZOxChangeRequest::GetRequestIdentityString() const
{
    return JAxUtil::LoadJAxMessage(GetRequestIdentity());
}

JAxResult ZOxChangeRequest::Execute(ZOxSceneDoc* document)
{
    const JAxResult result = ValidateInputs(document);
    return result.IsError() ? result : _Execute(document);
}

JAxResult ZOxChangeRequest::AbortTxn()
{
    const uint32_t txn = std::exchange(m_previewTxn, kNoTxn);
    return txn == kNoTxn ? JAxResult::Ok() : TQuTxnMgr::AbortTxns(txn);
}
