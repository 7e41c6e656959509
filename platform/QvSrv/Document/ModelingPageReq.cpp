/*
 * Carries the modeling settings of a document from its database to a record and, by a change
 * request, back again. The record is filled from the document, can be edited apart from it, and
 * reaches the settings only when the request is executed.
 */
#include "QvSrv/Document/ModelingPageReq.h"

#include "QvSrv/Document/Resources.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

IMPLEMENT_CHANGE_REQUEST(QVxModelingPageReq, ZOxChangeRequest, L"ModelingSettings")

QVxModelingPageData::QVxModelingPageData(const ZOxSceneDoc* document)
{
    // A document without these settings leaves the record at its defaults, whereas _Execute
    // reports an error for it before changing anything.
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(document->GetTQuDb());
    if (!settings)
        return;
    snapDistance = settings->Get3dSnapDist();
    snapAngle = settings->Get3dSnapAngle();
    options = settings->GetOptions();
}

QVxModelingPageReq::QVxModelingPageReq() : ZOxChangeRequest(MSG_QV_MODELING_SETTINGS, TQU_CHANGES_MODEL) {}

QVxModelingPageReq::QVxModelingPageReq(QVxModelingPageData data)
    : ZOxChangeRequest(MSG_QV_MODELING_SETTINGS, TQU_CHANGES_MODEL), m_data(std::move(data))
{
}

JAxResult QVxModelingPageReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(document->GetTQuDb());
    if (!settings)
        return JAxResult(MSG_QV_NO_MODELING_SETTINGS);
    settings->Set3dSnapDist(m_data.snapDistance);
    settings->Set3dSnapAngle(m_data.snapAngle);
    // The lock wins over the option: with both isAdaptive and isAdaptiveLocked true, false is
    // stored. A copy is changed, so m_data still holds what was asked for.
    KYxModelingOptions options = m_data.options;
    options.isAdaptive = options.isAdaptive && !m_data.isAdaptiveLocked;
    settings->SetOptions(options);
    const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
    // Deleting the attribute is the whole update here. A document without a component or without
    // the attribute is passed over and the request still succeeds.
    if (m_data.updatesLegacyHoles && component)
        if (const auto legacy = TQu::FindAttribute<KYxLegacyTappedHoleAttribute>(*component))
            TQuRefDeleteTarget(legacy);
    return {};
}

void QVxModelingPageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"SnapDistance", m_data.snapDistance);
    arguments(L"SnapAngle", m_data.snapAngle);
    arguments.Fields(m_data.options);
    arguments.Optional(L"AdaptiveLock", m_data.isAdaptiveLocked);
    arguments.Optional(L"UpdateHoles", m_data.updatesLegacyHoles);
}
