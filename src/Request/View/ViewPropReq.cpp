/*
 * Moves a view's display settings between the view, the request's members and the named arguments
 * of a transcript line. Outside a replay _Execute fills the members from the active view. In a
 * replay InitFromTranscript fills them from the line first, and _Execute then writes them to the
 * recorded view. The ray tracing switch is the exception: it belongs to the driver settings, not
 * to the view.
 */
#include "Request/View/ViewPropReq.h"

#include "Jo/DriverSettings.h"
#include "Request/View/RecordedView.h"
#include "Request/View/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxViewPropReq, ZOxNoTxnRequest, L"ViewPropertyChange")

namespace {
constexpr int kGpuRayTracing = 13; // a feature of graphics cards
}

QVxViewPropReq::QVxViewPropReq() : ZOxNoTxnRequest(MSG_VIEW_PROPERTIES, TQU_CHANGES_SETTINGS) {}

void QVxViewPropReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    // All are written as signed numbers.
    const auto exchange = [&]<class T>(const wchar_t* name, T& value) {
        // The number goes both ways, so one function serves writing and reading. A flag such as
        // 0xFFFFFFFF is written as -1 and comes back with the same bits; for a bool, whatever
        // isn't 0 reads as true.
        auto number = static_cast<int32_t>(value);
        arguments(name, number);
        value = static_cast<T>(number);
    };
    exchange(L"CameraType", m_cameraType);
    exchange(L"ViewType", m_viewType);
    exchange(L"ShadowType", m_shadowType);
    exchange(L"Reflection", m_hasGroundReflection);
    exchange(L"UseVelorin", m_velorinFlag);
    exchange(L"TexturesOnOff", m_hasTextures);
    exchange(L"UseGPURT", m_usesGpuRayTracing);
    exchange(L"IsPerspectiveWithOrthoFace", m_isPerspectiveWithOrthoFace);
}

JAxResult QVxViewPropReq::InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line)
{
    // Without a replay the line is left unread, and the members keep their defaults until Capture
    // sets them.
    if (!KAxUtil::GetTranscriptMgr()->IsReplaying())
        return {};
    m_usesGpuRayTracing = JOxDriverSettings::GetEnableHydra(); // stays as it is when the line doesn't tell
    return ZOxNoTxnRequest::InitFromTranscript(document, line);
}

JAxResult QVxViewPropReq::_Execute(ZOxSceneDoc* document)
{
    const bool isReplaying = KAxUtil::GetTranscriptMgr()->IsReplaying(); // maybe behind another document
    VOxSceneView* view = isReplaying ? GetRecordedView(document) : VOxSceneUtil::GetActiveView();
    if (!view)
        return JAxResult(MSG_VIEW_PROPERTIES_NOT_SET);
    if (isReplaying)
        return ApplyTo(*view);
    Capture(*view);
    return {};
}

void QVxViewPropReq::Capture(VOxSceneView& view)
{
    m_viewType = view.GetViewType();
    m_cameraType = view.GetCameraType();
    m_isPerspectiveWithOrthoFace = view.IsPerspectiveWithOrthoFace();
    m_shadowType = static_cast<uint32_t>(view.GetShadowType());
    // Without a visual style these three keep the values they had, at first no reflection, flag 0
    // and textures on.
    if (const VOxVisualStyle* style = view.GetVisualStyle()) {
        m_hasGroundReflection = style->EnabledGroundReflection();
        m_velorinFlag = style->GetVelorinFlag();
        m_hasTextures = style->TexturesOnOff();
    }
    m_usesGpuRayTracing = JOxDriverSettings::GetEnableHydra();
}

JAxResult QVxViewPropReq::ApplyTo(VOxSceneView& view) const
{
    // Listeners are told before the first setter runs, while the view still has its old settings.
    ZOxAppEvent event(ZOxAppEvent::DisplayChanged);
    TQuNotifier::NotifyOf(event, kBeforeChange);

    view.SetViewType(m_viewType);
    view.SetCameraType(m_cameraType);
    view.IsPerspectiveWithOrthoFace(m_isPerspectiveWithOrthoFace);
    view.SetShadowType(static_cast<int>(m_shadowType));
    if (VOxVisualStyle* style = view.GetVisualStyle()) {
        style->EnabledGroundReflection(m_hasGroundReflection);
        style->SetVelorinFlag(m_velorinFlag);
        style->TexturesOnOff(m_hasTextures);
    }
    // The graphics card is asked only when the recording had ray tracing on; a line that turns it
    // off works on every card.
    if (m_usesGpuRayTracing && !VOxGraphicsContext::IsFeatureEnabled(kGpuRayTracing))
        return JAxResult(MSG_VIEW_PROPERTIES_NOT_SET);
    JOxDriverSettings::SetEnableHydra(m_usesGpuRayTracing);
    view.InvalidateView(ZOX_UPDATE_SCENE, false);
    view.UpdateWindow();
    return {};
}
