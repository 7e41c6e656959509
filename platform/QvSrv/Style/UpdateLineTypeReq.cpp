/*
 * Hands the name, description and dashes of a line type to ZExLineTypeUtil for the document, and
 * exchanges the same three values as named arguments.
 */
#include "QvSrv/Style/UpdateLineTypeReq.h"

#include "QvSrv/Style/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "Ze/LineTypeUtil.h"

IMPLEMENT_CHANGE_REQUEST(QVxUpdateLineTypeRequest, ZOxChangeRequest, L"UpdateLineType")

QVxUpdateLineTypeRequest::QVxUpdateLineTypeRequest(std::wstring name, std::wstring description,
                                                   std::vector<double> dashes)
    : ZOxChangeRequest(MSG_QV_LINE_TYPE, TQU_CHANGES_MODEL), m_name(std::move(name)),
      m_description(std::move(description)), m_dashes(std::move(dashes))
{
}

JAxResult QVxUpdateLineTypeRequest::_Execute(ZOxSceneDoc* document)
{
    // A refusal is reported with the name of the line type.
    if (!ZExLineTypeUtil::UpdateLineType({m_name, m_description, m_dashes}, document))
        return JAxResult(MSG_QV_FIXED_LINE_TYPE, {m_name});
    return {};
}

void QVxUpdateLineTypeRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Name", m_name);
    arguments.Optional(L"Description", m_description);
    // Each dash is an argument of its own: "Dash" followed by the number that List supplies. The
    // description before it may be absent.
    arguments.List(L"Dash", m_dashes,
                   [&](double& dash, const std::wstring& number) { arguments(L"Dash" + number, dash); });
}
