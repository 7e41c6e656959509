/*
 * Creates a solid feature in the edited part from a definition, as a change request. The
 * definition comes with the constructor or is filled by ExchangeArguments, and _Execute passes it
 * to the part, turning a cut without effect into an error.
 */
#include "steps/Part/SolidRequest.h"

#include "JAx/Message.h"
#include "QvSrv/Feature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "steps/Part/Resources.h"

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
    m_definition.findsTarget = true;
    TQuRef<KYxSolidFeature> solid;
    const JAxResult result = KYxSolidFeature::Create(part, m_definition, &solid);
    // The order of the tests matters: `solid` is only looked at once Create has succeeded.
    const bool isUseless =
        result.IsOk() && m_definition.operation == KYxSolidFeature::EOperation::Cut && solid->HasCutNothing();
    return isUseless ? JAxResult(MSG_QV_CUTS_NOTHING) : result;
}

void SolidRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Shape", m_definition.shape);
    arguments(L"Operation", m_definition.operation);
    arguments(L"Origin", m_definition.origin);
    // The axis is exchanged as a point, the origin plus the vector, and turned back afterwards,
    // which works for writing and reading alike.
    PkGePoint3d axis = PkGePoint3d::kOrigin + m_definition.axis;
    arguments(L"Axis", axis);
    m_definition.axis = axis.asVector();
    arguments.Optional(L"Body", m_definition.target);
    arguments.Optional(L"Face", m_definition.face.entity);
    // The node of the face isn't an argument of its own but follows from the body, so "Body" has
    // to be exchanged before this line.
    m_definition.face.node = m_definition.face.entity.IsEmpty() ? nullptr : m_definition.target;
    arguments.List(L"Dimension", m_definition.dimensions, [&](std::wstring& dimension, const std::wstring& number) {
        arguments(L"Dimension" + number, dimension);
    });
}
