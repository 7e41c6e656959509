/*
 * Switches kinds of objects on or off through one mask that the component keeps, in which a set
 * bit means hidden. Requests and queries both work on that mask and take sets of bits, so several
 * kinds can be handled at once.
 */
#include "QvSrv/WorkFeature/WorkFeatureVisRequest.h"

#include "QvSrv/WorkFeature/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxWorkFeatureVisRequest, ZOxChangeRequest, L"ObjectVisibility")

QVxWorkFeatureVisRequest::QVxWorkFeatureVisRequest(uint32_t kinds, bool visible)
    : ZOxChangeRequest(MSG_QV_OBJECT_VISIBILITY, TQU_CHANGES_MODEL), m_kinds(kinds), m_visible(visible)
{
}

uint32_t QVxWorkFeatureVisRequest::GetVisibleFlags(uint32_t kinds, ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : TQuRef<KYxComponent>();
    // With kinds 0110 and hidden 0010 the result is 0100. IsVisible compares this with the whole
    // set, so it is true only if none of the kinds is hidden. Without a document or component
    // nothing counts as visible.
    return component ? kinds & ~component->GetHiddenKinds() : 0;
}

void QVxWorkFeatureVisRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Kinds", m_kinds);
    arguments(L"Visible", m_visible);
}

JAxResult QVxWorkFeatureVisRequest::ValidateInputs(ZOxSceneDoc* document)
{
    // _Execute dereferences the component without a further check.
    return KYxComponent::Of(document->GetTQuDb()) ? JAxResult() : JAxResult(MSG_QV_NO_MODEL);
}

JAxResult QVxWorkFeatureVisRequest::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    const uint32_t hidden = component->GetHiddenKinds();
    // Other bits are kept: with hidden 0101 and kinds 0100, showing gives 0001 and hiding leaves
    // 0101.
    component->SetHiddenKinds(m_visible ? hidden & ~m_kinds : hidden | m_kinds);
    return {};
}
