#include "SolidRequest.h"

#include "JAx/Message.h"
#include "Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Part.h"

IMPLEMENT_DYNCREATE(SolidRequest, ZOxChangeRequest)

namespace {
constexpr wchar_t kName[] = L"MakeSolid";
const auto registration = KAxUtil::GetTranscriptMgr() -> RegisterRequest(SolidRequest::GetThisClass(), kName);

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
    if (m_definition.operation != KYxSolidFeature::EOperation::NewBody && !m_definition.target) {
        const auto bodies = part->GetBodies();
        if (!bodies.empty())
            m_definition.target = bodies.front();
    }
    return KYxSolidFeature::Create(part, m_definition);
}

JAxResult SolidRequest::Script(ZOxSceneDoc* document)
{
    ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    std::wstring line;
    JAxResult result = transcript.BeginDocRequest(line, document);
    if (result.IsOk())
        result = transcript.PutDocRequestName(line, kName);
    if (result.IsOk())
        result = transcript.PutInt(line, L"Shape", static_cast<int>(m_definition.shape));
    if (result.IsOk())
        result = transcript.PutInt(line, L"Operation", static_cast<int>(m_definition.operation));
    if (result.IsOk())
        result = transcript.PutPoint3(line, L"Origin", m_definition.origin);
    if (result.IsOk())
        result = transcript.PutPoint3(line, L"Axis", PkGePoint3d::kOrigin + m_definition.axis);
    for (size_t i = 0; i < m_definition.dimensions.size() && result.IsOk(); ++i)
        result = transcript.PutString(line, DimensionName(i), m_definition.dimensions[i]);
    if (result.IsOk())
        result = transcript.EndDocRequest(line);
    return result.IsOk() ? transcript.WriteLine(line) : result;
}

JAxResult SolidRequest::InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line)
{
    const ZOxTranscriptMgr& transcript = *KAxUtil::GetTranscriptMgr();
    int32_t shape = 0, operation = 0;
    PkGePoint3d axis{0, 0, 1};
    JAxResult result = transcript.GetInt(line, L"Shape", shape);
    if (result.IsOk())
        result = transcript.GetInt(line, L"Operation", operation);
    if (result.IsOk())
        result = transcript.GetPoint3(line, L"Origin", m_definition.origin);
    if (result.IsOk())
        result = transcript.GetPoint3(line, L"Axis", axis);
    m_definition.shape = static_cast<KYxSolidFeature::EShape>(shape);
    m_definition.operation = static_cast<KYxSolidFeature::EOperation>(operation);
    m_definition.axis = axis.asVector();
    for (size_t i = 0; result.IsOk() && transcript.ArgumentExists(line, DimensionName(i)); ++i)
        result = transcript.GetString(line, DimensionName(i), m_definition.dimensions.emplace_back());
    return result;
}
