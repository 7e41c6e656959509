/*
 * Rolls the part of a document back to a feature, or just updates the part if no feature is given.
 */
#include "QvSrv/Document/RollbackReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

IMPLEMENT_CHANGE_REQUEST(RollbackReq, ZOxChangeRequest, L"Rollback")

RollbackReq::RollbackReq(const TQuRef<KYxFeature>& feature)
    : ZOxChangeRequest(MSG_QV_ROLL_BACK, TQU_CHANGES_MODEL), m_feature(feature)
{
}

void RollbackReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Feature", m_feature);
}

JAxResult RollbackReq::ValidateInputs(ZOxSceneDoc* document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb()));
    // Refuses a document that holds no part, and a feature that belongs to another part. _Execute
    // relies on this and uses the part without asking again.
    return part && (!m_feature || m_feature->GetPart() == part) ? JAxResult::Ok() : JAxResult(MSG_QV_OBJECT_GONE);
}

JAxResult RollbackReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = KYxPart::Of(document->GetTQuDb());
    return m_feature ? part->RollBackTo(m_feature) : part->Update();
}
