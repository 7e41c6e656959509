/*
 * Writes a request as a transcript line, reads it back from one, and executes it. Script and
 * InitFromTranscript both call ExchangeArguments, and the flag given to ZOxRequestArguments says
 * whether it writes or reads. Execute stops at an error of ValidateInputs, so _Execute only sees
 * inputs that passed.
 */
#include "ZOSrv/ChangeRequest.h"

#include "ZOSrv/RequestArguments.h"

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

JAxResult ZOxChangeRequest::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    const std::wstring name = transcript.GetRequestName(GetRuntimeClass());
    if (name.empty())
        return JAxResult::Ok();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, name);
    if (result.IsError())
        return result;
    // The arguments go straight into line, behind the name, so EndDocRequest must wait until they
    // are there.
    ZOxRequestArguments arguments(line, true);
    ExchangeArguments(arguments);
    result = arguments.GetResult();
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult ZOxChangeRequest::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    std::wstring read = line;
    ZOxRequestArguments arguments(read, false);
    ExchangeArguments(arguments);
    return arguments.GetResult();
}

JAxResult ZOxChangeRequest::Execute(ZOxSceneDoc* document)
{
    const JAxResult result = ValidateInputs(document);
    return result.IsError() ? result : _Execute(document);
}

JAxResult ZOxChangeRequest::AbortTxn()
{
    // The number is cleared before the abort, so the destructor doesn't take the same preview back
    // again after an explicit call.
    const uint32_t txn = std::exchange(m_previewTxn, kNoTxn);
    return TQuTxnMgr::IsOpen(txn) ? TQuTxnMgr::AbortTxns(txn) : JAxResult::Ok(); // others may have taken it back
}
