#include "QvSrv/Document/DeleteReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/Util.h"

IMPLEMENT_DYNAMIC(QVxCompositeDeleteRequest, ZOxGenericCompositeRequest)
IMPLEMENT_DYNCREATE(JYxWorkFeatureDeleteReq, ZOxScriptedRequest)

namespace {
const auto workFeatures =
    KAxUtil::GetTranscriptMgr() -> RegisterRequest(JYxWorkFeatureDeleteReq::GetThisClass(), L"DeleteWorkFeature");
} // namespace

QVxCompositeDeleteRequest::QVxCompositeDeleteRequest() : ZOxGenericCompositeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL) {}

JAxStringResource JYxWorkFeatureDeleteReq::GetRequestIdentity() const
{
    return MSG_QV_DELETE;
}

void JYxWorkFeatureDeleteReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult JYxWorkFeatureDeleteReq::_Execute(ZOxSceneDoc*)
{
    return m_feature ? KYxGeometry3::Delete(m_feature) : JAxResult(MSG_QV_NO_WORK_FEATURE);
}
