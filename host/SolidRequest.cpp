/*
 * Makes a solid feature in the document's part from a definition, and exchanges that definition as
 * named arguments. It is registered as "MakeSolid" while the program's statics are initialised.
 */
#include "SolidRequest.h"

#include "JAx/Message.h"
#include "Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ky/Part.h"

IMPLEMENT_DYNCREATE(SolidRequest, ZOxScriptedRequest)

namespace {
const auto registration = KAxUtil::GetTranscriptMgr() -> RegisterRequest(SolidRequest::GetThisClass(), L"MakeSolid");

// Names count from 1: index 0 is "Dimension1".
std::wstring DimensionName(size_t index)
{
    return L"Dimension" + std::to_wstring(index + 1);
}
} // namespace

JAxStringResource SolidRequest::GetRequestIdentity() const
{
    return MSG_MAKE_SOLID;
}

JAxResult SolidRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    if (!part)
        return JAxResult(MSG_NO_PART);
    // Without a target the part's first body is taken and kept in the definition. With no body,
    // the target stays empty.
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
    // The axis is a vector but travels as a point, so it is converted before and after.
    PkGePoint3d axis = PkGePoint3d::kOrigin + m_definition.axis;
    arguments(L"Axis", axis);
    m_definition.axis = axis.asVector();
    std::vector<std::wstring>& dimensions = m_definition.dimensions;
    // Reading stops at the first missing number: Dimension1 and Dimension3 give one dimension.
    for (size_t i = 0; arguments.IsWriting() ? i < dimensions.size() : arguments.Exists(DimensionName(i)); ++i) {
        if (!arguments.IsWriting())
            dimensions.emplace_back();
        arguments(DimensionName(i), dimensions[i]);
    }
}
