#include "QvSrv/Document/DeleteReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(JYxWorkFeatureDeleteReq, ZOxChangeRequest, L"DeleteWorkFeature")

QVxCompositeDeleteRequest::QVxCompositeDeleteRequest() : ZOxGenericCompositeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL) {}

JYxWorkFeatureDeleteReq::JYxWorkFeatureDeleteReq(const TQuRef<KYxGeometry3>& feature)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_feature(feature)
{
}

void JYxWorkFeatureDeleteReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult JYxWorkFeatureDeleteReq::_Execute(ZOxSceneDoc*)
{
    return m_feature ? KYxGeometry3::Delete(m_feature) : JAxResult(MSG_QV_NO_WORK_FEATURE);
}
