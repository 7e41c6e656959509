/*
 * A request that gives a parameter another way of writing lengths, and that can be written to the
 * transcript and read back. The constructor takes over the parameter's present display,
 * SetDimFormatOverride changes it in the request only, and _Execute brings it to the model. Script
 * and InitFromTranscript must use the same argument names, or a recorded line can't be replayed.
 */
#include "QvSrv/DimFormatOverrideReq.h"

#include "QvSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(DimFormatOverrideReq, ZOxChangeRequest)

namespace {
constexpr wchar_t kName[] = L"DimFormatOverride";
// Registers the class under its transcript name while static objects are initialized; Script
// writes that same name.
const auto registration = KAxUtil::GetTranscriptMgr() -> RegisterRequest(DimFormatOverrideReq::GetThisClass(), kName);
} // namespace

DimFormatOverrideReq::DimFormatOverrideReq(const TQuRef<KYxReal>& real)
    : ZOxChangeRequest(TQU_CHANGES_MODEL), m_real(real),
      m_display(real ? real->GetLengthDisplay() : KYxUnit::AsInDocument)
{
}

void DimFormatOverrideReq::SetDimFormatOverride(KYxUnit::EnglishLengthDisplay display)
{
    // Once set, the flag stays: choosing another display and then the first one again still counts
    // as modified.
    m_isModified = m_isModified || display != m_display;
    m_display = display;
}

JAxStringResource DimFormatOverrideReq::GetRequestIdentity() const
{
    return MSG_QV_DIMENSION_FORMAT;
}

JAxResult DimFormatOverrideReq::_Execute(ZOxSceneDoc*)
{
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    m_real->SetLengthDisplay(m_display);
    return {};
}

JAxResult DimFormatOverrideReq::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    // The line is built up piece by piece, and the first failure skips the remaining steps, so an
    // incomplete line is never written.
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kName);
    if (result.IsOk())
        result = transcript.PutTQuRef(line, L"Parameter", m_real);
    if (result.IsOk())
        result = transcript.PutInt(line, L"Display", m_display);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult DimFormatOverrideReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    // Read as a plain number first, so that m_display keeps its value when either argument can't
    // be read.
    int32_t display = 0;
    JAxResult result = transcript.GetTQuRef(line, L"Parameter", m_real);
    if (result.IsOk())
        result = transcript.GetInt(line, L"Display", display);
    if (result.IsOk())
        m_display = static_cast<KYxUnit::EnglishLengthDisplay>(display);
    return result;
}
