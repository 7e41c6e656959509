/*
 * Keeps two release marks in a document, one for its creation and one for its saving, and sets one
 * of them per request. ValidateInputs checks the arguments, _Execute stores the mark in a helper
 * object of the main segment, and Get reads it back from there.
 */
#include "ZOSrv/Version/SetVersionRequest.h"

#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Version/Resources.h"
#include "tqu/ValueImpl.h"

IMPLEMENT_CHANGE_REQUEST(ZOxSetZedadaroVersionRequest, ZOxNoTxnRequest, L"SetVersion")

ZOxSetZedadaroVersionRequest::ZOxSetZedadaroVersionRequest(EWhichVersion which, EUpdateRelease release)
    : ZOxNoTxnRequest(MSG_ZO_SET_VERSION, TQU_CHANGES_SETTINGS), m_which(which), m_release(release)
{
}

JAxResult ZOxSetZedadaroVersionRequest::ValidateInputs(ZOxSceneDoc*)
{
    // Relies on ThisRelease and LaterRelease being the lowest and highest releases; a new one has
    // to go between them or move the bound.
    const bool isKnown = m_release >= ThisRelease && m_release <= LaterRelease;
    return isKnown && (m_which == CreatedIn || m_which == SavedIn) ? JAxResult() : JAxResult(MSG_ZO_UNKNOWN_VERSION);
}

JAxResult ZOxSetZedadaroVersionRequest::_Execute(ZOxSceneDoc* document)
{
    TQuSegment& segment = document->GetTQuDb().MainSegment();
    TQuRef<ZOxVersionMarks> marks = segment.FindHelper<ZOxVersionMarks>();
    // Made with the first mark and found again for the second, so both marks share one object.
    if (!marks)
        marks = TQuNew<ZOxVersionMarks>(segment);
    (m_which == CreatedIn ? marks->m_created : marks->m_saved) = m_release;
    return {};
}

void ZOxSetZedadaroVersionRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Which", m_which);
    arguments(L"Release", m_release);
}

TQU_HELPER_META_IMPL(ZOxVersionMarks, TQuIDed)

ZOxVersionMarks::ZOxVersionMarks() = default;

auto ZOxVersionMarks::Get(const TQuDatabase& database, Request::EWhichVersion which) -> Request::EUpdateRelease
{
    const TQuRef<ZOxVersionMarks> marks = database.MainSegment().FindHelper<ZOxVersionMarks>();
    // A document that was never marked counts as ThisRelease; reading doesn't create the helper.
    if (!marks)
        return Request::ThisRelease;
    return Request::EUpdateRelease(which == Request::CreatedIn ? int(marks->m_created) : int(marks->m_saved));
}
