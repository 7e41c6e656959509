#include "QvSrv/EditFeatureDimensionReq.h"

#include "QvSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(QVxEditFeatureDimensionReq, ZOxChangeRequest)
IMPLEMENT_DYNAMIC(QVxEditDimensionCompositeReq, ZOxCompositChangeRequest)
IMPLEMENT_DYNCREATE(QVxPartialUpdateRequest, ZOxChangeRequest)

namespace {

constexpr wchar_t kEditName[] = L"EditFeatureDimension";
constexpr wchar_t kUpdateName[] = L"PartialUpdate";
const auto editRegistration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxEditFeatureDimensionReq::GetThisClass(), kEditName);
const auto updateRegistration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxPartialUpdateRequest::GetThisClass(), kUpdateName);

} // namespace

QVxEditFeatureDimensionReq::QVxEditFeatureDimensionReq(const TQuRef<KYxReal>& real, const std::wstring& equation,
                                                       SmartPtr<RVECModifyToleranceReq> tolerance)
    : ZOxChangeRequest(TQU_CHANGES_MODEL), m_real(real), m_equation(equation), m_tolerance(std::move(tolerance))
{
}

JAxStringResource QVxEditFeatureDimensionReq::GetRequestIdentity() const
{
    return MSG_QV_EDIT_DIMENSION;
}

JAxResult QVxEditFeatureDimensionReq::_Execute(ZOxSceneDoc* document)
{
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    JAxResult result = m_real->SetEquation(m_equation);
    if (result.IsOk() && m_tolerance)
        result = m_tolerance->Execute(document);
    if (result.IsOk() && m_format)
        result = m_format->Execute(document);
    return result;
}

JAxResult QVxEditFeatureDimensionReq::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kEditName);
    if (result.IsOk())
        result = transcript.PutTQuRef(line, L"Parameter", m_real);
    if (result.IsOk())
        result = transcript.PutString(line, L"Equation", m_equation);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    if (result.IsError() || (!m_tolerance && !m_format))
        return result.IsOk() ? transcript.WriteLine(line) : result;
    return transcript.WriteGroup(document, GetRequestIdentityString(), [&] {
        JAxResult written = transcript.WriteLine(line);
        if (written.IsOk() && m_tolerance)
            written = m_tolerance->Script(document);
        if (written.IsOk() && m_format)
            written = m_format->Script(document);
        return written;
    });
}

JAxResult QVxEditFeatureDimensionReq::InitFromTranscript(ZOxSceneDoc*, const std::wstring& line)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    const JAxResult result = transcript.GetTQuRef(line, L"Parameter", m_real);
    return result.IsOk() ? transcript.GetString(line, L"Equation", m_equation) : result;
}

QVxPartialUpdateRequest::QVxPartialUpdateRequest(const TQuRef<KYxPart>& part)
    : ZOxChangeRequest(TQU_CHANGES_MODEL), m_part(part)
{
}

JAxStringResource QVxPartialUpdateRequest::GetRequestIdentity() const
{
    return MSG_QV_UPDATE;
}

JAxResult QVxPartialUpdateRequest::_Execute(ZOxSceneDoc* document)
{
    if (!m_part)
        m_part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    return m_part ? m_part->Update() : JAxResult(MSG_QV_OTHER_COMPONENT);
}

JAxResult QVxPartialUpdateRequest::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kUpdateName);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult QVxPartialUpdateRequest::InitFromTranscript(ZOxSceneDoc*, const std::wstring&)
{
    return {};
}
