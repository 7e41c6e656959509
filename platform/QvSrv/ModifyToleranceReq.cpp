/*
 * Gives a real parameter another tolerance, as a request that can be written to the transcript and
 * read back. The constructor copies the present tolerance, the setters change that copy, and the
 * parameter itself changes only in _Execute. Script and InitFromTranscript both go through
 * ForEachArgument, so the names and the order of what is written and read stay the same.
 */
#include "QvSrv/ModifyToleranceReq.h"

#include "QvSrv/Resources.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(RVECModifyToleranceReq, ZOxChangeRequest)

namespace {

constexpr wchar_t kName[] = L"ModifyTolerance";
// Runs when the module loads. Script writes the same name, which is how a line finds its way back
// to this class.
const auto registration = KAxUtil::GetTranscriptMgr() -> RegisterRequest(RVECModifyToleranceReq::GetThisClass(), kName);

// Calls both functions for each argument: one for a number, one for a text. Stops at the first error.
template <class Info, class Number, class Text>
JAxResult ForEachArgument(Info& info, const Number& exchangeNumber, const Text& exchangeText)
{
    // When one call fails, the later ones aren't made: after an error in Precision, the four texts
    // keep what they had.
    JAxResult result = exchangeNumber(L"Type", info.type);
    if (result.IsOk())
        result = exchangeNumber(L"Setting", info.setting);
    if (result.IsOk())
        result = exchangeNumber(L"Precision", info.precision);
    if (result.IsOk())
        result = exchangeText(L"Upper", info.upper);
    if (result.IsOk())
        result = exchangeText(L"Lower", info.lower);
    if (result.IsOk())
        result = exchangeText(L"HoleClass", info.holeClass);
    if (result.IsOk())
        result = exchangeText(L"ShaftClass", info.shaftClass);
    return result;
}

} // namespace

RVECModifyToleranceReq::RVECModifyToleranceReq(const TQuRef<KYxReal>& real)
    : ZOxChangeRequest(TQU_CHANGES_MODEL), m_real(real)
{
    // Without a parameter the tolerance keeps its defaults. InitFromTranscript can still supply
    // both.
    if (!real)
        return;
    m_tolerance = real->GetTolerance();
    // One text is enough: an upper one of "0.1" with an empty lower one counts as having values.
    m_hasValues = !m_tolerance.upper.empty() || !m_tolerance.lower.empty();
    m_nominal = m_current = real->GetValue();
}

void RVECModifyToleranceReq::SetUnits(const KYxUnitComplex& unit, const TQuRef<KYxUnitManager>& manager)
{
    m_unit = unit;
    m_unitManager = manager;
    m_isPrepared = true;
}

void RVECModifyToleranceReq::SetUpperTolerance(const std::wstring& text)
{
    m_tolerance.upper = text;
    m_hasValues = true;
}

void RVECModifyToleranceReq::SetLowerTolerance(const std::wstring& text)
{
    m_tolerance.lower = text;
    m_hasValues = true;
}

JAxStringResource RVECModifyToleranceReq::GetRequestIdentity() const
{
    return MSG_QV_TOLERANCE;
}

JAxResult RVECModifyToleranceReq::_Execute(ZOxSceneDoc*)
{
    // Checked first, because everything below goes through the parameter.
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    m_real->SetTolerance(m_tolerance);
    return {};
}

JAxResult RVECModifyToleranceReq::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    // The line is put together in a local string and written only after each step has succeeded,
    // so an error leaves no partial line behind.
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kName);
    if (result.IsOk())
        result = transcript.PutTQuRef(line, L"Parameter", m_real);
    if (result.IsOk())
        result = ForEachArgument(
            m_tolerance, [&](auto name, int number) { return transcript.PutInt(line, name, number); },
            [&](auto name, const std::wstring& text) { return transcript.PutString(line, name, text); });
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult RVECModifyToleranceReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    const JAxResult result = transcript.GetTQuRef(line, L"Parameter", m_real);
    if (result.IsError())
        return result;
    return ForEachArgument(
        m_tolerance,
        [&](auto name, auto& value) {
            // The transcript reads an int32_t while the fields have types of their own, hence the
            // detour and the cast. A failed read leaves the field as it was.
            int32_t number = 0;
            const JAxResult read = transcript.GetInt(line, name, number);
            if (read.IsOk())
                value = static_cast<std::remove_reference_t<decltype(value)>>(number);
            return read;
        },
        [&](auto name, std::wstring& text) { return transcript.GetString(line, name, text); });
}
