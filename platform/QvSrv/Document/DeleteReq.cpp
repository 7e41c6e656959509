/*
 * Deletes features through two request classes that share all their code and differ in the name
 * that the transcript gets. _Execute notes whether the feature was already missing, and Script
 * relies on that note, so it must come afterwards.
 */
#include "QvSrv/Document/DeleteReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/Component/Component.h"
#include "ky/WorkFeature/UCS.h"

IMPLEMENT_CHANGE_REQUEST(QVxDeleteFeatureReq, ZOxChangeRequest, L"DeleteFeature")
IMPLEMENT_CHANGE_REQUEST(JYxWorkFeatureDeleteReq, QVxDeleteFeatureReq, L"DeleteWorkFeature")

QVxCompositeDeleteRequest::QVxCompositeDeleteRequest() : ZOxGenericCompositeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL) {}

SmartPtr<ZOxChangeRequest> QVxDeleteFeatureReq::Make(const TQuRef<KYxFeature>& feature)
{
    if (TQuRefCast<KYxGeometry3>(feature) || TQuRefCast<KYxUCS>(feature))
        return MakeCounted<JYxWorkFeatureDeleteReq>(feature);
    return MakeCounted<QVxDeleteFeatureReq>(feature);
}

QVxDeleteFeatureReq::QVxDeleteFeatureReq(const TQuRef<KYxFeature>& feature)
    : ZOxChangeRequest(MSG_QV_DELETE, TQU_CHANGES_MODEL), m_feature(feature)
{
}

void QVxDeleteFeatureReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult QVxDeleteFeatureReq::_Execute(ZOxSceneDoc*)
{
    m_hasGoneBefore = m_feature.IsMissing();
    // A missing feature counts as deleted, but a reference that is empty without being missing is
    // an error.
    if (!m_feature)
        return m_hasGoneBefore ? JAxResult() : JAxResult(MSG_QV_OBJECT_GONE);
    const auto work = TQuRefCast<KYxGeometry3>(m_feature);
    // A coordinate system that is no KYxGeometry3 goes through its component too, although Make
    // gives it the work feature request.
    return work ? KYxGeometry3::Delete(work) : KYxComponent::Of(*m_feature)->DeleteFeature(m_feature);
}

JAxResult QVxDeleteFeatureReq::Script(ZOxSceneDoc* document)
{
    return m_hasGoneBefore ? JAxResult() : ZOxChangeRequest::Script(document);
}
