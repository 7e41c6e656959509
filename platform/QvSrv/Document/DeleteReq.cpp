#include "QvSrv/Document/DeleteReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/UCS.h"

IMPLEMENT_CHANGE_REQUEST(JYxWorkFeatureDeleteReq, ZOxChangeRequest, L"DeleteWorkFeature")

QVxCompositeDeleteRequest::QVxCompositeDeleteRequest() : ZOxGenericCompositeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL) {}

JYxWorkFeatureDeleteReq::JYxWorkFeatureDeleteReq(const TQuRef<KYxFeature>& feature)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_feature(feature)
{
}

void JYxWorkFeatureDeleteReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult JYxWorkFeatureDeleteReq::_Execute(ZOxSceneDoc*)
{
    if (const auto system = TQuRefCast<KYxUCS>(m_feature))
        return KYxUCS::Delete(system);
    const auto feature = TQuRefCast<KYxGeometry3>(m_feature);
    return feature ? KYxGeometry3::Delete(feature) : JAxResult(MSG_QV_NO_WORK_FEATURE);
}
