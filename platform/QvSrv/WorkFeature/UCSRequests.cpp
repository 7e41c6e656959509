/*
 * Carries the definition of a coordinate system from a command to the model. The constructors copy
 * it out of the data, or leave it empty for ExchangeArguments to fill; ValidateInputs then checks
 * what _Execute relies on. Making creates a new system in the component of the document, while
 * editing redefines the one that the data name. The reading request changes no model and writes
 * straight into the data of its caller.
 */
#include "QvSrv/WorkFeature/UCSRequests.h"

#include "QvSrv/Document/Resources.h"
#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(QVxCGUCSRequest, ZOxChangeRequest, L"UCS")
IMPLEMENT_CHANGE_REQUEST(QVxCGUCSEditRequest, QVxCGUCSRequest, L"EditUCS")

QVxCGUCSRequest::QVxCGUCSRequest(const QVxCGUCSRequestData* data)
    : ZOxChangeRequest(MSG_QV_MAKE_UCS, TQU_CHANGES_MODEL),
      m_definition(data ? data->GetDefinition() : KYxUCS::Definition())
{
}

JAxResult QVxCGUCSRequest::ValidateInputs(ZOxSceneDoc* document)
{
    // _Execute hands the component on without asking again whether there is one.
    return KYxComponent::Of(document->GetTQuDb()) ? JAxResult() : JAxResult(MSG_QV_NO_MODEL);
}

JAxResult QVxCGUCSRequest::_Execute(ZOxSceneDoc* document)
{
    return KYxUCS::Create(KYxComponent::Of(document->GetTQuDb()), m_definition, &m_system);
}

void QVxCGUCSRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // Both lists are indexed together with the arrays of the definition, so their order and length
    // must match those. The reference at index 1, for instance, is exchanged as XDirection and its
    // entity as XDirectionGeometry.
    static constexpr const wchar_t* kReferences[] = {L"Origin", L"XDirection", L"YDirection", L"ZDirection"};
    static constexpr const wchar_t* kValues[] = {L"X", L"Y", L"Z", L"AngleX", L"AngleY", L"AngleZ"};
    for (size_t i = 0; i < m_definition.references.size(); ++i) {
        KYxWorkReference& reference = m_definition.references[i];
        // Optional, because a place for a reference may be empty.
        arguments.Optional(kReferences[i], reference.node);
        arguments.Optional(std::wstring(kReferences[i]) + L"Geometry", reference.entity);
    }
    for (size_t i = 0; i < m_definition.values.size(); ++i)
        arguments(kValues[i], m_definition.values[i]);
}

QVxCGUCSEditRequest::QVxCGUCSEditRequest(const QVxCGUCSRequestData* data) : QVxCGUCSRequest(data)
{
    if (data)
        m_system = data->GetUCS();
}

JAxResult QVxCGUCSEditRequest::ValidateInputs(ZOxSceneDoc* document)
{
    // The system is checked first, as _Execute dereferences it.
    return m_system ? QVxCGUCSRequest::ValidateInputs(document) : JAxResult(MSG_QV_OBJECT_GONE);
}

JAxResult QVxCGUCSEditRequest::_Execute(ZOxSceneDoc*)
{
    // The definition is replaced inside ChangeStep, which is given the step and the change to make
    // to it, and the result of that is the result of the request.
    return KYxPart::ChangeStep(m_system, [&] { return m_system->Redefine(m_definition); });
}

void QVxCGUCSEditRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"UCS", m_system);
    QVxCGUCSRequest::ExchangeArguments(arguments);
}

QVxCGUCSReadDataRequest::QVxCGUCSReadDataRequest(QVxCGUCSRequestData& data)
    : ZOxNoTxnRequest(MSG_QV_MAKE_UCS, TQU_CHANGES_NONE), m_data(data)
{
}

JAxResult QVxCGUCSReadDataRequest::_Execute(ZOxSceneDoc*)
{
    // Checked here, since Read needs an object; on failure the data stay untouched.
    if (!m_data.GetUCS())
        return JAxResult(MSG_QV_OBJECT_GONE);
    m_data.Read(*m_data.GetUCS());
    return {};
}
