#include "QvSrv/Document/TranscriptDataExchange.h"

#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

namespace {
template <class Put, class Get>
void Exchange(QVxTranscriptDataExchange& exchange, std::wstring_view name, bool optional, Put put, Get get)
{
    const ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    if (exchange.GetResult().IsError())
        return;
    if (exchange.IsWriting())
        exchange.SetResult(put());
    else if (!optional || transcript->ArgumentExists(exchange.GetLine(), name))
        exchange.SetResult(get());
}
} // namespace

void _TDX_String(QVxTranscriptDataExchange& exchange, std::wstring_view name, std::wstring& value, bool optional)
{
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    Exchange(
        exchange, name, optional, [&] { return transcript->PutString(exchange.GetLine(), name, value); },
        [&] { return transcript->GetString(exchange.GetLine(), name, value); });
}

void _TDX_Bool(QVxTranscriptDataExchange& exchange, std::wstring_view name, bool& value, bool optional)
{
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    Exchange(
        exchange, name, optional, [&] { return transcript->PutBool(exchange.GetLine(), name, value); },
        [&] { return transcript->GetBool(exchange.GetLine(), name, value); });
}
