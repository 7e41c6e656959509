#include "SolidRequest.h"

#include "JAx/Message.h"
#include "Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(SolidRequest, ZOxChangeRequest, L"MakeSolid")

SolidRequest::SolidRequest(KYxSolidFeature::Definition definition)
    : ZOxChangeRequest(MSG_MAKE_SOLID, TQU_CHANGES_MODEL), m_definition(std::move(definition))
{
}

JAxResult SolidRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_NO_PART);
    if (m_definition.operation != KYxSolidFeature::EOperation::NewBody && !m_definition.target) {
        const auto bodies = part->GetBodies();
        if (!bodies.empty())
            m_definition.target = bodies.front();
    }
    return KYxSolidFeature::Create(part, m_definition);
}

void SolidRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Shape", m_definition.shape);
    arguments(L"Operation", m_definition.operation);
    arguments(L"Origin", m_definition.origin);
    PkGePoint3d axis = PkGePoint3d::kOrigin + m_definition.axis;
    arguments(L"Axis", axis);
    m_definition.axis = axis.asVector();
    arguments.List(L"Dimension", m_definition.dimensions, [&](std::wstring& dimension, const std::wstring& number) {
        arguments(L"Dimension" + number, dimension);
    });
}
