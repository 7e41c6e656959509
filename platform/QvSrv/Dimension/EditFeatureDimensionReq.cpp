#include "QvSrv/Dimension/EditFeatureDimensionReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNCREATE(QVxEditFeatureDimensionReq, ZOxScriptedRequest)
IMPLEMENT_DYNAMIC(QVxEditDimensionCompositeReq, ZOxCompositChangeRequest)
IMPLEMENT_DYNCREATE(QVxPartialUpdateRequest, ZOxScriptedRequest)

namespace {

const auto editRegistration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxEditFeatureDimensionReq::GetThisClass(), L"EditFeatureDimension");
const auto updateRegistration =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(QVxPartialUpdateRequest::GetThisClass(), L"PartialUpdate");

} // namespace

QVxEditFeatureDimensionReq::QVxEditFeatureDimensionReq(const TQuRef<KYxReal>& real, const std::wstring& equation,
                                                       SmartPtr<RVECModifyToleranceReq> tolerance)
    : ZOxScriptedRequest(TQU_CHANGES_MODEL), m_real(real), m_equation(equation), m_tolerance(std::move(tolerance))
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
    if (!m_tolerance && !m_format)
        return ZOxScriptedRequest::Script(document);
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        JAxResult written = ZOxScriptedRequest::Script(document);
        if (written.IsOk() && m_tolerance)
            written = m_tolerance->Script(document);
        if (written.IsOk() && m_format)
            written = m_format->Script(document);
        return written;
    });
}

void QVxEditFeatureDimensionReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Parameter", m_real);
    arguments(L"Equation", m_equation);
}

QVxPartialUpdateRequest::QVxPartialUpdateRequest(const TQuRef<KYxPart>& part)
    : ZOxScriptedRequest(TQU_CHANGES_MODEL), m_part(part)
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
