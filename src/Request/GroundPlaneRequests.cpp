/*
 * Two requests act on the ground plane: one replaces its settings, the other switches its display
 * in a view. Both can be built directly or read from a transcript line, and ExchangeArguments
 * serves writing as well as reading. The settings go to the plane of the document's first scene
 * view; only when there is no such view do they go to the scene options kept with the document's
 * styles.
 */
#include "Request/GroundPlaneRequests.h"

#include "KU/LocalStylesManager.h"
#include "Request/Resources.h"
#include "Request/View/RecordedView.h"
#include "VO/GroundPlane.h"
#include "VO/SceneView.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxGroundPlaneSettingReq, ZOxChangeRequest, L"GroundPlaneSetting")
IMPLEMENT_CHANGE_REQUEST(QVxGroundPlaneShowReq, ZOxNoTxnRequest, L"GroundPlaneShow")

namespace {
VOxSceneView* GetFirstSceneView(const ZOxSceneDoc& document)
{
    // GetNextView moves the position on, which is why the loop has no step of its own. Views of
    // other kinds fail the cast and are passed over.
    for (POSITION position = document.GetFirstViewPosition(); position;)
        if (auto* view = dynamic_cast<VOxSceneView*>(document.GetNextView(position)))
            return view;
    return nullptr;
}
} // namespace

// --- Settings --------------------------------------------------------------------------------------------------------

QVxGroundPlaneSettingReq::QVxGroundPlaneSettingReq() : QVxGroundPlaneSettingReq(GroundPlaneSetting())
{
    // Comes after the delegated constructor has copied the defaults, so the flag is off whatever
    // they say.
    m_settings.dynamicReduceGrid = false;
}

QVxGroundPlaneSettingReq::QVxGroundPlaneSettingReq(const GroundPlaneSetting& settings)
    : ZOxChangeRequest(MSG_GROUND_PLANE_SETTINGS, TQU_CHANGES_SETTINGS), m_settings(settings)
{
}

void QVxGroundPlaneSettingReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    JOxColor& color = m_settings.planeColor;
    // The transcript holds the colour as a point, so it goes through a local one, which starts at
    // zero when reading.
    PkGePoint3d components = arguments.IsWriting() ? PkGePoint3d{color.red, color.green, color.blue} : PkGePoint3d();
    double opacity = m_settings.planeOpacity;

    arguments(L"Orientation", m_settings.orientation);
    arguments(L"OriginPoint", m_settings.originPoint);
    arguments(L"LowerLeft", m_settings.lowerLeft);
    arguments(L"UpperRight", m_settings.upperRight);
    arguments(L"HeightOffset", m_settings.heightOffset);
    arguments(L"UsePlaneColor", m_settings.usePlaneColor);
    arguments(L"PlaneColor", components);
    arguments(L"PlaneOpacity", opacity);
    arguments(L"ShowGrid", m_settings.showGrid);
    // The older flag is only read, and before AutoResizeNew, so that the newer argument has the
    // last word. A line with just AutoResize false ends as UserSize, one with neither as
    // Automatic.
    if (!arguments.IsWriting()) {
        bool isAutomatic = true;
        arguments(L"AutoResize", isAutomatic); // of older transcripts
        m_settings.resizeType = isAutomatic ? GroundPlaneSetting::Automatic : GroundPlaneSetting::UserSize;
    }
    arguments(L"AutoResizeNew", m_settings.resizeType);
    arguments(L"PlaneRadius", m_settings.planeRadius);
    arguments(L"MinorGridSize", m_settings.minorGridSize);
    arguments(L"MajorPerLines", m_settings.majorPerLines);
    arguments(L"Reflectance", m_settings.reflectance);
    arguments(L"BlurAmount", m_settings.blurAmount);
    arguments(L"BlurFallOff", m_settings.blurFallOff);
    arguments(L"DynamicReduceGrid", m_settings.dynamicReduceGrid);

    if (arguments.IsWriting())
        return;
    // Opacity is kept twice, here and as the alpha of the colour, because _Execute without a view
    // takes it from the alpha.
    m_settings.planeOpacity = static_cast<float>(opacity);
    color = {static_cast<float>(components.x), static_cast<float>(components.y), static_cast<float>(components.z),
             m_settings.planeOpacity};
}

JAxResult QVxGroundPlaneSettingReq::InitFromTranscript(ZOxSceneDoc* document, const std::wstring& line)
{
    // The view returned is dropped; _Execute looks for the first scene view by itself.
    GetRecordedView(document); // which knows more of the plane than the document
    return ZOxChangeRequest::InitFromTranscript(document, line);
}

JAxResult QVxGroundPlaneSettingReq::_Execute(ZOxSceneDoc* document)
{
    // A view without a plane ends the request successfully with nothing changed. The stored
    // options are no fallback for it.
    if (VOxSceneView* view = GetFirstSceneView(*document)) {
        if (VOxGroundPlane* plane = view->GetGroundPlane())
            plane->LoadPreference(m_settings, KUxStyles::Of(view->GetDocument()->GetTQuDb()));
        return {};
    }
    KUxLocalStylesManager* styles = KUxStyles::Of(document->GetTQuDb());
    if (!styles)
        return {};
    // Without a view the colour tells the opacity, and what only a view knows stays.
    KUxSceneOptions options = styles->GetSceneOptions();
    // The exchange puts all new settings in and hands back the old ones, from which orientation
    // and radius are restored: with 5 stored and 8 requested, the radius stays 5.
    const GroundPlaneSetting before = std::exchange(options.groundPlane, m_settings);
    options.groundPlane.planeOpacity = m_settings.planeColor.alpha;
    options.groundPlane.orientation = before.orientation;
    options.groundPlane.planeRadius = before.planeRadius;
    // The options are a local copy, so the change counts only once they are handed back.
    styles->SetSceneOptions(options);
    return {};
}

// --- Display ---------------------------------------------------------------------------------------------------------

QVxGroundPlaneShowReq::QVxGroundPlaneShowReq(bool show)
    : ZOxNoTxnRequest(MSG_GROUND_PLANE_SHOW, TQU_CHANGES_DISPLAY), m_show(show)
{
}

void QVxGroundPlaneShowReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"PlaneShow", m_show);
}

JAxResult QVxGroundPlaneShowReq::_Execute(ZOxSceneDoc* document)
{
    // Without a view nothing happens, and the request still succeeds.
    if (VOxSceneView* view = GetRecordedView(document))
        view->SetGroundPlaneEnabled(m_show);
    return {};
}
