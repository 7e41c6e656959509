/*
 * Changes a parameter's equation, tolerance and format in one request, and offers the update of a
 * part as another. The edit stops at its first error and asks for no update itself, so one has to
 * follow it. Its transcript becomes a group when a tolerance or format is attached, as these write
 * their own lines.
 */
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "QvSrv/SheetMetal/Util.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Parameters/ParameterAttributes.h"

IMPLEMENT_CHANGE_REQUEST(QVxEditFeatureDimensionReq, ZOxChangeRequest, L"EditFeatureDimension")
IMPLEMENT_CHANGE_REQUEST(QVxPartialUpdateRequest, ZOxChangeRequest, L"PartialUpdate")

QVxEditFeatureDimensionReq::QVxEditFeatureDimensionReq(const TQuRef<KYxReal>& real, const std::wstring& equation,
                                                       SmartPtr<RVECModifyToleranceReq> tolerance)
    : ZOxChangeRequest(MSG_QV_EDIT_DIMENSION, TQU_CHANGES_MODEL), m_real(real), m_equation(equation),
      m_tolerance(std::move(tolerance))
{
}

JAxResult QVxEditFeatureDimensionReq::_Execute(ZOxSceneDoc* document)
{
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    // A driven parameter counts as success without a change, so that its tolerance and format can
    // still be set.
    JAxResult result = KYxParamUtil::IsDriven(*m_real)
                           ? JAxResult()
                           : KYxParamUtil::ChangeEquation(*m_real, ZUxUtil::TakeRulesOfBody(m_real, m_equation));
    if (result.IsOk() && m_tolerance)
        result = m_tolerance->Execute(document);
    if (result.IsOk() && m_format)
        result = m_format->Execute(document);
    return result;
}

JAxResult QVxEditFeatureDimensionReq::Script(ZOxSceneDoc* document)
{
    if (!m_tolerance && !m_format)
        return ZOxChangeRequest::Script(document);
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        // The order is that of _Execute, and an error keeps the later lines from being written.
        JAxResult written = ZOxChangeRequest::Script(document);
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

QVxPartialUpdateRequest::QVxPartialUpdateRequest(const TQuRef<KYxComponent>& component)
    : ZOxChangeRequest(MSG_QV_UPDATE, TQU_CHANGES_MODEL), m_component(component)
{
}

JAxResult QVxPartialUpdateRequest::_Execute(ZOxSceneDoc* document)
{
    // Without a component, the one of the document's database is taken and kept for later calls.
    // If there is none either, the request fails.
    if (!m_component)
        m_component = KYxComponent::Of(document->GetTQuDb());
    return m_component ? m_component->Update() : JAxResult(MSG_QV_OTHER_COMPONENT);
}
