#include "ZOSrv/ScriptedRequest.h"

#include "ZOSrv/Util.h"

IMPLEMENT_DYNAMIC(ZOxScriptedRequest, ZOxChangeRequest)

ZOxRequestArguments::ZOxRequestArguments(std::wstring& line, bool isWriting)
    : m_transcript(*KAxUtil::GetTranscriptMgr()), m_line(line), m_isWriting(isWriting)
{
}

JAxResult ZOxScriptedRequest::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, transcript.GetRequestName(GetRuntimeClass()));
    if (result.IsError())
        return result;
    ZOxRequestArguments arguments(line, true);
    ExchangeArguments(arguments);
    result = arguments.GetResult();
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult ZOxScriptedRequest::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    std::wstring read = line;
    ZOxRequestArguments arguments(read, false);
    ExchangeArguments(arguments);
    return arguments.GetResult();
}
