/*
 * Gives the tests one request that changes a small model and two functions that turn a document's
 * state into text to compare. BarReq refuses a length that isn't positive before it touches the
 * model, but one above 100 after the bar was written, so both kinds of failure can be tried.
 * andNow runs last, and its result becomes the request's.
 */
#include "Bars.h"

#include "JAx/String.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"

#include <sstream>

TQU_META_IMPL(Bar, TQuIDed)
IMPLEMENT_CHANGE_REQUEST(BarReq, ZOxChangeRequest, L"Change Bar")

BarReq::BarReq(std::wstring name, double length, TQuRef<Bar> joined)
    : ZOxChangeRequest(MSG_ZO_CHANGE, TQU_CHANGES_MODEL), name(std::move(name)), length(length), joined(joined)
{
}

// Reading and writing a transcript line both come through here, so a changed name would no longer
// match lines recorded before.
void BarReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Bar", changed);
    arguments(L"Name", name);
    arguments(L"Length", length);
    arguments(L"Joined", joined);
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
        // The cast is unchecked: the main segment may hold nothing but bars.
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
