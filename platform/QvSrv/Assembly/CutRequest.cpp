/*
 * Carries the definition of an extruded cut as a change request: its arguments are exchanged by
 * name, and execution hands the definition to the assembly open in the document.
 */
#include "QvSrv/Assembly/CutRequest.h"

#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Feature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

IMPLEMENT_CHANGE_REQUEST(QVxCutComponentsReq, ZOxChangeRequest, L"CutComponents")

QVxCutComponentsReq::QVxCutComponentsReq(KYxAssemblyFeatureExtrusion::Definition definition)
    : ZOxChangeRequest(MSG_QV_CUT_COMPONENTS, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

void QVxCutComponentsReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.List(L"Corner", m_definition.profile,
                   [&](PkGePoint3d& corner, const std::wstring& number) { arguments(L"Corner" + number, corner); });
    // The vector is exchanged as a point, its tip when it starts at the origin, and taken back
    // afterwards because the exchange may have written a new one.
    PkGePoint3d direction = PkGePoint3d::kOrigin + m_definition.direction;
    arguments(L"Direction", direction);
    m_definition.direction = direction.asVector();
    arguments(L"Length", m_definition.length);
    arguments.Optional(L"Sketch", m_definition.sketch);
}

JAxResult QVxCutComponentsReq::_Execute(ZOxSceneDoc* document)
{
    // Null when the document holds another kind of component, which ends in the message below.
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
    return assembly ? KYxAssemblyFeatureExtrusion::Create(assembly, m_definition) : JAxResult(MSG_QV_NO_ASSEMBLY);
}
