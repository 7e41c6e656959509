#include "Bars.h"

#include "JAx/String.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

#include <sstream>

TQU_META_IMPL(Bar, TQuIDed)
IMPLEMENT_DYNCREATE(BarReq, ZOxChangeRequest)

namespace {
const ZOxRequestRegistration s_registration =
    KAxUtil::GetTranscriptMgr()->RegisterRequest(RUNTIME_CLASS(BarReq), L"Change Bar");
}

JAxStringResource BarReq::GetRequestIdentity() const
{
    return MSG_ZO_CHANGE;
}

JAxResult BarReq::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    std::wstring line;
    transcript->BeginDocRequest(line, document);
    transcript->PutDocRequestName(line, L"Change Bar");
    transcript->PutTQuRef(line, L"Bar", changed);
    transcript->PutString(line, L"Name", name);
    transcript->PutDouble(line, L"Length", length);
    transcript->PutTQuRef(line, L"Joined", joined);
    transcript->EndDocRequest(line);
    return transcript->WriteLine(line);
}

JAxResult BarReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    const ZOxTranscriptMgr* transcript = KAxUtil::GetTranscriptMgr();
    JAxResult result = transcript->GetTQuRef(line, L"Bar", changed);
    if (result.IsOk())
        result = transcript->GetString(line, L"Name", name);
    if (result.IsOk())
        result = transcript->GetDouble(line, L"Length", length);
    return result.IsOk() ? transcript->GetTQuRef(line, L"Joined", joined) : result;
}

JAxResult BarReq::ValidateInputs(ZOxSceneDoc*)
{
    return length > 0 ? JAxResult::Ok() : JAxResult(MSG_ZO_CHANGE);
}

JAxResult BarReq::_Execute(ZOxSceneDoc* document)
{
    bar = changed ? changed : TQuNew<Bar>(document->GetTQuDb().MainSegment());
    bar->name = name;
    bar->joined = joined;
    bar->length = length;
    if (length > 100)
        return JAxResult(MSG_ZO_CHANGE);
    return andNow ? andNow() : JAxResult::Ok();
}

std::string Describe(ZOxSceneDoc* document)
{
    std::ostringstream text;
    document->GetTQuDb().MainSegment().ForEach([&](TQuIDed& object) {
        const auto& bar = static_cast<Bar&>(object);
        text << (text.tellp() > 0 ? ", " : "") << JAx::MakeNarrowString(bar.name.Get()) << ' ' << bar.length;
        if (const TQuRef<Bar> joined = bar.joined)
            text << " -> " << JAx::MakeNarrowString(joined->name.Get());
    });
    return text.str();
}

std::string DescribeUndoSteps(ZOxSceneDoc* document)
{
    std::string text;
    for (const TQuTxn* txn : TQuTxnMgr::GetDoneTxns(&document->GetTQuDb()))
        text += (text.empty() ? "" : ", ") + JAx::MakeNarrowString(txn->GetName());
    return text;
}
